// A scene that is watched and the same scene skipped end alike. The rows are in scenes_fixture.cpp.
#include "actors/scenes_fixture.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/models/model_object.h"
#include "gameplay/tour/player_fixture.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/places.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"

#include <algorithm>

namespace {

// A room on each disc where no scene begins by itself
constexpr GameLocationKey HALLWAY = {.view = 1,
                                     .roomState = 1,
                                     .area = area::MeridaneHallway,
                                     .stage = STAGE_MERIDANE,
                                     .warp = 1,
                                     .variant = 1};
constexpr GameLocationKey ELEVATOR_HALL = {.view = 7,
                                           .roomState = 1,
                                           .area = area::ShelterB1ElevatorHall,
                                           .stage = STAGE_SHELTER,
                                           .warp = 4,
                                           .variant = 1};

// --- What both rooms share

constexpr s32 FRAMES_MAX = 4000, ENDED_FOR = 90;
constexpr s32 READING = 30; // a caption
constexpr s32 PLACEMENTS = 16;
/// Whoever is put somewhere may still be pushed a little.
constexpr s32 PUSHED = 8;

void _addPlace(SceneEnds& ends, const std::string& who, const Task* task) {
    const MATRIX& place = modelObjectFrameOf(task)->coord;
    ends[who + " x"] = place.t[0];
    ends[who + " y"] = place.t[1];
    ends[who + " z"] = place.t[2];
}

/// Fades, waves and whatever else a scene forgot to end. Effects come and go by themselves.
s32 _countTasks() {
    s32 count = 0;
    for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
        count += task->priority != TASK_PRIORITY_EFFECT;
    }
    return count;
}

SceneEnds _lookRound() {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    const GameLocationKey& here = gGameSession->location;
    const GameActor& kesra = *gameActorOf(player);
    SceneEnds ends = {{"room", here.stage * 100 + here.area}, // some scenes end in another one
                      {"room state", here.roomState},
                      {"variant", here.variant},
                      {"warp", here.warp},
                      {"view", gMcSaveData[0].state.location.view},
                      {"event", gMcSaveData[0].state.sceneEvent},
                      {"weapon", gPlayerStatus.weapon},
                      {"hit points lost", gPlayerStatus.hpMax - gPlayerStatus.hp},
                      {"battles", gSceneCombatState.battleRefs},
                      {"battle", sceneIsBattleActive()},
                      {"picture's shift", gDisplayState.shakeY},
                      {"light on her", player->extra.tmd->colorMtx->t[0]},
                      {"tasks", _countTasks()},
                      {"actors stand still", gSceneCombatState.actorControl},
                      {"music", midiIsSequenceBusy(0)},
                      {"companion", gameGetTaskSlot(GAME_TASK_SLOT_COMPANION) != nullptr},
                      {"HUD is hidden", gGameSession->hideHud != 0},
                      {"she is held", kesra.mode == GAME_ACTOR_MODE_SCRIPTED},
                      {"her clip", kesra.animationSlots[1].currentPose.indices.setIndex},
                      {"a script runs", evsIsScriptRunning()},
                      {"an event runs", gGameSession->eventState}};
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
        const bool isHidden = actor->task->extra.tmd->flags & TMD_HIDDEN;
        ends[who + " is hidden"] = isHidden;
        if (!isHidden) {
            _addPlace(ends, who, actor->task);
            ends[who + "'s clip"] = sceneClipOf(actor->task);
        }
        ends[who + "'s command"] = sceneStandInCommand(actor->task);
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

void _compare(const SceneEnds& watched, SceneEnds skipped, const SceneRow& scene) {
    for (const auto& [name, value] : scene.expected) {
        EXPECT_EQ(watched.at(name), value) << name << ", when it is watched";
    }
    for (const auto& [name, value] : scene.whenSkipped) {
        EXPECT_TRUE(value == SCENE_ANYTHING || skipped.at(name) == value)
            << name << " is " << skipped.at(name) << " when it is skipped";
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
    for (const char* const name : {"a script runs", "she is held", "HUD is hidden", "picture's shift",
                                   "actors stand still", "an event runs"}) {
        EXPECT_TRUE(watched.at(name) == 0 || scene.expected.contains(name)) << name;
    }
}

std::string _nameOf(const testing::TestParamInfo<SceneRow>& scene) {
    return scene.param.name;
}
auto _scenes(bool haveRoom) {
    std::vector<SceneRow> scenes;
    std::ranges::copy_if(sceneRows(), std::back_inserter(scenes),
                         [=](const SceneRow& scene) { return (scene.room.stage != 0) == haveRoom; });
    return testing::ValuesIn(scenes);
}

} // namespace

// --- In the test room

class SceneOfActors : public SceneStage<RoomTest>, public testing::WithParamInterface<SceneRow> {
protected:
    static constexpr s32 NEVER = 9999;
    s32 pauses = 0; // of the last play

    SceneEnds endsOf(const SceneRow& scene, s32 skippedIn) {
        pauses = play(scene, [=](s32 pause) { return pause == skippedIn; });
        EXPECT_EQ(gGameSession->evtSkipped, skippedIn != NEVER && scene.canBeSkipped);
        step(ENDED_FOR);
        SceneEnds ends = _lookRound();
        for (const char* const height : {"Kesra y", "companion y"}) {
            if (const auto found = ends.find(height); found != ends.end()) {
                found->second = std::min(found->second, 0); // no floor is where their room has some
            }
        }
        return ends;
    }
};

TEST_P(SceneOfActors, EndsAlikeWhetherItIsWatchedOrSkipped) {
    build(GetParam());
    const SceneEnds watched = endsOf(GetParam(), NEVER);
    for (s32 pause = 0, last = pauses; pause <= last; pause++) {
        SCOPED_TRACE("skipped in pause " + std::to_string(pause));
        _compare(watched, endsOf(GetParam(), pause), GetParam());
    }
}
INSTANTIATE_TEST_SUITE_P(All, SceneOfActors, _scenes(false), _nameOf);

/// A talk goes on where it stood, and in the end stays with its last lines.
TEST_F(SceneOfActors, TalksGoOn) {
    const struct {
        const char* scene;
        s32 flag, last;
    } talks[] = {{"GarageTalk", 46, 2},
                 {"TobrinInTheFreezer", 275, 3},
                 {"OrskAtTheHeliport", 227, 4},
                 {"PellAtTheHeliport", 227, 4},
                 {"SoldierAtTheHeliport", 259, 3},
                 {"OtherSoldierAtTheHeliport", 260, 3},
                 {"SoldierInTheTent", 276, 3},
                 {"OtherSoldierInTheTent", 277, 3},
                 {"ObservatoryTalk", 257, 3},
                 {"NurseryTalk", 200, 3}};
    leaveDrawingOut();
    for (const auto& talk : talks) {
        SCOPED_TRACE(talk.scene);
        SceneRow scene = sceneNamed(talk.scene);
        build(scene);
        scene.flags.push_back({talk.flag, 0});
        for (s32 time = 1; time <= 5; time++) {
            endsOf(scene, NEVER);
            EXPECT_GE(pauses, 2);
            EXPECT_EQ(gameFlagGetNibble(talk.flag), std::min(time, talk.last));
            scene.flags.back().value = gameFlagGetNibble(talk.flag);
        }
    }
}

/// The same flag tells later that Tobrin has left.
TEST_F(SceneOfActors, ATalkDoesNotTakeTheStoryBack) {
    constexpr s32 HAS_LEFT = 5;
    SceneRow scene = sceneNamed("TobrinInTheFreezer");
    build(scene);
    scene.flags.push_back({GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS, HAS_LEFT});
    endsOf(scene, NEVER);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS), HAS_LEFT);
}

/// The room behind the observatory's door opens with both ends, but not in a demonstration.
TEST_F(SceneOfActors, TheObservatoryStaysShutInADemonstration) {
    const SceneRow& observatory = sceneNamed("Observatory");
    build(observatory);
    gMcSaveData[0].state.demoScene = 9;
    EXPECT_EQ(endsOf(observatory, NEVER).at("event"), 0);
}

// --- In its own room

class SceneOfRoom : public PlayerTest, public testing::WithParamInterface<SceneRow> {
protected:
    SceneOfRoom() {
        startProgramWithBothDiscs();
        newGame();
    }

    /// Where a fight follows she takes aim.
    static bool isFree() {
        return mayWalk() || (sceneIsBattleActive() && !gGameSession->uiOpen &&
                             actor().state == PLAYER_ACTOR_NORMAL_AIM_STATE);
    }
    /// She reads on, but doesn't save when a call is over.
    static u16 readingButton() { return gGameSession->uiOpen ? PAD_CIRCLE : PAD_CROSS; }

    SceneEnds play(const SceneRow& scene, s32 skippedIn) {
        enter(scene.room.stage < 4 ? HALLWAY : ELEVATOR_HALL);
        scenePrepare(scene);
        enter(scene.room);
        if (scene.start) {
            EXPECT_TRUE(holdUntil(0, mayWalk));
            scene.start();
        }
        const auto isOver = [] { return !evsIsScriptRunning() && isFree(); };
        const auto hasBegun = [=] { return !isOver(); };
        EXPECT_TRUE(holdUntil(0, hasBegun, FRAMES_MAX));
        for (s32 frame = 0; !isOver() && frame < skippedIn; frame++) {
            hold(frame % READING == READING - 1 ? readingButton() : 0); // she reads what they say
        }
        EXPECT_TRUE(holdUntil(0, [&] {
            if (!isOver()) {
                // The first press may come too early, and one too many opens a menu.
                const u16 skippingButton = gGameSession->evtSkipped ? 0 : PAD_START;
                hold(scene.canBeSkipped ? skippingButton : readingButton());
            }
            return isOver();
        }));
        EXPECT_EQ(gGameSession->evtSkipped, scene.canBeSkipped && skippedIn < FRAMES_MAX);
        hold(0, ENDED_FOR);
        return _lookRound();
    }
};

TEST_P(SceneOfRoom, EndsAlikeWhetherItIsWatchedOrSkipped) {
    const SceneEnds watched = play(GetParam(), FRAMES_MAX);
    for (const s32 skippedIn : {5, 60}) {
        SCOPED_TRACE("skipped in frame " + std::to_string(skippedIn));
        _compare(watched, play(GetParam(), skippedIn), GetParam());
    }
}
INSTANTIATE_TEST_SUITE_P(All, SceneOfRoom, _scenes(true), _nameOf);
