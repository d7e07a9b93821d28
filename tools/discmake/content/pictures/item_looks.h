// The list of what each item looks like.
#pragma once

#include "discmake/content/pictures/relief.h"

Relief itemRelief(s32 itemId, s32 width, s32 height);
/// Whom a power reaches, seen from above: 80 by 60 pixels in the upper left corner.
Relief powerAreaRelief(s32 itemId, s32 width, s32 height);
/// A controller.
Relief optionsRelief(s32 width, s32 height);
