// The two power plants of the park island. A generator stands in each, and somewhere beside it the machine
// that keeps it alive. Their films, and who else lives there, aren't built yet.
#include "rooms/verdance_power_plants/power_plants.h"

#include "actors/actors.h"
#include "gameplay/areas/area.h"
#include "gameplay/effects/effect.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "port/assets/location_rows.h"
#include "rooms/kit/after_battle.h"
#include "rooms/kit/captions.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scene.h"
#include "stages/verdance/rooms.h"

// --- Their tables

#define ROOM_NAME VerdancePowerPlant1
#define ROOM_MODULE "verdance_power_plant_1"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 3
#define ROOM_ACTION_TRIGGERS 7
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view) view(1) view(2) view(3) view(4) view(5) view(6, 200, 11) view(7, 200, 11) view(8)
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

#define ROOM_NAME VerdancePowerPlant2
#define ROOM_MODULE "verdance_power_plant_2"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 1
#define ROOM_ACTION_TRIGGERS 7
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view) view(1) view(2) view(3) view(4) view(5) view(6, 200, 12) view(7) view(8)
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here

enum Placement : s32 { GENERATOR };

AreaPlacement _gPlant1Placements[] = {
    {.entryId = 54, .x = 3700, .z = -8000, .yaw = 2048},
    {.entryId = AREA_ENTRY_END},
};
AreaResource _gVerdancePowerPlant1Variant1Resources[] = {
    {.entryId = 54, .fileNumber = 54, .taskTable = gActor105400GeneratorTasks},
    {.entryId = AREA_ENTRY_END},
};
AreaPlacement _gPlant2Placements[] = {
    {.entryId = 53, .x = 8440, .y = -5000, .z = -9200, .yaw = 2048},
    {.entryId = AREA_ENTRY_END},
};
AreaResource _gVerdancePowerPlant2GeneratorResources[] = {
    {.entryId = 53, .fileNumber = 53, .taskTable = gActor105300GeneratorTasks},
    {.entryId = AREA_ENTRY_END},
};

// --- Messages

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInVerdance(request, reply);
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

/// 2 is the generator, 3 its life support.
template <s16 SUPPORT_IS_DOWN>
constexpr RoomCaption _gCaptions[] = {
    {.command = 2},
    {.command = 3, .caption = 6, .flag = SUPPORT_IS_DOWN},
    {.command = 3},
};
template <s16 SUPPORT_IS_DOWN>
constexpr TaskMessageEntry _gMessages[] = {
    {ROOM_EVENT_MESSAGE_RESOLVE, onMessage<_resolveDoor>},
    {ROOM_MESSAGE_COMMAND, onMessage<sayCaption<_gCaptions<SUPPORT_IS_DOWN>>>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

/// Dead, it smoulders until it is told to sink, and to end the battle.
void _letGeneratorGo(Task*) {
    static constexpr ActorCommand SINK = {.context = {}, .command = 1},
                                  END_BATTLE = {.context = {}, .command = 2};
    if (isFoeBeaten(GENERATOR) && roomIsQuiet()) {
        for (const ActorCommand* const command : {&SINK, &END_BATTLE}) {
            taskMessageDispatch(sceneFindPlacedActor(GENERATOR), ACTOR_COMMAND_MESSAGE_APPLY,
                                taskMessageWord(command), 0);
        }
    }
}

template <s16 SUPPORT_IS_DOWN>
constexpr RoomLogic _gPlant = {.messages = _gMessages<SUPPORT_IS_DOWN>, .update = _letGeneratorGo};

// --- The life support's light. Broken, it sparks as long as the generator is there

void _spark(const SVECTOR& at) {
    constexpr s32 ONE_IN_EIGHT = 7, SIZE = 0x400;
    if (gRoomEffectState->effectControl == ROOM_EFFECT_CONTROL_RUNNING && sceneFindPlacedActor(GENERATOR) &&
        (randomNext() & ONE_IN_EIGHT) == 0) {
        effectSpawn(EFFECT_FLASH_BURST, nullptr, SIZE, &at);
    }
}

template <s16 SUPPORT_IS_DOWN, const SVECTOR& AT, ViewSet VIEWS> void _lightSupport(Task*) {
    constexpr GlowRow GLOW = {.shape = GLOW_DISC, .scale = 768, .color = 0x334};
    if (!isViewIn(VIEWS)) {
        return;
    }
    if (gameFlagGetNibble(SUPPORT_IS_DOWN)) {
        _spark(AT);
    } else {
        glowDraw(GLOW, &AT);
    }
}

constexpr SVECTOR _gVerdancePowerPlant1GeneratorGlowPosition = {2015, -1080, -4500, 0};
constexpr SVECTOR _gVerdancePowerPlant2GeneratorGlowPosition = {6140, -6085, -8500, 0};
constexpr RoomEffects _gPlant1Effects = {
    .update = _lightSupport<GAME_FLAG_POWER_PLANT_1_LIFE_SUPPORT_DOWN,
                            _gVerdancePowerPlant1GeneratorGlowPosition, viewSet(6, 7)>};
constexpr RoomEffectIds _gPlant2EffectIds = {GOLEM_EFFECTS(verdancePowerPlant2)};
constexpr RoomEffects _gPlant2Effects = {
    .ids = &_gPlant2EffectIds,
    .update = _lightSupport<GAME_FLAG_POWER_PLANT_2_LIFE_SUPPORT_DOWN,
                            _gVerdancePowerPlant2GeneratorGlowPosition, viewSet(6)>};

} // namespace

void verdancePowerPlant1RoomTask(Task* task) {
    roomRun(task, _gPlant<GAME_FLAG_POWER_PLANT_1_LIFE_SUPPORT_DOWN>);
}
void verdancePowerPlant2RoomTask(Task* task) {
    roomRun(task, _gPlant<GAME_FLAG_POWER_PLANT_2_LIFE_SUPPORT_DOWN>);
}

ROOM_EFFECTS(verdancePowerPlant1DrawLightGlowsTask, _gPlant1Effects);
ROOM_EFFECTS(verdancePowerPlant2UpdateViewLightingTask, _gPlant2Effects);

void verdancePowerPlant1SetLifeSupportSpritesHidden(u8 isHidden) {
    if (isHidden > 1) {
        return;
    }
    for (const s32 view : {6, 7}) {
        sceneHideSprite(view, 1, isHidden);
    }
}
void verdancePowerPlant2SetView6SpritesHidden(u8 isHidden) {
    if (isHidden <= 1) {
        sceneHideSprite(6, 2, isHidden);
    }
}

// --- What the stage's tables name

/// Medicine and rounds
AreaObjectPlace gVerdancePowerPlant1ObjectPlaces[3], gVerdancePowerPlant2ObjectPlaces[3];
ROOM_TABLE("verdance_power_plant_1", gVerdancePowerPlant1ObjectPlaces);
ROOM_TABLE("verdance_power_plant_2", gVerdancePowerPlant2ObjectPlaces);
AreaVariant gVerdancePowerPlant1AreaVariants[] = {
    {}, {_gPlant1Placements, _gVerdancePowerPlant1Variant1Resources}};
CY_LOCATION_TABLE(gVerdancePowerPlant1AreaVariants);
AreaVariant gVerdancePowerPlant2AreaVariants[] = {
    {}, {_gPlant2Placements, _gVerdancePowerPlant2GeneratorResources}};
CY_LOCATION_TABLE(gVerdancePowerPlant2AreaVariants);
