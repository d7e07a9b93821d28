// The water hole by day, between the driveway and the underpass.
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_water_hole/water_hole.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables. The state tells whether the tubes shine, and what the story has changed.

#define ROOM_NAME SaltreachWaterHole
#define ROOM_MODULE "saltreach_water_hole"
#define ROOM_MESH "03868"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 4
#define ROOM_STEPS(steps) steps(WaterFootstepSounds) steps(BankFootstepSounds)
// The numbers are the surface classes that use each surface: 1 and 4 are water, 2 is the bank.
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) heard(WaterSurface, WaterFootstepSounds, 1, 4)                                     \
        heard(BankSurface, BankFootstepSounds, 2)
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view)                                                                                     \
    view(1, 160, 9) view(2) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8, 160, 9)
#define ROOM_STATES(same) same, same, same, same
#define ROOM_WAYS_IN 2 // From the driveway, and from the underpass
#include "rooms/kit/room_tables.h"

namespace {

constexpr s32 SOUND_HATCH = 0x52200004;
// `playCue` looks the cue up here. Cue 4 is the same sound that `_obey` hands on for the shut
// hatch.
constexpr RoomSound _gSounds[] = {{.cue = 4, .sound = SOUND_HATCH}, {.cue = 5, .sound = 0x52200005}};

// --- Messages

s32 _obey(s32 command) {
    // By day no flag is asked, so the hatch can't lead anywhere. Other commands do nothing.
    if (command == water_hole::COMMAND_HATCH) {
        water_hole::tryHatch(SOUND_HATCH);
    }
    return 0;
}

// The pool is filled at each start without a condition, which has to agree with the `true` given
// to `showEffects` below.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInSaltreach>>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = [](Task*) { water_hole::fillPool(); }};

constexpr GlowRow _tube(u8 view, u8 end) {
    return water_hole::tube(GLOW_CLIPPED_SHAFT, view, end);
}
// The second number is a tube's first point and goes up in twos, as a tube takes two points. View
// 3 shows 0 and 2, the pair over the first switch; view 4 shows that pair and 4 and 6, the pair
// over the second; view 7 shows 8 and 10, the third.
constexpr GlowRow _gTubes[] = {
    _tube(3, 0), _tube(3, 2),                            //
    _tube(4, 0), _tube(4, 2),  _tube(4, 4), _tube(4, 6), //
    _tube(6, 4), _tube(6, 6),                            //
    _tube(7, 8), _tube(7, 10),                           //
};

} // namespace

ROOM_LOGIC(saltreachWaterHoleRoomTask, _gRoom);

void saltreachWaterHoleRoomEffectsTask(Task* task) {
    // The task has just these rows to hand over; whether they shine is decided from the
    // underpass's switch in `showEffects`.
    water_hole::showEffects(task, {_gTubes, GLOWS_BY_PICTURE}, true);
}

// --- What the stage's tables name

/// Nobody else comes here.
EMPTY_ROOM(gSaltreachWaterHoleAreaVariants);
