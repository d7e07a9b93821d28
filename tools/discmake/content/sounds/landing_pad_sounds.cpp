// What is heard of Ostrane on the landing pad. The room's own file brings it.
#include "discmake/content/sounds/sound_banks.h"

namespace {

using namespace sounds;

/// His steps, how he raises his guard, cries and is thrown back, winds up, lands heavily, leaps back; sparks
/// on him; slashes and strikes, his sword's flame and shots, how he sets out, and what he throws.
std::vector<SoundBankRow> _makeBanks() {
    return {{0x4078,
             {{.archive = 1, .folder = 1601, .file = 0}},
             {{1, clang(210, 80) + thud(90, 160)},
              {2, like(1, -2)},
              {3, clang(1250, 200)},
              {4, growl(92, 300)},
              {5, like(4, -3)},
              {6, whoosh(200, 800, 420)},
              {7, thud(52, 340) + clang(180, 160)},
              {8, like(7, 5)},
              {9, hum(118, 14)},
              {10, like(4, -5)},
              {11, whoosh(420, 1900, 240)},
              {12, like(11, -4)},
              {13, at(60, roar(460, 3))},
              {14, blast(0.5f)},
              {15, like(6, 3)},
              {16, like(11, -7)},
              {17, like(13, 2)},
              {18, like(6, 7)}}}};
}
const SoundBankContent _gBanks(_makeBanks);

} // namespace
