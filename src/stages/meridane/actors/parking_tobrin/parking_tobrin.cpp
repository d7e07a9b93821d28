// Tobrin in the headquarters' car park. He comes once she has been in the other half of it, looks at her
// while they talk, and holds up a sign when she is back from the tower.
#include "gameplay/animation/head_aim.h"
#include "gameplay/light/lights.h"
#include "gameplay/scripts/script_rows.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/coord_math.h"
#include "main/models/model_object.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "shared/figures/figure.h"
#include "shared/figures/person_parts.h"
#include "stages/meridane/actors/tower_figures.h"
#include "stages/meridane/rooms/brin_parking/brin_parking.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <utility>

namespace {

constexpr s32 PARTS = 20;
CY_MODEL("parking_tobrin", _gTobrinBody, PARTS);
CY_MODEL("parking_tobrin", _gBrinParkingHandBillboard, 1);
CY_MODEL("parking_tobrin", _gTobrinGlasses, 1);
CY_MODEL("parking_tobrin", _gTobrinIdBadge, 1);

CLIP_LIST(_gAnimationSets, "parking_tobrin", PARTS, //
          _gTobrinRestClip, _gTobrinWalkClip, _gTobrinAnim03Clip, _gTobrinAnim04Clip,
          _gTobrinDeparturePromptClip, // 5
          _gTobrinClosingTalkClip, _gTobrinAnim07Clip, _gTobrinFollowUpTalkClip, _gTobrinAnim09Clip,
          _gTobrinAnim10Clip, // 10
          _gTobrinAnim11Clip, _gTobrinAnim12Clip, _gTobrinAnim13Clip, _gTobrinAnim14Clip,
          _gTobrinDepartureReplyClip, // 15
          _gTobrinAnim16Clip, _gTobrinParkingArrival9Clip, _gTobrinParkingArrival10Clip,
          _gTobrinExplainAnalysisClip,
          _gTobrinParkingArrival12Clip, // 20
          _gTobrinAnim21Clip, _gTobrinTurnClip, _gTobrinAnim23Clip, _gTobrinAnim24Clip,
          _gTobrinAnim25Clip, // 25
          _gTobrinWalkArriveClip, _gTobrinParkingArrival7Clip, _gTobrinAskUpsetClip, _gTobrinJokeClip,
          _gTobrinAnim30Clip, // 30
          _gTobrinAskWhyClip, _gTobrinAnim32Clip, _gTobrinGreetClip, _gTobrinImplantTalkClip,
          _gTobrinAnim35Clip);
// Clip numbers count from 1 in the order of the list above, so a clip put in or taken out there
// shifts these and the numbers in _gClipsThatLookAtHer.
constexpr s16 CLIP_REST = 1, CLIP_WALK = 2, CLIP_TURN = 22;

/// In the others his head goes with the clip.
constexpr s16 _gClipsThatLookAtHer[] = {1, 4, 5, 6, 7, 8, 12, 19, 20, 21, 23, 24, 25, 27, 29, 30, 31, 33, 34};

// Rows of gParkingTobrinTaskDescs, in its order. They begin at 1 because row 0 is his body.
enum Row : u8 { ROW_SIGN = 1, ROW_GLASSES, ROW_BADGE };

struct TobrinWork : Figure<PARTS> {
    const AnimationRecord* heard; // the pose whose step was heard last
    s16 headWeight;               // how far his head has turned to her: 0 to 4096
    s16 watchedClip;              // by which that was decided
    bool looksAtHer;
    // The story flag as it was last read, so that _come acts on its change and not on its value.
    bool hasCome;
};

void _showSign(const Task* task, bool isShown) {
    // The sign is attached in one variant of the room. In the others nothing is found on his hand,
    // and an order to show or hide it does nothing.
    if (const Task* const sign = attachedPartOn(task, PERSON_RIGHT_HAND)) {
        sign->extra.tmd->flags = isShown ? 0 : TMD_HIDDEN;
    }
}

void _begin(Task* task) {
    constexpr AttachedPart SIGN = {.row = ROW_SIGN,
                                   .joint = PERSON_RIGHT_HAND,
                                   .depth = -8,
                                   .hasOwnTextures = true,
                                   .offset = {0, 100, 0, 0}};
    constexpr u8 BACK_FROM_TOWER = 2;
    // The sign must be attached before _showSign is called, which finds it through the hand. It
    // starts visible while the departure state is 0 and hidden at other values, but it is there
    // either way, so a script can still bring it out.
    if (gGameSession->location.variant == BACK_FROM_TOWER) {
        attachPart(task, gParkingTobrinTaskDescs, SIGN);
        _showSign(task, gameFlagGetNibble(GAME_FLAG_BRIN_PARKING_SALTREACH_DEPARTURE_STATE) == 0);
    }
    figurePlay(task, gScriptRequest<CLIP_REST>);
    // The patch is lowered while he is hidden. _come calls this with false in the same step that
    // shows him, so the two stay together.
    brinParkingSetTobrinCollisionPatchLowered(true);
}

// --- Each frame

void _come(Task* task) {
    TobrinWork& tobrin = workOf<TobrinWork>(task);
    const bool isOutside = gameFlagGetNibble(GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT) > 0;
    // He is shown when the flag goes from zero to nonzero, not as long as it is set. Were he shown
    // in each frame, a scene that hides him would see him again one frame later. Should the flag
    // fall back to 0, he isn't hidden here, but its next rise shows him once more.
    if (isOutside && !tobrin.hasCome) {
        figureSetDrawMode(task, ACTOR_DRAW_SHOW);
        brinParkingSetTobrinCollisionPatchLowered(false);
    }
    tobrin.hasCome = isOutside;
}

void _soundSteps(const Task* task) {
    constexpr u8 VIEW_ON_GRATING = 16;
    constexpr s32 LEFT = 0x5113000F, RIGHT = 0x51130010, ON_GRATING = 0x51130013;
    TobrinWork& tobrin = workOf<TobrinWork>(task);
    const AnimationContext& clips = tobrin.rig.context;
    const AnimationRecord* const pose = animationGetCurrentRecord(&clips, &clips.slots[1]);
    // The exchange stores the new pose while it compares it with the old one, so a pose that lasts
    // several frames sounds once. A null pose returns before the exchange and leaves the last one
    // remembered.
    if (!pose || pose == std::exchange(tobrin.heard, pose)) {
        return;
    }
    const GfxCoord* const root = &rootOf(task);
    const auto sound = [root](s32 step) { worldCoordPlaySound(root, step); };
    // On the grating the first cue has one sound of its own and the second cue is silent.
    // Elsewhere the two cues play the left and the right step.
    const bool isOnGrating = gGameSession->location.view == VIEW_ON_GRATING;
    if (pose->flags & ANIMATION_RECORD_CUE_2) {
        sound(isOnGrating ? ON_GRATING : LEFT);
    }
    if (pose->flags & ANIMATION_RECORD_CUE_1 && !isOnGrating) {
        sound(RIGHT);
    }
}

void _turnHead(Task* task) {
    constexpr s32 STEP = 256, TURNED = 4096, YAW = 512, PITCH = 256;
    TobrinWork& tobrin = workOf<TobrinWork>(task);
    // The list is asked when the clip changes. Between changes looksAtHer keeps its value, and
    // that is what lets an order from _obey last until another clip comes. For example clip 8 is
    // in the list and turns his head to her, clip 18 isn't and lets it go back.
    if (tobrin.watchedClip != tobrin.rig.clip) {
        tobrin.watchedClip = tobrin.rig.clip;
        tobrin.looksAtHer =
            std::ranges::find(_gClipsThatLookAtHer, tobrin.rig.clip) != std::end(_gClipsThatLookAtHer);
    }
    const s32 step = tobrin.looksAtHer ? STEP : -STEP;
    // The weight moves by 256 a frame, so from 0 to 4096 or back takes 16 frames. The sum is
    // clamped as s32 before it is narrowed, which keeps it in range at both ends.
    tobrin.headWeight = static_cast<s16>(std::clamp<s32>(tobrin.headWeight + step, 0, TURNED));
    animationAimHeadAtTask(task, gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), YAW, PITCH, tobrin.headWeight);
}

void _update(Task* task) {
    const TobrinWork& tobrin = workOf<TobrinWork>(task);
    // The flag isn't looked at while a walk is under way, so he is shown and the collision patch
    // is changed only when he has no walk step to do.
    if (tobrin.walk.step == 0) {
        _come(task);
    }
    figureMove(task);
    if (tobrin.rig.request == CLIP_PLAYS) {
        _soundSteps(task);
        // While he is hidden the head's weight stands still, and it goes on from there once he is
        // seen.
        if (!(task->extra.tmd->flags & TMD_HIDDEN)) {
            _turnHead(task);
        }
    }
    figureShow(task);
}

/// Its face is always seen, however he holds it: composed frames are seen from the camera.
void _signTask(Task* sign) {
    GfxCoord& root = *modelObjectFrameOf(sign);
    GfxCoord& hand = *root.parent;
    // The hand has to be composed first, because the next line reads its workm. The transpose of a
    // rotation is its inverse, so the sign's own matrix cancels the hand's and leaves it square to
    // the camera.
    actorRenderComposeCoord(&hand);
    TransposeMatrix(&hand.workm, &root.coord);
    SVECTOR turn;
    // The hand's Y angle against its own parent comes back as a turn about X. RotMatrixX
    // multiplies onto the matrix it is given, so the transpose must already stand there.
    gfxExtractSmallestEuler(&turn, &hand.coord);
    RotMatrixX(turn.vy, &root.coord);
    root.composeStamp = 0;
}

// --- What scripts tell him

s32 _play(Task* task, const AnimationPlayRequest& request) {
    // What a command has told his head is over, with the same clip, too.
    workOf<TobrinWork>(task).watchedClip = 0;
    return figurePlay(task, request);
}

s32 _obey(Task* task, const ActorCommand& command) {
    // The values 0 to 3 are what scripts send, so the order is fixed. Other numbers match no case
    // and change nothing.
    enum : u16 { SHOW_SIGN, HIDE_SIGN, LOOK_AT_HER, LOOK_AWAY };
    TobrinWork& tobrin = workOf<TobrinWork>(task);
    switch (command.command) {
    case SHOW_SIGN:
    case HIDE_SIGN:
        _showSign(task, command.command == SHOW_SIGN);
        break;
    case LOOK_AT_HER:
    case LOOK_AWAY:
        tobrin.looksAtHer = command.command == LOOK_AT_HER;
        // Noting the clip as watched keeps _turnHead from asking the list in this frame and
        // undoing the order. When clip 18 is played, _play sets watchedClip to 0; LOOK_AT_HER then
        // sets it to 18, _turnHead finds no change, and he looks at her although 18 isn't in the
        // list.
        tobrin.watchedClip = tobrin.rig.clip; // which may have begun in this frame
        break;
    }
    return 0;
}

constexpr auto _gMessages = messageTable(
    {{ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_play>}, {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>}},
    FIGURE_ANSWERS);
constexpr AttachedPart _gWorn[] = {{.row = ROW_GLASSES, .joint = PERSON_HEAD},
                                   {.row = ROW_BADGE, .joint = PERSON_WAIST}};
constexpr FigureSpec _gTobrin = {
    .clips = _gAnimationSets,
    .parts = _gWorn,
    .partTasks = gParkingTobrinTaskDescs,
    .messages = _gMessages,
    .paces = {{.clip = CLIP_WALK, .turningClip = CLIP_TURN}},
    .shadowSize = 512,
    .startsHidden = true,
    .keepsClip = true,
    .isLitAlways = true, // he is seen before his first view is ready
};

/// While the others stand still his shadow stays.
void _tobrinTask(Task* task) {
    // In state 0 his work isn't set up yet, so there is nothing to show and figureTask has to come
    // first.
    if (task->state != 0 && gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_PAUSED) {
        figureShow(task);
    }
    figureTask<TobrinWork, _gTobrin, _update, _begin>(task);
}

} // namespace

TaskDesc gParkingTobrinTaskDescs[] = {
    figureRow(_tobrinTask, &_gTobrinBody),
    taskRowWithModel(TASK_PRIORITY_PROP, _signTask, &_gBrinParkingHandBillboard),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gTobrinGlasses),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gTobrinIdBadge),
};
