// What creeps and lurks: sucklerceph, skull stalker, slouch and creeping stranger, at rest, as they attack,
// are hit and die; and those that drop in from above.
#include "actors/beasts.h"
#include "actors/strangers.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/scripts/script.h"
#include "main/memory/random.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"

namespace {

// Puts a crawler and the heroine at a set distance and lets one nudge decide what happens: a hit,
// a command, or the state of the random numbers. The table at the end fills a Meeting by position,
// so a row that needs a late field must give zeros for those before it. _shot places both, lets
// three frames pass, and applies the nudges after that, so they reach a creature that is already
// running.
struct Meeting {
    TaskDesc* tasks;
    s16 distance;
    s32 attack = 0; // of hers, at once
    u8 row = 0;
    u16 command = 0;
    u32 chance = 0;
    s16 y = 0;
};

ContactShot _shot(const char* name, s32 frame, const Meeting& meeting) {
    return roomShot(name, frame, [meeting](ContactRoom& room) {
        constexpr s16 Z = ROOM_SOUTH + 500;
        room.placeCreature(meeting.tasks, {.x = ROOM_MIDDLE_X, .y = meeting.y, .z = Z}, meeting.row);
        room.meet({.z = Z, .distance = meeting.distance, .height = 500, .away = 1800});
        room.step(3);
        // Set after the first three frames, so that what they draw does not shift the sequence.
        // The same number gives the same course again: at a distance of 820 the sucklerceph swells
        // with 0 and bursts with 77777777.
        gRandomLcgState = meeting.chance;
        if (meeting.attack) {
            attachmentAddTargetContact(room.enemy(), meeting.attack);
        }
        if (meeting.command) {
            // The message carries only the address of this local, which is gone at the end of the
            // block.
            const ActorCommand request = {.context = {}, .command = meeting.command};
            taskMessageDispatch(room.creature(), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&request), 0);
        }
    });
}

// Three of these point to a single descriptor and take row 0 only; SLOUCH and DROPPING are tables.
// So {SLOUCH, 2600, 0, 2, 1, 0, -1600} means no hit, row 2 of the table, command 1, random state
// 0, and a start 1600 above the floor, as up is negative.
constexpr auto SUCKLERCEPH = &gActor104600SucklercephTaskDesc, SKULL = &gActor104600SkullStalkerTaskDesc,
               SLOUCH = gActor107000SlouchTaskDescs, STRANGER = &gActor207200CreepingStrangerTaskDesc,
               DROPPING = gActor107000SucklercephTaskDescs;

// clang-format off
const ContactPage _gCrawlers("crawlers", {
    _shot("a sucklerceph", 10, {SUCKLERCEPH, 3100}),
    _shot("it crawls up", 40, {SUCKLERCEPH, 1900}),
    _shot("it swells", 9, {SUCKLERCEPH, 820}),
    _shot("it bursts", 14, {SUCKLERCEPH, 820, 0, 0, 0, 77777777}),
    _shot("it is hit", 3, {SUCKLERCEPH, 1500, hits::GRAZE}),
    _shot("it slumps", 14, {SUCKLERCEPH, 1500, hits::DEADLY}),
    _shot("it is gone soon", 40, {SUCKLERCEPH, 1500, hits::DEADLY}),
    _shot("a skull stalker", 10, {SKULL, 1500}),
    _shot("it cries", 36, {SKULL, 1500}),
    _shot("it dies at a touch", 8, {SKULL, 300}),
    _shot("a slouch", 10, {SLOUCH, 2000}),
    _shot("it winds up", 25, {SLOUCH, 2000, hits::GRAZE}),
    _shot("it lashes", 40, {SLOUCH, 2000, hits::GRAZE}),
    _shot("it hits her", 44, {SLOUCH, 2000, hits::GRAZE}),
    _shot("it is hit", 5, {SLOUCH, 2000, hits::HEAVY}),
    _shot("it has spat", 12, {SLOUCH, 2000, hits::HEAVY}),
    _shot("its spit lands", 40, {SLOUCH, 2000, hits::HEAVY}),
    _shot("it dies", 30, {SLOUCH, 2000, hits::DEADLY}),
    _shot("it bursts", 10, {SLOUCH, 2000, hits::GRENADE}),
    _shot("a creeping stranger", 10, {STRANGER, 2200}),
    _shot("it creeps up", 130, {STRANGER, 1900}),
    _shot("it bites", 56, {STRANGER, 900}),
    _shot("it recoils", 20, {STRANGER, 2200, hits::GRAZE}),
    _shot("it has lost its head", 40, {STRANGER, 2200, hits::DEADLY}),
    _shot("a blast tears it apart", 8, {STRANGER, 2200, hits::GRENADE}),
    _shot("a sucklerceph drops in", 6, {DROPPING, 2600, 0, 1, 1, 0, -1600}),
    _shot("it lands", 14, {DROPPING, 2600, 0, 1, 1, 0, -1600}),
    _shot("a slouch drops in", 6, {SLOUCH, 2600, 0, 2, 1, 0, -1600}),
    _shot("it tumbles", 14, {SLOUCH, 2600, 0, 2, 1, 0, -1600}),
});
// clang-format on

} // namespace
