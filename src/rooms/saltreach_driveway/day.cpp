// The driveway by day, between the main street, the factory and the water hole. Bats live in the shaft that
// leads down there, and she needs a rope.
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/key_items.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/desert_waves.h"
#include "rooms/saltreach_driveway/driveway.h"
#include "shared/clips/scene_clips.h"
#include "shared/scene/room_child.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"
#include "vantic/libgpu.h"

// Read by driveway_tables.h, so these have to be defined before its include.
#define ROOM_NAME SaltreachDriveway
#define ROOM_MODULE "saltreach_driveway"
#define ROOM_MESH "03E58"
#define ROOM_WAYS_IN 3 // From the main street, the water hole and the factory
#include "rooms/saltreach_driveway/driveway_tables.h"

namespace {

using namespace driveway;

constexpr u8 STATE_WITH_ROPE = 2;

// --- The bats. They wait unseen in the shaft, and come in waves. The first one conducts them.

constexpr AreaPlacement _bat(u16 wave, s16 x, s16 z) {
    // The wave is handed over in the mode: wave 0 becomes 10 and wave 4 becomes 14.
    constexpr u16 FIRST_WAVE = 10;
    return {
        .entryId = 37, .mode = static_cast<u16>(FIRST_WAVE + wave), .x = x, .y = 250, .z = z, .yaw = 2048};
}
// The waves are 1, 2, 1, 3 and 7 bats strong. The conducting bat has to stay first, because
// _isAmbushDue looks for placed actor 0.
auto _gBatPlacements = placements(
    {_bat(0, 200, 2600), _bat(1, -250, 2700), _bat(1, 550, 2750), _bat(2, 0, 3100), _bat(3, 350, 2600),
     _bat(3, -150, 3000), _bat(3, 500, 3200), _bat(4, 100, 2700), _bat(4, -250, 3300), _bat(4, 300, 3000),
     _bat(4, 600, 2900), _bat(4, 0, 2600), _bat(4, 400, 3400), _bat(4, -100, 3500)});

SCENE_CLIPS(_gAmbushClipBank, HerClip, 47, "saltreach_driveway", KESRA_PARTS, //
            (CLIP_LOOKS_UP, _gSaltreachDrivewayPlayerLookUpClip));

// The bats are sent off while she is still looking down, and the battle is engaged after she has
// looked up. She is let go once that has been done.
EvsCommand _gAmbushScript[] = {
    scriptCaptions(CAPTION_BATS),
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gAmbushClipBank),
    she(PLAYER_ANIMATION_EXAMINE_ENTER),
    scriptPause(),
    scriptSound(0x5219000C),
    scriptRun(sendBats, 1),
    scriptPause(),
    she(CLIP_LOOKS_UP),
    scriptPause(),
    scriptRun(sceneEngageBattle),
    scriptWait(1),
    scriptLetGo(),
    scriptWait(3),
    scriptEnd(),
};

// First the caption is shown, then the script runs, then the task waits for the fight to be over.
// She can't be moved from the first step on.
void _ambushTask(Task* task) {
    enum Step : s32 { LOOKS_DOWN, READS, FIGHTS };
    if (task->state == LOOKS_DOWN) {
        playerActorSetScriptedControl(false);
        capRunCommandWithTransition(CAPTION_TOO_STEEP);
        task->state = READS;
        return;
    }
    if (task->state == READS && !capIsBusy()) {
        task->state = FIGHTS;
        if (!evsStartScript(_gAmbushScript, EVENT_SCRIPT_HUD_HIDE_RESTORE)) {
            // Without the script nothing would reach scriptLetGo, so control is given back here.
            playerActorSetScriptedControl(true);
        }
    }
    // Also tested in the call that starts the script. If the script was refused and no event is
    // running, the task ends at once.
    if (task->state == FIGHTS && !gGameSession->eventState) {
        areaClearMapMark(&gGameSession->location);
        taskKill(task);
    }
}
TaskDesc _gAmbushTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _ambushTask);

// The ambush takes the place of the way down once, as long as no rope hangs there. If the
// conducting bat is missing, the door answers as usual.
bool _isAmbushDue(const RoomEventMsg& request) {
    return request.areaId == area::SaltreachWaterHole &&
           gameFlagGetNibble(GAME_FLAG_DRIVEWAY_PROGRESS) != ROPE_HANGS &&
           gGameSession->location.variant == VARIANT_WITH_BATS &&
           !gameFlagGetNibble(GAME_FLAG_DRIVEWAY_AMBUSH_SEEN) && sceneFindPlacedActor(0);
}

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    if (!_isAmbushDue(request)) {
        return resolveDoor(request, reply);
    }
    reply = request;
    // A mere query gets the same refusal but must not use up the ambush, so the flag and the task
    // wait for a real attempt.
    if (!request.queryOnly) {
        gameFlagSetNibble(GAME_FLAG_DRIVEWAY_AMBUSH_SEEN, 1);
        roomChildSpawn(_gAmbushTaskDesc, 0, 0);
    }
    return ROOM_VARIANT_TRANSITION_REFUSED;
}

// --- The rope

EvsCommand _gRopeScript[] = {
    scriptCaptions(CAPTION_ROPE),
    scriptFadeOut(1),
    scriptWait(2),
    scriptHoldHer(false),
    scriptRun(SetDispMask, 1),
    she(PLAYER_ANIMATION_IDLE),
    scriptPause(),
    scriptSound(0x52190009),
    scriptRun(scriptSetViewDirty, true),
    scriptPause(),
    scriptFadeBack(30),
    scriptWait(30),
    she(PLAYER_ANIMATION_MID_HEALTH_IDLE),
    scriptPause(),
    scriptLetGo(),
    scriptEnd(),
};
// The view is marked dirty here as in the long script, so the picture is renewed however the scene
// ends.
EvsCommand _gRopeSkipScript[] = {
    scriptBlack(),   scriptWait(8),     scriptWait(1), scriptRun(scriptSetViewDirty, true),
    scriptCleanUp(), scriptBlackBack(), scriptWait(8), scriptLetGo(),
    scriptEnd(),
};

/// Its first frame is the one in which the menu has closed: nobody sees her before the scene.
void _ropeTask(Task* task) {
    // The first call finds state 0 and starts the scene. The second one ends the task and takes
    // the rope out of her inventory.
    if (task->state++) {
        taskKill(task);
        inventoryClearCollectedBit(INVENTORY_COLLECTION_ID_WIRE_ROPE);
        return;
    }
    objectiveSet(OBJECTIVE_DRIVEWAY_BLACKOUT);
    const bool isPlayed =
        evsStartScriptWithSkip(_gRopeScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gRopeSkipScript);
    gGameSession->hideHud = isPlayed;
    if (isPlayed) {
        scriptSetHerHeld(true);
        // Switches the display off until the script switches it on again, which it does after its
        // own fade to black. Without a scene nothing would do so, hence the other branch leaves
        // the display alone and just renews the view.
        SetDispMask(0);
    } else {
        scriptSetViewDirty(true);
    }
}
TaskDesc _gRopeTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _ropeTask);

s32 _useKeyItem(s32 item) {
    // Progress has to be exactly KNOWS_OF_ROPE: the rope is refused before she knows what it is
    // for and again once it hangs.
    if (item != INVENTORY_COLLECTION_ID_WIRE_ROPE ||
        gameFlagGetNibble(GAME_FLAG_DRIVEWAY_PROGRESS) != KNOWS_OF_ROPE || !keyItemSpot()) {
        return ROOM_KEY_ITEM_USE_REFUSED;
    }
    // Progress and room state change before the scene, so the way down is open even if the script
    // can't be started.
    gameFlagSetNibble(GAME_FLAG_DRIVEWAY_PROGRESS, ROPE_HANGS);
    roomSetState(STATE_WITH_ROPE);
    return playRope();
}

// --- The room's task

constexpr RoomLogic _gRoom = {
    .doors = onMessage<_resolveDoor>, .keyItem = onMessage<_useKeyItem>, .sound = onMessage<cue>};

constexpr RoomEffects _gEffects = {.dustViews = ALL_VIEWS};

} // namespace

RoomKeyItemUse driveway::playRope() {
    return keyItemScene(_gRopeTaskDesc);
}

ROOM_LOGIC(saltreachDrivewayRoomTask, _gRoom);

ROOM_EFFECTS(saltreachDrivewayEnableAmbientEffectsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachDrivewayAreaVariants, {1, _gBatPlacements, gFilesOf<BAT>});
