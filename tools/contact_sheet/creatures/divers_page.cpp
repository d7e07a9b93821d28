// Divers: afloat, ashore and wounded, as they attack, are hit and die.
#include "actors/actor_00400/actor_00400.h"
#include "actors/beasts.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/combat/hits_fixture.h"
#include "main/tasks/session.h"
#include "shared/kit/creature.h"
#include "stages/shelter/shelter_areas.h"

namespace {

using namespace actor_00400;

// Stages one picture per entry in the list at the bottom. The closure built by _shot opens a fresh
// room with the heroine in it, spawns a diver in the meeting's mode and runs its task once by
// hand. A diver that RISES also gets its water level and a clip. After three steps it may be
// forced into a state or be given a contact, and the picture is due at the entry's frame.
enum Mode : s32 { STRANDED, RISES = 3, LIES = 6, FLOATS };

struct Meeting {
    s32 mode;
    // STATES serves as "none": _shot then leaves the diver in whatever state it has reached by
    // itself.
    State state = STATES; // it begins with, if any
    // A key from hits; zero means that nothing hits it.
    s32 attack = 0;
    // Read only when the mode is RISES.
    DiverClip clip = CLIP_AFLOAT;
};

ContactShot _shot(const char* name, s32 frame, const Meeting& meeting) {
    // Captured by value, because the meeting is a temporary of the page's list and must not be
    // referred to once the page is built.
    return roomShot(name, frame, [meeting](ContactRoom& room) {
        constexpr s16 Z = ROOM_SOUTH + 900;
        room.startRoom();
        room.showPlayer();
        room.placePlayer(ROOM_MIDDLE_X, Z + 2300, 2048);
        room.lookAt({ROOM_MIDDLE_X, -500, Z + 700, 0}, 4200);
        Enemy* const enemy = enemySpawnFromTable(gActor00400Tasks, 0, meeting.mode, nullptr);
        Task* const task = enemy->task;
        rootOf(task).coord = {{{4096, 0, 0}, {0, 4096, 0}, {0, 0, 4096}}, {ROOM_MIDDLE_X, 0, Z}};
        // The task's first run has to find itself in the shelter corridor. The real location is
        // put back right after, so the later steps run where the room is.
        const GameLocationKey here = gGameSession->location;
        gGameSession->location.stage = STAGE_SHELTER;
        gGameSession->location.area = area::ShelterB2MainCorridor;
        task->callback(task);
        gGameSession->location = here;
        Work& diver = workOf<Work>(task);
        if (meeting.mode == RISES) {
            placeAt(rootOf(task), {ROOM_MIDDLE_X, 0, Z});
            // Set after the first callback, so that it overrides what that has set up. Level and
            // goal are equal, so the water has no way to go.
            diver.waterY = diver.goalY = -100;
            diver.play(meeting.clip, 1);
        }
        room.step(3);
        if (meeting.state != STATES) {
            diver.become(meeting.state);
        }
        if (meeting.attack) {
            // With one point left a damaging hit kills, while 500 lets it live through a SHOT.
            enemy->hp = meeting.attack == hits::SHOT ? s16{500} : s16{1};
            attachmentAddTargetContact(enemy, meeting.attack);
        }
    });
}

// clang-format off
const ContactPage _gDivers("divers", {
    _shot("ashore", 2, {STRANDED}),
    _shot("it crawls", 30, {STRANDED, APPROACHES}),
    _shot("it discharges", 16, {STRANDED, DISCHARGES}),
    _shot("it is hit", 8, {STRANDED, RECOILS}),
    _shot("it is stunned", 30, {STRANDED, IS_STUNNED}),
    _shot("it dies", 40, {STRANDED, STATES, hits::HEAVY}),
    _shot("it sinks", 78, {STRANDED, STATES, hits::HEAVY}),
    _shot("it bursts", 12, {STRANDED, STATES, hits::GRENADE}),
    _shot("it lies wounded", 20, {LIES}),
    _shot("it floats wounded", 20, {FLOATS}),
    _shot("afloat", 20, {RISES, SPITS}),
    _shot("it spits", 82, {RISES, SPITS}),
    _shot("its shot", 90, {RISES, SPITS}),
    _shot("it recoils", 9, {RISES, RECOILS}),
    _shot("it floats stunned", 40, {RISES, IS_STUNNED}),
    _shot("it drifts, dead", 50, {RISES, STATES, hits::HEAVY}),
});
// clang-format on

} // namespace
