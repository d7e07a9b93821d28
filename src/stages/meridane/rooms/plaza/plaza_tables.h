// The places on the plaza's floor where something happens, by the events that they set off.
#pragma once

#include "gameplay/areas/area_tables.h"

extern WorldCollisionTrigger gMeridanePlazaActionTriggers[6];
