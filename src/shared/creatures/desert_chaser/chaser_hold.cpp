// How a chaser catches the heroine, and what becomes of her: a long leap throws her far, a short one pushes
// her back. She falls, gets up and is free. Where a room has an edge she may be thrown over it.
#include "gameplay/combat/attachment_state.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "gameplay/views/view.h"
#include "main/models/angles.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "shared/creatures/desert_chaser/desert_chaser.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <cstdio>
#include <cstdlib>

namespace desert_chaser {

namespace {

CY_CLIP("actor_400100", _gStingerPuppetPlayerKnockbackBackClip, KESRA_PARTS);
CY_CLIP("actor_400100", _gStingerPuppetPlayerKnockbackRecoverBackClip, KESRA_PARTS);
CY_CLIP("actor_400100", _gKesraHitBodyClip, KESRA_PARTS);
CY_CLIP("actor_400100", _gStingerPuppetPlayerKnockbackFrontClip, KESRA_PARTS);
CY_CLIP("actor_400100", _gStingerPuppetPlayerKnockbackRecoverFrontClip, KESRA_PARTS);
CY_CLIP("actor_400100", _gKesraHitHeadClip, KESRA_PARTS);

// The numbers are places in the two clip tables below, and _continue and _afterClip tell from them
// how far she has got. Place 0 is unused.
enum HeldClip : s32 {
    HELD_IS_THROWN = 1,
    HELD_GETS_UP = 2,
    HELD_IS_STRUCK = 3,
    HELD_AIMS = 4,    // after she got up
    HELD_RECOVERS = 5 // after a blow
};
/// The last two are her weapon's. She may outlive the chaser in them, so they aren't part of its memory.
AnimationSet* _gDesertChaserRearCatchPlayerAnimSets[KESRA_BANK_SETS] = {
    nullptr, &_gStingerPuppetPlayerKnockbackBackClip, &_gStingerPuppetPlayerKnockbackRecoverBackClip,
    &_gKesraHitBodyClip};
// The places after the struck clip stay empty until _playWeaponClip fills them.
AnimationSet* _gDesertChaserFrontCatchPlayerAnimSets[KESRA_BANK_SETS] = {
    nullptr, &_gStingerPuppetPlayerKnockbackFrontClip, &_gStingerPuppetPlayerKnockbackRecoverFrontClip,
    &_gKesraHitHeadClip};
constexpr s32 WEAPON_CLIP_AIM_ENTER = 7, WEAPON_CLIP_AIM_IDLE = 9;

constexpr s32 PRESSES_TO_GET_FREE = 128;
// Nearly 34 degrees to either side.
constexpr s32 CATCH_ANGLE = 384;
// Five full lunge steps of 200 add up to this.
constexpr s16 LONG_LUNGE = 1000;

constexpr s16 SLIDE_FRAMES = 14, BLOW_FRAMES = 6;
// Indexed by holdsFromBehind, so false gives 33 and true 22.
constexpr s16 GET_UP_FRAMES[] = {33, 22}; // from the front, from behind

// Over the edge
constexpr s16 EDGE_FRAMES = 6; // later she has lost her speed
// Speeds are units per frame, and down is positive. The cry frame also marks where the fall begins
// to quicken.
constexpr s16 FALL_SPEED = 250, FALL_START = 60, FALL_GROWTH = 33, CRY_FRAME = 15;
constexpr s32 ABYSS = 6000;
constexpr s32 SOUND_HER_FALL = 0x54010004;
constexpr s16 DEATH_SOUND_FRAMES = 127;
constexpr s32 FATAL_TRIES = 10;
constexpr u8 VIEW_FAR_BELOW = 8;

AnimationSet** _clips(const ChaserWork& chaser) {
    return chaser.holdsFromBehind ? _gDesertChaserRearCatchPlayerAnimSets
                                  : _gDesertChaserFrontCatchPlayerAnimSets;
}

// There is no flag of its own for the fall. The collision request serves as one: _begin enables
// it, _startFall disables it, and chaserThrow reads it too.
bool _isFalling(const PlayerHold& hold) {
    return hold.push.collisionRequests == PLAYER_ACTOR_WORLD_COLLISION_DISABLE;
}

/// Her weapon's own clip, as the table's `number`.
void _playWeaponClip(ChaserWork& chaser, HeldClip number, s32 weaponClip, s32 blendFrames) {
    // The slot must be filled before the table is given to play. The clip is looked up at this
    // moment, so it fits the weapon she has now.
    AnimationSet** const clips = _clips(chaser);
    clips[number] = playerWeaponClips()[weaponClip];
    chaser.hold.play(clips, number, blendFrames);
}

// --- She is thrown

bool _goesOverEdge(const ChaserWork& chaser, const GfxCoord& heroine) {
    // Builds without an edge leave isAtEdge null, which is why it is tested before it is called. A
    // build that sets it must set leadsOverEdge too.
    const VECTOR& push = chaser.hold.push.displacement;
    const VECTOR3 place = placeOf(heroine.coord);
    const ChaserBuild& build = *chaser.build;
    return build.isAtEdge && push.vx && push.vz && chaser.hold.frames < EDGE_FRAMES &&
           build.isAtEdge(place) && build.leadsOverEdge(place, ratan2(push.vx, push.vz));
}

// Keeps the direction of the push but gives it a fixed speed. A push of (60, 0, 80) becomes
// roughly (150, 60, 200). The height is left out before normalizing, or it would take its share of
// the 250.
void _startFall(PlayerHold& hold) {
    hold.push.collisionRequests = PLAYER_ACTOR_WORLD_COLLISION_DISABLE;
    gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
    roomEffectRequestCancelAll();
    VECTOR& push = hold.push.displacement;
    const VECTOR flat = {push.vx, 0, push.vz, 0};
    SVECTOR way;
    VectorNormalS(&flat, &way);
    push = {way.vx * FALL_SPEED >> 12, FALL_START, way.vz * FALL_SPEED >> 12, 0};
}

// hold.frames runs on from the throw. As she can only go over the edge before frame 6, the cry at
// frame 15 still lies ahead. Until then she sinks by 60 a frame; from there the speed grows by 33
// each frame, to 93, 126 and so on.
void _fall(const Enemy* enemy, const GfxCoord& chaser, PlayerHold& hold, GfxCoord& heroine) {
    hold.move();
    if (hold.frames == CRY_FRAME) {
        chaserSoundBelow(enemy, SOUND_HER_FALL, chaser);
    }
    if (heroine.coord.t[1] < ABYSS) {
        hold.push.displacement.vy += hold.frames >= CRY_FRAME ? FALL_GROWTH : 0;
        return;
    }
    heroine.coord.t[1] = ABYSS;
    heroine.composeStamp = 0;
    hold.push.displacement = {};
    // Runs once, since after a fatal blow her hp is no longer above zero.
    if (gPlayerStatus.hp > 0) {
        gGameSession->deathSoundCountdown = DEATH_SOUND_FRAMES;
        // The blow is repeated until hurt returns true, which chaserCatch treats as her being
        // felled. The limit keeps this from looping for ever.
        for (s32 i = 0; i < FATAL_TRIES && !hold.hurt(enemy, CHASER_ATTACK_FALL); i++) {
        }
    }
}

// Carries her along until something stops her. Only then is the edge considered: either the slide
// becomes a fall or it ends.
void _slide(ChaserWork& chaser, const GfxCoord& heroine) {
    PlayerHold& hold = chaser.hold;
    VECTOR& push = hold.push.displacement;
    if (!push.vx && !push.vz) {
        return;
    }
    if (hold.move()) {
        if (_goesOverEdge(chaser, heroine)) {
            _startFall(hold);
        } else {
            push = {};
        }
    } else if (hold.frames > SLIDE_FRAMES) {
        // Halving runs down to exactly zero for either sign: -1 / 2 is 0, whereas a shift would
        // stay at -1 and keep her creeping.
        push = {push.vx / 2, push.vy / 2, push.vz / 2, 0};
    }
}

// The tests stand before move, so once the push is spent or the blow is over she isn't moved at
// all.
void _pushBack(PlayerHold& hold) {
    VECTOR& push = hold.push.displacement;
    if (hold.frames < BLOW_FRAMES && (push.vx || push.vz) && hold.move()) {
        push = {};
    }
}

// Does the per-frame work of her present clip and the changes that go by frame count. Changes that
// wait for a clip's end are in _afterClip, which is why HELD_AIMS has no case here. A dead heroine
// isn't led on to the next clip.
void _continue(Enemy* enemy, const Task* task, ChaserWork& chaser, GfxCoord& heroine) {
    PlayerHold& hold = chaser.hold;
    const bool lives = gPlayerStatus.hp > 0;
    switch (hold.clip.animationId) {
    case HELD_IS_THROWN:
        if (_isFalling(hold)) {
            _fall(enemy, rootOf(task), hold, heroine);
        } else {
            _slide(chaser, heroine);
        }
        break;
    case HELD_GETS_UP:
        if (lives && hold.frames > GET_UP_FRAMES[chaser.holdsFromBehind]) {
            _playWeaponClip(chaser, HELD_AIMS, WEAPON_CLIP_AIM_ENTER, 3);
        }
        break;
    case HELD_IS_STRUCK:
        if (lives) {
            _pushBack(hold);
        }
        break;
    case HELD_RECOVERS:
        if (lives && hold.frames > BLOW_FRAMES) {
            hold.end();
        }
        break;
    }
}

void _afterClip(ChaserWork& chaser) {
    PlayerHold& hold = chaser.hold;
    switch (hold.clip.animationId) {
    case HELD_IS_THROWN:
        // While she falls, the end of the clip means nothing; she must not get up in the air.
        if (!_isFalling(hold)) {
            hold.play(_clips(chaser), HELD_GETS_UP);
        }
        break;
    case HELD_IS_STRUCK:
        _playWeaponClip(chaser, HELD_RECOVERS, WEAPON_CLIP_AIM_IDLE, 6);
        break;
    case HELD_AIMS:
        hold.end();
        break;
    }
}

// The whole push is replaced, so its speed is zero at first. chaserThrow or chaserCloseCatch sets
// the speed in its first frame.
void _begin(ChaserWork& chaser, HeldClip clip) {
    chaser.hold.push = {.collisionRequests = PLAYER_ACTOR_WORLD_COLLISION_ENABLE, .keepControl = 1};
    chaser.hold.play(_clips(chaser), clip);
}

} // namespace

void chaserSoundBelow(const Enemy* enemy, s32 sound, const GfxCoord& from) {
    const s32 pan = worldCoordGetOriginAudioPan(&from);
    // In this one view a sound loses volume to the side: a pan of -40 counts as 20 farther.
    const s32 farther = viewGetMappedIndex() == VIEW_FAR_BELOW ? std::abs(pan) / 2 : 0;
    enemySound(enemy, sound, from, {.farther = farther});
}

// One frame of the hold. It does nothing unless she is held and has a frame.
void chaserDriveHold(Enemy* enemy, Task* task, ChaserWork& chaser) {
    PlayerHold& hold = chaser.hold;
    GfxCoord* const heroine = heroineFrame();
    if (!hold.isOn || !heroine) {
        return;
    }
    const s32 height = rootOf(task).coord.t[1];
    // Keeps her on the chaser's level when they differ by more than the build allows. A falling
    // heroine is left out, or she would be lifted back at once.
    if (!chaser.isIn(chaser.build->unseen) && !_isFalling(hold) &&
        std::abs(heroine->coord.t[1] - height) > chaser.build->heldStep) {
        heroine->coord.t[1] = height;
        heroine->composeStamp = 0;
    }
    hold.frames++;
    _continue(enemy, task, chaser, *heroine);
    // A clip that has just begun tells nothing yet.
    if (hold.isOn && hold.frames && gPlayerStatus.hp > 0 && !hold.isPlaying()) {
        _afterClip(chaser);
    }
}

// Catches only what is nearly straight ahead. The chaser's heading plus half a turn is the
// direction from her to it.
bool chaserTryCatch(Enemy* enemy, Task* task, ChaserWork& chaser) {
    const GfxCoord& root = rootOf(task);
    return std::abs(turnToHer(root)) < CATCH_ANGLE &&
           chaserCatch(enemy, chaser, headingOf(root.coord) + HALF_TURN, PRESSES_TO_GET_FREE);
}

// Returns false without changing the chaser when there is no player, she is scripted, or she can't
// be seized. On true she is held or already felled, and the chaser has its next state.
bool chaserCatch(Enemy* enemy, ChaserWork& chaser, s32 towardsIt, s32 pressesToGetFree) {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!player || gameActorOf(player)->mode == GAME_ACTOR_MODE_SCRIPTED) {
        return false;
    }
    GameActor& actor = *gameActorOf(player);
    if (chaser.build->logsCatches) {
        std::printf("EM01 PLAYER WORK %d, %d\n", actor.mode, actor.state);
    }
    if (!chaser.hold.seize(pressesToGetFree)) {
        return false;
    }
    // She faces it, or turns her back to it.
    const s32 turn = yawDifference(headingOf(modelObjectFrameOf(player)->coord), towardsIt);
    // If she heads for 0 and the chaser is towards 2048, the difference is half a turn: caught
    // from behind. She is then turned to 4096, squarely away from it.
    chaser.holdsFromBehind = std::abs(turn) >= QUARTER_TURN;
    chaser.hold.turnHer(towardsIt + (chaser.holdsFromBehind ? HALF_TURN : 0));

    // Each front attack is followed by its counterpart from behind, so adding 1 selects that one.
    const s32 side = chaser.holdsFromBehind ? 1 : 0;
    // The distance of the lunge decides: from 1000 on she is thrown, below that she is struck and
    // pushed back.
    if (chaser.lungeDistance >= LONG_LUNGE) {
        chaser.hold.hurtInGrip(enemy, CHASER_ATTACK_THROW + side);
        _begin(chaser, HELD_IS_THROWN);
        chaser.become(CHASER_THROWS);
    } else {
        if (chaser.hold.hurt(enemy, CHASER_ATTACK_CATCH + side)) {
            chaser.hold.end(); // she falls on the spot
        } else {
            _begin(chaser, HELD_IS_STRUCK);
        }
        chaser.become(CHASER_CATCHES);
    }
    return true;
}

} // namespace desert_chaser
