// The console kernel's file calls over the host's files. A memory card's device, as in bu00:NAME, is a
// folder.
#pragma once

#include "vantic/types.h"

constexpr u32 VANTIC_FILE_READ = 0x0001;
constexpr u32 VANTIC_FILE_WRITE = 0x0002;
constexpr u32 VANTIC_FILE_APPEND = 0x0100;
constexpr u32 VANTIC_FILE_CREATE = 0x0200;
constexpr u32 VANTIC_FILE_TRUNCATE = 0x0400;

constexpr s32 DIRENTRY_NAME_BYTES = 20;

/// The console's directory record.
struct DIRENTRY {
    /// Not terminated when it takes all of its bytes.
    char name[DIRENTRY_NAME_BYTES];
    s32 attr;
    s32 size;
    DIRENTRY* next;
    s32 head;
    char system[4];
};

/// Writes the host's path for a console path; a result below 0 leaves that to the layer.
using VanticAdjustPathCB = s32 (*)(char* destination, const char* consolePath, s32 size);
void Vantic_AdjustPathCB(VanticAdjustPathCB hook);
/// Paths are parted by backslashes, whatever the host does. Makes the folder of a memory card that the path
/// names.
void Vantic_AdjustPath(char* destination, const char* consolePath, s32 size);
/// Appends a name to the path; null when there is no room for any of it.
char* Vantic_JoinPath(char* path, const char* name, s32 size);

/// A descriptor, or -1. Without VANTIC_FILE_CREATE the file must exist.
s32 vantic_open(const char* consolePath, u32 flags);
s32 vantic_read(s32 file, void* buffer, u32 bytes);
s32 vantic_write(s32 file, const void* buffer, u32 bytes);
/// `origin`: 0 start, 1 current position, 2 end.
s64 vantic_lseek(s32 file, s64 offset, s32 origin);
s32 vantic_close(s32 file);
s32 vantic_ioctl(s32 file, s32 command, s32 argument);
s32 vantic_undelete(const char* consolePath);
s32 vantic_get_errno();

/// Starts the one listing there is, in byte order, without folders and hidden files. Null when it is empty.
DIRENTRY* firstfile(const char* consolePath, DIRENTRY* entry);
DIRENTRY* nextfile(DIRENTRY* entry);
/// 1 when the file was removed.
s32 erase(const char* consolePath);
/// Formatting a card is not supported: always 0.
s32 format(const char* device);
