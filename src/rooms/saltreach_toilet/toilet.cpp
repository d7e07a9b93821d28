#include "rooms/saltreach_toilet/toilet.h"

#include "rooms/kit/doors.h"
#include "rooms/kit/sounds.h"

namespace {

constexpr RoomSound _gSounds[] = {{.cue = 5, .sound = 0x52100005}};

} // namespace

s32 toilet::resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInSaltreach(request, reply);
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

s32 toilet::cue(s32 number) {
    return playCue<_gSounds>(number);
}
