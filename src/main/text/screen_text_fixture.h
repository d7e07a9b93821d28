// Reads the texts of menus as the player does, off the screen.
#pragma once

#include "main/frame/frame_fixture.h"

#include <string>

/// The lines of a frame in the order in which they were written, each with a line break behind it.
std::string screenText(const std::vector<DrawnPrim>& drawn);
