// Hides the models that the game keeps beside the console's picture while a wider one is shown.
//
// A model is taken out of the ordering table again when none of its polygons reaches the console's picture.
#include "main/models/modelcull.h"

#include "main/frame/display.h"
#include "main/models/tmd.h"
#include "main/models/tmd_packets.h"

#include <algorithm>
#include <cstdlib>

u8 gModelCullRecords;

namespace {

// One step to undo: addPrim has put the entry's earlier value into the packet's tag, so these two
// pointers are enough to take the packet out again.
struct Link {
    OT_TYPE* entry;
    const OT_TYPE* packet;
};

constexpr u32 FIRST_CAPACITY = 1024;
constexpr u32 POLYGON_GROUP_MASK = 0xE0;

u8 _gWide;
s32 _gScreenLeft;
s32 _gMinX, _gMaxX;
Link* _gLinks;
u32 _gLinkCount, _gLinkCapacity;

// Settles that the model stays: with the flag at 0 its later packets skip `record`, and
// cyModelCullEnd undoes nothing.
void _keepModel() {
    gModelCullRecords = 0;
    _gLinkCount = 0;
}

bool _makeRoom() {
    if (_gLinkCount < _gLinkCapacity) {
        return true;
    }
    const u32 capacity = _gLinkCapacity ? _gLinkCapacity * 2 : FIRST_CAPACITY;
    Link* const links = static_cast<Link*>(std::realloc(_gLinks, capacity * sizeof(Link)));
    if (links) {
        _gLinks = links;
        _gLinkCapacity = capacity;
    }
    return links;
}

} // namespace

s32 cyModelCullSetWide(s32 wide) {
    _gWide = wide != 0;
    return _gWide;
}

void cyModelCullBegin() {
    gModelCullRecords = _gWide;
    if (_gWide) {
        DRAWENV env;
        GetDrawEnv(&env);
        // The packets' points count from the drawing offset, so the left edge of the clip area is
        // brought to the same origin.
        _gScreenLeft = env.clip.x - env.ofs[0];
        _gLinkCount = 0;
        _gMinX = INT32_MAX;
        _gMaxX = INT32_MIN;
    }
}

void modelcull::record(OT_TYPE* entry, const void* packet) {
    const u8* const bytes = static_cast<const u8*>(packet);
    const u32 code = bytes[19];
    if ((code & POLYGON_GROUP_MASK) != POLYGON_CODE) {
        _keepModel();
        return;
    }
    const PolygonPacket polygon = polygonPacket(code);
    for (u32 corner = 0; corner < polygon.corners; corner++) {
        const s32 x = *reinterpret_cast<const s16*>(bytes + 20 + corner * polygon.cornerBytes);
        _gMinX = std::min(_gMinX, x);
        _gMaxX = std::max(_gMaxX, x);
    }
    // With the left edge at 0 and a width of 320, a model that spans 320 to 420 is unseen, while
    // one that starts at 319 is seen.
    const bool isSeen = _gMinX < _gScreenLeft + DISPLAY_WIDTH && _gMaxX >= _gScreenLeft;
    if (isSeen || !_makeRoom()) {
        _keepModel();
        return;
    }
    _gLinks[_gLinkCount++] = {entry, static_cast<const OT_TYPE*>(packet)};
}

void cyModelCullEnd() {
    if (gModelCullRecords) {
        // Newest first: if A and then B went into one entry, undoing B puts A back at the head,
        // and undoing A brings back what stood there before.
        while (_gLinkCount > 0) {
            const Link& link = _gLinks[--_gLinkCount];
            link.entry->tag = link.packet->tag;
        }
        gModelCullRecords = 0;
    }
}
