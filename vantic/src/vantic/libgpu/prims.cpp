// Primitive records: their lists, their first words, and the joining of two neighbours into one packet.
#include "vantic/libgpu/library.h"
#include "vantic/libgpu/queue.h"

#include <algorithm>

using libgpu::Record;
using libgpu::Word;

namespace {

// Last word of the packet for a line through three or four points.
constexpr u_long LINE_END = 0x55555555;

// Two 64-bit fields, so four words.
constexpr s32 HEADER_WORDS = sizeof(Record) / sizeof(Word);

Record* _record(void* p) {
    return static_cast<Record*>(p);
}

Word* _words(void* p) {
    return reinterpret_cast<Word*>(_record(p) + 1);
}

// The command code is the top byte of the first word: bit 2 turns 0x20 into 0x22.
void _setCodeBit(void* p, u32 bit, s32 on) {
    Word& word = *_words(p);
    word = on ? word | bit << 24 : word & ~(bit << 24);
}

// Leaves the link, colours and positions as they are. The whole code byte is written, so
// SetSemiTrans() and SetShadeTex() must come after it.
template <typename Prim> void _start(Prim* p, u_long len, u8 code) {
    p->len = len;
    p->code = code;
}

/// The packet's length in 32-bit words.
s32 _packetWords(void* p) {
    // The cap keeps a damaged length within s32 and is still long enough for MargePrim() to refuse
    // it. Length 0 is tested first because hasWideEntries() reads the first word. A command record
    // of 2 entries gives 4 words.
    const u_long len = std::min<u_long>(_record(p)->len, 256);
    return static_cast<s32>(len != 0 && libgpu::hasWideEntries(_words(p), len) ? len * 2 : len);
}

} // namespace

void* NextPrim(void* p) {
    return reinterpret_cast<void*>(_record(p)->tag);
}

s32 IsEndPrim(const void* p) {
    return static_cast<const Record*>(p)->tag == OT_END;
}

void AddPrim(void* ot, void* p) {
    addPrim(_record(ot), _record(p));
}

// The records from first to last must already be linked. The old successor is saved in the last
// one before the link in ot is overwritten; the other way round, the rest of the list would be
// lost.
void AddPrims(void* ot, void* first, void* last) {
    _record(last)->tag = _record(ot)->tag;
    CatPrim(ot, first);
}

// Whatever p0 linked to before drops out of the list.
void CatPrim(void* p0, void* p1) {
    _record(p0)->tag = reinterpret_cast<u_long>(p1);
}

void TermPrim(void* p) {
    _record(p)->tag = OT_END;
}

void SetSemiTrans(void* p, s32 on) {
    _setCodeBit(p, 2, on);
}

void SetShadeTex(void* p, s32 on) {
    _setCodeBit(p, 1, on);
}

// The header and gap between the two packets become no-operation words of one long packet.
s32 MargePrim(void* p0, void* p1) {
    // A null p1 fails the order test, so only p0 needs a check of its own. Nothing has been
    // written when -1 is returned.
    const u_long first = reinterpret_cast<u_long>(p0), second = reinterpret_cast<u_long>(p1);
    if (!p0 || first >= second || (second - first) % sizeof(Word) != 0) {
        return -1;
    }
    const u_long distance = (second - first) / sizeof(Word);
    const s32 firstWords = _packetWords(p0), secondWords = _packetWords(p1);
    // The first packet and the second header must fit in between, and the joined packet may have
    // at most 255 words, the most the queue accepts.
    if (distance < static_cast<u_long>(firstWords + HEADER_WORDS) || distance + secondWords >= 256) {
        return -1;
    }
    Word* words = _words(p0);
    // Two POLY_F3 lying 32 bytes apart have distance 8: words 4 to 7 are cleared, word 7 becomes
    // the marker, and the length is 8 + 4 = 12.
    std::fill(words + firstWords, words + distance, 0);
    // Tells hasWideEntries() that the entries are 32-bit words, even if the packet begins with a
    // command.
    words[distance - 1] = GPU_MERGE_MARKER;
    // The second record's header is gone, so from here on only p0 may be linked.
    _record(p0)->len = distance + secondWords;
    return 0;
}

// clang-format off
void SetPolyF3(POLY_F3* p)   { _start(p, 4, 0x20); }
// Lengths count the words behind the header: here a colour, then a position and a texture word for
// each of three corners, 1 + 3 * 2 = 7.
void SetPolyFT3(POLY_FT3* p) { _start(p, 7, 0x24); }
void SetPolyG3(POLY_G3* p)   { _start(p, 6, 0x30); }
void SetPolyGT3(POLY_GT3* p) { _start(p, 9, 0x34); }
void SetPolyF4(POLY_F4* p)   { _start(p, 5, 0x28); }
void SetPolyFT4(POLY_FT4* p) { _start(p, 9, 0x2C); }
void SetPolyG4(POLY_G4* p)   { _start(p, 8, 0x38); }
void SetPolyGT4(POLY_GT4* p) { _start(p, 12, 0x3C); }
void SetSprt8(SPRT_8* p)     { _start(p, 3, 0x74); }
void SetSprt16(SPRT_16* p)   { _start(p, 3, 0x7C); }
void SetSprt(SPRT* p)        { _start(p, 4, 0x64); }
void SetTile1(TILE_1* p)     { _start(p, 2, 0x68); }
void SetTile8(TILE_8* p)     { _start(p, 2, 0x70); }
void SetTile16(TILE_16* p)   { _start(p, 2, 0x78); }
void SetTile(TILE* p)        { _start(p, 3, 0x60); }
void SetLineF2(LINE_F2* p)   { _start(p, 3, 0x40); }
void SetLineG2(LINE_G2* p)   { _start(p, 4, 0x50); }
void SetLineF3(LINE_F3* p)   { _start(p, 5, 0x48); p->pad = LINE_END; }
void SetLineG3(LINE_G3* p)   { _start(p, 7, 0x58); p->pad = LINE_END; p->p2 = 0; }
// The packet ends with the gap, so the line's end must stand there.
void SetLineF4(LINE_F4* p)   { _start(p, 6, 0x4C); p->pad = LINE_END; p->gap = LINE_END; }
void SetLineG4(LINE_G4* p)   { _start(p, 9, 0x5C); p->pad = LINE_END; p->p2 = 0; p->p3 = 0; }
// clang-format on
