// What single rooms bring to doors and stairs.
#include "gameplay/doors/direction.h"

#include <algorithm>
#include <iterator>

void meridaneFountainStartClimb(s32 actionId, s32 control);
void meridaneHelicopterLandingPadStartExit(s32 actionId, s32 control);

constexpr s32 STAIR_STEPS = 12;
using StairSurfaces = u8[2][STAIR_STEPS]; // up, down
extern StairSurfaces gMeridaneBridgeStairSurfaceRows;

namespace {

using DirectionCallback = void (*)(s32 actionId, s32 control);
DirectionCallback const _gDirectionCallbacks[] = {meridaneFountainStartClimb,
                                                  meridaneHelicopterLandingPadStartExit};

StairSurfaces* const _gDirectionStairSurfaceFlights[] = {&gMeridaneBridgeStairSurfaceRows};

} // namespace

// The caller cuts the row out of control with 0x3F, so it runs from 0 to 63 and can't be negative;
// a row past the table, 2 or higher, does nothing.
void directionRunCallback(s32 row, s32 actionId, s32 control) {
    if (row < static_cast<s32>(std::size(_gDirectionCallbacks))) {
        _gDirectionCallbacks[row](actionId, control);
    }
}

u8 directionStairSurface(s32 flight, bool isDescent, s32 step) {
    if (flight >= static_cast<s32>(std::size(_gDirectionStairSurfaceFlights))) {
        return 0;
    }
    // isDescent picks the row, 0 up and 1 down. A longer flight goes on with the last column: step
    // 20 reads column 11.
    return (*_gDirectionStairSurfaceFlights[flight])[isDescent][std::clamp(step, 0, STAIR_STEPS - 1)];
}
