// The east elevator hall: a soldier stands there, who gives her the cafeteria's key.
#include "stages/meridane/rooms/east_elevator_hall/east_elevator_hall.h"

#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/messages.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/disc_script.h"
#include "shared/figures/walker.h"
#include "stages/meridane/actors/tower_figures.h"
#include "stages/meridane/meridane_rooms.h"

#include <algorithm>

// --- Its tables

#define ROOM_NAME MeridaneEastElevatorHall
// The definitions from here to ROOM_WAYS_IN are what room_tables.h works from, so they have to
// stand before it is included.
#define ROOM_MODULE "meridane_east_elevator_hall"
#define ROOM_MESH "09278"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_ACTION_TRIGGERS 7
#define ROOM_STEPS(steps) steps(FootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(DefaultSurfaceProperties) heard(Class1SurfaceProperties, FootstepSounds, 1)
#define ROOM_POINT_LIGHTS 4
#define ROOM_VIEWS(view) view(1) view(2, 39, 4) view(3, 41, 4) view(4, 38, 3) view(5, 28, 3) view(6) view(7)
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

namespace {

// The soldier's tasks fill the first entry. The second has no initialiser and is all zeros.
AreaResource _gMeridaneEastElevatorHallAreaResources[2] = {
    {.taskTable = gEastElevatorHallSwatMemberViewFigureTasks}};
ROOM_TABLE("meridane_east_elevator_hall", _gMeridaneEastElevatorHallAreaResources);

} // namespace

// The index is the variant's number: 1 has placements and actors, while 0 and 2 are left all
// zeros.
AreaVariant gMeridaneEastElevatorHallAreaVariants[3] = {
    {}, {gMeridaneStageEastElevatorHallVariant1Placements, _gMeridaneEastElevatorHallAreaResources}};
ROOM_TABLE("meridane_east_elevator_hall", gMeridaneEastElevatorHallAreaVariants);

namespace {

// --- What the disc tells of its scenes

#define HALL(Record, name)                                                                                   \
    ROOM_TABLE_OF("meridane_east_elevator_hall", Record, _gMeridaneEastElevatorHall##name)
// HALL puts the room's prefix before the name. OpeningOriginTransform, for one, becomes
// _gMeridaneEastElevatorHallOpeningOriginTransform, the name by which the scripts below refer to
// it.
HALL(ActorTransform, OpeningOriginTransform);
HALL(ActorTransform, OpeningPlayerWalkTarget);
HALL(ActorTransform, OpeningPlayerLeadInTransform);
HALL(ActorTransform, OpeningPlayerEndTransform);
HALL(EvsSceneKey, OpeningSceneKey);

HALL(AnimationPlayRequest, WeaponAnimationRequest);
HALL(AnimationPlayRequest, SwatFreezeAnimationRequest);
HALL(AnimationPlayRequest, SwatOpeningTalkAnimationRequest);
HALL(AnimationPlayRequest, SwatWatchYourBackAnimationRequest);
HALL(AnimationPlayRequest, SwatRestAnimationRequest);
HALL(AnimationPlayRequest, SwatUrgeHurryAnimationRequest);

/// Clips that she plays here alone, whatever number the disc has for them.
struct OnlyClip {
    // One pointer for each set of her bank. With the same clip in all of them, whichever set is
    // looked up leads to that clip.
    AnimationSet* sets[KESRA_BANK_SETS];

    constexpr explicit OnlyClip(AnimationSet* clip) : sets() { std::ranges::fill(sets, clip); }
};
// Makes a clip, its sets and a request in this order, since each takes the address of the one
// before. The request points into the OnlyClip, which therefore has to be an object that lasts and
// not a temporary.
#define PLAYER_CLIP(name)                                                                                    \
    CY_CLIP("meridane_east_elevator_hall", _gMeridaneEastElevatorHallOpeningPlayer##name##Clip,              \
            KESRA_PARTS);                                                                                    \
    OnlyClip _gOpeningPlayer##name(&_gMeridaneEastElevatorHallOpeningPlayer##name##Clip);                    \
    AnimationPlayRequest _gMeridaneEastElevatorHallOpeningPlayer##name##AnimationRequest = {                 \
        .source = {.sets = _gOpeningPlayer##name.sets}};                                                     \
    ROOM_TABLE("meridane_east_elevator_hall", _gMeridaneEastElevatorHallOpeningPlayer##name##AnimationRequest)
PLAYER_CLIP(LeadIn);
PLAYER_CLIP(Main);
PLAYER_CLIP(Exit);

/// He has given her the key in his scene, unless Start skipped it.
void _startSkipCapSequence() {
    // The skip script names this function at its entry 11. The full script does not name it, so
    // this caption belongs to the skipped scene.
    constexpr s32 CAPTION_KEY = 16;
    capStartSequenceSlot(CAPTION_KEY, CAP_PLAYBACK_DISPLAY_TRANSITION, 0);
}

// After the count come pairs, an index in the script and the address that belongs there. In the
// three scripts below the indices rise and stay under the count: the opening has 36 and its last
// pair is at 32.
#define HALL_SCRIPT(name, count, ...)                                                                        \
    ROOM_SCRIPT("meridane_east_elevator_hall", _gMeridaneEastElevatorHall##name, count, __VA_ARGS__)
// Her clips follow each other as lead-in (14), main (20) and exit (26). The soldier goes from his
// freeze (5) through two talks (21, 27) to rest (29). The origin is named twice, at 4 and again at
// 19 before the main clips, and the weapon's request at 8 and 30.
HALL_SCRIPT(OpeningScript, 36, {2, &_gMeridaneEastElevatorHallOpeningSceneKey},
            {4, &_gMeridaneEastElevatorHallOpeningOriginTransform},
            {5, &_gMeridaneEastElevatorHallSwatFreezeAnimationRequest},
            {6, &_gMeridaneEastElevatorHallOpeningPlayerWalkTarget},
            {8, &_gMeridaneEastElevatorHallWeaponAnimationRequest},
            {13, &_gMeridaneEastElevatorHallOpeningPlayerLeadInTransform},
            {14, &_gMeridaneEastElevatorHallOpeningPlayerLeadInAnimationRequest},
            {19, &_gMeridaneEastElevatorHallOpeningOriginTransform},
            {20, &_gMeridaneEastElevatorHallOpeningPlayerMainAnimationRequest},
            {21, &_gMeridaneEastElevatorHallSwatOpeningTalkAnimationRequest},
            {26, &_gMeridaneEastElevatorHallOpeningPlayerExitAnimationRequest},
            {27, &_gMeridaneEastElevatorHallSwatWatchYourBackAnimationRequest},
            {29, &_gMeridaneEastElevatorHallSwatRestAnimationRequest},
            {30, &_gMeridaneEastElevatorHallWeaponAnimationRequest},
            {32, &_gMeridaneEastElevatorHallOpeningPlayerEndTransform});
// Names the same end place, weapon request and rest request as the last part of the full script,
// so both ways out of the scene share them. Whoever changes one ending has to change the other.
HALL_SCRIPT(OpeningSkipScript, 15, {2, &_gMeridaneEastElevatorHallOpeningPlayerEndTransform},
            {3, &_gMeridaneEastElevatorHallWeaponAnimationRequest},
            {4, &_gMeridaneEastElevatorHallSwatRestAnimationRequest}, {11, _startSkipCapSequence});
// His rest request comes after the urging one, which brings him back to the pose that _start gave
// him.
HALL_SCRIPT(UrgeHurryScript, 9, {2, &_gMeridaneEastElevatorHallWeaponAnimationRequest},
            {3, &_gMeridaneEastElevatorHallSwatUrgeHurryAnimationRequest},
            {6, &_gMeridaneEastElevatorHallSwatRestAnimationRequest});

// --- What happens

constexpr s32 SOLDIER = 0; // his placement

// Tells within one stay that the opening was started. It is a plain variable and not a game flag,
// so _start has to clear it at each start of the room.
bool _gHasOpened;

void _start(Task*) {
    _gHasOpened = false;
    sceneSetPlacedActorDrawMode(SOLDIER, WALKER_DRAWN);
    // The soldier may not be placed, and then there is nobody to send the message to. His rest
    // request here is the one with which the scripts end, so he stands alike before and after
    // them.
    if (Task* const soldier = sceneFindPlacedActor(SOLDIER)) {
        taskMessageDispatch(soldier, ACTOR_MESSAGE_PLAY_ANIMATION,
                            taskMessageWord(&_gMeridaneEastElevatorHallSwatRestAnimationRequest), 0);
    }
}

// Plays the opening for action 0, once, and moves the story on. Any other action, or a route
// progress other than 0, leaves everything as it is. The answer is 0 in both cases.
s32 _act(const DirectionActionRequest& action) {
    constexpr s32 CAFETERIA_KEY_GIVEN = 2, CALL_ABOUT_SURVIVORS = 3;
    if (action.actionId != 0 || gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS) ||
        _gHasOpened) {
        return 0;
    }
    // Set before the scene starts, so that a further action during this stay is turned away
    // whatever becomes of the flags.
    _gHasOpened = true;
    east_elevator_hall::playOpening();
    // Progress goes from 0 to 1, which also keeps the scene from playing on later visits. These
    // flags are written here and not by the skip function, so they come out the same whether the
    // scene is watched or skipped.
    gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 1);
    // The counter goes back to 0 together with the new dialogue index, so that the new call is
    // counted from its beginning.
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, CALL_ABOUT_SURVIVORS);
    gameFlagSetNibble(GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE, CAFETERIA_KEY_GIVEN);
    objectiveSet(OBJECTIVE_MERIDANE_CAFETERIA_KEY_RECEIVED);
    return 0;
}

// Command 2 has the soldier urge her on. It changes no story flag and may be repeated; other
// commands do nothing.
s32 _obey(s32 command) {
    constexpr s32 COMMAND_SOLDIER = 2;
    if (command == COMMAND_SOLDIER) {
        evsStartScript(_gMeridaneEastElevatorHallUrgeHurryScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
    }
    return 0;
}

// The doors get resolveNothing as their rule, so this room adds no conditions of its own to them.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveNothing>>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .start = _start};

} // namespace

// Starts the scene and touches no flag. The check for a first time and the story's progress belong
// to _act, so a direct call plays the scene again without moving the story.
void east_elevator_hall::playOpening() {
    evsStartScriptWithSkip(_gMeridaneEastElevatorHallOpeningScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           _gMeridaneEastElevatorHallOpeningSkipScript);
}

ROOM_LOGIC(meridaneEastElevatorHallRoomTask, _gRoom);
