/*
 * Turns what can be seen of a fight, frame by frame, into a table of strikes, hits and misses for
 * each clip. The caller heals her, lets a frame run and then calls look(), which reads the clip,
 * then the blows that are on, then her state; each step builds on the one before. A strike is
 * opened by a new blow or by a clip listed as a grab, and becomes a hit if she is hurt or loses
 * her freedom soon after. Strikes that had no fair chance are marked as spoiled, and judge()
 * leaves them out at the end.
 */
#include "actors/range_fixture.h"

#include "gameplay/animation/animation.h"
#include "gameplay/collision/geometry.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/heroine/player_status.h"
#include "main/models/model_object.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "port/assets/asset_records.h"
#include "shared/kit/joints.h"
#include "shared/moves/steering.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <iomanip>
#include <iostream>
#include <malloc.h>
#include <sstream>
#include <utility>

namespace {

/// Whoever is struck in one frame may only show it in the next ones, when the blow is off already.
constexpr s32 SHOWS_FRAMES = 3;
/// She stays that long: a second blow may follow at once.
constexpr s32 RESTS_FRAMES = 15;
/// For clips that never end.
constexpr s32 LONG_AGO = 60;

/// What plays clips on the model lies somewhere in its task's work: it begins with its clips and the model's
/// frames.
const AnimationContext* _clipsOn(const Task* model) {
    // Searches the work's heap block step by step for a context whose coords and part count are
    // those of the model's TMD, so it needs no knowledge of the creature's own work type. Null if
    // there is no work, no model or no match.
    const auto* const work = static_cast<const char*>(model->work);
    if (!work || model->bodyKind != TASK_BODY_MODEL) {
        return nullptr;
    }
    // The work begins 16 bytes into its block, and malloc_usable_size() takes only the pointer
    // that malloc gave. A usable size of 1032 thus leaves 1016 bytes to search.
    constexpr size_t BLOCK_HEADER = 16;
    const size_t bytes = malloc_usable_size(const_cast<char*>(work) - BLOCK_HEADER) - BLOCK_HEADER;
    for (size_t at = 0; at + sizeof(AnimationContext) <= bytes; at += alignof(AnimationContext)) {
        const auto* const context = reinterpret_cast<const AnimationContext*>(work + at);
        if (context->coords == model->extra.tmd->coords && context->sets &&
            context->partCount == model->extra.tmd->partCount) {
            return context;
        }
    }
    return nullptr;
}

// Cuts a record key down to the name in the table: "a/b_gRatBiteClip" becomes "b_gRatBiteClip",
// then "RatBiteClip", then "RatBite". A clip that is null or has no record is "no clip".
std::string _nameOf(const AnimationSet* clip) {
    const auto rows = cyRecordBindings();
    const auto row = std::ranges::find(rows, static_cast<const void*>(clip), &CyRecordBinding::record);
    if (!clip || row == rows.end()) {
        return "no clip";
    }
    std::string name = row->key;
    // Without a slash, rfind() gives npos, and npos + 1 is 0: nothing is erased.
    name.erase(0, name.rfind('/') + 1);
    if (const size_t ours = name.rfind("_g"); ours != std::string::npos) {
        name.erase(0, ours + 2);
    } else if (name.starts_with('g')) {
        name.erase(0, 1);
    }
    if (name.ends_with("Clip")) {
        name.resize(name.size() - 4);
    }
    return name;
}

const GameActor& _her() {
    return *gameActorOf(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER));
}

/// From her middle to the blow's edge.
s32 _gapToHer(const WorldCollisionBody* body) {
    using namespace collision;
    // In her own frame, where up is negative.
    constexpr VECTOR MIDDLE = {0, -900, 0, 0};
    const VECTOR her = toView(modelObjectFrameOf(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER))->workm, MIDDLE);
    VECTOR from, to;
    s32 radius = body->radius;
    if ((body->flags & WORLD_COLLISION_BODY_KIND_MASK) == WORLD_COLLISION_BODY_CAPSULE) {
        SVECTOR direction;
        worldCollisionPlaceCapsuleSegment(body, &from, &to, &direction, 0);
        // A capsule with unequal ends is measured as if it were as thick as its thicker end all
        // along.
        radius = std::max(body->context.capsule->end0Radius, body->context.capsule->end1Radius);
    } else {
        worldCollisionGetBodyComposedPosition(body, &from);
        to = from;
    }
    const VECTOR way = to - from, toHer = her - from;
    // At least 1, so that a body that is no capsule, whose two ends are the same point, doesn't
    // divide by zero.
    const s64 length = std::max<s64>(squaredLength(way), 1);
    // The nearest point of the segment, as a share of its length. From (0, 0, 0) to (1000, 0, 0)
    // with her at (400, 300, 0), length is 1000000 and part 400000, so share(1000) is 400 and the
    // gap 300, less the radius. Clamping keeps the point between the two ends.
    const s64 part = std::clamp<s64>(dot(narrow(way), toHer), 0, length);
    const auto share = [&](s32 whole) { return static_cast<s32>(whole * part / length); };
    const VECTOR gap = toHer - VECTOR{share(way.vx), share(way.vy), share(way.vz), 0};
    // Negative when her middle is within the blow.
    return static_cast<s32>(std::sqrt(squaredLength(gap))) - radius;
}

bool _isFree() {
    return _her().mode == GAME_ACTOR_MODE_NORMAL;
}
/// Nobody can hit her again at once.
bool _mayBeHit() {
    return _isFree() && !_her().recoveryTicks;
}

/// CY_STRIKES=1 tells clips, blows and hits as they come.
template <typename... Parts> void _tell(s32 frame, const Parts&... parts) {
    // Being set is enough, whatever the value. It is read once for each combination of argument
    // types.
    static const bool isAsked = std::getenv("CY_STRIKES");
    if (isAsked) {
        ((std::cout << frame << ": ") << ... << parts) << '\n';
    }
}

} // namespace

// The hit points are filled up before a frame so that a loss in it shows when lookAtHer() compares
// them.
void RangeWatch::heal() {
    playerStateSetStatusEffects(1, PLAYER_STATUS_ALL_EFFECTS);
    gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
}

// The clip comes first, since a new blow is named by mClip; she comes last, since her hit is given
// to a strike whose lastOn and gap are of this frame. Without a model the last clip stays, and no
// blow counts as the creature's own.
void RangeWatch::look(const Task* model) {
    mFrame++;
    if (model) {
        lookAtClip(model);
    }
    lookAtBlows(model);
    lookAtHer();
}

void RangeWatch::lookAtClip(const Task* model) {
    const AnimationContext* const clips = _clipsOn(model);
    // Models of several parts are read from slot 1, those of a single part from slot 0.
    const AnimationSlot* const slot = clips && clips->slots ? &clips->slots[clips->partCount > 1] : nullptr;
    const u16 number = slot ? slot->nextPose.indices.setIndex : ANIMATION_SET_CAPTURED;
    const AnimationSet* const set = number == ANIMATION_SET_CAPTURED ? nullptr : clips->sets[number];
    // The search through the records is done once for each set; later frames find the name in
    // mNames.
    const std::string& clip = mNames.try_emplace(set, mNames.contains(set) ? "" : _nameOf(set)).first->second;
    const bool isBlending = slot && slot->currentPose.indices.setIndex == ANIMATION_SET_CAPTURED;
    // A clip that starts again keeps its name, so the beginning of a blend counts as a new clip,
    // too. Otherwise two bites in a row would be one.
    const bool isNew = clip != mClip || (isBlending && !mWasBlending);
    mWasBlending = isBlending;
    if (isNew) {
        mClipBefore = std::exchange(mClip, clip);
        mClipBegan = mFrame;
        mStrikeOfClip = -1;
    }
    // Distance and side stay as they were when the clip began, for that is what the table tells. A
    // clip older than 60 frames has them measured anew in each frame.
    if (isNew || mFrame - mClipBegan > LONG_AGO) {
        mDistance = groundDistanceToHer(*modelObjectFrameOf(model));
        // Either side counts the same: a quarter of FULL_TURN gives 90, to the left or to the
        // right.
        mSide = std::abs(turnToHer(*modelObjectFrameOf(model))) * 360 / FULL_TURN;
    }
    if (isNew) {
        _tell(mFrame, clip, " from ", mDistance, ", ", mSide, " degrees aside");
    }
    // A grab switches no blow on, so the clip itself opens the strike and keeps it going, with her
    // distance for a gap. That way a grab that fails is counted as a miss.
    if (std::ranges::count(mGrabs, clip)) {
        goOn(mStrikes[strike()], mDistance);
    }
}

/// That of the clip which it plays. Some do all in one clip, and strike again and again.
size_t RangeWatch::strike() {
    // In one clip, a blow on at frame 160 still belongs to a strike last on at 100; at 161 it
    // opens a new one. The result is an index, as mStrikes may move its elements when it grows.
    if (mStrikeOfClip < 0 || mFrame - mStrikes[static_cast<size_t>(mStrikeOfClip)].lastOn > LONG_AGO) {
        mStrikeOfClip = static_cast<s32>(mStrikes.size());
        // With mAimFrames at 20 and her put there at frame 100, a clip begun at 119 was aimed at
        // her old place and is spoiled; one begun at 120 counts.
        const bool isAimed = mClipBegan >= mMoved + mAimFrames;
        // Both callers hand the strike to goOn() at once, which replaces the zeros for lastOn and
        // gap.
        mStrikes.push_back({mClip, mDistance, mSide, 0, 0, false, !isAimed || !_mayBeHit()});
        mAttacks.insert(mClip);
    }
    return static_cast<size_t>(mStrikeOfClip);
}

void RangeWatch::goOn(Strike& its, s32 gap) {
    // Several blows of one strike in the same frame keep the nearest: 300 and 120 leave 120. The
    // next frame starts afresh.
    its.gap = its.lastOn == mFrame ? std::min(its.gap, gap) : gap;
    its.lastOn = mLastStrike = mFrame;
    // mWasFree is still that of the frame before, as lookAtHer() runs later. If she can't be hit
    // any more, something has reached her, and this strike is excused; should it have been this
    // very one, lookAtHer() takes the mark off again.
    its.isSpoiled |= !its.hasHit && mWasFree && !_mayBeHit();
}

void RangeWatch::lookAtBlows(const Task* model) {
    const TmdObject* const tmd = model && model->bodyKind == TASK_BODY_MODEL ? model->extra.tmd : nullptr;
    for (const WorldCollisionBody* const list :
         {gWorldCollisionEnemyAttackListHead, gWorldCollisionBlastListHead}) {
        for (const WorldCollisionBody* body = list; body; body = body->next) {
            const s32 kind = body->key >> 16;
            const bool isBlow =
                kind == WORLD_COLLISION_KIND_ENEMY_ATTACK || kind == WORLD_COLLISION_KIND_HAZARD;
            if (isBlow && body->flags & WORLD_COLLISION_BODY_PAIR_ENABLED) {
                // A blow is the creature's own if it hangs on one of its model's parts; others,
                // such as shots, are on their own.
                lookAtBlow(body,
                           tmd && body->coord >= tmd->coords && body->coord < tmd->coords + tmd->partCount);
            }
        }
    }
    // A body that is switched off is forgotten, so that it opens or joins a strike by the current
    // clip when it comes on again, and no old address is taken for a new blow.
    std::erase_if(mBlows, [this](const auto& blow) { return blow.second.lastOn != mFrame; });
}

void RangeWatch::lookAtBlow(const WorldCollisionBody* body, bool isItsOwn) {
    const auto [blow, isNew] = mBlows.try_emplace(body, Blow{});
    if (isNew) {
        blow->second.strike = strike();
        _tell(mFrame, "  a blow of radius ", body->radius, isItsOwn ? "" : ", on its own");
    }
    blow->second.lastOn = mFrame;
    Strike& its = mStrikes[blow->second.strike];
    goOn(its, _gapToHer(body));
    // A blow that stays on through several clips keeps its first strike. Once a clip has lasted 15
    // frames with it, the strike takes that clip's name, distance and side.
    if (isItsOwn && !its.hasHit && mFrame - mClipBegan == RESTS_FRAMES) {
        its.attack = mClip; // some are dangerous all the time
        its.distance = mDistance;
        its.side = mSide;
    }
}

void RangeWatch::lookAtHer() {
    const bool wasFree = std::exchange(mWasFree, _isFree());
    // The exchange of mHp stands left of the || so that it is done in each frame. mHp begins at 0,
    // so the first look sees no loss.
    const bool isStruck = std::exchange(mHp, gPlayerStatus.hp) > gPlayerStatus.hp || (wasFree && !mWasFree);
    if (!isStruck) {
        return;
    }
    _tell(mFrame, "  she is struck, and has ", mHp, " hit points", mWasFree ? "" : "; it has her");
    Strike* nearest = nullptr;
    for (Strike& its : mStrikes) {
        // A blow last on at frame 100 can still be given a hit that shows at 103. Of several, the
        // one that came nearest gets it.
        const bool mayBe = !its.hasHit && mFrame - its.lastOn <= SHOWS_FRAMES;
        nearest = mayBe && (!nearest || its.gap < nearest->gap) ? &its : nearest;
    }
    if (nearest) {
        nearest->hasHit = true;
        // A hit counts even if the strike had been spoiled before.
        nearest->isSpoiled = false;
    } else if (wasFree) { // without a blow, as those do who seize her
        // Her being held may already show in a new clip. If that began at frame 200 and she is
        // seized at 202, the clip before it gets the strike; at 203 it is the one that plays.
        const bool hasNew = mFrame - mClipBegan < SHOWS_FRAMES;
        mStrikes.push_back({hasNew ? mClipBefore : mClip, mDistance, mSide, mFrame, 0, true, false, true});
        mLastStrike = mFrame;
    }
}

// Blows that are on now were meant for her old place, so their strikes are spoiled unless they
// have hit. Taking over her hit points keeps an earlier loss from being compared with the next
// frame.
void RangeWatch::sheWasMoved() {
    _tell(mFrame, "she stands elsewhere");
    mMoved = mFrame;
    mHp = gPlayerStatus.hp;
    for (const auto& [body, blow] : mBlows) {
        mStrikes[blow.strike].isSpoiled |= !mStrikes[blow.strike].hasHit;
    }
}

bool RangeWatch::isOver() const {
    constexpr s32 WAITS = 600, WAITS_LONGEST = 1800; // some are dangerous all the time
    const s32 waited = mFrame - mMoved;
    // Quiet means no blow on, more than 15 frames since the last strike, and a clip that isn't
    // known to strike. Then a strike since her last move is enough, or else 600 frames of waiting;
    // after 1800 she is moved even without quiet, but not while she can't be hit.
    const bool isQuiet = mBlows.empty() && mFrame - mLastStrike > RESTS_FRAMES && !mAttacks.contains(mClip);
    return _mayBeHit() && ((isQuiet && (mLastStrike > mMoved || waited > WAITS)) || waited > WAITS_LONGEST);
}

void RangeWatch::judge(const char* name, const std::vector<RangeExcuse>& excuses) const {
    constexpr size_t TRIES_LEAST = 5, SHARE_LEAST = 80, SHARE_MENDED = 95;
    struct Sum {
        size_t tries = 0, hits = 0, seized = 0;
        s32 nearest = INT32_MAX, farthest = 0;

        void count(const Strike& its) {
            tries++;
            hits += its.hasHit;
            seized += its.hasSeized;
            nearest = std::min(nearest, its.distance);
            farthest = std::max(farthest, its.distance);
        }
    };
    std::map<std::string, Sum> all, misses;
    std::map<std::string, s32> sides; // of its misses
    for (const Strike& its : mStrikes) {
        if (its.isSpoiled) {
            continue;
        }
        all[its.attack].count(its);
        if (!its.hasHit) {
            misses[its.attack].count(its);
            sides[its.attack] = std::max(sides[its.attack], its.side);
        }
    }
    std::filesystem::create_directory("range");
    std::ofstream file(std::string("range/") + name + ".txt");
    for (const auto& [attack, sum] : all) {
        const auto excuse = std::ranges::find(excuses, attack, &RangeExcuse::attack);
        // Rounded down: 4 of 5 is 80 and passes, 7 of 9 is 77 and fails.
        const size_t share = 100 * sum.hits / sum.tries;
        std::ostringstream line;
        line << std::setw(3) << share << "%  " << std::setw(3) << sum.hits << " of " << std::setw(3)
             << sum.tries << "  " << std::left << std::setw(20) << name << ' ' << std::setw(40) << attack
             << " from " << sum.nearest << " to " << sum.farthest;
        // The lookup adds an empty sum for an attack without misses, hence the test of tries
        // before its numbers are printed.
        if (const Sum& missed = misses[attack]; missed.tries) {
            line << ", misses from " << missed.nearest << " to " << missed.farthest << ", up to "
                 << sides[attack] << " degrees aside";
        }
        // Such strikes are only recorded once she is held, so they are hits by their nature.
        // Naming the clip in the row's grabs makes its misses count.
        if (sum.seized == sum.tries) {
            line << ", seizes her: misses don't show";
        }
        if (excuse != excuses.end()) {
            line << " (" << excuse->why << ')';
        }
        std::puts(line.str().c_str());
        file << line.str() << '\n';
        if (sum.tries < TRIES_LEAST) {
            continue; // too few to tell
        }
        EXPECT_TRUE(excuse != excuses.end() || share >= SHARE_LEAST) << line.str();
        // An excuse spares the attack from the 80, but one that begins with "not yet" fails from
        // 95 on, as with 19 of 20, so that it gets removed.
        const bool waits = excuse != excuses.end() && std::string_view(excuse->why).starts_with("not yet");
        EXPECT_FALSE(waits && share >= SHARE_MENDED) << "it hits now, and needs no excuse: " << line.str();
    }
    // Also fails if each strike was spoiled, so a creature that never gets to fight can't pass
    // unnoticed.
    EXPECT_FALSE(all.empty()) << name << " never strikes";
}
