// What the roof garden's files share.
#pragma once

namespace roof_garden {

// --- Its scenes: roof_garden_scenes.cpp

/// She meets a soldier with a radio.
void playArrival();
/// Caterpillars hang over her, and come down.
void playAmbush();

} // namespace roof_garden
