// The music of the stages: which song belongs to a room, and how it follows the last one.
#pragma once

#include "main/tasks/task_types.h"
#include "vantic/types.h"

enum StageMusicStartMode : u8 {
    STAGE_MUSIC_START = 0,
    STAGE_MUSIC_START_LOAD = 1, // ends the old song and only loads
    STAGE_MUSIC_START_AT_ONCE = 2,
    STAGE_MUSIC_START_RECORD = 3, // loads; somebody else starts it
};
constexpr u8 STAGE_MUSIC_NONE = 255;
/// In column 0: the area has the stage's ambience.
constexpr u8 STAGE_MUSIC_AMBIENCE = 128;

struct StageMusicEntry {
    u8 sequenceId; // 0 where the disc has no row
    StageMusicStartMode startMode;
};
static_assert(sizeof(StageMusicEntry) == 2);

/// The task's first spawn argument.
enum StageMusicRequest : s32 {
    STAGE_MUSIC_REQUEST_ROOM = 0,
    STAGE_MUSIC_REQUEST_COUNTDOWN = 2,
    STAGE_MUSIC_REQUEST_LOAD_ONLY = 3,
};

/// For whoever spawns the task.
struct StageMusicParams {
    u16 fadeOutTicks;
    u16 field_2;
};
extern StageMusicParams gStageMusicParams;
extern TaskDesc gStageMusicTaskDesc[2];
/// 0 while a selection is carried out, then 255.
extern u8 gStageMusicLoadState;
/// Set by rooms that started a song of their own.
extern u8 gStageRoomMusicSequence;
/// The row of the stage's battle and countdown songs.
extern u8 gStageCountdownMusicEntry;
/// For scripts.
inline void stageMusicChooseBattleSong(s32 entry) {
    gStageCountdownMusicEntry = static_cast<u8>(entry);
}

constexpr s32 STAGE_MUSIC_AREAS = 64;
constexpr s32 STAGE_MUSIC_COUNTDOWN_ROWS = 20;
constexpr s32 MERIDANE_MUSIC_ROWS = 21 * 8;
/// By area, 8 columns each.
extern StageMusicEntry gMeridaneStageAreaMusicEntries[MERIDANE_MUSIC_ROWS];
extern StageMusicEntry gMeridaneStageCountdownMusicEntries[STAGE_MUSIC_COUNTDOWN_ROWS];

/// The column of an area's row for a point of the story.
u8 stageMusicSelectColumn(s32 stage, s32 sceneEvent, s32 sceneEventBase);
void stageMusicRequestAreaStart(s32 fadeInTicks);
/// After a battle. A song that only a scene begins was the battle's own, and doesn't come back.
void stageMusicRequestAreaReturn(s32 fadeInTicks);
void stageMusicRequestAreaStop(s32 fadeOutTicks);
void stageMusicUpdateAreaAmbient();
/// When its bank goes, the ambience ends; it begins again with the next bank.
void stageMusicForgetAmbience();
/// After the sound services began anew: what was asked of them is gone.
void stageMusicForgetRequests();
void _stageMusicTask(Task* task);
