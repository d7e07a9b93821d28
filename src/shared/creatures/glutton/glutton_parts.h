// The gluttons' models, and how they hang together. Scenes build a puppet of them, too.
#pragma once

#include "gameplay/animation/animation_types.h"
#include "main/models/tmd_types.h"
#include "main/tasks/task_types.h"
#include "shared/kit/attach.h"

extern TmdSource gGluttonBody, gGluttonLegRight, gGluttonLegLeft, gGluttonLimb;
extern TmdSource gGluttonActor403200Model12884; // its lips
extern TmdSource gGluttonActor403200Model13774; // the hood over its neck
extern TmdSource gGluttonActor403200Model18BE4; // its belly

namespace glutton {

/// Rows of gGluttonPartTaskDescs.
enum Part : u8 {
    PART_RIGHT_LEG,
    PART_LEFT_LEG,
    PART_LIPS,
    PART_HOOD,
    PART_LIMB,
    PART_BELLY,
    PART_GARBAGE,
    PARTS
};
extern const AttachedPart gGluttonParts[PARTS];

/// Their clips, by Clip: body, right leg, left leg. All drive the legs' first part, too.
extern AnimationSet* const* const gGluttonClips[3];

} // namespace glutton

/// Each shows as its body does, until it comes off.
extern TaskDesc gGluttonPartTaskDescs[glutton::PARTS];
