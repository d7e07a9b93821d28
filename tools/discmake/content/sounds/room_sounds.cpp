// What is heard in single rooms, by the numbers that their modules use.
#include "discmake/content/sounds/sound_banks.h"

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
    // The hallway: somebody rattles at the cafeteria's door; a lock opens.
    {1, 7, {{6, repeated(3, 130, clack(560))}, {7, clack(900) + later(140, clack(600))}}},
    // The fountain: the water runs, and she gets in and out of it.
    {1, 8, {{1, at(60, roar(1500, 2.5f))}, {3, splash(420)}, {4, splash(260)}, {9, clang(260, 700)}}},
};

std::vector<SoundBankRow> _makeRoomBanks() {
    std::vector<SoundBankRow> banks;
    for (const auto& [stage, area, sounds] : _gRooms) {
        banks.push_back({static_cast<u16>(0x5000 | stage << 8 | area),
                         {{.archive = stage, .folder = area * 100 + 1, .file = 0}},
                         sounds});
    }
    return banks;
}
const SoundBankContent _gRoomBanks(_makeRoomBanks);

} // namespace
