// The burner's fight: it walks beside the balcony to where she stands, chooses an attack by lot, and goes on.
#include "actors/actor_403100/actor_403100.h"

#include "actors/town_scenes.h"
#include "gameplay/light/lights.h"
#include "gameplay/scripts/script.h"
#include "gameplay/views/view.h"
#include "main/memory/random.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <iterator>

namespace actor_403100 {

namespace {

constexpr s32 SCALE = 5120;
constexpr s16 FIGHT_FRAMES = 5400; // before it gives up
constexpr s32 WEAK_PERCENT = 35;

// --- Where she is

struct Region {
    s16 fromX, toX, fromZ, toZ;
    u8 number;
};
// The bounds are inclusive and neighbours share an edge, so the order decides there: at x -6200
// and z 6450 both region 1 and region 3 fit, and region 1 comes first.
constexpr Region _gActor403100PlayerRegions[] = {
    {-7100, -3500, 9200, 11100, 1}, {-7100, -5200, 6450, 9200, 1},   {-3500, 0, 9200, 11100, 5},
    {-7100, -5200, -1000, 6450, 3}, {-7100, -5200, -5100, -1000, 4}, {-13000, -9000, 900, 3100, 2},
    {-9000, -7100, 900, 3100, 6},
};

/// Hits count by a distance of their own.
void _watchHer(const Task* task, Work& burner) {
    // Stays 0 when she isn't there. The burner then neither walks along z nor finds itself in
    // range, while the other fields keep their last values.
    burner.region = 0;
    if (!gPlayerActorTasks[0]) {
        return;
    }
    const VECTOR3 her = playerActorPlace(), its = placeOf(rootOf(task).coord);
    burner.her = burner.aimTarget = her;
    burner.distance = groundDistanceTo(rootOf(task), her);
    const SVECTOR way = shortVector(her.vx - its.vx, her.vy - its.vy, her.vz - its.vz);
    const VECTOR3 point = jointPlace(partOf(task, HEAD), way);
    // Both heights are set to 0, so that only the distance over the ground counts and not how far
    // its head is above her.
    burner.hitDistance = distanceBetween({her.vx, 0, her.vz}, {point.vx, 0, point.vz});
    burner.region = regionOf(her);
}

// --- It throws its head back

/// One end of the swing, and when it turns back.
void _swingJoint(Kick& kick, s32 target, s32 turnsAt) {
    constexpr s32 BACK = 12;
    // Folds the sign away, so that the jaw, which swings to -544, and the neck, which swings to
    // 480, share the same tests. The jaw turns back at -512 and then needs 43 frames of 12 to pass
    // 0.
    const s32 side = target < 0 ? -1 : 1;
    switch (kick.phase) {
    case KICK_RESTS:
        // The 7 rounds the eighth up, so that a last offset of 1 still goes to 0.
        kick.offset = static_cast<s16>(kick.offset - ((kick.offset + 7) >> 3));
        break;
    case KICK_BEGINS:
        kick.phase = KICK_SWINGS;
        break;
    case KICK_SWINGS:
        kick.offset = static_cast<s16>(eased(kick.offset, target));
        kick.phase = kick.offset * side >= turnsAt ? KICK_RETURNS : KICK_SWINGS;
        break;
    case KICK_RETURNS:
        kick.offset = static_cast<s16>(kick.offset - side * BACK);
        kick.phase = kick.offset * side <= 0 ? KICK_RESTS : KICK_RETURNS;
        break;
    }
}

void _kick(const Enemy* enemy, const Task* task, Work& burner) {
    // Has to come before _swingJoint(), which moves the jaw on from KICK_BEGINS in this same
    // frame. The voice is then cleared, so one kick gives one cry.
    if (burner.jaw.phase == KICK_BEGINS && burner.voice != VOICE_NONE) {
        const Sound cry = burner.voice == VOICE_HIT ? SOUND_HIT : randomNext() & 1 ? SOUND_JAW : SOUND_ATTACK;
        sound(enemy, task, cry, JAW);
        burner.voice = VOICE_NONE;
    }
    _swingJoint(burner.jaw, -544, 512);
    _swingJoint(burner.neck, 480, 448);
}

// --- It walks

/// Goes up and down with its stride. True when its foot comes down.
bool _stride(const Enemy* enemy, Task* task, Work& burner) {
    // 2048 in steps of 32 makes a stride of 64 frames, and the mask brings it back to exactly 0,
    // where the foot lands.
    burner.stride = (burner.stride + 32) & 2047;
    if (burner.stride == 0) {
        land(enemy, task, burner);
    }
    return burner.stride == 0;
}

/// The way along z to where it can reach her. 0 when it is there.
s32 _wayToHer(Task* task, const Work& burner) {
    constexpr s32 NEAR = 640, FAR = 4864, CROSSING = 1252, CROSSING_END = 1348;
    const s32 z = rootOf(task).coord.t[2], way = burner.her.vz - z;
    // Gives 1, -1 or 0 for the direction. With her at z 4400 and the burner at 2400, way is 2000,
    // above NEAR, so it goes forward until no more than 640 is left.
    const auto beyond = [way](s32 most) { return way > most ? 1 : way < -most ? -1 : 0; };
    switch (burner.region) {
    case 3:
    case 4:
        task->extra.tmd->otOffset = 0;
        return beyond(NEAR);
    case 1:
    case 5:
        return beyond(FAR);
    default:
        // For regions 2 and 6 it goes to the crossing, wherever she is along z. The gap of 96 is
        // wider than a step of 32, so it can't step over it and swing to and fro.
        return z < CROSSING ? 1 : z > CROSSING_END ? -1 : 0;
    }
}

void _walk(const Enemy* enemy, Task* task, Work& burner) {
    GfxCoord& root = rootOf(task);
    switch (burner.walk) {
    case WALK_GOES:
        if (const s32 way = burner.region ? _wayToHer(task, burner) : 0) {
            root.coord.t[2] += way * burner.walkSpeed;
            _stride(enemy, task, burner);
        } else if (burner.region) {
            // In reach of her it finishes the stride instead of freezing with its body raised.
            // This leads back to WALK_GOES, so it follows when she moves on, whereas WALK_STOPS
            // leads to WALK_STANDS.
            burner.walk = WALK_ENDS_STRIDE;
        }
        break;
    case WALK_ENDS_STRIDE:
    case WALK_STOPS:
        if (burner.stride == 0) {
            burner.walk = burner.walk == WALK_STOPS ? WALK_STANDS : WALK_GOES;
        } else {
            _stride(enemy, task, burner);
        }
        break;
    case WALK_STANDS:
        return; // it may be in the air
    }
    // stride covers half a circle, so the sine is never negative: the root is at 0 when the foot
    // lands and at most 4096 / 8 = 512 above it in mid-stride.
    root.coord.t[1] = -(rsin(burner.stride) >> 3);
}

/// Keeps it so far from the balcony. In the views from its far end only while it breathes aside.
void _keepLane(Task* task, const Work& burner) {
    constexpr s32 LANE = -1100, ASIDE = -2700, NEARER = -4000;
    s32& x = rootOf(task).coord.t[0];
    const u8 view = viewGetMappedIndex();
    if (view != 7 && view != 8) {
        // Goes an eighth of the rest in each frame: at -2700 it moves by 200 towards -1100.
        x += (LANE - x) >> 3;
    } else if (burner.state == FIGHT_BREATHES_ASIDE) {
        x += ((burner.region == 2 ? NEARER : ASIDE) - x) >> 4;
    }
}

// --- It begins, comes near, and chooses

void _begin(Enemy* enemy, Task* task, Work& burner) {
    constexpr s32 WAITS = 31;
    if (burner.step == 0) {
        enemy->node.state.parts.flags = WORLD_TARGET_HIDE_HP;
        sceneAcquireBattleRef(0);
        // fight() counts this down and engages the battle when it reaches 0, one frame after the
        // other; this state itself waits 31 frames.
        burner.engageDelay = 30;
        burner.framesLeft = FIGHT_FRAMES;
        burner.walkSpeed = 32;
        burner.stride = 0;
        placeAt(task, burner, {-1100, 0, 2432}, 3072);
        restart(burner, CLIP_WALK);
        endBreath(burner);
        nextStep(burner);
    } else if (!isInterrupted(burner) && ++burner.frame >= WAITS) {
        become(burner, FIGHT_APPROACHES);
    }
}

// Region 0 is never in range, so no attack is chosen while her region is unknown. Regions 2 and 6
// need no distance, since _choose() has a single answer for them.
bool _isInRange(const Work& burner) {
    switch (burner.region) {
    case 0:
        return false;
    case 1:
        return burner.distance < 8000;
    case 2:
    case 6:
        return true;
    default:
        return burner.distance < 6100;
    }
}

/// Three times the same in a row is once too often.
FightState _otherThan(u8 attack, bool isWeak) {
    switch (attack) {
    case FIGHT_SQUEEZES:
        return FIGHT_SQUEEZES;
    case FIGHT_BREATHES:
        return isWeak ? FIGHT_SWINGS : FIGHT_JUMPS;
    default:
        return FIGHT_BREATHES;
    }
}

void _choose(Work& burner) {
    constexpr u8 J = FIGHT_JUMPS, B = FIGHT_BREATHES, D = FIGHT_DRAGS, S = FIGHT_SQUEEZES;
    // Sixteen chances, one drawn by the low four bits. The first row has 6 jumps, 7 breaths and 3
    // drags; the second, for when either of them is low, has 1 jump, 7 breaths, 5 squeezes and 3
    // drags.
    constexpr u8 ODDS[2][16] = {{J, J, J, J, J, J, B, B, B, B, B, B, B, D, D, D},
                                {J, B, B, B, B, B, B, B, S, S, S, S, S, D, D, D}};
    if (burner.region == 2 || burner.region == 6) {
        become(burner, FIGHT_BREATHES_ASIDE);
        return;
    }
    const bool isLate = gPlayerStatus.hp < gPlayerStatus.hpMax / 2 || burner.isWeak;
    u8 attack = ODDS[isLate][randomNext() & 15];
    if (attack == FIGHT_JUMPS && burner.isWeak) {
        attack = FIGHT_SWINGS;
    }
    // Must come before the test for drags: a squeeze is possible only in region 1 and turns into a
    // drag elsewhere, and the drag in turn into a jump outside regions 3 and 4. So a squeeze drawn
    // in region 5 ends as a jump.
    if (attack == FIGHT_SQUEEZES && burner.region != 1) {
        attack = FIGHT_DRAGS;
    }
    if (attack == FIGHT_DRAGS && burner.region != 3 && burner.region != 4) {
        attack = FIGHT_JUMPS;
    }
    u8(&last)[3] = burner.lastAttacks;
    last[burner.nextAttack] = attack;
    // All three places are compared, so it doesn't matter which is the oldest. After two breaths a
    // third becomes a jump, or a swing when it is weak, and the replacement is what is remembered.
    if (last[0] == last[1] && last[1] == last[2]) {
        last[burner.nextAttack] = attack = _otherThan(attack, burner.isWeak);
    }
    burner.nextAttack = (burner.nextAttack + 1) % std::size(last);
    become(burner, attack);
}

void _approach(Enemy*, Task*, Work& burner) {
    if (isInterrupted(burner)) {
        return;
    }
    if (burner.step == 0) {
        blendTo(burner, CLIP_WALK, 4);
        burner.walkSpeed = 32;
        burner.walk = WALK_GOES;
        burner.aim = AIM_TRACKS;
        nextStep(burner);
    } else if (burner.step == 1) {
        // Adds 0 or 1: it stays in this step, walking, until she is in range, and chooses in the
        // next frame.
        burner.step += _isInRange(burner);
    } else {
        _choose(burner);
    }
}

// --- It is hit

void _stagger(Enemy*, Task*, Work& burner) {
    if (burner.step == 0) {
        burner.aim = AIM_AS_CLIP;
        burner.walk = WALK_STOPS;
        blendTo(burner, CLIP_STAGGER, 8);
        nextStep(burner);
    } else if (burner.hasEnded) {
        become(burner, FIGHT_APPROACHES);
    }
}

// Three stages: the stagger at half speed, the blend back to the walking clip, and 62 frames of
// rest. Being hit meanwhile throws its head back but doesn't start the stun again.
void _beStunned(Enemy*, Task*, Work& burner) {
    constexpr s32 RESTS = 62;
    if (burner.isHit) {
        kick(burner, VOICE_HIT);
    }
    if (burner.step == 0) {
        burner.aim = AIM_AS_CLIP;
        burner.walk = WALK_STOPS;
        blendTo(burner, CLIP_STAGGER, 10, ANIMATION_RATE_ONE / 2);
        nextStep(burner);
    } else if (burner.step == 1 && burner.hasEnded) {
        blendTo(burner, CLIP_WALK, 4);
        nextStep(burner);
    } else if (burner.step == 2 && ++burner.frame >= RESTS) {
        become(burner, FIGHT_APPROACHES);
    }
}

// By FightState
constexpr Step* _gActor403100FightStates[FIGHT_STATES] = {
    _begin, _approach, swing, breathe, jump, squeeze, breatheAside, drag, _stagger, weaken, _beStunned};

// --- The frame around it

void _pose(Task* task, Work& burner) {
    // The clip has to be applied first, because the turns of head, arm and jaw are added to it.
    // She is put in the fist last, when the arm has its final pose.
    animate(burner);
    shakePicture(burner);
    aimHead(task, burner);
    poseRoot(task, burner, SCALE);
    turnUpperArm(task, burner);
    addTurn(partOf(task, FOREARM), burner.forearmTurn);
    addTurn(partOf(task, JAW), {burner.jaw.offset, 0, 0, 0});
    addTurn(partOf(task, HEAD), {burner.neck.offset, 0, 0, 0});
    if (burner.isInFist) {
        keepHerInFist(task, burner);
    }
}

/// The balcony's scene goes on from here, unless she lies dead: then it lives on.
void _die(Enemy* enemy, Task* task, Work& burner) {
    // With hp above 0 again, _act() doesn't come back here in the next frame.
    if (gPlayerStatus.hp <= 0) {
        enemy->hp = LIVES_ON_WITH;
        return;
    }
    leaveFight(enemy, burner);
    evsStartScript(gActor335800BurnerDefeatSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
    become(burner, SCENE_AFTER_FIGHT);
    task->state = LIFE_PLAYS;
}

void _act(Enemy* enemy, Task* task, Work& burner) {
    _watchHer(task, burner);
    // Counts down to -1 and stays there, so a negative value means that the time is up.
    burner.framesLeft -= burner.framesLeft >= 0;
    // Left unchanged while a blow is running or she is dead. Otherwise, with an hpMax of 5000,
    // 1749 is weak and 1750 isn't.
    if (gPlayerStatus.hp > 0 && !burner.blow.isOn()) {
        burner.isWeak = enemy->hp < enemy->hpMax * WEAK_PERCENT / 100;
    }
    burner.blow.run();
    _gActor403100FightStates[burner.state](enemy, task, burner);
    // The state may have ended the fight, as weaken() does when time has run out. Walking or
    // posing it here would then disturb what comes next.
    if (task->state != LIFE_FIGHTS) {
        return;
    }
    // Breaks off whatever it is doing, but waits while it holds her, so that she is let go first.
    if (burner.isWeak && !burner.hasShownWeakness && !burner.hold.isOn && gPlayerStatus.hp > 0) {
        become(burner, FIGHT_WEAKENS);
    }
    _kick(enemy, task, burner);
    _walk(enemy, task, burner);
    _keepLane(task, burner);
    _pose(task, burner);
    // Comes after _pose(), so that hits are judged against the parts as they stand in this frame.
    takeHits(enemy, task, burner);
    // At 0 hp it still finishes a running blow or scene before it dies.
    if (enemy->hp <= 0 && !burner.isOpen && !burner.blow.isOn()) {
        _die(enemy, task, burner);
    }
}

} // namespace

u8 regionOf(const VECTOR3& place) {
    for (const Region& region : _gActor403100PlayerRegions) {
        if (place.vx >= region.fromX && place.vx <= region.toX && place.vz >= region.fromZ &&
            place.vz <= region.toZ) {
            return region.number;
        }
    }
    return 0;
}

void kick(Work& burner, Voice voice) {
    // Ignored while either joint is still swinging, so that quick hits don't restart the movement
    // or its cry.
    if (!burner.jaw.phase && !burner.neck.phase) {
        burner.jaw.phase = burner.neck.phase = KICK_BEGINS;
        burner.voice = voice;
    }
}

void fight(Enemy* enemy, Task* task) {
    Work& burner = workOf<Work>(task);
    // Stands before the gate, so the delay runs on even while the model is hidden. It engages
    // once, on the step from 1 to 0, and not at all if the burner has no hp by then.
    if (burner.engageDelay && --burner.engageDelay == 0 && enemy->hp > 0) {
        sceneEngageBattle();
    }
    const CreatureGate gate = modelGate(task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    // When the gate is neither hidden nor running, the fight stands still, but flames and parts
    // are still brought up to date.
    if (gate == CREATURE_RUNS) {
        _act(enemy, task, burner);
    }
    updateFlames(burner);
    composeParts(enemy, task);
}

} // namespace actor_403100
