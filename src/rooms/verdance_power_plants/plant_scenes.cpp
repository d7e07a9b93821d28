/*
 * Plays the short scenes around the generator fights by handing static command lists to the event
 * script player. Both endings call a shared opening as a subroutine, choose their own view and
 * jump to a shared tail. That tail sends the generator command 1 to make it sink and, after the
 * text, command 2 to end the battle. A skipped ending runs another list, which sends the same two
 * commands in the same order, so the fight is closed either way.
 */
#include "rooms/verdance_power_plants/plant_scenes.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/effects/effect.h"
#include "gameplay/scripts/pad_script.h"
#include "gameplay/scripts/script_rows.h"

namespace {

enum PlantView : s32 { PLANT_2_VIEW_OF_GENERATOR = 5, PLANT_1_VIEW_OF_GENERATOR = 8 };
enum SceneText : s32 { TEXT_ENTERED = 1, TEXT_CLEARED = 4 };
constexpr s32 HER_GUARD = 1; // clip

// --- She comes in

EvsCommand _gPlant1EnteredScript[] = {
    scriptPlayerPlays(scriptClip(HER_GUARD)),
    scriptView(PLANT_1_VIEW_OF_GENERATOR),
    scriptCaptions(TEXT_ENTERED),
    scriptPause(),
    scriptViewBack(),
    scriptWait(1),
    scriptLetGo(),
    scriptWait(3),
    scriptEnd(),
};

// --- The generator sinks

constexpr ActorCommand _gSink = {.context = {}, .command = 1}, _gEndBattle = {.context = {}, .command = 2};

// Each PLAY row names a segment by its index in _gQuakeSegments: first 1, then 2, then 0.
// Reordering the segments means renumbering these rows.
PadScriptCmd _gQuake[] = {{{}, {PAD_SCRIPT_PLAY, 1}},
                          {{}, {PAD_SCRIPT_PLAY, 2}},
                          {{}, {PAD_SCRIPT_PLAY, 0}},
                          {{}, {PAD_SCRIPT_END, 0}}};
PadScriptVibrationSegment _gQuakeSegments[] = {{0, 0, 1, 0}, {255, 90, 30, 1}, {160, 60, 60, 0}};

// It ends with a return, not an end, so the caller goes on with its next row. Used by a jump it
// would have nowhere to return to.
EvsCommand _gGeneratorSinksScript[] = {
    scriptNoEffects(),
    scriptPlayerPlays(scriptClip(HER_GUARD)),
    scriptWait(20),
    scriptReturn(),
};
EvsCommand _gBattleEndsScript[] = {
    scriptCommand(PLANT_GENERATOR, &_gSink),
    scriptRumble(_gQuake, _gQuakeSegments),
    scriptWait(100),
    scriptCaptions(TEXT_CLEARED),
    scriptPause(),
    scriptViewBack(),
    scriptWait(1),
    scriptLetGo(),
    scriptCommand(PLANT_GENERATOR, &_gEndBattle),
    scriptWait(3),
    scriptEnd(),
};

EvsCommand _gPlant1ClearedScript[] = {
    scriptCall(_gGeneratorSinksScript),
    scriptView(PLANT_1_VIEW_OF_GENERATOR),
    scriptJump(_gBattleEndsScript),
};
EvsCommand _gPlant2ClearedScript[] = {
    scriptCall(_gGeneratorSinksScript),
    scriptView(PLANT_2_VIEW_OF_GENERATOR),
    scriptJump(_gBattleEndsScript),
};
// The screen goes black first, which hides the cut. The rumble is halted here because the list
// that was cut short may have started it, and the sink command is sent whether or not the scene
// had come that far.
EvsCommand _gClearedSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptNoEffects(),
    scriptRun(padScriptHalt),
    scriptViewBack(),
    scriptCleanUp(),
    scriptCommand(PLANT_GENERATOR, &_gSink),
    scriptBlackBack(),
    scriptWait(8),
    scriptLetGo(),
    scriptCommand(PLANT_GENERATOR, &_gEndBattle),
    scriptEnd(),
};

} // namespace

void playPlant1Entered() {
    // This scene is started without a skip list, so it has no shortened path to keep in step with
    // it.
    evsStartScript(_gPlant1EnteredScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}
void playPlant1Cleared() {
    evsStartScriptWithSkip(_gPlant1ClearedScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gClearedSkipScript);
}
void playPlant2Cleared() {
    evsStartScriptWithSkip(_gPlant2ClearedScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gClearedSkipScript);
}
