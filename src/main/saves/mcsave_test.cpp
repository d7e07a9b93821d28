/*
 * Packs a game into the card image, changes the image or the running records, and checks what
 * unpacking makes of it. The tests work on the real global records and on the image in memory,
 * without a card. A fixture puts a known game into the records before each test and resets them
 * afterwards. The cases cover the round trip, damaged bytes, unknown places, values out of range,
 * the numbering of saves and the title.
 */
#include "main/saves/mcsave.h"

#include "main/frame/display.h"
#include "main/memory/place_in.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/verdance/verdance_areas.h"

#include <cstring>
#include <gtest/gtest.h>
#include <string>
#include <vector>

namespace {

// Save point 4 is "Gas Station" and a play time of 65 shows as 1:05, which the title test relies
// on. The negative volume and the high array indexes show that signs and the far ends of records
// survive the trip.
class McSave : public testing::Test {
protected:
    McSave() {
        mcResetSaveData();
        McSaveState& game = gMcSaveData[0].state;
        // The debug room exists whatever data are there.
        game.location = {
            .view = 2, .roomState = 1, .area = area::BrinR21, .stage = STAGE_MERIDANE, .warp = 1};
        game.playTime = 65;
        game.savePoint = 4;
        game.playerExp = 1234567;
        game.musicVolume = -3;
        gPlayerStatus.hp = 99;
        gGameFlagVerdanceBanks[0].areas[31].state.spawnFlags = 200;
        gGameFlagNibbleBanks[0].packedFlags[251] = 0xF1;
    }
    ~McSave() override { mcResetSaveData(); }

    // Packs the fixture's game at save point 4 against the given numbers and returns the one it
    // got. The extra preview has number 77 at save point 5; if save points were mixed up, the
    // results would jump to 78.
    static s32 numberAfter(const std::vector<s32>& taken) {
        std::vector<McSavePreview> previews(taken.size() + 1);
        previews[0] = {.saveNumber = 77, .savePoint = 5}; // elsewhere
        for (size_t i = 0; i < taken.size(); i++) {
            previews[i + 1] = {.saveNumber = static_cast<s8>(taken[i]), .savePoint = 4};
        }
        mcPackGame(previews.data(), static_cast<s32>(previews.size()));
        return gMcSaveData[0].state.saveNumber;
    }
};

TEST_F(McSave, ALoadedGameIsTheSavedOne) {
    mcPackGame(nullptr, 0);
    McSavePreview preview;
    std::memcpy(&preview, gMcFileImage + MC_PREVIEW_OFFSET, sizeof preview);
    EXPECT_TRUE(_mcVerifySavePreviewChecksum(&preview));
    // Raises one byte of the preview by 1 and leaves the stored checksum, so the sums no longer
    // match.
    preview.playerExp++;
    EXPECT_FALSE(_mcVerifySavePreviewChecksum(&preview));

    mcResetSaveData();
    gDisplayState.control.flags.pendingPlayerPos = 0;
    ASSERT_TRUE(mcUnpackGame());
    EXPECT_EQ(gDisplayState.control.flags.pendingPlayerPos, 1);
    // Unpacking fills the running record and the backup, so both are checked. The save count is 1
    // because the reset left 0 and the game was packed once.
    for (const McSaveData& copy : gMcSaveData) {
        EXPECT_EQ(copy.state.playerExp, 1234567);
        EXPECT_EQ(copy.state.musicVolume, -3);
        EXPECT_EQ(copy.state.saveCount, 1);
    }
    EXPECT_EQ(gPlayerStatus.hp, 99);
    EXPECT_EQ(gGameFlagVerdanceBanks[1].areas[31].state.spawnFlags, 200);
    EXPECT_EQ(gGameFlagNibbleBanks[0].packedFlags[251], 0xF1);
}

// The image holds the game record from 512, the player's from 5376, the first flag bank from 5504
// and the last from 7168. One bit is flipped per case; the two harmless offsets lie in second
// copies, which loading doesn't check.
TEST_F(McSave, DamageToAFirstCopyBeginsANewGame) {
    struct Case {
        s32 offset;
        bool isHarmless;
    };
    constexpr s32 BUFFER_CHECKSUM = 512 + 2368;
    for (const Case& test : {Case{512 + 1000}, Case{5376 + 30}, Case{5504 + 50}, Case{7168 + 255},
                             Case{BUFFER_CHECKSUM}, Case{7168 + 256, true}, Case{512 + 2372 + 9, true}}) {
        mcPackGame(nullptr, 0);
        gMcFileImage[test.offset] ^= 1;
        if (test.offset == BUFFER_CHECKSUM) {
            // Flips the same bit in the complement, so one byte gains what the other loses and the
            // record's own sum stays right. Only the comparison with the total of the records can
            // notice this.
            gMcFileImage[test.offset + 2] ^= 1;
        }
        const McSaveData before = gMcSaveData[0];
        EXPECT_EQ(mcUnpackGame(), test.isHarmless) << "offset " << test.offset;
        // 21 is the area the fixture chose, 20 the one where a new game begins.
        EXPECT_EQ(gMcSaveData[0].state.location.area, test.isHarmless ? 21 : 20);
        // A refused load has reset the game, so it is put back for the next case. The other
        // records stay reset, which does no harm as each case packs its own image.
        gMcSaveData[0] = before;
    }
}

TEST_F(McSave, APlaceThatDoesNotExistIsNotLoaded) {
    // On the second disc, which may be yet to come: it has two room states.
    constexpr auto OBSERVATORY = [](const PlaceInRoom& place) {
        return placeIn(STAGE_VERDANCE, area::VerdanceObservatory, place);
    };
    // The refused places fail in one respect each: an unknown room state, an unknown warp, an
    // unknown stage.
    const std::pair<GameLocationKey, bool> places[] = {
        {OBSERVATORY({.roomState = 2}), true},
        {OBSERVATORY({.roomState = 9}), false},
        {OBSERVATORY({.warp = 99}), false},
        {{.view = 1, .roomState = 1, .area = 1, .stage = 9, .warp = 1}, false},
    };
    for (const auto& [place, isThere] : places) {
        gMcSaveData[0].state.location = place;
        mcPackGame(nullptr, 0);
        // The unary plus turns the byte into an int, so that a number is printed and not a
        // character.
        EXPECT_EQ(mcUnpackGame(), isThere) << "state " << +place.roomState << ", warp " << +place.warp;
        EXPECT_EQ(gMcSaveData[0].state.location.stage, isThere ? STAGE_VERDANCE : STAGE_MERIDANE);
    }
}

// The odd values are packed with matching checksums, so the image counts as sound and only
// playerMendLoadedGame can catch them. Level 2 is kept while 9 comes down to 3, and the weapon
// becomes 0, not the one a new game starts with.
TEST_F(McSave, NumbersThatTheGameDoesNotKnowAreMendedOrRefused) {
    McSaveState& game = gMcSaveData[0].state;
    gPlayerStatus.weapon = 40;
    gPlayerStatus.armor = 77;
    gPlayerStatus.weaponSlotItem = 200;
    game.attachLevels[7] = 2;
    game.attachLevels[8] = 9;
    game.itemLevelBonus[3] = -5;
    game.itemRows[6] = {.itemId = 250, .qty = 3};
    game.weaponItems[2] = {.primaryItemId = 90, .primaryQty = 8, .secondaryItemId = 0xFF};
    game.carriedItems = {.firstRow = 250, .rowCount = 20};
    game.companionVariant = 60;
    game.buttonLayout = 5;
    mcPackGame(nullptr, 0);
    ASSERT_TRUE(mcUnpackGame());
    EXPECT_EQ(gPlayerStatus.hp, 99);
    EXPECT_EQ(gPlayerStatus.weapon + gPlayerStatus.armor + gPlayerStatus.weaponSlotItem, 0);
    EXPECT_EQ(game.attachLevels[7], 2);
    EXPECT_EQ(game.attachLevels[8], 3);
    EXPECT_EQ(game.itemLevelBonus[3], 0);
    EXPECT_EQ(game.itemRows[6].itemId, 0);
    EXPECT_EQ(game.weaponItems[2].primaryItemId, 0);
    EXPECT_EQ(game.weaponItems[2].secondaryItemId, 0xFF);
    EXPECT_EQ(game.carriedItems.firstRow, 0);
    EXPECT_EQ(game.companionVariant + game.buttonLayout, 0);

    game.gameMode = 4;
    mcPackGame(nullptr, 0);
    EXPECT_FALSE(mcUnpackGame()) << "nobody knows how hard it is to be";
    // The refused load has reset the records, so the game mode is valid again and the costume is
    // the only reason for the second refusal.
    gPlayerStatus.resourceVariant = 9;
    mcPackGame(nullptr, 0);
    EXPECT_FALSE(mcUnpackGame()) << "nobody could be shown in this costume";
}

// The points tell the loaded game from a freshly reset one, which begins at the same place.
TEST_F(McSave, AGameThatBeginsAnewIsLoadedBeforeItsRoomIsThere) {
    mcResetSaveData();
    gPlayerStatus.bp = 4711;
    mcPackGame(nullptr, 0);
    EXPECT_TRUE(mcUnpackGame());
    EXPECT_EQ(gPlayerStatus.bp, 4711);
}

TEST_F(McSave, EachSaveGetsANumberOfItsOwn) {
    EXPECT_EQ(numberAfter({}), 1);
    EXPECT_EQ(numberAfter({3, 1}), 4);
    // 99 is the highest number, so the next would be 100; the lowest gap, 3, is taken instead.
    EXPECT_EQ(numberAfter({99, 1, 2, 4}), 3);
    std::vector<s32> all;
    for (s32 number = 1; number < 100; number++) {
        all.push_back(number);
    }
    EXPECT_EQ(numberAfter(all), 100);
}

TEST_F(McSave, TheTitleNamesTimePlaceAndNumber) {
    // Fills the old title with letters, so that the zeros checked below must come from mcPackGame.
    std::memset(_gMcFileHeader.title, 'x', sizeof _gMcFileHeader.title);
    mcPackGame(nullptr, 0);
    // "CY2 1:05 Gas Station(1)" in full width.
    const std::string expected =
        "\x82\x62\x82\x78\x82\x51\x81\x40"
        "\x82\x50\x81\x46\x82\x4F\x82\x54\x81\x40"
        "\x82\x66\x82\x81\x82\x93\x81\x40\x82\x72\x82\x94\x82\x81\x82\x94\x82\x89\x82\x8F\x82\x8E"
        "\x81\x69\x82\x50\x81\x6A";
    // The title begins at byte 4 of the header. The string ends at the first zero byte, right
    // behind 23 characters of two bytes each.
    EXPECT_EQ(std::string(reinterpret_cast<const char*>(gMcFileImage + 4)), expected);
    EXPECT_EQ(gMcFileImage[4 + 62], 0);
    EXPECT_EQ(gMcFileImage[4 + 63], 0);
}

} // namespace
