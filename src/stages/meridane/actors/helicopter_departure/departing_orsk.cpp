// Orsk on the landing pad: he shoots once, at what leaps away, then he has a radio in his hand.
#include "gameplay/effects/effect.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/sound/sound.h"
#include "shared/figures/figure.h"
#include "shared/figures/figure_eyes.h"
#include "shared/figures/person_parts.h"
#include "stages/meridane/actors/tower_figures.h"

namespace {

constexpr s32 PARTS = 20;
CY_MODEL("helicopter_departure", _gOrskBody2, PARTS);
CY_MODEL("actor_310600", _gOrskMongoose, 1);
CY_MODEL("helicopter_departure", _gOrskRadio, 1);
CLIP_LIST(_gOrskAnimationSets, "helicopter_departure", PARTS, //
          _gMeridaneHelicopterLandingPadOrskShootClip, _gMeridaneHelicopterLandingPadOrskArriveClip,
          _gMeridaneHelicopterLandingPadOrskDetonatorTalkClip);
constexpr s16 SHOOTS = 1;
FIGURE_EYES("characters/orsk/eyes", _gEyes, 24, 16, 0, 40);

struct OrskWork : Figure<PARTS> {
    s16 aimsFor; // frames of the clip in which he shoots
};

enum Part : u8 { BODY, REVOLVER, RADIO };
constexpr AttachedPart _gParts[] = {
    {.row = REVOLVER, .joint = PERSON_RIGHT_HAND, .depth = 0, .hasOwnTextures = true},
    {.row = RADIO, .joint = PERSON_LEFT_HAND, .hasOwnTextures = true}};

/// The radio is in his hand all the time: he takes away the revolver before it.
s32 _obey(Task* task, const ActorCommand& command) {
    enum : u16 { DRAWS, PUTS_AWAY };
    if (const Task* const revolver = attachedPartOn(task, PERSON_RIGHT_HAND)) {
        u16& flags = revolver->extra.tmd->flags;
        if (command.command == DRAWS) {
            flags &= static_cast<u16>(~TMD_HIDDEN);
        } else if (command.command == PUTS_AWAY) {
            flags |= TMD_HIDDEN;
        }
    }
    return 0;
}

void _shoot(const Task* task) {
    constexpr s32 SOUND = 0x313A0003;
    constexpr SVECTOR MUZZLE = {-30, 440, 140, 0};
    if (const Task* const revolver = attachedPartOn(task, PERSON_RIGHT_HAND)) {
        GfxCoord& root = rootOf(revolver);
        worldCoordPlaySound(&root, SOUND);
        effectSpawn(EFFECT_ACTOR_MUZZLE_FLASH, &root, 0, &MUZZLE);
    }
}

/// He shoots only the first time: the frames go on counting.
void _update(Task* task) {
    constexpr s16 TAKES_AIM_FOR = 16;
    OrskWork& orsk = workOf<OrskWork>(task);
    figureUpdate(task);
    if (orsk.rig.clip == SHOOTS && ++orsk.aimsFor == TAKES_AIM_FOR) {
        _shoot(task);
    }
}

constexpr auto _gOrskMessages =
    messageTable({{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>}}, FIGURE_ANSWERS);
constexpr FigureSpec _gOrsk = {
    .clips = _gOrskAnimationSets,
    .parts = _gParts,
    .partTasks = gHelicopterDepartureOrskTaskDescriptors,
    .eyes = &_gEyes,
    .messages = _gOrskMessages,
    .blendFrames = 6,
    .shadowSize = 768,
    .startsHidden = true,
    .keepsClip = true,
    .isLitAlways = true, // the view is there before him
};

} // namespace

TaskDesc gHelicopterDepartureOrskTaskDescriptors[] = {
    figureRow(figureTask<OrskWork, _gOrsk, _update>, &_gOrskBody2),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartStay, &_gOrskMongoose),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gOrskRadio),
    TASK_ROW_END,
};
