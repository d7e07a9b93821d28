// The game's scenes, each a row: the tests play them watched and skipped, and the contact sheet takes their
// pictures. A new scene is a row in scenes_fixture.cpp.
#pragma once

#include "gameplay/areas/room_fixture.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/models/model_object.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script.h"
#include "main/pads/pad.h"
#include "main/saves/mcsave.h"

#include <algorithm>
#include <map>
#include <string>
#include <vector>

/// What a player would notice afterwards, each under a name of its own.
using SceneEnds = std::map<std::string, s32>;

struct SceneFlag {
    s32 flag, value;

    constexpr SceneFlag(s32 number, s32 set = 1) : flag(number), value(set) {}
};

constexpr s32 SCENE_ANYTHING = INT32_MIN;

/// What the scene finds, since its room does it first.
struct SceneRoom {
    u8 variant = 1;
    std::vector<SceneFlag> things = {}; // the states of its things, by their numbers
    void (*arranges)() = nullptr;       // where its figures wait
    bool hidesHud = false;              // as whoever starts a scene out of a menu
};

struct SceneRow {
    const char* name;
    void (*start)() = nullptr; // null for a scene that begins when she comes in
    /// Where it plays on our own disc, with its real captions. While that room is missing, `actors` play in
    /// the test room by the numbers of their placements, and the captions go on by themselves.
    GameLocationKey room = {};
    std::vector<TaskDesc*> actors = {}; // null for one that isn't built yet
    SceneRoom before = {};
    CompanionType companion = COMPANION_NONE;
    std::vector<SceneFlag> flags = {}; // what has happened before
    s32 pauses = 0;                    // the cues that its captions need; without a room of its own alone
    SceneEnds expected = {};
    /// What is to be different for the one who skips, or doesn't count because the room is left.
    SceneEnds whenSkipped = {};
    /// Some can't be skipped: then one player takes her time, and the other presses on at once.
    bool canBeSkipped = true;
};

const std::vector<SceneRow>& sceneRows();
/// What the saved game keeps of each room; its number as "room" in SceneEnds.
template <typename Visit> void sceneForEachRoom(Visit visit) {
    constexpr s32 STAGES = 5, AREAS = 49;
    for (s32 stage = 1; stage <= STAGES; stage++) {
        for (s32 area = 1; area <= AREAS; area++) {
            if (AreaSavedState* const room = areaSavedSlot(static_cast<u32>(stage), static_cast<u32>(area))) {
                visit(stage * 100 + area, *room);
            }
        }
    }
}
/// For the test that needs it by itself.
const SceneRow& sceneNamed(const std::string& name);

/// The story stands where the scene begins.
void scenePrepare(const SceneRow& scene);
/// In the room.
void sceneArrange(const SceneRoom& room);
/// That of a figure or a walker; -1 for others.
s32 sceneClipOf(const Task* actor);

/// Takes the place of an actor that isn't built yet: it can be put somewhere and shown, and remembers the
/// last command.
extern TaskDesc gSceneStandIn;
/// -1 for other actors.
s32 sceneStandInCommand(const Task* actor);

/// The test room for scenes whose own room is missing. `Room` is a RoomTest.
template <typename Room> class SceneStage : public Room {
public:
    /// Once, before the first play().
    void build(const SceneRow& scene) {
        Room::useRoomTask([](Task* task) { gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM); });
        for (TaskDesc* const actor : scene.actors) {
            Room::placeCreature(actor ? actor : &gSceneStandIn);
        }
    }

    /// From its beginning to its end. Asks in each pause, from 1, whether Start is pressed from now on, and
    /// once before for 0. Gives the number of pauses.
    template <typename Skips> s32 play(const SceneRow& scene, Skips isSkipped) {
        constexpr s32 FRAMES_MAX = 9000, TASK_BEGINS = 4;
        constexpr s32 READING = 15; // without captions a script goes on by itself after 30
        scenePrepare(scene);
        Room::startRoom();
        Room::step(2);
        sceneArrange(scene.before);
        scene.start();
        bool skips = isSkipped(0);
        s32 pauses = 0, pausedFor = 0;
        // A task that conducts its scene needs a few frames before the script begins.
        for (s32 frame = 0; (evsIsScriptRunning() || frame < TASK_BEGINS) && frame < FRAMES_MAX; frame++) {
            pausedFor = gCapControlFlags & CAP_CONTROL_WAIT_FOR_CUE ? pausedFor + 1 : 0;
            if (pausedFor == 1) {
                skips = skips || isSkipped(++pauses);
            } else if (pausedFor == READING) {
                gCapControlFlags &= static_cast<u8>(~CAP_CONTROL_WAIT_FOR_CUE); // the captions go on
                pausedFor = 0;
            }
            gPadStates[0].buttons = gPadStates[0].pressedButtons = skips ? PAD_START : 0;
            stepOnFloor();
            gDisplayState.pendingMode = 0; // nothing here shows what comes between two frames
        }
        gPadStates[0].buttons = gPadStates[0].pressedButtons = 0;
        return pauses;
    }

    /// There is none here where their room has some.
    void stepOnFloor(s32 frames = 1) {
        for (s32 frame = 0; frame != frames; frame++) {
            Room::step();
            for (const GameTaskSlot who : {GAME_TASK_SLOT_PLAYER, GAME_TASK_SLOT_COMPANION}) {
                if (const Task* const actor = gameGetTaskSlot(who)) {
                    s32& down = modelObjectFrameOf(actor)->coord.t[1];
                    down = std::min(down, 0);
                }
            }
        }
    }
};
