// What all who go with the heroine have in common.
#include "actors/beasts.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/heroine/carrying_clip_fixture.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "stages/areas.h"

#include <string>

namespace {

// Runs its tests once for each companion type that is given at the end of the suite. Tests call
// start() themselves, so that they can fill the room before it starts.
class EachCompanion : public RoomTest, public testing::WithParamInterface<CompanionType> {
protected:
    void start() {
        // Joined before the room starts; after two frames the companion's task must be there,
        // since the helpers below read it unchecked.
        TestCompanion::join(GetParam());
        startRoom();
        step(2);
        ASSERT_TRUE(he());
    }
    static Task* he() { return TestCompanion::task(); }
    static GameActor& his() { return TestCompanion::actor(); }
    // Points into the live root, so each call sees where the companion stands now.
    static const s32* place() { return playerActorRoot(he()).coord.t; }
    static s32 tell(s32 messageId, const void* first = nullptr, const void* second = nullptr) {
        return taskMessageDispatch(he(), messageId, taskMessageWord(first), taskMessageWord(second));
    }
    // Counts what is linked in both of the player's lists, bodies and attacks. The number must be
    // the same before and after a door, or something was left behind or linked twice.
    static s32 bodies() {
        s32 count = 0;
        for (const WorldCollisionBody* list :
             {gWorldCollisionPlayerBodyListHead, gWorldCollisionPlayerAttackListHead}) {
            for (; list; list = list->next) {
                count++;
            }
        }
        return count;
    }
};

} // namespace

// Sends one companion the requests of a scene, one after the other, and lets each finish before
// the next. At the end it must stand where the last one sent it, and be its own master again.
TEST_P(EachCompanion, DoesWhatScriptsAskAndIsFreeAgain) {
    start();
    CarryingClip own;
    const AnimationSet* sets[] = {own.sets()[CarryingClip::NUMBER]};
    const AnimationBankCopyRequest extension = {.sets = sets, .count = 1};
    // Clip 47 is the one that the extension adds to the companion's bank, so the extension has to
    // come before `play` in the list. `install` brings a table of its own instead.
    const AnimationPlayRequest play = {.source = {.index = his().animationBankIndex}, .animationId = 47},
                               install = {.source = {.sets = own.sets()},
                                          .animationId = CarryingClip::NUMBER};
    const ActorTransform middle = {.pos = {ROOM_MIDDLE_X, 0, ROOM_MIDDLE_Z}, .rot = {0, 900, 0, 0}},
                         corner = {.pos = {ROOM_WEST + 700, 0, ROOM_SOUTH + 700}};
    const VECTOR3 east = {ROOM_EAST - 700, 0, ROOM_MIDDLE_Z};
    // One request serves the stairs, the steps and the button presses.
    const GameActorButtonPressHold hold = {.pressCount = 3};
    const struct {
        s32 message;
        const void* request;
    } requests[] = {{ANIMATION_MESSAGE_COPY_BANK_EXTENSION, &extension},
                    {ANIMATION_MESSAGE_PLAY, &play},
                    {GAME_ACTOR_MESSAGE_PLACE, &middle},
                    {GAME_ACTOR_MESSAGE_TURN_TO_YAW, &middle},
                    {GAME_ACTOR_MESSAGE_CLIMB_STAIRS, &hold},
                    {GAME_ACTOR_MESSAGE_MOVE_TO, &corner},
                    {GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, nullptr},
                    {ANIMATION_MESSAGE_INSTALL_AND_PLAY, &install},
                    {GAME_ACTOR_MESSAGE_WALK_STEPS, &hold},
                    {GAME_ACTOR_MESSAGE_AWAIT_BUTTON_PRESSES, &hold},
                    {PLAYER_ACTOR_MESSAGE_ENTER_SCRIPTED_PRESENTATION, nullptr},
                    {GAME_ACTOR_MESSAGE_SET_RUN_MOVEMENT, nullptr},
                    {ANIMATION_MESSAGE_SET_RATE, reinterpret_cast<const void*>(16)},
                    {GAME_ACTOR_MESSAGE_SET_TEXTURE_SEQUENCE, nullptr},
                    {GAME_ACTOR_MESSAGE_RUN_TO, &east}};
    for (const auto& [message, request] : requests) {
        SCOPED_TRACE(message);
        // A companion has to answer every request with 0, those that need no time as well.
        EXPECT_EQ(tell(message, request), 0);
        // Gives each motion 300 frames to end, so that the next request doesn't cut it short.
        EXPECT_GE(framesUntil(300, [] { return !tell(GAME_ACTOR_MESSAGE_IS_SCRIPTED_MOTION_PENDING); }), 0);
        // A clip may run on when no motion is pending, so these two are asked for their end as
        // well.
        if (message == ANIMATION_MESSAGE_PLAY || message == ANIMATION_MESSAGE_INSTALL_AND_PLAY) {
            EXPECT_GE(framesUntil(60, [] { return !tell(ANIMATION_MESSAGE_IS_PLAYING); }), 0);
        }
    }
    // RUN_TO came last, so the companion must be at `east`, within 110 on both axes.
    EXPECT_NEAR(place()[0], east.vx, 110);
    EXPECT_NEAR(place()[2], east.vz, 110);
    tell(GAME_ACTOR_MESSAGE_END_SCRIPTED);
    EXPECT_EQ(his().mode, GAME_ACTOR_MODE_NORMAL);
    step(20);
    // The installed table belongs to this test, so the companion must have let go of it 20 frames
    // after the scene.
    EXPECT_NE(his().animationSets, own.sets());
    // The bank's entry still points to a clip of `own`, which goes when this test ends. It is
    // emptied so that no later test plays it.
    his().animationSets[47] = nullptr;
}

/// Ten minutes, in and out of the room: nobody leaves the floor, and nothing of them is left behind a door.
TEST_P(EachCompanion, LivesAmongTenRats) {
    constexpr s32 MINUTE = 1800;
    // Ten minutes are 18000 frames for each companion, and nothing here looks at the picture.
    leaveDrawingOut();
    // The rats stand in a row along the north wall, 380 apart, from 600 to 4020 off the west wall.
    // They are placed before start(), so the room begins with them.
    for (s32 i = 0; i < 10; i++) {
        placeCreature(
            &gActor00700RatTaskDesc,
            {.x = static_cast<s16>(ROOM_WEST + 600 + 380 * i), .z = ROOM_NORTH - 800, .rowIndex = 7});
    }
    start();
    // Taken once with the companion in the room, as the measure for each door after.
    const s32 linked = bodies();
    for (s32 minute = 0; minute < 10; minute++) {
        SCOPED_TRACE(minute);
        for (s32 frame = 0; frame < MINUTE; frame++) {
            // Both are healed before each frame, so that the rats can't end the run by killing one
            // of them.
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            gMcSaveData[0].state.companionHp = gMcSaveData[0].state.companionHpMax;
            if (frame % 300 == 0) {
                // Every 300 frames the heroine is put at the other end of the room: west at 0 and
                // 600, east at 300 and 900. The companion has to cross the room again and again.
                placePlayer(frame % 600 ? ROOM_EAST - 600 : ROOM_WEST + 600, ROOM_MIDDLE_Z);
            }
            step();
            // These stop the test at once: without a task place() has nothing to read, and whoever
            // is outside the walls would fail in each frame after.
            ASSERT_TRUE(he());
            ASSERT_NEAR(place()[1], 0, 140) << frame;
            ASSERT_GT(place()[0], ROOM_WEST) << frame;
            ASSERT_LT(place()[0], ROOM_EAST) << frame;
            ASSERT_GT(place()[2], ROOM_SOUTH) << frame;
            ASSERT_LT(place()[2], ROOM_NORTH) << frame;
        }
        // Out by the door and back in. The lists are counted on both sides, so a body that is lost
        // in one room and doubled in the other shows up, too.
        leaveBy();
        step(2);
        EXPECT_EQ(bodies(), linked);
        leaveBy();
        step(2);
        EXPECT_EQ(bodies(), linked);
    }
}

// The type itself is the index. The first name is empty, as COMPANION_NONE isn't among the values
// below; GoogleTest takes no empty name for a test.
std::string _nameOf(const testing::TestParamInfo<CompanionType>& companion) {
    constexpr const char* NAMES[] = {"", "Darro", "Brask", "Yrel"};
    return NAMES[companion.param];
}
INSTANTIATE_TEST_SUITE_P(All, EachCompanion,
                         testing::Values(COMPANION_SOLDIER, COMPANION_DOG, COMPANION_GIRL), _nameOf);

/// Flag by flag, as the story sets them.
TEST(CompanionSchedules, SaysWhoComesWhere) {
    // Each row sets one schedule and enters one area. The same value can bring somebody to one
    // place and nobody to another: 2 for the second schedule gives the dog in the hallway, but no
    // one in the garage.
    constexpr struct {
        s32 flag, value;
        u8 stage, area;
        CompanionType who;
        s8 weapon;
    } CASES[] = {
        {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_NIGHT, STAGE_SALTREACH_NIGHT, area::SaltreachMotelRoom4,
         COMPANION_SOLDIER, 1},
        {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_NIGHT, STAGE_SHELTER, area::MineMesa, COMPANION_NONE, 0},
        {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_MESA, STAGE_SHELTER, area::MineMesa, COMPANION_SOLDIER, 3},
        {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_SEWERS_AND_WATER_HOLE, STAGE_SALTREACH_NIGHT,
         area::SaltreachWaterHole, COMPANION_SOLDIER, 4},
        {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_TERMINAL_ROOM_TO_CORRIDOR, STAGE_SHELTER,
         area::ShelterB2SepticTank, COMPANION_SOLDIER, 2},
        {GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_FACTORY_TO_JUNK_YARD, STAGE_SALTREACH, area::SaltreachGarage,
         COMPANION_DOG, 0},
        {GAME_FLAG_COMPANION_2_SCHEDULE, 2, STAGE_SALTREACH, area::SaltreachGarage, COMPANION_NONE, 0},
        {GAME_FLAG_COMPANION_2_SCHEDULE, 2, STAGE_MERIDANE, area::MeridaneHallway, COMPANION_DOG, 0},
        {GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_SHELTER_B1, STAGE_SHELTER, area::ShelterB1SterilizationRoom,
         COMPANION_DOG, 0},
        {GAME_FLAG_COMPANION_3_SCHEDULE, 1, STAGE_VERDANCE, area::ShelterB6Nursery, COMPANION_GIRL, 0},
        {GAME_FLAG_COMPANION_3_SCHEDULE, 1, STAGE_VERDANCE, area::VerdanceShrine, COMPANION_NONE, 0},
    };
    McSaveState& state = gMcSaveData[0].state;
    for (const auto& [flag, value, stage, area, who, weapon] : CASES) {
        // The plus makes numbers of the two bytes, which would be printed as characters otherwise.
        SCOPED_TRACE(testing::Message() << flag << " " << value << " in " << +stage << ", " << +area);
        // Clears the schedule of the row before, so that the one set next stands alone.
        gGameFlagNibbleBanks[0] = {};
        gameFlagSetNibble(flag, value);
        gGameSession->location = {
            .view = 1, .roomState = 1, .area = area, .stage = stage, .warp = 1, .variant = 1, .reserved = {}};
        state.companionVariant = 0;
        // Below zero, as after a fall. Whoever comes gets a quarter of 80, which is 20; when
        // nobody comes, the -3 must stay untouched.
        state.companionHp = -3;
        state.companionHpMax = 80;
        companionSelectForArea();
        EXPECT_EQ(state.companionType, who);
        // The variant was set to 0 above, so 1 to 4 can come from the selection alone.
        EXPECT_EQ(state.companionVariant, weapon);
        EXPECT_EQ(state.companionHp, who ? 20 : -3) << "who fell comes with a quarter of his strength";
    }
    // This test has no fixture to tidy up after it, so it empties the flags, the save and the
    // session itself for the tests that follow.
    gGameFlagNibbleBanks[0] = {};
    gMcSaveData[0] = {};
    *gGameSession = {};
}
