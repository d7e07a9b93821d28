// A scene that is watched and the same scene skipped end alike. A new scene is a row of SCENES.
#include "actors/actors.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/models/model_object.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script.h"
#include "main/pads/pad.h"
#include "main/saves/mcsave.h"
#include "main/sound/sound.h"
#include "rooms/mine_mesa/mesa_fixture.h"
#include "rooms/mine_mesa/mine_mesa.h"
#include "rooms/saltreach_motel_room_6/motel_room_6.h"
#include "shared/actor/walker.h"
#include "stages/meridane/rooms.h"

#include <map>
#include <string>

namespace {

/// What a player would notice afterwards, each under a name of its own.
using Ends = std::map<std::string, s32>;

struct Scene {
    const char* name;
    void (*start)() = nullptr; // null for a scene that begins when she comes in
    /// Where it plays on our own disc, with its real captions. While that room is missing, `actor` plays in
    /// the test room, and the captions go on at once.
    GameLocationKey room = {};
    TaskDesc* actor = nullptr;
    s32 (*clipOf)(const Task*) = nullptr; // the actor's
    bool hasCompanion = false;
    std::vector<s32> flags = {}; // what has happened before
    Ends expected = {};
    /// What is to be different for the one who skips.
    Ends whenSkipped = {};
    /// Some can't be skipped: then one player takes her time, and the other presses on at once.
    bool canBeSkipped = true;
};

template <EvsCommand* script, EvsCommand* skip> void _start() {
    evsStartScriptWithSkip(script, EVENT_SCRIPT_HUD_HIDE_RESTORE, skip);
}
s32 _walkerClip(const Task* task) {
    return workOf<WalkerWork>(task).rig.clip;
}

constexpr s32 FLAG_MESA_ARRIVAL = 144;
// A room on each disc where no scene begins by itself
constexpr GameLocationKey HALLWAY = {
    .view = 1, .roomState = 1, .area = 7, .stage = 1, .warp = 1, .variant = 1};
constexpr GameLocationKey ELEVATOR_HALL = {
    .view = 7, .roomState = 1, .area = 9, .stage = 4, .warp = 4, .variant = 1};

const Scene OBSERVATORY = {
    .name = "Observatory",
    .start = _start<gActor143900ObservatoryEntryScript, gActor143900ObservatoryEntrySkipScript>,
    .actor = &gActor143900ScriptedWalkerTaskDesc,
    .expected = {{"event", 20}, {"weapon", 2}}};

const Scene SCENES[] = {
    {.name = "Sterilization",
     .start = _start<gActor160600SceneWithoutCompanionScript, gActor160600SceneSkipScript>,
     .actor = &gActor160600PlacedActorTask,
     .clipOf = _walkerClip,
     .expected = {{"view", 6}, {"actor 0 is hidden", 1}}},
    {.name = "SterilizationWithCompanion",
     .start = _start<gActor160600SceneWithCompanionScript, gActor160600SceneSkipScript>,
     .actor = &gActor160600PlacedActorTask,
     .clipOf = _walkerClip,
     .hasCompanion = true,
     .expected = {{"view", 6}, {"actor 0 is hidden", 1}, {"companion", 0}}},
    OBSERVATORY,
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
    {.name = "FountainClimb",
     .start = [] { meridaneFountainStartClimb(0, 0); },
     .room = {.view = 1, .roomState = 1, .area = 8, .stage = 1, .warp = 1, .variant = 1},
     .canBeSkipped = false},
};

// --- What both rooms share

constexpr s32 FRAMES_MAX = 4000, ENDED_FOR = 90;
constexpr s32 READING = 30; // a caption
constexpr s32 PLACEMENTS = 16;
/// Whoever is put somewhere may still be pushed a little.
constexpr s32 PUSHED = 8;

void _addPlace(Ends& ends, const std::string& who, const Task* task) {
    const MATRIX& place = modelObjectFrameOf(task)->coord;
    ends[who + " x"] = place.t[0];
    ends[who + " y"] = place.t[1];
    ends[who + " z"] = place.t[2];
}

Ends _lookRound(const Scene& scene) {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    const GameLocationKey& here = gGameSession->location;
    const GameActor& kesra = *gameActorOf(player);
    Ends ends = {{"view", gMcSaveData[0].state.location.view},
                 {"event", gMcSaveData[0].state.sceneEvent},
                 {"weapon", gPlayerStatus.weapon},
                 {"battles", gSceneCombatState.battleRefs},
                 {"music", midiIsSequenceBusy(0)},
                 {"companion", gameGetTaskSlot(GAME_TASK_SLOT_COMPANION) != nullptr},
                 {"HUD is hidden", gGameSession->hideHud != 0},
                 {"she is held", kesra.mode == GAME_ACTOR_MODE_SCRIPTED},
                 {"her clip", kesra.animationSlots[1].currentPose.indices.setIndex},
                 {"a script runs", evsIsScriptRunning()}};
    _addPlace(ends, "Kesra", player);
    if (const Task* const companion = gameGetTaskSlot(GAME_TASK_SLOT_COMPANION)) {
        _addPlace(ends, "companion", companion);
        ends["companion's clip"] = gameActorOf(companion)->animationSlots[1].currentPose.indices.setIndex;
    }
    for (s32 number = 0; number != PLACEMENTS; number++) {
        const u16 key = static_cast<u16>(number << 12 | here.stage << 8 | here.area);
        const Enemy* const actor = sceneFindEnemyByPlaceKey(key);
        if (!actor) {
            continue;
        }
        const std::string who = "actor " + std::to_string(number);
        ends["actors"]++;
        ends[who + " is hidden"] = (actor->task->extra.tmd->flags & TMD_HIDDEN) != 0;
        _addPlace(ends, who, actor->task);
        if (scene.clipOf) {
            ends[who + " clip"] = scene.clipOf(actor->task);
        }
    }
    ends["actors"] += 0;
    const auto* const flags = reinterpret_cast<const u8*>(gGameFlagNibbleBanks);
    for (size_t i = 0; i != sizeof gGameFlagNibbleBanks; i++) {
        if (flags[i]) {
            ends["flags " + std::to_string(2 * i)] = flags[i];
        }
    }
    return ends;
}

bool _isPlace(const std::string& name) {
    return name.ends_with(" x") || name.ends_with(" y") || name.ends_with(" z");
}

void _compare(const Ends& watched, Ends skipped, const Scene& scene) {
    for (const auto& [name, value] : scene.expected) {
        EXPECT_EQ(watched.at(name), value) << name << ", when it is watched";
    }
    for (const auto& [name, value] : scene.whenSkipped) {
        EXPECT_EQ(skipped.at(name), value) << name << ", when it is skipped";
        skipped.at(name) = watched.at(name);
    }
    for (const auto& [name, value] : watched) {
        const bool isThere = skipped.contains(name);
        EXPECT_TRUE(isThere) << name << " is missing when it is skipped";
        if (isThere) {
            EXPECT_NEAR(skipped.at(name), value, _isPlace(name) ? PUSHED : 0) << name;
        }
    }
    EXPECT_EQ(skipped.size(), watched.size());
    EXPECT_FALSE(watched.at("a script runs") || watched.at("she is held") || watched.at("HUD is hidden"));
}

std::string _nameOf(const testing::TestParamInfo<Scene>& scene) {
    return scene.param.name;
}
auto _scenes(bool haveRoom) {
    std::vector<Scene> scenes;
    std::ranges::copy_if(SCENES, std::back_inserter(scenes),
                         [=](const Scene& scene) { return (scene.room.stage != 0) == haveRoom; });
    return testing::ValuesIn(scenes);
}

} // namespace

// --- In the test room

class SceneOfActors : public RoomTest, public testing::WithParamInterface<Scene> {
protected:
    Ends play(const Scene& scene, s32 skippedIn) {
        if (scene.hasCompanion) {
            TestCompanion::join();
        }
        gMcSaveData[0].state.sceneEvent = 0;
        startRoom();
        step(2);
        scene.start();
        for (s32 frame = 0; evsIsScriptRunning() && frame < FRAMES_MAX; frame++) {
            gPadStates[0].buttons = gPadStates[0].pressedButtons = frame >= skippedIn ? PAD_START : 0;
            gCapControlFlags &= static_cast<u8>(~CAP_CONTROL_WAIT_FOR_CUE); // the captions go on
            step();
        }
        gPadStates[0].buttons = gPadStates[0].pressedButtons = 0;
        EXPECT_EQ(gGameSession->evtSkipped, skippedIn < FRAMES_MAX);
        step(ENDED_FOR);
        return _lookRound(scene);
    }
};

TEST_P(SceneOfActors, EndsAlikeWhetherItIsWatchedOrSkipped) {
    placeCreature(GetParam().actor);
    const Ends watched = play(GetParam(), FRAMES_MAX);
    _compare(watched, play(GetParam(), 40), GetParam());
}
INSTANTIATE_TEST_SUITE_P(All, SceneOfActors, _scenes(false), _nameOf);

/// The room behind the observatory's door opens with both ends, but not in a demonstration.
TEST_F(SceneOfActors, TheObservatoryStaysShutInADemonstration) {
    placeCreature(OBSERVATORY.actor);
    gMcSaveData[0].state.demoScene = 9;
    EXPECT_EQ(play(OBSERVATORY, FRAMES_MAX).at("event"), 0);
}

// --- In its own room

class SceneOfRoom : public PlayerTest, public testing::WithParamInterface<Scene> {
protected:
    SceneOfRoom() {
        startProgramWithBothDiscs();
        newGame();
    }

    /// She reads on, but doesn't save when a call is over.
    static u16 readingButton() { return gGameSession->uiOpen ? PAD_CIRCLE : PAD_CROSS; }

    Ends play(const Scene& scene, s32 skippedIn) {
        enter(scene.room.stage < 4 ? HALLWAY : ELEVATOR_HALL);
        std::ranges::fill(gGameFlagNibbleBanks, GameFlagNibbleBank{});
        gMcSaveData[0].state.sceneEvent = 0;
        for (const s32 flag : scene.flags) {
            gameFlagSetNibble(flag, 1);
        }
        if (scene.hasCompanion) {
            TestCompanion::join();
        }
        enter(scene.room);
        if (scene.start) {
            EXPECT_TRUE(holdUntil(0, mayWalk));
            scene.start();
        }
        const auto isOver = [] { return !evsIsScriptRunning() && mayWalk(); };
        const auto hasBegun = [=] { return !isOver(); };
        EXPECT_TRUE(holdUntil(0, hasBegun, FRAMES_MAX));
        for (s32 frame = 0; !isOver() && frame < skippedIn; frame++) {
            hold(frame % READING == READING - 1 ? readingButton() : 0); // she reads what they say
        }
        EXPECT_TRUE(holdUntil(0, [&] {
            if (!isOver()) {
                hold(scene.canBeSkipped ? u16{PAD_START}
                                        : readingButton()); // the first one may come too early
            }
            return isOver();
        }));
        EXPECT_EQ(gGameSession->evtSkipped, scene.canBeSkipped && skippedIn < FRAMES_MAX);
        hold(0, ENDED_FOR);
        return _lookRound(scene);
    }
};

TEST_P(SceneOfRoom, EndsAlikeWhetherItIsWatchedOrSkipped) {
    const Ends watched = play(GetParam(), FRAMES_MAX);
    for (const s32 skippedIn : {5, 60}) {
        SCOPED_TRACE("skipped in frame " + std::to_string(skippedIn));
        _compare(watched, play(GetParam(), skippedIn), GetParam());
    }
}
INSTANTIATE_TEST_SUITE_P(All, SceneOfRoom, _scenes(true), _nameOf);
