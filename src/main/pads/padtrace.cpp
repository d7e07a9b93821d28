// Records the controller's reports to a text file and plays them back, frame for frame. A replay can end in
// control mode, in which a program on the standard input says what to hold.
#include "main/pads/padtrace.h"

#include "main/text/number_text.h"
#include "port/start/host.h"
#include "port/start/host_state.h"
#include "vantic/os.h"
#include "vantic/pads.h"
#include "vantic/video.h"

#include <algorithm>
#include <cctype>
#include <cerrno>
#include <charconv>
#include <cstdarg>
#include <cstring>
#include <filesystem>

namespace {

constexpr char TRACE_HEADER[] = "CY2PAD 1\n";
// The terminating zero is left out, so 9 bytes are compared, the line feed among them.
constexpr size_t TRACE_HEADER_BYTES = sizeof TRACE_HEADER - 1;
constexpr u64 REPORT_BYTES_MAX = 256;
/// A frame number, a blank, the report, the line feed and the end of the text.
constexpr size_t TRACE_LINE_BYTES = 20 + 1 + 2 * REPORT_BYTES_MAX + 2;
// The longest command without its line feed. The buffers that hold one have a byte more for the
// terminating zero.
constexpr size_t CONTROL_LINE_BYTES = 127;

FILE* _gReplay;
FILE* _gRecording;
// The number that goes with the next report. It starts at 0 in padTraceStart and rises by one at
// the end of a padTraceStep, so recording, replay and messages agree on it.
u64 _gPadFrame;
bool _gIsControlled;
u32 _gCommandFrames; // still to come of the current command
// A set bit means a pressed button here; _control inverts them for the report.
u16 _gCommandButtons;

[[noreturn, gnu::format(printf, 2, 3)]] void _end(s32 status, const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    std::vfprintf(stderr, format, arguments);
    va_end(arguments);
    cyHostShutdown(status);
}

bool _isReportLength(u64 len) {
    return len >= 1 && len <= REPORT_BYTES_MAX;
}

bool _isOnlySpace(const char* text) {
    // An empty text passes too, which lets a command end without a line feed.
    return std::all_of(text, text + std::strlen(text),
                       [](char c) { return std::isspace(static_cast<unsigned char>(c)) != 0; });
}

/// Decimal, or hexadecimal behind 0x, or octal behind 0.
const char* _parseButtons(const char* text, u16* buttons) {
    if (text[0] != '0') {
        return parseNumber(text, buttons);
    }
    // Looking at text[1] stays inside the string, as text[0] is a '0' and not the end. "0x0800"
    // gives 0x800, "010" gives 8, and a lone "0" is read as octal and gives 0.
    const bool isHexadecimal = text[1] == 'x' || text[1] == 'X';
    return isHexadecimal ? parseNumber(text + 2, buttons, 16) : parseNumber(text, buttons, 8);
}

bool _isSameFile(const char* left, const char* right) {
    std::error_code error;
    // Two different paths can lead to one file, by a hard link for example. With the error
    // argument, a path that doesn't exist yet gives false instead of an exception, so a new
    // recording passes.
    return !std::strcmp(left, right) || std::filesystem::equivalent(left, right, error);
}

bool _isOne(const char* variable) {
    const char* value = host::envText(variable);
    return value && !std::strcmp(value, "1");
}

// Takes the pointer by reference to clear it: the rest of the code tells by null that a trace
// isn't open.
void _closeTrace(FILE*& file) {
    if (file) {
        std::fclose(file);
        file = nullptr;
    }
}

// Puts this frame's report from the trace over the caller's. At the trace's end the program stops
// with status 0, unless control is on. A bad line stops it with status 1 in either case.
void _replay(u8* report, s32 length) {
    const s32 result = cyPadTraceRead(_gReplay, _gPadFrame, report, static_cast<u64>(length));
    if (result > 0) {
        return;
    }
    std::fprintf(stderr, "[pad] replay %s at frame %llu\n", result ? "invalid" : "complete",
                 static_cast<unsigned long long>(_gPadFrame));
    if (result || !_gIsControlled) {
        cyHostShutdown(result ? 1 : 0);
    }
    // The null pointer left behind sends padTraceStep on to _control within the same step, so the
    // frame at which the trace ended still gets a report.
    _closeTrace(_gReplay);
}

s32 _readCharacter() {
    s32 character;
    // A signal can interrupt the read without any input being lost, so it is tried again. The
    // error flag has to be cleared first, or a later end of the input would look like a failed
    // read.
    while ((character = std::fgetc(stdin)) == EOF && std::ferror(stdin) && errno == EINTR) {
        std::clearerr(stdin);
    }
    return character;
}

/// Only the last line may lack its line feed.
void _readControlLine(char (&line)[CONTROL_LINE_BYTES + 1]) {
    size_t length = 0;
    s32 character;
    while ((character = _readCharacter()) != EOF && character != '\n') {
        // Tested before the store: 127 characters fit, the 128th ends the program, and the last
        // byte stays free for the zero.
        if (length == CONTROL_LINE_BYTES) {
            _end(1, "[pad] control command too long\n");
        }
        line[length++] = static_cast<char>(character);
    }
    line[length] = 0;
    if (character == EOF && std::ferror(stdin)) {
        _end(1, "[pad] control read failed\n");
    }
    // The end of the input straight away means that the driver has left, which is a normal end.
    // Text in front of it is still taken as a command.
    if (character == EOF && !length) {
        _end(0, "[pad] control closed\n");
    }
}

// Blocks until a command arrives. When it returns, _gCommandFrames is at least 1, as the parser
// refuses 0; "quit" and faults end the program instead.
void _awaitCommand() {
    if (host::envText("CY2_PAD_CONTROL_FIFO")) {
        _end(1, "[pad] control FIFO is unsupported on this host\n");
    }
    // No time passes for the game while its driver thinks.
    Vantic_PauseHostClock_SDL3(true);
    std::fprintf(stderr, "[pad] control waiting at frame %llu\n",
                 static_cast<unsigned long long>(_gPadFrame));
    char line[CONTROL_LINE_BYTES + 1];
    _readControlLine(line);
    s32 frames = 0;
    const s32 result = cyPadControlParse(line, &frames, &_gCommandButtons);
    if (result <= 0) {
        _end(result ? 1 : 0, "[pad] control %s\n", result ? "invalid command" : "complete");
    }
    // The cast undoes the one in cyPadControlParse: 4294967295 frames travel as -1 and become
    // 4294967295 again.
    _gCommandFrames = static_cast<u32>(frames);
    Vantic_PauseHostClock_SDL3(false);
}

void _control(u8* report, s32 length) {
    if (!_gCommandFrames) {
        _awaitCommand();
    }
    std::fill_n(report, length, u8{0});
    report[1] = PAD_KIND_DIGITAL;
    // In the report a pressed button is a 0 bit, low byte first. Buttons 0x0800 invert to 0xF7FF
    // and are stored as FF F7.
    report[2] = static_cast<u8>(~_gCommandButtons);
    report[3] = static_cast<u8>(~_gCommandButtons >> 8);
    _gCommandFrames--;
}

} // namespace

s32 cyPadTraceDefaultClocks() {
    if (!host::envText("CY2_PAD_REPLAY") && !host::envText("CY2_PAD_RECORD")) {
        return 0;
    }
    const auto setDefault = [](const char* clock, const char* value) {
        // A clock that the environment already sets is left alone, and its bit in the result stays
        // 0.
        const bool isUnset = !host::envText(clock);
        if (isUnset) {
            envSet(clock, value);
        }
        return isUnset;
    };
    const bool audioWasSet = setDefault("VANTIC_AUDIO_CLOCK", "video");
    const bool rasterWasSet = setDefault("VANTIC_RASTER_CLOCK", "virtual");
    // The shift binds tighter than the |: audio alone gives 1, raster alone 2, both 3.
    return audioWasSet | rasterWasSet << 1;
}

// Gives 1 or 0. After a successful read the file stands at the first report's line, where
// cyPadTraceRead goes on.
s32 cyPadTraceHeader(FILE* file, s32 writeHeader) {
    if (writeHeader) {
        return std::fputs(TRACE_HEADER, file) >= 0 && std::fflush(file) == 0;
    }
    char header[TRACE_HEADER_BYTES];
    return std::fread(header, 1, sizeof header, file) == sizeof header &&
           !std::memcmp(header, TRACE_HEADER, sizeof header);
}

// Frame 0 with the bytes 00 41 AF 7E becomes "0 0041af7e". A length outside 1 to 256 writes
// nothing and gives 0, which also keeps the line within its buffer.
s32 cyPadTraceWrite(FILE* file, u64 frame, const u8* data, u64 len) {
    if (!_isReportLength(len)) {
        return 0;
    }
    char line[TRACE_LINE_BYTES];
    char* end = line + std::sprintf(line, "%llu ", static_cast<unsigned long long>(frame));
    for (u64 i = 0; i < len; i++) {
        end += std::sprintf(end, "%02x", data[i]);
    }
    *end++ = '\n';
    const size_t bytes = static_cast<size_t>(end - line);
    // Flushed line by line, so the file is complete up to this frame however the program ends, and
    // a failed write shows at the frame it belongs to.
    return std::fwrite(line, 1, bytes, file) == bytes && std::fflush(file) == 0;
}

s32 cyPadTraceRead(FILE* file, u64 frame, u8* dst, u64 len) {
    if (!_isReportLength(len)) {
        return -1;
    }
    char line[TRACE_LINE_BYTES];
    if (!std::fgets(line, sizeof line, file)) {
        return std::ferror(file) ? -1 : 0;
    }
    u64 number;
    const char* text = parseNumber(line, &number);
    // For 4 bytes, exactly 8 digits and the line feed must follow the blank. The length is checked
    // before text[2 * len] is looked at, and a line cut short by the buffer fails here too.
    if (!text || number != frame || *text++ != ' ' || std::strlen(text) != 2 * len + 1 ||
        text[2 * len] != '\n') {
        return -1;
    }
    // Digits go here first, so `dst` stays as it was when a later one is bad.
    u8 report[REPORT_BYTES_MAX];
    for (u64 i = 0; i < len; i++, text += 2) {
        const auto [end, error] = std::from_chars(text, text + 2, report[i], 16);
        // from_chars stops at the first character that is no digit: "ag" yields a value but ends
        // one character early, which the second test catches.
        if (error != std::errc() || end != text + 2) {
            return -1;
        }
    }
    std::copy_n(report, len, dst);
    return 1;
}

// The outputs are written just before the 1 is returned; with 0 or -1 they keep their values.
s32 cyPadControlParse(const char* line, s32* framesOut, u16* buttonsOut) {
    constexpr char QUIT[] = "quit", ADVANCE[] = "advance ";
    if (!line || !framesOut || !buttonsOut) {
        return -1;
    }
    if (!std::strncmp(line, QUIT, sizeof QUIT - 1)) {
        return _isOnlySpace(line + sizeof QUIT - 1) ? 0 : -1;
    }
    if (std::strncmp(line, ADVANCE, sizeof ADVANCE - 1)) {
        return -1;
    }
    u32 frames;
    const char* text = parseNumber(line + sizeof ADVANCE - 1, &frames);
    // A blank must follow the count, so "advance 1" without buttons is refused, as is a count of
    // 0.
    if (!text || !frames || !std::isspace(static_cast<unsigned char>(*text))) {
        return -1;
    }
    while (std::isspace(static_cast<unsigned char>(*text))) {
        text++;
    }
    u16 buttons;
    text = _parseButtons(text, &buttons);
    if (!text || !_isOnlySpace(text)) {
        return -1;
    }
    *framesOut = static_cast<s32>(frames);
    *buttonsOut = buttons;
    return 1;
}

// Can be called again: traces still open are closed, and the frame and command counts start over.
void padTraceStart() {
    _closeTrace(_gReplay);
    _closeTrace(_gRecording);
    _gPadFrame = 0;
    _gCommandFrames = 0;

    const char* recordPath = host::envText("CY2_PAD_RECORD");
    const char* replayPath = host::envText("CY2_PAD_REPLAY");
    // Must come before the files are opened, as "wb" empties the recording and would destroy the
    // trace to be replayed.
    if (recordPath && replayPath && _isSameFile(recordPath, replayPath)) {
        _end(1, "[pad] recording and replay paths must differ\n");
    }
    if (replayPath) {
        _gReplay = std::fopen(replayPath, "rb");
        if (!_gReplay || !cyPadTraceHeader(_gReplay, 0)) {
            _end(1, "[pad] cannot read replay: %s\n", replayPath);
        }
    }
    if (recordPath) {
        _gRecording = std::fopen(recordPath, "wb");
        if (!_gRecording || !cyPadTraceHeader(_gRecording, 1)) {
            _end(1, "[pad] cannot write recording: %s\n", recordPath);
        }
    }
    _gIsControlled = _isOne("CY2_PAD_CONTROL");
    // Control begins where a replay ends, so without a replay there is nothing to take over from.
    if (_gIsControlled && (!_gReplay || !_isOne("VANTIC_HEADLESS"))) {
        _end(1, "[pad] control requires CY2_PAD_REPLAY and VANTIC_HEADLESS=1\n");
    }
}

// The order matters. A replay that ends in this step hands over to control at once, and the
// recording comes last, so it holds the report that the game gets. With neither replay nor control
// the report passes through unchanged.
void padTraceStep(u8* report, s32 length) {
    if (_gReplay) {
        _replay(report, length);
    }
    if (!_gReplay && _gIsControlled) {
        _control(report, length);
    }
    if (_gRecording && !cyPadTraceWrite(_gRecording, _gPadFrame, report, static_cast<u64>(length))) {
        _end(1, "[pad] recording failed at frame %llu\n", static_cast<unsigned long long>(_gPadFrame));
    }
    _gPadFrame++;
}
