#include "shared/scene/talk.h"

#include "main/memory/gameflags.h"
#include "rooms/kit/heroine.h"
#include "shared/actor/creature.h"
#include "shared/actor/steering.h"

#include <algorithm>

void talkGoOn(s32 flag, std::span<const TalkScript> scripts, EventScriptHudMode hudMode) {
    const s32 last = static_cast<s32>(scripts.size()) - 1;
    const s32 stage = std::clamp(gameFlagGetNibble(flag), 0, last);
    const TalkScript& talk = scripts[static_cast<size_t>(stage)];
    if (stage != last) {
        gameFlagSetNibble(flag, stage + 1);
    }
    if (talk.skipScript) {
        evsStartScriptWithSkip(talk.script, EVENT_SCRIPT_HUD_HIDE_RESTORE, talk.skipScript);
    } else {
        evsStartScript(talk.script, hudMode);
    }
}

void talkTurnToCompanion() {
    const Task* const she = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    const Task* const companion = gameGetTaskSlot(GAME_TASK_SLOT_COMPANION);
    if (she && companion) {
        turnHeroine(yawTo(rootOf(she), placeOf(rootOf(companion).coord)));
    }
}
