// Figures as the arrays of a model.
#include "discmake/content/figures/figure_kit.h"

#include "discmake/content/figures/figure_paint.h"
#include "discmake/content/tables/array_content.h"
#include "main/models/tmd_packets.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <map>

namespace {

// Normals are stored in fixed point, where 4096 stands for a length of 1. Places are stored
// unscaled.
constexpr float ONE = 4096;

// Halves go away from zero: 2.5 becomes 3 and -2.5 becomes -3. The value must fit 16 bits, as
// nothing is clamped.
s16 _rounded(float value) {
    return static_cast<s16>(std::lround(value));
}

/// Equal vectors are stored once.
class Vectors {
public:
    /// The byte offset by which elements name it.
    u32 add(Point p, float scale = 1) {
        // Vectors are compared after scaling and rounding, so places at 9.8 and 10.3 become one.
        const std::array<s16, 3> key = {_rounded(p.x * scale), _rounded(p.y * scale), _rounded(p.z * scale)};
        // The number offered is the size before the push, so it is the new vector's index. Numbers
        // run on through all parts, because beginPart() forgets the places but keeps the vectors.
        const auto [place, isNew] = mPlaces.try_emplace(key, static_cast<u32>(mVectors.size()));
        if (isNew) {
            mVectors.push_back({key[0], key[1], key[2], 0});
        }
        // A vector has 8 bytes, so the third one is named by 16.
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

/// A model's packets have 64 KB. A figure of a thousand faces and more does without the grain.
u32 _grainOf(const Figure& figure) {
    constexpr u32 PACKET_BYTES_MAX = 0xFF00;
    u32 bytes = 0;
    for (const FigurePart& part : figure) {
        for (const Face& face : part.solid) {
            // Counted as if textured, since the question is whether the grain still fits. The
            // answer holds for the whole figure, so quads and triangles agree.
            bytes += tmdPacketBytes(TMD_KIND_TEXTURED | (face.corners == 4 ? KIND_QUAD : KIND_TRIANGLE)).host;
        }
    }
    return bytes <= PACKET_BYTES_MAX ? u32{TMD_KIND_TEXTURED} : 0;
}

// Writes one record: a header of three words, then an element for each face with the kind's number
// of corners. The paints must be in the order of the solid's faces.
void _addRecord(const Solid& solid, const std::vector<FacePaint>& paints, u32 kind, Vectors& vertices,
                Vectors& normals, std::vector<u32>& stream) {
    const TmdElement shape = tmdElement(kind);
    const auto isOfKind = [&shape](const Face& face) { return face.corners == shape.corners; };
    const u32 count = static_cast<u32>(std::count_if(solid.begin(), solid.end(), isOfKind));
    // A kind without faces leaves no header behind.
    if (count == 0) {
        return;
    }
    // The third word has the words per element in its low half and the number of elements in its
    // high half. The count must be right, so it is taken before the faces are written.
    stream.insert(stream.end(), {kind, 0, shape.words | count << 16});
    // Counts the skipped faces too, because the same number picks the paint.
    for (size_t number = 0; number != solid.size(); number++) {
        const Face& face = solid[number];
        if (!isOfKind(face)) {
            continue;
        }
        std::array<u16, 8> references = {};
        for (u32 i = 0; i < shape.corners; i++) {
            // Elements have 16 bits for a byte offset, which is enough for 8192 vectors.
            references[i] = static_cast<u16>(vertices.add(face.at[i]));
            // Normals follow straight after the corners in use: at 3 to 5 for a triangle, at 4 to
            // 7 for a quad.
            references[shape.corners + i] = static_cast<u16>(normals.add(face.normals[i], ONE));
        }
        // Two references share a word, the first in the low half. They fill the words before the
        // colours: three for a triangle, four for a quad.
        for (u32 word = 0; word < shape.colorWord; word++) {
            stream.push_back(references[2 * word] | static_cast<u32>(references[2 * word + 1]) << 16);
        }
        const FacePaint& paint = paints[number];
        stream.insert(stream.end(), paint.colors, paint.colors + shape.colors);
        // The grain words have to be there exactly when the kind says so, or the next element
        // would be read from the wrong word.
        if (kind & TMD_KIND_TEXTURED) {
            stream.insert(stream.end(), std::begin(paint.grain.words), std::end(paint.grain.words));
        }
    }
}

} // namespace

// Builds the five arrays side by side, part by part, so that bones, vertex counts and groups of
// the stream have the same order. Only the bones hold places; vertices stay relative to their
// part.
RecordArrays figureArrays(const Figure& figure, TextureShift shift) {
    std::vector<TmdBone> skeleton;
    std::vector<u32> partVertices;
    std::vector<u32> stream;
    Vectors vertices, normals;
    const std::vector<std::vector<FacePaint>> paints = figurePaint(figure, shift);
    const u32 grain = _grainOf(figure);
    for (size_t number = 0; number != figure.size(); number++) {
        const FigurePart& part = figure[number];
        addBone(skeleton, {_rounded(part.at.x), _rounded(part.at.y), _rounded(part.at.z), 0},
                static_cast<s32>(part.parent));
        const size_t first = vertices.all().size();
        // Corners are shared within a part only, so each part owns an unbroken run of vertices and
        // its count is the growth since first. Normals aren't reset and are shared by the whole
        // figure.
        vertices.beginPart();
        for (const u32 kind : {KIND_QUAD | grain, KIND_TRIANGLE | grain}) {
            _addRecord(part.solid, paints[number], kind, vertices, normals, stream);
        }
        // A part without faces ends its group as well, which keeps groups and parts in step.
        stream.push_back(TMD_STREAM_GROUP_END);
        partVertices.push_back(static_cast<u32>(vertices.all().size() - first));
    }
    stream.push_back(TMD_STREAM_END);
    return {bytesOf(skeleton), bytesOf(partVertices), bytesOf(vertices.all()), bytesOf(normals.all()),
            bytesOf(stream)};
}

u32 bodyPart(const Figure& figure) {
    // Starts at 1 because the root names itself as parent. A figure with nothing hanging on its
    // root gets 0, the root itself.
    for (u32 part = 1; part < figure.size(); part++) {
        if (figure[part].parent == 0) {
            return part;
        }
    }
    return 0;
}

namespace {

struct Placed {
    Turn turn;
    Point at;
};

// Climbs to the root and turns each place by the parent's turn on the way back. Every chain of
// parents has to end in a part that is its own parent, and the posture needs a turn for each part.
Placed _placed(const Figure& figure, const Posture& posture, u32 part) {
    const FigurePart& own = figure[part];
    // The posture moves the body in place of the figure's own offset; in a figure of one part that
    // is the root.
    const Point at = part == bodyPart(figure) ? posture.body : own.at;
    if (own.parent == part) {
        return {posture.turns[part], at};
    }
    const Placed parent = _placed(figure, posture, own.parent);
    // The place takes only the parent's turn; the part's own turn acts on its corners and
    // children.
    return {parent.turn * posture.turns[part], parent.at + parent.turn * at};
}

} // namespace

std::vector<Point> partPlaces(const Figure& figure, const Posture& posture) {
    std::vector<Point> places;
    for (u32 part = 0; part < figure.size(); part++) {
        places.push_back(_placed(figure, posture, part).at);
    }
    return places;
}

// The lowest point has the greatest y, as heights grow downwards. A lowest corner at y -50 gives a
// clearance of 50, one at 30 gives -30. Without any faces the result is 1e9.
float clearance(const Figure& figure, const Posture& posture) {
    float lowest = -1e9f;
    for (u32 part = 0; part < figure.size(); part++) {
        const Placed placed = _placed(figure, posture, part);
        for (const Face& face : figure[part].solid) {
            for (u32 i = 0; i < face.corners; i++) {
                lowest = std::max(lowest, (placed.at + placed.turn * face.at[i]).y);
            }
        }
    }
    return -lowest;
}

// The lists are made on first use: content files register themselves before main() in no set order.
namespace {

struct FigureMaker {
    Figure (*make)();
    TextureShift shift;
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

// The registry keeps a view of the name, not a copy, so the text must outlive it, as a literal
// does. A second figure of the same name replaces the first.
FigureContent::FigureContent(std::string_view name, Figure (*make)(), TextureShift shift) {
    _figures()[name] = {make, shift};
}
ClipContent::ClipContent(std::string_view name, RecordArrays (*make)()) {
    _clips()[name] = make;
}

namespace {

/// As many parts as the module asks for: joints without a solid may be added or left out.
bool _fitParts(Figure& figure, size_t parts) {
    // Only empty parts at the end can go. Asked for 18 parts, a figure of 20 loses its last two if
    // both are empty; a part with faces stops this, and the result is false.
    while (figure.size() > parts && figure.back().solid.empty()) {
        figure.pop_back();
    }
    while (figure.size() < parts) {
        // Added parts sit on the root and have no faces, so they change the count but not the
        // look.
        figure.push_back({0, {}});
    }
    return figure.size() == parts;
}

} // namespace

std::vector<std::string_view> figureNames() {
    std::vector<std::string_view> names;
    for (const auto& [name, maker] : _figures()) {
        names.push_back(name);
    }
    return names;
}
// Runs the maker anew on each call; an unknown name gives an empty figure.
Figure figureNamed(std::string_view name) {
    const auto figure = _figures().find(name);
    return figure != _figures().end() ? figure->second.make() : Figure();
}
TextureShift figureShift(std::string_view name) {
    const auto figure = _figures().find(name);
    return figure != _figures().end() ? figure->second.shift : TextureShift();
}
// Takes the figure with the parts it has; only recordContent() fits them to a module.
RecordArrays figureContent(std::string_view name) {
    const Figure figure = figureNamed(name);
    return figure.empty() ? RecordArrays() : figureArrays(figure, figureShift(name));
}
RecordArrays clipContent(std::string_view name) {
    const auto clip = _clips().find(name);
    return clip != _clips().end() ? clip->second() : RecordArrays();
}

// A name for which nothing was made gives empty arrays without a message. A model without a figure
// takes the second branch too and leaves there with an empty clip.
RecordArrays recordContent(const CyRecordBinding& record) {
    const std::string_view key = record.key;
    const std::string_view name = key.substr(key.rfind('/') + 1); // the whole key where it has no folder
    // A record that gives no parts, or a negative number, counts as having one.
    const size_t parts = static_cast<size_t>(std::max(record.parts, 1));
    const auto made = _figures().find(name);
    if (record.kind == CY_RECORD_MODEL && made != _figures().end()) {
        if (Figure figure = made->second.make(); _fitParts(figure, parts)) {
            return figureArrays(figure, made->second.shift);
        }
    } else if (RecordArrays clip = record.kind == CY_RECORD_CLIP ? clipContent(name) : RecordArrays();
               clip.empty() || clip[CY_CLIP_TRACK_STARTS].size() == parts * sizeof(u16)) {
        return clip;
    }
    // Reached by a figure that couldn't be fitted, or by a clip whose track starts don't match: 19
    // parts need 19 starts of two bytes, 38 in all.
    std::fprintf(stderr, "[discmake] %s: its module asks for %zu parts, the figure has others\n", record.key,
                 parts);
    return {};
}
