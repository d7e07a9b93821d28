// Who stands where in each cut of the chain scene, and what everybody does there.
#include "actors/actor_560800/actor_560800.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_weapon.h"
#include "main/pads/pad.h"
#include "main/saves/savedata.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/figures/person_parts.h"
#include "shared/scene/heroine.h"

#include <algorithm>

using namespace actor_560800;

namespace {

// Stages a scripted scene cut by cut. One table says where the four figures stand in each cut, and
// another says what they begin to do when a cut starts or the script posts a number. cutPlaceAll
// applies a row of the first, and cutCues hands out the second. Cues that take a frame number
// count time from frame 0 and return true while they want to go on. Both sides share _gPlay,
// through which a cue can make later placings keep the effects on the floor; cutsBegin has to
// clear it before a new run.
CLIP_LIST(_gKesraClips, "actor_560800", KESRA_PARTS, //
          _gChainsPlayerListenClip, _gChainsPlayerReactClip, _gChainsPlayerFallShotClip,
          _gChainsPlayerLieShotClip,
          _gChainsPlayerLieStillClip, // 5
          _gChainsPlayerLieSlumpedClip, _gChainsPlayerStandClip, _gChainsPlayerTalkClip,
          _gChainsPlayerWaitClip);
constinit SceneClips _gHers(_gKesraClips);

/// One scene at a time.
struct Play {
    // Only _playHers writes this. The armed clips leave it as it was, so it can name a clip that
    // is no longer running.
    s32 herClip; // the scene's own one that she began last
    // isHurt lets the damage count once in a run. keepsEffects makes cutPlaceAll leave the room's
    // effects alone.
    bool isHurt, keepsEffects;
} _gPlay;

// --- Who stands where in each cut

/// Who is nowhere is hidden.
struct Stand {
    // An x of 0 alone means nowhere, whatever z holds, so nobody can be given a place at x 0. A
    // yaw of 1024 faces greater x and -1024 smaller x, which is what _stepBack and _walkIn count
    // on.
    s16 x, z, yaw;
};
constexpr Stand AWAY = {};
struct CutPlaces {
    Cut cut;
    Stand kesra, darro, ostrane, yrel;
};
// Rows are found by their cut, so their order is free. Where somebody walks or steps back, the row
// gives only the start, and the cue moves the figure on from there.
constexpr CutPlaces _gCuts[] = {
    {CUT_CHAINS_COME_DOWN, AWAY, {9400, 2600, -512}, {7500, 3000, 0}, {8350, 4000, 0}},
    {CUT_OSTRANE_SHOWS_YREL, AWAY, {9400, 2600, -1024}, {7850, 3400, 0}, {8350, 4000, 0}},
    {CUT_SHE_AIMS, {6400, 3350, 1024}, AWAY, AWAY, AWAY},
    {CUT_DARRO_COMES, AWAY, {9400, 2600, -512}, {7500, 3000, 0}, {8350, 4000, 0}},
    {CUT_SHE_WONDERS, {6400, 3350, 1024}, AWAY, AWAY, AWAY},
    {CUT_THEY_BARGAIN, AWAY, {9400, 2600, -1024}, {7500, 3400, 0}, {8350, 4000, 0}},
    {CUT_SHE_CALLS, {5400, 3350, 1024}, AWAY, AWAY, AWAY},
    {CUT_OSTRANE_OFFERS, AWAY, {9400, 2600, -1024}, {7500, 3400, 0}, {8350, 4000, 0}},
    {CUT_SHE_LISTENS, {6400, 3350, 1024}, AWAY, AWAY, AWAY},
    {CUT_OSTRANE_TALKS, AWAY, {9400, 2600, -512}, {7500, 3000, 0}, {8350, 4000, 0}},
    {CUT_OSTRANE_HALTS_DARRO, AWAY, {9400, 2600, -1024}, {7500, 3400, 0}, {8350, 4000, 0}},
    {CUT_SHE_AIMS_ON, {6400, 3350, 1024}, AWAY, AWAY, AWAY},
    {CUT_DARRO_LOOKS_ROUND, AWAY, {9400, 2600, -512}, {7500, 3000, 0}, {8350, 4000, 0}},
    {CUT_DARRO_WALKS_IN, {6000, 3200, 1024}, {10800, 3200, -1024}, AWAY, AWAY},
    {CUT_OSTRANE_WATCHES, AWAY, {7800, 3200, -1024}, {9150, 3750, -170}, AWAY},
    {CUT_DARRO_AIMS_AT_HER, {6000, 3200, 1024}, {7800, 3200, -1024}, AWAY, AWAY},
    {CUT_OSTRANE_AIMS, AWAY, {7800, 3200, -1024}, {9150, 3750, -170}, AWAY},
    {CUT_SHE_BACKS_AWAY, {6000, 3200, 1024}, {7800, 3200, -1024}, AWAY, AWAY},
    {CUT_SHE_REACTS, {5400, 3350, 1024}, AWAY, AWAY, AWAY},
    {CUT_DARRO_SHOOTS_HER, {6000, 3200, 1024}, {7800, 3200, -1024}, AWAY, AWAY},
    {CUT_SHE_LIES, {5850, 3200, 1024}, {7800, 3200, -1024}, AWAY, AWAY},
    {CUT_DARRO_ANSWERS, AWAY, {6350, 3200, -967}, {8050, 3700, 0}, {8350, 4300, 0}},
    {CUT_OSTRANE_LOOKS_ROUND, AWAY, {9400, 2600, -1024}, {7850, 3400, 0}, {8350, 4000, 0}},
    {CUT_DARRO_SHOOTS_OSTRANE, AWAY, {6350, 3200, -967}, {8050, 3700, 0}, {8350, 4300, 0}},
    {CUT_DARRO_SHOOTS_CHAINS, AWAY, {6350, 3200, 796}, AWAY, {8340, 4000, 0}},
    {CUT_OSTRANE_KNEELS, AWAY, {8450, 2850, -1024}, {6950, 3650, 1536}, {8130, 2850, 1024}},
    {CUT_OSTRANE_IS_TAKEN, AWAY, AWAY, {6950, 3650, 1365}, AWAY},
    {CUT_DARRO_TURNS_TO_HER, {5850, 3200, 1024}, {8450, 2850, -1024}, AWAY, {8700, 3200, -1024}},
    {CUT_SHE_BLEEDS, {5000, 3200, 1024}, AWAY, AWAY, AWAY},
    {CUT_DARRO_BOWS_HEAD, {5850, 3200, 1024}, {8450, 2850, -1024}, AWAY, {8700, 3200, -1024}},
    {CUT_SHE_LIES_STILL, {5000, 3200, 1024}, AWAY, AWAY, AWAY},
    {CUT_YREL_CALLS, {5850, 3200, 1024}, {8450, 2850, -1024}, AWAY, {8700, 3200, -1024}},
    {CUT_DARRO_KNEELS, {5850, 3200, 1024}, {8450, 2850, -512}, AWAY, {8600, 3500, -512}},
};

// The cut must have a row, since what the search finds is dereferenced as it is. _walkIn looks its
// row up while compiling, where a missing one would be an error.
constexpr const CutPlaces& _placesIn(Cut cut) {
    return *std::ranges::find(_gCuts, cut, &CutPlaces::cut);
}

// Everybody stands at height 0 and is turned about the vertical axis only.
constexpr ActorTransform _placeOf(const Stand& stand) {
    return {{stand.x, 0, stand.z, 0}, {0, stand.yaw, 0, 0}};
}

// Nothing happens for a member who has no task. One who is hidden isn't moved, so he keeps his old
// position until a later cut places him.
void _placeMember(Member who, const Stand& stand) {
    if (Task* const member = castMember(who)) {
        figureSetDrawMode(member, stand.x ? ACTOR_DRAW_SHOW : ACTOR_DRAW_HIDE);
        if (stand.x) {
            actorMsgPlaceYawPitchRoll(member, _placeOf(stand));
        }
    }
}

// --- Kesra

void _playHers(s32 clip, s32 blendFrames) {
    // Noted with every clip from _gHers, so that kesraGoesOn can tell her reaction from the
    // others.
    _gPlay.herClip = clip;
    scenePlayerPlays(_gHers, clip, blendFrames);
}
// The clip and the blend are template arguments because a row of _gCues takes a function of the
// task alone, with no room for further values.
template <KesraClip CLIP, s32 BLEND_FRAMES> void _sheDoes(Task*) {
    _playHers(CLIP, BLEND_FRAMES);
}

// These clips come from the player's armed ones and not from _gHers, so herClip is left alone.
void _playArmedSlowly(s32 clip, s32 blendFrames) {
    constexpr s32 HALF_SPEED = 8;
    playerActorPlayArmed(clip, blendFrames);
    tellHeroine(ANIMATION_MESSAGE_SET_RATE, HALF_SPEED);
}

// Moves along x only. That is straight back just because both cuts that use it, CUT_SHE_BACKS_AWAY
// and CUT_DARRO_SHOOTS_HER, have her at yaw 1024.
void _stepBack() {
    constexpr s32 STEP = 5;
    if (const Task* const kesra = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        rootOf(kesra).coord.t[0] -= STEP;
        rootOf(kesra).composeStamp = 0;
    }
}

// Frame 0 starts the walk without moving her. Frames 1 to 20 take 5 units each, from x 6000 to
// 5900, and frame 21 blends into waiting and ends the cue.
bool _backAway(Task*, s32 frame) {
    constexpr s32 FRAMES = 20;
    if (frame == 0) {
        _playArmedSlowly(PLAYER_ANIMATION_BACKWARD_WALK, 0);
    } else if (frame <= FRAMES) {
        _stepBack();
    } else {
        _playHers(SHE_WAITS, 10);
        return false;
    }
    return true;
}

// The frames between 0 and 11 only let the clip run. The length is this fixed count and not the
// clip's own end, so another clip would need another number.
bool _lowerGun(Task*, s32 frame) {
    constexpr s32 FRAMES = 11;
    if (frame == 0) {
        _playArmedSlowly(PLAYER_ANIMATION_AIM_EXIT, 10);
    } else if (frame == FRAMES) {
        _playHers(SHE_WAITS, 30);
    }
    return frame != FRAMES;
}

/// On the floor, beside her. The first ones are there sooner than the others.
void _bleed(s32 stains) {
    // A flag above the bits that the sizes use, so both fit into the one argument: with size 0x40
    // it makes 0x20000040.
    constexpr s32 AT_ONCE = 0x20000000;
    // Offsets from her root. Their order matters, because a smaller count takes them from the
    // front.
    static constexpr struct {
        SVECTOR at;
        s32 size;
    } STAINS[] = {
        {{300, 0, -500, 0}, 0x40}, {{400, 0, -600, 0}, 0x30}, {{300, 0, -700, 0}, 0x20},
        {{450, 0, -800, 0}, 0x20}, {{300, 0, -200, 0}, 0x40}, {{500, 0, -100, 0}, 0x20},
        {{450, 0, 0, 0}, 0x20},
    };
    const Task* const kesra = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // Without a player task the loop doesn't start. stains must not be above the seven entries of
    // the table.
    for (s32 i = 0; kesra && i != stains; i++) {
        effectSpawn(EFFECT_GROUND_DECAL, &rootOf(kesra), AT_ONCE | STAINS[i].size, &STAINS[i].at);
    }
    // Without this the next cutPlaceAll would cancel the stains just made.
    _gPlay.keepsEffects = true;
}
// ALL_STAINS has to match the number of entries in STAINS.
constexpr s32 FIRST_STAINS = 4, ALL_STAINS = 7;

// Cancels nothing by itself: the stains stay until the next cutPlaceAll, so the cut that has this
// cue still shows them.
void _dropEffects(Task*) {
    _gPlay.keepsEffects = false;
}

// --- Darro

constexpr s32 GUN_HAND = 8;

// Null while Darro isn't in the cast, which each caller tests for.
CastWork* _darro() {
    const Task* const darro = castMember(DARRO);
    return darro ? &workOf<CastWork>(darro) : nullptr;
}

void _shake() {
    padPostVibrationRequest(0, 1, 255, 2);
}
// The pad shakes even when there is no Darro to put the flash on.
void _flash() {
    constexpr s32 HIS_GUN = 33;
    if (const Task* const darro = castMember(DARRO)) {
        effectSpawn(EFFECT_HANDGUN_MUZZLE_FLASH, &partOf(darro, GUN_HAND), HIS_GUN, nullptr);
    }
    _shake();
}
// _shootOstrane calls _flash alone instead, because its own clip is already running and
// DARRO_FIRES would take its place.
void _fire() {
    castPlay(DARRO_FIRES, 0);
    _flash();
}
// Accepts null, so callers can pass on what they looked up without a test of their own.
void _hit(const Task* who, s32 part) {
    if (who) {
        effectSpawn(EFFECT_HIT_PUFF, &partOf(who, part), 0, nullptr);
    }
}

/// What his body does on top of his clip.
struct DarroPose {
    s16 headYaw, headPitch, waistRoll;
};
// Sets all three angles, and what a pose leaves out becomes 0: LOOKS_ASIDE also straightens his
// pitch and his waist. The angles then stay until another cue changes them, also across cuts.
void _pose(const DarroPose& pose) {
    if (CastWork* const darro = _darro()) {
        darro->headYaw = pose.headYaw;
        darro->headPitch = pose.headPitch;
        darro->waistRoll = pose.waistRoll;
    }
}
constexpr DarroPose STRAIGHT = {}, LOOKS_ASIDE = {.headYaw = 341};

// Takes two calls. Frame 0 lifts the freeze from CUT_CHAINS_COME_DOWN and starts the clip, and
// frame 1 freezes him again and ends the cue.
bool _glance(Task*, s32 frame) {
    castFreeze(DARRO, frame != 0);
    if (frame == 0) {
        _pose(STRAIGHT);
        castPlay(DARRO_LOOKS_UP);
    }
    return frame == 0;
}

// He starts at x 10800 and goes 30 a frame from frame 1 on. After 100 steps he is exactly at 7800,
// which isn't yet below the goal, so frame 101 passes it and puts him back on the spot.
bool _walkIn(Task*, s32 frame) {
    constexpr s32 STEP = 30;
    // Taken from the row of the cut where he aims at her, so that he doesn't jump when that cut
    // places him.
    constexpr Stand THERE = _placesIn(CUT_DARRO_AIMS_AT_HER).darro;
    Task* const darro = castMember(DARRO);
    if (!darro) {
        return false;
    }
    if (frame == 0) {
        castPlay(DARRO_WALKS, 0);
        return true;
    }
    s32& x = rootOf(darro).coord.t[0];
    x -= STEP;
    if (x < THERE.x) {
        actorMsgPlaceYawPitchRoll(darro, _placeOf(THERE));
        castPlay(DARRO_RESTS);
        return false;
    }
    return true;
}

/// She goes back from him, and he fires.
bool _shootHer(Task*, s32 frame) {
    // Each moment builds on the one before, so a change of STEPS shifts the rest: she falls at 61,
    // he fires at 72, the hit shows at 75. Her sixty steps take her from x 6000 to 5700. One cue
    // drives both figures, which ties their timing to the same count.
    constexpr s32 STEPS = 60, FALLS = STEPS + 1, FIRES = FALLS + 11, HITS = FIRES + 3, CHEST = 6;
    if (frame == 0) {
        _playArmedSlowly(PLAYER_ANIMATION_BACKWARD_WALK, 10);
    } else if (frame <= STEPS) {
        _stepBack();
    } else if (frame == FALLS) {
        _playHers(SHE_IS_SHOT, 10);
    } else if (frame == FIRES) {
        _fire();
    } else if (frame == HITS) {
        _hit(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), CHEST);
        _shake();
    }
    return frame != HITS;
}

// Frame 0 aims at her and frame 91 changes to the long clip and ends the cue. Inside the branch
// frame is one of these two, so testing it against zero is enough to choose.
bool _aimLong(Task*, s32 frame) {
    constexpr s32 FRAMES = 91;
    if (frame == 0 || frame == FRAMES) {
        castPlay(frame ? DARRO_AIMS_LONG : DARRO_AIMS_AT_HER);
    }
    return frame != FRAMES;
}

// He fires at frame 31, where Ostrane's clip begins too, and the puff at the head follows at frame
// 34.
bool _shootOstrane(Task*, s32 frame) {
    constexpr s32 FIRES = 31, HITS = FIRES + 3;
    if (frame == 0) {
        castPlay(DARRO_SHOOTS_GOLEM, 0);
    } else if (frame == FIRES) {
        _flash();
        castPlay(OSTRANE_IS_HIT, 5);
    } else if (frame == HITS) {
        _hit(castMember(OSTRANE), PERSON_HEAD);
    }
    return frame != HITS;
}

// From 0 it takes twelve frames: after eleven the pitch is -330, still above LOWEST, and the
// twelfth ends at -360. The last step isn't clamped.
bool _bowHead(Task*, s32) {
    constexpr s16 STEP = 30, LOWEST = -342;
    CastWork* const darro = _darro();
    if (darro) {
        darro->headPitch -= STEP;
    }
    return darro && darro->headPitch > LOWEST;
}

// For each frame, in both directions.
constexpr s16 HEAD_STEP = 60;

// Goes on from the yaw that the last cue left. From 0 it needs nine frames and ends at -540, since
// -480 isn't far enough.
bool _lookAway(Task*, s32) {
    constexpr s16 FARTHEST = -513;
    // _glance may have left him frozen.
    castFreeze(DARRO, false);
    CastWork* const darro = _darro();
    if (darro) {
        darro->headYaw -= HEAD_STEP;
    }
    return darro && darro->headYaw > FARTHEST;
}
// Frame 0 only starts the clip. If his head isn't turned to the negative side by then, the cue
// ends at once.
bool _lookBack(Task*, s32 frame) {
    CastWork* const darro = _darro();
    if (frame == 0) {
        castPlay(DARRO_LOOKS_ASIDE);
    } else if (darro) {
        // Stops the head at straight: from -50 a full step would reach 10, so it is held at 0,
        // which also ends the cue.
        darro->headYaw = std::min<s16>(static_cast<s16>(darro->headYaw + HEAD_STEP), 0);
    }
    return darro && darro->headYaw < 0;
}

// --- What each cut begins, and what the script posts in between

template <CastClip CLIP> void _does(Task*) {
    // A blend of 0, so the clip doesn't mix with what the figure did in the cut before.
    castPlay(CLIP, 0);
}
// The pose is a template argument as well, so a row can spell it out in place, as
// CUT_DARRO_SHOOTS_CHAINS does with the waist.
template <CastClip CLIP, DarroPose POSE> void _posesAndDoes(Task*) {
    _pose(POSE);
    castPlay(CLIP, 0);
}

// Grouped by whose cue it is. A cut may have a row in several groups: CUT_DARRO_ANSWERS has one in
// all four. Besides cuts the numbers include signals such as SHE_LOWERS_GUN, which the script
// posts while a cut runs.
constexpr SceneCue _gCues[] = {
    {HERS, CUT_CHAINS_COME_DOWN, [](Task*) { scenePlayerStands(0); }},
    {HERS, CUT_SHE_AIMS, [](Task*) { playerActorPlayArmed(PLAYER_ANIMATION_AIM_ENTER, 10); }},
    {HERS, CUT_SHE_LISTENS, _sheDoes<SHE_LISTENS, 10>},
    {HERS, CUT_SHE_AIMS_ON, [](Task*) { playerActorPlayArmed(PLAYER_ANIMATION_AIM_IDLE, 0); }},
    {HERS, CUT_DARRO_AIMS_AT_HER, _sheDoes<SHE_WAITS, 0>},
    {HERS, CUT_SHE_BACKS_AWAY, _backAway},
    {HERS, CUT_SHE_REACTS, _sheDoes<SHE_REACTS, 0>},
    {HERS, CUT_SHE_LIES,
     [](Task*) {
         _playHers(SHE_LIES, 0);
         _bleed(FIRST_STAINS);
     }},
    {HERS, CUT_DARRO_ANSWERS, _dropEffects},
    {HERS, CUT_DARRO_TURNS_TO_HER, _sheDoes<SHE_LIES_STILL, 0>},
    {HERS, CUT_SHE_BLEEDS, [](Task*) { _bleed(ALL_STAINS); }},
    {HERS, CUT_YREL_CALLS, _dropEffects},
    {HERS, CUT_DARRO_KNEELS,
     [](Task*) {
         // _dropEffects in CUT_YREL_CALLS lets the next placing cancel the older stains, so they
         // are made anew here.
         _bleed(ALL_STAINS);
         _playHers(SHE_SLUMPS, 0);
     }},
    {HERS, SHE_LOWERS_GUN, _lowerGun},

    {YRELS, CUT_DARRO_ANSWERS, [](Task*) { chainsShow(false); }},
    {YRELS, CUT_DARRO_SHOOTS_OSTRANE, [](Task*) { chainsShow(false); }},
    {YRELS, CUT_DARRO_TURNS_TO_HER, _does<YREL_WAITS>},

    {OSTRANES, CUT_OSTRANE_SHOWS_YREL, _does<OSTRANE_GUARDS_YREL>},
    {OSTRANES, CUT_DARRO_COMES, _does<OSTRANE_LOOKS_AT_DARRO>},
    {OSTRANES, CUT_THEY_BARGAIN, _does<OSTRANE_WATCHES_DARRO>},
    {OSTRANES, CUT_OSTRANE_OFFERS, _does<OSTRANE_TALKS_OVER_YREL>},
    {OSTRANES, CUT_OSTRANE_TALKS, _does<OSTRANE_TALKS_ABOUT_YREL>},
    {OSTRANES, CUT_OSTRANE_HALTS_DARRO, _does<OSTRANE_HALTS_DARRO>},
    {OSTRANES, CUT_DARRO_LOOKS_ROUND, _does<OSTRANE_RAISES_HANDS>},
    {OSTRANES, CUT_OSTRANE_WATCHES, _does<OSTRANE_WATCHES_DARRO>},
    {OSTRANES, CUT_OSTRANE_AIMS, _does<OSTRANE_AIMS_AT_DARRO>},
    {OSTRANES, CUT_DARRO_ANSWERS, _does<OSTRANE_STANDS_BEFORE_DARRO>},
    {OSTRANES, CUT_OSTRANE_LOOKS_ROUND, _does<OSTRANE_LOOKS_ROUND>},
    {OSTRANES, CUT_DARRO_SHOOTS_OSTRANE,
     [](Task*, s32 frame) {
         // He talks until frame 181, then looks round. The frames between only wait.
         constexpr s32 FRAMES = 181;
         if (frame == 0) {
             castPlay(OSTRANE_CONVERSES, 0);
         } else if (frame == FRAMES) {
             castPlay(OSTRANE_LOOKS_ROUND);
         }
         return frame != FRAMES;
     }},
    {OSTRANES, CUT_OSTRANE_KNEELS,
     [](Task*) {
         castPlay(OSTRANE_KNEELS, 0);
         castLoseShadow(OSTRANE);
     }},
    {OSTRANES, CUT_OSTRANE_IS_TAKEN, _does<OSTRANE_STANDS_ALONE>},

    {HIS, CUT_CHAINS_COME_DOWN, [](Task*) { castFreeze(DARRO, true); }},
    {HIS, CUT_OSTRANE_SHOWS_YREL, [](Task*) { _pose(LOOKS_ASIDE); }},
    {HIS, CUT_DARRO_COMES, _glance},
    {HIS, CUT_DARRO_WALKS_IN, _walkIn},
    {HIS, CUT_OSTRANE_WATCHES, _does<DARRO_TALKS>},
    {HIS, CUT_SHE_BACKS_AWAY, _does<DARRO_AIMS_UP>},
    {HIS, CUT_DARRO_SHOOTS_HER, _shootHer},
    {HIS, CUT_SHE_LIES, _does<DARRO_LOOKS_AT_HER>},
    {HIS, CUT_DARRO_ANSWERS, _does<DARRO_ANSWERS>},
    {HIS, CUT_OSTRANE_LOOKS_ROUND, [](Task*) { _placeMember(DARRO, AWAY); }},
    {HIS, CUT_DARRO_SHOOTS_OSTRANE, [](Task*) { _pose(LOOKS_ASIDE); }}, // the cut has shown him again
    {HIS, CUT_DARRO_SHOOTS_CHAINS, _posesAndDoes<DARRO_AIMS_UP, DarroPose{.waistRoll = -113}>},
    {HIS, CUT_OSTRANE_KNEELS, _posesAndDoes<DARRO_AIMS, STRAIGHT>},
    {HIS, CUT_DARRO_TURNS_TO_HER, _does<DARRO_RESTS>},
    {HIS, CUT_DARRO_BOWS_HEAD, _bowHead},
    {HIS, CUT_YREL_CALLS, _posesAndDoes<DARRO_CALLS, STRAIGHT>},
    {HIS, CUT_DARRO_KNEELS, _does<DARRO_KNEELS>},
    {HIS, HE_AIMS_LONG, _aimLong},
    {HIS, HE_SHOOTS_OSTRANE, _shootOstrane},
    {HIS, HE_LOOKS_AWAY, _lookAway},
    {HIS, HE_LOOKS_BACK, _lookBack},
    {HIS, HE_TURNS_SLOWLY, [](Task*) { castPlay(DARRO_TURNS_TO_YREL, 0, ANIMATION_RATE_ONE / 2); }},
};

} // namespace

// The span points at a static table, so it stays valid and nobody has to free it.
std::span<const SceneCue> actor_560800::cutCues() {
    return _gCues;
}

// Also lets kesraIsHurt take effect again.
void actor_560800::cutsBegin() {
    _gPlay = {};
}

// number must be a cut with a row in _gCuts. The cut's cues rely on being run after this: some of
// them hide again what is shown here.
void actor_560800::cutPlaceAll(s32 number) {
    const CutPlaces& cut = _placesIn(static_cast<Cut>(number));
    // The flag isn't used up by this, so it protects the effects over as many cuts as it takes
    // until _dropEffects.
    if (!_gPlay.keepsEffects) {
        roomEffectRequestCancelAll();
    }
    if (cut.kesra.x) {
        // Held in a variable because the message takes its address.
        const ActorTransform place = _placeOf(cut.kesra);
        scenePlayerShow();
        tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &place);
    } else {
        scenePlayerHide();
    }
    _placeMember(DARRO, cut.darro);
    _placeMember(OSTRANE, cut.ostrane);
    _placeMember(YREL, cut.yrel);
    // The chains follow Yrel: they show when she has a place and hang where she stands. The cues
    // of CUT_DARRO_ANSWERS and CUT_DARRO_SHOOTS_OSTRANE take them away again though she is there.
    chainsShow(cut.yrel.x != 0);
    if (cut.yrel.x) {
        chainsPlace(_placeOf(cut.yrel));
    }
}

// Goes through _playHers so that herClip stays right for clips the script asks for.
void actor_560800::kesraPlays(s32 clip) {
    _playHers(clip, 10);
}

// Can be called again and again: it acts only once the reaction has run out, and SHE_STANDS then
// replaces herClip, so later calls do nothing.
void actor_560800::kesraGoesOn() {
    if (_gPlay.herClip == SHE_REACTS && !tellHeroine(ANIMATION_MESSAGE_IS_PLAYING)) {
        _playHers(SHE_STANDS, 10);
    }
}

void actor_560800::kesraIsHurt() {
    constexpr s16 DAMAGE = 50;
    if (!_gPlay.isHurt) {
        _gPlay.isHurt = true;
        playerActorRemoveEquipment();
        // Raising her health to at least 51 before taking 50 leaves her 1 or more: 120 becomes 70,
        // and 30 becomes 1.
        gPlayerStatus.hp = static_cast<s16>(std::max<s16>(gPlayerStatus.hp, DAMAGE + 1) - DAMAGE);
    }
}

void actor_560800::darroFires() {
    _fire();
}
