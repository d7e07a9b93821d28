// Sucklers as they fight: asleep, at her side, under the ceiling, and as they burst.
#include "actors/actor_04000/actor_04000.h"
#include "actors/beasts.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/combat/hits_fixture.h"

namespace {

using namespace suckler;

// Describes one sucklers' picture, which _shot stages: the creature is placed, she is put at the
// given distance, and after three frames a state may be forced and a hit added. Bone and blood
// sucklers are put into a state, while the mind suckler's entries leave it to act by itself from a
// wall or the ceiling. The picture's frame counts from the end of all this.
struct Scene {
    TaskDesc* task;
    s16 distance;   // from her
    s16 state = -1; // of a bone or a blood suckler
    AreaPlacement place = {};
    s32 attack = 0; // of hers
    // Frames to let pass before the hit, on top of the first three; without a hit they only delay
    // the picture.
    s32 attackFrame = 0;
};

ContactShot _shot(const char* name, s32 frame, const Scene& scene) {
    return roomShot(name, frame, [scene](ContactRoom& room) {
        constexpr s16 Z = ROOM_SOUTH + 700;
        AreaPlacement place = scene.place;
        place.x = ROOM_MIDDLE_X;
        place.z = Z;
        room.placeCreature(scene.task, place);
        // The view rises with a creature placed high: y = -1700 adds 850, giving height 1450 and
        // away 2850. For one that is shot it stays at 600 and 2000, as that one is pictured after
        // its fall.
        const s32 height = scene.attack == hits::SHOT ? 0 : -place.y / 2;
        room.meet({.z = Z, .distance = scene.distance, .height = 600 + height, .away = 2000 + height});
        room.step(3);
        if (scene.state >= 0) {
            // Reads the work as SucklerWork, so a state may be given only for creatures that have
            // one; -1 skips this.
            workOf<SucklerWork>(room.creature()).become(scene.state);
        }
        // Steps nothing for the default of 0. The grenade waits 10 frames, and its picture at 12
        // comes 22 after the first three.
        room.step(scene.attackFrame);
        if (scene.attack) {
            attachmentAddTargetContact(room.enemy(), scene.attack);
        }
    });
}

constexpr TaskDesc *BONE = &gActor01200BoneSucklerTaskDesc, *BLOOD = &gActor04000BloodSucklerTaskDesc,
                   *MIND = &gActor01500MindSucklerTaskDesc;
// Both heights are negative because up is; the ceiling also needs mode 1, while the wall needs the
// yaw.
constexpr AreaPlacement ON_WALL = {.y = -1700, .yaw = 2048}, UNDER_CEILING = {.mode = 1, .y = -2600};

// clang-format off
const ContactPage _gSucklers("sucklers", {
    _shot("a bone suckler naps", 20, {BONE, 2600, SUCKLER_SLEEPS}),
    _shot("it runs at her", 20, {BONE, 1900, SUCKLER_CHASES}),
    _shot("it glows", 38, {BONE, 1100, SUCKLER_SWELLS}),
    _shot("it bursts", 45, {BONE, 1100, SUCKLER_SWELLS}),
    _shot("it is shot", 17, {BONE, 1500, SUCKLER_PATROLS, {}, hits::SHOT}),
    _shot("a blood suckler", 20, {BLOOD, 1700, SUCKLER_PATROLS}),
    _shot("it leaps", 6, {BLOOD, 560, actor_04000::LUNGES}),
    _shot("it drinks", 30, {BLOOD, 560, actor_04000::LUNGES}),
    _shot("it bursts on her", 98, {BLOOD, 560, actor_04000::LUNGES}),
    _shot("it hangs", 20, {BLOOD, 1400, actor_04000::HANGS, {.y = -2600}}),
    _shot("a mind suckler on a wall", 20, {MIND, 2700, -1, ON_WALL}),
    _shot("under the ceiling", 20, {MIND, 2700, -1, UNDER_CEILING}),
    _shot("it warns", 40, {MIND, 2000, -1, ON_WALL}),
    _shot("it flies", 220, {MIND, 2000, -1, ON_WALL}),
    _shot("it has fallen", 60, {MIND, 2000, -1, ON_WALL, hits::SHOT}),
    _shot("torn to pieces", 12, {MIND, 1800, -1, ON_WALL, hits::GRENADE, 10}),
});
// clang-format on

} // namespace
