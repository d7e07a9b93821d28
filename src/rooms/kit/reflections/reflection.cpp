/*
 * Draws a second model of a figure as a mirror or a polished floor shows it. A task under the
 * reflected figure's task owns the model and a RoomMirrorWork, whose frame and light matrices the
 * model points to. When the camera changes, the frame behind the plane is rebuilt; in each frame
 * the pose is copied, the picture is blended over the reflection and the light is turned to match.
 * What the heroine holds gets small tasks of its own, which hang the mirrored things on the
 * reflection's joints.
 */
#include "rooms/kit/reflections/reflection.h"

#include "gameplay/heroine/game_actor.h"
#include "main/frame/display.h"
#include "main/memory/mem.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "main/models/model_textures.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "rooms/kit/reflections/reflection_picture.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <initializer_list>

namespace {

// Clears the top bit, so a real stamp is never negative and cannot be taken for the -1 that means
// none.
constexpr u32 STAMP_MASK = 0x7FFFFFFF;
// Entries behind its own depth
constexpr s8 PLANAR_REFLECTION_PLAYER_OT_OFFSET = 31, OTHERS_OT_OFFSET = 22;

enum MirrorCopy : s32 { PLANAR_REFLECTION_COPY_IDLE, PLANAR_REFLECTION_COPY_REQUESTED };

// Belongs to one reflection task. The model's root frame and its light and color matrices point
// into it, also for the things held, so it must not move while they are drawn.
struct RoomMirrorWork {
    const RoomReflections* room;
    // Of the camera for which all this holds. The stamp is -1 for none, and a new room's camera may come with
    // the same one as the last room's.
    s32 viewRebuildStamp;
    MATRIX view;
    s32 copyPending;
    // The model's flags as the last rebuild left them. They are put back in each frame, so that
    // hiding the model for one frame doesn't last.
    s32 objectFlags;
    GfxCoord coord; // the room behind the plane
    MATRIX light, color;
    ReflectionBlend blend;
};

RoomMirrorWork& _mirrorOf(const Task* reflection) {
    return *static_cast<RoomMirrorWork*>(reflection->work);
}

// --- What she holds

// Two hands, then two weapons
constexpr s32 HELD_WEAPONS = 2;
/// The heroine's joints on which they hang.
constexpr s32 _gPlanarReflectionAttachmentParts[] = {12, 8, 12, 8};
// Turns x around and leaves the other axes. The fourth number isn't used for scaling.
constexpr VECTOR _gPlanarReflectionXFlipScale = {-ONE, ONE, ONE, 0};

// Makes the mirrored model of one held thing from the same source as the real one, which it finds
// through the parent task. False if there is no model to be had; the caller then ends the task.
bool _initHeld(Task* task, TmdObject& mirrored, RoomMirrorWork& mirror) {
    const TmdObject& held = *task->parent->extra.tmd;
    TmdObject* const model = modelObjectAttachTmd(task, held.source);
    if (!model) {
        return false;
    }
    tmdSetTextureOffsets(model, held.texturePageOffset, held.clutRowOffset);
    model->otOffset = PLANAR_REFLECTION_PLAYER_OT_OFFSET;
    model->lightMtx = &mirror.light;
    model->colorMtx = &mirror.color;
    GfxCoord& root = model->coords[0];
    const s32 number = task->spawnArg1.value;
    // Hangs on the joint of the reflection, not of the heroine, so it follows the mirrored pose
    // without any further work.
    root.parent = &mirrored.coords[_gPlanarReflectionAttachmentParts[number]];
    if (number >= HELD_WEAPONS) {
        ScaleMatrix(&root.coord, &_gPlanarReflectionXFlipScale);
    }
    const s32(&place)[3] = held.coords[0].coord.t;
    // The offset from the joint is mirrored in x: {10, 20, 30} becomes {-10, 20, 30}. This goes
    // for hands and weapons alike, while the scale above is for weapons only.
    placeAt(root.coord, -place[0], place[1], place[2]);
    root.composeStamp = 0;
    return true;
}

// The first argument is the number of the held thing, 0 to 3, and the second the reflection's
// task. The parent must already be the held thing's task when this first runs, as _initHeld()
// reads the model from there.
void _planarReflectionAttachmentTask(Task* task) {
    const Task* const reflection = static_cast<Task*>(task->spawnArg2.pointer);
    TmdObject& mirrored = *reflection->extra.tmd;
    if (task->state == 0) {
        if (!_initHeld(task, mirrored, _mirrorOf(reflection))) {
            taskCallExit(task);
            return;
        }
        task->state = 1;
    }
    // Weapons are mirrored once more by their scale, which turns their faces back.
    const u16 unlike = task->spawnArg1.value >= HELD_WEAPONS ? TMD_REVERSED : 0;
    // Taken anew in each frame, so the thing disappears and comes back together with the
    // reflection.
    task->extra.tmd->flags = static_cast<u16>(mirrored.flags & ~unlike);
}
TaskDesc _gHeldTaskDesc = taskRow(TASK_PRIORITY_CREATURE, _planarReflectionAttachmentTask);

// The siblings form a ring, so the walk ends when it is back at the first child. The reflection is
// compared too, because a floor and a mirror may both show the same thing, each with a task of its
// own.
bool _isReflected(const Task* held, const Task* reflection) {
    const Task* child = held->firstChild;
    while (child &&
           (child->callback != _planarReflectionAttachmentTask || child->spawnArg2.pointer != reflection)) {
        child = child->nextSibling == held->firstChild ? nullptr : child->nextSibling;
    }
    return child;
}

/// Each reflection ends with what it shows: she may have other things in her hands.
void _followHeld(Task* reflection, const GameActor& actor) {
    // The position in this list is the number that the new task gets. It picks the joint and
    // decides whether the thing counts as a weapon, so hands have to stay before weapons.
    Task* const held[] = {actor.attachmentTasks[0], actor.attachmentTasks[1], actor.equipmentTasks[0],
                          actor.equipmentTasks[1]};
    for (s32 i = 0; i < 4; i++) {
        if (!held[i] || held[i]->bodyKind != TASK_BODY_MODEL || _isReflected(held[i], reflection)) {
            continue;
        }
        // If no task is to be had, nothing is noted down: the thing still counts as not reflected,
        // and the next frame tries again.
        if (Task* const task = taskSpawnFromTable(&_gHeldTaskDesc, 0, i, reflection)) {
            taskReparent(held[i], task);
        }
    }
}

// --- The room behind the plane

/// Along which the normal is shortest.
SVECTOR _referenceAxis(const SVECTOR& normal) {
    // The basis needs a second direction that isn't parallel to the normal, and the axis of its
    // smallest component never is. For {-4096, 0, 0} that is y, as a tie between y and z goes to
    // y.
    const s32 x = std::abs(normal.vx), y = std::abs(normal.vy), z = std::abs(normal.vz);
    if (x <= y && x <= z) {
        return {ONE, 0, 0, 0};
    }
    return y <= z ? SVECTOR{0, ONE, 0, 0} : SVECTOR{0, 0, ONE, 0};
}

// Builds the frame that reflects across any plane: turn into a basis that has the normal as its
// third axis, reverse that axis, and turn back. The transpose serves as the inverse, which is
// right only because the basis is orthonormal.
void _mirrorAcross(const MirrorPlace& place, GfxCoord& coord) {
    SVECTOR normal;
    VectorNormalSS(&place.normal, &normal);
    const SVECTOR axis = _referenceAxis(normal);
    MATRIX basis = {}, back = {}, turned;
    gfxBuildOrthonormalBasis(&basis, &normal, &axis);
    TransposeMatrix(&basis, &back);
    turned = basis;
    for (s16(&row)[3] : turned.m) {
        row[2] = static_cast<s16>(-row[2]);
    }
    MulMatrix0(&turned, &back, &coord.coord);

    const VECTOR point = {place.point.vx, place.point.vy, place.point.vz, 0};
    VECTOR mirrored;
    ApplyMatrixLV(&coord.coord, &point, &mirrored);
    const s32(&view)[3] = gGfxViewCoord.coord.t;
    // The turning alone mirrors across the origin. Adding the point minus its own image leaves the
    // plane where it is. With the normal along x and the point at x = 2616 the shift is 2616 +
    // 2616 = 5232, so x = 2600 lands at 2632, as far behind the plane as it was before it. The
    // view's own offset comes on top.
    placeAt(coord.coord, view[0] + point.vx - mirrored.vx, view[1] + point.vy - mirrored.vy,
            view[2] + point.vz - mirrored.vz);
}

void _show(TmdObject& model, bool isShown) {
    model.flags = static_cast<u16>(isShown ? model.flags & ~TMD_HIDDEN : model.flags | TMD_HIDDEN);
}

void _rebuildPlane(RoomMirrorWork& mirror, TmdObject& model, const GameLocationKey& location) {
    const MirrorPlace* const place = mirrorAt(location);
    // Without a mirror in this view the model is hidden, and the old blend and frame stay, unused
    // until a view has one again.
    _show(model, place);
    if (place) {
        mirror.blend = {.mix = place->mix, .window = place->window, .isAtHead = place->isMixedAtHead};
        // True is the same as PLANAR_REFLECTION_COPY_REQUESTED. In a room that has a floor too,
        // the floor's reflection asks for the copy, and one is enough for both.
        mirror.copyPending = mirror.room->hasMirrorsOnly;
        _mirrorAcross(*place, mirror.coord);
    }
}

void _rebuildFloor(RoomMirrorWork& mirror, TmdObject& model, const GameLocationKey& location) {
    const FloorPlace& floor = mirror.room->floor;
    mirror.coord.coord = gGfxViewCoord.coord;
    for (s32 i = 0; i != 3; i++) {
        // The column reverses height in the room, before the camera turns it: a real reflection in
        // the plane at height 0. The row reverses it after the turn, so the figure is upside down
        // in the view, and `drop` has to move it into place.
        s16& element = floor.isTrue ? mirror.coord.coord.m[i][1] : mirror.coord.coord.m[1][i];
        element = static_cast<s16>(-element);
    }
    mirror.coord.coord.t[1] += floor.drop;
    mirror.blend = {.mix = floor.mix, .isWide = hasView(floor.wideIn, location.view)};
    // A room state of 0 in the table stands for all states. With 2, a room in state 1 shows no
    // reflection and asks for no copy.
    const bool isOtherState = floor.roomState && floor.roomState != location.roomState;
    _show(model, !isOtherState && !hasView(floor.hiddenIn, location.view));
    mirror.copyPending = !isOtherState;
}

/// After each change of the camera.
void _rebuild(RoomMirrorWork& mirror, TmdObject& model, PlanarReflectionMode mode,
              const GameLocationKey& location) {
    actorRenderComposeCoord(&gGfxViewCoord);
    const s32 stamp = static_cast<s32>(gGfxViewCoord.composeStamp & STAMP_MASK);
    const MATRIX& view = gGfxViewCoord.workm;
    // Nothing is done while stamp, position and rotation are all the same. This also keeps a copy
    // that was already made from being requested again.
    if (mirror.viewRebuildStamp == stamp && std::ranges::equal(mirror.view.t, view.t) &&
        std::memcmp(mirror.view.m, view.m, sizeof view.m) == 0) {
        return;
    }
    mirror.viewRebuildStamp = stamp;
    mirror.view = view;
    mirror.coord.parent = gGfxViewCoord.parent;
    // The frame was changed by hand, so it has to be composed anew.
    mirror.coord.composeStamp = 0;
    if (mode == PLANAR_REFLECTION_MODE_PLANE) {
        _rebuildPlane(mirror, model, location);
    } else {
        _rebuildFloor(mirror, model, location);
    }
    // Only after the rebuild, which decides whether the model is hidden in this view.
    mirror.objectFlags = model.flags;
}

// --- Each frame

void _copyPicture(RoomMirrorWork& mirror, u8 view) {
    const RoomReflections& room = *mirror.room;
    // The request stays open while a change of the display mode is pending or the view needs no
    // picture. It is cleared once the copy is queued, so a view gets one copy, not one per frame.
    if (mirror.copyPending == PLANAR_REFLECTION_COPY_REQUESTED && !hasView(room.withoutPicture, view) &&
        !gDisplayState.pendingMode) {
        mirror.copyPending = PLANAR_REFLECTION_COPY_IDLE;
        reflectionCopyPicture(room.pictureX);
    }
}

void _takePose(TmdObject& model, const TmdObject& heroine) {
    // Only the matrices relative to the parent joint are copied. The root hangs in the mirror's
    // frame, so the same pose comes out reflected. The parts correspond because both models have
    // the same source.
    for (s32 part = 0; part < model.partCount; part++) {
        model.coords[part].coord = heroine.coords[part].coord;
    }
    model.coords[0].composeStamp = 0;
}

/// The lamps shine on her as they do on the other side.
void _takeLight(RoomMirrorWork& mirror, TmdObject& model, TmdObject& heroine) {
    mirror.color = *heroine.colorMtx;
    // Both roots have to be composed before their matrices are read; the pose may have changed
    // just now.
    actorRenderComposeCoord(&heroine.coords[0]);
    actorRenderComposeCoord(&model.coords[0]);
    MATRIX back = {}, turn = {};
    TransposeMatrix(&model.coords[0].workm, &back);
    // Turns from the reflection back to the figure: figure times the transpose of the reflection.
    // When the light matrix is applied to the reflection's own turn, the two cancel out, and each
    // face is lit as on the figure itself.
    MulMatrix0(&heroine.coords[0].workm, &back, &turn);
    // Copied whole first, because the product below writes the 3x3 part only.
    mirror.light = *heroine.lightMtx;
    MulMatrix0(heroine.lightMtx, &turn, &mirror.light);
}

void _planarReflectionUpdate(Task* task) {
    const Task* const subject = task->parent;
    RoomMirrorWork& mirror = _mirrorOf(task);
    TmdObject &model = *task->extra.tmd, &figure = *subject->extra.tmd;
    // In a room with nothing but mirrors the task's argument doesn't count.
    const auto mode = mirror.room->hasMirrorsOnly ? PLANAR_REFLECTION_MODE_PLANE
                                                  : PlanarReflectionMode{task->spawnArg1.value};
    const GameLocationKey& location = gMcSaveData[0].state.location;

    // Only the heroine is a GameActor with things in her hands here; another subject is reflected
    // without them.
    if (!mirror.room->subject) {
        _followHeld(task, *gameActorOf(subject));
    }
    // Set before the rebuild, which stores the flags with it.
    model.flags |= TMD_REVERSED;
    _rebuild(mirror, model, mode, location);
    _copyPicture(mirror, location.view);
    // Undoes a hiding for one frame, and whatever else changed the flags since the rebuild.
    model.flags = static_cast<u16>(mirror.objectFlags);
    if (!(model.flags & TMD_HIDDEN) && !gGameSession->sceneUpdatesPaused) {
        _takePose(model, figure);
        // A reflection that stands alone needs no picture over it. Any other is left out when it
        // lies outside its window, rather than drawn unblended.
        if (mirror.blend.mix != REFLECTION_ALONE &&
            !reflectionBlend(mirror.room->pictureX, model, mirror.blend)) {
            _show(model, false); // for this frame
        }
    }
    _takeLight(mirror, model, figure);
}

// --- Its start

/// The model outlives its task by a few frames, and the mirror's frame doesn't.
void _leaveMirror(Task* task) {
    if (task->bodyKind == TASK_BODY_MODEL) {
        task->extra.tmd->coords[0].parent = &gGfxViewCoord;
    }
}

void _takeTextures(TmdObject& model, const TmdObject& figure, bool isHeroine) {
    constexpr s32 HEROINES_PAGE_OFFSET = 6;
    if (isHeroine) {
        tmdSetTextureOffsets(&model, HEROINES_PAGE_OFFSET, 0);
    } else {
        tmdSetTextureOffsets(&model, figure.texturePageOffset, figure.clutRowOffset);
    }
    model.otOffset = isHeroine ? PLANAR_REFLECTION_PLAYER_OT_OFFSET : OTHERS_OT_OFFSET;
}

// Sets up the model and its mirror, or ends the task if the room has no row, the subject has no
// model or memory is short. The order at the end matters: _planarReflectionUpdate() finds the
// subject as the task's parent and reads the room from the work.
void _planarReflectionInit(Task* task) {
    const RoomReflections* const room = reflectionsIn(gMcSaveData[0].state.location);
    Task* const subject = !room           ? nullptr
                          : room->subject ? room->subject()
                                          : gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // Compared as unsigned, so a negative argument is turned away too.
    if (!subject || subject->bodyKind != TASK_BODY_MODEL ||
        task->spawnArg1.unsignedValue > PLANAR_REFLECTION_MODE_PLANE) {
        taskKill(task);
        return;
    }
    TmdObject* const model = modelObjectAttachTmd(task, subject->extra.tmd->source);
    auto* const mirror =
        model ? static_cast<RoomMirrorWork*>(memCalloc(sizeof(RoomMirrorWork), false)) : nullptr;
    if (!mirror) {
        taskKill(task);
        return;
    }
    task->work = mirror;
    task->release = _leaveMirror;
    mirror->room = room;
    mirror->viewRebuildStamp = -1;

    _takeTextures(*model, *subject->extra.tmd, !room->subject);
    // Hidden until the first rebuild knows whether this view shows a reflection.
    model->flags = TMD_REVERSED | TMD_HIDDEN;
    model->lightMtx = &mirror->light;
    model->colorMtx = &mirror->color;
    model->coords[0].parent = &mirror->coord;

    taskReparent(subject, task);
    task->state = 1;
    // Updates at once, so the model has a pose, a frame and light from its first frame on.
    _planarReflectionUpdate(task);
}

} // namespace

void planarReflectionRun(Task* task) {
    if (task->state == 0) {
        _planarReflectionInit(task);
    } else {
        _planarReflectionUpdate(task);
    }
}

void planarReflectionsSpawn() {
    for (const s32 mode : {PLANAR_REFLECTION_MODE_FLOOR, PLANAR_REFLECTION_MODE_PLANE}) {
        taskSpawn(TASK_BANK_OBJECT, OBJECT_TASK_PLAYER_REFLECTION, mode, 0);
    }
}
