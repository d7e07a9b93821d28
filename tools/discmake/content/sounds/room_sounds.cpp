// What is heard in the rooms of the first chapter and in the dumping hole, by the numbers that their modules
// use. The others' sounds stand in their plans.
#include "discmake/content/sounds/sound_banks.h"

#include <algorithm>
#include <iterator>

namespace {

using namespace sounds;

const struct {
    u8 stage, area;
    SoundRows sounds;
} _gRooms[] = {
    // The square: the telephone is taken up and laid down, and it rings.
    {1,
     1,
     {{1, click(1300) + later(120, clack(700))},
      {5, click(1500)},
      {6, at(60, beeps(440, 3, 420))},
      {7, clack(650)},
      {8, thud(110, 180)},
      {9, at(80, repeated(14, 55, clang(1750, 70)))},
      {11, whoosh(400, 900, 500)}}},
    // The patio: something moans far away, a key turns, and one breathes in its sleep.
    {1,
     3,
     {{3, at(52, growl(72, 800))},
      {4, clack(900) + later(140, clack(600))},
      {8, at(74, growl(64, 900) + later(950, breath(500, 700)))}}},
    // The cafeteria: small feet flee; the grill hisses, a door bursts open; a woman cries out; Orsk shoots,
    // and shoots on.
    {1,
     4,
     {{6, at(60, repeated(7, 45, click(1700)))},
      {10, at(60, whoosh(900, 1500, 900))},
      {11, thud(95, 260) + later(90, clang(420, 260))},
      {13, scream(700, 1150, 420)},
      {14, shot(0.8f)},
      {15, repeated(5, 708, shot(0.8f))}}},
    // The plaza: men talk, sirens, her steps as she enters, the crowd, the wind; the officers' steps.
    {1,
     5,
     {{1, at(60, roar(420, 1.2f))},
      {2, at(70, hum(330, 0.6f))},
      {3, clack(420) + later(260, whoosh(300, 700, 700))},
      {4, at(64, hum(520, 0.9f))},
      {5, at(56, roar(240, 2.2f))},
      {6, thud(140, 90)},
      {7, thud(120, 90)},
      {8, thud(165, 80)},
      {9, thud(150, 80)},
      {10, thud(175, 80)},
      {11, repeated(5, 330, thud(160, 80))}}},
    // The security room: a lock is released, and far away a shutter stirs; buttons; the shutter rolls up.
    {1,
     6,
     {{1, clack(620) + later(160, clang(300, 420))},
      {2, thud(60, 500) + later(180, growl(110, 700))},
      {3, click(1200) + later(50, beeps(900, 1, 60))},
      {6, click(1500)},
      {7, click(1000)},
      {8, at(70, hum(84, 7))},
      {9, growl(190, 260) + later(200, clack(420))}, // a box
      {10, thud(140, 200)}}},
    // The hallway: somebody rattles at the cafeteria's door; a lock opens.
    {1, 7, {{6, repeated(3, 130, clack(560))}, {7, clack(900) + later(140, clack(600))}}},
    // The fountain: the water runs, and she gets in and out of it.
    {1, 8, {{1, at(60, roar(1500, 2.5f))}, {3, splash(420)}, {4, splash(260)}, {9, clang(260, 700)}}},
    // The forked road: somebody moans, in two ways.
    {1, 9, {{8, growl(96, 900)}, {9, growl(118, 500) + later(560, growl(88, 700))}}},
    // The bridge: a key, the wrong code and the right one; the last door bursts.
    {1, 14, {{3, click(1700)}, {4, beeps(210, 2, 160)}, {9, beeps(880, 3, 110)}, {10, blast(1.4f)}}},
    // The fire escape: its telephone, the wind that is the city's, a lamp that buzzes.
    {1,
     15,
     {{1, click(1300) + later(120, clack(700))},
      {4, clack(650)},
      {5, at(70, roar(300, 2.2f))},
      {6, at(60, zap(1900, 1500, 160))},
      {7, at(80, repeated(14, 55, clang(1750, 70)))},
      {8, clack(650)}}},
    // The landing pad: a spark, a source bursts, the lift, a cable snaps, the wind, a blow that shakes the
    // tower, a grenade, and what it leaves in her ears; rotors.
    {1,
     16,
     {{1, at(76, zap(2600, 900, 110))},
      {2, blast(0.5f)},
      {3, clang(170, 400) + later(120, growl(84, 1700))},
      {4, zap(1900, 500, 260) + later(60, clang(420, 300))},
      {5, at(42, roar(260, 2.2f))},
      {6, like(2, -5)},
      {9, like(2, 2)},
      {10, at(60, chime(2300, 900))},
      {11, at(62, hum(74, 11))}}},
    // The promenade: something falls into the river; the bridge rattles.
    {1, 11, {{9, thud(70, 300) + later(60, splash(700))}, {10, repeated(3, 170, clang(210, 300))}}},
    // The sanctuary: a lid, and somebody on the radio; a wall of small stones bursts; a fist of steel hits a
    // man.
    {1,
     12,
     {{5, clack(420) + later(120, whoosh(300, 700, 300))},
      {6, thud(150, 160)},
      {7, at(70, roar(1900, 2.2f)) + at(60, beeps(900, 5, 210))},
      {8, click(1500)},
      {9, blast(0.9f) + later(90, repeated(14, 65, clack(1500))) + later(420, repeated(9, 110, click(1900)))},
      {10, clang(190, 200) + thud(95, 260) + later(230, growl(112, 520))}}},
    // The roof garden: the bomb hums; she climbs up; his steps and hers, his radio; something drops.
    {1,
     13,
     {{3, beeps(220, 2, 160)},
      {5, at(70, hum(96, 2))},
      {6, clack(380)},
      {7, clack(430)},
      {8, thud(130, 120)},
      {9, whoosh(300, 600, 350)},
      {10, thud(150, 120)},
      {13, thud(160, 90)},
      {14, thud(140, 90)},
      {15, thud(175, 80)},
      {16, thud(155, 80)},
      {17, click(1500) + at(50, roar(1900, 0.4f))},
      {18, splash(240)}}},
    // The car park: its telephone is taken up and laid down, rings and is answered; Tobrin's steps.
    {1,
     19,
     {{3, click(1300) + later(120, clack(700))},
      {4, clack(650)},
      {11, at(80, repeated(14, 55, clang(1750, 70)))},
      {15, thud(150, 90)},
      {16, thud(170, 80)},
      {18, click(1500)},
      {19, clang(420, 90)}}},
    // The shooting gallery: a door; boards rise, are hit and fold, strike her, and the bell before a round; a
    // woman, a beast and a disc fall; a board charges up.
    {1,
     20,
     {{5, clack(420) + later(160, thud(110, 220))},
      {7, whoosh(300, 900, 160) + later(120, clack(520))},
      {8, thud(320, 70) + click(1500)},
      {9, whoosh(900, 300, 220)},
      {14, zap(2600, 400, 260)},
      {15, at(80, repeated(3, 130, clang(880, 160)))},
      {16, scream(900, 520, 300)},
      {17, clack(300) + later(40, whoosh(700, 200, 260))},
      {18, clang(520, 300)},
      {19, at(70, zap(400, 1900, 1200))}}},
    // The dumping hole: she slides, and lands in garbage; its door; fire, what creeps along the walls' tops,
    // and what burns below.
    {4,
     39,
     {{1, whoosh(300, 900, 1900) + repeated(5, 330, clang(260, 260))},
      {2, thud(70, 420) + later(60, squelch(130, 500))},
      {3, steelDoorCloses()},
      {4, steelDoorOpens()},
      {5, at(110, flames(1400))},
      {6, at(70, repeated(3, 120, clack(420)))},
      {7, at(60, roar(240, 2))},
      {8, like(4, 5)}, // a box
      {9, like(3, 5)}}},
};

std::vector<SoundBankRow> _makeRoomBanks() {
    std::vector<SoundBankRow> banks;
    for (const auto& [stage, area, sounds] : _gRooms) {
        std::ranges::move(roomSounds(stage, area, sounds), std::back_inserter(banks));
    }
    return banks;
}
const SoundBankContent _gRoomBanks(_makeRoomBanks);

} // namespace
