// The balcony's sections, as the pictures of the room show them: what is broken is hidden, for good.
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/saltreach_motel_balcony/motel_balcony.h"

namespace {

// Turns batch numbers into a mask with one bit for each: batches(5, 6) is 1 << 5 | 1 << 6, or
// 0x60. Numbers must stay below 32. The fold has no value for an empty list, which is why rows
// without a batch say 0 instead of batches().
template <typename... Numbers> constexpr u32 batches(Numbers... numbers) {
    return ((1u << numbers) | ...);
}
// What one section looks like in one view. A section has a row for each view in which its sprites
// change, and rows that leave out the second mask lose nothing more at the second stage of damage.
struct SectionSprites {
    u8 section, view;
    u32 damaged; // a bit a batch: hidden from then on
    u32 damagedAgain = 0;
};
// clang-format off
constexpr SectionSprites _gSectionSprites[] = {
    {0, 9, 0, batches(6)}, {0, 10, batches(1), batches(11)}, {0, 11, batches(4), batches(6)}, {0, 20, batches(1), batches(2)}, {0, 23, batches(3), batches(1)}, {0, 25, batches(4), batches(10)}, {0, 26, batches(2), batches(11)}, {0, 30, batches(1), batches(7)}, {0, 31, batches(1), batches(7)}, {0, 32, batches(3), batches(2)}, {0, 35, batches(7), batches(11)},
    {1, 9, batches(13), batches(17)}, {1, 10, 0, batches(8)}, {1, 23, batches(4), batches(2)}, {1, 30, batches(5, 6), batches(8)}, {1, 35, batches(5), batches(10)}, {1, 37, batches(1), batches(4)},
    {2, 7, batches(3)}, {2, 8, batches(4)}, {2, 9, batches(11, 12)}, {2, 23, batches(8)}, {2, 26, batches(8, 9)}, {2, 14, batches(5, 6)},
    {3, 9, batches(4)}, {3, 10, batches(2)}, {3, 11, batches(1)}, {3, 25, batches(1, 5)}, {3, 26, batches(3)}, {3, 12, batches(1)}, {3, 31, batches(5)}, {3, 32, batches(4)}, {3, 35, batches(9)}, {3, 36, batches(5)},
    {4, 9, batches(5)}, {4, 10, batches(3)}, {4, 11, batches(2)}, {4, 25, batches(2, 6)}, {4, 26, batches(4)}, {4, 12, batches(2)}, {4, 30, batches(2)}, {4, 31, batches(3)}, {4, 32, batches(5)}, {4, 35, batches(8)}, {4, 36, batches(4)},
    {5, 9, batches(7, 8)}, {5, 10, batches(4)}, {5, 11, batches(3)}, {5, 23, batches(5)}, {5, 25, batches(3, 7)}, {5, 26, batches(5)}, {5, 12, batches(3)}, {5, 14, batches(4)}, {5, 30, batches(3, 4)}, {5, 31, batches(2)}, {5, 32, batches(6)}, {5, 38, batches(2)},
    {6, 9, batches(9)}, {6, 10, batches(5)}, {6, 23, batches(6)}, {6, 26, batches(6)}, {6, 12, batches(4)}, {6, 14, batches(3)}, {6, 35, batches(6)}, {6, 36, batches(3)}, {6, 37, batches(3)}, {6, 38, batches(4)},
    {7, 7, batches(1)}, {7, 8, batches(3)}, {7, 9, batches(10)}, {7, 10, batches(6)}, {7, 23, batches(7)}, {7, 26, batches(7)}, {7, 12, batches(5)}, {7, 14, batches(2)}, {7, 38, batches(3)},
    {8, 10, batches(7)}, {8, 14, batches(1)}, {8, 29, batches(7)}, {8, 35, batches(4)}, {8, 37, batches(2)}, {8, 38, batches(5)},
};
// clang-format on

template <typename... Batches> void _show(u8 view, bool isShown, Batches... numbers) {
    (sceneHideSprite(view, numbers, !isShown), ...);
}

/// Its shadow on the wall.
void _showShadow(bool first, bool second) {
    constexpr u8 VIEW = 22;
    // The two shadows are separate sprites of the same view, so showing one doesn't hide the
    // other. Both are set on each call for that reason.
    _show(VIEW, first, 1);
    _show(VIEW, second, 2);
}

} // namespace

// Brings the sprites of one section in line with a state and stores that state in its flag. The
// flag is what saltreachNightMotelBalconyRestoreSectionStates reads on the next visit.
void saltreachNightMotelBalconySetSectionState(s16 section, s16 state) {
    // A section outside the range has no flag: the sum at the end would reach a flag that belongs
    // to something else.
    if (section < 0 || section >= SALTREACH_BALCONY_SECTIONS) {
        return;
    }
    for (const SectionSprites& row : _gSectionSprites) {
        // Rows of other sections get an empty mask, so the loop below ends at once for them.
        const u32 all = row.section == section ? row.damaged | row.damagedAgain : 0;
        // Runs until no bit is left at or above the batch. For 0x60 it goes through batches 0 to 6
        // and stops at 7, where the shift gives 0.
        for (s32 batch = 0; all >> batch; batch++) {
            // In section 0, view 10, batch 1 goes at the first damage and batch 11 at the second.
            // A batch named in both masks would go at the first.
            const s32 hiddenFrom =
                row.damaged >> batch & 1 ? SALTREACH_BALCONY_DAMAGED : SALTREACH_BALCONY_DAMAGED_AGAIN;
            if (all >> batch & 1) {
                // The sprite is set either way, so a lower state brings it back. A fresh section
                // thus shows everything, whatever was hidden before.
                sceneHideSprite(row.view, batch, state >= hiddenFrom);
            }
        }
    }
    gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SECTION_0_STATE + section, state);
}

void saltreachNightMotelBalconyRestoreSectionStates() {
    // Each stored state goes through the setter, which hides the sprites and writes the same value
    // back, so calling this repeatedly changes nothing.
    for (s16 section = 0; section < SALTREACH_BALCONY_SECTIONS; section++) {
        saltreachNightMotelBalconySetSectionState(
            section,
            static_cast<s16>(gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SECTION_0_STATE + section)));
    }
}

// --- In its scenes

void saltreachNightMotelBalconyResetSceneSprites() {
    // View 17 starts with its sprites shown and loses them by step, while views 18 and 19 start
    // empty and gain theirs. Hence the opposite values here.
    _show(17, true, 2, 3);
    _show(18, false, 6, 7, 8, 9, 10);
    _show(19, false, 1, 2);
    _showShadow(false, false);
}

void saltreachNightMotelBalconyUpdateSceneSprites(u8 step) {
    const u8 view = gGameSession->location.view;
    if (view == 17) {
        // Step 0 takes away sprite 2 and any later step sprite 3. Nothing is shown again here, so
        // the reset has to come before the scene is run anew.
        _show(view, false, step ? 3 : 2);
    } else if (view == 18) {
        _show(view, true, 6, 7, 8, 9, 10);
    } else if (view == 19) {
        _show(view, true, step ? 1 : 2);
    }
    // The shadow's sprites belong to view 22, but view 19 sets them too, so they already fit the
    // step if view 22 follows. Step 1 shows the first, step 2 the second, and any other step
    // neither.
    if (view == 22 || view == 19) {
        _showShadow(step == 1, step == 2);
    }
}
