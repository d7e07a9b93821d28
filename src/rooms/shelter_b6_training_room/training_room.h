// What the training room shows for those who fight in it: the stinger, and the masked Yrel with her machines.
#pragma once

#include "main/models/coord.h"

struct Task;

/// A state of the summoning ring and of the charge's ring: whoever has called them writes it.
constexpr s32 TRAINING_ROOM_RING_ENDS = 4;

/// Draws a beam from the ring that has opened last to a composed frame, once a frame. Color 3 is the
/// brightest, 0 the dimmest. Nothing without a ring.
void shelterB6TrainingRoomDrawSummonBeam(GfxCoord* end, s16 thickness, u16 color);
/// Once a frame while the stinger is shielded: now and then an arc leaps from it to Yrel.
void shelterB6TrainingRoomSpawnShieldArcs(Task* stinger);

/// Draws Yrel's light, once a frame. The arcs leap to whoever has it.
void shelterB6TrainingRoomDrawBodyGlow(Task* yrel);
/// Machine 0 or 1 shows in the pictures as whole with 0, as broken with 1.
void shelterB6TrainingRoomSetPartDestroyedSprites(u8 machine, u8 isBroken);

namespace training_room {

/// Placements: Yrel and Darro come in the scene after the fight.
enum Placement : s32 { YREL_WHO_LEAVES, DARRO, STINGER, MACHINES, YREL };

/// The scene after the fight, which stays dark at its end, and the way out that follows it.
void playDefeat();
void playDeparture();

constexpr s32 RING_BANDS = 3, BAND_SEGMENTS = 6;
/// From which picture on each piece of the charge's three bands burns.
extern s16 gRingTexturePhases[RING_BANDS][BAND_SEGMENTS];

} // namespace training_room
