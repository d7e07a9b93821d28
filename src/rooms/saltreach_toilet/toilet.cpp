/*
 * Turns the toilet's cue 5 into its sound, by day and by night.
 */
#include "rooms/saltreach_toilet/toilet.h"

#include "rooms/kit/sounds.h"

namespace {

constexpr RoomSound _gSounds[] = {{.cue = 5, .sound = 0x52100005}};

} // namespace

s32 toilet::cue(s32 number) {
    return playCue<_gSounds>(number);
}
