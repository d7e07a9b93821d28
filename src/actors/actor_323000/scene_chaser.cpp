// What scenes do with a desert chaser.
#include "actors/actor_323000/scene_chaser.h"

#include "gameplay/scripts/script.h"
#include "main/tasks/message_ids.h"
#include "shared/kit/joints.h"

namespace actor_323000 {

namespace {

// Steps the clips first and plays the cues afterwards, so the cues see this frame's clip and pose.
// When the step reports true, the cue progress is dropped, since it belonged to what was playing
// before.
void _animate(const Enemy* enemy, const Task* task, SceneChaserWork& chaser) {
    const SceneChaserBuild& build = *chaser.build;
    if (clipMixerStep(chaser.clips, build.clips)) {
        chaser.cues = {};
    }
    const ClipRig& rig = chaser.clips.main;
    playCues(enemy, task, build.cues, rig.playing, rig.context, chaser.cues, {.ground = build.ground});
}

void _show(Enemy* enemy, const Task* task, bool isLockable) {
    setLockable(enemy, isLockable);
    // Clears the whole flag word, and TMD_HIDDEN with it.
    task->extra.tmd->flags = 0;
    tmdAllocPrimitiveBuffer(task->extra.tmd);
}

// _playClip has already put the wanted number into the mixer, so the first frame only restarts it.
// The held dust is checked after the clips have stepped, in every frame and without remembering
// the last one.
void _play(Enemy* enemy, const Task* task, SceneChaserWork& chaser, bool isNew) {
    if (isNew) {
        _show(enemy, task, true);
        chaser.clips.restart(chaser.clips.main.clip);
    }
    _animate(enemy, task, chaser);
    const ClipRig& rig = chaser.clips.main;
    for (const PoseCue& cue : chaser.build->held) {
        if (cue.clip == rig.playing && cue.pose == clipPose(rig.context)) {
            spawnDust(task, cue.dust[0], chaser.build->ground);
        }
    }
}

// Runs on its own frame counter: 0 in the frame the move begins, then one more per update. Cues
// are looked up before the clip steps. Unlike a requested clip, a move makes the chaser impossible
// to lock on to.
void _move(Enemy* enemy, const Task* task, SceneChaserWork& chaser, bool isNew, const SceneMove& move) {
    if (isNew) {
        _show(enemy, task, false);
        if (move.blends) {
            chaser.clips.blendTo(move.clip);
        } else {
            chaser.clips.restart(move.clip);
        }
        chaser.timer = 0;
    } else {
        chaser.timer++;
    }
    for (const MoveCue& cue : move.cues) {
        if (cue.frame != chaser.timer) {
            continue;
        }
        for (const CueDust& dust : cue.dust) {
            spawnDust(task, dust, chaser.build->ground);
        }
        // The blast takes the dusty ground whatever the build says, unlike the dust above it.
        spawnDust(task, cue.blast, CUE_GROUND_IS_DUSTY);
        if (cue.sound) {
            enemySound(enemy, cue.sound, rootOf(task));
        }
    }
    _animate(enemy, task, chaser);
}

s32 _applyCommand(Task* task, const ActorCommand& command) {
    SceneChaserWork& chaser = workOf<SceneChaserWork>(task);
    const SceneChaserBuild& build = *chaser.build;
    // The range is tested before the table is read. For the breezeway, command 3 stops here
    // because it stays, and command 4 because the table has four entries.
    if (command.context.key != build.commandKey || command.command >= std::size(build.stateByCommand) ||
        build.stateByCommand[command.command] == SCENE_CHASER_STAYS) {
        return 0;
    }
    // previousState is left alone, so a command for the state that already runs does not begin its
    // move again.
    chaser.state = build.stateByCommand[command.command];
    // Only command 1 moves the chaser to the entrance, and it does so even if the first move is
    // already running.
    if (command.command == 1 && build.entrance) {
        GfxCoord& root = rootOf(task);
        placeAt(root, *build.entrance);
    }
    return 0;
}

/// A clip that it plays already begins anew.
s32 _playClip(Task* task, const AnimationPlayRequest& request) {
    SceneChaserWork& chaser = workOf<SceneChaserWork>(task);
    chaser.clips.main.clip = static_cast<s16>(request.animationId);
    chaser.state = SCENE_CHASER_PLAYS;
    // No state has this value, so the next update takes the state as new and restarts even the
    // clip that is already playing.
    chaser.previousState = -1;
    return 0;
}

s32 _ignore() {
    return 0;
}

// Message 2015 is answered with 0 and has no other effect.
constexpr TaskMessageEntry _gMessages[] = {
    {2015, onMessage<_ignore>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW,
     onMessage<actorMsgSetVisibility<SceneChaserWork, SCENE_CHASER_FIRST_MOVE>>},
    {ACTOR_MESSAGE_IS_PRESENT, onMessage<actorMsgIsPresent>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceYawFirst<SceneChaserWork>>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_applyCommand>},
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_playClip>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

} // namespace

// Sets the chaser up hidden and not lockable. The build has to be stored before the first
// _animate, which reads it, and before the message table is set, because commands read it too. If
// the work cannot be had, the state is not advanced.
void sceneChaserBegin(Enemy* enemy, Task* task, const SceneChaserBuild& build) {
    SceneChaserWork* const chaser = enemyAllocWork<SceneChaserWork>(enemy, task);
    if (!chaser) {
        return;
    }
    GfxCoord& root = rootOf(task);
    root.parent = &gGfxViewCoord;
    root.composeStamp = 0;
    enemy->field_4 = &root.coord;
    enemy->coord = &partOf(task, CHASER_CHEST);
    worldTargetLinkNode(&enemy->node);
    setLockable(enemy, false);
    task->extra.tmd->flags = TMD_HIDDEN;

    chaser->build = &build;
    chaser->clips.start(build.clips, task, CHASER_IDLE);
    _animate(enemy, task, *chaser);
    relight(enemy, task);
    // Makes the first update treat its state as new, whichever it is.
    chaser->previousState = -1;
    task->msgTable = _gMessages;
    task->state++;
}

// Lights the chaser, runs the state and then takes the chest's place. A state is new when it
// differs from the last update's; that is noted before the switch, so the entry steps run once.
void sceneChaserUpdate(Enemy* enemy, Task* task) {
    SceneChaserWork& chaser = workOf<SceneChaserWork>(task);
    GfxCoord& root = rootOf(task);
    root.composeStamp = 0;
    relight(enemy, task);
    const bool isNew = chaser.state != chaser.previousState;
    chaser.previousState = chaser.state;
    switch (chaser.state) {
    case SCENE_CHASER_HIDES:
        if (isNew) {
            setLockable(enemy, false);
            task->extra.tmd->flags |= TMD_HIDDEN;
        }
        // The clips go on while it is hidden, so the mixer is still stepped once per update.
        _animate(enemy, task, chaser);
        break;
    case SCENE_CHASER_PLAYS:
        _play(enemy, task, chaser, isNew);
        break;
    case SCENE_CHASER_FIRST_MOVE:
    case SCENE_CHASER_SECOND_MOVE:
        // The moves are indexed from the first move's state, which gives 0 and 1, so the two
        // states must stay next to each other.
        _move(enemy, task, chaser, isNew, chaser.build->moves[chaser.state - SCENE_CHASER_FIRST_MOVE]);
        break;
    }
    root.composeStamp = 0;
    // Read after the switch, because the clip has just moved the joints; earlier it would be the
    // chest of the last frame.
    enemy->bodyPos = jointPlace(partOf(task, CHASER_CHEST));
    enemy->coord = &gGfxViewCoord;
}

} // namespace actor_323000
