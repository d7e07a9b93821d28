// The toilet by day. A woman sobs in the stall; what she grows into isn't alone there.
#include "actors/beasts.h"
#include "actors/strangers.h"
#include "actors/town_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_toilet/toilet.h"
#include "shared/clips/clip_list.h"
#include "shared/kit/creature_messages.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables

#define ROOM_NAME SaltreachToilet
#define ROOM_MODULE "saltreach_toilet"
#define ROOM_MESH "03E44"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 8
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 5
// The encounter's script shows views 10 and 11 while the disc plays. The room by night has nine
// views and no such scene.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2) view(3) view(4) view(5) view(6) view(7) view(8) view(9) view(10) view(11)
#define ROOM_WAYS_IN 1
#define ROOM_THINGS 2 // On the basin
#include "rooms/kit/room_tables.h"

namespace {

// Equal numbers with different meanings: the first is compared with the location's variant, the
// second with the id of an action.
constexpr u8 VARIANT_AMBUSH = 1, ACTION_AMBUSH = 1;
// Indices into _gEncounterPlacements. The scripts address both actors by them, so a change in the
// order of the placements must be made here too.
constexpr s32 WOMAN = 0, STRANGER = 1; // their placements

auto _gEncounterPlacements = placements({{.entryId = 9, .x = -1664, .z = -1222, .yaw = 3072},
                                         {.entryId = 18, .x = -1429, .z = -1457, .yaw = 3072}});
// Each entryId among the placements needs its row here: 9 for the woman, 18 for the stranger.
auto _gEncounterResources = resources(
    {{.entryId = 9,
      .fileNumber = 233,
      .fileGroupIndex = 2,
      .taskTable = gActor323300WomanStrangerTaskDescriptors},
     {.entryId = 18, .fileNumber = 10, .fileGroupIndex = 3, .taskTable = &gActor401000StrangerTaskDesc}});
/// Once she has heard Dunmo, they are at the basins.
auto _gSucklerPlacements = placements(
    {{.entryId = 40, .x = 278, .z = 1200, .yaw = 3072}, {.entryId = 40, .x = 178, .z = -1200, .yaw = 3072}});
auto _gSucklerResources =
    resources({{.entryId = 40, .fileNumber = 40, .taskTable = &gActor104000BloodSucklerTaskDesc}});
constexpr AreaVariant AMBUSH = {_gEncounterPlacements, _gEncounterResources},
                      SUCKLERS = {_gSucklerPlacements, _gSucklerResources};

// Asked both when the room starts and when she steps on the trigger, so the barrier is put up
// under the same condition under which the scene can still begin. startAmbush sets the flag, and
// from then on the answer is no.
bool _isAmbushDue() {
    return gGameSession->location.variant == VARIANT_AMBUSH &&
           !gameFlagGetNibble(GAME_FLAG_TOILET_AMBUSH_SEEN);
}

// --- Nobody goes into the stall before the scene.

WorldCollisionGrid _gStallBarrier = {.faceCount = 1};
CY_COLLISION("saltreach_toilet_collision_02D54", _gStallBarrier);

// The first value of the box is -2000 when the barrier is aside and 0 when it bars the stall.
// _start puts it in the way, and both scripts move it aside, so the stall is open whether the
// scene was watched or skipped.
void _moveBarrier(s32 isAside) {
    constexpr s16 ASIDE = -2000;
    gridPatchApplyBox(_gStallBarrier, {isAside ? ASIDE : s16{0}, 0, 0, 0});
}

// --- The scene

CY_CLIP_FLAT("saltreach_toilet_animation_03054", _gListensClip, KESRA_PARTS);
CY_CLIP_FLAT("saltreach_toilet_animation_035A4", _gStepsBackClip, KESRA_PARTS);
AnimationSet* const _gEncounterClips[] = {nullptr, &_gListensClip, &_gStepsBackClip};
constexpr AnimationBankCopyRequest _gEncounterClipBank = scriptClipBank(_gEncounterClips);
// Both scripts add the clip bank before they ask her to play anything.
constexpr s32 CLIP_LISTENS = 48, CLIP_STEPS_BACK = 49;

// Where she stands when the fight begins, after either script. The turn of -2047 is about half a
// circle, of which 4096 make a whole.
constexpr ActorTransform _gHerPlace = {{-1664, 0, 135, 0}, {0, -2047, 0, 0}};
constexpr EvsSceneKey _gScene = {2, 33, 11};
constexpr s32 SOUND_STALL = 0x52100006, VIEW_OF_FIGHT = 3;

// The command is a template argument so that each one has its own lasting message object. The
// script keeps just the address, which a temporary couldn't provide.
template <u16 COMMAND> constexpr EvsCommand _tell(s32 actor) {
    return scriptCommand(actor, &gScriptCommand<STAGE_SALTREACH, area::SaltreachToilet, COMMAND>);
}
constexpr u16 STRANGER_STARES = 1, STRANGER_WATCHES = 2, WOMAN_GROWS = 10, WOMAN_IS_GONE = 11;

// Begins in the room, goes over to the disc and comes back for the fight. The heroine is hidden
// and the stall's sound stopped before the disc plays. Afterwards the battle is engaged first;
// then the woman is dismissed, the heroine shown in her place, the stranger told to watch and the
// barrier moved.
EvsCommand _gEncounterScript[] = {
    scriptMusicStop(30),
    sceneSelect(&_gScene),
    sceneLoadSound(),
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gEncounterClipBank),
    scriptPlayerPlays(&gScriptRequest<CLIP_LISTENS, 20>),
    _tell<STRANGER_STARES>(STRANGER),
    scriptShowActor(WOMAN),
    scriptWait(20),
    scriptPlayerPlays(&gScriptRequest<CLIP_STEPS_BACK, 20>),
    scriptWait(40),
    _tell<WOMAN_GROWS>(WOMAN),
    scriptActorShown(WOMAN, ACTOR_DRAW_RELEASE),
    scriptHide(GAME_TASK_SLOT_PLAYER),
    scriptSoundStop(SOUND_STALL, 1),
    scriptView(10),
    scriptWait(1),
    scenePlay(),
    scriptWait(132),
    scriptView(11),
    scriptWait(64),
    sceneFinish(), // the battle can't begin while the disc plays
    scriptRun(sceneEngageBattle),
    scriptWait(3),
    _tell<WOMAN_IS_GONE>(WOMAN),
    scriptShow(GAME_TASK_SLOT_PLAYER),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gHerPlace),
    _tell<STRANGER_WATCHES>(STRANGER),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, 2),
    scriptRun(_moveBarrier, true),
    scriptView(VIEW_OF_FIGHT),
    scriptEnd(),
};
// Reaches the same end from wherever the scene was broken off, so it repeats steps that may not
// have happened yet, such as adding the clips and showing her. All of it is done under black, and
// the battle is engaged only once the picture is back.
EvsCommand _gEncounterSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    sceneCancel(),
    scriptWait(1),
    scriptActorShown(WOMAN, ACTOR_DRAW_RELEASE),
    _tell<WOMAN_IS_GONE>(WOMAN),
    scriptShow(GAME_TASK_SLOT_PLAYER),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gHerPlace),
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gEncounterClipBank),
    scriptPlayerPlays(&gScriptRequest<PLAYER_ANIMATION_AIM_IDLE, 10>),
    _tell<STRANGER_WATCHES>(STRANGER),
    scriptRun(_moveBarrier, true),
    scriptViewAnew(VIEW_OF_FIGHT),
    scriptCleanUp(),
    scriptBlackBack(),
    scriptWait(13),
    scriptRun(sceneEngageBattle),
    scriptWait(3),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, 2),
    scriptEnd(),
};

// --- The room's task

void _start(Task*) {
    // The stall is barred just for a visit on which the scene is due.
    if (_isAmbushDue()) {
        sceneCommandActors({.context = {.bytes = {STAGE_SALTREACH, area::SaltreachToilet}}, .command = 0});
        _moveBarrier(false);
    }
}

s32 _act(const DirectionActionRequest& action) {
    // The trigger alone isn't enough: in other variants, or after the scene, stepping on it does
    // nothing.
    if (action.actionId == ACTION_AMBUSH && _isAmbushDue()) {
        toilet::startAmbush();
    }
    return 0;
}

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInSaltreach>>,
                              .action = onMessage<_act>,
                              .sound = onMessage<toilet::cue>,
                              .start = _start};

constexpr RoomEffects _gEffects = {.has = FIREBALL_EFFECTS};

} // namespace

// The flag is set as soon as the script has started, not at its end. Skipping therefore makes no
// difference, and a second step on the trigger can't start the scene again.
void toilet::startAmbush() {
    evsStartScriptWithSkip(_gEncounterScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gEncounterSkipScript);
    gameFlagSetNibble(GAME_FLAG_TOILET_AMBUSH_SEEN, 1);
}

ROOM_LOGIC(saltreachToiletRoomTask, _gRoom);

ROOM_EFFECTS(saltreachToiletConfigureEffectsTask, _gEffects);

// The number 1 must agree with VARIANT_AMBUSH. The first story told in the trailer coach names 2
// and 7 for this area, and both bring the same pair to the basins.
ROOM_VARIANTS(gSaltreachToiletAreaVariants, {1, AMBUSH}, {2, SUCKLERS}, {7, SUCKLERS});
