// Checks models as the disc stores them, and makes room in their packet buffers for this machine's longer
// packets.
#include "main/models/tmd_stream.h"

#include <algorithm>
#include <cstring>

namespace {

// Vertex blocks hold packet positions as u16 byte offsets, so the regions must end below this.
constexpr u32 REGION_BYTES_END = 0x10000;
constexpr u32 PARTS_MAX = 256;
constexpr u32 CONSOLE_HEADER_BYTES = 4;
constexpr u32 HOST_HEADER_BYTES = sizeof(OT_TYPE);
// Not a multiple of 4, so it can't be confused with a word's position.
constexpr u16 UNMAPPED = 0xFFFF;

/// All addresses are the console's.
struct BlobHeader {
    u32 zero;
    u32 bufferHalfBytes, preXformRegionBytes;
    u32 parts;
    u32 partVertexCounts, verts, normals, skeleton, stream;
};
static_assert(sizeof(BlobHeader) == 36);

// Turns console addresses into pointers; base is the console address of bytes[0].
struct Blob {
    const u8* bytes;
    u32 length, base;

    /// Null unless the array lies wholly inside.
    const void* find(u32 address, u32 size, u32 alignment) const {
        // Wraps when the address lies below base, which the first test catches. Comparing size
        // with what is left avoids a sum that could overflow: with length 100 and at 96, a size of
        // 8 fails against 4. An empty array may start right at the end.
        const u32 at = address - base;
        return address >= base && at % alignment == 0 && at <= length && size <= length - at ? bytes + at
                                                                                             : nullptr;
    }
};

// Climbs from each part to a bone that is its own parent. A negative index turns into a huge one
// and fails the range test before it is used. With parts 0 and 1 naming each other, the climb
// stops once steps reaches 2. No parts at all passes.
bool _everyPartHasARoot(const TmdBone* skeleton, u32 parts) {
    for (u32 part = 0; part < parts; part++) {
        u32 at = part;
        for (u32 steps = 0; static_cast<u32>(skeleton[at].parentIndex) != at; steps++) {
            at = static_cast<u32>(skeleton[at].parentIndex);
            if (at >= parts || steps == parts) {
                return false;
            }
        }
    }
    return true;
}

// Walks the records by their stated sizes until the end mark. The mark counts only at the very
// start or right after the end of a group.
bool _streamEnds(const u32* stream, u64 words) {
    bool isBetweenGroups = true;
    for (u64 at = 0; at < words;) {
        if (stream[at] == TMD_STREAM_END) {
            return isBetweenGroups;
        }
        isBetweenGroups = stream[at] == TMD_STREAM_GROUP_END;
        if (isBetweenGroups) {
            at++;
        } else if (words - at < TMD_RECORD_HEADER_WORDS) {
            return false;
        } else {
            // Counted in 64 bits, so a huge stride times count can't wrap back into the stream. It
            // lands past the end instead, and the loop gives false.
            at += TMD_RECORD_HEADER_WORDS + u64{tmdRecordStride(stream + at)} * tmdRecordCount(stream + at);
        }
    }
    return false;
}

struct RegionBytes {
    u64 console, host;

    void add(u32 packets, TmdPacketBytes each) {
        console += u64{packets} * each.console;
        host += u64{packets} * each.host;
    }
};

/// Where each word of the disc's first region comes to lie, in bytes.
u16 _gNewPositions[REGION_BYTES_END / 4];

// Maps each word behind a console packet's header to the same word behind the longer host header.
// Headers stay unmapped, so a position that names one is refused. With packets of 40 and 56 bytes
// and a host header of 16, the second packet's first such word moves from 44 to 72.
void _mapPackets(RegionBytes at, u32 packets, TmdPacketBytes each) {
    for (; packets > 0; packets--) {
        for (u32 i = 0; i < each.console - CONSOLE_HEADER_BYTES; i += 4) {
            // The cast may cut off a position that is too large, but the caller then refuses the
            // model for its size before it reads the map.
            _gNewPositions[(at.console + CONSOLE_HEADER_BYTES + i) / 4] =
                static_cast<u16>(at.host + HOST_HEADER_BYTES + i);
        }
        at.add(1, each);
    }
}

/// Moves the packet positions of all vertex blocks, or only tells whether that can be done.
bool _movePositions(const TmdSource* source, bool isTrial) {
    const auto move = [source, isTrial](u16* position) {
        // Tests against the old region size, so the real move must come before preXformRegionBytes
        // is changed.
        const u16 moved = *position % 4 == 0 && *position < source->preXformRegionBytes
                              ? _gNewPositions[*position / 4]
                              : UNMAPPED;
        if (!isTrial) {
            *position = moved;
        }
        return moved != UNMAPPED;
    };
    return tmdVisitRecords(source->stream, [move](u32* record) {
        if (!tmdIsVertexBlock(*record)) {
            return true;
        }
        const u32 stride = tmdRecordStride(record);
        const u32 placeWord = tmdElement(*record).placeWord;
        // The word with the positions would otherwise lie outside its own element.
        if (stride <= placeWord) {
            return false;
        }
        u32* element = record + TMD_RECORD_HEADER_WORDS;
        for (u32 left = tmdRecordCount(record); left > 0; left--, element += stride) {
            u16* const halves = reinterpret_cast<u16*>(element + placeWord);
            // Matches _transformVertices: an unlit block uses just the second halfword, so the
            // first is neither checked nor changed.
            if (!(*record & TMD_KIND_UNLIT || move(&halves[0])) || !move(&halves[1])) {
                return false;
            }
        }
        return true;
    });
}

} // namespace

// Tells whether every vertex and normal a record names lies inside arrays of the given sizes. A
// record without elements passes whatever its stride.
bool tmdReferencesFit(const u32* record, u64 vertexBytes, u64 normalBytes) {
    const TmdElement shape = tmdElement(*record);
    const u32 stride = tmdRecordStride(record);
    const u32 count = tmdRecordCount(record);
    if (count > 0 && stride < shape.words) {
        return false;
    }
    const u32* element = record + TMD_RECORD_HEADER_WORDS;
    const auto reaches = [](u64 bytes) {
        // The whole vector must fit: with 24 bytes, offset 16 passes and 18 doesn't.
        return [bytes](u16 at) { return at % alignof(SVECTOR) == 0 && at + sizeof(SVECTOR) <= bytes; };
    };
    for (u32 left = count; left > 0; left--, element += stride) {
        const u16* const vertices = reinterpret_cast<const u16*>(element);
        const u16* const normals = vertices + shape.corners;
        // The vertex references end where the normal references begin, so that pointer serves as
        // the end of the first range.
        if (!std::all_of(vertices, normals, reaches(vertexBytes)) ||
            !std::all_of(normals, normals + shape.normals, reaches(normalBytes))) {
            return false;
        }
    }
    return true;
}

// Returns 0, or -1 with *source untouched. The result points into the blob, which must therefore
// outlive it and be writable, since cyTmdPreparePacketLayout changes the stream in place.
s32 cyTmdDecodeSource(TmdSource* source, const u8* blob, u32 length, u32 base, u32 headerOffset) {
    // The length is compared with the header's size first, so that the subtraction after it can't
    // wrap.
    if (!source || !blob || reinterpret_cast<u64>(blob) % 4 != 0 || headerOffset % 4 != 0 ||
        length < sizeof(BlobHeader) || headerOffset > length - sizeof(BlobHeader) ||
        u64{length} + base > 0xFFFFFFFF) {
        return -1;
    }
    BlobHeader header;
    std::memcpy(&header, blob + headerOffset, sizeof(header));
    if (header.zero != 0 || header.bufferHalfBytes >= REGION_BYTES_END ||
        header.preXformRegionBytes > header.bufferHalfBytes || header.parts > PARTS_MAX) {
        return -1;
    }
    const Blob whole = {blob, length, base};
    const u32 parts = header.parts;
    const void* const partVertexCounts = whole.find(header.partVertexCounts, parts * sizeof(u32), 4);
    // The header gives no length for vertices or normals, so just one vector of each is checked
    // here. tmdReferencesFit tests what the records refer to.
    const void* const verts = whole.find(header.verts, sizeof(SVECTOR), 2);
    const void* const normals = whole.find(header.normals, sizeof(SVECTOR), 2);
    const void* const skeleton = whole.find(header.skeleton, parts * sizeof(TmdBone), 4);
    const void* const stream = whole.find(header.stream, sizeof(u32), 4);
    if (!partVertexCounts || !verts || !normals || !skeleton || !stream) {
        return -1;
    }
    // Can't wrap, since find has shown that the stream starts inside the blob. The stream may run
    // up to the blob's end.
    const u32 streamBytes = length - (header.stream - base);
    if (!_everyPartHasARoot(static_cast<const TmdBone*>(skeleton), parts) ||
        !_streamEnds(static_cast<const u32*>(stream), streamBytes / sizeof(u32))) {
        return -1;
    }
    *source = {.handlersResolved = TMD_AS_STORED,
               .bufferHalfBytes = static_cast<s32>(header.bufferHalfBytes),
               .preXformRegionBytes = static_cast<s32>(header.preXformRegionBytes),
               .partCount = static_cast<s32>(parts),
               .partVertexCounts = static_cast<const u32*>(partVertexCounts),
               .verts = static_cast<SVECTOR*>(const_cast<void*>(verts)),
               .normals = static_cast<SVECTOR*>(const_cast<void*>(normals)),
               .skeleton = static_cast<const TmdBone*>(skeleton),
               .stream = static_cast<u32*>(const_cast<void*>(stream))};
    return 0;
}

// Sizes both regions for host packets, then rewrites the positions in the stream. On -1 the model
// is unchanged.
s32 cyTmdPreparePacketLayout(TmdSource* source) {
    if (!source || !source->stream) {
        return -1;
    }
    // A second pass would take positions already moved for old ones and move them again.
    if (source->handlersResolved != TMD_AS_STORED) {
        return 0;
    }
    const s32 oldRegion = source->preXformRegionBytes;
    const s32 oldHalf = source->bufferHalfBytes;
    const u32 parts = static_cast<u32>(source->partCount);
    if (parts > PARTS_MAX || !_everyPartHasARoot(source->skeleton, parts)) {
        return -1;
    }
    if (oldRegion < 0 || oldRegion % 4 != 0 || oldRegion > oldHalf ||
        oldHalf >= static_cast<s32>(REGION_BYTES_END)) {
        return -1;
    }
    // The map is shared by all models, so entries from the one before must go.
    std::fill_n(_gNewPositions, oldRegion / 4, UNMAPPED);

    RegionBytes first = {}, rest = {};
    const bool fits = tmdVisitRecords(source->stream, [&](const u32* record) {
        const TmdPacketBytes each = tmdPacketBytes(*record);
        const u32 packets = tmdRecordCount(record) * tmdPacketsPerElement(*record);
        if (!(*record & TMD_KIND_PRE_TRANSFORMED)) {
            rest.add(packets, each);
            return true;
        }
        // Packets lie in the order of their records, so the total before this record is where its
        // first packet starts.
        const RegionBytes start = first;
        first.add(packets, each);
        // Must come before the mapping, as it keeps the map's index inside the old region.
        if (first.console > static_cast<u64>(oldRegion)) {
            return false;
        }
        // A size of zero would wrap in _mapPackets when the header is taken off.
        if (each.console) {
            _mapPackets(start, packets, each);
        }
        return true;
    });
    // Both regions keep packets aligned to 8 bytes.
    const u64 oldRest = static_cast<u64>(oldHalf - oldRegion);
    // Neither region shrinks, and each end is rounded up to a multiple of 8: 100 becomes 104.
    const u64 region = (std::max<u64>(static_cast<u64>(oldRegion), first.host) + 7) & ~u64{7};
    const u64 half = (region + std::max(oldRest, rest.host) + 7) & ~u64{7};
    // The trial run comes last, when the map is known to hold no cut-off positions. It finds a bad
    // position before the stream is changed.
    if (!fits || rest.console > oldRest || half >= REGION_BYTES_END || !_movePositions(source, true)) {
        return -1;
    }
    _movePositions(source, false);
    source->preXformRegionBytes = static_cast<s32>(region);
    source->bufferHalfBytes = static_cast<s32>(half);
    source->handlersResolved = TMD_LAID_OUT;
    return 0;
}
