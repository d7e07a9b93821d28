// Crash reports: a text file with the watched values and a back trace.
#pragma once

#include "vantic/types.h"

#include <cstddef>

enum CyCrashWatchKind : s32 { CY_WATCH_UNSIGNED = 0, CY_WATCH_SIGNED = 1, CY_WATCH_CODE = 2 };

void cyCrashInstall(const char* version);
s32 cyCrashWatch(const char* label, const void* address, s32 width, s32 kind);
void cyCrashSetOutput(const char* folder, const char* logPath, const char* stamp);
s32 cyCrashTakePreviousReport(const char* folder, char* buffer, size_t size);
const char* cyCrashReportPath();
void pruneCrashReports(const char* folder, const char* pattern);
void cyCrashTestTrigger();
