/*
 * Builds a car and a telephone from plain blocks and globes, and changes the telephone's picture
 * for views in which a call is heard. Both builders place their parts through Turned, which turns
 * distances to the right and ahead into places in the room. putUpTelephone marks the receiver's
 * props as it adds them. liftReceiver finds them by that mark, takes them out and draws a cord in
 * their stead, so it does nothing in a room without a marked prop.
 */
#include "discmake/content/rooms/kit/looks/street_things.h"

#include "discmake/content/rooms/kit/telephone_calls.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "main/models/angles.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr Finish RUBBER = {.color = color(26, 26, 28)},
                 STEEL = {.color = color(108, 112, 116), .gloss = 0.35f},
                 WINDOW = {.color = color(44, 58, 66), .gloss = 0.5f},
                 HEADLIGHT = {.color = color(214, 208, 184), .gloss = 0.4f},
                 TAILLIGHT = {.color = color(130, 24, 20), .gloss = 0.3f},
                 IVORY = {.color = color(206, 192, 160), .gloss = 0.2f},
                 BLACK = {.color = color(30, 28, 30), .gloss = 0.2f},
                 BOX = {.color = color(66, 80, 88), .gloss = 0.25f},
                 LIGHT = {.pattern = Pattern::GLOW, .color = color(80, 170, 170)};

/// Adds parts by their places in something that is turned.
struct Turned {
    RoomPlan& room;
    PlanPoint at;
    s32 yaw;
    PlanStates states;

    // A yaw of 0 looks along +z and a quarter turn, 1024, along +x. At 1024 the sine is 1 and the
    // cosine 0, so a part 500 ahead lands at at.x + 500, and one 500 to the right at at.z - 500.
    PlanPoint place(float right, float ahead) const {
        const float turn = yawRadians(yaw), sine = std::sin(turn), cosine = std::cos(turn);
        return {at.x + right * cosine + ahead * sine, at.z - right * sine + ahead * cosine};
    }
    // The middle is turned by place() and the block itself by the same yaw. Both are needed for
    // the parts to stay joined at any turn.
    void add(float right, float ahead, float width, float length, float above, float height,
             const Finish& finish, bool blocks = false) const {
        const PlanPoint middle = place(right, ahead);
        room.props.push_back(block(middle.x, middle.z, width, length, height, finish,
                                   {.above = above, .yaw = yaw, .blocks = blocks, .states = states}));
    }
    void addGlobe(float right, float ahead, float above, float radius, const Finish& finish) const {
        const PlanPoint middle = place(right, ahead);
        room.props.push_back(
            globe(middle.x, middle.z, radius, finish, {.above = above, .blocks = false, .states = states}));
    }
};

// Counts back from the end of the props, so it must run right after the receiver's parts are
// added. The room must hold at least `parts` props, or the index wraps.
void _markReceiver(RoomPlan& room, size_t parts) {
    for (size_t part = 1; part <= parts; part++) {
        room.props[room.props.size() - part].isReceiver = true;
    }
}

/// Its foot, the dial, the fork and the receiver.
void _addDeskTelephone(const Turned& telephone, float above) {
    telephone.add(0, 0, 190, 190, above, 50, IVORY);
    telephone.addGlobe(0, 45, above + 45, 50, BLACK);
    telephone.add(0, -50, 110, 70, above + 40, 90, IVORY);
    telephone.add(0, -50, 260, 45, above + 130, 35, IVORY);
    for (const float side : {-110.0f, 110.0f}) {
        telephone.add(side, -50, 55, 60, above + 95, 60, IVORY);
    }
    _markReceiver(telephone.room, 3);
}

/// A box with the receiver on its left, keys and a slot.
void _addBox(const Turned& telephone, float back) {
    telephone.add(0, back + 70, 420, 140, 780, 620, BOX);
    telephone.add(-120, back + 165, 90, 60, 930, 330, BLACK);
    // Comes before the keys and the slot, which stay when the receiver is lifted.
    _markReceiver(telephone.room, 1);
    // The box's front is at back + 140. Keys 20 thick around back + 150 therefore stand on it
    // instead of sinking in.
    telephone.add(80, back + 150, 170, 20, 1010, 190, IVORY);
    telephone.add(80, back + 150, 120, 20, 1270, 30, STEEL);
}

} // namespace

void putUpCar(RoomPlan& room, const PlanCar& what) {
    constexpr float WIDE = 1650, LONG = 3700;
    const Finish paint = {.color = what.paint, .gloss = 0.3f};
    const Turned car = {room, what.at, what.yaw, what.states};
    // The only part that blocks the way. The heights stack without gaps: the body ends at 320 +
    // 580 = 900, the windows at 1420 and the roof at 1490.
    car.add(0, 0, WIDE, LONG, 320, 580, paint, true);
    car.add(0, -250, WIDE - 160, LONG * 0.5f, 900, 520, WINDOW);
    car.add(0, -250, WIDE - 130, LONG * 0.46f, 1420, 70, paint);
    for (const float ahead : {-1000.0f, -250.0f, 480.0f}) { // posts between the windows
        // One slab right across the car. It is 1510 wide and the glass 1490, so it shows 10 on
        // either side.
        car.add(0, ahead, WIDE - 140, 80, 900, 520, paint);
    }
    for (const float ahead : {-1150.0f, 1150.0f}) {
        for (const float side : {-WIDE / 2 + 200, WIDE / 2 - 200}) {
            car.addGlobe(side, ahead, 330, 340, RUBBER);
        }
    }
    for (const float end : {-1.0f, 1.0f}) {
        car.add(0, end * LONG / 2, WIDE - 60, 90, 380, 130, STEEL);
        for (const float side : {-580.0f, 580.0f}) {
            car.add(side, end * LONG / 2, 300, 40, 620, 140, end > 0 ? HEADLIGHT : TAILLIGHT);
        }
    }
}

void putUpTelephone(RoomPlan& room, const PlanTelephone& what, u8 command) {
    constexpr float REACH = 900, POST = 2050;
    const Turned telephone = {room, what.at, what.yaw, what.states};
    switch (what.on) {
    case TelephoneOn::DESK:
        _addDeskTelephone(telephone, what.above);
        break;
    case TelephoneOn::POST:
        telephone.add(0, 0, 260, 260, 0, POST, STEEL, true);
        telephone.add(0, 120, 700, 620, POST, 60, BOX);
        telephone.addGlobe(0, 120, POST + 100, 55, LIGHT);
        // The post is 260 thick, so its front is 130 ahead of its middle.
        _addBox(telephone, 130);
        break;
    default:
        _addBox(telephone, 0);
        break;
    }
    // The square reaches from 100 to 1000 ahead, with its middle at 550. She faces against the
    // telephone's yaw: for 3072 that is 5120 % 4096 = 1024.
    addLook(room, telephone.place(0, REACH / 2 + 100), REACH, REACH, command,
            (what.yaw + HALF_TURN) % FULL_TURN, TO_ROOM)
        .states = what.states;
}

bool isCallView(const RoomPlan& room, u8 view) {
    for (const PlanCaptionFile& file : room.captionFiles) {
        for (const CaptionCommand& command : file.captions) {
            if (std::ranges::any_of(command.texts, [view](const CaptionText& text) {
                    return text.key == CALL_IS_RINGING && text.view == view;
                })) {
                return true;
            }
        }
    }
    return false;
}

void liftReceiver(RoomPlan& shown, const PlanView& view) {
    constexpr float NEAR = 420, THICK = 5, WIDE = 11, TURNS = 45;
    constexpr s32 BEADS = 700;
    const auto receiver = std::ranges::find(shown.props, true, &PlanProp::isReceiver);
    if (receiver == shown.props.end()) {
        return;
    }
    // Copied before the props are erased, as `receiver` no longer points at it afterwards.
    // Positive y is down, so this is the receiver's lower end.
    const Point half = receiver->solid.half, from = receiver->solid.middle + Point{0, half.y, 0};
    // A receiver on a box is 330 high and 90 wide, so it stands; the bar on a desk is 35 high and
    // 260 wide, so it lies.
    const bool isOnDesk = half.y < std::max(half.x, half.z); // where the fork is seen without it
    PlanProp hook = *receiver;
    hook.isReceiver = false;
    hook.solid.middle.y -= half.y / 2;
    hook.solid.half = {half.x * 0.7f, half.y * 0.13f, half.z};
    hook.solid.finish = STEEL;
    std::erase_if(shown.props, &PlanProp::isReceiver);
    if (!isOnDesk) {
        shown.props.push_back(hook);
    }
    // It hangs through, or lies in a bow on the desk, and leaves the picture at its lower edge.
    const Point ahead = unit(view.at - view.from), right = unit({ahead.z, 0, -ahead.x}),
                down = cross(ahead, right);
    // Dividing by the zoom keeps this end 150 below the picture's centre at any zoom: at 300 it is
    // 210 down, and 210 * 300 / 420 = 150. The view must not look straight up or down, where
    // `right` has no length.
    const Point hand = view.from + ahead * NEAR + down * (NEAR * 150 / static_cast<float>(view.zoom));
    const Point lowest = isOnDesk ? from + right * 330 + Point{-ahead.x * 130, 90, -ahead.z * 130}
                                  : (from + hand) * 0.5f + Point{0, 260, 0};
    for (s32 i = 0; i != BEADS; i++) {
        const float share = static_cast<float>(i) / BEADS,
                    turn = share * TURNS * 2 * std::numbers::pi_v<float>;
        PlanProp bead = globe(0, 0, THICK, BLACK, {.blocks = false});
        // `lowest` only pulls the curve and isn't reached. Halfway, a hanging cord is 130 below
        // the straight line, half of the 260. The second term winds the beads round the curve,
        // about 15 to a turn.
        bead.solid.middle = between(between(from, lowest, share), between(lowest, hand, share), share) +
                            (right * std::cos(turn) + down * std::sin(turn)) * WIDE;
        shown.props.push_back(bead);
    }
}
