// A glutton's frame: what runs around its states, how it begins, and its messages.
#include "shared/creatures/glutton/glutton.h"

#include "gameplay/areas/area.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/light/lights.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/pad_script.h"
#include "gameplay/scripts/script.h"
#include "gameplay/views/view.h"
#include "main/frame/displaymode.h"
#include "main/models/gfx.h"
#include "main/models/model_textures.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "shared/creatures/glutton/glutton_hits.h"
#include "shared/creatures/glutton/glutton_parts.h"
#include "shared/creatures/glutton/glutton_states.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace glutton {

// Indexed by Attack, whose first name, ATTACK_RAIN, is 1. The empty row 0 keeps the others in
// step, so a row added here needs its name at the same place in the enum.
constexpr DamageAttack gGluttonAttacks[ATTACKS] = {
    {},
    {.power = 30},                                            // ATTACK_RAIN
    {.power = 25, .reaction = GAME_ACTOR_REACTION_POISON},    // ATTACK_WRECKAGE
    {.power = 9999},                                          // ATTACK_SWALLOW
    {.power = 50, .reaction = GAME_ACTOR_REACTION_BERSERKER}, // ATTACK_SWIPE
    {.power = 35}};                                           // ATTACK_REMAINS

namespace {

// The hit points here and in _gCoverParams don't last: _attach() writes the glutton's own over
// them. What differs for good is critChance, 50 for a leg and 10 for the cover.
constexpr EnemyParams _gLegParams = {.attacks = gGluttonAttacks, .hpMax = 120, .critChance = 50};
constexpr EnemyParams _gCoverParams = {.attacks = gGluttonAttacks, .hpMax = 200, .critChance = 10};

constexpr s32 KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 32;

// --- How it begins

void _release(Task* task) {
    Work& glutton = workOf<Work>(task);
    for (const Sound loop : {SOUND_BREATH, SOUND_SLINGS}) {
        stopSound(enemyOf(task), loop);
    }
    // _shakePicture() sets the picture back only at the end of a tremor. A task that ends in the
    // middle of one has to do it here.
    displaySetShakeY(0);
    // The hold lies in the Work, so it ends before creatureRelease() gets to that.
    glutton.hold.end();
    creatureRelease<Work>(task);
}

/// A part that can be hit by itself has the glutton's hit points.
Enemy* _attach(Enemy* enemy, Part part, const EnemyParams& params, s32 joint, const VECTOR3& middle,
               WorldCollisionContact* contacts) {
    Enemy* const attached = attachEnemy(enemy, gGluttonPartTaskDescs, gGluttonParts[part]);
    if (attached) {
        enemyBegin(attached, attached->task, params,
                   {.frame = joint, .middle = middle, .contacts = contacts, .isOutOfBattle = true});
        // After enemyBegin(), which has been given hit points of the part's own.
        attached->hp = enemy->hp;
        attached->hpMax = enemy->hpMax;
    }
    return attached;
}

void _linkHit(const Task* task, CreatureBody<5>& hit, s32 joint, u16 radius, const SVECTOR& middle = {}) {
    linkBody(task, hit,
             {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
              .frame = joint,
              .pos = middle,
              .radius = radius,
              .key = KEY});
}

bool _attachLeg(Enemy* enemy, Work& glutton, Side side) {
    constexpr u16 RADIUS = 768;
    // The first of three bodies in a row: 3 to 5 for the right leg, 6 to 8 for the left. They go
    // with HIP, KNEE and FOOT, which are 1 to 3 in the leg's own model.
    CreatureBody<5>* const hits = &glutton.hits[side == RIGHT ? HIT_RIGHT_LEG : HIT_LEFT_LEG];
    Enemy* const leg = _attach(enemy, side == RIGHT ? PART_RIGHT_LEG : PART_LEFT_LEG, _gLegParams, HIP,
                               {side == RIGHT ? 200 : -200, 0, 1000}, hits->contacts);
    glutton.legs[side] = leg;
    for (s32 i = 0; leg && i != 3; i++) {
        _linkHit(leg->task, hits[i], HIP + i, RADIUS);
    }
    return leg;
}

/// The swipe reaches ahead of it, close to the floor.
void _linkSwipe(Task* task, Work& glutton) {
    constexpr s16 LENGTH = 7000, RADIUS = 600;
    glutton.swipeFrame.parent = &rootOf(task);
    gfxRotMatrixY(&glutton.swipeFrame.coord, 0, 1);
    linkCapsule(task, glutton.swipe,
                {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                 .ends = {{}, {0, 0, LENGTH, 0}},
                 .radii = {RADIUS, RADIUS},
                 .key = KEY});
    glutton.swipe.body.coord = &glutton.swipeFrame;
    glutton.swipe.body.pos = {0, -250, 607, 0};
}

/// False when a part is missing without which it can't fight.
bool _assemble(Enemy* enemy, Task* task, Work& glutton) {
    constexpr u16 MOUTH_RADIUS = 768, TRUNK_RADIUS = 3000;
    _linkHit(task, glutton.hits[HIT_MOUTH], MOUTH, MOUTH_RADIUS);
    _linkHit(task, glutton.hits[HIT_SHUT_MOUTH], MOUTH, MOUTH_RADIUS, {0, 0, -256, 0});
    _linkHit(task, glutton.hits[HIT_TRUNK], TRUNK, TRUNK_RADIUS, {0, 1024, -1024, 0});
    if (!_attachLeg(enemy, glutton, RIGHT) || !_attachLeg(enemy, glutton, LEFT)) {
        return false;
    }
    glutton.cover = _attach(enemy, PART_HOOD, _gCoverParams, ROOT, glutton.kind->coverAim,
                            glutton.hits[HIT_SHUT_MOUTH].contacts);
    // Legs and cover are used later without asking whether they are there: the legs in
    // _bindClips(), all three in _setTargets(). So _spawn() has to give up when one is missing.
    if (!glutton.cover) {
        return false;
    }
    attachPart(task, gGluttonPartTaskDescs, gGluttonParts[PART_LIPS]);
    attachPart(task, gGluttonPartTaskDescs, gGluttonParts[PART_BELLY]);
    // It may be null; _show() asks before it touches the limb's model.
    glutton.limb = attachPart(task, gGluttonPartTaskDescs, gGluttonParts[PART_LIMB]);
    if (glutton.kind->liesInGarbage) {
        attachPart(task, gGluttonPartTaskDescs, gGluttonParts[PART_GARBAGE]);
    }
    _linkSwipe(task, glutton);
    return true;
}

void _bindClips(Task* task, Work& glutton) {
    clipRigBind(glutton.rigs[0], gGluttonClips[0], task, glutton.bodySlots, glutton.bodyPoses);
    for (const Side side : {RIGHT, LEFT}) {
        // The rigs and gGluttonClips have the body at 0, the right leg at 1 and the left one at 2,
        // hence 1 + side. The legs must be attached by now, since their tasks are bound here.
        ClipRig& rig = glutton.rigs[1 + side];
        rig.drivesRoot = true;
        clipRigBind(rig, gGluttonClips[1 + side], glutton.legs[side]->task, glutton.legSlots[side],
                    glutton.legPoses[side]);
    }
    glutton.rate = ANIMATION_RATE_ONE;
    glutton.isLimbPosed = true;
    restart(glutton, CLIP_WALKS);
    // Poses it once already, because _spawn() goes on to _relight(), which looks for the place of
    // the neck.
    animate(task, glutton);
}

void _relight(const Task* task, const Work& glutton);

void _spawn(Enemy* enemy, Task* task, const GluttonKind& kind) {
    Work* const work = enemyAllocWork<Work>(enemy, task);
    // The task's state is still 0 here, so the next call of live() would try to spawn it again.
    if (!work) {
        return;
    }
    Work& glutton = *work;
    glutton.kind = &kind;
    // Set only once there is a Work, as _release() and the answers to messages reach into it.
    task->release = _release;
    task->msgTable = kind.messages;
    GfxCoord& root = rootOf(task);
    root.parent = &gGfxViewCoord;
    // Keeps only the heading: any pitch or roll that the root was placed with is dropped.
    gfxRotMatrixY(&root.coord, headingOf(root.coord), 1);
    // Nobody can aim at it yet. _setTargets() decides on that from the first frame that it acts
    // in.
    enemyBegin(enemy, task, *kind.params,
               {.frame = MOUTH,
                .middle = {0, -200, 0},
                .contacts = glutton.hits[HIT_MOUTH].contacts,
                .lockState = WORLD_TARGET_NOT_LOCKABLE});
    if (!_assemble(enemy, task, glutton)) {
        enemyDestroy(enemy, task);
        return;
    }
    std::ranges::copy(kind.legPools, glutton.legPools);
    _bindClips(task, glutton);
    _relight(task, glutton);
    // No State is -1, so the first _countFrames() finds its state new whichever it is, even
    // IS_HIDDEN, which is 0.
    glutton.before = -1;
    task->state = 1;
    kind.begin(enemy, task, glutton);
}

// --- What is seen of it

/// The open mouth and the hood over it have colours of their own after a hit; all parts take those of the
/// last one.
void _relight(const Task* task, const Work& glutton) {
    const VECTOR3 neck = jointPlace(partOf(task, NECK));
    const VECTOR place = {neck.vx, neck.vy, neck.vz, 0};
    Enemy* const enemy = enemyOf(task);
    // True for one frame after the mouth has moved. When it opens, the cover is updated this once
    // more and then the mouth's enemy; from the next frame on, only the enemy. The one that counts
    // now comes last, so that its colours stay.
    if (glutton.isOpen != glutton.wasOpen) {
        worldCoordUpdateActorColor(glutton.isOpen ? glutton.cover : enemy, &place, 0, 0);
    }
    worldCoordUpdateActorColor(glutton.isOpen ? enemy : glutton.cover, &place, 0, 0);
}

void _show(const Task* task, const Work& glutton) {
    const u8 view = viewGetMappedIndex();
    // View 0 is ruled out first, since an unused entry of unseenIn is 0 too and would match it.
    const bool isUnseen =
        view && std::ranges::find(glutton.kind->unseenIn, view) != std::end(glutton.kind->unseenIn);
    u16& flags = task->extra.tmd->flags;
    // In the state IS_HIDDEN the flags are left alone unless all actors are hidden, so what
    // msgShow() has set stays. In other states they are written anew in each frame.
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_HIDDEN) {
        flags = TMD_HIDDEN;
    } else if (glutton.state != IS_HIDDEN) {
        flags = isUnseen ? TMD_HIDDEN : glutton.look;
    }
    constexpr s16 LONG = 2000;
    if (glutton.limb) {
        const bool lashes = glutton.state == SWIPES && glutton.reach > LONG;
        glutton.limb->extra.tmd->otOffset = lashes ? glutton.kind->lashDepth : s8{0};
    }
}

/// Lines that the picture moves down by, over and over.
struct Tremor {
    // How long it shakes, and how many of the lines are in use before they begin again. Row 0 has
    // a period of 0 and must not get as far as the division in _shakePicture().
    u8 frames, period;
    s8 lines[8];
};
constexpr Tremor _gTremors[] = {{}, // by Quake
                                {5, 2, {0, 2}},
                                {10, 4, {2, 0, 2, 3}},
                                {22, 8, {3, 4, 4, 3, 1, 0, 0, 1}}};

void _shakePicture(Work& glutton) {
    // `quake` is what was asked for, `quakes` what runs. Asking for the running strength again
    // doesn't start it over, while another one begins at its first line. So a second QUAKE_LONG
    // within its 22 frames changes nothing.
    if (glutton.quake && glutton.quake != glutton.quakes) {
        glutton.quakes = glutton.quake;
        glutton.quakeFrames = 0;
    }
    if (!glutton.quakes) {
        return;
    }
    const Tremor& tremor = _gTremors[glutton.quakes];
    if (glutton.quakeFrames == tremor.frames) {
        glutton.quake = glutton.quakes = QUAKE_NONE;
        displaySetShakeY(0);
    } else {
        // QUAKE_MEDIUM gives 2, 0, 2, 3, 2, 0, 2, 3, 2, 0 in its 10 frames; the frame after that
        // sets the picture back to 0.
        displaySetShakeY(tremor.lines[glutton.quakeFrames++ % tremor.period]);
    }
}

// --- Who aims at it, and what hits it

void _setTarget(Enemy* enemy, u8 flags) {
    enemy->node.state.parts.flags = flags;
}

/// Whoever aims at the mouth or at its hood goes on with the other one.
void _moveLock(const Enemy* from, Enemy* to) {
    constexpr s32 HEROINE = 1;
    // Does nothing unless her lock is on `from`, so _setTargets() can call it in each frame.
    if (worldTargetGetActorLockMask(&from->node) & HEROINE) {
        worldTargetSetPlayerLock(&to->node);
    }
}

void _setTargets(Enemy* enemy, const Work& glutton) {
    constexpr u8 NEVER = WORLD_TARGET_NOT_LOCKABLE, LATER = NEVER | WORLD_TARGET_KEEP_SCANNED;
    const bool isAimless = isIn(glutton.kind->aimless, glutton.state);
    // The lock moves before the flags change, so that it has left the one that can't be aimed at
    // from now on.
    if (!isAimless && glutton.isOpen) {
        _moveLock(glutton.cover, enemy);
    } else if (!isAimless) {
        _moveLock(enemy, glutton.cover);
    }
    // Open: the mouth can be aimed at, legs and cover can't. Shut: the other way round. In an
    // aimless state none of the four can.
    const u8 others = isAimless ? NEVER : glutton.isOpen ? LATER : WORLD_TARGET_HIDE_HP;
    _setTarget(enemy, !isAimless && glutton.isOpen ? WORLD_TARGET_HIDE_HP : NEVER);
    for (Enemy* const part : {glutton.cover, glutton.legs[RIGHT], glutton.legs[LEFT]}) {
        _setTarget(part, others);
    }
}

void _setHits(Work& glutton) {
    const bool isOn = !isIn(glutton.kind->untouchable, glutton.state);
    for (s32 hit = 0; hit != HIT_BODIES; hit++) {
        // Only the open mouth's body counts while it is open, only the shut mouth and the trunk
        // while it is shut. The legs, from HIT_RIGHT_LEG on, count either way. An untouchable
        // state turns off all nine.
        const bool isFacing = hit == HIT_MOUTH ? glutton.isOpen : hit >= HIT_RIGHT_LEG || !glutton.isOpen;
        setBodyOn(glutton.hits[hit].body, isOn && isFacing);
    }
}

void _clearContacts(Work& glutton) {
    for (CreatureBody<5>& hit : glutton.hits) {
        worldCollisionClearContacts(hit.contacts);
    }
    worldCollisionClearContacts(glutton.swipe.contacts);
}

// --- Its frame

void _countFrames(Work& glutton) {
    // One bit for each state: 4 + 8 + 64 + 128 + 2048 = 2252. Others, such as CALLS or HEALS,
    // leave lastAttack as it was.
    constexpr u32 ATTACKS_OF_ITS_OWN = statesOf(RAINS, BREATHES, SPITS, SLINGS, SWIPES);
    // Compares with the state that ran last, so a change made during a state's step shows in the
    // next frame. becomeAnew() sets `before` to -1 to get the same for the state it is in.
    glutton.isNew = glutton.state != glutton.before;
    // 0 in the first frame, then counting up to 32767, where it stays instead of turning negative.
    glutton.frame = glutton.isNew ? s16{0} : static_cast<s16>(std::min(glutton.frame + 1, INT16_MAX));
    glutton.before = glutton.state;
    if (glutton.isNew && isIn(ATTACKS_OF_ITS_OWN, glutton.state)) {
        glutton.lastAttack = glutton.state;
    }
}

void _forgetCalled(Work& glutton) {
    for (KeptCreature& called : glutton.called) {
        const Enemy* const chaser = creatureIfAlive(called);
        // Emptied when the chaser is gone or has no hit points left, so that the kind's steps
        // later in this frame find only living ones.
        called = chaser && chaser->hp > 0 ? called : KeptCreature{};
    }
}

void _act(Enemy* enemy, Task* task, Work& glutton) {
    const GluttonKind& kind = *glutton.kind;
    // Hits come first and judge() next, as it decides on the hit points that are left.
    // _countFrames() follows both, so a state that either of them begins has its first frame now.
    if (enemy->hp > 0 && gPlayerStatus.hp > 0 && !glutton.hold.isOn && glutton.state != HOLDS_HER) {
        takeHits(enemy, task, glutton);
    }
    kind.judge(enemy, task, glutton);
    _countFrames(glutton);
    // The state is the index, unchecked: the kind's table must reach as far as the highest state
    // that it takes on. Null means that nothing is done in this frame.
    if (Step* const state = kind.states[static_cast<size_t>(glutton.state)]) {
        state(enemy, task, glutton);
    }
    // After the state, which may have opened or shut the mouth: aiming and bodies then fit what it
    // has become.
    _setTargets(enemy, glutton);
    _setHits(glutton);
    _clearContacts(glutton);
    keepHerPinned(glutton);
    if (glutton.isOver) {
        letHerGo(glutton);
    }
    _shakePicture(glutton);
    if (kind.end) {
        kind.end(enemy, task, glutton);
    }
}

} // namespace

void live(Enemy* enemy, Task* task, const GluttonKind& kind) {
    if (task->state == 0) {
        _spawn(enemy, task, kind);
        return;
    }
    Work& glutton = workOf<Work>(task);
    _forgetCalled(glutton);
    kind.guard(enemy, task, glutton);
    rootOf(task).composeStamp = 0;
    _relight(task, glutton);
    // After _relight(), which needs the old value, and before _act(), which may change isOpen. The
    // next frame sees the difference once.
    glutton.wasOpen = glutton.isOpen;
    _show(task, glutton);
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING) {
        _act(enemy, task, glutton);
    } else {
        // What touches it while all stand still must not count as a hit once they move again.
        _clearContacts(glutton);
    }
}

// --- What one hears, feels and sees of it

void sound(const Enemy* enemy, Sound id, const GfxCoord& from, s32 divisor) {
    enemySound(enemy, id, from, {.divisor = divisor});
}

void soundBreakdown(const Enemy* enemy, const Task* task, const Work& glutton) {
    struct Fall {
        s16 pose;
        Sound sound;
    };
    constexpr Fall FALLS[] = {
        {51, SOUND_FALLS_51}, {61, SOUND_FALLS_61}, {78, SOUND_FALLS_78}, {113, SOUND_FALLS_113}};
    for (const Fall& fall : FALLS) {
        // True only in the frame in which the pose comes, so one that lasts for several frames
        // sounds once.
        if (reaches(glutton, NECK, fall.pose)) {
            sound(enemy, fall.sound, rootOf(task));
        }
    }
}

void stopSound(const Enemy* enemy, Sound id) {
    constexpr s32 DIES_AWAY = 1;
    // What placeKey has from bit 12 up goes to bit 8, which the sounds' numbers leave free. With a
    // key of 0x3000, 0x4020000A becomes 0x4020030A.
    sndEvtRequestScriptStop(id | enemy->placeKey >> 12 << 8, DIES_AWAY);
}

void quake(Work& glutton, Quake strength) {
    // Only asks for it; _shakePicture() starts it at the end of the frame. QUAKE_NONE doesn't cut
    // short one that runs.
    glutton.quake = strength;
}

void stamp(Work& glutton) {
    static constexpr PadScriptCmd COMMANDS[] = {{{1, 0}, {1, 1}}, {}};
    static constexpr PadScriptVibrationSegment SEGMENTS[] = {{0, 0, 7, 0}, {255, 53, 27, 1}};
    quake(glutton, QUAKE_LONG);
    padScriptSpawn(COMMANDS, SEGMENTS);
}

void walkHeavily(const Enemy* enemy, const Task* task, Work& glutton) {
    for (const s16 step : {18, 24}) {
        if (reaches(glutton, BELLY, step)) {
            stamp(glutton);
            sound(enemy, SOUND_STEP, rootOf(task), 2);
        }
    }
}

void setColors(Enemy* enemy, const Work& glutton, s32 mode) {
    worldCoordSetActorColorMode(enemy, mode);
    // The cover as well, since _relight() goes by either of the two, depending on the mouth.
    worldCoordSetActorColorMode(glutton.cover, mode);
}

// --- The wall ahead of it

VECTOR3 pointAhead(const Task* task, s32 ahead, s32 aside) {
    const GfxCoord& root = rootOf(task);
    const s32 yaw = headingOf(root.coord);
    // A full turn is 4096, so 1024 more is a quarter turn. A negative `aside` goes to its left.
    return alongYaw(alongYaw(placeOf(root.coord), yaw, ahead), yaw + 1024, aside);
}

void moveWall(Work& glutton, s16 goal) {
    constexpr s16 STEP = 50;
    s16& distance = glutton.wallDistance;
    // Lands on the goal without passing it: from 400 to 520 it takes 450, 500, 520. The distance
    // must stay at least 50 away from the ends of s16, or the bounds wrap around.
    distance = std::clamp<s16>(goal, static_cast<s16>(distance - STEP), static_cast<s16>(distance + STEP));
}

namespace {

/// Its faces' corners, as a patch has them: two at the top, two at the bottom.
void _applyWalls(const WallPlace& where, const WallLine (&lines)[2], s32 top, s32 bottom) {
    SVECTOR normals[2], corners[8];
    WorldCollisionGridFace faces[2];
    for (s32 wall = 0; wall != 2; wall++) {
        const auto& [from, to] = lines[wall];
        // The line turned by a quarter, so swapping its ends makes the wall face the other way.
        // From (0, 0, 0) to (1000, 0, 0) it is (0, 0, -1000), which becomes a normal of (0, 0,
        // -4096).
        const VECTOR across = {to.vz - from.vz, 0, from.vx - to.vx, 0};
        VectorNormalS(&across, &normals[wall]);
        const VECTOR3 ends[] = {from, to};
        for (s32 i = 0; i != 4; i++) {
            // In the order `from` and `to` at the top, then `from` and `to` at the bottom: i & 1
            // picks the end, i < 2 the height.
            corners[4 * wall + i] = shortVector(ends[i & 1].vx, i < 2 ? top : bottom, ends[i & 1].vz);
        }
        // Counted within the patch, 0 to 3 and 4 to 7, as countsFromItself says. Where they go in
        // the room's mesh is told by firstVertex and its like.
        const auto first = static_cast<u16>(4 * wall);
        faces[wall] = {
            {first, static_cast<u16>(first + 1), static_cast<u16>(first + 2), static_cast<u16>(first + 3)},
            static_cast<u16>(wall),
            where.surface};
    }
    gridPatchApply({.normals = normals,
                    .vertices = corners,
                    .faces = faces,
                    .firstNormal = where.firstNormal,
                    .normalCount = 2,
                    .firstVertex = where.firstVertex,
                    .vertexCount = 8,
                    .firstFace = where.firstFace,
                    .faceCount = 2,
                    .countsFromItself = true},
                   {});
}

} // namespace

void setWalls(const WallPlace& where, const WallLine& first, const WallLine& second) {
    _applyWalls(where, {first, second}, -WALL_HEIGHT, 0);
}

void lowerWalls(const WallPlace& where) {
    constexpr s32 TOP = 500, BOTTOM = 800;
    // The faces stay in the mesh and are only moved: with the floor at 0 and y growing downwards,
    // 500 to 800 lies beneath it. The lines need some length, as one of none has no normal.
    _applyWalls(where, {{{}, {1000, 0, 0}}, {{}, {1000, 0, 0}}}, TOP, BOTTOM);
}

// --- Those that it calls

void tellChasers(u16 command) {
    constexpr u16 TO_MAD_CHASERS = 0x2C00;
    sceneCommandActors({.context = {.key = TO_MAD_CHASERS}, .command = command});
}

s32 countCalled(const Work& glutton) {
    // Asks for hit points itself, since a message can come before _forgetCalled() has emptied the
    // entry of a dead one.
    return static_cast<s32>(std::ranges::count_if(glutton.called, [](const KeptCreature& called) {
        const Enemy* const chaser = creatureIfAlive(called);
        return chaser && chaser->hp > 0;
    }));
}

void takeChaserColors(const Task* task) {
    constexpr u8 MAD_CHASERS = 44;
    const AreaVariant* const variant = areaGetVariant(&gGameSession->location);
    const AreaPlacement* place = variant ? variant->placements : nullptr;
    // The end of the list is tested before the entry is read. Without a variant there is no list
    // at all, and the model keeps its colours, as it does when no mad chaser is placed.
    while (place && !isListEnd(*place) && place->entryId != MAD_CHASERS) {
        place++;
    }
    if (place && !isListEnd(*place)) {
        tmdSetTextureOffsets(task->extra.tmd, place->texturePageOffset, place->clutRowOffset);
    }
}

// --- Its messages

s32 msgPlace(Task* task, const ActorTransform& place) {
    GfxCoord& root = rootOf(task);
    placeAt(root.coord, place.pos);
    gfxRotMatrixXYZ(&root.coord, &place.rot, 1);
    root.composeStamp = 0;
    return 1;
}

s32 msgShow(Task* task, u32 mode) {
    if (mode > ACTOR_DRAW_SHOW_AS_IT_IS) {
        return 0;
    }
    const bool isShown = mode == ACTOR_DRAW_SHOW || mode == ACTOR_DRAW_SHOW_AS_IT_IS;
    task->extra.tmd->flags = isShown ? u16{0} : TMD_HIDDEN;
    if (!isShown) {
        // Showing it again doesn't end this state: the model is seen, but it does nothing new
        // until something else calls become().
        become(workOf<Work>(task), IS_HIDDEN);
    }
    return 0;
}

s32 msgChaserEnds(Task* task, s32 event) {
    constexpr s32 IS_EATEN = 0, IS_GONE = 1, HEALS_BY = 100;
    constexpr s16 SOON = 2;
    Work& glutton = workOf<Work>(task);
    Enemy* const enemy = enemyOf(task);
    if (event == IS_GONE && !countCalled(glutton)) {
        // Only ever shortens the wait: 90 becomes 2, while 1 stays 1.
        glutton.mayDieIn = std::min(glutton.mayDieIn, SOON);
    } else if (event == IS_EATEN) {
        glutton.toHeal++;
        const s16 before = enemy->hp;
        hurtEnemy(enemy, -HEALS_BY);
        // A meal must not bring it back to life: with 0 hit points or fewer before, the healing is
        // undone. toHeal has gone up all the same.
        enemy->hp = before > 0 ? enemy->hp : before;
    }
    return 1;
}

s32 msgFreeHer(Task* task) {
    workOf<Work>(task).isInSlime = false;
    return 1;
}

} // namespace glutton
