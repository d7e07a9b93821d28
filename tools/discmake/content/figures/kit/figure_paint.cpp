// Light that doesn't reach a corner because other faces are near it, as the figure stands at rest.
#include "discmake/content/figures/kit/figure_paint.h"

#include <algorithm>
#include <array>
#include <map>

namespace {

/// A face as it takes light away from others.
struct Shade {
    // The middle of the face, in the figure's space and not the part's.
    Point at, normal;
    float area;
};

// Adds up the offsets to the root without any turns, as the figure is at rest.
Point _placeOf(const Figure& figure, u32 part) {
    const FigurePart& own = figure[part];
    return own.parent == part ? own.at : own.at + _placeOf(figure, own.parent);
}

std::vector<Shade> _shadesOf(const Figure& figure, const std::vector<Point>& places) {
    std::vector<Shade> shades;
    for (size_t part = 0; part != figure.size(); part++) {
        for (const Face& face : figure[part].solid) {
            Point middle;
            for (u32 i = 0; i != face.corners; i++) {
                middle = middle + face.at[i] * (1.0f / static_cast<float>(face.corners));
            }
            const Point first = cross(face.at[1] - face.at[0], face.at[2] - face.at[0]);
            // A face of four corners counts as two triangles, and one of three adds nothing here.
            // Half of both lengths is the area.
            const Point second =
                face.corners == 4 ? cross(face.at[2] - face.at[3], face.at[1] - face.at[3]) : Point();
            shades.push_back({places[part] + middle, unit(first), (length(first) + length(second)) / 2});
        }
    }
    return shades;
}

/// How much of the sky over a corner is covered, from 0 on. What is farther than `reach` doesn't count.
float _cover(Point at, Point normal, const std::vector<Shade>& shades, float reach) {
    float cover = 0;
    for (const Shade& shade : shades) {
        const Point way = shade.at - at;
        const float square = dot(way, way), over = dot(way, normal);
        // Whatever lies level with the corner or behind its surface covers none of its sky.
        if (square >= reach * reach || over <= 0) {
            continue;
        }
        // The 1 keeps the divisions steady when a face's middle is almost at the corner.
        const float distance = std::sqrt(square) + 1;
        const float facing = -dot(way, shade.normal) / distance;
        if (facing <= 0) {
            continue; // seen from within: a joint that only shows when it bends
        }
        // Falls to 0 at the reach, so that no face drops out with a visible step; at half the
        // reach it is 0.75. The area in the divisor below keeps a near face from growing without
        // bounds.
        const float fade = 1 - square / (reach * reach);
        cover += fade * shade.area * (over / distance) * facing /
                 (std::numbers::pi_v<float> * square + shade.area);
    }
    return cover;
}

/// From -1 to 1, smooth over about `size` units.
float _patches(Point at, float size) {
    // The inner sine bends the stripes of the outer one. The same place gives the same value, so
    // faces that share a corner agree on it.
    const auto wave = [size](float along, float other) {
        return std::sin(along / size * 2.1f + 1.7f * std::sin(other / size * 1.3f));
    };
    return (wave(at.x, at.y) + wave(at.y, at.z) + wave(at.z, at.x)) / 3;
}

/// Colours of skins run into one another; what is sewn or forged has edges.
bool _grows(const Face& face) {
    const Material material = materialOf(face.color);
    return material != Material::SMOOTH && material != Material::CLOTH && material != Material::METAL;
}

/// What the faces around a corner have together.
class Blends {
public:
    // Sums colours by place within one solid, so nothing blends across parts. Faces that don't
    // grow are left out, and so don't stain their neighbours.
    explicit Blends(const Solid& solid) {
        for (const Face& face : solid) {
            for (u32 i = 0; i != face.corners && _grows(face); i++) {
                Sum& sum = mSums[keyOf(face.at[i])];
                sum.color = sum.color + levelsOf(face.color);
                sum.count++;
            }
        }
    }
    u32 colorAt(const Face& face, u32 corner) const {
        if (!_grows(face)) {
            return face.color;
        }
        // The constructor has made an entry for each corner of a growing face, so at() finds it as
        // long as the face is from the same solid. Levels of 200 and 100 meet at 150.
        const Sum& sum = mSums.at(keyOf(face.at[corner]));
        const Point mean = sum.color * (1 / sum.count);
        return color(static_cast<u32>(mean.x), static_cast<u32>(mean.y), static_cast<u32>(mean.z));
    }

private:
    struct Sum {
        Point color;
        float count = 0;
    };
    // Whole units let corners meet in spite of small rounding differences: 9.6 and 10.4 both
    // become 10.
    static std::array<s32, 3> keyOf(Point at) {
        return {static_cast<s32>(std::lround(at.x)), static_cast<s32>(std::lround(at.y)),
                static_cast<s32>(std::lround(at.z))};
    }
    static Point levelsOf(u32 from) {
        return {static_cast<float>(from & 0xFF), static_cast<float>(from >> 8 & 0xFF),
                static_cast<float>(from >> 16 & 0xFF)};
    }

    std::map<std::array<s32, 3>, Sum> mSums;
};

/// Dark colours lose more than bright ones: shadows on skin are red, and not grey.
u32 _tinted(u32 from, float light) {
    const auto level = [=](u32 shift) {
        const float full = static_cast<float>(from >> shift & 0xFF);
        // The exponent goes from 1.25 for black to 0.75 for full levels. At a light of 0.66, 255
        // becomes 186, or 73%, but 51 becomes 31, or 62%. Light can be above 1, hence the clamp.
        return static_cast<u32>(std::clamp(full * std::pow(light, 1.25f - full / 510), 0.0f, 255.0f));
    };
    return color(level(0), level(8), level(16));
}

/// Of the box around all that stands at rest, the longest side.
float _sizeOf(const Figure& figure, const std::vector<Point>& places) {
    Point low = {1e9f, 1e9f, 1e9f}, high = low * -1;
    for (size_t part = 0; part != figure.size(); part++) {
        for (const Face& face : figure[part].solid) {
            for (u32 i = 0; i != face.corners; i++) {
                const Point at = places[part] + face.at[i];
                low = {std::min(low.x, at.x), std::min(low.y, at.y), std::min(low.z, at.z)};
                high = {std::max(high.x, at.x), std::max(high.y, at.y), std::max(high.z, at.z)};
            }
        }
    }
    // Without any corner the differences are negative, and the 0 takes their place.
    return std::max({high.x - low.x, high.y - low.y, high.z - low.z, 0.0f});
}

} // namespace

// Places and shades of the whole figure come first, because a corner can be covered by faces of
// other parts. The result keeps the order of parts and faces. Each corner goes through all shades,
// so the work grows with the square of the number of faces.
std::vector<std::vector<FacePaint>> figurePaint(const Figure& figure, TextureShift shift) {
    std::vector<Point> places;
    for (u32 part = 0; part != figure.size(); part++) {
        places.push_back(_placeOf(figure, part));
    }
    const std::vector<Shade> shades = _shadesOf(figure, places);
    const float size = _sizeOf(figure, places), reach = size * 0.14f;
    // A size of 900 gives 5; below 540 it stays at 3, and above 1800 at 10.
    const float texel = std::clamp(size / 180, 3.0f, 10.0f);
    std::vector<std::vector<FacePaint>> paints(figure.size());
    for (size_t part = 0; part != figure.size(); part++) {
        const Blends blends(figure[part].solid);
        for (const Face& face : figure[part].solid) {
            FacePaint& paint = paints[part].emplace_back(FacePaint{{}, grainPlace(face, texel, shift)});
            for (u32 i = 0; i != face.corners; i++) {
                const Point at = places[part] + face.at[i];
                const float cover = _cover(at, face.normals[i], shades, reach);
                // Y points down, so this is above 0 for what faces the floor, which loses up to
                // 28% of its light.
                const float below = std::max(face.normals[i].y, 0.0f);
                const float uneven = (_grows(face) ? 0.11f : 0.05f) * _patches(at, reach);
                // An open corner starts at 1.14, a cover of 0.2 gives 0.78, and from about 0.32 on
                // it stays at 0.66. So the light is above 0, as the power in _tinted() needs.
                const float light =
                    std::max(1.14f / (1 + 2.3f * cover), 0.66f) * (1 - 0.28f * below) * (1 + uneven);
                paint.colors[i] = _tinted(blends.colorAt(face, i), light);
            }
        }
    }
    return paints;
}
