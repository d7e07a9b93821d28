// Places actors and their visibility as scripts ask for it.
#include "shared/kit/creature_messages.h"

#include "main/models/gfx.h"
#include "main/saves/savedata.h"
#include "vantic/libgte.h"

namespace {

// Sets the position and gives back the root, whose rotation the caller then writes.
GfxCoord& _moveTo(Task* actor, const ActorTransform& place) {
    GfxCoord& root = rootOf(actor);
    placeAt(root, place.pos);
    return root;
}

} // namespace

s32 actorMsgPlaceEuler(Task* actor, const ActorTransform& place) {
    rootOf(actor).param.rot = place.rot;
    return actorMsgPlaceRotMatrix(actor, place);
}

s32 actorMsgPlaceEulerZyx(Task* actor, const ActorTransform& place) {
    GfxCoord& root = _moveTo(actor, place);
    root.param.rot = place.rot;
    RotMatrixZYX(&place.rot, &root.coord);
    return 0;
}

s32 actorMsgPlaceRotMatrix(Task* actor, const ActorTransform& place) {
    RotMatrix(&place.rot, &_moveTo(actor, place).coord);
    return 0;
}

s32 actorMsgPlaceYawPitchRoll(Task* actor, const ActorTransform& place) {
    // The 1 makes the rotation anew, instead of adding these turns to those that the root has.
    gfxRotMatrixYXZ(&_moveTo(actor, place).coord, &place.rot, 1);
    return 0;
}

s32 actorMsgPlaceShown(Task* actor, const ActorTransform& place) {
    actor->extra.tmd->flags &= static_cast<u16>(~TMD_HIDDEN);
    return actorMsgPlaceEuler(actor, place);
}

s32 actorMsgPlaceInView(Task* actor, const ActorTransform& place) {
    // The place counts from the view frame now, whatever the root hung from before. The parent
    // stays so after the message: the other handlers here write only position and turn.
    rootOf(actor).parent = &gGfxViewCoord;
    return actorMsgPlaceYawPitchRoll(actor, place);
}

s16 actorPlaceRecorded(Task* actor, const ActorTransform& place, bool isYawFirst) {
    MATRIX& root = _moveTo(actor, place).coord;
    if (isYawFirst) {
        gfxRotMatrixYXZ(&root, &place.rot, 1);
    } else {
        gfxRotMatrixXYZ(&root, &place.rot, 1);
    }
    // Reads the facing back from the finished matrix, as the other two turns have a part in it. A
    // turn of 1024 about y alone, a quarter of 4096, leaves m[2][0] at -4096 and m[2][2] at 0, and
    // gives 1024 again.
    return static_cast<s16>(ratan2(-root.m[2][0], root.m[2][2]));
}

s32 actorMsgPlacePitchYawRoll(Task* actor, const ActorTransform& place) {
    actorPlaceRecorded(actor, place, false);
    return 1;
}

s32 actorMsgSetDrawMode(Task* actor, u32 mode) {
    constexpr u16 FLAGS[] = {TMD_HIDDEN, 0, TMD_HIDDEN | TMD_NO_BUFFER};
    // Keeps the index within the table's three rows.
    if (mode <= ACTOR_DRAW_RELEASE) {
        u16& flags = actor->extra.tmd->flags;
        // Only these two bits change. A prop that is half transparent stays so, unlike in
        // actorSetVisibility(), where three of the four modes overwrite the word.
        flags = static_cast<u16>((flags & ~(TMD_HIDDEN | TMD_NO_BUFFER)) | FLAGS[mode]);
    }
    return 0;
}

s32 actorMsgShow(Task* actor, u32 isShown) {
    actor->extra.tmd->flags = isShown ? 0 : TMD_HIDDEN;
    return 0;
}

bool actorSetVisibility(Task* actor, u32 mode) {
    TmdObject& model = *actor->extra.tmd;
    switch (mode) {
    case ACTOR_DRAW_HIDE:
    case ACTOR_DRAW_SHOW:
        model.flags = mode == ACTOR_DRAW_HIDE ? TMD_HIDDEN : 0;
        // A hidden model gets its buffer as well. The flags come first, so that TMD_NO_BUFFER is
        // gone by then.
        tmdAllocPrimitiveBuffer(&model);
        return true;
    case ACTOR_DRAW_RELEASE:
        // Adds its flag to those that are there: this mode alone does not hide a model that shows.
        model.flags |= TMD_NO_BUFFER;
        return true;
    case ACTOR_DRAW_SHOW_AS_IT_IS:
        model.flags = TMD_NO_BUFFER;
        return true;
    default:
        return false;
    }
}

s32 actorMsgIsPresent(Task* actor) {
    // While it has hit points, a hidden model counts as present. After that, one that has begun to
    // fade counts as gone.
    return enemyOf(actor)->hp > 0 || !(actor->extra.tmd->flags & (TMD_HIDDEN | TMD_SEMI_TRANSPARENT));
}

s32 actorMsgIsPresentUntilHidden(Task* actor) {
    return enemyOf(actor)->hp > 0 || !(actor->extra.tmd->flags & TMD_HIDDEN);
}

s16 actorStateAfterHold(s16 state) {
    // A state other than the hold passes through: 12 stays 12, whether she lives or not.
    if (state != HOLD_STATE_HOLDS) {
        return state;
    }
    return gPlayerStatus.hp > 0 ? HOLD_STATE_LETS_GO : HOLD_STATE_SHE_DIED;
}
