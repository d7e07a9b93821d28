// How the flying boss and its double are begun and shown, how they fly, aim and swipe.
#include "actors/actor_303600/actor_303600.h"
#include "actors/actor_403600/flying_boss.h"
#include "main/frame/display.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "port/assets/asset_rows.h"
#include "shared/kit/joints.h"
#include "shared/kit/relight_at.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstring>

namespace actor_403600 {

namespace {

// One list for two uses: BIND declares the animation of each clip and SET enters it in the table.
// clip(HANGS, 1FEB0) yields _gActor403600Animation1FEB0, stored under CLIP_HANGS, so a clip added
// here is both declared and found by its number.
#define FLYER_CLIPS(clip)                                                                                    \
    clip(HANGS, 1FEB0) clip(FLIES, 208EC) clip(RETREATS, 2139C) clip(RECHARGES, 22424)                       \
        clip(IS_RECHARGED, 22904) clip(CHARGES, 237A8) clip(HAS_FIRED, 241DC) clip(SUMMONS, 24C54)           \
            clip(APPEARS, 25670) clip(DRAINS, 26650) clip(STAGGERS, 27184) clip(SWIPES, 27A60)               \
                clip(SWIPES_AGAIN, 283F8) clip(IS_STUNNED, 29234) clip(WAKES, 29674) clip(FOLDS, 29CB4)      \
                    clip(UNFOLDS, 2A708) clip(DIVES, 2A8EC) clip(GATHERS, 2B364) clip(HOVERS, 2E6BC)

#define BIND(name, place)                                                                                    \
    CY_CLIP_FLAT("actor_403600_animation_" #place, _gActor403600Animation##place, PARTS);
FLYER_CLIPS(BIND)
#undef BIND

struct Clips {
    AnimationSet* byNumber[CLIPS];

    // All entries start as null, so a clip number that is neither in the list nor set below has no
    // animation. The clip for being shot down is borrowed from another actor.
    constexpr Clips() : byNumber() {
#define SET(name, place) byNumber[CLIP_##name] = &_gActor403600Animation##place;
        FLYER_CLIPS(SET)
#undef SET
        byNumber[CLIP_IS_SHOT_DOWN] = &gActor303600Animation075A0;
    }
};
constexpr Clips _gActor403600BodyAnimationSets;

constexpr s32 BODY = WORLD_COLLISION_KIND_ENEMY << 16 | 0x24;
constexpr u16 MEETS_ALL =
    WORLD_COLLISION_BODY_FLOOR_QUERY | WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_PAIR_ENABLED;
constexpr BodySpec _gHit = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                            .frame = MIDDLE,
                            .radius = 1000,
                            .key = BODY,
                            .flags = MEETS_ALL};

} // namespace

// Takes over an enemy placed by its root and puts flyer.frame above that root. From then on the
// flight code moves and turns only the frame, and the model follows, turning about its middle
// instead of its origin.
void flyerBegin(Enemy* enemy, Task* task, Flyer& flyer, const FlyerSpec& how) {
    constexpr s32 HANGS_BELOW = 1860; // its model, from its middle
    enemyBegin(
        enemy, task, *how.params,
        {.frame = MIDDLE, .middle = how.aimedAt, .contacts = flyer.hit.contacts, .lockState = how.lockState});
    GfxCoord& root = rootOf(task);
    flyer.frame = {.parent = &gGfxViewCoord};
    // Place and yaw are read from the root here, before its coord is replaced by the fixed offset
    // below.
    flyerPlace(flyer, placeOf(root.coord));
    flyerFace(flyer, ratan2(root.coord.m[0][2], root.coord.m[2][2]));
    root.parent = &flyer.frame;
    root.coord = unturnedAt(0, HANGS_BELOW, 0);
    flyer.hits.effect = {.coord = &flyer.frame, .spawnArgLo = 0x600, .spawnArgHi = 2};
    linkBody(task, flyer.hit, _gHit);
    linkBody(task, flyer.strike,
             {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
              .frame = MIDDLE,
              .pos = {0, 0, 1000, 0},
              .radius = 1500,
              .attack = how.strike});
    flyer.rig.start(_gActor403600BodyAnimationSets.byNumber, task, how.clip);
    flyer.clipRate = ANIMATION_RATE_ONE;
}

void flyerMove(Flyer& flyer) {
    MATRIX& place = flyer.frame.coord;
    flyer.before = placeOf(place);
    // The recoil comes off after the slowing: speed 100 and recoil 50 give 50, or 10 when slow. At
    // speed 0 it drives the flyer backwards, and a negative recoil drives it forwards.
    const s32 speed = (flyer.isSlow ? flyer.speed * 60 / 100 : flyer.speed) - flyer.recoil;
    // The third column of the matrix is the direction ahead, with 4096 as one. Only a dive follows
    // its vertical part; otherwise climb alone sets the height.
    moveBy(place, speed * place.m[0][2] >> 12, flyer.isDiving ? speed * place.m[1][2] >> 12 : flyer.climb,
           speed * place.m[2][2] >> 12);
    // A recoil keeps its full speed while the holds last, then loses 1 each frame. A negative one
    // drops to 0 as soon as they run out.
    if (--flyer.recoilHolds < 0) {
        flyer.recoilHolds = 0;
        flyer.recoil = std::max<s16>(flyer.recoil - 1, 0);
    }
}

void flyerStepClip(Flyer& flyer) {
    // One blend length for each clip number, all alike: 8 frames for a smooth change, 0 for a cut.
    constexpr struct Blends {
        u8 frames[CLIPS];

        constexpr explicit Blends(u8 each) : frames() { std::ranges::fill(frames, each); }
    } SMOOTH(8), SUDDEN(0);
    flyer.rig.setRate(flyer.clipRate);
    flyer.rig.step(flyer.cutsToClip ? SUDDEN.frames : SMOOTH.frames);
}

void flyerNod(const Task* task, Flyer& flyer) {
    constexpr s16 FADE = 32;
    if (flyer.nod == 0) {
        return;
    }
    MATRIX& chest = partOf(task, CHEST).coord;
    MATRIX turn = {}, nodding;
    gfxRotMatrixX(&turn, flyer.nod, 1);
    MulMatrix0(&turn, &chest, &nodding);
    // Only the rotation is copied: MulMatrix0 leaves the translation of its result unset, and the
    // chest has to keep its own.
    std::memcpy(chest.m, nodding.m, sizeof chest.m);
    // Moves towards 0 by 32 each frame from either side without crossing it, so a nod of 224 lasts
    // 7 frames.
    flyer.nod =
        static_cast<s16>(flyer.nod > 0 ? std::max(flyer.nod - FADE, 0) : std::min(flyer.nod + FADE, 0));
}

void flyerShow(Enemy* enemy, Flyer& flyer) {
    // The frame's coord has been written directly, so its composed matrix is marked as out of date
    // before the lighting uses the frame.
    flyer.frame.composeStamp = 0;
    relightAt(enemy, flyer.frame);
}

// --- Where it is, and where it turns

void flyerPlace(Flyer& flyer, const VECTOR3& place) {
    placeAt(flyer.frame, place);
}

void flyerFace(Flyer& flyer, s32 yaw) {
    flyer.yaw = static_cast<s16>(yaw & YAW_MASK);
    gfxRotMatrixY(&flyer.frame.coord, flyer.yaw, 1);
}

namespace {

VECTOR3 _aimedAt(const Flyer& flyer) {
    switch (flyer.aim) {
    case AIM_AT_HER:
        return playerActorPlace();
    case AIM_AT_HER_LEVEL: {
        const VECTOR3 her = playerActorPlace();
        // With its own height as the goal's height, the way has no vertical part and the flyer
        // doesn't pitch.
        return {her.vx, flyer.frame.coord.t[1], her.vz};
    }
    default:
        return flyer.target;
    }
}

s16 _turned(s32 from, s32 to, s32 rate) {
    return static_cast<s16>(turnedYaw(from, to, rate));
}

} // namespace

// Turns in all three axes towards the aim and returns the full distance to it, height included.
// The wanted angles come from a basis built along the way there; each present angle then
// approaches its own by turnRate.
s32 flyerTurn(Flyer& flyer) {
    constexpr SVECTOR DOWN = {0, 4096, 0, 0};
    MATRIX& frame = flyer.frame.coord;
    const VECTOR3 goal = _aimedAt(flyer), here = placeOf(frame);
    const VECTOR way = {goal.vx - here.vx, goal.vy - here.vy, goal.vz - here.vz, 0};
    SVECTOR ahead, angles, wanted;
    VectorNormalS(&way, &ahead);
    MATRIX facing = {};
    gfxBuildOrthonormalBasis(&facing, &ahead, &DOWN);
    gfxMatrixToEuler(&facing, &wanted);
    if (flyer.aim == AIM_AT_TARGET_AT_ONCE) {
        angles = wanted;
    } else {
        gfxMatrixToEuler(&frame, &angles);
        angles = {_turned(angles.vx, wanted.vx, flyer.turnRate),
                  _turned(angles.vy, wanted.vy, flyer.turnRate),
                  _turned(angles.vz, wanted.vz, flyer.turnRate), 0};
    }
    // The roll goes on after the limited turn, so turnRate doesn't hold it back.
    angles.vz = static_cast<s16>(angles.vz + flyer.roll);
    gfxRotMatrixXYZ(&frame, &angles, 1);
    // Read back from the matrix, so that flyerTurnLevel can carry on from the present yaw.
    flyer.yaw = static_cast<s16>(ratan2(frame.m[0][2], frame.m[2][2]) & YAW_MASK);
    return distanceBetween(goal, here);
}

// Turns by yaw alone and returns the distance over the ground, unlike flyerTurn, whose result
// includes the height.
s32 flyerTurnLevel(Flyer& flyer, s32 rate) {
    const VECTOR3 goal = _aimedAt(flyer);
    flyerFace(flyer, turnedYaw(flyer.yaw, yawTo(flyer.frame, goal), rate));
    return groundDistanceTo(flyer.frame, goal);
}

// The roll speed grows with each call and is added to the angle already reached, so the spin
// accelerates: with 10 each time, three calls turn it by 10, 20 and 30, together 60.
void flyerRoll(Flyer& flyer, s32 faster) {
    const s32 roll = flyer.roll + faster;
    flyer.roll = static_cast<s16>(roll > HALF_TURN ? roll - 2 * HALF_TURN : roll);
    SVECTOR angles;
    gfxMatrixToEuler(&flyer.frame.coord, &angles);
    angles.vz = static_cast<s16>(angles.vz + flyer.roll);
    gfxRotMatrixXYZ(&flyer.frame.coord, &angles, 1);
}

// A 25th of the height still missing. Since it is worked out anew at each call, the climb slows as
// she gets near: 500 away gives 20, 250 away gives 10. A negative `below` aims above her.
s16 flyerClimbToHer(const Flyer& flyer, s32 below) {
    constexpr s32 FRAMES = 25;
    return static_cast<s16>((playerActorPlace().vy - flyer.frame.coord.t[1] + below) / FRAMES);
}

// Adds a sine of the frame counter to the height. Each step of `speed` doubles the pace, each step
// of `shift` halves the movement: speed 5 makes a wave of 128 frames, and shift 9 at most 8 units
// a frame.
void flyerHover(Flyer& flyer, s32 speed, s32 shift) {
    flyer.frame.coord.t[1] += rsin(static_cast<s32>(gDisplayState.animFrame) << speed) >> shift;
}

// Distance is measured over the ground only, so a flyer high above her can still reach her by this
// test.
bool flyerReachesHer(const Flyer& flyer, s32 reach, s32 turn) {
    const VECTOR3 her = playerActorPlace();
    return groundDistanceTo(flyer.frame, her) <= reach && std::abs(turnTo(flyer.frame, her)) <= turn;
}

// --- What it does with others

void flyerSound(const Enemy* enemy, const Flyer& flyer, s32 id) {
    enemySound(enemy, id, flyer.frame, {.divisor = 2});
}

void flyerEffect(const Task* task, s32 effect, s32 argument, Part part, const SVECTOR* at) {
    effectSpawn(effect, &partOf(task, part), argument, at);
}

void flyerSwipe(const Enemy* enemy, Flyer& flyer, s16 frame, const Swipe& swipe) {
    if (frame == swipe.sound) {
        flyerSound(enemy, flyer, SOUND_SWIPES);
    }
    // The strike body is on from `from` until just before `to`. The frames are compared exactly,
    // so the clip has to be played through both of them.
    if (frame == swipe.from || frame == swipe.to) {
        setBodyOn(flyer.strike.body, frame == swipe.from);
    }
}

} // namespace actor_403600
