/*
 * Builds models in memory for tests, either record by record or from the byte arrays of the disc
 * maker. The vectors of a MadeModel own the data, and finish() ends the stream, points `source` at
 * them and adds up the buffer sizes. Vectors that grow afterwards may move, so finish() has to be
 * called again after a change.
 */
#include "main/models/model_fixture.h"

#include "discmake/content/figures/figures.h"
#include "main/models/tmd_stream.h"
#include "port/assets/asset_records.h"

#include <cstring>

namespace {

// Bytes that do not fill a whole element at the end are dropped.
template <typename Element> void _copyInto(std::vector<Element>& elements, const std::vector<u8>& bytes) {
    elements.resize(bytes.size() / sizeof(Element));
    std::memcpy(elements.data(), bytes.data(), elements.size() * sizeof(Element));
}

} // namespace

// The third header word holds the words per element in its low half and the element count in its
// high half: two elements of five words give 0x00020005. The stride comes from the first element,
// so the others must be as long.
void MadeModel::add(u32 kind, const std::vector<std::vector<u32>>& elements) {
    const u32 stride = elements.empty() ? 0 : static_cast<u32>(elements[0].size());
    stream.insert(stream.end(), {kind, 0, stride | static_cast<u32>(elements.size()) << 16});
    for (const std::vector<u32>& element : elements) {
        stream.insert(stream.end(), element.begin(), element.end());
    }
}

TmdSource* MadeModel::finish() {
    if (stream.empty() || stream.back() != TMD_STREAM_END) {
        stream.push_back(TMD_STREAM_END);
    }
    // Assigning the whole struct also restarts the two sums below, so that a second call does not
    // count the records twice.
    source = {.partCount = static_cast<s32>(skeleton.size()),
              .partVertexCounts = partVertexCounts.data(),
              .verts = verts.data(),
              .normals = normals.data(),
              .skeleton = skeleton.data(),
              .stream = stream.data()};
    tmdVisitRecords(stream.data(), [this](const u32* record) {
        const u32 bytes =
            tmdRecordCount(record) * tmdPacketsPerElement(*record) * tmdPacketBytes(*record).console;
        source.bufferHalfBytes += static_cast<s32>(bytes);
        source.preXformRegionBytes += *record & TMD_KIND_PRE_TRANSFORMED ? static_cast<s32>(bytes) : 0;
        return true;
    });
    return &source;
}

// `source` is still empty here; call finish() on the object that will be kept, since the pointers
// lead into it.
MadeModel madeModel(const std::vector<std::vector<u8>>& arrays) {
    MadeModel model;
    _copyInto(model.skeleton, arrays[CY_MODEL_SKELETON]);
    _copyInto(model.partVertexCounts, arrays[CY_MODEL_PART_VERTS]);
    _copyInto(model.verts, arrays[CY_MODEL_VERTS]);
    _copyInto(model.normals, arrays[CY_MODEL_NORMALS]);
    _copyInto(model.stream, arrays[CY_MODEL_STREAM]);
    return model;
}

MadeModel madeFigure(u32 parts, u32 color) {
    return madeModel(blockFigure(parts, color));
}
