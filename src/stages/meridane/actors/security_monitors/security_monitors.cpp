// Whom the security room's cameras show: a soldier who stands idle, and Orsk, who walks out of the picture.
// Each is seen on his own channel alone, and in grey.
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/models/tmd_stream.h"
#include "rooms/kit/views.h"
#include "shared/clips/clip_list.h"
#include "shared/clips/clip_rig.h"
#include "shared/kit/creature.h"
#include "shared/kit/creature_states.h"
#include "shared/moves/contact.h"
#include "stages/meridane/actors/tower_figures.h"
#include "stages/meridane/rooms/security_room/security_room.h"
#include "vantic/libgpu.h"

#include <algorithm>

using namespace security_room;

namespace {

constexpr s32 PARTS = 20;
CY_MODEL("actor_310600", _gOrskBody, PARTS);
CY_MODEL("east_elevator_hall_swat_member", _gSwatMember2Body, PARTS);
CLIP_LIST(_gOrskAnimationSets, "security_monitors", PARTS, _gOrskWalkClip);
CLIP_LIST(_gSwatAnimationSets, "security_monitors", PARTS, _gMeridaneSecurityRoomSwatMonitorIdleClip);

// --- His palettes turn grey, in three frames: they are read, changed and written back.

enum GreyStep : u8 { GREY_READS, GREY_CONVERTS, GREY_WRITES, GREY_IS_DONE };

// Lives in the figure's work because the colours have to last from the frame that reads them to
// the one that writes them.
struct GreyPalettes {
    GreyStep step;
    u16 colors[2][256];
};

// Gives all three channels the value of the brightest. A channel has 5 bits, and multiplying by
// 0x421 (1 + 32 + 1024) copies a value into each: red 10, green 20, blue 5 gives 20 * 0x421 =
// 0x5294, and 0xD294 with the top bit. That bit matters for black: a texel of 0 would not be
// drawn, while 0x8000 is black.
u16 _greyOf(u16 color) {
    constexpr u16 OPAQUE_BLACK = 0x8000, CHANNEL = 31, ALL_CHANNELS = 0x421;
    const s32 brightest = std::max({color & CHANNEL, color >> 5 & CHANNEL, color >> 10 & CHANNEL});
    return static_cast<u16>(brightest * ALL_CHANNELS | OPAQUE_BLACK);
}

/// Two rows of video memory, from `row` on.
void _turnGrey(GreyPalettes& palettes, s16 row) {
    // Two rows a figure: 249 and 250 for the soldier, 247 and 248 for Orsk, so neither touches the
    // other's palettes.
    const RECT place = {0, row, 256, 2};
    // One step a call, and one call a frame. From the fourth call on nothing is left to do.
    switch (palettes.step) {
    case GREY_READS:
        StoreImage2(&place, palettes.colors);
        palettes.step = GREY_CONVERTS;
        break;
    case GREY_CONVERTS:
        for (u16(&colors)[256] : palettes.colors) {
            std::ranges::transform(colors, colors, _greyOf);
        }
        palettes.step = GREY_WRITES;
        break;
    case GREY_WRITES:
        LoadImage2(&place, palettes.colors);
        palettes.step = GREY_IS_DONE;
        break;
    case GREY_IS_DONE:
        break;
    }
}

/// So do the colours of faces without a texture: the model is this module's own copy.
void _turnFacesGrey(const TmdSource& body) {
    // A source without a stream has no faces to visit.
    if (!body.stream) {
        return;
    }
    tmdVisitRecords(body.stream, [](u32* record) {
        const TmdElement element = tmdElement(*record);
        for (u32 i = 0; i != tmdRecordCount(record); i++) {
            // Skips the record's header, then i elements of equal stride, to reach the first
            // colour word of this element.
            u32* const colors =
                record + TMD_RECORD_HEADER_WORDS + i * tmdRecordStride(record) + element.colorWord;
            std::transform(colors, colors + element.colors, colors, [](u32 color) {
                constexpr u32 CODE = 0xFF000000, ALL_CHANNELS = 0x010101;
                // The top byte is the drawing code and has to survive; the other three take the
                // brightest channel. 0x20403010 becomes 0x20404040. A second pass over the same
                // model changes nothing, as grey stays as it is.
                const u32 brightest = std::max({color & 255, color >> 8 & 255, color >> 16 & 255});
                return (color & CODE) | brightest * ALL_CHANNELS;
            });
        }
        return true;
    });
}

// --- What both do

struct Figure {
    ModelLight light;
    ClipRig rig;
    AnimationSlot slots[PARTS];
    u8 poses[PARTS][16];
    GreyPalettes palettes;
    s16 walked; // frames; 0 until his channel has been watched
};

void _show(Task* task, u8 view) {
    // Replaces all the flags, and has to be called every frame, since the channel may change at
    // any time.
    task->extra.tmd->flags = viewGetMappedIndex() == view ? 0 : TMD_HIDDEN;
}

/// The cameras have a light of their own. False when there is no memory: he is gone then.
bool _begin(Enemy* enemy, Task* task, AnimationSet* const* clips, const MATRIX& light) {
    // The work comes first, as everything after it writes there. Callers may touch the task again
    // only when this returns true.
    Figure* const figure = enemyAllocWork<Figure>(enemy, task);
    if (!figure) {
        return false;
    }
    figure->light = {.directions = light,
                     .colors = {.m = {{ONE, ONE, ONE}, {ONE, ONE, ONE}, {ONE, ONE, ONE}}}};
    GfxCoord& root = rootOf(task);
    root.parent = &gGfxViewCoord;
    root.composeStamp = 0;
    enemy->field_4 = &root.coord;
    _turnFacesGrey(*task->extra.tmd->source);
    // He is a picture on a screen, so the heroine's aim must not lock on to him.
    enemy->node.state.parts.flags = WORLD_TARGET_NOT_LOCKABLE;
    clipRigBind(figure->rig, clips, task, figure->slots, figure->poses);
    // Each figure's list has a single clip, number 1.
    figure->rig.restart(1);
    clipRigBegin(figure->rig);
    // The next run of the task goes to the second entry of its state table, the watching one.
    task->state = 1;
    return true;
}

// --- The soldier

void _spawnSoldier(Enemy* enemy, Task* task) {
    constexpr MATRIX LIGHT = {.m = {{-4096, 4096, 4096}, {4096, 4096, 4096}, {4096, 4096, 4096}}};
    // At ROUTE_ESCALATOR_UNLOCKED itself he is still there; any later progress removes him.
    if (gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS) > ROUTE_ESCALATOR_UNLOCKED) {
        enemyDestroy(enemy, task);
    } else if (_begin(enemy, task, _gSwatAnimationSets, LIGHT)) {
        _show(task, VIEW_SOLDIER);
    }
}

void _watchSoldier(Enemy*, Task* task) {
    constexpr s16 PALETTES = 249;
    Figure& soldier = workOf<Figure>(task);
    _turnGrey(soldier.palettes, PALETTES);
    _show(task, VIEW_SOLDIER);
    // Advances while he is hidden too, so his idling goes on behind the other channels.
    clipRigTick(soldier.rig);
}

// --- Orsk

void _spawnOrsk(Enemy* enemy, Task* task) {
    constexpr MATRIX LIGHT = {.m = {{4096, 4096, 4096}, {0, 4096, 4096}, {4096, 4096, 0}}};
    // A bit test, as the nibble keeps the seen scenes side by side.
    if (gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_SCENES_SEEN) & SEEN_ORSK) {
        enemyDestroy(enemy, task);
    } else if (_begin(enemy, task, _gOrskAnimationSets, LIGHT)) {
        _show(task, VIEW_ORSK);
    }
}

/// Once somebody has watched him he walks on, on whatever channel.
void _watchOrsk(Enemy* enemy, Task* task) {
    constexpr s16 PALETTES = 247;
    constexpr s32 STEP = 36, FRAMES = 90;
    Figure& orsk = workOf<Figure>(task);
    _turnGrey(orsk.palettes, PALETTES);
    _show(task, VIEW_ORSK);
    const bool isWatched = viewGetMappedIndex() == VIEW_ORSK;
    if (isWatched) {
        // Set on the first frame he is watched, not at the end of his walk: if the room is left
        // halfway, he does not spawn again. Reading the nibble first keeps its other bits.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_SCENES_SEEN,
                          gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_SCENES_SEEN) |
                              SEEN_ORSK);
    }
    // The first watched frame makes walked 1, and from then on the second half of the test holds
    // on every channel. Unwatched, he plays his clip on the spot.
    if (isWatched || orsk.walked) {
        orsk.walked++;
        stepForward(rootOf(task), STEP);
    }
    clipRigTick(orsk.rig);
    // The 90th step has been taken by now, 90 * 36 = 3240 units in all.
    if (orsk.walked == FRAMES) {
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_ORSK_SCENE_SEEN, 1);
        // Has to stay last, because his work must not be used after it.
        enemyDestroy(enemy, task);
    }
}

// Indexed by the task's state: 0 spawns, and _begin moves on to 1.
constexpr EnemyTaskFunc _gSwatTaskStates[] = {_spawnSoldier, _watchSoldier};
constexpr EnemyTaskFunc _gOrskTaskStates[] = {_spawnOrsk, _watchOrsk};

} // namespace

TaskDesc gSecurityMonitorsSwatTaskDesc = creatureRow<_gSwatTaskStates>(&_gSwatMember2Body);
TaskDesc gSecurityMonitorsOrskTaskDesc = creatureRow<_gOrskTaskStates>(&_gOrskBody);
