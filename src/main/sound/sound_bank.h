// Sound banks: groups of layers over samples in sound memory.
#pragma once

#include "vantic/types.h"

struct SndBankGroup {
    u8 layerCount, field_1, volume, pan; // pan 64 is the centre
};

struct SndBankLayer {
    u8 reverb, pan, field_2, volume;
    u8 rootKey, fineTune;
    u16 priority;
    u8 keyMin, keyMax, bendDown, bendUp;
    u16 adsr1, adsr2;
    u32 waveAddr;
};
static_assert(sizeof(SndBankLayer) == 20);

struct SndBank {
    SndBankGroup* groups;
    SndBankLayer* layers;
    u16 bankId; // 0xFFFF when free; the top four bits are the kind
    u8 field_A;
    u8 groupCount;
    u8 layerCount;
    u8 reserved[3];
    u16* groupFirstLayer;
    u32 waveBytes;
    u32 spuAddr;
    void* heapBlock;
};

/// The header that a sound file carries ahead of its tables.
struct SndBankPayload {
    u32 tag;
    u16 bankId;
    u8 imageKind;
    u8 groupCount;
    u8 layerCount;
    u8 unknown_9;
    u16 waveBlockOffset;
    u8 transferSectors;
    u8 unknown_D;
    u16 imageBytes;
    s32 waveBytes;
};
static_assert(sizeof(SndBankPayload) == 20);

/// The top four bits of a bank's id, and so of its sounds' ids. Only some kinds have rules of their own.
enum SndBankKind : s32 {
    SND_BANK_ANY_LOADED = 1, // its sounds are asked for without knowing which bank it is
    SND_BANK_CHARACTER = 4,
    SND_BANK_AREA = 5,
    SND_BANK_AMBIENCE = 6,
    SND_BANK_SONG = 15,
};
/// So many characters can have their banks loaded at once.
constexpr s32 SND_CHARACTER_BANKS = 3;

extern SndBank gSndBankDescriptors[16];
/// By kind; -1 has no descriptor. Characters share theirs and the ones behind it.
extern s8 gSndBankSlotsByType[16];
extern u8* gSndBankSequenceTableBlock;
extern u8 gSndLoadCharacterUploadOrdinal;

/// Empties the heap and with it every bank.
void sndHeapInit();
void* sndHeapAlloc(u32 payloadBytes);
void sndHeapFree(void* payload);
/// A descriptor with room for the bank's tables; the caller fills them and the rest. Null when they don't
/// fit.
SndBank* sndBankAllocTables(const SndBankPayload* payload);
void sndBankFree(SndBank* bank);
SndBank* sndBankFind(s16 bankId);
u16* sndBankBuildLayerIndex(SndBank* bank);
/// Null when the bank has no such layer.
SndBankLayer* sndBankGetLayer(const SndBank* bank, s32 group, s32 layer);

/// A bank's script image: offsets from its start to each entry, 0 for an empty one.
struct SndBankHdr {
    u32 magic;
    u16 bankId;
    u16 entryCount;
    u16 entryOffsets[];
};

struct SndBankSlot {
    SndBankHdr* image;
    SndBank* bank;
    s32 bankId;
    u32 spuAddr;
    u32 imageBytes; // nothing of the image is read beyond
};
SndBankSlot* sndBankSlotGet(s32 index);
SndBankSlot* _sndBankSlotFind(s32 bankId, s32 matchMode);
extern SndBankSlot _gSndBankSlots[16];
