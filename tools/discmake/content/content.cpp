// The list of all content sources.
#include "discmake/content/content.h"

#include "discmake/content/rooms/video_memory.h"

#include <vector>

namespace {

std::vector<void (*)(DiscBuilder&)>& _sources() {
    static std::vector<void (*)(DiscBuilder&)> sources;
    return sources;
}

} // namespace

DiscContent::DiscContent(void (*add)(DiscBuilder& discs)) {
    _sources().push_back(add);
}

void contentAddAll(DiscBuilder& discs) {
    contentAddArrays(discs);
    for (const auto add : _sources()) {
        add(discs);
    }
    checkVideoMemory(discs);
}
