// Sounds steps and raises dust as a clip's poses pass.
#include "shared/clips/cues.h"

#include "gameplay/effects/effect.h"
#include "gameplay/sounds/placed_sound.h"
#include "shared/kit/creature.h"

// A captured pose gives 0, and no cue has pose 0, so a blend sets nothing off until the new clip's
// own poses come.
s32 clipPose(const AnimationContext& clips, s32 slot) {
    const auto [set, record] = clips.slots[slot].currentPose.indices;
    return set == ANIMATION_SET_CAPTURED ? 0 : record & ANIMATION_POSE_CUE_INDEX_MASK;
}

void spawnDust(const Task* task, const CueDust& dust, CueGround ground) {
    // The caller's rule goes first; the room's view is asked just when the rule leaves it open.
    const bool isDusty =
        ground == CUE_GROUND_IS_DUSTY || gRoomEffectState->roomEffectMode == ROOM_EFFECT_VIEW_ENABLED;
    if (dust.look && isDusty) {
        effectSpawn(EFFECT_DUST_PUFF, &partOf(task, dust.joint), dust.look, &dust.at);
    }
}

namespace {

void _play(const Enemy* enemy, const Task* task, const PoseCue& cue, const CueRules& rules) {
    for (const CueDust& dust : cue.dust) {
        spawnDust(task, dust, rules.ground);
    }
    if (cue.sound && rules.hasNoVoice) {
        worldCoordPlaySound(&rootOf(task), cue.sound);
    } else if (cue.sound) {
        enemySound(enemy, cue.sound, rootOf(task));
    }
}

/// Those between the pose of the frame before and this one.
const PoseCue* _playPassed(const Enemy* enemy, const Task* task, std::span<const PoseCue> cues, s32 clip,
                           const AnimationContext& clips, CueLatch& latch, const CueRules& rules) {
    // The latch still holds the poses of the frame before. With 4 there and 7 now, cues at 5 and 7
    // both fit, and the one further down in the list is played.
    const PoseCue* last = nullptr;
    for (const PoseCue& cue : cues) {
        if (cue.clip == clip && latch.poses[cue.slot] < cue.pose && clipPose(clips, cue.slot) >= cue.pose) {
            last = &cue;
        }
    }
    // This has to follow the search, which needs the old poses. When a clip loops, its pose falls
    // and the latch falls with it, so its cues count again.
    for (s32 slot = 1; slot < clips.partCount && slot < CUE_SLOTS; slot++) {
        latch.poses[slot] = static_cast<s16>(clipPose(clips, slot));
    }
    if (last) {
        _play(enemy, task, *last, rules);
    }
    return last;
}

} // namespace

const PoseCue* playCues(const Enemy* enemy, const Task* task, std::span<const PoseCue> cues, s32 clip,
                        const AnimationContext& clips, CueLatch& latch, const CueRules& rules) {
    if (rules.countsSkipped) {
        return _playPassed(enemy, task, cues, clip, clips, latch, rules);
    }
    // Tells a pose that is still held, whose latch must stay, from a frame without any cue, which
    // clears the latch.
    bool isInCue = false;
    for (const PoseCue& cue : cues) {
        if (cue.clip != clip || clipPose(clips, cue.slot) != cue.pose) {
            continue;
        }
        isInCue = true;
        if (latch.poses[cue.slot] != cue.pose) {
            latch.poses[cue.slot] = cue.pose;
            _play(enemy, task, cue, rules);
            // A cue of another slot that fits in the same frame waits for the next one, and is
            // heard then if its pose still lasts.
            return &cue;
        }
    }
    if (!isInCue) {
        latch = {};
    }
    return nullptr;
}

void playFloorCues(const Enemy* enemy, const Task* task, const FloorSounds& sounds,
                   const AnimationContext& clips, u8& marks) {
    const AnimationRecord* const record = animationGetCurrentRecord(&clips, &clips.slots[1]);
    // Without a record `marks` stays as it is, so a mark that was set is not taken for one that is
    // over.
    if (!record) {
        return;
    }
    const u8 now = record->flags & ANIMATION_RECORD_CUE_MASK;
    // Keeps the marks that the frame before had and this one lacks. A mark held for ten frames is
    // thus heard once, in the eleventh.
    const u8 over = marks & ~now;
    marks = now;
    if (over & ANIMATION_RECORD_CUE_2) {
        enemySound(enemy, sounds.cue2, rootOf(task));
    }
    if (over & ANIMATION_RECORD_CUE_1) {
        enemySound(enemy, sounds.cue1, rootOf(task));
    }
}
