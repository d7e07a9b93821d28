// Mossbacks and scavengers, as they rest, attack, are hit and die; with globs and clouds of spit.
#include "actors/actor_01100/actor_01100.h"
#include "actors/actor_01600/actor_01600.h"
#include "actors/beasts.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/combat/hits_fixture.h"

namespace {

// Stages mossbacks and scavengers through one _shot, which takes a Meeting for what differs. The
// creature is placed with her at the given distance and runs for three steps. Then an optional
// function forces a state and an optional hit lands. Entries with neither picture what the
// creature does of its own accord, which depends on the distance: at 900 the scavenger gets hold
// of her.
struct Meeting {
    TaskDesc* task;
    s16 distance; // from her
    // Only fields other than x and z count, since _shot overwrites those two.
    AreaPlacement place = {};
    s32 attack = 0; // of hers
    // Null leaves the creature to itself. The function must suit the task: _spit and _rest read
    // the work of a mossback, _lunge that of a scavenger.
    void (*begin)(const Task*) = nullptr;
};

ContactShot _shot(const char* name, s32 frame, const Meeting& meeting) {
    return roomShot(name, frame, [meeting](ContactRoom& room) {
        constexpr s16 Z = ROOM_SOUTH + 700;
        // Copied because the captured meeting is const inside the closure and the place has to be
        // completed.
        AreaPlacement place = meeting.place;
        place.x = ROOM_MIDDLE_X;
        place.z = Z;
        room.placeCreature(meeting.task, place);
        room.meet({.z = Z, .distance = meeting.distance, .height = 700, .away = 2900});
        room.step(3);
        if (meeting.begin) {
            meeting.begin(room.creature());
        }
        if (meeting.attack) {
            // HEAVY and GRENADE find one point left and kill; SHOT and GRAZE find 500, so the
            // creature lives to flinch. Set before the contact is added.
            room.enemy()->hp =
                meeting.attack == hits::HEAVY || meeting.attack == hits::GRENADE ? s16{1} : s16{500};
            attachmentAddTargetContact(room.enemy(), meeting.attack);
        }
    });
}

// The mossback's tasks are an array that decays to a pointer, while the scavenger has a single
// description whose address is taken.
constexpr TaskDesc *MOSSBACK = gActor01100Tasks, *SCAVENGER = &gActor01600ScavengerTaskDesc;
// The same task as a plain mossback; the entry id alone makes the difference.
constexpr AreaPlacement BRUTE = {.entryId = 49};

void _spit(const Task* task) {
    auto& mossback = workOf<actor_01100::Work>(task);
    // The mood is set before the state, so that the spitting begins in a mossback already engaged
    // with her.
    mossback.mood = actor_01100::ENGAGED;
    mossback.become(actor_01100::SPITS);
}
void _rest(const Task* task) {
    workOf<actor_01100::Work>(task).become(actor_01100::RESTS);
}
void _lunge(const Task* task) {
    workOf<actor_01600::Work>(task).become(actor_01600::LUNGES);
}

// clang-format off
const ContactPage _gMossbacks("mossbacks", {
    _shot("a mossback", 4, {MOSSBACK, 2300}),
    _shot("it swells a shoulder", 38, {MOSSBACK, 2300}),
    _shot("it punches", 52, {MOSSBACK, 2300}),
    _shot("it rests", 70, {MOSSBACK, 2700, {}, 0, _rest}),
    _shot("it spits", 46, {MOSSBACK, 1900, {}, 0, _spit}),
    _shot("it is hit", 6, {MOSSBACK, 1700, {}, hits::SHOT}),
    _shot("it falls", 14, {MOSSBACK, 1700, {}, hits::HEAVY}),
    _shot("it lies", 40, {MOSSBACK, 1700, {}, hits::HEAVY}),
    _shot("it is gone", 90, {MOSSBACK, 1700, {}, hits::HEAVY}),
    _shot("it bursts", 8, {MOSSBACK, 1700, {}, hits::GRENADE}),
    _shot("a brute", 4, {MOSSBACK, 2300, BRUTE}),
    _shot("it punches", 52, {MOSSBACK, 2300, BRUTE}),
    _shot("its clouds", 50, {MOSSBACK, 1900, BRUTE, 0, _spit}),
    _shot("a scavenger sleeps", 20, {SCAVENGER, 2700}),
    _shot("it crouches", 6, {SCAVENGER, 1500, {}, 0, _lunge}),
    _shot("it lunges", 13, {SCAVENGER, 1500, {}, 0, _lunge}),
    _shot("it holds on to her", 40, {SCAVENGER, 900}),
    _shot("she throws it off", 137, {SCAVENGER, 900}),
    _shot("it flies", 143, {SCAVENGER, 900}),
    _shot("it is hit", 6, {SCAVENGER, 1500, {}, hits::GRAZE}),
    _shot("it staggers", 12, {SCAVENGER, 1500, {}, hits::SHOT}),
    _shot("it dies", 25, {SCAVENGER, 1500, {}, hits::HEAVY}),
    _shot("it bursts", 8, {SCAVENGER, 1500, {}, hits::GRENADE}),
});
// clang-format on

} // namespace
