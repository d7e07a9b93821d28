// What is heard in streamed scenes. Their captions give the cues, so here is only sound. A scene stands in
// the file of its room's plan:
//
//     const SceneSoundContent _gScene({STAGE_SHELTER, area::MineMesa, 4, 1, 5, _listen});
#pragma once

#include "vantic/types.h"

struct SceneSound {
    u8 stage, area;
    u16 group, id; // the scene's key {group, id, subId}
    double seconds;
    double (*listen)(double seconds, bool isRight); // from -1 to 1
    u16 subId = 11;
};

struct SceneSoundContent {
    explicit SceneSoundContent(const SceneSound& scene);
};

/// Noise of about this pitch, which may change. Where it is a wind, it is one around 300.
double noiseAt(double seconds, double pitch);
/// How loud something is that began at `start` and dies away by half in so many seconds.
double loudnessSince(double seconds, double start, double half);
