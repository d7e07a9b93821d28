// Within the pyramid: a stone disc that turns by a twelfth at a time. Turned four times it tells the order of
// the altar's plates.
#include "actors/beasts.h"
#include "actors/golems.h"
#include "actors/strangers.h"
#include "gameplay/areas/area.h"
#include "gameplay/scripts/cap_player.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/panels/close_up.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "shared/scene/room_child.h"
#include "stages/verdance/verdance_rooms.h"
#include "vantic/libgte.h"

// --- Its tables. In its second state light falls down from the altar.

#define ROOM_NAME VerdancePyramid
#define ROOM_MODULE "verdance_pyramid"
#define ROOM_MESH "02D04"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 20
#define ROOM_ACTION_TRIGGERS 12
#define ROOM_OCCLUDERS 4
#define ROOM_FLOOR_CLASS 2
#define ROOM_POINT_LIGHTS 12
#define ROOM_TABLES(table) table(u8, AltarSolvedViewMap, 8)
// The first state takes the shared tables as they are, and the second replaces only its views,
// with a map of eight entries for the eight views below.
#define ROOM_STATES(same) same, STATE(.views = OWN(AltarSolvedViewMap))
#define ROOM_VIEWS(view)                                                                                     \
    view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9)          \
        view(7, 160, 9) view(8)
#define ROOM_WAYS_IN 2
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here, by variant

constexpr AreaPlacement _at(u8 kind, s16 x, s16 z, s16 yaw) {
    return {.entryId = kind, .x = x, .z = z, .yaw = yaw};
}
// Each kind is used as the entryId of a placement and of a resource. The two must agree, since
// that number is what ties a creature's place to its file and task.
constexpr u8 BEETLE_KIND = 38, CATERPILLAR_KIND = 26, STRANGER_KIND = 13, PAWN_KIND = 20, ROOK_KIND = 23,
             GUNNER_KIND = 57;
/// Under the vault, until it hears her.
constexpr AreaPlacement _beetle(s16 x, s16 z) {
    constexpr u16 ON_CEILING = 20;
    // Height is negative upwards, so -3780 is far above the floor, where the other placements
    // leave y unset.
    return {.entryId = BEETLE_KIND, .mode = ON_CEILING, .x = x, .y = -3780, .z = z};
}
constexpr AreaResource BEETLE = {
    .entryId = BEETLE_KIND, .fileNumber = 38, .taskTable = &gActor03800BlackBeetleTaskDesc};
constexpr AreaResource CATERPILLAR = {
    .entryId = CATERPILLAR_KIND, .fileNumber = 26, .taskTable = &gActor02600MaggotCaterpillarBodyTask};

auto _gBeetlePlacements = placements({_beetle(-2500, 300), _beetle(2500, 3500)});
// One resource serves both beetles, as it is listed by kind and not by creature.
auto _gBeetleResources = resources({BEETLE});
auto _gCaterpillarPlacements = placements({_at(CATERPILLAR_KIND, -2700, 300, 1024)});
auto _gCaterpillarResources = resources({CATERPILLAR});
// The second beetle and the caterpillar stand just where they do in the variants that have them
// without each other.
auto _gBothPlacements = placements({_beetle(2500, 3500), _at(CATERPILLAR_KIND, -2700, 300, 1024)});
auto _gBothResources = resources({BEETLE, CATERPILLAR});
auto _gStrangerPlacements =
    placements({_at(STRANGER_KIND, -2700, 300, 2048), _at(PAWN_KIND, 2500, 3500, 2048)});
auto _gStrangerResources =
    resources({{.entryId = STRANGER_KIND,
                .fileNumber = 13,
                .fileGroupIndex = 3,
                .taskTable = &gActor401300HornedStrangerTaskDesc},
               {.entryId = PAWN_KIND, .fileNumber = 20, .taskTable = gActor102000PawnGolemTasks}});
auto _gRookPlacements =
    placements({_at(ROOK_KIND, -2700, 300, 2048),
                {.entryId = GUNNER_KIND, .variant = 5, .mode = 1, .x = 2500, .z = 3500, .yaw = 2048}});
auto _gRookResources =
    resources({{.entryId = ROOK_KIND, .fileNumber = 23, .taskTable = gActor02300RookGolemTasks},
               {.entryId = GUNNER_KIND,
                .fileNumber = 57,
                .fileGroupIndex = 1,
                .taskTable = gActor05700RookGolemTasks}});

// --- The disc

constexpr s32 STEPS = 4; // until it is set
constexpr u8 VIEW_OF_DISC = 8;
constexpr s32 CAPTION_TURN = 1, CAPTION_ORDER = 2, CAPTION_ORDER_AGAIN = 3;
// The angle the disc is drawn at, shared by the turning task, which moves it, and _drawDisc, which
// reads it. It isn't saved: _act works it out again from the step count before the close-up
// begins.
s32 _gRotationPuzzleAngle;

// This count is all that is kept of the puzzle. It goes from 0 to STEPS, and the resting angle
// follows from it.
s32 _steps() {
    return gameFlagGetNibble(GAME_FLAG_PYRAMID_DISC_STEPS);
}
/// A twelfth of a turn each; set it stands upright.
s32 _restAngle() {
    constexpr s32 TWELFTHS = 12;
    return (FULL_TURN * _steps() - FULL_TURN * STEPS) / TWELFTHS;
}

enum DiscState : s32 { DISC_BEGINS, DISC_TURNS, DISC_TELLS };

// Moves the disc on by one call's worth and, once a twelfth is done, counts the step and decides
// whether to ask again or to tell the order.
void _turnDisc(Task* task) {
    // A twelfth of 4096 is 341.33, rounded up to 342. At 4 a call the 85th call shows 340 and the
    // 86th reaches 344, which ends the turn.
    constexpr s32 SPEED = 4, TWELFTH = 342;
    constexpr s32 SOUND_STOPS = 0x55200004, SOUND_SET = 0x55200005;
    // The countdown field counts upwards here, as the angle turned since the last yes.
    task->killCountdown += SPEED;
    if (task->killCountdown < TWELFTH) {
        _gRotationPuzzleAngle = _restAngle() + task->killCountdown;
        return;
    }
    // The count must go up before the next line, because _restAngle reads it. The disc then snaps
    // to its exact rest: from -1365 it has come to -1025 and is set to -1024.
    gameFlagSetNibble(GAME_FLAG_PYRAMID_DISC_STEPS, _steps() + 1);
    _gRotationPuzzleAngle = _restAngle();
    const bool isSet = _steps() == STEPS;
    sndEvtRequestScriptStart(isSet ? SOUND_SET : SOUND_STOPS);
    if (isSet) {
        captionPlay(CAPTION_ORDER, CAP_PLAYBACK_IN_PLACE);
        task->state = DISC_TELLS;
    } else {
        roomAskAgain(task);
        // Back to the beginning, so that the next yes starts the sound and zeroes the count. Left
        // in DISC_TURNS, with 344 still counted, the next turn would be over at once.
        task->state = DISC_BEGINS;
    }
}

// Lives as long as the close-up. A no ends the view through closeUpEnd, a yes leads through the
// states below, and after the fourth turn the task waits for the caption and ends both the view
// and itself.
void _rotationPuzzleTask(Task* task) {
    constexpr RoomQuestion QUESTION = {.caption = CAPTION_TURN, .no = 12, .refused = closeUpEnd};
    constexpr s32 SOUND_TURNS = 0x55200003;
    // Asked on every call, also while the disc turns, so nothing below runs until she has said
    // yes, nor after roomAskAgain until she says it again.
    if (!roomAsk(task, QUESTION)) {
        return;
    }
    switch (task->state) {
    case DISC_BEGINS:
        // Started in a state of its own that lasts one call; in DISC_TURNS it would be requested
        // anew on each one.
        sndEvtRequestScriptStart(SOUND_TURNS);
        task->killCountdown = 0;
        task->state = DISC_TURNS;
        break;
    case DISC_TURNS:
        _turnDisc(task);
        break;
    case DISC_TELLS:
        gCapPreserveActorControl = 1;
        if (!capIsBusy()) {
            closeUpEnd();
            taskKill(task);
        }
        break;
    }
}
TaskDesc _gRotationPuzzleTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _rotationPuzzleTask);

s32 _act(const DirectionActionRequest& action) {
    constexpr u8 DISC = 1;
    if (action.actionId == DISC) {
        // Set before the close-up, since _drawDisc reads it as soon as view 8 is shown.
        _gRotationPuzzleAngle = _restAngle();
        // A disc that is set gets no close-up and no task, so the count can't go past four.
        if (_steps() == STEPS) {
            captionSay(CAPTION_ORDER_AGAIN, CAPTION_HOLDS_ACTORS);
        } else {
            closeUpBegin(VIEW_OF_DISC);
            roomChildSpawn(_gRotationPuzzleTaskDesc, 0, 0);
        }
    }
    return 0;
}

void _drawDisc(Task*) {
    constexpr s32 HALF = 87, ENTRY = 24;
    constexpr u8 FIRST = 1, LAST = 175;
    constexpr u16 PAGE = 0x8E, PALETTE = 0x3FC0;
    // This runs on every update of the room, but the disc is a separate picture only in its
    // close-up.
    if (gGameSession->location.view != VIEW_OF_DISC) {
        return;
    }
    const s32 sine = rsin(_gRotationPuzzleAngle), cosine = rcos(_gRotationPuzzleAngle);
    // rsin and rcos give 4096 for one, hence the shift by 12. At a rest of -1024 the sine is -4096
    // and the cosine 0, so the corner (-87, -87) goes to (-87, 87): the upper left corner is now
    // at the lower left.
    const auto place = [=](s32 x, s32 y, s16& outX, s16& outY) {
        outX = static_cast<s16>((x * cosine - y * sine) >> 12);
        outY = static_cast<s16>((x * sine + y * cosine) >> 12);
    };
    POLY_FT4* const disc = allocPrim<POLY_FT4>();
    SetPolyFT4(disc);
    // Turns shading off, so the texture keeps its own brightness and the primitive needs no
    // colour.
    SetShadeTex(disc, 1);
    place(-HALF, -HALF, disc->x0, disc->y0);
    place(HALF, -HALF, disc->x1, disc->y1);
    place(-HALF, HALF, disc->x2, disc->y2);
    place(HALF, HALF, disc->x3, disc->y3);
    // From 1 to 175 are 174 texels, as many as the 174 pixels from -87 to 87, so the upright disc
    // is drawn without scaling.
    disc->u0 = disc->u2 = disc->v0 = disc->v1 = FIRST;
    disc->u1 = disc->u3 = disc->v2 = disc->v3 = LAST;
    disc->tpage = PAGE;
    disc->clut = PALETTE;
    addPrim(otEntry(ENTRY), disc);
}

// --- Messages

constexpr RoomLogic _gRoom = {
    .doors = onMessage<openDoors<resolveInVerdance>>, .action = onMessage<_act>, .update = _drawDisc};

constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS, .dustViews = ALL_VIEWS};

} // namespace

ROOM_LOGIC(verdancePyramidRoomTask, _gRoom);

ROOM_EFFECTS(verdancePyramidConfigureEffectsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gVerdancePyramidAreaVariants, {1, _gBeetlePlacements, _gBeetleResources},
              {2, _gCaterpillarPlacements, _gCaterpillarResources}, {3, _gBothPlacements, _gBothResources},
              {4, _gStrangerPlacements, _gStrangerResources}, {11, _gRookPlacements, _gRookResources});
