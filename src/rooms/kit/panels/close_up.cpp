/*
 * Swaps the wanted view for a close one and puts actors and HUD away, then undoes both. The old
 * view has a single place to be kept, so each begin needs its end before the next: a second begin
 * would save the close view instead.
 */
#include "rooms/kit/panels/close_up.h"

#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/tasks/session.h"

namespace {

void _setActors(bool areHere) {
    playerActorSetScriptedControl(areHere);
    companionSetScriptedControl(areHere);
    playerActorSetDrawMode(areHere);
    companionSetDrawMode(areHere);
    gSceneCombatState.actorControl = areHere ? SCENE_COMBAT_ACTORS_RUNNING : SCENE_COMBAT_ACTORS_HIDDEN;
    gGameSession->hideHud = gGameSession->eventState = !areHere;
}

} // namespace

void closeUpBegin(u8 view) {
    u8& shown = wantedView();
    gCapRestoreView = shown;
    shown = view;
    _setActors(false);
}

void closeUpEnd() {
    wantedView() = gCapRestoreView;
    _setActors(true);
}
