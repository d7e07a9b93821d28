// Pictures of 320 by 240 that are painted by rules: a vaulted corridor from any place in it.
#pragma once

#include "vantic/types.h"

#include <vector>

constexpr s32 SCENERY_WIDTH = 320;
constexpr s32 SCENERY_HEIGHT = 240;

struct SceneryView {
    double forward; ///< how far down the corridor, which repeats with every 4
    double side;    ///< from -0.8 to 0.8
    double turn;    ///< in radians
};
std::vector<u16> sceneryCorridor(const SceneryView& view);
/// The pixel with this share of its light.
u16 sceneryDimmed(u16 pixel, float light);
/// The picture while the program starts.
std::vector<u16> sceneryEmblem();
