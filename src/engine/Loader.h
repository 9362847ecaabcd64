#pragma once

// Loading in stages.
namespace Engine {
inline int LoadingStage = 1; // the next one; beyond the last when loading is over
constexpr int LastLoadingStage = 19;
void ProcessLoadingStage();
}
