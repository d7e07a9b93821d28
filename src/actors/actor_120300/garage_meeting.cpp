// Dunmo in his garage by day: he comes in with his shotgun raised, hears Kesra out and offers her a room.
// Afterwards he stays, and she can talk to him.
#include "actors/town_scenes.h"
#include "gameplay/areas/room.h"
#include "gameplay/collision/collision.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/figures/figure.h"
#include "shared/figures/person_parts.h"
#include "shared/scene/heroine.h"
#include "shared/scene/scene_task.h"
#include "shared/scene/screen_fade.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr s32 PARTS = 20;
CY_MODEL("actor_120300", _gDunmoBody, PARTS);
CY_MODEL("actor_120300", _gDunmoHeadHat, 1);
CY_MODEL("actor_120300", _gDunmoShotgun, 1);
CLIP_LIST(_gClips, "actor_120300", PARTS, //
          _gTobrinRestClip, _gTobrinAnim04Clip, _gSaltreachGarageDunmoLookClip,
          _gSaltreachGarageDunmoAimShotgunClip, _gSaltreachGarageDunmoListenClip, // 5
          _gSaltreachGarageDunmoIntroduceClip, _gSaltreachGarageDunmoTalkClip,
          _gSaltreachGarageDunmoStandClip, _gSaltreachGarageDunmoOfferMotelClip,
          _gSaltreachGarageDunmoPointClip, // 10
          _gSaltreachGarageDunmoLowerShotgunClip, _gSaltreachGarageDunmoNodClip,
          _gSaltreachGarageDunmoExplainClip, _gSaltreachGarageDunmoAdvanceAimingClip,
          _gSaltreachGarageDunmoShakeHeadClip, // 15
          _gSaltreachGarageDunmoGiveClip, _gSaltreachGarageDunmoIdleClip, _gSaltreachGarageDunmoHaltClip,
          _gSaltreachGarageDunmoTurnClip);
// The values are places in _gClips counted from 1, so AIMS = 4 is the fourth clip there and
// HALTS_HER comes out as 18. The first three clips and the last have no name here. A clip put in
// the middle of the list shifts all the names behind it.
enum DunmoClip : s32 {
    AIMS = 4,
    LISTENS,
    INTRODUCES_HIMSELF,
    TALKS,
    STANDS,
    OFFERS_MOTEL,
    POINTS,
    LOWERS_SHOTGUN,
    NODS,
    EXPLAINS,
    ADVANCES_AIMING,
    SHAKES_HEAD,
    GIVES,
    IDLES,
    HALTS_HER,
};
/// He idles when one of these is over.
constexpr s32 _gSingleGestures[] = {NODS, SHAKES_HEAD, GIVES, HALTS_HER};

CLIP_LIST(_gPlayerClips, "actor_120300", KESRA_PARTS, //
          _gSaltreachGaragePlayerEnterClip, _gSaltreachGaragePlayerRaiseHandsClip,
          _gSaltreachGaragePlayerDontShootClip, _gSaltreachGaragePlayerShowBadgeClip,
          _gSaltreachGaragePlayerLowerHandsClip, _gSaltreachGaragePlayerAnswerClip,
          _gSaltreachGaragePlayerAskClip, _gSaltreachGaragePlayerStandGuardedClip,
          _gSaltreachGaragePlayerCallOutClip, _gSaltreachGaragePlayerInsistClip);
// Counted from 1 like his, and in the order of _gPlayerClips.
enum PlayerClip : s32 {
    SHE_ENTERS = 1,
    SHE_RAISES_HANDS,
    SHE_PLEADS,
    SHE_SHOWS_BADGE,
    SHE_LOWERS_HANDS,
    SHE_ANSWERS,
    SHE_ASKS,
    SHE_STANDS_GUARDED,
    SHE_CALLS_OUT,
    SHE_INSISTS,
};
constinit SceneClips _gHerClips(_gPlayerClips);

/// What stands in her way there as long as he does.
WorldCollisionGrid _gGarageCollisionPatch;
CY_COLLISION("actor_120300_collision_0EB88", _gGarageCollisionPatch);

constexpr u8 ENTRY = 0x6A; // the room's placement with his textures
// He walks toward lower x and she stands there waiting, so their yaws, 3072 and 1024, lie half a
// turn apart and they face each other. Of _gBeforeHer only the x is used, as the end of his walk.
constexpr ActorTransform _gDoor = {{5200, 0, 5600, 0}, {0, 3072, 0, 0}},
                         _gBeforeHer = {{3920, 0, 5600, 0}, {0, 3072, 0, 0}},
                         _gWorkbench = {{4700, 0, 5000, 0}, {0, 3072, 0, 0}},
                         _gPlayerInside = {{2300, 0, 5600, 0}, {0, 1024, 0, 0}},
                         _gPlayerComesCloser = {{2800, 0, 5600, 0}, {0, 1024, 0, 0}};
constexpr s16 IN_THE_SHADOW = ONE / 4; // of the room's light

constexpr s32 SCENE_EVENT = 2;
constexpr s32 VIEW_AFTERWARDS = 2;

// The task's own state beside the figure. It isn't saved: _begin sets talks and shade anew
// whenever he is spawned. talks is an index into _gTalks and must stay below its size.
struct DunmoWork : Figure<PARTS> {
    ScenePhase phase;
    s8 talks;  // she has had with him
    s16 shade; // how much of the room's light falls on him
};

// --- What the scripts call

void _he(s32 clip) {
    // Without a conductor the gesture is dropped, so a script may call this even when he is gone.
    if (Task* const dunmo = sceneConductor()) {
        figurePlay(dunmo, scriptRequest(clip, 10, false));
    }
}
void _she(s32 clip) {
    scenePlayerPlays(_gHerClips, clip, 10, false);
}
// The call is only stored in the script, and he is looked up when it is reached. The two enums
// don't convert into each other, so one of her clips given to him won't compile.
constexpr EvsCommand _heDoes(DunmoClip clip) {
    return scriptRun(_he, clip);
}
constexpr EvsCommand _sheDoes(PlayerClip clip) {
    return scriptRun(_she, clip);
}

/// Where he is from now on.
void _settleDunmo(Task* dunmo) {
    // The end of the opening, its skipping and a later visit all come through here, so he stands
    // alike after each. Nothing may be taken as already set: a skip can come before he was shown,
    // or while his shade is still a quarter.
    workOf<DunmoWork>(dunmo).shade = ONE;
    figureSetDrawMode(dunmo, ACTOR_DRAW_SHOW);
    actorMsgPlaceInView(dunmo, _gWorkbench);
    figurePlay(dunmo, *scriptPose(STANDS));
}
void _settle() {
    if (Task* const dunmo = sceneConductor()) {
        _settleDunmo(dunmo);
    }
}

enum Cue : s32 { HE_COMES_IN = 1, HE_LEAVES_SHADOW, SHE_IS_INSIDE };
// The first two values are what a scriptCue names to start the cue. The function that takes a
// frame is called again for as long as it returns true; the others do their work in one call.
constexpr SceneCue _gCues[] = {
    {0, HE_COMES_IN,
     [](Task* dunmo, s32 frame) {
         constexpr s32 STEP = 20;
         GfxCoord& root = rootOf(dunmo);
         if (frame == 0) {
             workOf<DunmoWork>(dunmo).shade = IN_THE_SHADOW;
             figureSetDrawMode(dunmo, ACTOR_DRAW_SHOW);
             actorMsgPlaceInView(dunmo, _gDoor);
             _he(ADVANCES_AIMING);
         }
         // From 5200 to 3920 it is 1280, so at 20 a frame the 64th call lands on the mark and
         // returns false. The first step is already taken in frame 0.
         root.coord.t[0] -= STEP;
         // The position was written past any placing call, so the stamp is cleared to have the
         // frame composed anew.
         root.composeStamp = 0;
         return root.coord.t[0] > _gBeforeHer.pos.vx;
     }},
    {0, HE_LEAVES_SHADOW, [](Task* dunmo) { workOf<DunmoWork>(dunmo).shade = ONE; }},
    {1, SHE_IS_INSIDE,
     [](Task*) {
         // The opening cues this behind a faded screen, so her jump to the place isn't seen.
         tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &_gPlayerInside);
         scenePlayerPlays(_gHerClips, SHE_ENTERS, 0, false);
     }},
};

// --- The meeting. The captions give each of them a line.

// clang-format off
EvsCommand _gOpening[] = {
    scriptFadeOut(1), scriptCaptions(1), scriptHideWeapons(SCRIPT_PLAYERS), scriptCue(1, SHE_IS_INSIDE),
    scriptWait(2), scriptFadeBack(30), scriptPause(),
    _sheDoes(SHE_CALLS_OUT), scriptPause(),
    scriptCue(0, HE_COMES_IN), scriptPause(),
    _sheDoes(SHE_RAISES_HANDS), scriptPause(),
    _heDoes(AIMS), scriptCue(0, HE_LEAVES_SHADOW), scriptPause(),
    _sheDoes(SHE_PLEADS), scriptPause(),
    _heDoes(HALTS_HER), scriptPause(),
    _sheDoes(SHE_SHOWS_BADGE), scriptPause(),
    _heDoes(LOWERS_SHOTGUN), scriptPause(),
    _sheDoes(SHE_LOWERS_HANDS), scriptPause(),
    scriptWalkTo(GAME_TASK_SLOT_PLAYER, &_gPlayerComesCloser), scriptWaitFor(GAME_TASK_SLOT_PLAYER),
    _heDoes(INTRODUCES_HIMSELF), scriptPause(),
    _sheDoes(SHE_ANSWERS), scriptPause(),
    _heDoes(EXPLAINS), scriptPause(),
    _sheDoes(SHE_ASKS), scriptPause(),
    _heDoes(SHAKES_HEAD), scriptPause(),
    _sheDoes(SHE_INSISTS), scriptPause(),
    _heDoes(POINTS), scriptPause(),
    _heDoes(OFFERS_MOTEL), scriptPause(),
    _heDoes(GIVES), scriptPause(),
    _sheDoes(SHE_STANDS_GUARDED), scriptPause(),
    scriptFade<screenFadeOutTask>(9), scriptWait(28),
    scriptFadeOut(1), scriptWait(1),
    scriptRestoreWeapons(SCRIPT_PLAYERS), scriptAt(GAME_TASK_SLOT_PLAYER, &_gPlayerComesCloser),
    scriptRun(_settle), scriptRun(scenePlayerStands, 0), scriptView(VIEW_AFTERWARDS), scriptEndSkipping(),
    scriptFadeBack(30), scriptWait(30), scriptLetGo(), scriptEnd(),
};
// Must leave everything as the end of _gOpening does: weapons, her place, his, her stance and the
// view. The cues are dropped first, since a walk still under way would go on moving him after
// _settle has placed him.
EvsCommand _gOpeningSkipped[] = {
    scriptBlack(), scriptWait(8), scriptRun(sceneDropCues), scriptCleanUp(),
    scriptRestoreWeapons(SCRIPT_PLAYERS), scriptAt(GAME_TASK_SLOT_PLAYER, &_gPlayerComesCloser),
    scriptRun(_settle), scriptRun(scenePlayerStands, 0), scriptView(VIEW_AFTERWARDS),
    scriptBlackBack(), scriptWait(8), scriptLetGo(), scriptEnd(),
};

// --- Later

#define TALK(captions, ...)                                                                                  \
    { scriptCaptions(captions), __VA_ARGS__, scriptPause(), _heDoes(STANDS), scriptLetGo(), scriptEnd() }
// TALK closes each of these scripts with him standing and control given back, so the entries hold
// only what is said between.
EvsCommand _gFirstTalk[] =
    TALK(2, _sheDoes(SHE_ASKS), scriptPause(), _heDoes(EXPLAINS));
EvsCommand _gSecondTalk[] =
    TALK(3, _sheDoes(SHE_ASKS), scriptPause(), _heDoes(TALKS));
EvsCommand _gLastTalk[] =
    TALK(4, _sheDoes(SHE_STANDS_GUARDED), scriptPause(), _heDoes(NODS));
EvsCommand _gRemark[] =
    TALK(5, _heDoes(HALTS_HER), scriptPause(), _sheDoes(SHE_ANSWERS), scriptPause(), _heDoes(LISTENS));
EvsCommand _gJunkYardRefusal[] =
    TALK(6, _heDoes(SHAKES_HEAD), scriptPause(), _sheDoes(SHE_INSISTS));
#undef TALK
// clang-format on

/// Each time the next one; the last he repeats.
EvsCommand* const _gTalks[] = {_gFirstTalk, _gSecondTalk, _gLastTalk};

// --- His task

constexpr ConductedScene _gMeeting = {
    .script = _gOpening,
    .skipScript = _gOpeningSkipped,
    .cues = _gCues,
    .begin =
        [](Task*) {
            // All this is recorded when the meeting begins and not when it ends, so a skipped
            // opening counts as much as one seen through.
            scenePlayerStands(0);
            gameFlagSetNibble(GAME_FLAG_FACTORY_HINT_GIVEN, 1);
            gameFlagSetNibble(GAME_FLAG_GARAGE_DUNMO_MET, 1);
            objectiveSet(OBJECTIVE_GARAGE_DUNMO_MET);
            scriptSetSceneEvent(SCENE_EVENT);
        },
    .end = [](Task*) {}, // he stays
};

void _begin(Task* task) {
    DunmoWork& dunmo = workOf<DunmoWork>(task);
    dunmo.shade = ONE;
    // Who has found her room in the motel need not be told of it.
    dunmo.talks = gameFlagGetNibble(GAME_FLAG_MOTEL_ROOM_6_UNLOCKED) > 0;
    rootOf(task).parent = &gGfxViewCoord;
    sceneShiftTextures(task, ENTRY);
    gridPatchApplyBox(_gGarageCollisionPatch, {});
    // With the phase already over, _update goes straight to listening and the opening isn't played
    // again. The collision patch above is wanted in both cases.
    if (gameFlagGetNibble(GAME_FLAG_GARAGE_DUNMO_MET)) {
        dunmo.phase = SCENE_IS_OVER;
        _settleDunmo(task);
    }
}

/// The room leaves its actions to him.
void _listen() {
    s16 control;
    u8 place, unused;
    // The tests run from left to right, and control and place hold nothing until
    // worldCollisionReadActionHit has filled them, so it must stay before the comparison. Only the
    // low byte of control names the action. A running event or a busy caption keeps a press from
    // starting a second talk.
    if (gPlayerStatus.interactionPressed && !gGameSession->eventState && !capIsBusy() &&
        worldCollisionReadActionHit(&control, &place, &unused) && (control & 0xFF) == DIRECTION_ACTION_ROOM) {
        actor120300TalkToDunmo(place);
    }
}

void _update(Task* task) {
    DunmoWork& dunmo = workOf<DunmoWork>(task);
    sceneConduct(task, dunmo.phase, _gMeeting);
    if (dunmo.phase == SCENE_IS_OVER) {
        _listen();
    }
    // Asked after the script has had its turn, so a gesture it has just replaced isn't answered
    // with idling.
    if (std::ranges::count(_gSingleGestures, dunmo.rig.clip) &&
        dunmo.slots[1].status.fields.flags & ANIMATION_SLOT_REACHED_BOUNDARY) {
        _he(IDLES);
    }
    figureUpdate(task);
    // Comes after figureUpdate and scales in place, so it counts on light colours set anew each
    // frame: at a quarter 400 becomes 100, and scaling that again would give 25. At ONE the levels
    // stay as they are.
    for (s16(&row)[3] : dunmo.light.colors.m) {
        for (s16& level : row) {
            level = static_cast<s16>(level * dunmo.shade / ONE);
        }
    }
}

constexpr auto _gMessages =
    messageTable({{ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceInView>}}, FIGURE_ANSWERS);
// The rows are places in gActor120300TaskDescriptors counted from 0: 2 is the head with its hat, 3
// the shotgun. Moving rows there means changing them here.
constexpr AttachedPart _gParts[] = {{.row = 2, .joint = PERSON_HEAD, .depth = 0},
                                    {.row = 3, .joint = PERSON_RIGHT_HAND}};
constexpr FigureSpec _gDunmo = {
    .clips = _gClips,
    .parts = _gParts,
    .partTasks = gActor120300TaskDescriptors,
    .messages = _gMessages,
    .shadowSize = 768,
    .isLitAlways = true,
};

/// He doesn't let her into the junk yard.
void _junkYardRefusalTask(Task* task) {
    // The script is started once, then the task waits and removes itself. It asks whether any
    // script runs, not whether its own does.
    if (task->state == 0) {
        evsStartScript(_gJunkYardRefusal, EVENT_SCRIPT_HUD_HIDE_RESTORE);
        task->state = 1;
    } else if (!evsIsScriptRunning()) {
        taskKill(task);
    }
}

} // namespace

void actor120300TalkToDunmo(s32 place) {
    constexpr s32 BEFORE_HIM = 1, BESIDE_HIM = 2;
    Task* const dunmo = sceneConductor();
    // A missing Dunmo makes this place silent, as his count of talks is gone with him. Other
    // places than these two do nothing.
    if (dunmo && place == BEFORE_HIM) {
        s8& talks = workOf<DunmoWork>(dunmo).talks;
        evsStartScript(_gTalks[talks], EVENT_SCRIPT_HUD_HIDE_RESTORE);
        // With three talks the index goes 0, 1, 2 and then stays, as the smaller of 3 and 2 is 2.
        // It moves on when a talk starts, not when it ends.
        talks = static_cast<s8>(std::min<s32>(talks + 1, std::size(_gTalks) - 1));
    } else if (place == BESIDE_HIM) {
        evsStartScript(_gRemark, EVENT_SCRIPT_HUD_HIDE_RESTORE);
    }
}

TaskDesc gActor120300TaskDescriptors[] = {
    figureRow(figureTask<DunmoWork, _gDunmo, _update, _begin>, &_gDunmoBody),
    taskRow(TASK_PRIORITY_PROP, _junkYardRefusalTask),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gDunmoHeadHat),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gDunmoShotgun),
    TASK_ROW_END,
};
