// How long a frame's models take: composing their parts, lighting, projecting and linking their polygons. The
// rasterizer is left out.
#include "bench/stopwatch.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/mem.h"
#include "main/models/gfx.h"
#include "main/models/model_fixture.h"
#include "main/models/model_object.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdio>

namespace {

constexpr s32 MODELS = 10;
constexpr u32 PARTS = 20;
constexpr s32 SIDE_COPIES = 5; // 30 quads a part, as many as a detailed creature has
constexpr s32 FRAMES = 2000;

/// Repeats the elements of every record, each time on vertices of their own, so that a part has as many
/// polygons and vertices as a real one.
MadeModel _detailedFigure() {
    const MadeModel plain = madeFigure(PARTS, 0x808080);
    MadeModel figure = plain;
    // Starts at 1 because the figure already holds the first set of vertices; afterwards it has
    // SIDE_COPIES sets, one behind the other.
    for (s32 copy = 1; copy < SIDE_COPIES; copy++) {
        figure.verts.insert(figure.verts.end(), plain.verts.begin(), plain.verts.end());
    }
    // The stream is written anew from the plain one, since each record's header holds an element
    // count that grows with the copies.
    figure.stream.clear();
    for (const u32* at = plain.stream.data(); *at != TMD_STREAM_END;) {
        if (*at == TMD_STREAM_GROUP_END) {
            figure.endGroup();
            at++;
            continue;
        }
        // The third header word packs the element's length in words below and the number of
        // elements above: 0x00060004 would be six elements of four words, and the next record
        // would begin 24 words after this header.
        const u32 stride = at[2] & 0xFFFF, count = at[2] >> 16;
        std::vector<std::vector<u32>> elements;
        // The remainder picks the element and the quotient the copy: with six elements, i = 13 is
        // element 1 of copy 2.
        for (u32 i = 0; i < count * SIDE_COPIES; i++) {
            const u32* const element = at + TMD_RECORD_HEADER_WORDS + i % count * stride;
            elements.emplace_back(element, element + stride);
            u16* const corners = reinterpret_cast<u16*>(elements.back().data());
            std::for_each_n(corners, tmdElement(*at).corners, [&](u16& corner) {
                // A corner is a byte offset into the vertices, not an index, so copy n moves on by
                // n times the whole plain set. With 8 plain vertices of 8 bytes, copy 2 would add
                // 128. The sum must fit 16 bits, which limits how far PARTS and SIDE_COPIES can
                // grow.
                corner = static_cast<u16>(corner + i / count * plain.verts.size() * sizeof(SVECTOR));
            });
        }
        figure.add(*at, elements);
        at += TMD_RECORD_HEADER_WORDS + stride * count;
    }
    return figure;
}

// Follows the links from the table's last entry to the end mark. Entries of the table link to each
// other too, so only addresses outside it count as packets.
s32 _linkedPackets() {
    s32 count = 0;
    const OT_TYPE* const table = gGpuFrameOtTags[0];
    for (const OT_TYPE* at = table + GPU_OT_ENTRIES - 1; at->tag != OT_END;
         at = reinterpret_cast<const OT_TYPE*>(at->tag)) {
        count += at < table || at >= table + GPU_OT_ENTRIES;
    }
    return count;
}

} // namespace

int main() {
    memInitHeaps();
    memConfigureImageMemory(0, 0);
    actorRenderResetLists();
    InitGeom();
    gfxResetView();
    gfxResetDefaultLights();
    SetGeomOffset(160, 120);
    gGfxViewOffsetCoord.coord.t[2] = 6000;

    MadeModel figure = _detailedFigure();
    TmdSource* const source = figure.finish();
    Task owners[MODELS] = {};
    for (s32 i = 0; i < MODELS; i++) {
        TmdObject* const model = modelObjectAttachTmd(&owners[i], source);
        if (!model || !model->buffer) {
            std::fputs("no memory for the models\n", stderr);
            return 1;
        }
        model->flags = 0;
        // Spreads the models from -2000 to 1600, 400 apart.
        model->coords[0].coord.t[0] = (i - MODELS / 2) * 400;
    }

    double best = 1e9, sum = 0;
    for (s32 frame = 0; frame < FRAMES; frame++) {
        gpuClearFrameOrderingTable(0);
        gGpuCurrentOt = gGpuFrameOtTags[0] + GPU_OT_FRONT_ENTRIES;
        for (const Task& owner : owners) {
            gfxRotMatrixY(&owner.extra.tmd->coords[0].coord, frame * 8, 1);
            // Clears the stamps so that every part is composed again in each frame; parts composed
            // earlier could otherwise be reused and the work would go unmeasured.
            std::for_each_n(owner.extra.tmd->coords, PARTS, [](GfxCoord& part) { part.composeStamp = 0; });
        }
        const double start = processorMilliseconds();
        actorRenderComposeAndDrawActiveModels(nullptr);
        const double taken = processorMilliseconds() - start;
        best = std::min(best, taken);
        sum += taken;
    }
    // The quads leave out one part of each model: 10 * 19 * 6 * 5 = 5700. The packets are those of
    // the last frame, as the table is cleared at the start of each one.
    std::printf(
        "%d models of %u parts, %u quads, %d of them seen: %.3f ms of processor time a frame, %.3f at best\n",
        MODELS, PARTS, MODELS * (PARTS - 1) * 6 * SIDE_COPIES, _linkedPackets(), sum / FRAMES, best);
    return 0;
}
