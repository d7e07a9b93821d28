// What the tasks of all companions do alike: how they begin, and what surrounds a frame's own doings.
#pragma once

#include "gameplay/heroine/player_actor_states.h"
#include "main/tasks/messages.h"

/// Scripts ask him what they ask the heroine. What isn't here is answered with 0, and changes nothing: he
/// climbs no stairs, counts no steps and poses for nobody.
extern const TaskMessageEntry gCompanionMessages[];
/// The first rows are for people: blows, and faces. The dog's table begins behind them.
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
/// Moves him out of walls and floor, after the frame's collision. His probe looks ahead, or where he searches
/// a way.
void companionMeetRoom(Task* task, const CompanionBody& body);
/// Forgets what he touched, and draws his shadow.
void companionEndFrame(Task* task, const CompanionBody& body);

/// True when a blow has hit him; `hitRegion` tells where.
bool companionTakesHit(Task* task);
/// What each of them does behind his state: his clip goes on, and moves him.
void companionTickBody(Task* task);
/// Ends each frame of those who have hit points.
void companionFallWithoutStrength(Task* task);
/// A frame of GAME_ACTOR_MODE_SCRIPTED, for people.
void companionTickScripted(Task* task);
/// A frame of GAME_ACTOR_MODE_DAMAGE, for one who gets up again when the hit's clip has ended.
void companionTickHit(Task* task);
