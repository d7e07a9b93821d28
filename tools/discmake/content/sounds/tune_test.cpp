#include "discmake/content/sounds/tune.h"

#include <gtest/gtest.h>

namespace {

struct Heard {
    u32 tick;
    s32 key;
    bool operator==(const Heard&) const = default;
};

/// The notes of a song of one part, as they begin.
std::vector<Heard> _notes(const Tune& tune) {
    const std::vector<u8> song = writeTune(tune);
    std::vector<Heard> notes;
    u32 tick = 0;
    for (size_t at = 22; at < song.size();) {
        u32 pause = 0;
        do {
            pause = pause << 7 | (song[at] & 0x7F);
        } while (song[at++] & 0x80);
        tick += pause;
        const u8 status = song[at] & 0x80 ? song[at++] : 0x90;
        if (status >> 4 == 9 && song[at + 1] != 0) {
            notes.push_back({tick, song[at]});
        }
        at += status == 0xFF && song[at] == 0x51 ? 5 : status >> 4 == 12 || status == 0xFF ? 1 : 2;
    }
    return notes;
}

} // namespace

TEST(Tune, PlaysNotesOfTheChordAndNotesByName) {
    constexpr u32 BAR = 192;
    // A minor, then B flat: root, octave and chord; a step is what its bar is divided into.
    EXPECT_EQ(_notes({.number = 1, .tempo = 90, .chords = "Am Bb7", .parts = {{BASS, 2, 80, "1-.4|*.--"}}}),
              (std::vector<Heard>{{0, 45}, {BAR * 3 / 4, 57}, {BAR, 38}, {BAR, 41}, {BAR, 44}}));
    // Capitals are an octave higher; the part's only bar is played again.
    EXPECT_EQ(_notes({.number = 1, .tempo = 90, .chords = "C C", .parts = {{BELL, 4, 80, "c#-D"}}}),
              (std::vector<Heard>{{0, 61}, {BAR * 2 / 3, 74}, {BAR, 61}, {BAR + BAR * 2 / 3, 74}}));
}
