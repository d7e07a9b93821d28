// Takes sound files in: gathers their sectors, then puts samples, instruments and scripts or song in place.
#include "main/sound/sndload.h"

#include "main/disc/cdqueue.h"
#include "main/disc/fs_sinks.h"
#include "main/sound/midi.h"
#include "main/sound/sndscript.h"
#include "main/sound/sound.h"
#include "main/sound/spu_voice.h"
#include "main/tasks/session.h"
#include "vantic/libspu.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <iterator>

// While a file comes in this holds its bank id, and sndEvtRequestScriptStart() refuses sounds of
// the same kind.
s32 gSndLoadBankId = SND_LOAD_NO_BANK;
SndBankSlot _gSndBankSlots[16];

namespace {

// Sound memory, between what the console keeps and the silence of idle voices.
constexpr u32 SAMPLES_START = 0x1010, SAMPLES_END = SPU_SILENT_LOOP_AT;
constexpr u32 SAMPLE_BLOCK_BYTES = 16;

// A file is its header, groups, layers and image, then the samples.
constexpr u32 TABLE_BYTES_MAX = 0x10000;
alignas(8) u8 _gSndLoadFile[TABLE_BYTES_MAX + SAMPLES_END - SAMPLES_START];
u32 _gSndLoadBytes;     // gathered
u32 _gSndLoadFileBytes; // 0 until the header is there

/// Of the last file. The file system tries a broken file several times, which is told once.
const char* _gSndLoadFault;

/// By slot, which is by descriptor.
alignas(8) u8 _gSndBankImages[std::size(_gSndBankSlots)][TABLE_BYTES_MAX];

// When each bank came, counted in banks: an area's banks may go once another area has begun.
u32 _gSndLoadCount;
u32 _gSndLoadAreaStart;
u32 _gSndLoadOrder[std::size(_gSndBankSlots)];

SndBankPayload _header() {
    SndBankPayload header;
    std::memcpy(&header, _gSndLoadFile, sizeof header);
    return header;
}

s32 _kindOf(const SndBankPayload& header) {
    return header.bankId >> 12;
}

u32 _imageOffset(const SndBankPayload& header) {
    return static_cast<u32>(sizeof header + header.groupCount * sizeof(SndBankGroup) +
                            header.layerCount * sizeof(SndBankLayer));
}

/// Why the file can't be used, or null.
const char* _findHeaderFault(const SndBankPayload& header) {
    if (gSndBankSlotsByType[_kindOf(header)] < 0) {
        return "is of no known kind";
    }
    if (header.waveBytes < 0 || static_cast<u32>(header.waveBytes) > SAMPLES_END - SAMPLES_START) {
        return "has more samples than sound memory holds";
    }
    return _imageOffset(header) + header.imageBytes > header.waveBlockOffset
               ? "has tables that overlap its samples"
               : nullptr;
}

// Runs while waveAddr still counts from the start of the samples, before
// sndLoadPlaceScriptSamples() adds the place. The groups may use fewer layers than the bank has,
// but not more.
const char* _findTableFault(const SndBank& bank, u32 waveBytes) {
    s32 layers = 0;
    for (s32 group = 0; group < bank.groupCount; group++) {
        layers += bank.groups[group].layerCount;
    }
    if (layers > bank.layerCount) {
        return "has groups without layers";
    }
    const bool isInside =
        std::all_of(bank.layers, bank.layers + bank.layerCount,
                    [waveBytes](const SndBankLayer& layer) { return layer.waveAddr < waveBytes; });
    return isInside ? nullptr : "has layers without samples";
}

// --- Which banks give way

void _forget(SndBankSlot& slot) {
    sndScriptForgetBank(&slot);
    slot = {.bankId = -1};
}

/// After a descriptor was freed for a new bank.
void _forgetFreedBanks() {
    // A bank in place has the same id in its slot and its descriptor, so a difference shows that
    // the descriptor was given away under the slot.
    for (SndBankSlot& slot : _gSndBankSlots) {
        if (slot.bank && slot.bank->bankId != slot.bankId) {
            _forget(slot);
        }
    }
}

/// Frees the oldest bank of an earlier area. False when there is none.
bool _dropOldBank() {
    // Only banks of the three kinds below, with a load number under _gSndLoadAreaStart, can be
    // chosen. Other kinds stay, however old they are.
    SndBankSlot* oldest = nullptr;
    for (SndBankSlot& slot : _gSndBankSlots) {
        const s32 kind = slot.bankId >> 12;
        const bool isOfArea =
            kind == SND_BANK_ANY_LOADED || kind == SND_BANK_CHARACTER || kind == SND_BANK_AREA;
        const u32 order = _gSndLoadOrder[&slot - _gSndBankSlots];
        if (slot.bank && isOfArea && order < _gSndLoadAreaStart &&
            (!oldest || order < _gSndLoadOrder[oldest - _gSndBankSlots])) {
            oldest = &slot;
        }
    }
    if (!oldest) {
        return false;
    }
    sndBankFree(oldest->bank);
    _forget(*oldest);
    return true;
}

/// Three characters can have their sounds loaded: the same again, then a free place, then the oldest.
u8 _chooseCharacterOrdinal(u16 bankId) {
    const s32 first = gSndBankSlotsByType[SND_BANK_CHARACTER];
    // 0 for the same id, 1 for an empty place, and from 2 up by age, since load numbers start at
    // 1. After 0x4001, 0x4002, 0x4003 and 0x4002 again, the ranks are 2, 5 and 4, so 0x4004
    // replaces 0x4001.
    const auto rank = [=](s32 ordinal) {
        const SndBankSlot& slot = _gSndBankSlots[first + ordinal];
        return slot.bankId == bankId ? 0 : !slot.bank ? 1 : 1 + _gSndLoadOrder[first + ordinal];
    };
    s32 best = 0;
    for (s32 ordinal = 1; ordinal < SND_CHARACTER_BANKS; ordinal++) {
        best = rank(ordinal) < rank(best) ? ordinal : best;
    }
    return static_cast<u8>(best);
}

// --- Installing

/// The lowest place between the other banks' samples, or 0.
u32 _findRoom(u32 bytes) {
    // Each bank in the way pushes the place past its end, rounded up to 16 bytes: samples at
    // 0x1010 with 0x25 bytes end at 0x1035, so the next try is 0x1040. The search then starts
    // over, because descriptors need not be sorted by address and one already passed may overlap
    // the new place. The place only moves up, so the loop ends.
    u32 at = SAMPLES_START;
    const auto overlaps = [&at, bytes](const SndBank& bank) {
        return bank.waveBytes && at < bank.spuAddr + bank.waveBytes && bank.spuAddr < at + bytes;
    };
    SndBank* const end = std::end(gSndBankDescriptors);
    while (true) {
        const SndBank* const bank = std::find_if(gSndBankDescriptors, end, overlaps);
        if (bank == end) {
            break;
        }
        at = (bank->spuAddr + bank->waveBytes + SAMPLE_BLOCK_BYTES - 1) & ~(SAMPLE_BLOCK_BYTES - 1);
    }
    // 0 can stand for no room because places begin at 0x1010.
    return at + bytes <= SAMPLES_END ? at : 0;
}

// Slot, image and load number share the descriptor's index. An image smaller than its own header
// isn't kept, and the slot then has none, so requests for its sounds are refused.
void _installScripts(const SndBankPayload& header, SndBank* bank) {
    const size_t index = static_cast<size_t>(bank - gSndBankDescriptors);
    SndBankSlot& slot = _gSndBankSlots[index];
    slot = {.bank = bank, .bankId = header.bankId, .spuAddr = bank->spuAddr};
    _gSndLoadOrder[index] = ++_gSndLoadCount;
    if (header.imageBytes >= sizeof(SndBankHdr)) {
        std::memcpy(_gSndBankImages[index], _gSndLoadFile + _imageOffset(header), header.imageBytes);
        slot.image = reinterpret_cast<SndBankHdr*>(_gSndBankImages[index]);
        slot.imageBytes = header.imageBytes;
    }
}

/// Without its instruments a song is none.
void _forgetSong(bool isSong) {
    if (isSong) {
        midiInstallSequence(MIDI_SEQUENCE_NONE, _gSndLoadFile, 0);
    }
}

// Puts a gathered file in place, and returns null or the reason it couldn't. The song goes first:
// if midiInstallSequence() refuses it, no bank has been touched yet. Tables come next, then the
// samples, and only a bank that has both gets its id and its scripts.
const char* _install() {
    const SndBankPayload header = _header();
    const bool isSong = _kindOf(header) == SND_BANK_SONG;
    if (isSong &&
        !midiInstallSequence(header.bankId & 0xFF, _gSndLoadFile + _imageOffset(header), header.imageBytes)) {
        return "is a song too long, or came while another played";
    }
    if (_kindOf(header) == SND_BANK_CHARACTER) {
        gSndLoadCharacterUploadOrdinal = _chooseCharacterOrdinal(header.bankId);
    }
    SndBank* bank = sndBankAllocTables(&header);
    while (!bank && !isSong && _dropOldBank()) {
        bank = sndBankAllocTables(&header);
    }
    // Comes before the test for null, so slots whose descriptors were freed are cleared even when
    // the new bank found no place.
    _forgetFreedBanks();
    if (!bank) {
        _forgetSong(isSong);
        return "has no place, or instruments that don't fit";
    }
    bank->groupCount = header.groupCount;
    bank->layerCount = header.layerCount;
    std::memcpy(bank->groups, _gSndLoadFile + sizeof header, header.groupCount * sizeof(SndBankGroup));
    std::memcpy(bank->layers, _gSndLoadFile + sizeof header + header.groupCount * sizeof(SndBankGroup),
                header.layerCount * sizeof(SndBankLayer));
    sndBankBuildLayerIndex(bank);

    const u32 waveBytes = static_cast<u32>(header.waveBytes);
    const char* fault = _findTableFault(*bank, waveBytes);
    if (!fault && !sndLoadPlaceScriptSamples(bank, _gSndLoadFile + header.waveBlockOffset, waveBytes)) {
        fault = "finds no room in sound memory";
    }
    if (fault) {
        bank->groupCount = bank->layerCount = 0;
        sndBankFree(bank);
        _forgetSong(isSong);
        return fault;
    }
    bank->bankId = header.bankId;
    // A song's image is its sequence, already handed to midiInstallSequence(), so it gets no
    // script slot.
    if (!isSong) {
        _installScripts(header, bank);
    }
    return nullptr;
}

s32 _end(const char* fault) {
    // The reasons are string literals, so the same pointer again means the same reason as last
    // time. A success stores null, and the next failure is told again.
    if (fault && fault != _gSndLoadFault) {
        std::fprintf(stderr, "[sound] bank %04X %s\n", _header().bankId, fault);
    }
    _gSndLoadFault = fault;
    sndLoadTeardown();
    return fault ? SND_LOAD_FAILED : SND_LOAD_DONE;
}

} // namespace

SndBankSlot* sndBankSlotGet(s32 index) {
    return index >= 0 && index < static_cast<s32>(std::size(_gSndBankSlots)) ? &_gSndBankSlots[index]
                                                                             : nullptr;
}

SndBankSlot* _sndBankSlotFind(s32 bankId, s32 matchMode) {
    // Bit 0 of matchMode compares only the kind, the top four bits; otherwise the whole id counts.
    // A weapon's 0x210D that isn't found is looked up once more as 0x200D, and with those bits
    // gone the search can't call itself again.
    constexpr s32 KIND_WEAPON = 2, LOAD_BITS = 0xF00;
    const s32 ignoredBits = matchMode & 1 ? 12 : 0;
    SndBankSlot* const end = std::end(_gSndBankSlots);
    SndBankSlot* const slot = std::find_if(_gSndBankSlots, end, [=](const SndBankSlot& candidate) {
        return candidate.bank && candidate.bankId >> ignoredBits == bankId >> ignoredBits;
    });
    if (slot != end) {
        return slot;
    }
    // A weapon asks for what it has loaded, which need not have sounds of its own.
    return bankId >> 12 == KIND_WEAPON && bankId & LOAD_BITS
               ? _sndBankSlotFind(bankId & ~LOAD_BITS, matchMode)
               : nullptr;
}

void sndBankSlotsInit() {
    std::fill(std::begin(_gSndBankSlots), std::end(_gSndBankSlots), SndBankSlot{.bankId = -1});
    _gSndLoadCount = _gSndLoadAreaStart = 0;
    sndLoadTeardown();
}

void sndLoadBeginArea() {
    // Load numbers count up from 1: after five banks this is 6, so those five may go and the next
    // one, numbered 6, may not.
    _gSndLoadAreaStart = _gSndLoadCount + 1;
}

bool sndLoadPlaceScriptSamples(SndBank* bank, const u8* samples, u32 bytes) {
    bank->waveBytes = 0; // a song's bank still has the last one's place
    u32 at = _findRoom(bytes);
    // Each round frees one old bank and looks again, until the samples fit or no such bank is
    // left.
    while (!at && _dropOldBank()) {
        at = _findRoom(bytes);
    }
    if (!at) {
        return false;
    }
    bank->spuAddr = at;
    bank->waveBytes = bytes;
    // Turns offsets into addresses in sound memory, so it must happen once for each copy of the
    // tables.
    for (s32 i = 0; i < bank->layerCount; i++) {
        bank->layers[i].waveAddr += at;
    }
    SpuSetTransferStartAddr(at);
    SpuWrite(samples, bytes);
    return true;
}

void sndLoadBeginSectorLoad() {
    sndLoadTeardown();
}

void sndLoadTeardown() {
    _gSndLoadBytes = _gSndLoadFileBytes = 0;
    gSndLoadBankId = SND_LOAD_NO_BANK;
}

// Takes a file's sectors in order. The first must hold the whole header, which gives the length to
// gather. The result is 0 while bytes are missing, then SND_LOAD_DONE or SND_LOAD_FAILED.
s32 sndLoadFeedChunkSector(const u8* data, u32 bytes) {
    if (!_gSndLoadFileBytes) {
        if (bytes < sizeof(SndBankPayload)) {
            return SND_LOAD_FAILED;
        }
        // Only for the checks: _gSndLoadBytes stays 0, so the copy below writes the header again
        // with the rest of the sector.
        std::memcpy(_gSndLoadFile, data, sizeof(SndBankPayload));
        const SndBankPayload header = _header();
        if (const char* const fault = _findHeaderFault(header)) {
            return _end(fault);
        }
        _gSndLoadFileBytes = header.waveBlockOffset + static_cast<u32>(header.waveBytes);
        gSndLoadBankId = header.bankId;
    }
    // Cuts off what follows the file in its last sector: 5000 bytes in sectors of 2048 are taken
    // as 2048, 2048 and 904.
    const u32 taken = std::min(bytes, _gSndLoadFileBytes - _gSndLoadBytes);
    std::memcpy(_gSndLoadFile + _gSndLoadBytes, data, taken);
    _gSndLoadBytes += taken;
    return _gSndLoadBytes < _gSndLoadFileBytes ? 0 : _end(_install());
}

void sndLoadEnqueueCyFile(s32 fileNumber) {
    constexpr s32 CINDRAL_SOUNDS = static_cast<s32>(0xE0000000);
    constexpr u8 CINDRAL_FILES = 5;
    if (gGameSession->loadedSndId == fileNumber) {
        return;
    }
    sndEvtRequestScriptStop(CINDRAL_SOUNDS, 0);
    const FsFileLoadKey key = {.fileIndex = static_cast<u8>(fileNumber), .fileGroup = CINDRAL_FILES};
    cdCmdEnqueue(CD_CMD_LOAD_FILE, &key, nullptr);
    // Noted when the load is asked for, not when it ends, so a second call for the same file
    // queues nothing even while the first is still being read.
    gGameSession->loadedSndId = fileNumber;
}
