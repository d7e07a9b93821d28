// Figures' arrays take long to make: they are kept from one build to the next.
#pragma once

#include "discmake/content/figures/kit/figure_kit.h"

/// As figureArrays(). Empty for an empty figure.
RecordArrays keptFigureArrays(std::string_view name, const Figure& figure, TextureShift shift,
                              FigureSurface surface);
