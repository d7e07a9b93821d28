// The list of all content sources.
#include "discmake/content/content.h"

#include "discmake/content/all_cores.h"
#include "discmake/content/rooms/kit/placed_actors.h"
#include "discmake/content/rooms/kit/views/video_memory.h"

#include <utility>
#include <vector>

namespace {

using Sources = std::vector<void (*)(DiscBuilder&)>;

Sources& _sources(ContentKind kind) {
    static Sources files, streams;
    return kind == ContentKind::STREAMS ? streams : files;
}

/// They work side by side, and what they made is joined in their order. Those that take longest come last,
/// and begin first.
void _addAll(DiscBuilder& discs, Sources sources) {
    sources.push_back(contentAddArrays);
    std::vector<DiscBuilder> parts(sources.size());
    onAllCores(parts.size(), [&](size_t i) {
        const size_t last = parts.size() - 1 - i;
        sources[last](parts[last]);
    });
    for (DiscBuilder& part : parts) {
        discs.join(std::move(part));
    }
    needActorFiles(discs);
    checkVideoMemory(discs);
}

} // namespace

DiscContent::DiscContent(void (*add)(DiscBuilder& discs), ContentKind kind) {
    _sources(kind).push_back(add);
}

void contentAddFiles(DiscBuilder& discs) {
    _addAll(discs, _sources(ContentKind::FILES));
}

void contentAddAll(DiscBuilder& discs) {
    Sources all = _sources(ContentKind::FILES);
    const Sources& streams = _sources(ContentKind::STREAMS);
    all.insert(all.end(), streams.begin(), streams.end());
    _addAll(discs, std::move(all));
}
