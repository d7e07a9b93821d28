// The creatures' sounds, and those of her companion's weapons. A module's number is its bank's, and its files
// are those of its builds: module 7 has the bank 0x4007, and its build 3 comes with file 300700.
#include "discmake/content/sounds/sound_banks.h"

namespace {

using namespace sounds;

const struct {
    u8 module;
    std::vector<s32> builds;
    SoundRows sounds;
} _gCreatures[] = {
    // The desert chaser: its steps, how it lands, falls, lunges, is hurt, meets a wall and throws her; then
    // it leaps, and cries from afar.
    {1,
     {1},
     {{1, thud(120, 90)},
      {2, like(1, -2)},
      {3, thud(85, 200) + growl(130, 260)},
      {4, thud(70, 260)},
      {5, thud(55, 380) + whoosh(900, 300, 300)},
      {6, growl(95, 500) + later(120, scream(420, 760, 420))},
      {7, scream(620, 380, 300)},
      {8, scream(760, 240, 700)},
      {9, thud(62, 420) + clang(210, 140)},
      {10, growl(120, 350) + later(160, whoosh(300, 900, 350))},
      {15, thud(60, 340) + later(60, growl(90, 400))},
      {16, scream(340, 680, 600) + whoosh(250, 1100, 700)},
      {17, thud(95, 160)},
      {18, at(70, scream(380, 820, 500) + later(620, scream(820, 300, 1100)))}}},
    // The stinger: its steps, how it flinches, falls, throws fire, charges it, is hurt, dies, glows, drains
    // her and has healed itself.
    {3,
     {1},
     {{1, thud(95, 150) + squelch(320, 120)},
      {2, like(1, -2)},
      {3, squelch(420, 260)},
      {4, thud(60, 380) + squelch(260, 400)},
      {5, whoosh(500, 1700, 380) + flames(500)},
      {6, growl(140, 700)},
      {7, scream(900, 430, 420)},
      {8, scream(820, 160, 1100) + later(500, squelch(200, 700))},
      {9, at(60, whoosh(200, 1500, 1600))},
      {10, whoosh(700, 1900, 260) + later(180, squelch(500, 450))},
      {11, chime(620, 700)}}},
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
    // The black beetle: its steps, how it lands, is hurt and dies.
    {38,
     {1, 2},
     {{1, clang(900, 30) + thud(160, 60)},
      {2, thud(80, 260) + clang(420, 90)},
      {3, growl(210, 220) + scream(700, 520, 200)},
      {4, scream(640, 180, 700) + later(300, squelch(320, 350))}}},
};

/// The soldier's weapons, and how he groans when he is struck: a bank and a file a weapon.
std::vector<SoundBankRow> _makeCompanionBanks() {
    const SoundRow groan = {10, thud(150, 140) + later(20, growl(125, 330))};
    const Sound launch = thud(130, 200) + whoosh(700, 300, 260);
    return {{0x4065, {{.file = 800101}}, {{1, shot(0.45f)}, groan}},
            {0x4066, {{.file = 800102}}, {{1, launch}, {2, blast(0.6f)}, groan}},
            {0x4067, {{.file = 800103}}, {{1, shot(0.3f)}, groan}},
            {0x4068, {{.file = 800104}}, {{1, shot(0.6f)}, {2, roar(460, 3)}, groan}}};
}
const SoundBankContent _gCompanionBanks(_makeCompanionBanks);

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

/// All strangers have one: their steps, at a walk and at a run, how they land, notice her, are hurt and die,
/// strike, seize, leap and come down.
std::vector<SoundBankRow> _makeStrangerBank() {
    return {{0x400A,
             {{.file = 101900}, {.file = 301900}, {.file = 401800}},
             {{1, thud(105, 130)},
              {2, like(1, -2)},
              {3, thud(125, 110) + squelch(420, 60)},
              {4, like(3, -2)},
              {5, thud(62, 340) + squelch(300, 260)},
              {6, growl(120, 300) + later(140, scream(420, 980, 620))},
              {7, scream(700, 420, 300)},
              {8, scream(820, 170, 900) + later(420, squelch(240, 500))},
              {12, whoosh(500, 1500, 260) + growl(150, 240)},
              {13, growl(110, 380) + squelch(260, 200)},
              {16, thud(90, 120) + whoosh(400, 900, 220)},
              {17, thud(72, 240)}}}};
}
const SoundBankContent _gStrangerBank(_makeStrangerBank);

} // namespace
