// The figures of scenes, each in three poses: hands must sit on arms, shadows lie under feet.
#include "actors/actors.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/models/model_object.h"
#include "gameplay/scripts/script_rows.h"
#include "main/tasks/messages.h"

namespace {

/// The patio's soldier, who only obeys.
ContactShot _fallen(const char* name, u16 command, s32 frame) {
    // The three shots of this soldier differ only in command and frame. The callback copies both,
    // as it may run after _fallen() has returned.
    return roomShot(name, frame, [=](ContactRoom& room) {
        const Enemy* const enemy = enemySpawnFromTable(&gPatioSwatMemberTaskDesc, 0, 0, nullptr);
        room.lookAt({ROOM_MIDDLE_X, -500, ROOM_MIDDLE_Z, 0}, 2400);
        // One step lies between the spawn and the messages, so that they reach a task which has
        // already run.
        room.step();
        const ActorTransform place = {{ROOM_MIDDLE_X, 0, ROOM_MIDDLE_Z, 0}, {0, 2500, 0, 0}};
        // This order and the place above are locals sent by address. They end with the callback,
        // so a receiver has to take what it needs while the message is dispatched.
        const ActorCommand order = {.context = {.bytes = {1, 3}}, .command = command};
        taskMessageDispatch(enemy->task, ACTOR_MESSAGE_PLACE, taskMessageWord(&place), 0);
        taskMessageDispatch(enemy->task, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&order), 0);
        taskMessageDispatch(enemy->task, ACTOR_MESSAGE_SET_MODEL_DRAW, 1, 0);
        // Set after the figure has its place, so that the frames which follow light it there.
        gGameSession->viewReady = 1;
    });
}

/// Turns to the camera and plays a clip of its own, or walks for one that a script names.
ContactShot _shot(const char* name, TaskDesc* figure, s32 clip, s32 frame, s32 yaw = 2700) {
    return roomShot(name, frame, [=](ContactRoom& room) {
        const Enemy* const enemy = enemySpawnFromTable(figure, 0, 0, nullptr);
        // The parent is set before the first step, so that even the first frame works out the
        // figure's place from the view's coordinates.
        modelObjectFrameOf(enemy->task)->parent = &gGfxViewCoord;
        room.lookAt({ROOM_MIDDLE_X, -820, ROOM_MIDDLE_Z, 0}, 2900);
        room.step();
        // The yaw is narrowed to 16 bits; the values in use, 1700 to 2700, fit.
        const ActorTransform place = {{ROOM_MIDDLE_X, 0, ROOM_MIDDLE_Z, 0}, {0, static_cast<s16>(yaw), 0, 0}};
        taskMessageDispatch(enemy->task, ACTOR_MESSAGE_PLACE, taskMessageWord(&place), 0);
        taskMessageDispatch(enemy->task, ACTOR_MESSAGE_SET_MODEL_DRAW, 1, 0);
        // The clip is asked for last, when the figure has its place and is drawn, so the frame of
        // the shot tells how far the clip has come.
        taskMessageDispatch(enemy->task, ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(scriptPose(clip)), 0);
        gGameSession->viewReady = 1;
    });
}

// Those written without & are tables, which give their first row; the others are single
// descriptors. Either way enemySpawnFromTable() gets a pointer to the row it starts from.
TaskDesc* const DARRO = gActor120400DarroCalderTaskDescriptors;
TaskDesc* const PRESIDENT = &gActor143900ScriptedWalkerTaskDesc;
TaskDesc* const OFFICER = gActor143900SecondScriptedWalkerTaskDescriptors;
TaskDesc* const SOLDIER = &gActor160600PlacedActorTask;
TaskDesc* const YREL = &gActor361100YrelTaskDesc;

// Clip numbers belong to a figure and can't be carried over to another: 1 is a stance for Darro
// and the president, but for Yrel it is the one in which she is held; 2 is the president's walk
// and the officer's stance. Stances are taken after a few frames, while gestures get up to 40 to
// unfold. A shot without a yaw uses 2700.
const ContactPage _gFigures("figures", {
                                           _shot("Darro stands", DARRO, 1, 4),
                                           _shot("he walks", DARRO, 16, 8, 1700),
                                           _shot("he explains", DARRO, 26, 16),
                                           _shot("the president stands", PRESIDENT, 1, 4),
                                           _shot("he sits", PRESIDENT, 9, 4, 1700),
                                           _shot("he walks", PRESIDENT, 2, 6, 1700),
                                           _shot("a staff officer", OFFICER, 2, 4),
                                           _shot("he points", OFFICER, 6, 20, 1900),
                                           _shot("he talks", OFFICER, 3, 18),
                                           _shot("a soldier rests", SOLDIER, 10, 4),
                                           _shot("he stops her", SOLDIER, 3, 20, 1900),
                                           _shot("he greets the dog", SOLDIER, 9, 40, 1700),
                                           _fallen("a soldier has fallen", 4, 10),
                                           _fallen("he warns her", 2, 20),
                                           _fallen("he slumps", 3, 40),
                                           _shot("Yrel stands", YREL, 2, 4),
                                           _shot("she calls", YREL, 4, 24, 1900),
                                           _shot("she is held", YREL, 1, 10),
                                       });

} // namespace
