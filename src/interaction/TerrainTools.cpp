/*
 * A request to draw the terrain only passes a message to System::SayOnce.
 */
#include "engine/Engine.h"
#include "runtime/System.h"

void DesignView::DrawTerrain()
{
    System::SayOnce("DesignView::DrawTerrain is not built yet");
}
