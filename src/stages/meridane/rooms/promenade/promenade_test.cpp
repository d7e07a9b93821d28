/*
 * Drives the promenade's room task through the fixture and checks its doors, the scene after its
 * battle, the water on the camera and the ride that brings her. Each test writes story flags,
 * location or combat state into the game's globals, lets frames pass with step, and reads the
 * outcome from the same globals, the drawn primitives or the messages sent to her. Because these
 * globals are shared, what a test leaves set can reach the next one, so the fixture and the tests
 * put values back.
 */
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "main/disc/cdqueue.h"
#include "main/disc/fs.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

#include <algorithm>

namespace {

constexpr u16 OBSERVATORY = 10, SANCTUARY = 12, BRIDGE = 14;

class Promenade : public RoomRulesTest {
protected:
    Promenade() : RoomRulesTest(meridanePromenadeRoomTask) {}
    // These three outlive the fixture. A film left present or a warp left at 4 would change what
    // the next test sees.
    ~Promenade() override {
        gStreamInterFile = {};
        gMcSaveData[0].state.sceneEvent = 0;
        gGameSession->location = {};
    }
};

TEST_F(Promenade, ItsDoorsFollowTheStory) {
    constexpr Passage OPEN = {ROOM_VARIANT_TRANSITION_DIRECT};
    // The first five fields are the state of the story and the door that is tried, the rest what
    // must come of it. The route and the event are checked too, because a passage can change them.
    struct Case {
        s32 route, bridge;
        bool hasMovies;
        u16 area;
        u8 warp;
        Passage passage;
        std::string caption;
        s32 routeAfter, event;
    };
    for (const Case& door : {
             // The numbers in a passage are the answer, the room state and the warp. Here the
             // request for warp 3 comes back as warp 1, the stairs, since no ride is due at route
             // 3.
             Case{3, 0, true, OBSERVATORY, 3, {ROOM_VARIANT_TRANSITION_DIRECT, 1, 1}, "", 3, 0},
             Case{4, 0, true, OBSERVATORY, 3, OPEN, "", 5, 0},
             Case{4, 0, false, OBSERVATORY, 3, {ROOM_VARIANT_TRANSITION_DIRECT, 1, 1}, "", 5, 0},
             Case{5, 0, true, SANCTUARY, 1, {ROOM_VARIANT_TRANSITION_DIRECT, 1, 3}, "", 5, 4},
             Case{5, 1, true, SANCTUARY, 1, OPEN, "", 5, 0},
             Case{5, 0, true, BRIDGE, 1, {ROOM_VARIANT_TRANSITION_REFUSED}, "Caption 2", 5, 0},
             Case{5, 1, true, BRIDGE, 1, OPEN, "", 5, 0},
             Case{5, 3, true, BRIDGE, 1, {ROOM_VARIANT_TRANSITION_DIRECT, 2}, "", 5, 0},
         }) {
        SCOPED_TRACE("to area " + std::to_string(door.area) + ", route " + std::to_string(door.route) +
                     ", bridge " + std::to_string(door.bridge));
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, door.route);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, door.bridge);
        // True becomes sector 1 and false 0, which is how the room is told whether there are
        // films.
        gStreamInterFile.startSector = door.hasMovies;
        gMcSaveData[0].state.sceneEvent = 0;
        EXPECT_EQ(tryDoor(door.area, door.warp), door.passage);
        EXPECT_EQ(read(), door.caption);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS), door.routeAfter);
        EXPECT_EQ(gMcSaveData[0].state.sceneEvent, door.event);
        // The closed bridge spawns its caption if none is running, so the caption of one case has
        // to be gone before the next is tried.
        capAbortPlayback();
        step(20);
    }
}

TEST_F(Promenade, ASceneFollowsItsBattle) {
    gGameSession->location = {
        .view = 2, .roomState = 1, .area = area::MeridanePromenade, .stage = STAGE_MERIDANE, .variant = 1};
    // The room must see the battle engaged for at least one frame. If it were finished from the
    // start, the state would stay BATTLE_AWAITED and no scene would follow.
    gSceneCombatState.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_ENGAGED;
    step();
    EXPECT_EQ(gGameSession->flowFlags, 10);
    gSceneCombatState.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_FINISHED;
    // Ten frames with the battle over but no reset pending, to show that the end alone does not
    // start the scene.
    step(10);
    EXPECT_EQ(gGameSession->eventState, 0) << "the result is still shown";
    gGameSession->battleResetPending = 1;
    step(2);
    EXPECT_EQ(gGameSession->eventState, 1);
    // The destructor leaves these two alone, so they are cleared here.
    gGameSession->battleResetPending = 0;
    gSceneCombatState.signals.word = 0;
}

/// How many strips of the picture the last step moved down.
s32 _drips(const std::vector<DrawnPrim>& drawn) {
    // A strip is moved by a copy within video memory, whose GPU command has 0x80 in its top byte.
    // Together with the length of 5 words this tells such moves from the other primitives.
    return static_cast<s32>(std::ranges::count_if(drawn, [](const DrawnPrim& entry) {
        const auto& move = *reinterpret_cast<const DR_MOVE*>(entry.prim);
        return move.len == 5 && move.code[1] == 0x80000000;
    }));
}

TEST_F(Promenade, WaterRunsDownThePictureOfOneView) {
    *gRoomEffectState = {};
    gGameSession->location = {
        .view = 5, .roomState = 1, .area = area::MeridanePromenade, .stage = STAGE_MERIDANE};
    // Drips are spawned directly and not by the room's effects, so their number is known. They
    // start at random heights, hence the leeway of 2 in the count below.
    for (s32 drip = 0; drip != 20; drip++) {
        ASSERT_TRUE(effectSpawn(EffectRow::meridanePromenadeScreenDripTask, nullptr, 5, nullptr));
    }
    step();
    EXPECT_GE(_drips(drawn), 18) << "few begin at the lower edge";
    step(130);
    EXPECT_EQ(_drips(drawn), 0) << "they dry up";
    effectSpawn(EffectRow::meridanePromenadeScreenDripTask, nullptr, 5, nullptr);
    // The drip belongs to view 5 while the picture shows view 4, so it must not be drawn though
    // its task is new.
    gGameSession->location.view = 4;
    step();
    EXPECT_EQ(_drips(drawn), 0);
}

// Messages in the order in which they came, so that both their order and a second ride would show.
std::vector<s32> _gTold;
ActorTransform _gGoal;

// Stands in for her task. For these two messages the request word is a pointer to a transform,
// which is copied at once because it need not outlive the call.
s32 _note(Task*, s32 messageId, TaskMessageWord request, TaskMessageWord) {
    _gTold.push_back(messageId);
    if (messageId == GAME_ACTOR_MESSAGE_PLACE || messageId == GAME_ACTOR_MESSAGE_MOVE_TO) {
        _gGoal = *reinterpret_cast<const ActorTransform*>(request);
    }
    return 0;
}
// The last row ends the search through the table and has to stay last.
constexpr TaskMessageEntry HEROINE[] = {
    {ANIMATION_MESSAGE_PLAY, _note},     {GAME_ACTOR_MESSAGE_PLACE, _note},
    {GAME_ACTOR_MESSAGE_MOVE_TO, _note}, {GAME_ACTOR_MESSAGE_END_SCRIPTED, _note},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

TEST_F(Promenade, ARideBringsHerOnce) {
    answerIn(GAME_TASK_SLOT_PLAYER, HEROINE);
    // Holds the film at one frame for five steps, with the disc's state set anew before each of
    // them.
    const auto film = [this](u16 frame) {
        for (s32 i = 0; i != 5; i++) {
            gCdCmdQueue.movieReady = 1;
            gCdCmdQueue.activeRequest.phase = 1; // the disc plays
            gCdCmdQueue.movieFrame = frame;
            step();
        }
    };
    // Warp 4 starts a ride as long as _gHasArrived is clear, so no earlier arrival may have left
    // it set.
    gGameSession->location = {
        .view = 2, .roomState = 1, .area = area::MeridanePromenade, .stage = STAGE_MERIDANE, .warp = 4};
    _gTold.clear();
    // Frame 10 lies before the ride's last frame, 64: she is animated and the actors are paused,
    // but she has not been set down.
    film(10);
    EXPECT_EQ(_gTold, std::vector<s32>{ANIMATION_MESSAGE_PLAY});
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_PAUSED);
    const std::vector<s32> ride = {ANIMATION_MESSAGE_PLAY, GAME_ACTOR_MESSAGE_MOVE_TO,
                                   GAME_ACTOR_MESSAGE_END_SCRIPTED};
    film(64);
    EXPECT_EQ(_gTold, ride);
    EXPECT_EQ(_gGoal.pos.vx, 642);
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING);
    EXPECT_EQ(gMcSaveData[0].state.location.view, 2);
    // The warp is still 4, so it is _gHasArrived that keeps the list of messages from growing.
    film(64);
    EXPECT_EQ(_gTold, ride) << "no second ride";
}

} // namespace
