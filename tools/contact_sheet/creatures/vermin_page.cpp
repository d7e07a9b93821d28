// Vermin: caterpillars and maggots, scorpions and bats, at rest, as they attack, are hit and die; with
// thread, spray, fire, dust and puddle.
#include "actors/beasts.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/combat/hits_fixture.h"

namespace {

// Each row of the page is a Meeting: which creature, how far off, where it is placed, what hits it
// and how it is viewed. _shot() turns the row into a picture by placing the creature south of the
// middle, setting heroine and camera, letting a few frames pass and then dealing the hit, if there
// is one. The rows are filled by position, so the order of the fields here must agree with the
// table at the end.
struct Meeting {
    TaskDesc* task;
    s16 distance; // from her
    // x and z are overwritten in _shot(), so a row has a say only in the rest, such as mode, y and
    // yaw.
    AreaPlacement place = {};
    s32 attack = 0; // of hers
    // Added to the three frames that pass in any case, whether or not a hit follows.
    s32 attackFrame = 0;
    s16 eyes = 500; // how high the middle of the picture is
    bool isSeenNear = false;
};

ContactShot _shot(const char* name, s32 frame, const Meeting& meeting) {
    // The row is captured by value, because the temporary it comes from is gone once the table is
    // built.
    return roomShot(name, frame, [meeting](ContactRoom& room) {
        constexpr s16 Z = ROOM_SOUTH + 700;
        AreaPlacement place = meeting.place;
        place.x = ROOM_MIDDLE_X;
        place.z = Z;
        room.placeCreature(meeting.task, place);
        // The test is on the task alone, so the second scorpion is there in the scorpion pictures
        // without a hit too. It stands in the opposite corner, away from the one that is shown.
        if (meeting.task == gActor02500Tasks) { // another one, so that the battle goes on
            room.placeCreature(meeting.task, {.mode = 2, .x = ROOM_WEST + 300, .z = ROOM_NORTH - 300});
        }
        // A higher middle also moves the camera back: eyes of 500 give 1950, and 2500 give 2950.
        room.meet(
            {.z = Z, .distance = meeting.distance, .height = meeting.eyes, .away = 1700 + meeting.eyes / 2});
        // Comes after meet(), so that this closer view is the one that holds. eyes counts upwards
        // while y grows downwards, hence the minus sign.
        if (meeting.isSeenNear) {
            room.lookAt({ROOM_MIDDLE_X, static_cast<s16>(-meeting.eyes), Z, 0}, 1400);
        }
        room.step(3 + meeting.attackFrame);
        // An attack of 0 means that she does not strike, and the creature keeps its own hp.
        if (meeting.attack) {
            // With a single hit point left, the deadly hit and the grenade need to take only one.
            // Other attacks find 500, also the graze under which the bat bursts.
            room.enemy()->hp =
                meeting.attack == hits::DEADLY || meeting.attack == hits::GRENADE ? s16{1} : s16{500};
            attachmentAddTargetContact(room.enemy(), meeting.attack);
        }
    });
}

constexpr TaskDesc *CATERPILLAR = gActor05500MaggotCaterpillarTasks,
                   *MAGGOT = &gActor02600MaggotCaterpillarBodyTask, *SCORPION = gActor02500Tasks,
                   *BAT = &gActor03700BatTaskDesc;
// Negative y is above the floor, so the thread begins 2700 up. A full turn is 4096, which makes
// the yaw of 2048 half a turn.
constexpr AreaPlacement ON_THREAD = {.mode = 2, .y = -2700}, BURIED = {.mode = 1}, IN_THE_AIR = {.y = -1500},
                        UNDER_CEILING = {.mode = 1, .y = -2500},
                        ON_WALL = {.mode = 2, .y = -1500, .yaw = 2048};

// clang-format off
const ContactPage _gVermin("vermin", {
    _shot("a caterpillar sleeps", 20, {CATERPILLAR, 2100}),
    _shot("it wakes", 40, {CATERPILLAR, 1900}),
    _shot("it crawls", 140, {CATERPILLAR, 1900}),
    _shot("it crouches", 172, {CATERPILLAR, 1900}),
    _shot("it pounces", 184, {CATERPILLAR, 1900}),
    _shot("it bounces off", 194, {CATERPILLAR, 1900}),
    _shot("it is hit", 4, {CATERPILLAR, 1700, {}, hits::GRAZE}),
    _shot("it dies", 25, {CATERPILLAR, 1700, {}, hits::DEADLY}),
    _shot("its husk flies off", 12, {CATERPILLAR, 1700, {}, hits::GRENADE}),
    _shot("one on its thread", 20, {CATERPILLAR, 1900, ON_THREAD, 0, 0, 1700}),
    _shot("it drops", 4, {CATERPILLAR, 900, ON_THREAD, 0, 0, 1000}),
    _shot("it turns over", 16, {CATERPILLAR, 900, ON_THREAD, 0, 0, 1000}),
    _shot("it has landed", 34, {CATERPILLAR, 900, ON_THREAD, 0, 0, 1000}),
    _shot("a maggot rears up", 150, {MAGGOT, 1200}),
    _shot("it sprays", 166, {MAGGOT, 1200}),
    _shot("a scorpion", 20, {SCORPION, 1900}),
    _shot("it runs at her", 20, {SCORPION, 1200}),
    _shot("it raises its tail", 60, {SCORPION, 900}),
    _shot("it stings", 68, {SCORPION, 900}),
    _shot("it is hit", 5, {SCORPION, 1500, {}, hits::GRAZE}),
    _shot("it dies", 14, {SCORPION, 1500, {}, hits::DEADLY}),
    _shot("its puddle", 50, {SCORPION, 1500, {}, hits::DEADLY}),
    _shot("it bursts", 10, {SCORPION, 1500, {}, hits::GRENADE}),
    _shot("the ground stirs", 9, {SCORPION, 1500, BURIED}),
    _shot("one comes out", 22, {SCORPION, 1500, BURIED}),
    _shot("a bat", 6, {BAT, 2300, IN_THE_AIR, 0, 0, 1500, true}),
    _shot("under the ceiling", 4, {BAT, 2300, UNDER_CEILING, 0, 0, 2500, true}),
    _shot("on a wall", 4, {BAT, 2300, ON_WALL, 0, 0, 1500, true}),
    _shot("it takes off", 60, {BAT, 1500, UNDER_CEILING, 0, 0, 1400}),
    _shot("it bites her", 120, {BAT, 900, IN_THE_AIR, 0, 0, 1000}),
    _shot("it bursts", 8, {BAT, 900, IN_THE_AIR, hits::GRAZE, 0, 1000}),
});
// clang-format on

} // namespace
