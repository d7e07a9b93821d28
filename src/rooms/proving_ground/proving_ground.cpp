// The proving ground. Its creatures stand in creatures.def.
#include "rooms/proving_ground/proving_ground.h"

#include "actors/actors.h"
#include "enemies/stranger/lesser/lesser_stranger.h"
#include "gameplay/scenes/scene.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "rooms/kit/effects.h"
#include "rooms/kit/room_child.h"
#include "rooms/kit/room_logic.h"
#include "stages/meridane/actors/cafeteria_boss_stranger/cafeteria_boss_stranger.h"
#include "stages/saltreach/rooms.h"

// --- Its tables

#define ROOM_NAME SaltreachR33
#define ROOM_MODULE "proving_ground"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 1
#define ROOM_ACTION_TRIGGERS 1
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 2
#define ROOM_VIEWS(view) view(1)
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

namespace {

// --- Who stands here

constexpr ProvenCreature _gCreatures[] = {
#define CREATURE(name, task, file, weapon, ...) {#name, &task, file, INVENTORY_ITEM_##weapon, {__VA_ARGS__}},
#include "rooms/proving_ground/creatures.def"
#undef CREATURE
};

// creatures.def is included again and again with another meaning of CREATURE, so the creatures,
// this enum, the places and the variants share one order, and CREATURE_name is the row's index in
// _gCreatures and _gPlaces. CREATURES comes last and so is their number.
enum Creature : u8 {
#define CREATURE(name, ...) CREATURE_##name,
#include "rooms/proving_ground/creatures.def"
#undef CREATURE
    CREATURES,
};
// Row n is variant n + 1, so the highest variant equals CREATURES. The check holds it at 126 or
// less, and a signed byte reaches 127.
static_assert(CREATURES < 127, "a saved game keeps the variant in a signed byte");

constexpr u8 ANY_ENTRY = 1; // some creatures are one of two kinds by it

/// A list of one, and its end.
struct Place {
    AreaPlacement placements[2];
    AreaResource resources[2];
};

// Turns a creature's row into the two lists that an area variant points to, each closed by an
// AREA_ENTRY_END row.
constexpr Place _placeOf(const ProvenCreature& creature) {
    AreaPlacement placement = creature.placement;
    // An entry of 0 counts as not given. It is filled in before the resource is made, because
    // placement and resource have to carry the same entry to belong together.
    placement.entryId = placement.entryId ? placement.entryId : ANY_ENTRY;
    // The file number is split by decimal digits: 312345 gives 45 as the low part here, 123 as the
    // number and 3 - 1 = 2 as the group below. It has to be at least 100000, or the group wraps
    // round to 255.
    placement.fileIdLow = creature.file % 100;
    const AreaResource resource = {.entryId = placement.entryId,
                                   .fileNumber = static_cast<s16>(creature.file / 100 % 1000),
                                   .fileGroupIndex = static_cast<u8>(creature.file / 100000 - 1),
                                   .taskTable = creature.task};
    return {{placement, {.entryId = AREA_ENTRY_END}}, {resource, {.entryId = AREA_ENTRY_END}}};
}
// Computed while compiling, so the lists are complete before the program starts and the variants
// below can point into them.
constinit Place _gPlaces[] = {
#define CREATURE(name, ...) _placeOf(_gCreatures[CREATURE_##name]),
#include "rooms/proving_ground/creatures.def"
#undef CREATURE
};

// --- What creatures of all rooms need

constexpr RoomEffectIds _gEffectIds = {GOLEM_EFFECTS(shelterB1Storeroom),
                                       FIREBALL_EFFECTS(shelterB1Storeroom),
                                       HALO_EFFECTS(shelterB1Storeroom)};
constexpr RoomEffects _gEffects = {.ids = &_gEffectIds, .dustViews = ALL_VIEWS};

// The room's start spawns this as a child, so the effects run beside the room's own task.
TaskDesc _gEffectsTask = taskRow(TASK_PRIORITY_PROP, [](Task* task) { roomEffectsRun(task, _gEffects); });

// --- Who leaves its fight to its room

/// The cafeteria's stranger, else null.
Task* _ledStranger() {
    // Variants count from 1 and the enum from 0, hence the + 1. The creature is the only one in
    // its list, so it is placed actor 0.
    const bool isHere = gGameSession->location.variant == CREATURE_cafeteria_stranger + 1;
    return isHere ? sceneFindPlacedActor(0) : nullptr;
}
void _beginFight() {
    taskMessageDispatch(_ledStranger(), cafeteria_boss::MESSAGE_FIGHT, 0, 0);
}
// Called on each update. It acts when the stranger is this variant's creature, a battle is still
// held and the stranger no longer answers that it is present; without the battleRefs test, a
// reference could be released that nobody holds.
void _endFight(Task*) {
    // Static, because the message carries its address and not its contents.
    static constexpr ActorCommand BURN = cafeteria_boss::order(cafeteria_boss::ORDER_BURN);
    Task* const stranger = _ledStranger();
    if (stranger && gSceneCombatState.battleRefs &&
        !taskMessageDispatch(stranger, ACTOR_MESSAGE_IS_PRESENT, 0, 0)) {
        taskMessageDispatch(stranger, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&BURN), 0);
        sceneReleaseBattleRefWithRewards(stranger, 0);
    }
}

/// Whoever leaves finds the creature here again, even if it was beaten.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // The door leads back to where she stands: the request is returned unchanged. A query only
    // asks for the answer, so the saved pose is reset on a real passage alone.
    reply = request;
    if (!request.queryOnly) {
        areaRequestSavedPoseReset(&gGameSession->location);
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ROOM_EVENT_MESSAGE_RESOLVE, onMessage<_resolveDoor>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};
constexpr RoomLogic _gRoom = {.messages = _gMessages,
                              .start =
                                  [](Task*) {
                                      roomChildSpawn(_gEffectsTask, 0, 0);
                                      _beginFight();
                                  },
                              .update = _endFight};

} // namespace

void saltreachR33RoomTask(Task* task) {
    roomRun(task, _gRoom);
}

// The empty first row is variant 0, so that a variant is its own index: the creature in row 0 of
// the list stands in element 1.
AreaVariant gSaltreachR33AreaVariants[] = {
    {},
#define CREATURE(name, ...) {_gPlaces[CREATURE_##name].placements, _gPlaces[CREATURE_##name].resources},
#include "rooms/proving_ground/creatures.def"
#undef CREATURE
};
CY_LOCATION_TABLE(gSaltreachR33AreaVariants);

std::span<const ProvenCreature> provenCreatures() {
    return _gCreatures;
}
