// The weapons' sounds: 1 is the click of an empty one, 2 and 3 are its reload, from 4 on it strikes.
#include "discmake/content/sounds/sound_banks.h"

namespace {

using namespace sounds;

/// `weight` makes its parts sound heavier; `shots` are its sounds from 4 on.
SoundRows _firearm(float weight, std::initializer_list<Sound> shots) {
    SoundRows rows = {
        {1, click(2600 - 900 * weight)},
        {2, clack(1500 - 700 * weight) + later(70, whoosh(900, 500, 120))},
        {3, clack(1100 - 500 * weight) + later(170, clack(1700 - 700 * weight))},
    };
    u8 number = 4;
    for (const Sound& sound : shots) {
        rows.push_back({number++, sound});
    }
    return rows;
}

/// Its shot is 5; 2 works the pump and 4 is a burning round that strikes.
SoundRows _shotgun(float weight) {
    SoundRows rows = _firearm(weight, {flames(450) + blast(0.2f), shot(0.8f + weight / 2)});
    rows[1].sound = clack(620) + later(150, clack(820));
    return rows;
}

/// 4 fires a grenade, 5 is where it bursts.
SoundRows _launcher(float weight) {
    return _firearm(weight, {thud(190 - 60 * weight, 200) + whoosh(700, 300, 260), blast(0.6f)});
}

const Sound BATTERY_SHOT = zap(1500, 250, 260);
const Sound RIFLE = shot(0.55f);

const struct {
    u8 weapon;
    SoundRows sounds;
} _gWeapons[] = {
    {0, {{1, whoosh(500, 300, 60)}}},                // her bare hands
    {1, _firearm(0.2f, {shot(0.25f)})},              // P08 with its snail magazine
    {2, _firearm(0.3f, {shot(0.35f)})},              // M93R
    {3, _firearm(0.2f, {shot(0.2f)})},               // M950
    {4, _firearm(0.2f, {shot(0.25f)})},              // P08
    {5, _firearm(0.3f, {shot(0.3f), BATTERY_SHOT})}, // P229
    {9, _firearm(0.5f, {shot(0.95f)})},              // Mongoose
    {11, _launcher(0.4f)},                           // grenade pistol
    {12, _launcher(0.9f)},                           // MM1
    {13, _shotgun(0.3f)},                            // PA3
    {14, _shotgun(0.6f)},                            // SP12
    {15, _shotgun(0.8f)},                            // AS12
    {16, _firearm(0.6f, {RIFLE})},                   // M4A1
    {17, _firearm(0.9f, {shot(0.7f)})},              // M249
    {19, {{1, slash()}, {2, faster(1.2f, slash())}, {3, thud(160, 120)}, {4, thud(120, 170)}}}, // tonfa
    {20, _firearm(0.6f, {RIFLE})},                                                              // M4A1
    {21, _firearm(0.6f, {RIFLE})},                                                              // M4A1
    {22, // hypervelocity cannon
     {{1, click(1500)},
      {2, clang(330, 500) + zap(200, 700, 300)},
      {3, hum(110, 4)},
      {4, whoosh(1600, 200, 700)},
      {5, hum(165, 7)},
      {6, zap(900, 2400, 350)},
      {7, blast(0.7f) + zap(2600, 120, 600)}}},
    {23, // gunblade
     {{1, click(1900)},
      {2, clack(700)},
      {3, clack(900)},
      {4, flames(450) + blast(0.2f)},
      {5, shot(0.9f)},
      {6, slash()},
      {7, squelch(700, 160) + clang(1900, 140)},
      {8, slash() + zap(500, 1800, 260)}}},
    {25, _firearm(0.7f, {RIFLE, zap(2200, 90, 500) + blast(0.2f)})},              // M4A1 with the hammer
    {26, _firearm(0.6f, {RIFLE, squelch(800, 150) + clang(2100, 110), slash()})}, // with its bayonet
    {27,                                                                          // with the grenade launcher
     _firearm(0.7f, {RIFLE, clack(800), thud(150, 200) + whoosh(700, 300, 260), blast(0.6f), clack(620),
                     clack(760), clack(940)})},
    {28, _firearm(0.7f, {RIFLE, roar(520, 3)})},        // with the pyke
    {29, _firearm(0.7f, {RIFLE, zap(700, 2600, 700)})}, // with the javelin
    {30, _firearm(0.4f, {shot(0.3f), BATTERY_SHOT})},   // MP5A5
    {31, _firearm(0.4f, {shot(0.3f), BATTERY_SHOT})},   // MP5A5
    {32, _firearm(0.4f, {shot(0.3f), BATTERY_SHOT})},   // MP5A5
};

std::vector<SoundBankRow> _makeWeaponBanks() {
    constexpr s32 WEAPON_FILES = 10200;
    std::vector<SoundBankRow> banks;
    for (const auto& [weapon, sounds] : _gWeapons) {
        banks.push_back({static_cast<u16>(0x2000 + weapon), {{.file = WEAPON_FILES + weapon}}, sounds});
    }
    return banks;
}
const SoundBankContent _gWeaponBanks(_makeWeaponBanks);

} // namespace
