// The agency's shooting gallery: a hall with Tobrin in it, and behind a door the range, where she trains with
// a kit of its own. This file has the room's rules. gallery_host.cpp has what Tobrin does, gallery_menu.cpp
// his offer of a course.
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_host.h"

#include "gameplay/areas/area.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/doors/direction.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/starter_inventory.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/saves/mcsave.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/views.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery.h"

#include <algorithm>

namespace {

// Compared with the saved location when the room starts, and with the request when a door is used.
enum Warp : u8 { WARP_TO_HALL = 5, WARP_TO_RANGE = 6, WARP_NEW_GAME = 7 };

// --- Two barriers: one round Tobrin, and one that keeps her in the range during a course

WorldCollisionGrid _gBrinShootingGalleryStoryBarrierCollisionTemplate,
    _gBrinShootingGalleryTrainingBarrierCollisionTemplate;
ROOM_TABLE("brin_shooting_gallery", _gBrinShootingGalleryStoryBarrierCollisionTemplate);
ROOM_TABLE("brin_shooting_gallery", _gBrinShootingGalleryTrainingBarrierCollisionTemplate);
CY_COLLISION("brin_shooting_gallery_collision_story_barrier",
             _gBrinShootingGalleryStoryBarrierCollisionTemplate);
CY_COLLISION("brin_shooting_gallery_collision_training_barrier",
             _gBrinShootingGalleryTrainingBarrierCollisionTemplate);

// The offset is downwards: 3000 sinks the barrier out of her way, and 0 puts it back in its place.
void _setStoryBarrierLowered(bool isLowered) {
    constexpr s16 DEPTH = 3000;
    gridPatchApplyBox(_gBrinShootingGalleryStoryBarrierCollisionTemplate, {0, isLowered ? DEPTH : s16{0}, 0});
}

// --- Who is where

bool _isTobrinHere() {
    return !gameFlagGetNibble(GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT);
}

// The host's record outlives the room, so it is cleared before anything can ask whether a course
// runs. With Tobrin away there is nobody to fence off, hence his barrier goes down and he is not
// drawn. The range's barrier starts lowered in either case, and the host raises it during a
// course.
void _begin(Task*) {
    constexpr s8 DEMO_OF_COURSE = 7;
    constexpr s32 CAPTION_ALONE = 22;
    shootingGalleryTobrinForgetTraining();
    brinShootingGallerySelectRoomLights(false);
    _setStoryBarrierLowered(!_isTobrinHere());
    brinShootingGallerySetTrainingBarrierLowered(true);
    if (!_isTobrinHere()) {
        sceneSetPlacedActorDrawMode(GALLERY_TOBRIN, 0);
    }
    const u8 warp = gMcSaveData[0].state.location.warp;
    // The demo goes straight into the first course, and the introduction is skipped even if the
    // warp is that of a new game.
    if (gMcSaveData[0].state.demoScene == DEMO_OF_COURSE) {
        brinShootingGalleryStartCourse(0);
    } else if (warp == WARP_NEW_GAME) {
        shootingGalleryTobrinStartIntroduction();
    }
    if (warp == WARP_TO_RANGE && !_isTobrinHere()) {
        capRunCommandWithTransition(CAPTION_ALONE);
    }
    // Assigned and not added, so this drops whatever other flow flags were set before.
    gGameSession->flowFlags = GAME_SESSION_FLOW_KEEP_AREA_MUSIC;
}

// Outside scenes and offers, Tobrin's visibility is decided anew in each frame: in views 3, 9 and
// 18 he is not drawn, in the others he is if he is here. During a scene or an offer his draw mode
// is left alone, or this would overrule it. The exit check has to run each frame as well, since it
// counts its cooldown down by one per call.
void _update(Task*) {
    constexpr ViewSet WITHOUT_TOBRIN = viewSet(3, 9, GALLERY_RANGE_VIEW);
    const bool isScene = gGameSession->eventState || shootingGalleryTobrinOffersTraining();
    if (gGameSession->location.variant == 1 && !isScene) {
        sceneSetPlacedActorDrawMode(GALLERY_TOBRIN, _isTobrinHere() && !isViewIn(WITHOUT_TOBRIN));
    }
    shootingGalleryTobrinCheckGalleryExitInput();
}

// --- Doors. The range has her in other clothes, and with a kit of its own.

void _enterRange() {
    // brinShootingGalleryLeaveRange() is the counterpart and gives back her own clothes and
    // things. Each way out of the range has to go through it.
    gMcSaveData[0].state.sceneEvent = 2;
    gPlayerStatus.resourceVariant = PLAYER_ACTOR_RESOURCE_TRAINING;
    gGameSession->hideHud = 1;
    inventoryInitializeShootingGalleryLoadout();
}

// A request may be a mere query of where the door leads. Then the answer is still worked out, but
// neither her clothes nor her kit nor the room's state may change, which is what `acts` guards.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    reply = request;
    const bool acts = !reply.queryOnly;
    if (reply.areaId == area::BrinParking && acts && gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER)) {
        // Once the story chapter is no longer 0, the car park is entered in a state two higher: 1
        // becomes 3.
        reply.roomState += 2;
    }
    if (reply.areaId != area::BrinShootingGallery) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    // The host comes first. If a course runs or Tobrin is outside, he takes the door over and lets
    // her out himself later, changing her clothes at that time. Changing them here already would
    // do so before she has answered.
    if (reply.warp == WARP_TO_HALL &&
        shootingGalleryTobrinResolveGalleryExit(reply) == ROOM_VARIANT_TRANSITION_HANDLED) {
        return ROOM_VARIANT_TRANSITION_HANDLED;
    }
    if (acts && reply.warp == WARP_TO_RANGE) {
        _enterRange();
    } else if (acts && reply.warp == WARP_TO_HALL) {
        brinShootingGalleryLeaveRange();
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

// --- Places

void _tellStory() {
    // The flag is set before the scene plays, so a second press finds it set and neither the
    // objective nor the scene is repeated.
    if (!gameFlagGetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_CONTROL_ROOM_SCENE_SEEN)) {
        objectiveSet(OBJECTIVE_BRIN_SHOOTING_GALLERY_BRIEFED);
        gameFlagSetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_CONTROL_ROOM_SCENE_SEEN, 1);
        gallery_scenes::play(gallery_scenes::STORY);
    }
}

void _openCourseMenu() {
    // No new course can be chosen while one runs.
    if (!shootingGalleryTobrinIsTraining()) {
        playerActorSetScriptedControl(0);
        shootingGalleryTobrinStartTrainingMenu(true);
        gDirectionInteractionRearmUpdates = REARM_UPDATES;
    }
}

s32 _act(const DirectionActionRequest& action) {
    enum Action : u8 { ACTION_COURSE_MENU = 1, ACTION_TALK, ACTION_TRAINING_POINT, ACTION_STORY };
    switch (action.actionId) {
    case ACTION_COURSE_MENU:
        _openCourseMenu();
        break;
    case ACTION_TALK:
        if (_isTobrinHere()) {
            shootingGalleryTobrinStartTobrinConversation();
        }
        break;
    case ACTION_TRAINING_POINT:
        // The host decides what this means: during a course it counts for the lessons, otherwise
        // she just gets a caption.
        shootingGalleryTobrinHandleGalleryAction();
        break;
    case ACTION_STORY:
        _tellStory();
        break;
    }
    return 0;
}

/// Texts of other files.
s32 _obey(s32 command) {
    // Commands 5 to 8 take their text from one file, 33 and 34 from another. Any other number does
    // nothing.
    const bool isOfHall = command >= 5 && command <= 8;
    if (isOfHall || command == 33 || command == 34) {
        captionSayFrom(isOfHall ? scriptFileAndLetters(1, 768, 0) : scriptFileAndLetters(3, 704, 0), command,
                       CAP_PLAYBACK_IN_PLACE);
    }
    return 0;
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .start = _begin,
                              .update = _update};

// --- Its lamps: tubes, and discs over those at the range's end

SVECTOR _gBrinShootingGalleryLightGlowPoints[45];
ROOM_TABLE("brin_shooting_gallery", _gBrinShootingGalleryLightGlowPoints);

constexpr GlowRow _tube(u8 point, ViewSet views) {
    return {.views = views, .shape = GLOW_CAPSULE, .point = point, .scale = 512, .color = 0x222};
}
constexpr GlowRow _disc(u8 point, ViewSet views) {
    return {.views = views, .shape = GLOW_DISC, .point = point, .scale = 768, .color = 0x111};
}
// The numbers in viewSet() are the views in which a lamp glows. The highest point used is 44, the
// last of the 45 in _gBrinShootingGalleryLightGlowPoints, so another lamp beyond it needs a longer
// array.
constexpr GlowRow _gLamps[] = {
    _tube(0, viewSet(2)),
    _tube(4, viewSet(3)),
    _tube(6, viewSet(3)),
    _tube(8, viewSet(2)),
    _tube(10, viewSet(2)),
    _tube(14, viewSet(3, 7)),
    _tube(16, viewSet(3, 7)),
    _tube(18, viewSet(3, 7)),
    _tube(20, viewSet(7, 9, 18)),
    _tube(22, viewSet(9, 18)),
    _tube(24, viewSet(8)),
    _tube(26, viewSet(9, 18)),
    _tube(28, viewSet(9, 18)),
    _disc(36, viewSet(9, 14, 18)),
    _disc(37, viewSet(10, 14)),
    _disc(38, viewSet(11)),
    _disc(39, viewSet(10, 11, 13, 14)),
    _disc(40, viewSet(12)),
    _disc(41, viewSet(10, 11, 12, 14)),
    _disc(42, viewSet(11)),
    _disc(43, viewSet(10, 14)),
    _disc(44, viewSet(9, 14, 18)),
};
constexpr RoomEffects _gEffects = {.glows = _gLamps, .points = _gBrinShootingGalleryLightGlowPoints};

} // namespace

ROOM_EFFECTS(brinShootingGalleryDrawLightGlowsTask, _gEffects);

ROOM_LOGIC(brinShootingGalleryRoomTask, _gRoom);

// Undoes _enterRange(). The door calls it when she may simply pass, and the host when he has held
// her up first.
void brinShootingGalleryLeaveRange() {
    gMcSaveData[0].state.sceneEvent = 1;
    gPlayerStatus.resourceVariant = INVENTORY_STARTER_CHARACTER_VARIANT;
    gGameSession->hideHud = 1;
    inventoryRestoreCarriedLoadout();
}

void brinShootingGallerySetTrainingBarrierLowered(bool isLowered) {
    // This barrier goes into the patch after the one round Tobrin, past its 3 normals, 8 vertices
    // and 3 faces. If that one changes its size, these offsets must follow, or the two overwrite
    // each other.
    constexpr GridPatchPlace BEHIND_THE_OTHER = {.normal = 3, .vertex = 8, .face = 3};
    constexpr s16 DEPTH = 4000;
    gridPatchApplyBox(_gBrinShootingGalleryTrainingBarrierCollisionTemplate,
                      {0, isLowered ? DEPTH : s16{0}, 0}, BEHIND_THE_OTHER);
}

// --- The kit of a course

void brinShootingGalleryPrepareTrainingLoadout(s32 level) {
    struct Thing {
        u8 level; // of the course
        u8 item, count;
        s8 slot;
    };
    // Rows without a slot leave it at 0. The two colas of level 4 have a row each because they go
    // to different slots, 3 and 4. Levels 1 and 2 get nothing from here.
    constexpr Thing THINGS[] = {
        {3, INVENTORY_ITEM_GPS, 1},        {4, INVENTORY_ITEM_GPS, 1, 2}, {4, INVENTORY_ITEM_COLA, 1, 3},
        {4, INVENTORY_ITEM_COLA, 1, 4},    {5, INVENTORY_ITEM_GPS, 1},    {5, INVENTORY_ITEM_RECOVERY_1, 3},
        {5, INVENTORY_ITEM_MP_BOOST_1, 2},
    };
    constexpr s32 FIRST_WITH_POWERS = 4;
    // Cleared first, so that no power of an earlier course remains. Pyrokinesis is there at each
    // level, the other two from level 4 on.
    std::fill_n(gAttachmentTrainingLevels, ATTACHMENT_POWERS, u8{0});
    gAttachmentTrainingLevels[ATTACHMENT_INDEX_PYROKINESIS] = 1;
    if (level >= FIRST_WITH_POWERS) {
        gAttachmentTrainingLevels[ATTACHMENT_INDEX_COMBUSTION] =
            gAttachmentTrainingLevels[ATTACHMENT_INDEX_ENERGYSHOT] = 1;
    }
    for (const Thing& thing : THINGS) {
        // The level is tested in the inner condition, so rows of other levels give nothing. Things
        // are given one at a time: level 5 makes six calls, for one GPS, three of the recovery
        // item and two of the MP one.
        for (s32 i = 0; thing.level == level && i != thing.count; i++) {
            itemSetIdentified(thing.item, 1);
            // Null means that there is no row to put the slot into, and the loop goes on with the
            // next thing.
            if (InventoryItemRow* const row = inventoryGiveItem(inventoryCarriedRange(), thing.item, 1)) {
                row->attachSlot = thing.slot;
            }
        }
    }
    equipmentRestoreHpMp();
    equipmentInitializeWeaponSupplies();
}
