// Figures as the arrays of a model.
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/figures/kit/figure_paint.h"
#include "discmake/content/tables/array_content.h"
#include "main/models/angles.h"
#include "main/models/tmd_packets.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <limits>
#include <map>
#include <span>

namespace {

// Halves go away from zero. The result must fit 16 signed bits, so places and scaled normals have
// to stay within about 32767.
s16 _rounded(float value) {
    return static_cast<s16>(std::lround(value));
}

/// Equal vectors are stored once.
class Vectors {
public:
    /// The byte offset by which elements name it.
    u32 add(Point p, float scale = 1) {
        // Vectors are compared after scaling and rounding, so 9.8 and 10.2 both become 10 and
        // share one entry.
        const std::array<s16, 3> key = {_rounded(p.x * scale), _rounded(p.y * scale), _rounded(p.z * scale)};
        const auto [place, isNew] = mPlaces.try_emplace(key, static_cast<u32>(mVectors.size()));
        if (isNew) {
            mVectors.push_back({key[0], key[1], key[2], 0});
        }
        // An SVECTOR has 8 bytes, so the third vector is named by 16. The caller keeps this offset
        // in 16 bits, which leaves room for 8192 vectors in the whole model.
        return place->second * sizeof(SVECTOR);
    }
    /// The next part has vectors of its own.
    void beginPart() { mPlaces.clear(); }
    const std::vector<SVECTOR>& all() const { return mVectors; }

private:
    std::map<std::array<s16, 3>, u32> mPlaces;
    std::vector<SVECTOR> mVectors;
};

/// Lit and coloured at each corner.
constexpr u32 KIND_TRIANGLE = TMD_KIND_CORNER_NORMALS | TMD_KIND_CORNER_COLORS;
constexpr u32 KIND_QUAD = KIND_TRIANGLE | TMD_KIND_QUAD;

/// Lit alone: the grain is all that its body shows.
constexpr u32 KIND_CLOAKED =
    TMD_KIND_LAYERED | TMD_KIND_TEXTURED | TMD_KIND_CORNER_NORMALS | TMD_KIND_NEUTRAL;

constexpr u32 _kindOf(const Face& face) {
    return face.corners == 4 ? KIND_QUAD : KIND_TRIANGLE;
}

// The cross product gives the area of a parallelogram, which a triangle halves: sides of 10 and 20
// at a right angle give 200 for four corners and 100 for three. The fourth corner itself is not
// looked at.
float _areaOf(const Face& face) {
    const Point side = face.at[1] - face.at[0];
    return length(cross(side, face.at[2] - face.at[0])) * (face.corners == 4 ? 1 : 0.5f);
}

/// The smallest face that has a grain: a model's packets have 64 KB, so of a thousand faces and more the
/// little ones are smooth.
float _leastGrained(const Figure& figure) {
    constexpr u32 PACKET_BYTES_MAX = 0xFF00;
    std::vector<std::pair<float, u32>> grains; // what each takes more than a smooth face
    // Every face is first counted as smooth; then the largest are given their grain one by one
    // until the next would not fit.
    u32 bytes = 0;
    for (const FigurePart& part : figure) {
        for (const Face& face : part.solid) {
            const u32 smooth = tmdPacketBytes(_kindOf(face)).host;
            bytes += smooth;
            grains.emplace_back(_areaOf(face),
                                tmdPacketBytes(TMD_KIND_TEXTURED | _kindOf(face)).host - smooth);
        }
    }
    std::ranges::sort(grains, std::greater<>());
    for (const auto& [area, more] : grains) {
        bytes += more;
        if (bytes > PACKET_BYTES_MAX) {
            // The limit lies just above the area that did not fit, because faces are compared with
            // >=. Faces of equal area are thus treated alike: of 50, 40, 40 and 10, if the second
            // 40 is too much, only the 50 has a grain.
            return std::nextafter(area, std::numeric_limits<float>::max());
        }
    }
    return 0;
}

/// As the grain makes it.
u32 _lighter(u32 from) {
    // Smooth faces lack the grain's brightening, so their colours take it here, or they would
    // stand out beside grained ones. Each channel stops at 255, and bits above the lowest 24 are
    // dropped.
    const auto level = [from](u32 shift) {
        return static_cast<u32>(std::min(static_cast<float>(from >> shift & 0xFF) * GRAIN_LIGHT, 255.0f));
    };
    return color(level(0), level(8), level(16));
}

void _addRecord(const Solid& solid, const std::vector<FacePaint>& paints, u32 kind, float leastGrained,
                Vectors& vertices, Vectors& normals, std::vector<u32>& stream) {
    const TmdElement shape = tmdElement(kind);
    // A cloaked face is chosen by its corners alone. Otherwise the area decides on the grain too,
    // so each face matches just one of the opaque kinds and is written once.
    const auto isOfKind = [=](const Face& face) {
        if (kind & TMD_KIND_LAYERED) {
            return face.corners == tmdElement(kind).corners;
        }
        const u32 grain = _areaOf(face) >= leastGrained ? u32{TMD_KIND_TEXTURED} : 0;
        return (_kindOf(face) | grain) == kind;
    };
    // The count stands in the header ahead of the faces, so they are gone through twice, and both
    // passes must use the same test.
    const u32 count = static_cast<u32>(std::count_if(solid.begin(), solid.end(), isOfKind));
    if (count == 0) {
        return;
    }
    stream.insert(stream.end(), {kind, 0, shape.words | count << 16});
    for (size_t number = 0; number != solid.size(); number++) {
        const Face& face = solid[number];
        if (!isOfKind(face)) {
            continue;
        }
        // Vertices come first and normals after them; four corners fill all eight places.
        std::array<u16, 8> references = {};
        for (u32 i = 0; i < shape.corners; i++) {
            references[i] = static_cast<u16>(vertices.add(face.at[i]));
            // Scaled before rounding, as components of at most 1 would otherwise end up as -1, 0
            // or 1.
            references[shape.corners + i] = static_cast<u16>(normals.add(face.normals[i], ONE * LAMP_SHARE));
        }
        // Two references share a word, the earlier in the low half.
        for (u32 word = 0; word < shape.colorWord; word++) {
            stream.push_back(references[2 * word] | static_cast<u32>(references[2 * word + 1]) << 16);
        }
        const FacePaint& paint = paints[number];
        for (u32 i = 0; i != shape.colors; i++) {
            stream.push_back(kind & TMD_KIND_TEXTURED ? paint.colors[i] : _lighter(paint.colors[i]));
        }
        if (kind & TMD_KIND_TEXTURED) {
            stream.insert(stream.end(), std::begin(paint.grain.words), std::end(paint.grain.words));
        }
    }
}

} // namespace

// Bones, vertex counts and groups of the stream all follow the order of the figure's parts. A part
// without faces still adds one of each, so that the numbers keep matching.
RecordArrays figureArrays(const Figure& figure, TextureShift shift, FigureSurface surface) {
    constexpr u32 CLOAKED[] = {KIND_CLOAKED | TMD_KIND_QUAD, KIND_CLOAKED};
    constexpr u32 OPAQUE[] = {KIND_QUAD | TMD_KIND_TEXTURED, KIND_TRIANGLE | TMD_KIND_TEXTURED, KIND_QUAD,
                              KIND_TRIANGLE};
    const std::span<const u32> kinds =
        surface == FIGURE_CLOAKED ? std::span<const u32>(CLOAKED) : std::span<const u32>(OPAQUE);
    std::vector<TmdBone> skeleton;
    std::vector<u32> partVertices;
    std::vector<u32> stream;
    Vectors vertices, normals;
    const std::vector<std::vector<FacePaint>> paints = figurePaint(figure, shift);
    const float leastGrained = _leastGrained(figure);
    for (size_t number = 0; number != figure.size(); number++) {
        const FigurePart& part = figure[number];
        addBone(skeleton, {_rounded(part.at.x), _rounded(part.at.y), _rounded(part.at.z), 0},
                static_cast<s32>(part.parent));
        // Only the lookup is cleared, not the vectors, so offsets run on through the model. Were a
        // vertex shared with an earlier part, it would be missing from this part's count. Normals
        // are not counted by part and may be shared.
        const size_t first = vertices.all().size();
        vertices.beginPart();
        for (const u32 kind : kinds) {
            _addRecord(part.solid, paints[number], kind, leastGrained, vertices, normals, stream);
        }
        stream.push_back(TMD_STREAM_GROUP_END);
        partVertices.push_back(static_cast<u32>(vertices.all().size() - first));
    }
    stream.push_back(TMD_STREAM_END);
    return {bytesOf(skeleton), bytesOf(partVertices), bytesOf(vertices.all()), bytesOf(normals.all()),
            bytesOf(stream)};
}
