// With CY_SONGS=FOLDER each song is left there as NUMBER.wav, one round and the beginning of the next.
#include "discmake/bytes.h"
#include "discmake/content/sounds/songs.h"
#include "discmake/content/tables/array_content.h"
#include "main/disc/fs_sinks.h"
#include "main/sound/sndbank_fixture.h"
#include "main/sound/sound.h"
#include "main/sound/stagemusic.h"
#include "stages/areas.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <fstream>
#include <map>

namespace {

constexpr s32 UPDATES_PER_SECOND = 60;

// The 44 bytes of the header are filled in by offset. The size at 4 counts what follows it, the
// other 36 bytes of the header and the samples, so 1000 bytes of samples give 1036. If the file
// can't be opened, nothing is written and the test's result stays as it is.
void _writeWav(const std::string& path, std::span<const s16> samples) {
    constexpr u32 RATE = 44100, FRAME_BYTES = 4;
    std::vector<u8> header(44);
    // The four blanks keep bytes 4 to 7 for the size, so this copy has to come before the size is
    // put there.
    std::ranges::copy(std::string_view("RIFF    WAVEfmt "), header.begin());
    std::ranges::copy(std::string_view("data"), header.begin() + 36);
    const auto bytes = static_cast<u32>(samples.size_bytes());
    putLe32(header, 4, bytes + 36);
    putLe32(header, 16, 16);
    putLe32(header, 20, 2 << 16 | 1); // two sides, plain samples
    putLe32(header, 24, RATE);
    putLe32(header, 28, RATE * FRAME_BYTES);
    // Two fields of 16 bits share this word: 4 bytes a frame at 32, and 16 bits a sample at 34.
    putLe32(header, 32, 16 << 16 | FRAME_BYTES);
    putLe32(header, 40, bytes);
    std::ofstream(path, std::ios::binary)
        .write(reinterpret_cast<const char*>(header.data()), static_cast<s32>(header.size()))
        .write(reinterpret_cast<const char*>(samples.data()), bytes);
}

class Songs : public SoundTest {
protected:
    /// One round and two seconds, in heard.
    void playThrough(const Tune& tune) {
        ASSERT_EQ(feedSoundFile(songFile(tune)), SND_LOAD_DONE);
        sndEvtRequestMidiStart(tune.number, 0);
        run(roundOf(tune) + 2 * UPDATES_PER_SECOND);
        // Put aside so that the callers get the song alone, whatever the four seconds after the
        // stop do to heard. Those seconds let the song die away before the next one is fed.
        const std::vector<s16> song = heard;
        sndEvtRequestMidiStop(tune.number, 1);
        run(4 * UPDATES_PER_SECOND);
        heard = song;
    }
    // Rounded to the nearest update, so 10.01 seconds are 601. The running time and the place of
    // the second peak both come from here and so agree.
    static s32 roundOf(const Tune& tune) {
        return static_cast<s32>(std::lround(tuneLength(tune) * UPDATES_PER_SECOND));
    }
    /// The loudest sample of half a second.
    s32 peakAt(s32 update) const {
        // An update is 735 frames, or 1470 samples with both sides, so update 2 begins at sample
        // 2940. The 30 updates from there have to lie within heard.
        constexpr s32 SAMPLES = 2 * 44100 / UPDATES_PER_SECOND;
        const auto from = heard.begin() + update * SAMPLES;
        const auto [low, high] = std::minmax_element(from, from + UPDATES_PER_SECOND / 2 * SAMPLES);
        // The minus works on an int, so -32768 becomes 32768 and doesn't wrap.
        return std::max(-*low, s32{*high});
    }
};

/// The tables as the disc has them, by stage.
struct StageMusicTables {
    std::string_view areas, battles;
    // Entries in a row of the areas' table, which has a row for an area.
    size_t columns;
    s32 eventBase;
};
// Looked up by the stage's number less one, so the rows have to stay in the order of those
// numbers.
constexpr StageMusicTables _gStages[] = {
    {"room/meridane_stage/gMeridaneStageAreaMusicEntries",
     "room/meridane_stage/gMeridaneStageCountdownMusicEntries", 8, 9},
    {"stage_music/saltreach", "stage_music/saltreach_countdown", 7, 8},
    {"stage_music/saltreach_night", "stage_music/saltreach_night_countdown", 11, 12},
    {"stage_music/mine_shelter", "stage_music/mine_shelter_countdown", 12, 9},
    {"stage_music/verdance", "stage_music/verdance_countdown", 10, 20},
};
// The first byte of an entry is its song. The table has to be a whole number of entries, as the
// loop ends only when i meets the size exactly.
std::vector<u8> _songsOf(std::string_view table) {
    const std::vector<u8> bytes = contentFor(table)();
    std::vector<u8> songs;
    for (size_t i = 0; i != bytes.size(); i += sizeof(StageMusicEntry)) {
        songs.push_back(bytes[i]);
    }
    return songs;
}

} // namespace

TEST_F(Songs, AreHeardWithoutClippingAndBeginAnewWhenTheyAreThrough) {
    constexpr s32 LOUDEST = 32767, AUDIBLE = 300;
    for (const Tune* const tune : allTunes()) {
        SCOPED_TRACE("song " + std::to_string(tune->number));
        playThrough(*tune);
        const auto [low, high] = std::ranges::minmax(heard);
        EXPECT_LT(std::max(-low, s32{high}), LOUDEST);
        // Both windows begin two updates into a round, so they hear the same passage. If the first
        // peak is 10000, the second has to lie between 5000 and 22000; the 2000 give room to songs
        // that begin softly.
        const s32 first = peakAt(2), second = peakAt(roundOf(*tune) + 2);
        EXPECT_GT(first, AUDIBLE);
        EXPECT_GT(second, first / 2) << "a gap";
        EXPECT_LT(second, first * 2 + 2000) << "the end goes on over the beginning";
        if (const char* const folder = std::getenv("CY_SONGS")) {
            _writeWav(std::string(folder) + '/' + std::to_string(tune->number) + ".wav", heard);
        }
    }
}

TEST(StageSongs, AreAllThereAndLongWhereOneWalks) {
    constexpr double LONG = 80; // seconds
    // These two values may stand in the tables without being tunes. They are entered as long, so
    // they pass both checks below.
    std::map<u8, double> lengths = {{STAGE_MUSIC_NONE, LONG}, {STAGE_MUSIC_AMBIENCE, LONG}};
    for (const Tune* const tune : allTunes()) {
        lengths[tune->number] = tuneLength(*tune);
    }
    for (const StageMusicTables& stage : _gStages) {
        for (const u8 song : _songsOf(stage.battles)) {
            EXPECT_TRUE(lengths.contains(song)) << stage.battles << ", song " << +song;
        }
        std::map<u8, s32> cells;
        for (const u8 song : _songsOf(stage.areas)) {
            EXPECT_TRUE(lengths.contains(song)) << stage.areas << ", song " << +song;
            cells[song]++;
        }
        for (const auto& [song, count] : cells) {
            // A song in four cells or more of one stage has to last 80 seconds; with three it may
            // be shorter.
            if (count > 3) { // a fight's song has a cell or two
                EXPECT_GE(lengths[song], LONG) << "song " << +song;
            }
        }
    }
}

TEST(StageSongs, AFightThatASceneBeginsHasAnotherSongThanItsRoom) {
    constexpr struct {
        u8 stage, area;
        s32 sceneEvent;
    } fights[] = {
        {STAGE_MERIDANE, area::MeridanePatio, 2},
        {STAGE_MERIDANE, area::MeridaneCafeteria, 3},
        {STAGE_SALTREACH, area::SaltreachDilapidatedHouse, 6},
        {STAGE_SALTREACH_NIGHT, area::SaltreachMotelBalcony, 6},
        {STAGE_SHELTER, area::MineMesa, 9},
        {STAGE_SHELTER, area::ShelterB3GarbageIncinerator, 12},
        {STAGE_SHELTER, area::ShelterB1MainCorridor, 26}, // the way back
        {STAGE_SHELTER, area::ShelterR48, 29},
        {STAGE_SHELTER, area::ShelterB2PodBottom, 29},
        {STAGE_VERDANCE, area::VerdancePowerPlant1, 21},
        {STAGE_VERDANCE, area::VerdancePowerPlant2, 22},
        {STAGE_VERDANCE, area::VerdanceYrelAccessTunnel, 23},
        {STAGE_VERDANCE, area::ShelterB6Corridor, 24},
        {STAGE_VERDANCE, area::VerdanceForestZone, 26}, // the way back
    };
    for (const auto& [stage, area, event] : fights) {
        const StageMusicTables& tables = _gStages[stage - 1];
        const std::vector<u8> songs = _songsOf(tables.areas);
        // Rows follow one another without gaps: with 8 columns, area 3 begins at entry 24.
        const auto row = songs.begin() + static_cast<s32>(area * tables.columns);
        const u8 column = stageMusicSelectColumn(stage, event, tables.eventBase);
        // The song that the event selects may fill two cells of the row at most. If it were the
        // room's usual song, it would be found in more of them.
        EXPECT_LE(std::count(row, row + static_cast<s32>(tables.columns), row[column]), 2)
            << "stage " << +stage << ", area " << +area << ", song " << +row[column];
    }
}
