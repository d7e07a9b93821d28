/*
 * Feeds built sound files to the loader, directly or from a disc, and checks which banks end up in
 * place and which requests are then accepted. In most tests toneBank() and soundFile() make a
 * file, feedSoundFile() passes it in, and run() lets the audio update act on requests and gives a
 * number that is 0 in silence. Refusals are checked by their result and by the reason on stderr.
 */
#include "main/sound/sndload.h"

#include "main/disc/disc_fixture.h"
#include "main/disc/fs_sinks.h"
#include "main/sound/sndbank_fixture.h"
#include "main/sound/sound.h"
#include "main/sound/spu_voice.h"
#include "main/tasks/session.h"

#include <cstring>

namespace {

const std::vector<u8> _gImage = scriptImage({ScriptEntry().note(0, 0).tag(SND_TAG_END)});

// A note-on followed by a long wait, so the song is still busy when the next file arrives.
std::vector<u8> _song() {
    SongWriter song(48);
    song.event({0x90, 69, 100});
    song.wait(4800);
    return song.finish();
}

class SoundFiles : public SoundTest {};

} // namespace

TEST_F(SoundFiles, ABankTakesThePlaceOfTheLastOneOfItsKind) {
    ASSERT_EQ(feedSoundFile(soundFile(toneBank(0x2001, _gImage))), SND_LOAD_DONE);
    EXPECT_EQ(sndEvtRequestScriptStart(0x20010001), 0x20010001);
    EXPECT_GT(run(3), 1000);
    // One request is still waiting when its bank goes.
    sndEvtRequestScriptStart(0x20010001);
    ASSERT_EQ(feedSoundFile(soundFile(toneBank(0x2002, _gImage))), SND_LOAD_DONE);
    // The waiting request names bank 0x2001, which has no slot any more, so
    // _sndEvtHandleScriptStart() starts nothing.
    run(2);
    EXPECT_EQ(run(3), 0);
    EXPECT_EQ(sndEvtRequestScriptStart(0x20010001), -2);
    EXPECT_EQ(sndEvtRequestScriptStart(0x20020001), 0x20020001);
}

TEST_F(SoundFiles, WeaponsSoundWhateverTheyHaveLoaded) {
    ASSERT_EQ(feedSoundFile(soundFile(toneBank(0x200D, _gImage))), SND_LOAD_DONE);
    // 0x210D isn't loaded, so the load bits are dropped and 0x200D is found; 0x210E would need
    // 0x200E.
    EXPECT_EQ(sndEvtRequestScriptStart(0x210D0001), 0x210D0001);
    EXPECT_GT(run(3), 1000);
    EXPECT_EQ(sndEvtRequestScriptStart(0x210E0001), -2) << "another weapon";
    ASSERT_EQ(feedSoundFile(soundFile(toneBank(0x4001, _gImage))), SND_LOAD_DONE);
    EXPECT_EQ(sndEvtRequestScriptStart(0x41010001), -2) << "a creature";
}

TEST_F(SoundFiles, ThreeCharactersHaveTheirSounds) {
    // The second 0x4002 goes back to its own place and becomes newer than 0x4003, so 0x4001 is
    // still the oldest when 0x4004 comes.
    for (const u16 bankId : {0x4001, 0x4002, 0x4003, 0x4002, 0x4004}) {
        ASSERT_EQ(feedSoundFile(soundFile(toneBank(bankId, _gImage))), SND_LOAD_DONE);
    }
    EXPECT_FALSE(_sndBankSlotFind(0x4001, 0)) << "the oldest";
    for (const u16 bankId : {0x4002, 0x4003, 0x4004}) {
        EXPECT_TRUE(_sndBankSlotFind(bankId, 0));
    }
}

TEST_F(SoundFiles, WhenSoundMemoryIsFullTheLastAreasBanksGo) {
    const auto load = [](u16 bankId) {
        SoundBank bank = toneBank(bankId, _gImage);
        // Two such banks fit in the console's 512 KB of sound memory; three would need 600000
        // bytes.
        bank.waves.resize(200000);
        return feedSoundFile(soundFile(bank));
    };
    EXPECT_EQ(load(0x5101), SND_LOAD_DONE);
    EXPECT_EQ(load(0x2001), SND_LOAD_DONE);
    testing::internal::CaptureStderr();
    EXPECT_EQ(load(0x4001), SND_LOAD_FAILED);
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "[sound] bank 4001 finds no room in sound memory\n");
    // Both banks are now from an earlier area, but 0x2001 is a weapon's, a kind that
    // _dropOldBank() leaves alone.
    sndLoadBeginArea();
    EXPECT_EQ(load(0x4001), SND_LOAD_DONE);
    EXPECT_FALSE(_sndBankSlotFind(0x5101, 0));
    EXPECT_TRUE(_sndBankSlotFind(0x2001, 0));
}

TEST_F(SoundFiles, BrokenFilesAreRefusedWithTheReason) {
    struct {
        void (*damage)(SndBankPayload& header, SoundBank& bank);
        const char* reason;
    } const cases[] = {
        {[](SndBankPayload& header, SoundBank&) { header.waveBytes = -1; }, "more samples"},
        {[](SndBankPayload& header, SoundBank&) { header.layerCount = 200; }, "overlap"},
        {[](SndBankPayload& header, SoundBank&) { header.bankId = 0x9000; }, "no known kind"},
        {[](SndBankPayload&, SoundBank& bank) { bank.layers[0].waveAddr = 1 << 20; },
         "layers without samples"},
        {[](SndBankPayload&, SoundBank& bank) { bank.groups[0].layerCount = 9; }, "groups without layers"},
    };
    for (const auto& test : cases) {
        SoundBank bank = toneBank(0x2001, _gImage);
        SndBankPayload header;
        // Damage is done twice: here for changes to the bank, which soundFile() then writes out,
        // with the header as a scratch value; and again below for changes to the header, read back
        // from the finished file.
        test.damage(header, bank);
        std::vector<u8> file = soundFile(bank);
        std::memcpy(&header, file.data(), sizeof header);
        test.damage(header, bank);
        std::memcpy(file.data(), &header, sizeof header);
        testing::internal::CaptureStderr();
        EXPECT_EQ(feedSoundFile(file), SND_LOAD_FAILED);
        const std::string text = testing::internal::GetCapturedStderr();
        EXPECT_NE(text.find(test.reason), text.npos) << text;
        EXPECT_EQ(gSndLoadBankId, SND_LOAD_NO_BANK);
        EXPECT_FALSE(_sndBankSlotFind(0x2001, 0));
    }
}

TEST_F(SoundFiles, ASongWaitsForTheEndOfTheLast) {
    ASSERT_EQ(feedSoundFile(soundFile(toneBank(0xF005, _song()))), SND_LOAD_DONE);
    EXPECT_FALSE(midiCanSelectSequence(5));
    sndEvtRequestMidiStart(5, 0);
    EXPECT_GT(run(5), 1000);
    testing::internal::CaptureStderr();
    // Refused by midiInstallSequence() before any table is touched, so song 5 goes on.
    EXPECT_EQ(feedSoundFile(soundFile(toneBank(0xF006, _song()))), SND_LOAD_FAILED);
    EXPECT_NE(testing::internal::GetCapturedStderr().find("while another played"), std::string::npos);
    EXPECT_TRUE(midiIsSequenceBusy(5));
}

namespace {

// The sound system is global, so it is reset before and after each test.
class DiscSounds : public DiscTest {
protected:
    DiscSounds() { spuResetSystem(); }
    ~DiscSounds() override { spuResetSystem(); }
};

} // namespace

TEST_F(DiscSounds, ComeWithOtherFilesAndByThemselves) {
    DiscBuilder discs;
    discs.addChunk({.archive = 0, .file = 2}, {ChunkType::MUSIC, soundFile(toneBank(0, _gImage))});
    SoundBank song = toneBank(0xF007, _song());
    song.waves.resize(9000);
    // 40107 is group 4, hundreds 1 and index 7, as in the key loaded below; 50004 is group 5 and
    // index 4, the file that sndLoadEnqueueCyFile(4) asks for.
    discs.addFile({.archive = 0, .file = 40107}, SectorRun(soundFile(song)));
    SoundBank power = toneBank(0xE004, _gImage);
    discs.addChunk({.archive = 0, .file = 50004}, {ChunkType::MUSIC, soundFile(power)});
    mount(discs);
    ASSERT_TRUE(load({.fileIndex = 2}));
    EXPECT_EQ(sndEvtRequestScriptStart(1), 1);
    ASSERT_TRUE(load({.fileIndex = 7, .fileIdHundreds = 1, .fileGroup = 4}));
    EXPECT_FALSE(midiCanSelectSequence(7));

    gGameSession->loadedSndId = 0;
    sndLoadEnqueueCyFile(4);
    EXPECT_FALSE(cdCmdIsIdle());
    finishRequests();
    EXPECT_EQ(sndEvtRequestScriptStart(static_cast<s32>(0xE0040001)), static_cast<s32>(0xE0040001));
    sndLoadEnqueueCyFile(4);
    EXPECT_TRUE(cdCmdIsIdle()) << "it is loaded";
    gGameSession->loadedSndId = 0;
}
