// The heliport's pictures and its texts, which its files share.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

namespace heliport {

/// From 6 to 10 those of scenes: in the others the room's code decides who is seen.
enum View : u8 {
    VIEW_ALL = 1,
    VIEW_TRUCK,
    VIEW_TENT,
    VIEW_ORSK,
    VIEW_PAD,
    VIEW_OF_FRIEND, // Orsk or Pell
    VIEW_OF_HER,
    VIEW_OF_BOTH,
    VIEW_DOG_COMES,
    VIEW_DOG_SITS,
    VIEW_GATE,
    VIEW_SKY,
};
enum Thing : u8 { THING_MONGOOSE = 4, THING_MAGNUM_ROUNDS };

enum Caption : u8 {
    CAPTION_RADIO = 33,
    CAPTION_MAP,
    CAPTION_PAD = 36,
    CAPTION_MAP_GUARDED,
    CAPTION_FENCE,
    CAPTION_TRUCK,
    CAPTION_INTO_BULWARK = 41,
    CAPTION_GATE,
    CAPTION_TALK_FIRST,
};
void addTexts(RoomPlan& room);

} // namespace heliport
