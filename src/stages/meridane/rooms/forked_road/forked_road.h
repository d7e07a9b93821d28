// What the forked road's files share.
#pragma once

namespace forked_road {

// --- forked_road_rides.cpp

/// She steps on the escalator to the observatory, and arrives there.
void rideToObservatory();
/// Shows the ride by which she has come in, each one once until the game begins anew.
void arriveByRide();
/// The next one is shown again.
void forgetRide();

// --- forked_road_scenes.cpp

/// Caterpillars leap out of what grows behind her.
void playAmbush();

} // namespace forked_road
