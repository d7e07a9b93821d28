// Golems as they fight: each with its weapon, its attack from afar and from close by, and its death.
#include "actors/golems.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_ids.h"
#include "shared/creatures/golem/golem.h"

namespace {

using namespace golem;

// Stages golems one picture at a time. An entry names the golem's tasks, her distance, and the
// behavior and clip to begin with, and may add a hit of hers. _shot places both in the room, lets
// them run for three steps and then overrides what the golem is doing. Several entries repeat the
// same fight with a later frame, so that a row of them shows one movement unfolding.
struct Fight {
    TaskDesc* tasks;
    s16 distance;
    GolemBehavior behavior;
    // Handed to enter() together with the behavior and has to suit it, as GOLEM_CLIP_WIND_UP goes
    // with GOLEM_CHARGES.
    GolemClip clip;
    // A key from hits; zero means that she does not strike.
    s32 attack = 0; // of hers
};

ContactShot _shot(const char* name, s32 frame, const Fight& fight) {
    // The closure keeps its own copy of the fight, whose original is a temporary of the list
    // below.
    return roomShot(name, frame, [fight](ContactRoom& room) {
        constexpr s16 Z = ROOM_SOUTH + 700;
        room.placeCreature(fight.tasks, {.x = ROOM_MIDDLE_X, .z = Z});
        room.meet({.z = Z, .distance = fight.distance, .height = 800, .away = 2600});
        room.step(3);
        // The room's effect ids are filled in by hand before the behavior begins, so that flash,
        // trail and sparks have a task to name.
        gRoomEffectFlashId = EffectRow::roomVisualEffectsFlashTask;
        gRoomEffectTwinTrailId = EffectRow::roomVisualEffectsTwinTrailTask;
        gRoomEffectSparkBurstId = EffectRow::roomVisualEffectsSparkBurstTask;
        auto& golem = workOf<GolemWork>(room.creature());
        golem.enter(fight.behavior, fight.clip);
        // Cleared after enter(), so whatever the timer held before, the behavior counts from zero.
        golem.timer = 0;
        // Comes last, so that the hit meets the golem in the chosen behavior. Its hp is left as it
        // is; the key alone tells HEAVY, STUN and DEADLY apart.
        if (fight.attack) {
            attachmentAddTargetContact(room.enemy(), fight.attack);
        }
    });
}

// A single auto must deduce one type for all four names, here the pointer to task descriptions
// that Fight::tasks takes.
constexpr auto PAWN = gActor02000PawnGolemTasks, ROOK = gActor02300RookGolemTasks,
               GUNNER = gActor05600PawnGolemTasks, GUNNER_ROOK = gActor05700RookGolemTasks;

// clang-format off
const ContactPage _gGolems("golems", {
    _shot("a pawn with a sword", 20, {PAWN, 1700, GOLEM_GUARDS, GOLEM_CLIP_REST}),
    _shot("it winds up", 74, {PAWN, 2600, GOLEM_CHARGES, GOLEM_CLIP_WIND_UP}),
    _shot("it runs at her", 92, {PAWN, 2800, GOLEM_CHARGES, GOLEM_CLIP_WIND_UP}),
    _shot("it slashes", 112, {PAWN, 2800, GOLEM_CHARGES, GOLEM_CLIP_WIND_UP}),
    _shot("it swings", 43, {PAWN, 1500, GOLEM_SWINGS, GOLEM_CLIP_SWING}),
    _shot("it recoils", 12, {PAWN, 1500, GOLEM_GUARDS, GOLEM_CLIP_REST, hits::HEAVY}),
    _shot("it is stunned", 40, {PAWN, 1500, GOLEM_GUARDS, GOLEM_CLIP_REST, hits::STUN}),
    _shot("it falls", 20, {PAWN, 1500, GOLEM_GUARDS, GOLEM_CLIP_REST, hits::DEADLY}),
    _shot("it lies", 70, {PAWN, 1500, GOLEM_GUARDS, GOLEM_CLIP_REST, hits::DEADLY}),
    _shot("a rook's shield", 80, {ROOK, 2600, GOLEM_CHARGES, GOLEM_CLIP_WIND_UP}),
    _shot("it gathers its scream", 120, {ROOK, 2400, GOLEM_SCREAMS, GOLEM_CLIP_GATHER_SCREAM}),
    _shot("it screams", 153, {ROOK, 2400, GOLEM_SCREAMS, GOLEM_CLIP_GATHER_SCREAM}),
    _shot("a pawn with a launcher", 20, {GUNNER, 1700, GOLEM_GUARDS, GOLEM_CLIP_REST}),
    _shot("its beam", 40, {GUNNER, 2400, GOLEM_FIRES, GOLEM_CLIP_TAKE_AIM}),
    _shot("a grenade", 60, {GUNNER, 2400, GOLEM_FIRES, GOLEM_CLIP_TAKE_AIM}),
    _shot("it hits her", 71, {GUNNER, 2400, GOLEM_FIRES, GOLEM_CLIP_TAKE_AIM}),
    _shot("it reloads", 126, {GUNNER, 2400, GOLEM_FIRES, GOLEM_CLIP_TAKE_AIM}),
    _shot("a rook with a launcher", 20, {GUNNER_ROOK, 1700, GOLEM_GUARDS, GOLEM_CLIP_REST}),
    _shot("it strikes", 40, {GUNNER_ROOK, 1300, GOLEM_STRIKES, GOLEM_CLIP_STRIKE}),
    _shot("it lies", 70, {GUNNER_ROOK, 1500, GOLEM_GUARDS, GOLEM_CLIP_REST, hits::DEADLY}),
});
// clang-format on

} // namespace
