// What Kesra does with the things below her rifle.
#include "discmake/content/figures/people/kesra_holds.h"

namespace {

PersonPose _aim(float kick = 0) {
    return HOLDS_RIFLE.aiming(kick, 0);
}

/// Both hands go with the rifle.
PersonPose _pushed(PersonPose pose, Point by) {
    pose.right.wrist = pose.right.wrist + by;
    pose.left.wrist = pose.left.wrist + by;
    return pose;
}

// The blade is out from frame 18 on, for 10 frames, and low enough for what runs on the floor.
RecordArrays _thrust() {
    PersonPose back = _pushed(_aim(), {20, 130, -130}), out = _pushed(_aim(), {-10, 230, 190});
    back.hips = {0, 70, -60};
    back.chest.y += 14;
    back.head.y -= 10;
    out.hips = {0, 170, 110};
    out.waist.x -= 8;
    out.chest.y -= 14;
    out.leftFoot.at.z += 120;
    return personClip({{0, _aim()}, {11, back}, {5, back}, {3, out}, {8, out}, {11, _aim()}}, CLIP_HOLDS);
}

// After the shot she opens the launcher, takes the empty case out, and closes it.
RecordArrays _launch() {
    const PersonPose aim = _aim();
    PersonPose open = aim, empty = aim;
    open.right.barrel.x += 8;
    open.left.wrist = open.left.wrist + Point{10, 50, -90};
    empty.right.barrel.x += 8;
    empty.left.wrist = empty.left.wrist + Point{-90, 150, -130};
    return personClip({{0, aim},
                       {2, _aim(2)},
                       {8, aim},
                       {6, open, CUE_ACTION},
                       {6, empty, CUE_ACTION},
                       {7, open},
                       {5, aim, CUE_ACTION},
                       {4, aim}},
                      CLIP_HOLDS);
}

// She leans against the flames.
RecordArrays _burn() {
    PersonPose braced = _aim(0.3f), shaken = _aim(0.6f);
    braced.hips.y += 20;
    shaken.hips.y += 24;
    return personClip({{0, _aim()}, {3, braced}, {4, shaken}, {4, braced}, {4, shaken}, {4, braced}},
                      CLIP_HOLDS);
}
RecordArrays _cease() {
    return personClip({{0, _aim(0.3f)}, {5, _aim(0.1f), CUE_ACTION}, {5, _aim(), CUE_ACTION}, {4, _aim()}},
                      CLIP_HOLDS);
}

RecordArrays _reload() {
    return HOLDS_RIFLE.reload();
}

const ClipContent _gClips[] = {
    {"_gM4a1BayonetSecondFireClip", _thrust},      {"_gM4a1BayonetSecondReloadClip", _reload},
    {"_gM4a1BayonetBattleEndReloadClip", _reload}, {"_gM4a1GrenadeSecondFireClip", _launch},
    {"_gM4a1GrenadeSecondReloadClip", _reload},    {"_gM4a1GrenadeBattleEndReloadClip", _reload},
    {"_gM4a1PykeSecondFireClip", _burn},           {"_gM4a1PykeSecondReloadClip", _cease},
    {"_gM4a1PykeBattleEndReloadClip", _reload},
};

} // namespace
