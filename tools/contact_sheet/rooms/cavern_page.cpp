// The mine's cavern as it is played: the beast comes out of the dark, burns, rises and falls, and four fires
// take the dark away.
#include "contact_sheet/played_show.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "stages/shelter/shelter_areas.h"

#include <initializer_list>

namespace {

// One run through both halves of the fight and the quiet cavern afterwards. It takes 39 pictures,
// and _names() has to list as many in the same order.
class CavernShow : public PlayedShow<> {
public:
    void play() {
        mayBeUnseen = true;
        startProgramWithBothDiscs();
        beginGame(placeIn(STAGE_SHELTER, area::MineCavern, {.view = 2}));
        lookEach(9, 55);
        pressUntil(PAD_CROSS, isFree);
        lookEach(2, 200);

        // The first defeat: the beast burns and then hunts again. The second one below ends the
        // fight.
        beatIt();
        lookEach(10, 60);
        pressUntil(PAD_CROSS, isFree);
        lookEach(1, 60);
        // One bit for each fire: 1, 3 and 15 are one, two and all four of them.
        for (const s32 burst : {1, 3, 15}) {
            gameFlagSetNibble(GAME_FLAG_MINE_CAVERN_TARGETS_DESTROYED, burst);
            lookEach(1, 90);
        }
        beatIt();
        lookEach(6, 70);
        hold(0, 120);
        pressUntil(PAD_CROSS, mayWalk); // she reads what it brought
        enter(placeIn(STAGE_SHELTER, area::MineCavern, {.view = 2, .roomState = 2, .variant = 4}));
        // The first pair names the type for the others. The points make a round: out along the
        // high z, back along the low.
        for (const auto& [x, z] : {std::pair{1500, 4600},
                                   {5500, 7200},
                                   {11200, 7200},
                                   {17000, 6700},
                                   {17000, 2200},
                                   {13000, 1900},
                                   {8000, 1900},
                                   {3000, 1700}}) {
            goTo(x, z);
            lookEach(1, 30);
        }
    }

private:
    static bool isFree() { return !gGameSession->eventState && !capIsBusy(); }
    void lookEach(s32 count, s32 frames) {
        for (s32 i = 0; i != count; i++) {
            // Refilled before each wait, so that the beast can't end the run while she just stands
            // there.
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            hold(0, frames);
            // Cross is pressed only during an event, where it moves the texts on; in the fight it
            // would be an action of hers.
            if (gGameSession->eventState) {
                press(PAD_CROSS);
            }
            look();
        }
    }
    // Tells the room's task what it would hear from a beaten beast, so no shot has to be fired.
    static void beatIt() {
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_ACTOR_EVENT, 0, 0);
    }
};

// Each line answers to one lookEach() or loop of play() and has its count.
std::vector<std::string> _names() {
    std::vector<std::string> names;
    const auto add = [&names](const char* what, s32 count) {
        for (s32 i = 1; i <= count; i++) {
            names.push_back(std::string(what) + " " + std::to_string(i));
        }
    };
    add("she comes in", 9);
    add("it hunts", 2);
    add("it burns", 10);
    add("it hunts again", 1);
    add("fires", 3);
    add("it is over", 6);
    add("by four fires", 8);
    return names;
}
const ContactPage _gCavern("mine cavern", playedShots(_names(), &CavernShow::play));

} // namespace
