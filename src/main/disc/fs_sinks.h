// Where the file system delivers what it doesn't keep: compressed pictures and sound files.
#pragma once

#include "vantic/types.h"

/// Prepares for a compressed picture, before its first sector is read.
void mdecRequestImageVlcRebuild();
/// Asks for the picture whose compressed data lies in the image workspace. Sets gCdCmdQueue.imageLoadStatus
/// to something else than CD_IMAGE_IDLE until it is decoded.
void mdecRequestImageDecode(u8* workspace);

/// Begins a sound file.
void sndLoadBeginSectorLoad();
/// What sndLoadFeedChunkSector() gives; anything else asks for more.
enum SndLoadResult : s32 { SND_LOAD_FAILED = -1, SND_LOAD_DONE = 5 };
/// Takes the file's next bytes: 2,032 behind a chunk's header, else 2,048.
s32 sndLoadFeedChunkSector(const u8* data, u32 bytes);
/// Forgets a sound file that was begun.
void sndLoadTeardown();
