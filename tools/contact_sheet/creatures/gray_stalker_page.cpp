// The gray stalker under the ceiling and on the floor, half seen, striking, with her in its arms, on its
// back, and dead.
#include "actors/actor_400500/actor_400500.h"
#include "actors/actor_400500/gray_stalker_fixture.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/combat/hits_fixture.h"

#include <functional>

namespace {

using namespace actor_400500;

// Stages the stalker in the room's corner, on the ceiling unless an entry brings it down. _shot
// sets up the room, puts back the stalker's place and angle and settles its cloak, then calls the
// function given by the entry. These small functions force a state, turn it, stand it on the floor
// or hit it; they run last, so what they set wins over the common set-up. The page then pictures
// the same beginnings at several frames.
constexpr s16 FAR = 2700; // also from the door, which she would use
constexpr s16 X = ROOM_EAST - 1300, Z = ROOM_SOUTH + 700;

// Fetches the work of the room's creature, so a creature must have been placed first.
Work& _gray(const ContactRoom& room) {
    return workOf<Work>(room.creature());
}

// Tells only how the cloak begins; _shows later uncovers a stalker that began UNSEEN.
enum Look { OPEN, UNSEEN };
/// It hangs in the corner and looks north. She stands so far ahead.
ContactShot _shot(const char* name, s32 frame, s16 distance, const std::function<void(ContactRoom&)>& does,
                  Look look = OPEN) {
    return roomShot(name, frame, [distance, does, look](ContactRoom& room) {
        room.placeCreature(&gTestRoomGrayStalker);
        room.startRoom();
        room.showPlayer();
        // Exactly FAR moves her 800 aside along x. At other distances she stands straight in
        // front, as at 1300, where the strike has to reach her.
        room.placePlayer(distance == FAR ? X + 800 : X, Z + distance, 0);
        room.lookAt({X, -1500, Z + 400, 0}, 5200);
        room.step(2);
        Work& gray = _gray(room);
        GfxCoord& root = rootOf(room.creature());
        // Put back after the two steps, in which the stalker has already been running by itself.
        root.coord.t[0] = X;
        gray.angles.vy = 0;
        cloakBegin(room.creature(), gray, gray.cloak, look == OPEN);
        // Rests at 1000 when it is to be seen and at 0 when it is not; set after cloakBegin, so
        // this value holds.
        gray.cloak.rests = look == OPEN ? 1000 : 0;
        does(room);
    });
}
// Being a template over the state, each use is a plain function that fits the list without a
// closure.
template <State WHAT> void _begins(ContactRoom& room) {
    _gray(room).enter(WHAT);
}
void _waits(ContactRoom&) {}
void _shows(ContactRoom& room) {
    _gray(room).cloak.rests = 0;
    _gray(room).cloak.show();
}
// _shot has left the angle at 0, so the crawl begins with a turn still to be made.
void _turns(ContactRoom& room) {
    _gray(room).angles.vy = 1024;
    _gray(room).enter(CRAWLS);
}
// Brings it down from the ceiling before the state begins: height 0, the ceiling flag off and all
// angles cleared. The view drops from -1500 to -900 and moves closer. enter() comes last, so that
// the state starts from the floor.
template <State WHAT> void _stands(ContactRoom& room) {
    Work& gray = _gray(room);
    rootOf(room.creature()).coord.t[1] = 0;
    gray.isOnCeiling = false;
    gray.angles = {};
    room.lookAt({X, -900, Z + 400, 0}, 4600);
    gray.enter(WHAT);
}
/// It flees.
void _crawlsOnBack(ContactRoom& room) {
    _stands<CRAWLS_ON_BACK>(room);
    // Has to follow _stands, which clears the angles.
    _gray(room).angles.vy = 1024;
}
template <s32 KEY> void _isHit(ContactRoom& room) {
    room.step(2);
    // One point left, so the hit is its last whichever key is used.
    room.enemy()->hp = 1;
    room.hitCreature(KEY);
}

// clang-format off
const ContactPage _gPage("gray stalker", {
    _shot("it hangs there", 2, FAR, _waits),
    _shot("unseen", 2, FAR, _waits, UNSEEN),
    _shot("it comes out", 3, FAR, _shows, UNSEEN),
    _shot("half of it", 5, FAR, _shows, UNSEEN),
    _shot("it crawls", 8, FAR, _begins<CRAWLS>),
    _shot("its other hand", 18, FAR, _begins<CRAWLS>),
    _shot("it turns", 9, FAR, _turns),
    _shot("further", 15, FAR, _turns),
    _shot("draws back", 12, 1300, _begins<STRIKES_FROM_CEILING>),
    _shot("strikes", 17, 1300, _begins<STRIKES_FROM_CEILING>),
    _shot("through", 23, 1300, _begins<STRIKES_FROM_CEILING>),
    _shot("reaches", 8, 1000, _begins<GRABS>),
    _shot("has her", 14, 1000, _begins<GRABS>),
    _shot("squeezes", 34, 1000, _begins<GRABS>),
    _shot("lets go", 50, 1000, _begins<GRABS>),
    _shot("she gets up", 68, 1000, _begins<GRABS>),
    _shot("misses", 24, FAR, _begins<GRABS>),
    _shot("it drops", 14, FAR, _begins<DROPS>),
    _shot("on the floor", 20, FAR, _stands<CRAWLS>),
    _shot("strikes there", 20, 1300, _stands<STRIKES>),
    _shot("leaps up", 16, FAR, _stands<LEAPS_UP>),
    _shot("loses its hold", 20, FAR, _begins<IS_FELLED>),
    _shot("falls", 68, FAR, _begins<IS_FELLED>),
    _shot("on its back", 90, FAR, _begins<IS_FELLED>),
    _shot("crawls like that", 12, FAR, _crawlsOnBack),
    _shot("rights itself", 18, FAR, _stands<RIGHTS_ITSELF>),
    _shot("killed up there", 20, FAR, _isHit<hits::DEADLY>),
    _shot("lies dead", 90, FAR, _isHit<hits::DEADLY>),
    _shot("burns", 200, FAR, _isHit<hits::DEADLY>),
    _shot("bursts", 7, FAR, _isHit<hits::GRENADE>),
});
// clang-format on

} // namespace
