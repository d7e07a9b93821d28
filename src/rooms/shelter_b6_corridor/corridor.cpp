// The sixth basement's corridor: a mossback comes along it, three machines hum in its walls, and the masked
// Yrel bars the way until the mossback is dead. Then she backs off through the door behind her.
#include "rooms/shelter_b6_corridor/corridor.h"

#include "actors/beasts.h"
#include "actors/bosses.h"
#include "actors/park_scenes.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/hit_flash.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/lights/yrel_glow.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b6_corridor/machine_pictures.h"
#include "shared/kit/creature_messages.h"
#include "shared/scene/picture_mask.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB6Corridor
#define ROOM_MODULE "shelter_b6_corridor"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 3
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 11
// Four views. VIEW_OF_DOOR and the tubes' view sets refer to them by number.
#define ROOM_VIEWS(view) view(1) view(2, 200, 12) view(3, 200, 12) view(4)
#define ROOM_WAYS_IN 2
#define ROOM_THINGS 3 // Medicine and rounds
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here

enum Placement : s32 { MACHINES, MOSSBACK, YREL, YREL_WHO_LEAVES };

// The order has to match enum Placement, because the scripts and sceneFindPlacedActor name an
// actor by its index here. Yrel is placed twice: entry 60 is there for the fight, and entry 50
// stays hidden until the closing scene, when it walks out.
auto _gPlacements = placements({
    {.entryId = 52, .mode = 2},
    {.entryId = 49, .x = 7800, .z = -700, .yaw = 3072},
    {.entryId = 60, .x = 10500, .yaw = 3072},
    {.entryId = 50, .x = 10300, .yaw = 3072},
});
// Matched to the placements by entryId, so the order is free. Entries 52 and 60 share file 52 and
// differ in their task table.
auto _gAreaResources = resources(
    {{.entryId = 49, .fileNumber = 11, .fileGroupIndex = 1, .taskTable = gActor201100Tasks},
     {.entryId = 50,
      .fileNumber = 505,
      .fileGroupIndex = 2,
      .taskTable = &gActor350500MaskedYrelReverseWalkTaskDesc},
     {.entryId = 52, .fileNumber = 52, .fileGroupIndex = 1, .taskTable = gActor205200ControllerPartTasks},
     {.entryId = 60, .fileNumber = 52, .fileGroupIndex = 1, .taskTable = &gActor205200BodyTaskDesc}});

// --- Messages

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // The lift is refused with a caption at any time. The training room's door is refused without
    // one, and only while the battle is on; after it that door opens directly.
    constexpr s32 CAPTION_LIFT = 1;
    resolveInVerdance(request, reply);
    if (request.areaId == area::VerdanceYrelElevator) {
        return refuseDoor(CAPTION_LIFT, reply);
    }
    return request.areaId == area::ShelterB6TrainingRoom && sceneIsBattleActive()
               ? ROOM_VARIANT_TRANSITION_REFUSED
               : ROOM_VARIANT_TRANSITION_DIRECT;
}

// Each machine has a row with its flag, for when it is down, and after it a row without a flag for
// the other case. In battle that second row has no caption.
constexpr RoomCaption _gInBattle[] = {
    {.command = 2, .caption = 5, .flag = GAME_FLAG_B6_CORRIDOR_YREL_PART_0_DOWN}, {.command = 2},
    {.command = 3, .caption = 6, .flag = GAME_FLAG_B6_CORRIDOR_YREL_PART_1_DOWN}, {.command = 3},
    {.command = 4, .caption = 7, .flag = GAME_FLAG_B6_CORRIDOR_YREL_PART_2_DOWN}, {.command = 4},
};
// A machine that is down gets the same caption as in battle, 5 to 7. One that still stands now
// gets its own, 8 to 10.
constexpr RoomCaption _gAtRest[] = {
    {.command = 2, .caption = 5, .flag = GAME_FLAG_B6_CORRIDOR_YREL_PART_0_DOWN},
    {.command = 2, .caption = 8},
    {.command = 3, .caption = 6, .flag = GAME_FLAG_B6_CORRIDOR_YREL_PART_1_DOWN},
    {.command = 3, .caption = 9},
    {.command = 4, .caption = 7, .flag = GAME_FLAG_B6_CORRIDOR_YREL_PART_2_DOWN},
    {.command = 4, .caption = 10},
};

// --- The mossback is dead: that ends the fight, whatever machines still stand

constexpr const ActorCommand* STOP = &gScriptCommand<STAGE_VERDANCE, area::ShelterB6Corridor, 1>;

/// Once: a script that is skipped asks again.
void _finishScriptedBattle(s32 endDelayFrames) {
    // This bit doubles as the mark that the battle was finished. Without the check, a skipped
    // scene would reward and remove the mossback twice. The first call's delay also stands: after
    // the main script's 60, the 8 from the skip script is ignored.
    if (gGameSession->flowFlags & GAME_SESSION_FLOW_REEQUIP_WEAPON) {
        return;
    }
    gGameSession->flowFlags |= GAME_SESSION_FLOW_REEQUIP_WEAPON;
    // The mossback may already be gone, and then only the delay is set. If it is there, its hold
    // on the battle is released first, while the task that the call needs still exists.
    if (Task* const mossback = sceneFindPlacedActor(MOSSBACK)) {
        sceneReleaseBattleRefWithRewards(mossback, 0); // it leaves that to the room
        taskCallExit(mossback);
    }
    // Stored in one byte, so a delay must not go above 255.
    gSceneCombatState.signals.parts.endDelayFrames = static_cast<u8>(endDelayFrames);
}

// She is put on the same spot by both scripts, so a skipped scene ends with her where the full one
// does. Yrel starts from the x of entry 50's placement and walks 1400 further along x.
constexpr ActorTransform _gSheStands = {{8600, 0, -750, 0}, {0, 900, 0, 0}},
                         _gYrelStands = {{10300, 0, 0, 0}, {0, 3072, 0, 0}},
                         _gYrelLeaves = {{11700, 0, 0, 0}, {0, 3072, 0, 0}};
constexpr s32 CAPTIONS_SHE_LEAVES = 11, VIEW_OF_DOOR = 3, SHE_IS_FREE = 1;

// Else Yrel would go on throwing her back, and each machine would keep the battle on.
#define THE_FIGHT_ENDS(frames)                                                                               \
    scriptRun(_finishScriptedBattle, frames), scriptCommand(MACHINES, STOP), scriptCommand(YREL, STOP)

// clang-format off
EvsCommand _gBattleEndSkipScript[] = {
    THE_FIGHT_ENDS(8), scriptBlack(), scriptWait(8), scriptCleanUp(), scriptNoEffects(),
    scriptView(VIEW_OF_DOOR), scriptAt(GAME_TASK_SLOT_PLAYER, &_gSheStands),
    scriptHideActor(YREL), scriptHideActor(YREL_WHO_LEAVES),
    scriptBlackBack(), scriptWait(8), scriptLetGo(), scriptEnd(),
};
// One Yrel is exchanged for the other while the picture is faded out, so the two are not seen
// together. The fight is ended at the top, before the skip target is set. A skip after that runs
// THE_FIGHT_ENDS again, and the check in _finishScriptedBattle returns at once.
EvsCommand _gBattleEndScript[] = {
    // The fight's result is told meanwhile.
    scriptEndSkipping(), scriptPlayerPlays(&gScriptRequest<SHE_IS_FREE, 20>), THE_FIGHT_ENDS(60), scriptMusicStop(60),
    scriptWait(90), scriptFadeOut(20), scriptWait(20), scriptNoEffects(),
    {EVENT_SCRIPT_OPCODE_SET_SKIP_TARGET, _gBattleEndSkipScript},

    scriptView(VIEW_OF_DOOR), scriptAt(GAME_TASK_SLOT_PLAYER, &_gSheStands),
    scriptHideActor(YREL), scriptShowActor(YREL_WHO_LEAVES),
    scriptActorAt(YREL_WHO_LEAVES, &_gYrelStands), scriptFadeBack(20), scriptCaptions(CAPTIONS_SHE_LEAVES),
    scriptPause(), scriptActorWalksTo(YREL_WHO_LEAVES, &_gYrelLeaves), scriptPause(),
    scriptFadeOut(20), scriptWait(20), scriptHideActor(YREL_WHO_LEAVES), scriptFadeBack(20),
    scriptWait(20), scriptLetGo(), scriptEnd(),
};
// clang-format on

s32 _startBattleEndScene() {
    // Answers the room's actor event and does not look at what the message holds. The objective is
    // set as the scene starts, so skipping the scene cannot lose it.
    evsStartScriptWithSkip(_gBattleEndScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gBattleEndSkipScript);
    objectiveSet(OBJECTIVE_B6_CORRIDOR_YREL_BEATEN);
    return 0;
}

void _start(Task*) {
    constexpr u8 FROM_TRAINING_ROOM = 2, VARIANT_FIGHT = 1, BATTLE_MUSIC = 2;
    // Done for every variant, before the branch, because the room's update calls pictureMaskKeep
    // each time.
    pictureMaskStart(); // the machines bend the picture
    if (gGameSession->location.variant != VARIANT_FIGHT) {
        for (const u8 machine : {0, 1, 2}) {
            // Counts on the three flags following one another: machine 2 reads PART_0_DOWN + 2,
            // which has to be PART_2_DOWN.
            const bool isBroken = gameFlagGetNibble(GAME_FLAG_B6_CORRIDOR_YREL_PART_0_DOWN + machine) != 0;
            shelterB6CorridorSetPartDestroyedSprites(machine, isBroken);
        }
        // Without the fight there is no battle music to set up and no Yrel to hide.
        return;
    }
    gStageCountdownMusicEntry = BATTLE_MUSIC;
    gGameSession->flowFlags |= GAME_SESSION_FLOW_SKIP_ENDING_MUSIC | GAME_SESSION_FLOW_KEEP_AREA_MUSIC;
    // Both Yrels are placed from the start, so the one for the closing scene is hidden until the
    // script shows her.
    sceneSetPlacedActorDrawMode(YREL_WHO_LEAVES, ACTOR_DRAW_HIDE);
    // Only Yrel is stopped here; the machines get the same command when the fight ends.
    if (gGameSession->location.warp == FROM_TRAINING_ROOM) { // Kesra would stand behind her
        taskMessageDispatch(sceneFindPlacedActor(YREL), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(STOP),
                            0);
    }
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .command = onMessage<sayCaption<_gInBattle, _gAtRest>>,
                              .actorEvent = onMessage<_startBattleEndScene>,
                              .start = _start,
                              .update = [](Task*) { pictureMaskKeep(); }};

// --- Tubes on both walls

constexpr s16 HALF_TUBE = 250, TUBE_Y = -2450, NORTH = 1700, SOUTH = -1700;
// One use gives two points, 250 to either side of x, so a tube is 500 long: TUBE(1500, NORTH) runs
// from x 1250 to 1750 at z 1700. It is a macro because one function call could not fill two
// elements of the array.
#define TUBE(x, z)                                                                                           \
    {x - HALF_TUBE, TUBE_Y, z, 0}, {                                                                         \
        x + HALF_TUBE, TUBE_Y, z, 0                                                                          \
    }
// Tubes 0 to 3 are on the north wall and 4 to 7 on the south. _gGlows uses these numbers, so a
// tube put in the middle shifts all that follow.
constexpr SVECTOR _gWallLightEndpoints[] = {
    TUBE(1500, NORTH), TUBE(4600, NORTH), TUBE(8800, NORTH), TUBE(11200, NORTH),
    TUBE(1500, SOUTH), TUBE(3400, SOUTH), TUBE(8800, SOUTH), TUBE(11200, SOUTH),
};
#undef TUBE
// Takes the number before the views, the other way round from litTube.
constexpr GlowRow _tube(u8 number, ViewSet views) {
    return litTube(views, number, 320, 0x442);
}
constexpr GlowRow _gGlows[] = {
    _tube(0, viewSet(2)),    _tube(1, viewSet(2, 3)), _tube(2, viewSet(3)), _tube(3, viewSet(3)),
    _tube(4, viewSet(2, 4)), _tube(5, viewSet(2, 3)), _tube(6, viewSet(3)), _tube(7, viewSet(3)),
};
constexpr RoomEffects _gEffects = {.glows = _gGlows, .points = _gWallLightEndpoints};

} // namespace

ROOM_LOGIC(shelterB6CorridorRoomTask, _gRoom);

ROOM_EFFECTS(shelterB6CorridorDrawViewGlowsTask, _gEffects);

void shelterB6CorridorPlayerHitGlowTask(Task* task) {
    hitFlashRun(task, true);
}

// --- For Yrel and her machines

void shelterB6CorridorDrawBodyGlow(Task* yrel) {
    yrelGlowDraw(yrel);
}

// _start calls this for each machine when there is no fight. The table has four rows for those
// three machines, so a machine's number is not the number of its row.
void shelterB6CorridorSetPartDestroyedSprites(u8 machine, u8 isBroken) {
    static constexpr BrokenMachinePicture PICTURES[] = {{0, 2, 1}, {1, 2, 2}, {1, 3, 2}, {2, 3, 1}};
    showMachine(PICTURES, machine, isBroken);
}

// --- What the stage's tables name

/// After the training room nobody is here.
ROOM_VARIANTS(gShelterB6CorridorAreaVariants, {1, _gPlacements, _gAreaResources});
