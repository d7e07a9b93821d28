// The body of a person: bones, clothes, face and hair.
#include "discmake/content/figures/kit/person.h"

#include "discmake/content/figures/kit/head_cover.h"

#include <algorithm>

namespace {

constexpr u32 EYE_WHITE = color(216, 212, 208), EYE = color(40, 45, 60);

/// What a colour alone doesn't tell.
u32 _of(Material usual, u32 from) {
    // A colour that already has another material keeps it. Only a `SMOOTH` one gets `usual`, so
    // smooth hair or cloth can't be asked for through here.
    return materialOf(from) == Material::SMOOTH ? madeOf(usual, from) : from;
}

/// By lot, but the same in all clothes.
FaceShape _shapeOf(const Person& look) {
    // A jaw that is set means the whole face is set. The other shares must then be given too: a
    // `length` of 0 would make _head() multiply all heights by 0.
    if (look.face.jaw > 0) {
        return look.face;
    }
    // Only skin and hair go into the seed. A u32 wraps round when it overflows, so the same two
    // colours lead to the same face each time.
    u32 lot = look.skin * 31 + look.hair * 17;
    const auto next = [&lot](float least, float most) {
        lot = lot * 1664525 + 1013904223;
        // Bits 16 to 23 make a number from 0 to 255, both ends included. A 51 for the jaw gives
        // 0.82 + 0.38 * 51 / 255 = 0.896.
        return least + (most - least) * static_cast<float>(lot >> 16 & 0xFF) / 255;
    };
    FaceShape shape;
    // Each call moves the lot on, so the order of these lines decides the faces. A new share
    // belongs after them, or people who had their face by lot would get another.
    shape.jaw = next(0.82f, 1.2f);
    shape.nose = next(0.8f, 1.5f);
    shape.brows = next(0.7f, 1.6f);
    shape.length = next(0.94f, 1.07f);
    return shape;
}

/// Follows the skull's curve, so that nothing stands off when one sees it from the side.
Solid _onFace(Point middle, float halfWide, float halfHigh, u32 color) {
    const auto back = [](float x) { return x * x / 150; };
    const Point aside = {halfWide / 2, 0, 0};
    // Two halves that meet at `middle`, so that the plate can bend there. A single one round x = 0
    // would have both edges moved back alike and stay flat.
    Solid plate = joined({patch(middle - aside, halfWide / 2, halfHigh, color),
                          patch(middle + aside, halfWide / 2, halfHigh, color)});
    for (Face& half : plate) {
        for (Point& at : half.at) {
            // Only the difference to the middle counts, so `middle` keeps its depth. For an eye
            // white round x = 31, the inner edge at 18 comes forward by 4.2 and the outer one at
            // 44 goes back by 6.5.
            at.z += back(middle.x) - back(at.x);
        }
    }
    return plate;
}

/// Round mouth and chin.
Solid _beard(const Person& look, const FaceShape& shape) {
    const float wide = 58 * shape.jaw;
    Solid beard = tube({{{0, -106, 30}, wide + 6, 61},
                        {{0, -80, 34}, wide - 2, 58},
                        {{0, -46, 46}, 24, 26},
                        {{0, -38, 48}, 0, 0}},
                       look.beard, {.sides = 10, .isCapped = false});
    // The first two corners stand for the whole face: if their mean depth is below 20, it lies too
    // far back and goes.
    std::erase_if(beard,
                  [](const Face& face) { return face.at[0].z + face.at[1].z < 40; }); // the nape is bare
    return beard;
}
Solid _moustache(u32 hair, float thick) {
    return _onFace({0, -113, 93}, 26, thick, hair);
}

Solid _face(const Person& look, const FaceShape& shape) {
    const u32 lips = look.isWoman ? flesh(178, 88, 84) : shaded(look.skin, 78);
    Solid face = joined({
        // The nose, open below.
        tube({{{0, -164, 84}, 5, 4}, {{0, -124, 89 + 5 * shape.nose}, 11 * shape.nose, 11 * shape.nose}},
             look.skin, {.sides = 4, .isCapped = false}),
        _onFace({0, -102, 87}, 18, 2, shaded(lips, 72)),
        _onFace({0, -99, 86}, 17, 6, lips),
    });
    for (const float side : {-1.0f, 1.0f}) {
        const Point eye = {31 * side, -157, 88};
        const float brow = (look.isWoman ? 2.5f : 4.0f) * shape.brows;
        // The white lies 1 before `eye`, the iris and the dark line above it 2, so that the white
        // doesn't cover them.
        face = joined({_onFace(eye + Point{0, -6, 2}, 15, 2, EYE), _onFace(eye + Point{0, 0, 2}, 6, 6, EYE),
                       _onFace(eye + Point{0, 0, 1}, 13, 6, EYE_WHITE),
                       _onFace(eye + Point{2 * side, -18, 1}, 16, brow, shaded(look.hair, 55)), face});
    }
    if (look.glasses) {
        face = joined({personGlasses(look.glasses), face});
    }
    if (look.beard) {
        face = joined({_moustache(look.beard, 5), _beard(look, shape), face});
    }
    return look.moustache ? joined({_moustache(look.moustache, 8), face}) : face;
}

// The rings go from the chin up to a point, which closes the top without a cap. Only the two
// lowest follow the jaw, because hair, cap and helmet have fixed sizes and must fit round the
// rest. The neck ends 25 below the head's bone, at -275 for the chest, and so inside the collar.
Solid _skull(const Person& look, const FaceShape& shape) {
    const float jaw = (look.isWoman ? 52.0f : 62.0f) * shape.jaw, neck = look.isWoman ? 41 : 52;
    return joined({
        tube({{{0, -58, 46}, 20 * shape.jaw, 18},
              {{0, -84, 28}, jaw, 58},
              {{0, -128, 14}, 70, 76},
              {{0, -172, 8}, 74, 82},
              {{0, -225, 4}, 68, 78},
              {{0, -262, 0}, 42, 50},
              {{0, -276, 0}, 0, 0}},
             look.skin, {.sides = 10, .isCapped = false}),
        tube({{{0, 25, -8}, neck, neck}, {{0, -85, 4}, neck, neck}}, shaded(look.skin, 92),
             {.isCapped = false}),
    });
}

/// With a visor.
Solid _cap(u32 cap) {
    // The visor begins at a depth of 118 - 44 = 74, inside the cap, whose rim comes to 94 in
    // front. That rim, at -208, hangs 4 below the line where belowCap() cuts.
    return joined(
        {box({0, -214, 118}, {62, 4, 44}, shaded(cap, 70)), tube({{{0, -306, -6}, 0, 0},
                                                                  {{0, -298, -6}, 60, 70},
                                                                  {{0, -262, -4}, 90, 100},
                                                                  {{0, -208, -4}, 88, 98}},
                                                                 cap, {.sides = 12, .isCapped = false})});
}

// HAIR_NONE and HAIR_CROWN leave the top bare. The other cuts put `crown` over `fall`, which
// starts at -240, above the crown's lower end at -232, so that no skin shows between them. They
// differ in the rings they add to `fall`, from the top down.
Solid _hair(const Person& look) {
    if (look.cut == HAIR_NONE) {
        return {};
    }
    const Solid crown = tube(
        {{{0, -298, -8}, 0, 0}, {{0, -284, -8}, 50, 58}, {{0, -254, -6}, 78, 88}, {{0, -232, -6}, 84, 94}},
        look.hair, {.sides = 12, .isCapped = false});
    // Down the sides and the back, with the face left free.
    std::vector<Ring> fall = {{{0, -240, -6}, 83, 93}, {{0, -165, -9}, 86, 95}};
    if (look.cut == HAIR_CROWN) {
        return tube(
            {{{0, -232, 2}, 62, 72}, {{0, -206, 0}, 76, 86}, {{0, -160, -2}, 79, 87}, {{0, -108, 2}, 70, 74}},
            look.hair, {.sides = 12, .gap = 5, .isCapped = false, .fringe = 14});
    }
    if (look.cut == HAIR_SHORT) {
        fall.push_back({{0, -122, -14}, 76, 82});
        return joined({crown, tube(fall, look.hair, {.sides = 12, .gap = 5, .fringe = 26})});
    }
    if (look.cut == HAIR_TIED) {
        fall.push_back({{0, -118, -16}, 78, 82});
        return joined({crown, limb({0, -190, -96}, {0, -40, -120}, 34, 12, look.hair),
                       tube(fall, look.hair, {.sides = 12, .gap = 5, .fringe = 20})});
    }
    // Any cut without a branch of its own comes this far, so a new HairCut would turn out as long
    // hair.
    fall.push_back({{0, -110, -8}, 90, 94});
    if (look.cut == HAIR_CHIN) {
        fall.push_back({{0, -70, -8}, 84, 86});
    } else {
        fall.push_back({{0, -62, -6}, 88, 88});
        fall.push_back({{0, 30, -42}, 100, 62});
        fall.push_back({{0, 130, -70}, 80, 42});
    }
    // Parted at the side: one lock falls over the brow.
    const Solid lock = tube({{{46, -236, 62}, 34, 16},
                             {{-14, -222, 86}, 24, 9},
                             {{-58, -176, 68}, 14, 9},
                             {{-74, -130, 48}, 6, 6}},
                            look.hair, {.sides = 6});
    return joined({lock, crown, tube(fall, look.hair, {.sides = 12, .gap = 3, .fringe = 52})});
}

} // namespace

/// What a cap hides would show through its large faces.
Solid belowCap(Solid head) {
    constexpr float EDGE = -212;
    // This has to come before the flattening. Afterwards no corner is above the edge, so the test
    // would find nothing, and faces pressed flat would stay.
    std::erase_if(head, [](const Face& face) {
        return std::all_of(face.at, face.at + face.corners, [](const Point& at) { return at.y < EDGE; });
    });
    for (Face& face : head) {
        for (Point& at : face.at) {
            // Faces that cross the edge are shortened: hair from -240 to -165 then begins at -212.
            at.y = std::max(at.y, EDGE);
        }
    }
    return head;
}

namespace {

// A cap cuts hair and skull, but not the face. The length comes last and applies to everything, so
// that cap, glasses and features stay together: at 1.07, eyes at -157 go to -168.
Solid _head(const Person& look) {
    const FaceShape shape = _shapeOf(look);
    const Solid scalp = joined({_hair(look), _skull(look, shape)});
    Solid head = joined({_face(look, shape), look.cap ? joined({_cap(look.cap), belowCap(scalp)}) : scalp});
    for (Face& face : head) {
        for (Point& at : face.at) {
            at.y *= shape.length;
        }
    }
    return head;
}

// Half the width there. _chest(), _waist() and _hips() all measure from it, so that their ends
// keep fitting into one another.
float _waistOf(const Person& look) {
    return look.isWoman ? 118 : 133;
}

/// The pieces of the coat begin and end inside one another: no bend shows a gap.
Solid _chest(const Person& look) {
    const float bust = look.isWoman ? 16 : 0, broad = look.isWoman ? 0 : 18;
    const Solid tie = look.tie ? joined({patch({0, -236, 92}, 12, 12, shaded(look.tie, 80)),
                                         patch({0, -136, 104}, 15, 101, look.tie)})
                               : Solid();
    return joined({
        tie,
        // The collar.
        tube({{{0, -256, -4}, 92, 72}, {{0, -304, -12}, 58, 58}}, shaded(look.coat, 78),
             {.sides = 10, .gap = 3, .isCapped = false}),
        tube({{{0, 32, 0}, _waistOf(look) - 14, 74},
              {{0, -10, 0}, _waistOf(look) + 3, 89},
              {{0, -70, bust / 2}, 136 + broad, 96 + bust / 2},
              {{0, -135, bust}, 146 + broad, 100 + bust / 2},
              {{0, -210, 2}, 152 + broad, 88},
              {{0, -258, -6}, 136 + broad, 68},
              {{0, -298, -10}, 60, 50}},
             look.coat, {.sides = 10, .front = look.shirt}),
    });
}

// A belly grows mostly to the front. At -8 a belly of 30 moves the middle 15 forward and makes the
// depth 108, so the front goes from 93 to 123 while the back stays at -93.
Solid _waist(const Person& look) {
    const float waist = _waistOf(look) + look.belly / 3, belly = look.belly;
    return tube({{{0, 36, belly / 4}, waist - 8, 80 + belly / 2},
                 {{0, -8, belly / 2}, waist + 4, 93 + belly / 2},
                 {{0, -112, belly / 3}, waist, 82 + belly / 2},
                 {{0, -160, 0}, waist - 40, 56}},
                look.coat, {.sides = 10, .front = look.shirt});
}

/// Trousers, and the coat's hem over them.
Solid _hips(const Person& look) {
    const float broad = look.isWoman ? 148 : 140;
    // The tails belong to the hips and don't follow the legs. With 200 their rings are at -26, 100
    // and 200, each wider than the one before.
    const Solid tails = look.tails > 0 ? tube({{{0, -26, 0}, broad + 12, 110},
                                               {{0, look.tails / 2, -6}, broad + 30, 128},
                                               {{0, look.tails, -10}, broad + 42, 146}},
                                              look.coat, {.sides = 12, .gap = 1, .isCapped = false})
                                       : Solid();
    const Solid belt = look.belt
                           ? joined({box({0, -34, 112}, {20, 14, 4}, metal(190, 170, 110)),
                                     tube({{{0, -48, 0}, broad + 12, 111}, {{0, -20, 0}, broad + 13, 112}},
                                          look.belt, {.sides = 10, .isCapped = false})})
                           : Solid();
    return joined({
        belt,
        tails,
        tube({{{0, -104, 0}, _waistOf(look) - 16, 76},
              {{0, -60, 0}, _waistOf(look) + 10, 100},
              {{0, -26, 0}, broad + 10, 108, shaded(look.coat, 76)},
              {{0, 2, 0}, broad + 8, 106}},
             look.coat, {.sides = 10, .isCapped = false}),
        tube({{{0, -10, -2}, broad, 96}, {{0, 44, -4}, broad, 97}, {{0, 86, 0}, 104, 80}}, look.trousers,
             {.sides = 10}),
    });
}

// The elbow's bone is at 275. This sleeve ends below it, at 314, and the forearm starts above it,
// at 275 - 38 = 237, so both fill the joint.
Solid _upperArm(const Person& look) {
    const float thick = look.isWoman ? 0 : 9;
    return tube({{{-16, -30, 0}, 26, 30},
                 {{-4, -4, 0}, 45 + thick, 50 + thick},
                 {{2, 60, 0}, 47 + thick, 51 + thick},
                 {{2, 150, 0}, 42 + thick, 46 + thick},
                 {{0, 270, 0}, 37 + thick, 39 + thick},
                 {{0, 298, 0}, 27 + thick, 29 + thick},
                 {{0, 314, 0}, 0, 0}}, // a round elbow, however it is bent
                look.coat);
}

Solid _forearm(const Person& look) {
    const float thick = look.isWoman ? 0 : 7;
    if (look.hasBareArms) {
        return tube({{{0, -38, 0}, 0, 0, look.coat},
                     {{0, -22, 0}, 27 + thick, 29 + thick, look.coat},
                     {{0, 6, 0}, 36 + thick, 38 + thick},
                     {{0, 70, 0}, 33 + thick, 36 + thick},
                     {{0, 232, 0}, 21 + thick, 25 + thick}},
                    look.skin, {.isCapped = false});
    }
    return tube({{{0, -38, 0}, 0, 0},
                 {{0, -22, 0}, 27 + thick, 29 + thick},
                 {{0, 6, 0}, 36 + thick, 38 + thick},
                 {{0, 70, 0}, 38 + thick, 40 + thick},
                 {{0, 205, 0}, 31 + thick, 34 + thick, shaded(look.coat, 75)},
                 {{0, 232, 0}, 32 + thick, 35 + thick}},
                look.coat);
}

Solid _thigh(const Person& look) {
    const float thick = look.isWoman ? 0 : 4;
    return tube({{{0, -40, 0}, 66, 78},
                 {{0, 40, 0}, 80 + thick, 88 + thick},
                 {{0, 200, 2}, 66 + thick, 74 + thick},
                 {{0, 370, 4}, 51 + thick, 55 + thick},
                 {{0, 420, 4}, 45, 48}},
                look.trousers, {.isCapped = false});
}

/// Trousers down to the shaft of a boot.
Solid _shin(const Person& look) {
    return tube({{{0, -24, 4}, 43, 46},
                 {{0, 20, 4}, 50, 54},
                 {{0, 110, -8}, 52, 58},
                 {{0, 215, -6}, 49, 53, look.shoes},
                 {{0, 330, 0}, 42, 46, look.shoes},
                 {{0, 420, 6}, 42, 48, look.shoes}},
                look.trousers);
}

// The sole's underside is 75 below the ankle, and the bones in person() leave the ankle 900 - 30 -
// 400 - 395 = 75 over the floor. Whoever changes a bone of the leg or the sole has to keep this
// sum, or the feet sink or float.
Solid _foot(const Person& look) {
    return joined(
        {tube({{{0, 30, -62}, 34, 35}, {{0, 24, 10}, 40, 41}, {{0, 42, 105}, 47, 23}, {{0, 52, 172}, 34, 13}},
              look.shoes, {.sides = 4}),
         box({0, 70, 54}, {46, 5, 120}, shaded(look.shoes, 55))});
}

// Heights stay as they are and person() doesn't move the bones, so the joints still meet and the
// feet stay on the floor.
Solid _wider(Solid solid, float width) {
    for (Face& face : solid) {
        for (Point& at : face.at) {
            at.x *= width;
            at.z *= width;
        }
    }
    return solid;
}

} // namespace

Solid personGlasses(u32 frame) {
    Solid glasses = box({0, -158, 94}, {10, 2, 2}, frame);
    for (const float side : {-1.0f, 1.0f}) {
        glasses = joined({glasses, patch({31 * side, -157, 95}, 19, 12, color(128, 142, 150)),
                          limb({49 * side, -160, 95}, {69 * side, -160, 58}, 3, 3, frame, 4),
                          limb({69 * side, -160, 58}, {78 * side, -160, -2}, 3, 3, frame, 4)});
    }
    return glasses;
}

// The head is found by its index, so `figure` needs the parts in person()'s order. The rim, 106 by
// 126, leaves room for hair of 86 by 95.
Figure withHelmet(Figure figure, u32 color) {
    const Solid helmet = tube({{{0, -306, -4}, 0, 0},
                               {{0, -294, -4}, 58, 70},
                               {{0, -262, -4}, 92, 110},
                               {{0, -218, -4}, 102, 122},
                               {{0, -188, -6}, 106, 126}},
                              color, {.sides = 12, .isCapped = false});
    Solid& head = figure[PERSON_HEAD].solid;
    head = joined({helmet, belowCap(head)});
    return figure;
}

Solid personHand(u32 skin, bool isLeft, bool isGripping) {
    // A right one: the palm looks left, the thumb forwards.
    const Solid wrist =
        tube({{{0, -14, 0}, 22, 25}, {{0, 22, 0}, 19, 29}}, skin, {.sides = 6, .isCapped = false});
    const u32 crease = shaded(skin, 72);
    Solid hand;
    if (isGripping) {
        for (const float z : {-29.0f, -10.0f, 9.0f}) { // between the fingers
            hand = joined({hand, box({-9, 98, z}, {26, 17, 1.5f}, crease)});
        }
        hand = joined({hand, wrist,
                       tube({{{0, 18, -4}, 20, 32},
                             {{-8, 62, -10}, 32, 42},
                             {{-10, 96, -10}, 29, 39},
                             {{-10, 113, -10}, 18, 28},
                             {{-10, 116, -10}, 0, 0}},
                            skin),
                       limb({-24, 48, 18}, {-30, 108, 30}, 11, 8, shaded(skin, 92), 4)});
    } else {
        // Three creases make four fingers. Each box goes from x = -24 to 6, through a hand that
        // goes from -21 to 5 there, and so shows on both sides.
        for (const float z : {-19.0f, -1.0f, 17.0f}) {
            hand = joined({hand, box({-9, 128, z}, {15, 30, 1.5f}, crease)});
        }
        hand = joined({hand, wrist,
                       tube({{{0, 18, 0}, 17, 32},
                             {{-2, 70, 0}, 18, 42},
                             {{-8, 120, -2}, 13, 36},
                             {{-18, 170, -4}, 7, 20}},
                            skin),
                       limb({-4, 36, 30}, {-16, 92, 54}, 12, 8, shaded(skin, 92), 4)});
    }
    return isLeft ? mirrored(hand) : hand;
}

// The colours are settled first, on a copy, because the functions that build the parts read them
// from `look`. The parts then follow in the order of their indices.
Figure person(const Person& described) {
    Person look = described;
    look.shirt = shaded(look.shirt, 88); // in the coat's shadow
    look.hair = _of(Material::HAIR, look.hair);
    look.shoes = _of(Material::HIDE, look.shoes);
    // 0 means that there is no such thing. It has to stay 0, since _head() and _chest() test for
    // it before they add a cap or a tie.
    for (u32* const clothes : {&look.coat, &look.shirt, &look.trousers, &look.cap, &look.tie}) {
        *clothes = *clothes ? _of(Material::CLOTH, *clothes) : 0;
    }
    look.belt = look.belt ? _of(Material::HIDE, look.belt) : 0;
    for (u32* const hair : {&look.beard, &look.moustache}) {
        *hair = *hair ? _of(Material::HAIR, *hair) : 0;
    }
    // Without hands the part is still there, only with no shape, so that the number of parts stays
    // the same. The left arm gets this one mirrored.
    const Solid rightHand = look.hasHands ? personHand(look.skin, false, false) : Solid();
    const float shoulder = look.isWoman ? 118 : 138;
    Figure figure = {
        {PERSON_ROOT, {}},
        {PERSON_ROOT, {0, -900, 0}, _hips(look)},
        {PERSON_HIPS, {0, -80, 0}, _waist(look)},
        {PERSON_WAIST, {0, -130, 0}, _chest(look)},
        {PERSON_CHEST, {0, -300, -8}, _head(look)},
    };
    // The right side has to come first, because `arm` must be the index of the part pushed next.
    // That one is a bare joint; upper arm, forearm and hand hang from it in a chain.
    for (const float side : {1.0f, -1.0f}) {
        const auto sided = [side](const Solid& solid) { return side > 0 ? solid : mirrored(solid); };
        const u32 arm = side > 0 ? PERSON_RIGHT_ARM : PERSON_LEFT_ARM;
        figure.push_back({PERSON_CHEST, {30 * side, -245, -4}});
        figure.push_back({arm, {shoulder * side, 12, 0}, sided(_upperArm(look))});
        figure.push_back({arm + 1, {0, 275, 0}, sided(_forearm(look))});
        figure.push_back({arm + 2, {0, 235, 0}, sided(rightHand)});
    }
    // Legs need no mirroring: their rings are all centred on x = 0.
    for (const float side : {1.0f, -1.0f}) {
        const u32 leg = side > 0 ? PERSON_RIGHT_LEG : PERSON_LEFT_LEG;
        figure.push_back({PERSON_HIPS, {82 * side, 30, 0}, _thigh(look)});
        figure.push_back({leg, {0, 400, 0}, _shin(look)});
        figure.push_back({leg + 1, {0, 395, 0}, _foot(look)});
    }
    for (FigurePart& part : figure) {
        part.solid = _wider(part.solid, look.width);
    }
    return figure;
}

// Parents at or after the new part's index go up by one, as the comparison adds 1 or 0. In
// person()'s order the right thigh is part 13, so its shin gets 14 as parent, while the thigh
// itself keeps the hips.
Figure withStillPart(Figure figure, const Solid& solid) {
    for (FigurePart& part : figure) {
        part.parent += part.parent >= PERSON_STILL_PART;
    }
    figure.insert(figure.begin() + PERSON_STILL_PART, {PERSON_CHEST, {0, -130, -122}, solid});
    return figure;
}
