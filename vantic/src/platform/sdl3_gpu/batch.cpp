// Collects triangles and draws them together: at native resolution, and again at the raised one. Blending is
// the shader's work, on a copy of what lies beneath; so the batch is drawn in runs, none of which blends with
// itself.
#include "atlas.h"
#include "drawing.h"
#include "layer_map.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/libgpu/queue.h"
#include "vantic/log.h"

#include <algorithm>
#include <cmath>
#include <cstring>

const u64* interpolation_packet_current;

namespace {

constexpr u32 DESCRIPTORS_PER_DRAW = 6;
constexpr u8 OPAQUE = 0xFF;
constexpr s32 PAGE_WIDTH = 64, PAGE_HEIGHT = 256;
constexpr SDL_Rect VRAM = {0, 0, VRAM_WIDTH, VRAM_HEIGHT};

// Bits that _pass() puts together in FragmentUniforms::flags, where the shader reads them.
enum FragmentFlag : s32 { FILTER_MODELS = 1, DITHERING_OFF = 2, SET_MASK_BIT = 4 };

/// One drawing of the batch, into one texture.
struct Pass {
    SDL_GPUTexture* target;
    SDL_GPUTexture* beneath; // takes the copy that blending reads
    s32 scale;
    VertexUniforms vertex;
    FragmentUniforms fragment;
    float grid;              // width of a column
    float centre;            // of the squeezing, in video memory
    SDL_Rect scissor;        // in the target's pixels, like the next one
    SDL_Rect polygonScissor; // where widescreen keeps polygons apart from the rest
    // Polygons and the rest then have different scissors, so _findRun() may not put them in one
    // run.
    bool splitsPolygons;
    bool isRefined; // for everything; else only for what an atlas has a part in
    bool hasAtlas;
};

/// Triangles that are drawn at once.
struct Layer {
    // Their number. A layer starts in _gSorted where the one before it ends.
    u32 indices;
    SDL_Rect beneath; // what they blend with
};

// Working storage for one call of _sortIntoLayers(), like _gSorted and _gLayerMap. The next call
// overwrites it, so the layers have to be drawn before that.
Layer _gLayers[LayerMap::MOST];
u16 _gSorted[BATCH_INDICES]; // indices, layer by layer
LayerMap _gLayerMap;
// Filled as late as possible, by FlushWhenCovering(). The triangles from _gCoveredIndices on
// aren't in it yet.
LayerMap _gCovered;   // by the batch, at native resolution
u32 _gCoveredIndices; // how many indices are in it
u32 _gSampledPages;   // a bit for each 64 columns by 256 lines

// Bits 0 to 15 are the upper pages, 16 to 31 the lower ones. A box at (100, 200) of 64 by 100
// touches columns 1 and 2 and both halves: 0x60006. Columns past the right edge wrap around.
u32 _pages(const SDL_Rect& box) {
    u32 pages = 0;
    for (s32 x = box.x / PAGE_WIDTH; x <= (box.x + box.w - 1) / PAGE_WIDTH; x++) {
        pages |= 1u << (x & 15);
    }
    const bool upper = box.y < PAGE_HEIGHT;
    const bool lower = box.y + box.h > PAGE_HEIGHT;
    return (upper ? pages : 0) | (lower ? pages << 16 : 0);
}

/// Narrows a span of columns around the centre, whole pixels outwards.
SDL_Rect _squeeze(SDL_Rect box, float centre) {
    const auto column = [centre](s32 x) { return (static_cast<float>(x) - centre) * SQUEEZE + centre; };
    // The left edge is rounded down and the right one up, so that a column which is covered in
    // part stays inside.
    const s32 left = static_cast<s32>(std::floor(column(box.x)));
    const s32 right = static_cast<s32>(std::ceil(column(box.x + box.w)));
    return {left, box.y, right - left, box.h};
}

// Boxes that don't meet give the zero rectangle, which SDL_RectEmpty() recognises later.
SDL_Rect _clip(const SDL_Rect& box, const SDL_Rect& clip) {
    SDL_Rect inside;
    return SDL_GetRectIntersection(&box, &clip, &inside) ? inside : SDL_Rect{};
}

SDL_Rect _scale(const SDL_Rect& box, s32 scale) {
    return {box.x * scale, box.y * scale, box.w * scale, box.h * scale};
}

float _displayMiddle() {
    return static_cast<float>(gGpu.display_area[0]) + static_cast<float>(gGpu.display_size[0]) / 2;
}

// Gathers what one drawing of the batch needs from the state of this moment: placement, shader
// settings and scissors. Scissors are worked out in native pixels and scaled last. The same batch
// gives different passes for the native, the raised and the interpolated texture.
Pass _pass(SDL_GPUTexture* target, SDL_GPUTexture* beneath, s32 scale) {
    const bool isNative = target == gGpu.vram_render;
    // The native picture is what the player sees only while there is no raised one. With
    // ws_display_only, a native picture that isn't shown stays unsqueezed.
    const bool isShown = !isNative || !gGpu.scaled_vram_render;
    const bool isSqueezed = IsSqueezed() && (isShown || !gGpu.ws_display_only);
    const bool isPrecise = !isNative && (gGpu.geometry_correction || gGpu.effect_geometry_correction);

    Pass pass = {};
    pass.target = target;
    pass.beneath = beneath;
    pass.scale = scale;
    pass.grid =
        static_cast<float>(gGpu.draw_grid_target_width) / static_cast<float>(gGpu.draw_grid_source_width);
    pass.centre = SqueezeCentre();
    float fieldX, fieldY;
    WidescreenFieldStep(WidescreenDrawPicture(), static_cast<float>(scale), &fieldX, &fieldY);
    // Between two frames the picture has moved by a part of its step, so the step and the centre
    // from above are replaced. The centre follows SqueezeCentre(), with the shift in between.
    if (target == gGpu.interpolated_vram) {
        float shift;
        WidescreenStepBetween(WidescreenDrawPicture(), &shift, &fieldX, &fieldY);
        pass.centre = _displayMiddle() - (gGpu.ws_centred ? 0 : 3 * shift);
    }
    const bool isMoved = gGpu.ws_field && IsSqueezed() && isShown;

    const float offsetX = static_cast<float>(gGpu.draw_offset[0]);
    // The shader squeezes before the viewport applies the grid, so its centre is the one that the
    // viewport carries to pass.centre. With a grid of 0.5, an offset of 100 and a centre of 160 it
    // is (160 - 50) / 0.5 = 220, and the viewport makes 220 * 0.5 + 50 = 160 of that.
    pass.vertex = {.offsetX = gGpu.draw_offset[0],
                   .offsetY = gGpu.draw_offset[1],
                   .mode = isPrecise ? 1.0f : 0.0f,
                   .raised = scale > 1 ? 1.0f : 0.0f,
                   .factor = isSqueezed ? SQUEEZE : 1,
                   .centre = (pass.centre - (1 - pass.grid) * offsetX) / pass.grid,
                   .fieldX = isMoved ? fieldX : 0,
                   .fieldY = isMoved ? fieldY : 0};
    pass.fragment = {.scale = scale,
                     .flags = (gGpu.model_filtering && !isNative ? FILTER_MODELS : 0) |
                              (gGpu.dither_mode == 1 ? DITHERING_OFF : 0) |
                              (gGpu.gpu_set_mask_bit ? SET_MASK_BIT : 0)};

    pass.isRefined = !isNative && gGpu.model_filtering;
    // At native scale this is false even with an atlas loaded, so that the console's own video
    // memory gets texels.
    pass.hasAtlas = scale > 1 && gGpu.sprite_atlas_texture && gGpu.sprite_atlas_sampler;

    SDL_Rect scissor = gGpu.scissor_rect;
    // A scissor as wide as the display stays, to leave the columns that widescreen gains open. A
    // narrower one belongs to a part of the picture and has to move with it.
    if (isSqueezed && scissor.w < gGpu.display_size[0]) {
        scissor = _squeeze(scissor, pass.centre);
    }
    scissor = _clip(scissor, VRAM);
    pass.scissor = pass.polygonScissor = _scale(scissor, scale);
    if (isSqueezed && gGpu.ws_native_polygons) {
        const SDL_Rect display = {gGpu.display_area[0], scissor.y, gGpu.display_size[0], scissor.h};
        // Polygons are kept to the columns where the squeezed display lies, while the rest may use
        // the whole scissor.
        pass.polygonScissor = _scale(_clip(_squeeze(display, pass.centre), scissor), scale);
        pass.splitsPolygons = true;
    }
    return pass;
}

Pass _nativePass() {
    return _pass(gGpu.vram_render, gGpu.blend_sample, 1);
}

const BatchVertex& _vertex(u32 index) {
    return gGpu.vertex_buf[gGpu.index_buf[index]];
}

/// Where the vertex shader places a vertex, in the target's pixels.
SDL_FPoint _place(const Pass& pass, const BatchVertex& vertex) {
    const bool isPolygon = vertex.page & PAGE_POLYGON;
    // Mode 1 takes precise positions for polygons, mode 2 and above for everything. A vertex with
    // a depth of 0 has none and keeps its whole coordinates.
    const bool isPrecise =
        vertex.depth > 0 && (pass.vertex.mode >= 2 || (pass.vertex.mode >= 1 && isPolygon));
    const float half = isPolygon && pass.scale == 1 ? 0.5f : 0;
    const float x = (isPrecise ? vertex.preciseX : vertex.x) + half + pass.vertex.fieldX;
    const float y = (isPrecise ? vertex.preciseY : vertex.y) + half + pass.vertex.fieldY;
    const float column = pass.grid * x + static_cast<float>(pass.vertex.offsetX);
    const float scale = static_cast<float>(pass.scale);
    return {((column - pass.centre) * pass.vertex.factor + pass.centre) * scale,
            (y + static_cast<float>(pass.vertex.offsetY)) * scale};
}

/// The target's pixels that triangles can cover: those whose centres lie inside, or on the left or top edge.
SDL_Rect _box(const Pass& pass, u32 index, u32 count) {
    // Positions are rounded to 1/256 of a pixel before they are compared.
    constexpr float ROUNDING = 1.0f / 256;
    constexpr float FAR = 32768;
    // Start values turned inside out, so that the first vertex replaces them.
    SDL_FPoint low = {FAR, FAR}, high = {-FAR, -FAR};
    for (u32 i = index; i < index + count; i++) {
        const SDL_FPoint point = _place(pass, _vertex(i));
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    // A left edge at 10.5 runs through the centre of pixel 10 and gives ceil(9.996) = 10, which
    // includes it. A right edge at 12.5 gives 12, which is exclusive, so pixel 12 is left out. The
    // allowance is on the low side, since rounding could bring a centre just outside onto the
    // edge.
    const s32 left = static_cast<s32>(std::ceil(low.x - 0.5f - ROUNDING));
    const s32 top = static_cast<s32>(std::ceil(low.y - 0.5f - ROUNDING));
    const s32 right = static_cast<s32>(std::ceil(high.x - 0.5f));
    const s32 bottom = static_cast<s32>(std::ceil(high.y - 0.5f));
    // The first vertex speaks for them all, so the caller passes triangles of one primitive.
    const bool isPolygon = _vertex(index).page & PAGE_POLYGON;
    return _clip({left, top, right - left, bottom - top}, isPolygon ? pass.polygonScissor : pass.scissor);
}

/// The native pixels that hold the target's.
SDL_Rect _nativeBox(const Pass& pass, const SDL_Rect& box) {
    // Rounded outwards: at scale 4, pixels 5 to 10 lie in native columns 1 and 2, as 5 / 4 = 1 and
    // (11 + 3) / 4 = 3. An empty box from _clip() stays empty, since (0 + 3) / 4 is 0.
    const s32 left = box.x / pass.scale, top = box.y / pass.scale;
    return {left, top, (box.x + box.w + pass.scale - 1) / pass.scale - left,
            (box.y + box.h + pass.scale - 1) / pass.scale - top};
}

/// Which side of the line from a to b the point lies on: its sign tells.
float _side(const SDL_FPoint& a, const SDL_FPoint& b, const SDL_FPoint& point) {
    return (b.x - a.x) * (point.y - a.y) - (b.y - a.y) * (point.x - a.x);
}

/// Two triangles of one quadrilateral don't overlap, unless it is folded: they can be drawn together.
bool _isQuad(const Pass& pass, u32 index) {
    if (index + 6 > gGpu.n_indices) {
        return false;
    }
    const u16* indices = gGpu.index_buf + index;
    // With shared vertices the second triangle goes back to a number already used, as in 0, 1, 2,
    // 1, 3, 2. Separate polygons go on to higher numbers and need the look at their positions.
    if (indices[3] <= indices[2]) {
        return true; // rectangles and lines share their vertices
    }
    SDL_FPoint points[6];
    for (u32 i = 0; i < 6; i++) {
        points[i] = _place(pass, _vertex(index + i));
    }
    const auto isSame = [&](u32 a, u32 b) {
        return points[a].x == points[b].x && points[a].y == points[b].y;
    };
    // The shared edge must be the same in both, and the two remaining corners must lie on opposite
    // sides of it. A product of 0 means a flat triangle; those are then placed one by one.
    return isSame(1, 3) && isSame(2, 5) &&
           _side(points[1], points[2], points[0]) * _side(points[1], points[2], points[4]) < 0;
}

/// Blending needs what lies beneath, and so do the soft edges of a picture from an atlas.
bool _readsBeneath(const Pass& pass, const BatchVertex& vertex) {
    // At native scale the atlas plays no part, so only the alpha counts there.
    return vertex.a != OPAQUE ||
           (pass.scale > 1 && vertex.atlasMode != ATLAS_NONE && !(vertex.page & PAGE_OPAQUE_PICTURE));
}

void _copyTexture(SDL_GPUCommandBuffer* commands, SDL_GPUTexture* from, SDL_GPUTexture* to,
                  const SDL_Rect& box) {
    SDL_GPUCopyPass* pass = SDL_BeginGPUCopyPass(commands);
    CopyPixels(pass, from, box.x, box.y, to, box.x, box.y, box.w, box.h);
    SDL_EndGPUCopyPass(pass);
}

void _unite(SDL_Rect& box, const SDL_Rect& more) {
    if (SDL_RectEmpty(&box)) {
        box = more;
    } else if (!SDL_RectEmpty(&more)) {
        SDL_GetRectUnion(&box, &more, &box);
    }
}

/// Sorts the triangles from `first` on into _gSorted, so that none blends with a pixel of its own layer.
/// Gives the index at which the layers were used up.
u32 _sortIntoLayers(const Pass& pass, u32 first) {
    // One entry for each triangle of the batch, found by its index divided by 3.
    static u8 layerOf[BATCH_INDICES / 3];
    std::ranges::fill(_gLayers, Layer{});
    _gLayerMap.clear();
    u32 end = first;
    for (u32 count; end < gGpu.n_indices; end += count) {
        const bool reads = _readsBeneath(pass, _vertex(end));
        // The halves of a blending quadrilateral get one box and one layer. Taken singly, their
        // boxes would overlap, and the second would need a layer of its own.
        count = reads && _isQuad(pass, end) ? 6 : 3;
        const SDL_Rect box = _box(pass, end, count);
        const SDL_Rect native = _nativeBox(pass, box);
        // The map holds the layer plus one, so that 0 can mean that nothing has been drawn there.
        const s32 below = _gLayerMap.highest(native);
        // What blends goes above all that it covers, because the copy beneath is taken before its
        // run is drawn. What doesn't blend may join the topmost layer it covers, as the order
        // within a layer is kept. Opaque, blending, opaque on one spot gives layers 0, 1 and 1;
        // another blending one gets 2.
        const s32 layer = reads ? below : std::max(below - 1, 0);
        // The rest waits for another round. That one starts with a clear map, where the first
        // primitive lands in layer 0, so each round gets further.
        if (layer == LayerMap::MOST) {
            break;
        }
        _gLayerMap.fill(native, layer + 1);
        _gLayers[layer].indices += count;
        if (reads) {
            // Only what reads adds to the box, which keeps the copy small.
            _unite(_gLayers[layer].beneath, box);
        }
        std::fill_n(layerOf + end / 3, count / 3, static_cast<u8>(layer));
    }

    // Where each layer starts: layers of 6 and 3 indices give 0, 6 and 9.
    u32 next[LayerMap::MOST] = {};
    for (s32 layer = 1; layer < LayerMap::MOST; layer++) {
        next[layer] = next[layer - 1] + _gLayers[layer - 1].indices;
    }
    // Going through the batch in its own order keeps that order within a layer, which overlapping
    // opaque triangles depend on.
    for (u32 index = first; index < end; index += 3) {
        u32& place = next[layerOf[index / 3]];
        std::copy_n(gGpu.index_buf + index, 3, _gSorted + place);
        place += 3;
    }
    return end;
}

bool _isPolygon(u32 sorted) {
    return gGpu.vertex_buf[_gSorted[sorted]].page & PAGE_POLYGON;
}

/// Triangles of a layer that one shader draws within one scissor.
struct Run {
    u32 end;
    bool isRefined;
};

// Finds how far from `first` one draw call can go. It takes in at least one triangle, so
// _drawLayer() moves on.
Run _findRun(const Pass& pass, u32 first, u32 end) {
    if (!pass.splitsPolygons && (pass.isRefined || !pass.hasAtlas)) {
        return {end, pass.isRefined};
    }
    // The refined shader is slower, but draws the same: it keeps what is too little for a run of its own.
    constexpr u32 SHORTEST = 3 * 64;
    Run run = {first, pass.isRefined};
    u32 refinedEnd = first;
    for (u32 next = first; next < end; next += 3) {
        if (pass.splitsPolygons && _isPolygon(next) != _isPolygon(first)) {
            break;
        }
        if (pass.hasAtlas && !pass.isRefined) {
            const BatchVertex& vertex = gGpu.vertex_buf[_gSorted[next]];
            const bool needsRefined = vertex.a != OPAQUE || vertex.atlasMode != ATLAS_NONE;
            // 64 plain triangles or more are worth a run of their own, which ends before this one.
            // A shorter stretch is drawn with the refined shader, too.
            if (needsRefined && !run.isRefined && next - first >= SHORTEST) {
                break;
            }
            if (needsRefined) {
                run.isRefined = true;
                refinedEnd = next + 3;
            } else if (run.isRefined && next - refinedEnd >= SHORTEST) {
                // Enough plain triangles have followed to cut them off, back to the last one that
                // needed refinement. With 10 plain, 5 refined and 100 plain ones, the run ends at
                // index 45 and the next starts there.
                return {refinedEnd, true};
            }
        }
        run.end = next + 3;
    }
    return run;
}

void _drawTriangles(SDL_GPUCommandBuffer* commands, const Pass& pass, u32 first, const Run& run) {
    const SDL_Rect& scissor = _isPolygon(first) ? pass.polygonScissor : pass.scissor;
    if (SDL_RectEmpty(&scissor)) {
        return;
    }
    SDL_GPUColorTargetInfo target = {};
    target.texture = pass.target;
    // Everything drawn earlier has to stay, as a batch covers only a part of the texture.
    target.load_op = SDL_GPU_LOADOP_LOAD;
    SDL_GPURenderPass* draw = SDL_BeginGPURenderPass(commands, &target, 1, nullptr);
    const float scale = static_cast<float>(pass.scale);
    // Narrows the picture by the grid around the drawing offset: column offsetX stays in place.
    // _place() does the same in its calculation.
    const SDL_GPUViewport viewport = {
        .x = (1 - pass.grid) * static_cast<float>(pass.vertex.offsetX) * scale,
        .y = 0,
        .w = pass.grid * VRAM_WIDTH * scale,
        .h = VRAM_HEIGHT * scale,
        .min_depth = 0,
        .max_depth = 1,
    };
    SDL_SetGPUViewport(draw, &viewport);
    SDL_SetGPUScissor(draw, &scissor);
    SDL_BindGPUGraphicsPipeline(draw, run.isRefined ? gGpu.pipe_refined : gGpu.pipe_plain);
    const SDL_GPUBufferBinding vertices = {gGpu.vbuf, 0}, indices = {gGpu.ibuf, 0};
    SDL_BindGPUVertexBuffers(draw, 0, &vertices, 1);
    SDL_BindGPUIndexBuffer(draw, &indices, SDL_GPU_INDEXELEMENTSIZE_16BIT);
    // The shader has three samplers, and each needs a binding. Without an atlas, sampled video
    // memory fills the third place.
    const SDL_GPUTextureSamplerBinding samplers[] = {
        {gGpu.vram_sample, gGpu.vram_sampler},
        {pass.beneath, gGpu.vram_sampler},
        {pass.hasAtlas ? gGpu.sprite_atlas_texture : gGpu.vram_sample,
         pass.hasAtlas ? gGpu.sprite_atlas_sampler : gGpu.vram_sampler},
    };
    SDL_BindGPUFragmentSamplers(draw, 0, samplers, 3);
    SDL_PushGPUVertexUniformData(commands, 0, &pass.vertex, sizeof pass.vertex);
    SDL_PushGPUFragmentUniformData(commands, 0, &pass.fragment, sizeof pass.fragment);
    SDL_DrawGPUIndexedPrimitives(draw, run.end - first, 1, first, 0, 0);
    SDL_EndGPURenderPass(draw);
}

void _drawLayer(const Pass& pass, u32 first, const Layer& layer) {
    const u32 end = first + layer.indices;
    for (Run run; first < end; first = run.end) {
        run = _findRun(pass, first, end);
        // Comes before the copy, since it may submit the pending command buffer; the copy and the
        // draw then go into the same one.
        SDL_GPUCommandBuffer* commands = ReserveDrawDescriptors(DESCRIPTORS_PER_DRAW);
        if (!commands) {
            return;
        }
        if (!SDL_RectEmpty(&layer.beneath)) {
            // A texture can't be read while it is the target, so the pixels beneath are copied
            // first, outside the render pass.
            _copyTexture(commands, pass.target, pass.beneath, layer.beneath);
        }
        _drawTriangles(commands, pass, first, run);
    }
}

void _drawPass(const Pass& pass) {
    for (u32 done = 0; done < gGpu.n_indices;) {
        const u32 end = _sortIntoLayers(pass, done);
        // Each round refills the buffer from its start, which is why `first` begins at 0 again
        // below.
        if (!UploadToBuffer(gGpu.ibuf, _gSorted, (end - done) * sizeof(u16), "Draw_FlushBuffer")) {
            return;
        }
        u32 first = 0;
        for (const Layer& layer : _gLayers) {
            _drawLayer(pass, first, layer);
            first += layer.indices;
        }
        done = end;
    }
}

void _refreshSampledVram() {
    const VramDirty dirty = gGpu.vram_dirty;
    const SDL_Rect box = {dirty.x, dirty.y, dirty.w, dirty.h};
    // The copy is put off while no texel of the batch comes from a changed page. The dirty area is
    // then kept for a later batch.
    if (!SDL_RectEmpty(&box) && (_pages(box) & _gSampledPages)) {
        _copyTexture(gGpu.pending_cmd, gGpu.vram_render, gGpu.vram_sample, box);
        gGpu.vram_dirty = {};
    }
}

/// High-definition backgrounds leave the console's own video memory as it is.
bool _isSeenNatively() {
    return std::any_of(gGpu.vertex_buf, gGpu.vertex_cur,
                       [](const BatchVertex& vertex) { return vertex.atlasMode != ATLAS_BACKGROUND; });
}

void _drawBatch() {
    // The triangles of both resolutions use the same vertices, so one upload serves them.
    if (SDL_RectEmpty(&gGpu.scissor_rect) ||
        !UploadToBuffer(gGpu.vbuf, gGpu.vertex_buf, gGpu.n_vertices * sizeof(BatchVertex),
                        "Draw_FlushBuffer")) {
        return;
    }
    // Comes before the native pass: the batch must sample video memory as it was before its own
    // drawing.
    _refreshSampledVram();
    const Pass native = _nativePass();
    // Settled here, because DrawBatchBetweenFrames() overwrites the vertices that it looks at.
    const bool isSeenNatively = _isSeenNatively();
    if (isSeenNatively) {
        _drawPass(native);
    }
    if (gGpu.scaled_vram_render) {
        _drawPass(
            _pass(gGpu.scaled_vram_render, gGpu.scaled_blend_sample, static_cast<s32>(gGpu.internal_res)));
    }
    if (interpolation_enabled) {
        DrawMirroredBatch();
    }
    // Native video memory is unchanged then, and marking it would cause a needless copy.
    if (!isSeenNatively) {
        return;
    }
    SDL_Rect drawn = _clip(gGpu.scissor_rect, VRAM);
    _unite(drawn, native.scissor); // widescreen may move it
    const RECT rect = {static_cast<s16>(drawn.x), static_cast<s16>(drawn.y), static_cast<s16>(drawn.w),
                       static_cast<s16>(drawn.h)};
    MarkVramDirty(&rect);
}

} // namespace

// The drawing area must lie within the display's columns; otherwise the game is drawing something
// else, such as a texture. Its end is inclusive: for 320 columns from 0, 319 passes and 320
// doesn't. Lines may reach to the end of the second frame.
bool IsSqueezed() {
    const s32 width = gGpu.display_size[0], height = gGpu.display_size[1];
    return gGpu.widescreen && !gGpu.display_rgb24 && width > 0 && height > 0 &&
           gGpu.draw_area_start[0] >= gGpu.display_area[0] &&
           gGpu.draw_area_end[0] < gGpu.display_area[0] + width && gGpu.draw_area_start[1] >= 0 &&
           gGpu.draw_area_end[1] < SECOND_FRAME_Y + height;
}

const WidescreenPicture* DrawnPicture() {
    const s32 slot = WidescreenDrawPicture();
    return slot < 0 ? nullptr : &gGpu.ws_picture[slot];
}

// The middle of the display, moved left by three columns for each step of the picture's shift. A
// display of 320 at column 0 with a shift of 5 gives 160 - 15 = 145.
float SqueezeCentre() {
    const WidescreenPicture* picture = gGpu.ws_centred ? nullptr : DrawnPicture();
    return _displayMiddle() - (picture ? static_cast<float>(3 * picture->shift) : 0);
}

// Draws the batch once more with other positions. `vertices` must hold gGpu.n_vertices of them in
// the batch's order, because the indices are used again as they are.
void DrawBatchBetweenFrames(const BatchVertex* vertices) {
    // The batch itself has been drawn.
    std::copy_n(vertices, gGpu.n_vertices, gGpu.vertex_buf);
    if (!UploadToBuffer(gGpu.vbuf, gGpu.vertex_buf, gGpu.n_vertices * sizeof(BatchVertex),
                        "Draw_FlushBuffer")) {
        return;
    }
    constexpr float ALL_PRECISE = 2;
    Pass pass =
        _pass(gGpu.interpolated_vram, gGpu.scaled_vram_render ? gGpu.scaled_blend_sample : gGpu.blend_sample,
              static_cast<s32>(gGpu.internal_res));
    // Lifts mode 0 or 1 to 2 or 3, so that sprites take their precise positions as well as
    // polygons.
    pass.vertex.mode += ALL_PRECISE;
    _drawPass(pass);
}

// Has to be told of texels before the batch is drawn, or _refreshSampledVram() may leave an old
// copy in place.
void SampleVram(const SDL_Rect& texels) {
    _gSampledPages |= _pages(texels);
}

// Draws the batch early if it may have covered texels that are about to be sampled. Texels outside
// the scissor can't have been touched by it and need no flush.
void FlushWhenCovering(const SDL_Rect& texels) {
    const SDL_Rect sampled = _clip(_clip(texels, VRAM), gGpu.scissor_rect);
    if (gGpu.n_indices == 0 || SDL_RectEmpty(&sampled)) {
        return;
    }
    // Adds just the triangles that came since the last call, so that many calls for one batch
    // don't start over. Their boxes are used, so a flush can also come without a pixel in common.
    for (const Pass pass = _nativePass(); _gCoveredIndices < gGpu.n_indices; _gCoveredIndices += 3) {
        _gCovered.fill(_box(pass, _gCoveredIndices, 3), 1);
    }
    if (_gCovered.highest(sampled) > 0) {
        Draw_FlushBuffer();
    }
}

void Draw_ResetBuffer() {
    gGpu.n_vertices = gGpu.n_indices = 0;
    gGpu.vertex_cur = gGpu.vertex_buf;
    gGpu.index_cur = gGpu.index_buf;
    _gSampledPages = 0;
    _gCovered.clear();
    _gCoveredIndices = 0;
}

void Draw_EnqueueBuffer(u32 vertices, u32 indices) {
    if (interpolation_enabled) {
        // Comes before the pointers move on, while vertex_cur still shows the start of this
        // primitive. The caller has written its vertices and indices there already.
        MirrorPrimitive(gGpu.vertex_cur, vertices);
    }
    gGpu.n_vertices += vertices;
    gGpu.vertex_cur += vertices;
    gGpu.n_indices += indices;
    gGpu.index_cur += indices;
}

SDL_GPUCommandBuffer* ReserveDrawDescriptors(u32 count) {
    const u32 limit = gGpu.command_descriptor_limit;
    // A limit of 0 means none. With a limit of 256 and 252 in use, 6 more would make 258, so the
    // buffer is submitted and a new one begun. Render passes must have ended by then.
    if (limit && gGpu.pending_cmd && gGpu.command_descriptors + count > limit) {
        SDL_SubmitGPUCommandBuffer(gGpu.pending_cmd);
        gGpu.pending_cmd = nullptr;
        if (!gGpu.descriptor_rollover_reported) {
            // Once is enough for the log, as this can happen many times in a frame.
            gGpu.descriptor_rollover_reported = true;
            LOG(VANTIC_INFO, "GPU descriptor batch rollover (budget %u)", limit);
        }
    }
    SDL_GPUCommandBuffer* commands = AcquireCmd();
    if (commands) {
        gGpu.command_descriptors += count;
    }
    return commands;
}

void Draw_FlushBuffer() {
    // Done even when the batch is empty, so a flush without triangles still has an effect.
    CommitScaledSync();
    if (gGpu.n_vertices > 0) {
        _drawBatch();
        // Empties the batch after a failed upload, too, so the next primitive starts at the front
        // of the buffers.
        Draw_ResetBuffer();
    }
}

s32 Draw_ExequeSync() {
    return 0;
}
