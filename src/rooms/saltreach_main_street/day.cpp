// The main street by day. Nobody is there, but smoke rises, and something moves behind the roofs.
#include "actors/town_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/scenes/talking_heads.h"
#include "rooms/saltreach_main_street/main_street.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables

#define ROOM_NAME SaltreachMainStreet
#define ROOM_MODULE "saltreach_main_street"
#define ROOM_MESH "05A38"
#define ROOM_POINT_LIGHTS 4
// clang-format off
#define ROOM_VIEWS(view) \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9) \
    view(8, 160, 9) view(9) view(10, 160, 9) view(11, 160, 9) view(12, 160, 9) view(13, 160, 9)
// clang-format on
#define ROOM_THINGS 2 // Ice, which somebody wants by night
#include "rooms/saltreach_main_street/main_street_tables.h"

namespace {

constexpr u8 ACTION_FIRST_VISIT = 1;

// --- Who stands here: one for the scene, and one that fights. Both hide until then.

constexpr s32 CHASER_OF_SCENE = 0; // its placement

// CHASER_OF_SCENE is an index into this list, so the one for the scene must stay first. Both stand
// on the same spot, so that the fighter can take over where the other was.
auto _gChaserPlacements = placements({
    {.entryId = 30, .x = -2198, .z = 1455, .yaw = 2048},
    {.entryId = 1, .variant = 1, .x = -2198, .z = 1455, .yaw = 2048},
});
auto _gChaserResources = resources(
    {{.entryId = 30, .fileNumber = 230, .fileGroupIndex = 2, .taskTable = &gActor323000DesertChaserTaskDesc},
     DESERT_CHASER});

/// What each of them makes of it is its own.
enum ChaserCommand : u16 { CHASERS_HIDE, CHASER_IS_SEEN, CHASER_FIGHTS, CHASER_LEAPS };
// The script keeps only the address of the command, which is why it points at a constant that
// lives as long as the program.
template <ChaserCommand COMMAND> constexpr EvsCommand _chasers() {
    return sceneTellActors(&gScriptCommand<STAGE_SALTREACH, area::SaltreachMainStreet, COMMAND>);
}

// --- The first visit: she hears it, looks round, and it leaps into the street

constexpr s32 CLIP_LISTENS = 48, CLIP_LOOKS_ROUND = 49, CLIP_STANDS = 9;
CY_CLIP_FLAT("saltreach_main_street_animation_03BF0", _gListensClip, KESRA_PARTS);
CY_CLIP_FLAT("saltreach_main_street_animation_03F84", _gLooksRoundClip, KESRA_PARTS);
AnimationSet* const _gClips[] = {nullptr, &_gListensClip, &_gLooksRoundClip};
constexpr AnimationBankCopyRequest _gClipBank = scriptClipBank(_gClips);

constexpr s32 SOUND_IT_MOVES = 0x5202000F, SOUND_IT_ROARS = 0x5202000E;
constexpr u8 VIEW_SHE_LISTENS = 13, VIEW_SHE_LOOKS = 10, VIEW_IT_LANDS = 12, VIEW_IT_ROARS = 11,
             VIEW_AFTERWARDS = 2;
constexpr s32 TREBLE_SPEED = 48;

constexpr ActorTransform _gHerPlace = {{-2237, 0, -2100, 0}, {}};
constexpr HeadAim _gAtChaser = {.who = GAME_TASK_SLOT_PLAYER,
                                .whom = GAME_TASK_SLOT_SCENE,
                                .placement = CHASER_OF_SCENE,
                                .yawLimit = 768,
                                .pitchLimit = 512};

// A script step is given a function and at most one number, so this wrapper and the next supply
// the aim that the kit's functions need.
void _startHeadAim() {
    headAimStart(_gAtChaser);
}
void _setHeadAim(s32 mode) {
    headAimSet(_gAtChaser, mode);
}
// Run by the full script and by the skipping one, so the photo counts as identified whichever way
// the scene ends.
void _beginBattle() {
    sceneEngageBattle();
    itemSetIdentified(INVENTORY_COLLECTION_ID_QUOR_PHOTO, 1);
}

// Her clips are added before the first of them is played, and she is moved to her place just after
// the cut to view 10, where the chaser is first shown. The head aim is started before it is turned
// towards the chaser, and ended before the fight. Picture blending is switched off again each time
// it was on. Battle, fighter, release and view come in that order, and skipping stays possible
// until they are done.
EvsCommand _gFirstVisitScript[] = {
    scriptView(VIEW_SHE_LISTENS),
    scriptSound(SOUND_IT_MOVES),
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gClipBank),
    scriptPlayerPlays(&gScriptRequest<CLIP_LISTENS, 10>),
    scriptWait(20),
    scriptPlayerPlays(&gScriptRequest<CLIP_LOOKS_ROUND, 20>),
    scriptTellPlayer(ANIMATION_MESSAGE_SET_RATE, TREBLE_SPEED),
    scriptWait(50),
    scriptView(VIEW_SHE_LOOKS),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gHerPlace),
    _chasers<CHASER_IS_SEEN>(),
    scriptRun(_startHeadAim),
    scriptRun(_setHeadAim, HEAD_AIM_TOWARDS),
    scriptWait(20),
    scriptPlayerPlays(&gScriptRequest<CLIP_STANDS, 10>),
    scriptMusicStop(60),
    scriptWait(30),
    _chasers<CHASER_LEAPS>(),
    scriptWait(20),
    scriptView(VIEW_IT_LANDS),
    scriptWait(0),
    scriptBlendPictures(true),
    scriptWait(10),
    scriptPlayerPlays(&gScriptRequest<CLIP_STANDS, 10>),
    scriptWait(20),
    scriptBlendPictures(false),
    scriptView(VIEW_IT_ROARS),
    scriptWait(0),
    scriptSound(SOUND_IT_ROARS),
    scriptBlendPictures(true),
    scriptWait(48),
    scriptBlendPictures(false),
    scriptWait(1),
    scriptRun(_beginBattle),
    scriptRun(_setHeadAim, HEAD_AIM_END),
    scriptWait(1),
    _chasers<CHASER_FIGHTS>(),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, PLAYER_ACTOR_END_SCRIPTED_KEEP_ROOT_OFFSET),
    scriptView(VIEW_AFTERWARDS),
    scriptEndSkipping(),
    scriptWait(3),
    scriptEnd(),
};
// Has to reach the same end as the full scene from wherever that was broken off. Blending is
// therefore switched off first, as the skip may fall within it. Behind the black she is put in her
// place and made to stand, the chasers are told to fight, the head aim ends and view 2 is set. The
// battle begins only when the picture has had 13 ticks to return, and she is let go after it.
EvsCommand _gFirstVisitSkipScript[] = {
    scriptBlendPictures(false),
    scriptWait(0),
    scriptBlack(),
    scriptWait(8),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gHerPlace),
    scriptPlayerPlays(&gScriptRequest<CLIP_STANDS, 10>),
    _chasers<CHASER_FIGHTS>(),
    scriptRun(_setHeadAim, HEAD_AIM_END),
    scriptViewAnew(VIEW_AFTERWARDS),
    scriptCleanUp(),
    scriptBlackBack(),
    scriptWait(13),
    scriptRun(_beginBattle),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, PLAYER_ACTOR_END_SCRIPTED_KEEP_ROOT_OFFSET),
    scriptWait(1),
    scriptEnd(),
};

// --- The room's task

void _start(Task*) {
    gCapRoomCompletionSoundsEnabled = 1;
    // The hide command goes to both chasers, and only while the scene is still to come; after it,
    // nothing here holds the fighter back.
    if (!gameFlagGetNibble(GAME_FLAG_MAIN_STREET_SCENE_SEEN)) {
        sceneCommandActors(gScriptCommand<STAGE_SALTREACH, area::SaltreachMainStreet, CHASERS_HIDE>);
    }
}

// The flags are set here and not in the script, so they are the same whether she watches or skips.
// With the seen flag at 1 the trigger does nothing more, and neither the telephone counter nor the
// dialogue index is set back by walking over it again.
s32 _act(const DirectionActionRequest& action) {
    if (action.actionId == ACTION_FIRST_VISIT && !gameFlagGetNibble(GAME_FLAG_MAIN_STREET_SCENE_SEEN)) {
        main_street::playFirstVisit();
        gameFlagSetNibble(GAME_FLAG_MAIN_STREET_SCENE_SEEN, 1);
        gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
        gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, 1);
    }
    return 0;
}

// Doors, commands and sounds come from the functions in main_street; the action and the start are
// the day's own.
constexpr RoomLogic _gRoom = {.doors = onMessage<main_street::resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<main_street::command>,
                              .sound = onMessage<main_street::cue>,
                              .start = _start};

// --- What it shows by itself

void _raiseSmoke(Task* effects) {
    // The smoke is tied to view 8, and the effect row names the puff task defined at the end.
    main_street::raiseSmoke(effects, EffectRow::saltreachMainStreetPuffTask, viewSet(8));
}
constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS,
                                   .dustViews = viewSet(2, 3, 4),
                                   .start = main_street::forgetSmoke,
                                   .update = _raiseSmoke};

} // namespace

// Only starts the scene. The caller has to set the seen flag, as _act does, or the scene could be
// started again.
void main_street::playFirstVisit() {
    evsStartScriptWithSkip(_gFirstVisitScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gFirstVisitSkipScript);
}

ROOM_LOGIC(saltreachMainStreetTask, _gRoom);

ROOM_EFFECTS(saltreachMainStreetRoomEffectsTask, _gEffects);

// The effect row needs a task of this name; the work itself is done by the common runPuff.
void saltreachMainStreetPuffTask(Task* task) {
    main_street::runPuff(task);
}

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachMainStreetAreaVariants, {1, _gChaserPlacements, _gChaserResources});
