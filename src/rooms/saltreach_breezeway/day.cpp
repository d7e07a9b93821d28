// The breezeway by day, a lane between walls that crumble. Its end is the factory's gate, whose key hangs
// behind a grating.
#include "rooms/saltreach_breezeway/breezeway.h"

#include "actors/town_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/panels/panel.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "shared/scene/room_child.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables

#define ROOM_NAME SaltreachBreezeway
// The ROOM_ names from here down must be defined before room_tables.h is included below them.
#define ROOM_MODULE "saltreach_breezeway"
#define ROOM_MESH "03B04"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 12
#define ROOM_FLOOR_CLASS 4
#define ROOM_DIRECTIONAL_LIGHTS 4
#define ROOM_POINT_LIGHTS 1
// View 6 stands without further numbers; it is the one that grating.cpp opens its panel on.
#define ROOM_VIEWS(view)                                                                                     \
    view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6)
#define ROOM_WAYS_IN 2
#define ROOM_THINGS 2 // The gate's key
#include "rooms/kit/room_tables.h"

namespace {

using namespace breezeway;

// --- Who stands here. The first one belongs to the ambush.

auto _gAmbushPlacements = placements({
    {.entryId = 34, .x = 17200, .z = 2700, .yaw = 2560},
    {.entryId = 1, .variant = 1, .x = 17000, .z = 3000, .yaw = 2560},
});
auto _gThreeChaserPlacements = placements({
    {.entryId = 1, .x = 9800, .z = 2200, .yaw = 3072},
    {.entryId = 1, .x = 13600, .z = 2300, .yaw = 3072},
    {.entryId = 1, .x = 16600, .z = 3300, .yaw = 2560},
});
/// Once she has heard Dunmo, others come to the whole town.
auto _gTwoChaserPlacements = placements(
    {{.entryId = 1, .x = 13600, .z = 2300, .yaw = 3072}, {.entryId = 1, .x = 16600, .z = 3300, .yaw = 2560}});
// All three variants share this list, so entry 34 is loaded for each of them, though only the
// ambush places one.
auto _gChaserResources = resources(
    {{.entryId = 34, .fileNumber = 234, .fileGroupIndex = 2, .taskTable = &gActor323400DesertChaserTaskDesc},
     DESERT_CHASER});

// --- The factory's gate

enum Command : s32 { COMMAND_GATE = 1, COMMAND_GRATING = 3 };
// CAPTION_NOT_NOW has no number of its own and so becomes 5, one after CAPTION_OPENS. A caption
// put between them would shift it.
enum Caption : s32 { CAPTION_LOCKED = 2, CAPTION_OPENS = 4, CAPTION_NOT_NOW };

// The progress lives in a flag of four bits, so each KeyProgress value has to stay within 0 to 15
// to come back unchanged through this cast.
KeyProgress _progress() {
    return static_cast<KeyProgress>(gameFlagGetNibble(GAME_FLAG_BREEZEWAY_FACTORY_DOOR_PROGRESS));
}
void _setProgress(KeyProgress progress) {
    gameFlagSetNibble(GAME_FLAG_BREEZEWAY_FACTORY_DOOR_PROGRESS, progress);
}

constexpr GatedDoor _gGates[] = {{
    .area = area::SaltreachFactory,
    .openFlag = GAME_FLAG_BREEZEWAY_FACTORY_DOOR_UNLOCKED,
    .item = INVENTORY_COLLECTION_ID_FACTORY_KEY,
    .caption = CAPTION_OPENS,
    .lockedCaption = CAPTION_LOCKED,
    .sounds = {0x52160006, 0x52160003},
    .opens =
        [] {
            // From here on _progressNow answers GATE_OPEN before it looks at what she carries, and
            // the question at the gate no longer changes the progress.
            _setProgress(GATE_OPEN);
            objectiveSet(OBJECTIVE_BREEZEWAY_FACTORY_DOOR_OPENED);
        },
}};

/// By what she carries now.
KeyProgress _progressNow() {
    // An open gate has to be tested first. She may still have the key's collected bit, and the
    // next test would then set the progress back to KEY_TAKEN.
    if (_progress() == GATE_OPEN) {
        return GATE_OPEN;
    }
    if (inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_FACTORY_KEY)) {
        return KEY_TAKEN;
    }
    // Until the grating has been opened once, the stored step is handed back as it is, so asking
    // at the gate changes nothing by itself.
    if (!gameFlagGetNibble(GAME_FLAG_BREEZEWAY_KEY_SEEN)) {
        return _progress();
    }
    // With the magnet collected the step is KEY_SEEN. Without it the step is MAGNET_WANTED, except
    // that MAGNET_WANTED_STILL is kept; otherwise each new question would undo what
    // _rememberAdvice has stored.
    return inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_BOTTLECAP_MAGNET) ? KEY_SEEN
           : _progress() == MAGNET_WANTED_STILL                               ? MAGNET_WANTED_STILL
                                                                              : MAGNET_WANTED;
}

// The question gets this as its answer to a refusal. Just MAGNET_WANTED moves on, so refusing at
// another step leaves the progress alone.
void _rememberAdvice() {
    if (_progress() == MAGNET_WANTED) {
        _setProgress(MAGNET_WANTED_STILL);
    }
}

// The task asks again each time it runs, until roomAsk returns true. It then has to release the
// heroine itself before it kills itself.
void _gateTalkTask(Task* task) {
    constexpr s32 LOOKS_CLOSER = 11;
    constexpr RoomQuestion QUESTION = {
        .caption = COMMAND_GATE, .yes = LOOKS_CLOSER, .refused = _rememberAdvice};
    if (roomAsk(task, QUESTION)) {
        // Without this test an opened gate would fall back to KEY_SEEN. KEY_TAKEN may be
        // overwritten here, because the next command at the gate works it out again from the key's
        // collected bit.
        if (_progress() != GATE_OPEN) {
            _setProgress(KEY_SEEN);
        }
        roomReleaseHeroine();
        taskKill(task);
    }
}
TaskDesc _gGateTalkTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _gateTalkTask);

/// Before she has asked for a key at the gate, the grating leads to the same question.
s32 _obey(s32 command) {
    if (command != COMMAND_GATE && command != COMMAND_GRATING) {
        return 0;
    }
    // In a battle both places give the same caption, and neither the progress nor the grating is
    // touched.
    if (sceneIsBattleActive()) {
        captionSay(CAPTION_NOT_NOW, CAPTION_STOPS_ALL);
    } else if (command == COMMAND_GATE || _progress() < KEY_SEEN) {
        // The stored step is brought up to date before the question's task is spawned, since that
        // task and its refusal read the stored step and not what she carries. The comparison with
        // KEY_SEEN above relies on the order of KeyProgress.
        _setProgress(_progressNow());
        roomChildSpawn(_gGateTalkTaskDesc, 0, 0);
    } else if (areaGetCurrentObjectState(THING_KEY) == AREA_OBJECT_PRESENT) {
        // Once the key is no longer present the grating does nothing. The flag set after the
        // opening is what lets _progressNow begin to ask for the magnet.
        openGrating();
        gameFlagSetNibble(GAME_FLAG_BREEZEWAY_KEY_SEEN, 1);
    }
    return 0;
}

// --- The room's task

s32 _act(const DirectionActionRequest& action) {
    constexpr u8 ACTION_AMBUSH = 1;
    if (action.actionId == ACTION_AMBUSH && !gameFlagGetNibble(GAME_FLAG_BREEZEWAY_EVENT_SEEN)) {
        // Set with the start of the ambush, the flag keeps this action from starting it twice. The
        // same flag switches the falling rubble in rubble.cpp from its first pattern to its
        // second.
        gameFlagSetNibble(GAME_FLAG_BREEZEWAY_EVENT_SEEN, 1);
        startAmbush();
    }
    return 0;
}

constexpr RoomSound _gSounds[] = {{.cue = 7, .sound = 0x52160007}};

void _begin(Task*) {
    // The chasers belong to the room's placements from the start, so they are hidden until the
    // ambush. Once the flag is set they are left as they are.
    if (!gameFlagGetNibble(GAME_FLAG_BREEZEWAY_EVENT_SEEN)) {
        hideChasers();
    }
}
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInSaltreach, _gGates>>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .keyItem = onMessage<panelUseKeyItem>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = _begin};

// --- The lamp beside the gate

constexpr u16 RED = 0xF00;
constexpr SVECTOR _gLampPoint[] = {{17990, -1365, 2825, 0}};
constexpr GlowRow _gLamp[] = {
    {.views = viewSet(3, 4), .shape = GLOW_STAR, .scale = 128, .pulse = 1536},
    {.view = 5, .shape = GLOW_PULSING_DISC, .scale = 16, .pulse = 1536, .color = RED},
};
// What rubble.cpp remembers outlives the room, so forgetRubble has to clear it at the start,
// before dropRubble uses it.
constexpr RoomEffects _gEffects = {.dustViews = ALL_VIEWS,
                                   .glows = _gLamp,
                                   .points = _gLampPoint,
                                   .start = forgetRubble,
                                   .update = dropRubble};

} // namespace

ROOM_LOGIC(saltreachBreezewayMessageTask, _gRoom);

ROOM_EFFECTS(saltreachBreezewayAmbientEffectsTask, _gEffects);

ROOM_VARIANTS(gSaltreachBreezewayAreaVariants, {1, _gAmbushPlacements, _gChaserResources},
              {3, _gTwoChaserPlacements, _gChaserResources},
              {10, _gThreeChaserPlacements, _gChaserResources});
