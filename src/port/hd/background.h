// High-definition backgrounds as the host and the engine call them.
#pragma once

#include "main/frame/ordering_tables.h"
#include "vantic/types.h"

struct POLY_FT4;

/// What the layers ask of the engine, which lies above them.
struct CyBackgroundEngine {
    s32 (*modelCullSetWide)(s32 wide);
    s32 (*getPartialMovieRect)(RECT* rect); // 0 without such a movie
};
void cyBackgroundSetEngine(const CyBackgroundEngine& engine);

s32 cyBackgroundConfigurePack(const char* path, u32 enabled);
void cyBackgroundSetWidescreen(s32 on);
s32 cyBackgroundGetWidescreen();

s32 cyBackgroundBeginFrame(s32 row);
/// To be called when the native picture was uploaded into the display buffer at `row`: draws over it.
s32 cyBackgroundDraw(const u16* pixels, s32 stripOrder, s32 row, s32 offsetY);
/// Draws an ordering table; every frame of the game goes through here.
void cyBackgroundSubmitOt(void* ot, s32 allowStaging);
void cyBackgroundSetLocation(s32 stage, s32 area, s32 view, s32 roomState, s32 warp, s32 variant);
/// Tells which columns the picture in the display buffer at `row` has; gives 1 when it is shown wide.
s32 cyBackgroundSetCoverage(s32 row, s32 start, s32 end);
s32 cyBackgroundGetCoverage(s32 row, s32* start, s32* end);
s32 cyBackgroundCopyDoorCoverage(s32 fromRow, s32 toRow);
s32 cyBackgroundKeepDoorCoverage(s32 ask);
void cyBackgroundRequestNativeFrame(s32 buffer);
s32 cyBackgroundConsumeNativeFrame(s32 row);
void cyBackgroundPresentMovie(s32 row, s32 x, s32 y, s32 w, s32 h);

// Effects that sample the picture. `buffer` is the display buffer, 0 or 1. Screen positions count from the
// middle.

/// 1 when the reflection was taken over; the caller draws its own quad otherwise.
s32 cyBackgroundQueueReflection(void* otEntry, s32 buffer, const POLY_FT4* quad);
/// Queues one line of refracted water, from `left` to `right`; 1 when it was taken over.
s32 cyBackgroundQueueSurfaceWater(void* otEntry, s32 buffer, s32 row, s32 sourceRow, s32 left, s32 right);
/// Queues only what lies beside the native picture: the caller draws its own line in any case.
void cyBackgroundQueueTunnelWater(void* otEntry, s32 buffer, s32 top, s32 bottom);
/// Queues the picture over a movie's rectangle, whose x and y count from the top left corner.
void cyBackgroundQueueMovieTiles(void* otEntry, s32 buffer, s32 x, s32 y, s32 width, s32 height);

struct CyBackgroundFrameInfo {
    u64 key;
    s32 location[6]; // stage, area, view, room state, warp, variant
};
s32 cyBackgroundGetFrameInfo(s32 row, CyBackgroundFrameInfo* info);

struct CyBackgroundModelState {
    u32 parts;
    u32 flags;
    s32 root_translation[3];
    u64 local_hash;
    u64 composed_hash;
};

/// What the frame's presenter reports of the simulation; only read.
struct CyBackgroundSimulationState {
    const CyBackgroundModelState* models;
    u32 model_count;
    u32 models_complete;
    u32 anim_frame, frame_count, loop_count, loop_ticks;
    u32 random_lcg, random_bios;
    u32 ui_frame;
    u32 player_parts;
    u64 player_pose_hash, player_composed_hash, view_hash;
    u32 player_root_valid;
    s32 player_root[12];
};
void cyBackgroundEndFrame(s32 row, s32 active, s32 gameTick, s32 vsyncCount,
                          const CyBackgroundSimulationState* state);

u32 cyForegroundBeginOt(void* ot, s32 entries);
/// Tells that `packet`, which was just linked into the table that holds `owner`, is a piece of the picture: a
/// draw mode and a sprite. `identifier` is below 4096.
void cyForegroundRegister(const void* owner, const void* packet, u32 identifier);
/// As cyForegroundRegister(), for a sprite without a draw mode of its own.
void cyForegroundRegisterStrip(const void* owner, const void* packet, u32 identifier);
