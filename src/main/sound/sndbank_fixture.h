// Sound files for tests, given to the loader as the file system does.
#pragma once

#include "discmake/sound_file.h"
#include "main/sound/sndscript_image.h"
#include "main/sound/sound_fixture.h"

#include <cstring>

/// An entry of a bank's scripts: controls, then commands that a test lays out.
class ScriptEntry {
public:
    explicit ScriptEntry(SndScriptEntryControls controls = {
                             .volumeScale = 127, .panBias = 64, .maxInstances = 8});

    template <class Command> ScriptEntry& add(const Command& command) {
        const size_t at = bytes.size();
        bytes.resize(at + sizeof command);
        std::memcpy(&bytes[at], &command, sizeof command);
        return *this;
    }
    ScriptEntry& tag(SndScriptTag tag) { return add(u32{tag}); }
    /// A tone for some ticks, 0 for ever.
    ScriptEntry& note(u16 delayTicks, u16 gateTicks);

    std::vector<u8> bytes;
};
/// The entries are counted from 1.
std::vector<u8> scriptImage(const std::vector<ScriptEntry>& entries);

/// A bank whose only instrument is a steady tone.
SoundBank toneBank(u16 id, std::vector<u8> image);
/// Gives the file to the loader sector by sector. What the last one gave.
s32 feedSoundFile(const std::vector<u8>& file);
