// What a room does once a fight is over. A scene that follows it:
//
//     constexpr AfterBattle _gThanks = {.scene = [] { evsStartScript(_gThanksScript, 0); }};
//
//     afterBattle(_gThanks); // when the room starts in the variant that has the fight
#pragma once

#include "main/tasks/session.h"

struct AfterBattle {
    void (*scene)(); // begins when what the battle has brought is shown and gone
    u8 flowFlags;    // what the battle's end leaves to the scene: GAME_SESSION_FLOW_...
};
/// The record has to outlive it. Nothing happens when the fight doesn't begin, or when she escapes.
void afterBattle(const AfterBattle& battle);

/// For bosses that tell by themselves that they are done: whoever stands at this placement has died. Begin
/// the scene once roomIsQuiet(), too.
bool isFoeBeaten(s32 placement);
