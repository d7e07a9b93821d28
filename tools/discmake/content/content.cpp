// The list of all content sources.
#include "discmake/content/content.h"

#include "discmake/content/all_cores.h"
#include "discmake/content/in_order.h"
#include "discmake/content/rooms/kit/placed_actors.h"
#include "discmake/content/rooms/kit/views/video_memory.h"

#include <string_view>
#include <tuple>
#include <utility>
#include <vector>

namespace {

struct Source {
    ContentKind kind;
    std::string_view path;
    void (*add)(DiscBuilder&);

    /// By the file's name alone, so that moving it to another folder changes no disc.
    auto place() const { return std::tuple(kind, path.substr(path.rfind('/') + 1), path); }
};

std::vector<Source>& _sources() {
    static std::vector<Source> sources;
    return sources;
}

/// They work side by side, and what they made is joined in their order. Those that take longest come last,
/// and begin first.
void _addAll(DiscBuilder& discs, std::vector<Source> sources) {
    sources.push_back({.kind = {}, .path = {}, .add = contentAddArrays});
    std::vector<DiscBuilder> parts(sources.size());
    onAllCores(parts.size(), [&](size_t i) {
        const size_t last = parts.size() - 1 - i;
        sources[last].add(parts[last]);
    });
    for (DiscBuilder& part : parts) {
        discs.join(std::move(part));
    }
    needActorFiles(discs);
    checkVideoMemory(discs);
}

} // namespace

DiscContent::DiscContent(void (*add)(DiscBuilder& discs), ContentKind kind,
                         const std::source_location& from) {
    insertInOrder(_sources(), {kind, from.file_name(), add}, &Source::place);
}

void contentAddFiles(DiscBuilder& discs) {
    std::vector<Source> files = _sources();
    std::erase_if(files, [](const Source& source) { return source.kind == ContentKind::STREAMS; });
    _addAll(discs, std::move(files));
}

void contentAddAll(DiscBuilder& discs) {
    _addAll(discs, _sources());
}
