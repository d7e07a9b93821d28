// What guards the shelter: the mad chaser in all that it does, the watcher with each of its weapons, and the
// amoeba, flat, swollen, and as it spits.
#include "actors/actor_02100/actor_02100.h"
#include "actors/beasts.h"
#include "actors/strangers.h"
#include "contact_sheet/played_show.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/heroine/player_status.h"
#include "main/memory/place_in.h"
#include "main/tasks/session.h"
#include "shared/creatures/mad_chaser/mad_chaser.h"
#include "stages/shelter/shelter_areas.h"

namespace {

// Describes one staged meeting, which _shot turns into a picture: the creature is placed, she is
// put at the given distance, and after three frames an action, a health value and a hit are
// applied where they are given. The defaults leave the creature to itself, so a short entry shows
// what it does unprompted. The same path serves chasers, watchers and amoebas, which differ only
// in their entries. The walkways at the end are instead played as a run through two rooms of the
// game.
struct Meeting {
    TaskDesc* tasks;
    s16 distance;
    // Its x and z are overwritten by _shot; the other fields reach the creature as given.
    AreaPlacement place = {};
    // -1 means none. Other values are written into a mad_chaser::Work, so only entries with that
    // creature may set one.
    s16 action = -1; // of a mad chaser that fights
    s32 attack = 0;  // of hers
    // 0 keeps the health that it was placed with.
    s16 hp = 0;      // what it has left then
};

ContactShot _shot(const char* name, s32 frame, const Meeting& meeting) {
    return roomShot(name, frame, [meeting](ContactRoom& room) {
        constexpr s16 Z = ROOM_SOUTH + 500;
        AreaPlacement place = meeting.place;
        place.x = ROOM_MIDDLE_X;
        place.z = Z;
        room.placeCreature(meeting.tasks, place);
        // Up is negative y, and the view rises and draws back by half of what the creature hangs:
        // y = -2300 gives 1150, so height 1600 and away 2650, against 450 and 1500 on the floor.
        const s32 height = -place.y / 2;
        room.meet({.z = Z, .distance = meeting.distance, .height = 450 + height, .away = 1500 + height});
        room.step(3);
        if (meeting.action >= 0) {
            fight(room.creature(), workOf<mad_chaser::Work>(room.creature()),
                  static_cast<mad_chaser::Action>(meeting.action));
        }
        // Health goes before the hit: with 1 left, the hit added below is enough to kill.
        if (meeting.hp) {
            room.enemy()->hp = meeting.hp;
        }
        if (meeting.attack) {
            attachmentAddTargetContact(room.enemy(), meeting.attack);
        }
    });
}

constexpr auto MAD = gActor04400MadChaserTaskDescs, AMOEBA = gActor02400Tasks;
constexpr auto WATCHER = &gActor02100WatcherTaskDesc;
// Mode 1 serves two creatures: with a height it hangs a chaser from the ceiling, alone it gives
// the stronger amoeba.
constexpr AreaPlacement HANGING = {.mode = 1, .y = -2300}, RED = {.mode = 1};
// The weapon is chosen by the variant, 0 to 4 in the entries below. At y = -1500 the view is
// raised by 750.
constexpr AreaPlacement _armed(u8 weapon) {
    return {.variant = weapon, .y = -1500, .rowIndex = 7};
}

// clang-format off
const ContactPage _gSentries("sentries", {
    _shot("a mad chaser looks about", 30, {MAD, 3200}),
    _shot("it has noticed her", 50, {MAD, 2300}),
    _shot("it walks", 22, {MAD, 2300, {}, mad_chaser::WALKS}),
    _shot("it crouches", 45, {MAD, 1300, {}, mad_chaser::LEAPS}),
    _shot("it leaps", 50, {MAD, 1700, {}, mad_chaser::LEAPS}),
    _shot("it cries", 40, {MAD, 2300, {}, mad_chaser::CRIES}),
    _shot("it is hit", 7, {MAD, 1500, {}, mad_chaser::WALKS, hits::SHOT}),
    _shot("it is felled", 24, {MAD, 1500, {}, mad_chaser::WALKS, hits::FELL}),
    _shot("it dies", 90, {MAD, 1500, {}, mad_chaser::WALKS, hits::DEADLY, 1}),
    _shot("it bursts", 12, {MAD, 1500, {}, mad_chaser::WALKS, hits::GRENADE, 1}),
    _shot("one hangs from the ceiling", 30, {MAD, 1500, HANGING}),
    _shot("it drops", 14, {MAD, 1500, HANGING, -1, hits::SHOT}),
    _shot("a watcher takes aim", 20, {WATCHER, 2300, _armed(0)}),
    _shot("its first weapon", 49, {WATCHER, 2300, _armed(0)}),
    _shot("the second one", 109, {WATCHER, 2300, _armed(1)}),
    _shot("the third one", 49, {WATCHER, 2300, _armed(2)}),
    _shot("the fourth one", 49, {WATCHER, 2300, _armed(3)}),
    _shot("its gun", 38, {WATCHER, 2300, _armed(4)}),
    _shot("it is hit", 3, {WATCHER, 1500, _armed(0), -1, hits::SHOT}),
    _shot("it breaks", 8, {WATCHER, 1500, _armed(0), -1, hits::SHOT, 1}),
    _shot("an amoeba lies flat", 20, {AMOEBA, 1700}),
    _shot("it swells", 16, {AMOEBA, 1200}),
    _shot("it reaches out", 14, {AMOEBA, 560}),
    _shot("it gathers fire", 100, {AMOEBA, 560}),
    _shot("it has spat", 152, {AMOEBA, 560}),
    _shot("a stronger one", 40, {AMOEBA, 1200, RED}),
    _shot("it is hit", 8, {AMOEBA, 1200, RED, -1, hits::SHOT}),
    _shot("it dies", 20, {AMOEBA, 1200, RED, -1, hits::POISON}),
});
// clang-format on

// --- In the walkways that they guard

class Walkways : public PlayedShow<> {
public:
    // Takes 12 pictures in step with the titles: six in the south walkway and six in the north
    // one. Unlike the meetings above, the creatures here come with the rooms and act by
    // themselves, so the pictures depend on her route and on the waits.
    void play() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SHELTER, area::ShelterB2SouthMaintenanceWalkway, {.view = 2}));
        // Set once for both rooms; nothing later in the run refills it.
        gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
        hold(0, 60);
        look();
        goTo(1000, -3946);
        // Three pictures 90 frames apart follow the approach while she stands still.
        for (s32 i = 0; i != 3; i++) {
            hold(0, 90);
            look();
        }
        goTo(2050, -2000);
        for (s32 i = 0; i != 2; i++) {
            hold(0, 48);
            look();
        }
        enter(placeIn(STAGE_SHELTER, area::ShelterB2NorthMaintenanceWalkway,
                      {.view = 5, .warp = 2, .variant = 11}));
        // Walking must be possible again after the change of room before goTo can take her on.
        holdUntil(0, mayWalk);
        // Two legs: to z 4000 first, then across to x 1500 along it.
        goTo(0, 4000);
        goTo(1500, 4000);
        for (s32 i = 0; i != 4; i++) {
            hold(0, 70);
            look();
        }
        goTo(2050, 2600);
        hold(0, 30);
        look();
        // She aims for as long as the button is held, and the picture is taken after 60 frames of
        // it.
        hold(PAD_SQUARE, 60);
        look();
    }
};

const ContactPage _gWalkways("walkways", playedShots({"by the lift", "they have felt her", "one comes",
                                                      "it is there", "past them", "under the watchers",
                                                      "in the other one", "it has seen her", "it comes",
                                                      "it leaps", "another one hangs there", "she aims"},
                                                     &Walkways::play));

} // namespace
