// What the tests of the west elevator hall start by themselves.
#pragma once

namespace west_elevator_hall {

/// The lift opens, and she steps out.
void playArrival();

} // namespace west_elevator_hall
