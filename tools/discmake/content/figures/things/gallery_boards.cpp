// The shooting gallery's boards: beasts, a woman and discs, sawn out of plywood and painted, and the mount
// that carries them. They look forwards and stand on a hinge, from which they are measured: x to the right,
// then up.
#include "discmake/content/figures/kit/figure_kit.h"

#include <cmath>

namespace {

// Builds flat plywood figures from three shapes, ovals, dots and bars, and lists each finished
// model under its name. Callers give heights as positive numbers upwards, and the helpers turn
// them into negative y, since y runs down. Ovals and bars fill the board's thickness, 14 to either
// side of z = 0, and dots lie just before its front. As the fronts of the ovals share one depth,
// the order of the parts decides what is seen on top. _board adds the post and closes the figure;
// the half discs are cut out of whole ones before that.
constexpr u32 WOOD = color(150, 112, 70), BLACK = color(24, 24, 28), WHITE = color(226, 222, 208);
constexpr float HALF_THICK = 14;

/// What hangs in space is pressed onto the board.
Solid _pressed(Solid solid) {
    // Starts at 1 and not at 0, so that a solid without any depth does not lead to a division by
    // zero below.
    float deepest = 1;
    for (const Face& face : solid) {
        for (const Point& corner : face.at) {
            deepest = std::max(deepest, std::abs(corner.z));
        }
    }
    for (Face& face : solid) {
        for (Point& corner : face.at) {
            // One factor for the whole solid, so its deepest corner lands at 14 and the others
            // keep their proportion: with a deepest z of 40 the factor is 0.35, and a corner at z
            // = 20 comes to 7. Shallow solids are stretched in the same way. x and y stay as they
            // are, so the outline does not change.
            corner.z *= HALF_THICK / deepest;
        }
    }
    return solid;
}

Solid _oval(float x, float up, float halfWide, float halfHigh, u32 color, u32 sides = 10) {
    // The front ring; the back one is a copy of it 28 further behind. More sides make a rounder
    // edge, which is why the large ovals ask for 12 or 16.
    const Ring ring = {{x, -up, HALF_THICK}, halfWide, halfHigh};
    Ring back = ring;
    back.at.z = -HALF_THICK;
    return tube({back, ring}, color, {.sides = sides});
}
Solid _dot(float x, float up, u32 color, float size = 18) {
    // 2 before the front of the ovals, so that eyes do not share a plane with the face behind
    // them.
    return patch({x, -up, HALF_THICK + 2}, size, size, color);
}
Solid _bar(float x, float up, float toX, float toUp, float thick, float thickEnd, u32 color) {
    // Drawn round z = 0, so that pressing leaves as much of it before the board's middle as
    // behind.
    return _pressed(limb({x, -up, 0}, {toX, -toUp, 0}, thick, thickEnd, color, 4));
}
/// Both sides alike.
Solid _pair(const Solid& right) {
    // Meant for shapes given on the side where x is positive. What lies across the middle must not
    // go through here, or it would be there twice.
    return joined({right, mirrored(right)});
}
/// What lies on top comes first; the post comes last.
Figure _board(std::vector<Solid> parts) {
    // Starts at the hinge and ends 300 up. Parts should reach down to that height or below it, so
    // that the post disappears behind them.
    parts.push_back(_bar(0, 0, 0, 300, 26, 26, WOOD));
    return {{0, {}, joined(parts)}};
}

// --- Beasts

Figure _bacterium() {
    constexpr u32 GREEN = color(96, 176, 84), DARK = color(40, 92, 50);
    std::vector<Solid> parts = {_oval(-70, 660, 110, 90, DARK), _oval(120, 520, 50, 50, DARK),
                                _oval(0, 600, 270, 250, GREEN, 12)};
    // Nine hairs, 40 degrees apart, make a full circle. They start at 12 degrees from straight up,
    // so none stands upright: the first leads from about (48, 815) to (81, 962).
    for (s32 i = 0; i != 9; i++) {
        const float angle = radians(static_cast<float>(i) * 40 + 12);
        const float x = std::sin(angle), up = std::cos(angle);
        // The inner ends, 230 and 220 from the middle, lie within the body's 270 and 250, so no
        // gap shows. The hairs come after the body, which covers their roots.
        parts.push_back(_bar(x * 230, 600 + up * 220, x * 390, 600 + up * 370, 34, 12, GREEN));
    }
    return _board(parts);
}

Figure _bear() {
    constexpr u32 FUR = color(122, 76, 42), LIGHT = color(190, 142, 96);
    // Eyes and nose come before the muzzle, and the muzzle before the head. Ears, arms and legs
    // follow the parts that cover their inner ends.
    return _board({_pair(_dot(62, 940, BLACK)), _dot(0, 890, BLACK, 26), _oval(0, 870, 74, 52, LIGHT),
                   _oval(0, 900, 160, 140, FUR), _pair(_oval(130, 1030, 54, 54, FUR)),
                   _oval(0, 500, 130, 180, LIGHT), _oval(0, 520, 240, 290, FUR),
                   _pair(_bar(190, 680, 350, 880, 78, 66, FUR)),
                   _pair(_bar(130, 330, 160, 150, 96, 86, FUR))});
}

Figure _monkey() {
    constexpr u32 FUR = color(146, 96, 54), FACE = color(232, 190, 150);
    // Each arm is two bars that share the elbow at (330, 560), and the tail bends at (-330, 300).
    // If one end moves, its partner must move with it.
    return _board({_pair(_dot(44, 900, BLACK)), _oval(0, 850, 96, 76, FACE), _oval(0, 880, 130, 120, FUR),
                   _pair(_oval(150, 890, 56, 60, FACE)), _oval(0, 560, 120, 210, FUR),
                   _pair(_bar(100, 700, 330, 560, 40, 34, FUR)), _pair(_bar(330, 560, 300, 860, 34, 28, FUR)),
                   _pair(_bar(80, 380, 170, 160, 48, 40, FUR)), _bar(-90, 400, -330, 300, 26, 22, FUR),
                   _bar(-330, 300, -390, 480, 22, 16, FUR)});
}

Figure _rat() {
    constexpr u32 FUR = color(132, 132, 140), PINK = color(224, 150, 150);
    // Seen from the side with its head to the right, so nothing is paired and each leg, eye and
    // ear is placed by itself.
    return _board({_dot(280, 470, BLACK), _dot(386, 410, PINK, 24), _oval(200, 560, 70, 74, PINK),
                   _oval(270, 430, 130, 90, FUR), _oval(-20, 420, 270, 180, FUR, 12),
                   _bar(-240, 360, -390, 560, 24, 18, PINK), _bar(-390, 560, -280, 760, 18, 8, PINK),
                   _bar(150, 270, 190, 160, 40, 30, FUR), _bar(-130, 270, -150, 160, 44, 34, FUR)});
}

Figure _scorpion() {
    constexpr u32 SHELL = color(176, 66, 40), DARK = color(96, 32, 24);
    // The tail is a chain along the middle: each bar starts where the last one ended, up to 980,
    // and then the sting drops to 830 and thins from 34 to 4.
    return _board({_pair(_dot(34, 470, BLACK)), _oval(0, 420, 130, 120, SHELL), _oval(0, 560, 110, 90, DARK),
                   _pair(_bar(90, 420, 260, 340, 40, 34, SHELL)),
                   _pair(_bar(260, 340, 330, 520, 34, 28, SHELL)), _pair(_oval(340, 600, 76, 100, SHELL)),
                   _pair(_bar(80, 520, 250, 190, 22, 14, DARK)), _bar(0, 600, -90, 780, 62, 52, SHELL),
                   _bar(-90, 780, 0, 960, 52, 44, SHELL), _bar(0, 960, 170, 980, 44, 36, SHELL),
                   _bar(170, 980, 230, 830, 34, 4, DARK)});
}

Figure _snake() {
    constexpr u32 GREEN = color(64, 148, 72), YELLOW = color(214, 200, 84), RED = color(210, 50, 44);
    // The body winds down from the head in bars that share their ends. Their thicknesses meet
    // there, too, such as 76 at (-170, 740), so the bends show no step.
    return _board({_dot(130, 930, BLACK), _bar(230, 890, 380, 900, 14, 8, RED),
                   _oval(130, 900, 130, 74, GREEN), _bar(60, 880, -170, 740, 70, 76, GREEN),
                   _bar(-170, 740, 170, 560, 76, 82, GREEN), _oval(-40, 650, 30, 40, YELLOW),
                   _bar(170, 560, -200, 380, 82, 84, GREEN), _bar(-200, 380, 260, 240, 84, 70, GREEN),
                   _bar(260, 240, 400, 330, 60, 10, GREEN)});
}

Figure _spider() {
    constexpr u32 BODY = color(58, 46, 76), MARK = color(216, 60, 52);
    std::vector<Solid> parts = {_pair(_dot(40, 500, MARK)), _oval(0, 740, 50, 70, MARK),
                                _oval(0, 470, 110, 100, BODY), _oval(0, 720, 190, 200, BODY, 12)};
    // Heights of knee and foot for each pair of legs, from the uppermost down. Both lists need as
    // many entries as the loop has rounds.
    constexpr float KNEES[] = {820, 690, 560, 430}, FEET[] = {980, 560, 330, 160};
    for (s32 i = 0; i != 4; i++) {
        // Hip and knee stay at x = 80 and 280, and only the heights differ: the first leg rises
        // from 560 over 820 to 980, the last one falls over 430 to 160.
        parts.push_back(_pair(joined(
            {_bar(80, 560, 280, KNEES[i], 26, 22, BODY), _bar(280, KNEES[i], 390, FEET[i], 22, 10, BODY)})));
    }
    return _board(parts);
}

Figure _bee() {
    constexpr u32 YELLOW = color(240, 190, 40), WING = color(190, 214, 226);
    // The stripes come before the body, or it would hide them. They are cut to its width: 100
    // above its middle the body is 190 * sqrt(1 - (100 / 260)^2), about 175, and the stripe there
    // has 176.
    return _board({_pair(_dot(50, 860, BLACK, 26)), _oval(0, 840, 120, 100, YELLOW),
                   _pair(_bar(50, 920, 130, 1040, 16, 12, BLACK)), _oval(0, 640, 176, 44, BLACK),
                   _oval(0, 500, 176, 44, BLACK), _oval(0, 360, 120, 40, BLACK),
                   _oval(0, 540, 190, 260, YELLOW, 12), _bar(0, 300, 0, 180, 40, 2, BLACK),
                   _pair(_oval(290, 700, 150, 90, WING)), _pair(_oval(250, 540, 110, 60, WING))});
}

Figure _crow() {
    constexpr u32 FEATHERS = color(36, 38, 52), WING = color(66, 70, 98), BEAK = color(232, 170, 52);
    // Seen from the side. The wing comes before the body and lies on it, while the tail comes
    // after and shows only where it sticks out.
    return _board({_dot(150, 910, WHITE, 20), _bar(220, 890, 400, 840, 48, 4, BEAK),
                   _oval(140, 890, 120, 104, FEATHERS), _bar(0, 690, -250, 470, 110, 20, WING),
                   _oval(0, 640, 200, 220, FEATHERS, 12), _bar(-90, 540, -390, 330, 100, 50, FEATHERS),
                   _bar(20, 440, 40, 230, 20, 16, BEAK), _bar(40, 230, 150, 200, 16, 8, BEAK)});
}

Figure _woman() {
    constexpr u32 SKIN = color(236, 190, 156), DRESS = color(70, 120, 190), HAIR = color(120, 62, 34);
    // The hair is a larger oval behind the face, so a rim of it remains. The dress is two bars
    // that meet at 520: the upper narrows to 90, the lower widens from 100 to 220.
    return _board({_pair(_dot(34, 930, BLACK, 12)), _bar(-30, 870, 30, 870, 10, 10, color(200, 50, 60)),
                   _oval(0, 910, 84, 104, SKIN), _oval(0, 930, 130, 140, HAIR),
                   _pair(_bar(100, 900, 120, 700, 40, 30, HAIR)), _bar(0, 800, 0, 740, 40, 40, SKIN),
                   _bar(0, 760, 0, 520, 130, 90, DRESS), _bar(0, 520, 0, 260, 100, 220, DRESS),
                   _pair(_bar(120, 730, 250, 500, 34, 28, SKIN)),
                   _pair(_bar(70, 260, 70, 110, 32, 26, SKIN))});
}

// --- Discs

std::vector<Solid> _rings(u32 paint) {
    // From the smallest to the largest, as each would cover those after it. All share the middle
    // at 592, which _half relies on; the largest reaches down to 202 and so covers the top of the
    // post.
    return {_oval(0, 592, 60, 60, paint, 12), _oval(0, 592, 150, 150, WHITE, 12),
            _oval(0, 592, 250, 250, paint, 16), _oval(0, 592, 330, 330, WHITE, 16),
            _oval(0, 592, 390, 390, paint, 16)};
}
Figure _yellowDisc() {
    return _board(_rings(color(238, 196, 40)));
}
Figure _brownDisc() {
    return _board(_rings(color(134, 84, 44)));
}
Figure _redDisc() {
    return _board(_rings(color(212, 44, 40)));
}

/// A man's outline, with a ring where his heart is.
Figure _forShow() {
    constexpr u32 GREY = color(72, 80, 92), RED = color(212, 44, 40);
    // The ring comes before the trunk, which would hide it otherwise.
    return _board({_oval(0, 640, 44, 44, RED), _oval(0, 640, 100, 100, WHITE, 12),
                   _oval(0, 930, 100, 120, GREY), _bar(0, 800, 0, 300, 240, 180, GREY),
                   _pair(_bar(220, 760, 290, 430, 60, 50, GREY))});
}

/// One side of a disc, or its upper or lower one.
Solid _half(bool isUpright, float side, u32 paint) {
    Solid solid;
    for (const Solid& ring : _rings(paint)) {
        for (Face face : ring) {
            for (Point& corner : face.at) {
                // A reference into the copied face, so that one piece of code cuts along either
                // axis.
                float& across = isUpright ? corner.x : corner.y;
                // The disc's middle: x = 0, or y = -592 for the height used in _rings. Both must
                // change together.
                const float middle = isUpright ? 0.0f : -592.0f;
                // Corners beyond the middle are moved onto the cut, not removed. For the upper
                // half, y = -202 becomes -592 while -982 stays. Faces wholly on the other side
                // shrink to nothing but remain in the list.
                across = side > 0 ? std::max(across, middle) : std::min(across, middle);
            }
            solid.push_back(face);
        }
    }
    return solid;
}
Figure _leftHalf() {
    return _board({_half(true, -1, color(238, 196, 40))});
}
Figure _rightHalf() {
    return _board({_half(true, 1, color(134, 84, 44))});
}
Figure _upperHalf() {
    // The upper half takes -1, since y grows downwards and the smaller values lie above.
    return _board({_half(false, -1, color(212, 44, 40))});
}
Figure _lowerHalf() {
    return _board({_half(false, 1, color(70, 120, 190))});
}

// --- What carries them

Figure _mount() {
    constexpr u32 STEEL = metal(120, 126, 136), RAIL = metal(70, 74, 82);
    // Boxes are given by middle and half size: the foot reaches from 0 to 48, the column from 16
    // to 384, and the rail from 354 to 414. They overlap, so no seam opens.
    return {{0,
             {},
             joined({box({0, -384, 0}, {70, 30, 40}, RAIL), box({0, -200, 0}, {34, 184, 34}, STEEL),
                     box({0, -24, 0}, {150, 24, 110}, RAIL)})}};
}

/// The game looks for these two rows of palettes further down.
constexpr TextureShift PAINTED = {0, 2};

// Mount, beasts and woman carry the palette shift; discs, outline and halves leave it out and take
// the default.
const FigureContent _gBoards[] = {
    {"gBrinShootingGalleryMountModel", _mount, PAINTED},
    {"gBrinShootingGalleryCreatureTarget1Model", _bacterium, PAINTED},
    {"gBrinShootingGalleryCreatureTarget2Model", _bear, PAINTED},
    {"gBrinShootingGalleryCreatureTarget3Model", _monkey, PAINTED},
    {"gBrinShootingGalleryCreatureTarget4Model", _rat, PAINTED},
    {"gBrinShootingGalleryCreatureTarget5Model", _scorpion, PAINTED},
    {"gBrinShootingGalleryCreatureTarget6Model", _snake, PAINTED},
    {"gBrinShootingGalleryCreatureTarget7Model", _spider, PAINTED},
    {"gBrinShootingGalleryCreatureTarget8Model", _bee, PAINTED},
    {"gBrinShootingGalleryCreatureTarget9Model", _crow, PAINTED},
    {"gBrinShootingGalleryCreatureTarget10Model", _woman, PAINTED},
    {"gBrinShootingGalleryBullseye1Model", _yellowDisc},
    {"gBrinShootingGalleryBullseye2Model", _brownDisc},
    {"gBrinShootingGalleryBullseye3Model", _redDisc},
    {"gBrinShootingGalleryDemonstrationTargetModel", _forShow},
    {"gBrinShootingGalleryHalfTarget1Model", _leftHalf},
    {"gBrinShootingGalleryHalfTarget2Model", _rightHalf},
    {"gBrinShootingGalleryHalfTarget3Model", _upperHalf},
    {"gBrinShootingGalleryHalfTarget4Model", _lowerHalf},
};

} // namespace
