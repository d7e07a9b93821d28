// The motel's lobby by night: a cash register with the master key, and a telephone.
#include "gameplay/areas/area.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/services/call.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_motel_lobby/motel_lobby.h"
#include "rooms/saltreach_motel_rooms/motel_rooms.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachNightMotelLobby
#define ROOM_MODULE "saltreach_night_motel_lobby"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 8
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 5
// Views 6 and 7 belong to the register, for its keys and its open drawer, and view 5 to the
// telephone call.
#define ROOM_VIEWS(view) view(1) view(2) view(3) view(4) view(5) view(6) view(7)
#define ROOM_WAYS_IN 1
#define ROOM_THINGS 3 // The telephone, and the master key in the register
#include "rooms/kit/room_tables.h"

namespace {

// --- The register, and what lies in it

s32 _act(const DirectionActionRequest& action) {
    constexpr u8 ACTION_REGISTER = 1;
    constexpr s32 CAPTION_DRAWER = 8;
    if (action.actionId != ACTION_REGISTER) {
        return 0;
    }
    // Once the flag is set the panel isn't opened any more, so the drawer's changes to the town
    // are applied from here only until then.
    if (gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_LOBBY_REGISTER_OPENED)) {
        capRunCommandWithTransition(CAPTION_DRAWER);
    } else {
        motel_lobby::openRegister();
    }
    return 0;
}

// Whether she had the key at the last update. It outlives a visit, so the room's start has to set
// it anew.
bool _gHadKey;

/// It is her next goal when she finds it here, and none when she brings it along.
void _watchKey(Task*) {
    const bool hasKey = inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY);
    // Only the change from not having it to having it counts. If she brings the key, both values
    // are true at the first update and nothing happens. If she comes without it, the first update
    // makes _gHadKey false, and the update after she takes it sets the goal.
    if (hasKey && !_gHadKey) {
        objectiveSet(OBJECTIVE_NIGHT_MASTER_KEY_TAKEN);
    }
    _gHadKey = hasKey;
}

// --- The telephone

RoomTelephone _gTelephone = {.call = {.view = 5,
                                      .capSlot = ROOM_CALL_OF_THE_STORY,
                                      .startSound = 0x53110003,
                                      .endSound = 0x53110004,
                                      .afterSceneSound = 0x53110006,
                                      .sceneSound = 0x53110005},
                             .followUp = 4,
                             .knownFlag = GAME_FLAG_NIGHT_MOTEL_LOBBY_TELEPHONE_USED,
                             .firstLook = 10};

s32 _obey(s32 command) {
    constexpr s32 COMMAND_TELEPHONE = 3;
    if (command == COMMAND_TELEPHONE) {
        // The chapter picks the captions of the call: file 1 with texture page x 896 before
        // CHAPTER_SHELTER, file 2 with 960 from then on. They are filled in at each use, and
        // before telephoneUse is handed the telephone, which is why _gTelephone isn't constant.
        const bool isNight = gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER) < CHAPTER_SHELTER;
        _gTelephone.call.capFile = isNight ? 1 : 2;
        _gTelephone.call.capTPageX = isNight ? 896 : 960;
        telephoneUse(_gTelephone);
    }
    return 0;
}

constexpr RoomSound _gSounds[] = {{.cue = 99, .sound = 0x5311000A}};

// The start sets _gHadKey to true, not to what she really has: the first update then corrects it
// without taking a key she brought for a new one.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInSaltreach>>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = [](Task*) { _gHadKey = true; },
                              .update = _watchKey};

// --- Lamps: a small one on the telephone, one on the register, three below the ceiling

enum Lamp : u8 { TELEPHONE, REGISTER, ABOVE_DESK, ABOVE_DOOR, ABOVE_SOFA };
// In the order of Lamp, whose values serve as indices into this table. A lamp added or moved in
// one has to be changed in the other.
constexpr SVECTOR _gLampPoints[] = {
    {4430, -1130, 2380, 0}, {3880, -1280, 2740, 0}, {4500, -2570, 1500, 0},
    {1500, -2570, 1500, 0}, {1500, -2570, 4500, 0},
};
// The flares differ only in their lamp, their views and their texture: 2 for the register and 1
// for those below the ceiling.
constexpr GlowRow _flare(Lamp lamp, ViewSet views) {
    return {.views = views,
            .shape = GLOW_FLARE,
            .point = lamp,
            .texture = static_cast<u8>(lamp == REGISTER ? 2 : 1),
            .scale = 768};
}
// The telephone's lamp has two rows for one point: a diamond in views 2 and 4, and a smaller
// pulsing disc in view 5, where the call is shown. No view is in both, so they are never drawn
// together.
constexpr GlowRow _gLamps[] = {
    {.views = viewSet(2, 4), .shape = GLOW_DIAMOND, .point = TELEPHONE, .scale = 96, .pulse = 96},
    {.view = 5, .shape = GLOW_PULSING_DISC, .point = TELEPHONE, .scale = 48, .pulse = 96},
    _flare(REGISTER, viewSet(2, 3, 4)),
    _flare(ABOVE_DESK, viewSet(2)),
    _flare(ABOVE_DOOR, viewSet(2)),
    _flare(ABOVE_SOFA, viewSet(3)),
};
constexpr RoomEffects _gEffects = {
    .glows = _gLamps, .points = _gLampPoints, .glowViews = GLOWS_BY_VIEW_NUMBER};

} // namespace

ROOM_LOGIC(saltreachNightMotelLobbyRoomTask, _gRoom);

ROOM_EFFECTS(saltreachNightMotelLobbyDrawGlowsTask, _gEffects);

EMPTY_ROOM(gSaltreachNightMotelLobbyAreaVariants);
