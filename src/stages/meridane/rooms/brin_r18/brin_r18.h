// What the office's files share: the scenes of the briefing, in their order. brin_r18_scenes.cpp plays them.
#pragma once

namespace office {

void playIntro();
/// A laptop is put on the desk.
void playLaptop();
void playFile();
/// She may read what she was given. The desert's map has to be among it: else she is reminded, and the menu
/// comes again.
void playReading();
void playReminder();
/// Ends in the car park.
void playDeparture();

} // namespace office
