// The warehouse by day. A shutter bars the way to the house behind it, and the machine that should raise it
// hums and stands still, until Kesra has a wrench.
#include "gameplay/areas/area.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/key_items.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/services/room_ambience.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_warehouse/warehouse.h"
#include "shared/clips/scene_clips.h"
#include "shared/scene/fade.h"
#include "shared/scene/scene_task.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables. In the second state the shutter is open.

#define ROOM_NAME SaltreachWarehouse
#define ROOM_MODULE "saltreach_warehouse"
#define ROOM_MESH "02E1C"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 16
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
#define ROOM_TABLES(table) table(u8, OpenViewMap, 12)
// Twelve views, which is also the length of OpenViewMap, as the open state needs an entry for
// each.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5) view(6, 160, 9) view(7) view(8) view(9)  \
        view(10, 160, 9) view(11, 160, 9) view(12, 160, 9)
// The open state replaces the views' pictures and leaves the rest as it is.
#define ROOM_STATES(same) same, STATE(.views = OWN(OpenViewMap))
#define ROOM_WAYS_IN 2
#define ROOM_THINGS 3 // Rounds for what waits behind the shutter
#include "rooms/kit/room_tables.h"

namespace {

// States count from 1 in the order of ROOM_STATES.
constexpr u8 STATE_OPEN = 2;

// --- The machine's hum

constexpr s32 SOUND_HUM = 0x52070005;
AmbienceLevel _gHumHeard;

// Called in each frame. The loudness hangs on the view and not on her distance: view 3 gives 60,
// and a view without a row, such as 7, gives 0. While an event runs no row counts, so the hum is
// silent during the repair.
void _hearMachine(Task*) {
    struct Row {
        u8 view, percent;
    };
    constexpr Row ROWS[] = {{2, 50}, {3, 60}, {4, 100}};
    s32 percent = 0;
    for (const Row& row : ROWS) {
        if (!gGameSession->eventState && row.view == gGameSession->location.view) {
            percent = row.percent;
        }
    }
    ambienceHear(SOUND_HUM, _gHumHeard, ambiencePercent(percent));
}

// --- Its doors

constexpr ShutDoor _gShutterDoor = {
    .area = area::SaltreachDilapidatedHouse, .openFlag = GAME_FLAG_WAREHOUSE_EVENT_SEEN, .caption = 3};

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    constexpr s32 FADE_FRAMES = 15;
    // The stage's rules fill the reply first; the shutter's door then has the last word on the way
    // to the house.
    resolveInSaltreach(request, reply);
    if (request.areaId == area::SaltreachDilapidatedHouse) {
        return passDoor(_gShutterDoor, reply);
    }
    // A mere query doesn't take her out of the room, so the hum must go on.
    if (!reply.queryOnly) {
        sndEvtRequestScriptStop(SOUND_HUM, FADE_FRAMES);
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

// --- The wrench: all goes dark, one hears her work, and then the machine runs again

constexpr s32 SOUND_WRENCH = 0x52070003, SOUND_MACHINE_STARTS = 0x52070004;
constexpr s32 CAPTIONS_REPAIR = 5;
constexpr u8 VIEW_AFTERWARDS = 4;

SCENE_CLIPS(_gRepairClipBank, HerClip, 47, "saltreach_warehouse", KESRA_PARTS, //
            (CLIP_WORKS, _gSaltreachWarehousePlayerWorksClip));
// The first spot fits the working clip. Both the script and its skipping end at the second, so she
// stands in the same place either way.
constexpr ActorTransform _gAtMachine = {{4690, 0, 500, 0}, {0, 1024, 0, 0}},
                         _gAfterwards = {{4400, 0, -300, 0}, {0, 1320, 0, 0}};

// 255 is black and 0 is clear. At 8 a step the way takes 32 steps, as 31 of them make only 248.
constexpr RoomFade _gFromBlack = {.from = 255, .to = 0, .step = 8},
                   _gToBlack = {.from = 0, .to = 255, .step = 8};

// Sounds at frames 0, 60, 120 and so on. It returns true each time and so has no end of its own,
// unlike the two cues after it.
bool _turnNut(Task*, s32 frame) {
    constexpr s32 EVERY = 60;
    if (frame % EVERY == 0) {
        sndEvtRequestStageScriptStart(SOUND_WRENCH, 0, 0);
    }
    return true;
}
// The call that starts the sound, at frame 10, is also the one that returns false and ends the
// cue.
bool _startMachine(Task*, s32 frame) {
    constexpr s32 SOON = 10;
    if (frame == SOON) {
        sndEvtRequestStageScriptStart(SOUND_MACHINE_STARTS, 0, 0);
    }
    return frame < SOON;
}
/// Years of it, out of the shutter's rails.
bool _blowDust(Task*, s32 frame) {
    constexpr s32 FRAMES = 36, PLACES = 5;
    constexpr u32 LOOK = 0x80002300;
    // Eight frames make a round over five places: z runs -500, -700, -900, -1100, -1300 and then
    // -500, -700, -900 again, so the first three get twice as many puffs.
    const SVECTOR at = {5700, 0, static_cast<s16>(-500 - 200 * ((frame & 7) % PLACES)), 0};
    effectSpawn(EFFECT_DUST_PUFF, nullptr, static_cast<s32>(LOOK), &at);
    // Frames 0 to 35 blow one puff each, 36 in all.
    return frame < FRAMES - 1;
}

enum Track : s32 { ITS_TRACK };
enum Cue : s32 { CUE_NUT = 1, CUE_MACHINE, CUE_DUST };
constexpr SceneCue _gCues[] = {{ITS_TRACK, CUE_NUT, _turnNut},
                               {ITS_TRACK, CUE_MACHINE, _startMachine},
                               {ITS_TRACK, CUE_DUST, _blowDust}};

// The script, its skipping and the scene's end all call this. The test keeps the state from being
// set a second time when it is already open.
void _openShutter() {
    if (gGameSession->location.roomState != STATE_OPEN) {
        roomSetState(STATE_OPEN, true);
    }
}

// The changes that mustn't be seen lie between the fade to black and the one back from it: the
// shutter opens, her weapons return, and she and the view are moved. The dust starts together with
// the fade back, when the open shutter comes into sight.
EvsCommand _gRepairScript[] = {
    scriptCaptions(CAPTIONS_REPAIR),
    scriptHideWeapons(SCRIPT_PLAYERS),
    scriptCue(ITS_TRACK, CUE_NUT),
    scriptPause(),
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gRepairClipBank),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gAtMachine),
    sheAtOnce(CLIP_WORKS),
    scriptRun(roomFadeGoOn),
    scriptPause(),
    scriptRun([] { roomFadeStart(_gToBlack, 0); }),
    scriptPause(),
    scriptRun(_openShutter),
    scriptCue(ITS_TRACK, CUE_MACHINE),
    scriptPause(),
    scriptRestoreWeapons(SCRIPT_PLAYERS),
    sheIdles(),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gAfterwards),
    scriptView(VIEW_AFTERWARDS),
    scriptRun([] { roomFadeStart(_gFromBlack, 0); }),
    scriptCue(ITS_TRACK, CUE_DUST),
    scriptPause(),
    scriptPause(),
    scriptWait(3),
    scriptLetGo(),
    scriptEnd(),
};
// It has to leave everything as the full script does: weapons, pose, place, view and shutter. The
// cues are dropped early because the one with the wrench would otherwise go on without end, and a
// fade that is still running is ended before the picture comes back.
EvsCommand _gRepairSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptRun(sceneDropCues),
    scriptRun(roomFadeEnd),
    scriptRestoreWeapons(SCRIPT_PLAYERS),
    sheIdles(),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gAfterwards),
    scriptView(VIEW_AFTERWARDS),
    scriptRun(_openShutter),
    scriptWait(1),
    scriptCleanUp(),
    scriptBlackBack(),
    scriptWait(8),
    scriptLetGo(),
    scriptEnd(),
};

/// Nobody sees her before it, and nobody waits for a script that couldn't begin.
constexpr ConductedScene _gRepair = {
    .script = _gRepairScript,
    .skipScript = _gRepairSkipScript,
    .cues = _gCues,
    .begin =
        [](Task*) {
            constexpr s32 LONGEST = 900;
            // The scene starts in black and stays there until the script's roomFadeGoOn. The 900
            // is the limit for that wait; the script's own fades pass 0 and don't wait.
            roomFadeStart(_gFromBlack, LONGEST);
        },
    .end =
        [](Task* scene) {
            roomFadeEnd();
            // Opened here as well, so the shutter doesn't depend on how far the script came.
            _openShutter();
            // With eventState back at 0, _hearMachine lets the hum be heard again.
            gGameSession->eventState = gGameSession->hideHud = 0;
            taskKill(scene);
        },
};
ScenePhase _gRepairPhase;

void _repairTask(Task* task) {
    sceneConduct(task, _gRepairPhase, _gRepair);
}
TaskDesc _gRepairTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _repairTask);

s32 _useKeyItem(s32 item) {
    // Anything but the wrench is refused, and so is the wrench when she isn't at a spot for key
    // items.
    if (item != INVENTORY_COLLECTION_ID_MONKEY_WRENCH || !keyItemSpot()) {
        return ROOM_KEY_ITEM_USE_REFUSED;
    }
    const RoomKeyItemUse use = warehouse::playRepair();
    // The flag is also what opens the shutter's door, so it is set only if the scene was accepted.
    // That happens as the scene begins, before the shutter is seen open.
    if (use != ROOM_KEY_ITEM_USE_REFUSED) {
        gameFlagSetNibble(GAME_FLAG_WAREHOUSE_EVENT_SEEN, 1);
    }
    return use;
}

// --- The room's task

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .keyItem = onMessage<_useKeyItem>,
                              .start = [](Task*) { _gHumHeard = {}; },
                              .update = _hearMachine};

constexpr RoomEffects _gEffects = {.update = warehouse::drawDaylight};

} // namespace

RoomKeyItemUse warehouse::playRepair() {
    // The phase lives outside the task and outlasts it. It must be set back before the task is
    // spawned, or a second showing would go on from where the last one ended.
    _gRepairPhase = SCENE_WAITS;
    return keyItemScene(_gRepairTaskDesc);
}

ROOM_LOGIC(saltreachWarehouseRoomTask, _gRoom);

ROOM_EFFECTS(saltreachWarehouseDrawGlowsTask, _gEffects);

// --- What the stage's tables name

EMPTY_ROOM(gSaltreachWarehouseAreaVariants);
