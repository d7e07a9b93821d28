// The junk yard by day. Brask lies in it, runs ahead to his master's door, and later shows her a rope.
#include "gameplay/areas/area.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/heroine/companion.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/coord.h"
#include "main/tasks/session.h"
#include "port/assets/location_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/companion_waits.h"
#include "rooms/kit/things/placed_thing.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_junk_yard/junk_yard.h"
#include "shared/kit/creature.h"
#include "shared/scene/room_child.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables. The sun lights it, and no lamp.

namespace {

WorldCoordLight _gSaltreachJunkYardDirectionalLights[2];
// Only the directional lights are named, which leaves the rest of the structure zero.
WorldCoordRoomLights _gSaltreachJunkYardRoomLights = {.directionalLights =
                                                          _gSaltreachJunkYardDirectionalLights};
ROOM_TABLE("saltreach_junk_yard", _gSaltreachJunkYardDirectionalLights);
ROOM_TABLE("saltreach_junk_yard", _gSaltreachJunkYardRoomLights);

} // namespace

#define ROOM_NAME SaltreachJunkYard
#define ROOM_MODULE "saltreach_junk_yard"
#define ROOM_MESH "04F58"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 16
#define ROOM_FLOOR_CLASS 4
// Names the lights declared above, so they have to stand before the tables are included.
#define ROOM_LIGHTS _gSaltreachJunkYardRoomLights
// clang-format off
#define ROOM_VIEWS(view) \
    view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) \
    view(7, 160, 9) view(8, 160, 9)
// clang-format on
#define ROOM_WAYS_IN 2
#define ROOM_THINGS 4 // The rope, and what is left in a wreck
#include "rooms/kit/room_tables.h"

namespace {

constexpr u8 WARP_OF_COACH = 2, WARP_OF_FIRST_VISIT = 2; // here, and there

// Kept in a flag nibble and only ever moved forward here: the opening sets 1, and _endWith sets 2.
enum JunkYardProgress : s32 { DOG_WAITS, DOG_RUNS_AHEAD, DOG_IS_HOME };

// --- Brask

constexpr GameTaskSlot BRASK = GAME_TASK_SLOT_COMPANION;
enum BraskClip : s32 { HE_STANDS = 1, HE_GETS_UP = 8, HE_LIES = 9, HE_BARKS = 10 };
constexpr s32 SOUND_BARKS = 0x40720009;
// The numbers count on from 1, so departure is 2 and finish 3; 4 isn't used here.
enum Captions : s32 { CAPTIONS_OPENING = 1, CAPTIONS_DEPARTURE, CAPTIONS_FINISH, CAPTIONS_RETURN = 5 };

constexpr ActorTransform _gInTheYard = {{8300, 0, 2500, 0}, {0, 2830, 0, 0}},
                         _gAtCoach = {{20200, 0, 3500, 0}, {0, 1250, 0, 0}},
                         _gBesideHer = {{20750, 0, 2900, 0}, {0, 1024, 0, 0}},
                         _gAhead = {{12600, 0, 3500, 0}, {0, 1024, 0, 0}},
                         _gBeforeHisDoor = {{21640, 0, 2700, 0}, {0, 2048, 0, 0}},
                         _gTowardsRope = {{15800, 0, 3700, 0}, {0, 3072, 0, 0}};

// Stands for two commands, so it can be used only within a script's list.
#define HE_BARKS_AT_HER scriptSound(SOUND_BARKS), he(HE_BARKS)

/// For whatever leaves him where he is.
constexpr EvsCommand _sheWaits() {
    return scriptRun(playerActorSetScriptedControl, false);
}

// clang-format off
EvsCommand _gOpeningScript[] = {
    scriptCaptions(CAPTIONS_OPENING), _sheWaits(), scriptPause(),
    he(HE_GETS_UP), scriptPause(), HE_BARKS_AT_HER, scriptPause(),
    scriptRunTo(BRASK, &_gAhead), scriptPause(),
    scriptViewBack(), scriptWait(3), scriptLetGo(BRASK), scriptLetGo(), scriptEnd(),
};
// Has to leave things as the whole scene would: Brask stands at _gAhead, the view is back, and
// both are let go. He is moved only after the screen has had 8 waits to go black.
EvsCommand _gOpeningSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptAt(BRASK, &_gAhead), scriptViewBack(), scriptCleanUp(),
    scriptBlackBack(), scriptWait(8), scriptLetGo(BRASK), scriptLetGo(), scriptEnd(),
};

/// He is home, and slips in below the door.
EvsCommand _gDepartureScript[] = {
    scriptCaptions(CAPTIONS_DEPARTURE), _sheWaits(), scriptPause(),
    HE_BARKS_AT_HER, scriptPause(), scriptWalkTo(BRASK, &_gBeforeHisDoor), scriptWaitFor(BRASK),
    scriptPause(), scriptRun(companionLeave), scriptPause(),
    scriptViewBack(), scriptWait(3), scriptLetGo(), scriptEnd(),
};
/// When she is at the door before him.
EvsCommand _gFinishScript[] = {
    scriptCaptions(CAPTIONS_FINISH), _sheWaits(), scriptPause(),
    scriptAt(BRASK, &_gAtCoach), scriptRunTo(BRASK, &_gBeforeHisDoor),
    scriptWaitFor(BRASK), HE_BARKS_AT_HER, scriptPause(), scriptRun(companionLeave), scriptPause(),
    scriptViewBack(), scriptWait(3), scriptLetGo(), scriptEnd(),
};
// Serves both the departure and the finish, as either ends with Brask gone. For that reason it
// lets go of her alone, and has no place to put him.
EvsCommand _gFinishSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptRun(companionLeave), scriptViewBack(), scriptCleanUp(),
    scriptBlackBack(), scriptWait(8), scriptLetGo(), scriptEnd(),
};

/// Out of the coach he leads her to the rope.
EvsCommand _gReturnScript[] = {
    scriptCaptions(CAPTIONS_RETURN), _sheWaits(),
    scriptAt(BRASK, &_gBesideHer), he(HE_STANDS), scriptPause(),
    HE_BARKS_AT_HER, scriptPause(), scriptRunTo(BRASK, &_gTowardsRope), scriptPause(),
    scriptViewBack(), scriptWait(3), scriptLetGo(BRASK), scriptLetGo(), scriptEnd(),
};
// Ends as the whole scene does, with Brask at _gTowardsRope and both let go.
EvsCommand _gReturnSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptAt(BRASK, &_gTowardsRope), scriptViewBack(), scriptCleanUp(),
    scriptBlackBack(), scriptWait(8), scriptLetGo(BRASK), scriptLetGo(), scriptEnd(),
};
// clang-format on

void _endWith(EvsCommand* script) {
    // Set before the scene plays, so that neither the action nor the door can start an ending
    // twice.
    gameFlagSetNibble(GAME_FLAG_JUNK_YARD_PROGRESS, DOG_IS_HOME);
    evsPlayScene(script, _gFinishSkipScript);
}

// Chooses how Brask is found when she enters. While he still waits he lies in the yard; once the
// return scene is due it is played, and otherwise he is put at the coach if she comes from there.
void _begin(Task*) {
    Task* const brask = gameGetTaskSlot(BRASK);
    // Without him nothing is marked as seen, so the return scene can still come on a later visit.
    if (!brask) {
        return;
    }
    if (gameFlagGetNibble(GAME_FLAG_JUNK_YARD_PROGRESS) == DOG_WAITS) {
        companionWaits(_gInTheYard, HE_LIES);
    }
    constexpr s32 FIRST_STORY_HEARD = 2;
    // The first visit to the coach sets its progress to 1, which isn't enough; from 2 on the scene
    // plays, and the flag set below keeps it to one time.
    if (!gameFlagGetNibble(GAME_FLAG_JUNK_YARD_RETURN_SCENE_SEEN) &&
        gameFlagGetNibble(GAME_FLAG_TRAILER_COACH_PROGRESS) >= FIRST_STORY_HEARD) {
        gameFlagSetNibble(GAME_FLAG_JUNK_YARD_RETURN_SCENE_SEEN, 1);
        evsPlayScene(_gReturnScript, _gReturnSkipScript);
    } else if (gGameSession->location.warp == WARP_OF_COACH) {
        // Not done when the return scene plays, because that script puts him beside her itself.
        taskMessageDispatch(brask, GAME_ACTOR_MESSAGE_PLACE, taskMessageWord(&_gAtCoach), 0);
    }
}

// --- Messages

s32 _act(const DirectionActionRequest& action) {
    enum { ACTION_OPENING = 1, ACTION_AT_COACH };
    // Read once for both cases, so the opening can't lead straight on to the departure within one
    // action.
    const s32 progress = gameFlagGetNibble(GAME_FLAG_JUNK_YARD_PROGRESS);
    const Task* const brask = gameGetTaskSlot(BRASK);
    // Compared with his x. At 20200, where _gAtCoach puts him, he isn't near enough, while 21640
    // before the door would do. Until he has passed it the action changes nothing and can come
    // again.
    constexpr s32 NEAR_COACH = 21000;
    if (action.actionId == ACTION_OPENING && progress == DOG_WAITS) {
        gameFlagSetNibble(GAME_FLAG_JUNK_YARD_PROGRESS, DOG_RUNS_AHEAD);
        evsPlayScene(_gOpeningScript, _gOpeningSkipScript);
    } else if (action.actionId == ACTION_AT_COACH && progress == DOG_RUNS_AHEAD && brask &&
               rootOf(brask).coord.t[0] > NEAR_COACH) {
        _endWith(_gDepartureScript);
    }
    return 0;
}

// While Brask runs ahead, the coach's door answers that it is handled and plays the finish instead
// of letting her in. That sets DOG_IS_HOME, so the next try goes through. Ways to other areas pass
// with what resolveInSaltreach has filled in.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInSaltreach(request, reply);
    if (request.areaId != area::SaltreachTrailerCoach) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    if (gameFlagGetNibble(GAME_FLAG_JUNK_YARD_PROGRESS) == DOG_RUNS_AHEAD) {
        // A query gets the same answer, but must not start the scene or move the progress.
        if (!request.queryOnly) {
            _endWith(_gFinishScript);
        }
        return ROOM_VARIANT_TRANSITION_HANDLED;
    }
    // Only the first real passage comes in here, as it sets the coach's progress to 1. The warp is
    // changed after resolveInSaltreach, which would otherwise have the last word. Later visits
    // keep the warp it gave.
    if (!request.queryOnly && !gameFlagGetNibble(GAME_FLAG_TRAILER_COACH_PROGRESS)) {
        reply.warp = WARP_OF_FIRST_VISIT;
        gameFlagSetNibble(GAME_FLAG_TRAILER_COACH_PROGRESS, 1);
        gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_TRAILER_COACH);
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<junk_yard::command>,
                              .start = _begin};

constexpr RoomEffects _gEffects = {.dustViews = ALL_VIEWS};

// --- The rope

CY_MODEL("saltreach_junk_yard", _gSaltreachJunkYardWireRopeModel, 1);

// Looks each frame whether the rope has been taken, and shows or hides it accordingly. The shadow
// is drawn only while it lies there. Its place is read from root.workm, so the coordinates are
// composed first.
void _wireRopeTask(Task* task) {
    constexpr s32 SHADOW_SIZE = 416, SHADOW_SHADE = 192;
    const bool isThere = !isThingTaken(task);
    showThing(task, isThere);
    if (isThere) {
        GfxCoord& root = rootOf(task);
        actorRenderComposeCoord(&root);
        const VECTOR3 below = placeOf(root.workm);
        effectDrawGroundShadow(&below, SHADOW_SIZE, SHADOW_SHADE);
    }
}

constexpr u8 PRIORITY_OF_THINGS = 0x62;

} // namespace

ROOM_LOGIC(saltreachJunkYardRoomTask, _gRoom);

ROOM_EFFECTS(saltreachJunkYardEnableViewEffectsTask, _gEffects);

// --- What the stage's tables name

/// Nobody else comes here.
EMPTY_ROOM(gSaltreachJunkYardAreaVariants);
// The row with AREA_OBJECT_END closes the table, so further things belong before it.
AreaObjectSpawn gSaltreachJunkYardObjectSpawns[] = {
    {INVENTORY_COLLECTION_ID_WIRE_ROPE,
     taskRowWithModel(PRIORITY_OF_THINGS, _wireRopeTask, &_gSaltreachJunkYardWireRopeModel)},
    {.kind = AREA_OBJECT_END},
};
CY_LOCATION_TABLE(gSaltreachJunkYardObjectSpawns);
