#pragma once

class Clip;

// Eight hedges are clipped into animals, and change places two at a time until they stand as on the gardener's plan.
namespace Hedges {
void Start(Clip &garden); // when it comes on the stage
}
