// The water hole by day, between the driveway and the underpass.
#include "port/assets/location_rows.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/views.h"
#include "rooms/saltreach_water_hole/water_hole.h"
#include "stages/saltreach/rooms.h"

namespace {

constexpr s32 SOUND_HATCH = 0x52200004;
constexpr RoomSound _gSounds[] = {{.cue = 4, .sound = SOUND_HATCH}, {.cue = 5, .sound = 0x52200005}};

// --- What the disc fills; pointers stand in the code

WorldCollisionGrid _gSaltreachWaterHoleCollisionGrid;
WorldCollisionTrigger _gSaltreachWaterHoleViewBoundaryTriggers[12];
WorldCollisionTrigger _gSaltreachWaterHoleActionTriggers[4];
CY_COLLISION("saltreach_water_hole_collision_03868", _gSaltreachWaterHoleCollisionGrid);
ROOM_TABLE("saltreach_water_hole", _gSaltreachWaterHoleCollisionGrid);
ROOM_TABLE("saltreach_water_hole", _gSaltreachWaterHoleViewBoundaryTriggers);
ROOM_TABLE("saltreach_water_hole", _gSaltreachWaterHoleActionTriggers);

WorldCollisionFootstepSounds _gSaltreachWaterHoleWaterFootstepSounds, _gSaltreachWaterHoleBankFootstepSounds;
WorldCollisionSurfaceProperties _gSaltreachWaterHoleSilentSurface;
WorldCollisionSurfaceProperties _gSaltreachWaterHoleWaterSurface = {
    .footstepSounds = &_gSaltreachWaterHoleWaterFootstepSounds};
WorldCollisionSurfaceProperties _gSaltreachWaterHoleBankSurface = {
    .footstepSounds = &_gSaltreachWaterHoleBankFootstepSounds};
ROOM_TABLE("saltreach_water_hole", _gSaltreachWaterHoleWaterFootstepSounds);
ROOM_TABLE("saltreach_water_hole", _gSaltreachWaterHoleBankFootstepSounds);
ROOM_TABLE("saltreach_water_hole", _gSaltreachWaterHoleSilentSurface);
ROOM_TABLE("saltreach_water_hole", _gSaltreachWaterHoleWaterSurface);
ROOM_TABLE("saltreach_water_hole", _gSaltreachWaterHoleBankSurface);

WorldCoordPointLight _gSaltreachWaterHolePointLights[8];
WorldCoordRoomLights _gSaltreachWaterHoleRoomLights = {.pointLights = _gSaltreachWaterHolePointLights};
ROOM_TABLE("saltreach_water_hole", _gSaltreachWaterHolePointLights);
ROOM_TABLE("saltreach_water_hole", _gSaltreachWaterHoleRoomLights);

ROOM_SPRITES("saltreach_water_hole", _gSaltreachWaterHoleView1, 160, 9);
ROOM_NO_SPRITES("saltreach_water_hole", _gSaltreachWaterHoleView2);
ROOM_SPRITES("saltreach_water_hole", _gSaltreachWaterHoleView3, 160, 9);
ROOM_SPRITES("saltreach_water_hole", _gSaltreachWaterHoleView4, 160, 9);
ROOM_SPRITES("saltreach_water_hole", _gSaltreachWaterHoleView5, 160, 9);
ROOM_SPRITES("saltreach_water_hole", _gSaltreachWaterHoleView6, 160, 9);
ROOM_SPRITES("saltreach_water_hole", _gSaltreachWaterHoleView7, 160, 9);
ROOM_SPRITES("saltreach_water_hole", _gSaltreachWaterHoleView8, 160, 9);

// --- Messages

s32 _saltreachWaterHoleCommandMessage(s32 command) {
    if (command == water_hole::COMMAND_HATCH) {
        water_hole::tryHatch(SOUND_HATCH);
    }
    return 0;
}

constexpr TaskMessageEntry _gSaltreachWaterHoleRoomMessages[] = {
    {ROOM_EVENT_MESSAGE_RESOLVE, onMessage<water_hole::resolveDoor>},
    {ROOM_MESSAGE_COMMAND, onMessage<_saltreachWaterHoleCommandMessage>},
    {ROOM_MESSAGE_SOUND, onMessage<playCue<_gSounds>>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};
constexpr RoomLogic _gSaltreachWaterHole = {.messages = _gSaltreachWaterHoleRoomMessages,
                                            .start = [](Task*) { water_hole::fillPool(); }};

constexpr RoomEffectIds _gEffectIds = {.waterRipple = EffectRow::saltreachWaterHoleWaterRippleTask,
                                       .waterSpray = EffectRow::saltreachWaterHoleWaterDriftTaskU16};
constexpr GlowRow _tube(u8 view, u8 end) {
    return water_hole::tube(GLOW_CLIPPED_SHAFT, view, end);
}
constexpr GlowRow _gTubes[] = {
    _tube(3, 0), _tube(3, 2),                            //
    _tube(4, 0), _tube(4, 2),  _tube(4, 4), _tube(4, 6), //
    _tube(6, 4), _tube(6, 6),                            //
    _tube(7, 8), _tube(7, 10),                           //
};

} // namespace

void saltreachWaterHoleRoomTask(Task* task) {
    roomRun(task, _gSaltreachWaterHole);
}

void saltreachWaterHoleRoomEffectsTask(Task* task) {
    water_hole::showEffects(task, {&_gEffectIds, _gTubes, GLOWS_BY_PICTURE}, true);
}

// --- What the stage's tables name. The state tells whether the tubes shine, and what the story has changed.

#define STATE                                                                                                \
    {                                                                                                        \
        .grid = &_gSaltreachWaterHoleCollisionGrid,                                                          \
        .viewBoundaryTriggers = _gSaltreachWaterHoleViewBoundaryTriggers,                                    \
        .actionTriggers = _gSaltreachWaterHoleActionTriggers,                                                \
    }
WorldCollisionRoomResources gSaltreachWaterHoleRoomCollisionResources[4] = {STATE, STATE, STATE, STATE};
#undef STATE
CY_LOCATION_TABLE(gSaltreachWaterHoleRoomCollisionResources);
WorldCoordRoomLighting gSaltreachWaterHoleRoomLightingTable[4] = {
    {.lights = &_gSaltreachWaterHoleRoomLights},
    {.lights = &_gSaltreachWaterHoleRoomLights},
    {.lights = &_gSaltreachWaterHoleRoomLights},
    {.lights = &_gSaltreachWaterHoleRoomLights}};
s16 gSaltreachWaterHoleViewCounts[4] = {8, 8, 8, 8};
u8* gSaltreachWaterHoleViewMaps[4] = {gViewIdentityMap, gViewIdentityMap, gViewIdentityMap, gViewIdentityMap};

ViewCamera gSaltreachWaterHoleViewCameras[8];
ROOM_TABLE("saltreach_water_hole", gSaltreachWaterHoleViewCameras);
SpriteView gSaltreachWaterHoleSpriteViews[8] = {
    SPRITES_OF(_gSaltreachWaterHoleView1), NO_SPRITES_OF(_gSaltreachWaterHoleView2),
    SPRITES_OF(_gSaltreachWaterHoleView3), SPRITES_OF(_gSaltreachWaterHoleView4),
    SPRITES_OF(_gSaltreachWaterHoleView5), SPRITES_OF(_gSaltreachWaterHoleView6),
    SPRITES_OF(_gSaltreachWaterHoleView7), SPRITES_OF(_gSaltreachWaterHoleView8)};

/// From the driveway, and from the underpass
DirectionWarpEntry gSaltreachWaterHoleWarpEntries[2];
ROOM_TABLE("saltreach_water_hole", gSaltreachWaterHoleWarpEntries);
CY_LOCATION_TABLE(gSaltreachWaterHoleWarpEntries);
WorldCollisionSurfaceProperties* gSaltreachWaterHoleSurfacePropertiesByClass[8] = {
    &_gSaltreachWaterHoleSilentSurface, &_gSaltreachWaterHoleWaterSurface,
    &_gSaltreachWaterHoleBankSurface,   &_gSaltreachWaterHoleSilentSurface,
    &_gSaltreachWaterHoleWaterSurface,  &_gSaltreachWaterHoleSilentSurface,
    &_gSaltreachWaterHoleSilentSurface, &_gSaltreachWaterHoleSilentSurface,
};
/// Nobody else comes here.
AreaVariant gSaltreachWaterHoleAreaVariants[2];
CY_LOCATION_TABLE(gSaltreachWaterHoleAreaVariants);
