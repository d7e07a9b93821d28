// Orsk in the cafeteria: he comes with his Mongoose, shoots at the stranger that still moves, reloads and
// goes.
#include "actors/tower_scene_clips.h"
#include "actors/tower_scenes.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/script_rows.h"
#include "main/tasks/messages.h"
#include "shared/figures/figure.h"
#include "shared/figures/person_parts.h"
#include "shared/moves/bodies.h"
#include "stages/meridane/rooms/cafeteria/cafeteria.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr s32 PARTS = 20;
CY_MODEL("actor_310600", _gOrskBody, PARTS);
CY_MODEL("actor_310600", _gOrskMongoose, 1);
CY_CLIP("actor_310600", _gMeridaneCafeteriaOrskShootClip, PARTS);
CY_CLIP("actor_310600", _gMeridaneCafeteriaOrskArriveClip, PARTS);
CY_CLIP("actor_310600", _gMeridaneCafeteriaOrskReloadClip, PARTS);
CY_CLIP("actor_310600", _gMeridaneCafeteriaOrskDepartClip, PARTS);
CY_CLIP("security_monitors", _gOrskWalkClip, PARTS);
// The index is the number by which a clip is asked for, so the order must agree with OrskClip.
// Number 0 is no clip.
AnimationSet* const _gClips[] = {nullptr,
                                 &_gMeridaneCafeteriaOrskShootClip,
                                 &_gMeridaneCafeteriaOrskArriveClip,
                                 &_gMeridaneCafeteriaOrskReloadClip,
                                 &_gMeridaneCafeteriaOrskDepartClip,
                                 &_gOrskWalkClip};
enum OrskClip : s16 { SHOOTS = 1, RELOADS = 3, WALKS = 5 };

struct OrskWork : Figure<PARTS> {
    CreatureBody<1> body;
    // Counts updates since _play started the clip; it is not the clip's own position, which is two
    // ticks ahead when he shoots.
    s16 cueFrame; // of his clip
    // Cues of this volley so far, the last one included.
    s16 shots;
};

// --- What his clips set off

constexpr s16 _gShotFrames[] = {74, 95, 117, 137, 159, 223};
constexpr s16 RELOAD_CUE_FRAME = 20;
constexpr SVECTOR CASINGS_AT = {-78, 80, 83, 0};

constexpr s32 STRANGER = 0; // its placement
constexpr const ActorCommand *IS_SHOT = &gScriptCommand<1, 4, 6>, *GOES_DOWN = &gScriptCommand<1, 4, 7>;

// The stranger is looked up anew for each command, so no pointer to its task is kept between
// shots.
void _tellStranger(const ActorCommand& command) {
    taskMessageDispatch(sceneFindPlacedActor(STRANGER), ACTOR_COMMAND_MESSAGE_APPLY,
                        taskMessageWord(&command), 0);
}

/// The last cue is no shot: the stranger goes down.
void _shoot(Task* task, OrskWork& orsk) {
    constexpr s32 LOOK = 9, SETTLE_STRANGER = 2;
    // The count rises before the comparison: with six cue frames the values 1 to 5 fire, and 6
    // falls through to the end of the stranger.
    if (++orsk.shots < std::ssize(_gShotFrames)) {
        effectSpawn(EFFECT_ACTOR_MUZZLE_FLASH, &partOf(task, PERSON_RIGHT_HAND), LOOK, nullptr);
        _tellStranger(*IS_SHOT);
        return;
    }
    _tellStranger(*GOES_DOWN);
    taskSpawnFromTable(gMeridaneCafeteriaSceneTasks, SETTLE_STRANGER, 0, 0);
}

// Compares first and counts afterwards, so cue frame 74 falls in the 75th update after the clip
// began. Since the counter goes up by one per update, a cue is met once until _play sets it back
// to 0.
void _playCue(Task* task, OrskWork& orsk) {
    constexpr s32 CASINGS = 6;
    if (orsk.rig.clip == SHOOTS && std::ranges::count(_gShotFrames, orsk.cueFrame)) {
        _shoot(task, orsk);
    } else if (orsk.rig.clip == RELOADS && orsk.cueFrame == RELOAD_CUE_FRAME) {
        effectSpawn(EFFECT_RELOAD_CASINGS_DROP, &partOf(task, PERSON_RIGHT_HAND), CASINGS, &CASINGS_AT);
    }
    orsk.cueFrame++;
}

// --- His task

void _begin(Task* task) {
    OrskWork& orsk = workOf<OrskWork>(task);
    linkBody(task, orsk.body,
             {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
              .frame = 1,
              .radius = 256,
              .key = 0x30000,
              .flags = WORLD_COLLISION_BODY_SPHERE});
}

// Moving comes first, because it tells whether the walk is over. The cues follow, and the figure
// is shown last, with the clip rate already settled.
void _update(Task* task) {
    OrskWork& orsk = workOf<OrskWork>(task);
    figureMove(task);
    if (orsk.rig.clip == WALKS && !orsk.walk.step) {
        // Rate 0 holds the walking clip in its last pose. _play and _walkTo set the rate back, or
        // the next clip would stand still too.
        orsk.clipRate = 0; // he has no clip for standing
    }
    _playCue(task, orsk);
    // While he is hidden his body is switched off by _setDrawMode, so contacts are cleared only
    // while he is seen.
    if (!(task->extra.tmd->flags & TMD_HIDDEN)) {
        worldCollisionClearContacts(orsk.body.contacts);
    }
    figureShow(task);
}

// Asking again for the clip that already runs from the same source must not begin a new volley, so
// only a newly accepted clip resets rate, cue frame and shots.
s32 _play(Task* task, const AnimationPlayRequest& request) {
    constexpr s32 SKIPPED_TICKS = 2; // of the first shot
    OrskWork& orsk = workOf<OrskWork>(task);
    // Read before figurePlay, which may change the very request and clip that are compared here.
    const bool runs = orsk.rig.request == CLIP_PLAYS && orsk.rig.clip == request.animationId &&
                      orsk.source == request.source.index;
    const s32 answer = figurePlay(task, request);
    if (runs || answer != 0) {
        return answer;
    }
    orsk.clipRate = ANIMATION_RATE_ONE;
    orsk.cueFrame = orsk.shots = 0;
    // The shooting clip is moved on two ticks at once while cueFrame stays 0; other clips leave
    // the loop at its first test.
    for (s32 i = 0; request.animationId == SHOOTS && i != SKIPPED_TICKS; i++) {
        clipRigTick(orsk.rig, orsk.clipRate);
    }
    return answer;
}

s32 _setDrawMode(Task* task, u32 mode) {
    const s32 answer = figureSetDrawMode(task, mode);
    // Follows the model's flag as the figure has left it, not the mode asked for, so a refused
    // mode cannot part the body from what is seen.
    setBodyOn(workOf<OrskWork>(task).body.body, !(task->extra.tmd->flags & TMD_HIDDEN));
    return answer;
}

s32 _walkTo(Task* task, const ActorTransform& place) {
    constexpr ActorMotionWalkAnim WALK = {WALKS, WALKS};
    // An earlier walk may have ended with rate 0, in which case he would glide without moving his
    // legs.
    workOf<OrskWork>(task).clipRate = ANIMATION_RATE_ONE;
    return figureWalkTo(task, place, &WALK);
}

// The play and draw handlers wrap the figure's own functions and add the cue counters and the
// body; FIGURE_ANSWERS supplies the common entries.
constexpr auto _gMessages = messageTable({{ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_play>},
                                          {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_setDrawMode>},
                                          {ACTOR_MESSAGE_WALK_TO, onMessage<_walkTo>}},
                                         FIGURE_ANSWERS);
// Row 1 refers to gActor310600OrskFenwrightTasks, so the Mongoose must stay second there.
constexpr AttachedPart _gMongoose[] = {{.row = 1, .joint = PERSON_RIGHT_HAND, .hasOwnTextures = true}};
// He starts hidden, and a draw message has to show him before he can be seen.
constexpr FigureSpec _gOrsk = {
    .clips = _gClips,
    .parts = _gMongoose,
    .partTasks = gActor310600OrskFenwrightTasks,
    .messages = _gMessages,
    .turn = {.rate = 0},
    .shadowSize = 768,
    .middle = 0,
    .startsHidden = true,
    .keepsClip = true,
};

} // namespace

CY_CLIP("actor_310600", gMeridaneCafeteriaPlayerFollowUpStartClip, KESRA_PARTS);

TaskDesc gActor310600OrskFenwrightTasks[] = {
    figureRow(figureTask<OrskWork, _gOrsk, _update, _begin>, &_gOrskBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gOrskMongoose),
    TASK_ROW_END,
};
