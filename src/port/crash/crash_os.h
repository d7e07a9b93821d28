// What crash reports need of the operating system. All of it but the first two works inside a fault's
// handler: nothing takes memory or a lock.
#pragma once

#include "vantic/types.h"

#include <cstddef>
#include <optional>
#include <span>
#include <string_view>

namespace crash {

struct Fault {
    const char* name;
    u32 code;              // 0: it has none
    const char* operation; // null unless memory was touched
    std::optional<u64> address;
    u64 pc, sp;
    void* context; // for followStack()
};
using FaultHandler = void (*)(const Fault& fault);

/// Calls the handler on the thread of any fault, then lets the fault take its course.
void installFaultHandler(FaultHandler handler);
/// Gives the calling thread a second stack, so that the handler works when the first one is full.
void readyThread();
/// The places that the fault was reached through, innermost first; of each caller the call, not the return.
/// One thread at a time.
std::span<const u64> followStack(const Fault& fault);

/// Names the operating system and its release, cut to the size.
void describeSystem(char* text, size_t size);
/// The program's file and where it is loaded; empty when that isn't known.
void describeImage(char* text, size_t size);

struct CodePlace {
    std::string_view module; // the file's name; empty for an address in no module
    u64 offset;
};
CodePlace findCode(u64 address);

constexpr s32 ERROR_STREAM = 2;
/// Takes the place of an older file. Negative when it can't be written.
s32 createFile(const char* path);
/// False when something was left out.
bool writeFile(s32 file, std::string_view text);
void closeFile(s32 file);
/// The file's last bytes, as many as fit; `isCut` when there are more before them.
std::string_view readFileEnd(const char* path, std::span<char> buffer, bool* isCut);

} // namespace crash
