// What the driveway has by day and by night.
#pragma once

#include "gameplay/areas/room.h"

namespace driveway {

constexpr u8 VARIANT_WITH_BATS = 1;

/// GAME_FLAG_DRIVEWAY_PROGRESS
enum Progress : s32 { NOTHING_KNOWN, KNOWS_OF_ROPE, ROPE_HANGS };
enum Caption : s32 {
    CAPTION_TOO_STEEP = 1,
    CAPTION_BOLTED,
    CAPTION_ROPE,
    CAPTION_BATS,
    CAPTION_BRASK_COMES,
    CAPTION_STREET_BURNS,
    CAPTION_FACTORY_OPENS = 9,
};

s32 resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply);
/// The sounds of its captions.
s32 cue(s32 number);

/// By day she hangs the rope into the shaft, behind a black picture.
RoomKeyItemUse playRope();

} // namespace driveway
