// The records of a saved game: checksums, title and number, a new game's state, and the check of a loaded
// one.
#include "main/saves/mcsave.h"

#include "main/flow/playclock.h"
#include "main/flow/room_hooks.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/saves/memcard.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/text/text_draw.h"
#include "port/assets/asset_rows.h"
#include "port/assets/locations.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/shelter/shelter_areas.h"
#include "vantic/os.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <iterator>

// Element 0 is the running game and element 1 the backup, the game as last saved or loaded. The
// flag banks below are laid out the same way.
McSaveData gMcSaveData[2];
// No array like its neighbours, yet its section treats it alike: the running record is the first
// 64 bytes and the backup the 64 behind them.
PlayerStatus gPlayerStatus;
GameFlagMeridaneBank gGameFlagMeridaneBanks[2];
GameFlagSaltreachBank gGameFlagSaltreachBanks[2];
GameFlagSaltreachNightBank gGameFlagSaltreachNightBanks[2];
GameFlagMineShelterBank gGameFlagMineShelterBanks[2];
GameFlagVerdanceBank gGameFlagVerdanceBanks[2];
GameFlagNibbleBank gGameFlagNibbleBanks[2];

McCardFileHeader _gMcFileHeader;
CY_ARRAY("mc_save_header", _gMcFileHeader);

// Each record of these sections begins with its checksum and the checksum's complement.
const McSaveSection _gMcSaveSections[MC_SECTIONS] = {
    {&_gMcFileHeader, 256, 4},
    {gMcSaveData, sizeof(McSaveState), 38},
    {&gPlayerStatus, 64, 1},
    {gGameFlagMeridaneBanks, sizeof(GameFlagMeridaneBank), 2},
    {gGameFlagSaltreachBanks, sizeof(GameFlagSaltreachBank), 3},
    {gGameFlagSaltreachNightBanks, sizeof(GameFlagSaltreachNightBank), 1},
    {gGameFlagMineShelterBanks, sizeof(GameFlagMineShelterBank), 4},
    {gGameFlagVerdanceBanks, sizeof(GameFlagVerdanceBank), 3},
    {gGameFlagNibbleBanks, sizeof(GameFlagNibbleBank), 4},
};

// The sections fill the image exactly: 4 + 38 + 1 + 2 + 3 + 1 + 4 + 3 + 4 = 60 sectors, or 7680
// bytes. The alignment is needed because the game record is also read in place through a cast
// pointer.
alignas(8) u8 gMcFileImage[MC_FILE_BYTES];

// Where each telephone stands, in the order of the stages and their areas. A card's title has room for 15
// letters.
const char* const gMcSavePointPreviewLabels[MC_SAVE_POINTS] = {
    "Telephone",     "Square",        "Fire Escape", "Car Park",      "Gas Station", "Motel Lobby",
    "Trailer Coach", "Motel Room 6",  "Mine Refuge", "Sterilization", "B1 Car Park", "Laboratory",
    "Incinerator",   "Terminal Room", "Nursery",     "Cleared Game",  "Tent",
};

namespace {

constexpr s32 SECTION_HEADER = 0;
constexpr s32 SECTION_GAME = 1;
/// Header, game state and event flags.
constexpr s32 ALWAYS_WRITTEN = 0x103;

// Exclusive, so numbers normally run from 1 to 99. 100 comes up only when those are all taken.
constexpr s32 NUMBERS_END = 100;
constexpr u8 SAVE_COUNT_SHOWN_MAX = 99;

struct Checksum {
    u16 sum, complement;
};

Checksum _checksum(s32 sum) {
    return {static_cast<u16>(sum), static_cast<u16>(~sum)};
}

/// Bytes count as signed, so that a checksum and its complement always add -2 to a sum around them.
s32 _sumBytes(const void* record, s32 from, s32 to) {
    const s8* const bytes = static_cast<const s8*>(record);
    s32 sum = 0;
    for (s32 i = from; i < to; i++) {
        // A byte and its complement add -1 when read as signed: 0x2C is 44 and 0xD3 is -45. Two
        // such pairs, as in a 16-bit checksum with its complement, give the -2.
        sum += bytes[i];
    }
    return sum;
}

// Skips the first four bytes, where the checksum and its complement are stored; otherwise storing
// the result would change the next sum.
Checksum _recordChecksum(const void* record, const McSaveSection& section) {
    return _checksum(_sumBytes(record, sizeof(Checksum), section.bytesPerCopy));
}

Checksum _storedChecksum(const void* record) {
    Checksum stored;
    std::memcpy(&stored, record, sizeof stored);
    return stored;
}

u8* _backupOf(const McSaveSection& section) {
    return static_cast<u8*>(section.buffer) + section.bytesPerCopy;
}

/// Calls `visit(section, its offset in the file, its number)` for each record.
template <class Visitor> void _forEachRecord(Visitor visit) {
    // The records begin behind the header's 4 sectors, at byte 512, which is also
    // MC_PREVIEW_OFFSET. Each step goes by whole sectors and not by twice the record size, so a
    // record may leave unused bytes behind its second copy.
    s32 offset = _gMcSaveSections[SECTION_HEADER].cardSectors * MC_SECTOR_BYTES;
    for (s32 i = SECTION_GAME; i < MC_SECTIONS; i++) {
        visit(_gMcSaveSections[i], offset, i);
        offset += _gMcSaveSections[i].cardSectors * MC_SECTOR_BYTES;
    }
}

/// Gives the sum by which the records vouch for each other.
Checksum _updateRecordChecksums() {
    s32 sum = 0;
    _forEachRecord([&](const McSaveSection& section, s32, s32) {
        const Checksum checksum = _recordChecksum(section.buffer, section);
        std::memcpy(section.buffer, &checksum, sizeof checksum);
        sum += checksum.sum & 0xFF;
    });
    return _checksum(sum);
}

// --- The title

/// Full-width Shift-JIS from the space to "@".
constexpr u16 _gMcTitleSymbolGlyphs[] = {
    0x8140, 0x8149, 0x8168, 0x8194, 0x8190, 0x8193, 0x8195, 0x8166, 0x8169, 0x816A, 0x8196,
    0x817B, 0x8143, 0x817C, 0x8144, 0x815E, 0x824F, 0x8250, 0x8251, 0x8252, 0x8253, 0x8254,
    0x8255, 0x8256, 0x8257, 0x8258, 0x8146, 0x8147, 0x8183, 0x8181, 0x8184, 0x8148, 0x8197,
};
// The lookup subtracts the space from the character, so the table needs an entry for each of the
// 33 characters from 32 to 64.
static_assert(std::size(_gMcTitleSymbolGlyphs) == '@' - ' ' + 1);

/// 0 for a character that titles don't have.
u16 _fullWidth(char character) {
    if (character >= 'a' && character <= 'z') {
        return static_cast<u16>(0x8281 + character - 'a');
    }
    if (character >= 'A' && character <= 'Z') {
        return static_cast<u16>(0x8260 + character - 'A');
    }
    return character >= ' ' && character <= '@' ? _gMcTitleSymbolGlyphs[character - ' '] : 0;
}

// Numbers outside the table get the first label, so a title can be written whatever `savePoint`
// holds.
const char* _labelOf(u8 savePoint) {
    return gMcSavePointPreviewLabels[savePoint < MC_SAVE_POINTS ? savePoint : 0];
}

// Reads the save's number, so the number has to be chosen before. The title has 64 bytes: up to 31
// characters of two bytes each, and two zero bytes.
void _writeTitle(const McSaveState& game) {
    u8 playTime[16];
    char text[64];
    std::snprintf(text, sizeof text, "CY2 %s %s(%d)",
                  reinterpret_cast<const char*>(textFormatPlayTime(playTime, game.playTime)),
                  _labelOf(game.savePoint), game.saveNumber);
    u8* const title = _gMcFileHeader.title;
    // The last two bytes end the longest title.
    u8* const end = title + sizeof _gMcFileHeader.title - 2;
    u8* at = title;
    // `at` moves by two bytes and `end` lies at an even distance of 62, so a character is never
    // cut in half. Characters without a full-width form are left out.
    for (const char* character = text; *character && at < end; character++) {
        if (const u16 code = _fullWidth(*character)) {
            *at++ = static_cast<u8>(code >> 8);
            *at++ = static_cast<u8>(code);
        }
    }
    // The first pair of zeros ends the text just written and the second closes the field. The
    // bytes between them keep what an earlier title left there.
    at[0] = at[1] = 0;
    end[0] = end[1] = 0;
}

// --- The save's number

bool _isNumberTaken(const McSavePreview* previews, s32 count, u8 savePoint, s32 number) {
    return std::any_of(previews, previews + count, [=](const McSavePreview& save) {
        return save.savePoint == savePoint && save.saveNumber == number;
    });
}

// Takes one more than the highest number at this save point: 3 and 1 give 4. Once that reaches
// 100, the lowest free number is used instead, so 99, 1, 2 and 4 give 3. With 1 to 99 all taken
// the result stays above 99.
s8 _nextNumber(const McSavePreview* previews, s32 count, u8 savePoint) {
    s32 next = 1;
    for (s32 i = 0; i < count; i++) {
        if (previews[i].savePoint == savePoint) {
            next = std::max(next, previews[i].saveNumber + 1);
        }
    }
    for (s32 number = 1; next >= NUMBERS_END && number < NUMBERS_END; number++) {
        if (!_isNumberTaken(previews, count, savePoint, number)) {
            return static_cast<s8>(number);
        }
    }
    return static_cast<s8>(next);
}

// Counts up to 99 and stays there. 255 wraps to 0, so the first save of a cleared game is not
// counted.
u8 _nextSaveCount(u8 count) {
    // A cleared game begins with 255.
    return count == 255 ? 0 : count < SAVE_COUNT_SHOWN_MAX ? static_cast<u8>(count + 1) : count;
}

// --- Loading

bool _isImageSound() {
    bool isSound = true;
    s32 sum = 0;
    _forEachRecord([&](const McSaveSection& section, s32 offset, s32) {
        const u16 stored = _storedChecksum(gMcFileImage + offset).sum;
        isSound = isSound && stored == _recordChecksum(gMcFileImage + offset, section).sum;
        sum += stored & 0xFF;
    });
    const auto& game = reinterpret_cast<const McSaveData*>(gMcFileImage + MC_PREVIEW_OFFSET)->state;
    return isSound && game.bufferChecksum == static_cast<u16>(sum);
}

// --- A new game

constexpr GameLocationKey NEW_GAME_LOCATION = placeIn(STAGE_MERIDANE, area::BrinShootingGallery, {.warp = 7});
constexpr s8 NEW_GAME_SCENE_EVENT = 2;
constexpr u8 NEW_GAME_WEAPON = 2;

/// A cleared game is saved where a new one begins, whether that room is there or not.
bool _canContinueAt(const GameLocationKey& place) {
    return (place.stage == NEW_GAME_LOCATION.stage && place.area == NEW_GAME_LOCATION.area) ||
           cyLocationIsKnown(place.stage, place.area, place.roomState, place.warp, nullptr);
}

void _applyStartLocation(GameLocationKey& location) {
    const char* const text = envGet("CY2_START_LOCATION");
    if (!text || !*text) {
        return;
    }
    u32 stage, area, view, roomState, warp, variant;
    if (std::sscanf(text, "%u,%u,%u,%u,%u,%u", &stage, &area, &view, &roomState, &warp, &variant) != 6) {
        std::fprintf(stderr,
                     "[location] CY2_START_LOCATION=%s ignored: expected "
                     "stage,area,view,roomState,warp,variant\n",
                     text);
        return;
    }
    // The location is replaced only after this check, and then as a whole, so a refused text
    // leaves the default start untouched.
    if (!cyLocationAcceptDev("CY2_START_LOCATION", static_cast<s32>(stage), static_cast<s32>(area),
                             static_cast<s32>(roomState), static_cast<s32>(warp))) {
        std::fprintf(stderr,
                     "[location] CY2_START_LOCATION=%s ignored: the new game starts at the default "
                     "location\n",
                     text);
        return;
    }
    location = {.view = static_cast<u8>(view),
                .roomState = static_cast<u8>(roomState),
                .area = static_cast<u8>(area),
                .stage = static_cast<u8>(stage),
                .warp = static_cast<u8>(warp),
                .variant = static_cast<u8>(variant),
                .reserved = {}};
    if (envGet("CY2_SURVEY_TARGET") && stage == STAGE_SHELTER && area == area::MineCavern && roomState == 2 &&
        variant == 2) {
        // mcResetSaveData has already cleared the records when it calls this, so the flag set here
        // is not wiped again.
        gGameSession->applySaveVariant = 1;
        gameFlagSetNibble(GAME_FLAG_MINE_CAVERN_INTRO_SEEN, 1);
    }
}

} // namespace

// Works on the running records and the image and leaves the backups alone, so mcChangedSections
// can still compare with the earlier game. The order matters: the number goes into the title, and
// number, title and save count must be final before the sums over them are taken.
void mcPackGame(const McSavePreview* previews, s32 count) {
    McSaveState& game = gMcSaveData[0].state;
    game.saveNumber = _nextNumber(previews, count, game.savePoint);
    _writeTitle(game);
    game.saveCount = _nextSaveCount(game.saveCount);

    // The bytes 28 to 31 are left out and counted as -2, the sum of a checksum with its
    // complement. The result therefore equals the sum over 4 to 60 that
    // _mcVerifySavePreviewChecksum takes in one go.
    const auto [headerSum, headerComplement] =
        _checksum(_sumBytes(&game, 4, 28) + _sumBytes(&game, 32, 60) - 2);
    game.headerChecksum = headerSum;
    game.headerChecksumComplement = headerComplement;
    const auto [titleSum, titleComplement] = _checksum(_sumBytes(&_gMcFileHeader, 0, sizeof _gMcFileHeader));
    game.titleChecksum = titleSum;
    game.titleChecksumComplement = titleComplement;
    // With its complement this leaves the record's own checksum as it is.
    game.bufferChecksum = 0;
    game.bufferChecksumComplement = 0xFFFF;
    // The record's checksum is stored while the pair holds 0 and 0xFFFF, which add -2. The real
    // pair adds the same: 0x0123 with 0xFEDC is 35 + 1 - 36 - 2. It can thus be filled in
    // afterwards.
    const auto [recordsSum, recordsComplement] = _updateRecordChecksums();
    game.bufferChecksum = recordsSum;
    game.bufferChecksumComplement = recordsComplement;

    // Clears the unused bytes between the records, so nothing of an earlier image reaches the
    // file.
    std::memset(gMcFileImage, 0, sizeof gMcFileImage);
    std::memcpy(gMcFileImage, &_gMcFileHeader, sizeof _gMcFileHeader);
    _forEachRecord([](const McSaveSection& section, s32 offset, s32) {
        const size_t bytes = static_cast<size_t>(section.bytesPerCopy);
        std::memcpy(gMcFileImage + offset, section.buffer, bytes);
        // Both copies in the image come from the running record; the backup in memory is not
        // written.
        std::memcpy(gMcFileImage + offset + bytes, section.buffer, bytes);
    });
}

// Call it between mcPackGame and mcKeepPackedGame, while the image holds the new game and the
// backups the old one. If only the player's record, number 2, has changed, the mask is 0x103 | 4 =
// 0x107.
s32 mcChangedSections(const u8* file) {
    s32 mask = ALWAYS_WRITTEN;
    _forEachRecord([&](const McSaveSection& section, s32 offset, s32 number) {
        const size_t bytes = static_cast<size_t>(section.bytesPerCopy);
        const u8* const backup = _backupOf(section);
        if (std::memcmp(gMcFileImage + offset, backup, bytes) != 0) {
            mask |= 1 << number;
        } else if (std::memcmp(file + offset, backup, bytes) != 0) {
            // The record hasn't changed, but the file holds something else than what was last
            // saved or loaded, so the whole file has to be written. Later records can only add
            // bits that are already set.
            mask = MC_ALL_SECTIONS;
        }
    });
    return mask;
}

void mcKeepPackedGame() {
    _forEachRecord([](const McSaveSection& section, s32 offset, s32) {
        std::memcpy(_backupOf(section), gMcFileImage + offset, static_cast<size_t>(section.bytesPerCopy));
    });
}

// Checks the image before copying, as `game` points into the image and not at the running game. A
// refused load doesn't keep the running game: the records are reset for a new one.
bool mcUnpackGame() {
    const auto& game = reinterpret_cast<const McSaveData*>(gMcFileImage + MC_PREVIEW_OFFSET)->state;
    if (!_isImageSound() || !_canContinueAt(game.location)) {
        mcResetSaveData();
        return false;
    }
    _forEachRecord([](const McSaveSection& section, s32 offset, s32) {
        // Copies both halves, so running record and backup are filled together and the loaded game
        // counts as the last one saved.
        std::memcpy(section.buffer, gMcFileImage + offset, 2 * static_cast<size_t>(section.bytesPerCopy));
    });
    // Comes after the copying because it works on the running records. If it refuses them they are
    // already overwritten, hence the reset.
    if (!playerMendLoadedGame()) {
        mcResetSaveData();
        return false;
    }
    playClockResetMinuteTicks();
    gDisplayState.control.flags.pendingPlayerPos = 1;
    return true;
}

// The range check also turns away an empty preview: with zeros throughout, the sum 0 would match
// the stored 0, but save point 0 is refused.
s32 _mcVerifySavePreviewChecksum(const McSavePreview* preview) {
    return preview->savePoint >= 1 && preview->savePoint < MC_SAVE_POINTS &&
           static_cast<u16>(_sumBytes(preview, 4, 60)) == preview->headerChecksum;
}

void mcInit() {
    MemCardInit(0);
    MemCardStart();
    mcResetSaveData();
}

void mcResetSaveData() {
    _forEachRecord([](const McSaveSection& section, s32, s32) {
        std::memset(section.buffer, 0, static_cast<size_t>(section.bytesPerCopy));
        // A packed record can't consist of 0xFF alone, since its checksum and complement differ.
        // After a reset mcChangedSections therefore finds each record changed and asks for the
        // whole file.
        std::memset(_backupOf(section), 0xFF, static_cast<size_t>(section.bytesPerCopy));
    });
    gDisplayState.spriteVariant = 1;

    McSaveState& game = gMcSaveData[0].state;
    game.saveChecksumComplement = -1;
    game.location = NEW_GAME_LOCATION;
    game.sceneEvent = NEW_GAME_SCENE_EVENT;
    _applyStartLocation(game.location);
    game.characterId = 1;
    playerSeedNewGameStatus();
    // Set after the seeding, so that this weapon stands whatever the seeding chose.
    gPlayerStatus.weapon = NEW_GAME_WEAPON;
    mcResetOptions();
}

// Sets the record and the sound output together, so that both agree. mcResetSaveData ends here, so
// a refused load also puts the options back.
void mcResetOptions() {
    McSaveState& game = gMcSaveData[0].state;
    game.vibration = 0;
    game.moveMode = 0;
    game.buttonLayout = game.soundMode = game.musicVolume = game.cursorMode = 0;
    sndOutputSetStereo(1);
    midiApplyMusicVolume(0);
}
