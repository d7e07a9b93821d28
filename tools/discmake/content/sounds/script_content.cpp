// Which song belongs to which room, and when: tables by area and by the column of the story's point. See
// stageMusicSelectColumn() for the columns.
#include "discmake/content/sounds/ambience.h"
#include "discmake/content/sounds/songs.h"
#include "discmake/content/tables/array_content.h"
#include "main/sound/stagemusic.h"
#include "stages/areas.h"

#include <algorithm>

namespace {

using namespace area;

constexpr u8 ALL_COLUMNS = 0xFF, LAST_AREA = 0xFF;

/// What a row says holds over the rows before it.
struct MusicRow {
    u8 first, last; // areas
    u8 column;
    u8 song;
    StageMusicStartMode mode = STAGE_MUSIC_START;
};
constexpr MusicRow _areas(u8 first, u8 last, u8 song) {
    return {first, last, ALL_COLUMNS, song};
}
constexpr MusicRow _area(u8 area, u8 song) {
    return {area, area, ALL_COLUMNS, song};
}
/// At one point of the story.
constexpr MusicRow _then(u8 column, u8 area, u8 song) {
    return {area, area, column, song};
}
/// As _then(), but a scene of the area starts the song. Until then it is quiet there.
constexpr MusicRow _scene(u8 column, u8 area, u8 song) {
    return {area, area, column, song, STAGE_MUSIC_START_LOAD};
}

constexpr MusicRow _gMeridane[] = {
    _areas(0, LAST_AREA, SONG_CITY),
    _then(2, MeridanePatio, SONG_AMBUSH), // when she comes there first
    _then(3, MeridanePatio, SONG_TALK),
    _scene(3, MeridaneCafeteria, SONG_AMBUSH),
};

constexpr MusicRow _gSaltreach[] = {
    _areas(0, LAST_AREA, SONG_DESERT),
    _scene(6, SaltreachDilapidatedHouse, SONG_AMBUSH),
};

constexpr MusicRow _gSaltreachNight[] = {
    _areas(0, LAST_AREA, SONG_DESERT_NIGHT),
    _scene(6, SaltreachGarage, SONG_TALK),
    _scene(6, SaltreachMotelBalcony, SONG_BURNER),
};

constexpr MusicRow _gMineAndShelter[] = {
    _areas(0, LAST_AREA, SONG_SHELTER),
    _areas(MineMesa, MineSecretPassage, SONG_MINE),
    _areas(ShelterB3DumpingHole, ShelterB4WaterSupply, SONG_DEEP),
    _area(ShelterB1PodServiceGantry, SONG_DEEP),
    {0, LAST_AREA, 8, SONG_PURSUIT}, // Yrel is gone
    _area(ShelterR36, SONG_CITY),    // the president's office is in the city
    _area(ShelterR49, SONG_CITY),
    _scene(1, MineMesa, SONG_AMBUSH),
    _scene(4, ShelterB3GarbageIncinerator, SONG_GLUTTON),
    _scene(10, ShelterR48, SONG_CHAMBER),
    _scene(10, ShelterB2PodBottom, SONG_LAST_FLIGHT),
};

constexpr MusicRow _gIsland[] = {
    _areas(0, LAST_AREA, SONG_ISLAND),
    _areas(Shelter1fParkingGarage, Shelter1fGuardroom, SONG_SHELTER),
    _areas(VerdanceYrelAccessTunnel, VerdanceYrelElevator, SONG_DEEP),
    _areas(ShelterB6Nursery, ShelterB6TrainingRoom, SONG_DEEP),
    {0, LAST_AREA, 7, SONG_PURSUIT}, // she is taken away
    _area(VerdanceR26, SONG_CITY),
    _area(VerdanceR31, STAGE_MUSIC_NONE), // the last dream has chords of its own
    _then(2, VerdancePowerPlant1, SONG_AMBUSH),
    _then(3, VerdancePowerPlant2, SONG_AMBUSH),
    _then(4, VerdanceYrelAccessTunnel, SONG_PURSUIT),
    _then(5, ShelterB6Corridor, SONG_HUNTERS), // who waits there fights on to it
    _scene(5, ShelterB6Nursery, SONG_TALK),
    _scene(8, Shelter1fTent, SONG_TALK),
};

template <Stage STAGE, const auto& ROWS, size_t AREAS, size_t COLUMNS> std::vector<u8> _makeStage() {
    std::vector<StageMusicEntry> cells(AREAS * COLUMNS);
    for (const MusicRow& row : ROWS) {
        for (size_t area = row.first; area != AREAS && area <= row.last; ++area) {
            const size_t first = row.column == ALL_COLUMNS ? 0 : row.column;
            const size_t count = row.column == ALL_COLUMNS ? COLUMNS : 1;
            std::fill_n(cells.begin() + static_cast<s32>(area * COLUMNS + first), count,
                        StageMusicEntry{row.song, row.mode});
        }
    }
    // The story never comes to the first column of these areas: only who begins there with
    // CY2_START_LOCATION hears the ambience alone.
    for (const u8 area : areasWithAmbience(STAGE)) {
        cells[area * COLUMNS].sequenceId = STAGE_MUSIC_AMBIENCE;
    }
    return bytesOf(cells);
}

const ArrayContent _gAreas[] = {
    {"room/meridane_stage/gMeridaneStageAreaMusicEntries",
     _makeStage<STAGE_MERIDANE, _gMeridane, MERIDANE_MUSIC_ROWS / 8, 8>},
    {"stage_music/saltreach", _makeStage<STAGE_SALTREACH, _gSaltreach, STAGE_MUSIC_AREAS, 7>},
    {"stage_music/saltreach_night",
     _makeStage<STAGE_SALTREACH_NIGHT, _gSaltreachNight, STAGE_MUSIC_AREAS, 11>},
    {"stage_music/mine_shelter", _makeStage<STAGE_SHELTER, _gMineAndShelter, STAGE_MUSIC_AREAS, 12>},
    {"stage_music/verdance", _makeStage<STAGE_VERDANCE, _gIsland, STAGE_MUSIC_AREAS, 10>},
};

/// The songs of fights, by the row that rooms and creatures ask for.
template <Song USUAL, Song OF_FIRST_ROW = USUAL> std::vector<u8> _makeBattles() {
    std::vector<StageMusicEntry> rows(STAGE_MUSIC_COUNTDOWN_ROWS, {USUAL, STAGE_MUSIC_START});
    rows[1].sequenceId = OF_FIRST_ROW;
    rows[2].sequenceId = SONG_HUNTERS;  // stalkers
    rows[3].sequenceId = SONG_AMBUSH;   // out of the wreckage
    rows[4].sequenceId = SONG_AMBUSH;   // the chaser in the cavern
    rows[9].sequenceId = SONG_ESCAPE;   // everybody, once the way out is known
    rows[10].sequenceId = SONG_HUNTERS; // stingers
    rows[11].sequenceId = SONG_HUNTERS; // divers
    return bytesOf(rows);
}
const ArrayContent _gBattles[] = {
    // The tower's only fight with a row of its own is that on the landing pad.
    {"room/meridane_stage/gMeridaneStageCountdownMusicEntries", _makeBattles<SONG_BATTLE, SONG_AMBUSH>},
    {"stage_music/saltreach_countdown", _makeBattles<SONG_DESERT_BATTLE>},
    {"stage_music/saltreach_night_countdown", _makeBattles<SONG_DESERT_BATTLE>},
    {"stage_music/mine_shelter_countdown", _makeBattles<SONG_SHELTER_BATTLE>},
    {"stage_music/verdance_countdown", _makeBattles<SONG_BATTLE>},
};

} // namespace
