/*
 * Converts a place into loudness and pan as seen from the camera, and turns changes of such a
 * level into start, mix and stop requests for a loop.
 */
#include "rooms/kit/services/room_ambience.h"

#include "gameplay/sounds/placed_sound.h"
#include "main/models/coord.h"
#include "main/sound/sound.h"

namespace {

constexpr s32 LOUDEST = 127;

} // namespace

AmbienceLevel ambienceFrom(const SVECTOR& place) {
    // 4096 is 1.0 in this fixed-point matrix, so the place is only moved, not turned, under the
    // view.
    GfxCoord at = {
        .coord = {.m = {{4096, 0, 0}, {0, 4096, 0}, {0, 0, 4096}}, .t = {place.vx, place.vy, place.vz}},
        .parent = &gGfxViewCoord};
    actorRenderComposeCoord(&at);
    return {static_cast<s16>(LOUDEST - worldCoordGetOriginAudioDepth(&at)),
            static_cast<s16>(worldCoordGetOriginAudioPan(&at))};
}

void ambienceHear(s32 sound, AmbienceLevel& heard, const AmbienceLevel& level) {
    constexpr s32 FADE_FRAMES = 30;
    if (level == heard) {
        return;
    }
    const s32 attenuation = LOUDEST - level.loudness;
    // Starting and stopping depend on crossing zero; a change within silence is only remembered.
    if (level.loudness <= 0) {
        if (heard.loudness > 0) {
            sndEvtRequestScriptStop(sound, FADE_FRAMES);
        }
    } else if (heard.loudness <= 0) {
        sndEvtRequestScriptStart(sound, level.pan, attenuation);
    } else {
        sndEvtRequestScriptMix(sound, level.pan, attenuation);
    }
    heard = level;
}
