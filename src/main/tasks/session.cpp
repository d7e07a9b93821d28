// The running game. It outlives a restart, which clears what it must by itself.
#include "main/tasks/session.h"

namespace {

GameSession _gGameSessionRecord;
GameDebugState _gGameDebugRecord;

} // namespace

GameSession* gGameSession = &_gGameSessionRecord;
GameDebugState* gGameDebugState = &_gGameDebugRecord;

/// The game has no such modes of its own.
void gameDebugApplyInputOverride(s32, u16*) {}
