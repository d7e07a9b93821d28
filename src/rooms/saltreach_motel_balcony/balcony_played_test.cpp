// The balcony as it is played: whoever leaves the burner's fight by a door would never see it again.
#include "gameplay/combat/combat.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"
#include "tour/player_fixture.h"

#include <array>

namespace {

// Plays the night balcony as the game runs it, from the entry through the scene to the fight. One
// test enters twice, once watching the scene and once skipping it, and compares where both end;
// the other tries the doors while the battle runs and again once it is idle. Both start a new game
// in room 6 and enter the balcony from there. The helper puts the heroine where a door would let
// her in, turns her round to face it and presses cross.
class BalconyPlayed : public PlayerTest {
protected:
    /// Whether the door there turns her to it, or more.
    bool doesDoorHear(const ActorSpawnTransform& entry) {
        // Half of a full turn of 0x1000. The entry's yaw faces away from the door, and flipping
        // this bit turns it about: 0x400 becomes 0xC00.
        constexpr s32 TURN_ROUND = 0x800;
        const ActorTransform before = {{entry.x, entry.y, entry.z, 0},
                                       {0, static_cast<s16>(entry.yaw ^ TURN_ROUND), 0, 0}};
        // The fight may have hurt her before this try, so each door gets her at full health.
        gPlayerStatus.hp = gPlayerStatus.hpMax;
        Task* const heroine = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
        taskMessageDispatch(heroine, GAME_ACTOR_MESSAGE_PLACE, taskMessageWord(&before), 0);
        taskMessageDispatch(heroine, GAME_ACTOR_MESSAGE_END_SCRIPTED, 0, 0);
        hold(0, 12);
        press(PAD_CROSS);
        return holdUntil(
            0,
            [] {
                // Either sign will do, since a quick change of area may already be over. A door
                // that does neither within five frames counts as deaf.
                return gGameSession->dirActionBusy ||
                       gGameSession->location.area != area::SaltreachMotelBalcony;
            },
            5);
    }
};

/// The burner's first scene, and the fight that follows it at once.
TEST_F(BalconyPlayed, TheFightBeginsAlikeForWhoeverSkipsItsScene) {
    constexpr s32 BURNER = 0, DUNMO = 1, BRASK = 2, FRAMES_MAX = 6000;
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelRoom6));
    const auto isSeen = [](s32 actor) {
        return !(sceneFindPlacedActor(actor)->extra.tmd->flags & TMD_HIDDEN);
    };
    std::array<s32, 3> watched = {};
    // The watched run goes first, as its view and place are what the skipped run is measured
    // against.
    for (const bool isSkipped : {false, true}) {
        SCOPED_TRACE(isSkipped);
        // The first run leaves the scene as seen; without this the second would have no scene to
        // skip.
        gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN, 0);
        enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelBalcony,
                      {.view = 5, .roomState = 2, .warp = 5, .variant = 2}));
        // The scene has to be running before its end is waited for, or the next wait could be over
        // too early.
        EXPECT_TRUE(holdUntil(0, [] { return evsIsScriptRunning() != 0; }));
        EXPECT_TRUE(holdUntil(
            isSkipped ? PAD_START : 0, [] { return sceneIsBattleActive() && !evsIsScriptRunning(); },
            FRAMES_MAX));
        EXPECT_TRUE(isSeen(BURNER));
        EXPECT_FALSE(isSeen(DUNMO));
        EXPECT_FALSE(isSeen(BRASK));
        const std::array<s32, 3> now = {gMcSaveData[0].state.location.view, place()[0], place()[1]};
        watched = isSkipped ? watched : now;
        EXPECT_EQ(now, watched);
        // Going elsewhere makes the next round enter the balcony afresh.
        enter(placeIn(STAGE_MERIDANE, area::MeridaneHallway));
    }
}

TEST_F(BalconyPlayed, HasNoWayOutOfTheBurnersFight) {
    constexpr s32 DOORS = 4;
    mayBeUnseen = true;
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelRoom6));
    // With the guest rooms unlocked, a door that stays shut does so because of the fight and not
    // for want of a key.
    for (const s32 key :
         {GAME_FLAG_MOTEL_ROOM_6_UNLOCKED, GAME_FLAG_MOTEL_ROOM_5_UNLOCKED, GAME_FLAG_MOTEL_LOFT_UNLOCKED}) {
        gameFlagSetNibble(key, 1);
    }
    enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelBalcony,
                  {.view = 5, .roomState = 2, .variant = 2}));
    ASSERT_TRUE(pressUntil(PAD_START, [] { return sceneIsBattleActive() != 0; }));
    ASSERT_TRUE(holdUntil(0, [] { return !gGameSession->eventState; }));
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED; // it lets her try them all
    for (s32 door = 0; door != DOORS; door++) {
        EXPECT_FALSE(doesDoorHear(gSaltreachNightMotelBalconyWarpEntries[door].player)) << door;
    }
    // The same helper at the same door now has to succeed, which shows that the refusals above
    // didn't come from a bad place or a missed button.
    gSceneCombatState.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_IDLE;
    EXPECT_TRUE(doesDoorHear(gSaltreachNightMotelBalconyWarpEntries[0].player)) << "at other times it opens";
}

} // namespace
