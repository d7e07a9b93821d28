// The dumping hole's glutton: what it does next, where the heroine may be meanwhile, and its end.
#include "actors/actor_403200/hole_glutton.h"

#include "actors/bosses.h"
#include "actors/strangers.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scripts/pad_script.h"
#include "gameplay/scripts/script.h"
#include "main/memory/random.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/scenes/timed_caption.h"
#include "shared/creatures/glutton/glutton_states.h"
#include "shared/moves/contact.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

#include <algorithm>

using namespace glutton;
using namespace actor_403200;

namespace {

// The hp limits further down are to be read against these 3000: it leaves the pit below 1500 and
// comes nearest below 800.
constexpr EnemyParams _gActor403200GluttonHostParams = {
    .attacks = gGluttonAttacks, .hpMax = 3000, .exp = 500, .bp = 200, .mp = 100, .critChance = 100};

/// Work::phase: it has come out of its pit, once and twice.
enum Phase : s16 { IN_ITS_PIT, IS_NEARER, IS_NEAR, IS_BEATEN };

// --- Where she may be

constexpr WallPlace WALL = {.firstNormal = 0, .firstVertex = 0, .firstFace = 0, .surface = 3};

/// What keeps her away from it, by what it does; 0 where that stays as it was.
constexpr s16 _gWallDistances[STATES] = {4000, 0,    0,    3200, 0,    4000, 3200, 3200,
                                         3200, 3700, 3600, 3200, 4000, 2500, 3200, 3200};

/// A V that opens towards her, a floor without holes, and walls to either side.
void _guard(Enemy*, Task* task, Work& glutton) {
    constexpr s32 WIDE = 3000, DEEP = 1000, SOUTH = -8300, NORTH = -3800;
    // Only the goal is looked up; the distance in use is kept in Work and moved by moveWall. In a
    // state with 0 it stays where the last one left it.
    if (const s16 goal = _gWallDistances[glutton.state]) {
        moveWall(glutton, goal);
    }
    const s32 distance = glutton.wallDistance;
    // The tip of the V. At a distance of 3200 it lies 3200 ahead and both arms end 4200 ahead,
    // 3000 to either side.
    const VECTOR3 middle = pointAhead(task, distance);
    setWalls(WALL, {pointAhead(task, distance + DEEP, WIDE), middle},
             {middle, pointAhead(task, distance + DEEP, -WIDE)});
    // The walls alone don't decide: her position is corrected directly as well. She can't get
    // behind the tip along x, y above 0 would be below the floor, and z stays between the two
    // sides. Without a player task there is nothing to correct.
    if (const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        s32* const at = rootOf(player).coord.t;
        at[0] = std::max(at[0], rootOf(task).coord.t[0] + distance);
        at[1] = std::min(at[1], 0);
        at[2] = std::clamp(at[2], SOUTH, NORTH);
    }
}

// --- Its attacks

void _rain(Enemy* enemy, Task* task, Work& glutton) {
    // Frames at which a lump falls. Their place in the list is also passed on, so adding one in
    // the middle renumbers those after it.
    constexpr s16 FRAMES[] = {19, 26, 28, 35, 50, 74, 78, 82};
    if (glutton.isNew) {
        restart(glutton, CLIP_RAINS);
        moveNeck(glutton, true, true, glutton.neckPitchGoal);
        glutton.isOpen = false;
    }
    for (const s16& frame : FRAMES) {
        if (frame == glutton.frame) {
            // Works because the loop runs by reference: the address of the element minus the start
            // is its index, 3 for frame 35. With a copy the difference would mean nothing.
            throwLump(enemy, LUMP_OF_RAIN, static_cast<s32>(&frame - FRAMES));
        }
    }
    watchHer(task, glutton);
    animate(task, glutton);
    if (glutton.hasEnded) {
        become(glutton, CHOOSES);
    }
}

void _breathe(Enemy* enemy, Task* task, Work& glutton) {
    constexpr s16 GROWLS = 10;
    // Tested by equality, so it growls once per breath, shortly after the beginning. Everything
    // else is the shared breath.
    if (glutton.frame == GROWLS) {
        sound(enemy, SOUND_GROWLS, rootOf(task));
    }
    breathe(enemy, task, glutton);
}

void _spit(Enemy* enemy, Task* task, Work& glutton) {
    // Lump and clip changes interlock: 57 throws, 63 starts the clip again and 69 throws, 70
    // restarts it and 76 throws. Both repeats have 6 frames before their lump, so a changed start
    // has to move its throw as well. All of it counts on frame running on across the clip changes.
    constexpr s16 FRAMES[] = {57, 69, 76}, AGAIN = 63, ONCE_MORE = 70;
    if (glutton.isNew) {
        restart(glutton, CLIP_SPITS);
        moveNeck(glutton, true, true, glutton.neckPitchGoal);
        glutton.isOpen = false;
        sound(enemy, SOUND_GROWLS, rootOf(task));
    }
    if (std::ranges::find(FRAMES, glutton.frame) != std::end(FRAMES)) {
        throwLump(enemy, LUMP_OF_SLIME);
    } else if (glutton.frame == AGAIN) {
        play(glutton, CLIP_SPITS_AGAIN);
    } else if (glutton.frame == ONCE_MORE) {
        restart(glutton, CLIP_SPITS_AGAIN);
    }
    animate(task, glutton);
    if (glutton.hasEnded) {
        // Goes straight to slinging without a pause in CHOOSES, unlike the rain.
        become(glutton, SLINGS);
    }
}

void _walk(Enemy* enemy, Task* task, Work& glutton) {
    constexpr s32 SPEED = 25, NEARER = 7370, NEAR = 10370;
    if (glutton.isNew) {
        moveNeck(glutton, true, true);
        glutton.isOpen = false;
        play(glutton, CLIP_WALKS);
    }
    animate(task, glutton);
    walkHeavily(enemy, task, glutton);
    stepForward(rootOf(task), SPEED);
    const s32 x = rootOf(task).coord.t[0];
    // One limit per phase: 7370 takes it from IN_ITS_PIT to IS_NEARER, 10370 from there to
    // IS_NEAR. Each arrival is followed by a breath. In IS_NEAR nothing here would stop it, which
    // is why _chooseNear must not return WALKS.
    if ((glutton.phase == IN_ITS_PIT && x >= NEARER) || (glutton.phase == IS_NEARER && x >= NEAR)) {
        glutton.phase++;
        become(glutton, BREATHES);
    }
}

// --- What it does next. Takes a random number in IS_NEARER

s16 _chooseInPit(const Enemy* enemy, const Task* task, const Work& glutton) {
    // Weakness comes first: at 1499 hp it walks wherever she is. Otherwise it breathes, unless she
    // is more than 10000 ahead along x or it has just breathed; then it rains.
    constexpr s32 FAR = 10000, WEAK = 1500;
    const bool isFar = playerActorPlace().vx - rootOf(task).coord.t[0] > FAR;
    return enemy->hp < WEAK ? WALKS : isFar || glutton.lastAttack == BREATHES ? RAINS : BREATHES;
}

s32 _distanceToHer(const Task* task) {
    const VECTOR3 her = playerActorPlace();
    // Measures to a point beside her, not to her place itself, so the limits in the two functions
    // below only fit this offset.
    return distanceTo(rootOf(task), {her.vx, her.vy - 250, her.vz + 607});
}

s16 _chooseNearer(const Enemy* enemy, const Task* task, const Work& glutton) {
    // Below 800 hp it walks on. Otherwise distance chooses: up to 6300 rain, up to 8400 slinging,
    // beyond that spitting. One that would repeat the last attack becomes rain, so only rain can
    // come twice in a row by this path.
    constexpr s32 WEAK = 800, CLOSE = 6301, FAR = 8401;
    if (enemy->hp < WEAK) {
        return WALKS;
    }
    // One time in 16 it breathes, whatever the distance. The number is drawn only after the test
    // for weakness, so a weak glutton uses none.
    if ((randomNext() & 15) == 0) {
        return BREATHES;
    }
    const s32 distance = _distanceToHer(task);
    const s16 attack = distance < CLOSE ? RAINS : distance < FAR ? SLINGS : SPITS;
    return glutton.lastAttack == attack ? s16{RAINS} : attack;
}

s16 _chooseNear(const Task* task, const Work& glutton) {
    constexpr s32 FAR = 9001;
    // Every other attack is rain. In between it swipes up to 9000 and spits beyond that.
    return glutton.lastAttack != RAINS ? RAINS : _distanceToHer(task) < FAR ? SWIPES : SPITS;
}

/// Nearer, it hardly ever breathes in by itself, but it does when a leg has called.
void _showLegs(Work& glutton) {
    constexpr s32 CAPTION_LEGS = 25, FRAMES = 150;
    // Shown once: knowsLegs is set with the caption and isn't cleared here.
    if (glutton.phase == IS_NEARER && !glutton.knowsLegs) {
        glutton.knowsLegs = true;
        timedCaptionShow(CAPTION_LEGS, 0, FRAMES);
    }
}

void _choose(Enemy* enemy, Task* task, Work& glutton) {
    constexpr s16 WAITS = 40;
    if (glutton.isNew) {
        _showLegs(glutton);
        moveNeck(glutton, true, true);
        play(glutton, CLIP_STANDS);
        glutton.isOpen = false;
        glutton.rate = ANIMATION_RATE_ONE;
    }
    drawLimbIn(glutton);
    animate(task, glutton);
    watchHer(task, glutton);
    // For 40 frames it only stands and watches her. Once isOver is set, frame is held at 0, so it
    // never chooses again and stays here until _judge takes it to FALLS_APART.
    if (glutton.isOver || glutton.frame < WAITS) {
        glutton.frame = glutton.isOver ? s16{0} : glutton.frame;
        return;
    }
    switch (glutton.phase) {
    case IN_ITS_PIT:
        become(glutton, _chooseInPit(enemy, task, glutton));
        break;
    case IS_NEARER:
        become(glutton, _chooseNearer(enemy, task, glutton));
        break;
    case IS_NEAR:
        become(glutton, _chooseNear(task, glutton));
        break;
    }
    // Comes after the choice and replaces it: with anything left to heal, the attack just chosen
    // doesn't happen, though a random number may already be spent on it.
    if (glutton.toHeal > 0) {
        become(glutton, HEALS);
    }
}

// --- Chasers

bool _mayCall(const Work&) {
    return gSceneCombatState.battleRefs == 1; // nobody else fights
}
// A breath can't be broken by a hit, nor can it flinch while a chaser it called is still about.
bool _mayFlinch(const Work& glutton) {
    return glutton.state != BREATHES && countCalled(glutton) == 0;
}

/// Out of the walls beside it: one spot or the next, and one of three leaps.
u16 _chooseSpot(const Work& glutton, s32 slot) {
    // The slot must be 0 or 1, as each phase has two spots.
    constexpr u16 SPOTS[][2] = {{3, 9}, {10, 4}, {5, 11}}; // by phase and slot
    // IS_BEATEN has no row, so it uses the one of IS_NEAR.
    const s32 phase = std::min<s32>(glutton.phase, IS_NEAR);
    // Each spot of the first two phases has a neighbour one higher; IS_NEAR has none, and draws no
    // random number for it.
    const s32 next = phase < IS_NEAR ? randomNext() & 1 : 0;
    const s32 leap = randomNext() % 3;
    // Spot in the high byte, leap from bit 4 up, and bit 0 set. In the pit, slot 1 with the
    // neighbour and leap 2 gives 10 << 8 | 2 << 4 | 1, which is 0x0A21.
    return static_cast<u16>((SPOTS[phase][slot] + next) << 8 | leap << 4 | 1);
}

// --- In scenes

/// It bursts out of the garbage, and draws its limb in.
void _pose(Enemy*, Task* task, Work& glutton) {
    // Static, so the tables still exist after this function returns, when the spawned script may
    // go on reading them.
    static constexpr PadScriptCmd COMMANDS[] = {{{1, 1}, {1, 0}}, {}};
    static constexpr PadScriptVibrationSegment SEGMENTS[] = {{186, 74, 32, 1}, {0, 0, 7, 0}};
    constexpr s16 IS_OUT = 52, STAMPS = 21;
    constexpr s8 FAST = 96;
    if (glutton.isNew) {
        glutton.keepsView = true;
        glutton.limbPose = LIMB_DROOPS;
        if (plays(glutton, CLIP_BURSTS_OUT)) { // the film has shown the beginning
            glutton.rate = FAST;
            // Runs the clip ahead within a single frame until the trunk's cue reaches 52. The end
            // of the clip is tested too, or a clip without that cue would never let go. Afterwards
            // the rate has to go back to normal.
            do {
                animate(task, glutton);
            } while (!glutton.hasEnded && glutton.cues[TRUNK] < IS_OUT);
            glutton.rate = ANIMATION_RATE_ONE;
        }
    }
    drawLimbIn(glutton);
    animate(task, glutton);
    // Only the burst leads on to drawing back. The other clip simply plays, with quake and rumble
    // at cue 21, and the state lasts until a command changes it.
    if (plays(glutton, CLIP_BURSTS_OUT) && glutton.hasEnded) {
        play(glutton, CLIP_DRAWS_BACK);
    } else if (plays(glutton, CLIP_DRAWS_BACK) && reaches(glutton, BELLY, STAMPS)) {
        quake(glutton, QUAKE_LONG);
        padScriptSpawn(COMMANDS, SEGMENTS);
    }
}

void _breakDown(Enemy* enemy, Task* task, Work& glutton) {
    constexpr s16 THUD = 28, PACE = 4;
    if (glutton.isNew) {
        moveNeck(glutton, false, false, glutton.neckPitchGoal);
        glutton.viewChoice = VIEWS_BY_HER_PLACE;
        glutton.limbPose = LIMB_DROOPS;
        glutton.rate = PACE * ANIMATION_RATE_ONE;
        // Runs the fall ahead at four times the pace, so 150 frames take 38 rounds and 600 take
        // 150, unless the clip ends first. hasEnded is cleared beforehand because a value left
        // from an earlier clip would stop the loop at once.
        for (glutton.hasEnded = false; glutton.skips > 0 && !glutton.hasEnded; glutton.skips -= PACE) {
            animate(task, glutton);
        }
        glutton.rate = ANIMATION_RATE_ONE;
        stopSound(enemy, SOUND_BREATH);
    }
    drawLimbIn(glutton);
    animate(task, glutton);
    if (reaches(glutton, BELLY, THUD)) {
        stamp(glutton);
    }
    soundBreakdown(enemy, task, glutton);
}

// What _obey understands. Any other number changes nothing but is still answered with 1.
enum Command : u16 {
    COMMAND_HIDE = 0,
    COMMAND_BURST_OUT = 2,
    COMMAND_DRAW_BACK = 3,
    COMMAND_FIGHT = 5,
    COMMAND_BREAK_DOWN = 10,
    COMMAND_FALL_ON = 11,
    COMMAND_LIE = 12,
    COMMAND_LIE_AT_ONCE = 19, // the scene was skipped
};

void _fallFrom(Work& glutton, s16 frame) {
    becomeAnew(glutton, BREAKS_DOWN);
    restart(glutton, CLIP_BREAKS_DOWN);
    // The frames to skip, used up by _breakDown on its first run. 0 shows the whole fall.
    glutton.skips = frame;
    glutton.keepsView = true;
}

s32 _obey(Task* task, const ActorCommand& request) {
    constexpr s32 CAPTION_WARNING = 24, WARNING_FRAMES = 130;
    Work& glutton = workOf<Work>(task);
    // Commands meant for another stage or area are answered like the rest but not carried out.
    if (request.context.bytes[0] != STAGE_SHELTER || request.context.bytes[1] != area::ShelterB3DumpingHole) {
        return 1;
    }
    switch (request.command) {
    case COMMAND_HIDE:
        becomeAnew(glutton, IS_HIDDEN);
        break;
    case COMMAND_BURST_OUT:
        becomeAnew(glutton, POSES);
        restart(glutton, CLIP_BURSTS_OUT);
        sound(enemyOf(task), SOUND_BURSTS_OUT, rootOf(task));
        break;
    case COMMAND_DRAW_BACK:
        becomeAnew(glutton, POSES);
        play(glutton, CLIP_DRAWS_BACK);
        break;
    case COMMAND_FIGHT:
        // The scene's end: from here it chooses by itself, and the view is no longer kept but
        // follows the fight.
        become(glutton, CHOOSES);
        glutton.keepsView = false;
        glutton.viewChoice = VIEWS_OF_FIGHT;
        timedCaptionShow(CAPTION_WARNING, 0, WARNING_FRAMES);
        break;
    case COMMAND_BREAK_DOWN:
        _fallFrom(glutton, 0);
        break;
    case COMMAND_FALL_ON:
        _fallFrom(glutton, 150);
        break;
    case COMMAND_LIE:
    case COMMAND_LIE_AT_ONCE:
        _fallFrom(glutton, 600);
        // Has to come after _fallFrom, which sets it to true. Lying there already, it has no scene
        // view to keep.
        glutton.keepsView = false;
        break;
    }
    return 1;
}

// --- Its end

/// While a chaser lives, it does, too: else nobody would be left to tell the room.
bool _mayDie(Work& glutton) {
    constexpr s16 WAITS = 38;
    // Each look at a living chaser sets the wait back to 38, so it can die only 38 calls after the
    // last one is gone.
    if (countCalled(glutton) > 0) {
        glutton.mayDieIn = WAITS;
    } else if (glutton.mayDieIn > 0) {
        glutton.mayDieIn--;
    }
    return glutton.mayDieIn == 0;
}

void _judge(Enemy* enemy, Task* task, Work& glutton) {
    constexpr s16 HANDS_OVER = 8;
    // Called on its own and not inside the conditions below, where it might be skipped: each call
    // also counts the wait down.
    const bool mayDie = _mayDie(glutton);
    // It may not die while she is dead or a chaser remains, so it is put back to 1 hp and the next
    // hit tries again.
    if (enemy->hp <= 0 && (gPlayerStatus.hp <= 0 || !mayDie) && !glutton.isOver) {
        enemy->hp = 1;
    } else if (enemy->hp <= 0 && !glutton.isOver) {
        // Set once, and from then on its hp is never put back.
        glutton.isOver = true;
        tellChasers(CHASERS_VANISH);
    }
    // If it still holds her, the count waits until she is out of its grip.
    if (!glutton.isOver || glutton.hold.isOn || glutton.deadFrames > HANDS_OVER) {
        return;
    }
    // The eighth count starts the falling apart. The next call raises it to 9, and after that the
    // test above ends it, so this happens once.
    if (++glutton.deadFrames == HANDS_OVER) {
        become(glutton, FALLS_APART);
        gSceneCombatState.battleRefs = 1;
        stopSound(enemy, SOUND_BREATH);
        stopSound(enemy, SOUND_SLINGS);
        shelterB3DumpingHoleMarkGlutton(pointAhead(task, 4000));
    }
}

/// Leaves all else to the room.
void _handOver(Enemy*, Task* task, Work& glutton) {
    constexpr s16 TELLS = 8;
    constexpr s32 IS_DEAD = 0;
    animate(task, glutton);
    // Equality sends the message once, as frame moves past 8.
    if (glutton.frame == TELLS) {
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_ACTOR_EVENT, IS_DEAD, 0);
    }
}

// --- What it is

void _begin(Enemy*, Task*, Work& glutton) {
    constexpr s16 WALL_DISTANCE = 2500;
    become(glutton, IS_HIDDEN);
    glutton.wallDistance = WALL_DISTANCE;
}

void _end(Enemy* enemy, Task* task, Work& glutton) {
    constexpr u32 STRIPPED = statesOf(IS_HIDDEN, BREATHES, POSES, BREAKS_DOWN);
    // A breath clears the mark, so the junk is laid out anew after it, once, as soon as the view
    // is ready and the state isn't one of the stripped ones.
    if (glutton.state == BREATHES) {
        glutton.isJunkLaidOut = false;
    } else if (!isIn(STRIPPED, glutton.state) && !glutton.isJunkLaidOut && !glutton.isOver &&
               gGameSession->viewReady) {
        glutton.isJunkLaidOut = true;
        layOutJunk(enemy);
    }
    // Needs the room's signal as well as its own hp at 0, so the phase changes only when the
    // battle is really over.
    if (enemy->hp <= 0 && gSceneCombatState.signals.parts.battlePhase == SCENE_COMBAT_BATTLE_FINISHED) {
        glutton.phase = IS_BEATEN;
        glutton.keepsView = false;
        glutton.viewChoice = VIEWS_OF_FIGHT;
    }
    // Last, so that a phase or view choice changed just above already counts in this frame.
    chooseView(enemy, task, glutton);
}

// Indexed by state, so the order must match the states' numbers. A nullptr marks a state this
// glutton has no step for; nothing here may become one.
constexpr Step* _gActor403200GluttonStateHandlers[] = {
    hide,    stand, _rain,      _breathe, nullptr, _pose, _spit,   sling,   drawBack, _walk,
    _choose, swipe, _breakDown, holdHer,  call,    heal,  nullptr, nullptr, _handOver};

constexpr auto _gActor403200GluttonMessages =
    messageTable({{ACTOR_MESSAGE_IS_PRESENT, onMessage<actorMsgIsPresent>},
                  {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>}},
                 ANSWERS);

// What sets this glutton apart from the shared code, which gets its own steps, limits and hooks
// through here. It is a template argument below and therefore has to stay constexpr.
constexpr GluttonKind _gGlutton = {
    .params = &_gActor403200GluttonHostParams,
    .messages = _gActor403200GluttonMessages,
    .states = _gActor403200GluttonStateHandlers,
    .begin = _begin,
    .guard = _guard,
    .judge = _judge,
    .end = _end,
    .unseenIn = {29, 30},
    .liesInGarbage = true,
    .lashDepth = -8,
    .thud = 127,
    .shutsWithThud = true,
    .aimless = statesOf(IS_HIDDEN, STANDS, POSES, BREAKS_DOWN, FALLS_APART),
    .untouchable = statesOf(IS_HIDDEN),
    .coverAim = {0, 500, 900},
    .mouthFlash = {0, 800, 1000, 0},
    .legFlash = {0, 0, 800, 0},
    .pausesAll = true,
    .feelsStuns = true,
    .sharesHp = true,
    .legPools = {50, 60},
    .mayCall = _mayCall,
    .mayFlinch = _mayFlinch,
    .chasers = gActor341700MadChaserTaskDescs,
    .chooseSpot = _chooseSpot,
    .rumbleEach = {20, 16, 12, 12, 12, 12, 12},
    .pull = {0, 5, 10, 10, 10, 10, 10},
    .slinging = {.puffEach = 3,
                 .puff = EFFECT_SHELTER_B3_DUMPING_HOLE_DRIFT_SPRITE,
                 .puffLook = 0x17A0D680, // dust; with the top bit it would be a few green sparks
                 .pieceEach = 5},
};

} // namespace

// The one name here visible from outside; all the rest is reached through it.
TaskDesc gActor403200GluttonHostTaskDesc = gluttonRow<_gGlutton>();
