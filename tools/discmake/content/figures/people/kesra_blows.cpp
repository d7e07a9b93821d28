// Kesra with what is no firearm, and what she does with it: the gunblade, the tonfa baton, and the
// hypervelocity at her hip.
#include "discmake/content/figures/people/kesra_holds.h"

namespace {

/// How a fist is turned whose thumb's side points along `blade`, and whose knuckles look to `knuckles`.
Angles _fist(Point blade, Point knuckles, Angles near = {}) {
    return anglesOf(turnAlong(blade * -1, knuckles), near);
}

// --- The gunblade. In a fight she stands sideways, her left shoulder ahead, and the blade points at the foe.

/// Both hands are on the hilt. They turn the short way from how they were turned `before`.
PersonPose _withBlade(PersonPose pose, Point wrist, Point blade, Point knuckles,
                      const PersonPose& before = {}) {
    pose.right = {
        .out = 30, .reach = 1, .wrist = wrist, .barrel = _fist(blade, knuckles, before.right.barrel)};
    const Turn hand = turnOf(pose.right.barrel);
    pose.left = {.out = 20,
                 .reach = 1,
                 .wrist = wrist + hand * Point{-30, 95, 10},
                 .barrel = {pose.right.barrel.x, pose.right.barrel.y, pose.right.barrel.z}};
    return pose;
}

PersonPose _standWithBlade() {
    PersonPose pose = HOLDS_PISTOL.standing();
    pose.right = {.out = 12,
                  .reach = 1,
                  .wrist = {240, -860, 20},
                  .barrel = _fist({0.1f, 0.55f, 0.8f}, {0, 0.8f, -0.4f})};
    return pose;
}
PersonPose _goWithBlade() {
    const PersonPose standing = _standWithBlade();
    return {.right = standing.right, .left = standing.left};
}

PersonPose _sideways(float low, float turn) {
    PersonPose pose;
    pose.hips = {0, low, -20};
    pose.hipsTurn = {0, turn * 0.5f, 0};
    pose.waist = {0, turn * 0.25f, 0};
    pose.chest = {0, turn * 0.25f, 0};
    pose.head = {0, -turn * 0.85f, 0};
    pose.rightFoot = {{110, 0, -210}, 0, 60};
    pose.leftFoot = {{-60, 0, 170}, 0, 10};
    return pose;
}

PersonPose _aimBlade(float kick, float breath) {
    return _withBlade(_sideways(50 + breath, 70), {30, -1180 + breath * 2 - kick * 30, 190 - kick * 60},
                      {0, -0.04f - kick * 0.3f, 1}, {-0.5f, 0.6f, 0.2f});
}

// Out of a wide swing the blade cuts down from her right to the floor and up to her left, 18 to 26 frames
// after it began: it meets a rat as well as a man.
RecordArrays _slash() {
    const PersonPose aim = _aimBlade(0, 0);
    PersonPose wound =
        _withBlade(_sideways(70, 110), {190, -1330, -120}, {0.7f, -0.6f, -0.5f}, {0.3f, -0.3f, -0.8f}, aim);
    wound.head.y = -70;
    const PersonPose high =
        _withBlade(_sideways(60, 60), {200, -1250, 190}, {0.9f, -0.3f, 0.4f}, {0.2f, 0.3f, 0.9f}, wound);
    PersonPose ahead =
        _withBlade(_sideways(150, 10), {0, -900, 400}, {-0.3f, 0.8f, 0.6f}, {-0.9f, -0.1f, -0.3f}, high);
    ahead.waist.x = -14;
    PersonPose low = _withBlade(_sideways(180, -10), {-140, -780, 360}, {-0.7f, 0.75f, 0.4f},
                                {-0.7f, -0.5f, -0.3f}, ahead);
    low.waist.x = -18;
    PersonPose through =
        _withBlade(_sideways(110, -40), {-170, -1000, 290}, {-0.9f, 0.4f, 0.4f}, {-0.1f, 0.3f, -0.9f}, low);
    through.leftFoot = {{-110, 0, 120}, 0, 10};
    return personClip({{0, aim},
                       {10, wound},
                       {3, wound},
                       {3, high},
                       {3, ahead},
                       {3, low},
                       {4, through},
                       {8, through},
                       {12, aim}},
                      CLIP_HOLDS);
}

RecordArrays _shootBlade() {
    const PersonPose aim = _aimBlade(0, 0);
    return personClip({{0, aim}, {2, _aimBlade(1, 0)}, {10, aim}, {6, aim}}, CLIP_HOLDS);
}

// The blade is broken open across her body; shells go in from her belt.
RecordArrays _reloadBlade() {
    PersonPose open = _sideways(30, 20);
    open.head = {-16, 4, 0};
    open.right = {.out = 24,
                  .reach = 1,
                  .wrist = {130, -1060, 230},
                  .barrel = _fist({-0.7f, -0.6f, 0.5f}, {0, 0.6f, 1})};
    open.left = {.out = 24, .reach = 1, .wrist = {20, -1130, 300}, .barrel = {10, 60, 0}};
    PersonPose belt = open, in = open;
    belt.left = {.out = 24, .reach = 1, .wrist = {-175, -930, 60}, .barrel = {-50, 10, 0}};
    in.left.wrist = in.left.wrist + Point{30, 20, -20};
    return personClip({{0, _aimBlade(0, 0)},
                       {9, open},
                       {7, belt},
                       {3, belt},
                       {8, open},
                       {3, in, CUE_ACTION},
                       {6, open},
                       {3, in, CUE_ACTION},
                       {9, _aimBlade(0, 0)}},
                      CLIP_HOLDS);
}

// The fight is over: she swings the blade round, and lowers it.
RecordArrays _lowerBlade() {
    PersonPose high = HOLDS_PISTOL.standing();
    high.head = {-4, 20, 0};
    high.right = {
        .out = 34, .reach = 1, .wrist = {330, -1420, 160}, .barrel = _fist({0.3f, -1, 0.1f}, {0, 0, 1})};
    return personClip({{0, _aimBlade(0, 0)},
                       {10, high},
                       {8, high},
                       {12, _standWithBlade(), CUE_ACTION},
                       {8, _standWithBlade()}},
                      CLIP_HOLDS);
}

// --- The tonfa baton lies along her forearm until a blow throws it round

PersonPose _guard(float kick, float breath) {
    PersonPose pose = _sideways(50 + breath, 30);
    pose.right = {
        .out = 26, .reach = 1, .wrist = {110, -1220 + breath * 2, 170 + kick * 60}, .barrel = {12, -14, 0}};
    pose.left = {.out = 22, .reach = 1, .wrist = {-60, -1270 + breath * 2, 330}, .barrel = {40, 20, 0}};
    return pose;
}

PersonPose _punch(float turn, Point wrist, float yaw) {
    PersonPose pose = _guard(0, 0);
    pose.hips = {0, 80, 50};
    pose.hipsTurn.y = turn * 0.4f;
    pose.waist.y = turn * 0.3f;
    pose.chest.y = turn * 0.3f;
    pose.head.y = -turn * 0.8f;
    pose.right.wrist = wrist;
    pose.right.barrel = {0, yaw, 0};
    pose.left.wrist = {-140, -1180, 130};
    return pose;
}

// The game swings the baton in frame 8, and it hits until the end.
RecordArrays _strikeWithBaton() {
    const PersonPose back = _punch(50, {250, -1180, -40}, 30), out = _punch(-40, {40, -1230, 470}, -6),
                     past = _punch(-50, {-30, -1200, 440}, -30);
    return personClip({{0, _guard(0, 0)}, {6, back}, {2, back}, {4, out}, {7, past}, {5, past}}, CLIP_HOLDS);
}
// Back the same way; it hits from frame 9 to frame 20.
RecordArrays _strikeAgain() {
    const PersonPose past = _punch(-50, {-30, -1200, 440}, -30),
                     across = _punch(-70, {-190, -1260, 260}, -80), out = _punch(10, {120, -1230, 470}, 20),
                     wide = _punch(40, {330, -1200, 290}, 70);
    return personClip(
        {{0, past}, {7, across}, {2, across}, {4, out}, {6, wide}, {5, wide}, {7, _guard(0, 0)}}, CLIP_HOLDS);
}
RecordArrays _returnToGuard() {
    const PersonPose past = _punch(-50, {-30, -1200, 440}, -30);
    return personClip({{0, past}, {12, _guard(0, 0)}, {4, _guard(0, 0)}}, CLIP_HOLDS);
}
RecordArrays _lowerBaton() {
    const PersonPose standing = HOLDS_PISTOL.standing();
    return personClip({{0, _guard(0, 0)}, {14, standing, CUE_ACTION}, {10, standing}}, CLIP_HOLDS);
}

// --- The hypervelocity is too long for her shoulder

PersonPose _withCannon(PersonPose pose, Point wrist, Angles barrel) {
    pose.right = {.out = 36, .reach = 1, .wrist = wrist, .barrel = barrel};
    const Turn gun = turnOf(barrel);
    pose.left = {.out = 26,
                 .reach = 1,
                 .wrist = wrist + gun * Point{-50, 20, 230},
                 .barrel = {barrel.x + 14, barrel.y + 26, barrel.z - 70}};
    return pose;
}
PersonPose _aimCannon(float kick, float breath) {
    PersonPose pose = _sideways(70 + breath + kick * 30, 40);
    pose.waist.x = kick * 8;
    pose.chest.x = kick * 8;
    return _withCannon(pose, {150, -1040 + breath * 2 - kick * 50, 170 - kick * 90}, {2 + kick * 24, 3, 0});
}

// It trembles while it charges; code waits as long as the button is held.
RecordArrays _chargeCannon() {
    PersonPose braced = _aimCannon(0, 0), trembling = _aimCannon(0.08f, 4);
    braced.hips.y += 30;
    trembling.hips.y += 34;
    std::vector<PersonKey> keys = {{0, _aimCannon(0, 0)}, {14, braced}};
    for (u32 i = 0; i < 12; i++) {
        keys.push_back({3, trembling});
        keys.push_back({3, braced});
    }
    return personClip(keys, CLIP_HOLDS);
}
// The recoil drives her back for 21 frames.
RecordArrays _fireCannon() {
    const PersonPose aim = _aimCannon(0, 0);
    PersonPose thrown = _aimCannon(1, 0);
    thrown.rightFoot.at.z -= 70;
    return personClip({{0, aim}, {3, thrown}, {9, thrown}, {14, aim}, {6, aim}}, CLIP_HOLDS);
}
RecordArrays _restCannon() {
    return personClip({{0, _aimCannon(0, 8)}, {12, _aimCannon(0, 0)}, {4, _aimCannon(0, 0)}}, CLIP_HOLDS);
}
RecordArrays _lowerCannon() {
    const PersonPose standing = HOLDS_RIFLE.standing();
    return personClip({{0, _aimCannon(0, 0)}, {14, standing, CUE_ACTION}, {10, standing, CUE_ACTION}},
                      CLIP_HOLDS);
}

const ClipContent _gClips[] = {
    {"_gGunbladeFireClip", _slash},
    {"_gGunbladeSecondFireClip", _shootBlade},
    {"_gGunbladeReloadClip", _reloadBlade},
    {"_gGunbladeSecondReloadClip", _reloadBlade},
    {"_gGunbladeBattleEndReloadClip", _lowerBlade},
    {"_gTonfaBatonFireClip", _strikeWithBaton},
    {"_gTonfaBatonSecondFireClip", _strikeAgain},
    {"_gTonfaBatonReloadClip", _returnToGuard},
    {"_gTonfaBatonSecondReloadClip", _returnToGuard},
    {"_gTonfaBatonBattleEndReloadClip", _lowerBaton},
    {"_gHypervelocityFireClip", _fireCannon},
    {"_gHypervelocitySecondFireClip", _fireCannon},
    {"_gHypervelocityReloadClip", _chargeCannon},
    {"_gHypervelocitySecondReloadClip", _restCannon},
    {"_gHypervelocityBattleEndReloadClip", _lowerCannon},
};

} // namespace

constinit const Hold HOLDS_BLADE = {_standWithBlade, _aimBlade, _goWithBlade, _goWithBlade, _reloadBlade};
constinit const Hold HOLDS_BATON = {
    .standing = [] { return HOLDS_PISTOL.standing(); },
    .aiming = _guard,
    .walking = [] { return HOLDS_PISTOL.walking(); },
    .running = [] { return HOLDS_PISTOL.running(); },
    .reload = _returnToGuard,
};
constinit const Hold HOLDS_CANNON = {
    .standing = [] { return HOLDS_RIFLE.standing(); },
    .aiming = _aimCannon,
    .walking = [] { return HOLDS_RIFLE.walking(); },
    .running = [] { return HOLDS_RIFLE.running(); },
    .reload = _restCannon,
};
