// Caption files in the form that the game's code reads: the disc's offsets turned into pointers.
#pragma once

#include "main/text/text_draw.h"
#include "vantic/types.h"

/// In a record: the text it shows, or the end of its sequence. In a sequence's first record: a plain value.
union CapTextRef {
    u64 value;
    const u16* text; // ends with 0xFFFF
};
constexpr u32 CAP_TEXT_REF_END = 0xFFFFFFFF;

struct CapSequenceRecord {
    union {
        struct {
            u8 title; // 0 for none, else a glyph's number from 1 on
        } text;
        u8 bytes[4];
    } control;
    u8 trigger;
    u8 key;
    u8 actionId;
    u8 minDisplayFrames;
    CapTextRef textRef;
};
static_assert(sizeof(CapSequenceRecord) == 16);

struct CapSequenceTable {
    u16 recordCount; // without the sequences' first ones
    u16 recordBytes;
    CapSequenceRecord records[];
};

/// A sequence's first record, or null.
using CapCommandRef = CapSequenceRecord*;

struct CapCommandTable {
    s32 count;
    CapCommandRef entries[];
};

struct CapFile {
    u8 header[8];
    const TextGlyphCell* glyphs; // a text's codes reach 1,024 cells
    CapSequenceTable* sequences;
    CapCommandTable* commands;
};

/// Null for a file that breaks any rule.
[[nodiscard]] CapFile* cyCapDecode(const void* file, u64 size);
void cyCapFree(CapFile* resource);

/// Tells how long the file in one of the file system's resource slots is.
void cyCapSetResourceSize(u32 slot, u64 size);
u64 cyCapGetResourceSize(u32 slot);
/// Takes what a resource slot points to, or a file that this function gave; null when it is no caption file.
CapFile* cyCapResolveResource(const void* address);
CapFile* cyCapAssetFile(CapFile* resource);
/// Frees every resource. A caption that is being shown loses its text, so wait for its end first.
void cyCapResourcesReset();

// What the caption player reads from; null after a reset.
extern CapFile* gCapFile;
extern const TextGlyphCell* gCapGlyphCells;
extern CapCommandRef* gCapCommandEntries;
extern CapSequenceRecord* gCapSelectedSequence;
