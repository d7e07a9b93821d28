// Which figures and clips there are, and whose model or clip each of them is.
#include "discmake/content/figures/kit/creature_moves.h"
#include "discmake/content/figures/kit/figure_by_itself.h"
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/figures/kit/kept_figures.h"

#include <algorithm>
#include <cstdio>
#include <map>

// The lists are made on first use: content files register themselves before main() in no set order.
namespace {

struct FigureMaker {
    Figure (*make)();
    TextureShift shift;
    FigureSurface surface;
};
using Figures = std::map<std::string_view, FigureMaker>;
using Clips = std::map<std::string_view, RecordArrays (*)()>;

Figures& _figures() {
    static Figures figures;
    return figures;
}
Clips& _clips() {
    static Clips clips;
    return clips;
}

} // namespace

FigureContent::FigureContent(std::string_view name, Figure (*make)(), TextureShift shift,
                             FigureSurface surface) {
    _figures()[name] = {make, shift, surface};
}
ClipContent::ClipContent(std::string_view name, RecordArrays (*make)()) {
    _clips()[name] = make;
}

namespace {

/// As many parts as the module asks for: joints without a solid may be added or left out.
bool _fitParts(Figure& figure, size_t parts) {
    while (figure.size() > parts && figure.back().solid.empty()) {
        figure.pop_back();
    }
    while (figure.size() < parts) {
        figure.push_back({0, {}});
    }
    return figure.size() == parts;
}

/// With its folder, where content names that.
std::string_view _nameIn(std::string_view key) {
    const std::string_view withFolder = key.substr(key.find('/') + 1); // the whole key where it has none
    return _figures().contains(withFolder) || _clips().contains(withFolder) ? withFolder
                                                                            : key.substr(key.rfind('/') + 1);
}
/// Who is in several modules looks the same in all, though only one of them has the short name.
std::string_view _figureNameIn(std::string_view key) {
    const std::string_view name = _nameIn(key);
    const size_t end = name.rfind("_g");
    if (_figures().contains(name) || end == name.npos) {
        return name;
    }
    const std::string_view shortName = name.substr(end);
    return _figures().contains(shortName) ? shortName : shortName.substr(1);
}

FigureSurface _surfaceOf(std::string_view name) {
    const auto figure = _figures().find(name);
    return figure != _figures().end() ? figure->second.surface : FIGURE_OPAQUE;
}

} // namespace

std::vector<std::string_view> figureNames() {
    std::vector<std::string_view> names;
    for (const auto& [name, maker] : _figures()) {
        names.push_back(name);
    }
    return names;
}
Figure figureNamed(std::string_view name) {
    const auto figure = _figures().find(name);
    return figure != _figures().end() ? figure->second.make() : Figure();
}
TextureShift figureShift(std::string_view name) {
    const auto figure = _figures().find(name);
    return figure != _figures().end() ? figure->second.shift : TextureShift();
}
RecordArrays figureContent(std::string_view name) {
    return keptFigureArrays(name, figureNamed(name), figureShift(name), _surfaceOf(name));
}
RecordArrays clipContent(std::string_view name) {
    const auto clip = _clips().find(name);
    return clip != _clips().end() ? clip->second() : RecordArrays();
}

Figure figureOf(const CyRecordBinding& model) {
    const auto made = _figures().find(_figureNameIn(model.key));
    if (made == _figures().end()) {
        return figureByItself(model);
    }
    Figure figure = made->second.make();
    return _fitParts(figure, static_cast<size_t>(std::max(model.parts, 1))) ? figure : Figure();
}

RecordArrays recordContent(const CyRecordBinding& record) {
    const std::string_view name =
        record.kind == CY_RECORD_MODEL ? _figureNameIn(record.key) : _nameIn(record.key);
    const size_t parts = static_cast<size_t>(std::max(record.parts, 1));
    if (record.kind == CY_RECORD_MODEL) {
        if (const Figure figure = figureOf(record); !figure.empty() || !_figures().contains(name)) {
            return keptFigureArrays(name, figure, figureShift(name), _surfaceOf(name));
        }
    } else if (record.kind == CY_RECORD_CLIP) {
        RecordArrays clip = _clips().contains(name) ? clipContent(name) : clipByItself(record);
        if (clip.empty() || clip[CY_CLIP_TRACK_STARTS].size() == parts * sizeof(u16)) {
            return clip;
        }
    } else {
        return {};
    }
    std::fprintf(stderr, "[discmake] %s: its module asks for %zu parts, the figure has others\n", record.key,
                 parts);
    return {};
}
