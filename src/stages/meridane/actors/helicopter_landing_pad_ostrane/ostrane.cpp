// Ostrane on the landing pad: what he is made of, the walls that keep her off him, and what the room's scenes
// tell him.
#include "stages/meridane/actors/helicopter_landing_pad_ostrane/ostrane.h"

#include "gameplay/collision/grid_patch.h"
#include "gameplay/effects/room_effect_ids.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/models/model_textures.h"
#include "main/sound/sound.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/clip_list.h"
#include "shared/kit/attach.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/creature_states.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>

namespace landing_pad_ostrane {

namespace {

// --- Data from the disc

#define MODULE "helicopter_landing_pad_ostrane"

// The names stand in the order of Clip, whose values pick from this list: the 33 of them are 1 to
// 33, from CLIP_STANDS on, and the entry for CLIP_NONE at 0 makes 34. A clip put in or moved here
// has to be put in or moved in the enum too, since states and scenes ask for clips by those
// numbers.
CLIP_LIST(_gClips, MODULE, OSTRANE_PARTS, //
          _gGolemOstraneHelipadPatrolIdleClip, _gGolemOstraneHelipadWalkStartClip,
          _gGolemOstraneHelipadWalkClip, _gGolemOstraneHelipadWalkFireClip, _gGolemOstraneHelipadBackstepClip,
          _gGolemAdvanceClip, _gGolemOstraneHelipadLethalStrikeClip, _gGolemOstraneHelipadSlashFirstClip,
          _gGolemOstraneHelipadSlashSecondClip, _gGolemOstraneHelipadSlashWindupClip,
          _gGolemPawnBeamSwordChargeWindupClip, _gGolemPawnBeamSwordChargeRunClip,
          _gGolemPawnBeamSwordChargeSlashClip, _gGolemOstraneHelipadFlameWindupClip,
          _gGolemOstraneHelipadFlameLungeClip, _gGolemOstraneHelipadRecoilClip, _gGolemRecoilFrontClip,
          _gGolemScreamRecoverClip, _gGolemBuildupClip, _gGolemRecoilBehindClip,
          _gGolemOstraneHelipadShotgunResponseStartClip, _gGolemOstraneHelipadShotgunResponseWalkClip,
          _gGolemOstraneHelipadShotgunResponseEndClip, _gGolemOstraneHelipadDeathClip,
          _gGolemOstraneHelipadSlashRecoverClip, _gGolemOstraneHelipadFightStartClip,
          _gGolemOstraneHelipadGrenadeThrowClip, _gGolemOstraneHelipadEvent1Clip,
          _gGolemOstraneHelipadEvent2Clip, _gGolemOstraneHelipadPropRevealClip,
          _gGolemOstraneHelipadPropTossClip, _gGolemOstraneHelipadEvent5Clip,
          _gGolemOstraneHelipadEvent6Clip);
// This notices a missing or surplus name, but not two that have changed places.
static_assert(std::size(_gClips) == CLIPS);

CY_MODEL(MODULE, _gGolemGrenade, 1);
CY_MODEL(MODULE, _gHelicopterLandingPadOstraneTransformerCableModel, 11);

// Three walls around him, as they stand in his own frame, and one that the pad has as long as he fights. The
// room's mesh begins with places for them.
SVECTOR _gWallNormals[3], _gWallCorners[12];
WorldCollisionGridFace _gWallFaces[3];
CY_ARRAY(MODULE "_collision_35DA4", _gWallNormals);
CY_ARRAY(MODULE "_collision_35DBC", _gWallCorners);
CY_ARRAY(MODULE "_collision_35E1C", _gWallFaces);
SVECTOR _gFenceNormals[1], _gFenceCorners[4];
WorldCollisionGridFace _gFenceFaces[1];
CY_ARRAY(MODULE "_collision_35E40", _gFenceNormals);
CY_ARRAY(MODULE "_collision_35E48", _gFenceCorners);
CY_ARRAY(MODULE "_collision_35E68", _gFenceFaces);

// The fence's places in the mesh follow directly on those of the walls: normal 3, corner 12 and
// face 3 are its first. They are taken from the sizes of the wall arrays, so the two patches can't
// overlap when those change.
constexpr GridPatch _gFence = {.normals = _gFenceNormals,
                               .vertices = _gFenceCorners,
                               .faces = _gFenceFaces,
                               .firstNormal = std::size(_gWallNormals),
                               .normalCount = std::size(_gFenceNormals),
                               .firstVertex = std::size(_gWallCorners),
                               .vertexCount = std::size(_gFenceCorners),
                               .firstFace = std::size(_gWallFaces),
                               .faceCount = std::size(_gFenceFaces)};
// Without any first places given, this grid starts at 0 in each list, ahead of the fence.
const WorldCollisionGrid _gWalls = {
    .normals = _gWallNormals, .vertices = _gWallCorners, .faces = _gWallFaces};

// --- His numbers

constexpr EnemyParams _gParams = {
    .attacks = ATTACKS, .hpMax = 1600, .exp = 500, .bp = 800, .mp = 30, .critChance = 50, .buildupSteps = 3};

constexpr u8 FOREARM = 7;
constexpr BodySpec _gHurt = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                             .frame = OSTRANE_CHEST,
                             .radius = 450,
                             .key = WORLD_COLLISION_KIND_ENEMY << 16 | 27,
                             .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};
// The frame is left out, because it depends on whether the sword could be attached; `_giveSword`
// fills it in.
constexpr BodySpec _gBlade = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .pos = {-320, 128, 0, 0}, .radius = 400};
constexpr BodySpec _gForearm = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .frame = FOREARM, .radius = 400};

constexpr AttachedPart _gProp = {
    .row = ROW_PROP, .joint = OSTRANE_LEFT_HAND, .depth = 0, .hasOwnTextures = true};
constexpr AttachedPart _gSword = {.row = ROW_SWORD, .joint = OSTRANE_RIGHT_HAND, .depth = 0};
constexpr AttachedPart _gChestPiece = {.row = ROW_CHEST_PIECE, .joint = OSTRANE_CHEST, .depth = 0};

// --- The pad's walls

void _standWalls() {
    // The identity leaves the walls at the room's origin, unturned. They stand like this before
    // the fight and after it; in between `moveWalls` carries them along.
    gridPatchApplyBoxAround(_gWalls, IDENTITY);
}

// Overwrites the fence's normal and its four corners with zeros, so that its face has no extent
// left. NOWHERE serves for both lists and therefore needs as many entries as the longer one, the
// corners. The face count of 0 leaves the face's own record out of the patch.
void _openFence() {
    constexpr SVECTOR NOWHERE[4] = {};
    GridPatch opened = _gFence;
    opened.normals = opened.vertices = NOWHERE;
    opened.faceCount = 0;
    gridPatchApply(opened, {});
}

// --- The detonator, which he has in scenes alone

void _holdProp(GfxCoord& prop, GfxCoord& hand) {
    prop.coord = IDENTITY;
    prop.parent = &hand;
    prop.composeStamp = 0;
}

/// Twice up and back into his hand.
void _toss(GfxCoord& prop, GfxCoord& hand, Work& ostrane) {
    constexpr s32 TOSS = 40, LEAVES_HAND = 15, HIGHEST = 27, IS_CAUGHT = 2 * TOSS + 2, HEIGHT = 432;
    const s32 frame = ostrane.rig.frame, phase = frame % TOSS;
    if (frame == IS_CAUGHT || (frame < 2 * TOSS && phase < LEAVES_HAND)) {
        _holdProp(prop, hand);
        // The last frame in the hand fixes the place from which it flies. That is taken in the
        // room's coordinates, so the hand may move on without dragging the prop along.
        if (phase == LEAVES_HAND - 1) {
            ostrane.tossed = inRoom(hand);
        }
    } else if (frame < 2 * TOSS) {
        // A parabola with y pointing down. At phase 15, fromTop is -12 and 3 * 144 - 432 = 0, the
        // height of the hand; at phase 27 it is -432, the highest point; at phase 39 it is 0
        // again.
        const s32 fromTop = phase - HIGHEST;
        prop.coord = ostrane.tossed;
        prop.coord.t[1] += 3 * fromTop * fromTop - HEIGHT;
        prop.parent = &gGfxViewCoord;
        prop.composeStamp = 0;
    }
}

// Follows the clip and frame in the body's Work, having no clock of its own. Any clip of the fight
// hides the prop. Frame 200 of CLIP_SHOWS_DETONATOR uncovers it, and it stays visible through the
// other scene clips, as nothing there hides it; the toss itself doesn't uncover it.
void _propTask(Task* prop) {
    constexpr s16 IS_SHOWN = 200;
    const Task* const body = prop->parent;
    Work& ostrane = workOf<Work>(body);
    if (ostrane.rig.clip < CLIP_FIRST_OF_SCENES) {
        prop->extra.tmd->flags = TMD_HIDDEN;
    } else if (ostrane.rig.clip == CLIP_SHOWS_DETONATOR && ostrane.rig.frame == IS_SHOWN) {
        prop->extra.tmd->flags = 0;
    } else if (ostrane.rig.clip == CLIP_TOSSES_DETONATOR) {
        _toss(rootOf(prop), partOf(body, OSTRANE_LEFT_HAND), ostrane);
    }
}

// --- Scenes

void _playScene(Enemy* enemy, Task* task, Work& ostrane) {
    // Stands in for `fight` while a scene runs, so it has to do the fight's upkeep itself: count
    // the frame, tick the slots, light the model and tell the flame.
    constexpr s16 LIGHTS = 210, BURNS_FOR = 255;
    enemy->node.state.parts.flags = WORLD_TARGET_NOT_LOCKABLE;
    ClipPlayerState& rig = ostrane.rig;
    // Compared before the frame is counted up, so the sword is lit once, at frame 210 of this one
    // clip. Nothing is armed: this flame is for show.
    if (rig.clip == CLIP_LIGHTS_SWORD_IN_SCENE && rig.frame == LIGHTS) {
        ostrane.flame = FLAME_BURNS;
        ostrane.flameFrames = BURNS_FOR;
        enemySound(enemy, SOUND_FIRE, rootOf(task));
        startLoop(enemy, task, ostrane.sceneFlameLoop, SOUND_SCENE_FLAME_LOOP);
    }
    rig.frame++;
    for (s32 slot = rig.firstPart(); slot < rig.context.partCount; slot++) {
        animationTickSlot(&rig.context, slot);
    }
    rootOf(task).composeStamp = 0;
    relight(enemy, task);
    showFlame(ostrane);
}

// A scene comes first, even when he is awake: the fight stands still meanwhile and goes on from
// the same state. Asleep and without a scene he does nothing.
void _update(Enemy* enemy, Task* task) {
    Work& ostrane = workOf<Work>(task);
    if (gGameSession->eventState) {
        _playScene(enemy, task, ostrane);
    } else if (ostrane.isAwake) {
        fight(enemy, task, ostrane);
    }
}

// --- Messages

/// By numbers of their own. The fight begins them anew should it find them playing.
s32 _playSceneClip(Task* task, const AnimationPlayRequest& request) {
    constexpr s32 BLEND_FRAMES = 8;
    // Requests count from 1: number 1 gives clip 28, the first of the scenes, and 6 gives 33, the
    // last. 0 would give 27, the throw of the fight, and is turned away, as is 7. The answer is 0
    // either way, so the sender can't tell.
    const s32 clip = request.animationId + CLIP_FIRST_OF_SCENES - 1;
    if (clip < CLIP_FIRST_OF_SCENES || clip >= CLIPS) {
        return 0;
    }
    ClipPlayerState& rig = workOf<Work>(task).rig;
    rig.clip = static_cast<s16>(clip);
    rig.frame = 0;
    for (s32 slot = rig.firstPart(); slot < rig.context.partCount; slot++) {
        animationSeekSlotWithBlend(&rig.context, slot, clip, 0, request.blend ? BLEND_FRAMES : 0);
    }
    return 0;
}

/// The battle lasts until the room ends it, however often a scene and its shorter form say so.
void _appear(Work& ostrane) {
    // `_activate` sets isAwake after this call, so the first message finds it false and takes the
    // reference, and repeated ones take no more. OSTRANE_FIGHTS wakes him without taking one, so
    // this command has to come first.
    if (!ostrane.isAwake) {
        sceneAcquireBattleRef(0);
    }
}

// Puts everything back to the opening, whatever the scenes left: state, lap, place and clip. From
// here on his body can be hit and he can be locked on to, since the new flags replace
// WORLD_TARGET_NOT_LOCKABLE.
void _beginFight(Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s32 STARTS_AT = 4600;
    constexpr s16 BURNS_FOR = 240;
    ostrane.state = OPENS;
    ostrane.step = 0;
    ostrane.speed = 0;
    ostrane.lap = STARTS_AT;
    setBodyOn(ostrane.hurt.body, true);
    enemy->node.state.parts.flags = WORLD_TARGET_HIDE_HP;
    GfxCoord& root = rootOf(task);
    gfxRotMatrixY(&root.coord, FACING_EAST, 1);
    root.coord.t[0] = root.coord.t[1] = root.coord.t[2] = 0;
    root.composeStamp = 0;
    ClipPlayerState& rig = ostrane.rig;
    // Both are set, and the slots are reset without a blend, so the opening starts at once from
    // its first frame. `openFight` takes its times from this clip.
    rig.clip = rig.playing = CLIP_FIGHT_BEGINS;
    rig.frame = 0;
    for (s32 slot = rig.firstPart(); slot < rig.context.partCount; slot++) {
        animationResetSlot(&rig.context, slot, CLIP_FIGHT_BEGINS);
    }
    // A sword that a scene has already lit keeps its flame and its remaining frames. Otherwise it
    // is lit here for 240 frames and armed with the weak ATTACK_FLAME, until the first slash arms
    // it anew.
    if (ostrane.flame == FLAME_OFF) {
        ostrane.flame = FLAME_BURNS;
        ostrane.flameFrames = BURNS_FOR;
        arm(enemy, ostrane, ATTACK_FLAME);
        startLoop(enemy, task, ostrane.flameLoop, SOUND_FLAME_LOOP);
        showFlame(ostrane);
    }
}

// Undoes what the fight has turned on, but keeps his task, his parts and his Work, which
// `_release` gives back later. The jet may be gone already, so it is asked for first; after its
// last order the handle is emptied, and nothing here speaks to it again.
void _leave(Enemy* enemy, Work& ostrane) {
    if (const EffectWork* const jet = effectIfAlive(ostrane.jet)) {
        jet->task->spawnArg1 = FLAME_IS_RELEASED;
    }
    ostrane.jet = {};
    setBodyOn(ostrane.hurt.body, false);
    disarm(ostrane);
    enemy->node.state.parts.flags = WORLD_TARGET_NOT_LOCKABLE;
    stopLoops(ostrane);
    _standWalls();
    _openFence();
}

// An unknown command returns before isAwake and the model's flags are touched. The three known
// ones share the end: two wake and show him, and OSTRANE_IS_OVER puts him to sleep and hides him.
s32 _activate(Task* task, s32 command) {
    Enemy* const enemy = enemyOf(task);
    Work& ostrane = workOf<Work>(task);
    if (command == OSTRANE_APPEARS) {
        _appear(ostrane);
    } else if (command == OSTRANE_FIGHTS) {
        _beginFight(enemy, task, ostrane);
    } else if (command == OSTRANE_IS_OVER) {
        _leave(enemy, ostrane);
    } else {
        return 0;
    }
    ostrane.isAwake = command != OSTRANE_IS_OVER;
    task->extra.tmd->flags = ostrane.isAwake ? 0 : TMD_HIDDEN;
    return 0;
}

// Asks whether he is beaten, not whether he is awake or visible: hidden before his scene, he
// counts as present.
s32 _isPresent(Task* task) {
    return !workOf<Work>(task).isBeaten;
}

/// She has pressed buttons often enough.
s32 _letGo(Task* task) {
    // Once she is dead, the buttons no longer free her.
    if (gPlayerStatus.hp > 0) {
        workOf<Work>(task).isSheFree = true;
    }
    return 0;
}

constexpr TaskMessageEntry _gBodyMessages[] = {
    {ACTOR_MESSAGE_RELEASE_HOLD, onMessage<_letGo>},
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_playSceneClip>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceRotMatrix>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<actorMsgShow>},
    {OSTRANE_MESSAGE_ACTIVATE, onMessage<_activate>},
    {ACTOR_MESSAGE_IS_PRESENT, onMessage<_isPresent>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- He comes, and goes

/// However that happens, the pad is as it was, and nothing of him is heard.
void _release(Task* task) {
    // Also runs after `_leave`, and then finds the loops at 0, which `stopLoop` passes over.
    // `creatureRelease` comes last, because the calls before it still use his Work.
    Work& ostrane = workOf<Work>(task);
    stopLoops(ostrane);
    forgetLastBlow(ostrane);
    gridPatchEndBox(_gWalls);
    gridPatchEnd(_gFence);
    creatureRelease<Work>(task);
}

/// His sword, with the flame that follows it.
void _giveSword(Task* task, Work& ostrane) {
    // If the sword can't be attached, his right hand takes its place as holder of the blade's body
    // and of the jet, and he strikes all the same. With a sword, both hang on its frame 0.
    Task* const sword = attachPart(task, gHelicopterLandingPadOstraneTaskDescriptors, _gSword);
    const Task* const holder = sword ? sword : task;
    const s32 frame = sword ? 0 : OSTRANE_RIGHT_HAND;
    BodySpec blade = _gBlade;
    blade.frame = frame;
    linkBody(holder, ostrane.blade, blade);
    // The forearm gets no contacts of its own but shares the blade's, so a hit by either is read
    // in one place.
    creatureLinkBody(task, ostrane.forearm, ostrane.blade.contacts, std::size(ostrane.blade.contacts),
                     _gForearm);
    // The jet is made once, unlit, and kept; later it is told what to do through its argument
    // instead of being made anew for each flame.
    ostrane.jet = effectKeep(
        landingPadSpawnEffect(task, EFFECT_HELICOPTER_LANDING_PAD_OSTRANE_FLAME_JET | EFFECT_WITHOUT_LIMIT,
                              &partOf(holder, frame), FLAME_OFF));
}

/// It has a palette of its own, two rows below his.
void _giveProp(Task* task) {
    constexpr s32 ROWS_BELOW = 2;
    if (const Task* const prop = attachPart(task, gHelicopterLandingPadOstraneTaskDescriptors, _gProp)) {
        TmdObject& model = *prop->extra.tmd;
        tmdSetTextureOffsets(&model, model.texturePageOffset, model.clutRowOffset + ROWS_BELOW);
    }
}

// Makes all of him at once, but hidden, not lockable and outside the battle, until the messages
// bring him in. The parts and the transformers are made here as well, so a scene can show them
// before he fights.
void _begin(Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s32 TRANSFORMERS = 3;
    task->release = _release;
    enemyBegin(enemy, task, _gParams,
               {.frame = OSTRANE_CHEST,
                .contacts = ostrane.hurt.contacts,
                .lockState = WORLD_TARGET_NOT_LOCKABLE,
                .isOutOfBattle = true});
    task->extra.tmd->flags = TMD_HIDDEN;
    ostrane.hits.effect = {.coord = &partOf(task, OSTRANE_CHEST), .spawnArgLo = 1024, .spawnArgHi = 2};
    ostrane.rig.start(_gClips, task, CLIP_STANDS);
    linkBody(task, ostrane.hurt, _gHurt);

    TaskDesc* const table = gHelicopterLandingPadOstraneTaskDescriptors;
    _giveProp(task);
    _giveSword(task, ostrane);
    attachPart(task, table, _gChestPiece);
    for (s32 number = 0; number != TRANSFORMERS; number++) {
        // The number goes along as the argument, 0 to 2, and tells the three transformers apart.
        enemySpawnFromTable(table, ROW_TRANSFORMER, number, enemy);
    }
    enemySpawnFromTable(table, ROW_SOURCE, 0, enemy);

    task->msgTable = _gBodyMessages;
    _standWalls();
    gridPatchApply(_gFence, {});
}

constexpr EnemyTaskFunc _gStateHandlers[] = {creatureSpawn<Work, _begin>, _update};

} // namespace

// Called with his root matrix. ApplyMatrix turns MIDDLE by the matrix without adding its
// translation, so that is added by hand. Unturned at (5800, 0, 5800), he gets the middle at x =
// 5200 and z = 6440, and z is cut to 6000. The turn itself is kept from `root`.
void moveWalls(const MATRIX& root) {
    constexpr SVECTOR MIDDLE = {-600, 0, 640, 0};
    constexpr s32 FARTHEST = 6000; // they stay on the pad
    MATRIX place = root;
    VECTOR ahead;
    ApplyMatrix(&root, &MIDDLE, &ahead);
    placeAt(place, std::clamp(root.t[0] + ahead.vx, -FARTHEST, FARTHEST), root.t[1] + ahead.vy,
            std::clamp(root.t[2] + ahead.vz, -FARTHEST, FARTHEST));
    gridPatchApplyBoxAround(_gWalls, place);
}

void startLoop(const Enemy* enemy, const Task* task, s32& loop, Sound sound) {
    // Builds the key by which `stopLoop` will end the sound: the shifts drop the low 12 bits of
    // the place and put the rest from bit 8 on. With a placeKey of 0x3000, SOUND_FLAME_LOOP,
    // 0x4078000D, becomes 0x4078030D.
    loop = sound | enemy->placeKey >> 12 << 8;
    enemySound(enemy, sound, rootOf(task));
}

void stopLoop(s32& loop) {
    constexpr s32 AT_ONCE = 0;
    if (loop) {
        sndEvtRequestScriptStop(loop, AT_ONCE);
    }
    // Emptied in any case, so stopping twice sends one request.
    loop = 0;
}

void stopLoops(Work& ostrane) {
    stopLoop(ostrane.shockLoop);
    stopLoop(ostrane.flameLoop);
    stopLoop(ostrane.sceneFlameLoop);
}

} // namespace landing_pad_ostrane

namespace {

constexpr TaskDesc _row(TaskFunc task, TmdSource& model) {
    return taskRowWithModel(TASK_PRIORITY_CREATURE, task, &model);
}

} // namespace

// The rows stand in the order of Row, by which `attachPart` and `enemySpawnFromTable` pick them.
// The source is the one without a model and has just a coordinate. A new value in Row needs its
// entry here at the same place.
TaskDesc gHelicopterLandingPadOstraneTaskDescriptors[landing_pad_ostrane::ROWS] = {
    _row(enemyTask<landing_pad_ostrane::_gStateHandlers>, gOstraneBody),
    _row(landing_pad_ostrane::_propTask, gOstraneProp),
    _row(attachedPartFollow, gOstraneSword),
    _row(attachedPartFollow, gOstraneChestPiece),
    _row(landing_pad_ostrane::grenadeTask, landing_pad_ostrane::_gGolemGrenade),
    _row(landing_pad_ostrane::transformerTask,
         landing_pad_ostrane::_gHelicopterLandingPadOstraneTransformerCableModel),
    taskRowWithCoord(TASK_PRIORITY_CREATURE, landing_pad_ostrane::sourceTask),
};
