// The incinerator as it is played: its glutton comes in and drives her to the pit, in each of its ends; later
// others leap from the walls, and she burns.
#include "contact_sheet/played_show.h"
#include "gameplay/scenes/scene.h"
#include "main/tasks/session.h"
#include "rooms/shelter_b3_garbage_incinerator/garbage_incinerator.h"
#include "shared/creatures/glutton/glutton.h"
#include "shared/kit/creature.h"

#include <algorithm>

using namespace glutton;
using namespace garbage_incinerator;

namespace {

// Plays the incinerator six times, each run from a fresh program, and joins all the pictures on
// one page. The runs share a few helpers: stayNear keeps her alive in a spot until the glutton or
// the lift has come far enough, watchScene takes pictures of an event at given frames, and
// bringItDown leads through the descent with which two of the runs begin. Some turns are set off
// by writing to the game's state, such as the glutton's life or sceneClock, and then letting the
// frames run.
constexpr s32 WAVES = 16, FRAMES_BETWEEN = 36;

class IncineratorShow : public PlayedShow<> {
public:
    void playWaves() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SHELTER, area::ShelterB3GarbageIncinerator,
                        {.view = 2, .roomState = 4, .warp = 3, .variant = 2}));
        goTo(3400, -4200);
        for (s32 i = 0; i != WAVES; i++) {
            // Filled again before each picture, since she stands among them for 16 times 36
            // frames, 576 in all, and has to last until the end.
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            look();
            hold(0, FRAMES_BETWEEN);
        }
    }

    void playEntrance() {
        startProgramWithBothDiscs();
        beginGame(placeIn(STAGE_SHELTER, area::ShelterB3GarbageIncinerator, {.view = 2, .warp = 3}));
        watchScene({20, 80, 110, 150, 190, 215, 250, 285, 310, 370, 400});
        goTo(7500, -2000);
        look();
    }

    void playPitShuts() {
        bringItDown();
        goTo(17200, -22300);
        watchScene({100, 160, 230, 270, 330, 390, 450, 490, 640, 700});
        goTo(14000, -13000);
        look();
    }
    void playDeathOnLift() {
        bringItDown();
        dies();
        watchScene({20, 80, 140, 200, 300});
        hold(0, 60);
        look();
    }
    void playDeathOnWay() {
        startProgramWithBothDiscs();
        newGame(
            placeIn(STAGE_SHELTER, area::ShelterB3GarbageIncinerator, {.view = 2, .warp = 3, .variant = 10}));
        stayNear(13600, -8500, [] { return it().phase == 1; });
        goTo(13600, -3600);
        dies();
        for (const s32 frames : {60, 60, 60, 160, 160, 100, 60, 30}) {
            hold(0, frames);
            look();
        }
    }
    void playFire() {
        startProgramWithBothDiscs();
        newGame(
            placeIn(STAGE_SHELTER, area::ShelterB3GarbageIncinerator, {.view = 2, .warp = 3, .variant = 3}));
        // Set between the new game and the second entry, so that the room is entered with it; 45
        // takes its place just before the pictures.
        gGameSession->sceneClock = 200;
        enter(placeIn(STAGE_SHELTER, area::ShelterB3GarbageIncinerator,
                      {.view = 2, .roomState = 4, .warp = 3, .variant = 3}));
        goTo(2000, -2500);
        gGameSession->sceneClock = 45;
        for (s32 i = 0; i != 8; i++) {
            hold(0, 40);
            look();
        }
    }

private:
    // Looked up anew at each use, and static, so that the conditions can call it without capturing
    // the show. Actor 0 must be there.
    static Work& it() { return workOf<Work>(sceneFindPlacedActor(0)); }
    static void dies() { enemyOf(sceneFindPlacedActor(0))->hp = 0; }

    template <typename Condition> void stayNear(s32 x, s32 z, Condition isMet) {
        // In each of up to 400 rounds she is healed and sent back to the spot, and the wait then
        // lasts at most one frame in the state BREATHES and ten in others. If the condition holds
        // already, nothing is done; if the rounds run out, the method returns all the same.
        for (s32 times = 400; !isMet() && times > 0; times--) {
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            goTo(x, z);
            holdUntil(0, isMet, it().state == BREATHES ? 1 : 10);
        }
    }
    /// A picture at each of its stops.
    void bringItDown() {
        startProgramWithBothDiscs();
        newGame(
            placeIn(STAGE_SHELTER, area::ShelterB3GarbageIncinerator, {.view = 2, .warp = 3, .variant = 10}));
        const auto has = [](s16 phase) { return [phase] { return it().phase >= phase; }; };
        stayNear(14000, -8500, has(1));
        look();
        stayNear(14000, -13900, has(3));
        look();
        goTo(17280, -14300);
        holdUntil(
            0, [] { return gGameSession->incineratorDescentPhase == LIFT_IS_UP; }, 500);
        look(); // it rises
        stayNear(17200, -14300, [] { return gGameSession->incineratorDescentPhase == LIFT_IS_UP; });
        look();
        stayNear(14000, -22500, has(4));
        enemyOf(sceneFindPlacedActor(0))->hp = 1900;
        stayNear(14000, -22500, has(6));
        look();
        stayNear(14000, -22800, [] { return gGameSession->incineratorDescentPhase == LIFT_IS_SUNK; });
        look();
    }
    /// By the frames of the scene.
    void watchScene(const std::vector<s32>& frames) {
        holdUntil(0, [] { return gGameSession->eventState != 0; });
        for (s32 frame = 0; gGameSession->eventState && frame != 3000; frame++) {
            // The picture comes before the step, so 20 means twenty frames held since the event
            // was noticed. A number beyond the event's end gives no picture and would leave the
            // page short.
            if (std::ranges::find(frames, frame) != frames.end()) {
                look();
            }
            // The button is down for one frame in sixty, at 59, 119 and so on, so each time counts
            // as a new press.
            hold(frame % 60 == 59 ? PAD_CROSS : 0);
        }
    }
};

std::vector<ContactShot> _shots() {
    const struct {
        const char* name;
        // The numbers must agree with the calls of look: the 17 of the pit are 6 stops in
        // bringItDown, 10 frames of the scene and one picture afterwards.
        size_t pictures;
        void (IncineratorShow::*play)();
    } SHOWS[] = {{"the glutton comes in", 12, &IncineratorShow::playEntrance},
                 {"the pit shuts over it", 17, &IncineratorShow::playPitShuts},
                 {"it dies on the lift", 12, &IncineratorShow::playDeathOnLift},
                 {"it dies on its way", 8, &IncineratorShow::playDeathOnWay},
                 {"others leap from the walls", WAVES, &IncineratorShow::playWaves},
                 {"she burns", 8, &IncineratorShow::playFire}};
    std::vector<ContactShot> shots;
    for (const auto& show : SHOWS) {
        std::ranges::move(playedShots(std::vector<std::string>(show.pictures, show.name), show.play),
                          std::back_inserter(shots));
    }
    return shots;
}
const ContactPage _gIncinerator("incinerator", _shots());

} // namespace
