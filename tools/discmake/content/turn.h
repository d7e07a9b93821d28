// A whole turn in radians, for waves and for what goes round.
#pragma once

#include <numbers>

constexpr double TURN = 2 * std::numbers::pi;
