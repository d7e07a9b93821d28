/*
 * Hands out the covers where they lie in host memory, without a copy, or an empty span when their
 * head doesn't fit the current location.
 */
#include "gameplay/views/picture_covers.h"

#include "main/tasks/session.h"
#include "vantic/host_memory.h"

std::span<const SpriteSource> pictureCovers() {
    const u8* const place = gHostRam + PICTURE_COVERS_ADDRESS % HOST_RAM_BYTES;
    const auto& head = *reinterpret_cast<const PictureCoversHead*>(place);
    const GameLocationKey& location = gGameSession->location;
    // Picture 0 is refused first, since the mapped index is also 0 without a view.
    const bool isShown = head.picture && head.stage == location.stage && head.area == location.area &&
                         head.picture == viewGetMappedIndex() && head.count <= PICTURE_COVERS_MAX;
    return {reinterpret_cast<const SpriteSource*>(place + sizeof head), isShown ? head.count : 0};
}
