// Who plays the story in tests: she finds her way by the plans, reads or skips what is told, works panels,
// uses what she carries, and fights. A chapter is a class of its own, derived from her by `virtual`: so a
// test plays one chapter alone, and whole_game_test.cpp all of them in one game.
//
//     class CellarChapter : public virtual StoryPlayer {
//     public:
//         void play() {
//             playStory<CellarChapter>(*this, {{"the stairs", &CellarChapter::goDown},
//                                              {"the barrel", &CellarChapter::openBarrel}});
//         }
//
//     private: // its steps
//         void goDown() { ASSERT_TRUE(goThroughDoor(area::Cellar)); }
//         ...
//     };
//
// It begins where the one before ends, and sets nothing by itself: what it needs, she has found.
#pragma once

#include "actors/actor_143000/typist_fixture.h"
#include "main/memory/objectives.h"
#include "rooms/kit/panels/panel_pad_fixture.h"
#include "rooms/mine_mesa/mesa_fixture.h"
#include "rooms/shelter_b2_septic_tank/diver_fighter_fixture.h"
#include "rooms/shelter_r47/terminal_pad_fixture.h"
#include "tour/guide_fixture.h"
#include "tour/key_item_player_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"
#include "tour/runner_fixture.h"
#include "tour/saver_fixture.h"
#include "tour/story_fixture.h"

/// Whom she trusts in the shelter: it decides where she goes there, and which endings she can reach.
enum StoryWay : s32 { WAY_WITH_DARRO, WAY_WITH_TOBRIN };

class StoryPlayer
    : public Runner<MesaFighter<DiverFighter<Saver<Typist<TerminalPad<KeyItemUser<PanelPad<Guide>>>>>>>> {
protected:
    static s32 flag(s32 number) { return gameFlagGetNibble(number); }
    static s32 goal() { return objectiveNow(); }
    static bool has(s32 keyItem) { return inventoryHasCollectedBit(keyItem) != 0; }

    /// A moment later, and what follows the fight.
    bool seeWhatComes() {
        for (s32 times = 0; times != 2; times++) {
            hold(0, 60);
            if (!beFree()) {
                return false;
            }
        }
        return true;
    }

    /// For those who fight bosses: as easy as other fights of the story.
    bool hitsTell = false;

    /// As the chapter has begun.
    StoryState beforeChapter;

    // Beside `skips`, what chapters ask for:
    StoryWay way = WAY_WITH_DARRO;
    s32 ending = 1; // of three
    /// From her second game on she chooses a mode.
    bool hasWon = false;
    s32 mode = 0;
};
