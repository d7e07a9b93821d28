// The letters of words that type themselves (TextStream), where a room has a sheet of its own.
#pragma once

#include "discmake/chunks.h"

/// On the texture page at `pageX`, from `row` on as TextStream::tpageY tells it.
Chunk typedLetters(u16 pageX, u16 row);
