// The range where a creature lives: for those that know their room, and for bosses. A test goes there as a
// player does, lets the fight begin, and measures from the places where she stands in turn:
//
//     TEST_F(RangeOfStalkers, Ivory) {
//         begin(placeIn(STAGE_SHELTER, area::MineSecretPassage, {.view = 2}));
//         measure({.name = "IvoryStalker", .posts = {{3500, 3300}, {7800, 3400}}});
//     }
#pragma once

#include "actors/range_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

struct RangePost {
    s32 x, z;
    s32 below = -1000; // the floor lies below this height
};
struct RangeVisitRow {
    const char* name;
    std::vector<RangePost> posts = {};
    /// In place of those, for whoever only fights before him.
    RangePost (*postBy)(size_t turn) = nullptr;
    std::vector<RangeExcuse> excuses = {};
    std::vector<const char*> grabs = {};
    /// Who fights; null for the first one that the room has placed.
    Task* (*creature)() = nullptr;
    /// Before each frame.
    void (*tell)(Task* creature) = nullptr;
    s32 frames = 6000;
};

class RangeVisit : public Reader {
protected:
    RangeVisit();

    /// Into the room of `start`, as newGame() takes it.
    void begin(const GameLocationKey& start);
    void measure(const RangeVisitRow& row);

private:
    void putHer(const RangePost& post, const Task* creature);
};
