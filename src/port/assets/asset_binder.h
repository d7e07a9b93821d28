// The state of the data binding: a row for each array, and the memory of the arrays behind models, clips and
// meshes.
#pragma once

#include "port/assets/asset_layout.h"
#include "port/assets/asset_records.h"
#include "port/disc/disc.h"

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

class CyAssetBinder {
public:
    struct Row {
        std::string key;
        u8* dst;
        u64 size;
        u8* cells; // a grid's cell array
        CyAssetConverter convert;
        const CyRecordBinding* record; // the model, clip or mesh that the array belongs to, or null
        u32 recordArray;               // which of its arrays
        const CyAssetPart* part;       // its place on the discs, null where the layout has none
        bool done;                     // has its data, or needs none
    };

    CyAssetBinder(std::span<const CyAssetBinding> bindings, std::span<const CyRecordBinding> records)
        : mBindings(bindings), mRecords(records) {}

    s32 load(CyDisc* disc);

    std::span<const Row> rows() const { return mRows; }
    /// The first row of this address, or null.
    const Row* find(const void* array) const;
    std::span<u8> arena() const { return mArena; }

private:
    struct Package {
        bool wanted;
        CyBuffer bytes;
        size_t size;
    };

    bool findLayout(CyDisc* disc);
    const CyAssetPart* findPart(const Row& row) const;
    bool place();
    void addRecordRows(const CyRecordBinding& record);
    void readPackages(CyDisc* disc, std::vector<Package>& packages) const;
    bool fill(const Row& row, const Package& package) const;
    void checkClip(const Row& last) const;

    std::span<const CyAssetBinding> mBindings;
    std::span<const CyRecordBinding> mRecords;

    CyAssetLayout mDiscLayout;
    std::span<const CyAssetPackage> mPackages;
    std::unordered_map<std::string_view, const CyAssetPart*> mParts;

    std::vector<Row> mRows;
    std::unordered_map<const void*, u32> mRowByAddress;
    std::span<u8> mArena;
    std::vector<std::unique_ptr<u8[]>> mArenas; // earlier ones stay: the copy for restarts may lead into them
};

/// The program's own.
CyAssetBinder& cyAssetBinder();
