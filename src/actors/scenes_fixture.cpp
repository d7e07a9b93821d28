#include "actors/scenes_fixture.h"

#include "actors/actors.h"
#include "main/tasks/task_rows.h"
#include "rooms/mine_mesa/mesa_fixture.h"
#include "rooms/mine_mesa/mine_mesa.h"
#include "rooms/saltreach_motel_room_6/motel_room_6.h"
#include "shared/actor/messages.h"
#include "shared/actor/on_message.h"
#include "shared/actor/walker.h"
#include "stages/meridane/rooms.h"
#include "stages/meridane/rooms/patio/patio.h"

#include <algorithm>

namespace {

template <EvsCommand* script, EvsCommand* skip> void _start() {
    evsStartScriptWithSkip(script, EVENT_SCRIPT_HUD_HIDE_RESTORE, skip);
}
s32 _walkerClip(const Task* task) {
    return workOf<WalkerWork>(task).rig.clip;
}

constexpr s32 FLAG_MESA_ARRIVAL = 144;
constexpr GameLocationKey PATIO = {.view = 1, .roomState = 1, .area = 3, .stage = 1, .warp = 1, .variant = 1};
constexpr GameLocationKey PATIO_LATER = {
    .view = 1, .roomState = 3, .area = 3, .stage = 1, .warp = 2, .variant = 2};

s32 _remember(Task* task, const ActorCommand& command) {
    task->extraState.value = command.command;
    return 0;
}
constexpr TaskMessageEntry _gStandInMessages[] = {
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceEuler>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<actorMsgSetDrawMode>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_remember>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};
void _standInTask(Task* task) {
    task->msgTable = _gStandInMessages;
}

} // namespace

const std::vector<SceneRow>& sceneRows() {
    static const std::vector<SceneRow> ROWS = {
        {.name = "Sterilization",
         .start = _start<gActor160600SceneWithoutCompanionScript, gActor160600SceneSkipScript>,
         .actors = {&gActor160600PlacedActorTask},
         .clipOf = _walkerClip,
         .expected = {{"view", 6}, {"actor 0 is hidden", 1}}},
        {.name = "SterilizationWithCompanion",
         .start = _start<gActor160600SceneWithCompanionScript, gActor160600SceneSkipScript>,
         .actors = {&gActor160600PlacedActorTask},
         .clipOf = _walkerClip,
         .hasCompanion = true,
         .expected = {{"view", 6}, {"actor 0 is hidden", 1}, {"companion", 0}}},
        {.name = "Observatory",
         .start = _start<gActor143900ObservatoryEntryScript, gActor143900ObservatoryEntrySkipScript>,
         .actors = {&gActor143900ScriptedWalkerTaskDesc},
         .expected = {{"event", 20}, {"weapon", 2}}},
        {.name = "PodBottom",
         .start = _start<gActor361100PodSceneScript, gActor361100PodSceneSkipScript>,
         .actors = {nullptr, &gActor361100TentacleTaskDesc, &gActor361100YrelTaskDesc},
         .expected = {{"view", 10}, {"actors", 1}, {"actor 0's command", 7}, {"battle", 1}}},
        {.name = "Walkway",
         .start = _start<gActor341300WalkwaySceneScript, gActor341300WalkwaySceneSkipScript>,
         .room = {.view = 5, .roomState = 1, .area = 30, .stage = 4, .warp = 2, .variant = 1},
         .expected = {{"event", 12}, {"actors", 0}, {"view", 5}},
         .whenSkipped = {{"view", 4}}}, // who watches is back in the view from before
        {.name = "MesaArrival",
         .room = MESA,
         .hasCompanion = true,
         .expected = {{"view", 8}, {"companion", 1}, {"companion's clip", 58}, {"Kesra x", 9550}}},
        {.name = "MesaFirstTalk",
         .start = mine_mesa::playFirstDialogue,
         .room = MESA,
         .hasCompanion = true,
         .flags = {FLAG_MESA_ARRIVAL},
         .expected = {{"view", 2}, {"companion's clip", 55}}},
        {.name = "MesaLaterTalk",
         .start = mine_mesa::playLaterDialogue,
         .room = MESA,
         .hasCompanion = true,
         .flags = {FLAG_MESA_ARRIVAL},
         .expected = {{"view", 2}, {"companion's clip", 55}}},
        {.name = "MotelCall",
         .start = motel_room_6::telephone,
         .room = {.view = 1, .roomState = 1, .area = 30, .stage = 2, .warp = 1, .variant = 1},
         .canBeSkipped = false},
        {.name = "PatioOpening",
         .start = patio::playOpening,
         .room = PATIO,
         .expected = {{"view", 2}, {"actor 0 is hidden", 0}}},
        {.name = "PatioFollowUp",
         .start = patio::playFollowUp,
         .room = PATIO,
         .expected = {{"view", 2}, {"actor 0 is hidden", 0}}},
        {.name = "PatioCafeteriaDoor", .start = patio::playCafeteriaDoor, .room = PATIO},
        {.name = "PatioAmbush",
         .start = patio::playAmbush,
         .room = PATIO_LATER,
         .flags = {38}, // as the room sets it
         .expected = {{"view", 1}, {"battles", 2}}},
        {.name = "FountainClimb",
         .start = [] { meridaneFountainStartClimb(0, 0); },
         .room = {.view = 1, .roomState = 1, .area = 8, .stage = 1, .warp = 1, .variant = 1},
         .canBeSkipped = false},
    };
    return ROWS;
}

const SceneRow& sceneNamed(const std::string& name) {
    return *std::ranges::find(sceneRows(), name, &SceneRow::name);
}

TaskDesc gSceneStandIn =
    taskRowWithModel(TASK_PRIORITY_PROP, _standInTask, gActor160600PlacedActorTask.data.model);

s32 sceneStandInCommand(const Task* actor) {
    return actor->callback == _standInTask ? actor->extraState.value : -1;
}
