/*
 * Checks the heap and the bank tables by the addresses they give out, since these show whether
 * blocks were cut, joined or reused. The fixture resets the heap and the character ordinal before
 * and after each test, because both are global. Its add function allocates a bank's tables and
 * then fills in the id and counts, which the lookups and the freeing depend on.
 */
#include "main/sound/sound_bank.h"

#include <gtest/gtest.h>

namespace {

// The arena's 15616 bytes less one header of 24.
constexpr u32 WHOLE_ARENA = 15592;

class SndBanks : public testing::Test {
protected:
    SndBanks() {
        sndHeapInit();
        gSndLoadCharacterUploadOrdinal = 0;
    }
    ~SndBanks() override {
        sndHeapInit();
        gSndLoadCharacterUploadOrdinal = 0;
    }

    static SndBank* add(u16 bankId, u8 groups = 1, u8 layers = 1) {
        const SndBankPayload payload = {.bankId = bankId, .groupCount = groups, .layerCount = layers};
        SndBank* const bank = sndBankAllocTables(&payload);
        // sndBankAllocTables leaves these three unset. Without the id the bank would still look
        // free and couldn't be found.
        if (bank) {
            bank->bankId = bankId;
            bank->groupCount = groups;
            bank->layerCount = layers;
        }
        return bank;
    }
};

} // namespace

TEST_F(SndBanks, TheHeapCutsAndJoinsItsBlocks) {
    // One byte more rounds up to 15624 with its header, past the arena's 15616.
    EXPECT_EQ(sndHeapAlloc(WHOLE_ARENA + 1), nullptr);
    void* const whole = sndHeapAlloc(WHOLE_ARENA);
    ASSERT_TRUE(whole);
    EXPECT_EQ(sndHeapAlloc(1), nullptr);
    sndHeapFree(whole);

    void* blocks[3];
    for (void*& block : blocks) {
        block = sndHeapAlloc(100);
    }
    sndHeapFree(blocks[0]);
    sndHeapFree(blocks[2]);
    // The middle one goes last, so it has to join with free blocks on both sides; the whole arena
    // fits again only if that worked.
    sndHeapFree(blocks[1]);
    EXPECT_EQ(sndHeapAlloc(WHOLE_ARENA), whole);

    u8 elsewhere[64];
    // An address outside the arena must be ignored, and the heap must still be full afterwards.
    sndHeapFree(elsewhere);
    EXPECT_EQ(sndHeapAlloc(1), nullptr);
}

TEST_F(SndBanks, ABlockThatIsHardlyLargerIsGivenWhole) {
    void* const first = sndHeapAlloc(104); // 128 bytes
    void* const second = sndHeapAlloc(8);
    sndHeapFree(first);
    EXPECT_EQ(sndHeapAlloc(80), first); // 104 of them
    // Nothing was left over in front of the second block, so the new one must lie behind it.
    void* const behind = sndHeapAlloc(1);
    EXPECT_GT(behind, second);
    sndHeapFree(first);
    EXPECT_EQ(sndHeapAlloc(72), first); // 96: the other 32 are a block of their own
    void* const between = sndHeapAlloc(1);
    EXPECT_GT(between, first);
    EXPECT_LT(between, second);
}

TEST_F(SndBanks, EachKindHasItsDescriptor) {
    const struct {
        u16 bankId;
        s32 slot; // -1 for none
    } rows[] = {{0, 0}, {0x3001, 3}, {0x5000, 7}, {0x6000, 12}, {0x7000, 13}, {0x8000, -1}, {0xE000, 8}};
    for (const auto& row : rows) {
        SndBank* const wanted = row.slot < 0 ? nullptr : &gSndBankDescriptors[row.slot];
        EXPECT_EQ(add(row.bankId), wanted) << row.bankId;
    }
    // Character banks begin at descriptor 4, so ordinals 0 to 2 reach 4 to 6, and 3 has none.
    gSndLoadCharacterUploadOrdinal = 2;
    EXPECT_EQ(add(0x4000), &gSndBankDescriptors[6]);
    gSndLoadCharacterUploadOrdinal = 3;
    EXPECT_EQ(add(0x4000), nullptr);
}

TEST_F(SndBanks, ANewBankTakesTheOldOnesPlace) {
    for (s32 i = 0; i < 1000; i++) {
        // If the old tables weren't freed each time, the heap would be full long before the
        // thousandth bank.
        ASSERT_TRUE(add(0x1000, 100, 100)) << i;
    }
    // No bank 0 is loaded yet, and the free descriptors must not be taken for it.
    EXPECT_EQ(sndBankFind(-1), nullptr);
    SndBank* const common = add(0);
    EXPECT_EQ(sndBankFind(-1), common);
    sndBankFree(common);
    EXPECT_EQ(sndBankFind(0), nullptr);
}

TEST_F(SndBanks, SongsShareOneBlock) {
    SndBank* const first = add(0xF001);
    ASSERT_TRUE(first);
    // From here on songs use this block again instead of allocating; the first one had to come
    // from the heap.
    gSndBankSequenceTableBlock = static_cast<u8*>(first->heapBlock);
    EXPECT_EQ(add(0xF002, 10, 60), first);
    EXPECT_EQ(first->heapBlock, gSndBankSequenceTableBlock);
    // One layer too many for the shared block's fixed size, so the song is refused and not given a
    // larger block.
    EXPECT_EQ(add(0xF003, 1, 71), nullptr);
}

TEST_F(SndBanks, LayersAreFoundByGroup) {
    SndBank* const bank = add(0x1000, 3, 4);
    for (s32 i = 0; i < 3; i++) {
        // Layer counts of 2, 0 and 2 make the groups begin at 0, 2 and 2, so layer 1 of group 2 is
        // the bank's layer 3, and the empty group has none to give.
        bank->groups[i].layerCount = static_cast<u8>(i == 1 ? 0 : 2);
    }
    ASSERT_TRUE(sndBankBuildLayerIndex(bank));
    EXPECT_EQ(sndBankGetLayer(bank, 2, 1), &bank->layers[3]);
    EXPECT_EQ(sndBankGetLayer(bank, 1, 0), nullptr);
    EXPECT_EQ(sndBankGetLayer(bank, 3, 0), nullptr);
    EXPECT_EQ(sndBankGetLayer(nullptr, 0, 0), nullptr);
}
