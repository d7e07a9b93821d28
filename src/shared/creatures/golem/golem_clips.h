// Binds a golem's clips, each with its GolemClip. Once in a module, in its unnamed namespace:
//
//     GOLEM_CLIPS("actor_102300", GOLEM_CLIPS_OF_ALL(gGolemIdleClip, gGolemWalkClip), //
//                 (GOLEM_CLIP_WIND_UP, _gGolemRookBeamSwordChargeWindupClip));
//
// This gives `_gClips.sets`.
#pragma once

#include "shared/clips/clip_list.h"
#include "shared/creatures/golem/golem.h"

#include <cstddef>

namespace golem {

// Turns a module's list of pairs, a clip's number and its set, into a table that is looked up by
// GolemClip. GOLEM_CLIPS goes through the list twice: first it binds each clip, then it makes a
// row of each, and golemClipTable puts the rows in their places while compiling. The order of the
// pairs therefore doesn't matter, and a kind lists only the clips it has.
struct GolemClipRow {
    GolemClip clip;
    AnimationSet* set;
};
struct GolemClipTable {
    AnimationSet* sets[GOLEM_CLIPS];
};
template <size_t ROWS> consteval GolemClipTable golemClipTable(const GolemClipRow (&rows)[ROWS]) {
    // All null at first, and a clip that isn't listed stays null: a pawn has no scream. If a
    // number is listed twice, the later set counts.
    GolemClipTable table = {};
    for (const GolemClipRow& row : rows) {
        table.sets[row.clip] = row.set;
    }
    return table;
}

} // namespace golem

// It shares its name with the last value of GolemClip. That works because a macro with arguments
// is expanded only before a bracket, so `sets[GOLEM_CLIPS]` still means the number. The clips are
// bound first, as the rows take their addresses.
#define GOLEM_CLIPS(module, ...)                                                                             \
    CLIP_EACH(GOLEM_CLIP_BIND, module, golem::GOLEM_PARTS, __VA_ARGS__)                                      \
    constexpr golem::GolemClipTable _gClips =                                                                \
        golem::golemClipTable({CLIP_EACH(GOLEM_CLIP_ROW, module, 0, __VA_ARGS__)})

// `row` is a pair in brackets, so a macro's name put before it becomes a call: GOLEM_CLIP_SET
// (GOLEM_CLIP_REST, rest) gives rest. The way through GOLEM_CLIP_CALL has this worked out before
// CY_CLIP gets its arguments.
#define GOLEM_CLIP_BIND(module, tracks, row) GOLEM_CLIP_CALL(CY_CLIP, module, GOLEM_CLIP_SET row, tracks);
#define GOLEM_CLIP_CALL(macro, ...) macro(__VA_ARGS__)
// Gives, for instance, {golem::GOLEM_CLIP_REST, &rest}, with the comma that parts it from the next
// row. `tracks` is not needed here.
#define GOLEM_CLIP_ROW(module, tracks, row) {GOLEM_CLIP_NUMBER row, &GOLEM_CLIP_SET row},
#define GOLEM_CLIP_NUMBER(number, set) golem::number
#define GOLEM_CLIP_SET(number, set) set

/// Two of them are called differently on the disc.
#define GOLEM_CLIPS_OF_ALL(rest, walk)                                                                       \
    (GOLEM_CLIP_REST, rest), (GOLEM_CLIP_WALK, walk), (GOLEM_CLIP_TURN, _gGolemTurnClip),                    \
        (GOLEM_CLIP_LISTEN, _gGolemListenClip), (GOLEM_CLIP_STAGGER, gGolemStaggerClip),                     \
        (GOLEM_CLIP_RECOIL_FRONT, gGolemRecoilFrontClip),                                                    \
        (GOLEM_CLIP_RECOIL_BEHIND, gGolemRecoilBehindClip), (GOLEM_CLIP_STUNNED, gGolemBuildupClip),         \
        (GOLEM_CLIP_FALL_ON_BACK, _gGolemFallBehindClip),                                                    \
        (GOLEM_CLIP_HIT_ON_BACK, _gGolemDownedHitBehindClip),                                                \
        (GOLEM_CLIP_WRITHE_ON_BACK, _gGolemWritheBehindClip),                                                \
        (GOLEM_CLIP_LIE_ON_BACK, _gGolemLieBehindClip), (GOLEM_CLIP_FALL_ON_FACE, _gGolemFallFrontClip),     \
        (GOLEM_CLIP_HIT_ON_FACE, _gGolemDownedHitFrontClip),                                                 \
        (GOLEM_CLIP_WRITHE_ON_FACE, _gGolemWritheFrontClip), (GOLEM_CLIP_LIE_ON_FACE, _gGolemLieFrontClip)
// A list without a comma at its end, so that it can stand anywhere among the arguments of
// GOLEM_CLIPS.
#define GOLEM_CLIPS_OF_ROOKS                                                                                 \
    (GOLEM_CLIP_GATHER_SCREAM, _gGolemRookScreamChargeClip), (GOLEM_CLIP_SCREAM, gGolemScreamReleaseClip),   \
        (GOLEM_CLIP_SCREAM_BROKEN, gGolemScreamRecoverClip)
#define GOLEM_CLIPS_OF_LAUNCHERS                                                                             \
    (GOLEM_CLIP_TAKE_AIM, _gGolemPawnGrenadeLauncherBurstStartClip),                                         \
        (GOLEM_CLIP_BACK_OFF, _gGolemPawnGrenadeLauncherBackAwayClip), (GOLEM_CLIP_FIRE, _gGolemFireClip),   \
        (GOLEM_CLIP_LOWER, _gGolemBurstCancelClip),                                                          \
        (GOLEM_CLIP_RELOAD, _gGolemPawnGrenadeLauncherReloadClip),                                           \
        (GOLEM_CLIP_STRIKE, _gGolemLauncherStrikeClip)
