// What the incinerator's scenes put up: a glutton that only shows itself, and the halves of a door.
//
//     Task* const glutton = stageGlutton(scene);
//     stagePlace(glutton, {-5000, 0, -2450});
//     stageShow(glutton, true);
//
// All of it ends with its scene.
#pragma once

#include "shared/creatures/glutton/glutton.h"
#include "shared/scene/scene_task.h"

namespace incinerator_stage {

/// Hidden at first, and null when memory is out: the others take that.
Task* stageGlutton(Task* scene, s16 yaw);
/// `depth` is its place in the ordering table.
Task* stageDoor(Task* scene, TaskDesc& half, s8 depth);
/// Takes it away, and forgets it.
void stageEnd(Task*& thing);

void stageShow(Task* thing, bool isShown);
void stagePlace(Task* thing, const VECTOR3& place);
void stagePlay(Task* glutton, glutton::Clip clip, s32 blendFrames = 0);
/// Presses it together from both sides: ONE is as wide as it is.
void stageSqueeze(Task* glutton, s16 width);

/// A half reaches so far out of its wall, of the `whole`, along its x axis.
void stageSlide(Task* door, s16 yaw, s32 reach, s32 whole);

/// The room and the pad tremble.
void stageShake();

/// A row for stageDoor().
void stageDoorTask(Task* task);

/// Messages of the room's commands: the real glutton hides meanwhile, comes in, or lies melted.
enum GluttonCommand : u16 { GLUTTON_HIDES = 0, GLUTTON_COMES_IN = 1, GLUTTON_IS_MELTED = 19 };
void stageTellGlutton(s32 command);

// --- What ends with the glutton. Scenes and their skip scripts both ask for it; it happens once.

/// What she does then, by number.
enum HerEndingClip : s32 { SHE_LOOKS_DOWN = 1, SHE_TURNS_AWAY, SHE_SHIELDS_HER_FACE, SHE_LISTENS };
extern SceneClips gHerEndingClips;

struct Ending {
    bool isBattleOver, isAlarmHeard;
};
void stageEndBattle(Ending& ending);
void stageSoundAlarm(Ending& ending);

} // namespace incinerator_stage
