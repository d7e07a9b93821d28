// Tobrin at his console in room 47: he shows Kesra round, and explains the map of the park.
#include "actors/shelter_scenes.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script_rows.h"
#include "gameplay/views/wanted_view.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "shared/clips/scene_clips.h"
#include "shared/figures/figure.h"
#include "shared/figures/person_parts.h"
#include "shared/scene/fade.h"
#include "stages/shelter/shelter_rooms.h"

namespace {

constexpr s32 TOBRIN = 0; // his placement

// --- Tobrin

constexpr s32 PARTS = 20;
CY_MODEL("actor_443500", _gTobrinBody, PARTS);
CY_MODEL("actor_443500", _gTobrinGlasses, 1);
// The order is what counts here: scripts ask for a clip by its place in this list, counted from 1.
// A clip put in between would shift all that follow, and TobrinClip with them.
CLIP_LIST(_gTobrinClips, "actor_443500", PARTS, //
          _gTobrinRestClip, _gShelterR47TobrinTourStartClip, _gShelterR47TobrinStartledClip,
          _gShelterR47TobrinWhoaClip,
          _gShelterR47TobrinAgentVoltenClip, // 5
          _gShelterR47TobrinTakeALookAtThisClip, _gShelterR47TobrinTourOpening14Clip, _gTobrinAnim12Clip,
          _gTobrinAnim04Clip,
          _gTobrinAskUpsetClip, // 10
          _gTobrinGreetClip, _gTobrinImplantTalkClip, _gSaltreachNightGarageCompanionShrugClip,
          _gShelterR47TobrinConsoleRestClip,
          _gShelterR47TobrinExplainVerdanceClip, // 15
          _gShelterR47TobrinMapRestClip, _gShelterR47TobrinMapFollowup1Clip, _gShelterR47TobrinMapListenClip,
          _gShelterR47TobrinMapTalkStartClip,
          _gShelterR47TobrinMapTalkClip, // 20
          _gShelterR47TobrinHandImplantClip, _gShelterR47TobrinHandImplantEndClip,
          _gShelterR47TobrinMapSettleClip, _gShelterR47TobrinDontWorryClip,
          _gShelterR47TobrinMapExplainClip, // 25
          _gShelterR47TobrinGetMovingClip, _gShelterR47TobrinShowMapClip, _gShelterR47TobrinIdleAtConsoleClip,
          _gShelterR47TobrinPowerPlantNewsClip,
          _gShelterR47TobrinPowerPlantNewsEndClip, // 30
          _gTobrinAnim35Clip, _gShelterB2ElevatorCompanionAnimationBankExtensionAnim05Clip,
          _gDarroTalkStartClip, _gDarroTalkClip, _gDarroTalkEndClip);
// Places in _gTobrinClips, so both must keep the same order: WORKS is 28, the idle clip at the
// console. The last five clips of the list, 31 to 35, have no name here. The order matters to
// _blendFrames() as well, which divides the clips at SHRUGS.
enum TobrinClip : s32 {
    RESTS = 1,
    BEGINS_TOUR,
    IS_STARTLED,
    SAYS_WHOA,
    GREETS_AGENT,
    SHOWS_CONSOLE,
    GOES_ON,
    TALKS,
    LOOKS_ROUND,
    IS_UPSET,
    GREETS_HER,
    SPEAKS_OF_IMPLANT,
    SHRUGS,
    RESTS_AT_CONSOLE,
    EXPLAINS_VERDANCE,
    RESTS_AT_MAP,
    FOLLOWS_MAP,
    LISTENS_AT_MAP,
    BEGINS_AT_MAP,
    TALKS_AT_MAP,
    HANDS_IMPLANT_OVER,
    HAS_HANDED_IT_OVER,
    SETTLES,
    SAYS_DONT_WORRY,
    EXPLAINS_MAP,
    SAYS_GET_MOVING,
    SHOWS_MAP,
    WORKS,
    TELLS_NEWS,
    HAS_TOLD_NEWS,
};

WorldCollisionGrid _gConsole;
CY_COLLISION("actor_443500_tobrin_collision", _gConsole);

struct TobrinWork : Figure<PARTS> {
    s16 worksFor; // frames, since the clip began
    // Set once the console is in the collision grid, so that it isn't put in again with each new
    // view.
    bool isSolid;
};

// --- His console, which is heard in the views that show it

constexpr s32 SOUND_CONSOLE = 0x542F0001;

struct Hearing {
    u8 view;
    s32 pan, attenuation;
};
// In view 5 the console sounds with no attenuation, in view 4 with 64 and from another side. These
// are the two views in which _takePlace() shows him.
constexpr Hearing _gHearings[] = {{4, 246, 64}, {5, 9, 0}};

// Called in each frame in which worksFor isn't 0. It does something on two occasions: in the 15th
// frame of a pass of the clip, when the sound is started, and when a view has become ready, when a
// sound already begun is mixed anew or stopped.
void _hearConsole(const TobrinWork& tobrin) {
    constexpr s32 BEGINS_AFTER = 15, FADE = 30;
    constexpr u8 TOO_FAR = 3;
    const u8 view = wantedView();
    // Equal, not at least: the start is asked for in one frame of a pass. From then on a change
    // between views 4 and 5 alters pan and attenuation, and doesn't start the sound a second time.
    const bool begins = tobrin.worksFor == BEGINS_AFTER;
    if (!begins && !gGameSession->viewReady) {
        return;
    }
    // View 3 has no row in _gHearings, so the loop below can't start again in the same frame what
    // is faded out here.
    if (view == TOO_FAR) {
        sndEvtRequestScriptStop(SOUND_CONSOLE, FADE);
    }
    for (const Hearing& hearing : _gHearings) {
        if (hearing.view == view && begins) {
            sndEvtRequestScriptStart(SOUND_CONSOLE, hearing.pan, hearing.attenuation);
        } else if (hearing.view == view) {
            sndEvtRequestScriptMix(SOUND_CONSOLE, hearing.pan, hearing.attenuation);
        }
    }
}

/// Outside of scenes he is seen only at his console, and blocks the way there.
void _takePlace(Task* task, TobrinWork& tobrin) {
    constexpr u8 FIRST_VIEW = 4, LAST_VIEW = 5;
    const u8 view = wantedView();
    // Below view 4 he is hidden, in 4 and 5 he is shown if the flag is set, and in all other cases
    // the draw mode stays as it was. As he starts hidden, he remains so in 4 and 5 until the flag
    // is set or a scene shows him.
    if (view < FIRST_VIEW) {
        figureSetDrawMode(task, ACTOR_DRAW_HIDE);
    } else if (view <= LAST_VIEW && gameFlagGetNibble(GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND) > 0) {
        figureSetDrawMode(task, ACTOR_DRAW_SHOW);
        // The || keeps the box from being applied twice. If applying it fails, isSolid stays
        // false, and the next call tries again.
        tobrin.isSolid = tobrin.isSolid || gridPatchApplyBox(_gConsole, {});
    }
}

// Asks for the clip with 4 frames of blending. It serves the figure's task row as well as
// _update(), so he comes to his work in the same way from either.
void _work(Task* task) {
    figurePlay(task, gScriptRequest<WORKS, 4>);
}

// The order matters: first whether he is seen, then which clip he plays, then how long he has been
// at it, as the sound hangs on that count. The slot's flags are copied once, so both questions
// about them get the same answer even after _work() has asked for a new clip.
void _update(Task* task) {
    TobrinWork& tobrin = workOf<TobrinWork>(task);
    // During an event or a cutscene the scripts tell whether he is drawn, and _takePlace() would
    // undo what they set.
    if (gGameSession->viewReady && !gGameSession->eventState && !gGameSession->cutsceneHold) {
        _takePlace(task, tobrin);
    }
    const u16 flags = tobrin.slots[1].status.fields.flags;
    // Outside of events a clip that has settled sends him back to work, so the scripts needn't do
    // it: after HAS_TOLD_NEWS he goes on with WORKS by himself. Within an event the next clip is
    // the script's to choose.
    if (flags & ANIMATION_SLOT_SETTLED && !gGameSession->eventState) {
        _work(task);
    }
    // A pass can end or jump back while rig.clip remains WORKS, so the clip's number alone
    // wouldn't show that a new one begins.
    const bool beginsAnew = flags & (ANIMATION_SLOT_SETTLED | ANIMATION_SLOT_FOLLOWED_JUMP);
    // Goes 0, 1, 2 and so on through a pass, and is 0 in each clip other than WORKS. A pass of
    // fewer than 15 counted frames would therefore never start the sound.
    tobrin.worksFor =
        tobrin.rig.clip == WORKS && !beginsAnew ? static_cast<s16>(tobrin.worksFor + 1) : s16{0};
    // At 0 he does something else or has just begun, and the sound is left alone. The scenes stop
    // it themselves, in SCENE_BEGINS and SKIPS.
    if (tobrin.worksFor) {
        _hearConsole(tobrin);
    }
    figureUpdate(task);
}

// The row is an index into gActor443500TobrinTaskDescs, where 0 is the body and 1 the glasses.
// Changing the order there means changing it here.
constexpr AttachedPart _gGlasses[] = {{.row = 1, .joint = PERSON_HEAD, .depth = 0}};
constexpr FigureSpec _gTobrin = {
    .clips = _gTobrinClips,
    .parts = _gGlasses,
    .partTasks = gActor443500TobrinTaskDescs,
    .shadowSize = 768,
    .startsHidden = true,
};

// --- Kesra's clips

SCENE_CLIPS(_gHers, PlayerClip, 48, "actor_443500", KESRA_PARTS,        //
            (SHE_STANDS, _gShelterR47PlayerTourStandClip),              //
            (SHE_LOOKS_AROUND, _gShelterR47PlayerTourLookAroundClip),   //
            (SHE_ASKS, _gShelterR47PlayerTourAskClip),                  //
            (SHE_LISTENS, _gShelterR47PlayerTourListenClip),            //
            (SHE_REACTS, _gShelterR47PlayerTourReactClip),              //
            (SHE_EXPLAINS, _gShelterR47PlayerTourExplainClip),          //
            (SHE_NODS, _gShelterR47PlayerTourNodClip),                  //
            (SHE_SHAKES_HER_HEAD, _gShelterR47PlayerTourShakeHeadClip), //
            (SHE_REPLIES, _gShelterR47PlayerTourReplyClip),             //
            (SHE_AGREES, _gShelterR47PlayerTourAgreeClip));

// --- What the scripts call

void _fadeFromBlack() {
    // Static, so that it outlives the call, as the fade goes on for 30 frames after it.
    static constexpr RoomFade FADE = {.from = 255, .to = 0, .frames = 30};
    roomFadeStart(FADE, 0);
}
void _openTimedMapTerminal() {
    // The script doesn't wait for an answer from the map: it counts off MAP_FRAMES and then goes
    // on, adding her clips again and showing her.
    taskSpawnFromTable(gShelterR47MapTerminalTaskDesc, 0, 0, 0);
    playerActorSetScriptedControl(false);
}
void _tellPowerPlant() {
    constexpr s32 NONE_YET = 6, ONE_IS_CLEAR = 9;
    const bool isClear = gameFlagGetNibble(GAME_FLAG_POWER_PLANT_2_CLEARED) > 0;
    // The caption for a cleared plant is in another file, which has to be chosen before the
    // caption is started. Otherwise number 6 comes from the file already in use. The script puts
    // the file back in either case.
    if (isClear) {
        scriptUseCaptionFile(scriptFileAndLetters(1, 576, 256));
    }
    capTell(CAP_CONTROL_MESSAGE_START, isClear ? ONE_IS_CLEAR : NONE_YET);
}

/// At his console he moves from one pose into the next.
constexpr s32 _blendFrames(s32 clip) {
    // Clips 1 to 12 follow each other without a blend, those from SHRUGS (13) on take 10 frames:
    // IS_UPSET gets 0, RESTS_AT_CONSOLE gets 10. A clip moved across SHRUGS in the enum changes
    // its blend too.
    return clip < SHRUGS ? 0 : 10;
}
template <s32 CLIP>
constexpr EvsCommand _he = scriptActorPlays(TOBRIN, &gScriptRequest<CLIP, _blendFrames(CLIP)>);
constexpr s32 SOUND_TOUR = 0x542F0006;
/// The timed map goes by itself, and she is seen again.
constexpr s32 MAP_FRAMES = 302, MAP_DARKENS_FRAMES = 20;

// Scripts hold the address of a place, so each combination of numbers is a constant of its own
// with static storage. The height is the same for all, -1000.
template <s32 X, s32 Z, s16 YAW> inline constexpr ActorTransform _gPlace = {{X, -1000, Z, 0}, {0, YAW, 0, 0}};

// Expands to several commands of a script, parted by commas. Her clips are added first, as every
// she() after it asks for one of them.
#define SCENE_BEGINS                                                                                         \
    scriptAddClips(PLAYER, &_gHers), scriptHideWeapons(SCRIPT_PLAYERS), scriptLight(100),                    \
        scriptCaptionFile(1, 576, 256), scriptSoundStop(SOUND_CONSOLE, 8), scriptShow(PLAYER),               \
        scriptShowActor(TOBRIN)
// Gives back what SCENE_BEGINS took: light, weapons and caption file. The skip scripts use it too,
// since a skipped scene has taken them as well. Tobrin isn't hidden by it; a script that wants him
// gone says so itself.
#define SCENE_ENDS scriptLightBack(), scriptRestoreWeapons(SCRIPT_PLAYERS), scriptCaptionFileBack()
// Opens a skip script. The screen is black before anything is cleaned up or moved, so whatever
// stands between this and HAS_SKIPPED isn't seen.
#define SKIPS scriptSoundStop(SOUND_CONSOLE, 8), scriptBlack(), scriptWait(8), scriptCleanUp(), sheIdles()
#define HAS_SKIPPED scriptBlackBack(), scriptWait(8), scriptLetGo(), scriptEnd()

} // namespace

// clang-format off
EvsCommand gActor443500TourOpeningScript[] = {
    scriptFadeOut(30), scriptWait(30), SCENE_BEGINS, scriptView(15), scriptSound(SOUND_TOUR),
    scriptFadeBack(30), scriptAt(PLAYER, &_gPlace<15000, 7600, 512>),
    scriptActorAt(TOBRIN, &_gPlace<16000, 9000, 2560>), scriptCaptions(4), she(SHE_LOOKS_AROUND),
    _he<BEGINS_TOUR>, scriptPause(), _he<IS_STARTLED>, scriptWait(30), she(SHE_STANDS), scriptPause(),
    _he<SAYS_WHOA>, scriptWait(120), she(SHE_ASKS), scriptPause(), _he<GREETS_AGENT>, scriptPause(),
    she(SHE_LISTENS), scriptWait(64), _he<SHOWS_CONSOLE>, scriptPause(), she(SHE_REACTS), scriptPause(),
    _he<GOES_ON>, scriptWait(140), she(SHE_EXPLAINS), scriptPause(), _he<TALKS>, scriptPause(), she(SHE_NODS),
    scriptWait(40), _he<LOOKS_ROUND>, scriptPause(), she(SHE_SHAKES_HER_HEAD), _he<IS_UPSET>, scriptWait(35),
    scriptPause(), she(SHE_REPLIES), _he<GREETS_HER>, scriptPause(), _he<SPEAKS_OF_IMPLANT>, scriptWait(120),
    she(SHE_AGREES), scriptPause(), _he<SHRUGS>, scriptWalkTo(PLAYER, &_gPlace<15600, 9000, 512>),
    scriptPause(), scriptFadeOut(30), scriptWait(30), scriptHideActor(TOBRIN),
    scriptAt(PLAYER, &_gPlace<15600, 9000, 512>), SCENE_ENDS, scriptViewBack(), scriptMusic(1),
    scriptFadeBack(30), scriptLetGo(), scriptEnd(),
};
// Must leave things as the whole scene does: she stands at 15600, 9000, he is hidden, and view and
// music are back.
EvsCommand gActor443500TourOpeningSkipScript[] = {
    SKIPS, scriptAt(PLAYER, &_gPlace<15600, 9000, 512>), scriptHideActor(TOBRIN),
    SCENE_ENDS, scriptViewBack(), scriptMusic(1), HAS_SKIPPED,
};
// Two halves, at the console and at the map, with the timed map between them. She and Tobrin are
// hidden while it shows; after 302 frames the screen goes dark in one, and 20 frames later the
// view changes to 14 behind the black. The scene ends in that view.
EvsCommand gActor443500ConsoleFollowupScript[] = {
    scriptRun(_fadeFromBlack), SCENE_BEGINS, scriptSceneEvent(15),
    scriptAt(PLAYER, &_gPlace<16200, 8000, 2047>), scriptActorAt(TOBRIN, &_gPlace<16200, 6200, 0>),
    scriptView(13), scriptCaptions(5), _he<RESTS_AT_CONSOLE>, scriptWait(30), she(SHE_STANDS), scriptPause(),
    _he<EXPLAINS_VERDANCE>, scriptWait(50), she(SHE_LISTENS), scriptPause(), she(SHE_ASKS), scriptWait(46),
    _he<RESTS_AT_CONSOLE>, scriptPause(), _he<BEGINS_AT_MAP>, scriptWait(25), _he<TALKS_AT_MAP>,
    scriptPause(), she(SHE_REACTS), scriptWait(90), _he<HANDS_IMPLANT_OVER>, scriptWait(9), scriptPause(),
    she(SHE_NODS), scriptWait(88), _he<HAS_HANDED_IT_OVER>, scriptPause(), she(SHE_EXPLAINS), scriptWait(189),
    _he<SAYS_DONT_WORRY>, scriptPause(), she(SHE_REPLIES), scriptWait(18), _he<RESTS_AT_CONSOLE>,
    scriptWait(38), scriptPause(), _he<SHOWS_MAP>, scriptWait(42), she(SHE_AGREES), scriptWait(60),
    scriptPause(), _he<RESTS_AT_CONSOLE>, scriptWait(20), scriptWalkTo(PLAYER, &_gPlace<16300, 6950, 1365>),
    scriptWait(10), scriptPause(),

    // She looks at the map, which comes out of the dark by itself, and goes.
    scriptFadeOut(30), scriptWait(30), scriptHideBriefly(PLAYER), scriptHideActor(TOBRIN),
    scriptRun(_openTimedMapTerminal), scriptWait(0), scriptFadeBack(0), scriptWait(MAP_FRAMES),
    scriptFadeOut(1), scriptWait(MAP_DARKENS_FRAMES), scriptView(14), scriptFadeBack(30),
    scriptAddClips(PLAYER, &_gHers), scriptShow(PLAYER), scriptAt(PLAYER, &_gPlace<16300, 6950, 1365>),
    scriptShowActor(TOBRIN), scriptActorAt(TOBRIN, &_gPlace<16000, 5910, 0>),
    _he<RESTS_AT_MAP>, scriptWait(30), she(SHE_STANDS), scriptPause(), _he<FOLLOWS_MAP>, scriptWait(60),
    she(SHE_LISTENS), scriptPause(), she(SHE_ASKS), scriptWait(80), _he<LISTENS_AT_MAP>, scriptWait(30),
    scriptPause(), _he<EXPLAINS_MAP>, scriptWait(60), she(SHE_NODS), scriptPause(), _he<SETTLES>,
    scriptWait(15), she(SHE_AGREES), scriptPause(), _he<SAYS_GET_MOVING>, scriptWait(30), scriptPause(),
    scriptFadeOut(30), scriptWait(30), scriptHideActor(TOBRIN), SCENE_ENDS, scriptFadeBack(30), scriptLetGo(),
    scriptEnd(),
};
// The skip may come while she is hidden for the map, so she is shown again here. The map itself
// isn't opened, and the view ends at 14, as after the whole scene.
EvsCommand gActor443500ConsoleFollowupSkipScript[] = {
    SKIPS, scriptSceneEvent(15), scriptAt(PLAYER, &_gPlace<16300, 6950, 1365>), scriptShow(PLAYER),
    scriptHideActor(TOBRIN), scriptWait(MAP_DARKENS_FRAMES), scriptView(14), SCENE_ENDS,
    HAS_SKIPPED,
};
// Takes up both places and view 14 from the end of the scene before. Tobrin isn't hidden at the
// end: the view goes to 5, one of those in which he is seen at work.
EvsCommand gActor443500MapFollowupScript[] = {
    scriptRun(_fadeFromBlack), SCENE_BEGINS, scriptAt(PLAYER, &_gPlace<16300, 6950, 1365>),
    scriptActorAt(TOBRIN, &_gPlace<16000, 5910, 0>), scriptView(14), scriptCaptions(6),
    _he<RESTS_AT_MAP>, scriptWait(30), she(SHE_STANDS), scriptPause(), _he<BEGINS_AT_MAP>, scriptWait(60),
    _he<TALKS_AT_MAP>, scriptPause(), she(SHE_LISTENS), scriptWait(60), scriptPause(), _he<EXPLAINS_MAP>,
    scriptWait(50), she(SHE_ASKS), scriptPause(), _he<LISTENS_AT_MAP>, scriptWait(40), scriptPause(),
    she(SHE_EXPLAINS), scriptWait(70), _he<SAYS_DONT_WORRY>, scriptPause(), she(SHE_NODS), scriptWait(25),
    _he<SETTLES>, scriptPause(), she(SHE_REPLIES), scriptWait(40), scriptPause(), _he<SAYS_GET_MOVING>,
    scriptWait(30), she(SHE_AGREES), scriptWait(30), scriptPause(), scriptFadeOut(30), scriptWait(30),
    SCENE_ENDS, scriptView(5), scriptWait(3), scriptFadeBack(30), scriptLetGo(), scriptEnd(),
};
// Unlike the other two skips this one gives Tobrin a place as well, because he remains in sight
// afterwards.
EvsCommand gActor443500MapFollowupSkipScript[] = {
    SKIPS, scriptAt(PLAYER, &_gPlace<16300, 6950, 1365>), scriptActorAt(TOBRIN, &_gPlace<16000, 5910, 0>),
    SCENE_ENDS, scriptView(5), HAS_SKIPPED,
};
// Played where they stand, without fades, a new view or SCENE_BEGINS, so both blend over 10 frames
// from whatever they were doing.
EvsCommand gActor443500PowerPlantProgressDialogueScript[] = {
    scriptAddClips(PLAYER, &_gHers), scriptPlayerPlays(&gScriptRequest<SHE_STANDS, 10>),
    scriptActorPlays(TOBRIN, &gScriptRequest<TELLS_NEWS, 10>), scriptRun(_tellPowerPlant), scriptPause(),
    scriptCaptionFileBack(), scriptActorPlays(TOBRIN, &gScriptRequest<HAS_TOLD_NEWS, 10>), scriptLetGo(),
    scriptEnd(),
};
// clang-format on

TaskDesc gActor443500TobrinTaskDescs[] = {
    figureRow(figureTask<TobrinWork, _gTobrin, _update, _work>, &_gTobrinBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gTobrinGlasses), TASK_ROW_END};
