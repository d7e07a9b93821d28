// A saved game of our own disc, continued in a process of its own.
#pragma once

#include "port/start/game_process_fixture.h"

class ContinuedGame : public GameProcess {
public:
    /// The game of this name, from the list in saved_games.cpp; `folder` is for this one alone. The heroine
    /// is in its room.
    ContinuedGame(const std::string& name, const std::string& folder);
};
