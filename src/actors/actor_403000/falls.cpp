// How the blizzard chaser lies, rises and dissolves, and what scenes do with it.
#include "actors/actor_403000/actor_403000.h"
#include "actors/actor_403000/blizzard_commands.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/light/lights.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/models/model_textures.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task.h"

#include <iterator>

namespace actor_403000 {

// Plays out the chaser's time on the ground, its end and its scenes, with one function for each
// state that does its set-up when isNew is set. After a fall or a hit on the ground, _afterFall
// picks dissolving, stun or lying; stun leads to lying, lying to rising, and rising back to
// PATROLS. Dissolving and burning choose no next state here. chaser.frame is the shared counter,
// but its meaning changes with the state: a pause, a countdown or the frames gone by, so each
// state that uses it sets it anew.
void hide(Enemy* enemy, Task* task, Work& chaser) {
    if (chaser.isNew) {
        chaser.keepsLock = true;
        setLockable(enemy, false);
        task->extra.tmd->flags |= TMD_HIDDEN;
        setGridOn(chaser.feet.body, false);
        enemy->hp = 0;
    }
}

// --- It lies and rises

namespace {

State _afterFall(const Enemy* enemy, Work& chaser) {
    // Health is looked at first, so a dead chaser dissolves even with the buildup flag set. The
    // event is owed from here because _die leaves it unset when it sends a chaser into its fall.
    if (enemy->hp <= 0) {
        chaser.owesEvent = true;
        return DISSOLVES;
    }
    return enemy->reactionFlags & ENEMY_REACTION_BUILDUP ? IS_STUNNED : LIES;
}

/// Plays a clip from its start.
void _playFromStart(Task* task, Work& chaser, s16 clip, s8 rate) {
    appear(task, chaser);
    chaser.clips.restart(clip);
    chaser.clips.rate = rate;
    chaser.frame = 0;
}

bool _isClipOver(const Work& chaser) {
    return chaser.clips.hasEnded() || chaser.clips.hasLooped();
}

} // namespace

/// It holds still for a while, twitches, and holds still again.
void lieStunned(Enemy* enemy, Task* task, Work& chaser) {
    if (chaser.isNew) {
        _playFromStart(task, chaser, CLIP_DOWN, ANIMATION_RATE_ONE);
    }
    rootOf(task).composeStamp = 0;
    animate(enemy, task, chaser);
    if (_isClipOver(chaser)) {
        // A pause of 0 to 31. While it is above 0 the rate is 0 and the clip stands still; at 0
        // the clip moves again.
        chaser.frame = static_cast<s16>(randomNext() & 31);
    }
    // Set before the count drops, so a pause of 1 still holds the clip for this call.
    chaser.clips.rate = chaser.frame > 0 ? s8{0} : ANIMATION_RATE_ONE;
    chaser.frame -= chaser.frame > 0;
    // Lost health ends the stun too. LIES then runs its wait and passes the dead chaser on to
    // DISSOLVES.
    if (isStunOver(enemy) || enemy->hp <= 0) {
        takeReaction(enemy, ENEMY_REACTION_BUILDUP);
        chaser.become(LIES);
    }
}

void fall(Enemy* enemy, Task* task, Work& chaser) {
    if (chaser.isNew) {
        takeUp(task, chaser, CLIP_KNOCKDOWN);
        chaser.clips.look = chaser.clips.lookTarget = 0;
        setGridOn(chaser.torso.body, true);
    }
    GfxCoord& root = rootOf(task);
    // The torso gets its turn only when the call for the feet returns false.
    if (!pushOffWalls(root, chaser.feet)) {
        pushOffWalls(root, chaser.torso);
    }
    animate(enemy, task, chaser);
    if (chaser.clips.hasEnded() && chaser.clips.main.clip == CLIP_KNOCKDOWN) {
        chaser.become(_afterFall(enemy, chaser));
    }
}

void lie(Enemy* enemy, Task*, Work& chaser) {
    constexpr s32 AT_LEAST = 9;
    if (chaser.isNew) {
        // Draws 9 to 24. The state ends when the count falls below zero, so 9 means leaving on the
        // tenth call after this one.
        chaser.frame = static_cast<s16>(AT_LEAST + (randomNext() & 15));
    } else if (--chaser.frame < 0) {
        // _afterFall is reached only without health here, so it always gives DISSOLVES and sets
        // the owed event.
        chaser.become(enemy->hp > 0 ? RISES : _afterFall(enemy, chaser));
    }
}

void rise(Enemy* enemy, Task* task, Work& chaser) {
    if (chaser.isNew) {
        takeUp(task, chaser, CLIP_GET_UP);
        chaser.frame = 0;
    }
    // Starts at 1 on the first call. Hits read this count to tell whether the chaser is still
    // down, so moving it shifts when it can be struck as a downed one.
    chaser.frame++;
    animate(enemy, task, chaser);
    if (chaser.clips.hasEnded()) {
        chaser.patrolWay = chaser.watchWay = 1;
        chaser.become(PATROLS);
    }
}

void takeHitDown(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s16 FRAMES = 4;
    if (chaser.isNew) {
        _playFromStart(task, chaser, CLIP_DOWN, 3 * ANIMATION_RATE_ONE);
    }
    chaser.frame++;
    animate(enemy, task, chaser);
    // Ends on the fifth call at the latest, even if the clip isn't through. The stun resumes if
    // the buildup flag is still set.
    if (_isClipOver(chaser) || chaser.frame > FRAMES) {
        chaser.become(_afterFall(enemy, chaser));
    }
}

// --- It dissolves, and stays in the room unseen

namespace {

enum ColorMode : s32 { COLOR_OWN, COLOR_BURNING, COLOR_CHARRED };

// Shared start of dissolving, scenes and burning: the chaser can no longer be locked on to, and
// the frame count they time themselves by begins at 0.
void _dropOut(Enemy* enemy, Task* task, Work& chaser) {
    appear(task, chaser);
    chaser.keepsLock = true;
    setLockable(enemy, false);
    worldTargetDisableNodeLockOn(&enemy->node);
    chaser.frame = 0;
}

void _ignite(const Task* task, Joint joint, s32 size) {
    GfxCoord& part = partOf(task, joint);
    part.composeStamp = 0;
    actorRenderComposeCoord(&part);
    effectSpawn(EFFECT_CORPSE_BURN, &part, size, nullptr);
}

void _smoke(const Task* task, s16 frame) {
    constexpr struct {
        Joint joint;
        s32 look;
    } BURSTS[] = {{TORSO, 0x12600}, {NECK, 0x22400}, {TORSO, 0x32600}, {TAIL, 0x12500}};
    constexpr s16 INTERVAL = 5;
    if (frame % INTERVAL == 0) {
        // Steps through the table every fifth frame: 5 gives NECK, 10 the second TORSO entry, 15
        // TAIL and 20 the first entry again.
        const auto& [joint, look] = BURSTS[frame / INTERVAL % std::size(BURSTS)];
        effectSpawn(EFFECT_SMOKE_PUFF, &partOf(task, joint), look, nullptr);
    }
}

/// Fades away. In scenes that begins `sooner`.
void _dissolve(Enemy* enemy, Task* task, Work& chaser, s16 sooner) {
    constexpr s16 END = 4096;
    constexpr s32 SINKS_FROM = 100, FIRE = 118, TRANSLUCENT = 120, SMOKES_UNTIL = 129, GONE = 136, FLAT = 168;
    u16& flags = task->extra.tmd->flags;
    GfxCoord& root = rootOf(task);
    if (chaser.isNew) {
        _dropOut(enemy, task, chaser);
        setGridOn(chaser.feet.body, false);
        worldCoordSetActorColorMode(enemy, COLOR_OWN);
    }
    // Stops the counter once it has passed 4096, long after the model was hidden, so it can't run
    // on without end.
    if (chaser.frame > END) {
        return;
    }
    chaser.frame++;
    // Moves the whole timetable forward: with 30, the fire of frame 118 comes at a count of 88.
    // The steps below compare for equality, so `sooner` must stay below 118 or the fire is
    // skipped.
    const s32 frame = chaser.frame + sooner;
    if (frame <= SMOKES_UNTIL) {
        _smoke(task, chaser.frame);
    }
    if (chaser.frame == 1) {
        worldCoordSetActorColorMode(enemy, COLOR_BURNING);
    }
    if (frame == FIRE) {
        _ignite(task, TORSO, 2);
        _ignite(task, NECK, 1);
        _ignite(task, TAIL, 1);
    } else if (frame == TRANSLUCENT) {
        // Assigned, not added: this replaces all flags of the model, and TMD_HIDDEN later replaces
        // this one in turn.
        flags = TMD_SEMI_TRANSPARENT;
        worldCoordSetActorColorMode(enemy, COLOR_CHARRED);
        lookBurnt(task);
    } else if (frame == GONE) {
        flags = TMD_HIDDEN;
    }
    faceYaw(root, headingOf(root.coord));
    // Squashes its height, where 4096 is full size. The slope meets 4096 at frame 100, gives 3989
    // at 101, and is down to 244 at 136, when the model is hidden.
    root.coord.m[1][1] = static_cast<s16>(frame <= SINKS_FROM ? 4096
                                          : frame <= FLAT     ? 14796 - 107 * frame
                                                              : 0);
}

} // namespace

void lookBurnt(const Task* task) {
    tmdSetTextureOffsets(task->extra.tmd, BURNT_PAGE, 4);
}

void dissolve(Enemy* enemy, Task* task, Work& chaser) {
    // An owed event waits while the wheel is open or a display mode is pending. It goes out on the
    // first call after that, once, since the flag is cleared.
    const bool mayTell = gAttachmentState.mode != ATTACHMENT_MODE_WHEEL_OPEN && !gDisplayState.pendingMode;
    if (chaser.owesEvent && mayTell) {
        chaser.owesEvent = false;
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_ACTOR_EVENT, 0, 0);
    }
    _dissolve(enemy, task, chaser, 0);
}

// Sends no event to the room, unlike dissolve.
void dissolveInScene(Enemy* enemy, Task* task, Work& chaser) {
    _dissolve(enemy, task, chaser, 30);
}

// --- In scenes

/// The clip came with the message.
void playScene(Enemy* enemy, Task* task, Work& chaser) {
    ClipMixerState& clips = chaser.clips;
    if (chaser.isNew) {
        _dropOut(enemy, task, chaser);
        clips.restart(clips.main.clip);
        clips.rate = ANIMATION_RATE_ONE;
        clips.lookTarget = clips.waistTarget = 0;
        animate(enemy, task, chaser);
        return;
    }
    animate(enemy, task, chaser);
    // Asking for the clip as well makes the change to CLIP_SCENE_29 happen once, as the main clip
    // is then another.
    if (chaser.command == BLIZZARD_CHASER_PLAYS_27 && clips.main.clip == CLIP_SCENE_27 && clips.hasEnded()) {
        clips.restart(CLIP_SCENE_29);
    } else if (chaser.command == BLIZZARD_CHASER_PLAYS_24_IN_THE_DARK) {
        chaser.light.colors = {};
    }
}

namespace {

void _beginBurning(Enemy* enemy, Task* task, Work& chaser) {
    constexpr u16 IN_FRONT = 8; // of its own flames
    _dropOut(enemy, task, chaser);
    worldCoordSetActorColorMode(enemy, COLOR_BURNING);
    enemy->reactionFlags = 0;
    chaser.clips.restart(CLIP_SCRIPTED_BURN);
    chaser.clips.rate = ANIMATION_RATE_ONE;
    // Lasts until _flareUp sets the offset back to 0 at frame 30.
    task->extra.tmd->otOffset = IN_FRONT;
}

/// False once it only lies there.
bool _burnOn(Enemy* enemy, Task* task, Work& chaser, s16 lastFrame) {
    if (chaser.isNew) {
        _beginBurning(enemy, task, chaser);
    }
    animate(enemy, task, chaser);
    // The animation goes on, but the count stays here. With 40, callers see frames 1 to 40 once
    // each and then get false, so no flame is lit twice.
    if (chaser.frame == lastFrame) {
        return false;
    }
    chaser.frame++;
    return true;
}

void _flareUp(const Task* task, s16 frame) {
    constexpr Joint SHOULDER = static_cast<Joint>(16);
    if (frame == 15) {
        _ignite(task, SHOULDER, 1);
    } else if (frame == 30) {
        _ignite(task, TORSO, 2);
        task->extra.tmd->otOffset = 0;
    }
}

} // namespace

void burn(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s16 LAST_FRAME = 40;
    constexpr Joint LEG = static_cast<Joint>(12);
    if (!_burnOn(enemy, task, chaser, LAST_FRAME)) {
        return;
    }
    if (chaser.frame == 2) {
        _ignite(task, TORSO, 2);
    } else if (chaser.frame == 5) {
        _ignite(task, LEG, 1);
    }
    _flareUp(task, chaser.frame);
}

void smoulder(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s16 LAST_FRAME = 300;
    constexpr s32 SMOKE = 0x1032600;
    // One bit for each part that is replaced: when the count lands on part 10, 13, 18 or 21, the
    // puff rises from the torso instead.
    constexpr u32 INSTEAD_THE_TORSO = 1 << 10 | 1 << 13 | 1 << 18 | 1 << 21;
    if (!_burnOn(enemy, task, chaser, LAST_FRAME)) {
        return;
    }
    // Goes through the parts in turn, one puff a frame.
    const s32 part = chaser.frame % PARTS;
    effectSpawn(EFFECT_SMOKE_PUFF, &partOf(task, INSTEAD_THE_TORSO >> part & 1 ? TORSO : part), SMOKE,
                nullptr);
    _flareUp(task, chaser.frame);
}

} // namespace actor_403000
