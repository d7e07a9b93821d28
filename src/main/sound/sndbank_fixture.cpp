/*
 * Builds script images and a one-tone bank for tests and feeds finished sound files to the loader.
 * Entries gather their commands as raw bytes, scriptImage joins them behind a table of offsets,
 * and toneBank takes that image into a bank. feedSoundFile then passes a file on in sectors.
 */
#include "main/sound/sndbank_fixture.h"

#include "discmake/bytes.h"
#include "main/disc/fs_sinks.h"

#include <algorithm>

ScriptEntry::ScriptEntry(SndScriptEntryControls controls) {
    // Set here whatever the caller gave, so each entry begins with a valid tag.
    controls.tag = SND_TAG_CONTROLS;
    add(controls);
}

ScriptEntry& ScriptEntry::note(u16 delayTicks, u16 gateTicks) {
    return add(SndScriptNote{.magic = SND_TAG_NOTE,
                             .delayTicks = delayTicks,
                             .gateTicks = gateTicks,
                             .panOverride = -1,
                             .volumeOverride = -1,
                             .reverbLevel = -1,
                             .voicePriority = 1,
                             .adsrOffset = -1,
                             .pitchOffset = 69 * 128,
                             .pitchEnvelopeOffset = -1});
}

std::vector<u8> scriptImage(const std::vector<ScriptEntry>& entries) {
    // One more than the entries, because they count from 1; place 0 in the table stays zero.
    const size_t count = entries.size() + 1;
    // Rounds the header and table up to 4 bytes, so the first entry starts aligned.
    std::vector<u8> image((sizeof(SndBankHdr) + count * 2 + 3) / 4 * 4);
    putLe16(image, 6, static_cast<u32>(count));
    for (size_t i = 0; i != entries.size(); i++) {
        // The offset is taken before the bytes are added, while the image's size is still where
        // this entry will begin.
        putLe16(image, sizeof(SndBankHdr) + (i + 1) * 2, static_cast<u32>(image.size()));
        image.insert(image.end(), entries[i].bytes.begin(), entries[i].bytes.end());
    }
    return image;
}

SoundBank toneBank(u16 id, std::vector<u8> image) {
    std::vector<s16> period(112);
    for (size_t i = 0; i != period.size(); i++) {
        // A square wave, half high and half low, that rises once per period.
        period[i] = i < period.size() / 2 ? 16000 : -16000;
    }
    return {.id = id,
            .groups = {{.layerCount = 1, .volume = 127, .pan = 64}},
            .layers =
                {{.pan = 64, .volume = 127, .rootKey = 69, .keyMax = 127, .adsr1 = 0x00FF, .adsr2 = 0x1FC0}},
            .image = std::move(image),
            .waves = encodeSamples(period, true)};
}

s32 feedSoundFile(const std::vector<u8>& file) {
    constexpr size_t SECTOR_BYTES = 2048;
    s32 result = 0;
    sndLoadBeginSectorLoad();
    for (size_t at = 0; at < file.size() && result == 0; at += SECTOR_BYTES) {
        // The end is taken as one behind the last byte, since indexing at the file's size would be
        // out of range. In 5000 bytes the third sector has 904, and the resize fills it up with
        // zeros.
        std::vector<u8> sector(&file[at], &file[std::min(at + SECTOR_BYTES, file.size()) - 1] + 1);
        sector.resize(SECTOR_BYTES);
        result = sndLoadFeedChunkSector(sector.data(), SECTOR_BYTES);
    }
    return result;
}
