// High-definition backgrounds as the host and the engine call them.
#pragma once

#include "vantic/types.h"

s32 cyBackgroundConfigurePack(const char* path, u32 enabled);
void cyBackgroundSetWidescreen(s32 on);
s32 cyBackgroundGetWidescreen();

s32 cyBackgroundBeginFrame(s32 row);
/// The native picture was uploaded into the display buffer at `row`.
s32 cyBackgroundDraw(const u16* pixels, s32 stripOrder, s32 row, s32 offsetY);
/// Draws an ordering table; every frame of the game goes through here.
void cyBackgroundSubmitOt(void* ot, s32 allowStaging);
void cyBackgroundSetLocation(s32 stage, s32 area, s32 view, s32 roomState, s32 warp, s32 variant);
void cyBackgroundSetCoverage(s32 row, s32 start, s32 end);
s32 cyBackgroundGetCoverage(s32 row, s32* start, s32* end);
void cyBackgroundCopyDoorCoverage(s32 fromRow, s32 toRow);
s32 cyBackgroundKeepDoorCoverage(s32 ask);
void cyBackgroundRequestNativeFrame(s32 buffer);
s32 cyBackgroundConsumeNativeFrame(s32 row);
void cyBackgroundPresentMovie(s32 row, s32 x, s32 y, s32 w, s32 h);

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

void cyForegroundBeginOt(void* ot, s32 entries);
/// Tells that `packet`, which was just linked into the table that holds `owner`, is a piece of the picture: a
/// draw mode and a sprite. `identifier` is below 4096.
void cyForegroundRegister(const void* owner, const void* packet, u32 identifier);
