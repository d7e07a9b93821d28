// Sprites that don't fill their last tiles: their texels are copied into whole tiles on pages of video memory
// that the frame leaves alone, and the pages are put back behind it.
#pragma once

#include "port/hd/layout.h"

namespace host {

constexpr s32 STAGE_PAGE_WIDTH = 64, STAGE_PAGE_HEIGHT = 256;
constexpr u32 STAGE_PAGES = 4, STAGE_PAGE_CELLS = 64;

using StagePage = std::array<u16, STAGE_PAGE_WIDTH * STAGE_PAGE_HEIGHT>;

/// Finds a page that is not used and was not drawn over.
bool cyForegroundStageChoose(const StageObservation& observation, const u8* known, s32* x, s32* y);
/// Copies the source's texels from a snapshot of video memory into tiles from `cellOffset` on. False when any
/// of them may have changed since.
bool cyForegroundStageCopy(const ForegroundSource& source, const u16* snapshot, const u8* known,
                           u32 cellOffset, StagePage& page);

/// The staged sprites of one ordering table.
class ForegroundStage {
public:
    /// Takes a snapshot of video memory, once all drawing is finished. False when that can't be had.
    [[nodiscard]] bool begin();
    /// A byte for each pixel of the snapshot, 0 where drawing may have changed it since. Null unless begin()
    /// was called for this table.
    u8* known() { return mIsReady ? mKnown.data() : nullptr; }
    bool isReady() const { return mIsReady; }
    void end() { mIsReady = false; }

    /// The number of the first cell that stands for the sprite; -1 when it can't be staged.
    s32 add(const ForegroundSource& source);
    /// Finds places for all that was added; some of them may be left without.
    void choosePages(StageObservation observation);
    /// Where this cell's page lies in video memory, as the GPU numbers pages; -1 without one.
    s32 pageOf(s32 cell) const;

    void upload();
    void restore() const;

private:
    struct Place {
        s32 x, y;
    };
    void load(const Place& place, const u16* pixels) const;

    bool mIsReady = false;
    u32 mCells = 0; // in use, over all pages
    u32 mPages = 0; // that have a place
    Place mPlaces[STAGE_PAGES] = {};
    const u16* mSnapshot = nullptr;
    std::vector<u8> mKnown;
    std::array<StagePage, STAGE_PAGES> mPixels = {}, mBackup = {};
};

} // namespace host
