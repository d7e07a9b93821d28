// The banks that sound files bring: their places, and how they come in.
#pragma once

#include "main/sound/sound_bank.h"

/// gSndLoadBankId while no file is being read.
constexpr s32 SND_LOAD_NO_BANK = 0xFF;

/// Forgets all banks' scripts; the descriptors are the sound heap's.
void sndBankSlotsInit();

/// From here on the banks that areas brought may give way to new ones.
void sndLoadBeginArea();
/// Finds room in sound memory for a bank's samples and copies them there. False when there is none.
bool sndLoadPlaceScriptSamples(SndBank* bank, const u8* samples, u32 bytes);
