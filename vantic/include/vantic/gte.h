// The geometry unit: what the game's code calls to move values in, run a command and move the results out.
#pragma once

#include "vantic/gte_commands.h"
#include "vantic/gte_moves.h"
#include "vantic/gte_registers.h"

/// Runs a command word of the console; words that name no command change nothing.
void Vantic_GteCommand(u32 word);

// The registers by the console's numbers, 0 to 31. Screen points hold x in the low and y in the high half.
// IR0 to IR3 and the other signed halves come with their sign.
s32 Vantic_GteDataRead(u32 reg);
void Vantic_GteDataWrite(u32 reg, u32 value);
s32 Vantic_GteCtrlRead(u32 reg);
void Vantic_GteCtrlWrite(u32 reg, u32 value);

/// As InitGeom(), with a black far colour.
s32 gte_init();
