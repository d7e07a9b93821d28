// The list of all content sources.
#include "discmake/content/content.h"

#include "discmake/content/rooms/placed_actors.h"
#include "discmake/content/rooms/video_memory.h"

#include <vector>

namespace {

std::vector<void (*)(DiscBuilder&)>& _sources(ContentKind kind) {
    static std::vector<void (*)(DiscBuilder&)> files, streams;
    return kind == ContentKind::STREAMS ? streams : files;
}

void _add(DiscBuilder& discs, ContentKind kind) {
    for (const auto add : _sources(kind)) {
        add(discs);
    }
}

} // namespace

DiscContent::DiscContent(void (*add)(DiscBuilder& discs), ContentKind kind) {
    _sources(kind).push_back(add);
}

void contentAddFiles(DiscBuilder& discs) {
    contentAddArrays(discs);
    _add(discs, ContentKind::FILES);
    needActorFiles(discs);
    checkVideoMemory(discs);
}

void contentAddAll(DiscBuilder& discs) {
    contentAddFiles(discs);
    _add(discs, ContentKind::STREAMS);
}
