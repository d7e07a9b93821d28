// The diagram of the refuge's circuit panel: four sockets, the wires that lead from them, and where their
// current goes. Two currents that meet on the same point stop there; one that gets to the end of its wire
// feeds what stands there.
#pragma once

#include "vantic/types.h"

#include <span>

namespace circuit {

/// Pixels from the screen's centre.
struct Point {
    s16 x, y;

    bool operator==(const Point&) const = default;
};
/// Its corners: the lines between them are level or upright.
using Wire = std::span<const Point>;

constexpr s32 SOCKETS = 4;

enum Output : u8 { OUTPUT_NONE, OUTPUT_DOOR, OUTPUT_PASSAGE, OUTPUTS };

struct SocketWire {
    Wire wire;
    Output output = OUTPUT_NONE; // at its end
};
struct Wiring {
    SocketWire sockets[SOCKETS];
    SocketWire feed = {}; // has current without a battery
};
/// The story's first and its second one; one of them is in use.
extern const Wiring gWirings[2];

struct Leg {
    Wire wire;
    s32 length; // in pixels, as far as the current gets
};
struct Circuit {
    Leg sockets[2];
    Leg feed;
    bool isFed[OUTPUTS];

    /// The longer one of those from the sockets.
    s32 length() const;
};
/// Bit n stands for a battery in socket n. With more than two of them there is no current at all.
Circuit circuitOf(const Wiring& wiring, u32 batteries);

s32 lengthOf(Wire wire);
/// The first point of the wire that the other one has, too, or null.
const Point* meetingOf(Wire wire, Wire other);

} // namespace circuit
