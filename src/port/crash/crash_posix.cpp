// Faults as signals, and the way back through the stack.
#include "port/crash/crash_os.h"

#include <algorithm>
#include <cerrno>
#include <csetjmp>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <dlfcn.h>
#include <fcntl.h>
#include <link.h>
#include <memory>
#include <sys/utsname.h>
#include <ucontext.h>
#include <unistd.h>
#include <unwind.h>

namespace crash {
namespace {

constexpr size_t HANDLER_STACK_BYTES = 64 * 1024;
constexpr size_t FRAMES_MAX = 64;

struct Signal {
    s32 number;
    const char* name;
    u32 code;
    bool touchesMemory;
};
// The codes are those of the system that the reports' readers know.
constexpr Signal SIGNALS[] = {
    {SIGSEGV, "EXCEPTION_ACCESS_VIOLATION", 0xC0000005, true},
    {SIGBUS, "EXCEPTION_IN_PAGE_ERROR", 0xC0000006, true},
    {SIGILL, "EXCEPTION_ILLEGAL_INSTRUCTION", 0xC000001D, false},
    {SIGFPE, "EXCEPTION_INT_DIVIDE_BY_ZERO", 0xC0000094, false},
    {SIGTRAP, "EXCEPTION_BREAKPOINT", 0x80000003, false},
    {SIGABRT, "SIGABRT (abort)", 0, false},
};
constexpr Signal STACK_OVERFLOW = {SIGSEGV, "EXCEPTION_STACK_OVERFLOW", 0xC00000FD, false};

FaultHandler _gHandler;
char _gProgramPath[4096];

struct Trace {
    u64 frames[FRAMES_MAX];
    size_t count;
    u64 start; // frames before this address are the handler's own; 0 once it was met
};
Trace _gTrace;
/// Where to go on when the stack is so broken that following it faults too.
thread_local sigjmp_buf* _gBrokenStack;

_Unwind_Reason_Code _keepFrame(_Unwind_Context* context, void*) {
    s32 isExact = 0;
    const u64 pc = _Unwind_GetIPInfo(context, &isExact);
    if (_gTrace.start && pc != _gTrace.start) {
        return _URC_NO_REASON;
    }
    _gTrace.start = 0;
    if (pc == 0 || _gTrace.count == FRAMES_MAX) {
        return _URC_END_OF_STACK;
    }
    // A return address may already belong to the next line, or to the next function.
    _gTrace.frames[_gTrace.count++] = isExact ? pc : pc - 1;
    return _URC_NO_REASON;
}

/// The unwinder takes the fault's registers from where the system keeps them for the return.
void _walk(greg_t* registers) {
    u64 pc = static_cast<u64>(registers[REG_RIP]);
    if (findCode(pc).module.empty()) {
        // A call to nowhere: go on from the caller, whose return address is on top of the stack.
        _gTrace.frames[_gTrace.count++] = pc;
        pc = *reinterpret_cast<const u64*>(registers[REG_RSP]) - 1;
        if (findCode(pc).module.empty()) {
            return;
        }
        registers[REG_RIP] = static_cast<greg_t>(pc);
        registers[REG_RSP] += sizeof pc;
    }
    _gTrace.start = pc;
    _Unwind_Backtrace(_keepFrame, nullptr);
}

/// The memory around the stack pointer is always there, unless the stack is full.
bool _isStackFull(const siginfo_t& info, u64 sp) {
    const u64 address = reinterpret_cast<u64>(info.si_addr);
    return info.si_signo == SIGSEGV && address + HANDLER_STACK_BYTES > sp &&
           address < sp + HANDLER_STACK_BYTES;
}

const char* _operation(const greg_t* registers) {
    constexpr greg_t PAGE_FAULT = 14;
    constexpr greg_t WRITE = 1 << 1, FETCH = 1 << 4;
    if (registers[REG_TRAPNO] != PAGE_FAULT) {
        return "access";
    }
    return registers[REG_ERR] & FETCH ? "execute (DEP)" : registers[REG_ERR] & WRITE ? "write" : "read";
}

Fault _describe(const Signal& signal, const siginfo_t& info, greg_t* registers) {
    Fault fault = {.name = signal.name, .code = signal.code};
    fault.pc = static_cast<u64>(registers[REG_RIP]);
    fault.sp = static_cast<u64>(registers[REG_RSP]);
    const bool wasSent = info.si_code <= 0; // by a program, this one or another
    if (!wasSent && _isStackFull(info, fault.sp)) {
        fault.name = STACK_OVERFLOW.name;
        fault.code = STACK_OVERFLOW.code;
        fault.address = fault.pc;
    } else if (!wasSent && signal.touchesMemory) {
        fault.operation = _operation(registers);
        // The processor doesn't tell the address when it can't be one.
        if (info.si_code != SI_KERNEL) {
            fault.address = reinterpret_cast<u64>(info.si_addr);
        }
    } else if (!wasSent) {
        fault.address = fault.pc;
    }
    return fault;
}

void _onSignal(s32 number, siginfo_t* info, void* context) {
    if (_gBrokenStack) {
        siglongjmp(*_gBrokenStack, 1);
    }
    const s32 error = errno;
    const Signal* signal = std::ranges::find(SIGNALS, number, &Signal::number);
    greg_t* registers = static_cast<ucontext_t*>(context)->uc_mcontext.gregs;
    Fault fault = _describe(*signal, *info, registers);
    fault.context = registers;
    _gHandler(fault);

    // The faulting instruction runs once more, now without us. A signal that was sent must be sent again, and
    // so must a breakpoint's, since the program would go on behind it.
    std::signal(number, SIG_DFL);
    if (info->si_code <= 0 || number == SIGTRAP) {
        raise(number);
    }
    errno = error;
}

/// The second stack of one thread, for as long as that lives.
class HandlerStack {
public:
    HandlerStack() {
        const stack_t own = {.ss_sp = mBytes, .ss_flags = 0, .ss_size = sizeof mBytes};
        sigaltstack(&own, &mBefore);
    }
    ~HandlerStack() { sigaltstack(&mBefore, nullptr); }
    HandlerStack(const HandlerStack&) = delete;
    HandlerStack& operator=(const HandlerStack&) = delete;

private:
    stack_t mBefore;
    alignas(16) char mBytes[HANDLER_STACK_BYTES];
};

} // namespace

void installFaultHandler(FaultHandler handler) {
    _gHandler = handler;
    // The first use may load code, which a handler must not.
    _gTrace.start = ~u64{0};
    _Unwind_Backtrace(_keepFrame, nullptr);
    const ssize_t length = readlink("/proc/self/exe", _gProgramPath, sizeof _gProgramPath - 1);
    _gProgramPath[std::max<ssize_t>(length, 0)] = '\0';

    struct sigaction action = {};
    action.sa_sigaction = _onSignal;
    // A fault inside the handler must reach the handler too.
    action.sa_flags = SA_SIGINFO | SA_ONSTACK | SA_NODEFER;
    for (const Signal& signal : SIGNALS) {
        sigaction(signal.number, &action, nullptr);
    }
}

void readyThread() {
    thread_local const std::unique_ptr<HandlerStack> stack(new HandlerStack);
}

std::span<const u64> followStack(const Fault& fault) {
    greg_t* registers = static_cast<greg_t*>(fault.context);
    _gTrace.count = 0;
    sigjmp_buf brokenStack;
    if (sigsetjmp(brokenStack, 0) == 0) {
        _gBrokenStack = &brokenStack;
        _walk(registers);
    }
    _gBrokenStack = nullptr;
    registers[REG_RIP] = static_cast<greg_t>(fault.pc);
    registers[REG_RSP] = static_cast<greg_t>(fault.sp);
    return {_gTrace.frames, _gTrace.count};
}

void describeSystem(char* text, size_t size) {
    utsname system;
    const bool isKnown = uname(&system) == 0;
    std::snprintf(text, size, "%s %s", isKnown ? system.sysname : "Linux", isKnown ? system.release : "");
}

void describeImage(char* text, size_t size) {
    dl_find_object program;
    text[0] = '\0';
    if (_gProgramPath[0] && _dl_find_object(reinterpret_cast<void*>(describeImage), &program) == 0) {
        std::snprintf(text, size, "%s loaded at %p", _gProgramPath, program.dlfo_map_start);
    }
}

CodePlace findCode(u64 address) {
    // Takes no lock, unlike its elders; the C library has it from 2.35 on.
    dl_find_object module;
    if (_dl_find_object(reinterpret_cast<void*>(address), &module) != 0) {
        return {};
    }
    // The program itself has an empty name in the list.
    const char* path = module.dlfo_link_map->l_name;
    const std::string_view name = path && *path ? path : *_gProgramPath ? _gProgramPath : "program";
    return {name.substr(name.rfind('/') + 1), address - module.dlfo_link_map->l_addr};
}

s32 createFile(const char* path) {
    return open(path, O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0666);
}

bool writeFile(s32 file, std::string_view text) {
    while (!text.empty()) {
        const ssize_t written = write(file, text.data(), text.size());
        if (written < 0 && errno == EINTR) {
            continue;
        }
        if (written <= 0) {
            return false;
        }
        text.remove_prefix(static_cast<size_t>(written));
    }
    return true;
}

void closeFile(s32 file) {
    close(file);
}

std::string_view readFileEnd(const char* path, std::span<char> buffer, bool* isCut) {
    const s32 file = open(path, O_RDONLY | O_CLOEXEC);
    if (file < 0) {
        return {};
    }
    const off_t start = std::max<off_t>(lseek(file, 0, SEEK_END) - static_cast<off_t>(buffer.size()), 0);
    *isCut = start > 0;
    const ssize_t length = pread(file, buffer.data(), buffer.size(), start);
    close(file);
    return {buffer.data(), static_cast<size_t>(std::max<ssize_t>(length, 0))};
}

} // namespace crash
