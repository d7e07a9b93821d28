// Finds the movies and scenes of the open folder and of the common archive.
#include "main/disc/cdqueue.h"
#include "main/disc/stream.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr s16 KIND_MOVIE = 1;
constexpr s16 NO_SLOT = -1;

/// Slots of the common archive are numbered behind those of the folder.
constexpr s32 FOLDER_SLOTS = std::size(gStreamSlots);
// Valid indices run from 0 up to, but not including, this.
constexpr s32 ALL_SLOTS = FOLDER_SLOTS + std::size(gFsStage0StreamSlots);

/// The first of the folder's slots that holds such a movie.
template <typename Accepts> s16 _findMovie(const GameLocationKey& location, Accepts accepts) {
    for (s16 i = 0; i < FOLDER_SLOTS; i++) {
        const StreamSlot& slot = gStreamSlots[i];
        // A slot with room state 0 fits every state. The first match wins, so such a slot hides a
        // more exact one behind it.
        const u16 roomState = slot.key.fields.group;
        // A start sector of 0 marks a slot without a stream.
        if (slot.kind == KIND_MOVIE && slot.startSector && slot.key.fields.id == location.view &&
            (roomState == 0 || roomState == location.roomState) && accepts(slot)) {
            return i;
        }
    }
    return NO_SLOT;
}

} // namespace

s16 streamFindMovieSlot(const GameLocationKey* location, s32 subId, s32 requireView) {
    return _findMovie(*location, [=](const StreamSlot& slot) {
        // With requireView at 0, movies with and without the view flag are both accepted.
        return slot.subId == subId && (!requireView || slot.data.movie.viewStream);
    });
}

s16 streamFindViewMovieSlot(const GameLocationKey* location) {
    // Unlike streamFindMovieSlot(), takes any subId.
    return _findMovie(*location, [](const StreamSlot& slot) { return slot.data.movie.viewStream != 0; });
}

s32 streamHasLoadedViewMovie(const GameLocationKey* location) {
    return streamFindViewMovieSlot(location) != NO_SLOT;
}

bool streamAreaHasRepeatingMovie() {
    // Looks through the whole folder regardless of view and room state, but not through the common
    // archive.
    return std::any_of(std::begin(gStreamSlots), std::end(gStreamSlots), [](const StreamSlot& slot) {
        return slot.kind == KIND_MOVIE && slot.startSector && slot.data.movie.viewStream &&
               slot.data.movie.loopMode;
    });
}

StreamSlot* streamGetSlot(s32 index) {
    if (index < 0 || index >= ALL_SLOTS) {
        return nullptr;
    }
    // Index FOLDER_SLOTS is thus entry 0 of the common archive.
    return index < FOLDER_SLOTS ? &gStreamSlots[index] : &gFsStage0StreamSlots[index - FOLDER_SLOTS];
}

s32 streamGetFrameLimit(s32 index) {
    const StreamSlot* const slot = streamGetSlot(index);
    return slot ? slot->data.movie.frameLimit : 0;
}

s32 streamSelectScene(s32 group, s32 id, s32 subId, s32) {
    // Cleared first, so a failed search leaves no earlier scene selected.
    gCdCmdQueue.sceneStream = nullptr;
    // The folder comes first, so its scene wins over one with the same numbers in the common
    // archive.
    for (s32 i = 0; i < ALL_SLOTS; i++) {
        StreamSlot* const slot = streamGetSlot(i);
        // Whatever is not a movie counts as a scene. The group must match exactly; 0 is no
        // wildcard here.
        if (slot->kind != KIND_MOVIE && slot->startSector && slot->key.fields.group == group &&
            slot->key.fields.id == id && slot->subId == subId) {
            gCdCmdQueue.sceneStream = slot;
            return i;
        }
    }
    return NO_SLOT;
}
