// The heroine in a room, led by the pad.
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/heroine/pad_input.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_hits.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_place.h"
#include "gameplay/heroine/player_status.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/models/model_fixture.h"
#include "main/tasks/task_rows.h"

#include <cmath>

namespace {

// Each test starts with her in the middle of the room, facing north.
class Heroine : public RoomTest {
protected:
    Heroine() {
        startRoom();
        step(2);
        placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, FACING_NORTH);
    }
    // The buttons stay held when the frames are over: a later step() goes on with them until the
    // next hold.
    void hold(u16 buttons, s32 frames) {
        gGameSession->padHeld = buttons;
        step(frames);
    }
    static VECTOR3 place() {
        const s32* const t = gHostPlayerCoordMtx->t;
        return {t[0], t[1], t[2]};
    }
    s32 clip() { return actor().animationSlots[1].nextPose.indices.setIndex; }
};

} // namespace

// Cross reverses what the option says, and up with down means back, at a speed of its own, even
// with the option on run. Ten frames at 36 must give exactly 360 units.
TEST_F(Heroine, WalksWhereThePadLeads) {
    struct {
        u16 buttons;
        u8 option;
        s32 speed, clip;
    } const cases[] = {
        {PAD_UP, MEMORY_CARD_OPTION_MOVEMENT_WALK, 36, PLAYER_ANIMATION_UNARMED_WALK},
        {PAD_UP | PAD_CROSS, MEMORY_CARD_OPTION_MOVEMENT_WALK, 81, PLAYER_ANIMATION_RUN},
        {PAD_UP, MEMORY_CARD_OPTION_MOVEMENT_RUN, 81, PLAYER_ANIMATION_RUN},
        {PAD_UP | PAD_CROSS, MEMORY_CARD_OPTION_MOVEMENT_RUN, 36, PLAYER_ANIMATION_UNARMED_WALK},
        {PAD_UP | PAD_DOWN, MEMORY_CARD_OPTION_MOVEMENT_RUN, -24, PLAYER_ANIMATION_BACKWARD_WALK},
    };
    for (const auto& [buttons, option, speed, walk] : cases) {
        SCOPED_TRACE(buttons + option);
        hold(0, 8);
        gMcSaveData[0].state.moveMode = option;
        hold(buttons, 6); // out of the old pose
        // Put back to the middle once she has her speed, so that the ten frames counted are full
        // ones.
        placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, FACING_NORTH);
        hold(buttons, 10);
        EXPECT_EQ(place().vz, ROOM_MIDDLE_Z + 10 * speed);
        EXPECT_EQ(place().vx, ROOM_MIDDLE_X);
        EXPECT_NEAR(place().vy, 0, 1) << "on the floor";
        // Among these clips only the unarmed walk has another one for when she holds a weapon.
        EXPECT_EQ(clip(), actor().equipmentTasks[1] && walk == PLAYER_ANIMATION_UNARMED_WALK
                              ? s32{PLAYER_ANIMATION_WALK}
                              : walk);
    }
    hold(0, 8);
    const VECTOR3 stopped = place();
    step(5);
    EXPECT_EQ(place().vz, stopped.vz);

    // moveMode is still that of the last case, run.
    actor().restrictRunAndAim = 1;
    hold(PAD_UP, 1);
    EXPECT_EQ(actor().movementMode, GAME_ACTOR_MOVEMENT_WALK) << "the option says run";
}

TEST_F(Heroine, TurnsOnTheSpotAndLooksAhead) {
    actor().rotation.vy = 4000;
    // She turns by 88 a frame: one to the left makes 3912 of 4000, and three to the right then
    // make 4176, which is 80 after the full turn of 4096.
    hold(PAD_RIGHT | PAD_LEFT, 1);
    EXPECT_EQ(actor().rotation.vy, 3912) << "left counts";
    hold(PAD_RIGHT, 3);
    EXPECT_EQ(actor().rotation.vy, 80) << "round the full turn";
    EXPECT_EQ(clip(), PLAYER_ANIMATION_TURN_RIGHT);
    // Right is still held. Her head has gone from -32 to 64 in the frames above; eleven more steps
    // of 32 reach the limit, and the other nine leave it there.
    step(20);
    EXPECT_EQ(actor().aimYaw, 416);
    hold(0, 1);
    EXPECT_EQ(actor().aimYaw, 352);
    step(8);
    EXPECT_EQ(actor().aimYaw, 0);
    EXPECT_EQ(place().vx, ROOM_MIDDLE_X);
}

TEST_F(Heroine, AWallStopsHerAndAtASlantSheSlidesAlongIt) {
    hold(PAD_UP | PAD_CROSS, 60);
    EXPECT_NEAR(place().vz, ROOM_NORTH - 300, 20) << "her shoulders touch it";
    EXPECT_EQ(place().vx, ROOM_MIDDLE_X);
    EXPECT_TRUE(playerActorHasWallContact(player()));
    EXPECT_EQ(actor().gridResponse, WORLD_COLLISION_PUSHBACK_GRID_HIT);

    EXPECT_NEAR(place().vy, 0, 1) << "the wall doesn't lift her";

    // She starts 100 units short of touching the wall. The part of her speed that runs along it,
    // about 0.576 of 81, should survive: some 933 units in 20 frames.
    placePlayer(ROOM_MIDDLE_X - 1000, ROOM_NORTH - 400, 400); // mostly north, a little east
    hold(PAD_UP | PAD_CROSS, 20);
    EXPECT_NEAR(place().vz, ROOM_NORTH - 300, 20);
    EXPECT_NEAR(place().vx, ROOM_MIDDLE_X - 1000 + 20 * 81 * std::sin(400 * M_PI / 2048), 60);
}

TEST_F(Heroine, StepsSoundLikeTheFloor) {
    hold(PAD_UP, 8);
    std::vector<s32> steps;
    for (s32 frame = 0; frame < 60; frame++) {
        step();
        // Put back each frame, she goes on walking without coming to a wall.
        placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, FACING_NORTH);
        steps.insert(steps.end(), soundsStarted.begin(), soundsStarted.end());
    }
    // One foot's sound is the floor's, the other's is the next.
    const s32 floor = surfaces()[1].footstepSounds->walk;
    ASSERT_GE(steps.size(), 4u);
    EXPECT_LE(steps.size(), 5u);
    for (size_t i = 0; i < steps.size(); i++) {
        EXPECT_TRUE(steps[i] == floor || steps[i] == floor + 1) << steps[i];
        EXPECT_TRUE(i == 0 || steps[i] != steps[i - 1]) << "twice the same foot";
    }
    // A floor without sounds of its own must be walked on in silence, with up still held.
    surfaces()[1].footstepSounds = nullptr;
    for (s32 frame = 0; frame < 40; frame++) {
        step();
        EXPECT_TRUE(soundsStarted.empty());
    }
}

TEST_F(Heroine, NoStepIsHigherThanSheCanClimb) {
    // The y axis points down, so -639 is a way up. With the 128 added below she is really set to
    // -767, -1024, 767 and 768.
    for (const auto& [rise, isTaken] : {std::pair{-639, true}, {-896, false}, {639, true}, {640, false}}) {
        SCOPED_TRACE(rise);
        placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, FACING_NORTH);
        actor().collisionEnableMask = 0; // no floor lifts her
        // The earlier place is 90 off in x, so x alone tells whether her way was kept or taken
        // back.
        actor().previousPosition = {ROOM_MIDDLE_X - 90, 0, ROOM_MIDDLE_Z - 30};
        gHostPlayerCoordMtx->t[1] = rise > 0 ? rise + 128 : rise - 128;
        step();
        EXPECT_EQ(place().vx, isTaken ? ROOM_MIDDLE_X : ROOM_MIDDLE_X - 90);
    }
}

// The borders belong to the lower group: 50 of 100 already counts as middle, 25 as low. Her idle
// clip changes on the 300th frame and not before.
TEST_F(Heroine, HerHealthShowsWhenSheIsLeftAlone) {
    struct {
        s16 hp;
        s32 clip;
    } const cases[] = {{51, PLAYER_ANIMATION_HIGH_HEALTH_IDLE},
                       {50, PLAYER_ANIMATION_MID_HEALTH_IDLE},
                       {25, PLAYER_ANIMATION_LOW_HEALTH_IDLE}};
    gPlayerStatus.hpMax = 100;
    for (const auto& [hp, idle] : cases) {
        gPlayerStatus.hp = hp;
        playerActorEnterLocomotion(player(), 1);
        hold(0, 299);
        EXPECT_EQ(clip(), PLAYER_ANIMATION_IDLE);
        step();
        EXPECT_EQ(clip(), idle);
    }
}

TEST_F(Heroine, ParalysisFreezesHerUntilShePressesEnough) {
    gPlayerStatus.statusFlags = PLAYER_STATUS_PARALYSIS;
    actor().paralysisTicks = 600;
    // She can still move for 89 frames; the 90th freezes her.
    hold(PAD_UP, 89);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_LOCOMOTION_STATE);
    step();
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_PARALYSIS_STATE);
    const VECTOR3 frozen = place();
    hold(PAD_UP, 10);
    EXPECT_EQ(place().vz, frozen.vz);
    // Each press needs a frame without the button first, since only a change makes a press. The
    // state is looked at before the press, so she is still frozen after fourteen and free after
    // the fifteenth.
    for (s32 press = 1; press <= 15; press++) {
        EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_PARALYSIS_STATE) << press;
        hold(0, 1);
        hold(PAD_CROSS, 1);
    }
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_LOCOMOTION_STATE);
}

TEST_F(Heroine, CastsAPower) {
    gAttachmentState = {.attachId = 211, .duration = 20, .effectPhase = ATTACHMENT_PHASE_ARMED};
    step();
    gAttachmentState.effectPhase = ATTACHMENT_PHASE_NONE;
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_CY_STATE);
    step();
    EXPECT_EQ(clip(), PLAYER_ANIMATION_CINDRAL_ENERGY_BEGIN_1);
    EXPECT_TRUE(gAttachmentState.flags & ATTACHMENT_FLAG_POSE_TAKEN);
    // Sixty frames are three times the duration of 20, yet she still charges: her frame doesn't
    // count it down, and she goes on to the last clip when the test sets it to 0.
    hold(PAD_UP, 60);
    EXPECT_EQ(clip(), PLAYER_ANIMATION_CINDRAL_ENERGY_BEGIN_1 + 1) << "charges";
    EXPECT_EQ(place().vz, ROOM_MIDDLE_Z);
    gAttachmentState.duration = 0;
    step();
    EXPECT_EQ(clip(), PLAYER_ANIMATION_CINDRAL_ENERGY_BEGIN_1 + 2);
    hold(0, 90);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_LOCOMOTION_STATE);
    gAttachmentState = {};
}

TEST_F(Heroine, AStrongHitStrikesMoreSparks) {
    constexpr s32 SPARK = 13; // with its rays
    for (const auto& [damage, effects] : {std::pair{24, 2 * (SPARK + 3)}, {23, SPARK + 2}}) {
        GameActor& her = actor();
        // Puts her straight into damage mode, past the contacts. The border for the greater number
        // of sparks lies between 23 and 24.
        her.mode = GAME_ACTOR_MODE_DAMAGE;
        her.statePhase = her.animationState = 0;
        her.hitRegion = PLAYER_ACTOR_HIT_REGION_OTHER_BODY;
        her.pendingDamage = static_cast<s16>(damage);
        her.damageReaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS;
        s32 seen = 0;
        for (s32 frame = 0; frame < 12; frame++) {
            const s32 before = gRoomEffectState->effectCount;
            step();
            // Only growth counts; a frame in which more effects end than begin mustn't lower the
            // sum.
            seen += std::max(gRoomEffectState->effectCount - before, 0);
        }
        EXPECT_EQ(seen, effects) << damage;
        her.statePhase = 3;
        step();
        EXPECT_EQ(her.mode, GAME_ACTOR_MODE_NORMAL);
        // The frame counts recoveryTicks down before it runs her state, so right after the
        // reaction they are still at the full 18.
        EXPECT_EQ(her.recoveryTicks, 18);
        step(40);
    }
}

TEST_F(Heroine, HerWeaponKeepsPointingWhenTheCameraChanges) {
    MadeModel made = madeFigure(1, 0x808080);
    TaskDesc desc = taskRowWithModel(TASK_PRIORITY_PLAYER + 2, taskNoopCallback, made.finish());
    Task* const weapon = taskSpawnFromTable(&desc, 0, 0, 0);
    weapon->extra.tmd->coords[0].parent = &player()->extra.tmd->coords[8];
    GameActor& her = actor();
    // A weapon in this slot is what makes her frame work out weaponCollisionCoord.
    her.equipmentTasks[1] = weapon;
    worldCollisionInitContacts(her.weaponContacts, std::size(her.weaponContacts), 0);
    her.weaponShape = {
        .ends = {{0, 0, 2000, 0}, {}}, .end0Radius = 9, .end1Radius = 9, .contacts = her.weaponContacts};
    WorldCollisionBody& body = her.collisionBodies[GAME_ACTOR_BODY_WEAPON];
    if (body.flags & WORLD_COLLISION_BODY_LINKED) {
        worldCollisionUnlinkBody(&body); // that of the weapon she came with
    }
    body.coord = &her.weaponCollisionCoord;
    body.context.capsule = &her.weaponShape;
    body.flags = WORLD_COLLISION_BODY_CAPSULE;
    worldCollisionLinkBody(WORLD_COLLISION_LIST_PLAYER_ATTACKS, &body);
    for (const u8 view : {1, 2}) {
        gMcSaveData[0].state.location.view = view;
        gGameSession->suppressViewTriggers = 1;
        step(2);
        // The capsule reaches along its z axis, the barrel along y.
        SVECTOR reach, barrel;
        gfxReadMatrixZAxis(&her.weaponCollisionCoord.workm, &reach);
        gfxReadMatrixYAxis(&weapon->extra.tmd->coords[0].workm, &barrel);
        // Unit vectors have a length of 4096 here, which is also what parallel ones would give.
        // The capsule's turn of -32 alone brings this down to about 4091; 4080 allows some five
        // degrees.
        EXPECT_GT(gfxDotProduct(&reach, &barrel), 4080) << "view " << s32{view};
    }
}

TEST_F(Heroine, LeavesNothingBehind) {
    taskCallExit(player());
    EXPECT_EQ(gPlayerActorTasks[0], nullptr);
    EXPECT_EQ(gWorldCollisionPlayerBodyListHead, nullptr);
    EXPECT_EQ(gHostPlayerCoordMtx, nullptr);
    EXPECT_EQ(player(), nullptr);
    // Frames must also run when she is gone.
    step(3);
}

// A full turn is 4096. From 100 to 4000 it is 3900 one way but only 196 the other; at exactly half
// a turn the sign of the difference is kept.
TEST(PlayerMotion, TurnsTheShortWay) {
    EXPECT_EQ(playerActorShortestTurn(100, 4000), -196);
    EXPECT_EQ(playerActorShortestTurn(4000, 100), 196);
    EXPECT_EQ(playerActorShortestTurn(1000, 3048), 2048);
    EXPECT_EQ(playerActorShortestTurn(3048, 1000), -2048);
}

// A normal of 4096 counts as 1. Whole products move her by just that much, broken ones further,
// and not alike on both sides: 1.5 gives 2, but -1.5 gives -3.
TEST(PlayerMotion, APushCountsInWholeUnits) {
    // The room's mesh pushes by distance x normal.
    const struct {
        s16 normal;
        s32 moved;
    } cases[] = {{6144, 2}, {-6144, -3}, {-4096, -1}, {4096, 1}};
    for (const auto& [normal, moved] : cases) {
        WorldCollisionContact contacts[2];
        worldCollisionInitContacts(contacts, 2, 0);
        contacts[0].flags |= WORLD_COLLISION_CONTACT_USED;
        contacts[0].key = WORLD_COLLISION_CONTACT_FACE | 3;
        contacts[0].distance = 1;
        contacts[0].response.direction = {normal, 0, 0, 0};
        GfxCoord coord = {};
        // A start other than 0 shows that the push is added to her place.
        coord.coord.t[0] = 700;
        s32 surface = 0;
        EXPECT_EQ(worldCollisionApplyResponsePushback(&coord, contacts, 2, &surface),
                  WORLD_COLLISION_PUSHBACK_GRID_HIT);
        EXPECT_EQ(coord.coord.t[0], 700 + moved);
        EXPECT_EQ(surface, 3);
    }
}
