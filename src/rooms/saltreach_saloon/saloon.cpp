/*
 * Keeps what the saloon's day and night rooms share. Both send their door messages to resolveDoor,
 * and both call drawTableLight from the update of their effects, each for its own views.
 */
#include "rooms/saltreach_saloon/saloon.h"

#include "gameplay/effects/effect_glow.h"
#include "main/frame/display.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "stages/saltreach/saltreach_areas.h"

s32 saloon::resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // Only the door to the car park is gated. The flag is the one the car park's side goes by, so
    // unlocking it there opens it here too.
    static constexpr GatedDoor DOORS[] = {{.area = area::SaltreachParkingLot,
                                           .openFlag = GAME_FLAG_SALOON_PARKING_LOT_DOOR_UNLOCKED,
                                           .caption = 2,
                                           .lockedCaption = 2,
                                           .sounds = {0x52120005, 0x52120003}}};
    return openDoors<resolveInSaltreach, DOORS>(request, reply);
}

void saloon::drawTableLight() {
    constexpr s32 LAMP = 14, OTHER_LAMP = 17, LEVEL = 32, FLICKER = 16, NEAREST = 17;
    // The level switches between 32 and 48 with the lowest bit of the frame counter.
    const u8 level = static_cast<u8>(LEVEL + (gDisplayState.animFrame & 1 ? FLICKER : 0));
    const u8 rgb[3] = {level, level, level};
    /// Four times as far from the lamp as the point below it.
    constexpr auto onTable = [](const SVECTOR& lamp, const SVECTOR& below) {
        // The same as from + 4 * (by - from): from 100 and by 150 give 600 - 300 = 300, four steps
        // of 50 away.
        const auto far = [](s16 from, s16 by) { return static_cast<s16>(4 * by - 3 * from); };
        return SVECTOR{far(lamp.vx, below.vx), far(lamp.vy, below.vy), far(lamp.vz, below.vz), 0};
    };
    // The view's matrix has to be composed before the corners are projected through it.
    actorRenderComposeCoord(&gGfxViewCoord);
    // Side 1 uses points 15 and 18 below the lamps, side 2 points 16 and 19.
    for (s32 side = 1; side <= 2; side++) {
        const SVECTOR corners[] = {LIGHTS[LAMP], LIGHTS[OTHER_LAMP],
                                   onTable(LIGHTS[LAMP], LIGHTS[LAMP + side]),
                                   onTable(LIGHTS[OTHER_LAMP], LIGHTS[OTHER_LAMP + side])};
        EffectPoint at[4];
        bool isSeen = true;
        for (s32 i = 0; i != 4; i++) {
            // One corner that fails or is nearer than 17 drops the whole quad. The lamp corners
            // carry the colour and the table corners none, so the light fades downwards.
            isSeen &= effectProject(gGfxViewCoord.workm, &corners[i], &at[i]) && at[i].depth >= NEAREST;
        }
        if (isSeen) {
            effectAddGlowQuad({at[0], rgb}, {at[1], rgb}, {at[2]}, {at[3]}, at[3].depth);
        }
    }
}
