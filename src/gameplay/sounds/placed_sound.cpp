// Where a sound is heard from: a frame's place on the screen, and how far behind it. Without a frame it is in
// the middle: a damaged disc may lack the model of whoever makes it.
#include "gameplay/sounds/placed_sound.h"

#include "gameplay/combat/combat.h"
#include "main/frame/display.h"
#include "main/models/coord.h"
#include "main/sound/sound.h"
#include "vantic/libgte.h"

#include <algorithm>

s32 worldCoordGetOriginAudioPan(const GfxCoord* coord) {
    if (!coord) {
        return 0;
    }
    const SVECTOR origin = {};
    DVECTOR screen;
    s32 depth, flag;
    SetRotMatrix(&coord->workm);
    SetTransMatrix(&coord->workm);
    RotTransPers(&origin, &screen, &depth, &flag);
    // Bit 31 sums up the errors, as that a place is behind the camera.
    return flag < 0 ? 0 : std::clamp<s32>(screen.vx, -160, 159) / 10;
}

s32 worldCoordGetOriginAudioDepth(const GfxCoord* coord) {
    return coord ? std::clamp(coord->workm.t[2] - gDisplayState.screenDistance, -32767, 32767) >> 8 : 0;
}

void worldCoordPlaySound(const GfxCoord* coord, s32 soundEvent, s32 signalNoise) {
    sndEvtRequestScriptStart(soundEvent, worldCoordGetOriginAudioPan(coord),
                             worldCoordGetOriginAudioDepth(coord));
    if (signalNoise == 1) {
        sceneLatchActionSignal(SCENE_COMBAT_ACTION_SIGNAL_NOISE);
    }
}
