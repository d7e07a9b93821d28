// What the patio's files share.
#pragma once

namespace patio {

/// The numbers of their placements.
enum Figure : int { SOLDIER = 0, STRANGER = 1, FIRST_HIDDEN_STRANGER = 2, LAST_HIDDEN_STRANGER = 3 };

// --- Its scenes: patio_scenes.cpp

/// When she comes in, everybody is where the story has left him.
void placeFigures();
void playOpening();
void playFollowUp();
void playAmbush();
/// Nobody goes in there twice.
void playCafeteriaDoor();

} // namespace patio
