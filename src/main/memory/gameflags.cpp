// The game's flags, two to a byte of the saved flag bank.
#include "main/memory/gameflags.h"

#include "main/saves/savedata.h"

namespace {

/// An even flag lies in the high four bits.
s32 _gameFlagShift(s32 flagId) {
    return flagId & 1 ? 0 : 4;
}

} // namespace

s32 gameFlagGetNibble(s32 flagId) {
    return gGameFlagNibbleBanks[0].packedFlags[flagId / 2] >> _gameFlagShift(flagId) & 0xF;
}

void gameFlagSetNibble(s32 flagId, s32 value) {
    u8& pair = gGameFlagNibbleBanks[0].packedFlags[flagId / 2];
    const s32 shift = _gameFlagShift(flagId);
    pair = static_cast<u8>((pair & ~(0xF << shift)) | (value & 0xF) << shift);
}

void gameFlagSetNibbleIfPresent(s32 flagId, s32 value) {
    if (flagId) {
        gameFlagSetNibble(flagId, value);
    }
}

s32 gameFlagGetPackedByte(s32 flagId) {
    return gGameFlagNibbleBanks[0].packedFlags[flagId / 2];
}

void gameFlagSetPackedByte(s32 flagId, s32 value) {
    gGameFlagNibbleBanks[0].packedFlags[flagId / 2] = static_cast<u8>(value);
}
