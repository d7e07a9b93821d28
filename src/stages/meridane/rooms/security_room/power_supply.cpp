// The security room's power supply: two locks, each with a lamp for locked and one for released. The blue key
// opens the forked road's shutter, the red one that of the fountain.
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "gameplay/areas/room_records.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/heroine/pad_input.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scenes/room_quiet.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/disc/cdqueue.h"
#include "main/disc/stream.h"
#include "main/frame/screen_overlay.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "rooms/kit/panels/panel.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/scenes/view_movie.h"
#include "stages/meridane/rooms/security_room/security_room.h"

using namespace security_room;

namespace {

// Runs the panel with the two key locks as a chain of states on top of the shared room panel. A
// key item that is used is kept in the panel's work, and the next answer compares it with the lock
// she points at. A match saves the released bit, updates other areas and starts three states: the
// picture darkens, the view changes to the shutter, and the movie runs until it ends or Start is
// pressed. Gameplay input is suppressed from the release until that last state closes the panel.
constexpr s32 SOUND_RELEASED = 0x51060001, SOUND_DARKENS = 0x51060002, SOUND_SHUTTER = 0x51060008;

// --- What the locks change: who is where, by the disc

AreaApplyRec _gMeridaneSecurityRoomLeftUnlockAreaUpdates[1];
AreaApplyRec _gMeridaneSecurityRoomRightUnlockAreaUpdates[10];
AreaApplyRec _gMeridaneSecurityRoomRightUnlockEarlyStoryAreaUpdates[1];
AreaApplyRec _gMeridaneSecurityRoomRightUnlockLateStoryAreaUpdates[1];
ROOM_TABLE("meridane_security_room", _gMeridaneSecurityRoomLeftUnlockAreaUpdates);
ROOM_TABLE("meridane_security_room", _gMeridaneSecurityRoomRightUnlockAreaUpdates);
ROOM_TABLE("meridane_security_room", _gMeridaneSecurityRoomRightUnlockEarlyStoryAreaUpdates);
ROOM_TABLE("meridane_security_room", _gMeridaneSecurityRoomRightUnlockLateStoryAreaUpdates);

void _openForkedRoad() {
    // The monitors in this room compare the same flag with this value: they still work at it and
    // are dead only above it.
    gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, ROUTE_ESCALATOR_UNLOCKED);
    gameFlagSetNibble(GAME_FLAG_MAP_MARK_MERIDANE_OBSERVATORY, 0);
    areaApplySavedUpdates(_gMeridaneSecurityRoomLeftUnlockAreaUpdates);
}

void _openFountain() {
    constexpr s32 CALLS_OF_LATE_STORY = 3;
    areaApplySavedUpdates(_gMeridaneSecurityRoomRightUnlockAreaUpdates);
    // The common updates are applied first, then exactly one of the two story sets: a counter of 2
    // still takes the early one, 3 the late one.
    areaApplySavedUpdates(gameFlagGetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER) < CALLS_OF_LATE_STORY
                              ? _gMeridaneSecurityRoomRightUnlockEarlyStoryAreaUpdates
                              : _gMeridaneSecurityRoomRightUnlockLateStoryAreaUpdates);
}

// --- The locks

struct Lock {
    // Is also the id of the lock's hotspot and is combined with others in one nibble, so each lock
    // needs a bit of its own.
    s32 bit; // of the released ones
    s32 key;
    s32 caption;
    View opens; // shows the shutter
    // Run once, at the release. It applies saved updates, so its effect does not depend on the
    // panel staying open.
    void (*changeCity)();
};
constexpr Lock _gLeft = {LOCK_LEFT, INVENTORY_COLLECTION_ID_BLUE_KEY, 3, VIEW_LEFT_OPENS, _openForkedRoad};
constexpr Lock _gRight = {LOCK_RIGHT, INVENTORY_COLLECTION_ID_RED_KEY, 4, VIEW_RIGHT_OPENS, _openFountain};

constexpr ActionPromptHotspot _gPowerSupplyHotspots[] = {{-68, 20, 24, 24, LOCK_LEFT},
                                                         {54, 20, 24, 24, LOCK_RIGHT}};

void _showReleasedLocks() {
    const s32 released = gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS);
    // The flag is negated because the last argument hides. With only the left lock released,
    // sprite 1 shows and sprite 2 stays hidden.
    sceneHideSprite(VIEW_LOCKS, 1, !(released & LOCK_LEFT));
    sceneHideSprite(VIEW_LOCKS, 2, !(released & LOCK_RIGHT));
}

// The values count on from PANEL_OWN_STATES in the order of the functions in _gOpening. A new
// state has to go to the same place in both.
enum PowerSupplyState : s32 { DARKENS = PANEL_OWN_STATES, SHOWS_SHUTTER, SHUTTER_OPENS };

struct PowerSupply : PanelWork {
    s32 offeredKey;       // 0 for none
    const Lock* opens;    // whose shutter is shown
    s16 darkness;         // 0 to 255
    bool isSeen, isHeard; // the shutter
};
// Valid only for a panel started by meridaneSecurityRoomPowerSupplyTask, which names PowerSupply
// as the type of its work.
PowerSupply& _of(const Task* panel) {
    return *static_cast<PowerSupply*>(panel->work);
}

/// A wrong key is used in vain, and told as used all the same.
s32 _useKey(Task* panel, s32 item) {
    // The Parthenon key is accepted here though it fits neither lock; _answer then reports it as
    // the wrong one.
    const bool isKey =
        item == INVENTORY_COLLECTION_ID_PARTHENON_KEY || item == _gLeft.key || item == _gRight.key;
    // An item that is no key also clears an earlier offer, so no old key can reach the next
    // answer.
    _of(panel).offeredKey = isKey ? item : 0;
    return isKey ? ROOM_KEY_ITEM_USE_SHOW_USED_NOTICE : ROOM_KEY_ITEM_USE_REFUSED;
}

void _release(Task* panel, const Lock& lock) {
    inventoryClearCollectedBit(lock.key);
    sndEvtRequestScriptStart(SOUND_RELEASED);
    // The new bit is added to the saved ones, so the other lock stays released. _showReleasedLocks
    // reads this flag and therefore has to come after it.
    gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS,
                      gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS) | lock.bit);
    lock.changeCity();
    _showReleasedLocks();
    // Paired with the clearing in _openShutter. A new way out of the opening states has to clear
    // it too, or she could not be moved afterwards.
    padInputChangeSuppression(PAD_INPUT_SUPPRESSION_SET, PAD_INPUT_SUPPRESS_GAMEPLAY);
    _of(panel).opens = &lock;
    panel->state = DARKENS;
}

void _answer(Task* panel, const ActionPromptHotspot& place, bool isConfirmed) {
    enum Text : s32 { TEXT_LOCKED, TEXT_RELEASED, TEXT_WRONG_KEY, TEXT_NEEDS_NO_KEY };
    s32& offeredKey = _of(panel).offeredKey;
    const s32 key = offeredKey;
    // Taken out before any return, so an offered key counts for one answer only, even when that
    // answer ends at once.
    offeredKey = 0;
    // An offered key counts as an answer without a confirmation; with neither there is nothing to
    // say.
    if (!isConfirmed && !key) {
        return;
    }
    const Lock& lock = place.id == LOCK_LEFT ? _gLeft : _gRight;
    const bool isReleased = gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS) & lock.bit;
    if (!isReleased && key == lock.key) {
        _release(panel, lock);
        return;
    }
    // The key offered decides the second half of each pair. At a released lock any key gets
    // TEXT_NEEDS_NO_KEY, at a locked one a key that does not fit gets TEXT_WRONG_KEY. The value is
    // passed on as the number of the text, so the order of the enum matters.
    const Text text = isReleased ? key ? TEXT_NEEDS_NO_KEY : TEXT_RELEASED //
                      : key      ? TEXT_WRONG_KEY
                                 : TEXT_LOCKED;
    capStartSequenceSlot(lock.caption, CAP_PLAYBACK_DISPLAY_TRANSITION, text);
}

// --- A lock opens: the picture darkens, and another one shows the shutter.

constexpr s16 BLACK = 255;

void _darken(Task* panel) {
    constexpr s16 STEP = 4, SOUND_AT = 128;
    PowerSupply& supply = _of(panel);
    supply.darkness += STEP;
    // Tested for equality, so SOUND_AT has to be a multiple of STEP. Counting from 0, the sound
    // starts at step 32 with 128, and step 64 reaches 256 and ends the darkening.
    if (supply.darkness == SOUND_AT) {
        sndEvtRequestScriptStart(SOUND_DARKENS);
    } else if (supply.darkness > BLACK) {
        // Held at 255 because _draw narrows the value to a byte: 256 would become 0, and the
        // bright picture would flash up.
        supply.darkness = BLACK;
        gCdCmdQueue.movieReady = 0; // that of an earlier movie
        wantedView() = supply.opens->opens;
        panel->state = SHOWS_SHUTTER;
    }
}

/// The picture is loaded after its view has come, and cancels what is played until then. The right shutter's
/// movie comes with it.
void _showShutter(Task* panel) {
    PowerSupply& supply = _of(panel);
    if (!supply.isSeen) {
        // The result is looked at only in the next run, so at least one more frame passes under
        // the dark picture.
        supply.isSeen = gGameSession->location.view == supply.opens->opens && roomIsQuiet();
        return;
    }
    // If the stream does not have the view's movie, it is started here and the state goes on in
    // the same run. Otherwise the state waits for the queue to report it ready, or for Start.
    if (!streamHasLoadedViewMovie(&gGameSession->location)) {
        viewMovieStart();
    } else if (!gCdCmdQueue.movieReady && !padIsStartPressed()) {
        return;
    }
    supply.darkness = 0;
    // Remembers that the sound was started, so that the next state stops it, and only for the
    // right lock.
    supply.isHeard = supply.opens == &_gRight;
    if (supply.isHeard) {
        sndEvtRequestScriptStart(SOUND_SHUTTER);
    }
    panel->state = SHUTTER_OPENS;
}

void _openShutter(Task* panel) {
    constexpr u16 IS_OPEN = 70; // frames of the movie
    constexpr s32 FADE = 20;
    PowerSupply& supply = _of(panel);
    const bool isOver = viewMovieIsOver() || padIsStartPressed();
    // The sound ends at frame 70 or with the movie, whichever comes first. Clearing isHeard keeps
    // the stop from being requested again in each later frame.
    if (supply.isHeard && (isOver || gCdCmdQueue.movieFrame >= IS_OPEN)) {
        sndEvtRequestScriptStop(SOUND_SHUTTER, FADE);
        supply.isHeard = false;
    }
    if (isOver) {
        supply.darkness = BLACK; // else the shutter would be seen as it was
        padInputChangeSuppression(PAD_INPUT_SUPPRESSION_CLEAR, PAD_INPUT_SUPPRESS_GAMEPLAY);
        panel->state = PANEL_CLOSES;
    }
}

void _begin(Task*) {
    _showReleasedLocks();
}

void _draw(Task* panel) {
    // At 0 nothing is drawn, so the shade costs nothing while the panel is merely looked at.
    if (const u8 level = static_cast<u8>(_of(panel).darkness)) {
        fadeDrawDark(level);
    }
}

constexpr TaskMessageEntry _gPowerSupplyMessages[] = {
    {ROOM_MESSAGE_USE_KEY_ITEM, onMessage<_useKey>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};
constexpr TaskFunc _gOpening[] = {_darken, _showShutter, _openShutter};
constexpr RoomPanel _gPowerSupply = {.view = VIEW_LOCKS,
                                     .viewAfter = VIEW_ROOM_AFTER_LOCKS,
                                     .places = _gPowerSupplyHotspots,
                                     .messages = _gPowerSupplyMessages,
                                     .begin = _begin,
                                     .answer = _answer,
                                     .states = _gOpening,
                                     .draw = _draw};

} // namespace

void meridaneSecurityRoomPowerSupplyTask(Task* task) {
    panelTask<PowerSupply, _gPowerSupply>(task);
}
