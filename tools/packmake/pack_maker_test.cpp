// The program takes the packs that the maker makes, and none that it spoils.
#include "packmake/pack_maker.h"

#include "port/hd/archive.h"
#include "port/hd/material.h"
#include "port/start/host_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "vantic/hd_image.h"

#include <algorithm>
#include <filesystem>

using namespace host;

namespace {

// Makes packs from one invented picture and reads them back with the program's own parser,
// material reader and verifier. The constructor builds the picture and its key. make() replaces
// the folder, parses the header into gHd.currentPack and returns the atlas, while the tests of the
// manifest and of movies call packMake themselves and look at the files.
class PackMakerTest : public HostTest {
protected:
    PackMakerTest() {
        SeenPicture picture = {.stage = STAGE_SALTREACH,
                               .area = area::SaltreachGeneralStore,
                               .view = 4,
                               .roomState = 1,
                               .pixels = std::vector<u16>(320 * 240)};
        // Neighbours in a row differ by 77 and each row adds 5 more, so a shifted tile shows other
        // colours. The cast wraps: pixel 850 is 65460, and pixel 851 is 1.
        for (size_t i = 0; i != picture.pixels.size(); i++) {
            picture.pixels[i] = static_cast<u16>(i * 77 + i / 320 * 5);
        }
        picture.key = takeNativePicture(picture.pixels.data(), 0);
        seen = {picture};
    }

    /// The atlas as the program reads it; null when it refuses the pack.
    Surface make(const PackPlan& plan) {
        const std::string folder = path("pack");
        // Both forms write here under the same key, so a file left by the previous call could be
        // read in place of a missing one.
        std::filesystem::remove_all(folder);
        EXPECT_TRUE(packMake(seen, folder, plan));
        char name[24];
        std::snprintf(name, sizeof name, "/%016llx", static_cast<unsigned long long>(seen[0].key));
        const std::optional<std::string> bytes = readFileStart(folder + name + ".cy2bg", 49);
        if (!bytes || !cyBackgroundParsePack(&gHd.currentPack, reinterpret_cast<const u8*>(bytes->data()),
                                             bytes->size(), seen[0].key)) {
            return nullptr;
        }
        Material material{seen[0].key, folder + name + ".png", nullptr};
        readMaterial(material);
        return std::move(material.picture);
    }

    std::vector<SeenPicture> seen;
};

TEST_F(PackMakerTest, BothFormsShowTheSamePicture) {
    for (const auto& [start, end] : {HdSpan{0, 320}, HdSpan{-64, 384}, HdSpan{-96, 416}}) {
        const Surface plain = make({.spanStart = start, .spanEnd = end});
        const Surface release = make({.form = PackForm::RELEASE, .spanStart = start, .spanEnd = end});
        ASSERT_TRUE(plain && release) << start;
        // make() has run twice by now, and currentPack holds what the later call, for the released
        // form, parsed.
        EXPECT_EQ(gHd.currentPack.span, (HdSpan{start, end}));
        ASSERT_EQ(plain->h, release->h);
        const auto pixels = [](const Surface& picture) {
            return std::string_view(static_cast<const char*>(picture->pixels),
                                    static_cast<size_t>(picture->pitch) * picture->h);
        };
        EXPECT_TRUE(pixels(plain) == pixels(release));
        // A row of the atlas has 16 cells of 68 pixels, 1088 together, and a cell's tile begins 2
        // pixels in. This is the first tile's top left pixel, at pack column -256 when the span
        // starts at -64.
        const u32 corner = reinterpret_cast<const u32*>(plain->pixels)[2 * 1088 + 2];
        EXPECT_EQ(corner, packColor(seen[0].pixels, start * 4, 0));
    }
}

TEST_F(PackMakerTest, AReleasedPackCanBeVerified) {
    ASSERT_TRUE(packMake(seen, path("pack"), {.form = PackForm::RELEASE, .movies = {{32, 32, 48, 48}}}));
    EXPECT_TRUE(HdVerify(path("pack")));
    for (const auto& file : std::filesystem::directory_iterator(path("pack"))) {
        const std::string bytes = read("pack/" + file.path().filename().string());
        write("pack/" + file.path().filename().string(), bytes + ' ');
        // A space at its end leaves the manifest the same JSON, but any other file no longer
        // matches it.
        EXPECT_EQ(HdVerify(path("pack")), file.path().filename() == "manifest.json") << file.path();
        // Put back, so that the next round has only one changed file.
        write("pack/" + file.path().filename().string(), bytes);
    }
}

TEST_F(PackMakerTest, AMoviesCellsShowItsOwnBlocks) {
    // Begins between the tiles' rows, as the fountain's does.
    ASSERT_TRUE(
        packMake(seen, path("pack"), {.spanStart = -64, .spanEnd = 384, .movies = {{32, 162, 48, 48}}}));
    char name[64];
    std::snprintf(name, sizeof name, "pack/%016llx-32-162-48-48.movie.png",
                  static_cast<unsigned long long>(seen[0].key));
    const Surface movie(LoadHdImage(path(name).c_str()));
    ASSERT_TRUE(movie);
    const auto cellPixel = [&movie](s32 tile, s32 x, s32 y) {
        const s32 column = tile % 16 * 68 + 2 + x, row = tile / 16 * 68 + 2 + y;
        return reinterpret_cast<const u32*>(movie->pixels)[row * 1088 + column];
    };
    // The span's 448 columns make 28 tiles of 16. Row 10 and column 6 give tile 286, in column 14
    // and row 17 of the atlas.
    const s32 first = 162 / 16 * 28 + (32 + 64) / 16;
    EXPECT_EQ(cellPixel(first, 5, 7), packColor(seen[0].pixels, 32 * 4 + 5, 162 * 4 + 7));
    EXPECT_EQ(cellPixel(first + 28 + 1, 5, 7), 0u) << "the movie shows through its middle";
    // Left of the movie the ordinary grid holds, so this tile starts at row 160 and not at 162.
    EXPECT_EQ(cellPixel(first - 1, 5, 7), packColor(seen[0].pixels, 16 * 4 + 5, 160 * 4 + 7));
}

TEST_F(PackMakerTest, SpoiledPacksAreRefused) {
    for (const PackForm form : {PackForm::PLAIN, PackForm::RELEASE}) {
        for (const PackFaultName& fault : packFaultNames()) {
            const bool isAccepted = make({.form = form, .fault = fault.fault}) != nullptr;
            // Downloaded files were compared with their sums as they were installed.
            const bool isUnseen = form == PackForm::RELEASE && fault.fault == PackFault::REFERENCE;
            // The list must not contain NONE: a pack without a fault is accepted and would fail
            // here.
            EXPECT_EQ(isAccepted, isUnseen) << fault.name;
        }
    }
}

} // namespace
