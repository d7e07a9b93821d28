// Puts the songs on our discs.
#include "discmake/content/sounds/songs.h"

#include "discmake/content/content.h"
#include "discmake/content/kept.h"
#include "sound_code.h"

namespace {

std::vector<std::span<const Tune>>& _sources() {
    // Built at first use, since the static SongContent objects of other files may come in any
    // order. It keeps spans and no copies, so the arrays must live as long as the program.
    static std::vector<std::span<const Tune>> sources;
    return sources;
}

u32 _instrumentsOf(const Tune& tune) {
    u32 instruments = 0;
    const auto add = [&instruments](const std::vector<TunePart>& parts) {
        for (const TunePart& part : parts) {
            // One bit for each instrument number, which must therefore be below 32; an instrument
            // that plays in several parts counts once.
            instruments |= 1u << part.instrument;
        }
    };
    add(tune.parts);
    // Some instruments first come in here, as the brass in SONG_BATTLE. Without this loop the
    // song's bank would lack them.
    for (const TuneSection& section : tune.then) {
        add(section.parts);
    }
    return instruments;
}

void _addSongs(DiscBuilder& discs) {
    constexpr s32 SONG_FILES = 40100;
    for (const Tune* const tune : allTunes()) {
        // All tunes stand in this folder, whose code the key tells.
        const KeptParts song = kept("song_" + std::to_string(tune->number), SOUND_CODE,
                                    [tune] { return KeptParts{songFile(*tune)}; });
        // The number alone decides the file: SONG_AMBUSH, 8, becomes 40108. Two tunes must not
        // share a number.
        discs.addFile({.archive = 0, .file = SONG_FILES + tune->number}, SectorRun(song[0]));
    }
}
const DiscContent _gSongs(_addSongs);

} // namespace

SongContent::SongContent(std::span<const Tune> tunes) {
    _sources().push_back(tunes);
}

// The pointers lead into the registered arrays. The order between files is that of their
// construction, so nothing should depend on it.
std::vector<const Tune*> allTunes() {
    std::vector<const Tune*> all;
    for (const std::span<const Tune> source : _sources()) {
        for (const Tune& tune : source) {
            all.push_back(&tune);
        }
    }
    return all;
}

std::vector<u8> songFile(const Tune& tune) {
    // SONG_ISLAND, 79, gets the bank id 0xF04F. The tune is written first, then the bank receives
    // just the instruments that it plays.
    SoundBank bank = {.id = static_cast<u16>(0xF000 + tune.number), .image = writeTune(tune)};
    addInstruments(bank, _instrumentsOf(tune));
    return soundFile(bank);
}
