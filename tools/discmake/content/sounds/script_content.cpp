// Which song belongs to which room: on our discs, the same one everywhere.
#include "discmake/content/tables/array_content.h"
#include "main/sound/stagemusic.h"

namespace {

constexpr StageMusicEntry SONG = {1, STAGE_MUSIC_START};

/// For so many rows of so many columns.
template <size_t ROWS, size_t COLUMNS = 1> std::vector<u8> _makeRows() {
    return bytesOf(std::vector<StageMusicEntry>(ROWS * COLUMNS, SONG));
}

const ArrayContent _gAreas[] = {
    {"room/meridane_stage/gMeridaneStageAreaMusicEntries", _makeRows<MERIDANE_MUSIC_ROWS>},
    {"stage_music/saltreach", _makeRows<STAGE_MUSIC_AREAS, 7>},
    {"stage_music/saltreach_night", _makeRows<STAGE_MUSIC_AREAS, 11>},
    {"stage_music/mine_shelter", _makeRows<STAGE_MUSIC_AREAS, 12>},
    {"stage_music/verdance", _makeRows<STAGE_MUSIC_AREAS, 10>},
};
const ArrayContent _gBattles[] = {
    {"room/meridane_stage/gMeridaneStageCountdownMusicEntries", _makeRows<STAGE_MUSIC_COUNTDOWN_ROWS>},
    {"stage_music/saltreach_countdown", _makeRows<STAGE_MUSIC_COUNTDOWN_ROWS>},
    {"stage_music/saltreach_night_countdown", _makeRows<STAGE_MUSIC_COUNTDOWN_ROWS>},
    {"stage_music/mine_shelter_countdown", _makeRows<STAGE_MUSIC_COUNTDOWN_ROWS>},
    {"stage_music/verdance_countdown", _makeRows<STAGE_MUSIC_COUNTDOWN_ROWS>},
};

} // namespace
