// The way out of the shelter: the gate on the guardroom's screen, the film behind it, the soldiers' tent, and
// who waits at the heliport.
#include "actors/park_scenes.h"
#include "contact_sheet/played_show.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/tasks/session.h"
#include "stages/verdance/verdance_areas.h"

namespace {

class SurfaceShow : public PlayedShow<> {
public:
    // Each count serves twice, for the looks in the play method and for the names on the page, so
    // the two cannot drift apart.
    static constexpr s32 GATE_PICTURES = 6, DAY_PICTURES = 8, TENT_TEXTS = 30, FRIEND_TEXTS = 20,
                         DOG_TEXTS = 9;

    void playGate() {
        begin(placeIn(STAGE_VERDANCE, area::Shelter1fGuardroom, {.view = 2}));
        goTo(-9000, -5250);
        turnTo(FACING_SOUTH);
        press(PAD_CROSS);
        // Presses go on until the HUD is hidden, so the first picture belongs to the film and not
        // to the screen before it.
        pressUntil(PAD_CROSS, [] { return gGameSession->hideHud != 0; });
        lookEach(16, GATE_PICTURES);
    }
    void playDay() {
        begin(placeIn(STAGE_VERDANCE, area::Shelter1fBulwark, {.view = 3, .warp = 2}));
        // The flag is set once the new game has begun, since it must hold in that game, and before
        // she reaches the gate that depends on it.
        gameFlagSetNibble(GAME_FLAG_BULWARK_HELIPORT_UNBLOCKED, 1);
        goTo(-4300, 0);
        // Three quarters of a turn, at 4096 to the full one.
        turnTo(3072);
        press(PAD_CROSS);
        hold(0, 40);
        press(PAD_CROSS);
        press(PAD_CROSS);
        hold(0, 60);
        lookEach(24, DAY_PICTURES);
    }
    void playTent() {
        begin(placeIn(STAGE_SHELTER, area::ShelterB1ElevatorHall, {.view = 7, .warp = 4, .variant = 5}));
        enter(placeIn(STAGE_VERDANCE, area::Shelter1fTent, {.view = 2}));
        lookAtTexts(TENT_TEXTS);
    }
    void playFriend() {
        begin(placeIn(STAGE_VERDANCE, area::Shelter1fHeliport, {.view = 3, .warp = 2, .variant = 2}));
        // The conversation is started by a direct call, so she need not walk up to Orsk.
        actor260400StartHeliportConversation();
        lookAtTexts(FRIEND_TEXTS);
    }
    void playDog() {
        begin(placeIn(STAGE_SHELTER, area::ShelterB1ElevatorHall, {.view = 7, .warp = 4, .variant = 5}));
        // This must stand between the two places: after the new game, whose state it changes, and
        // before the heliport is entered, so that it is set when the heliport starts. That is why
        // the show begins in the elevator hall.
        gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_HELIPORT);
        enter(placeIn(STAGE_VERDANCE, area::Shelter1fHeliport, {.view = 3, .warp = 2, .variant = 2}));
        lookAtTexts(DOG_TEXTS);
    }

private:
    void begin(const GameLocationKey& start) {
        mayBeUnseen = true;
        startProgramWithBothDiscs();
        newGame(start);
    }
    void lookEach(s32 frames, s32 times) {
        for (s32 i = 0; i != times; i++) {
            // Looks first and waits afterwards, so the first picture is immediate: the gate's six
            // come at 0, 16, 32, 48, 64 and 80 frames.
            look();
            hold(0, frames);
        }
    }
};

std::vector<std::string> _names(const std::string& what, s32 count) {
    std::vector<std::string> names;
    // Counts from 1, so "the gate" with 6 gives "the gate 1" to "the gate 6".
    for (s32 i = 1; i <= count; i++) {
        names.push_back(what + " " + std::to_string(i));
    }
    return names;
}
const ContactPage _gPages[] = {
    {"surface gate", playedShots(_names("the gate", SurfaceShow::GATE_PICTURES), &SurfaceShow::playGate)},
    {"surface day", playedShots(_names("the day", SurfaceShow::DAY_PICTURES), &SurfaceShow::playDay)},
    {"surface tent", playedShots(_names("the tent", SurfaceShow::TENT_TEXTS), &SurfaceShow::playTent)},
    {"surface friend", playedShots(_names("Orsk", SurfaceShow::FRIEND_TEXTS), &SurfaceShow::playFriend)},
    {"surface dog", playedShots(_names("Brask", SurfaceShow::DOG_TEXTS), &SurfaceShow::playDog)},
};

} // namespace
