// The headquarters' car park: Pell sells in one half of it, in the other one Tobrin waits with his car. This
// file has the room's rules and its lamps. brin_parking_shop.cpp has what is said before the tower,
// brin_parking_conversation.cpp what is said after it, brin_parking_pell.cpp how Pell's talk goes.
#include "stages/meridane/rooms/brin_parking/brin_parking.h"

#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/saves/mcsave.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/services/call.h"
#include "shared/clips/clip_list.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/scene_records.h"

// Holds the rules of the car park and its lamps. On entry the variant, the story's progress and
// the way she came in decide which scene starts. Later the kit passes in actions, which move her
// between the two halves by script, and commands, which start the telephone, Pell's talk or
// Tobrin's. The halves, the variants and the flags belong together: crossing to the first half
// sets the flag that lets Tobrin talk before the tower. The tables of glows at the end do not
// depend on any of this.
#define DISC_MODULE "brin_parking"
#define DISC_ROOM "BrinParking"

namespace {

constexpr u8 VARIANT_BEFORE_TOWER = 1, VARIANT_AFTER_TOWER = 2;
enum Warp : u8 { WARP_TELEPHONE = 2, WARP_FROM_OFFICE = 3 };

// --- From one half to the other

DISC_RECORD(ActorTransform, Room1PlayerPlacement);
DISC_RECORD(ActorTransform, Room2PlayerPlacement);
DISC_RECORD(AnimationPlayRequest, PlayerRoomTransitionAnimation);

// A script row passes one value, so this supplies the second argument.
void _spawnCapEventIfIdle(s32 caption) {
    capSpawnEventIfIdle(caption, 0);
}

// Each half has two room states. Half 2 gives state 2 while the chapter is 0 and state 4 in any
// later one; half 1 gives 1 or 3.
void _selectChapterRoom(s32 half) {
    constexpr s32 HALVES = 2;
    roomSetState(static_cast<u8>(gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER) ? half + HALVES : half));
}

// Each pair is the number of a script row and the address that goes into it; the rest of the row
// comes from the disc. She is placed in row 7, before row 8 changes the room state.
DISC_SCRIPT(SelectRoom2Script, 15, //
            {0, &_gPlayerRoomTransitionAnimation}, {1, _spawnCapEventIfIdle}, {7, &_gRoom2PlayerPlacement},
            {8, _selectChapterRoom});
DISC_SCRIPT(SelectRoom1Script, 13, //
            {0, &_gPlayerRoomTransitionAnimation}, {5, &_gRoom1PlayerPlacement}, {6, _selectChapterRoom});

// --- Something that she does for a caption

DISC_CLIP(Command1PlayerAnim00Clip, KESRA_PARTS);
// Just the first place is filled, the others are null, and the request below still covers the
// whole capacity.
const AnimationSet* _gCommand1PlayerAnimationSets[ANIMATION_BANK_EXTENSION_CAPACITY] = {
    &_gCommand1PlayerAnim00Clip};
AnimationBankCopyRequest _gCommand1PlayerBankCopy = {_gCommand1PlayerAnimationSets,
                                                     ANIMATION_BANK_EXTENSION_CAPACITY};
DISC_TABLE(Command1PlayerBankCopy);
DISC_RECORD(ActorTransform, Command1PlayerPlacement);
DISC_RECORD(AnimationPlayRequest, Command1PlayerAnimation);

// The bank is copied in row 1, before row 2 asks for an animation, so that her added clip is there
// when it is played.
DISC_SCRIPT(Command1Script, 12, //
            {0, &_gCommand1PlayerPlacement}, {1, &_gCommand1PlayerBankCopy}, {2, &_gCommand1PlayerAnimation});

// --- The room

void _begin(Task*) {
    // The scenes belong to the time after the tower, and to it while the departure flag is still
    // 0. The arrival script raises that flag, so coming back later plays neither of them.
    if (gGameSession->location.variant != VARIANT_AFTER_TOWER ||
        gameFlagGetNibble(GAME_FLAG_BRIN_PARKING_SALTREACH_DEPARTURE_STATE)) {
        return;
    }
    // Coming from the office starts the long talk and sets the objective; another way in just puts
    // the two men and women of the scene in their places.
    if (gMcSaveData[0].state.location.warp == WARP_FROM_OFFICE) {
        objectiveSet(OBJECTIVE_BRIN_PARKING_BRIEFED);
        car_park::playArrival();
    } else {
        car_park::playReturn();
    }
}

// Both actions leave the change of room state to a script. An unknown action starts nothing, and
// the answer is 1 in either case.
s32 _act(const DirectionActionRequest& action) {
    enum Action : u8 { ACTION_TO_SECOND_HALF = 1, ACTION_TO_FIRST_HALF };
    if (action.actionId == ACTION_TO_SECOND_HALF) {
        evsStartScript(_gSelectRoom2Script, EVENT_SCRIPT_HUD_KEEP);
    } else if (action.actionId == ACTION_TO_FIRST_HALF) {
        evsStartScript(_gSelectRoom1Script, EVENT_SCRIPT_HUD_KEEP);
        // From here on COMMAND_TOBRIN gets an answer before the tower, since it asks for exactly
        // this value.
        gameFlagSetNibble(GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT, 1);
    }
    return 1;
}

void _telephone() {
    constexpr s32 CAPTION_SAVE = 4;
    static constexpr RoomCutsceneRec CALL = {.view = 9,
                                             .capSlot = ROOM_CALL_OF_THE_STORY,
                                             .capFile = 3,
                                             .startSound = 0x51130003,
                                             .endSound = 0x51130004,
                                             .afterSceneSound = 0x51130012,
                                             .sceneSound = 0x5113000B};
    roomCall(CALL, CAPTION_SAVE);
    // A game that is saved there begins there.
    gMcSaveData[0].state.location.warp = gGameSession->location.warp = WARP_TELEPHONE;
}

// Unknown commands do nothing. After the tower Tobrin's flag is not asked, as his talks then go by
// the progress of the conversation.
s32 _obey(s32 command) {
    enum Command : s32 {
        COMMAND_PLAYER_ACTS = 1,
        COMMAND_TELEPHONE = 8,
        COMMAND_TOBRIN = 15,
        COMMAND_PELL = 18
    };
    const u8 variant = gGameSession->location.variant;
    switch (command) {
    case COMMAND_PLAYER_ACTS:
        evsStartScript(_gCommand1Script, EVENT_SCRIPT_HUD_KEEP);
        break;
    case COMMAND_TELEPHONE:
        _telephone();
        break;
    case COMMAND_TOBRIN:
        if (variant == VARIANT_AFTER_TOWER) {
            car_park::talkToTobrinAgain();
        } else if (gameFlagGetNibble(GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT) == 1) {
            car_park::talkToTobrin();
        }
        break;
    // Pell is there in both variants; whatever is not the time before the tower gets the later
    // talk.
    case COMMAND_PELL:
        (variant == VARIANT_BEFORE_TOWER ? car_park::talkToPell : car_park::talkToPellAgain)();
        break;
    }
    return 0;
}

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveNothing>>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .start = _begin};

// --- Its lamps: tubes under the ceiling, each from one point to the next, and the light of the telephone

constexpr SVECTOR _gGlowPoints[] = {
    {11430, -2690, -4750, 0}, {10230, -2690, -4750, 0}, // 0: over Pell
    {8070, -2690, -4750, 0},  {6860, -2690, -4750, 0},
    {3870, -3190, -4840, 0},  {3870, -3190, -3690, 0}, // 4: three rows, from the east
    {3870, -3190, -1600, 0},  {3870, -3190, -450, 0},
    {3870, -3190, 1020, 0},   {3870, -3190, 2180, 0},
    {-2000, -3190, -4840, 0}, {-2000, -3190, -3690, 0}, // 10
    {-2000, -3190, -1600, 0}, {-2000, -3190, -450, 0},
    {-2000, -3190, 1020, 0},  {-2000, -3190, 2180, 0},
    {-5870, -3190, -4840, 0}, {-5870, -3190, -3690, 0}, // 16
    {-5870, -3190, -1600, 0}, {-5870, -3190, -450, 0},
    {-5870, -3190, 1020, 0},  {-5870, -3190, 2180, 0},
    {-7780, -3190, -2000, 0}, {-8940, -3190, -2000, 0}, // 22: along the western wall
    {-7780, -3190, -5000, 0}, {-8940, -3190, -5000, 0},
    {-7412, -1345, 773, 0}, // 26: the telephone
};
// An index into the points above, so it has to move when points are put in before it. The tubes
// use two points each, the telephone this single one.
constexpr u8 TELEPHONE = 26;

// The second argument is the number of a tube's first point: 4 runs from z -4840 to -3690 at x
// 3870. A tube glows just in the views of its set. The telephone has three rows, since its scale
// and shape change with the view.
constexpr GlowRow _gLamps[] = {
    capsuleTube(viewSet(2, 15), 0),
    capsuleTube(viewSet(5, 10, 11, 18), 4),
    capsuleTube(viewSet(5, 8, 10, 14, 18, 20), 6),
    capsuleTube(viewSet(5, 8, 14, 18, 20), 8),
    capsuleTube(viewSet(6, 16, 19), 10),
    capsuleTube(viewSet(6, 7, 16, 19), 12),
    capsuleTube(viewSet(6, 7, 14, 16, 19), 14),
    capsuleTube(viewSet(6, 16, 19), 16),
    capsuleTube(viewSet(6, 7, 16, 19), 18),
    capsuleTube(viewSet(6, 7, 19), 20),
    capsuleTube(viewSet(6, 16, 19), 22),
    capsuleTube(viewSet(6, 16, 19), 24),
    {.views = viewSet(6, 19), .shape = GLOW_DIAMOND, .point = TELEPHONE, .scale = 256, .pulse = 96},
    {.view = 7, .shape = GLOW_DIAMOND, .point = TELEPHONE, .scale = 224, .pulse = 96},
    {.view = 9, .shape = GLOW_PULSING_DISC, .point = TELEPHONE, .scale = 64, .pulse = 96},
};
constexpr RoomEffects _gEffects = {.glows = _gLamps, .points = _gGlowPoints};

} // namespace

ROOM_EFFECTS(brinParkingDrawGlowsTask, _gEffects);

ROOM_LOGIC(brinParkingRoomTask, _gRoom);
