// The mine mesa: open ground over a drop. Chasers close in on the heroine and the soldier who is with her.
// This file has the room's rules; scenes.cpp shows what happens, wave.cpp has the last fight.
#include "rooms/mine_mesa/mine_mesa.h"

#include "gameplay/collision/grid_patch.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/room_movie.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"
#include "vantic/libgte.h"

#include <iterator>

namespace {

using namespace mine_mesa;

enum Action : u8 { ACTION_BATTLE = 1, ACTION_TALK = 2 };

/// With the companion. In the others the place is a plain room with creatures.
constexpr u8 VARIANT_STORY = 1, VARIANT_GOLEMS = 7;
constexpr u8 MUSIC_ENTRY = 1;

constexpr StagedDoor _gTunnelDoor = {
    .seenFlag = GAME_FLAG_MESA_TO_TUNNEL_ENTRANCE_SCENE, .caption = 14, .sound = 0x54010001};
constexpr s16 COMPANION_HP = 5;
/// It waits for the screen, and the arrival for it.
bool _gIsMovieDue;
constexpr RoomMovie _gArrivalMovie = {.view = 100, .end = [] { _gIsMovieDue = false; }};

/// The companion sees more of them coming. Not yet while a menu or another scene is open.
bool _gIsCompanionBattleDue;

bool _isStory() {
    return gGameSession->location.variant == VARIANT_STORY;
}
bool _hasCompanion() {
    return gameGetTaskSlot(GAME_TASK_SLOT_COMPANION);
}

/// Its places come behind the one of the tunnel's door.
void _forgetBattle() {
    // Place 0, the tunnel's door, is left as it is.
    constexpr u32 FIRST = 1, LAST = 4;
    for (u32 place = FIRST; place <= LAST; place++) {
        roomSetPlaceOn(place, false);
    }
}

// --- The room's task

void _start(Task*) {
    // These outlive a visit, so a battle still due when she left would otherwise begin on the next
    // one.
    _gIsMovieDue = _gIsCompanionBattleDue = false;
    if (gameFlagGetNibble(GAME_FLAG_MINE_MESA_ARRIVAL_SEEN)) {
        _forgetBattle();
    } else if (_hasCompanion()) {
        // Set on each entry with him until the arrival has been seen, and not touched by this room
        // after that.
        gMcSaveData[0].state.companionHp = COMPANION_HP;
        _gIsMovieDue = true;
        roomMoviePlay(_gArrivalMovie);
    }
    gameFlagSetNibble(GAME_FLAG_MAP_MARK_WATER, 0);
    gStageCountdownMusicEntry = MUSIC_ENTRY;
    const u8 variant = gGameSession->location.variant;
    mineMesaBuildWalls(variant == VARIANT_STORY || variant == VARIANT_GOLEMS ? 2000 : 400);
}

void _update(Task*) {
    // What is due stays due while this holds, and is tried again on the next update. So the
    // arrival waits for the movie's end callback, and the companion's battle for the wheel or
    // another scene to close.
    const bool isBusy =
        _gIsMovieDue || gGameSession->eventState || gAttachmentState.mode == ATTACHMENT_MODE_WHEEL_OPEN;
    if (isBusy || !_isStory()) {
        return;
    }
    if (!gameFlagGetNibble(GAME_FLAG_MINE_MESA_ARRIVAL_SEEN)) {
        if (_hasCompanion()) {
            playArrival();
        }
        // Done without a companion as well. The flag keeps the next update from starting the
        // arrival again.
        objectiveSet(OBJECTIVE_MINE_MESA_REACHED);
        gameFlagSetNibble(GAME_FLAG_MINE_MESA_ARRIVAL_SEEN, 1);
    } else if (_gIsCompanionBattleDue) {
        // Cleared before the scene starts, so that one death brings one battle.
        _gIsCompanionBattleDue = false;
        playCompanionBattle();
    }
}

// --- Messages

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // The reply is filled in for every door first; the tunnel's door alone has further conditions.
    resolveInShelter(request, reply);
    if (request.areaId != area::MineTunnelEntrance) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    // In the story she cannot leave by the tunnel during a battle. Otherwise passDoor decides.
    return _isStory() && sceneIsBattleActive() ? ROOM_VARIANT_TRANSITION_REFUSED
                                               : passDoor(_gTunnelDoor, reply);
}

void _talk() {
    // Read before the next line sets the flag, or the first dialogue would never be chosen.
    const bool isFirst = !gameFlagGetNibble(GAME_FLAG_MINE_MESA_FIRST_TALK_SEEN);
    gameFlagSetNibble(GAME_FLAG_MINE_MESA_FIRST_TALK_SEEN, 1);
    if (_hasCompanion()) {
        isFirst ? playFirstDialogue() : playLaterDialogue();
    }
}

// The flag makes _act ignore both actions from now on, and the places are switched off too, so
// neither the talk nor this beginning can come again.
void _beginBattle() {
    if (_hasCompanion()) {
        playBattleBegin();
    }
    objectiveSet(OBJECTIVE_MINE_MESA_BATTLE_STARTED);
    gameFlagSetNibble(GAME_FLAG_MINE_MESA_BATTLE_STARTED, 1);
    _forgetBattle();
}

s32 _act(const DirectionActionRequest& action) {
    if (gameFlagGetNibble(GAME_FLAG_MINE_MESA_BATTLE_STARTED)) {
        return 0;
    }
    if (action.actionId == ACTION_TALK) {
        _talk();
    } else if (action.actionId == ACTION_BATTLE) {
        _beginBattle();
    }
    return 0;
}

s32 _obey(s32 command) {
    constexpr s32 COMMAND_VIEW = 13, CAPTION_BEFORE = 12, CAPTION_AFTER = 13;
    if (command != COMMAND_VIEW) {
        return 0;
    }
    // Progress 0 or 1 shows caption 12, and 2 or more shows caption 13.
    return capRunCommandWithTransition(
        gameFlagGetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_PROGRESS) > 1 ? CAPTION_AFTER : CAPTION_BEFORE);
}

/// A chaser has died.
s32 _hearChaser(s32 placement, s32 argument) {
    if (!_isStory()) {
        return 0;
    }
    // The first death takes the branch below and sets this flag; later ones are passed to the
    // wave's task. Without a companion the first death changes nothing, and the flag stays clear.
    if (gameFlagGetNibble(GAME_FLAG_MINE_MESA_FIRST_CHASER_DEAD)) {
        taskMessageDispatch(enemyWave(), ROOM_MESSAGE_ACTOR_EVENT, placement, argument);
    } else if (_hasCompanion()) {
        gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
        roomEffectRequestCancelAll();
        // Only noted here, because a chaser can die while the wheel is open or a scene runs.
        // _update starts the battle once neither is so.
        _gIsCompanionBattleDue = true;
        gameFlagSetNibble(GAME_FLAG_MINE_MESA_FIRST_CHASER_DEAD, 1);
    }
    return 0;
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .actorEvent = onMessage<_hearChaser>,
                              .start = _start,
                              .update = _update};

// --- Flares

constexpr SVECTOR _gFlarePoints[] = {
    {4000, -650, 4780, 0},   {4000, -650, 3270, 0},   {29150, -3310, 15490, 0}, {14970, -3350, 2270, 0},
    {11340, -3320, 6720, 0}, {6170, -1710, 7860, 0},  {2550, -3190, 6380, 0},   {5050, -3350, 540, 0},
    {560, -1930, 380, 0},    {-2210, -1890, 5620, 0}, {-6860, -1920, 5390, 0},  {-4060, -1920, 2820, 0},
};

// At 768 against 512, a headlight is half as large again as the other flares, and it uses the
// other texture.
constexpr GlowRow _headlight(u8 point, ViewSet views) {
    return {.views = views, .shape = GLOW_FLARE, .point = point, .texture = 0, .scale = 768};
}
constexpr GlowRow _flare(u8 point, ViewSet views) {
    return {.views = views, .shape = GLOW_FLARE, .point = point, .texture = 1, .scale = 512};
}
// The first number of each row is an index into _gFlarePoints, so a point put in the middle of
// that table shifts all the rows after it. Points 0 and 1, the headlights, differ only in z.
constexpr GlowRow _gFlares[] = {
    _headlight(0, viewSet(5)),       _headlight(1, viewSet(2, 5)),  _flare(2, viewSet(2, 10)),
    _flare(3, viewSet(2)),           _flare(4, viewSet(2, 10)),     _flare(5, viewSet(4, 5, 6, 8, 11)),
    _flare(6, viewSet(4, 5, 6, 11)), _flare(7, viewSet(4, 11)),     _flare(8, viewSet(4, 5, 9, 11)),
    _flare(9, viewSet(5, 6, 9, 11)), _flare(10, viewSet(6, 9, 11)), _flare(11, viewSet(4, 11)),
};

constexpr RoomEffects _gEffects = {
    .has = GOLEM_EFFECTS, .dustViews = ALL_VIEWS, .glows = _gFlares, .points = _gFlarePoints};

// --- Walls along the drop

struct WallCorner {
    s16 x, z;
};
// Neighbouring walls share a corner, so five corners make four walls.
constexpr WallCorner _gWallCorners[] = {{5440, -830}, {6620, 340}, {8680, 460}, {10040, -230}, {15000, 610}};
constexpr s32 WALLS = std::size(_gWallCorners) - 1;
// Each is its wall's direction turned by a right angle, (-dz, dx). The first wall runs by (1180,
// 1170), which gives (-1170, 1180). All have a positive z, towards the open ground. They are not
// worked out from the corners, so moving a corner means changing the entries of the walls it
// touches.
constexpr SVECTOR _gWallsFace[WALLS] = {
    {-1170, 0, 1180, 0}, {-120, 0, 2060, 0}, {690, 0, 1360, 0}, {-840, 0, 4960, 0}};

constexpr s16 SURFACE_UNSEEN = 3; // shots fly through
// The numbers continue after 3 normals and 12 vertices that stay untouched. Wall i has normal 3 +
// i and vertices from 12 + 4 * i, which must agree with the first numbers given to gridPatchApply.
constexpr WorldCollisionGridFace _gWallFaces[WALLS] = {
    {.vertexIndices = {12, 13, 14, 15}, .normalIndex = 3, .surfaceClass = SURFACE_UNSEEN},
    {.vertexIndices = {16, 17, 18, 19}, .normalIndex = 4, .surfaceClass = SURFACE_UNSEEN},
    {.vertexIndices = {20, 21, 22, 23}, .normalIndex = 5, .surfaceClass = SURFACE_UNSEEN},
    {.vertexIndices = {24, 25, 26, 27}, .normalIndex = 6, .surfaceClass = SURFACE_UNSEEN},
};

} // namespace

void mineMesaBuildWalls(s32 height) {
    constexpr s16 BOTTOM = 200;
    // Height grows downwards, so the top is the smaller number: a height of 2000 gives -1800, and
    // 400 gives -200. The foot at 200 lies below ground level.
    const s16 top = static_cast<s16>(BOTTOM - height);
    SVECTOR corners[WALLS * 4], normals[WALLS];
    for (s32 i = 0; i < WALLS; i++) {
        const WallCorner &from = _gWallCorners[i], &to = _gWallCorners[i + 1];
        // The order is foot and top at one corner, then foot and top at the next, as the vertex
        // indices of the faces expect.
        corners[i * 4] = {from.x, BOTTOM, from.z, 0};
        corners[i * 4 + 1] = {from.x, top, from.z, 0};
        corners[i * 4 + 2] = {to.x, BOTTOM, to.z, 0};
        corners[i * 4 + 3] = {to.x, top, to.z, 0};
        // Brings the direction to a length of 4096: (-1170, 0, 1180) becomes about (-2884, 0,
        // 2908).
        VectorNormalSS(&_gWallsFace[i], &normals[i]);
    }
    gridPatchApply({.normals = normals,
                    .vertices = corners,
                    .faces = _gWallFaces,
                    .firstNormal = 3,
                    .normalCount = WALLS,
                    .firstVertex = 12,
                    .vertexCount = WALLS * 4,
                    .firstFace = 3,
                    .faceCount = WALLS},
                   {});
}

void mine_mesa::setSceneCollisionLowered(s32 isLowered) {
    constexpr s16 RAISED = -180, LOWERED = 2000;
    // Only the height changes. At 2000 the box is far under the ground, at -180 it stands a little
    // above it.
    gridPatchApplyBox(_gMineMesaSceneBox, {6200, isLowered ? LOWERED : RAISED, 2550, 0});
}

ROOM_LOGIC(mineMesaRoomTask, _gRoom);

ROOM_EFFECTS(mineMesaDrawViewFlaresTask, _gEffects);
