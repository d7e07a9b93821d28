// Creatures as they live: they notice the heroine, attack, are hit and die.
#include "actors/actor_00300/actor_00300.h"
#include "actors/actor_401300/actor_401300.h"
#include "actors/beasts.h"
#include "actors/strangers.h"
#include "contact_sheet/room_shot.h"
#include "enemies/stranger/lesser/lesser_stranger.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/hits_fixture.h"
#include "main/models/model_object.h"
#include "main/tasks/task_rows.h"
#include "shared/creatures/stranger/stranger.h"

namespace {

// Shows creatures in two ways: left to themselves or hit, and forced into a chosen state. Small
// functions, one for each kind, turn a row into a Scene with the height, distance and camera that
// suit it. _shot spawns the creature, places the heroine to its north and lets three frames pass;
// then it calls the optional prepare function and adds the hit, in that order. Strangers and the
// stinger use prepare to set their work by hand, while the beetle under the ceiling has a scene of
// its own without her.
struct Scene {
    TaskDesc& creature;
    s16 height;
    s16 distance; // of the heroine, to its north
    s32 attack = 0;
    s32 camera = 3600; // how far away
    s16 z = ROOM_MIDDLE_Z;
};

ContactShot _shot(const char* name, s32 frame, const Scene& scene,
                  const std::function<void(const Enemy*)>& prepare = nullptr) {
    // Both captures are copies, but the Scene holds its descriptor by reference, so that one has
    // to be a global or live as long.
    return roomShot(name, frame, [scene, prepare](ContactRoom& room) {
        Enemy* const enemy = enemySpawnFromTable(&scene.creature, 0, 0, nullptr);
        GfxCoord& root = *modelObjectFrameOf(enemy->task);
        // The root hangs directly on the view, with no other frame between, so the position set
        // next is taken in the coordinates that the camera and the heroine use.
        root.parent = &gGfxViewCoord;
        placeAt(root.coord, ROOM_MIDDLE_X, scene.height, scene.z);

        // The camera aims 450 short of her, on the side of the creature. At a distance of 900, as
        // for a biting rat, that is the exact middle; at 1400 it is nearer to her.
        const s16 z = static_cast<s16>(scene.z + scene.distance);
        room.showPlayer();
        room.placePlayer(ROOM_MIDDLE_X, z, 2048);
        room.lookAt({ROOM_MIDDLE_X, -700, static_cast<s16>(z - 450), 0}, scene.camera);
        room.step(3);
        if (prepare) {
            prepare(enemy);
        }
        // Comes after prepare, so a creature put into a state by hand is hit in that state and not
        // in the one it woke up in.
        if (scene.attack) {
            attachmentAddTargetContact(enemy, scene.attack);
        }
    });
}

ContactShot _rat(const char* name, s32 frame, s16 distance, s32 attack = 0) {
    return _shot(name, frame, {gActor300700RatTaskDesc, 0, distance, attack});
}
// Up is negative, so the moth starts 1200 above the floor.
ContactShot _moth(const char* name, s32 frame, s32 attack = 0) {
    return _shot(name, frame, {gActor300700MothTaskDesc, -1200, 900, attack});
}
ContactShot _stranger(const char* name, s32 frame, s32 attack = 0) {
    return _shot(name, frame, {gLesserStrangerTaskDesc, 0, 1100, attack});
}
// It starts near the south wall instead of the middle, which leaves room for her up to 2100
// further north, and the camera stands back to hold both.
ContactShot _chaser(const char* name, s32 frame, s16 distance, s32 attack = 0) {
    return _shot(name, frame, {gActor00100DesertChaserTaskDesc, 0, distance, attack, 5200, ROOM_SOUTH + 700});
}
/// `running` is the state of its task after its first frames.
ContactShot _runner(TaskDesc& kind, s32 running, const char* name, s32 frame, s16 distance, s32 attack,
                    s16 state, s32 camera = 4600) {
    const Scene scene = {kind, 0, distance, attack, camera, ROOM_SOUTH + 700};
    return _shot(name, frame, scene, [state, running](const Enemy* enemy) {
        auto& stranger = workOf<stranger::StrangerWork>(enemy->task);
        // The order counts: the task is moved on to its running state, the body is made to appear,
        // and the wanted state is entered last, so neither of the first two steps can replace it.
        // The Enemy is const here, but the task it points to is not.
        enemy->task->state = running;
        strangerAppear(enemyOf(enemy->task), enemy->task, stranger); // else nothing is drawn
        stranger.become(state);
    });
}
// The state is the last argument, so a row that names one has to pass 0 for the attack first. Rows
// with a hit leave the state out, and the stranger is struck while it patrols.
ContactShot _grinning(const char* name, s32 frame, s16 distance, s32 attack = 0,
                      s16 state = stranger::STRANGER_PATROLS) {
    return _runner(gActor301900GrinningStrangerTaskDesc, 2, name, frame, distance, attack, state);
}
ContactShot _odd(const char* name, s32 frame, s16 distance, s32 attack = 0,
                 s16 state = stranger::STRANGER_PATROLS) {
    // The running state is 1 here and 2 for the grinning stranger: the number belongs to the task
    // of the kind and can't be shared between them.
    return _runner(gActor401800OddStrangerTaskDesc, 1, name, frame, distance, attack, state);
}
ContactShot _horned(const char* name, s32 frame, s16 distance, s32 attack = 0,
                    s16 state = stranger::STRANGER_PATROLS) {
    // Further back than the 4600 the other strangers get by default.
    constexpr s32 CAMERA = 6600;
    return _runner(gActor401300HornedStrangerTaskDesc, 1, name, frame, distance, attack, state, CAMERA);
}
ContactShot _beetle(const char* name, s32 frame, s16 distance, s32 attack = 0) {
    return _shot(name, frame, {gActor03800BlackBeetleTaskDesc, 0, distance, attack});
}
/// It drops when it hears something.
ContactShot _perchedBeetle(const char* name, s32 frame, bool isNoisy = false) {
    // Built without _shot, since the heroine is not shown and the beetle needs a mode and a yaw of
    // its own. It hangs 1480 above the floor and stays there unless the noise is made.
    return roomShot(name, frame, [=](ContactRoom& room) {
        room.placeCreature(&gActor03800BlackBeetleTaskDesc, {.mode = 20, .y = -1480, .yaw = 700});
        room.startRoom();
        room.lookAt({ROOM_MIDDLE_X, -700, ROOM_MIDDLE_Z, 0}, 3600);
        if (isNoisy) {
            // With no heroine in the scene, a small task at her priority raises the action signal.
            // It does so whenever it runs, so the signal is there again in later frames. The
            // function captures nothing, as a task row can hold only a plain function.
            TaskDesc noise = taskRow(TASK_PRIORITY_PLAYER, [](Task*) { sceneLatchActionSignal(1); });
            taskSpawnFromTable(&noise, 0, 0, nullptr);
        }
    });
}
/// The room has no round for it: it gets one, and is told what to do.
ContactShot _stinger(const char* name, s32 frame, s16 distance, actor_00300::Action action, s32 attack = 0) {
    const Scene scene = {gActor00300Tasks[0], 0, distance, attack, 4600, ROOM_SOUTH + 700};
    return _shot(name, frame, scene, [action](const Enemy* enemy) {
        // Static because the work keeps only the address: an ordinary local would be gone after
        // this function, while the stinger still walks its round. The count set below must match
        // the length of this array.
        static constexpr actor_00300::PatrolPoint ROUND[] = {{ROOM_MIDDLE_X, ROOM_NORTH}};
        // The ids of the effects are globals that this scene fills in itself, before an action is
        // entered that may want them.
        gRoomEffectMoteId = EffectRow::roomVisualEffectsMoteTask;
        gRoomEffectHaloId = EffectRow::roomVisualEffectsHaloTask;
        gRoomEffectOrangeBurstId = EffectRow::roomVisualEffectsOrangeBurstTask;
        auto& stinger = workOf<actor_00300::Work>(enemy->task);
        stinger.patrolPoints = ROUND;
        stinger.patrolPointCount = 1;
        stinger.enter(action);
        // Cleared after enter(), so whatever enter() leaves in the timer does not delay the
        // action.
        stinger.timer = 0;
        stinger.fireballAttack = actor_00300::ATTACK_FIREBALL_POISON;
    });
}

// clang-format off
const ContactPage _gCreatures("creatures", {
    _rat("a rat rests", 10, 1400),
    _rat("it bites", 30, 900),
    _rat("it backs off", 42, 900),
    _rat("a heavy hit", 7, 900, hits::FLASH),
    _rat("stunned", 60, 900, hits::STUN),
    _rat("it dies", 12, 900, hits::DEADLY),
    _rat("and burns", 36, 900, hits::DEADLY),
    _moth("a moth flutters", 8),
    _moth("its wings", 9),
    _moth("it bursts", 8, hits::DEADLY),
    _moth("and sinks", 18, hits::DEADLY),
    _stranger("a lesser stranger sways", 12),
    _stranger("it flinches", 6, hits::GRAZE),
    _stranger("it burns", 34, hits::DEADLY),
    _stranger("and sinks", 66, hits::DEADLY),
    _beetle("a black beetle", 10, 1400),
    _beetle("it butts and leaps back", 12, 550),
    _beetle("it is thrown over", 8, 900, hits::FLASH),
    _beetle("it lies on its back", 60, 900, hits::FLASH),
    _beetle("it dies", 30, 900, hits::DEADLY),
    _perchedBeetle("it waits under the ceiling", 8),
    _perchedBeetle("it drops", 18, true),
    _beetle("it bursts", 8, 900, hits::GRENADE),
    _chaser("a desert chaser walks", 6, 1500),
    _chaser("it leaps", 35, 2100, hits::GRAZE),
    _chaser("it throws her", 43, 2100, hits::GRAZE),
    _chaser("she lies", 56, 2100, hits::GRAZE),
    _chaser("it leaps back", 82, 2100, hits::GRAZE),
    _chaser("it is felled", 18, 2100, hits::FLASH),
    _chaser("it lies", 44, 2100, hits::FLASH),
    _chaser("it bursts", 12, 2100, hits::GRENADE),
    _stinger("a stinger walks", 9, 1900, actor_00300::ACTION_PATROL),
    _stinger("it gathers fire", 80, 1900, actor_00300::ACTION_FIREBALL),
    _stinger("it throws it", 118, 1900, actor_00300::ACTION_FIREBALL),
    _stinger("it drains her", 34, 1100, actor_00300::ACTION_DRAIN),
    _stinger("it is felled", 20, 1900, actor_00300::ACTION_PATROL, hits::FELL),
    _stinger("it lies", 34, 1900, actor_00300::ACTION_PATROL, hits::FELL),
});
// Rows that share a state and a distance are separate shots of one move at rising frames: the odd
// stranger's attack from 1000 away is seen at 22, 45, 72, 90 and 118. Changing the distance in one
// of them would break the sequence, as the creature might then reach her at another time or not at
// all.
const ContactPage _gStrangers("strangers", {
    _grinning("a grinning stranger walks", 30, 2400),
    _grinning("it cries", 14, 1900, 0, stranger::STRANGER_NOTICES),
    _grinning("it runs", 20, 2400, 0, stranger::STRANGER_CHASES),
    _grinning("it dodges", 16, 1900, 0, stranger::STRANGER_DODGES),
    _grinning("it strikes", 24, 700, 0, stranger::STRANGER_ATTACKS),
    _grinning("it lies and sleeps", 40, 2600, 0, stranger::STRANGER_SLEEPS),
    _grinning("it flinches", 8, 1500, hits::GRAZE),
    _grinning("it falls", 10, 1500, hits::FLASH),
    _grinning("it lies", 30, 1500, hits::FLASH),
    _grinning("it rises", 62, 1500, hits::FLASH),
    _grinning("it burns", 66, 1500, hits::DEADLY),
    _grinning("it bursts", 8, 1500, 0, stranger::STRANGER_BURSTS),
    _grinning("its legs walk on", 30, 1900, 0, stranger::STRANGER_LEGS_WALK_ON),
    _grinning("and fall", 100, 1900, 0, stranger::STRANGER_LEGS_WALK_ON),
    _odd("an odd stranger walks", 30, 2400),
    _odd("it cowers in a corner", 40, 2600, 0, stranger::STRANGER_LURKS),
    _odd("it runs", 20, 2400, 0, stranger::STRANGER_CHASES),
    _odd("it reaches out", 22, 1000, 0, stranger::STRANGER_ATTACKS),
    _odd("it has her", 45, 1000, 0, stranger::STRANGER_ATTACKS),
    _odd("it raises its hand", 72, 1000, 0, stranger::STRANGER_ATTACKS),
    _odd("it strikes", 90, 1000, 0, stranger::STRANGER_ATTACKS),
    _odd("it leaps back", 118, 1000, 0, stranger::STRANGER_ATTACKS),
    _odd("it lies on its back", 40, 1500, 0, stranger::STRANGER_FALLS),
    _odd("on its face", 40, 1500, 0, stranger::STRANGER_FALLS_ON_FACE),
    _odd("it burns", 66, 1500, hits::DEADLY),
    _odd("it bursts", 8, 1500, 0, stranger::STRANGER_BURSTS),
    _odd("its legs walk on", 30, 1900, 0, stranger::STRANGER_LEGS_WALK_ON),
    _odd("and fall", 100, 1900, 0, stranger::STRANGER_LEGS_WALK_ON),
    _horned("a horned stranger walks", 30, 2400),
    _horned("it bellows", 18, 1900, 0, stranger::STRANGER_NOTICES),
    _horned("it runs", 20, 2400, 0, stranger::STRANGER_CHASES),
    _horned("it strikes", 28, 1000, 0, stranger::STRANGER_ATTACKS),
    _horned("with the other arm", 24, 1000, 0, actor_401300::STATE_STRIKES_OTHERWISE),
    _horned("it charges", 10, 2600, 0, actor_401300::STATE_CHARGES),
    _horned("it rams her", 24, 2600, 0, actor_401300::STATE_CHARGES),
    _horned("she flies", 32, 2600, 0, actor_401300::STATE_CHARGES),
    _horned("it crouches", 10, 2600, 0, actor_401300::STATE_LEAPS),
    _horned("it leaps", 20, 2600, 0, actor_401300::STATE_LEAPS),
    _horned("it leaps in", 12, 2600, 0, actor_401300::STATE_LEAPS_IN),
    _horned("it lies on its back", 40, 1900, 0, stranger::STRANGER_FALLS),
    _horned("on its face", 40, 1900, 0, stranger::STRANGER_FALLS_ON_FACE),
    _horned("it burns", 66, 1900, hits::DEADLY),
    _horned("it bursts", 8, 1900, 0, stranger::STRANGER_BURSTS),
    _horned("its legs walk on", 30, 2200, 0, stranger::STRANGER_LEGS_WALK_ON),
});
// clang-format on

} // namespace
