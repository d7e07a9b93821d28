// Out of the fire: in the incinerator's control room Darro waits for Kesra, and has an idea where the water
// below them runs to. Without him she has it herself.
#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script_rows.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "shared/clips/scene_clips.h"

namespace {

// The scripts address both actors by task slot. Darro's slot may be empty, since she can also come
// here alone, and _beginTalk chooses the captions by that.
constexpr GameTaskSlot KESRA = GAME_TASK_SLOT_PLAYER, DARRO = GAME_TASK_SLOT_COMPANION;
// VIEW_OF_ARRIVAL follows as 6. The talk begins in it, and both scripts switch to 5 before they
// let go of the actors.
enum View : s32 { VIEW_OF_ROOM = 5, VIEW_OF_ARRIVAL };
enum Caption : s32 { CAPTION_WITH_DARRO = 8, CAPTION_ALONE };

// The script has to add this table with scriptAddClips before the first she(...) plays a clip from
// it; the same goes for his table and he(...).
SCENE_CLIPS(_gHers, KesraClip, 48, "actor_142600", KESRA_PARTS,         //
            (SHE_STANDS, _gIncineratorArrivalPlayerStandClip),          //
            (SHE_LOOKS_ROUND, _gIncineratorArrivalPlayerLookRoundClip), //
            (SHE_TALKS, _gIncineratorArrivalPlayerTalkClip),            //
            (SHE_LISTENS, _gIncineratorArrivalPlayerListenClip),        //
            (SHE_NODS, _gIncineratorArrivalPlayerNodClip));
SCENE_CLIPS(_gHis, DarroClip, 48, "actor_142600", 20,            //
            (HE_STANDS, _gIncineratorArrivalDarroStandClip),     //
            (HE_TALKS, _gIncineratorArrivalDarroTalkClip),       //
            (HE_EXPLAINS, _gIncineratorArrivalDarroExplainClip), //
            (HE_LISTENS, _gIncineratorArrivalDarroListenClip));

// Before the door, with their backs to it; then they look at each other.
constexpr ActorTransform _gSheArrives = {{-5900, 0, 1900, 0}, {0, 2048, 0, 0}},
                         _gHeWaits = {{-4900, 0, 1800, 0}, {0, 2048, 0, 0}},
                         _gSheStays = {{-5900, 0, 1900, 0}, {0, 1024, 0, 0}},
                         _gHeStays = {{-4900, 0, 1800, 0}, {0, 3072, 0, 0}};

void _beginTalk() {
    // A filled companion slot gives caption 8, an empty one 9. The script's rows are the same in
    // both cases, those for DARRO included.
    capTell(CAP_CONTROL_MESSAGE_START, gameGetTaskSlot(DARRO) ? CAPTION_WITH_DARRO : CAPTION_ALONE);
}

} // namespace

// clang-format off
EvsCommand gActor142600IncineratorArrivalScript[] = {
    scriptFadeOut(1), scriptView(VIEW_OF_ARRIVAL), scriptRun(_beginTalk),
    scriptAddClips(KESRA, &_gHers), scriptAddClips(DARRO, &_gHis), scriptHideWeapons(SCRIPT_BOTH),
    scriptAt(KESRA, &_gSheArrives), scriptAt(DARRO, &_gHeWaits), she(SHE_STANDS), he(HE_STANDS),
    scriptPause(), scriptFadeBack(30), she(SHE_LOOKS_ROUND), scriptPause(),

    scriptTurnTo(KESRA, &_gSheStays), scriptTurnTo(DARRO, &_gHeStays), scriptWait(0), scriptWaitFor(KESRA),
    scriptWaitFor(DARRO), she(SHE_LISTENS), he(HE_TALKS), scriptPause(), she(SHE_TALKS), he(HE_LISTENS),
    scriptPause(), she(SHE_LISTENS), he(HE_TALKS), scriptPause(), he(HE_EXPLAINS), scriptPause(),
    she(SHE_NODS), he(HE_LISTENS), scriptPause(),

    scriptFadeOut(15), scriptWait(15), scriptAt(KESRA, &_gSheStays), scriptAt(DARRO, &_gHeStays),
    scriptView(VIEW_OF_ROOM), scriptRestoreWeapons(SCRIPT_BOTH), scriptWait(3), scriptFadeBack(15),
    scriptLetGo(DARRO), scriptLetGo(), scriptEnd(),
};
// Leads to the same end as the scene played through: both stand where they face each other (1024
// and 3072 are half a turn of 4096 apart), the view is 5, the weapons are back and the actors are
// let go. A change to the end of the scene has to be made here too. They are placed before the
// black is taken away, so nobody is seen jumping.
EvsCommand gActor142600IncineratorArrivalSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptCleanUp(),
    scriptAt(KESRA, &_gSheStays), scriptAt(DARRO, &_gHeStays), scriptView(VIEW_OF_ROOM),
    scriptRestoreWeapons(SCRIPT_BOTH), scriptBlackBack(), scriptWait(8),
    scriptLetGo(DARRO), scriptLetGo(), scriptEnd(),
};
// clang-format on

/// The scene needs no task of its own.
TaskDesc gActor142600TaskDescriptors[] = {taskRow(TASK_PRIORITY_PROP, taskKill), TASK_ROW_END};
