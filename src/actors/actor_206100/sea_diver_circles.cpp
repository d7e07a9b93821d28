// The sea diver outside: it swims its rounds behind the glass and sends five bog divers into the hall, two at
// a time. Then it swims in under the floor, and bursts out of the pool.
#include "actors/actor_00400/diver_water.h"
#include "actors/actor_206100/sea_diver.h"
#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/light/lights.h"
#include "gameplay/scripts/script.h"
#include "gameplay/views/wanted_view.h"
#include "main/frame/blend_mode.h"
#include "main/frame/screen_overlay.h"
#include "main/models/model_textures.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/verdance_submarine_gallery/submarine_gallery.h"
#include "shared/scene/heroine.h"

#include <algorithm>
#include <iterator>

namespace actor_206100 {

namespace {

// Leads the diver from its rounds outside to its first attack. While circle runs, it swims from
// waypoint to waypoint and keeps two helper slots filled until five bog divers have been killed.
// Then enter takes over as a chain of timed steps: it holds the heroine, darkens the picture,
// shows the diver behind the glass and moves it under the pool to burst out. The steps hand over
// through step and timer in Work, and the height is mostly steered through goalY, which the
// fight's frame follows.
constexpr s16 HEIGHT = 3000;
/// An eighth of a turn apart, far outside the glass.
constexpr VECTOR3 _gActor206100WaypointRing[] = {
    {0, HEIGHT, 7600},  {5373, HEIGHT, 5373},   {7600, HEIGHT, 0},  {5373, HEIGHT, -5373},
    {0, HEIGHT, -7600}, {-5373, HEIGHT, -5373}, {-7600, HEIGHT, 0}, {-5373, HEIGHT, 5373},
};

void _swimRound(const Task* task, Work& diver) {
    constexpr s32 ARRIVES_WITHIN = 1000, SPEED = 64, TURN_DEAD_BAND = 256;
    constexpr s16 TURN_RATE = 44, ROLL_RATE = 32;
    constexpr u8 WAYPOINTS_A_ROLL = 6;
    // A roll takes 4096 / 32 = 128 frames. A leg of the ring is about 5800 long, some 90 frames at
    // this speed, so the count has normally left 0 before the roll ends and doesn't set off a
    // second one.
    diver.rolls |= diver.waypointsSinceRoll == 0;
    if (diver.rolls) {
        diver.angles.vz = (diver.angles.vz + ROLL_RATE) & YAW_MASK;
        diver.rolls = diver.angles.vz != 0;
    }
    const VECTOR3& waypoint = _gActor206100WaypointRing[diver.waypoint];
    // Arriving only picks the next waypoint, and it neither turns nor moves in that frame. As a
    // roll comes after six waypoints and the ring has eight, it starts at a different place each
    // time.
    if (groundDistanceTo(rootOf(task), waypoint) < ARRIVES_WITHIN) {
        diver.waypoint = (diver.waypoint + 1) % std::size(_gActor206100WaypointRing);
        diver.waypointsSinceRoll = (diver.waypointsSinceRoll + 1) % WAYPOINTS_A_ROLL;
        return;
    }
    turnTowards(task, diver, waypoint, TURN_RATE, TURN_DEAD_BAND);
    stepAlong(rootOf(task), diver.angles.vy, SPEED);
}

// --- Those that it sends

constexpr u8 BOG_DIVERS = 5;

/// By the order in which they come, from tame to fierce.
auto _gActor206100BogDiverPlacements = placements({
    {.entryId = 4, .rowIndex = 0},
    {.entryId = 4, .rowIndex = 2},
    {.entryId = 4, .rowIndex = 5},
    {.entryId = 4, .rowIndex = 7},
    {.entryId = 4, .rowIndex = 0},
});

void _send(Work& diver, Helper& helper) {
    constexpr s32 COMES_UP_NEAR_HER = 3, SECOND_PALETTE = 2;
    Enemy* const bogDiver = enemySpawnFromTable(gActor100400Tasks, 0, COMES_UP_NEAR_HER, nullptr);
    if (!bogDiver) {
        return; // the next frame tries again
    }
    // sent is still the index of this one, from 0 to 4, so it must go up only after the key and
    // the placement are set.
    bogDiver->placeKey = static_cast<u16>(diver.sent << 12);
    bogDiver->place = &_gActor206100BogDiverPlacements[diver.sent];
    // With 0, _watch could take it for killed before it has set its own hp.
    bogDiver->hp = 1; // until its first frame
    tmdSetTextureOffsets(bogDiver->task->extra.tmd, 0, SECOND_PALETTE);
    helper.diver = creatureKeep(bogDiver);
    diver.sent++;
}

/// One that has gone otherwise than by dying doesn't count: another comes in its place.
void _watch(Work& diver, Helper& helper) {
    // A diver that is still there with no hp left was killed. None at all means that it vanished,
    // so sent goes back by one and circle may send another. Either way the slot stays empty for
    // 180 frames.
    constexpr s16 PAUSE = 180;
    const Enemy* const bogDiver = creatureIfAlive(helper.diver);
    if (bogDiver && bogDiver->hp > 0) {
        return;
    }
    diver.killed += bogDiver != nullptr;
    diver.sent -= bogDiver == nullptr;
    helper = {.diver = {}, .pause = PAUSE};
}

} // namespace

void beginCircling(Enemy* enemy, const Task* task, Work& diver) {
    placeAt(rootOf(task), _gActor206100WaypointRing[0]);
    // Equal to its starting height, so that it doesn't drift up or down once the fight's frame
    // begins to follow goalY.
    diver.goalY = HEIGHT;
    diver.waypoint = 1;
    diver.angles = {.vy = 1024};
    diver.restart(CLIP_SWIM);
    diver.isNeckFolded = true;
    // It stays a black shape until _swimIn has moved it under the pool.
    worldCoordSetActorColorMode(enemy, ACTOR_COLOR_BLACK);
}

bool circle(Enemy*, const Task* task, Work& diver) {
    constexpr s16 BATTLE_BEGINS = 30;
    // The timer stops at 30, so from then on the battle is asked for in each frame of the rounds.
    if (diver.timer == BATTLE_BEGINS) {
        sceneEngageBattle();
    } else {
        diver.timer++;
    }
    _swimRound(task, diver);
    // Each slot does one thing a frame: watch its diver, count down its pause or send the next.
    // That is why no more than two are out at once.
    for (Helper& helper : diver.helpers) {
        if (helper.diver.enemy) {
            _watch(diver, helper);
        } else if (helper.pause) {
            helper.pause--;
        } else if (diver.sent < BOG_DIVERS) {
            _send(diver, helper);
        }
    }
    return diver.killed == BOG_DIVERS;
}

// --- It comes in

namespace {

constexpr u8 VIEW_FIGHT = 2, VIEW_POOL = 6, VIEW_GLASS = 7;
constexpr s32 BLACK = 255;

// The order counts: become starts at HOLDS_HER, and enter keeps the diver on its rounds up to and
// including DARKENS.
enum EntranceStep : s16 { HOLDS_HER, WAITS, DARKENS, SWIMS_IN, BURSTS_OUT };

// The two yaws it is given, 512 and 2560, are half a turn apart: one for the view of the glass,
// the opposite one for the pool.
void _placeHeroine(s16 yaw) {
    const ActorTransform beside = {.pos = {1680, 5000, 2200}, .rot = {.vy = yaw}};
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &beside);
}

/// She sees it behind the glass, and the picture ripples.
void _appear(Task* task, Work& diver) {
    setBodyOn(diver.trunk, true);
    setBodyOn(diver.head, true);
    _placeHeroine(512);
    diver.restart(CLIP_SWIM);
    placeAt(rootOf(task), {5500, 3500, 5500});
    diver.goalY = 3500;
    diver.angles = {.vy = 2560};
    diver.isNeckFolded = false;
    wantedView() = VIEW_GLASS;
    diver.wave = {.span = 1, .scale = 96, .isTinted = 1, .r = 64, .g = 128, .b = 128};
    screenWaveStart(task, diver.wave, SCREEN_WAVE_FINE);
}

void _swimIn(Enemy* enemy, const Task* task, Work& diver) {
    constexpr s16 IS_HEARD = 3, IS_BELOW = 34;
    constexpr s32 SPEED = 48, DEPTH = 2500;
    // The timer stands still until the view has changed, so nothing of the swim is lost behind the
    // black picture.
    if (gGameSession->location.view != VIEW_GLASS) {
        fadeDrawDark(BLACK); // until that picture is there
        return;
    }
    if (++diver.timer == IS_HEARD) {
        sndEvtRequestScriptStart(SOUND_SWIMS_IN);
    }
    if (diver.timer < IS_BELOW) {
        // goalY itself closes a quarter of its gap each frame, and the body follows it more
        // slowly, which makes the dive start gently.
        diver.goalY = static_cast<s16>(diver.goalY + ((diver.waterY + DEPTH - diver.goalY) >> 2));
        stepAlong(rootOf(task), diver.angles.vy, SPEED);
        return;
    }
    // Set 2000 below the surface with its goal at the surface, it rises by itself: 125 in the
    // first frame, then less and less.
    placeAt(rootOf(task), {0, diver.waterY + 2000, 0});
    diver.goalY = diver.waterY;
    diver.angles = {};
    diver.restart(CLIP_AFLOAT);
    worldCoordSetActorColorMode(enemy, ACTOR_COLOR_PLAIN);
    playerActorSetDrawMode(0);
    _placeHeroine(2560);
    wantedView() = VIEW_POOL;
    diver.timer = 0;
    diver.step = BURSTS_OUT;
}

void _burstOut(const Task* task, Work& diver) {
    constexpr s16 IS_HEARD = 3, SPLASHES = 12, IS_UP = 70;
    constexpr s32 DROPS = 32;
    gVerdanceSubmarineGallerySeaDiverAwaitingArrival = 0;
    diver.wave.state = SCREEN_WAVE_ENDS;
    switch (++diver.timer) {
    case IS_HEARD:
        sndEvtRequestScriptStart(SOUND_BURSTS_OUT);
        break;
    case SPLASHES:
        diverSplash(rootOf(task), DROPS, -660);
        break;
    case IS_UP:
        letHeroineGo(diver);
        wantedView() = VIEW_FIGHT;
        // Centres it but keeps the height it has risen to, so it doesn't jump. become resets step
        // and leaves timer at 70.
        placeAt(rootOf(task), {0, rootOf(task).coord.t[1], 0});
        diver.become(ATTACKS);
        break;
    }
}

} // namespace

void enter(Enemy* enemy, Task* task, Work& diver) {
    constexpr s16 WAITS_FOR = 90, DARKER = 6;
    if (diver.step <= DARKENS) {
        _swimRound(task, diver);
    }
    switch (diver.step) {
    case HOLDS_HER:
        // A dead heroine isn't held, and the entrance waits here.
        if (gPlayerStatus.hp > 0) {
            playerActorSetScriptedControl(0);
            diver.holdsHeroine = true;
            diver.timer = 0;
            diver.step = WAITS;
        }
        break;
    case WAITS:
        if (++diver.timer == WAITS_FOR) {
            diver.timer = 0;
            diver.step = DARKENS;
        }
        break;
    case DARKENS:
        // The cap makes the test for 255 come true: after 42 frames the timer is 252, and 258
        // would skip past it.
        diver.timer = std::min<s16>(diver.timer + DARKER, BLACK);
        fadeDrawDark(diver.timer);
        if (diver.timer == BLACK) {
            _appear(task, diver);
            diver.timer = 0;
            diver.step = SWIMS_IN;
        }
        break;
    case SWIMS_IN:
        _swimIn(enemy, task, diver);
        break;
    case BURSTS_OUT:
        _burstOut(task, diver);
        break;
    }
}

// Works once for each hold and does nothing otherwise, so the end of the entrance, the death and
// the release can all call it.
void letHeroineGo(Work& diver) {
    if (diver.holdsHeroine) {
        diver.holdsHeroine = false;
        playerActorSetDrawMode(1);
        if (gPlayerStatus.hp > 0) { // the dead stay as they are
            playerActorSetScriptedControl(1);
        }
    }
}

} // namespace actor_206100
