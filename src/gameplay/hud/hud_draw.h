// The pieces of the display over the room. Whether each is shown says hudUpdateAndDraw().
#pragma once

#include "gameplay/hud/hud_state.h"
#include "main/text/text_draw.h"

// Entries of the ordering table, where the nearest is the lowest.
constexpr s32 HUD_FRAME_ENTRY = -1;
constexpr s32 HUD_CONTENT_ENTRY = -2;
/// Behind bars and figures.
constexpr u32 HUD_BOX_COLOR = 0x102010;

/// Draws in the small font; `alignment` and `drawMode` are those of TextDrawReq.
void hudDrawText(s32 x, s32 baseline, const u8* text, s8 alignment = 0, u32 color = TEXT_COLOR,
                 s8 drawMode = 0);

/// Health and energy as they are shown: they follow the player's own by one point a frame.
struct HudHpMp {
    s32 hp, mp;
};
extern HudHpMp gHudDisplayedVitals;
/// For a change that isn't to be watched: another game, another maximum.
void hudShowVitalsAtOnce();

/// HudState.radarRangeIcon: whom the chosen power would reach.
enum HudRadarRange : s8 {
    HUD_RADAR_RANGE_NONE = -1,
    HUD_RADAR_RANGE_AROUND = 2,
    HUD_RADAR_RANGE_AHEAD = 3,
    HUD_RADAR_RANGE_PROJECTILE = 4,
};

void hudDrawStatusBlock(HudState* hud);
/// The creatures around the player, ahead of her at the top.
void hudDrawRadar(HudState* hud);
void hudDrawLockedTargetHp(HudTargetHpReadout* readout);

/// As long as it is above 0, no menu opens. hudUpdateAndDraw() counts it down.
extern s32 gHudInputDelayUpdates;
void hudDelayInputAfterMenu();
