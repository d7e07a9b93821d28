// The operating system under the layer: clock, threads, locks, bells, environment and log, on SDL3.
#include "vantic/log.h"

#include <SDL3/SDL.h>
#include <cstdarg>
#include <cstdio>
#include <mutex>

namespace {

constexpr const char* LOG_SOURCE = "vantic\\src\\platform\\sdl3_os";

// A lock is an SDL mutex and a bell an SDL semaphore; their own names keep SDL out of the layer's headers.
SDL_Mutex* _mutex(VanticLock* lock) {
    return reinterpret_cast<SDL_Mutex*>(lock);
}
SDL_Semaphore* _semaphore(VanticBell* bell) {
    return reinterpret_cast<SDL_Semaphore*>(bell);
}

// Runs on the new thread. The priority is set here because SDL sets it only for the calling
// thread, and a refusal is ignored. The result is 0 as nobody waits for a detached thread.
int SDLCALL ThreadEntry(void* function) {
    Vantic_OsThreadBegin();
    SDL_SetCurrentThreadPriority(SDL_THREAD_PRIORITY_HIGH);
    reinterpret_cast<void (*)()>(function)();
    return 0;
}

} // namespace

// Called first on each thread started here. It does nothing by default, so ThreadEntry needn't
// check it; whoever replaces it must do so before starting threads, and not with null.
void (*Vantic_OsThreadBegin)() = [] {};

// Counts from SDL's start, not from a calendar date, so it serves only to measure spans.
u64 Vantic_OsNowUs() {
    return SDL_GetTicksNS() / 1000;
}

u64 Vantic_OsThreadSelf() {
    return SDL_GetCurrentThreadID();
}

// SDL's mutexes are recursive: a thread that locks twice must also unlock twice.
VanticLock* Vantic_OsLockCreate() {
    return reinterpret_cast<VanticLock*>(SDL_CreateMutex());
}

void Vantic_OsLock(VanticLock* lock) {
    SDL_LockMutex(_mutex(lock));
}

void Vantic_OsUnlock(VanticLock* lock) {
    SDL_UnlockMutex(_mutex(lock));
}

VanticBell* Vantic_OsBellCreate() {
    return reinterpret_cast<VanticBell*>(SDL_CreateSemaphore(0));
}

// Rings don't add up: one that finds another still waiting does nothing, so three in a row let a
// single wait through.
void Vantic_OsBellRing(VanticBell* bell) {
    if (SDL_GetSemaphoreValue(_semaphore(bell)) == 0) {
        SDL_SignalSemaphore(_semaphore(bell));
    }
}

// Returns nothing, so the caller can't tell a ring from a timeout and must check what it waited
// for.
void Vantic_OsBellWait(VanticBell* bell, u32 timeoutUs) {
    if (timeoutUs == VANTIC_WAIT_FOREVER) {
        SDL_WaitSemaphore(_semaphore(bell));
    } else {
        // Rounded up to milliseconds so as not to wake early: 1500 becomes 2, and 0 only polls.
        // The sum is 64 bits wide because adding 999 could overflow 32.
        SDL_WaitSemaphoreTimeout(_semaphore(bell), static_cast<Sint32>((u64{timeoutUs} + 999) / 1000));
    }
}

s32 Vantic_OsThreadStart(void (*function)(), const char* name) {
    SDL_Thread* thread = SDL_CreateThread(ThreadEntry, name, reinterpret_cast<void*>(function));
    if (!thread) {
        LOG(VANTIC_WARN, "cannot start thread %s: %s", name, SDL_GetError());
        return -1;
    }
    // Detached, the thread frees itself at its end, and it can't be joined.
    SDL_DetachThread(thread);
    return 0;
}

// Reads the process's own environment, not the copy SDL keeps, so later changes show. Gives null
// for an unset name.
const char* envGet(const char* name) {
    return SDL_getenv_unsafe(name);
}

void envSet(const char* name, const char* value) {
    SDL_setenv_unsafe(name, value, 1);
}

void vantic_log(u32 level, const char* source, s32 line, const char* function, const char* format, ...) {
    struct Level {
        char letter;
        SDL_LogPriority priority;
    };
    constexpr Level levels[] = {
        {'D', SDL_LOG_PRIORITY_DEBUG},
        {'I', SDL_LOG_PRIORITY_INFO},
        {'W', SDL_LOG_PRIORITY_WARN},
        {'E', SDL_LOG_PRIORITY_ERROR},
    };
    if (level >= std::size(levels)) {
        return;
    }

    char message[1024];
    va_list arguments;
    va_start(arguments, format);
    // Longer text is cut to 1023 characters and a terminator; a failed format leaves an empty
    // message.
    if (std::vsnprintf(message, sizeof message, format, arguments) < 0) {
        message[0] = '\0';
    }
    va_end(arguments);

    // SDL hides debug messages until it is told otherwise.
    static std::once_flag prioritySet;
    std::call_once(prioritySet,
                   [] { SDL_SetLogPriority(SDL_LOG_CATEGORY_APPLICATION, SDL_LOG_PRIORITY_DEBUG); });
    SDL_LogMessage(SDL_LOG_CATEGORY_APPLICATION, levels[level].priority, "[%c][%s:%d][%s] %s",
                   levels[level].letter, source, line, function, message);
}
