// Discs that many tests read. Each is made once for a build of the program, by the first test that asks for
// it, and lies beside the program. Nobody may write to it.
#pragma once

#include "discmake/disc_builder.h"

#include <string>
#include <vector>

/// The folder with disc1 and disc2 of this name, each a .cue and a .bin.
std::string sharedDisc(const std::string& name, void (*add)(DiscBuilder& discs));
/// Whatever else takes long to make, read by all tests but the first one.
using SharedArrays = std::vector<std::vector<u8>>;
SharedArrays sharedArrays(const std::string& name, SharedArrays (*make)());
/// The discs that discmake writes.
std::string ownDisc();
/// As ownDisc(), without movies and scenes: it is there much sooner.
std::string ownFiles();
