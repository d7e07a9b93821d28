// The burner grows weak, and is beaten: it sinks into the ground among smoke and fire.
#include "actors/actor_403100/actor_403100.h"

#include "actors/bosses.h"
#include "gameplay/animation/texture_upload.h"
#include "gameplay/effects/effect.h"
#include "gameplay/light/lights.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"

#include <iterator>

namespace actor_403100 {

namespace {

// --- It grows weak: once a fight one sees it close by

constexpr u16 BURNT_WIDTH = 30, BURNT_HEIGHT = 130;
u16 _gActor403100LowHealthTextureWords[BURNT_WIDTH * BURNT_HEIGHT];
CY_ARRAY("actor_403100_image_21954", _gActor403100LowHealthTextureWords);
// gpuUploadImages() is given no count; the row with operation 0xFF and no pixels closes the list.
constexpr GpuImageUpload _gActor403100LowHealthTextureUploads[] = {
    {.destination = {384, 256, BURNT_WIDTH, BURNT_HEIGHT}, .pixels = _gActor403100LowHealthTextureWords},
    {.operation = 0xFF}};

// Its x equals LANE in fight.cpp, so that _keepLane(), which still runs during this scene, doesn't
// pull it sideways.
constexpr VECTOR3 BEFORE_CAMERA = {-1100, -5000, 10000};
constexpr s32 YAW = 2560;
constexpr u8 VIEW = 24;

void _beginWeakness(Enemy* enemy, Task* task, Work& burner) {
    gGameSession->suppressViewTriggers = 0;
    task->extra.tmd->otOffset = 0;
    becomeUnseen(enemy);
    // Time has run out, so it gives up instead of showing the scene. This is decided before
    // anything is saved or unlinked, so there is nothing to put back. _act() sees the changed task
    // state and ends its frame.
    if (burner.framesLeft < 0) {
        become(burner, SCENE_AFTER_FIGHT);
        task->state = LIFE_GIVES_UP;
        return;
    }
    worldTargetUnlinkNode(&enemy->node);
    endBreath(burner);
    // View, root and yaw are saved before placeAt() and setView() overwrite them; _showWeakness()
    // restores all three.
    burner.viewBefore = gGameSession->location.view;
    burner.rootBefore = rootOf(task).coord;
    burner.yawBefore = burner.yaw;
    // hasShownWeakness keeps _act() from starting this again, and isOpen keeps it from calling
    // _die() even if hp is at 0.
    burner.hasShownWeakness = burner.isOpen = burner.hidesHud = true;
    // While it stands, _walk() returns before it writes the height. With another walk the -5000 of
    // BEFORE_CAMERA would be replaced by the stride's.
    burner.walk = WALK_STANDS;
    burner.aim = AIM_AS_CLIP;
    burner.armPitch = burner.armYaw = 0;
    burner.forearmTurn = {};
    placeAt(task, burner, BEFORE_CAMERA, YAW);
    restart(burner, CLIP_WEAKENS);
    setView(VIEW);
    gGameSession->hideHud = 1;
    burner.blow.handOver();
    playerActorSetScriptedControl(0);
    burner.hold.isOn = true;
    sound(enemy, task, SOUND_WEAKENS, JAW);
    nextStep(burner);
}

void _showWeakness(Enemy* enemy, Task* task, Work& burner) {
    constexpr s32 BURNS = 100, CRIES = 270;
    const s32 frame = ++burner.frame;
    if (frame == BURNS) {
        gpuUploadImages(_gActor403100LowHealthTextureUploads);
    } else if (frame == CRIES) {
        sound(enemy, task, SOUND_ATTACK, JAW);
    }
    placeAt(task, burner, BEFORE_CAMERA, YAW);
    setView(VIEW);
    // The end of the clip isn't asked for in the first frame, right after its restart. The root is
    // restored further down because placeAt() has just moved it in this same frame.
    if (frame > 1 && burner.hasEnded) {
        worldTargetLinkNode(&enemy->node);
        enemy->node.state.parts.flags = WORLD_TARGET_HIDE_HP;
        letGo(burner, burner.viewBefore, PLAYER_ACTOR_END_SCRIPTED_KEEP_ROOT_OFFSET);
        rootOf(task).coord = burner.rootBefore;
        burner.yaw = burner.yawBefore;
        become(burner, FIGHT_APPROACHES);
    }
}

constexpr Step* _gWeaknessSteps[] = {_beginWeakness, _showWeakness};

// --- It is beaten

struct GroundPoint {
    s16 x, z;
};
constexpr GroundPoint _gActor403100FloorPuffPoints[] = {
    {-1312, 6720}, {-3488, 5024}, {-3136, 3744}, {-1536, 672}, {-2016, 1952}};

/// Smoke rises there for a while. Null when there is no memory.
Task* _smokeAt(s32 point) {
    // Row 1 of the descriptors is the smoke. Its height is 0, the ground, whatever the burner's
    // own height is.
    Task* const smoke = taskSpawnFromTable(gActor403100TaskDescriptors, 1, 0, 0);
    if (smoke) {
        s32* const place = rootOf(smoke).coord.t;
        place[0] = _gActor403100FloorPuffPoints[point].x;
        place[1] = 0;
        place[2] = _gActor403100FloorPuffPoints[point].z;
    }
    return smoke;
}

void _begin(Enemy* enemy, Task*, Work& burner) {
    worldTargetUnlinkNode(&enemy->node);
    endBreath(burner);
    blendTo(burner, CLIP_DEFEAT, 32);
    // The same as SCALE in fight.cpp, so its size doesn't jump when sink() takes over the posing.
    burner.scale = 5120;
    burner.armPitch = burner.armYaw = 0;
    nextStep(burner);
}

void _sink(Enemy*, Task* task, Work& burner) {
    constexpr s32 SMOKES = 130, SINKS = 160, BURNS = 300, EACH = 64;
    constexpr VECTOR3 IN_GROUND = {-2600, 5008, 4400};
    const s32 frame = ++burner.frame;
    // Y grows downwards. Frames 160 to 300 are 141 steps of 10, so it sinks by 1410 before it is
    // placed anew.
    rootOf(task).coord.t[1] += frame >= SINKS ? 10 : 0;
    // The multiples of 64 from 130 up to 300 are 192 and 256: two rounds of five puffs.
    if (frame >= SMOKES && frame % EACH == 0) {
        for (s32 point = 0; point < std::ssize(_gActor403100FloorPuffPoints); point++) {
            _smokeAt(point);
        }
    }
    if (frame == BURNS) {
        burner.scale = 5632;
        placeAt(task, burner, IN_GROUND, -1712);
        restart(burner, CLIP_SQUEEZE);
        burner.armPitch = -320;
        burner.armYaw = -256;
        nextStep(burner);
    }
}

void _burn(Enemy* enemy, Task* task, Work& burner) {
    constexpr s32 FRAMES = 190;
    constexpr struct {
        s16 each, at, point;
    } SMOKE[] = {{128, 40, 0}, {64, 32, 1}, {128, 8, 2}, {128, 64, 4}};
    constexpr struct {
        s16 frame, look;
        SVECTOR offset;
    } FIRES[] = {
        {2, 3, {1400, -4000, -2800, 0}}, {30, 4, {1000, -4000, -4400, 0}}, {60, 5, {0, -4000, -4000, 0}}};
    // Counts from 0, unlike the other steps, which count first. The step runs 190 times, so the
    // root goes from 5008 down to 7288 and the arm's pitch from -320 to -700.
    const s32 frame = burner.frame++;
    burner.armPitch -= 2;
    rootOf(task).coord.t[1] += 12;
    // Each puff has a period and an offset within it: {64, 32, 1} comes at frames 32, 96 and 160,
    // while {128, 64, 4} comes once, since 192 is past the end.
    for (const auto& smoke : SMOKE) {
        if (frame % smoke.each == smoke.at) {
            _smokeAt(smoke.point);
        }
    }
    for (const auto& fire : FIRES) {
        // The puff also carries the fire, which is left out when there was no memory for it.
        Task* const smoke = frame == fire.frame ? _smokeAt(1) : nullptr;
        if (smoke) {
            // The puff has only just been given its place. Clearing the stamp has its matrix
            // composed anew, so that the fire starts there and not at an older position.
            rootOf(smoke).composeStamp = 0;
            actorRenderComposeCoord(&rootOf(smoke));
            effectSpawn(EFFECT_CORPSE_BURN, &rootOf(smoke), fire.look, &fire.offset);
        }
    }
    if (burner.frame == FRAMES) {
        gameFlagSetNibble(GAME_FLAG_BURNER_DEFEATED, 1);
        enemy->recs = nullptr;
        nextStep(burner);
    }
}

void _end(Enemy*, Task* task, Work& burner) {
    constexpr s32 PAYS = 19, GONE = 361;
    // The reward is paid once, at frame 19. The hidden task then lives on for 342 frames before it
    // ends.
    const s32 frame = ++burner.frame;
    if (frame == PAYS) {
        task->extra.tmd->flags |= TMD_HIDDEN; // behind white: its horns still stand out of the ground
        sceneReleaseBattleRefWithRewards(task, 0);
    } else if (frame == GONE) {
        task->state = LIFE_ENDS;
    }
}

// Played in this order. frame starts afresh with each step: _sink leaves at 300, yet _burn waits
// for 190.
constexpr Step* _gActor403100DefeatSteps[] = {_begin, _sink, _burn, _end};

} // namespace

void weaken(Enemy* enemy, Task* task, Work& burner) {
    runSteps<_gWeaknessSteps>(enemy, task, burner);
}

// Takes the place of fight() once it is beaten: no hits, no walking and no aiming of the head. The
// step runs first, so that a new clip, scale or place shows in the same frame, and the parts are
// composed after the arm is turned.
void sink(Enemy* enemy, Task* task) {
    Work& burner = workOf<Work>(task);
    runSteps<_gActor403100DefeatSteps>(enemy, task, burner);
    animate(burner);
    poseRoot(task, burner, burner.scale);
    turnUpperArm(task, burner);
    composeParts(enemy, task);
    shakePicture(burner);
}

} // namespace actor_403100
