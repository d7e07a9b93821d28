// A dilapidated house at the edge of the town: a woman comes in, and behind her the Ostrane golem. Most of
// its scenes aren't built yet; what stands in for them keeps to their order.
#include "actors/actor_521100/actor_521100.h"
#include "actors/actors.h"
#include "gameplay/areas/area.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/places.h"
#include "main/tasks/session.h"
#include "port/assets/location_rows.h"
#include "rooms/kit/after_battle.h"
#include "rooms/kit/effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scene.h"
#include "stages/saltreach/rooms.h"

// --- Its tables

#define ROOM_NAME SaltreachDilapidatedHouse
#define ROOM_MODULE "saltreach_dilapidated_house"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_ACTION_TRIGGERS 3
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 3
#define ROOM_VIEWS(view) view(1) view(2) view(3) view(4)
#define ROOM_WAYS_IN 3
#include "rooms/kit/room_tables.h"

namespace {

// --- Who comes here

constexpr s32 GOLEM = 0, WOMAN = 1;
AreaPlacement _gPlacements[] = {
    {.entryId = 1, .x = 500, .z = 300, .yaw = 3072},
    {.entryId = 2, .x = 1100, .z = -900, .yaw = 3072},
    {.entryId = AREA_ENTRY_END},
};
AreaResource _gResources[] = {
    {.entryId = 1, .fileNumber = 211, .fileGroupIndex = 4, .taskTable = gActor521100OstraneGolemTaskDescs},
    {.entryId = 2, .fileNumber = 211, .fileGroupIndex = 4, .taskTable = gActor521100ZelkWomanTaskDescs},
    {.entryId = AREA_ENTRY_END},
};

// --- The encounter

enum EncounterPhase : s32 {
    SALTREACH_DILAPIDATED_HOUSE_ENCOUNTER_NOT_STARTED = 0,
    SALTREACH_DILAPIDATED_HOUSE_ENCOUNTER_INTRO_LATCHED = 1,
    SALTREACH_DILAPIDATED_HOUSE_ENCOUNTER_WAIT_RELEASE = 2,
    SALTREACH_DILAPIDATED_HOUSE_ENCOUNTER_FINISH_REQUESTED = 3,
};
s32 _gSaltreachDilapidatedHouseEncounterPhase;

constexpr s32 VIEW_OF_FIGHT = 3;
constexpr ActorTransform _gHerPlace = {{-2630, 0, -1900, 0}, {0, 1024, 0, 0}},
                         _gGolemsPlace = {{500, 0, 300, 0}, {0, -1024, 0, 0}},
                         _gWomansPlace = {{1100, 0, -900, 0}, {0, -1024, 0, 0}},
                         _gWomanFalls = {{-700, 0, -1300, 0}, {}};

void _takeAway() {
    Task* const golem = sceneFindPlacedActor(GOLEM);
    if (golem) {
        sceneReleaseBattleRefWithRewards(golem, 0);
        enemyDestroy(enemyOf(golem), golem);
    }
}

constexpr EvsCommand _tell(s32 actor, const ActorCommand& command) {
    return scriptCommand(actor, &command);
}
constexpr auto &
    BLEEDS = gScriptCommand<STAGE_SALTREACH, area::SaltreachDilapidatedHouse,
                            ACTOR_521100_ZELK_WOMAN_COMMAND_EFFECT_WOMAN>,
   &IS_PRESSED = gScriptCommand<STAGE_SALTREACH, area::SaltreachDilapidatedHouse,
                                ACTOR_521100_ZELK_WOMAN_COMMAND_FLATTEN>,
   &BURNS = gScriptCommand<STAGE_SALTREACH, area::SaltreachDilapidatedHouse, ACTOR_521100_COMMAND_START_FIRE>;
enum SceneClip : s32 { WOMAN_WALKS = 0, WOMAN_STOPS = 3, WOMAN_FALLS = 9, GOLEM_STANDS = 2 };

// clang-format off
EvsCommand _gBeginning[] = {
    scriptFadeOut(10), scriptWait(10), scriptPlayerPlays(scriptPose(1)),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gHerPlace), scriptView(VIEW_OF_FIGHT),
    scriptActorAt(GOLEM, &_gGolemsPlace), scriptActorShown(GOLEM, 1),
    scriptActorPlays(GOLEM, scriptPose(GOLEM_STANDS)),
    // She comes in before it.
    scriptActorAt(WOMAN, &_gWomansPlace), scriptActorShown(WOMAN, 1),
    scriptActorWalksTo(WOMAN, &_gWomanFalls), scriptActorPlays(WOMAN, scriptPose(WOMAN_WALKS)),
    scriptFadeBack(20), scriptWait(90),
    scriptActorPlays(WOMAN, scriptPose(WOMAN_STOPS)), _tell(WOMAN, BLEEDS), scriptWait(40),
    scriptActorPlays(WOMAN, scriptPose(WOMAN_FALLS)), _tell(WOMAN, IS_PRESSED), scriptWait(150),
    scriptTellActor(GOLEM, ACTOR_MESSAGE_ACTIVATE), scriptRun(sceneEngageBattle), scriptWait(3),
    scriptLetGo(), scriptEnd(),
};
EvsCommand _gEnd[] = {
    scriptNoEffects(), _tell(GOLEM, BURNS), scriptWait(60), scriptFadeOut(30), scriptWait(30),
    scriptActorShown(WOMAN, 0), scriptRun(_takeAway), scriptFadeBack(30), scriptLetGo(), scriptEnd(),
};
// clang-format on

void _start(Task*) {
    _gSaltreachDilapidatedHouseEncounterPhase = SALTREACH_DILAPIDATED_HOUSE_ENCOUNTER_NOT_STARTED;
    if (Task* const woman = sceneFindPlacedActor(WOMAN)) {
        taskMessageDispatch(woman, ACTOR_MESSAGE_SET_MODEL_DRAW, 0, 0);
    }
}

void _update(Task*) {
    s32& phase = _gSaltreachDilapidatedHouseEncounterPhase;
    if (gGameSession->eventState) {
        return;
    }
    if (phase == SALTREACH_DILAPIDATED_HOUSE_ENCOUNTER_INTRO_LATCHED) {
        phase = SALTREACH_DILAPIDATED_HOUSE_ENCOUNTER_WAIT_RELEASE;
    }
    if (phase == SALTREACH_DILAPIDATED_HOUSE_ENCOUNTER_WAIT_RELEASE && isFoeBeaten(GOLEM) && roomIsQuiet()) {
        phase = SALTREACH_DILAPIDATED_HOUSE_ENCOUNTER_FINISH_REQUESTED;
        if (const Task* const heroine = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
            heroine && gameActorOf(heroine)->mode != GAME_ACTOR_MODE_SCRIPTED) { // else it still holds her
            scenePlayerStands(8);
        }
        evsStartScript(_gEnd, EVENT_SCRIPT_HUD_HIDE_RESTORE);
    }
}

// --- Messages

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    reply = request;
    return sceneIsBattleActive() ? ROOM_VARIANT_TRANSITION_REFUSED : ROOM_VARIANT_TRANSITION_DIRECT;
}

s32 _act(const DirectionActionRequest& action) {
    constexpr u8 ACTION_ENCOUNTER = 1;
    if (action.actionId == ACTION_ENCOUNTER && sceneFindPlacedActor(GOLEM) &&
        _gSaltreachDilapidatedHouseEncounterPhase == SALTREACH_DILAPIDATED_HOUSE_ENCOUNTER_NOT_STARTED) {
        _gSaltreachDilapidatedHouseEncounterPhase = SALTREACH_DILAPIDATED_HOUSE_ENCOUNTER_INTRO_LATCHED;
        evsStartScript(_gBeginning, EVENT_SCRIPT_HUD_HIDE_RESTORE);
    }
    return 0;
}

constexpr TaskMessageEntry _gSaltreachDilapidatedHouseRoomMessageTable[] = {
    {ROOM_EVENT_MESSAGE_RESOLVE, onMessage<_resolveDoor>},
    {DIRECTION_MESSAGE_ROOM_ACTION, onMessage<_act>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};
constexpr RoomLogic _gSaltreachDilapidatedHouse = {
    .messages = _gSaltreachDilapidatedHouseRoomMessageTable, .start = _start, .update = _update};

constexpr RoomEffects _gEffects = {.dustViews = ALL_VIEWS};

} // namespace

void saltreachDilapidatedHouseRoomTask(Task* task) {
    roomRun(task, _gSaltreachDilapidatedHouse);
}

ROOM_EFFECTS(saltreachDilapidatedHouseLightPrismTask, _gEffects);

AreaVariant gSaltreachDilapidatedHouseAreaVariants[] = {{}, {_gPlacements, _gResources}};
CY_LOCATION_TABLE(gSaltreachDilapidatedHouseAreaVariants);
