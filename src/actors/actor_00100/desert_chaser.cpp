// The desert chaser of the desert town and the mine mesa: its data, its commands, and where the mesa ends.
// How chasers fight stands in shared/creatures/desert_chaser, what this build adds in chaser_moves.cpp.
#include "actors/actor_00100/actor_00100.h"

#include "main/disc/cdqueue.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/actor/messages.h"
#include "shared/actor/on_message.h"
#include "stages/shelter/rooms.h"

#include <cstdlib>
#include <iterator>

namespace actor_00100 {

namespace {

CY_MODEL("actor_323000", _gChaserDesertBody, CHASER_PARTS);

// clang-format off
#define CHASER_CLIP_LIST(CLIP)                                                                               \
    CLIP(Walk) CLIP(Idle) CLIP(Windup) CLIP(Lunge) CLIP(LungeEnd) CLIP(Throw) CLIP(LeapBack) CLIP(Steer)      \
    CLIP(ResumePursuit) CLIP(FlinchLight) CLIP(KnockDown) CLIP(Anim11) CLIP(Rise) CLIP(Leap) CLIP(Fall)       \
    CLIP(Flinch) CLIP(Stagger) CLIP(TurnRight) CLIP(TurnLeft) CLIP(Death) CLIP(DownedHit) CLIP(KnockDownAgain)
// clang-format on
#define CLIP_ROW(name) CY_CLIP("actor_400100", _gChaserDesert##name##Clip, CHASER_PARTS);
#define CLIP_POINTER(name) &_gChaserDesert##name##Clip,
CHASER_CLIP_LIST(CLIP_ROW)
AnimationSet* const _gClips[] = {CHASER_CLIP_LIST(CLIP_POINTER)};
static_assert(std::size(_gClips) == CHASER_CLIPS);

constexpr ClipBlend _gBlends[] = {
    {CHASER_WALK, CHASER_WINDUP, 5},
    {CHASER_WALK, CHASER_TURN_RIGHT, 4},
    {CHASER_WALK, CHASER_TURN_LEFT, 4},
    {CHASER_IDLE, CHASER_WINDUP, 5},
    {CHASER_WINDUP, CHASER_LUNGE, 3},
    {CHASER_LUNGE_END, CHASER_WALK, 5},
    {CHASER_THROW, CHASER_WALK, 5},
    {CHASER_THROW, CHASER_THROW, 6},
    {CHASER_THROW, CHASER_LEAP_BACK, 6},
    {CHASER_LEAP_BACK, CHASER_WALK, 5},
    {CHASER_LEAP_BACK, CHASER_WINDUP, 5},
    {CHASER_LEAP_BACK, CHASER_THROW, 6},
    {CHASER_LEAP_BACK, CHASER_LEAP_BACK, 6},
    {CHASER_RESUME_PURSUIT, CHASER_WALK, 5},
    {CHASER_RESUME_PURSUIT, CHASER_WINDUP, 5},
    {CHASER_RISE, CHASER_WALK, 5},
};

/// How much of a flinch each part shows, from the root on.
constexpr s16 _gFlinchShares[] = {0, 1024, 1024, 1024, 2594, 2594, 1072, 1072, 1072, 1072, 1072};
constexpr TurnedJoint _gLookingJoints[] = {{CHASER_CHEST, 3}, {CHASER_NECK, 3}, {CHASER_HEAD, 2}};
constexpr TurnedJoint _gWaistJoints[] = {{CHASER_WAIST, -1}};

// Dust below a hand and below a foot.
constexpr CueDust _hand(u8 joint, u32 look) {
    return {joint, {0, 700, 0, 0}, look};
}
constexpr CueDust _foot(u8 joint, u32 look) {
    return {joint, {0, 600, 0, 0}, look};
}
constexpr CueDust RIGHT_HAND = _hand(CHASER_RIGHT_HAND, 0x80003200),
                  LEFT_HAND = _hand(CHASER_LEFT_HAND, 0x80003200),
                  RIGHT_FOOT = _foot(CHASER_RIGHT_FOOT, 0x80003200),
                  LEFT_FOOT = _foot(CHASER_LEFT_FOOT, 0x80003200);
constexpr PoseCue _gCues[] = {
    {.clip = CHASER_WALK,
     .pose = 6,
     .dust = {_foot(CHASER_RIGHT_FOOT, 0x80002220), _hand(CHASER_RIGHT_HAND, 0x80002120)},
     .sound = CHASER_SOUND_STEP_1},
    {.clip = CHASER_WALK,
     .pose = 9,
     .dust = {_foot(CHASER_LEFT_FOOT, 0x80002280), _hand(CHASER_LEFT_HAND, 0x80002120)},
     .sound = CHASER_SOUND_STEP_2},
    {.clip = CHASER_LUNGE, .pose = 8, .sound = CHASER_SOUND_CUE_3},
    {.clip = CHASER_LUNGE, .pose = 12, .sound = CHASER_SOUND_CUE_4},
    {.clip = CHASER_LEAP_BACK,
     .pose = 12,
     .dust = {_foot(CHASER_LEFT_FOOT, 0x80004480), _foot(CHASER_RIGHT_FOOT, 0x80004480)},
     .sound = CHASER_SOUND_CUE_11},
    {.clip = CHASER_LEAP_BACK, .pose = 6, .dust = {LEFT_HAND, RIGHT_HAND}, .sound = CHASER_SOUND_CUE_4},
    {.clip = CHASER_KNOCK_DOWN, .pose = 10, .dust = {{0, {}, 0x80004A00}}, .sound = CHASER_SOUND_CUE_5},
    {.clip = CHASER_LEAP, .pose = 24, .sound = CHASER_SOUND_CUE_F},
    {.clip = CHASER_TURN_RIGHT, .pose = 14, .dust = {RIGHT_FOOT, LEFT_FOOT}, .sound = CHASER_SOUND_STEP_2},
    {.clip = CHASER_TURN_RIGHT, .pose = 10, .dust = {RIGHT_HAND, RIGHT_FOOT}, .sound = CHASER_SOUND_STEP_1},
    {.clip = CHASER_TURN_RIGHT, .pose = 6, .dust = {LEFT_HAND, RIGHT_HAND}, .sound = CHASER_SOUND_STEP_1},
    {.clip = CHASER_TURN_LEFT, .pose = 6, .dust = {LEFT_HAND, RIGHT_HAND}, .sound = CHASER_SOUND_STEP_1},
    {.clip = CHASER_TURN_LEFT, .pose = 14, .dust = {RIGHT_FOOT, LEFT_FOOT}, .sound = CHASER_SOUND_STEP_2},
    {.clip = CHASER_TURN_LEFT, .pose = 9, .dust = {LEFT_HAND, LEFT_FOOT}, .sound = CHASER_SOUND_STEP_1},
};

constexpr DamageAttack _gAttacks[] = {
    {.power = 30}, {.power = 30}, {.power = 18}, {.power = 18}, {.power = 65535}};
constexpr EnemyParams _gParams = {
    .attacks = _gAttacks,
    .hpMax = 200,
    .exp = 75,
    .bp = 50,
    .mp = 4,
    .critChance = 100,
    .buildupSteps = 10,
    .damageOverTimeChance = 100,
};

constexpr ChaserTuning _gTunings[] = {
    {.liesFor = 40, .windsUpFor = 26, .roamsFor = 10, .holdsOffFor = 120},
    {.liesFor = 20, .windsUpFor = 18, .roamsFor = 10, .holdsOffFor = 120},
    {.liesFor = 60, .windsUpFor = 36, .roamsFor = 10, .holdsOffFor = 150},
};
constexpr ChaserTuning BREEZEWAY_TUNING = {
    .liesFor = 60, .windsUpFor = 60, .roamsFor = 10, .holdsOffFor = 150};

// --- Where the mesa ends

bool _isAtMesaDrop(const VECTOR3& place) {
    return isOnMesa() && place.vx >= 5441 && place.vx <= 11949 && place.vz < 1460;
}
/// In the corner the edge runs another way.
bool _leadsOverMesaDrop(const VECTOR3& place, s32 yaw) {
    return std::abs(yaw) >= 1281 && (place.vx <= 11000 || yaw < 0 || yaw >= 1800);
}

constexpr ChaserStateFunc _gStates[CHASER_STATES] = {
    hide,         waitInView,       doNothing,       burst,          chaserStunned,  leapIn,
    fallOff,      chaserStagger,    chaserTurnRight, chaserTurnLeft, chaserCollapse, hitDown,
    nullptr,      nullptr,          nullptr,         nullptr,        nullptr,        lie,
    nullptr,      nullptr,          chaserKnockDown, burnAway,       nullptr,        nullptr,
    chaserPatrol, nullptr,          nullptr,         nullptr,        chaserPursue,   endLunge,
    chaserThrow,  leapBack,         watch,           chaserSteer,    resumePursuit,  meetWall,
    rise,         chaserCloseCatch, chaserRoam,
};

constexpr ChaserBuild _gBuild = {
    .clips = {.clips = _gClips,
              .blends = _gBlends,
              .mixed = _gFlinchShares,
              .slowdown = 3,
              .look = {.joints = _gLookingJoints, .limit = 1280, .rate = 113},
              .waist = {.joints = _gWaistJoints, .limit = 512, .rate = 12}},
    .cues = _gCues,
    .params = &_gParams,
    .states = _gStates,
    .isAtEdge = _isAtMesaDrop,
    .leadsOverEdge = _leadsOverMesaDrop,
};

// --- Commands

constexpr u16 COMMANDS_MESA = 260, COMMANDS_BREEZEWAY = 5634, COMMANDS_MAIN_STREET = 514;
constexpr s32 SOUND_BREEZEWAY = 0x52160009;

void _moveTo(GfxCoord& root, const LeapPlace& place) {
    root.coord.t[0] = place.x;
    root.coord.t[1] = 0;
    root.coord.t[2] = place.z;
    chaserFace(root, place.yaw);
}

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

/// By the mode of its placement.
s16 _firstState(s32 mode) {
    switch (mode) {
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
    if ((here.stage == 2 || here.stage == 3) && here.area == MAIN_STREET) {
        const FsFileLoadKey key = {.fileIndex = FILE, .fileGroup = MAIN_STREET, .stage = here.stage};
        const CdCmdFileLoadArgs args = {.fileIdHundreds = static_cast<u8>(gGameSession->spriteVariant)};
        cdCmdEnqueue(CD_CMD_LOAD_FILE, &key, &args);
    }
}

void _spawn(Enemy* enemy, Task* task) {
    if (!chaserBegin(enemy, task, _gBuild)) {
        return;
    }
    ChaserWork& chaser = workOf<ChaserWork>(task);
    const u32 spawned = task->spawnArg1.unsignedValue, variant = spawned & 15;
    chaser.state = _firstState(spawned >> 16 & 15);
    chaser.tuning = _gTunings[variant < std::size(_gTunings) ? variant : 0];

    // It patrols from where it stands to a place 5000 units ahead.
    const MATRIX& root = rootOf(task).coord;
    chaser.waypoints[0] = {static_cast<s16>(root.t[0]), 0, static_cast<s16>(root.t[2]), 0};
    chaser.waypoints[1] = {static_cast<s16>(root.t[0] + (root.m[0][2] * 5000 >> 12)), 0,
                           static_cast<s16>(root.t[2] + (root.m[2][2] * 5000 >> 12)), 0};
    task->msgTable = _gMessages;
    _loadMainStreetFile();
    raiseMesaWalls();
    task->state++;
}

constexpr EnemyTaskFunc _gTaskStates[] = {_spawn, chaserUpdate, chaserLeave, enemyDestroy};

/// Its states make the buffer when it is first seen.
constexpr TaskDesc _row() {
    TaskDesc row = taskRowWithModel(TASK_PRIORITY_CREATURE, enemyTask<_gTaskStates>, &_gChaserDesertBody);
    row.header.fields.flags |= TASK_DESC_SKIP_AUTO_MODEL_BUFFER;
    return row;
}

} // namespace

bool isOnMesa() {
    return gGameSession->location.stage == 4 && gGameSession->location.area == 1;
}

void raiseMesaWalls() {
    if (isOnMesa()) {
        mineMesaBuildWalls(2000);
    }
}

} // namespace actor_00100

TaskDesc gActor00100DesertChaserTaskDesc = actor_00100::_row();
