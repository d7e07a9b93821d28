// Sounds steps and raises dust as a clip's poses pass.
#include "shared/actor/cues.h"

#include "gameplay/effects/effect.h"
#include "shared/actor/creature.h"

s32 clipPose(const AnimationContext& clips, s32 slot) {
    const auto [set, record] = clips.slots[slot].currentPose.indices;
    // A captured pose belongs to no clip record and counts as pose 0, so a cue set on pose 0 would
    // match it too.
    return set == ANIMATION_SET_CAPTURED ? 0 : record & ANIMATION_POSE_CUE_INDEX_MASK;
}

void spawnDust(const Task* task, const CueDust& dust, CueGround ground) {
    const bool isDusty =
        ground == CUE_GROUND_IS_DUSTY || gRoomEffectState->roomEffectMode == ROOM_EFFECT_VIEW_ENABLED;
    if (dust.look && isDusty) {
        effectSpawn(EFFECT_DUST_PUFF, &partOf(task, dust.joint), dust.look, &dust.at);
    }
}

// Starts at most one new cue in a call. If two slots reach their cues in the same frame, the
// second sounds in the next frame, provided its pose still lasts.
void playCues(const Enemy* enemy, const Task* task, std::span<const PoseCue> cues, s32 clip,
              const AnimationContext& clips, CueLatch& latch, CueGround ground) {
    bool isInCue = false;
    for (const PoseCue& cue : cues) {
        if (cue.clip != clip || clipPose(clips, cue.slot) != cue.pose) {
            continue;
        }
        // Set before the latch is asked, so a pose held for several frames keeps its latch and
        // sounds once.
        isInCue = true;
        if (latch.poses[cue.slot] == cue.pose) {
            continue;
        }
        latch.poses[cue.slot] = cue.pose;
        for (const CueDust& dust : cue.dust) {
            spawnDust(task, dust, ground);
        }
        if (cue.sound) {
            enemySound(enemy, cue.sound, rootOf(task));
        }
        return;
    }
    if (!isInCue) {
        // No cue's pose is showing any more, so the same pose may sound again when the clip comes
        // round.
        latch = {};
    }
}

void playFloorCues(const Enemy* enemy, const Task* task, const FloorSounds& sounds,
                   const AnimationContext& clips, u8& marks) {
    const AnimationRecord* const record = animationGetCurrentRecord(&clips, &clips.slots[1]);
    if (!record) {
        return;
    }
    const u8 now = record->flags & ANIMATION_RECORD_CUE_MASK;
    // Bits set at the last look and gone now: a floor sound starts when its mark ends, not when it
    // begins. Without a record, marks keeps its old value and the end is noticed later.
    const u8 over = marks & ~now;
    marks = now;
    if (over & ANIMATION_RECORD_CUE_2) {
        enemySound(enemy, sounds.cue2, rootOf(task));
    }
    if (over & ANIMATION_RECORD_CUE_1) {
        enemySound(enemy, sounds.cue1, rootOf(task));
    }
}
