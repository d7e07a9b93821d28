// Above the pod: Darro lies in the light. Kesra sees him, runs to him and kneels down beside him.
#include "discmake/content/figures/kit/moved_people.h"
#include "discmake/content/figures/people/heroine_falls.h"
#include "gameplay/animation/animation_types.h"

#include <algorithm>
#include <iterator>

namespace {

// --- Darro. The scene's code turns his part 18, so here it is the empty one, and not the left shin.

constexpr u32 TURNED_PART = 18;

Figure _darro() {
    Figure figure = figureNamed("_gDarroBody");
    for (FigurePart& part : figure) {
        part.parent -= part.parent > PERSON_STILL_PART; // both legs move up by one
    }
    std::rotate(figure.begin() + PERSON_STILL_PART, figure.begin() + PERSON_STILL_PART + 1,
                figure.begin() + TURNED_PART + 1);
    return figure;
}
const FigureContent _gDarro("CY_actors_actor_160900_actor_160900_gDarroBody", _darro);

/// It has fallen out of his right hand: it lies on the floor beside his leg.
const FigureContent _gPistol("actor_160900/_gDarroGun", [] {
    Figure pistol = figureNamed("gP229WeaponModel");
    for (FigurePart& part : pistol) {
        part.solid = moved(turned(part.solid, {0, 90, 0}), {330, 60, -90});
    }
    return pistol;
});

/// For a clip of the heroine's bones.
RecordArrays _ofDarro(const RecordArrays& clip) {
    RecordArrays his = withStillPart(clip);
    std::vector<u8>& starts = his[CY_CLIP_TRACK_STARTS];
    const auto start = [&starts](u32 part) {
        return starts.begin() + static_cast<std::ptrdiff_t>(part * sizeof(u16));
    };
    std::rotate(start(PERSON_STILL_PART), start(PERSON_STILL_PART + 1), start(TURNED_PART + 1));
    return his;
}

/// The light falls behind him: it would hide his legs.
constexpr float BEFORE_LIGHT = 800;

/// On his back, his face to whoever looks on.
PersonPose _lies() {
    PersonPose pose = heroineLies();
    pose.head = {-4, -58, 0};
    pose.right = {.forward = 4, .out = 12, .bend = 6};
    pose.left = {.forward = 2, .out = 62, .bend = 16};
    return pose;
}
/// His hand goes up to where she was, and falls back.
RecordArrays _reachesOnce() {
    PersonPose reaches = _lies();
    reaches.head = {22, -30, 0};
    reaches.left = {.forward = 78, .out = 16, .bend = 24};
    return movedClip({{0, _lies()}, {30, reaches}, {24, reaches}, {16, _lies()}}, {{0, 0, -BEFORE_LIGHT}});
}

const ClipContent _gLies("_gGantryDarroLieClip", [] {
    return _ofDarro(movedClip({{0, _lies()}, {30, _lies()}}, {{0, 0, -BEFORE_LIGHT}}));
});
const ClipContent _gStirs("_gGantryDarroStirClip", [] { return _ofDarro(_reachesOnce()); });

// --- Kesra. The scene leaves her where she stands: these clips themselves bring her to him.

constexpr StagePlace BESIDE_HIM = {{-80, 0, 3420 + BEFORE_LIGHT}, 90};

constexpr PersonPose STANDS = {.right = {.out = 8, .bend = 18}, .left = {.out = 8, .bend = 18}};
constexpr PersonPose SEES = {.waist = {-4, 0, 0},
                             .head = {-8, 0, 0},
                             .right = {.forward = 14, .out = 16, .bend = 40},
                             .left = {.forward = 14, .out = 16, .bend = 40}};

constexpr ArmPose _onHim(float side, float ahead) {
    return {.out = 16, .reach = 1, .wrist = {100 * side, -330, 290 + ahead}, .barrel = {-50, 0, 0}};
}
/// On both knees.
constexpr PersonPose _kneels(float bent, Angles head, ArmPose right, ArmPose left) {
    return {.hips = {0, 430, 0},
            .waist = {-bent, 0, 0},
            .chest = {-bent * 0.7f, 0, 0},
            .head = head,
            .right = right,
            .left = left,
            .rightFoot = {{110, 0, -390}, -70, 6},
            .leftFoot = {{-110, 0, -390}, -70, 6}};
}
constexpr ArmPose AT_HER_MOUTH = {.forward = 48, .out = 4, .bend = 128};
constexpr PersonPose KNEELS = _kneels(16, {-8, 0, 0}, _onHim(1, 0), _onHim(-1, 0)),
                     SHAKES_HIM = _kneels(28, {8, 0, 0}, _onHim(1, 60), _onHim(-1, 60)),
                     LOOKS_AWAY = _kneels(8, {12, 34, 0}, _onHim(1, 0), AT_HER_MOUTH),
                     LOOKS_BACK = _kneels(12, {-4, -20, 0}, _onHim(1, 0), AT_HER_MOUTH),
                     BENDS_DOWN = _kneels(40, {-26, 0, 8}, _onHim(1, 90), _onHim(-1, 90));

template <const auto& KEYS> RecordArrays _besideHim() {
    return movedClip({std::begin(KEYS), std::end(KEYS)}, BESIDE_HIM);
}
constexpr PersonKey STAYS[] = {{0, KNEELS}, {20, KNEELS}}, STARES[] = {{0, KNEELS}, {24, LOOKS_BACK}},
                    CALLS[] = {{0, KNEELS},     {7, SHAKES_HIM}, {7, KNEELS},
                               {7, SHAKES_HIM}, {7, KNEELS},     {10, SHAKES_HIM}},
                    BEGS[] = {{0, KNEELS},
                              {16, LOOKS_AWAY},
                              {20, LOOKS_BACK},
                              {20, LOOKS_AWAY},
                              {18, KNEELS}},
                    MOURNS[] = {{0, KNEELS}, {40, BENDS_DOWN}, {60, BENDS_DOWN}};

const ClipContent _gKesra[] = {
    {"_gGantryPlayerLookUpClip",
     [] {
         return personClip({{0, STANDS}, {12, SEES}, {6, SEES}}, CLIP_HOLDS);
     }},
    {"_gGantryPlayerReactClip",
     [] {
         return runThereClip({{0, SEES}, {20, KNEELS}}, BESIDE_HIM);
     }},
    {"_gGantryPlayerTurnClip", _besideHim<STAYS>},
    {"_gGantryPlayerWalkClip", _besideHim<STAYS>},
    {"_gGantryPlayerStareClip", _besideHim<STARES>},
    {"_gGantryPlayerCallClip", _besideHim<CALLS>},
    {"_gGantryPlayerShakeHeadClip", _besideHim<BEGS>},
    {"_gGantryPlayerAskClip", _besideHim<MOURNS>},
};

} // namespace
