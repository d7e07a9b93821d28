// What the layer asks of the operating system, with its log and the console's random numbers.
#pragma once

#include "vantic/types.h"

struct VanticLock;
/// A wake-up signal that holds one pending ring at most.
struct VanticBell;

constexpr u32 VANTIC_WAIT_FOREVER = 0xFFFFFFFF;

u64 Vantic_OsNowUs();
u64 Vantic_OsThreadSelf();

[[nodiscard]] VanticLock* Vantic_OsLockCreate();
void Vantic_OsLock(VanticLock* lock);
void Vantic_OsUnlock(VanticLock* lock);

[[nodiscard]] VanticBell* Vantic_OsBellCreate();
void Vantic_OsBellRing(VanticBell* bell);
/// Rounds the time-out up to whole milliseconds; 0 does not wait.
void Vantic_OsBellWait(VanticBell* bell, u32 timeoutUs);

/// Starts a detached thread at raised priority; 0, or -1 after a warning.
s32 Vantic_OsThreadStart(void (*function)(), const char* name);
/// Every thread of the program begins with it. Does nothing until the host sets one.
extern void (*Vantic_OsThreadBegin)();

/// Null when unset. The one way to read the environment: SDL's own copy never sees later changes.
const char* envGet(const char* name);
/// Sets a variable for this process, so that envGet() sees it.
void envSet(const char* name, const char* value);

enum VanticLogLevel : u32 { VANTIC_DEBUG = 0, VANTIC_INFO = 1, VANTIC_WARN = 2, VANTIC_ERROR = 3 };

/// `source` is the module's own path text, such as "vantic\\src\\vantic\\kernel".
[[gnu::format(printf, 5, 6)]] void vantic_log(u32 level, const char* source, s32 line, const char* function,
                                              const char* format, ...);

void SystemError(char character, s32 code);

/// The console C library's generator: 0 to 32767.
s32 Vantic_Rand();
void Vantic_Srand(u32 seed);
u32 Vantic_RandState();
