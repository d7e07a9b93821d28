// Kesra and her hands, in her four costumes.
#include "discmake/content/figures/kit/person.h"

namespace {

// Body and hands are separate figures, and both take this colour; the wrists would show a seam if
// they differed.
constexpr u32 SKIN = color(232, 186, 158);
// The body is made without hands, as these are figures of their own, open or gripping.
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

// Starts from LOOK, so hair, face and the missing hands are the same in each costume, and only
// clothes, belt and sleeves change.
constexpr Person _dressed(u32 coat, u32 shirt, u32 trousers, u32 shoes, u32 belt, bool hasBareArms) {
    Person look = LOOK;
    look.coat = coat;
    look.shirt = shirt;
    look.trousers = trousers;
    look.shoes = shoes;
    look.belt = belt;
    look.hasBareArms = hasBareArms;
    return look;
}

// Her red jacket for the tower; a light vest for the desert; the agency's dark suit; a shirt for the range.
constexpr u32 LEATHER = color(62, 46, 36);
constexpr Person DESERT =
    _dressed(color(196, 172, 124), color(236, 232, 220), color(120, 104, 78), LEATHER, LEATHER, true);
constexpr Person AGENCY = _dressed(color(44, 50, 66), color(150, 166, 190), color(36, 40, 52),
                                   color(30, 30, 34), color(96, 98, 104), false);
// Coat and shirt have one colour, so they look like a single garment.
constexpr Person RANGE =
    _dressed(color(222, 220, 210), color(222, 220, 210), color(66, 84, 122), LEATHER, LEATHER, true);

// Template arguments instead of parameters, so that each of the four hands is a plain function the
// table can hold.
template <bool IS_LEFT, bool IS_GRIPPING> Figure _hand() {
    return {{0, {}, personHand(SKIN, IS_LEFT, IS_GRIPPING)}};
}

// The number is pasted into the names: COSTUME(2, DESERT) gives gKesraBody2, gKesra2OpenLeftHand
// and so on. `look` has to be a constant at namespace scope, since the lambda captures nothing.
#define COSTUME(number, look)                                                                                \
    {"gKesraBody" #number, [] { return person(look); }, OF_HEROINE},                                         \
        {"gKesra" #number "OpenLeftHand", _hand<true, false>, OF_HEROINE},                                   \
        {"gKesra" #number "OpenRightHand", _hand<false, false>, OF_HEROINE},                                 \
        {"gKesra" #number "GripLeftHand", _hand<true, true>, OF_HEROINE}, {                                  \
        "gKesra" #number "GripRightHand", _hand<false, true>, OF_HEROINE                                     \
    }
const FigureContent _gFigures[] = {
    COSTUME(1, LOOK),
    COSTUME(2, DESERT),
    COSTUME(3, AGENCY),
    COSTUME(4, RANGE),
};

} // namespace
