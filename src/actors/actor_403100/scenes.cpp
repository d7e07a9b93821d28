// The burner in the balcony's scenes: it comes up, breathes fire, goes away. Each command begins one, and the
// scene's script goes on by its own clock.
#include "actors/actor_403100/actor_403100.h"

#include "actors/town_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/light/lights.h"
#include "gameplay/scripts/script.h"
#include "main/tasks/session.h"
#include "vantic/libgte.h"

#include <span>

namespace actor_403100 {

namespace {

/// For whoever lets it go.
constexpr EnemyParams _gParamsWhenItLeaves = {.attacks = gActor403100Attacks, .hpMax = 4650, .exp = 1000};

// What _enter sets at once when a scene begins. The scale is only noted in Work; playScene hands
// it to poseRoot in each frame.
struct Entrance {
    Clip clip;
    VECTOR3 place;
    s16 yaw, scale;
};

// Step 0 marks the first call after a command. Each scene has to leave it in that call, mostly
// through _enter, or it would begin again in every frame.
bool _isNew(const Work& burner) {
    return burner.step == 0;
}
void _enter(Task* task, Work& burner, const Entrance& how) {
    restart(burner, how.clip);
    placeAt(task, burner, how.place, how.yaw);
    burner.scale = how.scale;
    // An earlier scene may have frozen the pose, and the new clip would not run until that is
    // undone.
    burner.isFrozen = false;
    nextStep(burner);
}

/// How far it goes in a frame, until then.
struct Pace {
    s16 until, speed;
};
// The paces have to be in rising order, as the first one whose end is still ahead counts. With
// {10, -6}, {20, -10}, frame 9 gives -6 and frame 10 gives -10. After the last one it stands
// still.
s32 _speedAt(std::span<const Pace> paces, s32 frame) {
    for (const Pace& pace : paces) {
        if (frame < pace.until) {
            return pace.speed;
        }
    }
    return 0;
}

// --- It comes to the balcony

void _comeUp(Enemy* enemy, Task* task, Work& burner) {
    constexpr Entrance BELOW = {CLIP_IMPACT, {-10000, -600, -9000}, 0, 5120};
    constexpr s32 ARRIVES = 64, SETTLES = 30;
    if (_isNew(burner)) {
        _enter(task, burner, BELOW);
        return;
    }
    const s32 frame = ++burner.frame;
    if (frame <= ARRIVES) {
        s32* const place = rootOf(task).coord.t;
        // 64 frames of 64 take x from -10000 to -5904, which is where _aim puts it next.
        place[0] += 64;
        // Half a cosine wave lifts it softly: from about -256 at the start, 512 - 768, to -1280 at
        // frame 64, -512 - 768. It replaces the height given by BELOW from the first frame on.
        place[1] = (rcos(frame * 32) >> 3) - 768;
    }
    if (frame == ARRIVES) {
        land(enemy, task, burner);
        sound(enemy, task, SOUND_JAW, JAW);
        saltreachNightMotelBalconyUpdateSceneSprites(0);
    } else if (frame == ARRIVES + SETTLES) {
        saltreachNightMotelBalconyUpdateSceneSprites(1);
    }
}

void _aim(Enemy* enemy, Task* task, Work& burner) {
    constexpr Entrance BEHIND_HOUSE = {CLIP_IMPACT, {-5904, 0, -10310}, 0, 6416};
    constexpr s32 LOOKS = 40, STRIKES = 62;
    if (_isNew(burner)) {
        _enter(task, burner, BEHIND_HOUSE);
        // The head goes with the clip until frame 40. This has to be set in the first call, as
        // playScene aims the head in this scene right from the start.
        burner.aim = AIM_AS_CLIP;
        return;
    }
    const s32 frame = ++burner.frame;
    if (frame == LOOKS) {
        burner.aim = AIM_TRACKS_FAST;
        burner.aimTarget = {-1000, 0, -2400};
    } else if (frame == STRIKES) {
        saltreachNightMotelBalconyUpdateSceneSprites(0);
        land(enemy, task, burner);
        sound(enemy, task, SOUND_JAW, JAW);
    }
}

void _advance(Enemy* enemy, Task* task, Work& burner) {
    constexpr Entrance BESIDE_HOUSE = {CLIP_ARM_SWING, {-1870, 0, -7249}, 0, 6416};
    constexpr s32 STANDS = 32, STEPS = 44, SETTLES = 56, FREEZES = 73;
    if (_isNew(burner)) {
        endBreath(burner);
        _enter(task, burner, BESIDE_HOUSE);
        return;
    }
    const s32 frame = ++burner.frame;
    if (frame <= STANDS) {
        // 32 frames of 100 bring it from z -7249 to -4049.
        rootOf(task).coord.t[2] += 100;
    } else if (frame == STEPS) {
        land(enemy, task, burner);
        saltreachNightMotelBalconyUpdateSceneSprites(1);
    } else if (frame == SETTLES) {
        saltreachNightMotelBalconyUpdateSceneSprites(0);
    } else if (frame == FREEZES) {
        // From here playScene no longer animates it, so it holds this pose until another scene
        // enters.
        burner.isFrozen = true;
    }
}

void _breathe(Enemy* enemy, Task* task, Work& burner) {
    constexpr Entrance BESIDE_DUNMO = {CLIP_FLAME_BREATH, {-1870, 0, -6000}, 0, 5120};
    constexpr SVECTOR AHEAD = {0, -32, 240, 0};
    constexpr s32 LAST_FLAME = 50;
    if (_isNew(burner)) {
        // Old flames have to go before flameFrames changes below, as that also says how many slots
        // are updated.
        endBreath(burner);
        _enter(task, burner, BESIDE_DUNMO);
        burner.aim = AIM_TRACKS_FAST;
        burner.aimTarget = {-4000, 0, 1970};
        burner.flameFrames = 28;
        return;
    }
    const s32 frame = ++burner.frame;
    if (frame == 1) {
        sound(enemy, task, SOUND_BREATH, JAW);
    }
    if (frame <= LAST_FLAME) {
        // One flame a frame for 50 frames, all harmless: they are drawn and grow, but pass through
        // walls and don't burn her.
        emitFlame(task, burner, AHEAD, true);
    }
    if (frame == LAST_FLAME) {
        stopBreath(10);
    }
}

/// Its pose stays as it was.
void _hitBalcony(Enemy* enemy, Task* task, Work& burner) {
    constexpr s32 FIRST = 14;
    constexpr u8 SPRITES[] = {0, 1, 2, 1, 2, 1, 0};
    if (_isNew(burner)) {
        // Doesn't go through _enter, which would restart a clip and move it, so the step has to be
        // advanced by hand.
        burner.isFrozen = true;
        nextStep(burner);
        return;
    }
    // Negative until frame 14, then the index into SPRITES: frames 14 to 20 show its seven
    // entries, and the range test below keeps all others out.
    const s32 shown = ++burner.frame - FIRST;
    if (shown == 0) {
        land(enemy, task, burner);
    }
    if (shown >= 0 && shown < std::ssize(SPRITES)) {
        saltreachNightMotelBalconyUpdateSceneSprites(SPRITES[shown]);
    }
}

// --- It turns away, and leaves

void _turn(Enemy* enemy, Task* task, Work& burner) {
    constexpr VECTOR3 BESIDE_BALCONY = {-900, 0, 4400};
    constexpr s32 TO_BALCONY = -1024, STEPS = 191, ENDS = 241, BLEND_FRAMES = 180;
    constexpr s32 FOREARM_X = -2055; // a hold has moved it
    if (_isNew(burner)) {
        endBreath(burner);
        // Enters with the yaw it already has, so it doesn't jump, and then eases round to -1024, a
        // quarter turn.
        _enter(task, burner, {CLIP_SCENE_TURN, BESIDE_BALCONY, burner.yaw, 5120});
        partOf(task, FOREARM).coord.t[0] = FOREARM_X;
        areaApplySavedUpdates(gSaltreachNightMotelBalconyBurnerTurnAreaUpdates);
        return;
    }
    const s32 frame = ++burner.frame;
    if (frame <= ENDS) {
        // Eased anew from the present yaw in each frame, so it needs no note of where it began.
        burner.yaw = static_cast<s16>(eased(burner.yaw, TO_BALCONY, 5));
    } else if (burner.hasSettled) {
        blendTo(burner, CLIP_WALK, BLEND_FRAMES);
    }
    if (frame == STEPS) {
        land(enemy, task, burner);
    }
}

/// The room's own flames come out of its mouth.
void _burst(const Enemy* enemy, const Task* task) {
    saltreachNightMotelBalconySpawnFlameBurst();
    sound(enemy, task, SOUND_BREATH, JAW);
}

void _throwFlames(Enemy* enemy, Task* task, Work& burner) {
    // Frames at which a burst begins and its breath stops. Both are tested for equality, and no
    // two are the same, so a frame does at most one of them.
    constexpr struct { s16 begins, ends; } BURSTS[] = {{30, 34}, {40, 48}, {60, 63}, {90, 94}};
    const s32 frame = ++burner.frame;
    for (const auto& burst : BURSTS) {
        if (frame == burst.begins) {
            _burst(enemy, task);
        } else if (frame == burst.ends) {
            stopBreath(10);
        }
    }
    // The clip's end decides when to go on, not the frame count of the bursts.
    if (burner.hasSettled) {
        restart(burner, CLIP_RETREAT_RECOVERY);
        nextStep(burner);
    }
}

void _recover(Enemy* enemy, Task* task, Work& burner) {
    const s32 frame = ++burner.frame;
    if (frame == 10) {
        _burst(enemy, task);
    } else if (frame == 14) {
        stopBreath(10);
    } else if (frame == 38) {
        sound(enemy, task, SOUND_JAW, JAW);
    }
    if (burner.hasSettled) {
        blendTo(burner, CLIP_RETREAT_WALK, 24, 24);
        // _walkAway takes its height from stride, so it has to start from 0 for the first step to
        // begin on the ground.
        burner.stride = 0;
        // Takes back the offset that _retreat has set for the time beside the balcony.
        task->extra.tmd->otOffset = 0;
        nextStep(burner);
    }
}

/// Walks on until the next command.
void _walkAway(Enemy* enemy, Task* task, Work& burner) {
    constexpr Pace TURNS[] = {{17, -52}, {47, -16}, {57, -12}, {67, -8}};
    constexpr Pace STEPS[] = {{17, -80}, {27, -20}, {37, -32}, {INT16_MAX, -64}};
    const s32 frame = ++burner.frame;
    s32* const place = rootOf(task).coord.t;
    // The mask keeps to the half of the sine that isn't negative, so it rises by up to 512 and
    // comes down again in 64 frames. The height is 0 only when stride wraps to 0, and that is when
    // the foot lands.
    burner.stride = (burner.stride + 32) & 2047;
    place[1] = -(rsin(burner.stride) >> 3);
    if (place[1] == 0) {
        land(enemy, task, burner);
    }
    // The turning ends with frame 66, while the last pace of STEPS has no end in practice, so from
    // then on it walks straight on at 64 a frame.
    burner.yaw = static_cast<s16>(burner.yaw + _speedAt(TURNS, frame));
    place[2] += _speedAt(STEPS, frame);
    place[0] -= frame <= 16 ? 8 : 0;
}

void _retreat(Enemy* enemy, Task* task, Work& burner) {
    constexpr Entrance BESIDE_BALCONY = {CLIP_FLAME_RETREAT, {-1180, 0, 4400}, 3072, 5120};
    // Step 0 is dealt with below before the table is used, so its nullptr isn't called. _walkAway
    // never advances the step, which keeps the index inside the table.
    constexpr Step* STEPS[] = {nullptr, _throwFlames, _recover, _walkAway};
    if (_isNew(burner)) {
        task->extra.tmd->otOffset = 16;
        _enter(task, burner, BESIDE_BALCONY);
        return;
    }
    STEPS[burner.step](enemy, task, burner);
}

/// It goes in bursts, as its clip does.
void _depart(Enemy* enemy, Task* task, Work& burner) {
    constexpr Entrance ON_STREET = {CLIP_DEPARTURE, {-2800, 768, -3700}, 2048, 5120};
    // One full run of these paces takes it 2462 further along z, from -3700 to -6162 in the first
    // round.
    constexpr Pace STRIDE[] = {{10, -6},   {20, -10}, {30, -18},  {50, -6},   {60, -10},
                               {70, -18},  {93, -4},  {105, -8},  {117, -16}, {129, -40},
                               {146, -24}, {156, -6}, {166, -10}, {176, -18}, {196, -6}};
    constexpr s16 GONE = 280;
    constexpr u8 VARIANT_AFTER_IT = 4;
    if (_isNew(burner)) {
        _enter(task, burner, ON_STREET);
        burner.stride = 0; // frames of it
        return;
    }
    const s32 frame = ++burner.stride;
    rootOf(task).coord.t[2] += _speedAt(STRIDE, frame);
    // The feet come down at these frames of the clip, counted by stride, so they fit again after
    // the clip has been restarted.
    if (frame == 45 || frame == 87 || frame == 180 || frame == 230) {
        land(enemy, task, burner);
    }
    if (burner.hasSettled) {
        // Clip and stride start over together; otherwise the paces would no longer match what the
        // legs do.
        restart(burner, CLIP_DEPARTURE);
        burner.stride = 0;
    }
    if (++burner.frame > GONE) {
        task->extra.tmd->flags |= TMD_HIDDEN;
        // Set ahead of the release two lines below, so the enemy already has the params with 1000
        // exp when the rewards are given.
        enemy->param = &_gParamsWhenItLeaves;
        gGameSession->location.variant = VARIANT_AFTER_IT;
        sceneReleaseBattleRefWithRewards(task, 0);
        task->state = LIFE_ENDS;
    }
}

// By SceneState
constexpr Step* _gScenes[SCENE_STATES] = {nullptr,     _comeUp, _aim,     _advance, _breathe,
                                          _hitBalcony, _turn,   _retreat, _depart,  nullptr};

} // namespace

// Plays one frame of the present scene. The scene moves the root and sets clip, yaw and aim; then
// the clip poses the joints, the head is aimed over it, and the parts are composed last. States
// without a scene of their own still go through all the posing, so the burner stays in the
// picture.
void playScene(Enemy* enemy, Task* task) {
    Work& burner = workOf<Work>(task);
    Step* const scene = _gScenes[burner.state];
    if (scene) {
        // The others leave that to their script.
        if (burner.state >= SCENE_ADVANCES && burner.state != SCENE_HITS_BALCONY) {
            // Done before the scene runs, so that the TMD_HIDDEN set at the end of _depart isn't
            // wiped out in the same frame.
            task->extra.tmd->flags = 0;
        }
        scene(enemy, task, burner);
        if (!burner.isFrozen) {
            animate(burner);
        }
    }
    poseRoot(task, burner, burner.scale);
    // Only these two scenes steer the head; in the others it stays as the clip has it. It needs
    // the root as poseRoot has just left it.
    if (burner.state == SCENE_AIMS || burner.state == SCENE_BREATHES) {
        aimHead(task, burner);
    }
    updateFlames(burner);
    composeParts(enemy, task);
    shakePicture(burner);
    // 0 means that nothing is waiting. Otherwise it counts down, and the buffer is freed once, in
    // the frame that reaches 0.
    if (burner.releaseIn && --burner.releaseIn == 0) {
        tmdFreePrimitiveBuffer(task->extra.tmd);
    }
}

// --- It gives up

/// Nobody has brought it down in time: the balcony's scene tells how it goes.
void giveUp(Enemy* enemy, Task* task) {
    Work& burner = workOf<Work>(task);
    leaveFight(enemy, burner);
    stopBreath(10);
    // The task lives on through the scene, so it has to be taken off the targets here and not when
    // it ends.
    worldTargetUnlinkNode(&enemy->node);
    evsStartScript(gActor335800BurnerRetreatSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
    become(burner, SCENE_AFTER_FIGHT);
    task->state = LIFE_PLAYS;
}

} // namespace actor_403100
