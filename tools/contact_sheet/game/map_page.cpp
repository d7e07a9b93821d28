// The map of the tower: what she has seen, what is left, and a hint.
#include "contact_sheet/menu_shot.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/saved_slots.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/pads/pad.h"
#include "main/saves/savedata.h"
#include "stages/meridane/meridane_areas.h"

namespace {

// Writes the visited areas, the objective and an optional danger mark straight into the game's
// state, then opens the map and presses buttons on it. Each area is one bit, so SQUARE | HALLWAY |
// FOUNTAIN is 1 + 64 + 128 = 193. The state must be complete before the menu opens.
constexpr s32 SQUARE = 1 << 0, HALLWAY = 1 << 6, FOUNTAIN = 1 << 7, CAR_PARK = 1 << 18; // by area

/// `objective` 0 is that of a new game.
ContactShot _map(const char* name, s32 visitedAreas, const std::vector<u16>& buttons, s32 objective = 0,
                 s32 dangerousArea = 0) {
    return menuShot(name, [=](ContactMenu& game) {
        gGameFlagStageHeaders[1]->visitedAreas[0] = visitedAreas;
        objectiveSet(objective);
        // Without a saved slot for the area there is nothing to mark, and the map is shown as it
        // is.
        if (AreaSavedState* const state = areaSavedSlot(1, static_cast<u32>(dangerousArea))) {
            *state = {.variant = 1, .spawnFlags = AREA_SPAWN_MAP_MARK};
        }
        game.open(MENU_ROOT_MAP);
        game.press(buttons);
    });
}

// clang-format off
const ContactPage _gMap("map", {
    _map("the fountain", FOUNTAIN, {}),
    _map("three rooms are seen", SQUARE | HALLWAY | FOUNTAIN, {}),
    _map("the agency's page", CAR_PARK | FOUNTAIN, {PAD_RIGHT}),
    _map("a hint", FOUNTAIN | HALLWAY, {PAD_TRIANGLE}),
    menuShot("from the main screen", [](ContactMenu& game) {
        game.open();
        game.press({PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_CROSS});
        // Lets 60 frames pass with no button down, so the map has time to open before the picture.
        game.hold(0, 60);
    }),
    _map("a room that nobody has seen, one in danger", FOUNTAIN, {},
         OBJECTIVE_MERIDANE_TOWER_ENTERED, area::MeridaneFountain),
}, 3, ContactSource::PROGRAM);
// clang-format on

} // namespace
