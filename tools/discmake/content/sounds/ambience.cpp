// The stages' ambiences. Wind comes in gusts that overlap, each a little higher or lower than the last; what
// calls, drops or creaks does so now and then. So a minute of it takes a few KB of sound memory.
#include "discmake/content/sounds/ambience.h"

#include "discmake/content/content.h"
#include "discmake/content/sounds/sound_samples.h"
#include "discmake/content/sounds/sound_shapes.h"
#include "discmake/disc_builder.h"
#include "main/sound/sndscript.h"
#include "main/sound/sndscript_image.h"
#include "stages/areas.h"

#include <algorithm>
#include <span>

namespace {

using namespace sounds;

constexpr float TICKS_PER_SECOND = 60;
constexpr float ROUND = 64; // seconds, then all of it is heard again

// `lasts` decides how a voice comes: above 0 it starts with the round and returns at even
// intervals, at 0 it is scattered.
struct Voice {
    Sound sound;
    u8 volume;       // of the loudest, up to 127
    float every;     // seconds, more or less
    float lasts = 0; // of one that goes on: it swells, stays so long and fades
    // The whole span, half of it to either side: 4 means up to 2 keys lower or higher.
    s32 keys = 0;    // so much higher or lower it may be
};

// --- By landscape

constexpr float GUST = 3.4f, EVERY_GUST = 5.5f;

// Each landscape's list begins with it, from a low 140 in the mine to 900 on the island, and with
// the same timing.
Sound _wind(float pitch, float breadth) {
    return inLongRounds(roar(pitch, breadth));
}
// Each chirp falls by 4% and takes 0.6 of the interval, so there is a pause before the next: with
// 60 it sounds for 36 and rests for 24.
Sound _chirps(float pitch, u8 times, float every) {
    return repeated(times, every, whistle(pitch, pitch * 0.96f, every * 0.6f));
}

// The numbers after a sound are volume, interval, `lasts` and keys. The owl has volume 26 and
// comes every 10.5 to 31.5 seconds, 21 on average.
std::vector<Voice> _nightInDesert() {
    return {{_wind(300, 1.8f), 28, EVERY_GUST, GUST, 4},
            {_chirps(4100, 4, 60), 22, 1.9f, 0, 1},                                        // crickets
            {whistle(390, 350, 260) + later(420, whistle(400, 340, 520)), 26, 21, 0, 1},   // an owl
            {whistle(430, 700, 700) + later(640, whistle(690, 480, 1100)), 20, 32, 0, 2}}; // a coyote
}
std::vector<Voice> _dayInDesert() {
    // `loops` gives it the slow swell in _callsOf, and the 3 for `lasts` makes it return evenly,
    // every 9 seconds.
    Sound cicadas = {
        .layers = {{.of = {Timbre::HISS, 4700, 4700, 420}, .breadth = 0.25f, .rough = 0.9f, .tremble = 45}},
        .loops = true};
    return {{_wind(420, 1.6f), 25, EVERY_GUST, GUST, 4},
            {cicadas, 20, 9, 3, 1},
            {whistle(2500, 1750, 620), 18, 30, 0, 2}}; // a hawk
}
std::vector<Voice> _island() {
    return {{_wind(900, 2.2f), 24, EVERY_GUST, GUST, 4},
            {whistle(2300, 3100, 90) + later(130, whistle(3200, 2500, 120)), 30, 3.1f, 0, 4},
            {_chirps(3400, 7, 62), 24, 6.3f, 0, 3},
            {whistle(1900, 1850, 240) + later(300, whistle(1500, 1480, 340)), 28, 9.7f, 0, 2},
            {whistle(520, 480, 260) + later(380, whistle(540, 470, 420)), 30, 17, 0, 1}}; // a dove
}
std::vector<Voice> _city() {
    return {{_wind(170, 2.2f), 28, EVERY_GUST, GUST, 3},
            {whistle(520, 760, 900) + later(860, whistle(760, 520, 900)), 15, 37, 0, 1}, // a siren
            {beeps(330, 2, 420), 16, 23, 0, 3}};                                         // a horn
}
std::vector<Voice> _mine() {
    return {{_wind(140, 1.6f), 27, EVERY_GUST, GUST, 3},
            {whistle(900, 1500, 45), 34, 3.7f, 0, 5},     // drops
            {repeated(3, 90, click(1100)), 22, 19, 0, 4}, // stones
            {growl(58, 900), 20, 29, 0, 2}};              // timber
}
std::vector<Voice> _shelter() {
    return {{_wind(200, 1), 25, EVERY_GUST, GUST, 1}, // ducts
            {clang(92, 1100), 24, 23, 0, 3},
            {clack(460), 20, 11, 0, 4},
            {whoosh(2400, 1500, 900), 16, 31, 0, 2}}; // steam
}

constexpr u8 _gInCity[] = {area::MeridanePatio,     area::MeridaneFountain,   area::MeridaneForkedRoad,
                           area::MeridanePromenade, area::MeridaneRoofGarden, area::MeridaneBridge};
constexpr u8 _gInTown[] = {area::SaltreachGasStation, area::SaltreachMainStreet,   area::SaltreachBackStreet,
                           area::SaltreachParkingLot, area::SaltreachWaterTower,   area::SaltreachBreezeway,
                           area::SaltreachDriveway,   area::SaltreachMotelBalcony, area::SaltreachJunkYard};
constexpr u8 _gInMesa[] = {area::MineMesa, area::MineGorge};
constexpr u8 _gInMine[] = {area::MineCavern,          area::MineTunnelEntrance, area::MineTunnel,
                           area::MineRefuge,          area::MineForkedTunnel,   area::MineSecretPassage,
                           area::ShelterB4LowerSewer, area::ShelterB4UpperSewer};
constexpr u8 _gInShelter[] = {area::ShelterB1ElevatorHall,
                              area::ShelterB1SouthMaintenanceWalkway,
                              area::ShelterB1Storeroom,
                              area::ShelterB1NorthMaintenanceWalkway,
                              area::ShelterB1Armory,
                              area::ShelterB1SleepingQuarters,
                              area::ShelterB1MainCorridor,
                              area::ShelterB1AccessTunnel,
                              area::ShelterB1TransferTunnel,
                              area::ShelterB1ControlRoomAccessTunnel,
                              area::ShelterB2ElevatorHall,
                              area::ShelterB2SouthMaintenanceWalkway,
                              area::ShelterB2NorthMaintenanceWalkway,
                              area::ShelterB2BreedingRoom,
                              area::ShelterB2MainCorridor,
                              area::ShelterB3ElevatorHall};
constexpr u8 _gOnIsland[] = {area::VerdanceNorthPromenade, area::VerdanceForestZone,     area::VerdanceGarden,
                             area::VerdanceSavannaZone,    area::VerdanceSouthPromenade, area::VerdanceAltar,
                             area::VerdanceShrine,         area::VerdanceWoodlandPath};

// The order counts: ambienceFiles makes one file per entry, and _gFiles matches them by index. An
// area must not be in two lists of the same stage, or it would get two pieces of music. The town's
// list serves twice, as day and night are separate stages.
const struct {
    u8 stage;
    std::span<const u8> areas;
    std::vector<Voice> (*voices)();
} _gAmbiences[] = {
    {STAGE_MERIDANE, _gInCity, _city},
    {STAGE_SALTREACH, _gInTown, _dayInDesert},
    {STAGE_SALTREACH_NIGHT, _gInTown, _nightInDesert},
    {STAGE_SHELTER, _gInMesa, _nightInDesert},
    {STAGE_SHELTER, _gInMine, _mine},
    {STAGE_SHELTER, _gInShelter, _shelter},
    {STAGE_VERDANCE, _gOnIsland, _island},
};

// --- Their scripts

struct Call {
    // Counted from the beginning because the voices are laid out one after another; _makeFile
    // turns it into the delay from the call before.
    u32 at; // ticks from the round's beginning
    SndScriptNote note;
};

/// From 0 to 1, always the same ones.
class Chance {
public:
    float next() {
        // Unsigned, so it wraps at 32 bits as intended. The upper 24 bits are used, which a float
        // holds exactly, so the result stays below 1. The first draw is 4006077 / 16777216, about
        // 0.239.
        mState = mState * 1664525 + 1013904223;
        return static_cast<float>(mState >> 8) / 16777216.0f;
    }

private:
    u32 mState = 7;
};

// Adds the voices' samples to the bank and returns their calls in order of time. Each call draws
// for key, pan and volume, in that order, then perhaps for the interval. A voice added or changed
// therefore also alters the voices listed after it.
std::vector<Call> _callsOf(const std::vector<Voice>& voices, SoundBank& bank) {
    constexpr s8 REVERB = 0, NONE = -1;
    constexpr u16 PRIORITY = 0x20; // steps and shots take its voices when there are no others
    constexpr float LEFT = 24, WIDTH = 80;
    Chance chance;
    std::vector<Call> calls;
    for (const Voice& voice : voices) {
        const EffectNote first = addSoundSample(bank, voice.sound);
        if (voice.sound.loops) {
            // back() is the layer of the sample just added, so this has to come before the next
            // voice.
            bank.layers.back().adsr1 = 0x40FF; // swells within three seconds, and fades as slowly
            bank.layers.back().adsr2 = 0xDFD0;
        }
        // The first one comes at once when it goes on, else anywhere.
        float at = voice.lasts > 0 ? 0 : voice.every * chance.next();
        // Gusts come at 0, 5.5, 11 and so on up to 60.5, twelve in a round. Scattered voices wait
        // between half and one and a half times their interval. The first wait is shorter than one
        // interval, so a voice is heard at least once as long as that isn't above ROUND.
        for (; at < ROUND; at += voice.every * (voice.lasts > 0 ? 1 : 0.5f + chance.next())) {
            const float key =
                static_cast<float>(first.key) + static_cast<float>(voice.keys) * (chance.next() - 0.5f);
            // Pan goes from 24 to 103, around the middle, and volume from 70% of the voice's own
            // up to all of it. The gate is at least 4 seconds, or 240 ticks, as `lasts` would
            // leave the scattered voices none at all. Pitch is in 128ths of a key.
            calls.push_back(
                {.at = static_cast<u32>(at * TICKS_PER_SECOND),
                 .note = {.magic = SND_TAG_NOTE,
                          .program = first.group,
                          .gateTicks = static_cast<u16>(TICKS_PER_SECOND * std::max(voice.lasts, 4.0f)),
                          .panOverride = static_cast<s8>(LEFT + WIDTH * chance.next()),
                          .volumeOverride = static_cast<s8>(static_cast<float>(voice.volume) *
                                                            (0.7f + 0.3f * chance.next())),
                          .reverbLevel = REVERB,
                          .voicePriority = PRIORITY,
                          .adsrOffset = NONE,
                          .pitchOffset = static_cast<u16>(key * 128),
                          .pitchEnvelopeOffset = NONE}});
        }
    }
    // _makeFile subtracts each time from the next one, so they must not go backwards. Calls at the
    // same tick keep the order of the voices.
    std::ranges::stable_sort(calls, {}, &Call::at);
    return calls;
}

// Copies the record as it lies in memory, so its type sets how many bytes are written. That is why
// the callers spell out u16 and u32.
template <class Record> void _put(std::vector<u8>& image, const Record& record) {
    const u8* const bytes = reinterpret_cast<const u8*>(&record);
    image.insert(image.end(), bytes, bytes + sizeof record);
}

// Writes a script that never ends: header, two entries, the controls, then a loop around all the
// calls of one round. _callsOf also fills the bank with samples, so it must run before soundFile
// takes the bank.
std::vector<u8> _makeFile(const std::vector<Voice>& voices) {
    constexpr u16 AMBIENCE = 0x6001, ENTRIES = 2; // the first one is never asked for
    SoundBank bank = {.id = AMBIENCE};
    std::vector<u8> image;
    _put(image, SndBankHdr{.bankId = AMBIENCE, .entryCount = ENTRIES});
    _put(image, u16{0});
    // The second entry points right behind itself, where the controls begin, so nothing may be put
    // in between.
    _put(image, static_cast<u16>(image.size() + sizeof(u16)));
    _put(image, SndScriptEntryControls{.tag = SND_TAG_CONTROLS,
                                       .volumeScale = 127,
                                       .panBias = 64,
                                       .maxInstances = 1,
                                       .retriggerTicks = -1,
                                       .priority = 0x60}); // nothing puts an end to it
    _put(image, SndScriptLoop{.tag = SND_TAG_LOOP});
    u32 last = 0;
    for (Call& call : _callsOf(voices, bank)) {
        // Calls at 0, 330 and 660 get the delays 0, 330 and 330. A round has 3840 ticks, so a
        // delay fits in 16 bits.
        call.note.delayTicks = static_cast<u16>(call.at - last);
        last = call.at;
        _put(image, call.note);
    }
    // Fills the round up to 3840 ticks: after a last call at 3630 it waits 210. So the first gust
    // of the next round keeps its distance.
    _put(image, SndScriptWait{.tag = SND_TAG_WAIT,
                              .ticks = static_cast<s32>(ROUND * TICKS_PER_SECOND) - static_cast<s32>(last)});
    _put(image, u32{SND_TAG_LOOP_END});
    _put(image, u32{SND_TAG_END});
    bank.image = std::move(image);
    return soundFile(bank);
}

// All areas of a list get the same file, each in its own folder.
const DiscContent _gFiles([](DiscBuilder& discs) {
    const std::vector<std::vector<u8>> files = ambienceFiles();
    for (size_t i = 0; i != files.size(); i++) {
        for (const s32 area : _gAmbiences[i].areas) {
            discs.addChunk({.archive = _gAmbiences[i].stage, .folder = area * 100 + 1, .file = 0},
                           {ChunkType::MUSIC, files[i]});
        }
    }
});

} // namespace

// Joins the lists of all entries for the stage, three of them for the shelter. A stage without an
// ambience gives an empty list.
std::vector<u8> areasWithAmbience(u8 stage) {
    std::vector<u8> areas;
    for (const auto& ambience : _gAmbiences) {
        if (ambience.stage == stage) {
            areas.insert(areas.end(), ambience.areas.begin(), ambience.areas.end());
        }
    }
    return areas;
}

// Makes everything anew at each call, but with the same result, since Chance starts from the same
// number for each file.
std::vector<std::vector<u8>> ambienceFiles() {
    std::vector<std::vector<u8>> files;
    for (const auto& ambience : _gAmbiences) {
        files.push_back(_makeFile(ambience.voices()));
    }
    return files;
}
