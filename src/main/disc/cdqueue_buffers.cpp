// The memory that a view's movie and a streamed scene play from.
#include "main/disc/cdqueue_parts.h"

#include "main/disc/stream.h"
#include "main/memory/mem.h"
#include "main/tasks/session.h"
#include "vantic/libpress.h"

#include <cstring>
#include <iterator>

/// By area, 0 for none.
constexpr s32 MERIDANE_AREAS = 21;
extern s32 gMeridaneStageMovieWorkspaceBytesByArea[MERIDANE_AREAS];

namespace {

constexpr u32 TITLE_MOVIE_WORKSPACE_BYTES = 307200;
constexpr u32 SCENE_DECODE_BYTES = 0x200000;
constexpr u16 NO_MOVIE = 0x8000;

/// Where a scene's decoding table and its timing lie, as the disc numbers them.
constexpr s32 VLC_KIND_HEAP = 0, VLC_KIND_BUFFER0 = 1;
constexpr s32 TIMING_KIND_HEAP = 1, TIMING_KIND_BUFFER0 = 2;

u8* _gCdCmdMovieWorkspace;
alignas(16) u8 _gNativeSceneDecodeBuffer[SCENE_DECODE_BYTES];

/// What the movies of a stage need: by area where the stage says so, else the same everywhere.
struct StageMovieWorkspace {
    u32 bytes;
    const s32* bytesByArea; // MERIDANE_AREAS of them
};
const StageMovieWorkspace _gCdCmdMovieWorkspaceBytesByStage[] = {
    {},
    {0, gMeridaneStageMovieWorkspaceBytesByArea},
    {MOVIE_WORKSPACE_BYTES},
    {},
    {},
    {MOVIE_WORKSPACE_BYTES},
};

u32 _movieWorkspaceBytes(const GameLocationKey& location) {
    if (location.stage == 0) {
        return TITLE_MOVIE_WORKSPACE_BYTES;
    }
    if (streamFindMovieSlot(&location, 0, 0) & NO_MOVIE ||
        location.stage >= std::size(_gCdCmdMovieWorkspaceBytesByStage)) {
        return 0;
    }
    const StageMovieWorkspace& stage = _gCdCmdMovieWorkspaceBytesByStage[location.stage];
    return stage.bytesByArea && location.area < MERIDANE_AREAS
               ? static_cast<u32>(stage.bytesByArea[location.area])
               : stage.bytes;
}

/// An actor buffer, which then holds no picture any more. Null for a number that there isn't.
u8* _takeActorBuffer(s32 index) {
    if (index < 0 || index >= FS_ACTOR_BUFFERS) {
        return nullptr;
    }
    gGameSession->sceneImageSlotFlags[index] = 0;
    return fsGetActorBuffer(index);
}

void _reserveVlcTable(s32 kind) {
    CdCmdQueue& queue = gCdCmdQueue;
    if (queue.sceneVlcTableMode) {
        queue.vlcTable = nullptr;
        return;
    }
    const bool isInHeap = kind == VLC_KIND_HEAP;
    queue.vlcTable = static_cast<u16*>(isInHeap ? memMalloc(DECDCT_VLC_TABLE_BYTES, true)
                                                : _takeActorBuffer(kind - VLC_KIND_BUFFER0));
    if (queue.vlcTable && (isInHeap || !queue.vlcTableBuilt)) {
        DecDCTvlcBuild(queue.vlcTable);
        queue.vlcTableBuilt = !isInHeap;
    }
}

void _reserveTiming(s32 kind, u32 bytes) {
    u8* buffer = kind == TIMING_KIND_HEAP ? static_cast<u8*>(memMalloc(bytes, true))
                                          : _takeActorBuffer(kind - TIMING_KIND_BUFFER0);
    if (buffer && buffer == reinterpret_cast<u8*>(gCdCmdQueue.vlcTable)) {
        buffer += DECDCT_VLC_TABLE_BYTES;
    }
    if (buffer && bytes > 3) {
        std::memset(buffer, 0, sizeof(u32));
    }
    gCdCmdQueue.timingBuffer = gCdCmdQueue.timingCursor = buffer;
}

void _reserveDecodeBuffer(u32 bytes) {
    gCdCmdQueue.decodeBuffer =
        bytes <= SCENE_DECODE_BYTES ? _gNativeSceneDecodeBuffer : static_cast<u8*>(memMalloc(bytes, true));
    gCdCmdQueue.decodeBufferBytes = gCdCmdQueue.decodeBuffer ? bytes : 0;
}

void _cdCmdReserveSceneBuffers() {
    const StreamSlot* const scene = gCdCmdQueue.sceneStream;
    if (gCdCmdQueue.sceneBuffersNeeded && scene) {
        _reserveVlcTable(scene->data.scene.vlcBufferKind);
        _reserveTiming(scene->control.scene.timingBufferKind, scene->data.scene.timingBufferBytes);
        _reserveDecodeBuffer(static_cast<u32>(scene->source.decodeBufferBytes));
    }
}

} // namespace

void* cdCmdReservePlaybackBuffers() {
    _cdCmdReserveSceneBuffers();
    const u32 bytes = _movieWorkspaceBytes(gGameSession->location);
    _gCdCmdMovieWorkspace = bytes ? static_cast<u8*>(memMalloc(bytes, true)) : nullptr;
    return _gCdCmdMovieWorkspace;
}

void cdCmdSelectMovieWorkspace() {
    if (!(streamFindMovieSlot(&gGameSession->location, 0, 0) & NO_MOVIE)) {
        gStreamMovieWorkspace = _gCdCmdMovieWorkspace;
    }
    // One that only rests shows its picture again.
    gCdCmdQueue.movieFrameAvailable &= gCdCmdQueue.viewMovie.isThere;
}

s32 cdCmdPrepareViewMovie() {
    // A fountain looks the same from every side: its area goes on counting, also in views without its movie.
    if (!streamAreaHasRepeatingMovie()) {
        gCdCmdQueue.movieFrame = 1;
    }
    if (!streamHasLoadedViewMovie(&gGameSession->location)) {
        return 0;
    }
    DecDCTvlcBuild(reinterpret_cast<u16*>(_takeActorBuffer(0)));
    return 1;
}

s32 cdCmdEnsurePlaybackBuffers() {
    const CdCmdQueue& queue = gCdCmdQueue;
    if (!queue.sceneBuffersNeeded) {
        return 1;
    }
    const StreamSlot* const scene = queue.sceneStream;
    if (!scene) {
        return 0;
    }
    if (!queue.vlcTable && !queue.decodeBuffer && !queue.timingBuffer) {
        _cdCmdReserveSceneBuffers();
    }
    if ((scene->source.decodeBufferBytes && !queue.decodeBuffer) ||
        (scene->control.scene.timingBufferKind && !queue.timingBuffer)) {
        return 0;
    }
    return queue.sceneVlcTableMode || queue.vlcTable;
}
