// The creatures' sounds. A module's number is its bank's, and its files are those of its builds: module 7 has
// the bank 0x4007, and its build 3 comes with file 300700.
#include "discmake/content/sounds/sound_banks.h"

namespace {

using namespace sounds;

const struct {
    u8 module;
    std::vector<s32> builds;
    SoundRows sounds;
} _gCreatures[] = {
    // The rat: it rests, is hurt, notices her, backs off, dies. The moth: it bursts, it flutters.
    {7,
     {1, 2, 3},
     {{1, at(55, repeated(3, 90, scream(1500, 1750, 60)))},
      {2, scream(1900, 1200, 170)},
      {3, scream(1100, 2000, 260)},
      {4, bite(1300) + later(90, growl(480, 200))},
      {5, scream(1900, 620, 520) + later(380, squelch(500, 200))},
      {6, squelch(900, 260) + whoosh(2600, 700, 200)},
      {8, flutter(850, 4, 55)}}},
};

std::vector<SoundBankRow> _makeCreatureBanks() {
    std::vector<SoundBankRow> banks;
    for (const auto& [module, builds, sounds] : _gCreatures) {
        SoundBankRow& bank = banks.emplace_back(SoundBankRow{.id = static_cast<u16>(0x4000 + module)});
        for (const s32 build : builds) {
            bank.places.push_back({.file = build * 100000 + module * 100});
        }
        bank.sounds = sounds;
    }
    return banks;
}
const SoundBankContent _gCreatureBanks(_makeCreatureBanks);

} // namespace
