// Odd strangers: they run at the heroine, seize her, beat her and let her go. What all kinds of them have
// beyond what strangers have: clips, the hunt, the grab, and how they take hits. Each tells the rest in its
// OddTraits.
#pragma once

#include "shared/clips/clip_list.h"
#include "shared/creatures/stranger/stranger.h"

#include <algorithm>
#include <iterator>

namespace stranger {

constexpr s32 ODD_PARTS = 19;
enum OddClip : s16 { ODD_REACHES = STRANGER_CLIPS, ODD_PULLS, ODD_CLIPS };

/// What one kind does in its own way. Distances are those of a frame, turns have 4096 to the round.
struct OddTraits {
    AnimationSet** heldClips; // what the heroine plays in its hands

    // How it runs at her
    s16 runStep; // thirds of a unit, for each sixteenth of its clip's pace and two more
    s16 runTurn;
    s16 catchAngle, catchWithin; // to either side
    s16 roarsAfter;              // so many frames, again and again; 0 for one that doesn't
    bool runsRound;              // around what hides her; others run straight at it
    bool climbs;                 // floors lift it as it runs

    // How it stalks her
    s8 stalkPace;
    s16 stalkStep;
    s16 detour; // from the straight way, around what hides her

    // How it takes hits
    s16 felledAbove;    // damage of light ones that follow one another
    bool wokenByGrazes; // by light hits, in its sleep
    bool fallsAgain;    // by light hits, when it has just begun to rise
    bool staysStunned;  // whatever else hits it
};

// --- By StrangerState

StrangerStateFunc oddChase, oddStalk, oddDodge, oddReachOut, oddPullHerIn, oddStrikeHer, oddLetHerGo;

constexpr StrangerRow<StrangerStateFunc*> ODD_STATES[] = {
    {STRANGER_CHASES, oddChase},           {STRANGER_STALKS, oddStalk},
    {STRANGER_DODGES, oddDodge},           {STRANGER_ATTACKS, oddReachOut},
    {STRANGER_PULLS_HER_IN, oddPullHerIn}, {STRANGER_STRIKES_HER, oddStrikeHer},
    {STRANGER_LETS_HER_GO, oddLetHerGo},
};

// --- What its kind names

void oddTakeHit(Enemy* enemy, StrangerWork& stranger, const StrangerHit& hit);
void oddSuffer(StrangerWork& stranger);
void oddDie(StrangerWork& stranger, const StrangerHit* hit);
bool oddMayGrab(const Task* task, const StrangerWork& stranger);

constexpr StrangerOrder ODD_ORDERS[] = {
    {STRANGER_ON_PATIO, 1, STRANGER_SLEEPS},
    {STRANGER_IN_TOILET, 0, STRANGER_IS_HIDDEN},
    {STRANGER_IN_TOILET, 2, STRANGER_WATCHES},
};

/// A kind begins with it, and adds its clips, numbers and bodies.
constexpr StrangerKind ODD_KIND = {
    .orders = ODD_ORDERS,
    .asleep = STRANGER_LURKS,
    .staysDown = true,
    .takeHit = oddTakeHit,
    .suffer = oddSuffer,
    .die = oddDie,
    .strike = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .frame = 6, .radius = 384}, // it never uses it
    .reach = 450,
    .shadow = 384,
    .scale = 4500,
    .sinksBy = 11,
    .hitPush = 100,
    .nextPush = 25,
    .fallsOnFace = true,
    .risesFor = {12, 33},
    .wokenBy = SCENE_COMBAT_ACTION_NOISE | SCENE_COMBAT_ACTION_CY_CAST_OTHER,
    .moans = true,
    .dream = strangerDream,
    .mayGrab = oddMayGrab,
};

constexpr ClipBlend ODD_BLENDS[] = {
    {STRANGER_FALL, STRANGER_WALK, 3},
    {STRANGER_DOWN, STRANGER_WALK, 3},
    {STRANGER_DODGE_RIGHT, STRANGER_WALK, 12},
    {STRANGER_WALK, STRANGER_RUN, 4},
    {STRANGER_WALK, ODD_REACHES, 4},
    {STRANGER_WALK, ODD_PULLS, 4},
    {STRANGER_WALK, STRANGER_BACK_OFF, 6},
    {STRANGER_WALK, STRANGER_DODGE_LEFT, 3},
    {STRANGER_WALK, STRANGER_DODGE_RIGHT, 3},
    {STRANGER_RUN, ODD_PULLS, 4},
    {STRANGER_RUN, STRANGER_NOTICE, 5},
    {STRANGER_RUN, STRANGER_BACK_OFF, 5},
    {STRANGER_RUN, STRANGER_SLIDE, 3},
    {STRANGER_RUN, STRANGER_DODGE_LEFT, 3},
    {STRANGER_RUN, STRANGER_DODGE_RIGHT, 3},
    {ODD_REACHES, STRANGER_RUN, 3},
    {ODD_PULLS, STRANGER_RUN, 3},
    {STRANGER_STRIKE, STRANGER_RUN, 5},
    {STRANGER_RISE, STRANGER_RUN, 5},
    {STRANGER_NOTICE, STRANGER_BACK_OFF, 3},
    {STRANGER_FALL, STRANGER_RUN, 3},
    {STRANGER_DOWN, STRANGER_RUN, 3},
    {STRANGER_DOWN_ON_FACE, STRANGER_BACK_OFF, 5},
    {STRANGER_STIR, STRANGER_RUN, 4},
    {STRANGER_SLEEP, STRANGER_RUN, 4},
    {STRANGER_BACK_OFF, STRANGER_RUN, 5},
    {STRANGER_BACK_OFF, STRANGER_LURK, 3},
    {STRANGER_SLIDE, STRANGER_RUN, 6},
    {STRANGER_WATCH, STRANGER_RUN, 3},
    {STRANGER_WATCH, ODD_REACHES, 6},
    {STRANGER_DODGE_LEFT, STRANGER_DODGE_RIGHT, 10},
    {STRANGER_DODGE_RIGHT, STRANGER_RUN, 12},
    {STRANGER_DODGE_RIGHT, ODD_REACHES, 3},
    {STRANGER_DODGE_RIGHT, ODD_PULLS, 3},
    {STRANGER_RISE_FROM_FACE, STRANGER_RUN, 8},
};
template <size_t ROWS> struct OddBlends { ClipBlend rows[ROWS]; };
/// Its own ones stand behind those that all have.
template <size_t OWN>
consteval OddBlends<OWN + std::size(ODD_BLENDS)> oddBlends(const ClipBlend (&own)[OWN]) {
    OddBlends<OWN + std::size(ODD_BLENDS)> table = {};
    std::ranges::copy(own, std::ranges::copy(ODD_BLENDS, table.rows).out);
    return table;
}

/// `step1` and `step2` are the poses of its walk in which its feet come down.
struct OddCues {
    PoseCue rows[17];
};
constexpr OddCues oddCues(s16 step1, s16 step2) {
    return {{
        {.clip = STRANGER_WALK, .pose = step1, .sound = STRANGER_SOUND_STEP_1},
        {.clip = STRANGER_WALK, .pose = step2, .sound = STRANGER_SOUND_STEP_2},
        {.clip = STRANGER_RUN, .pose = 19, .sound = STRANGER_SOUND_RUNS_1},
        {.clip = STRANGER_RUN, .pose = 26, .sound = STRANGER_SOUND_RUNS_2},
        {.clip = ODD_REACHES, .pose = 18, .sound = STRANGER_SOUND_STEP_2},
        {.clip = ODD_REACHES, .pose = 10, .sound = STRANGER_SOUND_RUNS_2},
        {.clip = ODD_PULLS, .pose = 9, .sound = STRANGER_SOUND_GRIPS},
        {.clip = STRANGER_STRIKE, .pose = 19, .sound = STRANGER_SOUND_STRIKES},
        {.clip = STRANGER_STRIKE, .pose = 9, .sound = STRANGER_SOUND_GRIPS},
        {.clip = STRANGER_STEP_BACK, .pose = 22, .sound = STRANGER_SOUND_RUNS_1},
        {.clip = STRANGER_NOTICE, .pose = 4, .sound = STRANGER_SOUND_NOTICES},
        {.clip = STRANGER_DOWN, .pose = 4, .sound = STRANGER_SOUND_LANDS},
        {.clip = STRANGER_DOWN_ON_FACE, .pose = 7, .sound = STRANGER_SOUND_LANDS},
        {.clip = STRANGER_DODGE_LEFT, .pose = 16, .sound = STRANGER_SOUND_LANDS_FROM_LEAP},
        {.clip = STRANGER_DODGE_LEFT, .pose = 7, .sound = STRANGER_SOUND_LEAPS},
        {.clip = STRANGER_DODGE_RIGHT, .pose = 16, .sound = STRANGER_SOUND_LANDS_FROM_LEAP},
        {.clip = STRANGER_DODGE_RIGHT, .pose = 7, .sound = STRANGER_SOUND_LEAPS},
    }};
}

} // namespace stranger

// --- Its clips. Each module has them all under keys of its own, most by the same names. This makes them, the
// table `_gClips`, and `_gHeldClips` for the heroine.
#define ODD_STRANGER_CLIPS(module, walk, run, rise)                                                          \
    CLIP_EACH(ODD_CLIP_BIND, module, ODD_PARTS, (STRANGER_WALK, walk), (STRANGER_RUN, run),                  \
              (STRANGER_RISE, rise), ODD_SHARED_CLIPS)                                                       \
    constexpr auto _gClips =                                                                                 \
        strangerClips<ODD_CLIPS>({{STRANGER_TWITCH, &_gStrangerDownBackClip},                                \
                                  {STRANGER_TWITCH_ON_FACE, &_gStrangerOddDownFrontClip},                    \
                                  CLIP_EACH(ODD_CLIP_ROW, module, ODD_PARTS, (STRANGER_WALK, walk),          \
                                            (STRANGER_RUN, run), (STRANGER_RISE, rise), ODD_SHARED_CLIPS)}); \
    CLIP_EACH(CLIP_LIST_BIND, module, ODD_PARTS, ODD_HELD_CLIPS)                                             \
    AnimationSet* _gHeldClips[KESRA_BANK_SETS] = {                                                           \
        nullptr, CLIP_EACH(CLIP_LIST_POINTER, module, ODD_PARTS, ODD_HELD_CLIPS)}

#define ODD_HELD_CLIPS                                                                                       \
    _gStrangerOddPlayerGrabHoldClip, _gStrangerOddPlayerGrabStrikeClip, _gStrangerOddPlayerGrabReleaseClip
#define ODD_SHARED_CLIPS                                                                                     \
    (ODD_REACHES, _gStrangerOddGrabReachClip), (ODD_PULLS, _gStrangerOddGrabPullClip),                       \
        (STRANGER_STRIKE, _gStrangerOddGrabStrikeClip), (STRANGER_STEP_BACK, _gStrangerOddGrabReleaseClip),  \
        (STRANGER_NOTICE, _gStrangerOddAlertClip), (STRANGER_FALL, _gStrangerOddFallBackClip),               \
        (STRANGER_DOWN, _gStrangerDownBackClip), (STRANGER_DOWN_ON_FACE, _gStrangerOddDownFrontClip),        \
        (STRANGER_FLINCH, _gStrangerOddFlinchClip), (STRANGER_LURK, _gStrangerOddDormantClip),               \
        (STRANGER_STIR, _gStrangerOddDormantFidgetClip), (STRANGER_SLEEP, _gStrangerOddScriptedDormantClip), \
        (STRANGER_BACK_OFF, _gStrangerOddBackOffClip), (STRANGER_SLIDE, _gStrangerOddSlideClip),             \
        (STRANGER_WATCH, _gStrangerOddAmbushClip), (STRANGER_DODGE_LEFT, _gStrangerOddSidestepNegativeClip), \
        (STRANGER_DODGE_RIGHT, _gStrangerOddSidestepPositiveClip),                                           \
        (STRANGER_RISE_FROM_FACE, _gStrangerOddRiseFrontClip),                                               \
        (STRANGER_AGAIN_ON_FACE, _gStrangerOddRefallFrontClip),                                              \
        (STRANGER_COLLAPSE, _gStrangerBurstCollapseClip)

#define ODD_CLIP_BIND(module, tracks, row) ODD_CLIP_CALL(CY_CLIP, module, ODD_CLIP_ARRAY row, tracks);
#define ODD_CLIP_CALL(macro, ...) macro(__VA_ARGS__)
#define ODD_CLIP_ARRAY(number, array) array
#define ODD_CLIP_ROW(module, tracks, row) ODD_CLIP_PAIR row,
#define ODD_CLIP_PAIR(number, array)                                                                         \
    { number, &array }
