// Divers in scenes: one passes the windows of a tunnel, one enters a room and shows what it can do. The room
// tells them when.
#include "actors/actor_00400/actor_00400.h"

#include "gameplay/light/lights.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"

namespace actor_00400 {

namespace {

constexpr s32 HAS_SWUM_IN = 1;
constexpr s16 SWIMS_IN_FOR = 48;
constexpr s32 SPEED = 96;

enum TunnelStep : s16 { TUNNEL_BEGINS, TUNNEL_WAITS, TUNNEL_SWIMS, TUNNEL_ENDS };

void _appear(const Task* task, Work& diver, const VECTOR3& place, s16 yaw) {
    placeAt(rootOf(task), place);
    diver.goalY = static_cast<s16>(place.vy);
    diver.yaw = yaw;
    diver.restart(CLIP_SWIM);
    diver.timer = 0;
}

void _fight(Enemy* enemy, const Task* task, Work& diver) {
    if (diver.command == COMMAND_FIGHT) {
        setLockable(enemy, true);
        claimSpot(task, diver);
        joinBattle(diver);
        diver.become(APPROACHES);
    }
}

} // namespace

// --- The tunnel

void passTunnel(Enemy* enemy, Task* task, Work& diver) {
    constexpr s32 ARRIVES_WITHIN = 1000;
    diver.isNeckDrawnIn = true;
    setLockable(enemy, false);
    if (diver.step == TUNNEL_BEGINS) {
        diver.waypoint = 0;
        diver.play(CLIP_SWIM, 10);
        diver.step = TUNNEL_WAITS;
        return;
    }
    if (diver.step == TUNNEL_WAITS) {
        if (diver.command == COMMAND_PASS_TUNNEL ||
            gameFlagGetNibble(GAME_FLAG_SUBMARINE_TUNNEL_EVENT_SEEN)) {
            diver.step = TUNNEL_SWIMS;
        }
        return;
    }
    const SVECTOR& waypoint = diver.waypoints[diver.waypoint];
    const VECTOR3 to = {waypoint.vx, waypoint.vy, waypoint.vz};
    diver.goalY = waypoint.vy;
    if (groundDistanceTo(rootOf(task), to) < ARRIVES_WITHIN) {
        diver.waypoint = (diver.waypoint + 1) % DIVER_WAYPOINTS;
        return;
    }
    turnTowards(task, diver, to, 44, 256);
    advance(task, diver, SPEED);
    worldCoordSetActorColorMode(enemy, ACTOR_COLOR_BLACK);
}

void enterTunnel(Enemy* enemy, Task* task, Work& diver) {
    constexpr s32 FAST = 160;
    if (gameFlagGetNibble(GAME_FLAG_SUBMARINE_TUNNEL_EVENT_SEEN)) {
        diver.become(PASSES_TUNNEL);
        return;
    }
    diver.isNeckDrawnIn = true;
    setLockable(enemy, false);
    switch (diver.step) {
    case TUNNEL_BEGINS:
        _appear(task, diver, {4320, 376, -3500}, 0);
        diver.step = TUNNEL_WAITS;
        break;
    case TUNNEL_WAITS:
        if (diver.command == COMMAND_SWIM_TUNNEL) {
            diver.step = TUNNEL_SWIMS;
        }
        break;
    case TUNNEL_SWIMS:
        if (++diver.timer < SWIMS_IN_FOR) {
            advance(task, diver, FAST);
        } else {
            diver.step = TUNNEL_ENDS;
        }
        break;
    case TUNNEL_ENDS:
        if (diver.command == COMMAND_PASS_TUNNEL) {
            diver.become(PASSES_TUNNEL);
        }
        break;
    }
}

// --- The room

namespace {

enum RoomStep : s16 {
    ROOM_BEGINS,
    ROOM_WAITS,
    ROOM_SWIMS,
    ROOM_HIDES,
    ROOM_ROARS,
    ROOM_THREATENS,
    ROOM_ENDS
};
constexpr s32 DEPTH = 1000;
constexpr s32 SOUND_APPEARS = 0x54220005, SOUND_THREATENS = 0x54220006;

void _swimIn(const Enemy* enemy, const Task* task, Work& diver) {
    if (++diver.timer >= SWIMS_IN_FOR) {
        diver.step = ROOM_HIDES;
        return;
    }
    advance(task, diver, SPEED);
    if ((diver.frames & 15) == 0) {
        sound(enemy, task, SOUND_STROKE);
    }
}

void _hide(const Task* task, Work& diver) {
    const bool isCalled = diver.command >= COMMAND_SURFACE; // to the fight, when the room is in a hurry
    diver.timer = 0;
    diver.yaw = 0;
    placeAt(rootOf(task), {-1728, isCalled ? rootOf(task).coord.t[1] : DEPTH, -8200});
    diver.goalY = isCalled ? diver.waterY : static_cast<s16>(DEPTH);
    if (isCalled) {
        diver.play(CLIP_AFLOAT, 8);
        diver.step = ROOM_ROARS;
    }
}

void _roar(const Enemy* enemy, const Task* task, Work& diver) {
    switch (++diver.timer) {
    case 1: // from everywhere
        sndEvtRequestScriptStart(SOUND_APPEARS | enemy->placeKey >> 12 << 8);
        break;
    case 8:
        diver.isNeckDrawnIn = false;
        sound(enemy, task, SOUND_ROARS);
        break;
    case 20:
        diver.dischargeFrames = 24;
        diver.play(CLIP_SPIT, 4);
        diver.timer = 0;
        diver.step = ROOM_THREATENS;
        break;
    }
}

} // namespace

void enterRoom(Enemy* enemy, Task* task, Work& diver) {
    switch (diver.step) {
    case ROOM_BEGINS:
        diver.isNeckDrawnIn = true;
        _appear(task, diver, {-1728, DEPTH, -3000}, 2048);
        diver.step = ROOM_WAITS;
        break;
    case ROOM_WAITS:
        if (gameFlagGetNibble(GAME_FLAG_SEPTIC_TANK_ENCOUNTER_PHASE) == HAS_SWUM_IN) {
            diver.step = ROOM_HIDES;
        } else if (diver.command == COMMAND_SWIM_IN) {
            diver.step = ROOM_SWIMS;
        }
        break;
    case ROOM_SWIMS:
        _swimIn(enemy, task, diver);
        break;
    case ROOM_HIDES:
        _hide(task, diver);
        break;
    case ROOM_ROARS:
        _roar(enemy, task, diver);
        break;
    case ROOM_THREATENS:
        if (++diver.timer == 38) {
            sound(enemy, task, SOUND_THREATENS);
        } else if (diver.timer == 48) {
            diver.step = ROOM_ENDS;
        }
        break;
    case ROOM_ENDS:
        _fight(enemy, task, diver);
        break;
    }
}

void awaitFight(Enemy* enemy, Task* task, Work& diver) {
    _fight(enemy, task, diver);
}

} // namespace actor_00400
