// Composes the coordinate frames of everything that is drawn, then draws it.
//
// A frame is composed anew only when its parent was composed after it, or when a writer of its `coord` has
// set its stamp to 0. The parity in a stamp tells whether the running pass has been at the frame already.
#include "main/models/coord.h"

#include "main/models/coord_math.h"
#include "main/models/model_object.h"
#include "main/models/tmd.h"
#include "vantic/libgte.h"

// Starts at 1 because a stamp of 0 asks for composition.
s32 gActorRenderCoordPassCounter = 1;

namespace {

constexpr u32 STAMP_MASK = 0x7FFFFFFF;

struct ComposePass {
    u32 stamp, parity;
};

// The parity is the counter's lowest bit, so it flips from one pass to the next: counter 6 gives
// stamp 6 and parity 0, counter 7 gives stamp 7 and parity 1.
ComposePass _currentPass() {
    const u32 counter = static_cast<u32>(gActorRenderCoordPassCounter);
    return {counter & STAMP_MASK, counter & 1};
}

void _actorRenderRefreshCoord(GfxCoord* coord, ComposePass pass) {
    actorRenderComposeCoordChain(coord, pass.stamp, pass.parity, nullptr);
}

// The counter moves on only after both lists are done, so that all frames of a pass share one
// stamp. The casts rely on the list link being the first thing in a body and in a model.
void _composeListedFrames() {
    const ComposePass pass = _currentPass();
    for (TmdListNode* node = gModelObjectCoordBodyList.next; node; node = node->next) {
        _actorRenderRefreshCoord(reinterpret_cast<ModelObjectCoordBody*>(node)->coord, pass);
    }
    for (TmdListNode* node = gTmdList.next; node; node = node->next) {
        const TmdObject* model = reinterpret_cast<TmdObject*>(node);
        for (s32 part = 0; part < model->partCount; part++) {
            _actorRenderRefreshCoord(&model->coords[part], pass);
        }
    }
    // 0 marks a frame that was never composed.
    gActorRenderCoordPassCounter = pass.stamp == STAMP_MASK ? 1 : gActorRenderCoordPassCounter + 1;
}

} // namespace

void actorRenderComposeCoord(GfxCoord* coord) {
    _actorRenderRefreshCoord(coord, _currentPass());
}

void actorRenderComposeCoordRelative(GfxCoord* coord, GfxCoord* excludedAncestor) {
    if (coord->parent) {
        const auto [stamp, parity] = _currentPass();
        actorRenderComposeCoordChain(coord, stamp, parity, excludedAncestor);
    } else {
        // The view's `workm` must be current here, since nothing in this branch composes it. Only
        // `coord` is rewritten; `workm` and the stamp stay as composed.
        actorRenderComposeCoord(coord);
        gfxMakeRelativeTransform(&gGfxViewCoord.workm, &coord->workm, &coord->coord);
    }
}

void actorRenderComposeCoordChain(GfxCoord* coord, u32 stamp, u32 parity, GfxCoord* root) {
    u32 own = coord->composeStamp & STAMP_MASK;
    GfxCoord* parent = coord->parent;
    if (parent && parent != root) {
        // The recursion stops at the first ancestor this pass has already visited, unless that one
        // was marked with 0. Marks further up are then not noticed until a later pass.
        if (parent->composeStamp == 0 || parent->composeStamp >> 31 != parity) {
            actorRenderComposeCoordChain(parent, stamp, parity, root);
        }
        // Strictly older, so equal stamps mean no work. A frame stamped 3 under a parent composed
        // in pass 5 is composed and becomes 5; a frame marked 0 is older than any composed parent.
        if (own < (parent->composeStamp & STAMP_MASK)) {
            gfxComposeTransform(&parent->workm, &coord->coord, &coord->workm);
            own = stamp;
        }
    } else if (own == 0) {
        // Without a parent to multiply by, the local transform is the composed one. This also
        // holds for a frame directly below the excluded ancestor.
        coord->workm = coord->coord;
        own = stamp;
    }
    // The parity is written even if nothing was composed, while the stamp keeps its age. That way
    // siblings sharing this ancestor do not walk past it again in the same pass.
    coord->composeStamp = own | parity << 31;
}

void gfxMakeRelativeTransform(const MATRIX* reference, const MATRIX* target, MATRIX* out) {
    MATRIX inverse = {};
    // The transpose is the inverse only for a pure rotation, so a scaled reference gives a wrong
    // result. Both inputs are copied before `out` is written, which is what lets it be one of
    // them.
    TransposeMatrix(reference, &inverse);
    MATRIX offset = *target;
    for (s32 i = 0; i < 3; i++) {
        offset.t[i] -= reference->t[i];
    }
    gfxComposeTransform(&inverse, &offset, out);
}

void actorRenderComposeAndDrawActiveModels(void*) {
    _composeListedFrames();
    tmdDrawActiveModels(gTmdList.next);
}

void actorRenderComposeAndDrawFlaggedModels(void*) {
    _composeListedFrames();
    tmdDrawFlaggedModels(gTmdList.next);
}

// Frames that outlive this need a stamp of 0: an old stamp of 50 would count as newer than those
// of the first passes.
void actorRenderResetLists() {
    gTmdList = {nullptr, &gTmdList};
    gModelObjectCoordBodyList = {nullptr, &gModelObjectCoordBodyList};
    gActorRenderCoordPassCounter = 1;
}
