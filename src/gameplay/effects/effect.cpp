// An effect's life: spawned at a point of a frame, counted, and released however it ends.
#include "gameplay/effects/effect.h"

#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/mem.h"
#include "main/models/coord_math.h"
#include "main/models/model_object.h"
#include "main/tasks/task.h"
#include "vantic/libgte.h"

#include <cstdio>

namespace {

/// One more may live: the count is compared before the spawn.
constexpr s16 ROOM_EFFECT_NORMAL_SPAWN_LIMIT = 129;
constexpr s32 BLEND_PAGE = 10; // untextured primitives ignore which page it is

// work must stay the first member: effectKeep() casts a work pointer back to the LiveEffect around
// it, and effectRelease() frees the whole node through that same address.
struct LiveEffect {
    EffectWork work;
    LiveEffect* next;
    u32 number; // since the program began
};
LiveEffect* _gLiveEffects;
u32 _gLastNumber;

/// Reports what is missing, and gives null.
TaskDesc* _effectRow(s32 bank, s32 row) {
    if (bank >= TASK_DESCRIPTOR_BANK_COUNT || !gTaskDescBanks[bank]) {
        std::fprintf(stderr, "effect 0x%X%04X: there is no task bank %d\n", bank, row, bank);
        return nullptr;
    }
    TaskDesc* const desc = taskGetDesc(bank, row);
    if (!desc->callback) {
        std::fprintf(stderr, "effect 0x%X%04X has no task\n", bank, row);
        return nullptr;
    }
    // An effect needs a place in the room.
    return (desc->header.fields.flags & 0xFF) == TASK_BODY_NONE ? nullptr : desc;
}

// A parent that hangs on something other than the view goes to actorRenderPlaceCoordOffset().
// Otherwise the new frame copies the parent's matrix, or keeps its own when there is no parent,
// and is hung directly on the view.
void _placeEffect(GfxCoord* frame, GfxCoord* parent, const SVECTOR& at) {
    if (parent && parent->parent != &gGfxViewCoord) {
        actorRenderPlaceCoordOffset(parent, frame, &at);
        return;
    }
    if (parent) {
        frame->coord = parent->coord;
    }
    VECTOR turned;
    // ApplyMatrix leaves the translation out, so the offset is turned into the frame's axes before
    // it is added to the position.
    ApplyMatrix(&frame->coord, &at, &turned);
    moveBy(frame->coord, turned);
    frame->parent = &gGfxViewCoord;
    frame->composeStamp = 0;
    actorRenderComposeCoord(frame);
}

} // namespace

GfxCoord* effectCoordOf(const Task* task) {
    return modelObjectFrameOf(task);
}

// The node is unlinked before it is freed, because the walk still reads its next pointer.
void effectRelease(Task* task) {
    gRoomEffectState->effectCount--;
    for (LiveEffect** link = &_gLiveEffects; *link; link = &(*link)->next) {
        if (&(*link)->work == effectWorkOf(task)) {
            *link = (*link)->next;
            break;
        }
    }
    memFree(task->spawnArg2.pointer);
}

KeptEffect effectKeep(EffectWork* effect) {
    return effect ? KeptEffect{effect, reinterpret_cast<LiveEffect*>(effect)->number} : KeptEffect{};
}

// Walks the live list and compares, without reading through kept.effect, which may point to freed
// memory. If number 7 was kept and the same address now holds number 9, the answer is null.
EffectWork* effectIfAlive(const KeptEffect& kept) {
    for (LiveEffect* effect = _gLiveEffects; effect; effect = effect->next) {
        if (&effect->work == kept.effect && effect->number == kept.number) {
            return kept.effect;
        }
    }
    return nullptr;
}

void effectForgetParentsIn(const void* memory, size_t bytes) {
    for (LiveEffect* effect = _gLiveEffects; effect; effect = effect->next) {
        if (memIsInBlock(effect->work.parent, memory, bytes)) {
            effect->work.parent = nullptr;
        }
    }
}

// The id packs three things: the row in the low 16 bits, the bank in the next 15, and the sign
// bit, which lifts the limit. 0x80030005 is row 5 of bank 3, spawned however many are alive,
// though it still counts.
EffectWork* effectSpawn(s32 effectId, GfxCoord* parentCoord, TaskSpawnArg spawnArg, const SVECTOR* offset) {
    const s32 row = effectId & EFFECT_SPAWN_TYPE_MASK;
    const s32 bank = effectId >> EFFECT_SPAWN_BANK_SHIFT & EFFECT_SPAWN_BANK_MASK;
    const bool limited = effectId >= 0;
    if ((limited && gRoomEffectState->effectCount >= ROOM_EFFECT_NORMAL_SPAWN_LIMIT) || row == 0 ||
        !_effectRow(bank, row)) {
        return nullptr;
    }
    Task* const task = taskSpawn(bank, row, spawnArg, nullptr);
    if (!task) {
        return nullptr;
    }
    auto* const live = static_cast<LiveEffect*>(memCalloc(sizeof(LiveEffect), false));
    if (!live) {
        // effectRelease is not installed yet, so this kill does not lower a count that was not
        // raised.
        taskKill(task);
        return nullptr;
    }
    live->next = _gLiveEffects;
    live->number = ++_gLastNumber;
    _gLiveEffects = live;
    EffectWork* const work = &live->work;
    gRoomEffectState->effectCount++;
    task->spawnArg2 = work;
    task->release = effectRelease;
    work->task = task;
    work->parent = parentCoord ? parentCoord : &gGfxViewCoord;
    // This keeps the caller's pointer, while pos below takes a copy that lasts as long as the
    // record.
    work->field_C = offset;
    work->pos = offset ? *offset : SVECTOR{};
    _placeEffect(effectCoordOf(task), parentCoord, work->pos);
    return work;
}

void effectKillTask(void*, Task* task) {
    taskKill(task);
}

void gpuSetPrimitiveBlendMode(void* primitive, s32 blendMode, s32 depth) {
    SetSemiTrans(primitive, 1);
    DR_TPAGE* const mode = allocPrim<DR_TPAGE>();
    SetDrawTPage(mode, 0, 1, BLEND_PAGE | (blendMode & 3) << 5);
    // addPrim puts its packet at the front of the entry, so the mode, linked after the primitive,
    // is drawn before it. Hence the primitive must be linked first, and at the same depth.
    addPrim(otEntryAtDepth(depth), mode);
}
