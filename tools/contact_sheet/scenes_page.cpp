// Scenes whose rooms are still missing: two rows of pictures for each, taken in its pauses. Everyone who is
// shown is on them, wherever he stands.
#include "actors/actors.h"
#include "actors/scenes_fixture.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/light/lights.h"
#include "gameplay/models/coord_math.h"
#include "gameplay/models/model_object.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/refraction.h"
#include "shared/actor/steering.h"
#include "shared/scene/scene_task.h"
#include "shared/scene/screen_fade.h"
#include "shared/scene/screen_wave.h"

#include <algorithm>

namespace {

// Fills two pages: strips of pictures from whole scenes, and screen effects over the heroine in a
// plain room. For a strip, _play() runs its scene twice on one stage, first to learn how many
// pauses it has and then to photograph a choice of them, with _lookAtAll() moving the camera
// before each picture. Each effect is a roomShot() whose callback places her and the camera and
// starts the effect; the number beside its caption is the frame of the picture.
constexpr s32 PICTURES = 12, COLUMNS = 6;

/// The camera is as far away as they are from one another.
void _lookAtAll(ContactRoom& room, size_t actors) {
    // Some scenes have a body of their own.
    std::vector<const Task*> seen = {ContactRoom::player(), gameGetTaskSlot(GAME_TASK_SLOT_COMPANION),
                                     sceneConductor()};
    for (size_t i = 0; i != actors; i++) {
        seen.push_back(ContactRoom::creature(static_cast<s32>(i)));
    }
    // The order of the tests matters: null goes first, and the body's kind is known before
    // extra.tmd is read.
    std::erase_if(seen, [](const Task* actor) {
        return !actor || actor->bodyKind != TASK_BODY_MODEL || actor->extra.tmd->flags & TMD_HIDDEN ||
               sceneStandInCommand(actor) != -1;
    });
    // The box below starts from seen[0], so at least one figure is needed; without any, the camera
    // stays where it was.
    if (seen.empty()) {
        return;
    }
    // Starting from the first figure instead of from zero keeps the room's origin out of the box.
    VECTOR3 low = placeOf(modelObjectFrameOf(seen[0])->coord), high = low;
    for (const Task* const actor : seen) {
        const VECTOR3 place = placeOf(modelObjectFrameOf(actor)->coord);
        low = {std::min(low.vx, place.vx), std::min(low.vy, place.vy), std::min(low.vz, place.vz)};
        high = {std::max(high.vx, place.vx), std::max(high.vy, place.vy), std::max(high.vz, place.vz)};
    }
    constexpr s32 HALF_HEIGHT = 800, ALONE = 2600;
    // Height counts half as much again as width or depth. Figures 1000 apart in x and 800 in y
    // give 1200, so the camera stands 3800 away; a single figure gives 0 and leaves 2600.
    const s32 across = std::max({high.vx - low.vx, (high.vy - low.vy) * 3 / 2, high.vz - low.vz});
    // It aims at the middle of the box, raised by 800, because up is negative here and a figure's
    // place is at its feet.
    room.lookAt({static_cast<s16>((low.vx + high.vx) / 2),
                 static_cast<s16>((low.vy + high.vy) / 2 - HALF_HEIGHT),
                 static_cast<s16>((low.vz + high.vz) / 2), 0},
                ALONE + across);
}

std::vector<ContactPicture> _play(const SceneRow& scene) {
    SceneStage<ContactRoom> stage;
    stage.build(scene);
    // This run takes no pictures. It only yields the number of pauses, which the second run needs
    // to spread its pictures over the whole scene.
    const s32 pauses = stage.play(scene, [](s32) { return false; });
    std::vector<ContactPicture> pictures;
    stage.play(scene, [&](s32 pause) {
        const s32 taken = static_cast<s32>(pictures.size());
        // Pause 0 is never taken. Up to 12 pauses are all taken; beyond that they are thinned out
        // evenly. With 24 pauses, pause 1 gives 12 / 25 = 0 and is taken as the first, pause 2
        // gives 0 again and is passed over, and pause 3 gives 36 / 25 = 1 and is taken. Dividing
        // by pauses + 1 keeps the quotient below 12, so there is no thirteenth picture.
        if (pause && (pauses <= PICTURES || pause * PICTURES / (pauses + 1) >= taken)) {
            stage.stepOnFloor(12);
            _lookAtAll(stage, scene.actors.size());
            // Static, since its address is handed over and has to stay valid after this callback
            // has returned.
            static constexpr SVECTOR DAYLIGHT = {2600, 2600, 2600, 0};
            worldCoordSetAmbientColorOverride(&DAYLIGHT);
            gGameSession->viewReady = 1; // most figures are lit once a view
            // Camera, light and viewReady are all set before this step, so that the picture after
            // it shows them.
            stage.step();
            pictures.push_back(stage.photograph());
        }
        return false;
    });
    return pictures;
}

std::vector<ContactShot> _strips() {
    std::vector<ContactShot> all;
    for (const SceneRow& scene : sceneRows()) {
        // Only scenes whose room has stage 0 get a strip; the others are left out.
        if (scene.room.stage == 0) {
            const std::vector<std::string> names(PICTURES, scene.name);
            // The run keeps a reference to the row, so the rows of sceneRows() have to outlive the
            // page.
            std::ranges::move(contactShotsOfRun(names, [&scene] { return _play(scene); }),
                              std::back_inserter(all));
        }
    }
    return all;
}

const ContactPage _gScenes("scenes", _strips(), COLUMNS);

/// Over the heroine in her room.
ContactShot _wave(const char* name, s32 frame, const ScreenWave& wave, const ScreenWaveBuild& build) {
    return roomShot(name, frame, [=](ContactRoom& room) {
        // Static, so that the wave still exists in the frames after this callback; the copy below
        // gives each shot fresh values.
        static ScreenWave running;
        running = wave;
        room.placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 2600);
        room.showPlayer();
        room.lookAt({ROOM_MIDDLE_X, -900, ROOM_MIDDLE_Z, 0}, 2400);
        screenWaveStart(ContactRoom::player(), running, build);
    });
}
ContactShot _fade(const char* name, s32 frame) {
    return roomShot(name, frame, [](ContactRoom& room) {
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
                                              // The countdown serves as the phase of the water
                                              // here: it grows by 32 at each run, so 20 runs add
                                              // 640.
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
        static TaskDesc idle = taskRow(TASK_PRIORITY_PROP, [](Task*) {});
        gameSetTaskSlot(taskSpawnFromTable(&idle, 0, 0, 0), GAME_TASK_SLOT_ROOM);
        room.placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 2600);
        room.showPlayer();
        room.lookAt({ROOM_MIDDLE_X, -900, ROOM_MIDDLE_Z, 0}, 2400);
        // Health, phase and clock are set before the blaze's task is spawned, so that it finds
        // them at its first run. Each shot starts the clock at 0 again, and the four of them
        // differ only in their frame.
        gPlayerStatus.hp = 80;
        gGameSession->spawnPhase[0] = 2;
        gGameSession->sceneClock = 0;
        taskSpawnFromTable(gActor342100EncounterBlazeTaskDescriptors, 0, 0, 0);
    });
}

const ContactPage
    _gScreen("screen",
             {_wave("a wave begins", 3, {.span = 8, .scale = 128}, SCREEN_WAVE_FINE),
              _wave("at its full strength", 60, {.span = 8, .scale = 128}, SCREEN_WAVE_FINE),
              _wave("a coarse one under water", 60,
                    {.span = 1, .scale = 96, .isTinted = 1, .r = 64, .g = 128, .b = 128}, SCREEN_WAVE_COARSE),
              _fade("half dark", 9), _refraction("water bends the floor", 20), _blaze("she burns", 70),
              _blaze("the air shimmers", 160), _blaze("it gets red", 280), _blaze("and white", 356)});

} // namespace
