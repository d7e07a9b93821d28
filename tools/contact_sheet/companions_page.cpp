// Who goes with the heroine.
#include "contact_sheet/room_shot.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/damage.h"
#include "gameplay/heroine/companion.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "main/tasks/message_ids.h"

namespace {

// The companion has 100 hit points in these shots, so the second blow's power is nine times what
// he has.
constexpr DamageAttack BLOW = {.power = 12, .reaction = 0}, DEADLY_BLOW = {.power = 900, .reaction = 0};

// Stands in for a weapon: it fills a contact of the companion as if a collision had found it, and
// the steps that follow turn it into damage. It needs a companion that is already spawned.
void _strike(const DamageAttack& attack) {
    WorldCollisionContact& contact = TestCompanion::actor().collisionContacts[1]; // 0 is the floor's
    contact.flags |= WORLD_COLLISION_CONTACT_USED;
    contact.key = damagePackAttackKey(&attack, 0);
}

// The message carries the address of the goal, which lives only until this function returns.
void _sendAway() {
    const ActorTransform goal = {.pos = {ROOM_MIDDLE_X + 1400, 0, ROOM_MIDDLE_Z + 900}};
    taskMessageDispatch(TestCompanion::task(), GAME_ACTOR_MESSAGE_MOVE_TO, taskMessageWord(&goal), 0);
}

// The animation's source is the first bank base plus the variant, so variant 3 takes the third
// bank after the base. The variant is read from the save state, which the shot has to set
// beforehand.
void _aim() {
    AnimationPlayRequest request = {.animationId = PLAYER_ANIMATION_AIM_IDLE};
    request.source.index = gCompanionAnimationBankBases[0] + gMcSaveData[0].state.companionVariant;
    taskMessageDispatch(TestCompanion::task(), ANIMATION_MESSAGE_PLAY, taskMessageWord(&request), 0);
}

// Nothing runs until the shot is taken; the lambda keeps copies of the arguments until then. What
// happens is a plain function pointer, so a lambda given for it can't capture anything.
ContactShot _shot(const char* name, s8 variant, s32 frame, void (*happens)() = nullptr) {
    return {name, [variant, frame, happens] {
                ContactRoom room;
                // The companion's state is written after the room is made and before he is
                // spawned, so that he starts with this variant and full health.
                McSaveState& state = gMcSaveData[0].state;
                state.companionType = COMPANION_SOLDIER;
                state.companionVariant = variant;
                state.companionHp = state.companionHpMax = 100;
                const ActorSpawnTransform place = {2400, ROOM_MIDDLE_X - 300, 0, ROOM_MIDDLE_Z + 300};
                ActorSpawnOptions options = {.initialAnimationId = PLAYER_ANIMATION_IDLE, .startScripted = 0};
                companionSpawnActor(&place, COMPANION_SOLDIER, 0, &options);
                room.showPlayer();
                room.placePlayer(ROOM_MIDDLE_X + 500, ROOM_MIDDLE_Z + 300, 2200);
                room.lookAt({ROOM_MIDDLE_X + 100, -750, ROOM_MIDDLE_Z + 200, 0}, 3600);
                // Three steps let him settle before anything happens. The frame counts from the
                // event: "he is hurt" is photographed 9 steps after the blow, 12 after the start.
                room.step(3);
                if (happens) {
                    happens();
                }
                room.step(frame);
                return room.photograph();
            }};
}

// The constructor enters the page in the list of pages when the program starts. Nine shots in the
// usual four columns make three rows, the last with one picture.
const ContactPage _gCompanions("companions", {
                                                 _shot("Darro waits", 1, 5),
                                                 _shot("with a handgun", 1, 5, _aim),
                                                 _shot("with a grenade launcher", 2, 5, _aim),
                                                 _shot("with a machine pistol", 3, 5, _aim),
                                                 _shot("with rifle and flamethrower", 4, 5, _aim),
                                                 _shot("he carries the rifle", 4, 5),
                                                 _shot("he goes where a script sends him", 1, 34, _sendAway),
                                                 _shot("he is hurt", 1, 9, [] { _strike(BLOW); }),
                                                 _shot("he falls", 1, 70, [] { _strike(DEADLY_BLOW); }),
                                             });

} // namespace
