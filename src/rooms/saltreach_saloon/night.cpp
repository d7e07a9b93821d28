// The saloon by night. Something has come in through the hall; later Darro sits at the bar and smokes, and
// the jukebox plays.
#include "actors/town_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/doors/direction.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/services/jukebox.h"
#include "rooms/kit/services/room_ambience.h"
#include "rooms/saltreach_saloon/saloon.h"
#include "shared/scene/room_child.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables. The second state is that since she has met Darro here.

#define ROOM_NAME SaltreachNightSaloonGR
#define ROOM_MODULE "saltreach_night_saloon_g_r"
#define ROOM_MESH "05080"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 32
#define ROOM_ACTION_TRIGGERS 24
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 12
// clang-format off
#define ROOM_VIEWS(view) \
    view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) \
    view(7, 160, 9) view(8, 160, 9) view(9, 160, 9) view(10, 160, 9) view(11, 160, 9) view(12, 160, 9)
// clang-format on
#define ROOM_STATES(same) same, same
#define ROOM_WAYS_IN 2
#define ROOM_THINGS 4 // Rounds and medicine behind the bar
#include "rooms/kit/room_tables.h"

namespace {

using namespace saloon;

// Must agree with the row numbered 2 in ROOM_VARIANTS at the end, which places the two that lie in
// wait.
constexpr u8 VARIANT_AMBUSH = 2;

// --- Darro at the bar

constexpr s32 DARRO = 0; // his placement
// The values are clip numbers and count on from 2, so HE_POINTS is 11; a name put in between would
// shift all up to there. HE_ANSWERS is set by hand because 12 to 14 are left out.
enum DarroClip : s32 {
    HE_SMOKES = 2,
    HE_LOOKS_UP,
    HE_BEGINS,
    HE_TALKS,
    HE_ENDS,
    HE_LISTENS,
    HE_EXPLAINS,
    HE_SHAKES_HEAD,
    HE_NODS,
    HE_POINTS,
    HE_ANSWERS = 15,
};
// DARRO counts placements within the current variant, so place 0 is his in variant 1 only;
// variants 2 and 3 have a BLOOD_SUCKLER there.
constexpr EvsCommand _he(DarroClip clip) {
    return scriptActorPlays(DARRO, scriptClip(clip));
}

constexpr s32 CAPTIONS_ENTRY = 14, CAPTIONS_FIRST_TALK = 15, CAPTIONS_REPEAT_TALK = 16,
              CAPTIONS_FOLLOW_UP_TALK = 17;
constexpr s32 VIEW_AFTER_ENTRY = 4;
constexpr s32 SOUND_LIGHTER = 0x53120006, SOUND_GLASS = 0x53120007, SOUND_STOOL = 0x53120008;
// His placement is at x 2670, z 1520, so this puts her 1020 from him along x and 730 along z. The
// scene and its skip script both use it, so that she ends on the same spot.
constexpr ActorTransform _gBesideHim = {{1650, 0, 2250, 0}, {0, 1400, 0, 0}};

// Takes the player's control away for the scene; each script that uses it gives it back with
// scriptLetGo.
constexpr EvsCommand SHE_STANDS = scriptRun(playerActorSetScriptedControl, false);

// clang-format off
EvsCommand _gEntryScript[] = {
    scriptCaptions(CAPTIONS_ENTRY), SHE_STANDS, scriptPause(),
    scriptFadeOut(15), scriptWait(15), scriptHideWeapons(SCRIPT_PLAYERS), scriptAt(PLAYER, &_gBesideHim),
    scriptSound(SOUND_LIGHTER), _he(HE_LOOKS_UP), scriptFadeBack(15), scriptPause(),
    _he(HE_TALKS), scriptPause(), _he(HE_LISTENS), scriptPause(),
    scriptSound(SOUND_GLASS), _he(HE_BEGINS), scriptPause(), _he(HE_EXPLAINS), scriptPause(),
    _he(HE_LISTENS), scriptPause(), _he(HE_SHAKES_HEAD), scriptPause(), _he(HE_TALKS), scriptPause(),
    scriptSound(SOUND_STOOL), _he(HE_NODS), scriptPause(), _he(HE_SMOKES),
    scriptRestoreWeapons(SCRIPT_PLAYERS), scriptView(VIEW_AFTER_ENTRY), scriptRun(roomSetNextState, 2),
    scriptWait(3), scriptLetGo(), scriptEnd(),
};
// Has to leave things as the full scene does: her place, the weapons, his smoking clip, view 4 and
// the room's second state. Whatever the full script changes for good must be added here too. The
// jumps happen while the screen is black.
EvsCommand _gEntrySkipScript[] = {
    scriptBlack(), scriptWait(8), scriptAt(PLAYER, &_gBesideHim), scriptRestoreWeapons(SCRIPT_PLAYERS),
    _he(HE_SMOKES), scriptView(VIEW_AFTER_ENTRY), scriptRun(roomSetNextState, 2), scriptCleanUp(),
    scriptBlackBack(), scriptWait(8), scriptLetGo(), scriptEnd(),
};

// Every talk begins with his looking up and ends with his going back to his smoke. The macro puts
// a pause before and after the middle part, so that part should hold pauses only between its own
// clips.
#define TALK(captions, ...)                                                                                  \
    {scriptCaptions(captions), SHE_STANDS, _he(HE_LOOKS_UP), scriptPause(), __VA_ARGS__, scriptPause(),      \
     _he(HE_ENDS), scriptWait(20), _he(HE_SMOKES), scriptViewBack(), scriptLetGo(), scriptEnd()}
// Three clips with a pause between each, as this talk has more lines than the repeat, which needs
// a single clip.
EvsCommand _gFirstTalkScript[] =
    TALK(CAPTIONS_FIRST_TALK, _he(HE_EXPLAINS), scriptPause(), _he(HE_LISTENS), scriptPause(),
         _he(HE_ANSWERS));
EvsCommand _gRepeatTalkScript[] = TALK(CAPTIONS_REPEAT_TALK, _he(HE_TALKS));
EvsCommand _gFollowUpTalkScript[] =
    TALK(CAPTIONS_FOLLOW_UP_TALK, _he(HE_NODS), scriptPause(), _he(HE_POINTS));
#undef TALK
// clang-format on

// --- The ambush: one of them rages in the hall, the other falls in

enum SucklerCommand : u16 { HIDE, COME };
// Binds a command to this stage and area, with HIDE as 0 and COME as 1. _begin sends the first and
// _act the second.
template <SucklerCommand COMMAND>
constexpr const ActorCommand& _gSucklers =
    gScriptCommand<STAGE_SALTREACH_NIGHT, area::SaltreachSaloonGR, COMMAND>;

// Asked when the room starts and again at each action. Once _act has set the seen flag it stays
// false, so a later visit in variant 2 neither hides them nor calls them.
bool _isAmbushDue() {
    return gGameSession->location.variant == VARIANT_AMBUSH &&
           !gameFlagGetNibble(GAME_FLAG_NIGHT_SALOON_AMBUSH_SEEN);
}

// --- The jukebox has a view of its own

u8 _gViewBefore;

// Goes through its states in order: it sets the stage and starts the caption, waits until that has
// been read, opens the jukebox, then puts everything back and kills itself. _obey takes away the
// player's control before spawning it, and the last state returns it, so every way out has to pass
// through there.
void _jukeboxTask(Task* task) {
    enum { JUKEBOX_ASKED, JUKEBOX_READ, JUKEBOX_OPENS, JUKEBOX_IS_SHUT };
    constexpr u8 VIEW_JUKEBOX = 12;
    constexpr s32 CAPTION_JUKEBOX = 19;
    // A reference, so assigning to it changes the wanted view itself.
    u8& view = wantedView();
    switch (task->state) {
    case JUKEBOX_ASKED:
        gGameSession->eventState = gGameSession->hideHud = 1;
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_HIDDEN;
        // The view must be saved before the next line overwrites it; the last state goes back to
        // it.
        _gViewBefore = view;
        view = VIEW_JUKEBOX;
        playerActorSetDrawMode(0);
        capRunCommandWithTransition(CAPTION_JUKEBOX);
        gCapPreserveActorControl = 1;
        task->state = JUKEBOX_READ;
        break;
    case JUKEBOX_READ:
        // Adds 0 while the caption is up and 1 when it is done, so the state goes from 1 to 2.
        // This works only as long as JUKEBOX_OPENS comes straight after JUKEBOX_READ.
        task->state += !capIsBusy();
        break;
    case JUKEBOX_OPENS:
        jukeboxOpen();
        task->state = JUKEBOX_IS_SHUT;
        break;
    // Takes JUKEBOX_IS_SHUT, and undoes the first state piece by piece: event state, HUD, actors,
    // view and the drawing of the player. Anything new that is set up there needs its counterpart
    // here.
    default:
        gGameSession->eventState = gGameSession->hideHud = 0;
        gDirectionInteractionRearmUpdates = REARM_UPDATES;
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
        view = _gViewBefore;
        playerActorSetScriptedControl(true);
        playerActorSetDrawMode(1);
        taskKill(task);
        break;
    }
}
TaskDesc _gJukeboxTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _jukeboxTask);

// --- Messages

s32 _act(const DirectionActionRequest& action) {
    enum { ACTION_NOISE = 1, ACTION_AMBUSH, ACTION_ENTRY = 7 };
    constexpr u32 PLACE_OF_NOISE = 13;
    constexpr s32 SOUND_NOISE = 0x5312000C;
    // The flag is set as soon as the scene starts, so a skipped scene counts as seen and crossing
    // the spot again doesn't replay it.
    if (action.actionId == ACTION_ENTRY && !gameFlagGetNibble(GAME_FLAG_NIGHT_SALOON_CUTSCENE_SEEN)) {
        evsStartScriptWithSkip(_gEntryScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gEntrySkipScript);
        gameFlagSetNibble(GAME_FLAG_NIGHT_SALOON_CUTSCENE_SEEN, 1);
    }
    // Setting the flag also ends the noise, since both branches ask _isAmbushDue: if she reaches
    // the ambush first, the noise isn't heard any more.
    if (_isAmbushDue() && action.actionId == ACTION_AMBUSH) {
        sceneCommandActors(_gSucklers<COME>);
        gameFlagSetNibble(GAME_FLAG_NIGHT_SALOON_AMBUSH_SEEN, 1);
    } else if (_isAmbushDue() && action.actionId == ACTION_NOISE) {
        // The noise has no flag of its own; switching off its place is what keeps it from sounding
        // again.
        roomSetPlaceOn(PLACE_OF_NOISE, false);
        sndEvtRequestScriptStart(SOUND_NOISE);
    }
    return 0;
}

s32 _obey(s32 command) {
    enum { COMMAND_TALK = 8, COMMAND_FOLLOW_UP = 10 };
    // Progress is read once, before any branch changes it. At 0 the talk command plays the first
    // talk and sets 1; at 1 it plays the repeat. The follow-up plays at 0 or 1, and from 2 on
    // neither command starts a talk.
    const s32 progress = gameFlagGetNibble(GAME_FLAG_NIGHT_SALOON_TALK_PROGRESS);
    if (command == COMMAND_JUKEBOX) {
        playerActorSetScriptedControl(false);
        roomChildSpawn(_gJukeboxTaskDesc, 0, 0);
    } else if (command == COMMAND_TALK && progress == 0) {
        evsPlayScene(_gFirstTalkScript);
        gameFlagSetNibble(GAME_FLAG_NIGHT_SALOON_TALK_PROGRESS, 1);
    } else if (command == COMMAND_TALK && progress == 1) {
        evsPlayScene(_gRepeatTalkScript);
    } else if (command == COMMAND_FOLLOW_UP && progress <= 1) {
        evsPlayScene(_gFollowUpTalkScript);
    }
    return 0;
}

AmbienceLevel _gJukeboxHeard;

void _begin(Task*) {
    // The level is a global and would still hold the last visit's value. The hiding below is done
    // only while the ambush is due, as the two are placed from the start and have to stay out of
    // sight until COME.
    _gJukeboxHeard = {};
    if (_isAmbushDue()) {
        sceneCommandActors(_gSucklers<HIDE>);
    }
}

// Works out the hum's level from the jukebox's place on each update, so that it follows her as she
// walks; _gJukeboxHeard carries the level from one update to the next.
void _hearJukebox(Task*) {
    constexpr s32 SOUND_HUM = 0x5312000D;
    constexpr SVECTOR JUKEBOX = {-3700, -800, 620, 0};
    ambienceHear(SOUND_HUM, _gJukeboxHeard, ambienceFrom(JUKEBOX));
}

constexpr RoomLogic _gRoom = {.doors = onMessage<resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .start = _begin,
                              .update = _hearJukebox};

// --- Its light

constexpr s16 ON_WALL = 512, OVER_BAR = 448, UNDER_CEILING = 768;
// The numbers are places in LIGHTS, as by day, but the sets are wider, since more views are used
// at night. Points 20 to 25 show in view 10 alone and 27 in view 9 alone.
constexpr GlowRow _gLamps[] = {
    flare(0, viewSet(7, 11), 0, ON_WALL),     flare(1, viewSet(2, 3, 11), 0, ON_WALL),
    flare(2, viewSet(2), 0, ON_WALL),         flare(3, viewSet(3, 10), 0, ON_WALL),
    flare(4, viewSet(4, 5, 9), 0, ON_WALL),   flare(5, viewSet(4, 5, 9), 0, ON_WALL),
    flare(6, viewSet(4, 7, 9), 1, OVER_BAR),  flare(7, viewSet(4, 7, 9, 11), 1, OVER_BAR),
    flare(8, viewSet(7, 9, 11), 1, OVER_BAR), flare(9, viewSet(7, 11), 1, OVER_BAR),
    flare(10, viewSet(7, 11), 1, OVER_BAR),   sign(viewSet(4, 7, 9)),
    flare(20, viewSet(10), 0, ON_WALL),       flare(21, viewSet(10), 0, ON_WALL),
    flare(22, viewSet(10), 0, ON_WALL),       flare(23, viewSet(10), 0, UNDER_CEILING),
    flare(24, viewSet(10), 0, UNDER_CEILING), flare(25, viewSet(10), 0, UNDER_CEILING),
    flare(27, viewSet(9), 0, UNDER_CEILING),
};
// The night adds view 9 to the two views in which the day room draws the table light.
constexpr RoomEffects _gEffects = {
    .glows = _gLamps, .points = LIGHTS, .glowViews = GLOWS_BY_VIEW_NUMBER, .update = [](Task*) {
        if (hasView(viewSet(4, 5, 9), gGameSession->location.view)) {
            drawTableLight();
        }
    }};

// --- Who is here, by variant

auto _gDarroPlacements = placements({{.entryId = 7, .x = 2670, .z = 1520, .yaw = 1024}});
auto _gDarroResources =
    resources({{.entryId = 7, .fileNumber = 356, .taskTable = gActor135600DarroCalderTaskDescriptors}});
/// Wherever the ambush brings them.
auto _gAmbushPlacements = placements(
    {{.entryId = 40, .x = -940, .z = 5740, .yaw = 1000}, {.entryId = 40, .x = 680, .z = 6100, .yaw = 2048}});
// These two are met in variant 3. They need no HIDE or COME, because _isAmbushDue holds in variant
// 2 only, and they use the same files as the ambush.
auto _gSucklerPlacements = placements(
    {{.entryId = 40, .x = -2800, .z = 3900, .yaw = 1500}, {.entryId = 40, .x = 1500, .z = 300, .yaw = 2600}});

} // namespace

ROOM_LOGIC(saltreachNightSaloonGRRoomTask, _gRoom);

ROOM_EFFECTS(saltreachNightSaloonGRDrawGlowsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachNightSaloonGRAreaVariants, {1, _gDarroPlacements, _gDarroResources},
              {2, _gAmbushPlacements, gFilesOf<BLOOD_SUCKLER>},
              {3, _gSucklerPlacements, gFilesOf<BLOOD_SUCKLER>});
