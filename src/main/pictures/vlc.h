// The variable-length step of pictures and movies, for callers that know how much data they have. libpress.h
// declares the console's own calls for it.
#pragma once

#include "vantic/types.h"

/// What any picture can decode to, the decoder's command included.
constexpr s32 VLC_RUN_LENGTH_WORDS = 0x10000;

/// Decodes a whole picture. False when the data holds none, or a broken one.
bool vlcDecodePicture(const void* data, u32 bytes, u32* runLengths);
