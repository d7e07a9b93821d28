// The desert chasers at the water tower: what their files share.
#pragma once

#include "actors/actor_421600/tower_chasers.h"
#include "shared/creatures/desert_chaser/desert_chaser.h"

namespace actor_421600 {

using namespace desert_chaser;

/// Those of the tower's scenes, which ask for them by number: 13 and on.
enum OwnClip : s16 {
    CLIP_FIRST_OPENING = CHASER_CLIPS,
    CLIP_SECOND_OPENING,
    CLIP_FIRST_CLOSING,
    CLIP_FIRST_CLOSING_END,
    CLIP_ENTRY, // into the court within
    CLIPS
};

enum OwnState : s16 {
    STATE_PLAYS = 1,              // a clip of a scene
    STATE_TRACKS = CHASER_STATES, // round the tower, until it is near her
    STATE_RUSHES,                 // out of its hiding place
    STATE_FLEES,
    STATE_COMES_BACK, // round the tower to where it can get in
    STATE_GETS_IN,
    STATE_WAITS, // it is dead, and may come again
    STATE_ROAMS_WITHIN,
    STATES
};

struct Work : ChaserWork {
    u16 order; // SaltreachWaterTowerChaserCommand
    s8 refuge; // the cell to which it flees
};
inline Work& tower(ChaserWork& chaser) {
    return static_cast<Work&>(chaser);
}
inline bool isInRun(const ChaserWork& chaser) {
    return static_cast<const Work&>(chaser).order == SALTREACH_WATER_TOWER_CHASER_COMMAND_START_RUN;
}
inline bool isInLastBattle(const ChaserWork& chaser) {
    return static_cast<const Work&>(chaser).order == SALTREACH_WATER_TOWER_CHASER_COMMAND_START_FINAL_BATTLE;
}

/// They differ by their placements.
enum Chaser : u8 { FIRST, SECOND, NEITHER };
Chaser whichOf(const Enemy* enemy);
/// Null when it isn't there.
Enemy* partnerOf(const Enemy* enemy);

// --- The ground: a ring of twelve cells about the tower, and four within it

struct Spot {
    s16 x, z, yaw;
};
/// Where each comes back to life, in the ring.
extern const Spot gReturnSpots[2];

enum Cell : s8 { CELL_ENTRY = 5, CELL_RING_END = 12 };
s8 cellAt(const GfxCoord& root);
s8 heroineCell();
/// The next point of the ring in the direction of a cell.
VECTOR3 ringPointTowards(s8 from, s8 to);

void moveTo(GfxCoord& root, const Spot& spot);
/// Moves one out of the court within, or back into it.
void keepOutside(GfxCoord& root);
void keepInside(GfxCoord& root);
/// A pillar stands in the south.
void keepOffPillar(GfxCoord& root);

// --- By ChaserState and OwnState

ChaserStateFunc hide, playScene, track, rush, flee, comeBack, getIn, roamWithin, watchHerRun, turnRight,
    patrol, roam, endLunge, throwHer, catchClose, leapBack, resumePursuit, meetWall, rise, lie, shrink, burst,
    waitForReturn;

} // namespace actor_421600
