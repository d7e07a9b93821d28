/*
 * Tests the rules for names and manifests without an archive or a file on disk. One test gives
 * names to HdName(), the other builds manifests as text, parses them and counts the files that
 * HdFiles() lists. Both run through tables and print the name or rows that failed.
 */
#include "port/hd/archive.h"

#include <gtest/gtest.h>

namespace {

using namespace host;

TEST(PackManifest, AllowsOnlyNamesOfPackFiles) {
    for (const char* name : {"0123456789abcdef.webp", "0123456789abcdef-12--3.fg.cy2fg",
                             "0123456789abcdef.movie.webp", "0123456789abcdef-0.ref.png", "manifest.json"}) {
        EXPECT_TRUE(HdName(name)) << name;
    }
    // The form is right, but 17 + 80 + 5 characters make 102, above the limit of 100.
    const std::string tooLong = "0123456789abcdef-" + std::string(80, '1') + ".webp";
    for (const char* name :
         {"", "0123456789abcdef", "0123456789ABCDEF.webp", "0123456789abcdef0.webp", "0123456789abcdef-.webp",
          "0123456789abcdef---1.webp", "0123456789abcdef-1", "0123456789abcdef.png",
          "0123456789abcdef.fg.movie.webp", "0123456789abcdef.webp/", "../0123456789abcdef.webp",
          "Manifest.json", tooLong.c_str()}) {
        EXPECT_FALSE(HdName(name)) << name;
    }
}

TEST(PackManifest, ListsEachFileWithOneDigest) {
    const std::string a(64, 'a'), b(64, 'b');
    const std::string atlas = R"({"file":"0123456789abcdef.webp","atlas_sha256":")" + a +
                              R"(","reference_file":"0123456789abcdef.ref.png","reference_sha256":")" + b +
                              "\"}";
    // Closes the "atlases" array and opens "extras", which the "]}" added in the loop then closes.
    // It therefore has to come last in a row's text.
    const auto extra = [](const std::string& name, const std::string& digest) {
        return R"(],"extras":[{"file":")" + name + R"(","sha256":")" + digest + "\"}";
    };
    const struct {
        std::string rows;
        size_t files; // 0 for a manifest that is refused
    } manifests[] = {
        {atlas, 2},
        {atlas + ',' + atlas, 2},
        {atlas + extra("0123456789abcdef.cy2bg", a), 3},
        {"", 0},
        {R"({"file":"0123456789abcdef.webp","atlas_sha256":")" + a + "\"}", 0},
        {atlas + extra("0123456789abcdef.webp", b), 0}, // has another digest above
        {atlas + extra("0123456789abcdef.cy2bg", a.substr(1)), 0},
        {atlas + extra("manifest.json", a), 0},
        {atlas + extra("../456789abcdef.webp", a), 0},
        {atlas + R"(],"extras":{"file":[])" + '}' + R"(,"more":[)", 0},
    };
    for (const auto& [rows, count] : manifests) {
        const Json manifest = HdParse("{\"atlases\":[" + rows + "]}");
        // Text that doesn't parse stops the test, so that a broken table row can't pass for a
        // manifest refused by the rules.
        ASSERT_TRUE(manifest) << rows;
        const std::optional<HdFileMap> files = HdFiles(manifest.get());
        // An accepted manifest has at least one atlas and thus a file, so 0 stands for refusal
        // alone.
        EXPECT_EQ(files ? files->size() : 0, count) << rows;
    }
}

} // namespace
