/*
 * Keeps a table of painted views, which PaintedView objects fill and paintOfView() searches.
 */
#include "discmake/content/rooms/kit/views/painted_views.h"

#include <map>
#include <tuple>

namespace {

// Made at its first use, so global PaintedView objects in other files can register in any order.
std::map<std::tuple<s32, s32, s32>, PaintView>& _views() {
    static std::map<std::tuple<s32, s32, s32>, PaintView> views;
    return views;
}

} // namespace

PaintedView::PaintedView(s32 stage, s32 area, s32 view, PaintView paint) {
    _views()[{stage, area, view}] = paint;
}

PaintView paintOfView(s32 stage, s32 area, s32 view) {
    const auto found = _views().find({stage, area, view});
    return found == _views().end() ? nullptr : found->second;
}
