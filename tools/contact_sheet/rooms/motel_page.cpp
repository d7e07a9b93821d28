// The motel by night: its cash register, and the loft, where glass rains and stalkers drop in.
#include "contact_sheet/played_show.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/place_in.h"
#include "main/models/angles.h"
#include "main/saves/savedata.h"
#include "rooms/kit/panels/panel_pad_fixture.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// Plays the motel by night for three pages: the lobby's register and the call after it, the loft's
// telescope, and the loft once the can is taken. Each public play starts its own new game, while
// call only carries on from openRegister and relies on the state that leaves. The first two plays
// wait for chosen moments, but the loft is shot at a fixed step because its action runs on without
// her. This angle is handed to turnTo like the FACING constants.
constexpr s32 SOUTH_WEST = 2560;

class MotelShow : public PlayedShow<PanelPad<PlayerTest>> {
public:
    void openRegister() {
        constexpr s32 KEYS[][2] = {{18, 33}, {-38, 5}, {18, -51}, {-10, -23}, {-10, -51}};
        mayBeUnseen = true;
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelLobby, {.view = 2}));
        goTo(3150, 2740);
        turnTo(FACING_EAST);
        press(PAD_CROSS);
        hold(0, 30);
        look();
        choose(-38, 5);
        hold(0, 40);
        look();
        readOn();
        // The five keys are pressed one after another without a look, so one shot shows the whole
        // entry; the point after it is pressed for the next shot.
        for (const auto& [x, y] : KEYS) {
            point(x, y);
            press(PAD_CROSS);
        }
        hold(0, 10);
        look();
        point(67, 61);
        press(PAD_CROSS);
        hold(0, 60);
        look();
        call();
    }
    /// The register's digits have lain where the call's letters are.
    void call() {
        // She has to be out of the register before she can walk, and goes in two legs, first along
        // z and then along x.
        pressUntil(PAD_CROSS, mayWalk);
        goTo(3000, 1750);
        goTo(4430, 1750);
        turnTo(FACING_NORTH);
        press(PAD_CROSS);
        readOn();
        hold(0, 20);
        press(PAD_CROSS);
        for (s32 i = 0; i != 3; i++) {
            hold(0, 110);
            look();
        }
    }
    void lookThroughTelescope() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelLoft, {.view = 2, .variant = 3}));
        look();
        goTo(3000, 1000);
        // The loft is entered again with another variant, so the first shot of this play shows a
        // different state from the other three.
        enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelLoft, {.view = 2, .variant = 4}));
        goTo(-1100, 1000);
        turnTo(FACING_NORTH);
        press(PAD_CROSS);
        hold(0, 60);
        look();
        press(PAD_RIGHT);
        press(PAD_LEFT);
        press(PAD_CROSS);
        hold(0, 60);
        look();
        readOn();
        press(PAD_CROSS);
        hold(0, 60);
        look();
    }
    void takeCan() {
        mayBeUnseen = true;
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelLoft, {.view = 2}));
        goTo(3000, 1000);
        goTo(-1500, 1000);
        goTo(-4000, 900);
        goTo(-4700, -900);
        turnTo(SOUTH_WEST);
        look();
        pressUntil(PAD_CROSS,
                   [] { return inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_JERRY_CAN) != 0; });
        // The press is part of the condition, so the button is pressed anew at every check until
        // the saved location shows view 8.
        holdUntil(0, [this] {
            press(PAD_CROSS);
            return gMcSaveData[0].state.location.view == 8;
        });
        // Starts at 1 because the look before the can was taken is already the first shot. The
        // other 19 are 7 frames apart, so the last comes 126 held frames after the second.
        for (s32 i = 1; i != SHOTS; i++) {
            look();
            hold(0, STEP);
        }
    }
    // The page's frame names are made from the same two numbers, so both can be changed here
    // alone.
    static constexpr s32 SHOTS = 20, STEP = 7;
};

const ContactPage _gRegister("register", playedShots({"the register", "examined", "1958", "its drawer",
                                                      "it rings", "a call", "and on"},
                                                     &MotelShow::openRegister)),
    _gTelescope("telescope",
                playedShots({"later", "a question", "looks", "again"}, &MotelShow::lookThroughTelescope)),
    _gLoft("loft",
           playedShots(contactFrameNames("the loft, ", MotelShow::SHOTS, MotelShow::STEP),
                       &MotelShow::takeCan),
           5);

} // namespace
