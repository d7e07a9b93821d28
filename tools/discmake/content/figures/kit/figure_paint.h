// Paints a figure as its maker need not: darker where parts meet, in folds and below, and nowhere quite even.
#pragma once

#include "discmake/content/figures/kit/figure_kit.h"

struct FacePaint {
    u32 colors[4]; // by corner
    GrainPlace grain;
};
/// The paint of each part's faces.
std::vector<std::vector<FacePaint>> figurePaint(const Figure& figure, TextureShift shift);
