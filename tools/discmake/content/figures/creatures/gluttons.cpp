// The gluttons of the shelter's third basement: a heap of flesh, grey as the garbage that it lies in, with a
// mouth as high as a man. Only what is inside is red. The models hang together as the game joins them.
#include "discmake/content/figures/creatures/gluttons.h"

#include <cmath>
#include <numbers>

namespace gluttons {

namespace {

// Models the glutton out of balls, tubes, limbs and boxes, and binds the results to content names.
// The small helpers return a Solid laid out round its own joint; body(), _leg() and _limb() set
// such solids into a Figure, a list of parts which name their parent by index and stand at an
// offset from it. The y axis runs downwards and z forwards, so what is higher has the smaller y.
// LOOKS_DOWN ties throat, lids, lips and hinges to one tilt. The tables at the end pair names with
// builders and sound numbers with recipes.
constexpr u32 SKIN = hide(158, 149, 136), DARK = hide(104, 98, 90), BELLY_SKIN = hide(188, 176, 156),
              FOLD = hide(130, 122, 112), CLAW = chitin(92, 84, 74);
constexpr u32 FLESH_RED = flesh(250, 58, 48), THROAT = flesh(196, 26, 32), GULLET = color(70, 6, 12),
              GUM = flesh(206, 98, 90), TOOTH = chitin(228, 212, 168);
constexpr u32 RUST = metal(108, 62, 40), IRON = metal(74, 74, 76), TIN = metal(128, 126, 116),
              RAG = cloth(58, 62, 70);

/// With the mouth at rest it looks at the ground before it: when the code lifts it, it faces her.
constexpr Angles LOOKS_DOWN = {-25, 0, 0};
constexpr float WIDE = 900; // the opening, from its middle

// The angle in radians of step i on a ring of count steps. i may equal count: that gives the full
// circle, and _lips() needs it to close its ring. count must not be 0.
float _turnOf(u32 i, u32 count) {
    return 2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(count);
}

/// What has stuck to its skin.
Solid _plate(Point at, Angles lies, Point half, u32 color) {
    // Turned while its middle is still at the origin, and moved afterwards. The other way round
    // the angles would also swing the plate away from `at`.
    return moved(turned(box({}, half, color), lies), at);
}
Solid _pipe(Point from, Point to) {
    return limb(from, to, 60, 52, IRON, 6);
}

Solid _trunk() {
    // Measured from the trunk's joint, which body() puts 1700 above the ground. The widest ring
    // reaches down to -650 + 2000 = 1350, so the trunk hangs 350 clear of the floor.
    return joined({
        _plate({1500, -2180, -500}, {10, 20, 38}, {420, 40, 330}, TIN),
        _plate({-1720, -1900, -200}, {-6, 50, -44}, {380, 40, 420}, RUST),
        _plate({-400, -2640, -900}, {-14, 10, -8}, {520, 40, 300}, IRON),
        _pipe({900, -2500, -1200}, {1300, -3500, -1500}),
        _pipe({-1100, -2400, -600}, {-1500, -3250, -300}),
        ball({2150, -900, 200}, {520, 700, 760}, FOLD, 7),
        ball({-2150, -900, 200}, {520, 700, 760}, FOLD, 7),
        ball({1250, -1750, 500}, {620, 560, 560}, SKIN, 7),
        ball({-1150, -1850, 450}, {680, 520, 600}, SKIN, 7),
        tube({{{0, -300, -2700}, 700, 700},
              {{0, -500, -2100}, 2000, 1500, SKIN},
              {{0, -650, -900}, 2600, 2000, SKIN},
              {{0, -550, 300}, 2350, 1850, FOLD},
              {{0, -250, 1150}, 1500, 1350}},
             DARK, {.sides = 12}),
    });
}
Solid _belly() {
    return ball({0, 350, 0}, {1500, 1050, 900}, BELLY_SKIN, 10);
}
Solid _neck() {
    return joined({
        tube({{{0, 0, 950}, 900, 860},
              {{0, -20, 520}, 1080, 1020, FOLD},
              {{0, -60, 60}, 1180, 1120, SKIN},
              {{0, -120, -500}, 1300, 1260}},
             DARK, {.sides = 12}),
    });
}

/// Its inside, as one looks into it.
Solid _throat() {
    // The depth is painted on: the smaller a disc, the further forward it lies, or the bigger one
    // behind would swallow it. Their fronts are at z 290 for the red one (200 + 90), 320 for the
    // throat and 346 for the gullet. The skin ball ends at 200 and closes the head behind them.
    return turned(joined({
                      ball({0, 60, 330}, {240, 220, 16}, GULLET, 10),
                      ball({0, 40, 280}, {470, 440, 40}, THROAT, 12),
                      ball({0, 0, 200}, {WIDE - 60, WIDE - 80, 90}, FLESH_RED, 14),
                      ball({0, 0, -320}, {1060, 1000, 520}, SKIN, 12),
                  }),
                  LOOKS_DOWN);
}
/// Upper lid: it folds back over the head when the mouth opens.
Solid _lid(float side) {
    // Serves both halves: side -1 is the upper one, side 1 the jaw. It hangs from its hinge
    // towards the mouth's middle. With hinges 830 from the middle, the upper ball spans -950 to
    // 170 and the lower one -170 to 950, before the tilt, so the two overlap by 340 and leave no
    // gap when shut.
    return turned(
        joined({
            _plate({-260, -side * 260, 520}, {side * 24, 14, 6}, {300, 26, 190}, side < 0 ? TIN : RUST),
            ball({420, -side * 320, 420}, {260, 210, 190}, FOLD, 6),
            ball({0, -side * 440, 210}, {1010, 560, 400}, side < 0 ? SKIN : FOLD, 10),
        }),
        LOOKS_DOWN);
}
Solid _hump() {
    return joined({
        _pipe({300, -500, 0}, {520, -1250, -300}),
        _plate({-500, -420, 200}, {20, 30, -30}, {420, 40, 300}, RAG),
        _plate({600, -300, -300}, {-20, -20, 34}, {360, 40, 340}, RUST),
        ball({0, 0, 0}, {1300, 620, 1100}, DARK, 9),
    });
}

/// Each piece reaches back over the joint before it: drawn in, they lie one in the other.
Figure _limb() {
    // One thickness for each of the parts 1 to 6; part 0 is the bare root. They have to shrink
    // towards the tip, as a part slips into the one before it.
    constexpr float THICK[] = {340, 330, 310, 285, 260, 240};
    Figure figure = {{0, {}}, {0, {}, ball({}, {THICK[0], THICK[0], THICK[0]}, FLESH_RED, 8)}};
    for (u32 part = 2; part != 7; part++) {
        const float thick = THICK[part - 1];
        // The long ball spans z -960 to 160, while the joints are just 92 apart at rest. That
        // surplus is what still covers the gap when the parts are pulled away from each other.
        const Solid piece = joined({ball({}, {thick, thick, thick}, part & 1 ? THROAT : FLESH_RED, 8),
                                    ball({0, 0, -400}, {thick * 0.94f, thick * 0.94f, 560}, FLESH_RED, 8)});
        figure.push_back({part - 1, {0, 0, 92}, piece});
    }
    // Has to follow the loop, because back() must be the tip. The tip's flesh goes into the join
    // again, since the assignment replaces the whole solid. The three teeth end in radius 0 and
    // spread outwards.
    figure.back().solid =
        joined({limb({150, 40, 120}, {330, 160, 480}, 80, 0, TOOTH, 5),
                limb({-150, 40, 120}, {-330, 160, 480}, 80, 0, TOOTH, 5),
                limb({0, -120, 120}, {0, -220, 520}, 80, 0, TOOTH, 5), figure.back().solid});
    return figure;
}

/// A ring of gum with teeth that lean inwards. The game hangs it 89 below the mouth's middle.
Solid _lips() {
    constexpr u32 PIECES = 12, TEETH = 14;
    std::vector<Solid> lips;
    const auto on = [](float turn, float radius, float out) {
        return Point{std::cos(turn) * radius, std::sin(turn) * radius, out};
    };
    for (u32 i = 0; i != TEETH; i++) {
        const float turn = _turnOf(i, TEETH);
        // A tooth starts in the gum at radius 840 and ends in a point at 470, 560 or 650, by
        // turns. The last tooth, 13, gets 560 and the first 470, so neighbours differ in length
        // there too.
        lips.push_back(limb(on(turn, WIDE - 60, 360), on(turn, 470 + 90 * static_cast<float>(i % 3), 480), 76,
                            0, TOOTH, 5));
    }
    for (u32 i = 0; i != PIECES; i++) {
        // Straight pieces from one ring point to the next; the last one runs to step 12, which is
        // step 0 again. PIECES should stay even, or two pieces of one colour would meet at that
        // seam.
        lips.push_back(limb(on(_turnOf(i, PIECES), WIDE, 300), on(_turnOf(i + 1, PIECES), WIDE, 300), 170,
                            170, i & 1 ? GUM : FOLD, 6));
    }
    // The 89 upwards cancels the 89 by which the game hangs it too low. It is added after the
    // turn, so that it stays upright and isn't tilted with the ring.
    return moved(turned(joined(lips), LOOKS_DOWN), {0, -89, 100});
}

/// A hood of flesh and scrap over its neck: what one aims at while the mouth is shut.
Solid _hood() {
    return joined({
        _plate({380, -1150, 500}, {16, 24, 20}, {380, 36, 320}, TIN),
        _plate({-520, -1080, 150}, {8, -20, -26}, {420, 36, 340}, RUST),
        _pipe({-200, -1150, -200}, {-420, -1750, -500}),
        tube({{{0, -540, 820}, 700, 420},
              {{0, -560, 420}, 1000, 640, FOLD},
              {{0, -560, -100}, 1220, 760, SKIN},
              {{0, -460, -700}, 1100, 700}},
             SKIN, {.sides = 10}),
    });
}

// The two folds end exactly at y 0, while the belly goes on to -500 + 640 = 140. It sinks in, as a
// weight that rests on the floor would, instead of touching it in one point.
Solid _bellyOnFloor() {
    return joined({ball({700, -420, 350}, {700, 420, 500}, FOLD, 7),
                   ball({-650, -400, 300}, {760, 400, 520}, FOLD, 7),
                   ball({0, -500, 0}, {1750, 640, 1150}, BELLY_SKIN, 10)});
}

/// What it lies in, and pushes along.
Solid _garbage() {
    constexpr u32 HEAPS = 9;
    std::vector<Solid> heaps;
    for (u32 i = 0; i != HEAPS; i++) {
        // x runs from -3000 to 3000, and the sine below bends the row into an arc: the outer heaps
        // lie at z -1900, the middle one (i = 4, share 0.5) at x 0 and z -150. HEAPS must be more
        // than 1, as it is divided by HEAPS - 1.
        const float share = static_cast<float>(i) / (HEAPS - 1), x = -3000 + 6000 * share;
        const float z = -1900 + 1750 * std::sin(share * std::numbers::pi_v<float>);
        // Runs 0, 2, 4, 1, 3 and then repeats. It makes the heaps look irregular, yet gives the
        // same model at each build.
        const float odd = static_cast<float>(i * 7 % 5);
        // The plate has to rise with its heap to stay in sight. With odd 0 the heap's top is at 60
        // - 280 = -220 and the plate at -210; with odd 4 they are at -340 and -290.
        heaps.push_back(_plate({x, -210 - 20 * odd, z + 60}, {20 - 12 * odd, 34 * odd, 16 - 9 * odd},
                               {300, 30, 220}, i % 3 ? TIN : RUST));
        heaps.push_back(ball({x + 180, -60, z + 120}, {230, 190, 200}, RAG, 6));
        heaps.push_back(ball({x, 60, z}, {560, 280 + 30 * odd, 460}, hide(84, 76, 62), 7));
    }
    return joined(heaps);
}

Figure _leg(float side) {
    // Each point counts from the joint before it, and side mirrors x alone. Added up, the foot is
    // at -1500 + 150 + 1130 = -220, and its ball reaches 230 further down, so the sole dips 10
    // into the ground. Whoever changes one of the heights has to make up for it in another.
    const Point hip = {1950 * side, -1500, 500}, knee = {650 * side, 150, 650},
                foot = {-150 * side, 1130, 650};
    Solid claws;
    for (const float x : {-330.0f, 0.0f, 330.0f}) {
        claws = joined({claws, limb({x, 90, 560}, {x * 1.3f, 200, 1020}, 110, 0, CLAW, 5)});
    }
    return {
        {0, {}},
        {0, hip, joined({ball({}, {720, 700, 700}, SKIN, 8), limb({}, knee, 640, 500, FOLD, 8)})},
        {1, knee, joined({ball({}, {520, 500, 500}, FOLD, 7), limb({}, foot, 490, 360, SKIN, 8)})},
        {2, foot, joined({claws, ball({0, 60, 220}, {520, 170, 620}, SKIN, 8)})},
    };
}

Figure _one(const Solid& solid) {
    return {{0, {}, solid}};
}

} // namespace

Figure body() {
    // Part offsets carry no angles, so the hinges are turned here by the same tilt that _throat()
    // and _lid() build into their solids. Without it the lids would sit off the tilted mouth.
    const Point lidHinge = turnOf(LOOKS_DOWN) * Point{0, -830, 160},
                jawHinge = turnOf(LOOKS_DOWN) * Point{0, 830, 160};
    // The order is that of BodyPart, since the parents are given as its values and used as indices
    // into this list. A new part needs its enum entry at the same place.
    return {
        {ROOT, {}},
        {ROOT, {0, -1700, -600}, _trunk()},
        {TRUNK, {0, -60, 700}, _belly()},
        {TRUNK, {0, -100, 2100}, _neck()},
        {NECK, {0, 100, 800}, _throat()},
        {MOUTH, lidHinge, _lid(-1)},
        {MOUTH, jawHinge, _lid(1)},
        {TRUNK, {0, -2150, -900}, _hump()},
    };
}
Figure leg(bool isLeft) {
    return _leg(isLeft ? -1.0f : 1.0f);
}

namespace {

// Builders that take arguments are wrapped in a lambda without captures, so that all entries have
// the same form. The single solids go through _one(), which makes them a figure of one part.
const FigureContent _gFigures[] = {
    {"_gGluttonBody", body},
    {"_gGluttonLegRight", [] { return leg(false); }},
    {"_gGluttonLegLeft", [] { return leg(true); }},
    {"_gGluttonLimb", _limb},
    {"_gGluttonActor403200Model12884", [] { return _one(_lips()); }},
    {"_gGluttonActor403200Model13774", [] { return _one(_hood()); }},
    {"_gGluttonActor403200Model18BE4", [] { return _one(_bellyOnFloor()); }},
    {"_gShelterB3DumpingHoleActor403200Model186D8", [] { return _one(_garbage()); }},
    // What it throws
    {"_gGluttonGlob",
     [] {
         constexpr u32 SLIME = flesh(150, 140, 58);
         return _one(joined(
             {ball({140, -60, 90}, {130, 110, 120}, SLIME, 6), ball({0, 0, 0}, {260, 240, 260}, SLIME, 9)}));
     }},
    {"_gGluttonChunk",
     [] {
         return _one(joined({limb({60, 0, 0}, {330, -90, 160}, 70, 40, GUM, 6),
                             limb({-60, 0, 0}, {-300, -40, -200}, 80, 30, TOOTH, 5),
                             ball({}, {230, 160, 200}, THROAT, 8)}));
     }},
    // What lies about
    {"actor_403200_model_1C474",
     [] { // a drum
         return _one(joined({limb({0, 0, -300}, {0, 0, 300}, 230, 230, RUST, 10)}));
     }},
    {"glutton_prop",
     [] { // a shopping trolley without wheels
         return _one(joined({box({0, -180, 0}, {240, 12, 330}, TIN), box({230, -60, 0}, {12, 130, 330}, IRON),
                             box({-230, -60, 0}, {12, 130, 330}, IRON)}));
     }},
    {"actor_403200_model_1CDA4",
     [] {
         return _one(ball({}, {330, 240, 260}, RAG, 8));
     }}, // a sack
    {"actor_403200_model_1CFA0",
     [] {
         return _one(box({0, -120, 0}, {300, 150, 210}, TIN));
     }},
    {"actor_403200_model_1D26C",
     [] {
         return _one(limb({0, 0, -420}, {0, 0, 420}, 70, 60, IRON, 6));
     }},
    {"actor_403200_model_1D3E8",
     [] {
         return _one(box({0, -40, 0}, {420, 24, 260}, hide(96, 74, 50)));
     }},
    {"actor_403200_model_1D524",
     [] {
         return _one(limb({0, -60, 0}, {0, 60, 0}, 290, 290, color(30, 30, 32), 10));
     }},
    {"actor_403200_model_1D524_1D630",
     [] {
         return _one(ball({}, {260, 200, 300}, RAG, 7));
     }},
    {"actor_403200_model_1D754",
     [] {
         return _one(box({0, -200, 0}, {200, 220, 190}, color(120, 124, 126)));
     }},
};

const SoundBankContent _gSounds([] {
    using namespace sounds;
    const Sound inhales = roar(70, 1.8f), slings = roar(190, 2.4f);
    // The entries with like() refer to another number of this list: 1, 11, 18 or 22. Those four
    // have to keep recipes of their own, and a new sound for 1 also concerns 16, 19, 20, 21 and
    // 27.
    return creatureSounds(32, {403200, 444000},
                          {{1, thud(34, 620) + at(70, squelch(90, 300))},
                           {2, blast(0.9f) + growl(44, 800)},
                           {4, scream(240, 120, 700)},
                           {10, inhales},
                           {11, whoosh(200, 700, 360) + at(70, squelch(160, 200))},
                           {12, splash(420)},
                           {13, slings},
                           {18, bite(240) + later(90, squelch(120, 340))},
                           {22, thud(60, 300) + clang(300, 300)},
                           {23, growl(46, 900)},
                           {3, like(22, -5)},
                           {16, like(1, -7)},
                           {17, like(18, -6)},
                           {19, like(1, -5)},
                           {20, like(1, -9)},
                           {21, like(1, -12)},
                           {24, like(11, 3)},
                           {25, like(22, -3)},
                           {26, like(22, 7)},
                           {27, like(1, -3)},
                           {28, like(11, -4)}});
});

} // namespace

} // namespace gluttons
