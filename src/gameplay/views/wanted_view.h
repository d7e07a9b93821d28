// The view that the room is to show. Who writes it changes the picture; the session's own location tells
// which one is there until then.
#pragma once

#include "main/saves/savedata.h"

inline u8& wantedView() {
    return gMcSaveData[0].state.location.view;
}
