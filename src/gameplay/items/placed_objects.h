// The things of the rooms: whether each is still there, and the models of those that have one.
#pragma once

#include "gameplay/areas/area.h"

/// The saved game has no place for a thing with a higher number: it could be taken for ever.
constexpr s32 AREA_OBJECTS_PER_STAGE = 64;

inline bool isListEnd(const AreaObjectRoom& room) {
    return static_cast<s32>(room.places.endMark) == -1;
}

/// At the start of a game each thing lies where its place says.
void areaSeedStageObjectStates(s32 stage);
/// An AreaObjectState. A thing's number counts within its stage.
s32 areaGetCurrentObjectState(s32 flagIndex);
/// Sets the state of a thing of the saved location's stage.
void areaSetCurrentObjectState(s32 flagIndex, s32 state);
void areaSetObjectState(s32 flagIndex, s32 state, s32 stage);

/// Shows a thing's model until it is taken.
void areaObjectModelTask(Task* task);
