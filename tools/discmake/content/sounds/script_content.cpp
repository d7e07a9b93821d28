// Which song belongs to which room: one to each stage, and one to all battles.
#include "discmake/content/sounds/songs.h"
#include "discmake/content/tables/array_content.h"
#include "main/sound/stagemusic.h"

namespace {

/// For so many rows of so many columns.
template <Song SONG, size_t ROWS, size_t COLUMNS = 1> std::vector<u8> _makeRows() {
    return bytesOf(std::vector<StageMusicEntry>(ROWS * COLUMNS, {SONG, STAGE_MUSIC_START}));
}

const ArrayContent _gAreas[] = {
    {"room/meridane_stage/gMeridaneStageAreaMusicEntries", _makeRows<SONG_CITY, MERIDANE_MUSIC_ROWS>},
    {"stage_music/saltreach", _makeRows<SONG_DESERT, STAGE_MUSIC_AREAS, 7>},
    {"stage_music/saltreach_night", _makeRows<SONG_DESERT, STAGE_MUSIC_AREAS, 11>},
    {"stage_music/mine_shelter", _makeRows<SONG_SHELTER, STAGE_MUSIC_AREAS, 12>},
    {"stage_music/verdance", _makeRows<SONG_SHELTER, STAGE_MUSIC_AREAS, 10>},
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
