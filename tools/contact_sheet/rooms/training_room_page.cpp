// The training room: its stinger behind its shield, with fireballs and beams, in its charge and its strike,
// and what is left of the machines.
#include "actors/actor_105100/training_stinger.h"
#include "contact_sheet/played_show.h"
#include "gameplay/scripts/cap_player.h"
#include "rooms/shelter_b6_training_room/training_room.h"
#include "tour/reader_fixture.h"

namespace {

using namespace actor_105100;

class TrainingRoomShow : public PlayedShow<Reader> {
public:
    void play() {
        mayBeUnseen = true;
        // Without the saved game there is no stinger to give orders to, so the show ends with no
        // pictures.
        if (!continueGame("the training room")) {
            return;
        }
        lookAfter(130);
        gSceneCombatState.pairedEnemySignals |= SCENE_COMBAT_PAIRED_HEAL_READY;
        lookAfter(24);
        orders(CALLS_FIREBALLS);
        // Waits for the stinger's own state, not a frame count, so the picture of the fireballs
        // leaving does not depend on how long they gather.
        waitFor([] { return stinger().call == FIREBALLS_LEAVE; });
        lookAfter(1);
        lookAfter(42);
        lookAfter(16);
        for (const BeamPattern pattern : {BEAM_PAIR, BEAM_TRIPLE}) {
            orders(CALLS_BEAMS);
            // The pattern is written two frames after the order, so it replaces whatever the
            // action may have chosen on starting.
            hold(0, 2);
            stinger().pattern = pattern;
            // Only the first round pictures the opening ring. The two rounds thus give three
            // pictures: the ring, two beams and three beams.
            if (pattern == BEAM_PAIR) {
                lookAfter(70);
            }
            waitFor([] { return stinger().called > 0; });
            lookAfter(22);
        }
        orders(CHARGES);
        lookAfter(120);
        // All three conditions are needed to single out the blow: frame 12 also occurs in other
        // steps and clips.
        waitFor([] { return stinger().isCharging && stinger().step == 2 && stinger().rig.frame == 12; });
        lookAfter(2);
        lookAfter(12);
        for (const u8 machine : {0, 1}) {
            shelterB6TrainingRoomSetPartDestroyedSprites(machine, 1);
        }
        lookAfter(60);
        goTo(600, 7000);
        goTo(600, 8600);
        lookAfter(20);
        // Health goes to zero and the action is entered by hand, so the defeat begins at a known
        // frame without a shot.
        nearestEnemy()->hp = 0;
        stinger().enter(IS_BEATEN);
        lookAfter(50);
        lookAfter(32);
    }

private:
    // Looks the stinger up afresh at each call and falls back on the task that orders remembered
    // when no enemy is found. An order must therefore have been given before the enemy can drop
    // out of nearestEnemy.
    static Work& stinger() { return workOf<Work>(nearestEnemy() ? nearestEnemy()->task : mTask); }
    void orders(Action action) {
        // Remembered while the enemy can still be found; stinger() relies on it later.
        mTask = nearestEnemy()->task;
        stinger().enter(action);
    }
    template <typename Condition> void waitFor(Condition isMet) {
        holdUntil(0, [=] {
            // Health is refilled at each check, so a long wait under fire does not end with her
            // death.
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            return isMet();
        });
    }
    void lookAfter(s32 frames) {
        // Refilled once before the wait, which suits the short spans here, 130 frames at the
        // longest.
        gPlayerStatus.hp = gPlayerStatus.hpMax;
        hold(0, frames);
        look();
    }

    static inline const Task* mTask;
};

/// What follows the fights: Yrel goes, Darro comes, and a movie leads to the nursery.
class AfterFightShow : public PlayedShow<Reader> {
public:
    // Used for both the looks and the names on the pages below, as play takes the same number.
    static constexpr s32 IN_CORRIDOR = 10, IN_TRAINING_ROOM = 28;

    void playCorridor() { play("the sixth basement", IN_CORRIDOR); }
    void playTrainingRoom() { play("the training room", IN_TRAINING_ROOM); }

private:
    void play(const char* game, s32 shots) {
        mayBeUnseen = true;
        if (!continueGame(game)) {
            return;
        }
        hold(0, 130);
        // One point of health is left, so the fight is ended by a real hit and the scene follows
        // as it would in play.
        nearestEnemy()->hp = 1;
        // The maximum is raised together with the health, so that the two agree.
        gPlayerStatus.hp = gPlayerStatus.hpMax = 9999;
        shootAll();
        // Counting starts once the scene has taken over, so the first look falls 30 frames into
        // it.
        goOnUntil([] { return capIsBusy() != 0; });
        for (s32 shot = 0; shot != shots; shot++) {
            hold(0, 30);
            look();
            press(PAD_CROSS);
        }
    }
};

const ContactPage
    _gAfterCorridor("after the corridor",
                    playedShots(std::vector<std::string>(AfterFightShow::IN_CORRIDOR, "Yrel backs off"),
                                &AfterFightShow::playCorridor));
const ContactPage _gAfterTrainingRoom("after the training room",
                                      playedShots(std::vector<std::string>(AfterFightShow::IN_TRAINING_ROOM,
                                                                           "Yrel goes, Darro comes"),
                                                  &AfterFightShow::playTrainingRoom));

const ContactPage _gTrainingRoom("training room",
                                 playedShots({"its shield", "it is healed", "fireballs gather", "they leave",
                                              "they dive", "the ring opens", "two beams", "three beams",
                                              "it charges", "it strikes", "the bands rise", "broken machines",
                                              "from the north", "it is beaten", "it falls"},
                                             &TrainingRoomShow::play));

} // namespace
