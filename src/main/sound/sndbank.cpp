// Sound banks: sixteen descriptors, and a small heap for their tables and for the list of audio callbacks.
#include "main/sound/sound_bank.h"

#include <algorithm>
#include <iterator>

namespace {

// Lies in the range of song ids, which is why sndBankFree has to test for it separately.
constexpr u16 BANK_FREE = 0xFFFF;
constexpr u32 SEQUENCE_TABLE_BYTES = 1410;

constexpr u32 ARENA_BYTES = 15616;
constexpr u16 MAGIC_WHOLE = 0xB25A, MAGIC_CUT = 0xA52B;

// Stands directly before each payload. The blocks fill the arena without gaps, so a block's end is
// where its next one begins.
struct SndHeapBlockHeader {
    u32 size; // with this header
    u16 isAllocated;
    u16 magic;
    SndHeapBlockHeader* prev; // neighbours in memory
    SndHeapBlockHeader* next;
};
// A multiple of 8, so payloads are aligned to 8 like the blocks; sndHeapAlloc's rounding counts on
// 24.
static_assert(sizeof(SndHeapBlockHeader) == 24);

alignas(8) u8 _gSndHeapArena[ARENA_BYTES];
SndHeapBlockHeader* _gSndHeapFirstBlock;

// False for null too, so the walks over the blocks end at the last link without a test of their
// own.
bool _isInArena(const void* address) {
    const u8* const byte = static_cast<const u8*>(address);
    return byte >= _gSndHeapArena && byte < _gSndHeapArena + ARENA_BYTES;
}

// The block must be larger than `size` by more than a header, or the header of the rest would
// reach into the next block.
void _cut(SndHeapBlockHeader* block, u32 size) {
    u8* const restAt = reinterpret_cast<u8*>(block) + size;
    SndHeapBlockHeader* const rest = reinterpret_cast<SndHeapBlockHeader*>(restAt);
    *rest = {block->size - size, 0, MAGIC_CUT, block, block->next};
    if (rest->next) {
        rest->next->prev = rest;
    }
    block->next = rest;
    block->size = size;
}

// The block must have a next one, and both must be free: the next one's header simply becomes
// payload.
void _absorbNext(SndHeapBlockHeader* block) {
    SndHeapBlockHeader* const next = block->next;
    block->size += next->size;
    block->next = next->next;
    if (block->next) {
        block->next->prev = block;
    }
}

bool _isFree(const SndHeapBlockHeader* block) {
    return _isInArena(block) && !block->isAllocated;
}

void _clear(SndBank* bank) {
    *bank = {};
    // Zero is the id of a real bank, so a zeroed descriptor alone would look taken.
    bank->bankId = BANK_FREE;
}

/// The least that a bank of this kind takes, so that the next one fits into its place.
u32 _leastTableBytes(s32 kind) {
    switch (kind) {
    case 2:
        return 206;
    case 14:
        return 120;
    case SND_BANK_SONG:
        return SEQUENCE_TABLE_BYTES;
    default:
        return 0;
    }
}

SndBank* _descriptorFor(s32 kind) {
    const s32 slot = gSndBankSlotsByType[kind];
    const s32 ordinal = kind == SND_BANK_CHARACTER ? gSndLoadCharacterUploadOrdinal : 0;
    // Character banks have several descriptors in a row, chosen by the ordinal: slot 4 with
    // ordinal 2 is descriptor 6. An ordinal too high would run into the next kind's.
    return slot < 0 || ordinal >= SND_CHARACTER_BANKS ? nullptr : &gSndBankDescriptors[slot + ordinal];
}

} // namespace

SndBank gSndBankDescriptors[16];
s8 gSndBankSlotsByType[16] = {0, 1, 2, 3, 4, 7, 12, 13, -1, -1, -1, -1, -1, -1, 8, 10};
u8* gSndBankSequenceTableBlock;
u8 gSndLoadCharacterUploadOrdinal;

// Drops every block at once without freeing it, so pointers into the heap are void afterwards.
void sndHeapInit() {
    _gSndHeapFirstBlock = reinterpret_cast<SndHeapBlockHeader*>(_gSndHeapArena);
    *_gSndHeapFirstBlock = {ARENA_BYTES, 0, MAGIC_WHOLE, nullptr, nullptr};
    for (SndBank& bank : gSndBankDescriptors) {
        _clear(&bank);
    }
    gSndBankSequenceTableBlock = nullptr;
}

void* sndHeapAlloc(u32 payloadBytes) {
    // Refusing large sizes first keeps the sum below from wrapping round to a small one.
    if (payloadBytes > ARENA_BYTES) {
        return nullptr;
    }
    // Adds the header's 24 bytes and rounds up to 8: 1 becomes 32, 100 and 104 both become 128.
    const u32 needed = (payloadBytes + 31) & ~7u;
    for (SndHeapBlockHeader* block = _gSndHeapFirstBlock; _isInArena(block); block = block->next) {
        if (block->isAllocated || block->size < needed) {
            continue;
        }
        // A rest of 24 bytes or less would have no payload, so the block is given whole: 104 out
        // of 128 isn't cut, 96 leaves a block of 32.
        if (block->size - needed > sizeof *block) {
            _cut(block, needed);
        }
        block->isAllocated = 1;
        return block + 1;
    }
    return nullptr;
}

void sndHeapFree(void* payload) {
    if (!_isInArena(payload)) {
        return;
    }
    SndHeapBlockHeader* block = static_cast<SndHeapBlockHeader*>(payload) - 1;
    block->isAllocated = 0;
    if (block->magic != MAGIC_WHOLE && block->magic != MAGIC_CUT) {
        return;
    }
    // The block before comes first and takes over as `block`, so the second join sees the merged
    // one. Two free blocks thus don't stay side by side.
    if (_isFree(block->prev)) {
        block = block->prev;
        _absorbNext(block);
    }
    if (_isFree(block->next)) {
        _absorbNext(block);
    }
}

// Makes room for the tables and sets the pointers into them. The id and both counts stay unset;
// the caller must fill them in before the lookups work.
SndBank* sndBankAllocTables(const SndBankPayload* payload) {
    const s32 kind = payload->bankId >> 12;
    SndBank* const bank = _descriptorFor(kind);
    if (!bank) {
        return nullptr;
    }
    const u32 groupBytes = payload->groupCount * sizeof(SndBankGroup);
    const u32 layerBytes = payload->layerCount * sizeof(SndBankLayer);
    const u32 bytes = groupBytes + layerBytes + payload->groupCount * sizeof(u16);

    u8* block;
    // Once the shared block is set, songs lay their tables over it and nothing is freed, so its
    // fixed size is the limit.
    if (kind == SND_BANK_SONG && gSndBankSequenceTableBlock) {
        if (bytes > SEQUENCE_TABLE_BYTES) {
            return nullptr;
        }
        block = gSndBankSequenceTableBlock;
    } else {
        // The old bank goes first so that its room can serve the new one; if the allocation then
        // fails, the old one is gone as well.
        sndBankFree(bank);
        block = static_cast<u8*>(sndHeapAlloc(std::max(bytes, _leastTableBytes(kind))));
    }
    bank->heapBlock = block;
    if (!block) {
        return nullptr;
    }
    // One block holds groups, then layers, then the first-layer index, so freeing it frees all
    // three.
    bank->groups = reinterpret_cast<SndBankGroup*>(block);
    bank->layers = reinterpret_cast<SndBankLayer*>(block + groupBytes);
    bank->groupFirstLayer = reinterpret_cast<u16*>(block + groupBytes + layerBytes);
    return bank;
}

void sndBankFree(SndBank* bank) {
    // Song banks are left alone, as their block is shared. A descriptor still marked free passes,
    // so tables that were allocated but never given an id are released too.
    if (!bank || (bank->bankId >= SND_BANK_SONG << 12 && bank->bankId != BANK_FREE)) {
        return;
    }
    sndHeapFree(bank->heapBlock);
    _clear(bank);
}

SndBank* sndBankFind(s16 bankId) {
    // -1 asks for bank 0. Cast as it is, it would be 0xFFFF and match a free descriptor.
    const u16 wanted = bankId == -1 ? 0 : static_cast<u16>(bankId);
    SndBank* const end = std::end(gSndBankDescriptors);
    SndBank* const found = std::find_if(gSndBankDescriptors, end,
                                        [wanted](const SndBank& bank) { return bank.bankId == wanted; });
    return found == end ? nullptr : found;
}

u16* sndBankBuildLayerIndex(SndBank* bank) {
    if (!bank->groupFirstLayer) {
        return nullptr;
    }
    // A running sum: groups with 2, 0 and 2 layers begin at 0, 2 and 2. The group count and the
    // groups must be loaded before this.
    u16 firstLayer = 0;
    for (s32 group = 0; group < bank->groupCount; group++) {
        bank->groupFirstLayer[group] = firstLayer;
        firstLayer += bank->groups[group].layerCount;
    }
    return bank->groupFirstLayer;
}

SndBankLayer* sndBankGetLayer(const SndBank* bank, s32 group, s32 layer) {
    if (!bank || group < 0 || group >= bank->groupCount || layer < 0 ||
        layer >= bank->groups[group].layerCount) {
        return nullptr;
    }
    // Needs the index from sndBankBuildLayerIndex. The group counts may add up to more than the
    // bank's layers, hence the second bound.
    const s32 index = bank->groupFirstLayer[group] + layer;
    return index < bank->layerCount ? &bank->layers[index] : nullptr;
}
