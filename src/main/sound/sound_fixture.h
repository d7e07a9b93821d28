// The sound services with a few samples in sound memory, stepped blank by blank; what would be heard is kept.
#pragma once

#include "main/sound/midi.h"
#include "vantic/libspu/spu_library_fixture.h"

#include <vector>

class SoundTest : public SpuLibraryTest {
protected:
    SoundTest();
    ~SoundTest() override;

    /// Runs updates, each followed by a field of sound, and gives the peak of both sides in them.
    s32 run(s32 updates);
    /// How often the left side rose through zero: the pitch in Hz, when a whole second was run.
    s32 risesOf(s32 updates);

    /// A song whose only instrument is a steady tone, ready to start. Key 69 is heard with 441 Hz.
    void install(const std::vector<u8>& song, u8 sequenceId = 7);
    void play(const std::vector<u8>& song);

    std::vector<s16> heard; // left and right in turn, of the last run()
};
