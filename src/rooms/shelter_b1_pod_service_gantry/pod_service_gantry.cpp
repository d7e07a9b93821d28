// The gantry over the pod, where she only watches: the scene with the chains, its movie, and what happens
// above the pod afterwards. Then she is back in the tunnel.
#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/light/lights.h"
#include "main/disc/cdqueue.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/room_movie.h"
#include "rooms/kit/who_is_there.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"
#include "vantic/libgpu.h"

// --- Its tables

#define ROOM_NAME ShelterB1PodServiceGantry
#define ROOM_MODULE "shelter_b1_pod_service_gantry"
#define ROOM_MESH "02C40"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 4
#define ROOM_ACTION_TRIGGERS 2
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 4
// A view for each cut of the first scene, and ten for the second one
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2) view(3) view(4) view(5) view(6) view(7) view(8) view(9) view(10) view(11) view(12)       \
        view(13) view(14) view(15) view(16) view(17) view(18) view(19) view(20) view(21) view(22) view(23)   \
            view(24) view(25) view(26) view(27) view(28) view(29) view(30) view(31) view(32) view(33)        \
                view(34) view(35) view(36) view(37) view(38) view(39) view(40) view(41) view(42) view(43)
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

namespace {

// --- Whose textures the scenes need. Nobody stands here.

auto _gScenePlacements = placements({{.entryId = 34}, {.entryId = 101}, {.entryId = 131}, {.entryId = 59}});
constexpr AreaResource _ofScene(u16 entry, s16 file = 0) {
    return {.entryId = entry,
            .fileNumber = file,
            .fileGroupIndex = 4,
            .taskIndex = 1,
            .taskTable = gActor560800CutsceneTaskDescriptors};
}
auto _gSceneResources = resources({_ofScene(34), _ofScene(101), _ofScene(131), _ofScene(59, 608)});

// --- One scene after the other

constexpr GameLocationKey POD_ACCESS_TUNNEL = {
    .roomState = 1, .area = area::ShelterB1PodAccessTunnel, .stage = STAGE_SHELTER, .warp = 2};

enum Step : s32 {
    CHAINS_BEGIN,
    CHAINS_PLAY,
    MOVIE_PLAYS,
    FILE_LOADS,
    DARRO_IS_SEEN,
    DARRO_LIES,
    SHE_HAS_LEFT
};

/// It stays dark.
constexpr RoomMovie _gMovie = {.view = 100, .end = [] {
                                   SetDispMask(0);
                                   gameGetTaskSlot(GAME_TASK_SLOT_ROOM)->extraState.value = FILE_LOADS;
                               }};

/// The room waits as long as it has the scene's task for a parent.
void _waitFor(Task* room, TaskDesc* scene) {
    taskSetParentReference(room, taskSpawnFromTable(scene, 0, 0, 0));
}
bool _isOver(const Task* room) {
    return !room->parent || taskPollKill(room->parent, nullptr);
}

void _loadNextScene() {
    constexpr FsFileLoadKey FILE = {.fileIdHundreds = 9, .fileGroup = 16}; // 160900
    constexpr CdCmdFileLoadArgs HOW = {.fileIdHundreds = FILE.fileIdHundreds};
    cdCmdEnqueue(CD_CMD_LOAD_FILE, &FILE, &HOW);
}

/// Gives the next step, or the same one to wait.
s32 _goOn(Task* room, s32 step) {
    switch (step) {
    case CHAINS_BEGIN:
        _waitFor(room, gActor560800CutsceneTaskDescriptors);
        return CHAINS_PLAY;
    case CHAINS_PLAY:
        if (!_isOver(room)) {
            return step;
        }
        roomMoviePlay(_gMovie);
        return MOVIE_PLAYS;
    case FILE_LOADS:
        _loadNextScene();
        return DARRO_IS_SEEN;
    case DARRO_IS_SEEN:
        if (!cdCmdIsIdle()) {
            return step;
        }
        _waitFor(room, gActor160900TaskDescriptors);
        gameFlagSetNibble(GAME_FLAG_POD_GANTRY_PROGRESS, 1);
        return DARRO_LIES;
    case DARRO_LIES:
        if (!_isOver(room)) {
            return step;
        }
        worldCoordSetAmbientColorOverride(nullptr); // the scenes' own light
        roomLeave(POD_ACCESS_TUNNEL);
        return SHE_HAS_LEFT;
    default:
        return step;
    }
}

/// The scenes play once a game.
void _begin(Task* room) {
    const bool isSeen = gameFlagGetNibble(GAME_FLAG_POD_GANTRY_PROGRESS) != 0;
    room->extraState.value = isSeen ? SHE_HAS_LEFT : CHAINS_BEGIN;
    if (!isSeen) {
        SetDispMask(0);
    }
}
void _update(Task* room) {
    room->extraState.value = _goOn(room, room->extraState.value);
}

// --- Messages

constexpr RoomLogic _gRoom = {
    .doors = onMessage<openDoors<resolveInShelter>>, .start = _begin, .update = _update};

} // namespace

ROOM_LOGIC(shelterB1PodServiceGantryRoomTask, _gRoom);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB1PodServiceGantryAreaVariants, {1, _gScenePlacements, _gSceneResources});
