#include "shared/scene/talk.h"

#include "main/memory/gameflags.h"

#include <algorithm>

void talkGoOn(s32 flag, std::span<const TalkScript> scripts, EventScriptHudMode hudMode) {
    const s32 last = static_cast<s32>(scripts.size()) - 1;
    const s32 stage = std::clamp(gameFlagGetNibble(flag), 0, last);
    const TalkScript& talk = scripts[static_cast<size_t>(stage)];
    gameFlagSetNibble(flag, std::min(stage + 1, last));
    if (talk.skipScript) {
        evsStartScriptWithSkip(talk.script, EVENT_SCRIPT_HUD_HIDE_RESTORE, talk.skipScript);
    } else {
        evsStartScript(talk.script, hudMode);
    }
}
