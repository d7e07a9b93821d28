// Pistols and long guns in Kesra's hands: at rest, at her eyes, and while she reloads.
#include "discmake/content/figures/people/kesra_holds.h"

namespace {

/// Her rounds leave the barrel so many degrees to the left: it points as many to the right.
constexpr float ASIDE = 3;

/// The soldier's fly straight.
template <PersonPose (*HERS)(float kick, float breath)> PersonPose _straight(float kick, float breath) {
    PersonPose pose = HERS(kick, breath);
    pose.right.barrel.y -= ASIDE;
    return pose;
}

// --- A pistol: down at her side, or in both hands before her eyes

PersonPose _standWithPistol() {
    return {
        .hips = {0, 10, 0},
        .right = {.forward = 4, .out = 9, .bend = 20},
        .left = {.forward = 0, .out = 8, .bend = 16},
        .rightFoot = {{100, 0, -30}, 0, 14},
        .leftFoot = {{-92, 0, 40}, 0, 4},
    };
}

/// Knees bent. To follow a target she bends waist and chest forwards and, by 3/5 and 2/5 of that, sideways:
/// only with the waist 31 degrees and the chest 22 to one side does her gun then go straight down.
PersonPose _aimPistol(float kick, float breath) {
    PersonPose pose = _standWithPistol();
    pose.hips = {0, 46 + breath, -12 - kick * 8};
    pose.hipsTurn = {-2, 20, 0};
    pose.waist = {-4 + kick * 3, 11, 0};
    pose.chest = {-2 + kick * 3, -9, 0};
    pose.head = {4 - kick * 4, -22, 0};
    const float up = -1240 + breath * 2 - kick * 38, out = 300 - kick * 45;
    pose.right = {.out = 16, .reach = 1, .wrist = {26, up, out}, .barrel = {kick * 16, ASIDE, 0}};
    pose.left = {.out = 14, .reach = 1, .wrist = {-38, up + 22, out - 6}, .barrel = {8 + kick * 14, 24, -18}};
    pose.rightFoot = {{120, 0, -130}, 0, 26};
    pose.leftFoot = {{-105, 0, 130}, 0, 4};
    return pose;
}

/// In the right hand alone, as the soldier holds it: he raises and lowers his arm to follow a target. So the
/// elbow lies straight under it, and the gun before the shoulder.
PersonPose _aimOneHanded(float kick, float breath) {
    PersonPose pose = _standWithPistol();
    pose.hips = {0, 40 + breath, -kick * 8};
    pose.right = {.out = -18,
                  .reach = 1,
                  .wrist = {168, -1300 + breath * 2 - kick * 38, 440 - kick * 45},
                  .barrel = {kick * 16, 0, 0}};
    pose.left = {.forward = -6, .out = 16, .bend = 34};
    pose.rightFoot = {{110, 0, 110}, 0, 4};
    pose.leftFoot = {{-115, 0, -120}, 0, 24};
    return pose;
}

PersonPose _walkWithPistol() {
    return {.right = {.forward = 4, .out = 10, .bend = 26}, .left = {.forward = 0, .out = 8, .bend = 20}};
}
PersonPose _runWithPistol() {
    return {.right = {.forward = 2, .out = 14, .bend = 82}, .left = {.forward = 2, .out = 12, .bend = 86}};
}

// The magazine falls out, the left hand brings another one from her belt and pushes it in. That is done in
// frame 20, so that she can reload between two blows of whoever stands before her.
RecordArrays _reloadFrom(const PersonPose& aim) {
    PersonPose near = aim;
    near.right.wrist = {70, -1250, 300};
    near.right.barrel = {28, -18, 12};
    near.left = {.out = 20, .reach = 1, .wrist = {30, -1170, 320}, .barrel = {50, 40, 0}};
    near.head = {-14, 4, 0};
    PersonPose belt = near;
    belt.left.wrist = {-175, -930, 60};
    belt.left.barrel = {-50, 10, 0};
    belt.chest = {-4, -10, -3};
    PersonPose push = near;
    push.left.wrist = {52, -1150, 315};
    PersonPose in = push;
    in.left.wrist.y -= 40;
    in.right.wrist.y -= 14;
    PersonPose slide = in;
    slide.left.wrist = {18, -1285, 380};
    PersonPose pulled = slide;
    pulled.left.wrist.z -= 85;
    return personClip({{0, aim},
                       {5, near},
                       {6, belt},
                       {1, belt},
                       {6, push},
                       {2, in, CUE_ACTION},
                       {4, slide},
                       {3, pulled, CUE_ACTION},
                       {6, aim}},
                      CLIP_HOLDS);
}
RecordArrays _reloadPistol() {
    return _reloadFrom(_aimPistol(0, 0));
}
RecordArrays _reloadOneHanded() {
    return _reloadFrom(_aimOneHanded(0, 0));
}

// --- A long gun: across her body, or at her shoulder

/// The left hand lies so far ahead below the barrel. The gun's own frame: x right, y down, z along the
/// barrel.
void _support(PersonPose& pose, float ahead) {
    const Turn gun = turnOf(pose.right.barrel);
    pose.left = {.out = 24,
                 .reach = 1,
                 .wrist = pose.right.wrist + gun * Point{-40, 26, ahead},
                 .barrel = {pose.right.barrel.x + 14, pose.right.barrel.y + 26, pose.right.barrel.z - 70}};
}

PersonPose _standWithRifle() {
    PersonPose pose = _standWithPistol();
    pose.right = {.out = 26, .reach = 1, .wrist = {130, -1080, 130}, .barrel = {-25, -50, 0}};
    _support(pose, 200);
    return pose;
}

PersonPose _aimRifle(float kick, float breath) {
    PersonPose pose = _aimPistol(kick / 2, breath);
    pose.head = {-4, -22, 8};
    pose.right = {.out = 40,
                  .reach = 1,
                  .wrist = {70, -1240 + breath * 2 - kick * 12, 190 - kick * 34},
                  .barrel = {kick * 5, ASIDE, 0}};
    _support(pose, 230);
    return pose;
}

/// The heavy one, at her hip.
PersonPose _aimMachineGun(float kick, float breath) {
    PersonPose pose = _aimPistol(kick / 3, breath);
    pose.right = {.out = 34,
                  .reach = 1,
                  .wrist = {130, -1100 + breath * 2 - kick * 10, 150 - kick * 40},
                  .barrel = {kick * 4, ASIDE, 0}};
    _support(pose, 230);
    return pose;
}

PersonPose _goWithRifle() {
    const PersonPose standing = _standWithRifle();
    return {.right = standing.right, .left = standing.left};
}

/// The gun is tilted up, and the left hand free.
PersonPose _openRifle() {
    PersonPose pose = _aimRifle(0, 0);
    pose.right.wrist = {110, -1180, 210};
    pose.right.barrel = {24, -30, 14};
    pose.head = {-18, -10, 0};
    _support(pose, 130);
    return pose;
}
PersonPose _atBelt() {
    PersonPose pose = _openRifle();
    pose.left = {.out = 24, .reach = 1, .wrist = {-175, -930, 60}, .barrel = {-50, 10, 0}};
    pose.chest = {-4, -4, -3};
    return pose;
}

// A magazine from the belt goes in, is struck home in frame 25, and the bolt is pulled.
RecordArrays _reloadRifle() {
    const PersonPose open = _openRifle(), aim = _aimRifle(0, 0);
    PersonPose in = open, struck = open, bolt = open, pulled = open;
    in.left.wrist.y += 70;
    struck.left.wrist.y += 30;
    bolt.left.wrist = bolt.left.wrist + Point{0, -70, -60};
    pulled.left.wrist = bolt.left.wrist + Point{30, 30, -80};
    return personClip({{0, aim},
                       {6, open},
                       {6, _atBelt()},
                       {1, _atBelt()},
                       {6, in},
                       {2, struck, CUE_ACTION},
                       {2, in},
                       {2, struck, CUE_ACTION},
                       {4, bolt},
                       {3, pulled, CUE_ACTION},
                       {6, aim}},
                      CLIP_HOLDS);
}

// --- A shotgun that is pumped

PersonPose _pumped(float back) {
    PersonPose pose = _aimRifle(0, 0);
    pose.right.barrel.x += back * 5;
    _support(pose, 230 - 90 * back);
    return pose;
}

// Its sound comes 31 frames after the shot.
RecordArrays _firePumpGun() {
    const PersonPose aim = _pumped(0);
    return personClip(
        {{0, aim}, {1, _aimRifle(2, 0)}, {13, aim}, {12, aim}, {5, _pumped(1)}, {5, aim}, {8, aim}},
        CLIP_HOLDS);
}

RecordArrays _reloadPumpGun() {
    const PersonPose open = _openRifle();
    PersonPose shell = open, in = open;
    shell.left.wrist.y += 40;
    in.left.wrist.y += 12;
    return personClip({{0, _pumped(0)},
                       {8, open},
                       {7, _atBelt()},
                       {8, shell},
                       {3, in, CUE_ACTION},
                       {9, _pumped(0)},
                       {4, _pumped(1), CUE_ACTION},
                       {4, _pumped(0)},
                       {6, _pumped(0)}},
                      CLIP_HOLDS);
}

const ClipContent _gPumpGunClips[] = {
    {"_gPa3FireClip", _firePumpGun},
    {"_gPa3ReloadClip", _reloadPumpGun},
};

} // namespace

constinit const Hold HOLDS_PISTOL = {_standWithPistol, _aimPistol, _walkWithPistol, _runWithPistol,
                                     _reloadPistol};
constinit const Hold HOLDS_PISTOL_STRAIGHT = {_standWithPistol, _straight<_aimPistol>, _walkWithPistol,
                                              _runWithPistol, _reloadPistol};
constinit const Hold HOLDS_PISTOL_ONE_HANDED = {_standWithPistol, _aimOneHanded, _walkWithPistol,
                                                _runWithPistol, _reloadOneHanded};
constinit const Hold HOLDS_MACHINE_GUN = {_standWithRifle, _aimMachineGun, _goWithRifle, _goWithRifle,
                                          _reloadRifle};
constinit const Hold HOLDS_MACHINE_GUN_STRAIGHT = {_standWithRifle, _straight<_aimMachineGun>, _goWithRifle,
                                                   _goWithRifle, _reloadRifle};
constinit const Hold HOLDS_RIFLE = {_standWithRifle, _aimRifle, _goWithRifle, _goWithRifle, _reloadRifle};
constinit const Hold HOLDS_RIFLE_STRAIGHT = {_standWithRifle, _straight<_aimRifle>, _goWithRifle,
                                             _goWithRifle, _reloadRifle};
