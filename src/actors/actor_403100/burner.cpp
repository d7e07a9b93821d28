// The burner's life: it waits for the balcony's scenes, plays in them, fights, and is beaten or leaves.
#include "actors/actor_403100/actor_403100.h"

#include "actors/bosses.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/light/lights.h"
#include "gameplay/scripts/pad_script.h"
#include "gameplay/sounds/placed_sound.h"
#include "gameplay/views/wanted_view.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/sound/sound.h"
#include "main/tasks/is_here.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "shared/clips/clip_list.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/relight_at.h"
#include "stages/saltreach/saltreach_areas.h"
#include "vantic/libgte.h"

#include <iterator>

// --- Its data

namespace actor_403100 {

// Brings the burner into the balcony, steers it by messages, and offers the helpers that its
// scenes, fight and defeat use. _begin allocates the shared Work, links the bodies and leaves the
// task in LIFE_PLAYS; from then on _command moves it between playing, fighting and being beaten,
// and _release undoes its hold on her and on the picture. Helpers that work across frames keep
// their progress in Work: clips need animate once a frame, and a quake is just a count until
// shakePicture uses it up.
CY_MODEL("actor_403100", _gBurnerBody, PARTS);
// The order is that of the Clip enum, which starts at 1: _gBurnerThrowClip is the fourteenth here
// and CLIP_THROW is 14. A clip added or moved in one place has to follow in the other.
CLIP_LIST(_gActor403100AnimationSets, "actor_403100", PARTS, //
          _gBurnerWalkClip, _gBurnerArmSwingClip, _gBurnerImpactClip, _gBurnerArmAttackClip,
          _gBurnerArmRecoveryClip, _gBurnerAnim06Clip, _gBurnerFlameBreathClip, _gBurnerGrabClip,
          _gBurnerGrabReachClip, _gBurnerStaggerClip, _gBurnerHeldLiftClip, _gBurnerSqueezeClip,
          _gBurnerSqueezeHitClip, _gBurnerThrowClip, _gBurnerAnim15Clip, _gBurnerLowHealthSceneClip,
          _gBurnerDefeatClip, _gBurnerAnim18Clip, _gBurnerSceneTurnClip, _gBurnerFlameRetreatClip,
          _gBurnerRetreatRecoveryClip, _gBurnerRetreatWalkClip, _gBurnerAnim23Clip, _gBurnerDepartureClip);

// Indexed by Attack, so the rows must keep that order.
constexpr DamageAttack gActor403100Attacks[ATTACKS] = {
    {.power = 20, .reaction = GAME_ACTOR_REACTION_ORDINARY},   // ATTACK_ARM
    {.power = 25, .reaction = GAME_ACTOR_REACTION_BODY_BLAST}, // ATTACK_FLAME
    {.power = 30, .reaction = GAME_ACTOR_REACTION_ORDINARY},   // ATTACK_DRAG
    {.power = 8, .reaction = GAME_ACTOR_REACTION_ORDINARY},    // ATTACK_SQUEEZE
    {.power = 10, .reaction = GAME_ACTOR_REACTION_BODY_BLAST}, // ATTACK_HELD_FLAME
    {.power = 15, .reaction = GAME_ACTOR_REACTION_ORDINARY}};  // ATTACK_THROW

namespace {

constexpr EnemyParams _gParams = {.attacks = gActor403100Attacks,
                                  .hpMax = 4650,
                                  .exp = 2000,
                                  .bp = 1000,
                                  .mp = 100,
                                  .critChance = 200,
                                  .buildupSteps = 20,
                                  .damageOverTimeChance = 100,
                                  .damageOverTimeTicks = 5};

// Given at birth and again by becomeUnseen, so that outside a fight she can't lock on to it and
// its health stays hidden.
constexpr u8 UNSEEN = WORLD_TARGET_NOT_LOCKABLE | WORLD_TARGET_HIDE_HP;
constexpr s32 BODY_KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 31;
constexpr BodySpec _gHead = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                             .frame = HEAD,
                             .pos = {0, 0, 768, 0},
                             .radius = 1024,
                             .key = BODY_KEY,
                             .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};
constexpr BodySpec _gTrunk = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                              .frame = TRUNK,
                              .radius = 2048,
                              .key = BODY_KEY,
                              .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};

// --- What scenes tell it

constexpr u16 COMMAND_FIGHT = 0xFFFF, COMMAND_DEFEAT = 10;

s32 _command(Task* task, const ActorCommand& command) {
    Work& burner = workOf<Work>(task);
    // Done for whatever number arrives, so repeating a command starts its scene step anew.
    burner.step = 0;
    if (command.command == COMMAND_FIGHT || command.command == COMMAND_DEFEAT) {
        task->state = command.command == COMMAND_FIGHT ? LIFE_FIGHTS : LIFE_IS_BEATEN;
        // Zero is the first state of a fight, FIGHT_BEGINS, as well as SCENE_IDLE; which one is
        // meant depends on task->state.
        burner.state = 0;
    } else if (command.command <= SCENE_DEPARTS) {
        task->state = LIFE_PLAYS;
        burner.state = static_cast<u8>(command.command);
    }
    return 0;
}

s32 _setDrawMode(Task* task, u32 mode) {
    constexpr s16 RELEASE_FRAMES = 3; // the last pictures may still be drawn from the buffer
    // Answered here without the common handler: the model is shown again, with the flag for having
    // no buffer set.
    if (mode == ACTOR_DRAW_SHOW_AS_IT_IS) {
        u16& flags = task->extra.tmd->flags;
        flags = static_cast<u16>((flags & ~TMD_HIDDEN) | TMD_NO_BUFFER);
        return 0;
    }
    if (mode == ACTOR_DRAW_RELEASE) {
        // Starts a countdown in Work and still lets the common handler see the mode. leaveFight
        // cancels the countdown by setting it to 0.
        workOf<Work>(task).releaseIn = RELEASE_FRAMES;
    }
    return actorMsgSetDrawMode(task, mode);
}

s32 _setFree(Task* task) {
    workOf<Work>(task).isSetFree = true;
    return 0;
}

constexpr TaskMessageEntry _gActor403100MessageTable[] = {
    {ACTOR_MESSAGE_RELEASE_HOLD, onMessage<_setFree>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_command>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_setDrawMode>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- How it comes and goes

/// Whatever it was about to do with her: she stands where it took her, and all is seen as before.
void _release(Task* task) {
    Work& burner = workOf<Work>(task);
    constexpr s32 TO_YARD = 1024;
    // The blow ends before the hold is looked at, and both before creatureRelease, since all this
    // still uses Work.
    burner.blow.end();
    if (burner.hold.isOn) {
        // She is put back where she was seized if she is alive and the HUD is not hidden. letGo
        // follows in either case, so that the view returns.
        if (gPlayerStatus.hp > 0 && !burner.hidesHud) {
            placeHer(burner.seizedAt, TO_YARD);
        }
        letGo(burner, burner.viewBefore);
    }
    // The breath's sound and the picture's offset do not belong to the task and would outlast it,
    // so they are ended by hand.
    stopBreath(1);
    displaySetShakeY(0);
    creatureRelease<Work>(task);
}

void _begin(Enemy* enemy, Task* task) {
    constexpr u8 ON_FIRE = 2;
    const GameLocationKey& here = gGameSession->location;
    const bool isHere =
        isAt(here, STAGE_SALTREACH_NIGHT, area::SaltreachMotelBalcony) && here.roomState == ON_FIRE;
    // In another area, or in this one in another state than ON_FIRE, it removes itself before
    // anything is allocated.
    if (!isHere) {
        enemyDestroy(enemy, task);
        return;
    }
    Work* const work = enemyAllocWork<Work>(enemy, task);
    if (!work) {
        return;
    }
    // Set after the work exists, because _release reads it without a check; the two exits above
    // leave before this.
    task->release = _release;
    task->msgTable = _gActor403100MessageTable;
    Work& burner = *work;
    linkBody(task, burner.head, _gHead);
    // The trunk is given the head's contacts, so hits on either body end up in one list, which
    // enemyBegin is given too.
    creatureLinkBody(task, burner.trunk, burner.head.contacts, std::ssize(burner.head.contacts), _gTrunk);
    enemyBegin(enemy, task, _gParams,
               {.frame = HEAD,
                .middle = {0, 0, 768},
                .contacts = burner.head.contacts,
                .lockState = UNSEEN,
                .isOutOfBattle = true});
    burner.hits.effect = {.coord = &rootOf(task), .spawnArgLo = 1536, .spawnArgHi = 3};
    burner.flameFrames = FLAMES;
    // With 4096 for one, as ScaleMatrix counts, this is 1.25 times the model's size. leaveFight
    // goes back to the same value.
    burner.scale = 5120;
    clipRigBind(burner.rig, _gActor403100AnimationSets, task, burner.slots, burner.poses);
    // The rig must be bound first. Ticking it once here gives the model a pose before its first
    // state runs.
    restart(burner, CLIP_WALK);
    animate(burner);
    saltreachNightMotelBalconyResetSceneSprites();
    saltreachNightMotelBalconyRestoreSectionStates();
    task->state = LIFE_PLAYS;
}

// By Life
constexpr EnemyTaskFunc _gActor403100TaskStates[] = {_begin, playScene, fight, sink, giveUp, enemyDestroy};

// --- What rises from the ground where it sinks

void _actor403100FloorPuffEmitterTask(Task* task) {
    constexpr s16 FRAMES = 90, EACH = 8;
    constexpr s32 LOOK = static_cast<s32>(0x80020400);
    if (task->state == 0) {
        task->state = 1;
        task->killCountdown = FRAMES;
    }
    // Returns before the count, so a pause in the fight holds the puffs back without shortening
    // their time.
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING) {
        return;
    }
    rootOf(task).composeStamp = 0;
    // The count runs from 90 to 1 and puffs at 88, 80 and so on down to 8: eleven puffs, the first
    // on the third frame.
    if (task->killCountdown % EACH == 0) {
        effectSpawn(EFFECT_SALTREACH_NIGHT_MOTEL_DRIFT_PUFF, &rootOf(task), LOOK, nullptr);
    }
    if (--task->killCountdown <= 0) {
        taskKill(task);
    }
}

} // namespace

// --- Its clips

void restart(Work& burner, Clip clip, s32 rate) {
    burner.rig.restart(clip);
    burner.rate = static_cast<s8>(rate);
}

void blendTo(Work& burner, Clip clip, s32 frames, s32 rate) {
    // Callers may ask for the same clip again and again; without this test each call would begin
    // the blend anew.
    if (burner.rig.playing != clip) {
        burner.rig.blendTo(clip, frames);
    }
    burner.rate = static_cast<s8>(rate);
}

void animate(Work& burner) {
    // Any of the three flags counts as an end, so a clip that jumps back to repeat reports one
    // too. That is how a state can wait for hasEnded while CLIP_WALK plays.
    constexpr u16 ENDS =
        ANIMATION_SLOT_REACHED_BOUNDARY | ANIMATION_SLOT_FOLLOWED_JUMP | ANIMATION_SLOT_SETTLED;
    clipRigBegin(burner.rig);
    clipRigTick(burner.rig, burner.rate);
    // The two results come from different slots, 1 and 2, so the second part may settle at another
    // time than the clip ends.
    burner.hasEnded = burner.slots[1].status.fields.flags & ENDS;
    burner.hasSettled = burner.slots[2].status.fields.flags & ANIMATION_SLOT_SETTLED;
}

// --- Where it stands

void placeAt(Task* task, Work& burner, const VECTOR3& place, s32 yaw) {
    ::placeAt(rootOf(task).coord, place);
    // This is just stored; the root doesn't turn until poseRoot builds its matrix.
    burner.yaw = static_cast<s16>(yaw);
}

void poseRoot(Task* task, Work& burner, s32 scale) {
    GfxCoord& root = rootOf(task);
    // Brings the angle back into one turn, so that turning the same way for long can't overflow
    // the s16.
    burner.yaw = static_cast<s16>(yawDifference(0, burner.yaw));
    const SVECTOR turn = {0, burner.yaw, 0, 0};
    const VECTOR size = {scale, scale, scale, 0};
    // RotMatrix writes the rotation afresh and leaves the translation alone. Scaling has to follow
    // it: the other way round the scale would be lost, and without the fresh matrix it would
    // multiply from frame to frame.
    RotMatrix(&turn, &root.coord);
    ScaleMatrix(&root.coord, &size);
    root.composeStamp = 0;
}

void composeParts(Enemy* enemy, Task* task) {
    // Clears the stamps of all joints from ROOT to CLAW first, so that the two calls below work
    // from the new pose rather than from results already composed.
    for (s32 part = ROOT; part <= CLAW; part++) {
        partOf(task, part).composeStamp = 0;
    }
    actorRenderComposeCoord(&partOf(task, CLAW));
    actorRenderComposeCoord(&partOf(task, JAW));
    // Comes last, since the light is taken at the head's place.
    relightAt(enemy, partOf(task, HEAD));
}

void addTurn(GfxCoord& joint, const SVECTOR& turn) {
    SVECTOR angles;
    gfxExtractEulerAngles(&joint.coord, &angles);
    // Angles are added axis by axis, which is not the same as applying one rotation after another.
    // The matrix is then rebuilt from angles alone, so a joint that carries a scale would lose it
    // here.
    angles = shortVector(angles.vx + turn.vx, angles.vy + turn.vy, angles.vz + turn.vz);
    RotMatrix(&angles, &joint.coord);
    joint.composeStamp = 0;
}

// --- What one hears, feels and sees of it

/// Half as far away as it is: it is large.
void sound(const Enemy* enemy, const Task* task, Sound id, Joint from) {
    enemySound(enemy, id, partOf(task, from), {.divisor = 2});
}

void stopBreath(s32 fadeFrames) {
    sndEvtRequestScriptStop(SOUND_BREATH, fadeFrames);
}

void herSound(Sound id) {
    // When there is no player task, nothing is played.
    if (const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        worldCoordPlaySound(&partOf(player, 1), id);
    }
}

void quake(Work& burner, s32 padFrames, s32 frames) {
    padScriptSpawnVariableMotorRamp(padFrames, 255, 8);
    // Replaces what is left of an earlier quake instead of adding to it, so a short one can cut a
    // long one off.
    burner.shakeFrames = static_cast<s16>(frames);
}

void land(const Enemy* enemy, const Task* task, Work& burner) {
    sound(enemy, task, SOUND_STEP, TRUNK);
    quake(burner, 30, 30);
}

bool stamps(const Enemy* enemy, const Task* task, Work& burner) {
    constexpr s32 COMES_DOWN = 49;
    // Tests for equality so that the stamp falls once. The caller has to raise frame by one before
    // each call, as _rest does; a skipped 49 would mean no stamp.
    if (burner.frame != COMES_DOWN) {
        return false;
    }
    sound(enemy, task, SOUND_JAW, JAW);
    sound(enemy, task, SOUND_STEP, TRUNK);
    quake(burner, 18, 18);
    return true;
}

/// Shakes the picture by two lines, at last by one.
void shakePicture(Work& burner) {
    constexpr s32 PERIOD = 512, WEAK_FRAMES = 16;
    s32 offset = 0;
    if (burner.shakeFrames) {
        // rsin reaches 4096, so a shift of 11 gives at most 2 lines and one of 12 at most 1. Steps
        // of 512 repeat every 8 frames. A quake of 18 frames is strong for three, at 18, 17 and
        // 16, and weak for the last fifteen.
        offset = rsin(static_cast<s32>(gDisplayState.animFrame) * PERIOD) >>
                 (burner.shakeFrames >= WEAK_FRAMES ? 11 : 12);
        burner.shakeFrames--;
    }
    // Also written when nothing shakes, which puts the picture back to 0 after the last frame.
    displaySetShakeY(offset);
}

void setView(u8 view) {
    wantedView() = view;
}

void becomeUnseen(Enemy* enemy) {
    // Drops reactions still pending from her hits, and the hit colour with them, so that neither
    // shows in the scene that follows.
    enemy->reactionFlags = 0;
    worldCoordSetActorColorMode(enemy, ACTOR_COLOR_PLAIN);
    enemy->node.state.parts.flags = UNSEEN;
}

void leaveFight(Enemy* enemy, Work& burner) {
    // Calls off a release of the model's buffer that is still counting down, as the coming scene
    // draws the model.
    burner.releaseIn = 0;
    burner.scale = 5120;
    burner.blow.handOver(); // the scene has her now
    // Both are switches of the whole game, not of this task; left on, they would keep death checks
    // and view changes off after the fight.
    gGameSession->suppressDeathChecks = gGameSession->suppressViewTriggers = 0;
    gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
    becomeUnseen(enemy);
}

} // namespace actor_403100

// --- What the room places

TaskDesc gActor403100TaskDescriptors[] = {
    creatureRow<actor_403100::_gActor403100TaskStates>(&actor_403100::_gBurnerBody),
    taskRowWithCoord(TASK_PRIORITY_CREATURE, actor_403100::_actor403100FloorPuffEmitterTask), TASK_ROW_END};
