/*
 * Checks the portable and the fastest block function against published digests, with the same text
 * cut into pieces of several sizes, so that the buffering and the padding are tested along with
 * the rounds.
 */
#include "port/hd/sha256.h"

#include <gtest/gtest.h>

namespace {

using namespace host;

/// Given in pieces, so that blocks begin and end within them.
std::string _digest(const std::string& text, size_t piece, HdShaBlocks* takeBlocks) {
    HdSha sha{.takeBlocks = takeBlocks};
    for (size_t at = 0; at < text.size(); at += piece) {
        HdShaAdd(sha, text.data() + at, std::min(piece, text.size() - at));
    }
    return HdShaEnd(sha);
}

TEST(Sha256, GivesTheStandardsDigests) {
    const struct {
        std::string text, digest;
    } rows[] = {
        {"", "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855"},
        {"abc", "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad"},
        {"abcdbcdecdefdefgefghfghighijhijkijkljklmklmnlmnomnopnopq",
         "248d6a61d20638b8e5c026930c3e6039a33ce45964ff2167f6ecedd419db06c1"},
        {std::string(1000000, 'a'), "cdc76e5c9914fb9281a1c7e284d73e67f1809a48a497200e046d39ccc7112cd0"},
    };
    for (const auto& row : rows) {
        // Pieces of 7 straddle the blocks, 64 ends exactly on them, and 100000 hands over many
        // blocks in one call. The 56-byte text needs a second block for its padding.
        for (const size_t piece : {7, 64, 100000}) {
            EXPECT_EQ(_digest(row.text, piece, HdShaPortable), row.digest);
            EXPECT_EQ(_digest(row.text, piece, HdShaFastest()), row.digest);
        }
    }
}

} // namespace
