// The trap: the doors lock, disinfectant comes out of all walls, and burns her every four seconds. A hatch in
// the floor is the only way out, and leads to the garbage.
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/combat/damage.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/model_object.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/panels/crossfade.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_state.h"
#include "rooms/shelter_b1_sterilization_room/sterilization_room.h"
#include "shared/clips/scene_clips.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_areas.h"

using namespace sterilization_room;

namespace {

// Runs the trap between two story flags: springTrap sets the first and starts the entry script,
// leaveByHatch sets the second and starts the script that leaves the room. In between, a task
// counts frames, hits her and pauses while a scene has her. Each script has a second one for when
// it is skipped, which must leave the same state behind. Tasks that both entry scripts ask for go
// through a mask that readyTrap has to clear when the room starts, or a repeated trap would
// neither change the room nor hurt her.
enum Sound : s32 {
    SOUND_LOCKS = 0x54100005,
    SOUND_SPRAY,
    SOUND_ALARM,
    SOUND_HATCH,
    SOUND_FALLS,
    SOUND_CRY = 0x54100010,
    SOUND_BURNS,
    SOUND_BUTTON = 0x54100014,
    SOUND_ANSWER,
};

// --- Her clips in it, from 48 on

SCENE_CLIPS(_gTrapBank, TrapClip, 48, "shelter_b1_sterilization_room", KESRA_PARTS, //
            (SHE_STOPS, _gShelterB1SterilizationRoomTrapStopClip),                  //
            (SHE_LOOKS_UP, _gShelterB1SterilizationRoomTrapLookUpClip),             //
            (SHE_SHIELDS_HERSELF, _gShelterB1SterilizationRoomTrapShieldClip),      //
            (SHE_CRIES_OUT, _gShelterB1SterilizationRoomTrapCryClip),               //
            (SHE_IS_BURNT, _gShelterB1SterilizationRoomTrapBurnClip),               //
            (SHE_KNEELS_AT_HATCH, _gShelterB1SterilizationRoomTrapKneelClip),       //
            (SHE_DROPS, _gShelterB1SterilizationRoomTrapDropClip));

// The watched and the skipped script of a scene use the same place, so she ends up where she would
// have been either way.
constexpr ActorTransform _gInSpray = {{5540, 0, 8600, 0}, {0, 2047, 0, 0}},
                         _gAtHatch = {{5876, 0, 10450, 0}, {0, 512, 0, 0}};

// --- What it begins once, whether the scene is watched or skipped in the middle of it

enum TrapTask : s32 { TRAP_CROSSFADE, TRAP_ROOM_CHANGES, TRAP_HURTS };

// Bit n stands for row n of _gTrapTasks. If the scene is skipped after the crossfade and the room
// change have begun, the mask is 1 + 2 = 3, and the skip script then adds only the hits, which
// makes it 7.
u32 _gOnceSpawnMask; // a bit each
constexpr Crossfade _gToSpray = {.right = {384, 256}, .view = 11};

void _crossfadeTask(Task* task) {
    crossfadeRun(task, _gToSpray);
}

/// The doors are locked now, and the light is red. It takes a frame until the picture is asked for.
void _changeRoomTask(Task* task) {
    constexpr u8 STATE_TRAP = 2;
    // The state is compared before it is raised: the first call finds 0 and only marks the view,
    // the second finds 1, changes the room and ends the task.
    if (task->state++ == 0) {
        gGameSession->viewDirty = 1;
        return;
    }
    roomSetState(STATE_TRAP);
    taskKill(task);
}

// --- It hurts

constexpr DamageAttack _gTrapAttack = {.power = 25};

// The hit goes to her as a message with the attack packed into a key, so her health is not changed
// here.
void _hurt() {
    const s32 key = damagePackAttackKey(&_gTrapAttack, 0);
    tellHeroine(GAME_ACTOR_MESSAGE_APPLY_DAMAGE, key);
}
void _showHurt() {
    constexpr s32 BLEND_FRAMES = 4;
    const GfxCoord* const place = modelObjectFrameOf(gameGetTaskSlot(PLAYER));
    AnimationPlayRequest request = scriptRequest(SHE_IS_BURNT, BLEND_FRAMES, false);
    playerActorWriteWeaponAnimationBankIndex(&request.source.index);
    // Her burn clip belongs to the trap's own bank, so the bank has to reach her before the
    // request to play from it.
    tellHeroine(ANIMATION_MESSAGE_COPY_BANK_EXTENSION, &_gTrapBank);
    tellHeroine(ANIMATION_MESSAGE_PLAY, &request);
    worldCoordPlaySound(place, SOUND_BURNS);
}

// HURT_BEGINS lasts for one call. The other two alternate, and tell whether the burning sound has
// already been stopped for the present pause.
enum HurtState : s32 { HURT_BEGINS, HURT_COUNTS, HURT_PAUSES };

/// killCountdown: the frames since the last hit in which nothing else had her. The heroine may be dead: then
/// no hit follows.
void _hurtTask(Task* task) {
    constexpr u8 RESTART_IN_TRAP = 2;
    constexpr s16 SHE_IS_FREE = 73, HIT = 120;
    // This comes before the check for a scene, so the restart mode is set even while the entry
    // script is still running. leaveByHatch puts it back to 0.
    if (task->state == HURT_BEGINS) {
        gGameSession->restartMode = RESTART_IN_TRAP;
        task->state = HURT_COUNTS;
        return;
    }
    // The escape is checked before the pause, since the pause returns early and would keep this
    // task alive for as long as the last scene runs.
    if (gameFlagGetNibble(GAME_FLAG_STERILIZATION_TRAP_ESCAPED)) {
        sndEvtRequestScriptStop(SOUND_BURNS, 1);
        taskKill(task);
        return;
    }
    // The count is kept, not cleared: if a scene takes her at frame 50, the next free frame is 51.
    // The sound is stopped only on the way into the pause, not in every frame of it.
    if (gSceneCombatState.actorControl || gGameSession->eventState) {
        if (task->state != HURT_PAUSES) {
            sndEvtRequestScriptStop(SOUND_BURNS, 1);
            task->state = HURT_PAUSES;
        }
        return;
    }
    task->state = HURT_COUNTS;
    // A round takes 121 calls: the hit falls at 120, and call 121 shows the burn and sets the
    // count back to 0, so that the next call counts 1.
    const s16 frames = ++task->killCountdown;
    if (frames == SHE_IS_FREE) {
        playerActorSetScriptedControl(1);
    } else if (frames == HIT) {
        _hurt();
    } else if (frames > HIT) {
        // Her health is looked at one call after the hit was sent. If nothing is left of it, the
        // count isn't cleared and runs on past the one value that hits.
        if (gPlayerStatus.hp > 0) {
            _showHurt();
            task->killCountdown = 0;
        }
        gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
    }
}

// The rows stand in the order of TrapTask, because _beginOnce uses that number both as the index
// here and as the bit in the mask.
TaskDesc _gTrapTasks[] = {
    taskRow(TASK_PRIORITY_PROP, _crossfadeTask),
    taskRow(TASK_PRIORITY_CONTROLLER, _changeRoomTask),
    taskRow(TASK_PRIORITY_CONTROLLER, _hurtTask),
};
// Scripts call this with a TrapTask. A second call for the same task does nothing until readyTrap
// clears the mask.
void _beginOnce(s32 task) {
    const u32 bit = 1u << task;
    if (!(_gOnceSpawnMask & bit)) {
        _gOnceSpawnMask |= bit;
        roomChildSpawn(_gTrapTasks[task], 0, 0);
    }
}

// Both sounds go on under the rest of the trap, so they are made quieter and not stopped. Both
// entry scripts call this.
void _lowerTrapSounds() {
    constexpr s32 LOWER = 36;
    sndEvtRequestScriptMix(SOUND_SPRAY, 0, LOWER);
    sndEvtRequestScriptMix(SOUND_ALARM, 0, LOWER);
}

// --- It begins

constexpr EvsCommand RED_LIGHT = scriptLight(100, 0, 0);
constexpr s32 CAPTIONS_TRAP = 7;

// clang-format off
EvsCommand _gTrapEntryScript[] = {
    scriptSkipKeepsSound(), scriptAddClips(PLAYER, &_gTrapBank), she(SHE_STOPS),
    scriptSound(SOUND_LOCKS), scriptSound(SOUND_ALARM),
    scriptRun(_beginOnce, TRAP_CROSSFADE), scriptWait(0), scriptView(11), RED_LIGHT, scriptWait(16),
    she(SHE_LOOKS_UP), scriptWait(30),
    scriptView(14), scriptHideWeapons(SCRIPT_PLAYERS), scriptAt(PLAYER, &_gInSpray),
    she(SHE_SHIELDS_HERSELF), scriptWait(0), scriptSound(SOUND_SPRAY), scriptWait(30),
    scriptView(15), scriptWait(90),
    scriptView(16), scriptCaptions(CAPTIONS_TRAP), scriptPause(),
    she(SHE_CRIES_OUT), scriptSound(SOUND_CRY), scriptPause(), scriptPause(),
    scriptRun(_beginOnce, TRAP_ROOM_CHANGES), scriptWait(3), scriptRun(_beginOnce, TRAP_HURTS),
    scriptLetGo(), scriptRestoreWeapons(SCRIPT_PLAYERS), scriptViewBack(), scriptRun(_lowerTrapSounds),
    scriptMusic(1), scriptEnd(),
};
// Behind a black picture this makes up for whatever the watched scene hadn't reached: the room's
// state, the hits, her clips, her place and the red light. The cry is stopped because the skip may
// come in the middle of it. She is let go last, after the picture is back, and the hits don't
// count before that.
EvsCommand _gTrapEntrySkipScript[] = {
    scriptBlack(), scriptSkipKeepsSound(), scriptRun(_lowerTrapSounds), scriptSoundStop(SOUND_CRY, 8),
    scriptWait(8),
    scriptRun(_beginOnce, TRAP_ROOM_CHANGES), scriptRun(_beginOnce, TRAP_HURTS),
    scriptAddClips(PLAYER, &_gTrapBank), scriptAt(PLAYER, &_gInSpray), scriptRestoreWeapons(SCRIPT_PLAYERS),
    RED_LIGHT, scriptView(14), scriptWait(2), scriptViewBack(), scriptCleanUp(), scriptBlackBack(),
    scriptMusic(1), scriptWait(8), scriptLetGo(), scriptEnd(),
};

// --- It ends

void _fallIntoGarbage() {
    // The sounds are kept on leaving, so that her fall, begun by the escape script, isn't cut off
    // by the change of rooms.
    constexpr u8 OUT_OF_HATCH = 3;
    roomLeave({.roomState = 1, .area = area::ShelterB3DumpingHole, .stage = STAGE_SHELTER,
               .warp = OUT_OF_HATCH},
              ROOM_LEAVING_KEEPS_SOUNDS);
}

EvsCommand _gTrapEscapeScript[] = {
    scriptSound(SOUND_HATCH), scriptAddClips(PLAYER, &_gTrapBank), she(SHE_KNEELS_AT_HATCH),
    scriptAt(PLAYER, &_gAtHatch), RED_LIGHT, scriptView(17), scriptWait(90),
    scriptView(18), she(SHE_DROPS), scriptWait(0), scriptSound(SOUND_FALLS), scriptWait(100),
    scriptLetGo(), scriptLightBack(), scriptRun(_fallIntoGarbage), scriptEnd(),
};
// The picture stays black to the end, since the room is left from here. The light still has to be
// put back first, as in the watched scene.
EvsCommand _gTrapEscapeSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptLetGo(), scriptAt(PLAYER, &_gAtHatch), scriptLightBack(),
    scriptRun(_fallIntoGarbage), scriptCleanUp(), scriptEnd(),
};

// --- Somebody answers

constexpr s32 CAPTIONS_TALK = 10, CAPTION_TALK_AGAIN = 11;

// Its captions are in the room's second file. Both this script and the one for skipping must give
// the first file back, or the room's own caption numbers would be looked up in the wrong one.
EvsCommand _gTrapExchangeScript[] = {
    scriptRun(scriptUseCaptionFile, OTHER_TEXTS), scriptSkipKeepsSound(), scriptCaptions(CAPTIONS_TALK),
    scriptPause(), scriptSound(SOUND_BUTTON), scriptPause(), scriptSound(SOUND_ANSWER), scriptPause(),
    scriptLetGo(), scriptCaptionFileBack(), scriptEnd(),
};
EvsCommand _gTrapExchangeSkipScript[] = {
    scriptBlack(), scriptSkipKeepsSound(), scriptWait(8), scriptLetGo(), scriptCleanUp(),
    scriptCaptionFileBack(), scriptBlackBack(), scriptWait(8), scriptEnd(),
};
// clang-format on

// --- The hatch asks

constexpr RoomQuestion _gHatchQuestion = {.caption = 8, .yes = 1};

// Runs until she says yes. If she says no, neither flag nor script is touched, and the trap goes
// on.
void _hatchTask(Task* task) {
    if (roomAsk(task, _gHatchQuestion)) {
        roomReleaseHeroine(); // the scene has her now
        leaveByHatch();
        taskKill(task);
    }
}
TaskDesc _gHatchTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _hatchTask);

} // namespace

// Both flags stay set after the escape, so this is true only between the two.
bool sterilization_room::isTrapRunning() {
    return gameFlagGetNibble(GAME_FLAG_STERILIZATION_TRAP_TRIGGERED) &&
           !gameFlagGetNibble(GAME_FLAG_STERILIZATION_TRAP_ESCAPED);
}

void sterilization_room::readyTrap() {
    _gOnceSpawnMask = 0;
}

// The flag is set before the script starts, so treading on the same spot again during the scene,
// or long after the escape, does nothing.
void sterilization_room::springTrap() {
    if (gameFlagGetNibble(GAME_FLAG_STERILIZATION_TRAP_TRIGGERED) ||
        !gameFlagGetNibble(GAME_FLAG_B2_NORTH_WALKWAY_SCENE_SEEN)) {
        return;
    }
    gameFlagSetNibble(GAME_FLAG_STERILIZATION_TRAP_TRIGGERED, 1);
    evsStartScriptWithSkip(_gTrapEntryScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gTrapEntrySkipScript);
}

void sterilization_room::leaveByHatch() {
    // The flag is set when she answers, not when she lands: the hits end with the scene's
    // beginning, and a skipped scene counts as an escape too.
    gameFlagSetNibble(GAME_FLAG_STERILIZATION_TRAP_ESCAPED, 1);
    gGameSession->restartMode = 0;
    evsStartScriptWithSkip(_gTrapEscapeScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gTrapEscapeSkipScript);
}

void sterilization_room::tryHatch() {
    roomChildSpawn(_gHatchTaskDesc, 0, 0);
}

// The flag goes from 0 to 1 with the whole exchange, and to 2 with the short caption, where it
// stays. The short caption names its file in the call, so there is no file to give back. The
// exchange runs as a scene, and therefore holds off the hits.
void sterilization_room::callFromTrap() {
    enum Talk : s32 { TALK_HELD = 1, TALK_REPEATED };
    if (gameFlagGetNibble(GAME_FLAG_STERILIZATION_TRAP_TALK)) {
        captionSayFrom(OTHER_TEXTS, CAPTION_TALK_AGAIN);
        gameFlagSetNibble(GAME_FLAG_STERILIZATION_TRAP_TALK, TALK_REPEATED);
        return;
    }
    gameFlagSetNibble(GAME_FLAG_STERILIZATION_TRAP_TALK, TALK_HELD);
    playerActorSetScriptedControl(0);
    evsStartScriptWithSkip(_gTrapExchangeScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gTrapExchangeSkipScript);
}
