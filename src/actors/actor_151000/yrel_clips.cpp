// What Yrel does in the garden, and in Kesra's dream of her.
#include "actors/actor_151000/yrel_clips.h"

#include "port/assets/asset_rows.h"
#include "shared/figures/yrel_walker.h"

namespace {

// All the clips are declared with YREL_PARTS, the same count as the body in the garden scene,
// because a clip has to fit the figure that plays it.
CY_CLIP("actor_151000", _gGardenYrelPoseClip, YREL_PARTS);
CY_CLIP("actor_151000", _gYrelWalkBackwardClip, YREL_PARTS);
CY_CLIP("actor_151000", _gYrelTurnClip, YREL_PARTS);
CY_CLIP("actor_151000", _gGardenYrelLookUpClip, YREL_PARTS);
CY_CLIP("actor_151000", _gGardenYrelPointClip, YREL_PARTS);
CY_CLIP("actor_151000", _gGardenYrelListenClip, YREL_PARTS);
CY_CLIP("actor_151000", _gGardenYrelShakeHeadClip, YREL_PARTS);
CY_CLIP("actor_151000", _gGardenYrelNodClip, YREL_PARTS);
CY_CLIP("actor_151000", _gYrelStopWalkingClip, YREL_PARTS);
CY_CLIP("actor_151000", _gYrelIdleClip, YREL_PARTS);
CY_CLIP("actor_151000", _gYrelWalkSlowlyClip, YREL_PARTS);
CY_CLIP("actor_151000", _gYrelYrelWalkClip, YREL_PARTS);
CY_CLIP("actor_151000", _gGardenYrelSwingArmsClip, YREL_PARTS);
CY_CLIP("actor_151000", _gGardenYrelClutchHeadAndRunClip, YREL_PARTS);
CY_CLIP("actor_151000", _gYrelLieUnconsciousClip, YREL_PARTS);
CY_CLIP("actor_151000", _gGardenYrelTalkClip, YREL_PARTS);

} // namespace

// The position is the clip number that scenes use, such as 16 for the swinging arms, so the gaps
// at 0, 9, 11 and 12 must stay. The list stops at 19, which leaves the entries 20 to 34 null as
// well; a new clip can go there without moving the others.
AnimationSet* const gFootstepWalkAnimationSets[35] = {
    nullptr,
    &_gGardenYrelPoseClip,
    &_gYrelWalkBackwardClip,
    &_gYrelTurnClip,
    &_gGardenYrelLookUpClip,
    &_gGardenYrelPointClip, // 5
    &_gGardenYrelListenClip,
    &_gGardenYrelShakeHeadClip,
    &_gGardenYrelNodClip,
    nullptr,
    &_gYrelStopWalkingClip, // 10
    nullptr,
    nullptr,
    &_gYrelIdleClip,
    &_gYrelWalkSlowlyClip,
    &_gYrelYrelWalkClip, // 15
    &_gGardenYrelSwingArmsClip,
    &_gGardenYrelClutchHeadAndRunClip,
    &_gYrelLieUnconsciousClip,
    &_gGardenYrelTalkClip,
};
