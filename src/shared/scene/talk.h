// A conversation that goes on where it stood: each time the next of its scripts, in the end the last one
// again.
//
//     constexpr TalkScript _gScripts[] = {{_gFirstScript, _gFirstSkipScript}, {_gSecondScript},
//     {_gRepeatScript}};
//
//     talkGoOn(GAME_FLAG_..., _gScripts); // the flag counts
//
// Whoever talks has the screen to themselves: the status display is away until the script ends.
#pragma once

#include "gameplay/scripts/script.h"

#include <span>

struct TalkScript {
    EvsCommand* script;
    EvsCommand* skipScript = nullptr;
};

/// Nothing more is said when the story has moved the flag past the last script.
void talkGoOn(s32 flag, std::span<const TalkScript> scripts);

/// For scripts: the heroine turns to her companion. scriptWaitFor() waits until she has.
void talkTurnToCompanion();
