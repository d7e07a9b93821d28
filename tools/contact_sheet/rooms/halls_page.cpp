// The soldiers of the elevator hall and of the roof garden, the stranger that watches the square, and what
// the halls can show besides their lights.
#include "contact_sheet/room_shot.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_place.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "stages/meridane/actors/tower_figures.h"

namespace {

// Makes shots of figures and of one effect in a contact room, without playing the game up to them.
// Each helper returns a roomShot with a frame number and a lambda that sets the scene: it places a
// figure or the heroine, aims the camera, steps the room and then gives the cue, be it a message,
// an event or an effect. Figures are put in the middle of the room by the shared _stand, which
// leaves their height as it was when they were spawned.
Task* _stand(TaskDesc* figure, s32 yaw) {
    Task* const task = enemySpawnFromTable(figure, 0, 0, nullptr)->task;
    GfxCoord& root = *modelObjectFrameOf(task);
    // A full turn is 4096, so the 1900 of the first soldier is about 167 degrees and the
    // stranger's 2300 about 202.
    gfxRotMatrixY(&root.coord, yaw, 1);
    root.coord.t[0] = ROOM_MIDDLE_X;
    root.coord.t[2] = ROOM_MIDDLE_Z;
    return task;
}

ContactShot _soldier(const char* name, TaskDesc* figure, s32 clip, s32 frame, s32 yaw) {
    return roomShot(name, frame, [=](ContactRoom& room) {
        Task* const soldier = _stand(figure, yaw);
        room.lookAt({ROOM_MIDDLE_X, -820, ROOM_MIDDLE_Z, 0}, 2900);
        room.step();
        // Sent after a step, so that the figure's task has had a run before it is told which clip
        // to play.
        taskMessageDispatch(soldier, ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(scriptPose(clip)), 0);
    });
}

/// From the frame on in which it sees her.
ContactShot _stranger(const char* name, s32 frame) {
    return roomShot(name, frame, [](ContactRoom& room) {
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SQUARE_TELEPHONE_SCENE_SEEN, 1);
        _stand(&gSquareGrinningStrangerTaskDesc, 2300);
        room.lookAt({ROOM_MIDDLE_X, -700, ROOM_MIDDLE_Z, 0}, 3000);
        room.step();
        // She is put in place and the event begun after the first step. The four pictures of the
        // stranger share this setup and differ only in their frame: 1, 50, 86 or 116.
        room.placePlayer(3300, 0, 0);
        gGameSession->eventState = 1;
    });
}

/// For one frame, over the heroine.
ContactShot _effect(const char* name, s32 effect) {
    return roomShot(name, 1, [=](ContactRoom& room) {
        room.placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 2600);
        room.showPlayer();
        room.lookAt({ROOM_MIDDLE_X, -820, ROOM_MIDDLE_Z, 0}, 2900);
        room.step(3);
        // Y grows downwards, so -1000 lies 180 above the point at which the camera looks.
        constexpr SVECTOR MIDDLE = {ROOM_MIDDLE_X, -1000, ROOM_MIDDLE_Z, 0};
        effectSpawn(effect, nullptr, 0, &MIDDLE);
    });
}

const ContactPage
    _gHalls("elevator halls",
            {
                _soldier("a soldier takes aim", gEastElevatorHallSwatMemberViewFigureTasks, 1, 24, 1900),
                _soldier("he talks", gEastElevatorHallSwatMemberViewFigureTasks, 2, 20, 2300),
                _soldier("he rests", gEastElevatorHallSwatMemberViewFigureTasks, 4, 4, 1700),
                _soldier("a soldier with a radio", gRoofGardenSwatMemberViewFigureTasks, 4, 20, 1900),
                _stranger("a stranger crouches", 1),
                _stranger("it turns its head away", 50),
                _stranger("it whips it round", 86),
                _stranger("it runs", 116),
                _effect("the picture trembles", EffectRow::meridaneWestElevatorHallScanlineDistortionTask),
            });

} // namespace
