// What scenes do with the picture: waves, fades, water, a blaze.
#include "actors/shelter_scenes.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/light/lights.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/water/refraction.h"
#include "shared/scene/scene_task.h"
#include "shared/scene/screen_fade.h"
#include "shared/scene/screen_wave.h"

namespace {

/// Over the heroine in her room.
ContactShot _wave(const char* name, s32 frame, const ScreenWave& wave, const ScreenWaveBuild& build) {
    // The closure runs after this function has returned, so it takes copies of the wave and its
    // build; the references given here may belong to temporaries that are gone by then.
    return roomShot(name, frame, [=](ContactRoom& room) {
        // Static because the wave goes on after this setup ends. The wave shots share this one
        // object, which is why it is assigned anew on each run instead of being initialized once.
        static ScreenWave running;
        running = wave;
        room.placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 2600);
        room.showPlayer();
        // Heights are negative upwards, so the camera looks at a point 900 above the floor's zero,
        // not below it.
        room.lookAt({ROOM_MIDDLE_X, -900, ROOM_MIDDLE_Z, 0}, 2400);
        screenWaveStart(ContactRoom::player(), running, build);
    });
}
ContactShot _fade(const char* name, s32 frame) {
    return roomShot(name, frame, [](ContactRoom& room) {
        // The table is static so that it outlives the setup, and TASK_ROW_END closes it.
        static TaskDesc rows[] = {taskRow(TASK_PRIORITY_PROP, screenFadeOutTask), TASK_ROW_END};
        room.placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 2600);
        room.showPlayer();
        room.lookAt({ROOM_MIDDLE_X, -900, ROOM_MIDDLE_Z, 0}, 2400);
        taskSpawnFromTable(rows, 0, 16, 0);
    });
}

/// She stands in it, half before and half behind what it bends.
ContactShot _refraction(const char* name, s32 frame) {
    return roomShot(name, frame, [](ContactRoom& room) {
        static TaskDesc rows[] = {taskRow(TASK_PRIORITY_PROP,
                                          [](Task* task) {
                                              constexpr Refraction WATER = {.firstRow = 110, .planeY = -200};
                                              // The countdown field serves as the running phase of
                                              // the water here. It grows by 32 before each
                                              // drawing, so after 20 runs it stands 640 higher
                                              // than at the start.
                                              task->killCountdown += 32;
                                              refractionDraw(WATER, task->killCountdown);
                                          }),
                                  TASK_ROW_END};
        room.placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 2600);
        room.showPlayer();
        room.lookAt({ROOM_MIDDLE_X, -900, ROOM_MIDDLE_Z, 0}, 2400);
        taskSpawnFromTable(rows, 0, 0, 0);
    });
}

/// The dumping hole, when her time has run out.
ContactShot _blaze(const char* name, s32 frame) {
    return roomShot(name, frame, [](ContactRoom& room) {
        // A task that does nothing, put into the room's slot before the blaze is spawned, so that
        // the slot holds a task although no real room task runs here.
        static TaskDesc idle = taskRow(TASK_PRIORITY_PROP, [](Task*) {});
        gameSetTaskSlot(taskSpawnFromTable(&idle, 0, 0, 0), GAME_TASK_SLOT_ROOM);
        room.placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 2600);
        room.showPlayer();
        room.lookAt({ROOM_MIDDLE_X, -900, ROOM_MIDDLE_Z, 0}, 2400);
        // Health, phase and clock are set before the blaze is spawned, so it finds them from its
        // first run. Setting the clock to 0 each time also gives the four blaze shots the same
        // start, whatever the shot before left behind.
        gPlayerStatus.hp = 80;
        gGameSession->spawnPhase[0] = 2;
        gGameSession->sceneClock = 0;
        taskSpawnFromTable(gActor342100EncounterBlazeTaskDescriptors, 0, 0, 0);
    });
}

// Several entries are one setup seen at different times: the fine wave at frames 3 and 60, the
// blaze at 70, 160, 280 and 356. Only the frame and the name differ between them, so a change to
// _blaze moves all four of its pictures.
const ContactPage
    _gScreen("screen",
             {_wave("a wave begins", 3, {.span = 8, .scale = 128}, SCREEN_WAVE_FINE),
              _wave("at its full strength", 60, {.span = 8, .scale = 128}, SCREEN_WAVE_FINE),
              _wave("a coarse one under water", 60,
                    {.span = 1, .scale = 96, .isTinted = 1, .r = 64, .g = 128, .b = 128}, SCREEN_WAVE_COARSE),
              _fade("half dark", 9), _refraction("water bends the floor", 20), _blaze("she burns", 70),
              _blaze("the air shimmers", 160), _blaze("it gets red", 280), _blaze("and white", 356)});

} // namespace
