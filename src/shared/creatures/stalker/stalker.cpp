// The bodies of stalkers: their clips and blades, how they crawl, and how they come down from a ceiling.
#include "shared/creatures/stalker/stalker.h"

#include "main/models/angles.h"
#include "main/models/gfx.h"

#include <algorithm>
#include <cstdlib>

namespace stalker {

namespace {

// Indexed by Side, so the right arm has to come first.
constexpr u8 _gArms[SIDES] = {RIGHT_ARM, LEFT_ARM};

/// Right ones lie on the negative side.
constexpr s16 _outwards(Side side, s32 distance) {
    return static_cast<s16>(side == RIGHT ? -distance : distance);
}

void _hangBlade(const Enemy* enemy, Task* task, Body& body, Side side) {
    constexpr s16 SPREAD = 384;
    const BladeShape& shape = body.kind->blade;
    attachPart(
        task, body.kind->blades,
        {.row = side, .joint = _gArms[side], .depth = 0, .offset = {_outwards(side, shape.hinge), 0, 0, 0}});
    showBlade(task, side, false);
    turnBlade(task, side, SPREAD);
    for (s32 i = 0; i != 2; i++) {
        // A radius of 0 marks a sphere that isn't used, and setBladeOn() passes over those as
        // well. The spheres sit in the frame of the arm, not of the blade, so turnBlade() doesn't
        // move them. Both report into the one contact of their side.
        if (shape.spheres[i].radius) {
            creatureLinkBody(task, body.blades[side].spheres[i], body.blades[side].contacts, 1,
                             {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
                              .frame = _gArms[side],
                              .pos = {_outwards(side, shape.spheres[i].at), 0, 0, 0},
                              .radius = shape.spheres[i].radius,
                              .attack = enemy->param->attacks});
        }
    }
}

/// A frame of a clip at normal speed, in ticks.
s16 _ticks(s16 frame, s8 rate) {
    // At rate 16 a frame is a tick; at rate 32, frame 12 comes after 6 ticks. A rate of 0 gives 0
    // rather than a division by zero.
    return static_cast<s16>(rate ? (frame * 256 / rate) >> 4 : 0);
}

} // namespace

// --- It begins

void bodyBegin(const Enemy* enemy, Task* task, Body& body, const StalkerKind& kind, s16 clip, s8 rate) {
    // The kind comes first, since animate() and _hangBlade() both read it through the body.
    body.kind = &kind;
    clipRigBind(body.clips, kind.clips, task, body.slots, body.poses);
    body.restart(clip, rate);
    animate(body);
    for (const Side side : {LEFT, RIGHT}) {
        _hangBlade(enemy, task, body, side);
    }
}

// --- It moves

void animate(Body& body) {
    ClipRig& clips = body.clips;
    // A blend towards the clip that already plays. Its count is kept and rescaled, so 10 at rate
    // 32 becomes 5, while any other request starts from 0. Unless the kind begins anew, the
    // request is then dropped and the clip simply goes on.
    const bool runsOn = clips.request == CLIP_BLEND && clips.playing == clips.clip;
    if (clips.request == CLIP_PLAYS) {
        body.clipFrames++;
    } else {
        body.clipFrames = runsOn ? _ticks(body.clipFrames, body.rate) : s16{0};
    }
    if (runsOn && !body.kind->beginsAnew) {
        clips.request = CLIP_PLAYS;
    }
    clipRigBegin(clips);
    clipRigTick(clips, body.rate);
}

void sound(const Enemy* enemy, const Task* task, const Body& body, s32 number) {
    const StalkerKind& kind = *body.kind;
    enemySound(enemy, (body.isInWater ? kind.waterSounds : kind.sounds) + number, rootOf(task));
}

void turnTowards(const Task* task, Body& body, const VECTOR3& place, s32 step) {
    constexpr s32 NEARLY = 256;
    const s32 turn = yawDifference(body.angles.vy, yawTo(rootOf(task), place));
    // Only `angles` changes here; the root turns with applyAngles(). Within 256 it leaves the yaw
    // alone, so steps smaller than that can't swing past the target: 300 off with a step of 24
    // goes to 276, then 252, and stays.
    if (std::abs(turn) > NEARLY) {
        body.angles.vy = static_cast<s16>(body.angles.vy + (turn > 0 ? step : -step));
    }
}

bool crawl(const Enemy* enemy, const Task* task, Body& body, const Gait& gait, s8 next, PinnedWays ways) {
    // At rate 24, CRAWL holds the left hand for ticks 0 to 7 and the right one for 8 to 14. The
    // rate changes only when the clip ends, so these limits hold for a whole round.
    const s16 firstUntil = _ticks(gait.firstUntil, body.rate), otherFrom = _ticks(gait.otherFrom, body.rate),
              otherUntil = _ticks(gait.otherUntil, body.rate);
    if (body.hasEnded()) {
        body.clipFrames = 0;
        body.rate = next;
    }
    const s16 now = body.clipFrames;
    // The tests are for equality, so `clipFrames` must rise by one between calls, or a hand would
    // never be planted. There is one anchor for both hands: planting the second overwrites the
    // first, and their ranges must not overlap.
    const bool isFirst = now == 0, isOther = now == otherFrom;
    if (isFirst || isOther) {
        plant(task, body, gait.hands[isOther]);
        sound(enemy, task, body, gait.sounds[isOther]);
    }
    if (now <= firstUntil) {
        stayPlanted(task, body, gait.hands[0], ways);
    }
    if (now >= otherFrom && now <= otherUntil) {
        stayPlanted(task, body, gait.hands[1], ways);
    }
    return isFirst || isOther;
}

// --- Between ceiling and floor

void fall(const Task* task, Body& body, s16 more) {
    GfxCoord& root = rootOf(task);
    // The pull grows before it is used, and the speed before the root moves, so even a fall from
    // rest moves in its first frame.
    body.faster = static_cast<s16>(body.faster + more);
    body.speed = static_cast<s16>(body.speed + body.faster);
    root.coord.t[1] += body.speed;
    root.composeStamp = 0;
}

void flip(const Task* task, Body& body, bool isOnCeiling) {
    body.isOnCeiling = isOnCeiling;
    // Half a turn of pitch equals half a turn of yaw and of roll together. The pitch gained in the
    // air is therefore traded for these, and goes back to 0.
    body.angles = {0, static_cast<s16>(body.angles.vy + HALF_TURN), isOnCeiling ? s16{HALF_TURN} : s16{0}, 0};
    applyAngles(task, body);
}

void landOnBack(const Task* task, Body& body, s32 floorY) {
    rootOf(task).coord.t[1] = floorY;
    body.restart(CLIP_FALL_LANDING);
    body.isOnCeiling = false;
    body.isOnBack = true;
    // On the ceiling its roll is half a turn, so this completes a whole one.
    body.angles.vz = static_cast<s16>(body.angles.vz + HALF_TURN);
    applyAngles(task, body);
    body.frames = 0;
}

bool dropOntoFeet(const Task* task, Body& body, const VECTOR3& from, s32 floorY) {
    constexpr s16 HANGS = 7, TURNS = 128;
    GfxCoord& root = rootOf(task);
    // For 7 frames it only hangs, and the anchor is renewed each time, so the fall starts from the
    // chest's latest place. After that the anchor drifts by a quarter of the remaining way towards
    // `from`, and the body turns about its chest.
    if (++body.frames <= HANGS) {
        plant(task, body, CHEST);
        return false;
    }
    body.anchor.vx += (from.vx - body.anchor.vx) >> 2;
    body.anchor.vz += (from.vz - body.anchor.vz) >> 2;
    stayPlanted(task, body, CHEST);
    fall(task, body);
    // This stops only on an exact match, so the pitch has to start a multiple of 128 away from
    // half a turn; flip() leaves it at 0. The mask is needed because it counts down into negative
    // values.
    if ((body.angles.vx & YAW_MASK) != HALF_TURN) {
        body.angles.vx = static_cast<s16>(body.angles.vx - TURNS);
    }
    if (root.coord.t[1] <= floorY) {
        return false;
    }
    // The anchor only comes close to `from`, so the root is put there exactly. `frames` is cleared
    // for the caller's next step.
    placeAt(root.coord, from.vx, floorY, from.vz);
    flip(task, body, false);
    body.frames = 0;
    return true;
}

// --- Its blades

Task* blade(const Task* task, Side side) {
    return attachedPartOn(task, _gArms[side]);
}

void turnBlade(const Task* task, Side side, s32 angle) {
    if (const Task* const hung = blade(task, side)) {
        GfxCoord& hinge = rootOf(hung);
        faceYaw(hinge, side == RIGHT ? angle : -angle);
    }
}

void showBlade(const Task* task, Side side, bool isShown) {
    if (const Task* const hung = blade(task, side)) {
        hung->extra.tmd->flags = isShown ? 0 : TMD_HIDDEN;
    }
}

void setBladeOn(Body& body, Side side, bool isOn) {
    for (WorldCollisionBody& sphere : body.blades[side].spheres) {
        if (sphere.radius) {
            setBodyOn(sphere, isOn);
        }
    }
}

// --- It is hit

CreatureHit takeHit(Enemy* enemy, const Task* task, Body& body, const WorldCollisionContact& contact,
                    s32 distance, Joint shownOn) {
    CreatureHit hit = readHit(contact, distance);
    // The critical roll gets the hit before applyHit() does, so that it can still count. Hit
    // points are raised back to 0 before the reaction starts: 5 less 20 ends as 0, not -15.
    rollCriticalHit(enemy, hit, &partOf(task, CHEST));
    applyHit(enemy, hit);
    enemy->hp = std::max<s16>(enemy->hp, 0);
    showHit(body.hits, hit, &partOf(task, shownOn));
    startReaction(enemy, hit);
    return hit;
}

} // namespace stalker
