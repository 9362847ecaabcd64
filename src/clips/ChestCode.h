#pragma once

class Clip;

// The small door beside the chest's cellar opens when four wheels show the signs that stand on the chest.
namespace ChestCode {
void Start(Clip &cellar); // when they come on the stage
void StartPanel(Clip &panel);
}
