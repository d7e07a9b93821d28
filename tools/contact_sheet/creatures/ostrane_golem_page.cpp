// The Ostrane golem with its gunblade, how it holds her, and how she ends it; the woman who goes before it.
#include "actors/actor_521100/actor_521100.h"
#include "actors/bosses.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/scripts/script_rows.h"
#include "main/tasks/messages.h"

namespace {

using namespace actor_521100;

// Builds each picture of the golem and the woman separately, by placing the creature in the room,
// setting it going and letting it run for a given number of frames. _stage is common to all; after
// it, _fights forces a behaviour and a clip, _holds lets the golem seize her by itself, and _woman
// sends a pose and a command by message. The golem is sent its activation before its work is
// changed. Frames count from the end of that setup, which for _holds is the seizing.
constexpr s16 Z = ROOM_SOUTH + 700;
// Her two yaws are opposites: 2048 has her look at the creature, 0 turns her back on it for the
// holds from behind.
constexpr s32 FACES_IT = 2048, FACES_AWAY = 0;

void _stage(ContactRoom& room, TaskDesc* tasks, s16 distance, s32 herYaw) {
    room.placeCreature(tasks, {.x = ROOM_MIDDLE_X, .z = Z});
    room.meet({.z = Z, .distance = distance, .height = 850, .away = 2700, .herYaw = herYaw});
    // Three frames pass before the callers send messages or touch its work.
    room.step(3);
}

ContactShot _fights(const char* name, s32 frame, s16 distance, AttackStep step, Clip clip, s32 attack = 0) {
    return roomShot(name, frame, [=](ContactRoom& room) {
        _stage(room, gActor521100OstraneGolemTaskDescs, distance, FACES_IT);
        taskMessageDispatch(room.creature(), ACTOR_MESSAGE_ACTIVATE, 0, 0);
        Work& golem = workOf<Work>(room.creature());
        golem.rig.restart(clip);
        golem.timer = 200;
        // ATTACK_IS_CHOSEN stands for no particular attack here: the golem then approaches, while
        // another step puts it straight into ATTACKS at that step.
        golem.become(step == ATTACK_IS_CHOSEN ? APPROACHES : ATTACKS, step);
        // 0 means that she does not strike. The hit comes last, so hits::SHOT at frame 16 is seen
        // 16 frames after it.
        if (attack) {
            attachmentAddTargetContact(room.enemy(), attack);
        }
    });
}

/// From the frame in which it seizes her. Both are weak, and she is free, with `struggles`.
ContactShot _holds(const char* name, s32 frame, s32 herYaw, s16 hp = 100, bool struggles = false) {
    return roomShot(name, frame, [=](ContactRoom& room) {
        _stage(room, gActor521100OstraneGolemTaskDescs, 1100, herYaw);
        taskMessageDispatch(room.creature(), ACTOR_MESSAGE_ACTIVATE, 0, 0);
        Work& golem = workOf<Work>(room.creature());
        golem.timer = 200;
        // The seizing gets at most 60 frames. The loop stops on HAS_HER, so 43 + 151 + 40 means
        // 234 frames after that; if she is not seized in time, the setup simply goes on.
        for (s32 i = 0; i != 60 && golem.behavior != HAS_HER; i++) {
            room.step();
        }
        // Set once the wait is over, so that nothing on the way there changes it: 5 is for the
        // picture in which she is killed, 100 for those in which she is thrown.
        gPlayerStatus.hp = hp;
        if (struggles) {
            room.enemy()->hp = 300;
            golem.hasGotFree = true;
        }
    });
}

ContactShot _woman(const char* name, s32 frame, s32 clip, u16 command) {
    return roomShot(name, frame, [=](ContactRoom& room) {
        _stage(room, gActor521100ZelkWomanTaskDescs, 1800, FACES_IT);
        // She gets no activation, unlike the golem: the pose goes first, then the command.
        taskMessageDispatch(room.creature(), ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(scriptPose(clip)),
                            0);
        // The message carries the address of this local, which is good only until the lambda ends.
        const ActorCommand order = {.context = {}, .command = command};
        taskMessageDispatch(room.creature(), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&order), 0);
    });
}

// clang-format off
const ContactPage _gOstraneGolem("ostrane_golem", {
    _fights("it waits", 20, 2600, ATTACK_IS_CHOSEN, CLIP_REST),
    _fights("it guards", 5, 2600, ATTACK_IS_CHOSEN, CLIP_REST, hits::GRENADE),
    _fights("it flinches", 16, 2600, ATTACK_IS_CHOSEN, CLIP_REST, hits::SHOT),
    _fights("it raises its blade", 30, 1800, ATTACK_SLASHES, CLIP_SLASH),
    _fights("it slashes", 41, 1800, ATTACK_SLASHES, CLIP_SLASH),
    _fights("a long slash", 50, 2400, ATTACK_SLASHES_FAR, CLIP_LONG_SLASH),
    _fights("its stance", 60, 2400, ATTACK_TAKES_STANCE, CLIP_STANCE_ENTER),
    _fights("it swings", 36, 1900, ATTACK_SWINGS, CLIP_STANCE_SWING),
    _holds("it reaches for her", 11, FACES_IT),
    _holds("it lifts her", 28, FACES_IT),
    _holds("it squeezes", 70, FACES_IT),
    _holds("from behind", 70, FACES_AWAY),
    _holds("it swings her back", 43 + 151 + 27, FACES_IT),
    _holds("it throws her", 43 + 151 + 40, FACES_IT),
    _holds("thrown from behind", 43 + 151 + 40, FACES_AWAY),
    _holds("she lies", 43 + 151 + 66, FACES_IT),
    _holds("she gets up", 43 + 151 + 100, FACES_IT),
    _holds("it kills her", 43 + 40, FACES_IT, 5),
    _holds("she draws", 43 + 24, FACES_IT, 50, true),
    _holds("she fires", 43 + 36, FACES_IT, 50, true),
    _holds("it dies", 43 + 70, FACES_IT, 50, true),
    _woman("the woman", 10, 0, ACTOR_521100_ZELK_WOMAN_COMMAND_UPDATE),
    _woman("she bleeds", 20, 1, ACTOR_521100_ZELK_WOMAN_COMMAND_EFFECT_WOMAN),
    _woman("she is pressed flat", 60, 9, ACTOR_521100_ZELK_WOMAN_COMMAND_FLATTEN),
});
// clang-format on

} // namespace
