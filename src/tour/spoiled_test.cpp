// Whatever a memory card or a disc holds, the game doesn't crash: somebody plays carelessly on with saved
// games and arrays in which random bytes stand, while all sums are right. A failure tells its seed, which
// CY_SEED=1234 ./test -R Spoiled plays alone.
#include "discmake/games/saved_games.h"
#include "main/saves/mcsave.h"
#include "main/tasks/session.h"
#include "port/assets/asset_layout.h"
#include "port/assets/assets.h"
#include "port/disc/disc.h"
#include "tour/careless_fixture.h"

#include <algorithm>
#include <cstdio>
#include <functional>
#include <numeric>
#include <string>
#include <string_view>
#include <unistd.h>

namespace {

// Each test plays so many games in a row, and so many frames of each once it has begun.
constexpr u32 GAMES = 25, GAMES_OF_DISC = 5;
constexpr s32 FRAMES = 400;
constexpr u32 SECONDS_MAX = 60;

class SpoiledPlayer : public Careless<PlayerTest> {
public:
    explicit SpoiledPlayer(u32 seed) : Careless(seed) { mayBeUnseen = true; }

    void play(bool hasSpoiledSave) {
        envSet("CY2_START_LOCATION", "1,7,1,1,1,1"); // where the title leads when it refuses the game
        const SavedGame& game = savedGames()[random() % savedGames().size()];
        std::fprintf(stderr, "She goes on with %s\n", game.name.c_str());
        ASSERT_TRUE(savedGameInsert(ownDisc(), game.name, cards.path("..")));
        if (hasSpoiledSave) {
            spoilSave();
        }
        startProgramWithBothDiscs();
        pressUntil(
            PAD_CROSS, [] { return gameGetTaskSlot(GAME_TASK_SLOT_PLAYER) != nullptr; }, 8);
        playCarelessly(framesPlayed + FRAMES);
    }

private:
    void TestBody() override {}

    /// The engine still has the records of the game that was just written.
    void spoilSave() {
        constexpr s32 SUMS = 4, PLACE_AND_OPTIONS = 64;
        const McSaveSection& section = _gMcSaveSections[1 + chance(MC_SECTIONS - 1)];
        const s32 bytes =
            chance(2) ? section.bytesPerCopy : std::min(section.bytesPerCopy, PLACE_AND_OPTIONS);
        for (s32 count = 1 + chance(6); count != 0; count--) {
            static_cast<u8*>(section.buffer)[SUMS + chance(bytes - SUMS)] = static_cast<u8>(random());
        }
        mcPackGame(nullptr, 0);
        for (const auto& file : std::filesystem::directory_iterator(cards.path(""))) {
            std::ofstream(file.path(), std::ios::binary)
                .write(reinterpret_cast<const char*>(gMcFileImage), sizeof gMcFileImage);
        }
    }
};

/// In a process of its own. Without the arrays' disc the save is spoiled.
[[noreturn]] void _play(u32 seed, const std::string& spoiledDisc) {
    alarm(SECONDS_MAX);
    if (!std::freopen("/dev/null", "w", stdout)) { // what else is wrong with such a game is no failure
        _exit(1);
    }
    if (!spoiledDisc.empty()) {
        CyDisc* const disc = cyDiscOpen(spoiledDisc.c_str());
        cyAssetsLoad(disc); // what is missing there comes from our own disc
        cyDiscClose(disc);
    }
    SpoiledPlayer(seed).play(spoiledDisc.empty());
    _exit(0);
}

class Spoiled : public testing::TestWithParam<u32> {
protected:
    Spoiled() : folder(testing::TempDir() + "spoiled_" + std::to_string(getpid())) {
        GTEST_FLAG_SET(death_test_style, "fast");
        std::filesystem::create_directories(folder);
    }
    ~Spoiled() override { std::filesystem::remove_all(folder); }

    /// The seeds of this test, or the one that was told.
    static std::vector<u32> seeds() {
        if (const u32 told = toldSeed(0)) {
            return GetParam() == 0 ? std::vector{told} : std::vector<u32>();
        }
        std::vector<u32> all(GAMES);
        std::iota(all.begin(), all.end(), 1 + GetParam() * GAMES);
        return all;
    }

    /// Has the arrays alone: in every eighth one a byte is another. Gives its sheet.
    std::string spoiledDisc(u32 seed) const {
        constexpr u32 ONE_IN = 8;
        CyDisc* const own = cyDiscOpen((ownDisc() + "/disc1.cue").c_str());
        size_t size = 0;
        const CyBuffer table(cyDiscReadFile(own, CY_LAYOUT_NAME, &size));
        CyAssetLayout layout;
        EXPECT_TRUE(layout.read({table.get(), size}));
        DiscBuilder discs;
        discs.addRootFile(CY_LAYOUT_NAME, {table.get(), size}, OnDisc::FIRST);
        for (s32 number = 0; const CyAssetPackage& package : layout.packages()) {
            const bool isCommon = package.archive == CY_ARCHIVE_EXECUTABLE;
            const DiscPlace place = {package.archive, package.folder, package.file};
            const CyBuffer bytes(
                isCommon ? cyDiscReadFile(own, CY_EXECUTABLE_NAME, &size)
                         : cyDiscReadPackage(own, place.archive, place.folder, place.file, &size));
            for (const CyAssetPart& part : layout.parts()) {
                if (part.package == number && part.bytes != 0) {
                    // Whatever else comes or goes on the disc, the same byte is spoiled.
                    std::minstd_rand chance(seed + static_cast<u32>(std::hash<std::string_view>()(part.key)));
                    if (chance() % ONE_IN == 0) {
                        bytes.get()[part.offset + chance() % part.bytes] = static_cast<u8>(chance());
                    }
                }
            }
            if (isCommon) {
                discs.addRootFile(CY_EXECUTABLE_NAME, {bytes.get(), size}, OnDisc::FIRST);
            } else {
                discs.addPackage(place, {bytes.get(), size});
            }
            number++;
        }
        cyDiscClose(own);
        std::string error;
        EXPECT_TRUE(discs.write(folder, error)) << error;
        return folder + "/disc1.cue";
    }

    std::string folder;
};

TEST_P(Spoiled, SavesArePlayedOn) {
    for (const u32 seed : seeds()) {
        SCOPED_TRACE("CY_SEED=" + std::to_string(seed));
        EXPECT_EXIT(_play(seed, ""), testing::ExitedWithCode(0), "");
    }
}

TEST_P(Spoiled, ArraysArePlayedOn) {
    std::string disc;
    u32 discSeed = 0;
    for (const u32 seed : seeds()) {
        SCOPED_TRACE("CY_SEED=" + std::to_string(seed));
        if (disc.empty() || discSeed != seed / GAMES_OF_DISC) {
            discSeed = seed / GAMES_OF_DISC;
            disc = spoiledDisc(discSeed);
        }
        EXPECT_EXIT(_play(seed, disc), testing::ExitedWithCode(0), "");
    }
}

INSTANTIATE_TEST_SUITE_P(All, Spoiled, testing::Range(0u, 5u));

} // namespace
