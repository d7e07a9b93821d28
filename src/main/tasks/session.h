// The running game: cleared to zeros with every new game, never saved.
#pragma once

#include "main/saves/savedata.h"
#include "main/tasks/task_types.h"

/// flowFlags
constexpr u8 GAME_SESSION_FLOW_SKIP_ENDING_MUSIC = 0x01;
constexpr u8 GAME_SESSION_FLOW_KEEP_AREA_MUSIC = 0x02; // after a battle
constexpr u8 GAME_SESSION_FLOW_LOAD_ENDING_MUSIC_ONLY = 0x04;
/// Together with GAME_SESSION_FLOW_REEQUIP_WEAPON: a scene takes the heroine over when the battle ends.
constexpr u8 GAME_SESSION_FLOW_HIDE_REEQUIPPED_WEAPON = 0x40;
constexpr u8 GAME_SESSION_FLOW_REEQUIP_WEAPON = 0x80; // without her last reload
/// restartMode
constexpr u8 GAME_SESSION_RESTART_PRESERVE_DISPLAY = 3;
constexpr u8 GAME_SESSION_RESTART_ENDING = 255;

struct GameSession {
    GameLocationKey location; // what is loaded; where she shall be: McSaveState::location
    Task* ptrSlots[16];

    u8 eventState; // non-zero while an event runs
    u8 uiOpen;     // 1 while a menu is open
    u8 cutsceneHold;
    u8 sceneUpdatesPaused;
    u8 viewReady;
    u8 viewDirty;
    u8 roomObjsDirty;
    u8 freezeRoomObjs;
    s32 sceneClock;
    s16 spawnPhase[2];
    s16 enemyCullZone;

    u8 evtSkipped;
    u8 skipEventIntro;
    u8 hideHud;
    u8 flowFlags;
    u8 restartMode;
    u8 deathVariant;
    s16 deathSoundCountdown; // only written, as by the console's game
    s16 deathFadeFrames;
    s16 deathRestartDelay;
    u8 suppressDeathChecks;
    u8 suppressViewTriggers;

    u8 padScriptFlags;
    u16 padHeld, padPressed, padReleased; // logical buttons
    u8 battleResetPending;
    u8 dirActionBusy;

    s32 loadedSndId;
    s8 loadedCharacterId;
    s8 companionType;
    u16 spriteVariant;
    s32 bossPartsHpSum;
    s16 waterY;

    u8 incineratorRoomGroup, incineratorDescentPhase, incineratorExitPhase;
    u8 eventRoomIndex;

    // The console's own: nothing reads them here.
    s8 hudShakeY;
    u8 applySaveVariant;
    u16 sceneImageSlotFlags[3]; // cleared when something else takes an actor buffer
    u16 field_4E;
    s32 unknown_138;
};

extern GameSession* gGameSession;

struct GameDebugState {
    u8 inputOverrideMode;
    u8 hideHud;
};
extern GameDebugState* gGameDebugState;
/// Rewrites the buttons as a debug mode wants them.
void gameDebugApplyInputOverride(s32 mode, u16* buttons);
