// Dunmo in his trailer coach. He never walks: scripts play his clips, and his head follows the heroine, by
// himself whenever she looks away.
#include "actors/town_scenes.h"
#include "gameplay/animation/head_aim.h"
#include "main/models/angles.h"
#include "main/models/coord.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "shared/figures/person_parts.h"
#include "shared/figures/walker.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr s32 PARTS = 20;
CY_MODEL("actor_420700", _gDunmoBody, PARTS);
CY_MODEL("actor_420700", _gDunmoHeadHat, 1);
CY_MODEL("actor_420700", _gDunmoShotgun2, 1);
CLIP_LIST(_gClips, "actor_420700", PARTS, //
          _gSaltreachTrailerCoachDunmoAnim01Clip, _gSaltreachTrailerCoachDunmoAnim02Clip,
          _gSaltreachTrailerCoachDunmoAnim03Clip, _gSaltreachTrailerCoachDunmoAnim04Clip,
          _gSaltreachTrailerCoachDunmoIdleClip, // 5
          _gSaltreachTrailerCoachDunmoAnim06Clip, _gSaltreachTrailerCoachDunmoAnim07Clip,
          _gSaltreachTrailerCoachDunmoAnim08Clip, _gSaltreachTrailerCoachDunmoAnim09Clip,
          _gSaltreachTrailerCoachDunmoAnim10Clip, // 10
          _gSaltreachNightMainStreetBodyAnim07Clip, _gSaltreachNightMainStreetBodyAnim08Clip,
          _gSaltreachNightMainStreetBodyAnim09Clip, _gSaltreachTrailerCoachDunmoAnim14Clip,
          _gSaltreachTrailerCoachDunmoAnim15Clip, // 15
          _gSaltreachTrailerCoachDunmoAnim16Clip, _gSaltreachTrailerCoachDunmoAnim17Clip,
          _gSaltreachTrailerCoachDunmoAnim18Clip, _gSaltreachTrailerCoachDunmoAnim19Clip,
          _gSaltreachTrailerCoachDunmoAnim20Clip);
/// Scripts count the clips in banks.
constexpr s32 _gBankStarts[] = {0, 10, 17};
constexpr s32 BLEND_FRAMES = 8;

// The row is a place in the task table at the end: 1 is the hat, 2 the gun. Both tables must
// change together.
constexpr AttachedPart _gParts[] = {
    {.row = 1, .joint = PERSON_HEAD, .depth = 0, .isShown = true},
    {.row = 2, .joint = PERSON_RIGHT_HAND, .hasOwnTextures = true, .isShown = true},
};

// Scripts send these very numbers as commands, and _turnHead stores them as they come.
enum HeadMode : u16 {
    HEAD_BY_ITSELF = 0,
    HEAD_TURNS_TO_HER = 1,
    HEAD_TURNS_BACK = 2, // from wherever it was
    HEAD_TURNS_ASIDE = 3,
};
constexpr u16 TRAILER_COACH = 27 << 8 | 2; // the context of his commands: area and stage
constexpr s32 TURN_PER_FRAME = 128, SLOW_TURN_PER_FRAME = 64;
constexpr s32 LOOK_YAW = 512, LOOK_PITCH = 256;
constexpr VECTOR3 ASIDE = {4467, 0, -1843};

// turned is the weight of the head's aim: 0 leaves the clip's own pose, ONE turns it fully.
struct DunmoWork : Walker<PARTS> {
    u16 head; // HeadMode
    s16 turned;
};

s32 _play(Task* task, const AnimationPlayRequest& request) {
    AnimationPlayRequest numbered = request;
    // Clip 3 of bank 1 becomes 13, and of bank 2 becomes 20. Bank 0 and numbers outside the table
    // leave the clip as it was asked for.
    if (request.source.index > 0 && request.source.index < std::ssize(_gBankStarts)) {
        numbered.animationId += _gBankStarts[request.source.index];
    }
    // Overrides whatever blend the script asked for.
    numbered.blendFrames = BLEND_FRAMES;
    return walkerPlay(task, numbered);
}

s32 _turnHead(Task* task, const ActorCommand& command) {
    // A command for another area or stage is refused before anything is changed.
    if (command.context.key != TRAILER_COACH) {
        return -1;
    }
    DunmoWork& dunmo = workOf<DunmoWork>(task);
    dunmo.head = command.command;
    // Each turn starts from its own end: back from ONE, towards her or aside from 0. At 128 a
    // frame either takes 32 frames. HEAD_BY_ITSELF keeps the weight and goes on from there.
    if (command.command == HEAD_TURNS_BACK) {
        dunmo.turned = ONE;
    } else if (command.command == HEAD_TURNS_TO_HER || command.command == HEAD_TURNS_ASIDE) {
        dunmo.turned = 0;
    }
    return 0;
}

// Multiplies the way from her to him with the direction she faces, the third column of her matrix,
// leaving height out. If she faces along +z and he stands 500 behind, the product is negative: she
// looks away. Exactly sideways gives 0 and doesn't count.
bool _looksAway(const Task* player, const GfxCoord& from) {
    const MATRIX& her = rootOf(player).coord;
    return (from.coord.t[0] - her.t[0]) * her.m[0][2] + (from.coord.t[2] - her.t[2]) * her.m[2][2] < 0;
}

void _updateHead(Task* task, DunmoWork& dunmo) {
    // Restored every frame, since the standstill below would otherwise outlast its cause.
    dunmo.clipRate = ANIMATION_RATE_ONE;
    if (dunmo.head == HEAD_TURNS_ASIDE) {
        dunmo.turned = static_cast<s16>(std::min(dunmo.turned + TURN_PER_FRAME, ONE));
        // A passing coordinate is enough, as the aim needs only a point to turn to in this call.
        GfxCoord aside = {};
        placeAt(aside.coord, ASIDE);
        animationAimHeadAtPoint(task, &aside, LOOK_YAW, LOOK_PITCH, dunmo.turned);
        return;
    }
    // Turning back is the default, for HEAD_TURNS_BACK and for HEAD_BY_ITSELF alike.
    s32 step = dunmo.head == HEAD_TURNS_TO_HER ? TURN_PER_FRAME : -TURN_PER_FRAME;
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // During an event he leaves her alone: the step stays negative and his clip runs on.
    if (dunmo.head == HEAD_BY_ITSELF && player && !gGameSession->eventState) {
        // He holds still as long as he looks at her.
        dunmo.clipRate = dunmo.turned ? 0 : ANIMATION_RATE_ONE;
        // Turning to her at 64 a frame takes 64 frames, twice as long as turning back.
        if (_looksAway(player, rootOf(task))) {
            step = SLOW_TURN_PER_FRAME;
        }
    }
    walkerLookAtPlayer(task, dunmo.turned, step);
}

// The clip poses the whole body first and the head is aimed on top; the other way round the clip
// would overwrite the aim.
void _update(Task* task) {
    walkerUpdate(task);
    _updateHead(task, workOf<DunmoWork>(task));
}

constexpr auto _gMessages = messageTable({
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_play>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<walkerSetDrawFlags>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_turnHead>},
});
constexpr WalkerSpec _gDunmo = {
    .clips = _gClips,
    .parts = _gParts,
    .partTasks = gActor420700DunmoHesketTaskDescriptors,
    .messages = _gMessages,
    .firstClip = 5,
    .shade = WALKER_WITHOUT_SHADOW,
};

} // namespace

// Order counts: _gParts names the hat and the gun by their rows here, and the body comes first.
TaskDesc gActor420700DunmoHesketTaskDescriptors[] = {
    taskRowWithModel(TASK_PRIORITY_PROP, walkerTask<DunmoWork, _gDunmo, _update>, &_gDunmoBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartStay, &_gDunmoHeadHat),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartStay, &_gDunmoShotgun2),
    TASK_ROW_END,
};
