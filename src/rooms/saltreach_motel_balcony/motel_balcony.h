// What the motel's balcony has by day and by night, and what it does for the burner, which tears it down.
#pragma once

#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "gameplay/effects/effect_shapes.h"

namespace motel_balcony {

s32 resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply);
/// The sounds of its captions.
s32 cue(s32 number);

} // namespace motel_balcony

/// The balcony breaks section by section, and stays broken: the first two in two steps.
enum BalconySectionState : s16 {
    SALTREACH_BALCONY_INTACT,
    SALTREACH_BALCONY_DAMAGED,
    SALTREACH_BALCONY_DAMAGED_AGAIN,
};
constexpr s32 SALTREACH_BALCONY_SECTIONS = 9;

void saltreachNightMotelBalconySetSectionState(s16 section, s16 state);
/// Shows them as the story remembers them.
void saltreachNightMotelBalconyRestoreSectionStates();

/// What its scenes show and hide before the figures, in the view that is seen now: 0 to 2.
void saltreachNightMotelBalconyUpdateSceneSprites(u8 step);
void saltreachNightMotelBalconyResetSceneSprites();

/// A flame of its breath. Half a size as large as 4096 is 31 dots wide to either side.
void saltreachNightMotelBalconyDrawBreathFlame(const EffectPoint& at, s32 scale, s32 animationStep);
/// Flames leap out of its mouth as it goes.
void saltreachNightMotelBalconySpawnFlameBurst();
/// One time in three a flame leaps up where it breathes in.
void saltreachNightMotelBalconyTrySpawnFlame();

/// When it turns away for the last time: the balcony is empty from then on.
extern const AreaApplyRec gSaltreachNightMotelBalconyBurnerTurnAreaUpdates[];
