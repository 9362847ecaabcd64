#pragma once

// A fright is no passing face: it outlasts walks, poses and remarks until the story shows her another one, or until nothing
// goes on any more. While a countdown runs nothing that she says takes it away.
namespace Fright {
void Tick();
}
