// A scene that is watched and the same scene skipped end alike. A new scene is a row of SCENES.
#include "actors/actors.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/models/model_object.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script.h"
#include "main/pads/pad.h"
#include "main/saves/mcsave.h"
#include "shared/actor/walker.h"

#include <vector>

namespace {

struct Scene {
    const char* name;
    TaskDesc* actor;
    EvsCommand *script, *skip;
    bool hasCompanion = false;
};

/// What a player would notice afterwards.
struct Outcome {
    s32 actorX, actorZ, actorClip, actorFlags;
    s32 view, event, weapon, battles;
    bool isFree, isAccompanied, isHudHidden, isPlaying;
    std::vector<u8> flags;

    bool operator==(const Outcome&) const = default;
};

class Scenes : public RoomTest {
protected:
    Outcome play(const Scene& scene, bool isSkipped) {
        if (scene.hasCompanion) {
            CompanionStandIn::join();
        }
        startRoom();
        step(2);
        evsStartScriptWithSkip(scene.script, EVENT_SCRIPT_HUD_HIDE_RESTORE, scene.skip);
        for (s32 frame = 0; evsIsScriptRunning() && frame < 3000; frame++) {
            gPadStates[0].buttons = gPadStates[0].pressedButtons = isSkipped && frame > 40 ? PAD_START : 0;
            gCapControlFlags &= static_cast<u8>(~CAP_CONTROL_WAIT_FOR_CUE); // the captions go on
            step();
        }
        gPadStates[0].buttons = gPadStates[0].pressedButtons = 0;
        EXPECT_EQ(gGameSession->evtSkipped, isSkipped) << scene.name;
        step(30);
        const MATRIX& place = modelObjectFrameOf(creature())->coord;
        const auto* const flags = reinterpret_cast<const u8*>(gGameFlagNibbleBanks);
        return {.actorX = place.t[0],
                .actorZ = place.t[2],
                .actorClip = workOf<WalkerWork>(creature()).rig.clip,
                .actorFlags = creature()->extra.tmd->flags,
                .view = gMcSaveData[0].state.location.view,
                .event = gMcSaveData[0].state.sceneEvent,
                .weapon = gPlayerStatus.weapon,
                .battles = gSceneCombatState.battleRefs,
                .isFree = actor().mode != GAME_ACTOR_MODE_SCRIPTED,
                .isAccompanied = gameGetTaskSlot(GAME_TASK_SLOT_COMPANION) != nullptr,
                .isHudHidden = gGameSession->hideHud != 0,
                .isPlaying = evsIsScriptRunning(),
                .flags = {flags, flags + sizeof gGameFlagNibbleBanks}};
    }
    static VECTOR3 playerPlace() { return placeOf(modelObjectFrameOf(player())->coord); }

    CompanionStandIn mCompanion;
};

const Scene SCENES[] = {
    {"sterilization", &gActor160600PlacedActorTask, gActor160600SceneWithoutCompanionScript,
     gActor160600SceneSkipScript},
    {"sterilization, with a companion", &gActor160600PlacedActorTask, gActor160600SceneWithCompanionScript,
     gActor160600SceneSkipScript, true},
};

class EachScene : public Scenes, public testing::WithParamInterface<Scene> {};

} // namespace

TEST_P(EachScene, EndsAlikeWhetherItIsWatchedOrSkipped) {
    placeCreature(GetParam().actor);
    const Outcome watched = play(GetParam(), false);
    const VECTOR3 place = playerPlace();
    EXPECT_FALSE(watched.isPlaying || watched.isHudHidden || watched.isAccompanied);
    EXPECT_TRUE(watched.isFree);
    EXPECT_EQ(watched.view, 6);
    EXPECT_TRUE(watched.actorFlags & TMD_HIDDEN);
    EXPECT_TRUE(play(GetParam(), true) == watched);
    EXPECT_NEAR(playerPlace().vx, place.vx, 3);
    EXPECT_NEAR(playerPlace().vz, place.vz, 3);
}
INSTANTIATE_TEST_SUITE_P(All, EachScene, testing::ValuesIn(SCENES));

/// The room changes with both ends, but not in a demonstration.
TEST_F(Scenes, TheObservatoryOpens) {
    const Scene scene = {"observatory", &gActor143900ScriptedWalkerTaskDesc,
                         gActor143900ObservatoryEntryScript, gActor143900ObservatoryEntrySkipScript};
    placeCreature(scene.actor);
    for (const bool isSkipped : {false, true}) {
        gMcSaveData[0].state.sceneEvent = 0;
        const Outcome outcome = play(scene, isSkipped);
        EXPECT_EQ(outcome.event, 20) << isSkipped;
        EXPECT_EQ(outcome.weapon, 2);
        EXPECT_FALSE(outcome.isPlaying);
    }
    gMcSaveData[0].state.sceneEvent = 0;
    gMcSaveData[0].state.demoScene = 9;
    EXPECT_EQ(play(scene, false).event, 0);
}
