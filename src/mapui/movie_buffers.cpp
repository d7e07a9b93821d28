// How movies share the console's memory in the areas of Saltreach and Verdance.
#include "main/disc/cdqueue.h"
#include "main/disc/stream.h"
#include "main/tasks/session.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/verdance/verdance_areas.h"

namespace {

// The ring keeps this many bytes at its front; an expanded picture begins right behind them.
constexpr s32 RING_USED = 0x10000;

// Read anew at each call, so the movie's size must be set before the buffers are laid out.
s32 _pixels() {
    return gStreamMovieWidthPixels * gStreamMovieHeightRows;
}

void _place(u8* secondExpanded, u8* firstOutput, u8* secondOutput) {
    gMdecMovieExpandedBuffers[0] = gStreamMovieRingBuffer + RING_USED;
    gMdecMovieExpandedBuffers[1] = secondExpanded;
    gMdecMovieOutputBuffers[0] = firstOutput;
    gMdecMovieOutputBuffers[1] = secondOutput;
}

void _end() {
    // Two bytes a pixel for the last output buffer. This reads the pointer that _place has set, so
    // it must come after it.
    gStreamMovieBufferLayoutEnd = gMdecMovieOutputBuffers[1] + 2 * _pixels();
    // The movie's buffers reach into the actors'.
    gGameSession->sceneImageSlotFlags[0] = gGameSession->sceneImageSlotFlags[1] = 0;
}

} // namespace

void mapSaltreachSetupMovieBuffers(const GameLocationKey* location) {
    gCdCmdQueue.movieVramStaging = 0;
    if (location->area == area::SaltreachGasStation) {
        u8* const workspace = gStreamMovieWorkspace;
        // In units of the pixel count, the expanded picture takes 0 to 3, the outputs 3 to 5 and 5
        // to 7, and the layout ends at 7.
        _place(workspace, workspace + 3 * _pixels(), workspace + 5 * _pixels());
    }
    _end();
}

void mapVerdanceSetupMovieBuffers(const GameLocationKey* location) {
    u8* const workspace = gStreamMovieWorkspace;
    if (location->area == area::Shelter1fGuardroom) {
        _place(workspace, workspace + 2 * _pixels(), workspace + 4 * _pixels());
    } else if (location->area == area::VerdanceYrelElevator) {
        // Both expanded buffers lie in the ring buffer, one byte a pixel apart, and both outputs
        // are the same memory, so the layout ends 2 bytes a pixel into the workspace.
        _place(gStreamMovieRingBuffer + RING_USED + _pixels(), workspace, workspace);
        gCdCmdQueue.movieVramStaging = 1;
        gCdCmdQueue.movieStagingX = 384;
        gCdCmdQueue.movieStagingY = 256;
        gStreamMovieBackgroundPlayback = gCdCmdQueue.movieIsBesideGame = 1;
        gGameSession->sceneImageSlotFlags[2] = 0;
    }
    _end();
}
