// Who goes with the heroine.
#include "contact_sheet/room_shot.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/damage.h"
#include "gameplay/heroine/companion.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "main/tasks/message_ids.h"

namespace {

constexpr DamageAttack BLOW = {.power = 12, .reaction = 0}, DEADLY_BLOW = {.power = 900, .reaction = 0};

void _strike(const DamageAttack& attack) {
    WorldCollisionContact& contact = CompanionStandIn::actor().collisionContacts[0];
    contact.flags |= WORLD_COLLISION_CONTACT_USED;
    contact.key = damagePackAttackKey(&attack, 0);
}

void _sendAway() {
    const ActorTransform goal = {.pos = {ROOM_MIDDLE_X + 1400, 0, ROOM_MIDDLE_Z + 900}};
    taskMessageDispatch(CompanionStandIn::task(), GAME_ACTOR_MESSAGE_MOVE_TO, taskMessageWord(&goal), 0);
}

ContactShot _shot(const char* name, s32 frame, void (*happens)() = nullptr) {
    return {name, [frame, happens] {
                const CompanionStandIn standIn;
                ContactRoom room;
                McSaveState& state = gMcSaveData[0].state;
                state.companionType = COMPANION_SOLDIER;
                state.companionVariant = 1;
                state.companionHp = state.companionHpMax = 100;
                const ActorSpawnTransform place = {2400, ROOM_MIDDLE_X - 300, 0, ROOM_MIDDLE_Z + 300};
                ActorSpawnOptions options = {.initialAnimationId = PLAYER_ANIMATION_IDLE, .startScripted = 0};
                companionSpawnActor(&place, COMPANION_SOLDIER, 0, &options);
                room.showPlayer();
                room.placePlayer(ROOM_MIDDLE_X + 500, ROOM_MIDDLE_Z + 300, 2200);
                room.lookAt({ROOM_MIDDLE_X + 100, -750, ROOM_MIDDLE_Z + 200, 0}, 3600);
                room.step(3);
                if (happens) {
                    happens();
                }
                room.step(frame);
                return room.photograph();
            }};
}

const ContactPage _gCompanions("companions", {
                                                 _shot("he waits", 5),
                                                 _shot("he goes where a script sends him", 34, _sendAway),
                                                 _shot("he is hurt", 9, [] { _strike(BLOW); }),
                                                 _shot("he falls", 70, [] { _strike(DEADLY_BLOW); }),
                                             });

} // namespace
