// The running game and the records of its saves. They outlive a restart, which clears what it must by itself.
#include "main/session.h"

namespace {

GameSession _gGameSessionRecord;
GameDebugState _gGameDebugRecord;

} // namespace

GameSession* gGameSession = &_gGameSessionRecord;
GameDebugState* gGameDebugState = &_gGameDebugRecord;

McSaveData gMcSaveData[2];
PlayerStatus gPlayerStatus;
GameFlagMeridaneBank gGameFlagMeridaneBanks[2];
GameFlagSaltreachBank gGameFlagSaltreachBanks[2];
GameFlagSaltreachNightBank gGameFlagSaltreachNightBanks[2];
GameFlagMineShelterBank gGameFlagMineShelterBanks[2];
GameFlagVerdanceBank gGameFlagVerdanceBanks[2];
GameFlagNibbleBank gGameFlagNibbleBanks[2];
