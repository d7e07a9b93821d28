// The last way down: past a soldier to the gantry over the pods, by the only pod that is left to Oskvar, and
// with a card to the bottom of the shaft.
#pragma once

#include "actors/actor_403600/flying_boss_fighter_fixture.h"
#include "actors/actor_503500/oskvar_fighter_fixture.h"
#include "main/models/angles.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"
#include "tour/story_player.h"

// Plays the way down as a list of named steps, from a save at the telephone to the scene after the
// flying boss. Each step begins in the room where the one before has left her, so their order in
// play is fixed. The two fighter bases bring the boss fights, and the steps between them are
// doors, captions and scenes, each awaited by the room or the battle it leads to.
class ShaftChapter : public actor_503500::OskvarFighter, public actor_403600::FlyingBossFighter {
public:
    void play() {
        beforeChapter = StoryState::now();
        playStory<ShaftChapter>(*this, {{"the parking's telephone", &ShaftChapter::answerCall},
                                        {"the freezer", &ShaftChapter::talkToTobrin},
                                        {"the soldier", &ShaftChapter::passSoldier},
                                        {"the gantry", &ShaftChapter::crossGantry},
                                        {"the last pod", &ShaftChapter::takePodDown},
                                        {"Oskvar", &ShaftChapter::beatOskvar},
                                        {"the card", &ShaftChapter::useCard},
                                        {"the flying boss", &ShaftChapter::beatFlyingBoss}});
    }

private: // its steps
    void answerCall() {
        ASSERT_TRUE(save());
        ASSERT_TRUE(goThroughDoor(area::ShelterB1AccessTunnel));
    }
    void talkToTobrin() {
        enum Action { TALK = 1 };
        // Leaving early does no harm to the order: the detour starts and ends in the access
        // tunnel, where answerCall has left her.
        if (ending != 3) {
            return;
        }
        ASSERT_TRUE(goThroughDoor(area::ShelterB1GolemFreezer1));
        ASSERT_TRUE(useAction(TALK) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS), 1);
        ASSERT_TRUE(goThroughDoor(area::ShelterB1AccessTunnel));
    }
    void passSoldier() {
        enum InnerDoor { TO_NORTH_HALL = 5 };
        enum Meeting { ALONE = 1, WITH_BRASK };
        // Read before she sets out, so nothing that happens on the way can change what is expected
        // of the scene: 2 with him, 1 without.
        const bool isWithBrask = flag(GAME_FLAG_COMPANION_2_SCHEDULE) == BRASK_SHELTER_B1;
        ASSERT_TRUE(goBy({area::ShelterB1TransferTunnel, area::ShelterB1MainCorridor}));
        EXPECT_TRUE(isShut(area::ShelterB1ElevatorHall));
        ASSERT_TRUE(goThroughDoor(area::ShelterB1SterilizationRoom) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_STERILIZATION_SOLDIER_SCENE), isWithBrask ? WITH_BRASK : ALONE)
            << "he stays with the soldier";
        ASSERT_TRUE(useAction(TO_NORTH_HALL) && beFree());
        ASSERT_TRUE(goThroughDoor(area::ShelterB1PodAccessTunnel) && beFree());
    }
    void crossGantry() {
        // The door is named for one area, but the gantry is where she is awaited next, so trying
        // the door and arriving are checked apart.
        ASSERT_TRUE(tryDoor(area::ShelterR47));
        ASSERT_TRUE(goOnUntil([] { return isAt(area::ShelterB1PodServiceGantry); }));
        const auto isAcross = [] { return isAt(area::ShelterB1PodAccessTunnel); };
        // One wait may run out before the scene does. A wait that succeeds ends the chain, so the
        // second and third run only when needed.
        ASSERT_TRUE(goOnUntil(isAcross) || goOnUntil(isAcross) || goOnUntil(isAcross)) << "a long scene";
        ASSERT_TRUE(beFree());
        EXPECT_TRUE(isShut(area::ShelterB1SterilizationRoom));
        EXPECT_TRUE(isShut(area::ShelterR47));
    }
    void takePodDown() {
        enum Caption { POD = 1 };
        ASSERT_TRUE(useCaption(POD));
        ASSERT_TRUE(goOnUntil([] { return isAt(area::ShelterB2PodAccessTunnel); }) && beAlone());
        ASSERT_TRUE(tryDoor(area::ShelterR48));
        // Being in the room isn't enough: beatOskvar needs the battle to have begun.
        ASSERT_TRUE(goOnUntil([] { return isAt(area::ShelterR48) && isInBattle(); }));
    }
    void beatOskvar() {
        hitsTell = true;
        ASSERT_TRUE(fightsUntil(isWon));
        ASSERT_TRUE(goOnUntil([] { return mayWalk() && !sceneIsBattleActive(); }));
    }
    void useCard() {
        constexpr PlanAction BEFORE_SLOT = {.middle = {8210, 350}, .width = 400, .depth = 400};
        // She must stand within 200 of (8210, 350) each way. The turn comes second, because
        // walking there changes where she faces.
        ASSERT_TRUE(walkInto(BEFORE_SLOT) && turnTo(FACING_SOUTH));
        useKeyItem(INVENTORY_COLLECTION_ID_STILLERS_CARD);
        // This wait also proves that the card was used, as useKeyItem itself isn't checked.
        ASSERT_TRUE(goOnUntil([] { return isAt(area::ShelterB2PodBottom) && sceneIsBattleActive(); }));
    }
    void beatFlyingBoss() {
        mayBeUnseen = true; // it throws her about
        ASSERT_TRUE(beatsFlyingBoss());
        ASSERT_TRUE(goOnUntil([] { return isAt(area::VerdanceR31); })) << "she falls asleep";
        // The allowance is for this fight only, so it ends with it.
        mayBeUnseen = false;
    }
};
