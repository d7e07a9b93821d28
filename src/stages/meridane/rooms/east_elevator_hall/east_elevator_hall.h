// What the tests of the east elevator hall start by themselves.
#pragma once

namespace east_elevator_hall {

/// A soldier takes aim at her, talks, and gives her the cafeteria's key.
void playOpening();

} // namespace east_elevator_hall
