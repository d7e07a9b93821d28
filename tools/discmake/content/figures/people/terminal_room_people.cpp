// Whoever talks in the terminal room. Kesra and Darro stand side by side there, both facing north, and turn
// to each other.
#include "discmake/content/figures/kit/person_gestures.h"

namespace {

// Builds clips for two people who talk side by side, mostly from poses that _turned makes for one
// side. That side is a number: 1 turns the body to the right and -1 to the left. _she and _he bind
// it to a maker, so that the table gets functions without arguments. _he also passes the clip
// through withStillPart, which her clips go without.
constexpr float TO_DARRO = 1, TO_HER = -1; // he is on her right

constexpr ArmPose DOWN = {.out = 8, .bend = 18}, TELLS = {.forward = 26, .out = 14, .bend = 78},
                  STRESSES = {.forward = 40, .out = 24, .bend = 62},
                  ON_CHEST = {.forward = 30, .out = 4, .bend = 118},
                  POINTS_DOWN = {.forward = 36, .out = 12, .bend = 8};

/// `nod` lowers the head.
constexpr PersonPose _turned(float side, const ArmPose& left = DOWN, float nod = 0) {
    // The head hangs from the chest and the chest, by way of the waist, from the hips, so the
    // turns add up: 24 + 16 + 32 brings the face about 72 to the side. The right arm hangs in
    // every pose made here; gestures are left to the left one.
    return {.hipsTurn = {0, 24 * side, 0},
            .chest = {-2, 16 * side, 0},
            .head = {4 - nod, 32 * side, 0},
            .right = DOWN,
            .left = left};
}

RecordArrays _listens(float side) {
    return personClip({{34, _turned(side)}, {34, _turned(side, DOWN, 4)}}, CLIP_LOOPS);
}
RecordArrays _talks(float side) {
    // TELLS comes before and after STRESSES, so the arm rises and sinks by way of it, and the head
    // dips by 6 at the stress alone.
    return personClip({{16, _turned(side, TELLS)},
                       {18, _turned(side, STRESSES, 6)},
                       {14, _turned(side, TELLS)},
                       {24, _turned(side)}},
                      CLIP_LOOPS);
}
RecordArrays _nods(float side) {
    // Two nods in 37 frames: the head goes from 4 down to 4 - 18 = -14 and back, twice, and ends
    // as it began.
    return personClip({{0, _turned(side)},
                       {8, _turned(side, DOWN, 18)},
                       {9, _turned(side)},
                       {8, _turned(side, DOWN, 18)},
                       {12, _turned(side)}},
                      CLIP_HOLDS);
}
/// To what lies below them.
RecordArrays _pointsDown() {
    // The head looks down, 4 - 10 = -6, as the arm arrives, and comes up to 4 again during the 40
    // frames in which the arm stays.
    return personClip({{0, _turned(TO_HER)},
                       {14, _turned(TO_HER, POINTS_DOWN, 10)},
                       {40, _turned(TO_HER, POINTS_DOWN)},
                       {18, _turned(TO_HER)}},
                      CLIP_HOLDS);
}
RecordArrays _feelsIt() {
    return personClip({{0, _turned(TO_DARRO)},
                       {16, _turned(TO_DARRO, ON_CHEST, 16)},
                       {50, _turned(TO_DARRO, ON_CHEST, 4)},
                       {20, _turned(TO_DARRO)}},
                      CLIP_HOLDS);
}

template <RecordArrays (*MAKE)(float)> RecordArrays _she() {
    return MAKE(TO_DARRO);
}
template <RecordArrays (*MAKE)(float)> RecordArrays _he() {
    return withStillPart(MAKE(TO_HER));
}

const ClipContent _gClips[] = {
    {"_gShelterR47PlayerDarroEntry4Clip", _she<_talks>},
    {"_gShelterR47PlayerYouMeanClip", _she<_talks>},
    {"_gShelterR47PlayerVirusWillSpreadClip", _she<_talks>},
    {"_gShelterR47PlayerAgreeClip", _she<_nods>},
    {"_gShelterR47PlayerFeelCindralClip", _feelsIt},
    {"_gShelterR47PlayerEntryListenClip", _she<_listens>},
    {"_gShelterR47CompanionListenClip", _he<_listens>},
    {"_gShelterR47CompanionNodClip", _he<_nods>},
    {"_gShelterR47CompanionNoFirearmsClip", _he<_talks>},
    {"_gShelterR47CompanionCockpitClip", [] { return withStillPart(_pointsDown()); }},
    {"_gShelterR47CompanionWaitingForPilotClip", _he<_talks>},
    {"_gShelterR47CompanionPilotHidingClip", _he<_talks>},
    {"_gShelterR47CompanionGetHimClip", _he<_nods>},
    {"_gTobrinGreetClip", [] { return withStillPart(gestures::explain()); }}, // he doesn't bow to anybody
};

} // namespace
