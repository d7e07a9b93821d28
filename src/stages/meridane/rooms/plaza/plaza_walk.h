// Her way over the plaza: as she walks, the film goes on or back with her.
#pragma once

namespace plaza {

void walkFromBeginning();
/// A scene begins: the film rests where it is.
void walkRests();
/// The film goes on from there. The last picture stays until she moves.
void walkGoesOn();

} // namespace plaza
