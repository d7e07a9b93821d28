// The console's CD drive: commands complete inside the call, what they cause is delivered by Vantic_CdPump().
#include "cd_state.h"

#include "vantic/audio.h"
#include "vantic/log.h"
#include "vantic/spu.h"
#include "vantic/spu_registers.h"

#include <algorithm>
#include <cstring>
#include <utility>

namespace libcd {

u8 CD_mode;
// Minute, second and sector in BCD. 00:02:00 is sector 0, because the conversions count a lead-in
// of 150 sectors, two seconds at 75 a second.
CdlLOC CD_pos = {0x00, 0x02, 0x00, 0x00};
u8 CD_status;
// Set by a successful command and cleared by the next pump. While it is set offerSectors() holds
// back, so a command issued from a ready callback stops the delivery until the pump after.
bool sync_irq_pending;

namespace {

constexpr s32 IRQ_LINE_CD = 2;
constexpr s32 COMMAND_ATTEMPTS = 4;
constexpr u8 RESULT_FAILED = 0x80;

s32 CD_debug;
bool shell_is_open;
CdlCB sync_callback;

u8 last_result[8];
s32 last_result_len = 4;
CdlInterrupt last_intr = CdlComplete;

// Keeps a callback that calls Vantic_CdPump() itself from starting a second round of deliveries
// inside the first.
bool pumping;

// --- Commands

struct Reply {
    // The status is taken when the reply is made, before the command runs, so most handlers fill
    // in from bytes[1] on.
    u8 bytes[8] = {CD_status};
    s32 length = 4;
};

enum class Outcome {
    Done,    // leaves the result of the command before it in place
    Replied, // with result bytes
    Failed,
};

Outcome _nop(const u8*, Reply&) {
    return shell_is_open ? Outcome::Failed : Outcome::Replied;
}

Outcome _setloc(const u8* param, Reply&) {
    setPosition({param[0], param[1], param[2], param[3]});
    return Outcome::Done;
}

// Without CdlModeDA the command still succeeds, just silently. When audio already plays, nothing
// is restarted and a data read is left as it is.
Outcome _play(const u8*, Reply&) {
    if (!(CD_mode & CdlModeDA)) {
        LOG_AS("vantic_play", VANTIC_WARN, "CdlModeDA not active, audio will not be played");
        return Outcome::Done;
    }
    if (isPlaying()) {
        return Outcome::Done;
    }
    stopData();
    return playCdda() ? Outcome::Done : Outcome::Failed;
}

// Without CdlModeRT this is a plain data read. With it the XA audio starts, and sectors reach the
// game as well when a size bit is set: CdlModeRT | CdlModeSize1 gives both, CdlModeRT alone just
// sound.
Outcome _read(const u8*, Reply&) {
    if (!(CD_mode & CdlModeRT)) {
        stopAudio();
        startData();
        return Outcome::Done;
    }
    stopData();
    if (!playXa()) {
        return Outcome::Failed;
    }
    if (CD_mode & MODE_SIZE_BITS) {
        startData();
    }
    return Outcome::Done;
}

Outcome _stop(const u8*, Reply&) {
    stopAudio();
    stopData();
    return Outcome::Done;
}

Outcome _pause(const u8*, Reply&) {
    pauseAudio();
    stopData();
    return Outcome::Done;
}

Outcome _mute(const u8*, Reply&) {
    setMuted(true);
    return Outcome::Done;
}

Outcome _demute(const u8*, Reply&) {
    setMuted(false);
    return Outcome::Done;
}

Outcome _setfilter(const u8* param, Reply&) {
    setXaFilter(param[0], param[1]);
    return Outcome::Done;
}

Outcome _setmode(const u8* param, Reply&) {
    if (param[0] & (CdlModeDA | CdlModeRT)) {
        Vantic_AudioInit(); // without a device the drive plays on unheard
    }
    VanticAudioGuard guard;
    CD_mode = param[0];
    return Outcome::Done;
}

// Replaces the whole reply: byte 0 is the minute here, not the status, and the caller's buffer
// must hold eight bytes.
Outcome _getlocL(const u8*, Reply& reply) {
    const XaPlace place = xaPlace();
    CdlLOC position;
    CdIntToPos(place.sector, &position);
    reply = {.bytes = {position.minute, position.second, position.sector, 1, place.file, place.channel},
             .length = 8};
    return Outcome::Replied;
}

Outcome _getTN(const u8*, Reply& reply) {
    if (shell_is_open || g_track_count == 0) {
        return Outcome::Failed;
    }
    reply.bytes[1] = 1;
    reply.bytes[2] = toBcd(g_track_count);
    return Outcome::Replied;
}

/// Track 0 stands for the end of the disc.
Outcome _getTD(const u8* param, Reply& reply) {
    // Track numbers come in BCD: 0x12 asks for track 12, which is g_tracks[11].
    const s32 number = fromBcd(param[0]);
    if (shell_is_open || g_track_count == 0 || number > g_track_count) {
        return Outcome::Failed;
    }
    const Track& track = g_tracks[(number == 0 ? g_track_count : number) - 1];
    if (!track.valid) {
        return Outcome::Failed;
    }
    CdlLOC position;
    CdIntToPos(number == 0 ? track.fileStart() + get_file_size_in_sectors(track.path) : track.start_sector,
               &position);
    // The reply has no room for the rest of the second: a track at sector 100 lies at 250 with the
    // lead-in, 3 seconds and 25 sectors, and is reported as 00:03.
    reply.bytes[1] = position.minute;
    reply.bytes[2] = position.second;
    return Outcome::Replied;
}

struct Command {
    const char* name = "?";
    Outcome (*run)(const u8* param, Reply& reply) = nullptr; // null: succeeds and does nothing
    bool needsParam = false;
    bool needsResult = false;
    bool needsPosition = false; // a parameter is the position to go to first
};

// The index is the command code, so the empty rows must stay to keep the later ones in place.
// Codes 28 to 31 have no row here and take the defaults: they succeed without doing anything.
constexpr Command COMMANDS[32] = {
    {.name = "CdlSync"},
    {.name = "CdlNop", .run = _nop},
    {.name = "CdlSetloc", .run = _setloc, .needsParam = true},
    {.name = "CdlPlay", .run = _play, .needsPosition = true},
    {.name = "CdlForward"},
    {.name = "CdlBackward"},
    {.name = "CdlReadN", .run = _read, .needsPosition = true},
    {.name = "CdlStandby"},
    {.name = "CdlStop", .run = _stop},
    {.name = "CdlPause", .run = _pause},
    {.name = "CdlReset"},
    {.name = "CdlMute", .run = _mute},
    {.name = "CdlDemute", .run = _demute},
    {.name = "CdlSetfilter", .run = _setfilter, .needsParam = true},
    {.name = "CdlSetmode", .run = _setmode, .needsParam = true},
    {.name = "CdlGetparam"},
    {.name = "CdlGetlocL", .run = _getlocL, .needsResult = true},
    {.name = "CdlGetlocP"},
    {},
    {.name = "CdlGetTN", .run = _getTN, .needsResult = true},
    {.name = "CdlGetTD", .run = _getTD, .needsParam = true, .needsResult = true},
    {.name = "CdlSeekL", .needsPosition = true},
    {.name = "CdlSeekP", .needsPosition = true},
    {},
    {},
    {},
    {},
    {.name = "CdlReadS", .run = _read, .needsPosition = true},
};
constexpr u8 NAMED_COMMANDS = CdlReadS + 1;
// Catches a row added or lost in the table above, which would shift the codes behind it.
static_assert(COMMANDS[CdlReadS].run == _read && COMMANDS[CdlGetTN].run == _getTN);

constexpr const char* INTERRUPT_NAMES[] = {"NoIntr",  "DataReady", "Complete", "Acknowledge",
                                           "DataEnd", "DiskError", "?"};

/// False when the command failed or was misused.
bool _carryOut(u8 code, const u8* param, u8* result) {
    // Misuse returns before any reply is made: the last result and interrupt stay those of an
    // earlier command, and no completion becomes pending.
    if (code >= std::size(COMMANDS)) {
        LOG_AS("CD_command", VANTIC_ERROR, "com %X invalid", code);
        return false;
    }
    const Command& command = COMMANDS[code];
    if ((command.needsParam && !param) || (command.needsResult && !result)) {
        const char* missing = !command.needsResult  ? "param"
                              : !command.needsParam ? "result"
                                                    : "param/result";
        LOG_AS("CD_command", VANTIC_ERROR, "%s got NULL %s", command.name, missing);
        return false;
    }
    Reply reply;
    const Outcome outcome = command.run ? command.run(param, reply) : Outcome::Done;
    const bool failed = outcome == Outcome::Failed;
    if (failed) {
        // The length falls back to 4, whatever the handler had set: status with the error bit,
        // RESULT_FAILED and two zeros.
        reply = {.bytes = {static_cast<u8>(CD_status | CdlStatError), RESULT_FAILED}};
    }
    if (result && outcome != Outcome::Done) {
        std::copy_n(reply.bytes, reply.length, result);
    }
    // A reply that nobody asked for is not kept either.
    if (failed || (result && outcome == Outcome::Replied)) {
        // A failure is kept even when the caller passed no result. It then stands through commands
        // that end in Done, until one replies into a buffer.
        std::copy_n(reply.bytes, reply.length, last_result);
        last_result_len = reply.length;
        last_intr = failed ? CdlDiskError : CdlComplete;
    }
    // A failure does not cancel a completion that is already pending, and several successes before
    // one pump share a single callback.
    sync_irq_pending |= !failed;
    return !failed;
}

// The event is raised for failures too, so it tells that a command ended and not that it worked.
bool CD_cw(u8 code, const u8* param, u8* result) {
    const bool done = _carryOut(code, param, result);
    Vantic_KernelRaise(EVENT_CDROM, EVENT_SPEC_GENERAL);
    return done;
}

// Tries a command up to four times, going to its position first each time. While the status shows
// an open lid, a CdlNop precedes each try. A CdlGetTN with the lid open thus fails eight commands
// in a row, each with its own event, before this returns false.
bool _control(u8 code, const u8* param, u8* result) {
    const bool seeks = param && code < std::size(COMMANDS) && COMMANDS[code].needsPosition;
    for (s32 attempt = 0; attempt < COMMAND_ATTEMPTS; attempt++) {
        if (code != CdlNop && (CD_status & CdlStatShellOpen)) {
            CD_cw(CdlNop, nullptr, nullptr);
        }
        if (seeks && !CD_cw(CdlSetloc, param, nullptr)) {
            continue;
        }
        if (CD_cw(code, param, result)) {
            return true;
        }
    }
    return false;
}

// --- Reset

void _ignoreInterrupt() {}

// The CdlNop needs a result buffer, or its success would not reach last_intr. The two commands
// after it reply nothing, so the value returned is the verdict of the CdlNop: false with the lid
// open.
bool CD_init() {
    sync_callback = nullptr;
    CdReadyCallback(nullptr);
    CD_status = 0;
    {
        VanticAudioGuard guard;
        CD_mode = 0;
    }
    ResetCallback();
    InterruptCallback(IRQ_LINE_CD, _ignoreInterrupt);
    u8 result[8];
    CD_cw(CdlNop, nullptr, result);
    CD_cw(CdlReset, nullptr, nullptr);
    CD_cw(CdlDemute, nullptr, nullptr);
    return last_intr == CdlComplete;
}

void CD_initvol() {
    using namespace vantic_spu;
    constexpr u16 FULL = 0x3FFF;

    // The main volume is raised just when both sides are at zero, so a level that is already in
    // effect survives a reset.
    if (Vantic_SpuRead(MAIN_VOLUME_NOW) == 0 && Vantic_SpuRead(MAIN_VOLUME_NOW + 2) == 0) {
        Vantic_SpuWrite(MAIN_VOLUME, FULL);
        Vantic_SpuWrite(MAIN_VOLUME + 2, FULL);
    }
    Vantic_SpuWrite(CD_VOLUME, FULL);
    Vantic_SpuWrite(CD_VOLUME + 2, FULL);
    Vantic_SpuWrite(CONTROL, CONTROL_ENABLED | CONTROL_UNMUTED | CONTROL_CD_AUDIO);
    constexpr CdlATV STRAIGHT = {.val0 = 0x80, .val1 = 0, .val2 = 0x80, .val3 = 0};
    CdMix(&STRAIGHT);
}

} // namespace

} // namespace libcd

using namespace libcd;

s32 CdInit() {
    return CdReset(1) && CD_init();
}

// Mode 2 reports success and touches nothing. Mode 1 sets the volumes as well, and other modes
// stop after CD_init(), which also drops the sync and ready callbacks.
s32 CdReset(s32 mode) {
    if (mode == 2) {
        return 1;
    }
    if (!CD_init()) {
        return 0;
    }
    if (mode == 1) {
        CD_initvol();
    }
    return 1;
}

s32 CdControl(u8 command, const u8* param, u8* result) {
    return _control(command, param, result);
}

s32 CdControlF(u8 command, const u8* param) {
    return _control(command, param, nullptr);
}

// Stricter than CdControl(): the last recorded interrupt must be CdlComplete too. After an earlier
// failure a CdlSetloc does its work and still gives 0 here, because it records no result of its
// own.
s32 CdControlB(u8 command, const u8* param, u8* result) {
    return _control(command, param, result) && CdSync(0, result) == CdlComplete;
}

// Does not wait, since commands are complete on return. It copies four bytes as a rule but eight
// after a CdlGetlocL, so the buffer must have room for those.
s32 CdSync(s32, u8* result) {
    if (result) {
        std::copy_n(last_result, last_result_len, result);
    }
    return last_intr;
}

CdlCB CdSyncCallback(CdlCB callback) {
    return std::exchange(sync_callback, callback);
}

s32 CdReadSync(s32, u8* result) {
    if (result) {
        std::copy_n(last_result, std::size(last_result), result);
    }
    return 0;
}

s32 CdRead2(s32 mode) {
    const u8 driveMode = static_cast<u8>(mode);
    CdControl(CdlSetmode, &driveMode, nullptr);
    // The mode is set and the callbacks are in place before CdlReadS starts the sectors. StMode
    // must be 0 for StGetBackloc() to answer, which takes CdlModeSize1.
    if (mode & CdlModeStream) {
        StMode = mode & CdlModeSize1 ? 0 : 1;
        CdDataCallback(data_ready_callback);
        CdReadyCallback(StCdInterrupt2);
    }
    return CdControl(CdlReadS, nullptr, nullptr);
}

s32 CdReading() {
    return 0;
}

CdlLOC* CdIntToPos(s32 sector, CdlLOC* position) {
    const s32 total = sector + CD_LEAD_IN_SECTORS;
    position->minute = toBcd(total / (60 * 75));
    position->second = toBcd(total / 75 % 60);
    position->sector = toBcd(total % 75);
    return position;
}

s32 CdPosToInt(const CdlLOC* position) {
    return (fromBcd(position->minute) * 60 + fromBcd(position->second)) * 75 + fromBcd(position->sector) -
           CD_LEAD_IN_SECTORS;
}

const char* CdComstr(u8 command) {
    return command < NAMED_COMMANDS ? COMMANDS[command].name : "none";
}

const char* CdIntstr(u8 interrupt) {
    return interrupt < std::size(INTERRUPT_NAMES) ? INTERRUPT_NAMES[interrupt] : "none";
}

s32 CdStatus() {
    return CD_status;
}

s32 CdMode() {
    return CD_mode;
}

s32 CdLastCom() {
    return 0;
}

CdlLOC* CdLastPos() {
    return &CD_pos;
}

s32 CdSetDebug(s32 level) {
    return std::exchange(CD_debug, level);
}

// Nothing is ever left to flush or to wait for.
void CdFlush() {}
void CdDataSync(s32) {}

// Opening keeps the other status bits. Closing replaces the status with CdlStatStandby alone, so a
// read bit is lost as well.
s32 Vantic_CdShellOpen(s32 open) {
    const u8 openStatus = (CD_status & ~(CdlStatStandby | CdlStatShellOpen)) | CdlStatShellOpen;
    shell_is_open = open != 0;
    CD_status = shell_is_open ? openStatus : CdlStatStandby;
    return openStatus;
}

void Vantic_CdPump() {
    if (pumping) {
        return;
    }
    pumping = true;
    // The flag is cleared before the callback runs, so a command issued inside it is completed by
    // the next pump and not lost.
    if (std::exchange(sync_irq_pending, false) && sync_callback) {
        u8 result[8];
        // The callback gets a copy, and what it writes there cannot change what CdSync() returns
        // later.
        std::copy_n(last_result, std::size(last_result), result);
        sync_callback(last_intr, result);
    }
    if (takeDataEnd()) {
        callReady(CdlDataEnd, CD_status);
        Vantic_KernelRaise(EVENT_CDROM, EVENT_SPEC_GENERAL);
    }
    offerSectors();
    pumping = false;
}
