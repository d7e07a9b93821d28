/*
 * Picks the caption for the cabinet and the flares for the lamps. Both are read from the game's
 * flags at each call and nothing is kept here, so a change shows at the next call.
 */
#include "rooms/saltreach_cellar/cellar.h"

#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/lights/room_effects.h"

namespace {

constexpr SVECTOR _gLampPoints[] = {
    {2000, -2330, 2200, 0}, {5000, -2330, 2200, 0}, {8300, -2330, 3190, 0}, {8300, -2330, 200, 0}};
constexpr GlowRow _flare(u8 view, u8 point) {
    return {.view = view, .shape = GLOW_FLARE, .point = point, .texture = 1, .scale = 640};
}
constexpr GlowRow _gFlares[] = {_flare(2, 0), _flare(2, 1), _flare(3, 2), _flare(3, 3)};

} // namespace

s32 cellar::command(s32 number) {
    constexpr s32 CABINET = 13, CAPTION_OWNED = 4, CAPTION_OPEN = 14, TEXTS_BEFORE = 2;
    if (number != CABINET) {
        return 0;
    }
    // The first two texts, at counts 0 and 1, leave it shut; from 2 on, the inventory decides
    // between the other captions.
    const bool isShut = gameFlagGetNibble(GAME_FLAG_CELLAR_P08_TEXT_COUNT) < TEXTS_BEFORE;
    capRunCommandWithTransition(isShut                                            ? CABINET
                                : inventoryIsItemLimitReached(INVENTORY_ITEM_P08) ? CAPTION_OWNED
                                                                                  : CAPTION_OPEN);
    return 0;
}

void cellar::drawFlares(Task* effects) {
    // Only the value 1 lights the lamps; otherwise the effects still run, with no glows.
    const bool areOn = gameFlagGetNibble(GAME_FLAG_UNDERPASS_SWITCH_2) == 1;
    roomEffectsRun(effects, {.glows = areOn ? _gFlares : GlowRows(), .points = _gLampPoints});
}
