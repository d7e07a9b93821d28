// Caps and helmets.
#pragma once

#include "discmake/content/figures/kit/person.h"

/// What a cap hides would show through its large faces.
Solid belowCap(Solid head);
/// The helmet takes the place of the skull's upper half.
Figure withHelmet(Figure figure, u32 color);
