// The two builds of the scenes' chaser: Saltreach's main street and its breezeway.
#include "actors/actor_323000/scene_chaser.h"
#include "actors/town_scenes.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/creatures/desert_chaser/chaser_traits.h"

namespace actor_323000 {

namespace {

// One body serves both builds; their clips come from separate assets.
CY_MODEL("actor_323000", _gChaserDesertBody, CHASER_PARTS);

// The comma belongs to the macro, so that the pointers can follow one another, and the chaser's
// list, without separators.
#define SCENE_POINTER(name) &_gSaltreach##name##Clip,

/// How fighting chasers blend, too.
#define FIGHT_BLENDS                                                                                         \
    {CHASER_WALK, CHASER_WINDUP, 5}, {CHASER_WINDUP, CHASER_LUNGE, 3}, {CHASER_LUNGE_END, CHASER_WALK, 5},   \
        {CHASER_THROW, CHASER_WALK, 5}, {CHASER_LEAP_BACK, CHASER_WALK, 5},                                  \
        {CHASER_LEAP_BACK, CHASER_WINDUP, 5}, {CHASER_RESUME_PURSUIT, CHASER_WALK, 5},                       \
        {CHASER_RESUME_PURSUIT, CHASER_WINDUP, 5}, {                                                         \
        CHASER_RISE, CHASER_WALK, 5                                                                          \
    }

// These are places in _gClips, right behind the chaser's common clips. That list therefore has to
// fill 0 to 12, or the moves and blends below would name the wrong clips.
constexpr s16 SCENE_CLIP = 13, SECOND_SCENE_CLIP = 14;
#define SCENE_BLENDS                                                                                         \
    {CHASER_IDLE, SCENE_CLIP, 8}, {CHASER_IDLE, SECOND_SCENE_CLIP, 8}, {SCENE_CLIP, CHASER_WALK, 5},         \
        {SCENE_CLIP, CHASER_IDLE, 7}, {SECOND_SCENE_CLIP, CHASER_WALK, 5}, {                                 \
        SECOND_SCENE_CLIP, CHASER_IDLE, 7                                                                    \
    }

} // namespace

namespace main_street {

namespace {

// Defined anew for each build: the names are the same, but the namespace and the asset differ.
#define CLIP_ROW(name) CY_CLIP("actor_323000", _gChaserDesert##name##Clip, CHASER_PARTS);
CHASER_CLIP_LIST(CLIP_ROW)
#undef CLIP_ROW
CY_CLIP("actor_323000", _gSaltreachMainStreetChaserFirstVisitScene1Clip, CHASER_PARTS);
CY_CLIP("actor_323000", _gSaltreachMainStreetChaserFirstVisitScene2Clip, CHASER_PARTS);
// The first visit's two clips land at 13 and 14, where SCENE_CLIP and SECOND_SCENE_CLIP expect
// them.
AnimationSet* const _gClips[] = {CHASER_CLIP_LIST(CHASER_CLIP_POINTER) SCENE_POINTER(
    MainStreetChaserFirstVisitScene1) SCENE_POINTER(MainStreetChaserFirstVisitScene2)};

constexpr ClipBlend _gBlends[] = {FIGHT_BLENDS, SCENE_BLENDS};

// Offsets from the hand joints, used both by the common cues and by the dust rows below.
constexpr SVECTOR RIGHT_HAND = {-1000, 650, 200, 0}, LEFT_HAND = {-500, 650, 200, 0};
// Binds the joint to its offset, so that rows differ only in the look and cannot pair a hand with
// the other's offset.
constexpr CueDust _right(u32 look) {
    return {CHASER_RIGHT_HAND, RIGHT_HAND, look};
}
constexpr CueDust _left(u32 look) {
    return {CHASER_LEFT_HAND, LEFT_HAND, look};
}
constexpr SceneCues _gCues = sceneCues(RIGHT_HAND, LEFT_HAND);
// These go by the clip's pose and not by a frame count, so dust comes again in each frame for
// which the pose is held. They work only while a clip is played on request, not during a move.
constexpr PoseCue _gHeldDust[] = {
    {.clip = SECOND_SCENE_CLIP, .pose = 7, .dust = {_right(0x80002300)}},
    {.clip = SECOND_SCENE_CLIP, .pose = 8, .dust = {_right(0x80003400)}},
    {.clip = SECOND_SCENE_CLIP, .pose = 9, .dust = {_right(0x80002300)}},
};

/// It lands.
constexpr MoveCue _gLanding[] = {
    {.frame = 29, .dust = {_left(0x80005600), _right(0x80005A00)}},
    {.frame = 32,
     .dust = {_right(0x80005A80), _left(0x80006800), {CHASER_BACK, {0, -600, -900, 0}, 0x80005A00}},
     .sound = 0x4001000D},
    {.frame = 33,
     .dust = {_left(0x80006800), _right(0x80006B00), _right(0x80004400),
              chaserFoot(CHASER_RIGHT_FOOT, 0x80003800), chaserFoot(CHASER_LEFT_FOOT, 0x80004900)},
     .blast = {CHASER_BACK, {0, -700, -600, 0}, 0x80005A00}},
};

// A command's number is the index into stateByCommand: 1 starts the first move, 3 the second, and
// 0 and 2 hide it. Higher numbers are ignored. The first move has no cues of its own and the
// second brings the landing.
constexpr SceneChaserBuild _gBuild = {
    .clips = {.clips = _gClips, .blends = _gBlends},
    .cues = _gCues.rows,
    .ground = CUE_GROUND_IS_DUSTY,
    .moves = {{.clip = SCENE_CLIP}, {.clip = SECOND_SCENE_CLIP, .cues = _gLanding}},
    .commandKey = 0x0202,
    .stateByCommand = {SCENE_CHASER_HIDES, SCENE_CHASER_FIRST_MOVE, SCENE_CHASER_HIDES,
                       SCENE_CHASER_SECOND_MOVE},
    .held = _gHeldDust,
};

} // namespace

// Stands outside the unnamed namespace so that the task descriptions at the end can reach it; each
// build has its own ROW.
constexpr TaskDesc ROW = sceneChaserRow<_gBuild>(&_gChaserDesertBody);

} // namespace main_street

namespace breezeway {

namespace {

// The common clips again, this time from this build's own asset.
#define CLIP_ROW(name) CY_CLIP("actor_323400", _gChaserDesert##name##Clip, CHASER_PARTS);
CHASER_CLIP_LIST(CLIP_ROW)
#undef CLIP_ROW
CY_CLIP("actor_323400", _gSaltreachBreezewayChaserOpeningSceneClip, CHASER_PARTS);
// The empty place is number 14: this build has a single scene clip, and neither of its moves names
// the second.
AnimationSet* const _gClips[] = {CHASER_CLIP_LIST(CHASER_CLIP_POINTER)
                                     SCENE_POINTER(BreezewayChaserOpeningScene) nullptr};

// Has five rows more than the main street, for going from idling or from the scene clip straight
// into the attack.
constexpr ClipBlend _gBlends[] = {
    FIGHT_BLENDS,
    SCENE_BLENDS,
    {CHASER_IDLE, CHASER_WINDUP, 5},
    {CHASER_IDLE, CHASER_LUNGE, 5},
    {SCENE_CLIP, CHASER_WINDUP, 5},
    {SCENE_CLIP, CHASER_LUNGE, 5},
    {SCENE_CLIP, CHASER_LUNGE_END, 5},
};

// Both hands use the same offset here, so sceneCues gets it twice.
constexpr SVECTOR HAND = {0, 700, 0, 0};
constexpr SceneCues _gCues = sceneCues(HAND, HAND);

// The hands touch down at frames 9 and 10 and the feet at 12 and 13; the last row adds the blast
// at its back.
constexpr MoveCue _gOpening[] = {
    {.frame = 9, .dust = {{CHASER_LEFT_HAND, HAND, 0x80002400}}},
    {.frame = 10, .dust = {{CHASER_RIGHT_HAND, HAND, 0x80002400}}, .sound = 0x4001000E},
    {.frame = 12, .dust = {chaserFoot(CHASER_RIGHT_FOOT, 0x80003600)}},
    {.frame = 13,
     .dust = {chaserFoot(CHASER_LEFT_FOOT, 0x80004500), {CHASER_LEFT_HAND, HAND, 0x80002480}},
     .blast = {CHASER_BACK, {0, 1000, -300, 0}, 0x80005900}},
};
// Used when command 1 arrives, before the first move is drawn.
constexpr VECTOR3 ENTRANCE = {17200, 1, 2700};

// Command 3 maps to SCENE_CHASER_STAYS, so it leaves the running state alone, while 0 and 2 hide
// the chaser. The ground is that of the view here, but blasts still use the dusty one.
constexpr SceneChaserBuild _gBuild = {
    .clips = {.clips = _gClips, .blends = _gBlends},
    .cues = _gCues.rows,
    .ground = CUE_GROUND_OF_VIEW,
    .moves = {{.clip = SCENE_CLIP, .cues = _gOpening}, {.clip = CHASER_WINDUP, .blends = true}},
    .commandKey = 0x1602,
    .stateByCommand = {SCENE_CHASER_HIDES, SCENE_CHASER_FIRST_MOVE, SCENE_CHASER_HIDES, SCENE_CHASER_STAYS},
    .entrance = &ENTRANCE,
};

} // namespace

constexpr TaskDesc ROW = sceneChaserRow<_gBuild>(&_gChaserDesertBody);

} // namespace breezeway

} // namespace actor_323000

// Both descriptions run the same chaser code; the build bound into the row makes the difference.
TaskDesc gActor323000DesertChaserTaskDesc = actor_323000::main_street::ROW;
TaskDesc gActor323400DesertChaserTaskDesc = actor_323000::breezeway::ROW;
