// How the fountain looks: its views, and the spray over the water.
#include "rooms/kit/effects.h"
#include "rooms/kit/lamp.h"
#include "rooms/kit/views.h"
#include "stages/meridane/rooms.h"

namespace {

WorldCoordPointLight _gMeridaneFountainPointLights[6];
WorldCoordRoomLights _gMeridaneFountainRoomLights = {.pointLights = _gMeridaneFountainPointLights};
ROOM_TABLE("meridane_fountain", _gMeridaneFountainPointLights);
ROOM_TABLE("meridane_fountain", _gMeridaneFountainRoomLights);

ROOM_NO_SPRITES("meridane_fountain", _gMeridaneFountainView1);
ROOM_NO_SPRITES("meridane_fountain", _gMeridaneFountainView2);
ROOM_SPRITES("meridane_fountain", _gMeridaneFountainView3, 95, 9);
ROOM_SPRITES("meridane_fountain", _gMeridaneFountainView4, 84, 15);
ROOM_SPRITES("meridane_fountain", _gMeridaneFountainView5, 73, 8);
ROOM_SPRITES("meridane_fountain", _gMeridaneFountainView6, 16, 3);
ROOM_SPRITES("meridane_fountain", _gMeridaneFountainView7, 71, 9);
ROOM_SPRITES("meridane_fountain", _gMeridaneFountainView8, 99, 18);
ROOM_NO_SPRITES("meridane_fountain", _gMeridaneFountainView9);
ROOM_NO_SPRITES("meridane_fountain", _gMeridaneFountainView10);
ROOM_SPRITES("meridane_fountain", _gMeridaneFountainView11, 54, 9);
ROOM_SPRITES("meridane_fountain", _gMeridaneFountainView12, 92, 15);
ROOM_SPRITES("meridane_fountain", _gMeridaneFountainView13, 39, 8);
ROOM_SPRITES("meridane_fountain", _gMeridaneFountainView14, 8, 3);
ROOM_NO_SPRITES("meridane_fountain", _gMeridaneFountainView16);
ROOM_SPRITES("meridane_fountain", _gMeridaneFountainView17, 28, 4);
ROOM_NO_SPRITES("meridane_fountain", _gMeridaneFountainView18);
ROOM_NO_SPRITES("meridane_fountain", _gMeridaneFountainView19);
ROOM_SPRITES("meridane_fountain", _gMeridaneFountainView20, 9, 3);
ROOM_NO_SPRITES("meridane_fountain", _gMeridaneFountainView21);
ROOM_NO_SPRITES("meridane_fountain", _gMeridaneFountainView22);

u8 _gMeridaneFountainRoom2ViewMap[24];
ROOM_TABLE("meridane_fountain", _gMeridaneFountainRoom2ViewMap);

// --- The spray

/// Where it rises, in the frame of the room's effects.
SVECTOR _gMeridaneFountainSprayOffset;
ROOM_TABLE("meridane_fountain", _gMeridaneFountainSprayOffset);

constexpr u32 SPRAY_VIEWS = viewSet(7, 8, 15, 21);
constexpr s32 SPRAY_SIZE = 512, SPRAY_PICTURE = 2;
constexpr u8 SPRAY_LEVEL = 64;

} // namespace

void meridaneFountainSprayTask(Task* task) {
    if (gRoomEffectState->effectControl >= ROOM_EFFECT_CONTROL_CANCEL_MIN || !isViewIn(SPRAY_VIEWS)) {
        return;
    }
    lampDraw(effectCoordOf(task), SPRAY_SIZE, SPRAY_PICTURE, SPRAY_LEVEL);
}

void meridaneFountainViewEffectsTask(Task* task) {
    constexpr RoomEffects FOUNTAIN = {.start = [](Task* room) {
        effectSpawn(EffectRow::meridaneFountainSprayTask, effectCoordOf(room), 0,
                    &_gMeridaneFountainSprayOffset);
    }};
    roomEffectsRun(task, FOUNTAIN);
}

// --- By which the stage finds the room's views

s16 gMeridaneFountainViewCounts[2];
u8* gMeridaneFountainViewMaps[2] = {gViewIdentityMap, _gMeridaneFountainRoom2ViewMap};
ViewCamera gMeridaneFountainViewCameras[21];
WorldCoordRoomLighting gMeridaneFountainRoomLightingTable[2] = {{.lights = &_gMeridaneFountainRoomLights},
                                                                {.lights = &_gMeridaneFountainRoomLights}};
SpriteView gMeridaneFountainSpriteViews[22] = {
    NO_SPRITES_OF(_gMeridaneFountainView1),  NO_SPRITES_OF(_gMeridaneFountainView2),
    SPRITES_OF(_gMeridaneFountainView3),     SPRITES_OF(_gMeridaneFountainView4),
    SPRITES_OF(_gMeridaneFountainView5),     SPRITES_OF(_gMeridaneFountainView6),
    SPRITES_OF(_gMeridaneFountainView7),     SPRITES_OF(_gMeridaneFountainView8),
    NO_SPRITES_OF(_gMeridaneFountainView9),  NO_SPRITES_OF(_gMeridaneFountainView10),
    SPRITES_OF(_gMeridaneFountainView11),    SPRITES_OF(_gMeridaneFountainView12),
    SPRITES_OF(_gMeridaneFountainView13),    SPRITES_OF(_gMeridaneFountainView14),
    SPRITES_OF(_gMeridaneFountainView7),     NO_SPRITES_OF(_gMeridaneFountainView16),
    SPRITES_OF(_gMeridaneFountainView17),    NO_SPRITES_OF(_gMeridaneFountainView18),
    NO_SPRITES_OF(_gMeridaneFountainView19), SPRITES_OF(_gMeridaneFountainView20),
    NO_SPRITES_OF(_gMeridaneFountainView21), NO_SPRITES_OF(_gMeridaneFountainView22),
};
ROOM_TABLE("meridane_fountain", gMeridaneFountainViewCounts);
ROOM_TABLE("meridane_fountain", gMeridaneFountainViewMaps);
ROOM_TABLE("meridane_fountain", gMeridaneFountainViewCameras);
ROOM_TABLE("meridane_fountain", gMeridaneFountainRoomLightingTable);
ROOM_TABLE("meridane_fountain", gMeridaneFountainSpriteViews);
