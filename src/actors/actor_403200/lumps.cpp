// Slime that the dumping hole's glutton throws. A lump that falls on the heroine holds her; rain comes down
// all about her, after its shadow.
#include "actors/actor_403200/hole_glutton.h"

#include "gameplay/effects/effect.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "rooms/shelter_b3_dumping_hole/dumping_hole.h"
#include "shared/creatures/glutton/glutton_missiles.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>

using namespace glutton;

namespace {

/// It keeps the way it faces. 4096 is its own size.
void _scale(GfxCoord& root, s32 width, s32 height) {
    // The rotation is made afresh from the heading before it is scaled; otherwise the sizes of
    // successive frames would multiply.
    const VECTOR size = {width, height, width, 0};
    gfxRotMatrixY(&root.coord, headingOf(root.coord), 1);
    ScaleMatrix(&root.coord, &size);
    root.composeStamp = 0;
}

// --- A lump that holds her

CY_MODEL("actor_403200", _gGluttonGlob, 1);
CY_CLIP_FLAT("actor_403200_animation_2B644", _gActor403200Animation2B644, KESRA_PARTS);
enum HeldClip : s32 { HELD_STRUGGLES = 1, HELD_GETS_OUT };
// Indexed by HeldClip. The slot for HELD_GETS_OUT stays empty until _letHerOut fills it, since
// that clip depends on her weapon.
AnimationSet* _gGluttonGlobPlayerAnimSets[KESRA_BANK_SETS] = {nullptr, &_gActor403200Animation2B644};

enum SlimeState : s32 { SLIME_BEGINS, SLIME_FALLS, SLIME_SPREADS, SLIME_LETS_GO };
struct Slime {
    ModelLight light;
    VECTOR3 way; // to her
    s16 fall;    // a frame
    s16 frame;
    PlayerHold hold;
};
// SMALL is half its own size.
constexpr s32 FALL_FRAMES = 15, SMALL = 2048;

/// Whoever is in it is free.
void _releaseSlime(Task* task) {
    // The hold lies in the work that the next call gives back, so it must end first.
    workOf<Slime>(task).hold.end();
    creatureRelease<Slime>(task);
}

void _beginSlime(Enemy* enemy, Task* task) {
    Slime* const slime = enemyAllocWork<Slime>(enemy, task);
    if (!slime) {
        return;
    }
    // Set only once there is work, because _releaseSlime reads it.
    task->release = _releaseSlime;
    const Task* const glutton = task->parent;
    task->extra.tmd->texturePageOffset = glutton->extra.tmd->texturePageOffset;
    task->extra.tmd->clutRowOffset = glutton->extra.tmd->clutRowOffset;
    GfxCoord& root = rootOf(task);
    // It starts at the hip of the left leg, which must exist. Her place is read this once, so she
    // can step out of its way.
    const VECTOR3 from = jointPlace(partOf(throwerOf(task).legs[LEFT]->task, HIP)), her = playerActorPlace();
    root.parent = &gGfxViewCoord;
    placeAt(root.coord, from);
    // From a hip at -3000 it falls 200 a frame. After 15 steps it is at 0, which is not yet below
    // the ground, so it lands on the 16th, a fifteenth past the spot where she stood.
    slime->fall = static_cast<s16>(std::abs(from.vy / FALL_FRAMES));
    slime->way = {her.vx - from.vx, 0, her.vz - from.vz};
    _scale(root, SMALL, SMALL);
    sound(enemyOf(glutton), SOUND_SLIME, root);
    task->state = SLIME_FALLS;
}

void _fallSlime(const Task* task, Slime& slime, s32& state) {
    constexpr s32 GROUND = -50;
    GfxCoord& root = rootOf(task);
    // From less than 15 above the ground the fall would round to 0 and the lump would never land,
    // hence at least 1.
    moveBy(root.coord, slime.way.vx / FALL_FRAMES, std::max<s16>(slime.fall, 1), slime.way.vz / FALL_FRAMES);
    if (root.coord.t[1] > 0) {
        root.coord.t[1] = GROUND;
        sound(enemyOf(task->parent), SOUND_SPLASHES, root, 2);
        state = SLIME_SPREADS;
    }
}

void _catchHer(const Task* task, Slime& slime) {
    constexpr s32 REACH = 1000, PRESSES = 40;
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // The order matters: seize() takes hold of her, so it comes last, when she is known to be
    // there, within reach and not in a scripted mode.
    if (!player || groundDistanceToHer(rootOf(task)) >= REACH ||
        gameActorOf(player)->mode == GAME_ACTOR_MODE_SCRIPTED || !slime.hold.seize(PRESSES)) {
        return;
    }
    throwerOf(task).isInSlime = true;
    slime.hold.play(_gGluttonGlobPlayerAnimSets, HELD_STRUGGLES);
}

void _spreadSlime(Task* task, Slime& slime) {
    constexpr s16 SPREADS = 9, CATCHES = 7, DRIES = 10, LONGEST = 200;
    GfxCoord& root = rootOf(task);
    Work& glutton = throwerOf(task);
    const s16 frame = ++slime.frame;
    // The one frame in which it can catch her. It must be asked before the range below, which
    // includes it.
    if (frame == CATCHES) {
        _scale(root, 6048, SMALL);
        _catchHer(task, slime);
    } else if (frame <= SPREADS) {
        // Frame 1 gives a width of 2448 and the full height of 2048, frame 6 a width of 4448 and a
        // height of 341. After frame 9 the size stays.
        _scale(root, SMALL + 400 * frame, SMALL / frame);
    }
    // A lump that has her lasts until isInSlime is cleared elsewhere or 200 frames have passed; an
    // empty one goes after 10.
    if (slime.hold.isOn ? !glutton.isInSlime || frame > LONGEST : frame > DRIES) {
        glutton.isInSlime &= !slime.hold.isOn; // another lump may have her
        // _letHerOut counts from 0 and starts her clip at that value.
        slime.frame = 0;
        task->state = SLIME_LETS_GO;
    }
}

void _letHerOut(Enemy* enemy, Task* task, Slime& slime) {
    constexpr s16 FRAMES = 9;
    if (slime.hold.isOn && slime.frame == 0) {
        _gGluttonGlobPlayerAnimSets[HELD_GETS_OUT] = playerWeaponClips()[PLAYER_ANIMATION_AIM_IDLE];
        slime.hold.play(_gGluttonGlobPlayerAnimSets, HELD_GETS_OUT, FRAMES);
    }
    // An empty lump goes at once. One that has her waits until its tenth call, and the release
    // then ends the hold.
    if (!slime.hold.isOn || slime.frame++ == FRAMES) {
        enemyDestroy(enemy, task);
    }
}

void _slimeTask(Task* task) {
    Enemy* const enemy = enemyOf(task);
    // Asked before anything else, so that a lump goes in whatever state it is, even before it has
    // work.
    if (throwerOf(task).isOver) {
        enemyDestroy(enemy, task);
        return;
    }
    if (task->state == SLIME_BEGINS) {
        _beginSlime(enemy, task);
        return;
    }
    if (modelGate(task, task->state == SLIME_LETS_GO ? TMD_HIDDEN : u16{0}) != CREATURE_RUNS) {
        return;
    }
    Slime& slime = workOf<Slime>(task);
    relightMissile(enemy, task);
    // This must follow relightMissile in each frame, which sets the colours that are cut down
    // here.
    slime.light.colors.t[1] /= 2; // it is yellow
    slime.light.colors.t[2] /= 4;
    if (task->state == SLIME_FALLS) {
        _fallSlime(task, slime, task->state);
        rootOf(task).composeStamp = 0;
    } else if (task->state == SLIME_SPREADS) {
        _spreadSlime(task, slime);
    } else {
        _letHerOut(enemy, task, slime);
    }
}

// --- Rain: eight lumps, out of sight and down again

struct PlanarPoint {
    s16 x, z;
};
// By the lump's number: where it leaves, as world x and z from the glutton's root. The points
// below are laid out the other way round.
constexpr PlanarPoint _gGluttonRainLaunchOffsets[] = {{-1000, -1800}, {800, -800},  {-1300, 200},
                                                      {1200, 1000},   {900, -1700}, {-800, -880},
                                                      {1280, 0},      {-1100, 900}};
/// Across the room and along it, from the middle of where they fall.
constexpr PlanarPoint _gGluttonRainPoints[] = {{-2000, -1800}, {-1200, -1900}, {-80, -1880},  {990, -1790},
                                               {1900, -1650},  {-1880, -100},  {-1000, 150},  {80, 80},
                                               {1090, -90},    {2100, 50},     {-1900, 1100}, {-900, -1150},
                                               {0, -1800},     {1290, 1900},   {1700, 1500},  {0, 0}};
// One row for each group, one column for each number. The column of number 4 has no effect, since
// that lump falls where she is.
constexpr u8 _gGluttonRainPointIndex[][8] = {
    {7, 10, 8, 0, 4, 3, 12, 9}, {2, 5, 12, 0, 6, 14, 13, 10}, {14, 13, 9, 0, 12, 7, 10, 11}};

enum RainState : s32 { RAIN_BEGINS, RAIN_RISES, RAIN_FALLS, RAIN_SPLASHES };
struct Rain {
    CreatureBody<1> strike;
    KeptEffect blob;
    VECTOR3 landing;
    s16 faster, frame;
};
constexpr s32 SKY = -20000;
constexpr u16 RAIN_RADIUS = 256;

// Number 0 picks the group for the whole shower and leaves it in the glutton's work, so it must
// begin before the others. Group 1 comes up half the time, groups 0 and 2 a quarter each.
VECTOR3 _landingOf(const Task* task, s32 number) {
    constexpr s32 AT_HER = 4, MIDDLE_Z = -6300;
    constexpr u8 GROUPS[] = {1, 1, 2, 0};
    Work& glutton = throwerOf(task);
    if (number == 0) {
        glutton.rainGroup = GROUPS[randomNext() & 3];
    }
    const GfxCoord& root = rootOf(task->parent);
    const VECTOR3 her = playerActorPlace();
    const s32 distance = distanceTo(root, her);
    // The middle of the shower lies 7000, 10000 or 13000 ahead of the glutton. If she is 9000
    // away, number 3, which has point 0 in each group, comes down at 10000 - 1800 = 8200 ahead,
    // with z from -8300 to -8173.
    const s32 ahead = distance < 8000 ? 7000 : distance < 11000 ? 10000 : 13000;
    const PlanarPoint& point = _gGluttonRainPoints[_gGluttonRainPointIndex[glutton.rainGroup][number]];
    const s32 aside = randomNext() & 127;
    return number == AT_HER ? VECTOR3{her.vx, 0, her.vz}
                            : VECTOR3{root.coord.t[0] + ahead + point.z, 0, point.x + aside + MIDDLE_Z};
}

void _beginRain(Enemy* enemy, Task* task) {
    Rain* const rain = enemyAllocWork<Rain>(enemy, task);
    if (!rain) {
        return;
    }
    const s32 number = task->spawnArg1.value;
    GfxCoord& root = rootOf(task);
    root.parent = &gGfxViewCoord;
    rain->landing = _landingOf(task, number);
    // One bit only, so 0 or 8: it climbs by 500 or 508 a frame.
    rain->faster = static_cast<s16>(randomNext() & 8);
    const s32* const from = rootOf(task->parent).coord.t;
    const PlanarPoint& aside = _gGluttonRainLaunchOffsets[number];
    placeAt(root, from[0] + aside.x, 0, from[2] + aside.z);
    linkBody(task, rain->strike,
             {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
              .radius = RAIN_RADIUS,
              .attack = &gGluttonAttacks[ATTACK_RAIN]});
    sound(enemyOf(task->parent), SOUND_FLIES, root);
    // Without the effect the lump still flies and strikes, only unseen.
    if (EffectWork* const blob = effectSpawn(EFFECT_GLUTTON_RAIN_BLOB, &root, 0, nullptr)) {
        rain->blob = effectKeep(blob);
        taskReparent(task, blob->task);
    }
    task->state = RAIN_RISES;
}

void _rise(Task* task, Rain& rain) {
    constexpr s32 SPEED = 500;
    GfxCoord& root = rootOf(task);
    root.coord.t[1] -= rain.faster + SPEED;
    root.composeStamp = 0;
    // Up is negative. At 500 a frame it passes the sky on the 41st step, at 508 on the 40th.
    if (root.coord.t[1] < SKY) {
        // Out of sight it is moved over its landing point, gets a new extra speed from 0 to 31,
        // and its body is switched on for the way down.
        placeAt(root, rain.landing.vx, SKY, rain.landing.vz);
        rain.faster = static_cast<s16>(randomNext() & 31);
        setBodyOn(rain.strike.body, true);
        task->state = RAIN_FALLS;
    }
}

void _fall(Task* task, Rain& rain) {
    constexpr s32 SPEED = 600, SHADOW = 128, GROWTH = 8;
    constexpr s16 HANGS = 20; // while its shadow grows
    GfxCoord& root = rootOf(task);
    drawMissileShadow(root, SHADOW + GROWTH * ++rain.frame);
    // It hangs for 19 frames and moves from the 20th on. At 600 a frame it needs 34 steps from the
    // sky, so it lands at frame 53, when its shadow has grown to 552.
    root.coord.t[1] += rain.frame >= HANGS ? rain.faster + SPEED : 0;
    if (root.coord.t[1] > 0) {
        root.coord.t[1] = 0;
        rain.frame = 0;
        // The effect may have ended before the lump lands, so it is looked up again.
        if (const EffectWork* const blob = effectIfAlive(rain.blob)) {
            blob->task->spawnArg1 = EFFECT_GLUTTON_RAIN_BLOB_BURST;
        }
        sound(enemyOf(task->parent), SOUND_SPLASHES, root);
        task->state = RAIN_SPLASHES;
    }
    root.composeStamp = 0;
}

void _splash(Enemy* enemy, Task* task, Rain& rain) {
    constexpr s16 SPREADS = 9, FRAMES = 11;
    constexpr u16 GROWTH = 64, WIDEST = 896;
    const bool spreads = ++rain.frame <= SPREADS;
    // The body stays on and widens with the splash: 320 in the first frame, 832 in the ninth, then
    // 896 until the task ends in the twelfth.
    rain.strike.body.radius = spreads ? static_cast<u16>(RAIN_RADIUS + GROWTH * rain.frame) : WIDEST;
    if (rain.frame > FRAMES) {
        enemyDestroy(enemy, task);
    }
}

void _rainTask(Task* task) {
    Enemy* const enemy = enemyOf(task);
    // Rain has no model and so no modelGate; it must ask for itself whether actors run. While they
    // don't, it hangs where it is.
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING) {
        return;
    }
    if (throwerOf(task).isOver) {
        enemyDestroy(enemy, task);
        return;
    }
    if (task->state == RAIN_BEGINS) {
        _beginRain(enemy, task);
        return;
    }
    Rain& rain = workOf<Rain>(task);
    // Old contacts are dropped before it moves. There is work to read only after RAIN_BEGINS.
    worldCollisionClearContacts(rain.strike.contacts);
    if (task->state == RAIN_RISES) {
        _rise(task, rain);
    } else if (task->state == RAIN_FALLS) {
        _fall(task, rain);
    } else {
        _splash(enemy, task, rain);
    }
}

// In the order of LumpRow, which picks the row. Rain gets only a coordinate, because the blob
// effect is its picture.
TaskDesc _gGluttonProjectileTaskDescs[actor_403200::LUMPS] = {
    taskRowWithModel(TASK_PRIORITY_CREATURE, _slimeTask, &_gGluttonGlob),
    taskRowWithCoord(TASK_PRIORITY_CREATURE, _rainTask)};

} // namespace

// The number reaches the task as spawnArg1; slime doesn't read it. A spawn that fails goes
// unreported.
void actor_403200::throwLump(Enemy* enemy, LumpRow row, s32 number) {
    enemySpawnFromTable(_gGluttonProjectileTaskDescs, row, number, enemy);
}
