// The game as a film: with CY_FILM=FOLDER whoever plays a test leaves pictures there, many of a scene, few of
// what lies between. Each one's name tells the frame, stage, area and view. As pages, with ImageMagick:
//
//     montage -label '%t' film/*-4.23.* -tile 5 -geometry +3+3 gantry.png
#pragma once

/// Whether CY_FILM asks for one.
bool filmIsMade();
/// To be called after each frame of the game.
void filmFrame();
