// Where each area keeps its pictures in the console's memory: a row an area. The stages beyond the first have
// all of theirs at one place.
#pragma once

#include "main/memory/mem.h"

extern GfxImageSlot gMeridaneStageImageSlots[];
