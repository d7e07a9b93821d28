// The roof garden's scenes: a soldier who calls for help, and caterpillars that drop out of the dark. What
// happens in them is told by the disc.
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/heroine_clips.h"
#include "main/sound/sound.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/scenes/disc_script.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/rooms/roof_garden/roof_garden.h"

#include <iterator>

namespace {

// --- What the disc tells of places and clips

#define ROOF_GARDEN(Record, name) ROOM_TABLE_OF("meridane_roof_garden", Record, _gMeridaneRoofGarden##name)

ROOF_GARDEN(ActorTransform, ArrivalStartPlayerPlacement);
ROOF_GARDEN(ActorTransform, ArrivalEndPlayerPlacement);
ROOF_GARDEN(ActorTransform, ArrivalFigurePlacement);
ROOF_GARDEN(AnimationPlayRequest, ArrivalOpeningPlayerAnimation);
ROOF_GARDEN(AnimationPlayRequest, ArrivalDialoguePlayerAnimation);
ROOF_GARDEN(AnimationPlayRequest, ArrivalClosingPlayerAnimation);
ROOF_GARDEN(AnimationPlayRequest, ArrivalFinalPlayerAnimation);
ROOF_GARDEN(AnimationPlayRequest, ArrivalFigureAnimation1);
ROOF_GARDEN(AnimationPlayRequest, ArrivalFigureAnimation2);
ROOF_GARDEN(AnimationPlayRequest, ArrivalFigureAnimation3);
ROOF_GARDEN(AnimationPlayRequest, ArrivalFigureAnimation4);
ROOF_GARDEN(AnimationPlayRequest, ArrivalFigureAnimation5);
ROOF_GARDEN(AnimationPlayRequest, EntranceStartPlayerAnimation);
ROOF_GARDEN(AnimationPlayRequest, EntranceEndPlayerAnimation);

// --- Her clips in them, which follow those that she has anyway: from 47 on

#define PLAYER_CLIP(name) CY_CLIP("meridane_roof_garden", name, KESRA_PARTS)
PLAYER_CLIP(_gMeridaneRoofGardenArrivalPlayerAnim00Clip);
PLAYER_CLIP(_gMeridaneRoofGardenArrivalPlayerAnim01Clip);
PLAYER_CLIP(_gMeridaneRoofGardenArrivalPlayerAnim02Clip);
PLAYER_CLIP(_gKesraStandClip);
PLAYER_CLIP(_gShelterB2NorthMaintenanceWalkwayPlayerTurnToStingerClip);

const AnimationSet* _gMeridaneRoofGardenArrivalPlayerAnimationSets[SCENE_CLIP_SETS] = {
    &_gMeridaneRoofGardenArrivalPlayerAnim00Clip,
    &_gMeridaneRoofGardenArrivalPlayerAnim01Clip,
    &_gMeridaneRoofGardenArrivalPlayerAnim02Clip,
};
const AnimationSet* _gMeridaneRoofGardenEntrancePlayerAnimationSets[SCENE_CLIP_SETS] = {
    nullptr, &_gKesraStandClip, &_gShelterB2NorthMaintenanceWalkwayPlayerTurnToStingerClip};
AnimationBankCopyRequest
    _gMeridaneRoofGardenArrivalPlayerBankCopy = {_gMeridaneRoofGardenArrivalPlayerAnimationSets},
    _gMeridaneRoofGardenEntrancePlayerBankCopy = {_gMeridaneRoofGardenEntrancePlayerAnimationSets};
ROOM_TABLE("meridane_roof_garden", _gMeridaneRoofGardenArrivalPlayerBankCopy);
ROOM_TABLE("meridane_roof_garden", _gMeridaneRoofGardenEntrancePlayerBankCopy);

// --- What is heard of her: while she climbs up, and when she turns to go

struct SceneSound {
    s32 frame, sound;
};
constexpr SceneSound _gOpening[] = {
    {20, 0x510D0006}, {39, 0x510D0007}, {57, 0x510D0008}, {99, 0x510D0009}, {114, 0x510D000A}};
constexpr SceneSound _gClosing[] = {{76, 0x510D000F}, {100, 0x510D0010}};

/// Its state is the frame.
template <const auto& SOUNDS> void _soundTask(Task* task) {
    for (const SceneSound& row : SOUNDS) {
        if (row.frame == task->state) {
            sndEvtRequestScriptStart(row.sound, 0, 0);
        }
    }
    if (task->state++ == std::rbegin(SOUNDS)->frame) {
        taskKill(task);
    }
}
TaskDesc _gMeridaneRoofGardenSoundTaskDescriptors[] = {taskRow(TASK_PRIORITY_PROP, _soundTask<_gOpening>),
                                                       taskRow(TASK_PRIORITY_PROP, _soundTask<_gClosing>)};

void _controlCutsceneSound(s32 mode) {
    enum Mode : s32 { OPENING, CLOSING, CANCEL };
    if (mode == OPENING || mode == CLOSING) {
        roomChildSpawn(_gMeridaneRoofGardenSoundTaskDescriptors[mode], 0, 0);
    } else if (mode == CANCEL) {
        for (const TaskFunc sounds : {_soundTask<_gOpening>, _soundTask<_gClosing>}) {
            if (Task* const task = roomChild(sounds)) {
                taskKill(task);
            }
        }
    }
}

/// Leaves come down with them.
void _releaseCaterpillars() {
    constexpr SVECTOR TREES[] = {{-7000, -2900, -7600, 0},
                                 {-5600, -3100, -7500, 0},
                                 {-4700, -2800, -6500, 0},
                                 {-5600, -3000, -5600, 0}};
    constexpr SVECTOR BESIDE[] = {{-260, 0, 130, 0}, {90, -300, -240, 0}, {230, -140, 170, 0}};
    gSceneCombatState.maggotCaterpillarEntranceReady = 1;
    for (const SVECTOR& tree : TREES) {
        for (const SVECTOR& aside : BESIDE) {
            const SVECTOR place = shortVector(tree.vx + aside.vx, tree.vy + aside.vy, tree.vz + aside.vz);
            effectSpawn(EffectRow::meridaneRoofGardenLeafFallTask, nullptr, 0, &place);
        }
    }
}

// --- The scripts

#define ROOF_GARDEN_SCRIPT(name, count, ...)                                                                 \
    ROOM_SCRIPT("meridane_roof_garden", _gMeridaneRoofGarden##name, count, __VA_ARGS__)

ROOF_GARDEN_SCRIPT(
    ArrivalScript, 44, //
    {3, &_gMeridaneRoofGardenArrivalPlayerBankCopy}, {4, &_gMeridaneRoofGardenArrivalStartPlayerPlacement},
    {5, &_gMeridaneRoofGardenArrivalOpeningPlayerAnimation}, {6, _controlCutsceneSound},
    {10, &_gMeridaneRoofGardenArrivalDialoguePlayerAnimation},
    {14, &_gMeridaneRoofGardenArrivalFigurePlacement}, {15, &_gMeridaneRoofGardenArrivalFigureAnimation1},
    {17, &_gMeridaneRoofGardenArrivalFigureAnimation2}, {20, &_gMeridaneRoofGardenArrivalFigureAnimation3},
    {22, &_gMeridaneRoofGardenArrivalFigureAnimation4}, {24, &_gMeridaneRoofGardenArrivalFigureAnimation5},
    {34, &_gMeridaneRoofGardenArrivalClosingPlayerAnimation}, {35, _controlCutsceneSound},
    {38, &_gMeridaneRoofGardenArrivalFinalPlayerAnimation},
    {41, &_gMeridaneRoofGardenArrivalEndPlayerPlacement});
ROOF_GARDEN_SCRIPT(ArrivalSkipScript, 17, //
                   {4, &_gMeridaneRoofGardenArrivalEndPlayerPlacement},
                   {5, &_gMeridaneRoofGardenArrivalFinalPlayerAnimation},
                   {7, &_gMeridaneRoofGardenArrivalFigureAnimation1}, {9, _controlCutsceneSound});
ROOF_GARDEN_SCRIPT(MaggotCaterpillarEntranceScript, 10, //
                   {0, &_gMeridaneRoofGardenEntrancePlayerBankCopy},
                   {1, &_gMeridaneRoofGardenEntranceStartPlayerAnimation}, {2, _releaseCaterpillars},
                   {4, &_gMeridaneRoofGardenEntranceEndPlayerAnimation}, {6, sceneEngageBattle});

} // namespace

void roof_garden::playArrival() {
    evsStartScriptWithSkip(_gMeridaneRoofGardenArrivalScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           _gMeridaneRoofGardenArrivalSkipScript);
}
void roof_garden::playAmbush() {
    evsStartScript(_gMeridaneRoofGardenMaggotCaterpillarEntranceScript, EVENT_SCRIPT_HUD_KEEP);
}
