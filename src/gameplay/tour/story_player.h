// Who plays the story in tests: she finds her way by the plans, reads or skips what is told, works panels,
// uses what she carries, and fights. A chapter is a class of its own, derived from her by `virtual`: so a test
// plays one chapter alone, and another one all of them in one game.
#pragma once

#include "gameplay/tour/guide_fixture.h"
#include "gameplay/tour/key_item_player_fixture.h"
#include "gameplay/tour/player_fixture.h"
#include "gameplay/tour/reader_fixture.h"
#include "gameplay/tour/story_fixture.h"
#include "rooms/kit/panel_pad_fixture.h"
#include "rooms/shelter_b2_septic_tank/diver_fighter_fixture.h"

class StoryPlayer : public DiverFighter<KeyItemUser<PanelPad<Guide<Reader<PlayerTest>>>>> {
protected:
    static s32 flag(s32 number) { return gameFlagGetNibble(number); }
};
