// The geometry unit: its registers, its commands, and the moves between registers and memory.
#pragma once

#include "vantic/gte_types.h"

void Vantic_GteCommand(u32 word);
u32 Vantic_GteDataRead(u32 reg);
void Vantic_GteDataWrite(u32 reg, u32 value);
u32 Vantic_GteCtrlRead(u32 reg);
void Vantic_GteCtrlWrite(u32 reg, u32 value);
