// The gluttons' models and clips. Both rooms' have the same.
#include "shared/creatures/glutton/glutton_parts.h"

#include "shared/clips/clip_list.h"
#include "shared/creatures/glutton/glutton.h"

using namespace glutton;

// Ties the gluttons' models and clips together in tables that are read by number. One clip number
// picks the matching motion for the body and both legs, so the three clip lists must keep the same
// order. The attachment table says which joint of the body a part hangs from and names its row in
// the task table, where its model is found. The limb has no clip list here, since its joints are
// posed by code.
CY_MODEL_KEYED("model/actor_403200/_gGluttonBody", gGluttonBody, BODY_PARTS);
CY_MODEL_KEYED("model/actor_403200/_gGluttonLegRight", gGluttonLegRight, LEG_PARTS);
CY_MODEL_KEYED("model/actor_403200/_gGluttonLegLeft", gGluttonLegLeft, LEG_PARTS);
CY_MODEL_KEYED("model/actor_403200/_gGluttonLimb", gGluttonLimb, LIMB_PARTS);
CY_MODEL_KEYED("model/actor_403200/_gGluttonActor403200Model12884", gGluttonActor403200Model12884, 1);
CY_MODEL_KEYED("model/actor_403200/_gGluttonActor403200Model13774", gGluttonActor403200Model13774, 1);
CY_MODEL_KEYED("model/actor_403200/_gGluttonActor403200Model18BE4", gGluttonActor403200Model18BE4, 1);

namespace {

/// What lies on it, and moves along.
CY_MODEL("actor_403200", _gShelterB3DumpingHoleActor403200Model186D8, 1);

// By Clip
CLIP_LIST(_gBodyClips, "actor_403200", BODY_PARTS, //
          _gGluttonStandClip, _gGluttonWalkClip, _gGluttonBreathClip, _gGluttonRainClip, _gGluttonSwipeClip,
          _gGluttonSwipeEndClip, _gGluttonSpitClip, _gGluttonLurkClip, _gGluttonSlingClip,
          _gGluttonSpitAgainClip, _gGluttonDrawBackClip, _gGluttonChewClip, _gGluttonSwallowClip,
          _gGluttonRetchClip, _gGluttonPushThroughClip, _gGluttonBreakDownClip, _gGluttonCallClip,
          _gGluttonBurstOutClip);
// The same motions as in _gBodyClips, place by place, but for the joints of a leg. A new clip goes
// into all three lists at the same index.
CLIP_LIST(_gRightLegClips, "actor_403200", LEG_PARTS, //
          _gGluttonRightLegStandClip, _gGluttonRightLegWalkClip, _gGluttonRightLegBreathClip,
          _gGluttonRightLegRainClip, _gGluttonRightLegSwipeClip, _gGluttonRightLegSwipeEndClip,
          _gGluttonRightLegSpitClip, _gGluttonRightLegLurkClip, _gGluttonRightLegSlingClip,
          _gGluttonRightLegSpitAgainClip, _gGluttonRightLegDrawBackClip, _gGluttonRightLegChewClip,
          _gGluttonRightLegSwallowClip, _gGluttonRightLegRetchClip, _gGluttonRightLegPushThroughClip,
          _gGluttonRightLegBreakDownClip, _gGluttonRightLegCallClip, _gGluttonRightLegBurstOutClip);
CLIP_LIST(_gLeftLegClips, "actor_403200", LEG_PARTS, //
          _gGluttonLeftLegStandClip, _gGluttonLeftLegWalkClip, _gGluttonLeftLegBreathClip,
          _gGluttonLeftLegRainClip, _gGluttonLeftLegSwipeClip, _gGluttonLeftLegSwipeEndClip,
          _gGluttonLeftLegSpitClip, _gGluttonLeftLegLurkClip, _gGluttonLeftLegSlingClip,
          _gGluttonLeftLegSpitAgainClip, _gGluttonLeftLegDrawBackClip, _gGluttonLeftLegChewClip,
          _gGluttonLeftLegSwallowClip, _gGluttonLeftLegRetchClip, _gGluttonLeftLegPushThroughClip,
          _gGluttonLeftLegBreakDownClip, _gGluttonLeftLegCallClip, _gGluttonLeftLegBurstOutClip);
// Catches a list that is too long or too short, but not two clips that have changed places.
static_assert(std::size(_gBodyClips) == CLIPS && std::size(_gRightLegClips) == CLIPS &&
              std::size(_gLeftLegClips) == CLIPS);

// All parts run the same task function and differ just in their model.
constexpr TaskDesc _row(TmdSource* model) {
    return taskRowWithModel(TASK_PRIORITY_CREATURE, attachedPartFollowLook, model);
}

} // namespace

namespace glutton {

// Offsets are in the frame of the joint. The lips and the limb share MOUTH and are told apart by
// theirs: the lips sit 100 back along z, the limb 20 forward. The legs sit right on ROOT, and move
// by their own clips.
constexpr AttachedPart gGluttonParts[PARTS] = {
    {.row = PART_RIGHT_LEG, .joint = ROOT, .depth = 0},
    {.row = PART_LEFT_LEG, .joint = ROOT, .depth = 0},
    {.row = PART_LIPS, .joint = MOUTH, .depth = 0, .offset = {0, 89, -100, 0}},
    {.row = PART_HOOD, .joint = NECK, .depth = 0},
    {.row = PART_LIMB, .joint = MOUTH, .depth = 0, .offset = {0, 0, 20, 0}},
    {.row = PART_BELLY, .joint = BELLY, .depth = 0, .offset = {0, 1660, 200, 0}},
    {.row = PART_GARBAGE, .joint = TRUNK, .depth = 0, .offset = {0, 1580, 1500, 0}},
};

// The first index is the model, the second the clip: [1][n] is the right leg's share of what the
// body does in [0][n].
constexpr AnimationSet* const* const gGluttonClips[3] = {_gBodyClips, _gRightLegClips, _gLeftLegClips};

} // namespace glutton

// Rows must follow Part, for .row in gGluttonParts counts into this table: PART_LIMB is 4 and
// finds the limb's model in the fifth row.
TaskDesc gGluttonPartTaskDescs[PARTS] = {
    _row(&gGluttonLegRight),
    _row(&gGluttonLegLeft),
    _row(&gGluttonActor403200Model12884),
    _row(&gGluttonActor403200Model13774),
    _row(&gGluttonLimb),
    _row(&gGluttonActor403200Model18BE4),
    _row(&_gShelterB3DumpingHoleActor403200Model186D8),
};
