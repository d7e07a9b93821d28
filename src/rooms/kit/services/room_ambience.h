// A loop that is heard from somewhere in the room: the night outside, a machine, a fire. How loud it is, and
// on which side, changes with the view:
//
//     AmbienceLevel _gHumHeard; // {} again when the room starts
//
//     ambienceHear(SOUND_HUM, _gHumHeard, ambiencePercent(isNear ? 100 : 30)); // in each frame
//     ambienceHear(SOUND_FIRE, _gFireHeard, ambienceFrom(FIREPLACE));
#pragma once

#include "vantic/gte_types.h"

struct AmbienceLevel {
    s16 loudness; // 127 for as loud as it was recorded, 0 for silence
    s16 pan;      // from -16 on the left to 15

    bool operator==(const AmbienceLevel&) const = default;
};

constexpr AmbienceLevel ambiencePercent(s32 percent, s32 pan = 0) {
    return {static_cast<s16>(127 - (100 - percent) * 127 / 100), static_cast<s16>(pan)};
}
/// `farther` as a sound's attenuation, 0 to 127.
constexpr AmbienceLevel ambienceAway(s16 pan, s16 farther) {
    return {static_cast<s16>(127 - farther), pan};
}
/// As the camera hears a place of the room.
AmbienceLevel ambienceFrom(const SVECTOR& place);

/// Starts and ends the loop as it is heard or not. `heard` is what the room remembers of it.
void ambienceHear(s32 sound, AmbienceLevel& heard, const AmbienceLevel& level);
