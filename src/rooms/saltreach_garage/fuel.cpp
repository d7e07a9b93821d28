/*
 * Decides what happens when she talks to Dunmo in the garage at night, and plays the scene in
 * which he fills the tank. Story progress and what she carries choose between a plain talk, a talk
 * around his shop, and the scene. The talks are room tasks: her control is taken before they start
 * and given back when the captions are done. The scene is a script with a second one for skipping
 * it; both end in the same changes to the town, while progress, objective and inventory are set
 * right after it is started.
 */
#include "rooms/saltreach_garage/fuel.h"

#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/item_menu.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/clips/scene_clips.h"
#include "shared/kit/creature_messages.h"
#include "shared/scene/room_child.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

namespace {

enum Actor : s32 { DUNMO, BRASK };

// The numbers are the keys of his commands in gScriptCommand, so the gap at 1 has to stay: looking
// at her is 2, setting the can down 5.
enum DunmoCommand : u16 {
    DUNMO_SHOWS_CAN,
    DUNMO_LOOKS_AT_HER = 2,
    DUNMO_LOOKS_AWAY,
    DUNMO_DROPS_CAN,
    DUNMO_SETS_CAN_DOWN,
};
template <DunmoCommand COMMAND>
constexpr const ActorCommand* _gDunmo =
    &gScriptCommand<STAGE_SALTREACH_NIGHT, area::SaltreachGarage, COMMAND>;

void _tellDunmo(const ActorCommand* command) {
    taskMessageDispatch(sceneFindPlacedActor(DUNMO), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(command),
                        0);
}

// --- She talks to him

void _beginTalk() {
    _tellDunmo(_gDunmo<DUNMO_LOOKS_AT_HER>);
}
// The end of both dialogues. It undoes what _talk and _beginTalk did, her lost control and his
// look at her, before the task goes.
void _endTalk(Task* task) {
    playerActorSetScriptedControl(true);
    _tellDunmo(_gDunmo<DUNMO_LOOKS_AWAY>);
    taskKill(task);
}

/// spawnArg1 is the caption.
void _talkTask(Task* task) {
    if (task->state == 0) {
        capRunCommand(task->spawnArg1.value, CAP_PLAYBACK_IN_PLACE);
        _beginTalk();
        task->state = 1;
    } else if (!capIsBusy()) {
        _endTalk(task);
    }
}

/// A talk with his shop in the middle. spawnArg1 is the caption: its first text greets her, one of the others
/// says goodbye.
void _shopTask(Task* task) {
    // The state names the step to be done next: GREETS starts the greeting and leaves OPENS_SHOP,
    // which waits for its end, and so on to ENDS, which waits for the goodbye.
    enum Step : s32 { GREETS, OPENS_SHOP, SAYS_GOODBYE, ENDS };
    constexpr s32 DUNMOS_STOCK = 0x20;
    const s32 caption = task->spawnArg1.value;
    if (task->state == GREETS) {
        capStartSequenceSlot(caption, CAP_PLAYBACK_IN_PLACE, 0);
        _beginTalk();
        task->state = OPENS_SHOP;
        return;
    }
    // SAYS_GOODBYE is not held up by captions: the greeting was over before the shop opened, so it
    // goes on as soon as the task runs again.
    if (task->state != SAYS_GOODBYE && capIsBusy()) {
        return;
    }
    switch (task->state) {
    case OPENS_SHOP:
        shopOpenSession(DUNMOS_STOCK);
        task->state = SAYS_GOODBYE;
        break;
    case SAYS_GOODBYE: {
        const s32 hasHeard = gameFlagGetNibble(GAME_FLAG_NIGHT_GARAGE_SHOP_TALK_HEARD);
        // Text 0 is the greeting. The first goodbye is 0 + 1, text 1; later ones are 1 + 1, text
        // 2. The flag is read before it is set, or text 1 would be passed over.
        capStartSequenceSlot(caption, CAP_PLAYBACK_IN_PLACE, hasHeard + 1);
        gameFlagSetNibble(GAME_FLAG_NIGHT_GARAGE_SHOP_TALK_HEARD, 1);
        task->state = ENDS;
        break;
    }
    default:
        _endTalk(task);
    }
}

TaskDesc _gTalkTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _talkTask),
         _gShopTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _shopTask);

void _talk(TaskDesc& dialogue, s32 caption) {
    // Control is taken before the task exists, and _endTalk gives it back. If no task could be
    // spawned, nothing else would, so it is given back here.
    playerActorSetScriptedControl(false);
    if (!roomChildSpawn(dialogue, caption, 0)) {
        playerActorSetScriptedControl(true);
    }
}

// --- The fuel is there: he fills the tank

SCENE_CLIPS(_gRefuelingClipBank, HerClip, 48, "saltreach_night_garage", KESRA_PARTS, //
            (SHE_GIVES_CAN, _gSaltreachNightGaragePlayerGiveCanClip),                //
            (SHE_WAITS, _gSaltreachNightGaragePlayerWaitClip),                       //
            (SHE_WATCHES, _gSaltreachNightGaragePlayerWatchClip));
enum DunmoClip : s32 { DUNMO_TALKS = 2, DUNMO_FILLS_TANK, DUNMO_STANDS };

constexpr ActorTransform _gHerPlace = {{5500, 0, 4500, 0}, {0, -1024, 0, 0}},
                         _gHisPlace = {{4700, 0, 5000, 0}, {0, -1024, 0, 0}};
constexpr EvsSceneKey _gSceneKey = {3, 55, 11};
constexpr s32 CAPTIONS_REFUELING = 9, VIEW_AFTERWARDS = 3;

/// The town has other guests from now on.
constexpr auto _gTownChanges =
    areaChanges(STAGE_SALTREACH_NIGHT, {{area::SaltreachGasStation, 3, WITH_USUAL_CREATURES | MARKS_MAP},
                                        {area::SaltreachGasStation, 7, WITH_OTHER_CREATURES | MARKS_MAP},
                                        {area::SaltreachMainStreet, 3},
                                        {area::SaltreachSouvenirShop, 3, MARKS_MAP},
                                        {area::SaltreachWarehouse, 3, MARKS_MAP},
                                        {area::SaltreachParkingLot, 2, WITH_USUAL_CREATURES | MARKS_MAP},
                                        {area::SaltreachParkingLot, 7, WITH_OTHER_CREATURES | MARKS_MAP},
                                        {area::SaltreachToilet, 3, MARKS_MAP},
                                        {area::SaltreachSaloonGR, 1},
                                        {area::SaltreachGRKitchen, 3, MARKS_MAP},
                                        {area::SaltreachWaterTower, 2, MARKS_MAP},
                                        {area::SaltreachBreezeway, 3, MARKS_MAP},
                                        {area::SaltreachDriveway, 3, MARKS_MAP},
                                        {area::SaltreachMotelBalcony, 6},
                                        {area::SaltreachMotelLoft, 3, MARKS_MAP},
                                        {area::SaltreachWaterHole, 2, MARKS_MAP},
                                        {area::SaltreachCellar, 3, MARKS_MAP}});
constexpr auto _gUnderpassChanges =
    areaChanges(STAGE_SALTREACH_NIGHT, {{area::SaltreachUnderpass, 3, MARKS_MAP}});

// Called by the script near its end and by the skipping one, so the town changes in both cases.
// The saloon's two flags go back to 0, so its scene counts as unseen and its talk as not begun.
void _changeTown() {
    constexpr s32 BRASK_IS_ELSEWHERE = 5;
    areaApplySavedUpdates(_gTownChanges);
    gameFlagSetNibble(GAME_FLAG_NIGHT_SALOON_CUTSCENE_SEEN, 0);
    gameFlagSetNibble(GAME_FLAG_NIGHT_SALOON_TALK_PROGRESS, 0);
    gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_IS_ELSEWHERE);
    gameFlagSetNibble(GAME_FLAG_SALOON_PARKING_LOT_DOOR_UNLOCKED, 1);
    // The underpass is kept out of _gTownChanges because its change depends on this defeat.
    if (gameFlagGetNibble(GAME_FLAG_GRAY_STALKER_DEFEATED)) {
        areaApplySavedUpdates(_gUnderpassChanges);
    }
}

// The state it leaves behind, with their places, his pose, the weapons, light, view, collision box
// and town, is made by the skipping script as well. A change to one of these belongs in both.
EvsCommand _gRefuelingScript[] = {
    sceneSelect(&_gSceneKey),
    sceneLoadSound(),
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gRefuelingClipBank),
    she(SHE_GIVES_CAN),
    scriptCaptions(CAPTIONS_REFUELING),
    scriptPause(),
    scriptFadeOut(30),
    scriptPause(),
    scriptFadeBack(0),
    scriptLight(100),
    scriptHideWeapons(SCRIPT_PLAYERS),
    sheAtOnce(SHE_WATCHES),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gHerPlace),
    scriptShowActor(DUNMO),
    scriptActorAt(DUNMO, &_gHisPlace),
    scriptActorPlays(DUNMO, scriptPose(DUNMO_TALKS)),
    scriptCommand(DUNMO, _gDunmo<DUNMO_SHOWS_CAN>),
    scriptHideActor(BRASK),
    scriptWait(0),
    scenePlay(),
    scriptPause(),
    scriptPause(),
    scriptActorPlays(DUNMO, scriptClip(DUNMO_FILLS_TANK)),
    scriptWait(78),
    scriptCommand(DUNMO, _gDunmo<DUNMO_DROPS_CAN>),
    scriptPause(),
    scriptPause(),
    scriptPause(),
    scriptFadeOut(30),
    scriptWait(30),
    scriptFadeBack(0),
    scriptActorPlays(DUNMO, scriptPose(DUNMO_STANDS)),
    scriptRestoreWeapons(SCRIPT_PLAYERS),
    scriptLightBack(),
    sceneFinish(),
    scriptView(VIEW_AFTERWARDS),
    scriptRun(saltreachNightGaragePlaceLowCollisionBox, 1),
    scriptRun(_changeTown),
    scriptLetGo(),
    scriptEnd(),
};
// Brings about the end of the scene behind a black screen, which is lifted only after the town has
// changed and the scene is cleaned up. Since he may not have held the can yet, he is told to set
// it down, not to drop it.
EvsCommand _gRefuelingSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gHerPlace),
    scriptActorAt(DUNMO, &_gHisPlace),
    scriptActorPlays(DUNMO, scriptPose(DUNMO_STANDS)),
    scriptCommand(DUNMO, _gDunmo<DUNMO_SETS_CAN_DOWN>),
    scriptHideActor(BRASK),
    scriptRestoreWeapons(SCRIPT_PLAYERS),
    scriptLightBack(),
    sceneCancel(),
    scriptWait(0),
    scriptViewAnew(VIEW_AFTERWARDS),
    scriptRun(saltreachNightGaragePlaceLowCollisionBox, 1),
    scriptRun(_changeTown),
    scriptCleanUp(),
    scriptBlackBack(),
    scriptLetGo(),
    scriptWait(8),
    scriptEnd(),
};

void _giveFuel() {
    constexpr s8 SCENE_EVENT = 5;
    garage::moveDunmosPlace(true);
    evsStartScriptWithSkip(_gRefuelingScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gRefuelingSkipScript);
    // From here on nothing depends on whether the scene is watched or skipped. Progress 1 sends
    // the next talk to the shop; the gasoline is taken from her, while the can's own bit is left
    // as it is.
    gameFlagSetNibble(GAME_FLAG_NIGHT_GARAGE_FUEL_PROGRESS, 1);
    objectiveSet(OBJECTIVE_NIGHT_FUEL_BROUGHT);
    inventoryClearCollectedBit(INVENTORY_COLLECTION_ID_GASOLINE);
    gMcSaveData[0].state.sceneEvent = SCENE_EVENT;
}

} // namespace

void garage::moveDunmosPlace(bool isFuelThere) {
    constexpr u32 PLACE_BESIDE_CAN = 3, PLACE_UNDER_CAR = 5;
    // The two places exclude each other: when one is switched on, the other goes off.
    roomSetPlaceOn(PLACE_BESIDE_CAN, isFuelThere);
    roomSetPlaceOn(PLACE_UNDER_CAR, !isFuelThere);
}

void garage::talkToDunmo() {
    enum Caption : s32 {
        // These three are 6, 7 and 8. Number 9 belongs to the refueling script, so the shop goes
        // on at 10.
        CAPTION_NO_KEY = 6,
        CAPTION_NO_CAN,
        CAPTION_EMPTY_CAN,
        CAPTION_SHOP = 10,
        CAPTION_SHOP_LATER = 21,
    };
    const s32 progress = gameFlagGetNibble(GAME_FLAG_NIGHT_GARAGE_FUEL_PROGRESS);
    const bool hasFuel = inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_GASOLINE);
    // Progress has to be asked first: the scene takes the gasoline away, so the questions below
    // would have him ask for fuel again. After it comes the key, and without that even a full can
    // does not start the scene.
    if (progress) {
        _talk(_gShopTaskDesc, progress == 1 ? CAPTION_SHOP : CAPTION_SHOP_LATER);
    } else if (!inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY)) {
        _talk(_gTalkTaskDesc, CAPTION_NO_KEY);
    } else if (!hasFuel) {
        const bool hasCan = inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_JERRY_CAN);
        _talk(_gTalkTaskDesc, hasCan ? CAPTION_EMPTY_CAN : CAPTION_NO_CAN);
    } else {
        _giveFuel();
    }
}
