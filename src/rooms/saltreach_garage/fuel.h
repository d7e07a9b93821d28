// Dunmo's errand in the garage by night: he wants fuel for his car, and sells what he has once it is there.
#pragma once

namespace garage {

/// GAME_FLAG_NIGHT_GARAGE_FUEL_PROGRESS, on each later visit.
constexpr int FUEL_BROUGHT_BEFORE = 2;

/// Whatever he has to say now.
void talkToDunmo();
/// Where she talks to him: under the car, or beside the can.
void moveDunmosPlace(bool isFuelThere);

} // namespace garage
