// A scene that is watched and the same scene skipped end alike. Its rows: scene_rows_fixture.h.
#include "actors/scenes_fixture.h"

#include "actors/park_scenes.h"
#include "actors/shelter_scenes.h"
#include "actors/town_scenes.h"
#include "gameplay/areas/stage_records.h"
#include "gameplay/combat/combat.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/views/view.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "main/sound/sound.h"
#include "shared/kit/creature.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/player_fixture.h"

#include <algorithm>
#include <cmath>

namespace {

// A room on each disc where no scene begins by itself
constexpr GameLocationKey HALLWAY = placeIn(STAGE_MERIDANE, area::MeridaneHallway);
// Scenes of the shelter and later stages set out from here, the earlier ones from the hallway.
constexpr GameLocationKey ELEVATOR_HALL =
    placeIn(STAGE_SHELTER, area::ShelterB1ElevatorHall, {.view = 7, .warp = 4});

// --- What both rooms share

constexpr s32 FRAMES_MAX = 4000, ENDED_FOR = 90;
// In frames between two presses while she reads along.
constexpr s32 READING = 30; // a caption
// The placement's number has four bits in an actor's key, so 0 to 15 are all there can be.
constexpr s32 PLACEMENTS = 16;
/// Whoever is put somewhere may still be pushed a little.
constexpr s32 PUSHED = 8;
constexpr s32 OTHER_LIGHT = 4; // of 4096, for somebody pushed so far

// Three entries that end in x, y and z; _isPlace() knows them by these endings and allows them
// some slack.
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

/// What stands before the figures in all of the room's views, and isn't shown.
s32 _countHiddenSprites() {
    // A view's list of batches ends with this mark, and a view may have no sprites at all.
    constexpr u16 END = 0xFFFF;
    const GameLocationKey& here = gGameSession->location;
    s32 count = 0;
    for (s32 view = 1; view <= stageViewCount(here); view++) {
        const SpriteView* const sprites =
            stageSpriteView(here, stageMappedView(here, static_cast<u32>(view)), gGameSession->spriteVariant);
        for (const SpriteBatch* batch = sprites ? sprites->batches : nullptr;
             batch && batch->firstSprite != END; batch++) {
            count += batch->hidden != 0;
        }
    }
    return count;
}

// Puts the state after a scene into named numbers, so that two runs can be compared entry by
// entry. Some entries are there only when there is something to tell, such as a companion or a
// flag that isn't 0; a name missing from one run is then a difference too. The clock is cut to
// whole units of 1800, as a skipped scene takes less time than a watched one.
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
                      {"sprites taken away", _countHiddenSprites()},
                      {"actors stand still", gSceneCombatState.actorControl},
                      {"music", midiIsSequenceBusy(0)},
                      {"minutes left", gGameSession->sceneClock / 1800},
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
        // The number sits above the stage and the area: number 2 in area 5 of stage 1 gives
        // 0x2105.
        const u16 key = static_cast<u16>(number << 12 | here.stage << 8 | here.area);
        const Enemy* const actor = sceneFindEnemyByPlaceKey(key);
        if (!actor || actor->task->bodyKind != TASK_BODY_MODEL) { // a room's scene may be placed like one
            continue;
        }
        const std::string who = "actor " + std::to_string(number);
        ends["actors"]++;
        const bool isHidden = actor->task->extra.tmd->flags & TMD_HIDDEN;
        ends[who + " is hidden"] = isHidden;
        // Where a hidden actor stands, and in which clip, is nothing a player could notice.
        if (!isHidden) {
            _addPlace(ends, who, actor->task);
            ends[who + "'s clip"] = sceneClipOf(actor->task);
        }
    }
    // Makes the entry exist with 0 when no actor was found, so that looking it up by name works in
    // every room.
    ends["actors"] += 0;
    sceneForEachRoom([&](s32 number, const AreaSavedState& room) {
        // A room at 0 and one at 1 count as alike, and neither gets an entry.
        if (room.variant > 1) {
            ends["variant of room " + std::to_string(number)] = room.variant;
        }
    });
    // Two flags share a byte, so there are twice as many flags as bytes.
    for (s32 flag = 0; flag != 2 * std::ssize(gGameFlagNibbleBanks[0].packedFlags); flag++) {
        // Four hold a time together.
        const bool isClock = flag >= GAME_FLAG_ICE_BAG_TAKEN_AT && flag < GAME_FLAG_ICE_BAG_TAKEN_AT + 4;
        if (const s32 value = isClock ? 0 : gameFlagGetNibble(flag)) {
            ends["flag " + std::to_string(flag)] = value;
        }
    }
    return ends;
}

bool _isPlace(const std::string& name) {
    return name.ends_with(" x") || name.ends_with(" y") || name.ends_with(" z");
}

// Takes the skipped run by value, because the entries that a row excuses are overwritten before
// the two are compared.
void _compare(const SceneEnds& watched, SceneEnds skipped, const SceneRow& scene) {
    for (const auto& [name, value] : scene.expected) {
        EXPECT_EQ(watched.at(name), value) << name << ", when it is watched";
    }
    for (const auto& [name, value] : scene.whenSkipped) {
        // The name must exist in both runs, as at() throws for one that is missing.
        EXPECT_TRUE(value == SCENE_ANYTHING || skipped.at(name) == value)
            << name << " is " << skipped.at(name) << " when it is skipped";
        // Once judged by the row, the entry is made equal, so the comparison below doesn't count
        // it a second time.
        skipped.at(name) = watched.at(name);
    }
    for (const auto& [name, value] : watched) {
        const bool isThere = skipped.contains(name);
        EXPECT_TRUE(isThere) << name << " is missing when it is skipped";
        if (isThere) {
            // Places may differ by 8 and the light by 4; everything else has to be the same.
            const s32 slack = _isPlace(name) ? PUSHED : name == "light on her" ? OTHER_LIGHT : 0;
            EXPECT_NEAR(skipped.at(name), value, slack) << name;
        }
    }
    // The loop goes through the watched names only. One that just the skipped run has shows up
    // here, by the size.
    EXPECT_EQ(skipped.size(), watched.size());
    EXPECT_TRUE(!watched.at("battle") || watched.at("battles")) << "a battle with nobody in it never ends";
    // These must be back at 0 after a scene. A row that wants one of them otherwise has to say so
    // in expected.
    for (const char* const name : {"a script runs", "she is held", "HUD is hidden", "picture's shift",
                                   "actors stand still", "an event runs"}) {
        EXPECT_TRUE(watched.at(name) == 0 || scene.expected.contains(name)) << name;
    }
}

std::string _nameOf(const testing::TestParamInfo<SceneRow>& scene) {
    return scene.param.name;
}

} // namespace

// Plays a row from a fresh start to its end as often as a test asks, all in one running program.
// play() calls begin(), which resets the story, so nothing but the row itself carries over from
// one run to the next.
class SceneOfRoom : public PlayerTest, public testing::WithParamInterface<SceneRow> {
protected:
    SceneOfRoom() {
        startProgramWithBothDiscs();
        newGame();
    }

    /// Where a fight follows she takes aim.
    static bool isFree() {
        // In a battle mayWalk() alone would not do, and the scene would seem to go on for as long
        // as the fight does.
        return mayWalk() ||
               (sceneIsBattleActive() && !gGameSession->uiOpen && actor().mode == GAME_ACTOR_MODE_NORMAL);
    }
    /// She reads on, but doesn't save when a call is over.
    static u16 readingButton() { return gGameSession->uiOpen ? PAD_CIRCLE : PAD_CROSS; }

    // Both are needed: she may still be held after the script has ended, and a script may run
    // while she walks.
    static bool isOver() { return !evsIsScriptRunning() && isFree(); }

    /// False when nothing comes.
    bool begin(const SceneRow& scene) {
        // She goes through a quiet room first, so that the scene's room is entered anew even when
        // the last run ended there. The story is set in between, since a scene without start
        // begins as she comes in.
        enter(scene.room.stage < STAGE_SHELTER ? HALLWAY : ELEVATOR_HALL);
        scenePrepare(scene);
        enter(scene.room);
        if (scene.start) {
            EXPECT_TRUE(holdUntil(0, mayWalk));
            scene.start();
        }
        // True as soon as something takes over from her. If nothing has within 4000 frames, there
        // is no scene.
        return holdUntil(
            0, [] { return !isOver(); }, FRAMES_MAX);
    }

    // Plays the scene and looks round afterwards. It is watched for skippedIn frames at most and
    // then skipped; FRAMES_MAX stands for watching it to the end.
    SceneEnds play(const SceneRow& scene, s32 skippedIn) {
        EXPECT_TRUE(begin(scene));
        for (s32 frame = 0; !isOver() && frame < skippedIn; frame++) {
            // The button goes down in frames 29, 59 and so on, for one frame each.
            hold(frame % READING == READING - 1 ? readingButton() : 0); // she reads what they say
        }
        // The condition does the pressing itself, and asks again afterwards because that very
        // press may have ended the scene.
        EXPECT_TRUE(holdUntil(0, [&] {
            if (!isOver()) {
                // The first press may come too early, and one too many opens a menu.
                // What a battle has brought is read.
                u16 skippingButton = PAD_START;
                // Once the skip is taken START is left alone. Cross is pressed only while a
                // display mode is pending.
                if (gGameSession->evtSkipped) {
                    skippingButton = gDisplayState.pendingMode ? PAD_CROSS : 0;
                }
                hold(scene.canBeSkipped ? skippingButton : readingButton());
            }
            return isOver();
        }));
        // For a watched run this must be false. A scene that lasts longer than 4000 frames would
        // get START from the loop above, and so fails here instead of passing as watched.
        EXPECT_EQ(gGameSession->evtSkipped, scene.canBeSkipped && skippedIn < FRAMES_MAX);
        // What the scene set going gets time to come to rest before it is compared.
        hold(0, ENDED_FOR);
        return _lookRound();
    }
};

// Frame 5 comes before the first caption is read away, frame 60 after the presses in frames 29 and
// 59.
TEST_P(SceneOfRoom, EndsAlikeWhetherItIsWatchedOrSkipped) {
    const SceneEnds watched = play(GetParam(), FRAMES_MAX);
    for (const s32 skippedIn : {5, 60}) {
        SCOPED_TRACE("skipped in frame " + std::to_string(skippedIn));
        _compare(watched, play(GetParam(), skippedIn), GetParam());
    }
}
INSTANTIATE_TEST_SUITE_P(All, SceneOfRoom, testing::ValuesIn(sceneRows()), _nameOf);

/// A talk goes on where it stood, and in the end stays with its last lines.
TEST_F(SceneOfRoom, TalksGoOn) {
    constexpr struct {
        const char* scene;
        s32 flag, last;
    } TALKS[] = {{"TobrinInTheFreezer", GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS, 3},
                 {"OrskAtTheHeliport", GAME_FLAG_HELIPORT_TALK_PROGRESS, 4},
                 {"PellAtTheHeliport", GAME_FLAG_HELIPORT_TALK_PROGRESS, 4},
                 {"SoldierAtTheHeliport", GAME_FLAG_SOLDIER_B_TALK_COUNT_A, 3},
                 {"OtherSoldierAtTheHeliport", GAME_FLAG_SOLDIER_B_TALK_COUNT_B, 3},
                 {"SoldierInTheTent", GAME_FLAG_TENT_SOLDIER_C_TALK_COUNT, 3},
                 {"OtherSoldierInTheTent", GAME_FLAG_TENT_SOLDIER_A_TALK_COUNT, 3},
                 {"ObservatoryTalk", GAME_FLAG_OBSERVATORY_DARRO_TALK_COUNT, 3},
                 {"NurseryTalk", GAME_FLAG_B6_NURSERY_TALK_COUNT, 3}};
    for (const auto& talk : TALKS) {
        SCOPED_TRACE(talk.scene);
        // A copy, as the rows are shared by all tests and this one changes its flags.
        SceneRow scene = sceneNamed(talk.scene);
        // Stands last in the list, so it wins over a value that the row may have for the same
        // flag. The loop below finds it again with back().
        scene.flags.push_back({talk.flag, 0});
        // Five talks are more than any of them has steps: with a last of 3 the flag has to read 1,
        // 2, 3, 3, 3.
        for (s32 time = 1; time <= 5; time++) {
            play(scene, FRAMES_MAX);
            EXPECT_EQ(gameFlagGetNibble(talk.flag), std::min(time, talk.last));
            // play() clears the flags each time, so the progress has to be handed on through the
            // row.
            scene.flags.back().value = gameFlagGetNibble(talk.flag);
        }
    }
}

/// The same flag tells later that Tobrin has left: then there is nobody to talk to.
TEST_F(SceneOfRoom, ATalkIsOverWhenTheStoryHasGoneOn) {
    SceneRow scene = sceneNamed("TobrinInTheFreezer");
    for (const s32 hasLeft : {4, 5}) {
        scene.flags = {{GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS, hasLeft}};
        // Nothing may begin in all the frames that begin() waits, and the flag must not be counted
        // on.
        EXPECT_FALSE(begin(scene));
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS), hasLeft);
    }
}

/// Skipped while stones fall, and while the patches are there.
TEST_F(SceneOfRoom, TheWalkwaysStonesEndWithTheScene) {
    const SceneRow& walkway = sceneNamed("Walkway");
    const SceneEnds watched = play(walkway, FRAMES_MAX);
    for (const s32 skippedIn : {130, 185}) {
        SCOPED_TRACE(skippedIn);
        _compare(watched, play(walkway, skippedIn), walkway);
    }
}

// --- Figures by themselves

class SceneFigures : public RoomTest {};

/// Whoever has left in a scene isn't back when she comes again.
TEST_F(SceneFigures, FiguresStayAwayAtLaterVisits) {
    // The order matters: creature(i) is taken to be the figure in row i, as they are placed in
    // this order.
    const struct {
        const char* who;
        TaskDesc* tasks;
        bool waits; // before the scene
    } figures[] = {{"Yrel in the garden", &gActor151000WalkerTaskDesc, false},
                   {"Yrel in the tunnel", &gActor451100QuietWalkTaskDesc, true},
                   {"her golem", gActor451100PairWalkTaskDescs, true},
                   {"a golem in the nursery", gActor450800PawnGolemTasks, false}};
    for (const auto& figure : figures) {
        placeCreature(figure.tasks);
    }
    for (const bool hasPlayed : {false, true}) {
        // Set before the room starts, so that the figures find it when they come in: 1 is before
        // the scene, 2 after it.
        gameFlagSetNibble(GAME_FLAG_SUBMARINE_TUNNEL_SCENE_PROGRESS, hasPlayed ? 2 : 1);
        startRoom();
        step(2);
        for (s32 i = 0; i != std::ssize(figures); i++) {
            const Task* const actor = creature(i);
            // A figure whose task is gone counts as away, just like a hidden one. Those that don't
            // wait have to be away in both rounds.
            EXPECT_EQ(actor && !(actor->extra.tmd->flags & TMD_HIDDEN), figures[i].waits && !hasPlayed)
                << figures[i].who;
        }
    }
}

/// Darro at the gantry: one part is turned on top of his clip, and otherwise when he is seen from behind.
TEST_F(SceneFigures, APartOfDarrosFollowsTheView) {
    constexpr s32 PART = 18, LEANS = 1948;
    constexpr u8 VIEW_FROM_BEHIND = 46;
    startRoom();
    const Task* const darro = taskSpawnFromTable(gActor160900TaskDescriptors, 0, 0, 0);
    // Gives the part as the clip alone would have it, by taking the view's extra turn off a copy:
    // half a turn about Z from behind, LEANS about X otherwise. When Darro turns it rightly, each
    // view gives the same matrix.
    const auto turnedBack = [&](u8 view) {
        gMcSaveData[0].state.location.view = view;
        step();
        MATRIX part = partOf(darro, PART).coord;
        if (view == VIEW_FROM_BEHIND) {
            gfxRotMatrixZ(&part, -HALF_TURN, 0);
        } else {
            gfxRotMatrixX(&part, -LEANS, 0);
        }
        return part;
    };
    step(60); // until a caption holds him
    const MATRIX clips = turnedBack(1);
    // Goes from one view to the other, stays there and comes back. Staying in 46 shows that the
    // turn isn't added again to what it was the frame before.
    for (const u8 view : {1, 46, 46, 1}) {
        const MATRIX part = turnedBack(view);
        for (s32 i = 0; i != 9; i++) {
            EXPECT_NEAR(part.m[i / 3][i % 3], clips.m[i / 3][i % 3], 100) << "view " << s32{view};
        }
    }
}

/// The glow of his cigarette, when he moves it through the dark.
TEST_F(SceneFigures, TheCigarettesStreakIsThinnerAtItsEnd) {
    constexpr ActorTransform MIDDLE = {{ROOM_MIDDLE_X, 0, ROOM_MIDDLE_Z, 0}, {}};
    placeCreature(gActor135600DarroCalderTaskDescriptors);
    startRoom();
    step(2);
    taskMessageDispatch(creature(), ACTOR_MESSAGE_PLACE, taskMessageWord(&MIDDLE), 0);
    gGameSession->eventState = 1;
    step(2);
    s32 streaks = 0;
    for (const DrawnPrim& one : drawn) {
        const auto& streak = *reinterpret_cast<const POLY_F4*>(one.prim);
        // The streak is known among all that was drawn by its code and colour. Other primitives
        // have other layouts, so the code is asked before the colours are.
        if (streak.code == 0x2A && streak.r0 == 255 && streak.g0 == 64 && streak.b0 == 0) {
            streaks++;
            // Points 0 and 1 make up one end, 2 and 3 the other: about 8 wide against 6. The slack
            // allows for corners in whole pixels.
            EXPECT_NEAR(std::hypot(streak.x1 - streak.x0, streak.y1 - streak.y0), 8, 1.5);
            EXPECT_NEAR(std::hypot(streak.x3 - streak.x2, streak.y3 - streak.y2), 6, 1.5);
        }
    }
    EXPECT_EQ(streaks, 1);
}

/// The president's scene opens the room behind the observatory's door, but not in a demonstration.
TEST_F(SceneFigures, LeaveTheObservatoryShutInADemonstration) {
    placeCreature(&gActor143900ScriptedWalkerTaskDesc);
    for (const bool isShown : {false, true}) {
        startRoom();
        step(2);
        // Cleared in each round, or the event left by the first would be taken for one of the
        // demonstration.
        gMcSaveData[0].state.sceneEvent = 0;
        gMcSaveData[0].state.demoScene = isShown ? DEMO_SCENE_ALONE : s8{0};
        evsStartScript(gActor143900ObservatoryEntryScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
        // At least 0 means that the script came to its end within the limit.
        EXPECT_GE(framesUntil(FRAMES_MAX,
                              [] {
                                  // Both waits are lifted again at each look, because the script
                                  // may come to more than one of them.
                                  gCapControlFlags &= static_cast<u8>(~CAP_CONTROL_WAIT_FOR_CUE);
                                  gDisplayState.pendingMode = 0; // nobody plays the movie here
                                  return !evsIsScriptRunning();
                              }),
                  0);
        // The event stays at 0 in the demonstration and must have changed in the ordinary game.
        EXPECT_EQ(gMcSaveData[0].state.sceneEvent == 0, isShown);
    }
}
