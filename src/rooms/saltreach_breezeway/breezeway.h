// The breezeway by day: each of its scenes has a file of its own.
#pragma once

#include "vantic/types.h"

struct Task;

namespace breezeway {

/// What she knows of the key to the factory's gate.
enum KeyProgress : u8 {
    KEY_UNKNOWN,
    KEY_OF_SOMEBODY, // who went up to the water tank
    KEY_SEEN,
    KEY_TAKEN,
    GATE_OPEN,
    MAGNET_WANTED,
    MAGNET_WANTED_STILL,
};
constexpr s32 THING_KEY = 6;
constexpr s32 CAPTION_KEY = 3, CAPTION_CLOSE_UP = 7;

/// Something comes over the wall.
void hideChasers();
void startAmbush();

/// She looks through the grating. With a magnet the key can be led out.
void openGrating();

void forgetRubble(Task* effects);
/// Pieces of the walls fall, the more the nearer she comes.
void dropRubble(Task* effects);

} // namespace breezeway
