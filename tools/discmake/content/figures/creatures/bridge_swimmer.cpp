// What swims beneath Meridane's bridge: a fish as long as a man, armoured like a beetle and blind.
#include "discmake/content/figures/kit/figure_kit.h"

namespace {

// Builds a fish from three pieces in a chain and bends that chain to make it swim, bob and die.
// The names are indices into the list in _swimmer and must keep its order. Each piece hangs on the
// one before it, so a turn of the head carries the whole body; _bent counts on that when it
// spreads one bend over all three. The clips are lists of such bends, which _clip bakes with the
// figure.
enum SwimmerPart : u32 { ROOT, HEAD, MIDDLE, TAIL };

constexpr u32 BACK = scales(40, 62, 70), BELLY = flesh(206, 190, 170), PLATE = chitin(70, 54, 50),
              FIN = flesh(170, 70, 66), MAW = color(84, 16, 22), TOOTH = color(236, 226, 200);

Solid _body(std::vector<Ring> rings) {
    return tube(rings, BACK, {.sides = 10, .front = BELLY, .back = BACK});
}

/// Its mouth never shuts.
Solid _head() {
    // The lower jaw is part of the head's own solid and has no joint, so no clip can move it.
    Solid head = joined({_body({{{0, 0, -60}, 150, 170},
                                {{0, -10, 120}, 160, 170},
                                {{0, -50, 300}, 120, 96},
                                {{0, -70, 400}, 60, 40},
                                {{0, -70, 416}, 0, 0}}),
                         limb({0, 60, 60}, {0, 130, 330}, 120, 54, PLATE, 8),
                         ball({0, 30, 250}, {84, 60, 120}, MAW, 8)});
    for (const float side : {-1.0f, 1.0f}) {
        for (s32 tooth = 0; tooth != 4; tooth++) {
            // Teeth stand at z 210, 258, 306 and 354 and draw in from x 96 to 54 as the snout
            // narrows. The upper ones reach down to 62 and the lower ones up to 40, so the rows
            // cross.
            const float z = 210 + 48 * static_cast<float>(tooth),
                        x = (96 - 14 * static_cast<float>(tooth)) * side;
            head = joined({limb({x, -10, z}, {x * 0.9f, 62, z + 8}, 12, 0, TOOTH, 4),
                           limb({x * 0.8f, 110, z}, {x * 0.75f, 40, z + 12}, 11, 0, TOOTH, 4), head});
        }
        head = joined({sheet({140 * side, 40, 40}, {360 * side, 120, -120}, {140 * side, 60, -50},
                             {330 * side, 150, -210}, FIN),
                       limb({120 * side, -90, 60}, {150 * side, -150, -120}, 34, 8, PLATE, 5), head});
    }
    return head;
}
Solid _middle() {
    return joined({sheet({0, -380, -260}, {0, -330, 20}, {0, -150, -270}, {0, -150, 60}, FIN),
                   limb({0, -150, 40}, {0, -150, -240}, 60, 40, PLATE, 6),
                   _body({{{0, 0, -330}, 104, 120}, {{0, 0, 60}, 152, 172}})});
}
Solid _tail() {
    return joined({sheet({0, -270, -420}, {0, -20, -120}, {0, 250, -380}, {0, 30, -120}, FIN),
                   _body({{{0, 0, -300}, 0, 0}, {{0, 0, -290}, 26, 40}, {{0, 0, 40}, 108, 124}})});
}

// The pieces overlap at their joints: the middle's front ring lies at -80 + 60 = -20 in the head,
// whose last ring is at -60. Moving a joint back by more than those 40 would open the body.
Figure _swimmer() {
    return {{ROOT, {}},
            {ROOT, {0, 0, 120}, _head()},
            {HEAD, {0, 0, -80}, _middle()},
            {MIDDLE, {0, 0, -300}, _tail()}};
}
const FigureContent _gSwimmer("_gBassBody", _swimmer);

/// Degrees: how it bends to one side, how its nose rises, how it rolls.
KeyPose _bent(float frames, float side, float up = 0, float roll = 0) {
    // Turns add up along the chain. A side of 16 turns the head -6.4, the middle 16 - 6.4 = 9.6
    // and the tail 33.6 degrees, so the nose swings against the tail. Only the head is given the
    // roll, since the rest follows it.
    return {
        frames,
        {{HEAD, {up, -side * 0.4f, roll}}, {MIDDLE, {-up * 0.8f, side, 0}}, {TAIL, {-up, side * 1.5f, 0}}}};
}
RecordArrays _clip(const std::vector<KeyPose>& keys, ClipEnd end) {
    return keyClip(_swimmer(), keys, end, false);
}

const ClipContent _gClips[] = {
    {"_gBassPatrolClip",
     [] {
         return _clip({_bent(22, 16), _bent(22, -16)}, CLIP_LOOPS);
     }},
    // Five times as fast
    {"_gBassChaseClip",
     [] {
         return _clip({_bent(26, 26, 8), _bent(26, -26, 8)}, CLIP_LOOPS);
     }},
    // On its back
    {"_gBassBobClip",
     [] {
         // The roll rocks 8 degrees to either side of 180.
         return _clip({_bent(40, 8, 0, 172), _bent(40, -4, 4, 188)}, CLIP_LOOPS);
     }},
    {"_gBassFallClip",
     [] {
         // It lies on its side at a roll of 80 and thrashes to and fro, less each time, until it
         // is back in the first pose after 27 frames.
         return _clip({_bent(0, 0, 0, 80), _bent(4, 34, 24, 60), _bent(5, -30, -16, 96), _bent(4, 26, 18, 70),
                       _bent(6, -8, 0, 86), _bent(8, 0, 0, 80)},
                      CLIP_HOLDS);
     }},
    {"_gBassCollapseClip",
     [] {
         // It starts in the pose in which the fall ends, so the two join without a jump.
         return _clip(
             {_bent(0, 0, 0, 80), _bent(6, 30, 30, 60), _bent(10, -12, -6, 100), _bent(14, 0, 0, 90)},
             CLIP_HOLDS);
     }},
};

} // namespace
