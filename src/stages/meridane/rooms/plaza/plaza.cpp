// The plaza before the tower, where the story begins. After a movie she walks through a film to the entrance.
// A sergeant checks her badge, a helicopter burns, and a rookie lets her in. This file conducts all that; the
// film follows her in plaza_walk.cpp, and plaza_scenes.cpp plays what happens on the way.
#include "stages/meridane/rooms/plaza/plaza.h"

#include "gameplay/areas/room.h"
#include "gameplay/collision/collision.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/pad_input.h"
#include "gameplay/light/lights.h"
#include "gameplay/scripts/cap_player.h"
#include "main/disc/cdqueue.h"
#include "main/flow/view_pictures.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/mem.h"
#include "main/sound/sound.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/room_movie.h"
#include "shared/scene/fade.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/rooms/plaza/plaza_films.h"
#include "stages/meridane/rooms/plaza/plaza_walk.h"

#include <initializer_list>

using namespace plaza;

namespace {

/// What a place on the floor sets off. From CAPTION on it is also the caption's number.
enum Event : u8 {
    EVENT_WRECK = 0,
    EVENT_SERGEANT = 1,
    EVENT_ENTRANCE = 2,
    EVENT_SERGEANT_AGAIN = 3,
    EVENT_CAPTION = 6,
};

struct Sequence {
    bool isInScene, hasMetSergeant;
    Scene scene;
    u8 remarks; // of the sergeant
    u8 heard;   // a bit for each ambience
};

// --- What is heard, by the film's frame

struct Ambience {
    s32 sound;
    s32 from, to;
    s32 (*volume)(s32 frame);
};
constexpr s32 SOUND_OFFICERS = 0x51050001, SOUND_APPROACH = 0x51050004;

constexpr Ambience _gAmbiences[] = {
    {SOUND_WALK_AMBIENCE, 1, 800, [](s32 frame) { return (800 - frame) * 127 / 799; }},
    {SOUND_ENTRY_AMBIENCE, 1, 130,
     [](s32 frame) { return frame < 84 ? 95 + (84 - frame) * 127 / 332 : (130 - frame) * 381 / 184; }},
    {SOUND_APPROACH, 15, 142,
     [](s32 frame) { return frame < 80 ? (frame - 15) * 127 / 65 : (142 - frame) * 127 / 62; }},
    {SOUND_OFFICERS, 200, 370,
     [](s32 frame) { return frame < 320 ? (frame - 200) * 381 / 480 : (370 - frame) * 381 / 200; }},
};

s32 _volumeAtWreck(s32 frame) {
    constexpr s32 FULL = 127, DAMPED = 95;
    if (frame < 30) {
        return DAMPED + frame * FULL / 120;
    }
    return frame < 85 ? FULL : DAMPED + (115 - frame) * FULL / 120;
}

void _playAmbiences(Sequence& sequence) {
    constexpr s32 SILENT = 127;
    const s32 frame = gCdCmdQueue.sceneFrame;
    if (gCdCmdQueue.plazaStreamSubId == PLAZA_FILM_WRECK) {
        sndEvtRequestScriptVolume(SOUND_OFFICERS, _volumeAtWreck(frame));
    }
    if (!plazaIsWalk(gCdCmdQueue.plazaStreamSubId)) {
        return;
    }
    u8 bit = 1;
    for (const Ambience& ambience : _gAmbiences) {
        const bool isHeard = sequence.heard & bit, isNear = frame >= ambience.from && frame <= ambience.to;
        if (isHeard && isNear) {
            sndEvtRequestScriptVolume(ambience.sound, ambience.volume(frame));
        } else if (isNear) {
            sndEvtRequestScriptStart(ambience.sound, 0, SILENT);
            sndEvtRequestScriptVolume(ambience.sound, 0);
        } else if (isHeard) {
            sndEvtRequestScriptStop(ambience.sound, 0);
        }
        sequence.heard = static_cast<u8>(isNear ? sequence.heard | bit : sequence.heard & ~bit);
        bit = static_cast<u8>(bit << 1);
    }
}

// --- What happens where she stands

/// Before she has met the sergeant there is nothing but him and what she may look at.
void _startEvent(Sequence& sequence, u8 event) {
    const auto start = [&sequence](Scene scene, s32 argument = 0) {
        sequence.isInScene = true;
        sequence.scene = scene;
        startScene(scene, argument);
    };
    if (event >= EVENT_CAPTION) {
        start(SCENE_CAPTION, event);
    } else if (!sequence.hasMetSergeant) {
        if (event == EVENT_SERGEANT) {
            start(SCENE_SERGEANT);
        }
    } else if (event == EVENT_WRECK) {
        start(SCENE_WRECK);
    } else if (event == EVENT_ENTRANCE) {
        start(SCENE_ENTRANCE);
    } else if (event == EVENT_SERGEANT_AGAIN) {
        start(SCENE_SERGEANT_AGAIN, sequence.remarks);
    }
}

void _endScene(Sequence& sequence) {
    constexpr u8 REMARKS = 2;
    sequence.isInScene = false;
    if (sequence.scene == SCENE_SERGEANT) {
        sequence.hasMetSergeant = true;
        roomSetPlaceOn(EVENT_SERGEANT, false);
    } else if (sequence.scene == SCENE_WRECK) {
        roomSetPlaceOn(EVENT_WRECK, false);
    } else if (sequence.scene == SCENE_SERGEANT_AGAIN && sequence.remarks < REMARKS) {
        sequence.remarks++;
    }
    walkGoesOn();
}

void _watchFloor(Sequence& sequence) {
    s16 control;
    u8 event, unused;
    const bool isTouched = worldCollisionReadActionHit(&control, &event, &unused);
    if (isTouched && !gGameSession->eventState && !capIsBusy() && // she may still read what she saw last
        (control & DIRECTION_CONTROL_WITHOUT_BUTTON || gPlayerStatus.interactionPressed)) {
        _startEvent(sequence, event);
    }
}

// --- Black bars above and below the film

void _letterboxTask(Task*) {
    constexpr s16 HEIGHT = 24, ENTRY = 6;
    for (const s32 top : {-DISPLAY_HEIGHT / 2, DISPLAY_HEIGHT / 2 - HEIGHT}) {
        TILE* const bar = allocPrim<TILE>();
        SetTile(bar);
        bar->r0 = bar->g0 = bar->b0 = 0;
        bar->x0 = -DISPLAY_WIDTH / 2;
        bar->y0 = static_cast<s16>(top);
        bar->w = DISPLAY_WIDTH;
        bar->h = HEIGHT;
        addPrim(otEntry(ENTRY), bar);
    }
}
TaskDesc _gLetterboxTaskDesc = taskRow(TASK_PRIORITY_PROP, _letterboxTask);

// --- From her arrival to the tower's door

enum SequenceState : s32 { SEQUENCE_BEGINS, SEQUENCE_SHOWS_MOVIE, SEQUENCE_ARRIVES, SEQUENCE_WALKS };

bool _isMovieOver;
constexpr RoomMovie _gOpeningMovie = {
    .view = 100, .selectsAuxiliary = 1, .keepsSprites = 0, .end = [] { _isMovieOver = true; }};

/// Later rooms have lights of their own, and officers would take the last film for that of a second visit.
void _forgetFilm(Task*) {
    worldCoordSetAmbientColorOverride(nullptr);
    gCdCmdQueue.plazaStreamSubId = PLAZA_FILM_FORWARD;
}

/// False before the room's own task is there, to which scenes and fades belong.
bool _begin(Task* task) {
    if (!gameGetTaskSlot(GAME_TASK_SLOT_ROOM)) {
        return false;
    }
    constexpr s32 ALL_BUT_ACTION = PAD_INPUT_SUPPRESS_ACTIONS_AND_MENU & ~PAD_CIRCLE;
    padInputChangeSuppression(PAD_INPUT_SUPPRESSION_SET_AND_HOLD, ALL_BUT_ACTION);
    task->work = memCalloc(sizeof(Sequence), false);
    if (!task->work) {
        taskKill(task);
        return false;
    }
    task->release = _forgetFilm;
    _isMovieOver = false;
    roomMoviePlay(_gOpeningMovie);
    playerActorRemoveEquipment();
    roomChildSpawn(_gLetterboxTaskDesc, 0, 0);
    return true;
}

void _arrive() {
    constexpr SVECTOR AMBIENT = {880, 880, 880, 0};
    static constexpr RoomFade FROM_BLACK = {.from = 255, .to = 0, .step = 6};
    worldCoordSetAmbientColorOverride(&AMBIENT);
    capTell(CAP_CONTROL_MESSAGE_HIDE_HUD);
    SetDispMask(0); // until the film is there
    walkFromBeginning();
    stageMusicRequestAreaStart(0);
    roomFadeStart(FROM_BLACK, 0);
    gCdCmdQueue.blockGamePause = 1;
}

void _enterTower(Task* task) {
    gCdCmdQueue.blockGamePause = 0;
    loadingEnqueueEquippedWeaponResources(); // the films have overwritten its pictures
    roomLeave({.roomState = 1, .area = area::MeridaneWestElevatorHall, .stage = STAGE_MERIDANE, .warp = 1});
    taskKill(task);
}

void _sequenceTask(Task* task) {
    switch (task->state) {
    case SEQUENCE_BEGINS:
        task->state = _begin(task) ? SEQUENCE_SHOWS_MOVIE : SEQUENCE_BEGINS;
        return;
    case SEQUENCE_SHOWS_MOVIE:
        task->state = _isMovieOver ? SEQUENCE_ARRIVES : SEQUENCE_SHOWS_MOVIE;
        return;
    case SEQUENCE_ARRIVES:
        _arrive();
        task->state = SEQUENCE_WALKS;
        return;
    }
    Sequence& sequence = *static_cast<Sequence*>(task->work);
    _playAmbiences(sequence);
    if (!sequence.isInScene) {
        _watchFloor(sequence);
    } else if (isSceneOver(sequence.scene)) {
        if (sequence.scene == SCENE_ENTRANCE) {
            _enterTower(task);
        } else {
            _endScene(sequence);
        }
    }
}

/// Between the heroine, who reads the button, and the doors, which take what she touched for theirs.
constexpr u16 PRIORITY_SEQUENCE = TASK_PRIORITY_PLAYER + 4;

} // namespace

TaskDesc gMeridanePlazaSequenceTaskDescriptors[1] = {taskRow(PRIORITY_SEQUENCE, _sequenceTask)};
