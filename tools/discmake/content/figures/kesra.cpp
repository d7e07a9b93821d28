// Kesra and her hands: fair hair, a red jacket, jeans and boots.
#include "discmake/content/figures/person.h"

namespace {

// Shared by the body and the four hands, so that they match where they meet.
constexpr u32 SKIN = color(232, 186, 158);
// `hasHands` is false because the hands are figures of their own below, open or gripping.
constexpr Person LOOK = {
    .skin = SKIN,
    .hair = color(212, 174, 100),
    .coat = color(160, 42, 46),
    .shirt = color(226, 222, 212),
    .trousers = color(56, 72, 112),
    .shoes = color(74, 50, 36),
    .cut = HAIR_CHIN,
    .isWoman = true,
    .hasHands = false,
    .face = {1, 1, 1, 1},
};

// Side and grip are template arguments, as the table takes functions without any.
template <bool IS_LEFT, bool IS_GRIPPING> Figure _hand() {
    return {{0, {}, personHand(SKIN, IS_LEFT, IS_GRIPPING)}};
}

const FigureContent _gFigures[] = {
    {"gKesraBody1", [] { return person(LOOK); }, OF_HEROINE},
    {"gKesra1OpenLeftHand", _hand<true, false>, OF_HEROINE},
    {"gKesra1OpenRightHand", _hand<false, false>, OF_HEROINE},
    {"gKesra1GripLeftHand", _hand<true, true>, OF_HEROINE},
    {"gKesra1GripRightHand", _hand<false, true>, OF_HEROINE},
};

} // namespace
