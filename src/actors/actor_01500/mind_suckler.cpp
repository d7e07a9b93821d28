// The mind suckler: hangs on a wall or under the ceiling until the heroine comes near or is heard. Then it
// flies at her in short runs and dives at her head. Once it is badly hurt it falls, and crawls after her on
// the floor.
#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "main/memory/random.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/clip_table.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr s32 PARTS = 7, TAIL = 5;
CY_MODEL("actor_101500", _gSucklerMindBody, PARTS);
CY_MODEL("actor_101500", _gSucklerMindBurstHead, 1);
CY_MODEL("actor_101500", _gSucklerMindBurstWing, 1);
CY_MODEL("actor_101500", _gSucklerMindBurstStinger, 1);
CY_MODEL("actor_101500", _gSucklerMindBurstTail, 1);

// Those of a wall come before those of the ceiling.
CREATURE_CLIPS("actor_101500", PARTS,                                  //
               (PERCH, _gSucklerMindPerchWallClip, 0),                 //
               (PERCH_CEILING, _gSucklerMindPerchCeilingClip, 0),      //
               (ALERT, _gSucklerMindAlertWallClip, 0),                 //
               (ALERT_CEILING, _gSucklerMindAlertCeilingClip, 0),      //
               (HOVER, _gSucklerMindHoverClip, 0),                     //
               (FLY, _gSucklerMindFlyForwardClip, 0),                  //
               (TAKE_OFF, _gSucklerMindTakeOffWallClip, 0),            //
               (TAKE_OFF_CEILING, _gSucklerMindTakeOffCeilingClip, 0), //
               (REST, _gSucklerMindRestWallClip, 4),                   //
               (DIVE, _gSucklerMindDiveClip, 0),                       //
               (FLINCH, _gSucklerMindFlinchWallClip, 4),               //
               (FLINCH_CEILING, _gSucklerMindFlinchCeilingClip, 4),    //
               (FLINCH_AIR, _gSucklerMindFlinchAirClip, 4),            //
               (CRAWL, _gSucklerMindGroundedClip, 4));

// --- Its numbers. Angles have 4096 to the turn, times are in frames, speeds in units a frame. Heights grow
// downwards.

enum Sound : s32 {
    SOUND_ALERT = 0x400F0001,
    SOUND_FLIES_UP,
    SOUND_BUZZ,
    SOUND_HURT,
};

constexpr DamageAttack _gAttack = {.power = 8, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS};
constexpr EnemyParams _gParams = {
    .attacks = &_gAttack,
    .hpMax = 50,
    .exp = 12,
    .bp = 36,
    .mp = 2,
    .critChance = 100,
    .buildupSteps = 1,
    .damageOverTimeChance = 100,
};
constexpr s32 STAYS_UP = 60; // percent of its hit points

constexpr s32 KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 15;
constexpr s16 REACH = 300;
// Takes the hits and is pushed off other creatures. The probe below has the same size and key, but
// feels the walls and the floor.
constexpr BodySpec _gHit = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .radius = REACH,
    .key = KEY,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
constexpr BodySpec _gProbe = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .radius = REACH,
    .key = KEY,
    .flags = WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_FLOOR_QUERY,
};
// _beginDive switches this on; _endDive, _suffer and _beginFall switch it off.
constexpr BodySpec _gSting = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .frame = TAIL,
    .pos = {0, 180, -360, 0}, // at the stinger, which it swings forwards as it dives
    .radius = 400,
    .attack = &_gAttack};

// Where the room is felt: it clings with its face to a wall, or with its back to the ceiling.
constexpr SVECTOR OFF_WALL = {0, 0, -REACH, 0}, OFF_CEILING = {0, REACH, 0, 0}, OFF_FLOOR = {0, -REACH, 0, 0};

constexpr s32 NOTICES = 2500, DIVES = 1000;
// Sixteen entries, like _gRuns, since both are indexed with a random number masked by 15. Change
// the mask along with the length.
constexpr u8 _gHoverFrames[] = {30, 34, 36, 38, 40, 42, 44, 46, 48, 50, 52, 54, 56, 58, 60, 65};
constexpr s16 _gRuns[] = {1000, 1050, 1100, 1150, 1200, 1200, 1250, 1250,
                          1300, 1300, 1350, 1400, 1450, 1500, 1550, 1600};
// The steps add up to nothing, 120 down and 120 up, so a full round of bobbing brings it back to
// the height where it began.
constexpr s16 _gBob[] = {0, 10, 19, 24, 25, 22, 15, 5, -5, -15, -22, -25, -24, -19, -10};

constexpr s16 TURN_RATE = 100, CRAWL_TURN_RATE = 5, CRAWL_SPEED = 5;
constexpr s16 FLY_SPEED = 200, DIVE_SPEED = 100, DIVE_FALL = 180, FALL_SPEED = 20, FALL = 128;
constexpr s16 LEAVES_PERCH = -40; // backwards
constexpr s16 RISES = 30, CLIMBS = 96;
constexpr s32 ABOVE_HER = 1800, HEAD = 1600; // where it hovers over her, and where its dive ends
// Each slack has to fit the speed used with it. Rising by 30 with a bob of up to 25 covers at most
// 55 units a frame, and 29 to either side makes a window 59 wide, so it can't jump over its height
// while she keeps hers.
constexpr s32 HOVER_SLACK = 29, CLIMB_SLACK = 95, ROUTE_SLACK = 59;
constexpr s32 ABYSS = 5000;
constexpr s16 CRAWL_FRAMES = 1800;
constexpr s32 CRAWL_ABOVE = 500, CRAWL_BELOW = 1800;
constexpr s32 SHADOW = 300;
constexpr s16 SHADOW_SHADE = 128, BUZZ_FRAMES = 15;

// One flies in from afar
constexpr s32 ROUTE_HEIGHT = -12800, ROUTE_END_X = 1900, ROUTE_END_Z = 999;

constexpr BodyPiece _gPieces[] = {{.model = &_gSucklerMindBurstHead},
                                  {.model = &_gSucklerMindBurstWing},
                                  {.model = &_gSucklerMindBurstStinger},
                                  {.model = &_gSucklerMindBurstTail}};

// --- What it remembers

enum Action : s16 { WAITS, IS_ALERT, TAKES_OFF, HUNTS, FALLS, CRAWLS, RESTS, FLINCHES, APPROACHES, ACTIONS };
// Of the two that fly; all others have one step.
enum FlightStep : s16 { FLIGHT_FINDS_HEIGHT, FLIGHT_HOVERS, FLIGHT_RUNS, FLIGHT_DIVES, FLIGHT_CLIMBS };
// The order matters: _flinch uses the posture as an index.
enum Posture : u8 { IS_PERCHED, IS_FLYING, HAS_FALLEN };

struct Work {
    ClipPlayer<PARTS> rig;
    ModelLight light;
    CreatureBody<3> hit;
    CreatureBody<5> probe;
    CreatureBody<1> sting;
    HitMemory hits;
    CreatureDeath death;
    CreatureGait gait;
    // The timer belongs to the current action. _alert and _crawl count it up, the rest count it
    // down, so a change of action has to set it wherever the next one reads it.
    s16 action, step, timer;
    s16 verticalSpeed, heightAbove; // over the least that it keeps
    s16 run;                        // what is left of it
    s16 listens;                    // frames until it pricks up its ears
    s16 bob, buzzFrames;
    s32 sound; // as long as it lasts; 0 for none
    Posture posture;
    bool isUnderCeiling, leavesWalls;
    // isDying alone doesn't end it: _live waits until it crawls or bursts. isRoused stays set once
    // it has left its perch, so that _wait sends it off again at once.
    bool isRoused, hasStung, isDying, hasFallenOut;

    // Leaves clip, timer and speeds as they are; the caller sets those that the next action needs.
    void enter(Action next, s16 nextStep = FLIGHT_FINDS_HEIGHT) {
        action = next;
        step = nextStep;
    }
    /// Of two that follow each other, the one for its perch.
    void playPerched(CreatureClip onWall) { rig.restart(static_cast<s16>(onWall + isUnderCeiling)); }
    // Starts the sound of flying up. _buzz changes it to the steady one after BUZZ_FRAMES.
    void buzz() {
        sound = SOUND_FLIES_UP;
        buzzFrames = BUZZ_FRAMES;
    }
    void waitHovering() { timer = _gHoverFrames[randomNext() & 15]; }
    // Sets two things for the coming flight: 60 to 123 frames for its first hover, counted only
    // once it is at its height, and 0 to 511 units on top of the least height.
    void chooseHeight() {
        timer = static_cast<s16>((randomNext() & 63) + 60);
        heightAbove = randomNext() & 511;
    }
};

/// How high something lies over her feet.
s32 _heightOverHer(const GfxCoord& root) {
    // Heights grow downwards, so the result is positive when the thing is above her: her feet at 0
    // and a root at -1800 give 1800.
    return playerActorPlace().vy - root.coord.t[1];
}

// Only sets the goal and the rate; the turning is left to the walk in _move.
void _face(Work& suckler, s32 yaw, s16 rate) {
    suckler.gait.targetYaw = static_cast<s16>(yaw & YAW_MASK);
    suckler.gait.turnRate = rate;
}

// --- On a wall or under the ceiling. Replays count the random numbers: each is drawn only where it stands.

void _takeOff(Work& suckler) {
    suckler.enter(TAKES_OFF);
    suckler.playPerched(CLIP_TAKE_OFF);
    // It counts as flying from the first frame of the clip, while it still hangs there. From now
    // on other creatures can push it, and a hit sends it to HUNTS instead of back to WAITS.
    suckler.posture = IS_FLYING;
    suckler.isRoused = true;
    suckler.buzz();
    // chooseHeight sets the timer again before _hover reads it, but the draw still moves the
    // random sequence on.
    suckler.waitHovering();
}

/// A little after the others, or when it listens and something is to be heard.
bool _hearsAlarm(Work& suckler) {
    const auto& signals = gSceneCombatState.signals.parts;
    // The alert of another one starts a delay of 1 to 32 frames, so that a group doesn't leave
    // together. A draw of 5 sets 6, and the sixth call after that returns true.
    if (suckler.timer > 0) {
        if (--suckler.timer == 0) {
            return true;
        }
    } else if (signals.enemyAlert) {
        suckler.timer = (randomNext() & 31) + 1;
    }
    // It listens on one frame out of every 1 to 32, so a noise counts only if its flag is set on
    // that very frame.
    if (--suckler.listens > 0) {
        return false;
    }
    suckler.listens = (randomNext() & 31) + 1;
    return signals.actionFlags != 0;
}

void _wait(Enemy* enemy, Task* task, Work& suckler) {
    suckler.gait.stand();
    // One that was roused before goes straight off, without the alert and without engaging the
    // battle a second time.
    if (suckler.isRoused) {
        _takeOff(suckler);
    } else if (groundDistanceToHer(rootOf(task)) < NOTICES) {
        suckler.enter(IS_ALERT);
        suckler.playPerched(CLIP_ALERT);
        suckler.sound = SOUND_ALERT;
        suckler.timer = 0;
        sceneEngageBattle();
    } else if (_hearsAlarm(suckler) || enemy->hp < enemy->hpMax) {
        _takeOff(suckler);
        sceneEngageBattle();
    }
}

void _alert(Enemy*, Task*, Work& suckler) {
    constexpr s16 CALLS = 60, GOES = 90;
    // At 60 frames it rouses the others through the signals that _hearsAlarm reads, and at 90 it
    // leaves. A hit in between takes it out of this action, and the call may never come.
    if (++suckler.timer == CALLS) {
        sceneSetEnemyAlert(1);
        sceneLatchActionSignal(SCENE_COMBAT_ACTION_SIGNAL_NOISE);
    } else if (suckler.timer == GOES) {
        _takeOff(suckler);
    }
}

void _leavePerch(Enemy*, Task*, Work& suckler) {
    constexpr s16 LETS_GO = 30, FLIES = 59;
    // The clip's frame drives the whole take-off, not the timer: up to frame 30 it holds on, then
    // it backs away, and from frame 59 it hunts.
    const s16 frame = suckler.rig.frame;
    if (frame <= LETS_GO) {
        return;
    }
    suckler.gait.speed = LEAVES_PERCH;
    if (suckler.isUnderCeiling) {
        // Positive is down. It drops fast at first and then ever slower: 110 up to frame 35, 35 up
        // to frame 45, then 15.
        suckler.verticalSpeed = frame <= 35 ? 110 : frame <= 45 ? 35 : 15;
    }
    if (frame >= FLIES) {
        suckler.enter(HUNTS);
        suckler.rig.clip = CLIP_HOVER;
        // Clears the speeds set just above, or it would drift backwards while it looks for its
        // height.
        suckler.gait.speed = suckler.verticalSpeed = 0;
        suckler.buzz();
        suckler.chooseHeight();
    }
}

/// In the middle of a flight.
void _clingToWall(Work& suckler, const SVECTOR& intoRoom) {
    suckler.enter(RESTS);
    suckler.posture = IS_PERCHED;
    // It may have started from the ceiling. Without this, playPerched would pick the ceiling clips
    // for the wall.
    suckler.isUnderCeiling = false;
    suckler.probe.body.pos = OFF_WALL;
    suckler.timer = (randomNext() & 63) + 30;
    // The direction points away from the wall, and half a turn more makes it face the wall. At a
    // wall whose direction is +z, ratan2 gives 0 and the yaw becomes 2048.
    _face(suckler, ratan2(intoRoom.vx, intoRoom.vz) + 2048, TURN_RATE);
}

void _rest(Enemy*, Task*, Work& suckler) {
    suckler.rig.clip = CLIP_REST;
    // _feelRoom runs before the action, so the speed of the flight is gone in the same frame in
    // which it meets the wall.
    suckler.gait.speed = suckler.verticalSpeed = 0;
    suckler.sound = 0;
    if (--suckler.timer <= 0) {
        _takeOff(suckler);
    }
}

// --- It flies

void _hover(Work& suckler) {
    // It hangs still but for the bob that _move adds to the hover clip. The timer comes from
    // chooseHeight for the first hover and from waitHovering after each run.
    suckler.gait.speed = suckler.verticalSpeed = 0;
    if (--suckler.timer <= 0) {
        suckler.step = FLIGHT_RUNS;
        suckler.rig.clip = CLIP_FLY;
        suckler.run = _gRuns[randomNext() & 15];
    }
}

/// True at the end of its run.
bool _flyOn(Work& suckler) {
    suckler.gait.speed = FLY_SPEED;
    suckler.verticalSpeed = 0;
    // The run is a distance, used up by 200 a frame: 1000 lasts five frames and 1050 lasts six,
    // since what is left is rounded up to a whole frame.
    suckler.run -= FLY_SPEED;
    if (suckler.run > 0) {
        return false;
    }
    suckler.step = FLIGHT_HOVERS;
    suckler.rig.clip = CLIP_HOVER;
    suckler.waitHovering();
    return true;
}

/// To `height` over her feet or the room's zero. True when it is there, give or take a little.
bool _rise(Work& suckler, s32 height, s32 wanted, s32 slack, s16 speed) {
    if (std::abs(height - wanted) <= slack) {
        suckler.verticalSpeed = 0;
        return true;
    }
    // Up is negative: at 1000 over her with 1800 wanted, the speed becomes -30.
    suckler.verticalSpeed = height < wanted ? static_cast<s16>(-speed) : speed;
    return false;
}

void _beginDive(Work& suckler) {
    suckler.step = FLIGHT_DIVES;
    suckler.rig.clip = CLIP_DIVE;
    suckler.sound = 0;
    // Left over from an earlier dive, this would end the new one on its first frame.
    suckler.hasStung = false;
    setBodyOn(suckler.sting.body, true);
}

void _endDive(Work& suckler) {
    suckler.step = FLIGHT_CLIMBS;
    suckler.rig.clip = CLIP_FLY;
    // Limits the climb to 15 to 30 frames, in case it can't get to its height.
    suckler.timer = (randomNext() & 15) + 15;
    setBodyOn(suckler.sting.body, false);
    suckler.sound = SOUND_BUZZ;
}

void _hunt(Enemy*, Task* task, Work& suckler) {
    const GfxCoord& root = rootOf(task);
    const s32 height = _heightOverHer(root);
    switch (suckler.step) {
    case FLIGHT_FINDS_HEIGHT:
        // On the perch the probe lay behind its back or under the ceiling; in the air it has to
        // sit over the root, to feel the floor.
        suckler.probe.body.pos = OFF_FLOOR;
        if (_rise(suckler, height, ABOVE_HER + suckler.heightAbove, HOVER_SLACK, RISES)) {
            suckler.step = FLIGHT_HOVERS;
        }
        break;
    case FLIGHT_HOVERS:
        _hover(suckler);
        break;
    case FLIGHT_RUNS:
        // The frame that ends a run can't start a dive. What is left of the run is kept through
        // the dive.
        if (!_flyOn(suckler) && groundDistanceToHer(root) < DIVES) {
            _beginDive(suckler);
        }
        break;
    case FLIGHT_DIVES:
        suckler.gait.speed = DIVE_SPEED;
        suckler.verticalSpeed = DIVE_FALL;
        // The height is the one before this frame's move. A dive from 1800 over her sees 1800,
        // 1620 and 1440, and ends on the third frame unless it stings sooner.
        if (height <= HEAD || suckler.hasStung) {
            _endDive(suckler);
        }
        return; // straight on
    case FLIGHT_CLIMBS:
        // The timer counts only on frames in which the height isn't reached yet.
        if (_rise(suckler, height, ABOVE_HER, CLIMB_SLACK, CLIMBS) || --suckler.timer <= 0) {
            // It goes on with the rest of the run that the dive broke off. _endDive has already
            // set the flying clip for it.
            suckler.step = FLIGHT_RUNS;
        }
        return;
    }
    // Only the first three steps get here. Dive and climb return earlier and keep the last
    // heading, so she can step aside.
    _face(suckler, yawTo(root, playerActorPlace()), TURN_RATE);
}

/// High over the room, until she has come far enough.
void _approach(Enemy*, Task* task, Work& suckler) {
    const GfxCoord& root = rootOf(task);
    const VECTOR3 her = playerActorPlace();
    switch (suckler.step) {
    case FLIGHT_FINDS_HEIGHT:
        // Measured from the room's zero and not from her: between 12800 and 13311 units up.
        if (_rise(suckler, -root.coord.t[1], -ROUTE_HEIGHT + suckler.heightAbove, ROUTE_SLACK, RISES)) {
            suckler.step = FLIGHT_HOVERS;
        }
        break;
    case FLIGHT_HOVERS:
        _hover(suckler);
        break;
    case FLIGHT_RUNS:
        // The result isn't needed: at the end of a run _flyOn goes back to hovering by itself, and
        // out here it doesn't dive.
        _flyOn(suckler);
        break;
    }
    _face(suckler, yawTo(root, her), TURN_RATE);
    if (her.vx > ROUTE_END_X && her.vz <= ROUTE_END_Z) {
        // It starts again by finding its height, this time over her. With her feet at 0 it comes
        // down from 12800 by about 30 a frame, which takes some 360 frames.
        suckler.enter(HUNTS);
        suckler.rig.clip = CLIP_HOVER;
        suckler.isRoused = true;
        suckler.posture = IS_FLYING;
        suckler.buzz();
        suckler.chooseHeight();
        sceneEngageBattle();
    }
}

// --- It falls

void _fall(Enemy*, Task*, Work& suckler) {
    // Keeps drifting the way it faces. _feelRoom ends the fall when the probe finds a floor.
    suckler.gait.speed = FALL_SPEED;
    suckler.gait.turnRate = 0;
    suckler.verticalSpeed = FALL;
}

void _beginFall(Work& suckler) {
    suckler.posture = HAS_FALLEN;
    suckler.sound = 0;
    setBodyOn(suckler.sting.body, false);
    suckler.probe.body.pos = OFF_FLOOR;
    // One that already crawls goes on crawling, and its timer isn't set back by further hits.
    if (suckler.action != CRAWLS) {
        suckler.enter(FALLS);
        suckler.rig.clip = CLIP_FLINCH_AIR;
    }
}

void _beginCrawl(Work& suckler) {
    suckler.enter(CRAWLS);
    suckler.rig.clip = CLIP_CRAWL;
    suckler.timer = 0;
    suckler.sound = 0;
}

/// Until she has left it behind, or it is worn out.
void _crawl(Enemy*, Task* task, Work& suckler) {
    const GfxCoord& root = rootOf(task);
    suckler.rig.clip = CLIP_CRAWL;
    suckler.gait.speed = CRAWL_SPEED;
    // Still pulled down while it crawls, so that it follows the floor and drops over edges.
    suckler.verticalSpeed = FALL;
    _face(suckler, yawTo(root, playerActorPlace()), CRAWL_TURN_RATE);
    const s32 height = _heightOverHer(root);
    // The timer stands last, so it counts only while she is within reach of its height. Since it
    // is already crawling, _live ends it in this same frame.
    suckler.isDying |= height > CRAWL_ABOVE || height < -CRAWL_BELOW || ++suckler.timer >= CRAWL_FRAMES;
}

// --- What hits do to it

void _flinch(Enemy*, Task*, Work& suckler) {
    // One entry for each posture: perched, flying, fallen.
    constexpr s16 FRAMES[] = {20, 10, 1};
    suckler.gait.stand();
    // One that has fallen keeps its downward speed, or a flinch would hold it up in the air.
    if (suckler.posture != HAS_FALLEN) {
        suckler.verticalSpeed = 0;
    }
    if (suckler.rig.frame < FRAMES[suckler.posture]) {
        return;
    }
    switch (suckler.posture) {
    case IS_PERCHED:
        // _wait decides anew on the next frame: one roused before leaves at once; any other
        // becomes alert if she is within 2500, or else leaves because it has lost hit points.
        suckler.enter(WAITS);
        suckler.playPerched(CLIP_TAKE_OFF);
        // _hearsAlarm would take a timer left over from before for an alarm already heard.
        suckler.timer = 0;
        return suckler.buzz();
    case IS_FLYING:
        suckler.enter(HUNTS);
        suckler.rig.clip = CLIP_HOVER;
        suckler.buzz();
        return suckler.waitHovering();
    // Only for one brought down by a stagger or a buildup with more than 60 percent left, and hit
    // again after that.
    case HAS_FALLEN:
        return _beginCrawl(suckler);
    }
}

/// After each loss of hit points.
void _suffer(const Enemy* enemy, const Task* task, Work& suckler) {
    enemySound(enemy, SOUND_HURT, rootOf(task));
    sceneSetEnemyAlert(2);
    suckler.isDying |= enemy->hp <= 0;
    // With 50 at most, it falls at 30 or less. A killing hit passes this test too, so it comes
    // down before it dies.
    if (enemy->hp * 100 <= enemy->hpMax * STAYS_UP) {
        return _beginFall(suckler);
    }
    // A hit in mid-dive skips _endDive, so the sting has to be switched off here.
    setBodyOn(suckler.sting.body, false);
    suckler.enter(FLINCHES);
    suckler.sound = 0;
    if (suckler.posture == IS_PERCHED) {
        suckler.playPerched(CLIP_FLINCH);
    } else {
        suckler.rig.restart(CLIP_FLINCH_AIR);
    }
}

/// What earlier hits have left it with.
void _reactions(Enemy* enemy, const Task* task, Work& suckler) {
    // Taken before the condition, so that both reactions are used up. Inside the || the second
    // would be left for a later frame whenever the first is there.
    const bool isStaggered = takeReaction(enemy, ENEMY_REACTION_STAGGERED);
    if (takeReaction(enemy, ENEMY_REACTION_BUILDUP) || isStaggered) {
        _beginFall(suckler);
    }
    if (takeDamageOverTime(enemy)) {
        _suffer(enemy, task, suckler);
    }
}

void _takeHit(Enemy* enemy, Task* task, Work& suckler, const WorldCollisionContact& contact) {
    GfxCoord& root = rootOf(task);
    const CreatureHit hit = sufferHit(enemy, contact, &root);
    // After sufferHit, because it judges by the hit points that are left.
    _suffer(enemy, task, suckler);
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_BURST:
    case DAMAGE_PLAYER_REACTION_EXPLOSION:
        // Only a killing blast tears it apart. That lets _live end it without waiting for the
        // crawl.
        suckler.death.bursts |= enemy->hp <= 0;
        break;
    case DAMAGE_PLAYER_REACTION_REPEL:
    case DAMAGE_PLAYER_REACTION_FLASH:
        damageStartEnemyBuildup(enemy, hit.key, 0);
        break;
    default:
        startReaction(enemy, hit);
    }
    showHit(suckler.hits, hit, &root);
}

void _contacts(Enemy* enemy, Task* task, Work& suckler) {
    takeHits<_takeHit>(enemy, task, suckler);
    // On its perch it isn't pushed, or others could shove it off the wall.
    if (suckler.posture != IS_PERCHED) {
        pushOffCreatures(rootOf(task), rootOf(task), suckler.hit);
    }
    // Only now, when both the hits and the pushing have read them.
    worldCollisionClearContacts(suckler.hit.contacts);
    // Stays set until the next dive, and is read by _hunt in this same frame.
    suckler.hasStung |= landsOnce(suckler.sting);
}

// --- How it moves

const WorldCollisionContact* _wallOf(const CreatureBody<5>& probe) {
    const auto wall = std::ranges::find_if(probe.contacts, [](const WorldCollisionContact& contact) {
        // Floors and ceilings push mostly up or down; the limit on vy leaves them out.
        return contact.parts.kind == WORLD_COLLISION_KIND_GRID &&
               std::abs(contact.response.direction.vy) < 2048;
    });
    return wall == std::end(probe.contacts) ? nullptr : wall;
}

void _feelRoom(GfxCoord& root, Work& suckler) {
    const WorldCollisionContact* const wall = _wallOf(suckler.probe);
    // Not while it climbs, or a dive close to a wall would end in a rest there instead of a new
    // run.
    if (wall && suckler.action == HUNTS && suckler.step != FLIGHT_CLIMBS && !suckler.leavesWalls) {
        _clingToWall(suckler, wall->response.direction);
    }
    // Between two walls it goes back, but never up again when it falls.
    VECTOR3 back = suckler.gait.previousPosition;
    if (suckler.action == FALLS) {
        back = placeOf(root.coord);
    }
    // settleOnGrid has to come first in the condition: it is needed in every action, while only a
    // fall turns into a crawl.
    if (settleOnGrid(root, suckler.probe, back).floor && suckler.action == FALLS) {
        _beginCrawl(suckler);
    }
}

void _move(GfxCoord& root, Work& suckler) {
    s32 bob = 0;
    if (suckler.rig.playing == CLIP_HOVER) {
        bob = _gBob[suckler.bob];
        // The place in the table outlasts the hover, so the next one goes on bobbing from there.
        suckler.bob = static_cast<s16>((suckler.bob + 1) % static_cast<s32>(std::size(_gBob)));
    }
    walk(root, suckler.gait, suckler.verticalSpeed + bob);
    suckler.hasFallenOut = -_heightOverHer(root) > ABYSS;
}

void _buzz(const Enemy* enemy, const GfxCoord& root, Work& suckler) {
    // Sounds on every third frame of the clip, from frame 1 on.
    if (suckler.sound && suckler.rig.frame % 3 == 1) {
        enemySound(enemy, suckler.sound, root);
    }
    // Changes over only if the sound is still that of flying up. One that has been silenced since
    // stays silent.
    if (suckler.buzzFrames > 0 && --suckler.buzzFrames == 0 && suckler.sound == SOUND_FLIES_UP) {
        suckler.sound = SOUND_BUZZ;
    }
}

// --- The states of its task

constexpr CreatureFunc<Work> _gActions[ACTIONS] = {_wait,  _alert, _leavePerch, _hunt,    _fall,
                                                   _crawl, _rest,  _flinch,     _approach};

/// Several never move in step.
void _perch(const AreaPlacement* place, Work& suckler) {
    // Bit 0 of the mode puts it under the ceiling, bit 1 keeps it from resting on walls; 3 means
    // both. Without a placement it hangs on a wall.
    suckler.isUnderCeiling = place && place->mode & 1;
    suckler.leavesWalls = place && place->mode & 2;
    suckler.probe.body.pos = suckler.isUnderCeiling ? OFF_CEILING : OFF_WALL;
    suckler.listens = (randomNext() & 31) + 1;
    // Drawn once for all parts, so that the body keeps together while several sucklers differ.
    const s32 delay = randomNext() & 63;
    suckler.playPerched(CLIP_PERCH);
    suckler.rig.playing = suckler.rig.clip;
    for (s32 part = 1; part < PARTS; part++) {
        animationSeekSlotWithBlend(&suckler.rig.context, part, suckler.rig.clip, 0, delay);
    }
}

void _flyIn(Work& suckler) {
    // Far above the room it must not cling to anything, and this holds for the hunt that follows
    // as well.
    suckler.leavesWalls = true;
    suckler.posture = IS_FLYING;
    suckler.enter(APPROACHES);
    suckler.rig.clip = CLIP_HOVER;
    suckler.probe.body.pos = OFF_FLOOR;
    suckler.chooseHeight();
    suckler.buzz();
}

void _begin(Enemy* enemy, Task* task, Work& suckler) {
    enemyBegin(enemy, task, _gParams, {.contacts = suckler.hit.contacts});
    GfxCoord& root = rootOf(task);
    suckler.hits.effect = {.coord = &root, .spawnArgLo = 256, .spawnArgHi = 1};
    suckler.gait.begin(root.coord);
    linkBody(task, suckler.hit, _gHit);
    linkBody(task, suckler.probe, _gProbe);
    linkBody(task, suckler.sting, _gSting);
    suckler.rig.start(_gClips, task, CLIP_HOVER);
    // Variant 1 comes flying; any other, or none, starts on its perch, where _perch replaces the
    // hover clip set above.
    if (enemy->place && enemy->place->variant == 1) {
        _flyIn(suckler);
    } else {
        _perch(enemy->place, suckler);
    }
}

void _live(Enemy* enemy, Task* task, Work& suckler) {
    GfxCoord& root = rootOf(task);
    // The order counts. Reactions, walls and hits may each change the action, and the new one runs
    // in this same frame. The move then uses the speeds it has set, and the rig steps with its
    // clip. The check for death comes last and sees all of it.
    _reactions(enemy, task, suckler);
    _feelRoom(root, suckler);
    _contacts(enemy, task, suckler);
    _gActions[suckler.action](enemy, task, suckler);
    _move(root, suckler);
    suckler.rig.step(_gBlendFrames);
    _buzz(enemy, root, suckler);
    const bool isDown = suckler.action == CRAWLS || suckler.death.bursts;
    // A dying one gets to fall first, unless it bursts. One that has fallen out of the room ends
    // at once, whatever its hit points.
    if ((suckler.isDying && isDown) || suckler.hasFallenOut) {
        task->state = TASK_DEATH;
    }
}

void _show(Enemy* enemy, Task* task, Work&) {
    relightAndShadowBelow(enemy, task, SHADOW, SHADOW_SHADE);
}

void _burst(const Task* task) {
    if (!workOf<Work>(task).hasFallenOut) {
        throwPieces(task, _gPieces, EFFECT_BURST_BODY_PART_BANK4, 0);
    }
}
constexpr DeathSpec _gDeath = {.fireArgument = 2, .burst = _burst};

void _death(Enemy* enemy, Task* task) {
    Work& suckler = workOf<Work>(task);
    // Taking the way of a burst spares it the death on the floor, and _burst throws no pieces for
    // it.
    suckler.death.bursts |= suckler.hasFallenOut; // nobody sees it any more
    creatureDeathState<Work>(enemy, task, _gDeath, CLIP_CRAWL, _gBlendFrames);
}

constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<Work, _begin>, creatureLive<Work, _live, _show>, _death};

} // namespace

TaskDesc gActor01500MindSucklerTaskDesc = creatureRow<_gStates>(&_gSucklerMindBody);
