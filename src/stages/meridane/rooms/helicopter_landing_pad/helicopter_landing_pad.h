// What the landing pad, its effects and Ostrane, who fights there, know of each other.
// His models are in stages/meridane/actors/ostrane_models.h.
#pragma once

#include "gameplay/scripts/pad_script.h"
#include "main/models/coord.h"
#include "main/tasks/task_types.h"

/// What the room's scenes tell Ostrane, whose placement is 0. He answers ACTOR_MESSAGE_IS_PRESENT with 0 once
/// he is beaten.
constexpr s32 OSTRANE_MESSAGE_ACTIVATE = 2007;
enum OstraneActivation : s32 { OSTRANE_APPEARS = 0, OSTRANE_FIGHTS = 1, OSTRANE_IS_OVER = 2 };

/// His table; the first row is his body's.
extern TaskDesc gHelicopterLandingPadOstraneTaskDescriptors[];

struct EffectWork;
/// An effect that ends with `owner`, if it hasn't by then. Null when there is none.
EffectWork* landingPadSpawnEffect(Task* owner, s32 effectId, GfxCoord* at, TaskSpawnArg argument = 0,
                                  const SVECTOR* offset = nullptr);

/// The state of EFFECT_HELIPAD_TRANSFORMER_SPARKS, which a broken transformer sets.
enum CableSparks : s32 { CABLE_SPARKS = 0, CABLE_SPARKS_BURSTS_ONLY = 1, CABLE_SPARKS_RELEASE = 2 };
/// The state of EFFECT_05F, the flare of the source that has been shot.
enum SourceFlare : s32 {
    SOURCE_FLARE_FLICKERING = 0,
    SOURCE_FLARE_RAW_COLOR = 1,
    SOURCE_FLARE_EMBERS = 2,
    SOURCE_FLARE_RELEASE = 3,
};
/// The argument of EFFECT_MERIDANE_HELIPAD_EMBER.
enum EmberKind : s32 { EMBER_DRIFTS = 0, EMBER_FLICKERS = 1, EMBER_RISES = 2 };

/// A spark that leaps down from a joint of a broken cable, for this frame.
void meridaneHelicopterLandingPadDrawLowerSparkLine(GfxCoord* joint);

/// The pad shakes when his last blow kills her.
extern PadScriptCmd gMeridaneHelicopterLandingPadLethalStrikeVibrationCommands[2];
extern PadScriptVibrationSegment gMeridaneHelicopterLandingPadLethalStrikeVibrationSegment[1];

// --- What the room's own files share

namespace landing_pad {

enum Phase : s32 { WAITS, FIGHT_IS_ON, FIGHT_IS_OVER, LEAVES, IS_FETCHED };
/// It isn't saved, but outlives a visit: once the fight has begun, nobody leaves but by the flight.
extern s32 gPhase;

constexpr s32 OSTRANE = 0; // his placement

// --- Its scenes: helicopter_landing_pad_scenes.cpp

void playAmbience();
void playIntro();
/// Whether she stands where Ostrane falls: then she is moved out of the way.
void playEnding(bool isInTheWay);
void playDeparture();

// --- The way home: helicopter_landing_pad_departure.cpp

/// Asks her, and begins it.
void askToLeave();
void shakeForDeparture();
/// A movie, and she is in the agency.
void returnToAgency();

} // namespace landing_pad
