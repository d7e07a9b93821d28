/*
 * Crashes a child process on purpose and checks what it leaves behind. The child gets ready
 * through arm() and dies inside EXPECT_EXIT, which checks the signal and the error stream. The
 * parent then reads the report from the test's directory, which both share. Further tests cover
 * the marker for the next start, the pruning of old reports and the limit on watches. Since the
 * crash handlers are installed in the child alone, the test program itself keeps running.
 */
#include "port/crash/crash.h"
#include "port/start/host_fixture.h"
#include "port/start/startup.h"
#include "vantic/os.h"

#include <csignal>
#include <cstdio>
#include <regex>
#include <unistd.h>

using testing::KilledBySignal;

namespace {

class CrashTest : public HostTest {
protected:
    std::string report() const { return read("cindral-yrel-ii-crash-now.log"); }

    /// In a test's child process: gets everything ready as the program does.
    void arm() const {
        // Static because a watch keeps only the address, which is read at the crash, long after
        // arm() has returned. A negative value and one above 127 show that sign and width are
        // respected.
        static const s16 depth = -7;
        static const u8 room = 200;
        cyCrashInstall("1.2.3");
        cyCrashWatch("depth", &depth, 2, CY_WATCH_SIGNED);
        cyCrashWatch("room", &room, 1, CY_WATCH_UNSIGNED);
        cyCrashSetOutput(path("").c_str(), path("log").c_str(), "now");
    }
    [[noreturn]] void crash(const char* mode) const {
        arm();
        setenv("CY2_TEST_CRASH", mode, 1);
        cyCrashTestTrigger();
        // Reached only if the trigger returns; the normal exit then fails the test, which expects
        // a signal.
        std::exit(0);
    }
};

bool _contains(const std::string& text, const std::string& part) {
    return text.find(part) != text.npos;
}

/// What addr2line makes of the back trace: one function a line.
std::string _functions(const std::string& report) {
    // The parent's own process number leads to the test binary, which is the one the child ran.
    // "self" would name the shell or addr2line instead.
    std::string command = "addr2line -f -C -e /proc/" + std::to_string(getpid()) + "/exe";
    // Takes only frames inside the test binary, as offsets into libraries would mean nothing to
    // addr2line here.
    const std::regex frame("  #[0-9]+ 0x[0-9a-f]+  kesra_tests\\+(0x[0-9a-f]+)\n");
    for (std::sregex_iterator it(report.begin(), report.end(), frame), end; it != end; ++it) {
        command += " " + it->str(1);
    }
    std::string functions;
    std::FILE* output = popen(command.c_str(), "r");
    char line[1024];
    while (std::fgets(line, sizeof line, output)) {
        functions += line;
    }
    pclose(output);
    return functions;
}

TEST_F(CrashTest, AReportTellsWhatHappenedWhere) {
    const struct {
        const char* mode;
        s32 signal;
        const char* crash;
    } rows[] = {
        {"segv", SIGSEGV, "EXCEPTION_ACCESS_VIOLATION 0xc0000005, write\nFault address: 0x0\n"},
        {"abort", SIGABRT, "SIGABRT (abort)\npc: 0x"},
        {"stack", SIGSEGV, "EXCEPTION_STACK_OVERFLOW 0xc00000fd\nFault address: 0x"},
        {"fpe", SIGFPE, "EXCEPTION_INT_DIVIDE_BY_ZERO 0xc0000094\nFault address: 0x"},
        {"ill", SIGILL, "EXCEPTION_ILLEGAL_INSTRUCTION 0xc000001d\nFault address: 0x"},
    };
    // No line break at the end: the report has to add one, as the expected text below shows.
    write("log", "one\ntwo");
    for (const auto& row : rows) {
        SCOPED_TRACE(row.mode);
        EXPECT_EXIT(crash(row.mode), KilledBySignal(row.signal), "crash report written to .*-now.log");
        EXPECT_PRED2(_contains, report(), "\nVersion: 1.2.3\n");
        EXPECT_PRED2(_contains, report(), std::string("\nCrash: ") + row.crash);
        EXPECT_PRED2(_contains, report(), "\nGame state:\n  depth: -7\n  room: 200\n");
        EXPECT_PRED2(_contains, report(), "\nLast log output (" + path("log") + "):\none\ntwo\n");
        // Otherwise the next row could pass on this row's report.
        std::filesystem::remove(path("cindral-yrel-ii-crash-now.log"));
    }
}

TEST_F(CrashTest, EveryThreadCanReportItsFullStack) {
    // The handler can't run on a stack that has overflowed, and an alternate signal stack belongs
    // to one thread, so a thread other than the one that called arm() needs its own.
    const auto crashInThread = [this] {
        arm();
        setenv("CY2_TEST_CRASH", "stack", 1);
        Vantic_OsThreadStart(cyCrashTestTrigger, "test");
        // Keeps the first thread waiting, so that the process ends by the other thread's crash.
        pause();
    };
    EXPECT_EXIT(crashInThread(), KilledBySignal(SIGSEGV), "EXCEPTION_STACK_OVERFLOW");
}

TEST_F(CrashTest, TheBackTraceNamesFunctions) {
    EXPECT_EXIT(crash("stack"), KilledBySignal(SIGSEGV), "Backtrace \\(64 frames");
    EXPECT_PRED2(_contains, _functions(report()), "_overflowStack");
}

TEST_F(CrashTest, ACallToNowhereNamesItsCaller) {
    const auto call = [this] {
        arm();
        // Volatile, or the compiler could see the null and drop the call.
        void (*volatile nowhere)() = nullptr;
        nowhere();
        std::puts("not reached"); // and so no tail call
    };
    EXPECT_EXIT(call(), KilledBySignal(SIGSEGV), "ACCESS_VIOLATION 0xc0000005, execute");
    // Address 0 lies in no module, so nothing follows it. The caller has to come from the return
    // address on the stack.
    EXPECT_PRED2(_contains, report(), "\n  #0 0x0\n");
    EXPECT_PRED2(_contains, _functions(report()), "ACallToNowhereNamesItsCaller");
}

TEST_F(CrashTest, ABreakpointEndsTheProgramToo) {
    const auto stop = [this] {
        arm();
        // Execution could go on after this instruction; the exit below would then give the test
        // away.
        asm volatile("int3");
        std::exit(0);
    };
    EXPECT_EXIT(stop(), KilledBySignal(SIGTRAP), "EXCEPTION_BREAKPOINT 0x80000003");
}

TEST_F(CrashTest, ABrokenStackStillLeavesAReport) {
    const auto breakStack = [this] {
        arm();
        // The call pushes its return address just below address 64, where nothing is mapped, so
        // the fault comes with a useless stack pointer.
        asm volatile("mov $64, %%rsp\n\tcall *%%rax" ::"a"(0) : "memory");
    };
    EXPECT_EXIT(breakStack(), KilledBySignal(SIGSEGV), "END OF CRASH REPORT");
    EXPECT_PRED2(_contains, report(), "\nBacktrace (");
}

TEST_F(CrashTest, OnlyTheEndOfALongLogIsKept) {
    // The log has 13 + 12286 + 5 = 12304 bytes, 16 more than the tail holds. The tail starts among
    // the x's, and that partial line is dropped too.
    write("log", "dropped line\n" + std::string(12285, 'x') + "\nlast\n");
    EXPECT_EXIT(crash("segv"), KilledBySignal(SIGSEGV), "");
    EXPECT_TRUE(report().ends_with("log):\nlast\n")) << report();
}

TEST_F(CrashTest, TheNextStartNamesTheReportOnce) {
    EXPECT_EXIT(crash("segv"), KilledBySignal(SIGSEGV), "");
    const auto start = [this] {
        setenv("CY2_CONFIG_DIR", path("").c_str(), 1);
        char name[] = "kesra";
        char* argv[] = {name, nullptr};
        std::exit(host::run(1, argv));
    };
    EXPECT_EXIT(start(), testing::ExitedWithCode(2),
                "\\[crash\\] the previous run crashed; its crash report is .*-now.log\n");
    char found[CY_PATH_BYTES];
    // The start in the child has used up the marker, so nothing is left to find.
    EXPECT_EQ(cyCrashTakePreviousReport(path("").c_str(), found, sizeof found), 0);

    // A marker whose report is gone counts as no report, yet it is still removed.
    write("cindral-yrel-ii-crash.last", path("deleted.log") + "\n");
    EXPECT_EQ(cyCrashTakePreviousReport(path("").c_str(), found, sizeof found), 0);
    EXPECT_FALSE(std::filesystem::exists(path("cindral-yrel-ii-crash.last")));
}

TEST_F(CrashTest, TenReportsAreKept) {
    // Eleven files, so one has to go: "a", the first by name and also the first written.
    for (char name = 'a'; name <= 'k'; name++) {
        write(std::string("cindral-yrel-ii-crash-") + name + ".log", "");
    }
    write("another.log", "");
    pruneCrashReports(path("").c_str(), "cindral-yrel-ii-crash-*.log");
    EXPECT_FALSE(std::filesystem::exists(path("cindral-yrel-ii-crash-a.log")));
    EXPECT_TRUE(std::filesystem::exists(path("cindral-yrel-ii-crash-b.log")));
    EXPECT_TRUE(std::filesystem::exists(path("another.log")));
}

void _watchTooMuch() {
    static u32 value;
    const s32 odd = cyCrashWatch("odd", &value, 3, CY_WATCH_UNSIGNED);
    s32 accepted = 0;
    while (cyCrashWatch("value", &value, 4, CY_WATCH_UNSIGNED)) {
        accepted++;
    }
    // The count travels to the parent as the exit code. A width of 3 must be refused; accepting it
    // gives -1, which arrives as 255.
    std::exit(odd ? -1 : accepted);
}

TEST(CrashWatchTest, ThereIsRoomForThirtyTwo) {
    EXPECT_EXIT(_watchTooMuch(), testing::ExitedWithCode(32), "");
}

} // namespace
