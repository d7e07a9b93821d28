// What the shapes of the items are built with.
#pragma once

#include "discmake/content/figures/kit/shapes.h"
#include "discmake/content/pictures/relief.h"

namespace item_shapes {

constexpr ReliefForm OVAL = ReliefForm::OVAL, RING = ReliefForm::RING;
constexpr u32 STEEL = color(150, 156, 164), DARK = color(56, 60, 66), BLACK = color(34, 36, 40),
              BRASS = color(214, 168, 78), COPPER = color(196, 112, 66), WHITE = color(230, 230, 222),
              RED = color(204, 44, 38), LINE = color(120, 120, 116);

/// Parts of a thing that is drawn larger or smaller as a whole.
struct Thing {
    Relief& picture;
    float size;

    void operator()(ReliefPart part) const {
        part.x *= size, part.y *= size, part.wide *= size, part.high *= size;
        picture.add(part);
    }
};

} // namespace item_shapes
