/*
 * Takes the heroine through a blow one step a frame, with a hold that plays her clips and is ended
 * after the last.
 */
#include "shared/grips/blow.h"

#include "gameplay/heroine/player_actor.h"
#include "main/saves/savedata.h"

namespace {

enum BlowStep : u8 { BLOW_HANGS, BLOW_FALLS, BLOW_GETS_UP };

} // namespace

void PlayerBlow::strike(AnimationSet** clips, s32 number, s32 framesStill) {
    hold.passesWalls = true;
    if (hold.playWithoutPresses(clips, number)) {
        stillFrames = static_cast<s16>(framesStill);
        step = BLOW_HANGS;
    }
}

void PlayerBlow::run() {
    constexpr s32 BLEND_FRAMES = 3;
    if (!isOn() || gPlayerStatus.hp <= 0) {
        return;
    }
    if (step == BLOW_HANGS) {
        // Starting the clip again in each frame keeps her in its first pose. With framesStill 2
        // that happens in three runs: the count goes 1, 0, -1, and then she falls.
        hold.playWithoutPresses(hold.clip.source.sets, hold.clip.animationId);
        step = --stillFrames < 0 ? BLOW_FALLS : BLOW_HANGS;
    } else if (hold.frames++ && !hold.isPlaying()) {
        if (step == BLOW_FALLS) {
            hold.play(playerWeaponClips(), PLAYER_ANIMATION_AIM_ENTER, BLEND_FRAMES);
            step = BLOW_GETS_UP;
        } else {
            hold.end();
        }
    }
}
