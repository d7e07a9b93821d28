// The host around the game: configuration, disc choice and error reports.
#pragma once

#include "vantic/types.h"

#include <cstddef>

constexpr const char* CY_VERSION = "0.4.0 (37823a931f)";
constexpr const char* CY_TITLE = "Cindral Yrel II";
constexpr size_t CY_PATH_BYTES = 4096;

/// 1 with the accepted disc-1 image in `discPath`, 0 to end normally, negative after a reported error.
s32 cyHostStartup(s32 argc, char** argv, const char** discPath);
/// Puts the other disc into the drive, asking the player for it until it is there; 1 when it is mounted, its
/// arrays are bound and the lid is open for the caller to close. 0 when the player quits, or when nobody can
/// be asked.
s32 cyHostSwapDisc(s32 disc);
/// Always to the standard error stream; also in a message box where somebody can see one.
[[gnu::format(printf, 1, 2)]] void cyHostReportError(const char* format, ...);
/// Says that the mounted image lacks a file without which the game can't go on, or holds it damaged.
void cyHostReportDamagedDisc(const char* file);
/// The one way to end a program that ran: sound device, download, debug server, interrupt thread, then video.
[[noreturn]] void cyHostShutdown(s32 exitCode);

s32 cyScreenRelativeMovement();
