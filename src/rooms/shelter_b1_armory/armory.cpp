// The armory: a shop without a keeper. Behind a door for one card alone lies what nobody was to buy. The way
// back to the storeroom is bolted from this side.
#include "gameplay/areas/area.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/menus/item_menu.h"
#include "gameplay/views/wanted_view.h"
#include "main/frame/displaymode.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/key_items.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB1Armory
#define ROOM_MODULE "shelter_b1_armory"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 8
#define ROOM_ACTION_TRIGGERS 16
#define ROOM_OCCLUDERS 2
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 9
// Applies the macro it is given once to each view, 1 to 13. The shop scene switches to view 13 by
// number, so the list must keep reaching that far.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8, 160, 9) view(9) view(10) view(11) view(12) view(13)
#define ROOM_WAYS_IN 4
#define ROOM_THINGS 5 // What the inner room has
#include "rooms/kit/room_tables.h"

namespace {

// Values without a number count on from the one before: CAPTION_INNER_DOOR_SHUT is 13, and the
// last three are 23, 24 and 25. CAPTION_SCREEN and CAPTION_READER serve also as the command
// numbers that ask for them.
enum Caption : s32 {
    CAPTION_STOREROOM_OPENS = 4,
    CAPTION_SCREEN = 10,
    CAPTION_READER = 12,
    CAPTION_INNER_DOOR_SHUT,
    CAPTION_SCREEN_LATER = 16,
    CAPTION_SHOP = 22,
    CAPTION_READER_IS_GREEN,
    CAPTION_CARD_FITS,
    CAPTION_CARD_BUZZES,
};

// The first passage plays the two sounds in this order; after that the door is simply open.
constexpr GatedDoor _gGatedDoors[] = {{.area = area::ShelterB1Storeroom,
                                       .openFlag = GAME_FLAG_B1_ARMORY_STOREROOM_DOOR_UNLOCKED,
                                       .caption = CAPTION_STOREROOM_OPENS,
                                       .sounds = {0x540D0005, 0x540D0001}}};
/// To the inner room, which is a part of the armory.
constexpr ShutDoor _gShutDoors[] = {{.area = area::ShelterB1Armory,
                                     .openFlag = GAME_FLAG_ARMORY_INNER_DOOR_UNLOCKED,
                                     .caption = CAPTION_INNER_DOOR_SHUT}};

// --- The reader takes the armory's card. What another one does depends on whether the door is open already.

enum CardUse : s32 { CARD_BUZZES = 1, CARD_OPENS, CARD_IS_LATE };
// A sound of 0 means that the scene is silent.
struct CardScene {
    s32 caption, sound;
};
// Indexed by CardUse, which starts at 1, hence the empty row 0. A new use needs its row at the
// same position.
constexpr CardScene _gCardScenes[] = {
    {}, {CAPTION_CARD_BUZZES, 0x540D0008}, {CAPTION_CARD_FITS, 0x540D0009}, {CAPTION_READER_IS_GREEN, 0}};

/// The task's state, one more in each frame. States 1 and 2 do nothing: the menu needs two frames to close.
enum CardStep : s32 { CARD_HOLDS_ALL, CARD_SHOWS = 3, CARD_IS_READ };

// Plays the scene after a card was used; spawnArg1 carries the CardUse. A state that breaks out of
// the switch moves on by one, and one that returns is run again in the next frame. The door's flag
// is not touched here, as _useKeyItem has set it before.
void _cardkeyEventTask(Task* task) {
    const s32 use = task->spawnArg1.value;
    switch (task->state) {
    case CARD_HOLDS_ALL:
        // The menu hold and the held player tick are taken together here and given back together
        // in CARD_SHOWS. Leaving the task between the two would keep both held.
        displayAcquireMenuHold();
        gPlayerActorStateTickHeld = 1;
        break;
    case CARD_SHOWS:
        displayReleaseMenuHold();
        gPlayerActorStateTickHeld = 0;
        // The tick runs again from here on, so she is kept still by scripted control until the
        // caption is over.
        playerActorSetScriptedControl(0);
        if (_gCardScenes[use].sound) {
            sndEvtRequestScriptStart(_gCardScenes[use].sound);
        }
        capStartSequenceSlot(_gCardScenes[use].caption, CAP_PLAYBACK_IN_PLACE, 0);
        break;
    case CARD_IS_READ:
        // Returns without counting the state up, so the task stays here until the caption has
        // ended.
        if (capIsBusy()) {
            return;
        }
        // Only the use that opened the door identifies the card. A buzzing card or one that comes
        // late leaves the catalog alone.
        if (use == CARD_OPENS) {
            itemSetIdentified(INVENTORY_COLLECTION_ID_ARMORY_CARDKEY, 1);
        }
        playerActorSetScriptedControl(1);
        gGameSession->eventState = gGameSession->hideHud = 0;
        taskKill(task);
        return;
    }
    task->state++;
}
TaskDesc _gCardTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _cardkeyEventTask);

// Answers a key item used in this room. Anything but the three cards, or a card used away from the
// spot, is refused before a flag changes. Otherwise the card scene is started with the use that
// fits.
s32 _useKeyItem(s32 item) {
    // Read before the flag is set below. Read afterwards, the armory's card would find the door
    // open by its own doing, and its first use would play CARD_IS_LATE instead of CARD_OPENS.
    const bool isOpen = gameFlagGetNibble(GAME_FLAG_ARMORY_INNER_DOOR_UNLOCKED) != 0;
    const bool isArmorysCard = item == INVENTORY_COLLECTION_ID_ARMORY_CARDKEY;
    const bool isCard = isArmorysCard || item == INVENTORY_COLLECTION_ID_STILLERS_CARD ||
                        item == INVENTORY_COLLECTION_ID_HASKELS_CARD;
    if (!isCard || !keyItemSpot()) {
        return ROOM_KEY_ITEM_USE_REFUSED;
    }
    if (isArmorysCard) {
        // The door is unlocked at once, not at the end of the scene.
        gameFlagSetNibble(GAME_FLAG_ARMORY_INNER_DOOR_UNLOCKED, 1);
    }
    // The open door is asked about first, so then all three cards give CARD_IS_LATE, the armory's
    // own included. With the door shut the armory's card gives CARD_OPENS and the other two
    // CARD_BUZZES.
    return keyItemScene(_gCardTaskDesc, isOpen ? CARD_IS_LATE : isArmorysCard ? CARD_OPENS : CARD_BUZZES);
}

// --- The shop: nobody is seen in its picture

constexpr u8 ACTION_SHOP = 1, VIEW_SHOP = 13;
// Kept outside the task's function, because the view is saved in one frame and put back in a later
// one.
u8 _gSavedView;

// Greets her with a caption, opens the shop and then undoes what the greeting changed. It counts
// its state like the card's task, staying in SHOP_OPENS while the greeting is still shown.
void _shopSceneTask(Task* task) {
    enum { SHOP_GREETS, SHOP_OPENS, SHOP_IS_LEFT };
    constexpr s32 STOCK = 64;
    // A reference, so assigning to it changes the wanted view itself.
    u8& view = wantedView();
    switch (task->state) {
    case SHOP_GREETS:
        gGameSession->eventState = gGameSession->hideHud = 1;
        // Has to come before the next line, which overwrites the view.
        _gSavedView = view;
        view = VIEW_SHOP;
        playerActorSetDrawMode(0);
        capRunCommand(CAPTION_SHOP, CAP_PLAYBACK_IN_PLACE);
        break;
    case SHOP_OPENS:
        if (capIsBusy()) {
            return;
        }
        shopOpenSession(STOCK);
        break;
    case SHOP_IS_LEFT:
        // Everything the scene took is given back before the task ends: event state, HUD, her
        // drawing, her control and the view. This state has no wait of its own and runs on the
        // task's next turn after shopOpenSession.
        gGameSession->eventState = gGameSession->hideHud = 0;
        playerActorSetDrawMode(1);
        playerActorSetScriptedControl(1);
        view = _gSavedView;
        taskKill(task);
        return;
    }
    task->state++;
}
TaskDesc _gShopTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _shopSceneTask);

s32 _act(const DirectionActionRequest& action) {
    // Control is taken only if the task was really spawned, because that task is what gives it
    // back. Were the order reversed, a failed spawn would leave her unable to move.
    if (action.actionId == ACTION_SHOP && roomChildSpawn(_gShopTaskDesc, 0, 0)) {
        playerActorSetScriptedControl(0);
    }
    return 0;
}

// --- Messages

constexpr RoomCaption _gCaptions[] = {
    {.command = CAPTION_SCREEN,
     .caption = CAPTION_SCREEN_LATER,
     .way = CAPTION_HOLDS_ACTORS,
     .flag = GAME_FLAG_CONTROL_ROOM_RETURN_TAKEN},
    {.command = CAPTION_SCREEN, .way = CAPTION_HOLDS_ACTORS},
    {.command = CAPTION_READER,
     .caption = CAPTION_READER_IS_GREEN,
     .way = CAPTION_HOLDS_ACTORS,
     .flag = GAME_FLAG_ARMORY_INNER_DOOR_UNLOCKED},
    {.command = CAPTION_READER, .way = CAPTION_HOLDS_ACTORS},
};

// In the caption table the row with a flag stands before the plain row of the same command, which
// is the fallback while the flag is unset. Plain rows name no caption of their own, since the
// command's number is the caption's too.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter, _gShutDoors, _gGatedDoors>>,
                              .action = onMessage<_act>,
                              .command = onMessage<sayCaption<_gCaptions>>,
                              .keyItem = onMessage<_useKeyItem>};

// --- Lamps

enum GlowPoint : u8 {
    POINT_CORRIDOR_DOOR, // two points a tube
    POINT_NORTH_TUBE = 2,
    POINT_MIDDLE_TUBE = 4,
    POINT_SOUTH_TUBE = 6,
    POINT_SHOP = 8,
    POINT_READER_GREEN,
    POINT_READER_RED,
};
// Indexed by GlowPoint. The reader's two lamps lie 40 units apart along y, at -1450 for green and
// -1490 for red.
constexpr SVECTOR _gGlowPoints[] = {
    {-300, -2200, 2400, 0},  {-300, -2200, 1600, 0}, {1780, -2920, 4880, 0},  {2580, -2920, 4880, 0},
    {1780, -2920, 1720, 0},  {2580, -2920, 1720, 0}, {1780, -2920, -1610, 0}, {2580, -2920, -1610, 0},
    {3860, -1640, -2860, 0}, {5210, -1450, -570, 0}, {5210, -1490, -570, 0},
};

// beamTube takes the index of a tube's first point, not the number of the tube; the second point
// follows it in the table.
constexpr GlowRow _gLamps[] = {
    beamTube(viewSet(2), POINT_CORRIDOR_DOOR, 0, 0x010),
    beamTube(viewSet(2, 8), POINT_NORTH_TUBE, 2048),
    beamTube(viewSet(2), POINT_MIDDLE_TUBE, 2048),
    beamTube(viewSet(3), POINT_SOUTH_TUBE, 0),
    {.views = viewSet(3, VIEW_SHOP),
     .shape = GLOW_FACTOR_DISC,
     .point = POINT_SHOP,
     .scale = 768,
     .color = 0x011},
};

/// The reader's lamp: red, and green once the card has opened the door.
void _drawReader(Task*) {
    constexpr u8 VIEW_NEAR = 3, VIEW_FAR = 9;
    if (!isViewIn(viewSet(VIEW_NEAR, VIEW_FAR))) {
        return;
    }
    const bool isOpen = gameFlagGetNibble(GAME_FLAG_ARMORY_INNER_DOOR_UNLOCKED) != 0;
    // Built anew on each call, since point and colour follow the flag and the size follows the
    // view: 256 in view 3, 96 in view 9. The colour holds one hex digit each for red, green and
    // blue, so 0x0C0 is green and 0xC00 red.
    const GlowRow lamp = {.shape = GLOW_TINTED_DISC,
                          .point = isOpen ? POINT_READER_GREEN : POINT_READER_RED,
                          .scale = isViewIn(viewSet(VIEW_NEAR)) ? s16{256} : s16{96},
                          .color = isOpen ? u16{0x0C0} : u16{0xC00}};
    glowDraw(lamp, _gGlowPoints);
}

constexpr RoomEffects _gEffects = {.glows = _gLamps, .points = _gGlowPoints, .update = _drawReader};

} // namespace

ROOM_LOGIC(shelterB1ArmoryRoomTask, _gRoom);

ROOM_EFFECTS(shelterB1ArmoryDrawGlowsTask, _gEffects);

// --- What the stage's tables name

EMPTY_ROOM(gShelterB1ArmoryAreaVariants);
