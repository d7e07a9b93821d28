// The running game. It outlives a restart, which clears what it must by itself.
#include "main/tasks/session.h"

#include "gameplay/heroine/player_place.h"

namespace {

GameSession _gGameSessionRecord;
GameDebugState _gGameDebugRecord;

} // namespace

GameSession* gGameSession = &_gGameSessionRecord;
GameDebugState* gGameDebugState = &_gGameDebugRecord;
MATRIX* gHostPlayerCoordMtx;

/// The game has no such modes of its own.
void gameDebugApplyInputOverride(s32, u16*) {}
