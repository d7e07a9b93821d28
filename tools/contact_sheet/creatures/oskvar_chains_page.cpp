// Oskvar's chains from behind: large ones that throw, split and die, and thin ones that lunge. Then what his
// last scenes show: a tentacle, and the platform on which she goes down.
#include "actors/actor_503500/chain.h"
#include "actors/actor_503500/chain_links.h"
#include "actors/actor_503500/slider.h"
#include "actors/actor_503500/torso.h"
#include "actors/bosses.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/scripts/script_rows.h"
#include "main/tasks/messages.h"
#include "shared/kit/creature_messages.h"

namespace {

using namespace actor_503500;

// Stages the chains on a torso held in place, then a tentacle and a platform. For the chains,
// _shot places the torso with its parts, holds it, lets 40 steps pass and calls a function that
// orders, weakens or kills the part in a slot; the chain's own task does the rest over the
// following frames. The tentacle and the platform need no torso and are driven by messages
// instead. Parts are looked up by slot at each use, because a split fills slots that were empty
// before.
Enemy& _part(Slot slot) {
    return *torso()->parts[slot];
}
void _order(Slot slot) {
    // The order travels in the task's killCountdown, and the slot is marked busy along with it.
    _part(slot).task->killCountdown = ORDER_ATTACK;
    setBusy(slot, true);
}
/// It would go where its chamber is.
void _holdTorso() {
    GfxCoord& root = rootOf(torsoTask());
    // Entered before the root is moved, so that the place given below is not that of the earlier
    // state.
    torso()->enter(IS_HELD, true);
    root.coord.t[0] = ROOM_WEST + 300;
    root.coord.t[2] = ROOM_NORTH;
    root.composeStamp = 0;
}
// Fakes a deadly hit: one point of hp, and the part's collision record marked as touched with the
// key DEADLY. Two steps let the part take it in. The torso has been running meanwhile, so it is
// held again.
void _kill(ContactRoom& room, Slot slot) {
    _part(slot).hp = 1;
    _part(slot).recs->flags |= WORLD_COLLISION_CONTACT_USED;
    _part(slot).recs->key = hits::DEADLY;
    room.step(2);
    _holdTorso();
}

/// The torso stands still, and she on its right.
ContactShot _shot(const char* name, s32 frame, void (*begin)(ContactRoom& room)) {
    return roomShot(name, frame, [begin](ContactRoom& room) {
        room.placeCreature(gActor503500EnemyTaskDescs, {.y = 1000});
        room.startRoom();
        room.showPlayer();
        room.placePlayer(ROOM_EAST - 300, ROOM_SOUTH + 500, 3072);
        room.step(2);
        _holdTorso();
        torso()->bearing = 1300;
        room.lookAt({ROOM_MIDDLE_X, -3000, 500, 0}, 14000);
        // Lets the chains move for a while around the held torso before anything is asked of them.
        room.step(40);
        begin(room);
    });
}

void _rest(ContactRoom&) {}
void _shoot(ContactRoom&) {
    _order(SLOT_LARGE_CHAIN_RIGHT);
}
// Only lowers the hp; the chain comes apart by itself. It stretches at 90, tears at 145, and two
// thin ones have unfolded by 260.
void _split(ContactRoom&) {
    _part(SLOT_LARGE_CHAIN_RIGHT).hp = 200;
}
void _die(ContactRoom& room) {
    _kill(room, SLOT_LARGE_CHAIN_RIGHT);
}
void _lunge(ContactRoom& room) {
    _split(room);
    // As long as "they sway" above takes, by when the thin chains are out. An order given sooner
    // would go to a slot whose chain is not there yet.
    room.step(460);
    _order(SLOT_LUNGING_CHAIN_RIGHT_1);
}
void _dieThin(ContactRoom& room) {
    _split(room);
    room.step(460);
    _kill(room, SLOT_LUNGING_CHAIN_RIGHT_1);
}

// --- The last scenes

void _tell(Task* actor, s32 message, const void* words) {
    // The payload's address goes as the first word of the message, which lets poses, places and
    // commands share this call.
    taskMessageDispatch(actor, message, taskMessageWord(words), 0);
}
// Turns drawing on and then sets the place; used for the tentacle as for both halves of the
// platform.
void _show(Task* actor, const ActorTransform& place) {
    taskMessageDispatch(actor, ACTOR_MESSAGE_SET_MODEL_DRAW, ACTOR_DRAW_SHOW, 0);
    _tell(actor, ACTOR_MESSAGE_PLACE, &place);
}

/// Clip and command have the same number.
ContactShot _tentacle(const char* name, s32 frame, s32 clip) {
    return roomShot(name, frame, [clip](ContactRoom& room) {
        room.placeCreature(&gActor503500TentacleTaskDesc);
        room.startRoom();
        room.lookAt({ROOM_MIDDLE_X, -2600, 0, 0}, 14000);
        room.step(2);
        _show(room.creature(), {{ROOM_WEST - 3000, 2600, ROOM_MIDDLE_Z, 0}, {0, 1024, 0, 0}});
        const ActorCommand lash = {.context = {}, .command = 1}, stop = {.context = {}, .command = 0},
                           sink = {.context = {}, .command = 2};
        _tell(room.creature(), ACTOR_MESSAGE_PLAY_ANIMATION, scriptPose(1));
        _tell(room.creature(), ACTOR_COMMAND_MESSAGE_APPLY, &lash);
        // Sinking follows on from lashing: 23 steps of the lash, then command 0 to end it, and
        // only then pose and command 2. For clip 1 the lash simply goes on.
        if (clip == 2) {
            room.step(23);
            _tell(room.creature(), ACTOR_COMMAND_MESSAGE_APPLY, &stop);
            _tell(room.creature(), ACTOR_MESSAGE_PLAY_ANIMATION, scriptPose(2));
            _tell(room.creature(), ACTOR_COMMAND_MESSAGE_APPLY, &sink);
        }
    });
}

// Shows the two halves moved apart along a diagonal. With 1500 the first is at ROOM_MIDDLE_X -
// 1500, z 2000 and the second at ROOM_MIDDLE_X + 1500, z -1000; with 0 they meet at z 500.
ContactShot _platform(const char* name, s16 apart) {
    return roomShot(name, 2, [apart](ContactRoom& room) {
        room.startRoom();
        room.lookAt({ROOM_MIDDLE_X, -600, 500, 0}, 11000);
        room.step(2);
        for (const u16 kind : {SLIDER_KIND_FIRST, SLIDER_KIND_SECOND}) {
            // Static, so that the address given to the spawn stays valid after the loop. It is
            // assigned separately, because a static initializer runs only once and the second half
            // would get the first one's kind.
            static AreaObjectSpawn half;
            half = sliderSpawn(kind);
            Enemy* const thing = enemySpawnFromTable(&half.taskDesc, 0, 0, nullptr);
            const s16 side = kind == SLIDER_KIND_FIRST ? -1 : 1;
            // One step for the new half to run before it gets its messages.
            room.step();
            _show(thing->task, {{ROOM_MIDDLE_X + side * apart, -600, 500 - side * apart, 0},
                                {0, static_cast<s16>(side < 0 ? -512 : 1535), 0, 0}});
        }
    });
}

// clang-format off
const ContactPage _gChains("oskvars chains", {
    _shot("they circle", 1, _rest),
    _shot("one aims", 30, _shoot),
    _shot("it throws", 46, _shoot),
    _shot("its orb bursts", 56, _shoot),
    _shot("it stretches", 90, _split),
    _shot("it tears", 145, _split),
    _shot("two unfold", 260, _split),
    _shot("they sway", 460, _split),
    _shot("a thin one rears", 30, _lunge),
    _shot("it curls", 50, _lunge),
    _shot("it strikes", 62, _lunge),
    _shot("it lies there", 72, _lunge),
    _shot("a large one droops", 70, _die),
    _shot("it comes off", 200, _die),
    _shot("it burns", 420, _die),
    _shot("a thin one burns", 90, _dieThin),
    _tentacle("a tentacle lashes out", 16, 1),
    _tentacle("it sinks", 60, 2),
    _platform("the platform comes", 1500),
    _platform("it is shut", 0),
});
// clang-format on

} // namespace
