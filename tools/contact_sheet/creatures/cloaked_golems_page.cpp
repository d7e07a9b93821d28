// The knight and the bishop: unseen, half seen, as they attack, with her in their fist, and dead.
#include "contact_sheet/room_shot.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/heroine/player_status.h"
#include "shared/creatures/cloaked_golem/cloaked_golem.h"
#include "shared/creatures/cloaked_golem/cloaked_golem_fixture.h"

#include <functional>

namespace {

using namespace cloaked_golem;

// Sets the heroine before a cloaked golem and brings it to the moment a picture needs. _shot
// builds the same scene for both kinds and calls the given function last, which may therefore move
// her, the camera or the golem as it likes. The seizing shots leave the golem to act by itself;
// the others let a frame pass and then enter a state by hand, with the fields for that state
// filled in first.
constexpr s16 HER_Z = ROOM_NORTH - 900;

Work& _golem(const ContactRoom& room) {
    return workOf<Work>(room.creature());
}

/// She looks north, seen from the side.
ContactShot _shot(const char* name, s32 frame, TaskDesc& task,
                  const std::function<void(ContactRoom&)>& does) {
    // The task is held by reference and must outlive the shot, as the global descriptors do; the
    // function is copied.
    return roomShot(name, frame, [&task, does](ContactRoom& room) {
        room.placeCreature(&task);
        room.startRoom();
        room.showPlayer();
        room.placePlayer(ROOM_MIDDLE_X, HER_Z, 0);
        room.lookAt({ROOM_MIDDLE_X, -900, HER_Z - 500, 0}, 3600);
        does(room);
    });
}
/// It comes by itself.
void _seizes(ContactRoom&) {}
void _seizesCloseBy(ContactRoom& room) {
    room.lookAt({ROOM_MIDDLE_X, -1350, HER_Z - 1000, 0}, 1900);
}
// Her health drops to 1 only after 60 frames, so the approach and the seizing run as usual and the
// next loss is the last. The picture at frame 70 shows the outcome.
void _seizesTheWeak(ContactRoom& room) {
    room.step(60);
    gPlayerStatus.hp = 1;
}
void _strikes(ContactRoom& room) {
    room.step();
    Work& golem = _golem(room);
    golem.comesTo = {ROOM_MIDDLE_X + 300, 0, HER_Z - 1160};
    golem.comesFacing = 2048;
    golem.decoyIsTorn = true; // so it strikes at once
    golem.enter(STRIKES);
}
void _charges(ContactRoom& room) {
    room.step();
    room.placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 300, 2048);
    room.lookAt({ROOM_MIDDLE_X, -800, ROOM_MIDDLE_Z, 0}, 4700);
    // The haunt is chosen before the state is entered. Having no choice of its own here, the golem
    // starts from the first one of its room.
    _golem(room).haunt = &_golem(room).room->haunts[0];
    _golem(room).enter(CHARGES);
}
// The hit is a template argument so that the function still fits the one-parameter form _shot
// takes. It lands 30 frames into the strike, and only a deadly one finds the health lowered to 1.
template <s32 KEY> void _isHit(ContactRoom& room) {
    _strikes(room);
    room.step(30);
    room.enemy()->hp = KEY == hits::DEADLY ? s16{1} : room.enemy()->hp;
    room.hitCreature(KEY);
}

// clang-format off
const ContactPage _gCloakedGolems("cloaked golems", {
    _shot("a knight, unseen", 3, gTestRoomKnight, _seizes),
    _shot("it seizes her", 12, gTestRoomKnight, _seizes),
    _shot("half seen", 30, gTestRoomKnight, _seizes),
    _shot("more of it", 60, gTestRoomKnight, _seizes),
    _shot("it has her", 72, gTestRoomKnight, _seizes),
    _shot("close by", 74, gTestRoomKnight, _seizesCloseBy),
    _shot("it kills her", 70, gTestRoomKnight, _seizesTheWeak),
    _shot("it strikes", 22, gTestRoomKnight, _strikes),
    _shot("its other hand", 31, gTestRoomKnight, _strikes),
    _shot("it vanishes", 50, gTestRoomKnight, _strikes),
    _shot("a bishop aims", 8, gTestRoomBishop, _charges),
    _shot("it walks", 40, gTestRoomBishop, _charges),
    _shot("it charges", 58, gTestRoomBishop, _charges),
    _shot("it is hit", 10, gTestRoomBishop, _isHit<hits::SHOT>),
    _shot("it falls", 24, gTestRoomBishop, _isHit<hits::DEADLY>),
    _shot("it lies", 90, gTestRoomBishop, _isHit<hits::DEADLY>),
});
// clang-format on

} // namespace
