// The order in which the layer's locks are taken: kernel, then audio. The kernel checks it when it takes its
// own.
#pragma once

#include "vantic/types.h"

namespace audio {

/// How often this thread holds the audio lock; counted by the sound output.
inline thread_local s32 locks_held = 0;

} // namespace audio
