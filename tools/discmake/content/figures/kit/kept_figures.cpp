/*
 * Puts a figure's arrays into the build's store under an album name and a key made from all the
 * input, so that a changed figure, shift or surface gives another key.
 */
#include "discmake/content/figures/kit/kept_figures.h"

#include "discmake/content/kept.h"
#include "discmake/content/tables/array_content.h"
#include "figure_code.h"

#include <algorithm>
#include <functional>
#include <sstream>
#include <string>

namespace {

/// Tells all that its arrays come from.
std::string _keyOf(const Figure& figure, TextureShift shift, FigureSurface surface) {
    const auto hash = [](const auto& values) {
        const std::vector<u8> bytes = bytesOf(values);
        return std::hash<std::string_view>()({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    };
    std::ostringstream key;
    // Floats are written in hexadecimal, which loses no digits: even the smallest move of a joint
    // changes the key.
    key << std::hexfloat << FIGURE_CODE << ' ' << int{surface} << ' ' << hash(std::vector{shift});
    for (const auto& [parent, at, solid] : figure) {
        key << ' ' << parent << ' ' << at.x << ' ' << at.y << ' ' << at.z << ' ' << hash(solid);
    }
    return key.str();
}

} // namespace

RecordArrays keptFigureArrays(std::string_view name, const Figure& figure, TextureShift shift,
                              FigureSurface surface) {
    if (figure.empty()) {
        return {};
    }
    // A name may have a folder, so "a/b" becomes "figure_a_b". The lambda below holds references
    // and must run before this function returns.
    std::string album = "figure_" + std::string(name);
    std::ranges::replace(album, '/', '_');
    return kept(album, _keyOf(figure, shift, surface), [&] { return figureArrays(figure, shift, surface); });
}
