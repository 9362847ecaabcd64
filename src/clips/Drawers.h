#pragma once

class Clip;

// The archivist looks out of his sixteen drawers, one after the other. Whoever taps them in the same order gets what he keeps.
namespace Drawers {
void AddFunctions();    // that his room calls
void Start(Clip &room); // it is on the stage
}
