/*
 * Works out which outputs of a diagram get current and how far it runs along each wire. The two
 * diagrams are tables of corner points, and a point that stands in two tables is a junction.
 * circuitOf picks the wires of the filled sockets, lets meetingOf look for a junction between two
 * of them, and measures each wire with lengthOf, either to that junction or to its end. Nothing is
 * kept between calls.
 */
#include "actors/actor_548100/wiring.h"

#include <algorithm>
#include <cstdlib>

namespace circuit {

namespace {

// From the sockets to the right. Wires that cross without a common point don't touch.

constexpr Point _gFirst1[] = {{-70, -84}, {78, -84}, {78, -72}, {78, -60}, {78, -48}, {78, 10}, {-66, 10}};
constexpr Point _gFirst2[] = {{-57, -72}, {78, -72}, {120, -72}, {120, 51}, {104, 51}};
constexpr Point _gFirst3[] = {{-70, -60}, {78, -60}, {92, -60}, {92, -48}, {92, 22}, {-44, 22}};
constexpr Point _gFirst4[] = {{-57, -48}, {78, -48}, {92, -48}, {106, -48}, {106, 34}, {-22, 34}};
constexpr Point _gFirstFeed[] = {{-91, 50}, {-50, 50}, {-50, 71}, {64, 71}};

constexpr Point _gSecond1[] = {{-70, -78}, {85, -78}, {85, -66}, {85, -54}, {85, 46}};
constexpr Point _gSecond2[] = {{-57, -66}, {85, -66}, {99, -66}, {99, -54}, {99, -42}, {99, 4}};
constexpr Point _gSecond3[] = {{-70, -54}, {85, -54}, {99, -54}, {113, -54}, {113, -42}, {113, 18}};
// It crosses the first socket's wire at (85, -42), but neither table has that point, so batteries
// 1 and 4 feed both outputs.
constexpr Point _gSecond4[] = {{-57, -42}, {99, -42}, {113, -42}, {127, -42}, {127, 71}, {104, 71}};

// Exact for level and upright lines, where one of the two terms is 0.
s32 _distance(const Point& from, const Point& to) {
    return std::abs(to.x - from.x) + std::abs(to.y - from.y);
}

} // namespace

const Wiring gWirings[2] = {
    {.sockets = {{_gFirst1}, {_gFirst2, OUTPUT_DOOR}, {_gFirst3}, {_gFirst4}},
     .feed = {_gFirstFeed, OUTPUT_PASSAGE}},
    {.sockets = {{_gSecond1, OUTPUT_DOOR}, {_gSecond2}, {_gSecond3}, {_gSecond4, OUTPUT_PASSAGE}}},
};

// The passage's feed in the first wiring gives 41 + 21 + 114 = 176. An empty wire gives 0.
s32 lengthOf(Wire wire) {
    s32 length = 0;
    for (size_t i = 1; i < wire.size(); i++) {
        length += _distance(wire[i - 1], wire[i]);
    }
    return length;
}

// The result points into the first wire's own table, so that circuitOf can turn it into an index.
const Point* meetingOf(Wire wire, Wire other) {
    const auto found = std::ranges::find_first_of(wire, other);
    return found == wire.end() ? nullptr : &*found;
}

s32 Circuit::length() const {
    return std::max(sockets[0].length, sockets[1].length);
}

Circuit circuitOf(const Wiring& wiring, u32 batteries) {
    const SocketWire* filled[2] = {};
    s32 count = 0;
    for (s32 socket = 0; socket != SOCKETS; socket++) {
        if (batteries >> socket & 1) {
            if (count == 2) {
                // Leaves the feed without current as well.
                return {};
            }
            filled[count++] = &wiring.sockets[socket];
        }
    }
    Circuit circuit = {.feed = {wiring.feed.wire, lengthOf(wiring.feed.wire)}};
    // OUTPUT_NONE has a place in isFed too, so wires that feed nothing need no check. The second
    // wiring's empty feed sets just that one.
    circuit.isFed[wiring.feed.output] = true;
    for (s32 i = 0; i != count; i++) {
        const SocketWire& own = *filled[i];
        const Point* const meeting = count == 2 ? meetingOf(own.wire, filled[1 - i]->wire) : nullptr;
        if (meeting) {
            // Counts the junction itself. For batteries 1 and 2 in the first wiring, socket 1
            // keeps 3 points, 148 + 12 = 160 pixels, and socket 2 keeps 2 points, 135 pixels.
            const size_t points = static_cast<size_t>(meeting - own.wire.data()) + 1;
            circuit.sockets[i] = {own.wire, lengthOf(own.wire.first(points))};
        } else {
            circuit.sockets[i] = {own.wire, lengthOf(own.wire)};
            circuit.isFed[own.output] = true;
        }
    }
    return circuit;
}

} // namespace circuit
