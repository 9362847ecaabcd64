#pragma once

class Clip;

// The archivist looks out of his sixteen drawers, one after the other. Whoever taps them in the same order gets what he keeps.
namespace Drawers {
void Start(Clip &room); // when it comes on the stage
}
