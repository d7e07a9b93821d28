// The garbage incinerator in the shelter's third basement: two corridors, and a pit across the second. A
// glutton drives her along them, until a lift takes it down. Then it burns here, and others leap from the
// walls.
#include "rooms/shelter_b3_garbage_incinerator/garbage_incinerator.h"
#include "actors/bosses.h"
#include "actors/shelter_scenes.h"
#include "actors/strangers.h"
#include "gameplay/areas/area.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/task.h"
#include "port/assets/location_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "shared/creatures/waves/waves.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB3GarbageIncinerator
// From here to the include of room_tables.h stands what that header reads, so nothing of it can
// move below the include.
#define ROOM_MODULE "shelter_b3_garbage_incinerator"
#define ROOM_MESH "0ADC8"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 22
#define ROOM_ACTION_TRIGGERS 6
#define ROOM_OCCLUDERS 4
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 25
// clang-format off
#define ROOM_TABLES(table) \
    table(WorldCollisionTrigger, MovingAndLandedViewTriggers, 20) \
    table(WorldCollisionTrigger, Room7ViewTriggers, 17) \
    table(u8, Room2ViewMap, 40) table(u8, Room4And6ViewMap, 40) table(u8, Room5ViewMap, 40) \
    table(u8, Room7ViewMap, 40)
// One row for each state, and a row names just the tables that differ from the room's own. The
// rows count from zero and setState stores state - 1, so state 5 takes the fifth row, the one with
// Room5ViewMap. States 4 and 6 share a view map but not their boundaries.
#define ROOM_STATES(same) \
    same, \
    STATE(.boundaries = OWN(MovingAndLandedViewTriggers), .views = OWN(Room2ViewMap)), \
    STATE(.boundaries = OWN(MovingAndLandedViewTriggers)), \
    STATE(.views = OWN(Room4And6ViewMap)), \
    STATE(.boundaries = OWN(MovingAndLandedViewTriggers), .views = OWN(Room5ViewMap)), \
    STATE(.boundaries = OWN(MovingAndLandedViewTriggers), .views = OWN(Room4And6ViewMap)), \
    STATE(.boundaries = OWN(Room7ViewTriggers), .views = OWN(Room7ViewMap))
#define ROOM_VIEWS(view) \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9) \
    view(8, 160, 9) view(9, 160, 9) view(10, 160, 9) view(11, 160, 9) view(12, 160, 9) view(13, 160, 9) \
    view(14, 160, 9) view(15, 160, 9) view(16, 160, 9) view(17, 160, 9) view(18, 160, 9) view(19) view(20) \
    view(21) view(22, 160, 9) view(23, 160, 9) view(24, 160, 9) view(25, 160, 9) view(26, 160, 9) \
    view(27, 160, 9) view(28, 160, 9) view(29, 160, 9) view(30, 160, 9) view(31, 160, 9) view(32, 160, 9) \
    view(33, 160, 9) view(34) view(35, 160, 9) view(36, 160, 9) view(37, 160, 9) view(38, 160, 9) \
    view(39, 160, 9) view(40, 160, 9)
// clang-format on
#define ROOM_THINGS 3
#include "rooms/kit/room_tables.h"

using namespace garbage_incinerator;

namespace {

// --- Who is here, by variant

constexpr u8 ENTRY_GLUTTON = 32, ENTRY_ENTRANCE = 103;

/// Row 1 goes at once, and only brings a file.
TaskDesc _gResourceTaskDescs[] = {taskRow(TASK_PRIORITY_PROP, entranceTask),
                                  taskRow(TASK_PRIORITY_PROP, taskKill)};

// Shared by both variants with a glutton, so that it stands in the same place whether or not the
// entrance scene plays.
constexpr AreaPlacement GLUTTON = {
    .entryId = ENTRY_GLUTTON, .variant = 1, .x = 5500, .y = 1, .z = -2400, .yaw = 1024, .clutRowOffset = 2};
// Placed along with the glutton, so that the file is there before the waves need it.
constexpr AreaPlacement MAD_CHASERS = {
    .entryId = WAVE_ENTRY_MAD_CHASERS, .x = 14528, .z = -5888, .yaw = 2048};
// Its task comes from the actor's own table, unlike the chasers' below.
constexpr AreaResource GLUTTONS_FILE = {.entryId = ENTRY_GLUTTON,
                                        .fileNumber = 440,
                                        .fileGroupIndex = 3,
                                        .taskTable = &gActor444000GluttonHostTaskDesc};
// taskIndex 1 picks the row whose task is taskKill: it ends itself on its first run, and what
// counts is that its file has been loaded.
constexpr AreaResource MAD_CHASERS_FILE = {.entryId = WAVE_ENTRY_MAD_CHASERS,
                                           .fileNumber = 422,
                                           .fileGroupIndex = 5,
                                           .taskIndex = 1,
                                           .taskTable = _gResourceTaskDescs};
// The entrance's row has no place of its own, as it stands for a scene and not for a creature. It
// takes row 0 of _gResourceTaskDescs.
auto _gGluttonEntrancePlacements = placements({GLUTTON, {.entryId = ENTRY_ENTRANCE}, MAD_CHASERS});
auto _gGluttonEntranceResources = resources(
    {GLUTTONS_FILE,
     {.entryId = ENTRY_ENTRANCE, .fileNumber = 419, .fileGroupIndex = 2, .taskTable = _gResourceTaskDescs},
     MAD_CHASERS_FILE});
// The same as above without the entrance's scene and its file.
auto _gGluttonPlacements = placements({GLUTTON, MAD_CHASERS});
auto _gGluttonResources = resources({GLUTTONS_FILE, MAD_CHASERS_FILE});

// They go at once, and only bring their files. The battle looks for their textures where these say.
constexpr u8 BRINGS_ITS_FILE = 1;
// No two rows share a texture page offset or a palette row offset: the pages are 0, 2 and 3, the
// rows 2, 4 and 5. Giving two of them the same value would make their textures overwrite each
// other.
auto _gWavePlacements = placements({
    {.entryId = WAVE_ENTRY_MAD_CHASERS,
     .variant = BRINGS_ITS_FILE,
     .x = 14528,
     .y = 4000,
     .z = -5888,
     .yaw = 2048,
     .texturePageOffset = 0,
     .clutRowOffset = 2},
    {.entryId = WAVE_ENTRY_SLOUCHES,
     .variant = BRINGS_ITS_FILE,
     .x = 11100,
     .z = -8200,
     .yaw = 2048,
     .texturePageOffset = 2,
     .clutRowOffset = 4},
    {.entryId = WAVE_ENTRY_SUCKLERCEPHS,
     .variant = BRINGS_ITS_FILE,
     .mode = 1,
     .x = 5000,
     .z = -5900,
     .yaw = 2048,
     .texturePageOffset = 3,
     .clutRowOffset = 5},
});
// --- Its start

/// She comes out of the burning dumping hole. Without it the battle there has begun all the same, and there
/// is time left.
void _beginWaves() {
    constexpr s32 CLOCK = 8850; // frames
    // A reference, so the next line writes straight into the session.
    s16& inDumpingHole = gGameSession->spawnPhase[0];
    // A 0 becomes 1, and a phase that has already gone further is kept.
    inDumpingHole = inDumpingHole ? inDumpingHole : s16{1};
    // A clock that is running goes on: 4000 stays 4000. Only 0 or less is replaced by the full
    // time, so coming in again doesn't win her any.
    gGameSession->sceneClock = gGameSession->sceneClock > 0 ? gGameSession->sceneClock : CLOCK;
    // Comes last, so that the encounter finds both the phase and the clock set.
    roomChildSpawn(gActor342400EncounterTaskDescs[0], 0, 0);
}

// Addressed by stage and area and not by actor, so the command goes to whoever listens here.
void _tellGlutton(u16 command) {
    sceneCommandActors(
        {.context = {.bytes = {STAGE_SHELTER, area::ShelterB3GarbageIncinerator}}, .command = command});
}

void _begin(Task*) {
    constexpr u8 VARIANT_ENTRANCE = 1;
    constexpr u16 HIDES = 0, COMES_IN = 1;
    // Done in every variant, before the fire and the creatures.
    bringLift();
    // Entering a burning room starts the fire anew, since its task is a child of the room. Here
    // the alarm has to be sounded too, unlike after the scene that sets the room on fire.
    if (burns()) {
        constexpr bool WITH_ALARM = true;
        startFire(WITH_ALARM);
    }
    // At most one of the three holds. Any other variant needs nothing more.
    if (gGameSession->location.variant == VARIANT_WAVES) {
        _beginWaves();
    } else if (gGameSession->location.variant == VARIANT_GLUTTON_ALONE) {
        _tellGlutton(COMES_IN); // no scene sends it
    } else if (gGameSession->location.variant == VARIANT_ENTRANCE) {
        _tellGlutton(HIDES); // until its scene begins it would stand right before the camera
    }
}

// --- The far door

u8 _gStateBehind; // of the control room

// Runs each frame until the question is answered with yes. It is a task of its own because the
// door's message can't wait for an answer.
void _leaveTask(Task* task) {
    constexpr RoomQuestion LEAVE = {.caption = CAPTION_LEAVE, .no = 0};
    constexpr u8 ARRIVAL = 4;
    if (roomAsk(task, LEAVE)) {
        // The lift is brought to rest before she leaves, as on the way to the dumping hole.
        settleLift();
        // The state for the next room was put aside by _passFarDoor, because the door's message is
        // long gone when she answers.
        roomDepart({.stage = STAGE_SHELTER,
                    .area = area::ShelterB3IncineratorControlRoom,
                    .warp = ARRIVAL,
                    .roomState = _gStateBehind,
                    .facing = WITHOUT_TURN,
                    .sndEvent = SOUND_WAY_OUT});
        taskKill(task);
    }
}
TaskDesc _gLeaveTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _leaveTask);

/// She turns to it, whatever comes of it.
s32 _passFarDoor(const RoomEventMsg& passage) {
    // While nothing burns the door stays shut and a caption says so. From there on the fire is
    // taken for granted.
    if (!burns()) {
        return refuseDoor(CAPTION_FAR_DOOR, passage, CAPTION_HOLDS_ACTORS);
    }
    // Has to stand before the flags below: a mere query must not change the story or open the
    // question.
    if (passage.queryOnly) {
        return ROOM_VARIANT_TRANSITION_REFUSED;
    }
    // Written when she tries the door and not when she says yes, so a no leaves them set. Trying
    // again writes the same values.
    gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, gameFlagGetNibble(GAME_FLAG_BURNER_DEFEATED)
                                                          ? DARRO_LIFT_AND_SEWERS_AFTER_BURNER
                                                          : DARRO_LIFT_AND_SEWERS);
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, 1);
    // Must be kept before the task is spawned, since the task reads it.
    _gStateBehind = static_cast<u8>(passage.roomState);
    roomChildSpawn(_gLeaveTaskDesc, 0, 0);
    // Says that the passage is being taken care of, so the door doesn't move her itself.
    // _leaveTask does so after a yes.
    return ROOM_VARIANT_TRANSITION_HANDLED;
}

// --- Messages

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // Fills in the reply first. The tests below look at the reply's area, the one that has been
    // resolved, and not at the one requested.
    resolveInShelter(request, reply);
    if (reply.areaId == area::ShelterB3IncineratorControlRoom) {
        return _passFarDoor(reply);
    }
    // Again the query is left out, so that merely asking doesn't settle the lift.
    if (reply.areaId == area::ShelterB3DumpingHole && !reply.queryOnly) {
        settleLift();
        // The group is 0 without fire and 1 with it, so the dumping hole is entered in state 1 or
        // 2.
        reply.roomState = static_cast<s8>(gGameSession->incineratorRoomGroup + 1);
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

// Two places in the room can be used. Any other action id is passed over, and the answer is 0 all
// the same.
s32 _act(const DirectionActionRequest& action) {
    constexpr u8 SWITCH_OF_LIFT = 1, SWITCH_OF_EXIT = 2;
    if (action.actionId == SWITCH_OF_LIFT) {
        callLift();
    } else if (action.actionId == SWITCH_OF_EXIT) {
        useExitSwitch();
    }
    return 0;
}

// The glutton reports and the room acts: a step onto the lift sends it down, while a death on the
// way or on the lift starts the incinerator's event early.
s32 _hearGlutton(s32 event) {
    if (event == GLUTTON_STEPS_ON_LIFT) {
        sinkLift();
    } else if (event == GLUTTON_DIES_ON_ITS_WAY || event == GLUTTON_DIES_ON_LIFT) {
        // Set before the event's task is spawned, as is the flag below, so that the task finds
        // them from its first run.
        gGameSession->skipEventIntro = 1;
        // True for a death on the lift, and set back to false for one on the way. An older value
        // can't linger.
        gShelterB3GarbageIncineratorDoorEventSuspended = event == GLUTTON_DIES_ON_LIFT;
        // The argument is 1 if it died on the lift and 0 if it died before, so that the event can
        // tell the two apart.
        roomChildSpawn(gActor444000IncineratorEventTaskDesc, event == GLUTTON_DIES_ON_LIFT, 0);
    }
    return 0;
}

// The cue numbers are the ones that the room's captions and scenes send.
constexpr RoomSound _gSounds[] = {{.cue = 9, .sound = 0x54280009}, {.cue = 10, .sound = 0x5428000A}};

// start runs _begin once when the room comes up, update counts the switch's frames on each run,
// and the others answer messages as they come.
constexpr RoomLogic _gGarbageIncinerator = {.doors = onMessage<_resolveDoor>,
                                            .action = onMessage<_act>,
                                            .sound = onMessage<playCue<_gSounds>>,
                                            .actorEvent = onMessage<_hearGlutton>,
                                            .start = _begin,
                                            .update = [](Task*) { countSwitchFrames(); }};

} // namespace

// Outside the unnamed namespace, so that other files can reach it. It starts out false.
bool gShelterB3GarbageIncineratorDoorEventSuspended;

ROOM_LOGIC(shelterB3GarbageIncineratorRoomTask, _gGarbageIncinerator);

// --- What the stage's tables name

// From the control room and from the dumping hole. Nobody comes by the first one
DirectionWarpEntry gShelterB3GarbageIncineratorWarpEntries[] = {
    {.player = {.yaw = 1024, .x = 640, .z = -2656},
     .companion = {.yaw = 1024, .x = 640, .z = -2656},
     .initialView = 2},
    {.player = {.yaw = 0, .x = 14037, .z = -25702},
     .companion = {.yaw = 0, .x = 14037, .z = -25702},
     .departureSound = SOUND_WAY_OUT,
     .initialView = 9},
    {.player = {.yaw = 1024, .x = 522, .z = -714},
     .companion = {.yaw = 1024, .x = 522, .z = -714},
     .arrivalSound = 0x54280002,
     .departureSound = 0x54280001,
     .initialView = 2},
};
CY_LOCATION_TABLE(gShelterB3GarbageIncineratorWarpEntries);
// Variants 1 and 10 hold the same glutton and chasers and differ in the entrance's scene. _begin
// branches on the same numbers, so a variant renumbered here has to be renumbered there too.
ROOM_VARIANTS(gShelterB3GarbageIncineratorAreaVariants,
              {1, _gGluttonEntrancePlacements, _gGluttonEntranceResources},
              {2, _gWavePlacements, gWaveResources}, {10, _gGluttonPlacements, _gGluttonResources});
