// A companion's eyes and mouth: pictures that take the place of those on his face, one after the other.
#pragma once

#include "gameplay/heroine/player_actor_states.h"
#include "port/assets/asset_rows.h"

/// A list of one picture, whose pixels the disc has under their own name.
#define COMPANION_FACE_PICTURE(module, list, pixelArray, words)                                              \
    u32 pixelArray[words];                                                                                   \
    CY_ARRAY(module "/" #pixelArray, pixelArray);                                                            \
    GpuImageUpload list[] = {{.pixels = pixelArray}, {.operation = 255}}

/// What the sequences of GAME_ACTOR_MESSAGE_SET_TEXTURE_SEQUENCE consist of.
struct CompanionFace {
    GpuImageUpload *eyesOpen, *eyesHalfClosed, *eyesClosed, *mouthClosed, *mouthOpen;
    PlayerActorFacePart eyes, mouth;
};

/// Goes on with the sequences that run, in each frame.
void companionTickFace(Task* task, const CompanionFace& face);
