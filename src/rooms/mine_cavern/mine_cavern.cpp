// The mine's cavern: two dark galleries, joined at both ends, in which the blizzard chaser hunts. It has to
// be beaten twice. The door at the far end wants power from the refuge's circuit. This file has the room's
// rules; scenes.cpp shows what happens, drums.cpp has what gives light.
#include "rooms/mine_cavern/mine_cavern.h"

#include "gameplay/areas/area.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "port/assets/location_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/mine_lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/sounds.h"
#include "shared/kit/creature.h"
#include "shared/moves/steering.h"
#include "shared/scene/room_child.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables, by state: on her first visit, after the fight, and once she has been through the far door

#define ROOM_NAME MineCavern
// These macros are what room_tables.h builds the room's tables from, so they have to stand before
// it is included.
#define ROOM_MODULE "mine_cavern"
#define ROOM_MESH "0C25C"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 20
#define ROOM_ACTION_TRIGGERS 13
#define ROOM_OCCLUDERS 2
#define ROOM_TABLES(table) table(WorldCollisionTrigger, Rooms2And3ViewBoundaryTriggers, 20)
#define ROOM_STEPS(steps) steps(FootstepSounds)
#define ROOM_SURFACES(silent, heard) silent(SolidSurface) heard(GroundSurface, FootstepSounds, 1, 2)
// drums.cpp lights its fires with numbers 4 to 7, so there can't be fewer than eight.
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8, 160, 9) view(9) view(10) view(11) view(12) view(13) view(14) view(15) view(16) view(17)      \
            view(18) view(19) view(20) view(21) view(22, 160, 9) view(23, 160, 9) view(24, 160, 9)           \
                view(25, 160, 9)
// Three states. The second and third share their boundary triggers and differ only in the view
// map.
#define ROOM_STATES(same)                                                                                    \
    same, STATE(.boundaries = OWN(Rooms2And3ViewBoundaryTriggers), .views = _gRoom2ViewMap),                 \
        STATE(.boundaries = OWN(Rooms2And3ViewBoundaryTriggers), .views = _gRoom3ViewMap)

namespace {

// By position, the map exchanges views 2 and 3 and leaves the rest as they are.
u8 _gRoom2ViewMap[] = {1,  3,  2,  4,  5,  6,  7,  8,  9,  10, 11, 12, 13,
                       14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24, 25};
// Besides 2 and 3 this one exchanges 5 with 25 and 23 with 24.
u8 _gRoom3ViewMap[] = {1,  3,  2,  4,  25, 6,  7,  8,  9,  10, 11, 12, 13,
                       14, 15, 16, 17, 18, 19, 20, 21, 22, 24, 23, 5};

} // namespace

#include "rooms/kit/room_tables.h"

namespace {

using namespace mine_cavern;

// --- Who is here, by variant

auto _gChaserPlacements = placements({{.entryId = 30, .x = 2000, .z = 3960, .yaw = 3072}});
// The entryId ties the files to the placement above, so the two have to carry the same number.
auto _gChaserResources =
    resources({{.entryId = 30, .fileNumber = 30, .fileGroupIndex = 3, .taskTable = &gActor403000TaskDesc}});

constexpr u16 STAYS_DOWN = 1; // a stalker's mode
auto _gStalkerPlacements =
    placements({{.entryId = 6, .mode = STAYS_DOWN, .x = 9600, .z = 2300, .yaw = 1024},
                {.entryId = 6, .mode = STAYS_DOWN, .x = 3400, .z = 6700, .yaw = 1024}});
auto _gOtherStalkerPlacements =
    placements({{.entryId = 6, .mode = STAYS_DOWN, .x = 6200, .z = 1900, .yaw = 1024},
                {.entryId = 6, .mode = STAYS_DOWN, .x = 12300, .z = 6900, .yaw = 3072}});
auto _gStingerPlacements = placements(
    {{.entryId = 3, .x = 8900, .z = 2100, .yaw = 1024}, {.entryId = 3, .x = 8900, .z = 6700, .yaw = 3072}});
auto _gGolemPlacements = placements({{.entryId = 22, .x = 6200, .z = 2100, .yaw = 1024}});

// --- The far door, and the switch beside it

enum PassageState : s32 { PASSAGE_OPEN = 1, PASSAGE_HAS_POWER = 3 };
// Kept apart from the state of the door: it tells how far she has got with it, from 0 over refused
// to taken.
enum PassageProgress : s32 { PASSAGE_REFUSED = 1, PASSAGE_TAKEN = 2 };
constexpr s32 FUSE_IS_BLOWN = 2; // GAME_FLAG_MINE_POWER_PANEL_STAGE: now each door wants a plug

s32 _passage() {
    return gameFlagGetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_STATE);
}

// Answers for the far door. A query gets the same answer as a real attempt but leaves the flags
// alone.
s32 _passFarDoor(const RoomEventMsg& passage) {
    const s32 progress = gameFlagGetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_PROGRESS);
    if (_passage() != PASSAGE_OPEN) {
        // Asked first, so a refusal during the fight gives its own caption and isn't noted as her
        // first try.
        if (sceneIsBattleActive() && gGameSession->location.variant == VARIANT_FIGHT) {
            return refuseDoor(CAPTION_FAR_DOOR_IN_FIGHT, passage);
        }
        // Noted only while nothing else is, so that a later refusal can't overwrite PASSAGE_TAKEN.
        if (!passage.queryOnly && !progress) {
            gameFlagSetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_PROGRESS, PASSAGE_REFUSED);
        }
        return refuseDoor(CAPTION_FAR_DOOR, passage);
    }
    // Runs the first time that she goes through. The two dialogue counters start again from 0
    // then, and later passages leave them alone.
    if (!passage.queryOnly && progress != PASSAGE_TAKEN) {
        gameFlagSetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_PROGRESS, PASSAGE_TAKEN);
        gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
        gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, 0);
    }
    return openDoor(passage);
}

/// What she has done with it is the caption's answer.
void _awaitAnswerTask(Task* task) {
    constexpr s32 PULLED_WITHOUT_POWER = 11, PULLED = 21;
    // The answer is read only once the caption has ended. Until then the task comes back in each
    // frame.
    if (capIsBusy()) {
        return;
    }
    // Pulling it without power blows the fuse. From then on _useSwitch shows a plain caption, _act
    // has something to say at the fuse, and _throwSparks begins.
    if (capGetVariantKey() == PULLED_WITHOUT_POWER) {
        gameFlagSetNibble(GAME_FLAG_MINE_CAVERN_FAR_DOOR_TRIED, 1);
        gameFlagSetNibble(GAME_FLAG_MINE_POWER_PANEL_STAGE, FUSE_IS_BLOWN);
        gameFlagSetNibble(GAME_FLAG_MINE_POWER_PANEL_SWITCHED_ON, 0);
    } else if (capGetVariantKey() == PULLED) {
        // This is the one place here that opens the door: _passFarDoor lets her through as soon as
        // it reads this state.
        gameFlagSetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_STATE, PASSAGE_OPEN);
        gameFlagSetNibble(GAME_FLAG_MAP_MARK_MINE_CAVERN, 0);
    }
    // Ends after any answer, so if she leaves the switch alone no flag changes.
    taskKill(task);
}
TaskDesc _gAwaitAnswerTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _awaitAnswerTask);

void _offer(Caption caption) {
    // The caption starts before the task is spawned, because the task takes an idle caption for
    // one that has been answered.
    capRunCommandWithTransition(caption);
    roomChildSpawn(_gAwaitAnswerTaskDesc, 0, 0);
}

/// Late in the story somebody has taken it away.
bool _hasSwitch() {
    return !gameFlagGetNibble(GAME_FLAG_B6_NURSERY_PROGRESS);
}

// The order of the questions matters: a fight comes before anything else, and an open door before
// the question of power.
void _useSwitch() {
    if (sceneIsBattleActive() && isFightsVariant()) {
        capRunCommandWithTransition(CAPTION_SWITCH_IN_FIGHT);
    } else if (_passage() == PASSAGE_OPEN) {
        capRunCommandWithTransition(CAPTION_DOOR_IS_OPEN);
    } else if (_passage() == PASSAGE_HAS_POWER) {
        _offer(CAPTION_SWITCH_WITH_POWER);
    } else if (gameFlagGetNibble(GAME_FLAG_MINE_POWER_PANEL_STAGE) == FUSE_IS_BLOWN) {
        // The same caption as below, but without a task to await the answer, so it can't change a
        // flag.
        capRunCommandWithTransition(CAPTION_SWITCH);
    } else {
        _offer(CAPTION_SWITCH);
    }
}

// Mind the sense: true hides the switch. It is drawn in five views, as a different sprite batch in
// some of them, and all five have to change together.
void _showSwitch(bool isHidden) {
    constexpr struct { u8 view, batch; } SPRITES[] = {{4, 5}, {5, 6}, {22, 5}, {23, 3}, {24, 4}};
    for (const auto& [view, batch] : SPRITES) {
        sceneHideSprite(view, batch, isHidden);
    }
}

// --- Messages

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // Has to come first, because the branches below work on the reply, and _passFarDoor reads
    // queryOnly from it.
    resolveInShelter(request, reply);
    if (request.areaId == area::MineSecretPassage) {
        return _passFarDoor(reply);
    }
    // The way back to the gorge is shut only while a fight is on. Other requests fall through to
    // the direct passage.
    if (request.areaId == area::MineGorge && isFightsVariant() && sceneIsBattleActive()) {
        return sayWhyNot(CAPTION_GORGE_IN_FIGHT, reply, ROOM_VARIANT_TRANSITION_REFUSED);
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

s32 _act(const DirectionActionRequest& action) {
    constexpr u8 ACTION_AT_FUSE = 6;
    // Before the far switch has been tried, the action at the fuse passes without a caption.
    if (action.actionId == ACTION_AT_FUSE && gameFlagGetNibble(GAME_FLAG_MINE_CAVERN_FAR_DOOR_TRIED)) {
        capRunCommandWithTransition(CAPTION_FUSE);
    }
    return 0;
}

/// She looks at one.
void _tellOfDrum(s32 caption, s32 drum) {
    if (isFightsVariant()) {
        // The last argument is 0 for a whole drum and 1 for a burst one, which picks what she
        // says.
        capStartSequenceSlot(caption, CAP_PLAYBACK_DISPLAY_TRANSITION, isDrumBurst(drum));
    }
}

s32 _obey(s32 command) {
    constexpr s32 COMMAND_SWITCH = 1;
    if (command == COMMAND_SWITCH && _hasSwitch()) {
        _useSwitch();
    } else if (command == CAPTION_DRUM_0) {
        _tellOfDrum(command, 0);
    } else if (command >= CAPTION_DRUM_1 && command <= CAPTION_DRUM_3) {
        // Counts on the captions of drums 1 to 3 being consecutive: CAPTION_DRUM_1 + 1 gives 1 + 1
        // = drum 2. The caption of drum 0 is asked for by itself and may have any number.
        _tellOfDrum(command, 1 + command - CAPTION_DRUM_1);
    }
    return 0;
}

// Set when the beast is first beaten and taken back by _update, which plays the scene once it can.
bool _gIsFirstDefeatDue;

/// The blizzard chaser is beaten.
s32 _advanceEvent() {
    // Progress goes 0, 1, 2, one step for each defeat. At 2 or more the call changes nothing.
    const s32 before = gameFlagGetNibble(GAME_FLAG_MINE_CAVERN_EVENT_PROGRESS);
    if (before == 0) {
        gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
        roomEffectRequestCancelAll();
        // The scene isn't played from here, because the attachment wheel may still be open. The
        // second defeat has no such wait and plays at once.
        _gIsFirstDefeatDue = true;
    } else if (before == 1) {
        objectiveSet(OBJECTIVE_MINE_CAVERN_EVENT_OVER);
        playSecondDefeat();
    } else {
        return 0;
    }
    gameFlagSetNibble(GAME_FLAG_MINE_CAVERN_EVENT_PROGRESS, before + 1);
    return 0;
}

constexpr RoomSound _gSounds[] = {{.cue = 13, .sound = 0x5402000D}};

// --- The room's task

void _start(Task*) {
    constexpr u8 MUSIC_ENTRY = 1;
    // The intro belongs to the first visit with the fight. The flag is set before it plays, so it
    // can't come twice, and the music entry is set only when there is no intro.
    if (gGameSession->location.variant == VARIANT_FIGHT &&
        !gameFlagGetNibble(GAME_FLAG_MINE_CAVERN_INTRO_SEEN)) {
        gameFlagSetNibble(GAME_FLAG_MINE_CAVERN_INTRO_SEEN, 1);
        playIntro();
    } else {
        gStageCountdownMusicEntry = MUSIC_ENTRY;
    }
    placeDrums();
    // _showSwitch asks whether to hide, so the answer of _hasSwitch is turned round.
    _showSwitch(!_hasSwitch());
    _gIsFirstDefeatDue = false;
}

// --- The beast pushes her harder than rock holds: without this she comes out on the ridge's other side.

VECTOR3 _gHerLastPlace;

// True outside the cavern's bounds, inside the ridge, or where she has changed sides of it since
// her last good place.
bool _isThroughRock(const VECTOR3& place) {
    constexpr s32 EAST = 18600, SOUTH = -500, NORTH = 9250;
    constexpr s32 RIDGE_WEST = 3000, RIDGE_EAST = 15600, RIDGE_SOUTH = 3900, RIDGE_NORTH = 4900;
    const auto isBeside = [](const VECTOR3& at) { return at.vx > RIDGE_WEST && at.vx < RIDGE_EAST; };
    // The line is the middle of the ridge, (3900 + 4900) / 2 = 4400.
    const auto isNorth = [](const VECTOR3& at) { return at.vz > (RIDGE_SOUTH + RIDGE_NORTH) / 2; };
    if (place.vx < 0 || place.vx > EAST || place.vz < SOUTH || place.vz > NORTH) {
        return true;
    }
    // The second half catches a push so strong that no frame finds her inside the rock: from z
    // 3800 to 5000 both places are free, but they lie on either side of 4400. Both x values must
    // lie along the ridge, so walking round its end isn't taken for it.
    return isBeside(place) && ((place.vz > RIDGE_SOUTH && place.vz < RIDGE_NORTH) ||
                               (isBeside(_gHerLastPlace) && isNorth(place) != isNorth(_gHerLastPlace)));
}

void _keepHerOutOfRock() {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!player) {
        return;
    }
    GfxCoord& her = rootOf(player);
    const bool isFighting = isFightsVariant() && sceneIsBattleActive() && !gGameSession->eventState;
    // Outside a fight any place is accepted, so a fresh one is at hand when a fight begins. During
    // one, a place in rock is never stored.
    if (!isFighting || !_isThroughRock(placeOf(her.coord))) {
        _gHerLastPlace = placeOf(her.coord);
        return;
    }
    // Only x and z go back. Her height stays as it is, and the stamp is zeroed because her place
    // has changed.
    her.coord.t[0] = _gHerLastPlace.vx;
    her.coord.t[2] = _gHerLastPlace.vz;
    her.composeStamp = 0;
}

void _update(Task*) {
    _keepHerOutOfRock();
    // Waits until the wheel is closed. The flag is cleared before the scene starts, so that the
    // next frame doesn't start it again.
    if (_gIsFirstDefeatDue && gAttachmentState.mode != ATTACHMENT_MODE_WHEEL_OPEN) {
        _gIsFirstDefeatDue = false;
        playFirstDefeat();
    }
    // Darkness, lamps and fires have to be drawn anew in each frame.
    lightDrums();
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .actorEvent = onMessage<_advanceEvent>,
                              .start = _start,
                              .update = _update};

// --- Flares over the lamps, the far door's cable, and sparks where its fuse was

constexpr SVECTOR _gRoomLightPoints[] = {
    {970, -2060, -950, 0},   {830, -1100, -1260, 0}, {1080, -70, -710, 0},    {4550, -2090, 280, 0},
    {14000, -2060, 290, 0},  {200, -2060, 5160, 0},  {17760, -2060, 5000, 0}, {9000, -2040, 8710, 0},
    {6910, -2780, 3700, 0},  {6890, -1500, 4690, 0}, {11910, -1890, 5620, 0}, {5990, -1460, -330, 0},
    {900, -1730, -14030, 0},
};
// Counted from 0, this is the point 5990, -1460, -330. A point put in before it would move the
// sparks elsewhere.
constexpr u8 POINT_FUSE = 11;

// Both ends of the far door's cable look alike and differ only in their point.
constexpr GlowRow _cable(u8 point) {
    return {.views = viewSet(5, 23), .shape = GLOW_CAPSULE, .point = point, .scale = 384, .color = 0x222};
}
// Points 3 to 8 are the six places of _gLampPlaces in drums.cpp, in another order. Whoever moves a
// lamp has to move it in both.
constexpr GlowRow _gLamps[] = {
    _cable(0),
    _cable(1),
    mineLamp(3, viewSet(4, 5, 11, 13, 22, 23, 24, 25)),
    mineLamp(4, viewSet(2, 3, 7, 9)),
    mineLamp(5, viewSet(5, 6, 11, 14, 16, 21, 25)),
    mineLamp(6, viewSet(2, 3, 7, 8, 9, 20)),
    mineLamp(7, viewSet(6, 7, 17)),
    mineLamp(8, viewSet(4, 11, 13)),
    mineLamp(9, viewSet(6, 11, 13)),
    mineLamp(10, viewSet(10)),
    mineLamp(12, viewSet(24)),
};

void _throwSparks(Task*) {
    constexpr s32 ONE_FRAME_IN = 8, SIZE = 0x300;
    // Without a blown fuse no random number is drawn. With one, about one frame in eight throws
    // sparks.
    if (!gameFlagGetNibble(GAME_FLAG_MINE_CAVERN_FAR_DOOR_TRIED) || randomNext() % ONE_FRAME_IN) {
        return;
    }
    const SVECTOR& fuse = _gRoomLightPoints[POINT_FUSE];
    // Adds 0 to 63 and never takes away, so x runs from 5990 to 6053. The point is a corner of the
    // cloud and not its middle.
    const auto near = [](s16 from) { return static_cast<s16>(from + (randomNext() & 63)); };
    // x and y are drawn in this line and z in the next, which fixes the order of the random
    // numbers.
    const s16 x = near(fuse.vx), y = near(fuse.vy);
    const SVECTOR at = {x, y, near(fuse.vz), 0};
    effectSpawn(EFFECT_FLASH_BURST, nullptr, SIZE, &at);
}

constexpr RoomEffects _gEffects = {.has = HALO_EFFECTS,
                                   .dustViews = ALL_VIEWS,
                                   .glows = _gLamps,
                                   .points = _gRoomLightPoints,
                                   .update = _throwSparks};

} // namespace

bool mine_cavern::isFightsVariant() {
    // The variant alone decides. Whether a battle is going on is another question, which callers
    // put to sceneIsBattleActive.
    const u8 variant = gGameSession->location.variant;
    return variant == VARIANT_FIGHT || variant == VARIANT_SECOND_FIGHT;
}

ROOM_LOGIC(mineCavernRoomTask, _gRoom);

ROOM_EFFECTS(mineCavernDrawRoomLightGlowsTask, _gEffects);

// --- What the stage's tables name

// From the gorge and the secret passage
DirectionWarpEntry gMineCavernWarpEntries[2] = {
    {.player = {.yaw = 3072, .x = 17700, .z = 2500},
     .companion = {.yaw = 3072, .x = 17700, .z = 2500},
     .arrivalSound = 0x54020002,
     .departureSound = 0x54020001,
     .initialView = 2,
     .mapFlagId = GAME_FLAG_MAP_MARK_MINE_GORGE_CAVERN},
    {.player = {.yaw = 0, .x = 2840, .z = 0},
     .companion = {.yaw = 0, .x = 2840, .z = 0},
     .arrivalSound = 0x54020004,
     .departureSound = 0x54020003,
     .blockedSound = 0x54020012,
     .initialView = 23,
     .mapFlagId = GAME_FLAG_MAP_MARK_MINE_CAVERN},
};
CY_LOCATION_TABLE(gMineCavernWarpEntries);
// Variants that aren't named stay empty rows. The highest is 17, so the table counts 18 rows, from
// 0 to 17, whatever the order here.
ROOM_VARIANTS(gMineCavernAreaVariants, {1, _gChaserPlacements, _gChaserResources},
              {2, _gStalkerPlacements, gFilesOf<ZEBRA_STALKER>},
              {3, _gOtherStalkerPlacements, gFilesOf<ZEBRA_STALKER>},
              {11, _gStingerPlacements, gFilesOf<STINGER>}, {17, _gGolemPlacements, gFilesOf<KNIGHT>});
