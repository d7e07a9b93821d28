// The mine mesa as it is played: what happens there, and the views through which she walks.
#include "contact_sheet/played_show.h"
#include "main/models/angles.h"
#include "main/tasks/session.h"
#include "rooms/mine_mesa/mesa_fixture.h"
#include "rooms/mine_mesa/mine_mesa.h"

namespace {

// Plays the mesa in one run of eleven shots: the fight she watches, the talk at the mine's door,
// her walk after leaving the mine, and the companion's battle. Scenes are followed by waiting for
// the camera's view to change, and walks by going to fixed points. The order of looks must match
// the titles.
class MesaShow : public PlayedShow<MesaTest> {
public:
    void play() {
        arrive();
        lookIn(9);
        lookIn(10);
        lookIn(11);
        pressUntil(PAD_CROSS, mayWalk);
        lookIn(8);

        goTo(7400, 2400);
        turnTo(FACING_WEST);
        pressUntil(PAD_CROSS, [] { return gGameSession->eventState != 0; });
        lookIn(1);
        pressUntil(PAD_CROSS, [] { return gGameSession->location.view == 7; });
        look();
        // The talk has to be finished before the mesa is entered again.
        pressUntil(PAD_CROSS, mayWalk);

        // A copy, so that MESA itself keeps its variant and warp.
        GameLocationKey outOfMine = MESA;
        outOfMine.variant = 5; // nobody else is there
        outOfMine.warp = 2;
        enter(outOfMine);
        holdUntil(0, mayWalk);
        look();
        // Only a point on the way, with no shot; the three points below get one each.
        goTo(3300, 5900);
        for (const auto& [x, z] : {std::pair{6300, 5900}, {10300, 5600}, {10300, 1700}}) {
            goTo(x, z);
            look();
        }
        mine_mesa::playCompanionBattle();
        lookIn(6);
    }

private:
    /// Once the fade before it is over.
    void lookIn(u8 view) {
        holdUntil(0, [view] { return gGameSession->location.view == view; });
        hold(0, 60);
        look();
    }
};

const ContactPage _gMesa("mesa",
                         playedShots({"they come out of the sand", "nobody is out there", "he shoots them",
                                      "she looks round", "the mine's door", "they talk", "out of the mine",
                                      "behind the car", "to the east", "over the drop", "he leaves"},
                                     &MesaShow::play));

} // namespace
