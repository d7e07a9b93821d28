// What swims beneath the bridge. It makes its rounds in the deep, comes up when the heroine wades, bites and
// sinks again. The bridge lifts three of them out of the water; they flap on the deck until she steps on
// them.
#include "gameplay/collision/collision.h"
#include "gameplay/combat/damage.h"
#include "gameplay/light/lights.h"
#include "gameplay/scripts/pad_script.h"
#include "gameplay/views/view.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "shared/clips/clip_table.h"
#include "shared/hits/death.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/joints.h"
#include "shared/moves/contact.h"
#include "shared/moves/route_walker.h"
#include "stages/meridane/rooms/bridge/bridge.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>

namespace {

using namespace bridge;

// It bites with its head and is hit at its tail, while its corpse burns from the middle. PARTS
// must fit the model, the clips and the ClipPlayer alike.
constexpr s32 PARTS = 4, HEAD = 1, MIDDLE = 2, TAIL = 3;
CY_MODEL("meridane_bridge", _gBassBody, PARTS);
CREATURE_CLIPS("meridane_bridge", PARTS, //
               (SWIMS, _gBassPatrolClip, 0), (CHASES, _gBassChaseClip, 0), (DRIFTS, _gBassBobClip, 8),
               (FLAPS, _gBassFallClip, 0), (DIES, _gBassCollapseClip, 0));

// --- Its numbers

constexpr DamageAttack _gAttacks[] = {{.power = 18, .reaction = GAME_ACTOR_REACTION_POISON}, {}};
// The hpMax here counts only for those the bridge lifts. _spawn replaces it with HP_IN_WATER, and
// _obey brings it back.
constexpr EnemyParams _gParams = {
    .attacks = _gAttacks,
    .hpMax = 80,
    .exp = 6,
    .bp = 36,
    .mp = 1,
    .critChance = 100,
    .damageOverTimeChance = 100,
};
constexpr s16 HP_IN_WATER = 1; // there any hit kills it

constexpr BodySpec _gBody = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .frame = TAIL,
    .radius = 256,
    .key = WORLD_COLLISION_KIND_ENEMY << 16 | 41,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
constexpr BodySpec _gBite = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .frame = HEAD, .radius = 256, .attack = _gAttacks};

// The size 1 in fixed point, with 12 bits of fraction: 2048 is half the size.
constexpr s32 FULL_SIZE = 4096;
constexpr s32 SHE_WADES = 701, SHE_IS_DEEP = 801; // the height of her feet, which grows downwards

enum Sound : s32 { SOUND_SQUASHED = 0x40290002, SOUND_FLAPS };

// --- Its rounds, by its number

constexpr RoutePoint _gPoints[] = {
    {-14190, 600},   {-14690, -900},  {-14190, -2900}, {-14690, -5000}, {-12120, 500},
    {-11620, -1100}, {-12120, -2700}, {-11620, -4000}, {-8475, 600},    {-8975, -900},
    {-8475, -2900},  {-8975, -5000},  {-6091, 500},    {-5591, -1100},  {-6091, -2700},
    {-5591, -4000},  {-3943, 600},    {-4243, -900},   {-3942, -2900},  {-4243, -5000},
};
// Indices into _gPoints, each row closed by ROUTE_END. The first row fills all 15 places, so a
// longer round needs a wider array.
constexpr u8 _gRounds[][15] = {
    {8, 0, 1, 6, 0, 0, 0, 0, 3, 2, 5, 9, 11, 4, ROUTE_END},
    {3, 2, 5, 9, 11, 4, ROUTE_END},
    {0, 7, 10, 14, ROUTE_END},
    {4, 8, 9, 6, 7, ROUTE_END},
    {19, 15, 14, 17, 16, 12, 13, 18, ROUTE_END},
    {11, 9, 13, 12, 5, 10, ROUTE_END},
    {7, 6, 9, 10, 11, ROUTE_END},
    {14, 13, 6, ROUTE_END},
    {4, 8, 9, 11, 10, 5, ROUTE_END},
};
/// Where the deck finds the first three.
constexpr RoutePoint _gPlacesOnDeck[] = {{-8900, -1600}, {-9999, -2000}, {-12000, -1500}};
// The height of one that is spawned when the bridge is already up. It lies just above ON_DECK in
// _flap, since y grows downwards.
constexpr s32 DECK_Y = -1000;

// The number is what lies above the low 12 bits: a key of 0x2005 gives 2. It picks the round, the
// place on the deck and whether the bridge lifts it.
s32 _numberOf(const Enemy* enemy) {
    return enemy->placeKey >> 12;
}

// --- What it remembers

enum State : s16 { IS_GONE, SWIMS, CHASES, DIVES, IS_LIFTED, DRIFTS_DEAD, DIES, IS_SQUASHED, LIES_ON_DECK };

// In the water the root's y is surfaceY plus depth, so a depth of 0 is the surface. What can be
// hit and what bites are two bodies, so either can be switched off alone. previousState tells
// _live when a state has just begun.
struct Work {
    ClipPlayer<PARTS> rig;
    ModelLight light;
    CreatureBody<3> body;
    CreatureBody<1> bite;
    RouteWalker walker;
    EffectSpawnArg hitEffect;
    s16 state, previousState;
    s16 surfaceY, depth; // below it
    s16 yaw;             // out of the water
    s16 frames;          // since its death

    template <typename... States> bool isIn(States... states) const { return ((state == states) || ...); }
    // The rate is narrowed to s8, so a multiple of ANIMATION_RATE_ONE must not exceed 127.
    void play(CreatureClip clip, s32 rate = ANIMATION_RATE_ONE) {
        rig.restart(clip);
        rig.setRate(static_cast<s8>(rate));
    }
};

void _setBodiesOn(Work& swimmer, bool canBeHit, bool bites) {
    setBodyOn(swimmer.body.body, canBeHit);
    setBodyOn(swimmer.bite.body, bites);
}

// --- It swims

struct Pace {
    s16 turnLimit, speedTarget, speed, speedStep;
};
void _swimAt(RouteWalker& walker, const Pace& pace) {
    walker.turnLimit = pace.turnLimit;
    walker.speedTarget = pace.speedTarget;
    walker.speed = pace.speed;
    walker.speedStep = pace.speedStep;
}

// Starts the round from its first point. _dive relies on the cursor being 0 here, as it waits for
// it to change. Only the bite is switched off; whether it can be hit is left to the caller.
void _beginRound(Work& swimmer, const Pace& pace) {
    swimmer.walker.goal = ROUTE_ROUND;
    swimmer.walker.roundCursor = 0;
    _swimAt(swimmer.walker, pace);
    setBodyOn(swimmer.bite.body, false);
    swimmer.play(CLIP_SWIMS);
}

/// It sinks to where it makes its rounds, and is seen smaller there.
void _sink(Enemy* enemy, Task* task, Work& swimmer, s32 shrinksTo, s32 shrinksBy) {
    constexpr s16 DEEP = 1800, SINKS = 45;
    // From the surface it takes 40 steps of 45 to reach 1800. From the 1500 it is spawned with it
    // takes 7 and ends at 1815, as the last step is not cut short.
    if (swimmer.depth < DEEP) {
        swimmer.depth += SINKS;
        rootOf(task).coord.t[1] = swimmer.surfaceY + swimmer.depth;
    }
    // It can be aimed at until it has shrunk below the limit. In _swim that takes 41 steps from
    // full size, 4096 down to 2005, about as long as the sinking. One that is smaller already
    // loses the lock at once.
    if (swimmer.walker.scale >= shrinksTo) {
        swimmer.walker.scale = static_cast<s16>(swimmer.walker.scale - shrinksBy);
    } else {
        setLockable(enemy, false);
    }
}

// The walk comes first, so that stepping aside corrects the place it has just reached. That needs
// this frame's contacts, which _update clears only afterwards.
void _move(Task* task, Work& swimmer) {
    routeWalk(rootOf(task), swimmer.walker);
    stepAside(rootOf(task), swimmer.body);
}

void _swim(Enemy* enemy, Task* task, Work& swimmer, bool isNew) {
    constexpr s16 TURNS = 96, SPEED = 32;
    if (isNew) {
        _beginRound(swimmer, {TURNS, SPEED, 0, 1});
        setBodyOn(swimmer.body.body, true);
    }
    // At each point it gets a burst: its speed is set to 96, three times its target.
    if (swimmer.walker.hasArrived) {
        _swimAt(swimmer.walker, {TURNS, SPEED, 96, 2});
    }
    _sink(enemy, task, swimmer, FULL_SIZE / 2 + 1, 51);
    _move(task, swimmer);
    if (playerActorPlace().vy >= SHE_WADES) {
        swimmer.state = CHASES;
    }
}

// It comes up faster than it sinks, 60 a step against 45. The last step may carry it a little past
// the surface: from 1815 it ends at a depth of -45.
void _chase(Enemy* enemy, Task* task, Work& swimmer, bool isNew) {
    constexpr s16 RISES = 60, GROWS = 136;
    if (isNew) {
        sceneEngageBattle();
        swimmer.walker.goal = ROUTE_TO_HER;
        // Its present speed is handed on, so it gathers pace from its round instead of jumping to
        // a new speed.
        _swimAt(swimmer.walker, {256, 160, swimmer.walker.speed, 6});
        _setBodiesOn(swimmer, true, true);
        setLockable(enemy, true);
        swimmer.play(CLIP_CHASES, 5 * ANIMATION_RATE_ONE);
    }
    if (swimmer.depth > 0) {
        swimmer.depth -= RISES;
        rootOf(task).coord.t[1] = swimmer.surfaceY + swimmer.depth;
    }
    if (swimmer.walker.scale < FULL_SIZE) {
        swimmer.walker.scale += GROWS;
    }
    _move(task, swimmer);
    // Shallow water is asked first: if she has left the deep, it goes back to its round even when
    // its bite touches something. A bite that touches sends it down, which also switches the bite
    // off.
    if (playerActorPlace().vy < SHE_IS_DEEP) {
        swimmer.state = SWIMS;
    } else if (touchesAnything(swimmer.bite)) {
        swimmer.state = DIVES;
    }
}

void _dive(Enemy* enemy, Task* task, Work& swimmer, bool isNew) {
    if (isNew) {
        _beginRound(swimmer, {512, 32, 128, 3});
    }
    _sink(enemy, task, swimmer, 1280, 70);
    _move(task, swimmer);
    // It is harmless until it has passed the first point of its round. Only then does it look
    // whether she is still deep enough to be chased again.
    if (swimmer.walker.roundCursor != 0) {
        swimmer.state = playerActorPlace().vy >= SHE_IS_DEEP ? CHASES : SWIMS;
    }
}

// --- Out of the water it flaps.

bool _isTouchedByHer(const Work& swimmer) {
    // The kind is in the upper 16 bits of a contact's key, as in _gBody.key.
    return worldCollisionCountContactsByKind(swimmer.body.contacts, WORLD_COLLISION_KIND_PLAYER << 16) != 0;
}

void _flapAgain(const Enemy* enemy, const Task* task, Work& swimmer) {
    swimmer.rig.restart(CLIP_FLAPS);
    enemySound(enemy, SOUND_FLAPS, rootOf(task));
}

// Used both while it is lifted and when it lies on the deck, so its behaviour hangs on its height
// alone. The y must be set before the call.
void _flap(Enemy* enemy, Task* task, Work& swimmer) {
    constexpr s32 ABOVE_WATER = 500, NEAR_SURFACE = 800, ON_DECK = -989;
    constexpr s16 TURNS_IN_FRAME = 5;
    const s32 y = rootOf(task).coord.t[1], number = _numberOf(enemy);
    // Below the surface it grows as it rises: at a y of 800 its size is 4096 - 1200 = 2896, and
    // from 500 upwards it is full.
    faceScaled(rootOf(task), swimmer.yaw, y < ABOVE_WATER ? FULL_SIZE : FULL_SIZE - 4 * (y - ABOVE_WATER));
    ClipPlayer<PARTS>& rig = swimmer.rig;
    if (y < ABOVE_WATER && rig.clip != CLIP_FLAPS) {
        _flapAgain(enemy, task, swimmer);
    }
    // On the way up it flaps again with a chance of 1 in 16 a frame, before the clip has ended.
    // Its number delays this and quickens the clip, so the three do not flap in step. At DECK_Y
    // this no longer applies.
    if (rig.clip == CLIP_FLAPS && y >= ON_DECK && rig.frame > number + 8 && !(randomNext() & 15)) {
        rig.setRate(static_cast<s8>(ANIMATION_RATE_ONE + 2 * number));
        _flapAgain(enemy, task, swimmer);
    }
    const bool isStill = rig.context.slots[1].status.fields.flags & ANIMATION_SLOT_SETTLED;
    // Once the clip has settled it lies still, until a chance of 1 in 32 a frame starts the next
    // flap at the usual rate.
    if (y < NEAR_SURFACE && isStill && !(randomNext() & 31)) {
        rig.setRate(ANIMATION_RATE_ONE);
        _flapAgain(enemy, task, swimmer);
    }
    // It draws a new direction during the flap, and faceScaled applies it on the next call.
    if (rig.clip == CLIP_FLAPS && rig.frame == TURNS_IN_FRAME) {
        swimmer.yaw = static_cast<s16>(randomNext());
    }
    // The new state begins in the next frame, where _beSquashed settles the reward.
    if (_isTouchedByHer(swimmer)) {
        if (enemy->hp > 0) {
            enemySound(enemy, SOUND_SQUASHED, rootOf(task));
        }
        swimmer.state = IS_SQUASHED;
    }
}

// On the deck it no longer bites but can be aimed at.
void _lieOnDeck(Enemy* enemy, Task* task, Work& swimmer, bool isNew) {
    if (isNew) {
        setBodyOn(swimmer.bite.body, false);
        setLockable(enemy, true);
        swimmer.play(CLIP_SWIMS, 2 * ANIMATION_RATE_ONE);
        swimmer.yaw = static_cast<s16>(randomNext());
    }
    _flap(enemy, task, swimmer);
}

// Its number must be below 3, which both _obey and _spawn make sure of. The height is left to the
// caller.
void _putOnDeck(const Enemy* enemy, Task* task) {
    const RoutePoint& place = _gPlacesOnDeck[_numberOf(enemy)];
    rootOf(task).coord.t[0] = place.x;
    rootOf(task).coord.t[2] = place.z;
}

/// The movie may be longer than what is known of its heights.
void _beLifted(Enemy* enemy, Task* task, Work& swimmer, bool isNew) {
    constexpr s32 ABOVE_PATH = 200, LAST = std::size(gMeridaneBridgeMovieEnemyHeightPath) - 1;
    if (isNew) {
        _putOnDeck(enemy, task);
    }
    // One entry ahead of the movie: frame 0 takes entry 1, and beyond the table the last height
    // stays. Taking away 200 puts it higher. This comes before _lieOnDeck, as the flapping reads
    // the height.
    rootOf(task).coord.t[1] =
        gMeridaneBridgeMovieEnemyHeightPath[std::min(gMovieFrame + 1, LAST)].vy - ABOVE_PATH;
    _lieOnDeck(enemy, task, swimmer, isNew);
}

// --- Its end

/// In the water it comes up and drifts there. It gives way to her.
void _drift(Enemy* enemy, Task* task, Work& swimmer, bool isNew) {
    constexpr s16 RISES = 3, TURNS = 16, YIELDS = 16;
    GfxCoord& root = rootOf(task);
    if (isNew) {
        // Its body stays on although it is dead, or her touch would not be noticed and she could
        // not push it aside.
        _setBodiesOn(swimmer, true, false);
        setLockable(enemy, false);
        swimmer.rig.clip = CLIP_DRIFTS;
        swimmer.rig.setRate(ANIMATION_RATE_ONE);
        faceScaled(root, randomNext(), FULL_SIZE);
    }
    if (swimmer.depth > 0) {
        swimmer.depth -= RISES;
    }
    // rsin gives up to 4096 either way, so the wave is 64 high. At 32 a frame it takes 128 frames,
    // and adding x keeps two bodies at different places from bobbing together.
    const s32 wave = rsin(static_cast<s32>(gDisplayState.animFrame * 32) + root.coord.t[0]) >> 6;
    root.coord.t[1] = swimmer.surfaceY + swimmer.depth + wave;
    root.composeStamp = 0;
    if (_isTouchedByHer(swimmer)) {
        faceScaled(root, headingOf(root.coord) + TURNS, FULL_SIZE);
        slideAwayFrom(root, playerActorPlace(), YIELDS);
    }
}

// Shared by both deaths out of the water. Both count their frames from the 0 set here.
void _leaveFight(Enemy* enemy, Work& swimmer) {
    _setBodiesOn(swimmer, false, false);
    setLockable(enemy, false);
    worldTargetDisableNodeLockOn(&enemy->node);
    if (gSceneCombatState.signals.parts.battlePhase == SCENE_COMBAT_BATTLE_IDLE &&
        gSceneCombatState.battleRefs) {
        sceneEngageBattle(); // or nothing would pay for it
    }
    swimmer.frames = 0;
}

constexpr s16 LAST_FRAME = 100;

void _die(Enemy* enemy, Task* task, Work& swimmer, bool isNew) {
    constexpr CorpseFire FIRE = {.begins = 10, .ends = 34, .size = 1, .part = MIDDLE};
    if (isNew) {
        _leaveFight(enemy, swimmer);
        swimmer.rig.clip = CLIP_DIES;
        swimmer.rig.setRate(ANIMATION_RATE_ONE);
        faceScaled(rootOf(task), randomNext(), FULL_SIZE);
    }
    // Burns for frames 1 to 101 and then leaves the corpse alone, so the counter cannot overflow.
    if (swimmer.frames <= LAST_FRAME) {
        burnCorpse(enemy, task, ++swimmer.frames, FIRE);
    }
}

/// She has stepped on it.
void _beSquashed(Enemy* enemy, Task* task, Work& swimmer, bool isNew) {
    constexpr s32 WOUND = 0x1001; // as by this attack
    constexpr s32 DYING = 1, CHARRED = 2;
    constexpr s16 CHARS = 30, ENDS = 44;
    if (isNew) {
        _leaveFight(enemy, swimmer);
        // The reward is given only if it was still alive. One killed by a hit has had its reward
        // released in _takeHit.
        if (enemy->hp > 0) {
            sceneReleaseBattleRefWithRewards(task, 0);
        }
        EffectSpawnArg look = {.coord = &partOf(task, HEAD), .spawnArgLo = 160, .spawnArgHi = 2};
        effectSpawnHit(damageGetPlayerAttackEffectId(WOUND), &partOf(task, HEAD), nullptr, &look);
        worldCoordSetActorColorMode(enemy, DYING);
        effectSpawn(EFFECT_CORPSE_BURN, &partOf(task, HEAD), 1, nullptr);
        padScriptSpawnVariableMotorRamp(3, 255, 8);
    }
    // It is charred at frame 30, half transparent up to frame 43 and hidden from 44 on. The
    // counter is held at 100, so it neither overflows nor meets 30 again.
    if (++swimmer.frames == CHARS) {
        worldCoordSetActorColorMode(enemy, CHARRED);
    }
    swimmer.frames = std::min(swimmer.frames, LAST_FRAME);
    task->extra.tmd->flags = swimmer.frames < ENDS ? TMD_SEMI_TRANSPARENT : TMD_HIDDEN;
}

void _beGone(Enemy* enemy, Task* task, Work& swimmer, bool) {
    _setBodiesOn(swimmer, false, false);
    setLockable(enemy, false);
    task->extra.tmd->flags = TMD_HIDDEN;
}

// In the order of State, which is its index. A state added to one needs its place in the other.
constexpr void (*_gStates[])(Enemy*, Task*, Work&, bool) = {_beGone, _swim, _chase,      _dive,     _beLifted,
                                                            _drift,  _die,  _beSquashed, _lieOnDeck};

// --- It is hit

void _takeHit(Enemy* enemy, Task* task, Work& swimmer) {
    const WorldCollisionContact* const attack = findAttack(swimmer.body);
    if (!attack) {
        return;
    }
    if (enemy->hp > 0) {
        CreatureHit hit = readHit(*attack, 0);
        effectSpawnHit(damageGetPlayerAttackEffectId(hit.key), &partOf(task, HEAD), nullptr,
                       &swimmer.hitEffect);
        rollCriticalHit(enemy, hit, &partOf(task, HEAD));
        applyHit(enemy, hit);
        if (enemy->hp <= 0) {
            sceneReleaseBattleRefWithRewards(task, 0);
        }
    }
    if (enemy->hp <= 0) {
        swimmer.state = swimmer.isIn(IS_LIFTED, LIES_ON_DECK, DIES) ? DIES : DRIFTS_DEAD;
    }
}

// --- What the room tells it

bool _is(const ActorCommand& command, const ActorCommand& known) {
    return command.context.key == known.context.key && command.command == known.command;
}

/// The code lifts as many as there are still in the battle, by their numbers. The movie shows them.
s32 _obey(Task* task, const ActorCommand& command) {
    // Shows it at once, without waiting for its next update.
    if (_is(command, MOVIE_BEGINS) && workOf<Work>(task).state == IS_LIFTED) {
        task->extra.tmd->flags = 0;
    } else if (_is(command, CODE_IS_RIGHT)) {
        Enemy* const enemy = enemyOf(task);
        const s32 number = _numberOf(enemy);
        // With two left in the battle, numbers 0 and 1 are lifted and number 2 is gone. Which of
        // them were killed is not asked, so one that drifted dead may be lifted with full hp.
        const bool isLifted = number < std::ssize(_gPlacesOnDeck) && gSceneCombatState.battleRefs > number;
        if (isLifted) {
            enemy->hpMax = _gParams.hpMax;
            enemy->hp = static_cast<s16>(_gParams.hpMax);
        }
        workOf<Work>(task).state = isLifted ? IS_LIFTED : IS_GONE;
    }
    return 1;
}

// The second message is the one the keypad's scene broadcasts when the movie is over.
constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<actorMsgSetDrawMode>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- Its task

void _spawn(Enemy* enemy, Task* task) {
    constexpr u16 FIGHT_TOGETHER = 3;
    constexpr u8 BRIDGE_RAISED = 2;
    Work* const swimmer = enemyAllocWork<Work>(enemy, task);
    // Without its memory task->state stays as it is, so _update does not follow.
    if (!swimmer) {
        return;
    }
    // Only while fewer than three are in the battle does a new one join it. The others swim along
    // but do not count.
    enemyBegin(enemy, task, _gParams,
               {.frame = TAIL,
                .contacts = swimmer->body.contacts,
                .lockState = WORLD_TARGET_NOT_LOCKABLE,
                .isOutOfBattle = gSceneCombatState.battleRefs >= FIGHT_TOGETHER});
    // Must follow enemyBegin, which is given the params with the full hp. One spawned on the deck
    // keeps this 1 as well.
    enemy->hp = HP_IN_WATER;
    enemy->hpMax = HP_IN_WATER;
    linkBody(task, swimmer->body, _gBody);
    linkBody(task, swimmer->bite, _gBite);
    task->msgTable = _gMessages;
    swimmer->hitEffect = {.coord = &partOf(task, HEAD), .spawnArgLo = 128, .spawnArgHi = 2};
    swimmer->rig.start(_gClips, task, CLIP_CHASES);
    swimmer->rig.step(_gBlendFrames);

    GfxCoord& root = rootOf(task);
    root.parent = &gGfxViewCoord;
    const s32 number = _numberOf(enemy);
    // Numbers beyond the table share its last round: 12 takes row 8.
    swimmer->walker = {.points = _gPoints,
                       .round = _gRounds[std::min(number, static_cast<s32>(std::size(_gRounds)) - 1)],
                       .scale = FULL_SIZE};
    // Taken before the depth is added below, so the place it is spawned at marks the surface of
    // the water.
    swimmer->surfaceY = static_cast<s16>(root.coord.t[1]);
    swimmer->depth = 1500;
    // No state has this value, so the first one counts as new and sets itself up.
    swimmer->previousState = -1;
    if (gGameSession->location.roomState != BRIDGE_RAISED) {
        swimmer->state = SWIMS;
        root.coord.t[1] += swimmer->depth;
    } else if (number < std::ssize(_gPlacesOnDeck)) {
        swimmer->state = LIES_ON_DECK;
        _putOnDeck(enemy, task);
        root.coord.t[1] = DECK_Y;
    }
    relight(enemy, task);
    task->state++;
}

/// In the movie's view only those that it lifts.
bool _isSeen(const Work& swimmer) {
    const u8 view = viewGetMappedIndex();
    return view == VIEW_MOVIE ? swimmer.state == IS_LIFTED : view != VIEW_KEYPAD;
}

void _live(Enemy* enemy, Task* task, Work& swimmer) {
    // These three are left out because they set the model's flags themselves or leave them to the
    // burning; it would undo their hiding and fading.
    if (!swimmer.isIn(IS_GONE, DIES, IS_SQUASHED)) {
        task->extra.tmd->flags = _isSeen(swimmer) ? 0 : TMD_HIDDEN;
    }
    _takeHit(enemy, task, swimmer);
    // Compared after the hit and before the state's function. A change made by the hit is new in
    // this frame, one made by the function in the next.
    const bool isNew = swimmer.state != swimmer.previousState;
    swimmer.previousState = swimmer.state;
    _gStates[swimmer.state](enemy, task, swimmer, isNew);
    // Asks for the state that has just run, as its function may have chosen another.
    if (swimmer.previousState != IS_GONE) {
        swimmer.rig.step(_gBlendFrames);
    }
    // When the fight is over, the others have left, too.
    if (!gSceneCombatState.battleRefs && !swimmer.isIn(DRIFTS_DEAD, DIES)) {
        swimmer.state = IS_GONE;
    }
}

void _update(Enemy* enemy, Task* task) {
    Work& swimmer = workOf<Work>(task);
    relight(enemy, task);
    // In any other mode it is neither hidden nor moved and stays as it was last seen.
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_HIDDEN) {
        task->extra.tmd->flags = TMD_HIDDEN;
    } else if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING) {
        _live(enemy, task, swimmer);
    }
    // Cleared after _live has read them, and also when it did not run, so that old contacts do not
    // count once it moves again.
    worldCollisionClearContacts(swimmer.body.contacts);
    worldCollisionClearContacts(swimmer.bite.contacts);
}

// Indexed by the task's state: _spawn raises it at its end, and from then on _update runs.
constexpr EnemyTaskFunc _gTaskStates[] = {_spawn, _update};

} // namespace

TaskDesc gMeridaneBridgeSwimmerTaskDesc =
    taskRowWithModel(TASK_PRIORITY_CREATURE, enemyTask<_gTaskStates>, &_gBassBody);
