// The desert chaser of the desert town and the mine mesa: its data, its commands, and where the mesa ends.
// How chasers fight stands in shared/creatures/desert_chaser, what this build adds in chaser_moves.cpp.
#include "actors/actor_00100/actor_00100.h"

#include "actors/strangers.h"
#include "main/disc/cdqueue.h"
#include "main/tasks/is_here.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "port/assets/asset_rows.h"
#include "shared/creatures/desert_chaser/chaser_traits.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/creature_states.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

namespace actor_00100 {

namespace {

CY_MODEL("actor_323000", _gChaserDesertBody, CHASER_PARTS);

#define CLIP_ROW(name) CY_CLIP("actor_400100", _gChaserDesert##name##Clip, CHASER_PARTS);
CHASER_CLIP_LIST(CLIP_ROW)
CHASER_HIT_CLIP_LIST(CLIP_ROW)
#undef CLIP_ROW
CY_CLIP("actor_400100", _gChaserDesertLeapClip, CHASER_PARTS);
CY_CLIP("actor_400100", _gChaserDesertFallClip, CHASER_PARTS);
CY_CLIP("actor_400100", _gChaserDesertDownedHitClip, CHASER_PARTS);
CY_CLIP("actor_400100", _gChaserDesertKnockDownAgainClip, CHASER_PARTS);
// Indexed by ChaserClip, so the order is fixed. The list macros end in a comma, which makes the &
// after them take an address. The assert below checks the number of clips, not their order.
AnimationSet* const _gClips[] = {CHASER_CLIP_LIST(CHASER_CLIP_POINTER) & _gChaserDesertLeapClip,
                                 &_gChaserDesertFallClip,
                                 CHASER_HIT_CLIP_LIST(CHASER_CLIP_POINTER) & _gChaserDesertDownedHitClip,
                                 &_gChaserDesertKnockDownAgainClip};
static_assert(std::size(_gClips) == CHASER_CLIPS);

constexpr s16 _gFlinchShares[] = {0, 1024, 1024, 1024, 2594, 2594, 1072, 1072, 1072, 1072, 1072};

// Pose 6 of the leap back, where both hands raise dust, is also the pose in which leapBack begins
// to move it.
constexpr auto _gCues = chaserCues({
    {.clip = CHASER_LEAP_BACK,
     .pose = 6,
     .dust = {CHASER_HANDS[0], CHASER_HANDS[1]},
     .sound = CHASER_SOUND_CUE_4},
    {.clip = CHASER_LEAP, .pose = 24, .sound = CHASER_SOUND_CUE_F},
});

constexpr ChaserTuning BREEZEWAY_TUNING = {
    .liesFor = 60, .windsUpFor = 60, .roamsFor = 10, .holdsOffFor = 150};

// --- Where the mesa ends

bool _isAtMesaDrop(const VECTOR3& place) {
    // A strip with both ends of x included, open towards lower z: at x 8000 a z of 1459 is on it,
    // 1460 is not. Away from the mesa there is no drop.
    return isOnMesa() && place.vx >= 5441 && place.vx <= 11949 && place.vz < 1460;
}
/// In the corner the edge runs another way.
bool _leadsOverMesaDrop(const VECTOR3& place, s32 yaw) {
    // Half a turn is 2048, so 1281 is about 113 degrees to either side. Past x 11000 positive yaws
    // count only from 1800: 1500 leads over at x 10000 but not at 11500, while -1500 does at both.
    // The room isn't tested here, so _isAtMesaDrop must be asked too.
    return std::abs(yaw) >= 1281 && (place.vx <= 11000 || yaw < 0 || yaw >= 1800);
}

// The position is the ChaserState: burst stands at 3, leapIn at 5, lie at 17. A null marks a state
// for which this build has no function, so nothing may send the chaser there.
constexpr ChaserStateFunc* _gStates[CHASER_STATES] = {
    chaserHide,   waitInView,       doNothing,       burst,          chaserStunned,  leapIn,
    fallOff,      chaserStagger,    chaserTurnRight, chaserTurnLeft, chaserCollapse, hitDown,
    nullptr,      nullptr,          nullptr,         nullptr,        nullptr,        lie,
    nullptr,      nullptr,          chaserKnockDown, burnAway,       nullptr,        nullptr,
    chaserPatrol, nullptr,          nullptr,         nullptr,        chaserPursue,   endLunge,
    chaserThrow,  leapBack,         watch,           chaserSteer,    resumePursuit,  chaserMeetWall,
    rise,         chaserCloseCatch, chaserRoam,
};

// Runs at the end of a frame: a hold-off of 120 is gone after 120 of them. The floor of 0 keeps it
// from turning negative.
void _countHoldOff(Enemy*, Task*, ChaserWork& chaser) {
    chaser.holdOff = std::max<s16>(chaser.holdOff - 1, 0);
}

// Serves for both lists in the build below. A chaser that leaps in is in play for the eye, but
// can't be touched yet.
constexpr ChaserStateSet OUT_OF_PLAY =
    chaserStates(CHASER_IS_HIDDEN, CHASER_BURSTS, CHASER_FALLS_OFF, CHASER_DIES);

constexpr ChaserBuild _gBuild = {
    .clips = chaserMixer(_gClips, CHASER_BLENDS, _gFlinchShares),
    .cues = _gCues.rows,
    .states = _gStates,
    .unseen = OUT_OF_PLAY,
    .untouched = OUT_OF_PLAY | chaserStates(CHASER_LEAPS_IN),
    .callsOthers = true,
    .logsCatches = true,
    .endFrame = _countHoldOff,
    .isAtEdge = _isAtMesaDrop,
    .leadsOverEdge = _leadsOverMesaDrop,
};

// --- Commands

constexpr u16 COMMANDS_MESA = 260, COMMANDS_BREEZEWAY = 5634, COMMANDS_MAIN_STREET = 514;
constexpr s32 SOUND_BREEZEWAY = 0x52160009;

void _moveTo(GfxCoord& root, const LeapPlace& place) {
    placeAt(root.coord, place.x, 0, place.z);
    faceYaw(root, place.yaw);
}

// Attack rouses only a chaser that patrols or steers; in another state it changes nothing. Both
// hold-offs overwrite what is left of an earlier one, so a pursuit cuts 150 frames down to 90.
void _obeyOthers(ChaserWork& chaser, u16 command) {
    switch (command) {
    case CHASER_COMMAND_ATTACK:
        if (chaser.state == CHASER_PATROLS) {
            chaser.become(CHASER_ROAMS);
        } else if (chaser.state == CHASER_STEERS) {
            chaser.become(CHASER_RESUMES);
        }
        break;
    case CHASER_COMMAND_HOLD_OFF:
        chaser.holdOff = chaser.tuning.holdsOffFor;
        break;
    case CHASER_COMMAND_PURSUIT:
        chaser.holdOff = 90;
        break;
    }
}

void _obeyMesa(Task* task, ChaserWork& chaser, u16 command) {
    if (command == 0) {
        chaser.become(CHASER_IS_HIDDEN);
    } else if (command == 1) {
        // It must stand in its place before it leaps, since leapIn runs straight ahead from where
        // the root is and faces.
        _moveTo(rootOf(task), mineMesaChooseLeap());
        chaser.become(CHASER_LEAPS_IN);
    }
}

void _obeyBreezeway(Task* task, ChaserWork& chaser, u16 command) {
    if (command == 0) {
        chaser.become(CHASER_IS_HIDDEN);
    } else if (command == 2) {
        Enemy* const enemy = enemyOf(task);
        enemySound(enemy, SOUND_BREEZEWAY, rootOf(task));
        chaser.clips.restart(CHASER_WINDUP);
        // Animated twice, as in the first frame of _lookAtHer, so that the pursuit starts out of
        // the wind-up.
        chaserAnimate(enemy, task, chaser);
        chaserAnimate(enemy, task, chaser);
        chaser.become(CHASER_PURSUES);
        chaser.tuning = BREEZEWAY_TUNING;
    }
}

void _obeyMainStreet(Task* task, ChaserWork& chaser, u16 command) {
    if (command == 0) {
        chaser.become(CHASER_IS_HIDDEN);
    } else if (command == 2) {
        _moveTo(rootOf(task), {-2198, 1455, -1012});
        chaser.become(CHASER_ROAMS);
    }
}

// The context key tells whose numbers these are: 1 leaps in on the mesa and means nothing in the
// breezeway. 1 is returned for other chasers' commands alone; rooms and unknown keys get 0.
s32 _applyCommand(Task* task, const ActorCommand& command) {
    ChaserWork& chaser = workOf<ChaserWork>(task);
    switch (command.context.key) {
    case CHASER_COMMANDS:
        _obeyOthers(chaser, command.command);
        return 1;
    case COMMANDS_MESA:
        _obeyMesa(task, chaser, command.command);
        break;
    case COMMANDS_BREEZEWAY:
        _obeyBreezeway(task, chaser, command.command);
        break;
    case COMMANDS_MAIN_STREET:
        _obeyMainStreet(task, chaser, command.command);
        break;
    }
    return 0;
}

s32 _ignore() {
    return 0;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_applyCommand>},
    {2015, onMessage<_ignore>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<actorMsgSetVisibility<ChaserWork, CHASER_PATROLS>>},
    {ACTOR_MESSAGE_IS_PRESENT, onMessage<actorMsgIsPresent>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceRecordYaw<ChaserWork>>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- The states of its task

/// By the variant of its placement.
s16 _firstState(s32 variant) {
    switch (variant) {
    case 1:
        return CHASER_IS_HIDDEN;
    case 2:
        return CHASER_STEERS;
    case 3:
        return CHASER_LEAPS_IN;
    default:
        return CHASER_PATROLS;
    }
}

/// The main street's chaser comes with sounds and textures of its own.
void _loadMainStreetFile() {
    constexpr u8 MAIN_STREET = 24, FILE = 49;
    const GameLocationKey& here = gGameSession->location;
    // By day and by night the key carries the current stage, so the same file number is asked for
    // under either one.
    if ((here.stage == STAGE_SALTREACH || here.stage == STAGE_SALTREACH_NIGHT) && here.area == MAIN_STREET) {
        const FsFileLoadKey key = {.fileIndex = FILE, .fileGroup = MAIN_STREET, .stage = here.stage};
        const CdCmdFileLoadArgs args = {.fileIdHundreds = static_cast<u8>(gGameSession->spriteVariant)};
        cdCmdEnqueue(CD_CMD_LOAD_FILE, &key, &args);
    }
}

void _spawn(Enemy* enemy, Task* task) {
    // Without its work there is nothing to set up, and the task's state is not raised.
    ChaserWork* const chaser = chaserSpawn(enemy, task, _gBuild);
    if (!chaser) {
        return;
    }
    // Bits 16 to 19 hold the variant: 0x20000 gives 2, which steers, and 0 gives a patrol.
    chaser->state = _firstState(task->spawnArg1.unsignedValue >> 16 & 15);
    task->msgTable = _gMessages;
    _loadMainStreetFile();
    raiseMesaWalls();
    task->state++;
}

// _spawn and _end each raise the task's state by one, so the order here is the order of its life.
constexpr EnemyTaskFunc _gTaskStates[] = {_spawn, chaserUpdate, chaserLeave, enemyDestroy};

} // namespace

bool isOnMesa() {
    return isHere(STAGE_SHELTER, area::MineMesa);
}

void raiseMesaWalls() {
    if (isOnMesa()) {
        mineMesaBuildWalls(2000);
    }
}

} // namespace actor_00100

TaskDesc gActor00100DesertChaserTaskDesc =
    unseenAtFirst(creatureRow<actor_00100::_gTaskStates>(&actor_00100::_gChaserDesertBody));
