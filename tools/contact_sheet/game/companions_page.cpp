// Who goes with the heroine.
#include "contact_sheet/room_shot.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/damage.h"
#include "gameplay/heroine/companion.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"

namespace {

// Puts one companion in a room, optionally makes something happen to it, and takes the picture a
// given number of frames later. _of() does this for dog, girl and soldier; _shot() is the short
// form for the soldier. What happens is a plain function without arguments: it sends a message to
// the companion's task, strikes it, or changes the saved hp. These functions look up the companion
// when they run, so they work only after _of() has spawned it.
constexpr DamageAttack BLOW = {.power = 12, .reaction = GAME_ACTOR_REACTION_ORDINARY},
                       DEADLY_BLOW = {.power = 900, .reaction = GAME_ACTOR_REACTION_ORDINARY};

void _sendAway() {
    // He stands at -300, 300 from the middle, so the goal is 1700 further along x and 600 along z.
    // The message carries the address of this local, which is valid only until the function ends.
    const ActorTransform goal = {.pos = {ROOM_MIDDLE_X + 1400, 0, ROOM_MIDDLE_Z + 900}};
    taskMessageDispatch(TestCompanion::task(), GAME_ACTOR_MESSAGE_MOVE_TO, taskMessageWord(&goal), 0);
}

void _aim() {
    AnimationPlayRequest request = {.animationId = PLAYER_ANIMATION_AIM_IDLE};
    // The bank depends on the variant that _of() has saved, so variant 3 plays the idle aim from
    // the third bank after the base. That is how one function serves the different weapons.
    request.source.index = gCompanionAnimationBankBases[0] + gMcSaveData[0].state.companionVariant;
    taskMessageDispatch(TestCompanion::task(), ANIMATION_MESSAGE_PLAY, taskMessageWord(&request), 0);
}

// The frames are counted from the event: three pass first, then happens runs, then frame more.
// Without an event the companion simply goes on for 3 + frame frames.
ContactShot _of(CompanionType who, const char* name, s8 variant, s32 frame, void (*happens)() = nullptr) {
    return {name, [who, variant, frame, happens] {
                ContactRoom room;
                McSaveState& state = gMcSaveData[0].state;
                // Session and save data both name the companion, and variant and hp are set too,
                // before the actor is spawned and can read them.
                gGameSession->companionType = state.companionType = who;
                state.companionVariant = variant;
                // For comparison, BLOW has a power of 12 and DEADLY_BLOW one of 900, far above
                // these 100 points.
                state.companionHp = state.companionHpMax = 100;
                const ActorSpawnTransform place = {2400, ROOM_MIDDLE_X - 300, 0, ROOM_MIDDLE_Z + 300};
                ActorSpawnOptions options = {.initialAnimationId = PLAYER_ANIMATION_IDLE, .startScripted = 0};
                companionSpawnActor(&place, who, 0, &options);
                // The soldier is shown together with the heroine. He is at -300 and she at 500, so
                // the camera looks at 100, half way between them.
                if (who == COMPANION_SOLDIER) {
                    room.showPlayer();
                    room.placePlayer(ROOM_MIDDLE_X + 500, ROOM_MIDDLE_Z + 300, 2200);
                    room.lookAt({ROOM_MIDDLE_X + 100, -750, ROOM_MIDDLE_Z + 200, 0}, 3600);
                } else {
                    // The dog is low and small, so the view is centred 350 above the floor and
                    // comes nearer. Both animals and girl stand alone in the middle of the
                    // picture.
                    const s16 height = who == COMPANION_DOG ? -350 : -750;
                    room.lookAt({ROOM_MIDDLE_X - 300, height, ROOM_MIDDLE_Z + 300, 0},
                                who == COMPANION_DOG ? 1900 : 2700);
                }
                // Gives the new actor's task some frames to start before a message or a blow
                // reaches it.
                room.step(3);
                if (happens) {
                    happens();
                }
                room.step(frame);
                return room.photograph();
            }};
}

ContactShot _shot(const char* name, s8 variant, s32 frame, void (*happens)() = nullptr) {
    return _of(COMPANION_SOLDIER, name, variant, frame, happens);
}
/// From his own bank, so many frames after it has begun.
template <s32 CLIP> void _plays() {
    // The clip is a template argument so that each one becomes a function without parameters, as
    // _of() expects. The bank is read from the live actor, so the same number means a different
    // movement for each companion: 16 is the dog being hurt, but the girl's fit.
    const AnimationPlayRequest request = {.source = {.index = TestCompanion::actor().animationBankIndex},
                                          .animationId = CLIP};
    taskMessageDispatch(TestCompanion::task(), ANIMATION_MESSAGE_PLAY, taskMessageWord(&request), 0);
}

void _loseStrength() {
    // Nothing is sent here. The companion finds the empty hp in the frames that follow, which is
    // why the same event gives both the sinking at 24 and the lying at 70.
    gMcSaveData[0].state.companionHp = 0;
}

// A clip may be listed twice with different frames to show two moments of it, as the dog's run at
// 5 and 12.
const ContactPage _gDogAndGirl("dog_and_girl",
                               {
                                   _of(COMPANION_DOG, "Brask", 0, 5),
                                   _of(COMPANION_DOG, "he walks", 0, 12, _plays<2>),
                                   _of(COMPANION_DOG, "he runs", 0, 5, _plays<4>),
                                   _of(COMPANION_DOG, "he runs on", 0, 12, _plays<4>),
                                   _of(COMPANION_DOG, "he lies down", 0, 16, _plays<7>),
                                   _of(COMPANION_DOG, "he lies", 0, 20, _plays<9>),
                                   _of(COMPANION_DOG, "he barks", 0, 6, _plays<10>),
                                   _of(COMPANION_DOG, "he barks at a creature", 0, 6, _plays<11>),
                                   _of(COMPANION_DOG, "he has found something", 0, 20, _plays<14>),
                                   _of(COMPANION_DOG, "he is hurt", 0, 5, _plays<16>),
                                   _of(COMPANION_GIRL, "Yrel", 0, 5),
                                   _of(COMPANION_GIRL, "she walks", 0, 12, _plays<2>),
                                   _of(COMPANION_GIRL, "she runs", 0, 8, _plays<4>),
                                   _of(COMPANION_GIRL, "she has a fit", 0, 14, _plays<16>),
                                   _of(COMPANION_GIRL, "a severe one", 0, 40, _plays<17>),
                                   _of(COMPANION_GIRL, "she sinks down", 0, 24, _loseStrength),
                                   _of(COMPANION_GIRL, "she lies", 0, 70, _loseStrength),
                               });

// The variant chooses the weapon. Variant 4 appears with _aim and without, once to show the
// weapons raised and once the rifle as he carries it.
const ContactPage _gCompanions("companions",
                               {
                                   _shot("Darro waits", 1, 5),
                                   _shot("with a handgun", 1, 5, _aim),
                                   _shot("with a grenade launcher", 2, 5, _aim),
                                   _shot("with a machine pistol", 3, 5, _aim),
                                   _shot("with rifle and flamethrower", 4, 5, _aim),
                                   _shot("he carries the rifle", 4, 5),
                                   _shot("he goes where a script sends him", 1, 34, _sendAway),
                                   _shot("he is hurt", 1, 9, [] { TestCompanion::strike(BLOW); }),
                                   _shot("he falls", 1, 70, [] { TestCompanion::strike(DEADLY_BLOW); }),
                               });

} // namespace
