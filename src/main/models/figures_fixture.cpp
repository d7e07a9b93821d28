/*
 * Puts made models and animation clips in the place of the bound records for as long as a
 * MadeFigures lives. The arrays of all figure rows come as one flat list, which is cut up again by
 * the array count of each row's kind. From them one shared content is built at first use, and each
 * fixture swaps it in and out. Swapping is its own reverse, so two fixtures alive at once would
 * undo each other.
 */
#include "main/models/figures_fixture.h"

#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/shared_disc_fixture.h"
#include "port/assets/assets.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <iterator>
#include <memory>
#include <utility>

namespace {

/// What stands in a record's place, or did.
struct Filled {
    // Points at the live record. Of the two values below only the one that fits `kind` is used,
    // and it holds whatever is not in the record at the moment.
    void* record;
    CyRecordKind kind;
    TmdSource model;
    AnimationSet clip;

    void swap() {
        if (kind == CY_RECORD_MODEL) {
            std::swap(*static_cast<TmdSource*>(record), model);
            // Looks at the value that has just left the record, not at the one that went in.
            if (model.handlersResolved == TMD_RESOLVED) {
                model.handlersResolved = TMD_LAID_OUT; // the next test's handlers have other numbers
            }
        } else {
            std::swap(*static_cast<AnimationSet*>(record), clip);
        }
    }
};

bool _isFigure(const CyRecordBinding& row) {
    return row.key && (row.kind == CY_RECORD_MODEL || row.kind == CY_RECORD_CLIP);
}

size_t _arraysIn(const CyRecordBinding& row) {
    return cyRecordArrays(row.kind).size();
}

/// Of all rows one after another. Those without content have empty ones.
SharedArrays _makeArrays() {
    SharedArrays all;
    for (const CyRecordBinding& row : cyRecordBindings()) {
        if (_isFigure(row)) {
            RecordArrays arrays = recordContent(row);
            // Pads or cuts to the fixed count of the kind. Without this a row with missing arrays
            // would shift those of all later rows when the list is cut up.
            arrays.resize(_arraysIn(row));
            std::ranges::move(arrays, std::back_inserter(all));
        }
    }
    return all;
}

struct Content {
    std::vector<std::unique_ptr<MadeModel>> models;
    std::vector<std::unique_ptr<RecordArrays>> clips;
    std::vector<Filled> records;

    Content() {
        SharedArrays all = sharedArrays("figures", _makeArrays);
        auto next = all.begin();
        for (const CyRecordBinding& row : cyRecordBindings()) {
            if (!_isFigure(row)) {
                continue;
            }
            // `first` gets the old position and `next` moves past this row. After a row of 3
            // arrays, a row of 4 takes elements 3 to 6. Rows must therefore be skipped by the same
            // test as in _makeArrays().
            const auto first = std::exchange(next, next + static_cast<std::ptrdiff_t>(_arraysIn(row)));
            RecordArrays arrays = {std::move_iterator(first), std::move_iterator(next)};
            // A row with no content gets no entry, so its record keeps what it has.
            if (std::ranges::all_of(arrays, &std::vector<u8>::empty)) {
                continue;
            }
            if (row.kind == CY_RECORD_MODEL) {
                // Held by pointer, so that a made model stays at its address while the list grows.
                models.push_back(std::make_unique<MadeModel>(madeModel(arrays)));
                records.push_back({row.record, row.kind, *models.back()->finish(), {}});
            } else {
                // Has to happen before clipOf() takes its pointers, because appending may move the
                // bytes.
                addEmptyTracks(arrays);
                clips.push_back(std::make_unique<RecordArrays>(std::move(arrays)));
                records.push_back({row.record, row.kind, {}, clipOf(*clips.back())});
            }
        }
    }

    /// Whoever has more parts than the clip's figure keeps them still. A clip from the disc has a known size
    /// for that.
    static void addEmptyTracks(RecordArrays& arrays) {
        // The track starts are filled up to this many. A clip with 20 tracks gets 44 more, all
        // leading to the end record; one with 64 or more gets none.
        constexpr size_t PARTS_MOST = 64;
        constexpr AnimationRecord END = {.flags = 0xFF};
        const auto add = [](std::vector<u8>& array, const auto& element) {
            const u8* const bytes = reinterpret_cast<const u8*>(&element);
            array.insert(array.end(), bytes, bytes + sizeof element);
        };
        std::vector<u8>&records = arrays[CY_CLIP_RECORDS], &starts = arrays[CY_CLIP_TRACK_STARTS];
        // Taken before anything is appended, so it is the index of the first end record: with 120
        // records it is 120. It must fit in 16 bits.
        const u16 end = static_cast<u16>(records.size() / sizeof END);
        add(records, END);
        add(records, END); // for whoever looks ahead
        while (starts.size() < PARTS_MOST * sizeof end) {
            add(starts, end);
        }
    }

    static AnimationSet clipOf(const RecordArrays& arrays) {
        // Banks other than 1 and 4 stay null. The set only points into the arrays, which must
        // outlive it and not grow.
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
    // Built once and never destroyed, so records may point into it until the process ends.
    static Content& content = *new Content;
    return content;
}

} // namespace

MadeFigures::MadeFigures() {
    // Loading comes before the swap, so what is set aside is the records as loading left them. A
    // failed load is reported, but the swap still takes place and the destructor's swap stays its
    // match.
    EXPECT_GE(cyAssetsLoad(nullptr), 0);
    _content().swap();
}

MadeFigures::~MadeFigures() {
    _content().swap();
}
