// The firearms by themselves, muzzles down, each from two sides.
#include "contact_sheet/room_shot.h"

namespace {

// Builds one picture of two weapon models, each placed twice with a different yaw, which makes
// four figures in a row from left to right. The page below is a list of such pairs, given by a
// caption and the names of the two models. No creature or player takes part, so two frames are
// enough.
ContactShot _pair(const char* name, const char* first, const char* second) {
    return roomShot(name, 2, [=](ContactRoom& room) {
        room.lookAt({ROOM_MIDDLE_X, -800, ROOM_MIDDLE_Z, 0}, 1500);
        // The four places are 330 apart: -500, -170, 160 and 490 from the middle, which keeps the
        // row nearly centred.
        s16 x = ROOM_MIDDLE_X - 500;
        for (const char* const figure : {first, second}) {
            // The yaws differ by 2000, close to the half turn of 2048, so the second figure shows
            // the other side.
            for (const s32 yaw : {1300, 3300}) {
                room.placeFigure(figure, {x, -1080, ROOM_MIDDLE_Z, 0}, yaw);
                x = static_cast<s16>(x + 330);
            }
        }
    });
}

const ContactPage _gFirearms("firearms",
                             {
                                 _pair("P08, snail drum", "gP08WeaponModel", "gP08SnailWeaponModel"),
                                 _pair("M93R, M950", "gM93rWeaponModel", "gM950WeaponModel"),
                                 _pair("P229, Mongoose", "gP229WeaponModel", "gMongooseWeaponModel"),
                                 _pair("grenade pistol, MM1", "gGrenadePistolWeaponModel", "gMm1WeaponModel"),
                                 _pair("PA3, SP12", "gPa3WeaponModel", "gSp12WeaponModel"),
                                 _pair("AS12, M249", "gAs12WeaponModel", "gM249WeaponModel"),
                                 _pair("M4A1, +1", "gM4a1WeaponModel", "gM4a1P1WeaponModel"),
                                 _pair("M4A1 +2, MP5A5", "gM4a1P2WeaponModel", "gMp5a5WeaponModel"),
                                 _pair("MP5A5 +1, +2", "gMp5a5P1WeaponModel", "gMp5a5P2WeaponModel"),
                             },
                             3);

} // namespace
