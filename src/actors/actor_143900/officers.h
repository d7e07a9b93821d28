// The president and his officer, for the scenes of his office. Both are its first placements.
#pragma once

#include "gameplay/scripts/script_rows.h"

namespace actor_143900 {

enum Placement : s32 { PRESIDENT, OFFICER };

enum PresidentClip : s32 {
    HE_STANDS = 1,
    HE_WALKS,
    HE_TURNS,
    HE_TALKS,
    HE_EXPLAINS,
    HE_SITS = 9,
    HE_SITS_AND_TALKS,
    HE_SITS_AND_READS,
    HE_SITS_AND_NODS,
    HE_STANDS_UP,
    HE_WALKS_SLOWLY = 15,
};
enum OfficerClip : s32 { OFFICER_STANDS = 2, OFFICER_TALKS, OFFICER_EXPLAINS, OFFICER_NODS = 7 };

constexpr EvsCommand presidentPlays(PresidentClip clip) {
    return scriptActorPlays(PRESIDENT, scriptClip(clip));
}
constexpr EvsCommand officerPlays(OfficerClip clip) {
    return scriptActorPlays(OFFICER, scriptClip(clip));
}

} // namespace actor_143900
