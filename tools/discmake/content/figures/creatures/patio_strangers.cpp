// The strangers that leap down onto the patio.
#include "discmake/content/figures/creatures/stranger_moves.h"

namespace {

// Builds the clips that take a stranger from standing into a crouch, from there into a leap, and
// from the leap through a crouch back to its feet. They fit end to end because neighbours share a
// pose, so one changed at a seam must change in both.
const ClipContent _gClips[] = {
    {"patio_leaping_strangers/_gStrangerReactClip",
     [] {
         return strangers::clip({{0, strangers::crouches(0)}, {12, strangers::STANDS}}, 4);
     }},
    {"patio_leaping_strangers/_gStrangerLeapCrouchClip",
     [] {
         return strangers::clip({{0, strangers::STANDS}, {14, strangers::crouches(0)}}, 4);
     }},
    {"patio_leaping_strangers/_gStrangerLeapStartClip",
     [] {
         return strangers::clip({{0, strangers::crouches(0)}, {6, strangers::leaps(0)}}, 3);
     }},
    {"patio_leaping_strangers/_gMeridanePatioStrangerLandClip",
     [] {
         return strangers::clip(
             {{0, strangers::leaps(0)}, {5, strangers::crouches(0)}, {14, strangers::STANDS}}, 4);
     }},
};

} // namespace
