// A conversation that goes on where it stood: each time the next of its scripts, in the end the last one
// again.
//
//     constexpr TalkScript _gScripts[] = {{_gFirstScript, _gFirstSkipScript}, {_gSecondScript},
//     {_gRepeatScript}};
//
//     talkGoOn(276, _gScripts); // the flag counts
#pragma once

#include "gameplay/scripts/script.h"

#include <span>

struct TalkScript {
    EvsCommand* script;
    EvsCommand* skipScript = nullptr;
};

/// `hudMode` is for those without a script to skip to. A flag that the story has moved past the last script
/// stays as it is.
void talkGoOn(s32 flag, std::span<const TalkScript> scripts,
              EventScriptHudMode hudMode = EVENT_SCRIPT_HUD_KEEP);

/// For scripts: the heroine turns to her companion. scriptWaitFor() waits until she has.
void talkTurnToCompanion();
