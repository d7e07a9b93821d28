// The desert town's people: Dunmo, whose head and shotgun are models of their own, Tobrin, and the woman who
// is none; and what they hold, and what is left of lamps.
#include "discmake/content/figures/creatures/stranger_moves.h"

namespace {

// Builds the people and small props of a desert town, each as a list of parts or as a single solid
// on a root. Some figures are cut from others: one man's body and his separate head come from the
// same person, and the long-necked stranger is put together anew from the parts of a lesser one.
// The tables at the end tie the builders to the names of their models.
constexpr u32 DENIM = cloth(66, 82, 108), FELT = hide(96, 72, 50), BAND = color(40, 32, 28);

Figure _dunmoWithHead() {
    return person({.skin = flesh(196, 142, 112),
                   .hair = hair(150, 144, 136),
                   .coat = cloth(126, 74, 52),
                   .shirt = cloth(176, 160, 130),
                   .trousers = DENIM,
                   .shoes = hide(84, 56, 38),
                   .width = 1.12f,
                   .beard = hair(150, 144, 136),
                   .belt = BAND,
                   .belly = 30});
}
Figure _dunmo() {
    Figure figure = _dunmoWithHead();
    // Just the shape goes. The head part stays in the list, so the part numbers still fit clips
    // made for a person.
    figure[PERSON_HEAD].solid = {};
    return withStillPart(figure);
}
/// With the hat that he never takes off.
Figure _dunmosHead() {
    // The band starts a little wider than the crown, 104 against 102, so it shows around its foot.
    // The crown's last ring has no radius and lies at -300, below its upper edge at -318, which
    // closes the top with a dent.
    const Solid brim = tube({{{0, -212, 0}, 176, 186}, {{0, -224, 0}, 168, 178}}, FELT, {.sides = 12}),
                band = tube({{{0, -222, 0}, 104, 118}, {{0, -246, 0}, 102, 116}}, BAND, {.sides = 10}),
                crown = tube({{{0, -240, 0}, 102, 116}, {{0, -318, 0}, 92, 104}, {{0, -300, 0}, 0, 0}}, FELT,
                             {.sides = 10});
    return {{0, {}, joined({band, crown, brim, _dunmoWithHead()[PERSON_HEAD].solid})}};
}
Figure _shotgun() {
    return figureNamed("gSp12WeaponModel");
}

Figure _can() {
    // The first ring has no radius and shares its height with the second, which makes a flat lid.
    // The grip's posts reach down to 64, past the lid at 60, so that no gap shows. The handle lies
    // near the origin and the can hangs below it.
    constexpr u32 OLIVE = metal(92, 106, 62);
    const Solid can = tube({{{0, 60, 0}, 0, 0},
                            {{0, 60, 0}, 66, 128},
                            {{0, 84, 0}, 74, 138},
                            {{0, 420, 0}, 74, 138},
                            {{0, 435, 0}, 66, 130}},
                           OLIVE, {.sides = 8}),
                grip = joined({limb({0, 10, -80}, {0, 10, 80}, 12, 12, OLIVE),
                               limb({0, 10, -80}, {0, 64, -80}, 10, 10, OLIVE),
                               limb({0, 10, 80}, {0, 64, 80}, 10, 10, OLIVE),
                               limb({0, 70, 104}, {0, 22, 130}, 22, 18, BAND)});
    return {{0, {}, joined({can, grip})}};
}
/// Its tip points along Z.
Figure _cigarette() {
    // Paper and ember meet at 4 with the same thickness, so they read as one stick.
    return {{0,
             {},
             joined({limb({0, 0, -62}, {0, 0, 4}, 5, 5, color(226, 222, 212), 5),
                     limb({0, 0, 4}, {0, 0, 12}, 5, 4, color(255, 96, 24), 5)})}};
}

Figure _tobrin() {
    return withStillPart(person({.skin = flesh(204, 160, 130),
                                 .hair = hair(96, 70, 44),
                                 .coat = cloth(88, 96, 84),
                                 .shirt = cloth(190, 184, 168),
                                 .trousers = cloth(104, 92, 72),
                                 .shoes = hide(62, 46, 34),
                                 .beard = hair(96, 70, 44),
                                 .belt = BAND}));
}

/// A stranger with a neck of three parts. Their code draws two of them at a fifth of their length.
Figure _growingStranger() {
    // The distance between neck joints. Two pieces are built at 5 * 74 = 370; drawn at a fifth
    // they are 74 long again and just reach the next joint.
    constexpr float PIECE = 74;
    constexpr u32 SINEW = hide(150, 84, 76);
    const Figure from = strangers::lesser();
    const auto part = [&from](u32 number) -> const FigurePart& { return from[number]; };
    // It starts 20 below its joint, so it overlaps the piece underneath and the neck shows no gap
    // when it bends.
    const auto neck = [](float length) { return limb({0, 20, 0}, {0, -length, 0}, 42, 36, SINEW, 8); };
    // The chest is no part of its own here: its solid is merged into the waist. What hung on the
    // chest now hangs on part 2 and has to add this offset to stay in place.
    const Point chest = part(PERSON_CHEST).at;
    // The order gives the numbers that the parents refer to: root 0, hips 1, trunk 2, neck 3 to 5,
    // head 6. Arms and legs are appended after them.
    Figure figure = {
        part(PERSON_ROOT),
        part(PERSON_HIPS),
        {1, part(PERSON_WAIST).at,
         joined({moved(part(PERSON_CHEST).solid, chest), part(PERSON_WAIST).solid})},
        {2, chest + part(PERSON_HEAD).at, neck(5 * PIECE)},
        {3, {0, -PIECE, 0}, neck(5 * PIECE)},
        {4, {0, -PIECE, 10}, neck(PIECE)},
        {5, {0, -PIECE, 20}, part(PERSON_HEAD).solid},
    };
    for (const u32 collar : {PERSON_RIGHT_ARM, PERSON_LEFT_ARM}) {
        // Taken before the part is added, when the size is the number that the part will get: 7
        // for the right arm and 10 for the left.
        const u32 shoulder = static_cast<u32>(figure.size());
        // The collar becomes no part either, so its offset is added to that of the upper arm.
        figure.push_back({2, chest + part(collar).at + part(collar + 1).at, part(collar + 1).solid});
        figure.push_back({shoulder, part(collar + 2).at, part(collar + 2).solid});
        figure.push_back({shoulder + 1, part(collar + 3).at, part(collar + 3).solid});
    }
    for (const u32 thigh : {PERSON_RIGHT_LEG, PERSON_LEFT_LEG}) {
        for (u32 i = 0; i != 3; i++) {
            figure.push_back(
                {i ? static_cast<u32>(figure.size()) - 1 : 1, part(thigh + i).at, part(thigh + i).solid});
        }
    }
    return figure;
}

/// What flies off a lamp: glass, and bits of its socket.
template <s32 LONG, u32 COLOR> Figure _shard() {
    // LONG is half the length, since the shard reaches equally far both ways: 26 makes one 52
    // long, tapering from 9 to 3.
    return {{0, {}, limb({-LONG, 0, 0}, {LONG, 8, 6}, 9, 3, COLOR, 4)}};
}
constexpr u32 GLASS = color(196, 214, 220), TIN = metal(150, 148, 140);
const FigureContent _gShards[] = {
    {"actor_121300_model_07E84", _shard<26, GLASS>}, {"actor_121300_model_080F0", _shard<18, GLASS>},
    {"actor_121300_model_0834C", _shard<34, GLASS>}, {"actor_121300_model_08580", _shard<14, TIN>},
    {"actor_121300_model_08768", _shard<22, TIN>},
};

// Both shotgun names share one builder, so the two models can't come to differ.
const FigureContent _gPeople[] = {
    {"_gDunmoBody", _dunmo},
    {"_gDunmoHeadHat", _dunmosHead},
    {"_gDunmoShotgun", _shotgun},
    {"_gDunmoShotgun2", _shotgun},
    {"actor_135400_model_071AC", _can},
    {"actor_135600_model_06AC4", _cigarette},
    {"_gTobrinBody", _tobrin},
    {"_gTobrinGlasses",
     [] {
         return Figure{{0, {}, personGlasses(color(40, 36, 34))}};
     }},
    {"_gZelkWoman1Body",
     [] {
         return person({.skin = flesh(222, 184, 164),
                        .hair = hair(86, 44, 30),
                        .coat = cloth(150, 62, 70),
                        .shirt = cloth(150, 62, 70),
                        .trousers = cloth(52, 48, 58),
                        .shoes = color(30, 24, 26),
                        .cut = HAIR_CHIN,
                        .isWoman = true,
                        .width = 0.94f});
     }},
    {"_gStrangerLesserBody", _growingStranger, {.rows = 2}},
};

} // namespace
