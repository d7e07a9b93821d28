// The body of a person: bones, clothes, face and hair.
#include "discmake/content/figures/person.h"

namespace {

// Turns a description of somebody into a Figure, a list of parts that each have a parent, an
// offset from it and a solid. One function makes the solid for each piece of the body, around its
// own joint, with y growing downwards and z forwards. person() hangs them together in the order
// that the PERSON_ numbers count, then widens the solids. withStillPart can afterwards put in one
// part more, and renumbers the parents for it. Neighbouring solids overlap at the joints, so that
// no gap opens when they bend.
constexpr u32 EYE_WHITE = color(235, 235, 235), EYE = color(40, 45, 60);

// Works on the three low bytes and drops anything above them. It rounds down: 75 percent of 75 is
// 56. No caller here asks for more than 100 percent, where a byte could overflow.
u32 _darker(u32 from, u32 percent) {
    return color((from & 0xFF) * percent / 100, (from >> 8 & 0xFF) * percent / 100,
                 (from >> 16 & 0xFF) * percent / 100);
}

Solid _face(const Person& look) {
    const u32 lips = look.isWoman ? color(170, 75, 75) : _darker(look.skin, 75);
    Solid face = joined({
        // The nose.
        tube({{{0, -160, 88}, 6, 4}, {{0, -126, 96}, 11, 10}, {{0, -118, 86}, 9, 4}}, _darker(look.skin, 93),
             {.sides = 4, .isCapped = false}),
        patch({0, -98, 87}, 21, 5, lips),
    });
    // The pupil lies at z = 90, one ahead of the white at 89, or the two would fight for the same
    // place. The skull reaches 8 + 82 = 90 in the middle and falls back to the sides, so both lie
    // clear of it. The brows take the color of the hair, so `hair` matters for a bald head, too.
    for (const float side : {-1.0f, 1.0f}) {
        face =
            joined({patch({31 * side, -157, 90}, 8, 8, EYE), patch({31 * side, -157, 89}, 16, 8, EYE_WHITE),
                    patch({32 * side, -175, 89}, 19, 4, _darker(look.hair, 62)), face});
    }
    return face;
}

Solid _skull(const Person& look) {
    const float jaw = look.isWoman ? 52 : 62;
    // The neck goes down to y = 25. The head sits at -300 on the chest, so that is -275 there, 21
    // below the chest's top at -296, and the neck stays rooted when the head tilts.
    return joined({
        tube({{{0, -58, 46}, 20, 18},
              {{0, -84, 28}, jaw, 58},
              {{0, -128, 14}, 70, 76},
              {{0, -172, 8}, 74, 82},
              {{0, -225, 4}, 68, 78},
              {{0, -262, 0}, 42, 50},
              {{0, -276, 0}, 0, 0}},
             look.skin, {.sides = 10, .isCapped = false}),
        limb({0, 25, -8}, {0, -85, 4}, look.isWoman ? 42 : 54, look.isWoman ? 41 : 52,
             _darker(look.skin, 92)),
    });
}

Solid _hair(const Person& look) {
    if (look.cut == HAIR_NONE) {
        return {};
    }
    // Its lowest ring is the first one of `fall`, and both tubes have 12 sides; change one without
    // the other and a seam opens.
    const Solid crown = tube(
        {{{0, -298, -8}, 0, 0}, {{0, -284, -8}, 50, 58}, {{0, -254, -6}, 78, 88}, {{0, -232, -6}, 84, 94}},
        look.hair, {.sides = 12, .isCapped = false});
    // Down the sides and the back, with the face left free.
    std::vector<Ring> fall = {{{0, -232, -6}, 84, 94}, {{0, -165, -9}, 87, 95}};
    if (look.cut == HAIR_SHORT) {
        fall.push_back({{0, -108, -14}, 74, 80});
        return joined({crown, tube(fall, look.hair, {.sides = 12, .gap = 5})});
    }
    // Any cut that isn't handled above or just below ends up here with long hair, down to y = 130
    // and behind the back.
    fall.push_back({{0, -110, -8}, 92, 94});
    fall.push_back({{0, -62, -6}, 88, 88, _darker(look.hair, 88)});
    if (look.cut == HAIR_CHIN) {
        fall.push_back({{0, -38, -12}, 72, 70});
    } else {
        fall.push_back({{0, 30, -42}, 100, 62});
        fall.push_back({{0, 130, -70}, 80, 42});
    }
    // Parted at the side: one lock falls over the brow.
    const Solid lock = tube({{{28, -244, 76}, 10, 8},
                             {{-14, -222, 86}, 24, 9},
                             {{-58, -176, 68}, 14, 9},
                             {{-74, -130, 48}, 6, 6}},
                            look.hair, {.sides = 6});
    return joined({lock, crown, tube(fall, look.hair, {.sides = 12, .gap = 3})});
}

Solid _chest(const Person& look) {
    // One of the two is zero: a woman's chest is deeper in front, a man's wider, 146 + 18 = 164 at
    // its broadest against 146.
    const float bust = look.isWoman ? 16 : 0, broad = look.isWoman ? 0 : 18;
    return joined({
        // The collar.
        tube({{{0, -256, -4}, 92, 72}, {{0, -312, -14}, 70, 64}}, _darker(look.coat, 78),
             {.sides = 10, .gap = 3, .isCapped = false}),
        tube({{{0, 25, 0}, 120 + broad / 2, 84},
              {{0, -70, bust / 2}, 136 + broad, 96 + bust / 2},
              {{0, -135, bust}, 146 + broad, 100 + bust / 2},
              {{0, -210, 2}, 152 + broad, 88},
              {{0, -262, -6}, 122 + broad, 66},
              {{0, -296, -10}, 58, 50}},
             look.coat, {.sides = 10, .front = look.shirt}),
    });
}

Solid _waist(const Person& look) {
    // Reaches up to -120, while the chest, set at -130, comes down to -130 + 25 = -105: 15 of
    // overlap to bend in.
    const float waist = look.isWoman ? 106 : 130;
    return tube({{{0, 20, 0}, waist + 26, 98}, {{0, -20, 0}, waist + 12, 91}, {{0, -120, 0}, waist + 12, 82}},
                look.coat, {.sides = 10, .front = look.shirt});
}

/// Trousers, and the coat's hem over them.
Solid _hips(const Person& look) {
    // The trousers begin at -10, inside the hem, which ends at 2 and is 10 wider there.
    const float broad = look.isWoman ? 148 : 140;
    return joined({
        tube({{{0, -70, 0}, look.isWoman ? 126.0f : 146.0f, 96},
              {{0, -12, 0}, broad + 10, 108},
              {{0, 2, 0}, broad + 8, 106}},
             look.coat, {.sides = 10, .front = look.shirt, .isCapped = false}),
        tube({{{0, -10, -2}, broad, 96}, {{0, 55, -4}, broad, 98}, {{0, 105, 0}, 92, 74}}, look.trousers,
             {.sides = 10}),
    });
}

Solid _upperArm(const Person& look) {
    // Ends at 285, past the elbow at 275, and the forearm begins 22 above that elbow.
    const float thick = look.isWoman ? 0 : 9;
    return tube({{{-4, -36, 0}, 22, 26},
                 {{0, -8, 0}, 47 + thick, 52 + thick},
                 {{2, 90, 0}, 44 + thick, 48 + thick},
                 {{0, 285, 0}, 36 + thick, 38 + thick}},
                look.coat);
}

Solid _forearm(const Person& look) {
    const float thick = look.isWoman ? 0 : 7;
    return tube({{{0, -22, 0}, 33 + thick, 35 + thick},
                 {{0, 70, 0}, 38 + thick, 40 + thick},
                 {{0, 205, 0}, 31 + thick, 34 + thick, _darker(look.coat, 75)},
                 {{0, 232, 0}, 32 + thick, 35 + thick}},
                look.coat);
}

Solid _thigh(const Person& look) {
    const float thick = look.isWoman ? 0 : 4;
    return tube({{{0, -40, 0}, 66, 78},
                 {{0, 40, 0}, 80 + thick, 88 + thick},
                 {{0, 200, 2}, 66 + thick, 74 + thick},
                 {{0, 400, 4}, 50 + thick, 54 + thick},
                 {{0, 425, 4}, 38, 40}},
                look.trousers, {.isCapped = false});
}

/// Trousers down to the shaft of a boot.
Solid _shin(const Person& look) {
    // A ring with a color of its own changes it from there on, so the boot begins at 215.
    return tube({{{0, -30, 4}, 46, 50},
                 {{0, 110, -8}, 52, 58},
                 {{0, 215, -6}, 49, 53, look.shoes},
                 {{0, 330, 0}, 42, 46, look.shoes},
                 {{0, 420, 6}, 42, 48, look.shoes}},
                look.trousers);
}

// The sole ends at y = 70 + 5 = 75. Down the leg that makes -900 + 30 + 400 + 395 + 75 = 0, so the
// feet stand on the ground. Whoever changes a length in the leg has to change the height of the
// hips with it.
Solid _foot(const Person& look) {
    return joined(
        {tube({{{0, 30, -62}, 34, 35}, {{0, 24, 10}, 40, 41}, {{0, 42, 105}, 47, 23}, {{0, 52, 172}, 34, 13}},
              look.shoes, {.sides = 4}),
         box({0, 70, 54}, {46, 5, 120}, _darker(look.shoes, 55))});
}

// Heights stay as they are, so the overlaps along the limbs do, too.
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

Solid personHand(u32 skin, bool isLeft, bool isGripping) {
    // A right one: the palm looks left, the thumb forwards.
    const Solid wrist = tube({{{0, -14, 0}, 22, 25}, {{0, 22, 0}, 19, 29}}, skin, {.sides = 6});
    Solid hand;
    if (isGripping) {
        hand = joined(
            {wrist, tube({{{0, 18, -4}, 20, 32}, {{-8, 62, -10}, 32, 42}, {{-10, 100, -10}, 27, 36}}, skin),
             limb({-24, 48, 18}, {-30, 108, 30}, 11, 8, _darker(skin, 92), 4)});
    } else {
        hand = joined({wrist,
                       tube({{{0, 18, 0}, 17, 32},
                             {{-2, 70, 0}, 18, 42},
                             {{-8, 120, -2}, 13, 36},
                             {{-18, 170, -4}, 7, 20}},
                            skin),
                       limb({-4, 36, 30}, {-16, 92, 54}, 12, 8, _darker(skin, 92), 4)});
    }
    // Both grips are modelled as right hands; the left one is the mirror image.
    return isLeft ? mirrored(hand) : hand;
}

Figure person(const Person& look) {
    // Without hands the parts are still there, just empty, so the numbers after them don't shift.
    const Solid rightHand = look.hasHands ? personHand(look.skin, false, false) : Solid();
    const float shoulder = look.isWoman ? 118 : 138;
    Figure figure = {
        {PERSON_ROOT, {}},
        {PERSON_ROOT, {0, -900, 0}, _hips(look)},
        {PERSON_HIPS, {0, -80, 0}, _waist(look)},
        {PERSON_WAIST, {0, -130, 0}, _chest(look)},
        {PERSON_CHEST, {0, -300, -8}, joined({_face(look), _hair(look), _skull(look)})},
    };
    // The right side comes first, and shoulder, upper arm, forearm and hand follow in this order,
    // because `arm + 1` and `arm + 2` count on it as parents. The shoulder has no solid; it is a
    // joint to move the arm by.
    for (const float side : {1.0f, -1.0f}) {
        const auto sided = [side](const Solid& solid) { return side > 0 ? solid : mirrored(solid); };
        const u32 arm = side > 0 ? PERSON_RIGHT_ARM : PERSON_LEFT_ARM;
        figure.push_back({PERSON_CHEST, {30 * side, -245, -4}});
        figure.push_back({arm, {shoulder * side, 12, 0}, sided(_upperArm(look))});
        figure.push_back({arm + 1, {0, 275, 0}, sided(_forearm(look))});
        figure.push_back({arm + 2, {0, 235, 0}, sided(rightHand)});
    }
    // The leg's solids are the same on both sides and need no mirroring; just the offset changes
    // its sign.
    for (const float side : {1.0f, -1.0f}) {
        const u32 leg = side > 0 ? PERSON_RIGHT_LEG : PERSON_LEFT_LEG;
        figure.push_back({PERSON_HIPS, {82 * side, 30, 0}, _thigh(look)});
        figure.push_back({leg, {0, 400, 0}, _shin(look)});
        figure.push_back({leg + 1, {0, 395, 0}, _foot(look)});
    }
    // Offsets aren't widened, so the joints stay in place and a clip fits people of any width.
    for (FigurePart& part : figure) {
        part.solid = _wider(part.solid, look.width);
    }
    return figure;
}

Figure withStillPart(Figure figure, const Solid& solid) {
    // The new part takes the place PERSON_STILL_PART and pushes those from there on up by one, so
    // a parent with that number or a higher one grows by one, and a lower one stays. The figure
    // must have at least that many parts already, or the insertion lands past its end.
    for (FigurePart& part : figure) {
        part.parent += part.parent >= PERSON_STILL_PART;
    }
    figure.insert(figure.begin() + PERSON_STILL_PART, {PERSON_CHEST, {0, -130, -122}, solid});
    return figure;
}
