// Stalkers on the floor, under the ceiling and on their backs, as they come and go, strike, hold her and die.
#include "actors/actor_400600/actor_400600.h"
#include "actors/actor_405800/actor_405800.h"
#include "actors/actor_405800/ivory_stalker_fixture.h"
#include "actors/beasts.h"
#include "contact_sheet/played_show.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/combat/hits_fixture.h"

#include <functional>

namespace {

using namespace actor_400600;

// Stages zebra and ivory stalkers in a test room, then plays stalkers in rooms of the game. _shot
// and _ivoryShot each bring their creature to a known start and hand the room to a small function,
// which forces a behaviour, a place or a hit; the picture's frame counts from its return. Both
// creatures are reached as Hunter through _stalker, so most of those functions serve both tables.
// Frames that such a function steps itself, such as the 80 in _hangs, come on top. StalkerShow
// forces nothing on its stalkers and goes by input, waits and changes of room.
constexpr s16 Z = ROOM_SOUTH + 700, CEILING = -2400;

// Reads the work as Hunter for either creature. Only _fades and _turnsToGlass need the fuller type
// of their own one.
Hunter& _stalker(const ContactRoom& room) {
    return workOf<Hunter>(room.creature());
}

// A mark, not a distance: she then stays where meet put her, 2700 from the zebra stalker or 2200
// from the ivory one.
constexpr s16 FAR = 0;
/// It has seen her, and does this from the next frame on. She stands so far from it then.
ContactShot _shot(const char* name, s32 frame, s16 distance, const std::function<void(ContactRoom&)>& does) {
    return roomShot(name, frame, [distance, does](ContactRoom& room) {
        room.placeCreature(&gActor400600ZebraStalkerTaskDesc, {.x = ROOM_MIDDLE_X, .z = Z});
        room.meet({.z = Z, .distance = 2700, .height = 600, .away = 1200, .herYaw = 0});
        // These frames let it notice her and start to move; its place is no longer sure to be Z
        // afterwards.
        room.step(34);
        if (distance != FAR) {
            // Measured from where the creature is now, not from where it was placed, so that a
            // strike meant for 1300 really starts at 1300.
            room.placePlayer(ROOM_MIDDLE_X, rootOf(room.creature()).coord.t[2] + distance, 0);
        }
        does(room);
    });
}
// For pictures of what the creature is already doing when the setup ends.
void _goesOn(ContactRoom&) {}
// The behaviour is a template argument, so that each entry can name a plain function without
// arguments of its own.
template <Behavior WHAT> void _begins(ContactRoom& room) {
    _stalker(room).enter(WHAT);
}
// Only for the zebra stalker, since it reads that creature's own work. The hiding itself is
// started before the behaviour that goes with it.
void _fades(ContactRoom& room) {
    hide(room.enemy(), room.creature(), workOf<actor_400600::Work>(room.creature()));
    _stalker(room).enter(HIDES);
}
void _climbs(ContactRoom& room) {
    // The view is aimed at -1600, two thirds of the way up to the ceiling at -2400.
    room.lookAt({ROOM_MIDDLE_X, -1600, Z + 300, 0}, 4600);
    // Set before the leap begins, so that it has its height from the first frame.
    _stalker(room).ceilingY = CEILING;
    _stalker(room).enter(LEAPS_UP);
}
template <Behavior WHAT> void _hangs(ContactRoom& room) {
    _climbs(room);
    // The leap gets 80 frames to end under the ceiling before the next behaviour. A picture at
    // frame 8 is thus 88 frames after the leap began.
    room.step(80);
    _stalker(room).enter(WHAT);
}
void _liesOnBack(ContactRoom& room) {
    Hunter& stalker = _stalker(room);
    room.lookAt({ROOM_MIDDLE_X, -600, Z - 200, 0}, 4400);
    stalker.isOnBack = true;
    // The entries lie on both sides of this count: at 10 and 24 it crawls on its back, at 56 it
    // sits up and at 72 it rights itself.
    stalker.backFrames = 40;
    stalker.enter(CRAWLS_ON_BACK);
}
template <s32 KEY> void _isHit(ContactRoom& room) {
    // With 1 hp left the hit kills, and the key decides how: DEADLY leaves a corpse, GRENADE makes
    // it burst.
    room.enemy()->hp = 1;
    room.hitCreature(KEY);
}
void _isKilledOnCeiling(ContactRoom& room) {
    // It must hang before it is hit. The climb and its 80 frames are over by then, so frame 60
    // counts from the hit.
    _hangs<WALKS>(room);
    _isHit<hits::DEADLY>(room);
}

/// The ivory one. It stays solid, and does nothing by itself.
ContactShot _ivoryShot(const char* name, s32 frame, s16 distance,
                       const std::function<void(ContactRoom&)>& does) {
    // Needs more setup than the zebra stalker: the cloak is begun and then kept at rest, and the
    // pauses are stretched, so that the creature changes nothing by itself before the function of
    // the entry runs.
    return roomShot(name, frame, [distance, does](ContactRoom& room) {
        constexpr s16 IVORY_Z = ROOM_SOUTH + 1200, NEVER = 2000;
        room.placeCreature(&gTestRoomIvoryStalker);
        room.meet({.z = IVORY_Z, .distance = 2200, .height = 700, .away = 2000, .herYaw = 0});
        // One frame passes before its work is touched.
        room.step();
        actor_405800::Work& ivory = workOf<actor_405800::Work>(room.creature());
        cloakBegin(room.creature(), ivory, ivory.cloak, true);
        // Raised well above a short meeting's need, as the seizing is followed here up to frame
        // 382.
        gPlayerStatus.hp = gPlayerStatus.hpMax = 500;
        // 2000 can stand for never because it outlasts the pictures: the latest is at frame 382,
        // after the 36 frames stepped below.
        ivory.cloak.rests = ivory.pause = ivory.climbPause = NEVER;
        ivory.enter(WALKS);
        room.step(36);
        if (distance != FAR) {
            // As for the zebra stalker, measured from where it has walked to in those 36 frames.
            room.placePlayer(ROOM_MIDDLE_X, rootOf(room.creature()).coord.t[2] + distance, 0);
        }
        does(room);
    });
}
void _diesStriking(ContactRoom& room) {
    _begins<STRIKES_LEFT>(room);
    // Frame 20 lies between the drawing back, pictured at 18, and the strike, pictured at 24, so
    // the hit lands in mid-movement.
    room.step(20);
    _isHit<hits::DEADLY>(room);
}
void _turnsToGlass(ContactRoom& room) {
    actor_405800::Work& ivory = workOf<actor_405800::Work>(room.creature());
    // Undoes the long rest that _ivoryShot set, which would otherwise keep it solid. The entries
    // at 12, 29 and 42 then follow the change from glass to near invisibility.
    ivory.cloak.rests = 0;
    ivory.cloak.holdFrames = 16;
    ivory.cloak.hide();
}

// clang-format off
const ContactPage _gStalkers("stalkers", {
    _shot("a zebra stalker", 1, FAR, _goesOn),
    _shot("it crawls", 8, FAR, _goesOn),
    _shot("its other hand", 18, FAR, _goesOn),
    _shot("it fades", 8, FAR, _fades),
    _shot("it draws back", 17, 1300, _begins<STRIKES_LEFT>),
    _shot("it strikes", 23, 1300, _begins<STRIKES_LEFT>),
    _shot("its other blade", 23, 1300, _begins<STRIKES_RIGHT>),
    _shot("it crouches", 30, 1100, _begins<SEIZES>),
    _shot("it holds her", 50, 1100, _begins<SEIZES>),
    _shot("it bites", 62, 1100, _begins<SEIZES>),
    _shot("it lets go", 175, 1100, _begins<SEIZES>),
    _shot("it leaps up", 22, FAR, _climbs),
    _shot("it turns over", 26, FAR, _climbs),
    _shot("under the ceiling", 8, FAR, _hangs<WALKS>),
    _shot("its other hand", 18, FAR, _hangs<WALKS>),
    _shot("it strikes from there", 23, 1300, _hangs<STRIKES_LEFT>),
    _shot("it lets itself drop", 7, FAR, _hangs<DROPS>),
    _shot("in the air", 13, FAR, _hangs<DROPS>),
    _shot("it falls", 12, FAR, _hangs<FALLS>),
    _shot("on its back", 40, FAR, _hangs<FALLS>),
    _shot("it crawls like that", 10, FAR, _liesOnBack),
    _shot("its other hand", 24, FAR, _liesOnBack),
    _shot("it sits up", 56, FAR, _liesOnBack),
    _shot("it rights itself", 72, FAR, _liesOnBack),
    _shot("it is felled", 20, FAR, _begins<IS_FELLED>),
    _shot("it dies", 20, FAR, _isHit<hits::DEADLY>),
    _shot("its corpse", 45, FAR, _isHit<hits::DEADLY>),
    _shot("it burns", 82, FAR, _isHit<hits::DEADLY>),
    _shot("killed on the ceiling", 60, FAR, _isKilledOnCeiling),
    _shot("it bursts", 8, FAR, _isHit<hits::GRENADE>),
});

// Shares its functions with the zebra table but not its timing: this one strikes at 24, not 23,
// and lets her go at 372, not 175. Frames cannot be copied from one table to the other.
const ContactPage _gIvoryStalker("ivory stalker", {
    _ivoryShot("an ivory stalker", 1, FAR, _goesOn),
    _ivoryShot("its other hand", 12, FAR, _goesOn),
    _ivoryShot("glass covers it", 12, FAR, _turnsToGlass),
    _ivoryShot("it fades under that", 29, FAR, _turnsToGlass),
    _ivoryShot("one sees the room", 42, FAR, _turnsToGlass),
    _ivoryShot("it draws back", 18, 1300, _begins<STRIKES_LEFT>),
    _ivoryShot("it strikes", 24, 1300, _begins<STRIKES_LEFT>),
    _ivoryShot("its other blade", 24, 1300, _begins<STRIKES_RIGHT>),
    _ivoryShot("it seizes her", 6, 1300, _begins<SEIZES>),
    _ivoryShot("it bites", 19, 1300, _begins<SEIZES>),
    _ivoryShot("it draws back", 30, 1300, _begins<SEIZES>),
    _ivoryShot("it shakes her", 65, 1300, _begins<SEIZES>),
    _ivoryShot("it lets go", 372, 1300, _begins<SEIZES>),
    _ivoryShot("it hops off", 382, 1300, _begins<SEIZES>),
    _ivoryShot("it leaps up", 22, FAR, _climbs),
    _ivoryShot("under the ceiling", 8, FAR, _hangs<WALKS>),
    _ivoryShot("it strikes from there", 24, 1300, _hangs<STRIKES_LEFT>),
    _ivoryShot("it lets itself drop", 13, FAR, _hangs<DROPS>),
    _ivoryShot("on its back", 40, FAR, _hangs<FALLS>),
    _ivoryShot("it crawls like that", 10, FAR, _liesOnBack),
    _ivoryShot("it rights itself", 72, FAR, _liesOnBack),
    _ivoryShot("it dies", 20, FAR, _isHit<hits::DEADLY>),
    _ivoryShot("its corpse", 62, FAR, _isHit<hits::DEADLY>),
    _ivoryShot("it turns to glass", 90, FAR, _isHit<hits::DEADLY>),
    _ivoryShot("killed as it strikes", 100, 1300, _diesStriking),
    _ivoryShot("killed on the ceiling", 60, FAR, _isKilledOnCeiling),
    _ivoryShot("it bursts", 8, FAR, _isHit<hits::GRENADE>),
});

// --- In their rooms, seen by those rooms' cameras

class StalkerShow : public PlayedShow<> {
public:
    // Takes 12 pictures. The last five are one strike in steps of 20 frames or so, which is why
    // their titles are mere numbers after the first.
    void playUnderpass() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH, area::SaltreachUnderpass, {.view = 2, .roomState = 6}));
        goTo(16500, -3600);
        lookAfter({60});
        press(PAD_CROSS);
        lookAfter({40, 100, 80, 60, 50});
        // Time passes here without a picture, so no title stands for it.
        hold(0, 120);
        press(PAD_CROSS);
        lookAfter({50, 110, 20, 20, 20, 20});
    }
    // Visits three rooms in one run, with five, four and four pictures; a wait added to one of the
    // lists needs a title at the same place below.
    void playOthers() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterHole, {.view = 8}));
        goTo(18600, -3000);
        // She walks on until the first placed actor is on the wall, so the pictures count from
        // that and not from how long the way took. The actor must exist by then, as its work is
        // read at once.
        holdUntil(PAD_UP, [] { return workOf<actor_400600::Work>(sceneFindPlacedActor(0)).isOnWall; });
        lookAfter({8, 32, 22, 16, 300});
        enter(placeIn(STAGE_SHELTER, area::ShelterB1ElevatorHall, {.view = 3, .warp = 2, .variant = 2}));
        goTo(-3000, 0);
        lookAfter({1, 20, 60, 30});
        enter(placeIn(STAGE_SHELTER, area::MineSecretPassage, {.view = 2}));
        // Pressing on until she may walk comes first, since the input held below would otherwise
        // be spent before she can move.
        pressUntil(PAD_CROSS, mayWalk);
        holdUntil(PAD_UP | PAD_CIRCLE, [] { return sceneIsBattleActive() != 0; });
        lookAfter({50, 60, 60, 60});
    }

private:
    // The numbers are gaps, not moments: {8, 32, 22, 16, 300} takes pictures 8, 40, 62, 78 and 378
    // frames in.
    void lookAfter(std::initializer_list<s32> frames) {
        for (const s32 wait : frames) {
            hold(0, wait);
            look();
        }
    }
};
const ContactPage _gUnderpass("gray stalker in the underpass", playedShots(
    {"a knock", "half seen", "it comes", "she looks up", "it waits", "it shows itself", "unseen", "it strikes",
     "2", "3", "4", "5"}, &StalkerShow::playUnderpass));
const ContactPage _gRooms("stalkers in their rooms", playedShots(
    {"over the wall", "it shows itself", "it leaps", "into the water", "it attacks",
     "in the elevator hall", "one wakes", "it comes", "the ceiling is theirs",
     "in the secret passage", "it comes", "it is like glass", "and comes nearer"}, &StalkerShow::playOthers));
// clang-format on

} // namespace
