// Turns light into the pixels of a picture.
#pragma once

#include "discmake/content/pictures/finish.h"

/// 320 by 240 pixels of 15 bits. What is brighter than white glows, and levels between two colours are
/// dithered.
std::vector<u16> developPicture(std::vector<Light> image);
