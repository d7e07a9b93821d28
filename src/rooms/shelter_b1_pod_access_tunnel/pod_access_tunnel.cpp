// The pods' upper station, in the first basement: one pod goes down to the second one, and late in the story
// another way leads to the gantry. Whoever comes here first sees more than there is.
#include "rooms/shelter_b1_pod_access_tunnel/pod_access_tunnel.h"

#include "actors/beasts.h"
#include "actors/golems.h"
#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/scenes/room_quiet.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/saves/savedata.h"
#include "main/sound/menu_sounds.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/who_is_there.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB1PodAccessTunnel
// The macros from here to ROOM_THINGS are read by room_tables.h, so they have to be defined before
// it is included.
#define ROOM_MODULE "shelter_b1_pod_access_tunnel"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_ACTION_TRIGGERS 9
#define ROOM_OCCLUDERS 4
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
// From the eighth on they are those of the scene.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5) view(6) view(7, 160, 9) view(8) view(9)  \
        view(10) view(11)
#define ROOM_WAYS_IN 3
#define ROOM_THINGS 3 // Medicine and rounds
#include "rooms/kit/room_tables.h"

namespace {

// These are the room's caption numbers, and those without a value count on from 3: Darro waits is
// 4, the dead pod 5, and so on up to 10 for the look at the pod. A new name in the middle shifts
// all that follow. Number 2 is left out here because the vision uses it.
enum Caption : s32 {
    CAPTION_RIDE = 1,
    CAPTION_R47_SHUT = 3,
    CAPTION_DARRO_WAITS,
    CAPTION_POD_IS_DEAD,
    CAPTION_TO_STERILIZATION,
    CAPTIONS_AFTER_GANTRY,
    CAPTION_NO_WAY_BACK,
    CAPTION_TO_GANTRY,
    CAPTION_POD,
};
// The number an answer carries in the caption's own text, as in "[10:Yes]". That CAPTION_POD is 10
// too has no bearing on it.
constexpr s32 YES = 10;

// The nibble is 1 when she arrives from the gantry. _start turns it into 2 at once, and from then
// on both doors refuse her and only the pod is left.
enum GantryProgress : s32 { GANTRY_SEEN = 1, ONLY_DOWN_IS_LEFT };
bool _mayOnlyRideDown() {
    return gameFlagGetNibble(GAME_FLAG_POD_GANTRY_PROGRESS) == ONLY_DOWN_IS_LEFT;
}

// --- The pod

void _rideToB2Task(Task* task) {
    // The whole ride is described anew in each frame, and ridePod does the rest. The room below
    // learns from roomState which journey this is: 2 for the last way down, 1 for any earlier
    // ride.
    pod_access_tunnel::ridePod(task, {.question = CAPTION_RIDE,
                                      .isDead = CAPTION_POD_IS_DEAD,
                                      .way = {.stage = STAGE_SHELTER,
                                              .area = area::ShelterB2PodAccessTunnel,
                                              .warp = 3,
                                              .roomState = _mayOnlyRideDown() ? u8{2} : u8{1},
                                              .facing = WITHOUT_TURN,
                                              .sndEvent = 0x54110006}});
}

/// The pod is still heard there.
void _travelToGantryTask(Task* task) {
    constexpr s32 SOUND_POD = 0x54110004, EVENT_CHAINS = 28;
    enum TravelState : s32 { TRAVEL_BEGINS, TRAVEL_IS_HEARD };
    // The frames that wait for the sound pass through here too, so the question has to go on
    // counting as answered with yes until the task is done.
    if (!roomAsk(task, {.caption = CAPTION_TO_GANTRY, .yes = YES})) {
        return;
    }
    // The first frame after her yes starts the sound, and the state keeps it from being started
    // again. Later frames wait until it has died away, and only then does she leave.
    if (task->state == TRAVEL_BEGINS) {
        sndEvtRequestScriptStart(SOUND_POD);
        task->state = TRAVEL_IS_HEARD;
    } else if (!sndScriptHasActiveId(SOUND_POD)) {
        // The story's flags change in the same frame as the departure. If she declines, nothing
        // has been written, and the door can ask her again.
        gameFlagSetNibble(GAME_FLAG_B2_POD_TUNNEL_R48_DOOR_UNLOCKED, 1);
        gameFlagSetNibble(GAME_FLAG_MAP_MARK_POD_TUNNEL_R48, 0);
        gMcSaveData[0].state.sceneEvent = EVENT_CHAINS;
        roomLeave(
            {.roomState = 1, .area = area::ShelterB1PodServiceGantry, .stage = STAGE_SHELTER, .warp = 1},
            ROOM_LEAVING_KEEPS_SOUNDS);
        taskKill(task);
    }
}

// The rows stand in the order of Travel, whose values are the indexes into them. A new way needs
// its row and its enumerator at the same place.
TaskDesc _gTravelTaskDescs[] = {
    taskRow(TASK_PRIORITY_CONTROLLER, _rideToB2Task),
    taskRow(TASK_PRIORITY_CONTROLLER, _travelToGantryTask),
};
enum Travel : s32 { TRAVEL_DOWN, TRAVEL_TO_GANTRY };
void _travel(Travel where) {
    roomChildSpawn(_gTravelTaskDescs[where], 0, 0);
}

/// The first time she only looks at it.
s32 _obey(s32 command) {
    // The ride's command has the same number as its question, 1. Other commands are left alone
    // with the same answer, 0.
    if (command != CAPTION_RIDE) {
        return 0;
    }
    // The first use sets the flag and shows caption 10; from the second use on the ride's question
    // comes up. The flag is a saved one, so looking once is enough for later visits too.
    if (gameFlagGetNibble(GAME_FLAG_B1_POD_TUNNEL_RIDE_EXPLAINED)) {
        _travel(TRAVEL_DOWN);
    } else {
        gameFlagSetNibble(GAME_FLAG_B1_POD_TUNNEL_RIDE_EXPLAINED, 1);
        capRunCommandWithTransition(CAPTION_POD);
    }
    return 0;
}

s32 _playSound(s32 cue) {
    // Cue 6 is the only one that sounds here; the others pass silently, with the same 0 as answer.
    constexpr s32 CUE_CONFIRM = 6;
    if (cue == CUE_CONFIRM) {
        sndEvtRequestScriptStart(ITEM_MENU_SOUND_SYSTEM_CONFIRM);
    }
    return 0;
}

// --- Doors

constexpr StagedDoor _gSterilizationDoor = {.seenFlag = GAME_FLAG_B1_POD_TUNNEL_TO_STERILIZATION_SCENE,
                                            .caption = CAPTION_TO_STERILIZATION,
                                            .sound = 0x54110001};

// passDoor refuses her with caption 3 until the flag is set. In the last chapter _passEasternDoor
// no longer comes to this row, so the flag has no say then.
constexpr ShutDoor _gEasternDoor = {.area = area::ShelterR47,
                                    .openFlag = GAME_FLAG_B1_POD_TUNNEL_R47_DOOR_UNLOCKED,
                                    .caption = CAPTION_R47_SHUT};

/// Darro, who has come along from there, gets over his wounds once.
void _healDarro() {
    enum DarroProgress : s32 { DARRO_IS_HEALED = 1 };
    // Both flags have to be 0. Writing 1 into the progress below closes this way for good as long
    // as nobody sets it back, so a second passage neither heals him nor touches his schedule.
    if (!gameFlagGetNibble(GAME_FLAG_SHELTER_DARRO_PROGRESS) &&
        !gameFlagGetNibble(GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND)) {
        companionRestoreFullHp();
        gameFlagSetNibble(GAME_FLAG_SHELTER_DARRO_PROGRESS, DARRO_IS_HEALED);
        gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_TERMINAL_ROOM);
    }
}

s32 _passEasternDoor(const RoomEventMsg& passage) {
    // This has to come before the question of the chapter. Back from the gantry the story is still
    // that late, and she would be asked to go up there again.
    if (_mayOnlyRideDown()) {
        return sayWhyNot(CAPTION_NO_WAY_BACK, passage);
    }
    if (gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER) >= CHAPTER_WAY_OUT) {
        // With queryOnly somebody only wants to know how the door would answer, so nothing may
        // start. The answer is the same in both cases: handled, because the travel task takes her
        // out of the room and the door itself must not.
        if (!passage.queryOnly) {
            _travel(TRAVEL_TO_GANTRY);
        }
        return ROOM_VARIANT_TRANSITION_HANDLED;
    }
    const s32 answer = passDoor(_gEasternDoor, passage);
    // He is healed only when she really goes through. A shut door gives another answer, and a mere
    // query must not change the story.
    if (answer == ROOM_VARIANT_TRANSITION_DIRECT && !passage.queryOnly) {
        _healDarro();
    }
    return answer;
}

s32 _passSouthernDoor(const RoomEventMsg& passage) {
    constexpr s32 DARRO_COMES_ALONG = 2;
    if (_mayOnlyRideDown()) {
        return sayWhyNot(CAPTION_NO_WAY_BACK, passage);
    }
    // Darro's progress is looked at before the door's own scene can begin. While it is 2 she hears
    // caption 4, and the scene stays unseen for later.
    if (gameFlagGetNibble(GAME_FLAG_SHELTER_DARRO_PROGRESS) == DARRO_COMES_ALONG) {
        return sayWhyNot(CAPTION_DARRO_WAITS, passage);
    }
    return passDoor(_gSterilizationDoor, passage);
}

// The destination is read from request, while the doors' rules get reply, after resolveInShelter
// has had it. Ways that lead neither to R47 nor to the sterilization room have no rule here and
// simply let her through.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInShelter(request, reply);
    switch (request.areaId) {
    case area::ShelterR47:
        return _passEasternDoor(reply);
    case area::ShelterB1SterilizationRoom:
        return _passSouthernDoor(reply);
    default:
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
}

// --- Back from the gantry

EvsCommand _gPostGantryDialogueScript[] = {
    scriptCaptions(CAPTIONS_AFTER_GANTRY),
    scriptPause(),
    scriptMusicStop(0),
    scriptPause(),
    scriptLetGo(),
    scriptWait(3),
    scriptEnd(),
};

void _postGantryDialogueTask(Task* task) {
    constexpr s8 EVENT_AFTER_GANTRY = 29;
    // It waits for a quiet room before it takes hold of her. From its next run on, an eventState
    // of 0 means that the dialogue is over, so the script has to count as running by then.
    if (task->state == 0 && roomIsQuiet()) {
        roomHoldHeroine(); // and the watcher over her
        scenePlayerStands(0);
        evsStartScript(_gPostGantryDialogueScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
        task->state = 1;
    } else if (task->state == 1 && !gGameSession->eventState) {
        roomReleaseHeroine();
        // The event is written only when the last line has been spoken and she is free again, not
        // when the dialogue begins.
        gMcSaveData[0].state.sceneEvent = EVENT_AFTER_GANTRY;
        taskKill(task);
    }
}
TaskDesc _gPostGantryDialogueTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _postGantryDialogueTask);

// --- The room's task

constexpr u8 VARIANT_VISION = 1;

/// In other variants the scene's first figure is a creature.
void _start(Task*) {
    constexpr s32 GIRL = 0;
    const bool hasGirl = gGameSession->location.variant == VARIANT_VISION;
    if (hasGirl) {
        sceneSetPlacedActorDrawMode(GIRL, 0); // but in her scene she isn't here
    }
    // The return from the gantry goes before the vision. The nibble moves from 1 to 2 in the same
    // step that spawns the dialogue, so coming in again doesn't repeat it, and the doors are
    // already closed to her while it waits for quiet.
    if (gameFlagGetNibble(GAME_FLAG_POD_GANTRY_PROGRESS) == GANTRY_SEEN) {
        roomChildSpawn(_gPostGantryDialogueTaskDesc, 0, 0);
        gameFlagSetNibble(GAME_FLAG_POD_GANTRY_PROGRESS, ONLY_DOWN_IS_LEFT);
        objectiveSet(OBJECTIVE_POD_GANTRY_SEEN);
    } else if (hasGirl && !gameFlagGetNibble(GAME_FLAG_B1_POD_TUNNEL_ENTRY_SCENE_SEEN)) {
        pod_access_tunnel::playVision();
        objectiveSet(OBJECTIVE_B1_POD_TUNNEL_REACHED);
        gameFlagSetNibble(GAME_FLAG_B1_POD_TUNNEL_ENTRY_SCENE_SEEN, 1);
    }
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<_playSound>,
                              .start = _start};

// --- Who is here, by variant

constexpr u8 ENTRY_GIRL = 61, ENTRY_MOSSBACK = 11, ENTRY_BRUTE_MOSSBACK = 49;

using pod_access_tunnel::ROOK_GOLEM, pod_access_tunnel::WATCHER, pod_access_tunnel::watcher;
// The first and the last hang at the two ends of the same line, z -1750, and face each other. The
// one at the door hangs further along, at z -5000.
constexpr AreaPlacement WATCHER_AT_BEND = watcher(850, -1750, FACING_EAST),
                        WATCHER_AT_DOOR = watcher(850, -5000, FACING_EAST),
                        WATCHER_IN_EAST = watcher(7550, -1750, FACING_WEST);

// The vision speaks of her as placed actor 0, so she has to stay the first in this list.
auto _gGirlPlacements = placements({{.entryId = ENTRY_GIRL, .x = 1740, .z = -1700, .yaw = FACING_SOUTH}});
auto _gGirlResources =
    resources({{.entryId = ENTRY_GIRL, .fileNumber = 410, .taskTable = &gActor141000YrelWalkerTaskDesc}});

auto _gWatcherPlacements = placements({WATCHER_AT_BEND, WATCHER_IN_EAST});
auto _gThreeWatchersPlacements = placements({WATCHER_AT_BEND, WATCHER_AT_DOOR, WATCHER_IN_EAST});
// One row serves both variants with watchers, two or three of them, because a placement finds its
// resource by entryId and all of them have 21.
auto _gWatcherResources = resources({WATCHER});

auto _gMossbackPlacements =
    placements({{.entryId = ENTRY_MOSSBACK, .variant = 2, .x = 2900, .z = -1750, .yaw = FACING_WEST}});
// The brute below shares this file and these tasks. Only its entry number tells the two apart, so
// each placement needs the resource row with its own number.
auto _gMossbackResources =
    resources({{.entryId = ENTRY_MOSSBACK, .fileNumber = 11, .taskTable = gActor01100Tasks}});
auto _gBrutePlacements =
    placements({{.entryId = ENTRY_BRUTE_MOSSBACK, .x = 3600, .z = -1750, .yaw = FACING_WEST}});
auto _gBruteResources =
    resources({{.entryId = ENTRY_BRUTE_MOSSBACK, .fileNumber = 11, .taskTable = gActor01100Tasks}});

auto _gRookPlacements = placements({{.entryId = 23, .mode = 1, .x = 3000, .z = -1750, .yaw = FACING_WEST}});
auto _gRookResources = resources({ROOK_GOLEM});
// The golem stands exactly where it does without the watcher. Its place is written twice, so a
// change has to be made in both lists.
auto _gWatchedRookPlacements =
    placements({WATCHER_AT_BEND, {.entryId = 23, .mode = 1, .x = 3000, .z = -1750, .yaw = FACING_WEST}});
auto _gWatchedRookResources = resources({WATCHER, ROOK_GOLEM});

// --- Its tubes, a pair of points each

constexpr SVECTOR _gLightSegments[] = {
    {1859, -2726, -4216, 0}, {1859, -2726, -5216, 0}, {1621, -2726, -4216, 0}, {1621, -2726, -5216, 0},
    {6073, -2726, -1860, 0}, {5073, -2726, -1860, 0}, {6073, -2726, -1628, 0}, {5073, -2726, -1628, 0},
    {3262, -2726, -1860, 0}, {2262, -2726, -1860, 0}, {3262, -2726, -1628, 0}, {2262, -2726, -1628, 0},
};
// A tube is named by the index of its first end in _gLightSegments, and the other end is the next
// point. So the numbers go up in twos: 4 is the tube from x 6073 to x 5073 at z -1860.
constexpr GlowRow _tube(ViewSet views, u8 point) {
    return {.views = views, .shape = GLOW_CAPSULE, .point = point, .scale = 384, .color = 0x111};
}
// Each tube glows only in the views listed with it. Twelve points make six rows; a further tube
// needs two more points and a row of its own.
constexpr GlowRow _gGlows[] = {
    _tube(viewSet(2), 0),       _tube(viewSet(2), 2),    _tube(viewSet(3, 4, 7), 4),
    _tube(viewSet(3, 4, 7), 6), _tube(viewSet(3, 7), 8), _tube(viewSet(3, 7), 10),
};
constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS, .glows = _gGlows, .points = _gLightSegments};

/// The map tells that it doesn't go.
void _refuseRide() {
    constexpr s32 NEVER = 1;
    // Only the key 1 marks the map. After any other one she has merely declined, and the mark
    // stays as it was.
    if (capGetVariantKey() == NEVER) {
        gameFlagSetNibble(GAME_FLAG_MAP_MARK_POD, MAP_MARK_SHUT);
    }
}

} // namespace

void pod_access_tunnel::ridePod(Task* task, const PodRide& ride) {
    const bool isDead = gameFlagGetNibble(GAME_FLAG_SHELTER_PODS_OUT_OF_ORDER) != 0;
    // A dead pod goes through the same question with another caption. Answer 10 would still send
    // her off, so that caption must not offer it.
    if (roomAsk(task,
                {.caption = isDead ? ride.isDead : ride.question, .yes = YES, .refused = _refuseRide})) {
        // A ride takes the mark off the map again, should an earlier try have put it there.
        gameFlagSetNibble(GAME_FLAG_MAP_MARK_POD, 0);
        roomDepart(ride.way);
        taskKill(task);
    }
}

ROOM_LOGIC(shelterB1PodAccessTunnelRoomTask, _gRoom);

ROOM_EFFECTS(shelterB1PodAccessTunnelDrawGlowsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB1PodAccessTunnelAreaVariants, {1, _gGirlPlacements, _gGirlResources},
              {2, _gWatcherPlacements, _gWatcherResources}, {3, _gMossbackPlacements, _gMossbackResources},
              {4, _gBrutePlacements, _gBruteResources}, {7, _gRookPlacements, _gRookResources},
              {11, _gWatchedRookPlacements, _gWatchedRookResources},
              {21, _gThreeWatchersPlacements, _gWatcherResources});
