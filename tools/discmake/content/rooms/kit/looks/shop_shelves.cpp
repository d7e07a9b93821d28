/*
 * Builds a shelf full of goods from blocks in the room's props: back and ends, then boards with a
 * row of goods on each side that `fronts` opens, and last one unseen box that does the blocking
 * for all of it. Builder measures along and across the shelf, and add() turns that into x and z
 * for either direction. Sizes, colours and gaps come from one generator seeded by the shelf's
 * corner, so the same plan gives the same shelf.
 */
#include "discmake/content/rooms/kit/looks/shop_shelves.h"

#include <random>

namespace {

constexpr float BOARD = 45, END = 60, BACK = 40;

// Holds its arguments by reference, so it mustn't outlive the call that made it.
class Builder {
public:
    Builder(RoomPlan& room, const ShopShelf& shelf, const ShopGoods& goods, const Finish& wood)
        : mRoom(room), mShelf(shelf), mGoods(goods), mWood(wood),
          mIsAlongX(shelf.to.x - shelf.from.x > shelf.to.z - shelf.from.z),
          mLength(mIsAlongX ? shelf.to.x - shelf.from.x : shelf.to.z - shelf.from.z),
          mDepth(mIsAlongX ? shelf.to.z - shelf.from.z : shelf.to.x - shelf.from.x),
          mLot(static_cast<u32>(static_cast<s32>(shelf.from.x * 7 + shelf.from.z) + 100000)) {}

    void build() {
        const float middle = mLength / 2, height = mShelf.height;
        add(middle, mDepth / 2, mLength, BACK, 0, height, mWood);
        for (const float end : {END / 2, mLength - END / 2}) {
            add(end, mDepth / 2, END, mDepth, 0, height, mWood);
        }
        const float step = height / static_cast<float>(mShelf.boards);
        for (u32 board = 0; board != mShelf.boards; board++) {
            const float above = 60 + step * static_cast<float>(board);
            add(middle, mDepth / 2, mLength, mDepth, above, BOARD, mWood);
            // Sides of the other axis are ignored; a square shelf runs along z.
            if (mShelf.fronts & (mIsAlongX ? SHELF_SOUTH : SHELF_WEST)) {
                lay(mDepth / 4, above + BOARD, step);
            }
            if (mShelf.fronts & (mIsAlongX ? SHELF_NORTH : SHELF_EAST)) {
                lay(mDepth * 3 / 4, above + BOARD, step);
            }
        }
        // One box keeps her away from all of it.
        mRoom.props.push_back(block((mShelf.from.x + mShelf.to.x) / 2, (mShelf.from.z + mShelf.to.z) / 2,
                                    mShelf.to.x - mShelf.from.x, mShelf.to.z - mShelf.from.z, height, {},
                                    {.isSeen = false}));
    }

private:
    /// `along` and `across` count from the corner `from`.
    void add(float along, float across, float length, float depth, float above, float height,
             const Finish& finish) {
        const float x = mShelf.from.x + (mIsAlongX ? along : across),
                    z = mShelf.from.z + (mIsAlongX ? across : along);
        mRoom.props.push_back(block(x, z, mIsAlongX ? length : depth, mIsAlongX ? depth : length, height,
                                    finish, {.above = above, .blocks = false}));
    }

    float chance() { return static_cast<float>(mLot() % 1000) / 1000; }

    /// A row of them, each a little larger or smaller, with gaps where somebody has taken some.
    void lay(float across, float above, float room) {
        const float depth = mDepth / 2 - BACK;
        // 1.3 is the widest a piece can come out, so none runs into the end board. The width must
        // be above 0, or `at` never moves on.
        for (float at = END + 30; at + mGoods.width * 1.3f < mLength - END;) {
            const float width = mGoods.width * (0.8f + 0.5f * chance());
            // With a step of 450 the goods get at most 345, which leaves 60 below the next board.
            const float height = std::min(mGoods.height * (0.7f + 0.5f * chance()), room - BOARD - 60);
            // Needs at least one colour.
            const u32 paint = mGoods.colors[mLot() % mGoods.colors.size()];
            // A piece not put up still takes its width, which makes the gap.
            if (chance() < mShelf.full) {
                add(at + width / 2, across, width - 24, depth * (0.7f + 0.25f * chance()), above, height,
                    {.pattern = mGoods.pattern, .color = paint, .other = color(206, 190, 150), .size = 150});
            }
            at += width;
        }
    }

    RoomPlan& mRoom;
    const ShopShelf& mShelf;
    const ShopGoods& mGoods;
    const Finish& mWood;
    // Stands before mLength and mDepth, whose initialisers read it: members are set up in this
    // order.
    const bool mIsAlongX;
    const float mLength, mDepth;
    std::minstd_rand mLot;
};

} // namespace

void putUpShelf(RoomPlan& room, const ShopShelf& shelf, const ShopGoods& goods, const Finish& wood) {
    Builder(room, shelf, goods, wood).build();
}
