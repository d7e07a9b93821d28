// The two power plants of the park island. A generator stands in each, and somewhere beside it the machine
// that keeps it alive. Once it is shot down, others come to the places outside.
#include "rooms/verdance_power_plants/power_plants.h"

#include "actors/beasts.h"
#include "actors/bosses.h"
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/light/lights.h"
#include "gameplay/scenes/room_quiet.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/after_battle.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/services/room_ambience.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/verdance_power_plants/plant_lamps.h"
#include "rooms/verdance_power_plants/plant_scenes.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

// --- Their tables

#define ROOM_NAME VerdancePowerPlant1
// Everything up to the include describes the first plant to room_tables.h. The header is included
// again below with the second plant's values under the same macro names, so each block must be
// complete before its own include.
#define ROOM_MODULE "verdance_power_plant_1"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 14
#define ROOM_ACTION_TRIGGERS 10
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 200, 11)                 \
        view(7, 200, 11) view(8, 160, 9)
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

#define ROOM_NAME VerdancePowerPlant2
#define ROOM_MODULE "verdance_power_plant_2"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 8
#define ROOM_ACTION_TRIGGERS 10
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 200, 12) view(7)         \
        view(8, 160, 9)
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here, by variant

auto _gPlant1Placements = placements({{.entryId = 54, .x = 3700, .z = -8000, .yaw = 2048}});
auto _gPlant1Resources =
    resources({{.entryId = 54, .fileNumber = 54, .taskTable = gActor105400GeneratorTasks}});
/// In what is left of it
auto _gBeetlePlacements = placements({
    {.entryId = 38, .x = 2600, .z = -8300, .yaw = 1024},
    {.entryId = 38, .x = 900, .z = -5200, .yaw = 2048},
});
// Both beetles have the same entryId, so one resource row is enough for them.
auto _gBeetleResources =
    resources({{.entryId = 38, .fileNumber = 38, .taskTable = &gActor103800BlackBeetleTaskDesc}});
auto _gPawnPlacements = placements({{.entryId = 56, .x = 3000, .z = -7000, .yaw = 1024}});
auto _gPawnResources = resources({{.entryId = 56, .fileNumber = 56, .taskTable = gActor05600PawnGolemTasks}});

// Y grows downwards, so -5000 puts the generator on a raised floor. The golems that stand here in
// later variants are placed at the same height.
auto _gPlant2Placements = placements({{.entryId = 53, .x = 8440, .y = -5000, .z = -9200}});
auto _gGeneratorResources =
    resources({{.entryId = 53, .fileNumber = 53, .taskTable = gActor105300GeneratorTasks}});
auto _gBishopPlacements = placements({{.entryId = 39, .x = 7750, .y = -5000, .z = -7500, .yaw = 0}});
auto _gBishopResources = resources(
    {{.entryId = 39, .fileNumber = 39, .fileGroupIndex = 3, .taskTable = &gActor403900GolemTaskDesc}});
auto _gRookPlacements = placements({{.entryId = 57, .x = 7750, .y = -5000, .z = -7500, .yaw = 0}});
auto _gRookResources = resources(
    {{.entryId = 57, .fileNumber = 57, .fileGroupIndex = 1, .taskTable = gActor05700RookGolemTasks}});

// --- Messages

enum Command : s16 { COMMAND_GENERATOR = 2, COMMAND_SUPPORT, COMMAND_DIALS = 9, COMMAND_PLAN = 12 };
// Names without a value count on from the one before: the broken support is 6, the support of
// nothing 7 and the dials 11. The numbers select texts, so a name put in between would shift those
// after it.
enum Caption : s16 {
    CAPTION_NO_GENERATOR = 5,
    CAPTION_BROKEN_SUPPORT,
    CAPTION_SUPPORT_OF_NOTHING,
    CAPTION_PLAN_LATER = 10,
    CAPTION_DIALS_LATER,
};
// For each command the row with a flag stands before the plain one, which would otherwise match
// first. Command 3, the support, says caption 6 once its flag is set; until then the plain row
// names no caption and the command's own number, 3, is used.
constexpr RoomCaption _gPlant1Captions[] = {
    {.command = COMMAND_GENERATOR, .caption = CAPTION_NO_GENERATOR, .flag = GAME_FLAG_POWER_PLANT_1_CLEARED},
    {.command = COMMAND_GENERATOR},
    {.command = COMMAND_SUPPORT,
     .caption = CAPTION_BROKEN_SUPPORT,
     .flag = GAME_FLAG_POWER_PLANT_1_LIFE_SUPPORT_DOWN},
    {.command = COMMAND_SUPPORT},
    {.command = COMMAND_DIALS, .caption = CAPTION_DIALS_LATER, .flag = GAME_FLAG_POWER_PLANT_2_CLEARED},
    {.command = COMMAND_DIALS},
    {.command = COMMAND_PLAN, .caption = CAPTION_PLAN_LATER, .flag = GAME_FLAG_POWER_PLANT_2_CLEARED},
    {.command = COMMAND_PLAN},
};
constexpr RoomCaption _gPlant2Captions[] = {
    {.command = COMMAND_GENERATOR, .caption = CAPTION_NO_GENERATOR, .flag = GAME_FLAG_POWER_PLANT_2_CLEARED},
    {.command = COMMAND_GENERATOR},
    {.command = COMMAND_SUPPORT,
     .caption = CAPTION_BROKEN_SUPPORT,
     .flag = GAME_FLAG_POWER_PLANT_2_LIFE_SUPPORT_DOWN},
    {.command = COMMAND_SUPPORT},
};

// Both rooms share this and differ only in the table given as the template argument. The check for
// a finished battle comes before the table, so after the fight the support has one text even
// though its own flag is set by then.
template <const auto& CAPTIONS> s32 _read(s32 command) {
    if (command == COMMAND_SUPPORT &&
        gSceneCombatState.signals.parts.battlePhase == SCENE_COMBAT_BATTLE_FINISHED) {
        capRunCommandWithTransition(CAPTION_SUPPORT_OF_NOTHING);
        return 0;
    }
    return sayCaption<CAPTIONS>(command);
}

// --- The generator falls

constexpr u8 VARIANT_WITH_GENERATOR = 1;

// The cleared flag is part of the test, and the functions below set it at once. That makes the
// fall count a single time, although the update asks every frame and the generator stays beaten.
bool _hasFallen(s32 clearedFlag) {
    return !gameFlagGetNibble(clearedFlag) && isFoeBeaten(PLANT_GENERATOR) && roomIsQuiet();
}

void _clearPlant1() {
    // Each row gives an area and the variant it will have from now on: 2 for the savanna zone, 4
    // for the south promenade.
    constexpr auto UPDATES = areaChanges(STAGE_VERDANCE, {{area::VerdanceSavannaZone, 2, MARKS_MAP},
                                                          {area::VerdanceSouthPromenade, 4, MARKS_MAP}});
    constexpr s8 EVENT_PLANT_1_CLEARED = 22;
    // The flags and saved areas are written before the scene starts. Were the cleared flag set
    // only afterwards, the next update would find the generator beaten again and start over.
    gameFlagSetNibble(GAME_FLAG_POWER_PLANT_1_CLEARED, 1);
    gameFlagSetNibble(GAME_FLAG_NORTH_PROMENADE_FOREST_OPEN, 1);
    gameFlagSetNibble(GAME_FLAG_MAP_MARK_NORTH_PROMENADE_FOREST, 0);
    areaApplySavedUpdates(UPDATES);
    gMcSaveData[0].state.sceneEvent = EVENT_PLANT_1_CLEARED;
    playPlant1Cleared();
}

void _clearPlant2() {
    // These rows are written out in full because they span two stages, while areaChanges takes one
    // stage for its whole list. The row with stage 255 closes the list and has to stay last.
    constexpr AreaApplyRec UPDATES[] = {
        {STAGE_VERDANCE, area::VerdanceYrelAccessTunnel, 11, MARKS_MAP},
        {STAGE_VERDANCE, area::VerdanceSubmarineTunnel, 2, MARKS_MAP},
        {STAGE_VERDANCE, area::VerdanceIsland, 2, MARKS_MAP},
        {STAGE_SHELTER, area::ShelterB1ControlRoom, 11},
        {.stage = 255},
    };
    constexpr auto MORE_UPDATES =
        areaChanges(STAGE_VERDANCE, {{area::VerdanceSubmarineTunnel, 4}, {area::VerdanceIsland, 4}});
    constexpr s8 EVENT_PLANT_2_CLEARED = 23;
    constexpr s32 CALL_ABOUT_LAST_LIFT = 7;
    gameFlagSetNibble(GAME_FLAG_POWER_PLANT_2_CLEARED, 1);
    gameFlagSetNibble(GAME_FLAG_YREL_ACCESS_TUNNEL_ELEVATOR_ENABLED, 1);
    gameFlagSetNibble(GAME_FLAG_MAP_MARK_YREL_ACCESS_TUNNEL_ELEVATOR, 0);
    areaApplySavedUpdates(UPDATES);
    // This must follow the first list, since both name the submarine tunnel and the island and the
    // later write wins. With the sea diver defeated the two end with variant 4, otherwise they
    // keep 2.
    if (gameFlagGetNibble(GAME_FLAG_SEA_DIVER_DEFEATED)) {
        areaApplySavedUpdates(MORE_UPDATES);
    }
    gMcSaveData[0].state.sceneEvent = EVENT_PLANT_2_CLEARED;
    objectiveSet(OBJECTIVE_POWER_PLANT_2_CLEARED);
    // The dialogue counter goes back to 0 together with the new index, so that the count of an
    // earlier dialogue is not carried over into this one.
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, CALL_ABOUT_LAST_LIFT);
    playPlant2Cleared();
}

/// The room's own music begins after the battle only when she comes back.
void _keepQuietAfterBattle() {
    // The variant tells whether this visit began with the generator standing. On a later visit
    // with another variant the flag is not set here.
    if (gGameSession->location.variant == VARIANT_WITH_GENERATOR) {
        gGameSession->flowFlags = GAME_SESSION_FLOW_SKIP_ENDING_MUSIC;
    }
}

// --- The second plant is heard in the pipes of the first one, as long as it runs

constexpr u8 VIEW_OF_PIPES = 7;
constexpr s32 SOUND_PIPES = 0x5511000A;
// The level is handed to ambienceHear at each call and so has to last between frames. Both this
// and the delay are reset when the room starts, as they outlive a visit.
AmbienceLevel _gPipesHeard;
s32 _gSoundDelayFrames;

// While the view is changing, the delay is set to 4 again in every frame; once the wanted view is
// there it counts 3, 2, 1, 0 and the sound is set a single time, in the fourth frame. View 7 gets
// 100 percent and any other view 0, which also quiets the pipes when she turns away.
void _hearPipes() {
    constexpr s32 WAIT = 4;
    const u8 view = gGameSession->location.view;
    // Both flags are read only while the delay is being set. Before the first plant is cleared, or
    // once the second is, no countdown begins and the sound is left alone.
    if (view != wantedView() && gameFlagGetNibble(GAME_FLAG_POWER_PLANT_1_CLEARED) &&
        !gameFlagGetNibble(GAME_FLAG_POWER_PLANT_2_CLEARED)) {
        _gSoundDelayFrames = WAIT;
    } else if (_gSoundDelayFrames && --_gSoundDelayFrames == 0) {
        ambienceHear(SOUND_PIPES, _gPipesHeard, ambiencePercent(view == VIEW_OF_PIPES ? 100 : 0));
    }
}

// --- The rooms' tasks

/// Until she has come round the corner no battle begins, even when she aims at the generator.
void _holdBattleBack(bool isHeld) {
    // Two pieces of state have to change together: the pending reset in the session and the battle
    // phase. A held battle looks finished, and letting go puts it back to idle, from where it can
    // begin.
    gGameSession->battleResetPending = isHeld;
    gSceneCombatState.signals.parts.battlePhase =
        isHeld ? SCENE_COMBAT_BATTLE_FINISHED : SCENE_COMBAT_BATTLE_IDLE;
}
void _startPlant1(Task*) {
    _gPipesHeard = {};
    _gSoundDelayFrames = 0;
    _keepQuietAfterBattle();
    // Only needed until the entry scene has been played. The flag lasts, so on later visits the
    // battle is not held.
    if (!gameFlagGetNibble(GAME_FLAG_POWER_PLANT_1_BATTLE_ENTERED)) {
        _holdBattleBack(true);
    }
}
void _updatePlant1(Task*) {
    constexpr u8 VIEW_OF_CORNER = 3;
    // Asked before the corner is looked at, and in every frame. It does nothing further once
    // _clearPlant1 has set the flag.
    if (_hasFallen(GAME_FLAG_POWER_PLANT_1_CLEARED)) {
        _clearPlant1();
    }
    // The wanted view is used, not the one on screen, so this responds as soon as the view of the
    // corner is asked for.
    if (wantedView() == VIEW_OF_CORNER && !gameFlagGetNibble(GAME_FLAG_POWER_PLANT_1_BATTLE_ENTERED)) {
        // The flag is set first, so the scene cannot start again in the next frame. The battle is
        // let go of before the scene begins, since this branch is not taken a second time.
        gameFlagSetNibble(GAME_FLAG_POWER_PLANT_1_BATTLE_ENTERED, 1);
        _holdBattleBack(false);
        playPlant1Entered();
    }
    _hearPipes();
}
constexpr RoomLogic _gPlant1 = {.doors = onMessage<openDoors<resolveInVerdance>>,
                                .command = onMessage<_read<_gPlant1Captions>>,
                                .start = _startPlant1,
                                .update = _updatePlant1};

// There is no entry scene here and the battle is not held back, so the start has only the music to
// see to, and the update only the fall.
constexpr RoomLogic _gPlant2 = {.doors = onMessage<openDoors<resolveInVerdance>>,
                                .command = onMessage<_read<_gPlant2Captions>>,
                                .start = [](Task*) { _keepQuietAfterBattle(); },
                                .update =
                                    [](Task*) {
                                        if (_hasFallen(GAME_FLAG_POWER_PLANT_2_CLEARED)) {
                                            _clearPlant2();
                                        }
                                    }};

// --- The life support's light. Broken, it sparks until the generator has fallen

struct Support {
    // One row holds all that _lightSupport needs to serve either plant: the place for both glow
    // and sparks, the views in which it is drawn, and the numbers of the two flags that choose
    // between them.
    SVECTOR at;
    ViewSet views;
    s16 isDown, isCleared; // flags
};
constexpr Support _gSupport1 = {{2015, -1080, -4500, 0},
                                viewSet(6, 7),
                                GAME_FLAG_POWER_PLANT_1_LIFE_SUPPORT_DOWN,
                                GAME_FLAG_POWER_PLANT_1_CLEARED};
constexpr Support _gSupport2 = {{6140, -6085, -8500, 0},
                                viewSet(6),
                                GAME_FLAG_POWER_PLANT_2_LIFE_SUPPORT_DOWN,
                                GAME_FLAG_POWER_PLANT_2_CLEARED};

void _lightSupport(const Support& support) {
    constexpr GlowRow GLOW = {.shape = GLOW_DISC, .scale = 768, .color = 0x334};
    // This is a mask, not a divisor: of the eight values that the low three bits can take, only 0
    // lets a spark through.
    constexpr s32 ONE_IN_EIGHT = 7, SIZE = 0x400;
    if (!isViewIn(support.views)) {
        return;
    }
    // There are three stages. Intact, the support glows in each frame; shot down, it gives off
    // sparks at random while the room's effects are running; once the plant is cleared, neither
    // branch draws anything.
    if (!gameFlagGetNibble(support.isDown)) {
        glowDraw(GLOW, &support.at);
    } else if (gRoomEffectState->effectControl == ROOM_EFFECT_CONTROL_RUNNING &&
               !gameFlagGetNibble(support.isCleared) && (randomNext() & ONE_IN_EIGHT) == 0) {
        effectSpawn(EFFECT_FLASH_BURST, nullptr, SIZE, &support.at);
    }
}

// --- Lamps of the first plant: in each view they fade with the distance

constexpr struct LampRun {
    // Both ends are indices into power_plant_1::LAMPS and both are included: {2, 35, 41} lights
    // seven lamps, {2, 30, 30} just one. In view 3 the lamps 26 to 29 get 0x344, 30 to 33 get
    // 0x233 and 34 to 37 get 0x122, so the same lamp may need another colour in another view.
    u8 view, first, last;
    u16 color;
} _gLamps[] = {
    {2, 30, 30, 0x344}, {2, 32, 32, 0x344}, {2, 35, 41, 0x344}, //
    {3, 51, 51, 0x334}, {3, 26, 29, 0x344}, {3, 30, 33, 0x233}, {3, 34, 37, 0x122}, {3, 39, 39, 0x122},
    {3, 41, 41, 0x122}, //
    {4, 42, 42, 0x334}, {4, 45, 46, 0x334}, {4, 48, 49, 0x334}, {4, 16, 23, 0x122}, {4, 24, 27, 0x233},
    {4, 28, 30, 0x344},                                                                                 //
    {5, 48, 49, 0x334}, {5, 12, 15, 0x344}, {5, 16, 19, 0x233}, {5, 20, 25, 0x122},                     //
    {6, 42, 43, 0x334}, {6, 0, 3, 0x011},   {6, 4, 7, 0x122},   {6, 8, 11, 0x233},  {6, 12, 15, 0x344}, //
    {7, 0, 5, 0x344},                                                                                   //
    {8, 42, 44, 0x223}, {8, 45, 47, 0x334},
};

void _lightPlant1(Task*) {
    constexpr s16 IN_FLOOR = 512, BELOW_CEILING = 768;
    _lightSupport(_gSupport1);
    for (const LampRun& run : _gLamps) {
        // The view is tested in the loop's condition, so a run for another view ends before its
        // first lamp. The counter is a u8 and the end is included, which is why `last` must stay
        // below 255.
        for (u8 lamp = run.first; isViewIn(viewSet(run.view)) && lamp <= run.last; lamp++) {
            // The size follows from the index alone: lamps below FLOOR_LAMPS get 512, the others
            // 768. The order of LAMPS therefore matters, with those in the floor at the front.
            glowDraw({.shape = GLOW_DISC,
                      .point = lamp,
                      .scale = lamp < power_plant_1::FLOOR_LAMPS ? IN_FLOOR : BELOW_CEILING,
                      .color = run.color},
                     power_plant_1::LAMPS);
        }
    }
}
constexpr RoomEffects _gPlant1Effects = {.update = _lightPlant1};

// --- In the second one a transformer flickers blue over whoever passes it

void _flicker() {
    constexpr s32 LIGHT = 4, FRAMES = 4;
    // Three random bits choose one of eight steps, from 0x800 to 0xF00. Red and green get half of
    // that, 0x400 to 0x780, so the light changes in strength but keeps its blue tint.
    const s16 blue = static_cast<s16>(0x800 + 0x100 * (randomNext() >> 8 & 7));
    const s16 other = static_cast<s16>(blue / 2);
    WorldCoordTransientPointLight& flash = gWorldCoordTransientPointLights[LIGHT];
    // The count is filled up in each frame in which the view is shown, so the light lasts as long
    // as the view does and runs out by itself shortly after.
    flash.framesLeft = FRAMES;
    flash.light.inner = 1024;
    flash.light.outer = 16384;
    flash.light.head.color = {other, other, blue, 0};
    GfxCoord& place = flash.light.head.transform;
    placeAt(place.coord, 4000, -7000, -4400);
    place.parent = &gGfxViewCoord;
    place.composeStamp = 0;
}
// The transformer's light is renewed only in view 8. The support is handled in every frame and
// checks its own views.
void _lightPlant2(Task*) {
    constexpr ViewSet BEFORE_TRANSFORMER = viewSet(8);
    if (isViewIn(BEFORE_TRANSFORMER)) {
        _flicker();
    }
    _lightSupport(_gSupport2);
}
constexpr RoomEffects _gPlant2Effects = {.has = GOLEM_EFFECTS, .update = _lightPlant2};

} // namespace

ROOM_LOGIC(verdancePowerPlant1RoomTask, _gPlant1);
ROOM_LOGIC(verdancePowerPlant2RoomTask, _gPlant2);

ROOM_EFFECTS(verdancePowerPlant1DrawLightGlowsTask, _gPlant1Effects);
ROOM_EFFECTS(verdancePowerPlant2UpdateViewLightingTask, _gPlant2Effects);

void verdancePowerPlant1SetLifeSupportSpritesHidden(u8 isHidden) {
    // Only 0 and 1 are accepted; any other value leaves the sprites as they are.
    if (isHidden > 1) {
        return;
    }
    // The same two views in which _gSupport1 draws its light, so both lists have to change
    // together.
    for (const s32 view : {6, 7}) {
        sceneHideSprite(view, 1, isHidden);
    }
}
void verdancePowerPlant2SetView6SpritesHidden(u8 isHidden) {
    // The same rule for the value as in the first plant. Only view 6 is concerned, the one view
    // that _gSupport2 names.
    if (isHidden <= 1) {
        sceneHideSprite(6, 2, isHidden);
    }
}

// --- What the stage's tables name

/// Medicine and rounds
AreaObjectPlace gVerdancePowerPlant1ObjectPlaces[3], gVerdancePowerPlant2ObjectPlaces[3];
// Each table is tied to its room by the module name, which has to match the ROOM_MODULE given
// above.
ROOM_TABLE("verdance_power_plant_1", gVerdancePowerPlant1ObjectPlaces);
ROOM_TABLE("verdance_power_plant_2", gVerdancePowerPlant2ObjectPlaces);
// The leading number is what the session and the saved areas call the variant. The generator has
// to stay at 1, because VARIANT_WITH_GENERATOR relies on it for the music.
ROOM_VARIANTS(gVerdancePowerPlant1AreaVariants, {1, _gPlant1Placements, _gPlant1Resources},
              {2, _gBeetlePlacements, _gBeetleResources}, {11, _gPawnPlacements, _gPawnResources});
// Variants 11 and 17 put a different golem on the same spot, so each needs its own resources as
// well as its own placement.
ROOM_VARIANTS(gVerdancePowerPlant2AreaVariants, {1, _gPlant2Placements, _gGeneratorResources},
              {11, _gBishopPlacements, _gBishopResources}, {17, _gRookPlacements, _gRookResources});
