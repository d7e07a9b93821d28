// For tests that work the shrine's board of tiles with the pad.
#pragma once

#include "tour/story_player.h"

#include <initializer_list>

class TileSlider : public virtual StoryPlayer {
protected:
    static constexpr u8 ACTION_BOARD = 1, VIEW_BOARD = 11, VIEW_BEFORE_BOARD = 10;

    static u8 view() { return gMcSaveData[0].state.location.view; }

    /// She looks at it first: until then nothing moves.
    bool openBoard() {
        return useAction(ACTION_BOARD) && holdUntil(0, [] { return view() == VIEW_BOARD; }) &&
               choose(middle(3), middle(2)) && readOn();
    }
    bool closeBoard() { return pressUntil(PAD_CIRCLE, mayWalk); }

    /// Cells count from the upper left one, 0, line by line. The tile there slides into the gap beside it.
    void slide(std::initializer_list<s32> cells) {
        for (const s32 cell : cells) {
            const bool isThere = point(middle(cell % 4), middle(cell / 4));
            press(PAD_CROSS);
            ASSERT_TRUE(isThere) << "cell " << cell;
        }
    }
    /// Tiles 1 to 4 rise to the right: all but the last slide of it.
    void slideBeforeRisingLine() {
        slide({11, 7, 6, 5, 1, 0, 4,  5,  1, 2, 6, 10, 9,  5, //
               1,  2, 6, 5, 4, 8, 12, 13, 9, 5, 4, 8,  12, 13, 14});
    }

private:
    static s32 middle(s32 line) { return -48 + 32 * line; }
};
