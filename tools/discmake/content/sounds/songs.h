// The songs of our discs by their numbers.
#pragma once

#include "discmake/content/sounds/tune.h"

enum Song : u8 { SONG_CITY = 1, SONG_BATTLE = 2, SONG_DESERT = 3, SONG_SHELTER = 4, SONG_GAME_OVER = 98 };

class DiscBuilder;
/// Under the song's number.
void addSong(DiscBuilder& discs, const Tune& tune);
