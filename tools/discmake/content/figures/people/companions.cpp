// Those who go with Kesra: the soldier, with four weapons to choose from. He moves as she does with a weapon
// of the same kind.
#include "discmake/content/figures/kit/person.h"

namespace {

// Makes a soldier's body, his loose hands and his weapons in four variants, and gives him clips by
// borrowing existing ones by name. Macros paste the variant and the weapon or hold into the names,
// and a table entry builds its content when its function is called. Body and clips are both passed
// through withStillPart, which keeps their parts matched: the body's extra part carries the pack,
// and the clips hold it still.
constexpr u32 SKIN = color(176, 124, 92), OLIVE = color(92, 98, 66), STRAP = color(48, 50, 40);

/// With a pack on his back.
Figure _soldier() {
    const Solid pack = joined({box({0, 0, -40}, {92, 18, 12}, STRAP), box({0, -6, 0}, {98, 96, 38}, OLIVE),
                               box({0, -108, 6}, {104, 18, 30}, STRAP)});
    // The body has no hands of its own, since open and gripping hands are separate figures below.
    // The pack goes on as the extra still part.
    return withStillPart(person({.skin = SKIN,
                                 .hair = color(34, 28, 26),
                                 .coat = color(70, 76, 58),
                                 .shirt = color(112, 116, 84),
                                 .trousers = OLIVE,
                                 .shoes = color(30, 28, 26),
                                 .hasHands = false,
                                 .width = 1.1f,
                                 .beard = color(40, 32, 28),
                                 .belt = STRAP}),
                         pack);
}

// A template, because a table entry takes a plain function: each pair of flags becomes a function
// without arguments.
template <bool IS_LEFT, bool IS_GRIPPING> Figure _hand() {
    return {{0, {}, personHand(SKIN, IS_LEFT, IS_GRIPPING)}};
}

// One use makes six entries: body, four hands and weapon. The weapon is looked up inside the
// lambda, so the search waits until the entry is built and doesn't run while the table is being
// set up.
#define SOLDIER(variant, weapon)                                                                             \
    {"gDarro80010" #variant "Body", _soldier, OF_COMPANION},                                                 \
        {"gDarro" #variant "OpenLeftHand", _hand<true, false>, OF_COMPANION},                                \
        {"gDarro" #variant "OpenRightHand", _hand<false, false>, OF_COMPANION},                              \
        {"gDarro" #variant "GripLeftHand", _hand<true, true>, OF_COMPANION},                                 \
        {"gDarro" #variant "GripRightHand", _hand<false, true>, OF_COMPANION}, {                             \
        "gDarroWeaponModel" #variant, [] { return figureNamed("g" weapon "WeaponModel"); }                   \
    }
const FigureContent _gSoldiers[] = {
    SOLDIER(1, "P229"),
    SOLDIER(2, "Mm1"),
    SOLDIER(3, "M950"),
    SOLDIER(4, "M4a1Pyke"),
};

// --- His clips: hers, with the pack

#define LIKE_HERS(his, hers)                                                                                 \
    {                                                                                                        \
        "_gDarro80010" his "Clip", [] { return withStillPart(clipContent("_g" hers "Clip")); }               \
    }
// The endings are the same on both sides except for the last: his IdleVariation is her
// HighHealthIdle.
#define BODY_CLIPS(variant, hold)                                                                            \
    LIKE_HERS(variant "Idle", hold "Idle"), LIKE_HERS(variant "WalkBack", hold "WalkBack"),                  \
        LIKE_HERS(variant "Run", hold "Run"), LIKE_HERS(variant "TurnLeft", hold "TurnLeft"),                \
        LIKE_HERS(variant "TurnRight", hold "TurnRight"), LIKE_HERS(variant "HitHigh", hold "HitHigh"),      \
        LIKE_HERS(variant "HitLow", hold "HitLow"), LIKE_HERS(variant "Death", hold "Death"),                \
        LIKE_HERS(variant "IdleVariation", hold "HighHealthIdle")
#define WEAPON_CLIPS(variant, hold)                                                                          \
    LIKE_HERS(variant "AimEnter", hold "AimEnter"), LIKE_HERS(variant "AimExit", hold "AimExit"),            \
        LIKE_HERS(variant "AimIdle", hold "AimIdle"), LIKE_HERS(variant "Fire", hold "Fire"),                \
        LIKE_HERS(variant "AimForward", hold "AimForward"), LIKE_HERS(variant "AimBack", hold "AimBack"),    \
        LIKE_HERS(variant "Reload", hold "Reload")
// Body and weapon clips can come from different holds: variant 1 walks back and runs as with
// "M93r" but aims as with "OneHanded".
const ClipContent _gClips[] = {
    BODY_CLIPS("1", "M93r"),
    WEAPON_CLIPS("1", "OneHanded"),
    BODY_CLIPS("2", "M4a1"),
    WEAPON_CLIPS("2", "StraightMachineGun"),
    WEAPON_CLIPS("3", "StraightPistol"),
    WEAPON_CLIPS("4", "StraightRifle"),
    LIKE_HERS("2Walk", "M4a1Walk"),
    LIKE_HERS("4PykeEnd", "M4a1PykeSecondReload"),
    {"_gOrskWalkClip", [] { return withStillPart(clipContent("_gM93rWalkClip")); }},
};

} // namespace
