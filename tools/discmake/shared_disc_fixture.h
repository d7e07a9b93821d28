// Discs that many tests read. Each is made once for a build of the program, by the first test that asks for
// it, and lies beside the program. Nobody may write to it.
#pragma once

#include "discmake/disc_builder.h"

#include <string>

/// The folder with disc1 and disc2 of this name, each a .cue and a .bin.
std::string sharedDisc(const std::string& name, void (*add)(DiscBuilder& discs));
/// The discs that discmake writes.
std::string ownDisc();
