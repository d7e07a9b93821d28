// The scavenger: it sleeps until something is heard, then hops about and looks for somebody to bite.
#include "actors/actor_01600/actor_01600.h"

#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "gameplay/heroine/game_actor.h"
#include "main/memory/random.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/clip_list.h"
#include "shared/kit/joints.h"
#include "shared/moves/standing_bodies.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>

using namespace actor_01600;

namespace {

// Runs one hopping creature as a task, from spawn to the hand-over to its death. _begin fills the
// work data and either shows the creature or hides it for a later wave; from then on _update asks
// the gate each frame whether to run _live. _live takes reactions and hits first, then lets the
// function of the current state choose speed, climb and next state, and moves the body last.
// scavengerShow then advances the clip and draws the shadow. State functions and clips sit in two
// tables with the same index, which become() keeps in step.
CY_MODEL("actor_101600", _gScavengerBody, PARTS);

// By ScavengerClip
CLIP_LIST(_gActor01600BodyAnimationSets, "actor_101600", PARTS, _gScavengerRestClip, _gScavengerWakeClip,
          _gScavengerRoamIdleClip, _gScavengerRoamHopClip, _gScavengerAdvanceClip, _gScavengerZigzagClip,
          _gScavengerTurnClip, _gScavengerTurnWrappedClip, _gScavengerSettleClip, _gScavengerHitWakeClip,
          _gScavengerThrownForwardClip, _gScavengerBodyAnim12Clip, _gScavengerBodyAnim13Clip,
          _gScavengerStaggerClip, _gScavengerBodyAnim15Clip, _gScavengerBodyAnim16Clip, _gScavengerPosedClip,
          _gScavengerBodyAnim18Clip, _gScavengerBuildupClip, _gScavengerBodyAnim20Clip,
          _gScavengerRiseForwardClip, _gScavengerRiseBackClip, _gScavengerRoamRepeatClip,
          _gScavengerRoamLandClip, _gScavengerLookAroundClip, _gScavengerLungeClip, _gScavengerLungeLandClip,
          _gScavengerGrabApproachClip, _gScavengerGrabHoldClip, _gScavengerGrabReleaseClip);
// Entries 4, 5, 6 and 24 ask for a blend of four frames, the others for none. The rig gets the
// whole table, so a clip put into the middle of the list means moving entries here too.
constexpr u8 _gBlendFrames[] = {0, 0, 0, 0, 4, 4, 4, 0, 0, 0, 0, 0, 0, 0, 0, 0,
                                0, 0, 0, 0, 0, 0, 0, 0, 4, 0, 0, 0, 0, 0, 0};

// --- Its numbers. Angles have 4096 to the turn.

constexpr DamageAttack _gActor01600Attacks[] = {
    {.power = 12, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS}, // holding on to somebody
    {.power = 14, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS}, // in a lunge
};
// The attacks are picked by index: the hold hurts with ATTACK_HOLD and the bite body points at
// ATTACK_LUNGE, so the order of the two rows matters.
constexpr EnemyParams _gActor01600EnemyParams = {
    .attacks = _gActor01600Attacks,
    .hpMax = 85,
    .exp = 10,
    .bp = 62,
    .mp = 2,
    .critChance = 100,
    .buildupSteps = 20,
    .damageOverTimeChance = 100,
};

// The kind goes in the high 16 bits, the same layout in which _notice looks for
// WORLD_COLLISION_KIND_PLAYER << 16.
constexpr s32 KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 16;
constexpr u16 RADIUS = 400;
// Heights grow downwards, so a negative value lies above the root. The same holds for climbSpeed
// and jumpHeight.
constexpr s16 MIDDLE = -400;
// A cone that widens from 100 to 900. The far end at 1000 lasts until the first call of
// enableSight, which moves it out to 4000 whether it turns the sight on or off.
constexpr CapsuleSpec _gSight = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
                                 .ends = {{0, MIDDLE, 0, 0}, {0, MIDDLE, 1000, 0}}, // as it sleeps
                                 .radii = {100, 900},
                                 .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};
// A line of radius 1 for the search of a way. The spec gives no position, so linkBodies lifts it
// to MIDDLE after linking.
constexpr CapsuleSpec _gProbe = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                                 .radii = {1, 1},
                                 .flags = WORLD_COLLISION_BODY_CLIP_TO_GRID_CONTACT};
// This is the starting place only: _lunge moves the ball ahead of the body and switches it on and
// off while it flies.
constexpr BodySpec _gBite = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
                             .pos = {0, -390, 0, 0},
                             .radius = 300,
                             .attack = &_gActor01600Attacks[ATTACK_LUNGE]};

// Indexed by State, so the order must match both the enum and CLIPS below. An entry left out at
// the end would be null and _live would still call it, which is why the posed state has an empty
// function.
constexpr StateFunc* _gStateFuncs[STATES] = {
    sleep,   wake,   lookAbout, turnAbout, hop,     hopOn,      stop,       startle,
    advance, zigzag, turnToHer, settle,    lunge,   leap,       landHard,   getUp,
    seize,   holdOn, letGo,     flyBack,   stagger, lieStunned, lieFloored, [](Enemy*, Task*, Work&) {}};

// Gives the clip that belongs to a state. A turn has two clips and the sign of turn.left picks
// one: with -300 left it is CLIP_TURN_LEFT, with 300 CLIP_TURN_RIGHT. So turn has to be set before
// become() is called.
ScavengerClip _clipOf(const Work& scavenger, State state) {
    constexpr ScavengerClip CLIPS[STATES] = {
        CLIP_REST,     CLIP_WAKE,    CLIP_LOOK_ABOUT,  CLIP_TURN_RIGHT,   CLIP_HOP,        CLIP_HOP_ON,
        CLIP_HOP_ENDS, CLIP_STARTLE, CLIP_ADVANCE,     CLIP_ZIGZAG,       CLIP_TURN_RIGHT, CLIP_SETTLE,
        CLIP_LUNGE,    CLIP_LUNGE,   CLIP_LUNGE_LANDS, CLIP_RISE_FORWARD, CLIP_SEIZE,      CLIP_HOLD,
        CLIP_LET_GO,   CLIP_STAGGER, CLIP_STAGGER,     CLIP_STUNNED,      CLIP_STAGGER,    CLIP_POSED};
    const ScavengerClip clip = CLIPS[state];
    return clip == CLIP_TURN_RIGHT && scavenger.turn.left < 0 ? CLIP_TURN_LEFT : clip;
}

} // namespace

namespace actor_01600 {

// Speed and rate go back to their defaults, so a caller that wants others sets them after this
// call. The timer is left as it was. Calling it with the current state is allowed and is how a hop
// or a bite is repeated.
void Work::become(State next) {
    state = next;
    speed = 0;
    rig.setRate(ANIMATION_RATE_ONE);
    play(_clipOf(*this, next));
}

void scavengerSound(const Enemy* enemy, const Task* task, s32 sound) {
    enemySound(enemy, sound, rootOf(task));
}

// Finds the nearest of the player's actors. It also writes isAfterCompanion, so a later call may
// change whom the scavenger is after. With nobody about, task is null and distance stays
// INT32_MAX, which fails any test for reach.
Quarry quarryOf(const Task* task, Work& scavenger) {
    const GfxCoord& root = rootOf(task);
    Quarry nearest = {.distance = INT32_MAX};
    for (Task* const actor : gPlayerActorTasks) {
        if (!actor) {
            continue;
        }
        const VECTOR3 place = placeOf(inRoom(rootOf(actor)));
        // Strictly less, so at equal distances the earlier slot wins.
        if (const s32 distance = groundDistanceTo(root, place); distance < nearest.distance) {
            // The yaw is relative to where the scavenger faces, and height is negative when the
            // quarry stands higher.
            nearest = {.task = actor,
                       .yaw = turnTo(root, place),
                       .distance = distance,
                       .height = place.vy - root.coord.t[1]};
        }
    }
    // Slot 1 holds the companion. The test for null comes first because an empty slot 1 would
    // otherwise equal an empty result.
    scavenger.isAfterCompanion = nearest.task && nearest.task == gPlayerActorTasks[1];
    return nearest;
}

} // namespace actor_01600

namespace {

// --- What targets follow

/// While it takes hold of somebody the aim stays for a moment, then glides after it.
void _stepTarget(Enemy* enemy, Task* task, CalmTarget& target) {
    // _take sets the timer to 1. For counts 1 to 8 the frame keeps its ground position, and for 9
    // to 13 it closes in on the root.
    constexpr s16 STAYS = 8, ARRIVES = STAYS + 5;
    GfxCoord& root = rootOf(task);
    // At rest the frame copies the root every time, so that a glide starts from where the
    // scavenger was just before it took hold.
    if (target.timer == 0) {
        target.frame.coord = root.coord;
        enemy->coord = &root;
        return;
    }
    enemy->coord = &target.frame;
    if (target.timer > STAYS) {
        // Counts 5, 4, 3, 2, 1 over the glide. With a root that stands still and a gap of 100,
        // each step covers 20, and the last one divides by 1, so it arrives exactly.
        const s32 framesLeft = ARRIVES + 1 - target.timer;
        target.frame.coord.t[0] += (root.coord.t[0] - target.frame.coord.t[0]) / framesLeft;
        target.frame.coord.t[2] += (root.coord.t[2] - target.frame.coord.t[2]) / framesLeft;
    }
    // The height follows at once; only the ground position lags behind.
    target.frame.coord.t[1] = root.coord.t[1];
    target.frame.composeStamp = 0;
    target.timer = target.timer < ARRIVES ? static_cast<s16>(target.timer + 1) : s16{0};
}

// --- Its frame

/// Where it may fall out of the room.
struct Abyss {
    u8 stage, area;
    s16 hidesShadow, isGone; // below these heights; it stands up to two units below the floor's
};
// The first number compares with greater than, the second with greater or equal. INT16_MAX leaves
// the shadow on at the balcony, where -999 is already deep enough to be gone.
constexpr Abyss _gAbysses[] = {{STAGE_SHELTER, area::MineMesa, 8, 1000},
                               {STAGE_SALTREACH_NIGHT, area::SaltreachMotelBalcony, INT16_MAX, -999}};
// Rooms left out of the lift in _staysInRoom, which would otherwise pull the creature up from
// their lower floor.
constexpr struct {
    u8 stage, area;
} _gLowRooms[] = {{STAGE_SALTREACH_NIGHT, area::SaltreachUnderpass},
                  {STAGE_SHELTER, area::MineMesa},
                  {STAGE_SHELTER, area::MineForkedTunnel}}; // whose floor lies lower in places

/// False when it is gone.
bool _staysInRoom(Enemy* enemy, Task* task, Work& scavenger) {
    // A height of 150 is put back to -10, while exactly 100 is left alone.
    constexpr s32 TOO_LOW = 100, ON_FLOOR = -10;
    const GameLocationKey& here = gGameSession->location;
    const auto isHere = [&here](const auto& room) {
        return room.stage == here.stage && room.area == here.area;
    };
    s32& height = rootOf(task).coord.t[1];
    // The mine mesa stands in both tables. If it were missing from the low rooms, the lift below
    // would catch the creature long before it fell to 1000.
    if (const Abyss* const abyss = std::ranges::find_if(_gAbysses, isHere); abyss != std::end(_gAbysses)) {
        // Once set this stays on, even if the height comes back. The end of a lunge or of getting
        // up clears it.
        scavenger.hidesShadow |= height > abyss->hidesShadow;
        if (height >= abyss->isGone) {
            vanish(enemy, task, scavenger);
            return false;
        }
    }
    if (height > TOO_LOW && std::ranges::none_of(_gLowRooms, isHere)) {
        height = ON_FLOOR;
    }
    return true;
}

void _mutter(const Enemy* enemy, const Task* task, Work& scavenger) {
    constexpr s16 PAUSE = 20;
    constexpr u32 SILENT = 0x78690202; // clips
    // The shift binds tighter than the mask, so this tests the bit of the current clip; clips 1,
    // 9, 16, 19, 21, 22 and 27 to 30 are silent. During those the timer doesn't count down either,
    // because the second half isn't evaluated.
    if (SILENT >> scavenger.rig.clip & 1 || --scavenger.mutterTimer > 0) {
        return;
    }
    scavenger.mutterTimer = PAUSE;
    // Of the five results 0, 1 and 2 make a sound, so about three times in five it is heard. The
    // timer restarts in either case.
    if (const s32 sound = randomNext() % 5; sound < 3) {
        scavengerSound(enemy, task, SOUND_MUTTERS + sound);
    }
}

/// In some rooms they only stand about.
bool _isPosed(const Enemy* enemy) {
    constexpr u8 POSED = 0x80; // of a placement's variant
    const GameLocationKey& here = gGameSession->location;
    const bool isInTown = here.stage == STAGE_SALTREACH || here.stage == STAGE_SALTREACH_NIGHT;
    // An enemy may have no placement, so place is tested before its variant is read.
    return (enemy->place && enemy->place->variant & POSED) ||
           (isInTown && here.area == area::SaltreachCellar && here.roomState == 1) ||
           (isInTown && here.area == area::SaltreachUnderpass &&
            (here.roomState == 1 || here.roomState == 3));
}

void _live(Enemy* enemy, Task* task, Work& scavenger) {
    // The state for posing comes after STAGGERS in the table, so this doesn't start it again each
    // frame. A stagger or stun runs its course first, and the pose returns afterwards.
    if (scavenger.state < STAGGERS && _isPosed(enemy)) {
        scavenger.become(POSES);
    }
    _stepTarget(enemy, task, scavenger.target);
    // Reactions come before hits, so a stagger or stun started by a hit in this frame is taken up
    // in the next one that runs.
    sufferReactions(enemy, task, scavenger);
    sufferHits(enemy, task, scavenger);
    // A scavenger killed in flight keeps falling and begins its death when it is down.
    if (scavenger.isDead && !scavenger.isInAir) {
        task->state = TASK_DEATH;
    }
    if (!_staysInRoom(enemy, task, scavenger)) {
        return;
    }
    // A clip that has just been chosen has no frames yet.
    if (scavenger.rig.playing == scavenger.rig.clip) {
        // Until the rig plays the chosen clip, rig.frame still belongs to the old one, and a state
        // would act on a wrong frame.
        _gStateFuncs[scavenger.state](enemy, task, scavenger);
    }
    // Being held up wins over being in the air. On the ground a steady 128 downwards keeps it on
    // the floor.
    const s32 fall = scavenger.isHeldUp ? 0 : scavenger.isInAir ? scavenger.climbSpeed : 128;
    stepGround(rootOf(task), scavenger.speed, scavenger.previousPosition, fall);
    _mutter(enemy, task, scavenger);
}

constexpr s32 SHADOW = 448;
constexpr s16 SHADE = 128;

} // namespace

namespace actor_01600 {

// The rig goes first so that the twist acts on the new pose. In the air or during a hold the
// shadow is cast below instead of at the root.
void scavengerShow(Enemy* enemy, Task* task, Work& scavenger, bool hasShadow) {
    scavenger.rig.step(_gBlendFrames);
    scavenger.twist.step(task, {BODY});
    if (!hasShadow || scavenger.hidesShadow) {
        relight(enemy, task);
    } else if (scavenger.isInAir || scavenger.hold.isOn) {
        relightAndShadowBelow(enemy, task, SHADOW, SHADE);
    } else {
        relightAndShadow(enemy, task, SHADOW, SHADE);
    }
}

void linkBodies(Enemy* enemy, Task* task, Work& scavenger) {
    linkCapsule(task, scavenger.sight, _gSight);
    linkCapsule(task, scavenger.way.probe, _gProbe);
    scavenger.way.probe.body.pos = {0, MIDDLE, 0, 0};
    linkBody(task, scavenger.hit, standingHit(RADIUS, KEY));
    linkBody(task, scavenger.grid, standingGrid(RADIUS, KEY));
    linkBody(task, scavenger.bite, _gBite);
    // The general enemy code gets the contacts of the hit body, so enemy->recs points into the
    // work data.
    enemy->recs = scavenger.hit.contacts;
    setLockable(enemy, true);
}

} // namespace actor_01600

namespace {

// --- The states of its task

/// However it ends, whom it holds is free.
void _release(Task* task) {
    // The hold lives in the work data, so it has to end before creatureRelease gives that up.
    endGrab(workOf<Work>(task));
    creatureRelease<Work>(task);
}

/// Enough presses: it lets go at the end of its bite.
s32 _actor01600HandleReleaseHold(Task* task) {
    // Any value from ENOUGH_BITES up would do. holdOn compares it when the clip ends, so the hold
    // isn't cut short at once.
    constexpr u8 SHE_IS_FREE = 6;
    workOf<Work>(task).bites = SHE_IS_FREE;
    return 0;
}

constexpr TaskMessageEntry _gActor01600Messages[] = {
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<obeyCommand>},
    {ACTOR_MESSAGE_RELEASE_HOLD, onMessage<_actor01600HandleReleaseHold>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _begin(Enemy* enemy, Task* task, Work& scavenger) {
    task->release = _release;
    task->msgTable = _gActor01600Messages;
    GfxCoord& root = rootOf(task);
    enemyBegin(enemy, task, _gActor01600EnemyParams, {.middle = {0, MIDDLE, 0}});
    scavenger.target.frame.parent = &gGfxViewCoord;
    scavenger.hits.effect = {.coord = &partOf(task, BODY), .spawnArgLo = 640, .spawnArgHi = 2};
    scavenger.yaw = static_cast<s16>(headingOf(root.coord) & YAW_MASK);
    // Later steps compare with the previous position, so it must start where the creature stands.
    scavenger.previousPosition = placeOf(root.coord);
    scavenger.rig.start(_gActor01600BodyAnimationSets, task, CLIP_REST);
    // Between 1 and 32 frames, so that scavengers that hear the same noise don't all wake
    // together.
    scavenger.delay = static_cast<s16>((randomNext() & 31) + 1);
    scavenger.mutterTimer = 20;
    scavenger.mode = enemy->place ? enemy->place->mode : 0;
    tmdAllocPrimitiveBuffer(task->extra.tmd);
    if (scavenger.mode == PLACE_HERE) {
        scavenger.isActive = true;
        linkBodies(enemy, task, scavenger);
    } else {
        hideForWave(enemy, task, scavenger);
    }
}

// While it waits for its wave the gate isn't asked at all. When paused it is lit and keeps its
// shadow, but neither clip nor state moves on.
void _update(Enemy* enemy, Task* task) {
    Work& scavenger = workOf<Work>(task);
    if (!scavenger.isActive) {
        waitForWave(enemy, task, scavenger);
        return;
    }
    const CreatureGate gate = creatureGate(enemy, task);
    if (gate == CREATURE_RUNS) {
        _live(enemy, task, scavenger);
        scavengerShow(enemy, task, scavenger, true);
    } else if (gate == CREATURE_PAUSED) {
        relightAndShadow(enemy, task, SHADOW, SHADE);
    }
}

// Spawn, update and death in that order; _live reaches the third by setting TASK_DEATH.
constexpr EnemyTaskFuncTable3 _gActor01600TaskStates = {creatureSpawn<Work, _begin>, _update, die};

constexpr TaskDesc _gScavenger =
    unseenAtFirst(taskRowWithModel(TASK_PRIORITY_CREATURE, scavengerTask, &_gScavengerBody));

} // namespace

void actor_01600::scavengerTask(Task* task) {
    enemyTask<_gActor01600TaskStates>(task);
}

// One name for each disc overlay.
TaskDesc gActor01600ScavengerTaskDesc = _gScavenger;
TaskDesc gActor101600ScavengerTaskDesc = _gScavenger;
TaskDesc gActor301600ScavengerTaskDesc = _gScavenger;
