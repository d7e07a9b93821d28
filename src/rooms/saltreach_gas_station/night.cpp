// The gas station by night: from far away its lamps are seen, from near by the car that burns. Afterwards
// Darro waits here, and the pump has fuel for whoever brings a can.
#include "gameplay/areas/area.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scenes/room_quiet.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/key_items.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/saltreach_gas_station/gas_station.h"
#include "rooms/saltreach_gas_station/night_scenes.h"
#include "shared/scene/heroine.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_rooms.h"
#include "vantic/libgpu.h"

// --- Its tables, by state: before the fight, after it, after the motel's fire, and when all of it is long
// ago

#define ROOM_NAME SaltreachNightGasStation
#define ROOM_MODULE "saltreach_night_gas_station"
#define ROOM_MESH "07524"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 14
#define ROOM_ACTION_TRIGGERS 20
#define ROOM_STEPS(steps) steps(SandFootstepSounds) steps(ConcreteFootstepSounds) steps(BoardsFootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) heard(BoardsSurface, BoardsFootstepSounds, 1)                                      \
        heard(ConcreteSurface, ConcreteFootstepSounds, 2) heard(SandSurface, SandFootstepSounds, 4)
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7) view(8)  \
        view(9) view(10) view(11, 160, 9) view(12) view(13, 160, 9) view(14, 160, 11) view(15, 160, 11)      \
            view(16) view(17, 160, 11) view(18) view(19) view(20, 160, 9)
#define ROOM_TABLES(table) table(u8, FireViewMap, 20) table(u8, LateViewMap, 20)
// The states count from 1. The first two keep the room's own tables, the third swaps in
// FireViewMap and the fourth LateViewMap.
#define ROOM_STATES(same) same, same, STATE(.views = OWN(FireViewMap)), STATE(.views = OWN(LateViewMap))
#define ROOM_WAYS_IN 3
#define ROOM_THINGS 7 // The telephone, a box, supplies, and what is in the pump
#include "rooms/kit/room_tables.h"

namespace {

// The place of the LateViewMap entry in ROOM_STATES. _obey compares it with the session's
// roomState, so a state inserted before that entry must move this number too.
constexpr s32 LATE_STATE = 4;
/// GAME_FLAG_NIGHT_GAS_STATION_PROGRESS
enum Progress : s32 { BEFORE_FIGHT, FIGHT_WON, COMPANION_WAITS };

// --- A piece of the motel's balcony is seen from here, until it breaks.

void _showBalcony() {
    constexpr s32 BATCH = 6, SECTION = 8;
    // The sections' flags lie one after another, so section 8 is found eight nibbles after section
    // 0.
    const s32 isBroken = gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SECTION_0_STATE + SECTION);
    // The value itself serves as the hide argument: 0 shows batch 6 in views 11 and 20, and 1
    // hides it. With a higher value both sprites stay as they were.
    if (isBroken == 0 || isBroken == 1) {
        sceneHideSprite(11, BATCH, isBroken);
        sceneHideSprite(20, BATCH, isBroken);
    }
}

// --- How it goes on

void _openWays() {
    // Both ways open together: on victory, or already on the first entry if she comes alone.
    gameFlagSetNibble(GAME_FLAG_GENERAL_STORE_UNDERPASS_BLOCKED, 0);
    gameFlagSetNibble(GAME_FLAG_GAS_STATION_MAIN_STREET_BLOCKED, 0);
}

/// Without him nobody comes out of the dark, and no fight will open the ways. She has seen Dunmo then, and
/// keeps the goal that he has given her.
void _comeFirst() {
    // Set before the branch, so that _start comes here on the first visit only, whichever way it
    // goes.
    gameFlagSetNibble(GAME_FLAG_NIGHT_GAS_STATION_ENTERED, 1);
    if (gameGetTaskSlot(GAME_TASK_SLOT_COMPANION)) {
        objectiveSet(OBJECTIVE_NIGHT_GAS_STATION_REACHED);
        gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_GAS_STATION);
        gas_station::playEncounter();
    } else {
        _openWays();
        // This passes over FIGHT_WON on purpose of the flow: _update starts the talk only at that
        // value, and the talk needs a companion to place and animate.
        gameFlagSetNibble(GAME_FLAG_NIGHT_GAS_STATION_PROGRESS, COMPANION_WAITS);
    }
}

void _start(Task*) {
    _showBalcony();
    // Must come before _comeFirst, whose encounter script switches the flicker on.
    gas_station::setFlicker(false);
    // On a later visit he is put in his place here. On the first visit progress is still
    // BEFORE_FIGHT, and the encounter script places him itself.
    if (gameFlagGetNibble(GAME_FLAG_NIGHT_GAS_STATION_PROGRESS) >= COMPANION_WAITS &&
        gameGetTaskSlot(GAME_TASK_SLOT_COMPANION)) {
        gas_station::placeCompanion();
    }
    if (!gameFlagGetNibble(GAME_FLAG_NIGHT_GAS_STATION_ENTERED)) {
        _comeFirst();
    }
    gCapRoomCompletionSoundsEnabled = 1;
}

void _update(Task*) {
    _showBalcony();
    // Victory only records FIGHT_WON. The talk starts from here on an update in which no event is
    // under way and the room is quiet, so it can't cut into what the end of the fight has set
    // going.
    if (!gGameSession->eventState && roomIsQuiet() &&
        gameFlagGetNibble(GAME_FLAG_NIGHT_GAS_STATION_PROGRESS) == FIGHT_WON) {
        // Raised before the talk starts, so that the next update doesn't start it again. From now
        // on _start places Darro, and _act lets her talk to him.
        gameFlagSetNibble(GAME_FLAG_NIGHT_GAS_STATION_PROGRESS, COMPANION_WAITS);
        gas_station::playTalkAfterFight();
    }
}

/// The last scavenger has fallen. It counts until the talk is over.
s32 _hearOfVictory() {
    constexpr s32 MUSIC_FADE = 100;
    // The handler doesn't look at what the event carries, so this test makes it work once: a
    // second event finds FIGHT_WON or more and changes nothing. Without it, progress could fall
    // back from COMPANION_WAITS and the talk would be played again.
    if (gameFlagGetNibble(GAME_FLAG_NIGHT_GAS_STATION_PROGRESS) == BEFORE_FIGHT) {
        gameFlagSetNibble(GAME_FLAG_NIGHT_GAS_STATION_PROGRESS, FIGHT_WON);
        gas_station::restAfterFight();
        gGameSession->flowFlags |= GAME_SESSION_FLOW_REEQUIP_WEAPON;
        _openWays();
        sndEvtRequestMidiStop(0, MUSIC_FADE);
    }
    return 0;
}

// --- The can

constexpr s32 CAPTION_FILLS = 19, CAPTION_FILLED = 20;

// _fillCanTask has shut the display with SetDispMask(0), and this script has to open it again with
// 1. It does so only after the fade to black and a wait of 2, so that opening the display doesn't
// show her too early. The sound is then heard in the dark, before the picture fades back over 30
// frames.
EvsCommand _gFillingScript[] = {
    scriptCaptions(CAPTION_FILLS),
    scriptFadeOut(1),
    scriptWait(2),
    sheIdles(),
    scriptHoldHer(false),
    scriptRun(SetDispMask, 1),
    scriptPause(),
    scriptSound(0x5301000C),
    scriptPause(),
    scriptFadeBack(30),
    scriptPause(),
    scriptWait(3),
    scriptLetGo(),
    scriptEnd(),
};
// A skip can come before the filling sound or after it, so this script doesn't play it. It cleans
// up while the screen is black, releases her, and only then says the caption that tells of the
// full can.
EvsCommand _gFillingSkipScript[] = {
    scriptBlack(),     scriptWait(8), scriptWait(1), scriptCleanUp(),
    scriptBlackBack(), scriptWait(8), scriptLetGo(), scriptCaptions(CAPTION_FILLED),
    scriptEnd(),
};

/// Its first frame is the one in which the menu has closed: nobody sees her before the scene.
void _fillCanTask(Task* task) {
    constexpr s8 SCENE_EVENT = 4;
    // The task takes itself off first, since its work is done in a single run.
    taskKill(task);
    inventoryClearCollectedBit(INVENTORY_COLLECTION_ID_JERRY_CAN);
    objectiveSet(OBJECTIVE_NIGHT_FUEL_CAN_FILLED);
    gMcSaveData[0].state.sceneEvent = SCENE_EVENT;
    const bool isPlayed =
        evsStartScriptWithSkip(_gFillingScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gFillingSkipScript);
    // The flag follows the script's answer, so the HUD isn't left hidden when no scene has
    // started.
    gGameSession->hideHud = isPlayed;
    if (isPlayed) {
        scriptSetHerHeld(true);
        SetDispMask(0);
    } else {
        // The can has already been taken from her above. If no script starts, the gasoline has to
        // be handed over here, or she would have neither.
        inventorySetCollectedBit(INVENTORY_COLLECTION_ID_GASOLINE);
    }
}
TaskDesc _gFillCanTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _fillCanTask);

s32 _useKeyItem(s32 item) {
    // Two things must fit: the item is the can, and she stands at a key item spot. Otherwise the
    // use is refused and no task starts, so the can stays with her.
    return item == INVENTORY_COLLECTION_ID_JERRY_CAN && keyItemSpot() ? keyItemScene(_gFillCanTaskDesc)
                                                                      : ROOM_KEY_ITEM_USE_REFUSED;
}

// --- Places and captions

s32 _act(const DirectionActionRequest& action) {
    constexpr u8 ACTION_COMPANION = 14;
    // Both tests are needed. Progress reaches COMPANION_WAITS even if she came alone, and then
    // there is nobody to talk to; and while it is still FIGHT_WON, the talk after the fight has to
    // come first.
    if (action.actionId == ACTION_COMPANION && gameGetTaskSlot(GAME_TASK_SLOT_COMPANION) &&
        gameFlagGetNibble(GAME_FLAG_NIGHT_GAS_STATION_PROGRESS) >= COMPANION_WAITS) {
        gas_station::talkToCompanion();
    }
    return 0;
}

/// Long afterwards another car stands here, and its key doesn't help.
void _tryCar() {
    enum Caption : s32 { WITHOUT_KEY = 23, LATER = 31, FIRST = 32 };
    s32 tries = gameFlagGetNibble(GAME_FLAG_NIGHT_GAS_STATION_CAR_STATE);
    if (inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_SUV_KEY)) {
        // With the key, a stored 0 becomes 1 and caption 32 is said; the next try makes it 2 and
        // says 31, and there it stays. Without the key nothing is stored, so a car never tried
        // gives caption 23 each time.
        tries = tries ? 2 : 1;
        gameFlagSetNibble(GAME_FLAG_NIGHT_GAS_STATION_CAR_STATE, tries);
    }
    captionSay(tries == 0 ? WITHOUT_KEY : tries == 1 ? FIRST : LATER, CAPTION_STOPS_NOBODY);
}

s32 _obey(s32 command) {
    enum Command : s32 { COMMAND_TELEPHONE = 1, COMMAND_PUMP = 5, COMMAND_CAR = 23 };
    enum Caption : s32 { CAPTION_TELEPHONE = 17, CAPTION_PUMP };
    // In the other states the car's command matches no branch and does nothing.
    if (command == COMMAND_CAR && gGameSession->location.roomState == LATE_STATE) {
        _tryCar();
    } else if (command == COMMAND_PUMP) {
        // The last argument tells the caption whether she already has the gasoline: 1 if so,
        // otherwise 0.
        capStartSequenceSlot(CAPTION_PUMP, CAP_PLAYBACK_DISPLAY_TRANSITION,
                             inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_GASOLINE) ? 1 : 0);
    } else if (command == COMMAND_TELEPHONE) {
        capRunCommandWithTransition(CAPTION_TELEPHONE);
    }
    return 0;
}

// Doors and sounds go to the functions that gas_station.h declares for day and night alike; the
// other handlers belong to the night alone. Messages reach them through onMessage, while start and
// update are called with the room's task.
constexpr RoomLogic _gRoom = {.doors = onMessage<gas_station::resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .keyItem = onMessage<_useKeyItem>,
                              .sound = onMessage<gas_station::cue>,
                              .actorEvent = onMessage<_hearOfVictory>,
                              .start = _start,
                              .update = _update};

// --- Lamps: under the roof, over the store's door, at the motel, and far away beside the road

constexpr SVECTOR _gLampPoints[] = {
    {13040, -3360, 310, 0},   {11600, -3360, 310, 0},   {13040, -3500, 130, 0},   {11600, -3500, 130, 0},
    {3370, -2310, -170, 0},   {2660, -2310, -170, 0},   {-300, -3250, -4100, 0},  {-300, -3190, -4610, 0},
    {-6010, -2870, -2940, 0}, {-6010, -2870, -4150, 0}, {13330, -3360, 320, 0},   {14630, -3360, 320, 0},
    {13330, -3500, 140, 0},   {14630, -3500, 140, 0},   {9000, -4360, -400, 0},   {6300, -4360, -400, 0},
    {10320, -4110, -5150, 0}, {-6930, -4850, -3150, 0}, {-6910, -1700, -3150, 0}, {17890, -1800, 6000, 0},
    {19180, -1800, 6000, 0},  {28870, -1800, 6000, 0},  {30150, -1800, 6000, 0},
};
// A tube needs two points: the one named and the one after it. Points 0 and 1, for example, differ
// only in x, 13040 and 11600, and the rows name 0, 2, 4 and so on up to 12. A point inserted into
// the table shifts the numbers of those behind it.
constexpr GlowRow _tube(ViewSet views, u8 point, u16 color) {
    return {.views = views, .shape = GLOW_CAPSULE, .point = point, .scale = 384, .color = color};
}
// A flare needs one point only, so its rows count singly, from 14 to 22.
constexpr GlowRow _flare(ViewSet views, u8 point) {
    return {.views = views, .shape = GLOW_FLARE, .point = point, .scale = 896};
}
// A view may belong to several sets: view 3 has the tubes of the pumps and the flares of the sign,
// and view 4 the lamps of both store and town.
constexpr ViewSet OF_PUMPS = viewSet(2, 3, 13, 14), OF_STORE = viewSet(4, 6, 11, 16, 20),
                  OF_TOWN = viewSet(4, 11, 20), OF_SIGN = viewSet(3, 14), OF_ROAD = viewSet(2, 13);
constexpr GlowRow _gLamps[] = {
    _tube(OF_PUMPS, 0, 0x222),  _tube(OF_PUMPS, 2, 0x222), _tube(OF_STORE, 4, 0x222),
    _tube(OF_TOWN, 6, 0x222),   _tube(OF_TOWN, 8, 0x222),  _tube(OF_PUMPS, 10, 0x444),
    _tube(OF_PUMPS, 12, 0x444), _flare(OF_SIGN, 14),       _flare(OF_SIGN, 15),
    _flare(OF_SIGN, 16),        _flare(OF_TOWN, 17),       _flare(OF_TOWN, 18),
    _flare(OF_ROAD, 19),        _flare(OF_ROAD, 20),       _flare(OF_ROAD, 21),
    _flare(OF_ROAD, 22),
};

// --- The car burns until the fight is over, and smokes as long as she stays.

bool _gHasBurnt;

void _burst(GfxCoord* room, const SVECTOR& anchor, s32 effect, u32 argument) {
    // Gives -255 to 256: a random 0 makes 256, and 511 makes -255. It is drawn once for x and once
    // for z, so the effects spread over a square around the anchor while their height stays the
    // same.
    const auto aside = [] { return static_cast<s16>(256 - (randomNext() & 511)); };
    const s16 east = aside(), north = aside();
    const SVECTOR at = {static_cast<s16>(anchor.vx + east), anchor.vy, static_cast<s16>(anchor.vz + north),
                        0};
    effectSpawn(effect, room, static_cast<s32>(argument), &at);
}

void _burnCar(Task* task) {
    constexpr SVECTOR ANCHORS[] = {{16540, -250, -2000, 0}, {15810, -250, -3200, 0}};
    constexpr s32 SMOKE = EffectRow::effectSpriteTask70, FLAME = EffectRow::effectSpriteTask80,
                  EMBERS = EffectRow::effectSpriteTask8D;
    constexpr u32 SMOKE_LOOK = 0xC0013500;
    const bool burns = gameFlagGetNibble(GAME_FLAG_NIGHT_GAS_STATION_PROGRESS) == BEFORE_FIGHT;
    // Remembered before the return below, so that a fire counts even if its effects were held back
    // at the time. Once the fight is won, burns is false and this alone keeps the smoke going.
    _gHasBurnt = _gHasBurnt || burns;
    // Nothing is spawned while effectControl is set, nor during battleState 1 as long as the car
    // burns, nor if it hasn't burnt during this stay.
    if (gRoomEffectState->effectControl || (burns && gRoomEffectState->battleState == 1) || !_gHasBurnt) {
        return;
    }
    GfxCoord* const room = effectCoordOf(task);
    for (const SVECTOR& anchor : ANCHORS) {
        // In the fire each anchor draws for itself: 0 gives a flame, 1 embers, and 2 leads to a
        // second draw, which makes smoke only if it divides by 3. After the fight the kind is
        // fixed at 2, so smoke is all that can come.
        const s32 kind = burns ? randomNext() % 3 : 2;
        if (kind == 0) {
            _burst(room, anchor, FLAME, 0x10300);
        } else if (kind == 1) {
            _burst(room, anchor, EMBERS, 0x300);
        } else if (randomNext() % 3 == 0) {
            _burst(room, anchor, SMOKE, SMOKE_LOOK);
        }
    }
}

// The start clears the memory of the fire. Whoever comes back after the fight therefore finds
// neither flames nor smoke, since progress no longer lets it burn.
constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS,
                                   .dustViews = ALL_VIEWS,
                                   .glows = _gLamps,
                                   .points = _gLampPoints,
                                   .start = [](Task*) { _gHasBurnt = false; },
                                   .update = _burnCar};

// --- Who is here, by variant

/// They wait for their scene. Those of the parts 2 and 4 fight; the third row is where the flashes come from.
constexpr AreaPlacement _staged(u8 part, s16 x, s16 z, s16 yaw) {
    // The part travels in the variant field; entry and mode are the same for all of them.
    return {.entryId = 16, .variant = part, .mode = 3, .x = x, .z = z, .yaw = yaw};
}
// Part 2 is given twice, so together with the one of part 4 three of them fight. Parts 1 and 3 are
// there for the scene.
auto _gScavengerPlacements = placements({
    _staged(2, 14900, -1300, 2600),
    _staged(4, 17100, -3500, 3000),
    _staged(3, 16417, -1728, 1536),
    _staged(1, 14300, -3900, 3200),
    _staged(2, 13900, -4700, 3300),
});
// The entryId ties the placements to their file and task, so 16 has to stand in both lists.
auto _gScavengerResources =
    resources({{.entryId = 16, .fileNumber = 16, .taskTable = &gActor101600ScavengerTaskDesc}});

auto _gStalkerPlacements = placements({
    {.entryId = 6, .mode = 1, .x = 9200, .z = -3000, .yaw = 1024},
    {.entryId = 6, .mode = 1, .x = 1200, .z = -2600, .yaw = 1024},
});

auto _gChaserPlacements = placements(
    {{.entryId = 1, .x = 9100, .z = -2100, .yaw = 1000}, {.entryId = 1, .x = 300, .z = -4200, .yaw = 1000}});

auto _gGolemPlacements = placements({
    {.entryId = 23, .x = 9600, .z = -2400, .yaw = 1024},
    {.entryId = 57, .x = 3900, .z = -2900, .yaw = 1024},
});
// The golem of entry 57 has a row of its own here, beside the shared ROOK.
auto _gGolemResources =
    resources({ROOK, {.entryId = 57, .fileNumber = 57, .taskTable = gActor05700RookGolemTasks}});

// The first of them stands exactly where the first stalker of variant 2 does; only the second
// place differs in kind.
auto _gSucklerPlacements = placements({
    {.entryId = 6, .mode = 1, .x = 9200, .z = -3000, .yaw = 1024},
    {.entryId = 15, .x = 600, .z = -3600, .yaw = 1024},
});

} // namespace

// Joins the handlers above to the task by which the stage knows this room.
ROOM_LOGIC(saltreachNightGasStationRoomTask, _gRoom);

ROOM_EFFECTS(saltreachNightGasStationAmbientEffectsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachNightGasStationAreaVariants, {1, _gScavengerPlacements, _gScavengerResources},
              {2, _gStalkerPlacements, gFilesOf<ZEBRA_STALKER>},
              {3, _gChaserPlacements, gFilesOf<DESERT_CHASER>}, {7, _gGolemPlacements, _gGolemResources},
              {11, _gSucklerPlacements, gFilesOf<ZEBRA_STALKER, MIND_SUCKLER>});
