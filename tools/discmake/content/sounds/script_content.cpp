// Which song belongs to which room: one to each stage, and one to all battles.
#include "discmake/content/sounds/songs.h"
#include "discmake/content/tables/array_content.h"
#include "main/memory/places.h"
#include "main/sound/stagemusic.h"

#include <algorithm>

namespace {

/// For so many rows of so many columns.
template <Song SONG, size_t ROWS, size_t COLUMNS = 1> std::vector<u8> _makeRows() {
    return bytesOf(std::vector<StageMusicEntry>(ROWS * COLUMNS, {SONG, STAGE_MUSIC_START}));
}

struct OwnSong {
    u8 area;
    Song song;
};
/// The president's office is in the city.
constexpr OwnSong _gInShelter[] = {{area::ShelterR36, SONG_CITY}, {area::ShelterR49, SONG_CITY}};
/// Machines hum in the sixth basement's corridor: its song is that of the battle, which goes on with it.
constexpr OwnSong _gOnIsland[] = {{area::ShelterB6Corridor, SONG_BATTLE}, {area::VerdanceR26, SONG_CITY}};

template <const auto& OWN, size_t COLUMNS> std::vector<u8> _makeStage() {
    std::vector<StageMusicEntry> rows(STAGE_MUSIC_AREAS * COLUMNS, {SONG_SHELTER, STAGE_MUSIC_START});
    for (const OwnSong& own : OWN) {
        std::fill_n(rows.begin() + own.area * COLUMNS, COLUMNS, StageMusicEntry{own.song, STAGE_MUSIC_START});
    }
    return bytesOf(rows);
}

const ArrayContent _gAreas[] = {
    {"room/meridane_stage/gMeridaneStageAreaMusicEntries", _makeRows<SONG_CITY, MERIDANE_MUSIC_ROWS>},
    {"stage_music/saltreach", _makeRows<SONG_DESERT, STAGE_MUSIC_AREAS, 7>},
    {"stage_music/saltreach_night", _makeRows<SONG_DESERT, STAGE_MUSIC_AREAS, 11>},
    {"stage_music/mine_shelter", _makeStage<_gInShelter, 12>},
    {"stage_music/verdance", _makeStage<_gOnIsland, 10>},
};

constexpr auto _gMakeBattles = _makeRows<SONG_BATTLE, STAGE_MUSIC_COUNTDOWN_ROWS>;
const ArrayContent _gBattles[] = {
    {"room/meridane_stage/gMeridaneStageCountdownMusicEntries", _gMakeBattles},
    {"stage_music/saltreach_countdown", _gMakeBattles},
    {"stage_music/saltreach_night_countdown", _gMakeBattles},
    {"stage_music/mine_shelter_countdown", _gMakeBattles},
    {"stage_music/verdance_countdown", _gMakeBattles},
};

} // namespace
