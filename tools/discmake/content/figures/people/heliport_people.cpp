// The soldiers who hold the heliport and its tent: desert uniforms, and a rifle for those who guard.
#include "discmake/content/figures/kit/head_cover.h"
#include "discmake/content/figures/kit/person_gestures.h"

namespace {

constexpr u32 SAND = cloth(168, 148, 108), EARTH = cloth(118, 100, 72), WEBBING = cloth(84, 78, 54),
              BOOTS = hide(92, 70, 48);

Figure _soldier(u32 skin, u32 helmet) {
    Figure figure = person({.skin = skin,
                            .coat = SAND,
                            .shirt = SAND,
                            .trousers = EARTH,
                            .shoes = BOOTS,
                            .cut = HAIR_NONE,
                            .width = 1.12f,
                            .belt = WEBBING});
    return withStillPart(withHelmet(figure, helmet));
}
Figure _guard() {
    return _soldier(flesh(188, 138, 108), cloth(150, 134, 98));
}

/// The sergeant: a cap in place of a helmet, and a moustache.
Figure _sergeant() {
    constexpr u32 GREY = hair(120, 112, 102);
    return withStillPart(person({.skin = flesh(168, 116, 88),
                                 .hair = GREY,
                                 .coat = SAND,
                                 .shirt = EARTH,
                                 .trousers = EARTH,
                                 .shoes = BOOTS,
                                 .width = 1.16f,
                                 .moustache = GREY,
                                 .cap = cloth(132, 112, 78),
                                 .belt = WEBBING,
                                 .belly = 26}));
}
Figure _rifle() {
    return figureNamed("gM4a1WeaponModel");
}

/// The map lies behind him, on his right; he goes on looking at whom he talks to.
RecordArrays _showMap() {
    constexpr ArmPose DOWN = {.out = 8, .bend = 18};
    constexpr PersonPose STANDS = {.right = DOWN, .left = DOWN},
                         SHOWS = {.chest = {0, 18, 0},
                                  .head = {-4, -10, 0},
                                  .right = {.forward = -24, .out = 70, .bend = 10},
                                  .left = DOWN},
                         LOOKS_BACK = {.chest = {0, 22, 0},
                                       .head = {-12, 44, 0},
                                       .right = {.forward = -24, .out = 66, .bend = 12},
                                       .left = DOWN};
    return withStillPart(
        personClip({{0, STANDS}, {14, LOOKS_BACK}, {24, LOOKS_BACK}, {14, SHOWS}, {60, SHOWS}}, CLIP_HOLDS));
}

const FigureContent _gPeople[] = {
    {"_gSoldierBBody", _guard},
    {"_gSoldierCBody", _sergeant},
    {"_gSoldierBRifle", _rifle},
};
const ClipContent _gClips[] = {
    {"_gSoldierCShowMapClip", _showMap},
    {"actor_260400/_gKesraLetHerGoClip", gestures::shakeHead}, // "I can't take it."
};

} // namespace
