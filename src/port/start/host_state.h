// What the host's own modules share: configuration, paths and the last status sentence.
#pragma once

#include "port/start/host.h"

#include <atomic>
#include <optional>
#include <string>

struct SDL_Window;

namespace host {

struct State {
    char configDir[CY_PATH_BYTES];
    char configPath[CY_PATH_BYTES];
    char discPaths[2][CY_PATH_BYTES]; // CUE sheets once accepted; empty for none
    char hdPackPath[CY_PATH_BYTES];
    std::atomic<s32> hdEnabled{1};
    std::atomic<s32> screenRelative{0};
    bool enabledAnalogPad;
    char statusText[1024]; // what the host last did or why it failed; the overlay shows it
    u32 scaleToSave;
    char logPath[CY_PATH_BYTES];
    bool logToFile;
    s32 stderrIsTerminal;
    char previousCrashReport[CY_PATH_BYTES];
    s32 requiredDisc; // 1 or 2 while the game waits for that disc
};
extern State gState;

/// Bounded copy that reports a cut on the standard error stream.
void copyPath(char* destination, size_t size, const char* source);
[[gnu::format(printf, 1, 2)]] void setStatus(const char* format, ...);
/// The path with the current directory in front where it is relative; nothing when that directory isn't
/// available.
std::optional<std::string> absolutePath(const std::string& path);
/// The value of an environment variable; null when it is unset or empty.
const char* envText(const char* name);
/// The local time by a strftime() format.
std::string localTime(const char* format);

/// Writes the settings file; on failure the old one stays, `statusText` says so and the log says why.
bool saveOptions(u32 scale);
/// The widescreen picture needs the classic aspect and at least twice the console's resolution.
void setWidescreen(bool on);
/// Also makes a digital pad 1 analog while it is on, since only that has a stick to steer with.
void setScreenRelative(bool on);

enum DialogOutcome : s32 { DIALOG_CHOSEN = 0, DIALOG_CANCELLED = 1, DIALOG_FAILED = 2 };
extern s32 gLastDialogOutcome;
/// Takes an image as the disc that it is: gives the number, 1 or 2, or 0 with the reason in `statusText`.
/// `wanted` 0 takes either disc.
s32 acceptPath(const char* path, s32 wanted);
/// Shows the system's file dialog; gives how many files were accepted.
s32 chooseDiscs(SDL_Window* window, s32 wanted);

} // namespace host
