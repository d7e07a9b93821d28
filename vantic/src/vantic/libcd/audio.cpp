// CD audio for the mixer: plain tracks, and the CD-XA audio that lies among data sectors.
#include "cd_state.h"

#include "vantic/audio.h"
#include "vantic/log.h"
#include "vantic/spu.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstring>
#include <utility>

namespace libcd {
namespace {

// A sector's 18 groups of 8 units with 28 samples each give 4,032 frames in mono, or 2,016 in
// stereo, where two units share the same frames.
constexpr s32 XA_GROUPS = 18;
constexpr s32 XA_GROUP_BYTES = 128;
constexpr s32 XA_UNITS = 8;
constexpr s32 XA_UNIT_SAMPLES = 28;
constexpr s32 XA_FRAMES_MAX = XA_GROUPS * XA_UNITS * XA_UNIT_SAMPLES;
constexpr s32 XA_FRAMES_STEREO = XA_FRAMES_MAX / 2;

// 37,800 Hz in, 44,100 Hz out, as 16.16 fixed point.
constexpr u32 XA_STEP = 56173;
constexpr u32 XA_STEP_ONE = 0x10000;

// The stream has ended when so many sectors in a row hold no audio for it.
constexpr s32 XA_SEARCH_SECTORS = 64;

struct XaHistory {
    s32 s1, s2; // the previous sample and the one before, not clamped
};

/// What each new real-time read starts afresh.
struct XaProgress {
    s32 available; // frames decoded; 0 until the first sector
    s32 read_index;
    XaHistory history[2]; // by channel; mono uses the first
    s16 window[2][4];     // the last four input frames by channel, oldest first
    // Place between window[1] and window[2] in 16.16; from XA_STEP_ONE on, new input is due first.
    u32 phase;
    // The last sector read; it starts one before the first, since _readNextSector() adds one.
    s32 current_sector;
    bool ended;
    // Sectors that the search for audio read ahead and that silence has yet to make up for.
    s32 silence_left;
};

struct XaStream {
    s16 frames[XA_FRAMES_MAX * 2]; // left, right
    bool active;
    u8 filter_file, filter_channel;
    bool moves_position; // the stream's end becomes CD_pos, unless the game has set that since
    XaProgress at;
};

struct MixVolumes {
    u8 left_to_left, left_to_right, right_to_left, right_to_right;
};

constexpr u8 VOLUME_ONE = 128;

// All under the audio lock.
XaStream xa;
// Serves both kinds of audio, so starting one takes the image from the other.
ImageFile track_file;
s64 cdda_offset; // the next byte of track_file to play
bool is_playing;
bool is_muted;
bool need_cdda_rewind; // CD audio was opened, and may go on at cdda_offset
MixVolumes ctx = {VOLUME_ONE, 0, 0, VOLUME_ONE};
// True while `ctx` leaves the sound as it is, which spares the mixer _mix().
bool enable_passthrough = true;

// Set by the mixer under the lock; the game's thread looks at it without.
std::atomic<bool> data_end_pending;

s16 _clamped(s32 sample) {
    return static_cast<s16>(std::clamp(sample, -32768, 32767));
}

/// Opens the image at CD_pos for the mixer.
bool open_track_at_cd_pos() {
    const s32 sector = positionSector();
    const Track* track = trackAt(sector);
    if (!track) {
        LOG(VANTIC_WARN, "no track found for sector %d", sector);
        return false;
    }
    ImageFile file;
    if (!file.open(track->path)) {
        LOG(VANTIC_ERROR, "failed to open audio file: %s", track->path.c_str());
        return false;
    }
    // The file is opened before the lock is taken, so the mixer need not wait for it. The old
    // image ends up in `file`, which is destroyed after the guard, outside this lock.
    VanticAudioGuard guard;
    std::swap(track_file, file);
    cdda_offset = static_cast<s64>(sector - track->fileStart()) * CD_RAW_SECTOR_BYTES;
    return true;
}

// --- CD-XA

/// Decodes the 28 samples of one sound unit to every second place from `out` on.
void _decodeUnit(const u8* group, s32 unit, XaHistory& history, s16* out) {
    static constexpr s32 POSITIVE[] = {0, 60, 115, 98};
    static constexpr s32 NEGATIVE[] = {0, 0, -52, -55};

    const u8 parameter = group[4 + unit];
    const s32 filter = parameter >> 4 & 3;
    const s32 range = parameter & 15;
    // A range of 0 gives 4096, so the nibble -8 becomes -32768. Ranges 13 to 15 count as 3.
    const s32 scale = 1 << (range > 12 ? 9 : 12 - range);
    // Two units share each byte, the even one in the low half, and a unit's next sample lies 4
    // bytes on. Sample 2 of unit 5 is the high half of group[26].
    const u8* data = group + 16 + unit / 2;
    const s32 nibbleShift = (unit & 1) * 4;
    for (s32 i = 0; i < XA_UNIT_SAMPLES; i++) {
        // Extends the sign of four bits: 7 stays 7, 8 becomes -8 and 15 becomes -1.
        const s32 nibble = ((data[4 * i] >> nibbleShift & 15) ^ 8) - 8;
        const s32 prediction = (history.s1 * POSITIVE[filter] + history.s2 * NEGATIVE[filter] + 32) / 64;
        const s32 sample = nibble * scale + prediction;
        // The right side is built before the assignment, so s2 gets the old s1.
        history = {.s1 = sample, .s2 = history.s1};
        out[2 * i] = _clamped(sample);
    }
}

void _decodeSector(const RawSector& sector) {
    const bool stereo = (sector.coding & 3) == 1;
    s16* out = xa.frames;
    for (s32 g = 0; g < XA_GROUPS; g++) {
        const u8* group = sector.data + g * XA_GROUP_BYTES;
        for (s32 unit = 0; unit < XA_UNITS; unit++) {
            const s32 channel = stereo ? unit % 2 : 0;
            _decodeUnit(group, unit, xa.at.history[channel], out + channel);
            if (!stereo) {
                for (s32 i = 0; i < XA_UNIT_SAMPLES; i++) {
                    out[2 * i + 1] = out[2 * i];
                }
            }
            // In stereo the even unit fills the left places and the odd one the right places of
            // the same frames, so `out` moves on after the pair.
            if (!stereo || channel == 1) {
                out += 2 * XA_UNIT_SAMPLES;
            }
        }
    }
    xa.at.available = stereo ? XA_FRAMES_STEREO : XA_FRAMES_MAX;
    xa.at.read_index = 0;
}

void _fillSilence() {
    std::memset(xa.frames, 0, sizeof xa.frames);
    xa.at.available = XA_FRAMES_STEREO;
    xa.at.read_index = 0;
}

bool _readNextSector(RawSector& sector) {
    const s32 number = xa.at.current_sector + 1;
    // A host callback replaces the image file altogether. If either read fails, current_sector
    // stays at the last sector that was read.
    if (disk_read_cb) {
        VanticCdReadRequest request = {.sector = number, .length = sizeof sector, .buffer = &sector};
        if (disk_read_cb(&request) != static_cast<s32>(sizeof sector)) {
            return false;
        }
    } else if (!read_raw_sector(track_file, number, sector)) {
        return false;
    }
    xa.at.current_sector = number;
    return true;
}

bool _isWanted(const RawSector& sector) {
    constexpr u8 AUDIO_NOW = SUBMODE_AUDIO | SUBMODE_REAL_TIME;
    return (sector.submode & AUDIO_NOW) == AUDIO_NOW &&
           (!(CD_mode & CdlModeSF) || (sector.file == xa.filter_file && sector.channel == xa.filter_channel));
}

/// Decodes the stream's next audio sector. Behind the last one the stream goes on in silence, at the drive's
/// pace, up to the end of the image: only there it gives false.
bool _refill() {
    // Sectors that pass during one buffer of silence: 2,016 frames at 37,800 Hz last 53.3 ms,
    // which is 4 sectors at 75 a second, or 8 at double speed.
    const s32 budget = CD_mode & CdlModeSpeed ? 8 : 4;
    if (xa.at.silence_left != 0) {
        xa.at.silence_left = std::max(xa.at.silence_left - budget, 0);
        _fillSilence();
        return true;
    }
    // After the end, sectors are read just to move the position on and to notice where the image
    // stops.
    const s32 limit = xa.at.ended ? budget : XA_SEARCH_SECTORS;
    for (s32 i = 0; i < limit; i++) {
        RawSector sector;
        if (!_readNextSector(sector)) {
            return false;
        }
        if (!xa.at.ended && _isWanted(sector)) {
            _decodeSector(sector);
            return true;
        }
    }
    if (!xa.at.ended) {
        xa.at.ended = true;
        // The search ran 64 sectors ahead of the sound. At single speed this fill covers 4 of them
        // and the next 15 fills the other 60, without reading.
        xa.at.silence_left = XA_SEARCH_SECTORS - budget;
    }
    _fillSilence();
    return true;
}

/// Takes the next input frame into the window.
bool xa_advance_input() {
    if (xa.at.read_index >= xa.at.available && !_refill()) {
        return false;
    }
    const s16* frame = xa.frames + 2 * xa.at.read_index++;
    for (s32 channel = 0; channel < 2; channel++) {
        s16* window = xa.at.window[channel];
        std::memmove(window, window + 1, 3 * sizeof *window);
        window[3] = frame[channel];
    }
    return true;
}

/// The Catmull-Rom curve between the two middle samples.
s16 _interpolated(const s16 (&window)[4], float t) {
    const float p0 = window[0];
    const float p1 = window[1];
    const float p2 = window[2];
    const float p3 = window[3];
    // The curve gives p1 at t = 0 and nears p2 as t nears 1; p0 and p3 shape the slopes.
    const float a = -0.5f * p0 + 1.5f * p1 - 1.5f * p2 + 0.5f * p3;
    const float b = p0 - 2.5f * p1 + 2.0f * p2 - 0.5f * p3;
    const float c = 0.5f * (p2 - p0);
    const float value = std::fma(std::fma(std::fma(a, t, b), t, c), t, p1);
    // The cast cuts toward zero, so half is added away from zero first. The curve can overshoot
    // its samples, hence the clamp before the cast.
    return static_cast<s16>(std::clamp(value + (value < 0 ? -0.5f : 0.5f), -32768.0f, 32767.0f));
}

void _endXa() {
    is_playing = false;
    xa.active = false;
    // The sector is still -1 when a read from sector 0 failed at once; there is no position to
    // store then.
    if (xa.moves_position && xa.at.current_sector >= 0) {
        CdIntToPos(xa.at.current_sector, &CD_pos);
    }
    data_end_pending = true;
}

// Gives the number of frames written, fewer than `count` when the stream ends on the way. The
// caller holds the audio lock.
s32 _pullXa(s16* out, s32 count) {
    if (!is_playing || !xa.active || (!track_file.isOpen() && !disk_read_cb)) {
        return 0;
    }
    // Puts the first frame into window[3] while the older places are zero, so the output runs two
    // input frames behind.
    if (xa.at.available == 0 && !xa_advance_input()) {
        _endXa();
        return 0;
    }
    for (s32 i = 0; i < count; i++) {
        for (; xa.at.phase >= XA_STEP_ONE; xa.at.phase -= XA_STEP_ONE) {
            if (!xa_advance_input()) {
                _endXa();
                return i;
            }
        }
        const float t = static_cast<float>(xa.at.phase) / XA_STEP_ONE;
        // Muting silences the output alone; window and phase move on, so the stream keeps its
        // place.
        for (s32 channel = 0; channel < 2; channel++) {
            *out++ = is_muted ? s16(0) : _interpolated(xa.at.window[channel], t);
        }
        // Moves on by about 0.857 input frames, so seven output frames use up about six.
        xa.at.phase += XA_STEP;
    }
    return count;
}

// --- CD audio

s32 _pullCdda(s16* out, s32 count) {
    constexpr s32 FRAME_BYTES = 2 * sizeof(s16);
    if (!is_playing || !track_file.isOpen() || count <= 0) {
        return 0;
    }
    const size_t bytes = track_file.read(cdda_offset, out, static_cast<size_t>(count) * FRAME_BYTES);
    const s32 frames = static_cast<s32>(bytes / FRAME_BYTES);
    cdda_offset += frames * FRAME_BYTES;
    // Silenced after the read, so that a muted track still moves on.
    if (is_muted) {
        std::memset(out, 0, bytes);
    }
    // A short read is the end of the image. Without need_cdda_rewind the next playCdda() opens the
    // track at CD_pos again.
    if (frames < count) {
        is_playing = false;
        need_cdda_rewind = false;
        data_end_pending = true;
    }
    return frames;
}

void _mix(s16* frames, s32 count) {
    for (s32 i = 0; i < count; i++, frames += 2) {
        // Both inputs are copied first, as each output needs both. The shift by 7 divides by
        // VOLUME_ONE; two full channels on one side can reach 65534, which is clamped.
        const s32 left = frames[0];
        const s32 right = frames[1];
        frames[0] = _clamped((ctx.left_to_left * left + ctx.right_to_left * right) >> 7);
        frames[1] = _clamped((ctx.left_to_right * left + ctx.right_to_right * right) >> 7);
    }
}

} // namespace

bool isPlaying() {
    VanticAudioGuard guard;
    return is_playing;
}

bool playCdda() {
    {
        VanticAudioGuard guard;
        // Goes on at cdda_offset in the open image, as after pauseAudio(). The lock is let go
        // before the slower way below opens a file.
        if (need_cdda_rewind) {
            is_playing = true;
            data_end_pending = false;
            return true;
        }
    }
    if (!open_track_at_cd_pos()) {
        return false;
    }
    VanticAudioGuard guard;
    need_cdda_rewind = true;
    is_playing = true;
    data_end_pending = false;
    return true;
}

bool playXa() {
    if (!disk_read_cb && !open_track_at_cd_pos()) {
        return false;
    }
    VanticAudioGuard guard;
    Vantic_SpuFlushCdSamples();
    // Clears the decoder's history and the window too; `available` at 0 makes _pullXa() fetch the
    // first sector.
    xa.at = {};
    xa.at.current_sector = CdPosToInt(&CD_pos) - 1;
    xa.moves_position = true;
    xa.active = true;
    is_playing = true;
    // track_file and its place now belong to this stream, so CD audio has to open its track anew.
    need_cdda_rewind = false;
    data_end_pending = false;
    return true;
}

// Leaves need_cdda_rewind and the open image, so playCdda() can go on from here. An XA stream
// starts over from CD_pos instead.
void pauseAudio() {
    VanticAudioGuard guard;
    is_playing = false;
    xa.active = false;
    data_end_pending = false;
    Vantic_SpuFlushCdSamples();
}

void stopAudio() {
    VanticAudioGuard guard;
    // Takes the audio lock a second time, so the lock must let its owner in again.
    pauseAudio();
    need_cdda_rewind = false;
    track_file.close();
}

void setMuted(bool muted) {
    VanticAudioGuard guard;
    is_muted = muted;
}

void setXaFilter(u8 file, u8 channel) {
    VanticAudioGuard guard;
    xa.filter_file = file;
    xa.filter_channel = channel;
}

void setPosition(const CdlLOC& position) {
    VanticAudioGuard guard;
    // Setting the same sector again keeps the paused place; another one makes playCdda() open the
    // track there.
    if (CdPosToInt(&position) != CdPosToInt(&CD_pos)) {
        need_cdda_rewind = false;
    }
    CD_pos = position;
    xa.moves_position = false;
}

s32 positionSector() {
    VanticAudioGuard guard;
    return CdPosToInt(&CD_pos);
}

XaPlace xaPlace() {
    VanticAudioGuard guard;
    const s32 sector = xa.active ? xa.at.current_sector : CdPosToInt(&CD_pos);
    // current_sector is -1 before the first read of a stream that starts at sector 0.
    return {.sector = std::max(sector, 0), .file = xa.filter_file, .channel = xa.filter_channel};
}

bool takeDataEnd() {
    // The plain look spares a write while nothing is pending; the exchange hands each end to one
    // caller.
    return data_end_pending && data_end_pending.exchange(false);
}

} // namespace libcd

using namespace libcd;

s32 CdMix(const CdlATV* volumes) {
    const auto isOne = [](u8 volume) { return volume == VOLUME_ONE || volume == VOLUME_ONE - 1; };
    VanticAudioGuard guard;
    // The last two are crossed: val2 is right to right and val3 right to left.
    ctx = {.left_to_left = volumes->val0,
           .left_to_right = volumes->val1,
           .right_to_left = volumes->val3,
           .right_to_right = volumes->val2};
    // 127 passes for full volume here, so such a setting skips _mix() and its slight loss.
    enable_passthrough = isOne(ctx.left_to_left) && isOne(ctx.right_to_right) && ctx.left_to_right == 0 &&
                         ctx.right_to_left == 0;
    return 1;
}

s32 Vantic_CdPullSamples(s16* frames, s32 count) {
    VanticAudioGuard guard;
    s32 produced = 0;
    // CdlModeDA wins when both bits are set; with neither, nothing is produced.
    if (CD_mode & CdlModeDA) {
        produced = _pullCdda(frames, count);
    } else if (CD_mode & CdlModeRT) {
        produced = _pullXa(frames, count);
    }
    if (!enable_passthrough) {
        _mix(frames, produced);
    }
    return produced;
}
