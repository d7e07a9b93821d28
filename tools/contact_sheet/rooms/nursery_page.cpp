// The nursery as it is seen: they talk, it rings, and they flee; then the growth room's fog.
#include "contact_sheet/played_show.h"
#include "gameplay/areas/room.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "stages/verdance/verdance_areas.h"

namespace {

// Plays the nursery's talk, the flight and the growth room's fog in one run. These counts drive
// the loops and also size the page's list of names: 10 + 1 + 12 + 3 makes 26 shots, the single one
// being taken when she may first walk.
constexpr s32 ARRIVAL = 10, FLIGHT = 12, FOG = 3;

class NurseryShow : public PlayedShow<> {
public:
    void play() {
        continueGame("the nursery");
        watch(ARRIVAL, 3, 60);
        pressUntil(PAD_START, mayWalk);
        look();
        gameFlagSetNibble(GAME_FLAG_B6_NURSERY_TALK_COUNT, 1);
        // Lives until play returns, so the address sent to the room's task stays valid through the
        // whole flight.
        const DirectionActionRequest door = {.actionId = 3};
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), DIRECTION_MESSAGE_ROOM_ACTION,
                            taskMessageWord(&door), 0);
        watch(FLIGHT, 1, 85);
        pressUntil(PAD_START, [] { return gGameSession->location.area == area::ShelterB6GrowthRoom; });
        for (s32 shot = 0; shot != FOG; shot++) {
            // The first shot comes after 200 frames and the others 1100 apart, as the fog changes
            // slowly.
            hold(0, shot ? 1100 : 200);
            look();
        }
    }

private:
    void watch(s32 shots, s32 texts, s32 frames) {
        for (s32 shot = 0; shot != shots; shot++) {
            for (s32 text = 0; text != texts; text++) {
                press(PAD_CROSS);
                // The frames are shared out among the texts: 60 over 3 gives 20 after each press.
                // A remainder is dropped.
                hold(0, frames / texts);
            }
            look();
        }
    }
};

const ContactPage _gNursery("nursery",
                            playedShots(std::vector<std::string>(ARRIVAL + 1 + FLIGHT + FOG, "the nursery"),
                                        &NurseryShow::play));

} // namespace
