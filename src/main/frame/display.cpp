// The state of the display and the view, on which everything under the frame loop works.
#include "main/frame/display.h"

#include "main/models/coord.h"
#include "main/models/gfx.h"
#include "vantic/libgte.h"

DisplayState gDisplayState;
GameMainPersistentState gGameMainPersistentState;
s32 gDisplayImageLayout;

GfxCoord gGfxViewOffsetCoord;
GfxCoord gGfxViewRotCoord;
GfxCoord gGfxViewCoord;
MATRIX GsWSMATRIX;

void gfxResetView() {
    constexpr s32 PROJECTION_DISTANCE = 1024;
    gGfxViewOffsetCoord = {.coord = IDENTITY, .parent = nullptr};
    gGfxViewRotCoord = {.coord = IDENTITY, .parent = &gGfxViewOffsetCoord};
    gGfxViewCoord = {.coord = IDENTITY, .parent = &gGfxViewRotCoord};
    SetGeomScreen(PROJECTION_DISTANCE);
    GsWSMATRIX = IDENTITY;
}
