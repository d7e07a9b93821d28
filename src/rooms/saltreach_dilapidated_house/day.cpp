// The dilapidated house by day, at the edge of the town: who comes in is expected. With the end of the fight
// the day is over, too.
#include "actors/bosses.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "gameplay/combat/combat.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/scenes/room_quiet.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/after_battle.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_dilapidated_house/dilapidated_house.h"
#include "rooms/saltreach_dilapidated_house/encounter.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

using namespace dilapidated_house;

// --- Its tables

#define ROOM_NAME SaltreachDilapidatedHouse
#define ROOM_MODULE "saltreach_dilapidated_house"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 3
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6) view(7, 160, 9) view(8)  \
        view(9, 160, 9) view(10) view(11) view(12, 160, 9) view(13) view(14, 160, 9) view(15) view(16)       \
            view(17, 160, 9) view(18) view(19) view(20)
#define ROOM_WAYS_IN 3
#define ROOM_THINGS 3 // Supplies for the fight
#include "rooms/kit/room_tables.h"

namespace {

// --- Who comes here

auto _gPlacements = placements(
    {{.entryId = 1, .x = 500, .z = 300, .yaw = 3072}, {.entryId = 2, .x = 1100, .z = -900, .yaw = 3072}});
// Both rows draw on the same file and group and differ only in the task table. entryId ties each
// row to a placement above: 1 is the golem at (500, 300), 2 the woman at (1100, -900).
auto _gResources = resources(
    {{.entryId = 1, .fileNumber = 211, .fileGroupIndex = 4, .taskTable = gActor521100OstraneGolemTaskDescs},
     {.entryId = 2, .fileNumber = 211, .fileGroupIndex = 4, .taskTable = gActor521100ZelkWomanTaskDescs}});

// --- The night begins

constexpr auto _gTownByNight =
    areaChanges(STAGE_SALTREACH_NIGHT, {{area::SaltreachGasStation, 1},
                                        {area::SaltreachMainStreet, 1, WITH_USUAL_CREATURES | MARKS_MAP},
                                        {area::SaltreachMainStreet, 7, WITH_OTHER_CREATURES | MARKS_MAP},
                                        {area::SaltreachGeneralStore, 1, MARKS_MAP},
                                        {area::SaltreachBackStreet, 1, WITH_USUAL_CREATURES | MARKS_MAP},
                                        {area::SaltreachBackStreet, 7, WITH_OTHER_CREATURES | MARKS_MAP},
                                        {area::SaltreachSouvenirShop, 1, MARKS_MAP},
                                        {area::SaltreachWarehouse, 1, MARKS_MAP},
                                        {area::SaltreachDilapidatedHouse, 1},
                                        {area::SaltreachMotelRoom1, 1, MARKS_MAP},
                                        {area::SaltreachMotelRoom2, 3, MARKS_MAP},
                                        {area::SaltreachMotelRoom3, 1, MARKS_MAP},
                                        {area::SaltreachMotelRoom4, 1, MARKS_MAP},
                                        {area::SaltreachParkingLot, 3},
                                        {area::SaltreachToilet, 1, MARKS_MAP},
                                        {area::SaltreachMotelLobby, 1},
                                        {area::SaltreachSaloonGR, 2, MARKS_MAP},
                                        {area::SaltreachGRKitchen, 1, MARKS_MAP},
                                        {area::SaltreachWaterTower, 1, MARKS_MAP},
                                        {area::SaltreachWaterTank, 1},
                                        {area::SaltreachBreezeway, 1, MARKS_MAP},
                                        {area::SaltreachFactory, 1},
                                        {area::SaltreachGarage, 1, MARKS_MAP},
                                        {area::SaltreachDriveway, 1, MARKS_MAP},
                                        {area::SaltreachJunkYard, 1},
                                        {area::SaltreachTrailerCoach, 1},
                                        {area::SaltreachMotelRoom5, 1, MARKS_MAP},
                                        {area::SaltreachMotelBalcony, 1, MARKS_MAP},
                                        {area::SaltreachMotelRoom6, 1},
                                        {area::SaltreachMotelLoft, 1},
                                        {area::SaltreachWaterHole, 1, MARKS_MAP},
                                        {area::SaltreachCellar, 1, MARKS_MAP}});
// Kept apart from the town's list because it is applied on a condition of its own, see
// _beginNight. The two rows name one area twice, once for the usual creatures and once for the
// others.
constexpr auto _gUnderpassByNight =
    areaChanges(STAGE_SALTREACH_NIGHT, {{area::SaltreachUnderpass, 2, WITH_USUAL_CREATURES | MARKS_MAP},
                                        {area::SaltreachUnderpass, 7, WITH_OTHER_CREATURES | MARKS_MAP}});

// Reached through _gNight, which _update hands to afterBattle. It turns the saved world over to
// the night and only then leaves the room, so that whatever is loaded next finds the new areas and
// flags.
void _beginNight() {
    constexpr s8 SCENE_EVENT = 1;
    constexpr s32 BRASK_IS_AWAY = 6, NO_MORE_TALKS = 2;
    McSaveState& save = gMcSaveData[0].state;
    // A scene shown alone must not touch the story: no area is changed, no flag is set, and the
    // room is not left from here.
    if (sceneIsShownAlone()) {
        return;
    }
    areaApplySavedUpdates(_gTownByNight);
    // Without that victory the underpass keeps the state it had, while the rest of the town
    // changes all the same.
    if (gameFlagGetNibble(GAME_FLAG_GRAY_STALKER_DEFEATED)) {
        areaApplySavedUpdates(_gUnderpassByNight);
    }
    gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_IS_AWAY);
    gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_NIGHT);
    gameFlagSetNibble(GAME_FLAG_GAS_STATION_MAIN_STREET_BLOCKED, 1);
    gameFlagSetNibble(GAME_FLAG_GENERAL_STORE_UNDERPASS_BLOCKED, 1);
    gameFlagSetNibble(GAME_FLAG_NIGHT_SALOON_CUTSCENE_SEEN, 1);
    gameFlagSetNibble(GAME_FLAG_NIGHT_SALOON_TALK_PROGRESS, NO_MORE_TALKS);
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, 0);
    // She and her companion start the night with full strength, however the fight went. The played
    // test holds her to it on arrival.
    playerStateRestoreFullHpMp();
    companionRestoreFullHp();
    save.sceneEvent = SCENE_EVENT;
    // Comes last, after the save state is complete. The way leads to an area of STAGE_SALTREACH,
    // although the lists above change STAGE_SALTREACH_NIGHT.
    roomLeave({.roomState = 1, .area = area::SaltreachR08, .stage = STAGE_SALTREACH, .warp = 1});
}
constexpr AfterBattle _gNight = {.scene = _beginNight};

// --- The encounter

enum EncounterPhase : s32 {
    // The phases only go forward, one at a time, from the trigger to the rewards. _act takes the
    // first step, _update the others.
    ENCOUNTER_IS_AHEAD = 0,
    ENCOUNTER_BEGINS = 1,
    // Reached once the intro's event has ended.
    ENCOUNTER_IS_FOUGHT = 2,
    ENCOUNTER_CLOSES = 3,
    ENCOUNTER_IS_OVER = 4,
};
// Outlives the room's task, so _start has to set it back on each start. Otherwise a second visit
// would find the old phase, and _act would ignore the trigger.
s32 _gPhase;

void _start(Task*) {
    _gPhase = ENCOUNTER_IS_AHEAD;
    // A plain assignment: flow flags set before are dropped, not added to.
    gGameSession->flowFlags = GAME_SESSION_FLOW_SKIP_ENDING_MUSIC | GAME_SESSION_FLOW_KEEP_AREA_MUSIC |
                              GAME_SESSION_FLOW_REEQUIP_WEAPON;
    // She is placed from the beginning but not drawn. The intro script shows her when she comes
    // in.
    if (Task* const woman = sceneFindPlacedActor(WOMAN)) {
        taskMessageDispatch(woman, ACTOR_MESSAGE_SET_MODEL_DRAW, 0, 0);
    }
}

// Called once, as the phase turns to ENCOUNTER_IS_OVER. The golem's hold on the battle is released
// together with the rewards, which is why this waits for the closing scene and isn't done when the
// golem falls.
void _endBattle() {
    constexpr u8 RESULT_DELAY = 3; // frames until its end is told
    if (Task* const golem = sceneFindPlacedActor(GOLEM)) {
        sceneReleaseBattleRefWithRewards(golem, 0);
    }
    gSceneCombatState.signals.parts.endDelayFrames = RESULT_DELAY;
}

// Moves the encounter on by watching eventState, since the scripts run by themselves and don't
// report back. The state is read once at the top, so a scene started further down is first noticed
// on the next run.
void _update(Task*) {
    constexpr u8 EVENT_RUNS = 1;
    s32& phase = _gPhase;
    const u8 event = gGameSession->eventState;
    // Should this run before the intro's event shows, the phase merely moves on early. The next
    // step still needs a beaten golem, so nothing is started wrongly.
    if (phase == ENCOUNTER_BEGINS && !event) {
        phase = ENCOUNTER_IS_FOUGHT;
    }
    // All of it has to hold at once: no event running, the golem beaten, and the room quiet.
    // Leaving ENCOUNTER_IS_FOUGHT in the same step keeps the closing from being started again on
    // the next run.
    if (phase == ENCOUNTER_IS_FOUGHT && !event && isFoeBeaten(GOLEM) && roomIsQuiet()) {
        phase = ENCOUNTER_CLOSES;
        // The night is handed over before the closing starts, so it is already waiting when that
        // scene and the battle come to their end.
        afterBattle(_gNight);
        playClosing();
    } else if (phase == ENCOUNTER_CLOSES && event != EVENT_RUNS) {
        // Here any event state but 1 will do, whereas the intro's end needs exactly 0. The else
        // keeps this from being tried in the very run that starts the closing.
        phase = ENCOUNTER_IS_OVER;
        _endBattle();
    }
}

// --- Messages

constexpr s32 CAPTION_BOLTED = 19, CAPTION_NOT_NOW = 20;

/// The map shows neither door as shut: no one would take the mark back.
s32 _refuse(s32 caption, const RoomEventMsg& request) {
    // A query only asks whether the way is open, so it gets the same refusal without a caption.
    if (!request.queryOnly) {
        captionSay(caption, CAPTION_STOPS_NOBODY);
    }
    return ROOM_VARIANT_TRANSITION_REFUSED;
}

// The reply is filled in first and stays filled in when the door is refused. With the warehouse's
// event seen and a battle on, the answer is REFUSED, yet the reply still says room state 2, as the
// test expects.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInSaltreach(request, reply);
    if (request.areaId == area::SaltreachBackStreet) {
        return _refuse(CAPTION_BOLTED, request);
    }
    // Closed only while the battle is active. Before and after it the warehouse is reached like
    // any other area.
    if (request.areaId == area::SaltreachWarehouse && sceneIsBattleActive()) {
        return _refuse(CAPTION_NOT_NOW, request);
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

s32 _act(const DirectionActionRequest& action) {
    constexpr u8 ACTION_ENCOUNTER = 1;
    // The trigger counts only with the golem in the room and the encounter still ahead, so walking
    // over it again, during the fight or later, changes nothing.
    if (action.actionId == ACTION_ENCOUNTER && sceneFindPlacedActor(GOLEM) && _gPhase == ENCOUNTER_IS_AHEAD) {
        _gPhase = ENCOUNTER_BEGINS;
        playIntro();
    }
    return 0;
}

constexpr RoomLogic _gRoom = {
    .doors = onMessage<_resolveDoor>, .action = onMessage<_act>, .start = _start, .update = _update};

// --- The sun falls in

constexpr ViewSet _gSunnyViews[WINDOWS] = {viewSet(2, 3, 4, 7, 9, 11, 14, 19),
                                           viewSet(3, 4, 7, 8, 9, 11, 14, 20),
                                           viewSet(3, 4, 5, 6, 7, 8, 10, 12, 14, 17, 19)};
// Each set lists the views in which its window throws light. In view 3 all three are drawn, in
// view 2 only the first, in view 5 only the third, in view 1 none.
constexpr RoomEffects _gEffects = {.update = [](Task* task) {
    drawWindowLight(task, _gSunnyViews, gGameSession->location.view, PRISM_FAINT_DAYLIGHT);
}};

} // namespace

ROOM_LOGIC(saltreachDilapidatedHouseRoomTask, _gRoom);

ROOM_EFFECTS(saltreachDilapidatedHouseLightPrismTask, _gEffects);

// Here the placements meet their resources. An entryId placed in this variant needs a row in
// _gResources.
ROOM_VARIANTS(gSaltreachDilapidatedHouseAreaVariants, {1, _gPlacements, _gResources});
