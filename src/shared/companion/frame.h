// What the tasks of all companions do alike: how they begin, and what surrounds a frame's own doings.
#pragma once

#include "gameplay/heroine/player_actor_states.h"
#include "main/tasks/messages.h"

/// Scripts ask him what they ask the heroine. What isn't here is answered with 0, and changes nothing: he
/// climbs no stairs, counts no steps and poses for nobody.
extern const TaskMessageEntry gCompanionMessages[];
/// Behind so many rows begins what the dog answers. No bite harms him, and his face doesn't move.
constexpr s32 COMPANION_MESSAGES_OF_PEOPLE = 6;

struct CompanionBody {
    const TaskMessageEntry* messages;
    s16 clipSlots; // one for each part
    std::span<const PlayerActorSphere> spheres;
    s32 keyFlags = 0;
    bool givesWay = false; // pushed from two sides he stays where he was
    s32 shadowPart = 0;
};

/// His task: its first frame, then all others, until somebody sets PLAYER_ACTOR_WORK_ENDS.
void companionRunTask(Task* task, TaskFunc begin, TaskFunc update);

void companionBegin(Task* task, const CompanionBody& body);
/// After the frame's collision: out of walls and floor. His probe looks ahead, or where he searches a way.
void companionMeetRoom(Task* task, const CompanionBody& body);
/// What he touched is forgotten, and his shadow drawn.
void companionEndFrame(Task* task, const CompanionBody& body);

/// Feels for a blow. True when one has hit him; `hitRegion` tells where.
bool companionTakesHit(Task* task);
/// What all of them do behind their state: the clip goes on, and with it he does.
void companionTickBody(Task* task);
/// The last thing in each frame of those who have hit points.
void companionFallWithoutStrength(Task* task);
/// GAME_ACTOR_MODE_SCRIPTED, for people.
void companionTickScripted(Task* task);
/// GAME_ACTOR_MODE_DAMAGE, for who gets up again when the hit's clip has ended.
void companionTickHit(Task* task);
