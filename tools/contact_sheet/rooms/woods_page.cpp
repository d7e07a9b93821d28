// The island's woods and the board of the shrine, as they are played.
#include "contact_sheet/played_show.h"
#include "gameplay/areas/area.h"
#include "gameplay/scenes/scene.h"
#include "rooms/kit/panels/panel_pad_fixture.h"
#include "tour/guide_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// Plays stretches of the game through the pad and photographs them on the way. Each play() starts
// a new game or continues one from a named point, then mixes input and waiting with calls of
// look(). The pages at the end hand play() to playedShots() together with a list of captions.
// Captions and pictures are paired by order, so each list has one caption for each look() its show
// makes: eight, nine and four. Whoever adds or moves a look() must change the list as well.
class ShrineShow : public PlayedShow<PanelPad<Guide>> {
public:
    void play() {
        constexpr u8 VIEW_BOARD = 11;
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_VERDANCE, area::VerdanceShrine, {.view = 8}));
        useAction(1);
        // No button is held here: the game itself has to reach view 11 before the board can be
        // pointed at.
        holdUntil(0, [] { return gMcSaveData[0].state.location.view == VIEW_BOARD; });
        choose(middle(3), middle(2));
        hold(0, 40);
        look();
        readOn();
        // Each cell borders on the one pressed before it, even across the two calls (6, then 7),
        // so neither the order nor a single cell can be changed alone.
        slide({14, 13, 12, 8, 4, 5, 6});
        look();
        slide({7, 3, 2, 1, 5, 6, 10, 14, 13, 12, 8, 4, 5, 1, 0, 4, 5, 6, 7, 11, 15});
        hold(0, 20);
        look();
        for (s32 i = 0; i != 5; i++) {
            hold(0, 45);
            look();
        }
    }

private:
    // Lines are 32 apart and centred on 0: 0 gives -48, 1 gives -16, 2 gives 16 and 3 gives 48.
    static s32 middle(s32 line) { return -48 + 32 * line; }
    void slide(std::initializer_list<s32> cells) {
        for (const s32 cell : cells) {
            // Cells count along the rows, four to a row: 14 is column 2 of row 3, so the pointer
            // goes to 16, 48.
            point(middle(cell % 4), middle(cell / 4));
            press(PAD_CROSS);
        }
    }
};

class ForestShow : public PlayedShow<Guide> {
public:
    void play() {
        continueGame("the forest");
        goTo(3800, 0);
        hold(0, 40);
        look();
        press(PAD_CROSS);
        press(PAD_CROSS);
        for (s32 i = 0; i != 6; i++) {
            hold(0, 45);
            look();
        }
        goOnUntil(sceneIsBattleActive);
        hold(0, 30);
        look();
        beAlone();
        look();
    }
};

class BrookShow : public PlayedShow<Guide> {
public:
    void play() {
        continueGame("the woodland path");
        hold(0, 100);
        useAction(1);
        goOnUntil(sceneIsBattleActive);
        hold(0, 20);
        look();
        beAlone();
        useAction(3);
        beAlone();
        walkInto({.middle = {4800, 2000}, .width = 500, .depth = 500});
        look();
        walkInto({.middle = {4800, 1300}, .width = 500, .depth = 500});
        look();
        walkInto({.middle = {4800, 700}, .width = 500, .depth = 500});
        look();
    }
};

const ContactPage _gShrine("shrine board",
                           playedShots({"its text", "moved", "a column", "something falls", "it falls",
                                        "it lands", "beetles", "the fight"},
                                       &ShrineShow::play),
                           4);
const ContactPage _gForest("forest",
                           playedShots({"the forest", "something falls", "the scene", "the scene",
                                        "the scene", "the scene", "the scene", "the fight", "afterwards"},
                                       &ForestShow::play),
                           3);
const ContactPage
    _gBrook("brook", playedShots({"an ambush", "the bank", "in the brook", "the middle"}, &BrookShow::play),
            2);

} // namespace
