// The room's targets, and the choice of the one to lock on.
//
// Two frames matter: places in the room are those of gGfxViewCoord; composed matrices lead into the camera's.
#include "gameplay/combat/targets.h"

#include "gameplay/collision/geometry.h"
#include "gameplay/combat/target_overlay.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/scenes/enemy.h"
#include "main/models/angles.h"
#include "main/models/model_object.h"
#include "main/pads/pad.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

// Links nodes that lie inside the creatures' records and owns none of them, so a node must be
// unlinked before its record goes.
WorldTargetNode* gWorldTargetListHead;

namespace {

constexpr s32 EYE_HEIGHT = 1000; // above the feet

/// The order in which the targets are offered.
enum ScanMode : s32 {
    SCAN_RIGHT = -1, // the next one clockwise
    SCAN_AHEAD = 0,
    SCAN_LEFT = 1,
};

// Scores: the lowest is chosen.
constexpr s32 WORST_SCORE = 0x3000;
// Puts the current target behind all others, whose scores stay below a full turn. It still beats
// WORST_SCORE, so it is chosen again when nothing else can be seen.
constexpr s32 CURRENT_TARGET_PENALTY = FULL_TURN;
constexpr s64 NEAR_SQUARED = 0x300000; // a bonus for those nearer than about 1774 units
// Ahead, turns are compared by whole quarters: below 90 degrees to either side scores 0, below 180
// scores 1. Within a quarter the distance decides.
constexpr s32 BEARING_UNIT = FULL_TURN / 4;

struct Rating {
    s32 score;
    s64 distance; // squared; decides between equal scores ahead
};

// 0 is straight ahead and positive is to the right. It rests on playerRelPos, so it is as old as
// the last worldTargetUpdatePlayerRelativePositions().
s32 _bearing(const WorldTargetNode* node) {
    const VECTOR3& place = enemyOfTargetNode(node)->playerRelPos;
    return ratan2(place.vx, place.vz);
}

Rating _rateAhead(const WorldTargetNode* node) {
    const VECTOR3& place = enemyOfTargetNode(node)->playerRelPos;
    const s64 squared = s64{place.vx} * place.vx + s64{place.vy} * place.vy + s64{place.vz} * place.vz;
    const s32 turn = std::abs(_bearing(node));
    if (squared > NEAR_SQUARED) {
        return {turn / BEARING_UNIT, squared};
    }
    // Closeness makes up for a turn. At a squared distance of 1460000 the bonus is 205, which
    // takes 615 off the turn before it is cut into quarters.
    const s32 bonus = static_cast<s32>((NEAR_SQUARED - squared) / 8192);
    return {std::max(turn - 3 * bonus, 0) / BEARING_UNIT, squared + bonus};
}

Rating _rateAround(const WorldTargetNode* node, s32 currentBearing, ScanMode mode) {
    // The mask brings the difference into 0 to 4095, counted clockwise from the current target. To
    // the left the sign flips, so the largest clockwise turn, which is the shortest one the other
    // way, scores lowest.
    const s32 turn = (_bearing(node) - currentBearing) & (FULL_TURN - 1);
    return {mode == SCAN_LEFT ? -turn : turn, 0};
}

/// In the camera's frame.
VECTOR _aimPoint(const WorldTargetNode* node) {
    const GfxCoord* const frame = worldTargetFrame(node);
    const VECTOR3& point = enemyOfTargetNode(node)->bodyPos;
    return frame ? collision::toView(frame->workm, {point.vx, point.vy, point.vz, 0}) : VECTOR{};
}

// Walks the list once and keeps the lowest score that the eye can see. Gives null when the actor
// has no model frame or no target qualifies.
WorldTargetNode* _worldTargetScanLockNodes(const Task* aimingTask, ScanMode mode) {
    const GfxCoord* const root = modelObjectFrameOf(aimingTask);
    if (!root) {
        return nullptr;
    }
    // Y points down, so subtracting lifts the eye above the feet.
    const VECTOR eye = {root->coord.t[0], root->coord.t[1] - EYE_HEIGHT, root->coord.t[2], 0};
    // _aimPoint() gives camera coordinates, so the eye has to go there too before the two can be
    // joined by a segment.
    const SVECTOR eyeInView = collision::narrow(collision::toView(gGfxViewCoord.workm, eye));
    const WorldTargetNode* const current = gameActorOf(aimingTask)->targetNode;
    // Without a current target the neighbours are counted from straight ahead.
    const s32 currentBearing = mode != SCAN_AHEAD && current ? _bearing(current) : 0;

    WorldTargetNode* best = nullptr;
    Rating bestRating = {WORST_SCORE, 0};
    for (WorldTargetNode* node = gWorldTargetListHead; node; node = node->next) {
        if (node->state.parts.flags & WORLD_TARGET_NOT_LOCKABLE) {
            continue;
        }
        Rating rating = mode == SCAN_AHEAD ? _rateAhead(node) : _rateAround(node, currentBearing, mode);
        rating.score += node == current ? CURRENT_TARGET_PENALTY : 0;
        // Among equals ahead the nearer one wins. To the sides no distance is compared, and the
        // later one in the list replaces the earlier.
        const bool isTieLost = mode == SCAN_AHEAD && best && rating.score == bestRating.score &&
                               bestRating.distance < rating.distance;
        if (rating.score > bestRating.score || isTieLost) {
            continue;
        }
        const SVECTOR target = collision::narrow(_aimPoint(node));
        // Tested last, so only for a target that would take the lead. A hidden one leaves the best
        // so far in place and cannot shut out a visible one behind it in the list.
        if (!worldCollisionSegmentOccluded(&target, &eyeInView)) {
            best = node;
            bestRating = rating;
        }
    }
    return best;
}

// Clears the actors' pointers only; the callers reset the node's targeted mark.
void _dropLocks(const WorldTargetNode* node) {
    for (const Task* const actor : gPlayerActorTasks) {
        if (actor && gameActorOf(actor)->targetNode == node) {
            gameActorOf(actor)->targetNode = nullptr;
        }
    }
}

} // namespace

const GfxCoord* worldTargetFrame(const WorldTargetNode* node) {
    GfxCoord* const frame = enemyOfTargetNode(node)->coord;
    // Else its owner has composed it, once it had moved: a second time in the same pass would come too early.
    if (frame && frame->composeStamp == 0) {
        actorRenderComposeCoord(frame);
    }
    return frame;
}

// Appends at the end, so list order is the order of linking. For a node already on the list it
// just allows the lock again; appending it twice would close the list into a ring.
void worldTargetLinkNode(WorldTargetNode* node) {
    if (!node->state.parts.onList) {
        WorldTargetNode** end = &gWorldTargetListHead;
        while (*end) {
            end = &(*end)->next;
        }
        *end = node;
        node->next = nullptr;
        node->state.parts.targeted = 0;
        node->state.parts.onList = 1;
    }
    node->state.parts.flags &= static_cast<u8>(~WORLD_TARGET_NOT_LOCKABLE);
}

void worldTargetUnlinkNode(WorldTargetNode* node) {
    // Done even for a node that is off the list, since an actor may still point to it.
    _dropLocks(node);
    if (!node->state.parts.onList) {
        return;
    }
    // Comes first, while the node's creature can still be projected for its numbers.
    worldTargetDetachOverlay(node);
    for (WorldTargetNode** link = &gWorldTargetListHead; *link; link = &(*link)->next) {
        if (*link == node) {
            *link = node->next;
            break;
        }
    }
    node->next = nullptr;
    node->state.parts.targeted = 0;
    node->state.parts.onList = 0;
}

// Locks the first actor only; null lets go of the target.
void worldTargetSetPlayerLock(WorldTargetNode* node) {
    if (!gPlayerActorTasks[0]) {
        return;
    }
    WorldTargetNode*& locked = gameActorOf(gPlayerActorTasks[0])->targetNode;
    if (locked) {
        // The old mark goes before the new one is set, so locking the same node again leaves it
        // marked.
        locked->state.parts.targeted = 0;
    }
    locked = node;
    if (node) {
        node->state.parts.targeted = 1;
        node->state.parts.flags &= static_cast<u8>(~WORLD_TARGET_NOT_LOCKABLE);
    }
}

// The node stays on the list, so its position and numbers are still kept up. Linking it again or
// locking on to it directly lifts the ban.
void worldTargetDisableNodeLockOn(WorldTargetNode* node) {
    _dropLocks(node);
    node->state.parts.targeted = 0;
    node->state.parts.flags |= WORLD_TARGET_NOT_LOCKABLE;
}

s32 worldTargetGetActorLockMask(const WorldTargetNode* node) {
    s32 mask = 0;
    for (s32 i = 0; i < 2; i++) {
        const Task* const actor = gPlayerActorTasks[i];
        mask |= (actor && gameActorOf(actor)->targetNode == node) << i;
    }
    return mask;
}

// The actors keep their targetNode; only the marks go, and with them the cursor.
void worldTargetClearActorTargetMarks() {
    for (const Task* const actor : gPlayerActorTasks) {
        if (actor && gameActorOf(actor)->targetNode) {
            gameActorOf(actor)->targetNode->state.parts.targeted = 0;
        }
    }
}

WorldTargetNode* worldTargetFindLockNode(Task* aimingTask) {
    return _worldTargetScanLockNodes(aimingTask, SCAN_AHEAD);
}

WorldTargetNode* worldTargetFindLockNodeFromPad(Task* aimingTask) {
    // Left wins when both are held.
    const ScanMode mode = padIsHeld(PAD_LEFT) ? SCAN_LEFT : padIsHeld(PAD_RIGHT) ? SCAN_RIGHT : SCAN_AHEAD;
    return _worldTargetScanLockNodes(aimingTask, mode);
}

void worldTargetGetBodyPosition(const WorldTargetNode* node, VECTOR3* out) {
    if (!node) {
        std::fprintf(stderr, "#######get_lock_pos ---> NULL!!!\n");
        *out = {};
        return;
    }
    // The aim point comes in the camera's frame and is taken back into the room's.
    const VECTOR place = collision::toFrame(gGfxViewCoord.workm, _aimPoint(node));
    *out = {place.vx, place.vy, place.vz};
}

// Both sides are in the camera's frame, so the camera drops out of the result. This has to run
// after creatures or player have moved and before a scan, which rates by these positions. Without
// a player the old ones stay.
void worldTargetUpdatePlayerRelativePositions() {
    const GfxCoord* const player = gPlayerActorTasks[0] ? modelObjectFrameOf(gPlayerActorTasks[0]) : nullptr;
    if (!player) {
        return;
    }
    for (const WorldTargetNode* node = gWorldTargetListHead; node; node = node->next) {
        const VECTOR place = collision::toFrame(player->workm, _aimPoint(node));
        enemyOfTargetNode(node)->playerRelPos = {place.vx, place.vy, place.vz};
    }
}

void worldTargetResetAreaTracking() {
    // Forgets the list as a whole without visiting its nodes.
    gWorldTargetListHead = nullptr;
    worldTargetResetOverlay();
}
