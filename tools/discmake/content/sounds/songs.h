// The songs of our discs by their numbers. tune.h tells how they are written, songs_test.cpp how to hear them
// without the game.
#pragma once

#include "discmake/content/sounds/tune.h"

#include <span>

enum Song : u8 {
    SONG_CITY = 1,
    SONG_BATTLE = 2,
    SONG_DESERT = 3,
    SONG_SHELTER = 4,
    SONG_DESERT_NIGHT = 5,
    SONG_MINE = 6,
    SONG_DEEP = 7,
    SONG_AMBUSH = 8, // whom a scene brings
    SONG_HUNTERS = 10,
    SONG_ESCAPE = 11,
    SONG_BURNER = 12,
    SONG_GLUTTON = 13,
    SONG_CHAMBER = 14,
    SONG_LAST_FLIGHT = 15,
    SONG_PURSUIT = 16,
    SONG_TALK = 18,
    SONG_DESERT_BATTLE = 19,
    SONG_SHELTER_BATTLE = 24,
    SONG_ISLAND = 79, // the engine turns this one up and down
    SONG_GAME_OVER = 98,
};

/// Puts a file's tunes on the discs, each under its number.
class SongContent {
public:
    explicit SongContent(std::span<const Tune> tunes);
};
std::vector<const Tune*> allTunes();
/// The song's file with its instruments, as the engine loads it.
std::vector<u8> songFile(const Tune& tune);
