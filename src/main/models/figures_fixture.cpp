#include "main/models/figures_fixture.h"

#include "discmake/content/figures/figure_kit.h"
#include "port/assets/assets.h"

#include <gtest/gtest.h>
#include <memory>
#include <utility>

namespace {

/// What stands in a record's place, or did.
struct Filled {
    void* record;
    CyRecordKind kind;
    TmdSource model;
    AnimationSet clip;

    void swap() {
        if (kind == CY_RECORD_MODEL) {
            std::swap(*static_cast<TmdSource*>(record), model);
        } else {
            std::swap(*static_cast<AnimationSet*>(record), clip);
        }
    }
};

/// Made once: the clips take a while.
struct Content {
    std::vector<std::unique_ptr<MadeModel>> models;
    std::vector<std::unique_ptr<RecordArrays>> clips;
    std::vector<Filled> records;

    Content() {
        for (const CyRecordBinding& row : cyRecordBindings()) {
            const bool isFigure = row.kind == CY_RECORD_MODEL || row.kind == CY_RECORD_CLIP;
            RecordArrays arrays = row.key && isFigure ? recordContent(row) : RecordArrays();
            if (arrays.empty()) {
                continue;
            }
            if (row.kind == CY_RECORD_MODEL) {
                models.push_back(std::make_unique<MadeModel>(madeModel(arrays)));
                records.push_back({row.record, row.kind, *models.back()->finish(), {}});
            } else {
                clips.push_back(std::make_unique<RecordArrays>(std::move(arrays)));
                records.push_back({row.record, row.kind, {}, clipOf(*clips.back())});
            }
        }
    }

    static AnimationSet clipOf(const RecordArrays& arrays) {
        AnimationSet set = {};
        set.records = reinterpret_cast<const AnimationRecord*>(arrays[CY_CLIP_RECORDS].data());
        set.trackStartIndices = reinterpret_cast<const u16*>(arrays[CY_CLIP_TRACK_STARTS].data());
        set.poseBanks[1] = arrays[CY_CLIP_BANK1].data();
        set.poseBanks[4] = arrays[CY_CLIP_BANK4].data();
        return set;
    }

    void swap() {
        for (Filled& filled : records) {
            filled.swap();
        }
    }
};

Content& _content() {
    static Content& content = *new Content;
    return content;
}

} // namespace

MadeFigures::MadeFigures() {
    EXPECT_GE(cyAssetsLoad(nullptr), 0);
    _content().swap();
}

MadeFigures::~MadeFigures() {
    _content().swap();
}
