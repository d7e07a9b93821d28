// Writes a crash report from within a fault's handler.
#include "port/crash/crash_report.h"

#include "port/crash/crash.h"

#include <charconv>
#include <cstring>
#include <ctime>

namespace crash {

// Static storage starts out zeroed, so the paths, image and start time without an initialiser read
// as empty, which the code below takes for "none", and the watch count starts at 0.
Facts gFacts;

namespace {

constexpr size_t LOG_TAIL_BYTES = 12288;

// Wrapping a number picks the overload: a bare u64 prints in decimal, a Hex with "0x", a Code with
// its module as well.
struct Hex {
    u64 value;
};
struct Code {
    u64 address;
};

/// Text on its way into a file, gathered in a small buffer. After a failed write the rest is dropped.
class Output {
public:
    explicit Output(s32 file) : mFile(file) {}
    // Writes what is still in the buffer, so an Output has to be gone before its file is closed.
    // It doesn't close the file itself.
    ~Output() { _flush(); }
    Output(const Output&) = delete;
    Output& operator=(const Output&) = delete;

    Output& operator<<(std::string_view text) {
        // Text longer than the buffer goes out in pieces: 1500 bytes into an empty buffer write
        // 1024 and leave 476 waiting.
        while (!text.empty()) {
            const size_t length = text.copy(mBuffer + mLength, sizeof mBuffer - mLength);
            mLength += length;
            text.remove_prefix(length);
            if (mLength == sizeof mBuffer) {
                _flush();
            }
        }
        return *this;
    }
    Output& operator<<(u64 value) { return _number(value, 10); }
    Output& operator<<(s64 value) { return _number(value, 10); }
    Output& operator<<(Hex number) { return (*this << "0x")._number(number.value, 16); }
    Output& operator<<(Code code) {
        *this << Hex{code.address};
        const CodePlace place = findCode(code.address);
        return place.module.empty() ? *this : *this << "  " << place.module << "+" << Hex{place.offset};
    }

private:
    template <typename T> Output& _number(T value, s32 base) {
        // Enough for the longest number, 20 characters in decimal, so the conversion can't run out
        // of room.
        char digits[24];
        const char* end = std::to_chars(digits, digits + sizeof digits, value, base).ptr;
        return *this << std::string_view(digits, end);
    }
    void _flush() {
        // Once a write has failed, the short circuit keeps writeFile from being called again. The
        // length is still reset, or the loop that fills the buffer would never end.
        mFailed = mFailed || !writeFile(mFile, {mBuffer, mLength});
        mLength = 0;
    }

    s32 mFile;
    bool mFailed = false;
    size_t mLength = 0;
    char mBuffer[1024];
};

void _writeDescription(Output& out, const Fault& fault) {
    out << fault.name;
    if (fault.code) {
        out << " " << Hex{fault.code}; // all codes have eight digits
    }
}

void _writeWatch(Output& out, const Watch& watch) {
    u64 value = 0;
    // Copies only the low bytes into a zeroed u64. On little-endian x86-64 this extends the value
    // with zeros, whatever the address's alignment.
    std::memcpy(&value, watch.address, static_cast<size_t>(watch.width));
    out << "  " << watch.label << ": ";
    if (watch.kind == CY_WATCH_CODE) {
        out << Code{value};
    } else if (watch.kind == CY_WATCH_SIGNED) {
        // Moves the value's sign bit to bit 63 and back, which fills the upper bits with the sign.
        // For width 2 the shift is 48, and 0xFFF9 becomes -7.
        const s32 unusedBits = 64 - 8 * watch.width;
        out << (static_cast<s64>(value << unusedBits) >> unusedBits);
    } else {
        out << value;
    }
    out << "\n";
}

void _writeFacts(Output& out, const Fault& fault, std::span<const u64> frames) {
    out << "Cindral Yrel II PC port crash report\nVersion: " << gFacts.version
        << "\nSystem: " << gFacts.system << ", built for x86-64\n";
    if (gFacts.image[0]) {
        out << "Image: " << gFacts.image << "\n";
    }
    if (gFacts.startTime[0]) {
        out << "Started: " << gFacts.startTime << " (local time)\n";
    }
    // Left as a plain number because localtime is not among the functions a signal handler may
    // call.
    out << "Crashed: unix time " << static_cast<s64>(std::time(nullptr)) << "\n\nCrash: ";
    _writeDescription(out, fault);
    if (fault.operation) {
        out << ", " << fault.operation;
    }
    out << "\n";
    // Asks whether there is an address, not whether it is nonzero: a write through a null pointer
    // still prints 0x0.
    if (fault.address) {
        out << "Fault address: " << Hex{*fault.address} << "\n";
    }
    out << "pc: " << Code{fault.pc} << "\nsp: " << Hex{fault.sp} << "\n";

    // Read once, so that the heading and the loop agree even if another thread registers a watch
    // meanwhile.
    const s32 watchCount = gFacts.watchCount;
    if (watchCount > 0) {
        out << "\nGame state:\n";
    }
    for (s32 n = 0; n < watchCount; n++) {
        _writeWatch(out, gFacts.watches[n]);
    }

    out << "\nBacktrace (" << u64{frames.size()}
        << " frames, innermost first; module+offset, see README for addr2line):\n";
    for (size_t n = 0; n < frames.size(); n++) {
        out << "  #" << u64{n} << " " << Code{frames[n]} << "\n";
    }
}

void _writeLogTail(Output& out) {
    // Static to keep 12 KiB off the stack the handler runs on.
    static char buffer[LOG_TAIL_BYTES];
    bool isCut = false;
    std::string_view tail = readFileEnd(gFacts.logPath, buffer, &isCut);
    if (tail.empty()) {
        return;
    }
    // A cut tail probably starts in the middle of a line, so everything up to the first line break
    // goes.
    if (isCut) {
        tail.remove_prefix(tail.find('\n') + 1); // none found: nothing is removed
    }
    out << "\nLast log output (" << gFacts.logPath << "):\n" << tail << (tail.ends_with('\n') ? "" : "\n");
}

bool _writeReportFile(const Fault& fault, std::span<const u64> frames) {
    const s32 file = gFacts.reportPath[0] ? createFile(gFacts.reportPath) : -1;
    if (file < 0) {
        return false;
    }
    {
        // The inner block ends before closeFile, so the destructor's last write still finds the
        // file open.
        Output out(file);
        _writeFacts(out, fault, frames);
        if (gFacts.logPath[0]) {
            _writeLogTail(out);
        }
    }
    closeFile(file);
    return true;
}

void _writeMarker() {
    const s32 file = gFacts.markerPath[0] ? createFile(gFacts.markerPath) : -1;
    if (file >= 0) {
        // The temporary is destroyed at the end of this statement, which writes the path out
        // before the file is closed.
        Output(file) << gFacts.reportPath << "\n";
        closeFile(file);
    }
}

} // namespace

void writeReport(const Fault& fault) {
    // The stack is followed once and the frames serve both copies. The error stream comes last
    // because its first line tells whether the file could be created; it gets no log tail.
    const std::span<const u64> frames = followStack(fault);
    const bool isWritten = _writeReportFile(fault, frames);
    _writeMarker();

    Output out(ERROR_STREAM);
    out << "\n*** CRASH *** ";
    _writeDescription(out, fault);
    if (gFacts.reportPath[0]) {
        out << (isWritten ? "; crash report written to " : "; could not write the crash report ")
            << gFacts.reportPath;
    }
    out << "\n";
    _writeFacts(out, fault, frames);
    out << "*** END OF CRASH REPORT ***\n";
}

} // namespace crash
