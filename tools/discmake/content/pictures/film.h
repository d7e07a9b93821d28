// Turns light into the pixels of a picture.
#pragma once

#include "discmake/content/pictures/finish.h"

/// 320 by 240 pixels of 15 bits. What is brighter than white glows, and levels between two colours are
/// dithered.
std::vector<u16> developPicture(std::vector<Light> image);
/// How bright a grey thing in this light is on the picture, as a share of the thing's own colour. The game
/// lights figures by such shares.
float developedShare(float light);
