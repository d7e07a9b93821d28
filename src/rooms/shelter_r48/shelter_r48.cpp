// The boss chamber: a well below the pods, with a way round the water out of which Oskvar rises. Once he is
// beaten, a staff card brings the lift down to the pods' bottom.
#include "rooms/shelter_r48/shelter_r48.h"

#include "actors/actor_503500/scenes.h"
#include "actors/actor_503500/slider.h"
#include "actors/bosses.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/key_items.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_r48/arena_effects.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterR48
#define ROOM_MODULE "shelter_r48"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 24
#define ROOM_ACTION_TRIGGERS 13
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 10
// The views with 200 and 12 are 2, 3, 4, 6, 7, 8 and 18, the same seven for which
// shelterR48SetBackgroundSpritesVisible lists pictures.
#define ROOM_VIEWS(view)                                                                                     \
    view(1, 160, 9) view(2, 200, 12) view(3, 200, 12) view(4, 200, 12) view(5, 160, 9) view(6, 200, 12)      \
        view(7, 200, 12) view(8, 200, 12) view(9, 160, 9) view(10, 160, 9) view(11, 160, 9) view(12, 160, 9) \
            view(13, 160, 9) view(14, 160, 9) view(15, 160, 9) view(16, 160, 9) view(17, 160, 9)             \
                view(18, 200, 12)
#define ROOM_WAYS_IN 1
#define ROOM_THINGS 6 // Rounds at the door, medicine at the reader, and both halves of the lift.
#include "rooms/kit/room_tables.h"

namespace {

/// GAME_FLAG_BOSS_CHAMBER_CARD_STATE
enum CardState : s32 { CARD_IS_USELESS, CARD_IS_WANTED, CARD_IS_USED };
// The order of the values counts: _act compares them with < and takes them as an index.
s32 _cardState() {
    return gameFlagGetNibble(GAME_FLAG_BOSS_CHAMBER_CARD_STATE);
}

// --- Who is here, by variant

constexpr u16 OSKVAR = 35, TENTACLE = 36;
// The ids have to match those in _gVariant1Resources, where each gets its file and its tasks.
auto _gOskvarPlacements = placements({
    {.entryId = OSKVAR, .x = 7000, .y = 1000, .z = 7000, .yaw = 3072},
    {.entryId = TENTACLE, .x = 5190, .y = 3920, .z = 7820, .yaw = 1024},
});
constexpr AreaResource _ofOskvar(u16 entry, TaskDesc* tasks) {
    return {.entryId = entry, .fileNumber = 35, .fileGroupIndex = 4, .taskTable = tasks};
}
auto _gVariant1Resources = resources(
    {_ofOskvar(OSKVAR, gActor503500EnemyTaskDescs), _ofOskvar(TENTACLE, &gActor503500TentacleTaskDesc)});

// ROOM_VARIANTS at the end has rows for 1 and 2 alone, so 4 names no placements and no resources.
constexpr u8 VARIANT_EMPTY = 4;
constexpr auto _gDefeatAreaUpdates =
    areaChanges(STAGE_SHELTER, {{area::ShelterR48, VARIANT_EMPTY, MARKS_MAP}});

// --- Messages

/// She looks at the reader.
s32 _act(const DirectionActionRequest& request) {
    constexpr u8 READER = 1;
    constexpr s32 CAPTIONS[] = {6, 7};
    // The comparison guards the index too: state 0 gives caption 6, state 1 caption 7, and state 2
    // would read past the array.
    if (request.actionId == READER && _cardState() < CARD_IS_USED) {
        capRunCommandWithTransition(CAPTIONS[_cardState()]);
    }
    return 0;
}

s32 _useStaffCard(s32 item) {
    // Either of the two cards will do, but not before one is wanted and not a second time. A
    // refusal returns before any flag is written.
    if ((item != INVENTORY_COLLECTION_ID_STILLERS_CARD && item != INVENTORY_COLLECTION_ID_HASKELS_CARD) ||
        _cardState() != CARD_IS_WANTED || !keyItemSpot()) {
        return ROOM_KEY_ITEM_USE_REFUSED;
    }
    gPlayerActorStateTickHeld = 1;
    // The state changes before the scene starts. From here on the reader has no caption, its light
    // is blue and another card is refused.
    gameFlagSetNibble(GAME_FLAG_BOSS_CHAMBER_CARD_STATE, CARD_IS_USED);
    gameFlagSetNibble(GAME_FLAG_BOSS_CHAMBER_SCENE_STEP, OSKVAR_SCENE_STAFF_CARD);
    return keyItemScene(gActor503500StaffCardSceneTaskDesc);
}

/// Oskvar has lost enough, and later all.
s32 _goOnWithFight() {
    // The scene step tells how far the fight is. The first message finds INTRO, set by _start, and
    // moves on to PHASE; the next finds PHASE and brings the defeat. Any step but INTRO leads
    // there, so _start has to set it before he can send anything.
    if (gameFlagGetNibble(GAME_FLAG_BOSS_CHAMBER_SCENE_STEP) == OSKVAR_SCENE_INTRO) {
        gameFlagSetNibble(GAME_FLAG_BOSS_CHAMBER_SCENE_STEP, OSKVAR_SCENE_PHASE);
        evsStartScript(gActor503500BossPhaseTransitionScript, 0);
        return 0;
    }
    gameFlagSetNibble(GAME_FLAG_BOSS_CHAMBER_SCENE_STEP, OSKVAR_SCENE_DEFEAT);
    evsStartScriptWithSkip(gActor503500BossDefeatScript, 0, gActor503500BossDefeatSkipScript);
    for (const s32 place : {0, 1, 3}) {
        roomChildSpawn(gActor503500DriftEmitterTaskDesc, place, 0);
    }
    return 0;
}

void _start(Task*) {
    // Until the card state leaves 0, each start of the room puts the step back to INTRO, so a
    // fight broken off after PHASE begins again with its first half.
    if (_cardState() == CARD_IS_USELESS) {
        gameFlagSetNibble(GAME_FLAG_BOSS_CHAMBER_SCENE_STEP, OSKVAR_SCENE_INTRO);
        evsStartScriptWithSkip(gActor503500BossIntroScript, 0, gActor503500BossIntroSkipScript);
    } else {
        // No intro runs on this path, so the pictures in the middle are switched on here.
        shelterR48SetBackgroundSpritesVisible(true);
    }
}

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter>>,
                              .action = onMessage<_act>,
                              .keyItem = onMessage<_useStaffCard>,
                              .actorEvent = onMessage<_goOnWithFight>,
                              .start = _start};

// --- The light over the reader: it waits for a card, then it has one

constexpr SVECTOR _gGlowWorldPosition = {8210, -2920, -370, 0};
constexpr ViewSet VIEWS_OF_READER = viewSet(3, 4, 6, 7, 8, 18);
constexpr u16 ORANGE = 0xC40, BLUE = 0x04C;

void _drawLight(Task*) {
    // Nothing glows while a card is useless. After that the colour tells the state: orange while
    // one is wanted, blue once it is used.
    if (_cardState() != CARD_IS_USELESS && isViewIn(VIEWS_OF_READER)) {
        glowDraw({.shape = GLOW_TINTED_DISC,
                  .scale = 256,
                  .color = _cardState() == CARD_IS_USED ? BLUE : ORANGE,
                  .nearer = 192},
                 &_gGlowWorldPosition);
    }
}

constexpr RoomEffects _gEffects = {.start =
                                       [](Task*) {
                                           gRoomEffectState->groundTraceEnabled = 0;
                                           // This stands in start and not in update, so the phases
                                           // are not drawn anew on each run.
                                           shelterR48DrawRingPhases();
                                       },
                                   .update = _drawLight};

} // namespace

ROOM_LOGIC(shelterR48RoomTask, _gRoom);

ROOM_EFFECTS(shelterR48InitRingsAndDrawGlowTask, _gEffects);

// --- For Oskvar's scenes

void shelterR48SetBackgroundSpritesVisible(u8 visible) {
    // Each row names a view and the two sprite batches to switch in it, which makes 14 calls for
    // the seven views.
    static constexpr struct {
        u8 view, batches[2];
    } PICTURES[] = {{2, {1, 3}}, {3, {1, 4}}, {4, {1, 4}}, {6, {2, 3}},
                    {7, {1, 4}}, {8, {1, 5}}, {18, {1, 5}}};
    if (visible > 1) {
        return;
    }
    for (const auto& picture : PICTURES) {
        for (const u8 batch : picture.batches) {
            // The last argument says hide, so the value is turned round: visible 1 passes 0.
            sceneHideSprite(picture.view, batch, !visible);
        }
    }
}

void shelterR48KeepEmpty() {
    areaApplySavedUpdates(_gDefeatAreaUpdates);
}

// --- What the stage's tables name

AreaObjectSpawn gShelterR48ObjectSpawns[] = {actor_503500::sliderSpawn(actor_503500::SLIDER_KIND_FIRST),
                                             actor_503500::sliderSpawn(actor_503500::SLIDER_KIND_SECOND),
                                             {.kind = AREA_OBJECT_END}};
// AREA_OBJECT_END closes the list, so a further slider has to go in before it.
CY_LOCATION_TABLE(gShelterR48ObjectSpawns);
// Both variants take the same two arrays, so a change to either array reaches both.
ROOM_VARIANTS(gShelterR48AreaVariants, {1, _gOskvarPlacements, _gVariant1Resources},
              {2, _gOskvarPlacements, _gVariant1Resources});
