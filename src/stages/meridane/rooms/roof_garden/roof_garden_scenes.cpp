// The roof garden's scenes: a soldier who calls for help, and caterpillars that drop out of the dark. What
// happens in them is told by the disc.
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/heroine_clips.h"
#include "main/sound/sound.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/rooms/roof_garden/roof_garden.h"
#include "stages/meridane/scene_records.h"

#include <iterator>

#define DISC_MODULE "meridane_roof_garden"
#define DISC_ROOM "MeridaneRoofGarden"

namespace {

// --- What the disc tells of places and clips

DISC_RECORD(ActorTransform, ArrivalStartPlayerPlacement);
DISC_RECORD(ActorTransform, ArrivalEndPlayerPlacement);
DISC_RECORD(ActorTransform, ArrivalFigurePlacement);
DISC_RECORD(AnimationPlayRequest, ArrivalOpeningPlayerAnimation);
DISC_RECORD(AnimationPlayRequest, ArrivalDialoguePlayerAnimation);
DISC_RECORD(AnimationPlayRequest, ArrivalClosingPlayerAnimation);
DISC_RECORD(AnimationPlayRequest, ArrivalFinalPlayerAnimation);
DISC_RECORD(AnimationPlayRequest, ArrivalFigureAnimation1);
DISC_RECORD(AnimationPlayRequest, ArrivalFigureAnimation2);
DISC_RECORD(AnimationPlayRequest, ArrivalFigureAnimation3);
DISC_RECORD(AnimationPlayRequest, ArrivalFigureAnimation4);
DISC_RECORD(AnimationPlayRequest, ArrivalFigureAnimation5);
DISC_RECORD(AnimationPlayRequest, EntranceStartPlayerAnimation);
DISC_RECORD(AnimationPlayRequest, EntranceEndPlayerAnimation);

// --- Her clips in them, which follow those that she has anyway: from 47 on

#define PLAYER_CLIP(name) CY_CLIP("meridane_roof_garden", name, KESRA_PARTS)
DISC_CLIP(ArrivalPlayerAnim00Clip, KESRA_PARTS);
DISC_CLIP(ArrivalPlayerAnim01Clip, KESRA_PARTS);
DISC_CLIP(ArrivalPlayerAnim02Clip, KESRA_PARTS);
PLAYER_CLIP(_gKesraStandClip);
PLAYER_CLIP(_gShelterB2NorthMaintenanceWalkwayPlayerTurnToStingerClip);

// The place in this array gives the clip its number: the first is 47, the next 48 and 49. Places
// that aren't filled are null.
const AnimationSet* _gArrivalPlayerAnimationSets[ANIMATION_BANK_EXTENSION_CAPACITY] = {
    &_gArrivalPlayerAnim00Clip,
    &_gArrivalPlayerAnim01Clip,
    &_gArrivalPlayerAnim02Clip,
};
// The empty first place leaves 47 out, so that standing is clip 48 and turning is 49.
const AnimationSet* _gEntrancePlayerAnimationSets[ANIMATION_BANK_EXTENSION_CAPACITY] = {
    nullptr, &_gKesraStandClip, &_gShelterB2NorthMaintenanceWalkwayPlayerTurnToStingerClip};
// What a script's step is given to put these clips into her bank. It has to happen before a step
// plays one of them.
AnimationBankCopyRequest _gArrivalPlayerBankCopy = {_gArrivalPlayerAnimationSets},
                         _gEntrancePlayerBankCopy = {_gEntrancePlayerAnimationSets};
DISC_TABLE(ArrivalPlayerBankCopy);
DISC_TABLE(EntrancePlayerBankCopy);

// --- What is heard of her: while she climbs up, and when she turns to go

struct SceneSound {
    s32 frame, sound;
};
// Frames have to rise, because the frame of the last row is also the one in which the task ends.
constexpr SceneSound _gOpening[] = {
    {20, 0x510D0006}, {39, 0x510D0007}, {57, 0x510D0008}, {99, 0x510D0009}, {114, 0x510D000A}};
constexpr SceneSound _gClosing[] = {{76, 0x510D000F}, {100, 0x510D0010}};

/// Its state is the frame.
template <const auto& SOUNDS> void _soundTask(Task* task) {
    // All rows are looked through each frame, so two sounds with the same frame would both start.
    for (const SceneSound& row : SOUNDS) {
        if (row.frame == task->state) {
            sndEvtRequestScriptStart(row.sound);
        }
    }
    // The state is compared before it is raised, and after the sounds were started, so the last
    // sound is still heard. The opening ends in frame 114, the closing in frame 100.
    if (task->state++ == std::rbegin(SOUNDS)->frame) {
        taskKill(task);
    }
}
// The order must match the first two modes of _controlCutsceneSound, which uses the mode as an
// index.
TaskDesc _gSoundTaskDescriptors[] = {taskRow(TASK_PRIORITY_PROP, _soundTask<_gOpening>),
                                     taskRow(TASK_PRIORITY_PROP, _soundTask<_gClosing>)};

// Called from the scripts with a mode. Any mode but these three does nothing.
void _controlCutsceneSound(s32 mode) {
    enum Mode : s32 { OPENING, CLOSING, CANCEL };
    if (mode == OPENING || mode == CLOSING) {
        roomChildSpawn(_gSoundTaskDescriptors[mode], 0, 0);
    } else if (mode == CANCEL) {
        // A cancel can come during either part or when no sounds are running, so both tasks are
        // looked for and those found are ended.
        for (const TaskFunc sounds : {_soundTask<_gOpening>, _soundTask<_gClosing>}) {
            if (Task* const task = roomChild(sounds)) {
                taskKill(task);
            }
        }
    }
}

/// Leaves come down with them.
void _releaseCaterpillars() {
    // Three leaves for each of the four trees make twelve. The offsets keep the three from falling
    // as one.
    constexpr SVECTOR TREES[] = {{-7000, -2900, -7600, 0},
                                 {-5600, -3100, -7500, 0},
                                 {-4700, -2800, -6500, 0},
                                 {-5600, -3000, -5600, 0}};
    constexpr SVECTOR BESIDE[] = {{-260, 0, 130, 0}, {90, -300, -240, 0}, {230, -140, 170, 0}};
    // Tells the caterpillars that they may come down.
    gSceneCombatState.maggotCaterpillarEntranceReady = 1;
    for (const SVECTOR& tree : TREES) {
        for (const SVECTOR& aside : BESIDE) {
            // The first leaf of the first tree starts at -7000 - 260 = -7260, -2900 and -7600 +
            // 130 = -7470. The sums have to fit the 16 bits of an SVECTOR's fields.
            const SVECTOR place = shortVector(tree.vx + aside.vx, tree.vy + aside.vy, tree.vz + aside.vz);
            effectSpawn(EffectRow::meridaneRoofGardenLeafFallTask, nullptr, 0, &place);
        }
    }
}

// --- The scripts

DISC_SCRIPT(ArrivalScript, 44, //
            {3, &_gArrivalPlayerBankCopy}, {4, &_gArrivalStartPlayerPlacement},
            {5, &_gArrivalOpeningPlayerAnimation}, {6, _controlCutsceneSound},
            {10, &_gArrivalDialoguePlayerAnimation}, {14, &_gArrivalFigurePlacement},
            {15, &_gArrivalFigureAnimation1}, {17, &_gArrivalFigureAnimation2},
            {20, &_gArrivalFigureAnimation3}, {22, &_gArrivalFigureAnimation4},
            {24, &_gArrivalFigureAnimation5}, {34, &_gArrivalClosingPlayerAnimation},
            {35, _controlCutsceneSound}, {38, &_gArrivalFinalPlayerAnimation},
            {41, &_gArrivalEndPlayerPlacement});
// Uses the same end placement and final animation as the full scene, so she stands alike whether
// it was skipped or not. The sounds run in tasks of their own, which is why this script has a step
// for them too.
DISC_SCRIPT(ArrivalSkipScript, 17, //
            {4, &_gArrivalEndPlayerPlacement}, {5, &_gArrivalFinalPlayerAnimation},
            {7, &_gArrivalFigureAnimation1}, {9, _controlCutsceneSound});
// The bank is copied in step 0, before the steps that play clips from it. The caterpillars are
// released in step 2, and the battle is engaged in step 6, after the step with her closing
// animation.
DISC_SCRIPT(MaggotCaterpillarEntranceScript, 10, //
            {0, &_gEntrancePlayerBankCopy}, {1, &_gEntranceStartPlayerAnimation}, {2, _releaseCaterpillars},
            {4, &_gEntranceEndPlayerAnimation}, {6, sceneEngageBattle});

} // namespace

// The skip script goes along, so that a skipped scene still ends in order.
void roof_garden::playArrival() {
    evsPlayScene(_gArrivalScript, _gArrivalSkipScript);
}
// There is no skip script here: the release of the caterpillars and the start of the battle are
// steps of this one.
void roof_garden::playAmbush() {
    evsStartScript(_gMaggotCaterpillarEntranceScript, EVENT_SCRIPT_HUD_KEEP);
}
