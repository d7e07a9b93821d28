/*
 * Makes up a figure for a model of which only the key, the kind and the number of parts are known.
 * The last piece of the key seeds a generator, and all looks are drawn from it in a fixed order,
 * so the same name and number of parts give the same figure again. The number of parts chooses
 * between a beast, a person and a fiend built on a person's body. Adding, removing or moving a
 * draw changes all that is drawn after it.
 */
#include "discmake/content/figures/kit/figure_by_itself.h"

#include "discmake/content/figures/kit/person.h"

#include <algorithm>
#include <numeric>

namespace {

/// Draws by the name: other creatures look different, and this one always the same.
class Lot {
public:
    // An FNV-1a hash of the name is the first state. The cast to u8 keeps letters above 127 from
    // being widened with their sign.
    explicit Lot(std::string_view name)
        : mState(std::accumulate(name.begin(), name.end(), 2166136261u, [](u32 sum, char letter) {
              return (sum ^ static_cast<u8>(letter)) * 16777619u;
          })) {}

    // Has 256 steps and can reach both ends: a draw of 51 between 0.55 and 0.85 gives 0.55 + 0.3 *
    // 51 / 255 = 0.61.
    float between(float least, float most) {
        return least + (most - least) * static_cast<float>(next() & 0xFF) / 255;
    }
    template <typename Thing, size_t COUNT> const Thing& oneOf(const Thing (&things)[COUNT]) {
        return things[next() % COUNT];
    }

private:
    // A linear congruential generator that wraps at 32 bits. The upper half is handed out because
    // the lowest bits of such a state repeat after very few steps.
    u32 next() {
        mState = mState * 1664525 + 1013904223;
        return mState >> 16;
    }

    u32 mState;
};

constexpr u32 SKINS[] = {hide(134, 104, 82),   hide(96, 108, 78),   hide(150, 84, 76),  hide(112, 100, 122),
                         scales(88, 110, 92),  scales(128, 96, 66), chitin(74, 62, 84), chitin(112, 70, 52),
                         flesh(186, 142, 132), flesh(158, 152, 128)};
constexpr u32 EYES[] = {color(236, 170, 50), color(220, 50, 40), color(200, 220, 120), color(230, 230, 220)};
constexpr u32 BONE = color(214, 204, 178);

// --- A beast: trunk, head, as many legs as there are parts for, and a tail of all that is left

class Beast {
public:
    Beast(Lot lot, u32 parts) : mLot(lot), mParts(parts) {}

    Figure make() {
        constexpr u32 TRUNK = 1;
        // Still counts the head, so each limit below is one more than the leg pieces it pays for.
        // With 11 parts it is 9: four legs of two pieces, and with root, trunk and head nothing is
        // left for a tail. At least 3 parts are needed, and the legs must never take more than
        // there are, or the loop in addTail would not meet its end.
        const u32 others = mParts - 2;
        const u32 pieces = others >= 9 ? 2 : 1; // of a leg
        const u32 legs = others >= 5 ? 4 : others >= 3 ? 2 : 0;
        // Without legs the trunk lies about its own thickness above the floor.
        mFigure = {{0, {}},
                   {0, {0, legs ? -mHigh : -mThick, 0}, trunk()},
                   {TRUNK, {0, -0.3f * mThick, 0.5f * mLong}, head()}};
        for (u32 leg = 0; leg != legs; leg++) {
            // Odd legs go to the negative side. Of four, the first two stand in front, where the
            // head is; a single pair stands under the middle.
            const float side = leg & 1 ? -1.0f : 1.0f, z = legs == 2 ? 0 : (leg < 2 ? 0.36f : -0.36f) * mLong;
            // Legs begin 0.2 of the thickness below the trunk's middle, so only the rest of the
            // height is shared out: 500 high and 150 thick leaves 470, or 235 for each of two
            // pieces.
            const float piece = (mHigh - 0.2f * mThick) / static_cast<float>(pieces);
            u32 parent = TRUNK;
            Point at = {0.7f * mThick * side, 0.2f * mThick, z};
            for (u32 i = 0; i != pieces; i++) {
                const float thick = mThick * (i == 0 ? 0.34f : 0.22f);
                const bool isLast = i + 1 == pieces;
                Solid solid = limb({0, -0.2f * thick, 0}, {0, piece - (isLast ? 14 : 0), 0}, thick,
                                   thick * 0.6f, mSkin);
                if (isLast) {
                    solid = joined({solid, box({0, piece - 12, 0.5f * thick}, {0.7f * thick, 12, thick},
                                               shaded(mSkin, 60))});
                }
                mFigure.push_back({parent, at, solid});
                // The next piece hangs from this one, and its place is told from this one's joint.
                parent = static_cast<u32>(mFigure.size()) - 1;
                at = {0, piece, 0};
            }
        }
        addTail();
        return mFigure;
    }

private:
    Solid trunk() {
        const float t = mThick, half = mLong / 2;
        Solid trunk = tube({{{0, 0, -half}, 0.3f * t, 0.3f * t},
                            {{0, -0.05f * t, -0.7f * half}, 0.85f * t, 0.8f * t},
                            {{0, 0, 0}, t, 0.95f * t},
                            {{0, -0.1f * t, 0.7f * half}, 0.9f * t, 0.9f * t},
                            {{0, -0.2f * t, half}, 0.45f * t, 0.5f * t}},
                           mSkin, {.sides = 10, .front = shaded(mSkin, 125), .back = shaded(mSkin, 72)});
        // About half of the beasts have a row of five spikes, leaning backwards.
        if (mLot.between(0, 1) > 0.5f) {
            for (s32 spike = -2; spike <= 2; spike++) {
                const float z = 0.3f * half * static_cast<float>(spike);
                trunk = joined(
                    {limb({0, -0.8f * t, z}, {0, -1.5f * t, z - 0.3f * t}, 0.16f * t, 0, BONE, 4), trunk});
            }
        }
        return trunk;
    }

    Solid head() {
        const float size = mThick * mLot.between(0.55f, 0.85f), snout = size * mLot.between(0.9f, 2.2f);
        const u32 eye = mLot.oneOf(EYES);
        Solid head = tube({{{0, 0, -0.6f * size}, 0.6f * size, 0.6f * size},
                           {{0, -0.1f * size, 0.3f * size}, size, 0.9f * size},
                           {{0, 0.1f * size, 0.5f * size + 0.5f * snout}, 0.6f * size, 0.5f * size},
                           {{0, 0.2f * size, 0.5f * size + snout}, 0.3f * size, 0.25f * size}},
                          mSkin, {.back = shaded(mSkin, 76)});
        // Drawn once, ahead of the loop, so that a beast has both horns or neither.
        const bool hasHorns = mLot.between(0, 1) > 0.55f;
        for (const float side : {-1.0f, 1.0f}) {
            const Point brow = {0.72f * size * side, -0.45f * size, 0.5f * size};
            head = joined(
                {ball(brow, {0.17f * size, 0.17f * size, 0.17f * size}, eye, 6),
                 limb({0.25f * size * side, 0.3f * size, 0.4f * size + snout},
                      {0.2f * size * side, 0.75f * size, 0.45f * size + snout}, 0.09f * size, 0, BONE, 4),
                 hasHorns ? limb(brow + Point{0, -0.2f * size, -0.3f * size},
                                 brow + Point{0.5f * size * side, -1.2f * size, -0.2f * size}, 0.2f * size, 0,
                                 BONE, 5)
                          : Solid(),
                 head});
        }
        return head;
    }

    void addTail() {
        u32 parent = 1;
        Point at = {0, -0.1f * mThick, -0.46f * mLong};
        // Taken before the loop adds anything, so it is the number of tail pieces, and can be 0.
        const float count = static_cast<float>(mParts) - static_cast<float>(mFigure.size());
        for (float thick = 0.34f * mThick; mFigure.size() != mParts; thick *= 0.8f) {
            // The pieces share 0.9 of the body's length, but a single one gets only half of that,
            // and none is shorter than 40. For a length of 900, three pieces have 270 each and one
            // alone has 405.
            const float piece = std::max(0.9f * mLong / std::max(count, 2.0f), 40.0f);
            mFigure.push_back(
                {parent, at, limb({0, 0, 0.2f * thick}, {0, 0, -piece}, thick, 0.7f * thick, mSkin)});
            parent = static_cast<u32>(mFigure.size()) - 1;
            at = {0, 0, -piece};
        }
    }

    // Must stay ahead of the members below: they draw from it as they are initialised, in the
    // order in which they are declared.
    Lot mLot;
    u32 mParts;
    u32 mSkin = mLot.oneOf(SKINS);
    float mLong = mLot.between(620, 1150), mThick = mLot.between(120, 210), mHigh = mLot.between(330, 620);
    Figure mFigure;
};

// --- People of scenes have one part more than those who only have their bones left

Figure _person(Lot lot) {
    constexpr u32 TONES[] = {flesh(226, 180, 150), flesh(196, 148, 116), flesh(150, 104, 78),
                             flesh(112, 76, 58)};
    constexpr u32 HAIR[] = {color(40, 32, 28), color(92, 62, 40), color(176, 140, 88), color(150, 148, 144)};
    constexpr u32 CLOTHES[] = {color(72, 88, 110), color(122, 92, 66), color(92, 108, 84), color(126, 60, 58),
                               color(64, 62, 70)};
    constexpr HairCut CUTS[] = {HAIR_SHORT, HAIR_CHIN, HAIR_TIED, HAIR_CROWN};
    // Values in braces are worked out from left to right, which keeps the order of these draws
    // fixed.
    return withStillPart(person({.skin = lot.oneOf(TONES),
                                 .hair = lot.oneOf(HAIR),
                                 .coat = lot.oneOf(CLOTHES),
                                 .trousers = shaded(lot.oneOf(CLOTHES), 70),
                                 .cut = lot.oneOf(CUTS),
                                 .width = lot.between(0.95f, 1.14f)}));
}

Figure _fiend(Lot lot) {
    const u32 skin = lot.oneOf(SKINS);
    Figure fiend = person({.skin = skin,
                           .coat = skin,
                           .shirt = shaded(skin, 118),
                           .trousers = shaded(skin, 74),
                           .shoes = shaded(skin, 60),
                           .cut = HAIR_NONE,
                           .width = lot.between(0.9f, 1.35f)});
    // Three claws a hand, spreading towards the tips, each with a length of its own.
    for (const u32 hand : {PERSON_RIGHT_HAND, PERSON_LEFT_HAND}) {
        for (const float z : {-24.0f, 0.0f, 24.0f}) {
            fiend[hand].solid =
                joined({limb({0, 120, z}, {0, 120 + lot.between(80, 220), z * 1.6f}, 12, 0, BONE, 4),
                        fiend[hand].solid});
        }
    }
    // Each horn draws its own length, so the two may differ, unlike a beast's.
    for (const float side : {-1.0f, 1.0f}) {
        const Point temple = {56 * side, -240, 10};
        fiend[PERSON_HEAD].solid =
            joined({limb(temple, temple + Point{60 * side, -lot.between(60, 190), -40}, 20, 0, BONE, 5),
                    fiend[PERSON_HEAD].solid});
    }
    return fiend;
}

} // namespace

Figure figureByItself(const CyRecordBinding& model) {
    constexpr s32 LEAST_PARTS = 3;
    const std::string_view key = model.key;
    const std::string_view name = key.substr(key.rfind('/') + 1);
    // Anything but an actor's body gets an empty figure, and so does one with fewer parts than a
    // beast's root, trunk and head.
    if (model.kind != CY_RECORD_MODEL || model.parts < LEAST_PARTS || !key.starts_with("model/actor_") ||
        name.find("Body") == name.npos) {
        return {};
    }
    const u32 parts = static_cast<u32>(model.parts);
    if (parts < PERSON_PARTS) {
        return Beast(Lot(name), parts).make();
    }
    // Exactly one part more than PERSON_PARTS means a person; that number itself, or two and more
    // above it, means a fiend.
    Figure figure = parts == PERSON_PARTS + 1 ? _person(Lot(name)) : _fiend(Lot(name));
    // Brings the figure to the number of parts asked for; those it lacks are empty and hang from
    // the chest.
    figure.resize(parts, {PERSON_CHEST, {}});
    return figure;
}
