// What a companion turns to, aims at and finds in his way.
#include "gameplay/heroine/companion.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_target.h"
#include "main/models/coord_math.h"
#include "main/saves/savedata.h"
#include "main/tasks/task.h"
#include "vantic/libgte.h"
#include "vantic/os.h"

#include <algorithm>
#include <iterator>

// Indexed by the saved companionVariant in _aimPitch: with a 1 he aims through
// playerActorAimPitchToLock, with a 0 through the part 6 variant of it.
const u8 gCompanionVariantUsesTorsoPitch[8] = {0, 0, 1, 1, 1, 1, 1, 1};

namespace {

// What stands nearer on the ground doesn't turn him while he also aims up and down.
constexpr s32 GROUND_DISTANCE_MIN = 896;

// Angles have 4096 units to the full turn, so one call turns the body by at most about 5.6 degrees
// and the aim by 2.8, and the aim stays within about 36 degrees of the body's yaw.
constexpr s32 BODY_TURN_STEP = 64, AIM_TURN_STEP = 32, AIM_YAW_LIMIT = 415;
constexpr s32 HEAD = 4;

constexpr s32 PROBE_KEY = 0x60000;
constexpr s16 PROBE_RADIUS = 128, PROBE_DEPTH = -160;

// With x as the first argument of ratan2 and z as the second, a point towards +z gives 0 and one
// towards +x gives 1024.
s16 _yawFrom(const GfxCoord& coord, const VECTOR3& point) {
    VECTOR3 way;
    playerActorGetPointDelta(&coord, &point, &way);
    return static_cast<s16>(ratan2(way.vx, way.vz));
}

void _aimPitch(Task* task) {
    const u8 variant = static_cast<u8>(gMcSaveData[0].state.companionVariant);
    // The remainder keeps the index inside the eight entries: a saved 9 reads entry 1.
    if (gCompanionVariantUsesTorsoPitch[variant % std::size(gCompanionVariantUsesTorsoPitch)]) {
        playerActorAimPitchToLock(task);
    } else {
        playerActorAimPart6PitchToLock(task, GROUND_DISTANCE_MIN);
    }
}

} // namespace

// A mask of the form 2^n - 1 spreads the delay evenly: 30 ticks with mask 15 give 30 to 45. The
// sum has to fit in an s16.
void companionSetDecisionDelay(Task* task, s32 baseTicks, s32 randomMask) {
    gameActorOf(task)->companionWork->decisionTimer =
        static_cast<s16>(baseTicks + (Vantic_Rand() & randomMask));
}

void companionTrackLockTarget(Task* task, s32 trackingAxes) {
    GameActor& actor = *gameActorOf(task);
    if (!actor.targetNode || actor.targetNode->state.parts.flags & WORLD_TARGET_NOT_LOCKABLE) {
        // Pointer and state change together, so the aim decays without a target that can no longer
        // be locked.
        actor.targetNode = nullptr;
        actor.aimTrackingState = GAME_ACTOR_AIM_TRACKING_DECAY;
        return;
    }
    if (actor.aimTrackingState != GAME_ACTOR_AIM_TRACKING_TARGET) {
        return;
    }
    if (trackingAxes & COMPANION_LOCK_TRACK_YAW) {
        // This compares the whole value, not the bit: yaw alone passes 0, yaw together with pitch
        // passes 896.
        playerActorAimYawToLock(task, trackingAxes == COMPANION_LOCK_TRACK_YAW ? 0 : GROUND_DISTANCE_MIN);
    }
    if (trackingAxes & COMPANION_LOCK_TRACK_PITCH) {
        _aimPitch(task);
    }
}

void companionBindCollisionProbe(Task* task, const SVECTOR* nearEndpoint, s32 farEndpointZ) {
    auto& probe = gameActorOf(task)->companionWork->probe;
    // The probe gets a copy of the root's coordinates, so later steps of the root don't move it by
    // themselves.
    probe.coord = playerActorRoot(task);
    worldCollisionInitContacts(&probe.contact, 1, 0);
    // The far end shares x and y with the near one, so the capsule lies along the z axis of its
    // own coordinates.
    probe.shape.ends[0] = {nearEndpoint->vx, nearEndpoint->vy, static_cast<s16>(farEndpointZ), 0};
    probe.shape.ends[1] = *nearEndpoint;
    probe.shape.end0Radius = probe.shape.end1Radius = PROBE_RADIUS;
    probe.shape.contacts = &probe.contact;
    // Body, shape and contact point at each other inside companionWork, which must stay where it
    // is while the body is linked.
    probe.body.coord = &probe.coord;
    probe.body.context.capsule = &probe.shape;
    probe.body.pos = {0, 0, PROBE_DEPTH, 0};
    probe.body.key = PROBE_KEY;
    probe.body.flags = WORLD_COLLISION_BODY_CAPSULE;
    worldCollisionLinkBody(WORLD_COLLISION_LIST_PLAYER_ATTACKS, &probe.body);
    probe.body.flags |= WORLD_COLLISION_BODY_SINGLE_CONTACT | WORLD_COLLISION_BODY_GRID_ENABLED |
                        WORLD_COLLISION_BODY_PAIR_ENABLED;
}

// Height is left out. Without a heroine the answer is 0, the same as for standing on her spot.
s32 companionGetPlayerPlanarDistance(const GfxCoord* coord) {
    const Task* const heroine = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!heroine) {
        return 0;
    }
    const s32* const place = playerActorRoot(heroine).coord.t;
    const VECTOR3 point = {place[0], place[1], place[2]};
    VECTOR3 way;
    playerActorGetPointDelta(coord, &point, &way);
    return playerActorPlanarLength(way.vx, way.vz);
}

s32 playerActorGetTurnToPoint(Task* task, const VECTOR3* targetPoint) {
    return playerActorShortestTurn(gameActorOf(task)->rotation.vy,
                                   _yawFrom(playerActorRoot(task), *targetPoint));
}

void playerActorTurnBodyTowardPoint(Task* task, const VECTOR3* targetPoint) {
    s16& yaw = gameActorOf(task)->rotation.vy;
    const s32 turn =
        std::clamp(playerActorGetTurnToPoint(task, targetPoint), -BODY_TURN_STEP, BODY_TURN_STEP);
    // The mask wraps the sum back into one turn, so a small yaw turned to the left doesn't become
    // negative.
    yaw = static_cast<s16>((yaw + turn) & YAW_MASK);
}

void playerActorTurnAimTowardPoint(Task* task, const VECTOR3* targetPoint) {
    GameActor& actor = *gameActorOf(task);
    MATRIX rotation;
    SVECTOR head;
    gfxComposeNodeWorldTransform(&task->extra.tmd->coords[HEAD], &rotation, &head);
    // The yaw is measured from the head's place in the world, then made relative to the body, as
    // aimYaw is.
    const s32 yaw = ratan2(targetPoint->vx - head.vx, targetPoint->vz - head.vz) - actor.rotation.vy;
    const s32 turn = playerActorShortestTurn(actor.aimYaw, static_cast<s16>(yaw));
    const s32 next = actor.aimYaw + std::clamp(turn, -AIM_TURN_STEP, AIM_TURN_STEP);
    // A step beyond the limit is dropped whole, not shortened: from 0 the aim goes in steps of 32
    // to 384 and stays there, since 416 is more than 415.
    if (next >= -AIM_YAW_LIMIT && next <= AIM_YAW_LIMIT) {
        actor.aimYaw = static_cast<s16>(next);
    }
}
