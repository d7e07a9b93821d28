// Where each area keeps its pictures in the console's memory: the stages' own tables, one row an area. A
// stage without one has its pictures where the first does.
#pragma once

#include "main/memory/mem.h"

extern GfxImageSlot gMeridaneStageImageSlots[], gMapSaltreachImageSlots[];
