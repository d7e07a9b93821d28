/*
 * Runs what the day and the night room have in common: two switches, a remark about the niche, the
 * lamps' flares and the choice of the room's state. A command spawns a task that asks a question,
 * waits for the answer and flips a story flag on a yes. The switch for this place then has the
 * state worked out again by the stage's door rules, while the cellar's switch leaves the room as
 * it is. The remark depends on a variable that the room has to clear when it starts.
 */
#include "rooms/saltreach_underpass/underpass.h"

#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/sounds.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

constexpr s32 CAPTION_NICHE = 3;
// States 5 and 6, bright and dim, belong to the time before the event; 1 to 4 come after it.
constexpr u8 FIRST_STATE_BEFORE_EVENT = 5;

constexpr RoomSound _gSounds[] = {{.cue = 2, .sound = 0x52260002}};

bool _gIsNicheKnown;

// --- The switches

enum SwitchState : s32 { SWITCH_BEGINS, SWITCH_IS_READ };
/// Also the number of its caption.
enum Switch : s32 { SWITCH_HERE = 1, SWITCH_OF_CELLAR };

// Each throw turns 0 into 1 and anything else into 0. The cellar's switch returns early because
// its light doesn't show in this room.
void _throwSwitch(s32 which) {
    if (which == SWITCH_OF_CELLAR) {
        gameFlagSetNibble(GAME_FLAG_UNDERPASS_SWITCH_2, !gameFlagGetNibble(GAME_FLAG_UNDERPASS_SWITCH_2));
        return;
    }
    gameFlagSetNibble(GAME_FLAG_UNDERPASS_SWITCH_1, !gameFlagGetNibble(GAME_FLAG_UNDERPASS_SWITCH_1));
    underpass::refreshState();
}

void _switchTask(Task* task) {
    // The answer's key tells yes from no: in the tests, 10 throws the switch and 9 leaves it.
    constexpr s32 FIRST_YES = 10;
    const s32 which = task->spawnArg1.value;
    if (task->state == SWITCH_BEGINS) {
        capRunCommandWithTransition(which);
        task->state = SWITCH_IS_READ;
        return;
    }
    if (capIsBusy()) {
        return;
    }
    if (capGetVariantKey() >= FIRST_YES) {
        _throwSwitch(which);
    }
    // This looks at the state after the throw, and |= keeps a request that was already there.
    // Going from 6 to 5 marks the view dirty; going from 5 to 3, with the event seen, doesn't.
    gGameSession->viewDirty |= gGameSession->location.roomState >= FIRST_STATE_BEFORE_EVENT;
    taskKill(task);
}
TaskDesc _gSwitchTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _switchTask);

// --- The lamps

constexpr SVECTOR _gFlarePoints[] = {
    {17800, -3480, -1500, 0}, {15200, -3480, -6000, 0}, {17800, -3480, -8700, 0}, {13500, -3480, -7200, 0},
    {9300, -3480, -9800, 0},  {6200, -3480, -10700, 0}, {4850, -3420, -7200, 0},  {500, -3480, -9700, 0},
};
// The point is an index into _gFlarePoints, so the two tables have to keep the same order.
constexpr GlowRow _flare(u8 point, ViewSet views) {
    return {.views = views, .shape = GLOW_FLARE, .point = point, .scale = 640};
}
constexpr GlowRow _gFlares[] = {
    _flare(0, viewSet(2, 11)), _flare(1, viewSet(3)), _flare(2, viewSet(3, 4, 9)), _flare(3, viewSet(4, 9)),
    _flare(4, viewSet(4)),     _flare(5, viewSet(6)), _flare(6, viewSet(5)),       _flare(7, viewSet(5, 7)),
};

} // namespace

s32 underpass::useSwitch(s32 command) {
    if (command == SWITCH_HERE || command == SWITCH_OF_CELLAR) {
        taskSpawnFromTable(&_gSwitchTaskDesc, 0, command, 0);
    }
    return 0;
}

s32 underpass::cue(s32 number) {
    return playCue<_gSounds>(number);
}

void underpass::forgetNiche() {
    _gIsNicheKnown = false;
}

void underpass::watchNiche() {
    constexpr u8 VIEW = 6; // of the niche alone
    if (!_gIsNicheKnown && gGameSession->location.view == VIEW && !sceneIsBattleActive() &&
        gameFlagGetNibble(GAME_FLAG_UNDERPASS_EVENT_SEEN)) {
        // Set before she speaks, so the next frame doesn't start the caption again.
        _gIsNicheKnown = true;
        captionSay(CAPTION_NICHE, CAPTION_HOLDS_ACTORS);
    }
}

// It asks the door rules as if she were just entering the underpass and takes over the state they
// answer with. So a thrown switch and a walk through the door can't disagree.
void underpass::refreshState() {
    RoomEventMsg here = {.areaId = area::SaltreachUnderpass};
    resolveInSaltreach(here, here);
    roomSetState(static_cast<u8>(here.roomState));
}

/// They are out as long as the store's switch gives the green light.
void underpass::drawFlares(Task* task) {
    const bool areOut = gameFlagGetNibble(GAME_FLAG_GENERAL_STORE_SWITCH);
    roomEffectsRun(task, {.glows = areOut ? GlowRows() : _gFlares,
                          .points = _gFlarePoints,
                          .glowViews = GLOWS_BY_VIEW_NUMBER});
}
