// How the city's areas share the console's memory among their pictures and movies.
#include "main/disc/cdqueue.h"
#include "main/disc/stream.h"
#include "main/memory/image_slots.h"
#include "main/tasks/session.h"
#include "port/assets/asset_rows.h"
#include "stages/meridane/meridane_areas.h"
#include "vantic/host_memory.h"

namespace {

/// The pictures' region of an area reaches from here to where that of all areas ends.
constexpr GfxImageSlot _picturesFrom(s32 start) {
    return {gHostRam + start, 0x1D7000 - start};
}

/// Where a movie's buffers lie, in halves of its picture's pixel count; a decoded picture takes four. Sizes
/// and places count from the workspace, or from the free part of the ring buffer.
struct MovieLayout {
    u8 area;
    bool expandsInRing;
    u8 expanded, outputs[2];
};
constexpr MovieLayout _gMovieLayouts[] = {
    {.area = area::MeridanePlaza, .expanded = 0, .outputs = {2, 2}}, // one buffer for both
    {.area = area::MeridaneSecurityRoom, .expanded = 0, .outputs = {4, 8}},
    {.area = area::MeridaneFountain, .expandsInRing = true, .expanded = 4, .outputs = {0, 4}},
    {.area = area::MeridaneForkedRoad, .expanded = 0, .outputs = {4, 8}},
    {.area = area::MeridaneObservatory, .expanded = 0, .outputs = {4, 8}},
    {.area = area::MeridanePromenade, .expanded = 0, .outputs = {3, 7}},
    {.area = area::MeridaneBridge, .expandsInRing = true, .expanded = 3, .outputs = {0, 4}},
};
constexpr s32 RING_USED = 0x10000;

void _placeBuffers(const MovieLayout& layout, s32 pixels) {
    u8* const ring = gStreamMovieRingBuffer + RING_USED;
    gMdecMovieExpandedBuffers[0] = ring;
    gMdecMovieExpandedBuffers[1] =
        (layout.expandsInRing ? ring : gStreamMovieWorkspace) + layout.expanded * pixels / 2;
    for (s32 i = 0; i < 2; i++) {
        gMdecMovieOutputBuffers[i] = gStreamMovieWorkspace + layout.outputs[i] * pixels / 2;
    }
}

void _stage(s16 x, s16 y) {
    gCdCmdQueue.movieVramStaging = 1;
    gCdCmdQueue.movieStagingX = x;
    gCdCmdQueue.movieStagingY = y;
}

} // namespace

/// By area.
GfxImageSlot gMeridaneStageImageSlots[22] = {
    {},
    _picturesFrom(0x18C080),
    _picturesFrom(0x189470),
    _picturesFrom(0x189CC0),
    _picturesFrom(0x190E40),
    _picturesFrom(0x19AFD0),
    _picturesFrom(0x1886F0),
    _picturesFrom(0x180060),
    _picturesFrom(0x1869D0),
    _picturesFrom(0x1869A0),
    _picturesFrom(0x185FA0),
    _picturesFrom(0x1884F0),
    _picturesFrom(0x18A610),
    _picturesFrom(0x188280),
    _picturesFrom(0x193A20),
    _picturesFrom(0x185DB0),
    _picturesFrom(0x18B3A0),
    _picturesFrom(0x187BB0),
    _picturesFrom(0x187EF0),
    _picturesFrom(0x19C720),
    _picturesFrom(0x197530),
    _picturesFrom(0x17ED30),
};

/// By area, for areas with a movie.
s32 gMeridaneStageMovieWorkspaceBytesByArea[21];
CY_ARRAY("room/meridane_stage/gMeridaneStageMovieWorkspaceBytesByArea",
         gMeridaneStageMovieWorkspaceBytesByArea);

void meridaneStageSetupMovieBuffers(const GameLocationKey* location) {
    const s32 pixels = gStreamMovieWidthPixels * gStreamMovieHeightRows;
    for (const MovieLayout& layout : _gMovieLayouts) {
        if (layout.area == location->area) {
            _placeBuffers(layout, pixels);
        }
    }
    if (location->area == area::MeridanePlaza) {
        _stage(704, 0);
        gStreamMovieReleasePauseOnStop = 0;
    } else if (location->area == area::MeridaneFountain) {
        _stage(384, 256);
        gStreamMovieBackgroundPlayback = gCdCmdQueue.movieIsBesideGame = 1;
        gGameSession->sceneImageSlotFlags[2] = 0;
    }
    gStreamMovieBufferLayoutEnd = gMdecMovieOutputBuffers[1] + 2 * pixels;
    // The movie's buffers reach into the actors'.
    gGameSession->sceneImageSlotFlags[0] = gGameSession->sceneImageSlotFlags[1] = 0;
}
