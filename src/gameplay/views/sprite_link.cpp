// The sprites of a view: pieces of its picture that stand in front of the characters, and what draws a room.
#include "gameplay/views/view.h"

#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/stage_records.h"
#include "gameplay/views/picture_covers.h"
#include "main/flow/room_hooks.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/models/coord.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "port/hd/background.h"

#include <algorithm>

static bool isListEnd(const SpriteBatch& batch) {
    return batch.firstSprite == 0xFFFF;
}

namespace {

/// What the layer that replaces them in high definition can tell apart in one frame.
constexpr u32 SPRITES_MAX = 512;
/// The last entry of the ordering table, which is drawn first.
constexpr s32 FARTHEST_ENTRY = GPU_OT_ENTRIES - GPU_OT_FRONT_ENTRIES - 1;

/// The two are joined to one record.
struct SpritePacket {
    DR_TPAGE drawMode;
    SPRT sprite;
};

struct SpritePackets {
    bool isBuilt;
    SpritePacket bySource[SPRITES_MAX];
    SpritePacket ofCovers[PICTURE_COVERS_MAX]; // what our own disc adds
};
// One set an ordering table: the other one may still wait for its blank.
SpritePackets _gSpritePackets[2];

const SpriteView* _currentView() {
    const GameSession& session = *gGameSession;
    return stageSpriteView(session.location, viewGetMappedIndex(), session.spriteVariant);
}

struct SpriteNumbers {
    u32 first, end;
};
/// Sources written in code have no known number: only those that a batch names are there.
SpriteNumbers _numbersOf(const SpriteView& view, const SpriteBatch& batch) {
    const u32 count = std::min<u32>(discArrayCount(view.sources, sizeof(SpriteSource)), SPRITES_MAX);
    return {batch.firstSprite, std::min<u32>(batch.firstSprite + batch.spriteCount, count)};
}

void _buildPacket(const SpriteSource& source, SpritePacket* packet) {
    constexpr u8 CODE_FLAGS = 3; // raw texture, semi-transparent
    SetDrawTPage(&packet->drawMode, 0, 0, source.tpage);
    SPRT& sprite = packet->sprite;
    SetSprt(&sprite);
    sprite.r0 = source.r0;
    sprite.g0 = source.g0;
    sprite.b0 = source.b0;
    sprite.code |= source.codeFlags & CODE_FLAGS;
    sprite.x0 = source.x0;
    sprite.y0 = source.y0;
    sprite.u0 = source.u0;
    sprite.v0 = source.v0;
    sprite.clut = source.clut;
    sprite.w = source.w;
    sprite.h = source.h;
    MargePrim(&packet->drawMode, &packet->sprite);
}

void _buildBatch(const SpriteView& view, const SpriteBatch& batch, SpritePacket* packets) {
    const auto [first, end] = _numbersOf(view, batch);
    for (u32 number = first; number < end; number++) {
        _buildPacket(view.sources[number], &packets[number]);
    }
}

void _linkBatch(const SpriteView& view, const SpriteBatch& batch, SpritePacket* packets) {
    const auto [first, end] = _numbersOf(view, batch);
    for (u32 number = first; number < end; number++) {
        OT_TYPE* const entry = otEntryAtDepth(view.sources[number].depth);
        DR_TPAGE* const packet = &packets[number].drawMode;
        addPrim(entry, packet);
        cyForegroundRegister(entry, packet, number);
    }
}

/// Their numbers follow those of the room's own sprites.
void _linkCovers(const SpriteView* view, SpritePackets& packets) {
    u32 number = 0;
    for (const SpriteBatch& batch : discList(view ? view->batches : nullptr)) {
        number = std::max(number, _numbersOf(*view, batch).end);
    }
    const std::span<const SpriteSource> covers = pictureCovers();
    const size_t count = std::min<size_t>(covers.size(), SPRITES_MAX - number);
    for (size_t i = 0; i != count; i++) {
        SpritePacket& packet = packets.ofCovers[i];
        if (!packets.isBuilt) {
            _buildPacket(covers[i], &packet);
        }
        OT_TYPE* const entry = otEntryAtDepth(covers[i].depth);
        addPrim(entry, &packet.drawMode);
        cyForegroundRegister(entry, &packet.drawMode, number++);
    }
}

// --- The part of the picture behind which nothing shows

void _linkDrawArea(OT_TYPE* entry, const RECT& area) {
    DR_AREA* const packet = allocPrim<DR_AREA>();
    SetDrawArea(packet, &area);
    addPrim(entry, packet);
}

void _linkDrawAreas(const SpriteDrawArea& area) {
    const RECT& buffer = gDisplayState.drawEnv[gDisplayState.drawBuffer].clip;
    RECT clip = area.clipRect;
    clip.x = static_cast<s16>(clip.x + buffer.x);
    clip.y = static_cast<s16>(clip.y + buffer.y);
    _linkDrawArea(otEntryAtDepth(area.restoreDepth), buffer);
    _linkDrawArea(otEntry(FARTHEST_ENTRY), clip);
}

} // namespace

SpriteDrawArea* spriteGetViewDrawAreas() {
    const SpriteView* const view = _currentView();
    SpriteDrawArea* const area = view ? discElement(view->drawAreas, 0) : nullptr;
    return area && area->clipRect.w > 0 && area->clipRect.h > 0 ? area : nullptr;
}

// They are built where they are linked next: until then their table may show the last view.
void viewAllocateSpritePackets() {
    for (SpritePackets& packets : _gSpritePackets) {
        packets.isBuilt = false;
    }
}

void viewLinkSpritePackets() {
    const SpriteView* const view = _currentView();
    SpritePackets& packets = _gSpritePackets[gDisplayState.otBuffer];
    for (const SpriteBatch& batch : discList(view ? view->batches : nullptr)) {
        if (!packets.isBuilt) {
            _buildBatch(*view, batch, packets.bySource);
        }
        if (!batch.hidden && !batch.skipCachedPackets) {
            _linkBatch(*view, batch, packets.bySource);
        }
    }
    _linkCovers(view, packets);
    packets.isBuilt = true;
    if (const SpriteDrawArea* const area = spriteGetViewDrawAreas()) {
        _linkDrawAreas(*area);
    }
}

// --- The room

static void viewDrawTask(Task* task) {
    if (task->state == 0) {
        viewAllocateSpritePackets();
        task->state = 1;
    }
    viewLinkSpritePackets();
    actorRenderComposeAndDrawActiveModels(gGpuCurrentOt);
}
TaskDesc gViewDrawTaskDesc[] = {taskRow(VIEW_DRAW_PRIORITY, viewDrawTask), TASK_ROW_END};
