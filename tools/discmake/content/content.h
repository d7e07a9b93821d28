// What is on the discs that we make. A content source is one file in this folder that registers a function:
//
//     void _addTitle(DiscBuilder& discs) {
//         discs.addChunk(TITLE_FILE, imageChunk(640, 0, 64, 256, pixels));
//         discs.addFile({.archive = 0, .file = 40101}, SectorRun(sequence));
//     }
//     const DiscContent _gTitle(_addTitle);
//
// Single arrays are registered with array_content.h.
#pragma once

#include "discmake/chunks.h"
#include "discmake/disc_builder.h"

#include <source_location>

/// Sources work side by side, each with a builder of its own. What they made is joined kind after kind: rooms
/// paint over parts of the shared pages, and movies and scenes take most of the time.
enum class ContentKind : u8 { SHARED_PAGES, FILES, STREAMS };

struct DiscContent {
    explicit DiscContent(void (*add)(DiscBuilder& discs), ContentKind kind = ContentKind::FILES,
                         const std::source_location& from = std::source_location::current());
};

// Files to which several sources add their chunks.

/// The title, and what every menu needs: picture, fonts, panels, palettes, the common sounds.
constexpr DiscPlace TITLE_FILE = {.archive = 0, .file = 1};
/// What every game loads at its start: the pictures of effects.
constexpr DiscPlace GAME_FILE = {.archive = 0, .file = 0};
/// The area in which a new game begins: area 20 of stage 1, variant 1.
constexpr DiscPlace START_AREA_FILE = {.archive = 1, .folder = 2001, .file = 0};

/// Adds everything: the content of both discs.
void contentAddAll(DiscBuilder& discs);
/// All but the streams: enough to look at rooms and figures.
void contentAddFiles(DiscBuilder& discs);

/// The arrays that the game's modules declare, with the table that tells where they lie (arrays.cpp).
void contentAddArrays(DiscBuilder& discs);
