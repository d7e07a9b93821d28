/*
 * Steps through a conversation by a counter kept in a nibble of the game flags, and turns the
 * heroine to her companion when both are there.
 */
#include "shared/scene/talk.h"

#include "main/memory/gameflags.h"
#include "shared/kit/creature.h"
#include "shared/moves/steering.h"
#include "shared/scene/heroine.h"

#include <algorithm>

void talkGoOn(s32 flag, std::span<const TalkScript> scripts) {
    const s32 stage = gameFlagGetNibble(flag), last = static_cast<s32>(scripts.size()) - 1;
    if (stage > last) {
        return;
    }
    // With three scripts the flag goes 0, 1, 2 and stays at 2. It moves on before the script
    // starts.
    gameFlagSetNibble(flag, std::min(stage + 1, last));
    const TalkScript& talk = scripts[static_cast<size_t>(stage)];
    evsStartScriptWithSkip(talk.script, EVENT_SCRIPT_HUD_HIDE_RESTORE, talk.skipScript);
}

void talkTurnToCompanion() {
    const Task* const she = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    const Task* const companion = gameGetTaskSlot(GAME_TASK_SLOT_COMPANION);
    if (she && companion) {
        turnHeroine(yawTo(rootOf(she), placeOf(rootOf(companion).coord)));
    }
}
