/*
 * Turns percents of loudness into attenuation, 100 to 0 and 50 to 63, and starts, mixes or stops
 * the loop only when the percent has changed.
 */
#include "stages/meridane/ambience.h"

#include "main/sound/sound.h"

void ambienceHear(s32 sound, s32& heard, s32 percent) {
    constexpr s32 SILENCE = 127, FADE_FRAMES = 30;
    const s32 attenuation = (100 - percent) * SILENCE / 100;
    if (percent == heard) {
        return;
    }
    if (percent == 0) {
        sndEvtRequestScriptStop(sound, FADE_FRAMES);
    } else if (heard == 0) {
        sndEvtRequestScriptStart(sound, 0, attenuation);
    } else {
        sndEvtRequestScriptMix(sound, 0, attenuation);
    }
    heard = percent;
}
