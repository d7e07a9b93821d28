// The gallery's scenes. What happens in them is told by the disc; here is what their commands bring along.
#include "gameplay/scripts/script_rows.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/scenes/disc_script.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_host.h"
#include "vantic/libgpu.h"

#include <iterator>

namespace {

// --- What the disc tells of places and clips

#define HOSTS(Record, name) ROOM_TABLE_OF("shooting_gallery_tobrin", Record, name)

// Placements and clip requests are records that the scripts below refer to by address. A record
// may serve several scripts: this one puts Tobrin in place in the intro, in its skip and in both
// menu scripts, so a change to it shows in all of them.
HOSTS(ActorTransform, _gShootingGalleryTobrinGalleryTobrinPlacement);
// Used for one stretch of the intro, from command 45 until command 55 puts him back at the usual
// placement.
HOSTS(ActorTransform, _gShootingGalleryTobrinGalleryTobrinDemoPlacement);
// Where she stands while the menu scripts run. The scripts that start a course, and the one that
// declines it, use the course placement instead.
HOSTS(ActorTransform, _gShootingGalleryTobrinGalleryPlayerMenuPlacement);
HOSTS(ActorTransform, _gShootingGalleryTobrinGalleryPlayerCoursePlacement);
// Holds for the first part of the story only: command 11 sets it and command 28 replaces it with
// the dialogue placement.
HOSTS(ActorTransform, _gShootingGalleryTobrinStoryTobrinOpeningPlacement);
HOSTS(ActorTransform, _gShootingGalleryTobrinStoryTobrinDialoguePlacement);
HOSTS(ActorTransform, _gShootingGalleryTobrinStoryPlayerDialoguePlacement);
// This and the next are shared by the story's end and by its skip, so that both leave the two
// figures in the same spots.
HOSTS(ActorTransform, _gShootingGalleryTobrinConversationTobrinReturnPlacement);
HOSTS(ActorTransform, _gShootingGalleryTobrinConversationPlayerReturnPlacement);

// In the range
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinGalleryIdleRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinGalleryAskRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinGalleryTalkRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinGalleryTeaseRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinGalleryReactRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinGalleryPlayerGalleryAcceptRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinGalleryPlayerGalleryIdleRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinGalleryPlayerGalleryIntro6Request);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinGalleryPlayerGalleryIntro9Request);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinGalleryPlayerGalleryExcuseRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinGalleryPlayerGalleryDeclineRequest);
// This request and the next are also used by scripts that copy no bank of clips, such as those
// that start a course.
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinGalleryPlayerIdleRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinGalleryPlayerAimIdleRequest);

// In the hall
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinPhoneListenRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinPhoneTalkRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinQuipRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinTeaseRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinWarnRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinStory3Request);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinStory4Request);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinTalkRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinTalkEndBlendRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinCorrectHimselfBlendRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinCorrectHimselfEndBlendRequest);
// The hall scenes, the story's skip included, all leave Tobrin on this request or go on from it,
// which makes it his common resting state between lines.
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinRestRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinRestBlendRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinShortTalkRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinShortTalkEndRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinTobrinStory17Request);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinConversationPlayerStoryIdleRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinConversationPlayerStoryAskOdranRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinConversationPlayerStoryTalkRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinConversationPlayerStoryAskZlksRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinConversationPlayerStoryImGoingRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinConversationPlayerStoryBoastRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinConversationPlayerStory17Request);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinConversationPlayerStory24Request);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinConversationPlayerStoryTalk2Request);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinConversationPlayerStoryListenRequest);
// The numbers 13 to 19 in these names agree with places in the conversation table below, where 13
// is gKesraTalkStartClip and 19 is _gKesraExplainClip. The second talk is the one script that uses
// them, and it copies that table first.
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinConversationPlayerSlot13Request);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinConversationPlayerSlot14Request);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinConversationPlayerSlot15Request);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinConversationPlayerSlot16Request);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinConversationPlayerSlot17Request);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinConversationPlayerSlot18Request);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinConversationPlayerSlot19Request);
// The blended form opens the story and the three talks; this plain one closes the story and its
// skip.
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinConversationPlayerIdleRequest);
HOSTS(AnimationPlayRequest, _gShootingGalleryTobrinConversationPlayerIdleBlendRequest);

// --- Her clips in them, which follow those that she has anyway: from 47 on

constexpr s32 PLAYER_CLIPS = 32, TRACKS = 19;

// All her clips here share one file and one number of tracks. A clip with another number can't be
// declared through this macro.
#define PLAYER_CLIP(name) CY_CLIP("shooting_gallery_tobrin", name, TRACKS)

PLAYER_CLIP(_gGalleryPlayerAgreeClip);
PLAYER_CLIP(_gGalleryPlayerIdleClip);
PLAYER_CLIP(_gGalleryPlayerLookUpClip);
PLAYER_CLIP(_gGalleryPlayerAskClip);
PLAYER_CLIP(_gGalleryPlayerExcuseLineClip);
PLAYER_CLIP(_gGalleryPlayerRefuseClip);
PLAYER_CLIP(_gKesraStandClip);
// A clip's place in the table is its number, counted from 47: _gKesraStandClip at place 10 is clip
// 57. The four empty places before it hold it there, so removing one would shift it. Places 11 to
// 31 aren't written out and are null as well.
const AnimationSet* _gShootingGalleryTobrinGalleryPlayerAnimationSets[PLAYER_CLIPS] = {
    &_gGalleryPlayerAgreeClip,
    &_gGalleryPlayerIdleClip,
    &_gGalleryPlayerLookUpClip,
    &_gGalleryPlayerAskClip,
    &_gGalleryPlayerExcuseLineClip,
    &_gGalleryPlayerRefuseClip,
    nullptr,
    nullptr,
    nullptr,
    nullptr,
    &_gKesraStandClip,
};

PLAYER_CLIP(_gGalleryPlayerStoryIdleClip);
PLAYER_CLIP(_gGalleryPlayerStoryAskOdranClip);
PLAYER_CLIP(_gGalleryPlayerStoryTalkClip);
PLAYER_CLIP(_gGalleryPlayerStoryAskZlksClip);
PLAYER_CLIP(_gGalleryPlayerStoryGoingLineClip);
PLAYER_CLIP(_gGalleryPlayerStoryBoastLineClip);
PLAYER_CLIP(_gGalleryPlayerStoryReactClip);
PLAYER_CLIP(_gGalleryPlayerStoryNodClip);
PLAYER_CLIP(_gGalleryPlayerStoryTalk2Clip);
PLAYER_CLIP(_gGalleryPlayerStoryListenClip);
PLAYER_CLIP(_gKesraConverseClip);
PLAYER_CLIP(gKesraTalkStartClip);
PLAYER_CLIP(gKesraTalkClip);
PLAYER_CLIP(gKesraTalkEndClip);
PLAYER_CLIP(_gKesraBeritWasMySisterClip);
PLAYER_CLIP(_gKesraSayDarroClip);
PLAYER_CLIP(_gKesraExplainStartClip);
PLAYER_CLIP(_gKesraExplainClip);
// The same numbering as in the table for the range, with other clips at the same places: place 0
// is the idle of the story here and the agreeing clip there. A request that counts on one table
// therefore needs that table's copy to have come first. The two empty places keep
// _gKesraConverseClip at 12; from 20 on all are null.
const AnimationSet* _gShootingGalleryTobrinConversationPlayerAnimationSets[PLAYER_CLIPS] = {
    &_gGalleryPlayerStoryIdleClip,
    &_gGalleryPlayerStoryAskOdranClip,
    &_gGalleryPlayerStoryTalkClip,
    &_gGalleryPlayerStoryAskZlksClip,
    &_gGalleryPlayerStoryGoingLineClip,
    &_gGalleryPlayerStoryBoastLineClip,
    &_gGalleryPlayerStoryReactClip,
    &_gGalleryPlayerStoryNodClip,
    &_gGalleryPlayerStoryTalk2Clip,
    &_gGalleryPlayerStoryListenClip,
    nullptr,
    nullptr,
    &_gKesraConverseClip,
    &gKesraTalkStartClip,
    &gKesraTalkClip,
    &gKesraTalkEndClip,
    &_gKesraBeritWasMySisterClip,
    &_gKesraSayDarroClip,
    &_gKesraExplainStartClip,
    &_gKesraExplainClip,
};

// The count is that of the whole table, empty places included, and not that of the clips given.
// Table and count both take it from PLAYER_CLIPS, so they can't drift apart.
AnimationBankCopyRequest _gShootingGalleryTobrinGalleryPlayerBankCopyRequest = {
    _gShootingGalleryTobrinGalleryPlayerAnimationSets, PLAYER_CLIPS};
// The story issues this at command 8 and asks for its first story clip at 30; the second talk
// issues it at 1 and asks for its first slot at 14. The copy has to stay ahead of those requests.
AnimationBankCopyRequest _gShootingGalleryTobrinConversationPlayerBankCopyRequest = {
    _gShootingGalleryTobrinConversationPlayerAnimationSets, PLAYER_CLIPS};
ROOM_TABLE("shooting_gallery_tobrin", _gShootingGalleryTobrinGalleryPlayerBankCopyRequest);
ROOM_TABLE("shooting_gallery_tobrin", _gShootingGalleryTobrinConversationPlayerBankCopyRequest);

// --- What the scripts call

void _spawnDemoTarget(s32 isEnabled) {
    // The number comes from the script's command. Zero does nothing at all: it doesn't take away a
    // target that already stands there.
    if (isEnabled) {
        brinShootingGallerySpawnDemoTarget();
    }
}

/// The light over the range, as long as a board may rise. state: frames.
void _redFlashLoopTask(Task* task) {
    constexpr s32 PERIOD = 48;
    // The old value is tested before it is raised, so a count that starts from 0 flashes at once
    // and then again at 48, 96 and so on.
    if (task->state++ % PERIOD == 0) {
        brinShootingGalleryFlashRed();
    }
}
TaskDesc _gRedFlashLoopTaskDesc = taskRow(TASK_PRIORITY_PROP, _redFlashLoopTask);

// Finds the loop by its task function, so no handle has to be kept. Asking twice for the same
// state is harmless: a second "on" starts no second loop, and an "off" without a loop does
// nothing. The intro's skip depends on this, as it may come before the loop has started or after
// it has ended.
void _setRedFlashLoop(s32 isOn) {
    Task* const loop = roomChild(_redFlashLoopTask);
    if (isOn && !loop) {
        roomChildSpawn(_gRedFlashLoopTaskDesc, 0, 0);
    } else if (!isOn && loop) {
        // This ends the flashes to come. Nothing here cuts short one that has already begun.
        taskKill(loop);
    }
}

// Any number but 0 means the alternate lights. The choice stays in the room's lighting table until
// the next call, so a script that doesn't call this keeps whatever lights were chosen before.
void _selectRoomLights(s32 isAlternate) {
    brinShootingGallerySelectRoomLights(isAlternate != 0);
}

/// The hall's talks have a file of their own.
void _setConversationCaptions(s32 isOn) {
    // The choice isn't undone by itself. That is why the story and the talks call this at command
    // 0 and again near their end, and why the story's skip has the call too.
    constexpr s32 CONVERSATIONS = scriptFileAndLetters(1, 768, 0);
    scriptUseCaptionFile(isOn ? CONVERSATIONS : 0);
}

// --- The scripts

#define SCRIPT(name, count, ...) ROOM_SCRIPT("shooting_gallery_tobrin", name, count, __VA_ARGS__)

// The number after the name is the count of commands; each pair then gives the index of a command
// and the record or function that it carries, so a command put in or taken out on the disc shifts
// all pairs after it. Here the bank is copied at 1, before her gallery clips are asked for from 25
// on. The flash loop is addressed at 20 and again at 29, and Tobrin's demo placement at 45 is
// taken back at 55.
SCRIPT(_gShootingGalleryTobrinGalleryIntroScript, 59, //
       {1, &_gShootingGalleryTobrinGalleryPlayerBankCopyRequest}, {3, brinShootingGalleryPlayOpening},
       {7, &_gShootingGalleryTobrinGalleryPlayerAimIdleRequest}, {9, SetDispMask},
       {10, &_gShootingGalleryTobrinGalleryPlayerMenuPlacement},
       {11, &_gShootingGalleryTobrinGalleryTobrinPlacement}, {18, _spawnDemoTarget}, {20, _setRedFlashLoop},
       {24, &_gShootingGalleryTobrinTobrinGalleryIdleRequest},
       {25, &_gShootingGalleryTobrinGalleryPlayerGalleryIdleRequest}, {29, _setRedFlashLoop},
       {30, &_gShootingGalleryTobrinGalleryPlayerGalleryIntro6Request},
       {32, &_gShootingGalleryTobrinGalleryPlayerGalleryIdleRequest},
       {35, &_gShootingGalleryTobrinTobrinGalleryTalkRequest},
       {37, &_gShootingGalleryTobrinTobrinGalleryIdleRequest},
       {39, &_gShootingGalleryTobrinGalleryPlayerGalleryIntro9Request},
       {40, &_gShootingGalleryTobrinTobrinGalleryTeaseRequest},
       {42, &_gShootingGalleryTobrinTobrinGalleryReactRequest},
       {43, &_gShootingGalleryTobrinGalleryPlayerGalleryExcuseRequest},
       {45, &_gShootingGalleryTobrinGalleryTobrinDemoPlacement},
       {46, &_gShootingGalleryTobrinTobrinGalleryAskRequest},
       {48, &_gShootingGalleryTobrinTobrinGalleryIdleRequest},
       {50, &_gShootingGalleryTobrinTobrinGalleryTalkRequest},
       {52, &_gShootingGalleryTobrinTobrinGalleryIdleRequest},
       {55, &_gShootingGalleryTobrinGalleryTobrinPlacement},
       {56, &_gShootingGalleryTobrinGalleryPlayerGalleryIdleRequest});
// Has to reach the state in which the intro ends: the loop is addressed, she idles at the menu
// placement, and Tobrin idles at his own. It doesn't copy her bank, unlike the other scripts that
// use her gallery idle, and so relies on the intro having done that at its command 1. A lasting
// change made by the intro needs its counterpart here.
SCRIPT(_gShootingGalleryTobrinGalleryIntroSkipScript, 17, //
       {4, scriptSetViewDirty}, {5, SetDispMask}, {7, _setRedFlashLoop},
       {9, &_gShootingGalleryTobrinGalleryPlayerGalleryIdleRequest},
       {11, &_gShootingGalleryTobrinGalleryTobrinPlacement},
       {12, &_gShootingGalleryTobrinTobrinGalleryIdleRequest},
       {13, &_gShootingGalleryTobrinGalleryPlayerMenuPlacement});

// No pairs: none of its five commands needs a record or function from here.
SCRIPT(_gShootingGalleryTobrinGalleryTrainingOfferScript, 5);
// The copy at 1 must stay before the request at 2, which wants a clip for the range.
SCRIPT(_gShootingGalleryTobrinGalleryIntroAcceptTrainingScript, 6, //
       {1, &_gShootingGalleryTobrinGalleryPlayerBankCopyRequest},
       {2, &_gShootingGalleryTobrinGalleryPlayerGalleryAcceptRequest});
SCRIPT(gShootingGalleryTobrinGalleryWaitTrainingAcceptanceScript, 3);
// Leaves her in the plain idle at the course placement, not at the menu. The copy comes at command
// 0 because her refusal follows directly at 1.
SCRIPT(gShootingGalleryTobrinGalleryDeclineTrainingScript, 18, //
       {0, &_gShootingGalleryTobrinGalleryPlayerBankCopyRequest},
       {1, &_gShootingGalleryTobrinGalleryPlayerGalleryDeclineRequest},
       {3, &_gShootingGalleryTobrinTobrinGalleryAskRequest},
       {5, &_gShootingGalleryTobrinTobrinGalleryIdleRequest},
       {11, &_gShootingGalleryTobrinGalleryPlayerIdleRequest},
       {12, &_gShootingGalleryTobrinGalleryPlayerCoursePlacement});
// Sets the same two placements as the script that offers the menu, but with her aiming idle, and
// so does without a bank copy.
SCRIPT(gShootingGalleryTobrinGalleryPrepareTrainingMenuScript, 9, //
       {1, &_gShootingGalleryTobrinGalleryPlayerAimIdleRequest},
       {3, &_gShootingGalleryTobrinGalleryPlayerMenuPlacement},
       {4, &_gShootingGalleryTobrinGalleryTobrinPlacement},
       {5, &_gShootingGalleryTobrinTobrinGalleryIdleRequest});
// The counterpart of the script before: here she takes the gallery idle, which is why her bank is
// copied first.
SCRIPT(gShootingGalleryTobrinGalleryOfferTrainingMenuScript, 13, //
       {1, &_gShootingGalleryTobrinGalleryPlayerBankCopyRequest},
       {2, &_gShootingGalleryTobrinGalleryPlayerGalleryIdleRequest},
       {4, &_gShootingGalleryTobrinGalleryPlayerMenuPlacement},
       {6, &_gShootingGalleryTobrinGalleryTobrinPlacement},
       {7, &_gShootingGalleryTobrinTobrinGalleryIdleRequest});
// Of the two scripts that start a course, this is the one that also addresses the room's lights,
// at command 4.
SCRIPT(gShootingGalleryTobrinGalleryStartFixedViewTrainingScript, 8, //
       {0, &_gShootingGalleryTobrinGalleryPlayerIdleRequest},
       {2, &_gShootingGalleryTobrinGalleryPlayerCoursePlacement}, {4, _selectRoomLights});
// The same idle and placement as for the fixed view, but no call for the lights: it runs under
// those that are already chosen.
SCRIPT(gShootingGalleryTobrinGalleryStartFreeMovementTrainingScript, 9, //
       {0, &_gShootingGalleryTobrinGalleryPlayerIdleRequest},
       {4, &_gShootingGalleryTobrinGalleryPlayerCoursePlacement});
// Moves Tobrin alone. He talks and goes back to his idle, while her clip and placement stay as
// they are.
SCRIPT(gShootingGalleryTobrinGalleryConfirmCourseScript, 6, //
       {1, &_gShootingGalleryTobrinTobrinGalleryTalkRequest},
       {3, &_gShootingGalleryTobrinTobrinGalleryIdleRequest});

// She goes to the blended idle at 2, before the bank is copied at 8. Lines mostly follow one
// pattern: a request for the speaker's clip, then a rest, idle or closing clip some commands
// later. Commands 109 to 112 put both figures back with their resting clips, and 115 addresses the
// captions a last time.
SCRIPT(
    gShootingGalleryTobrinTobrinStoryScript, 117, //
    {0, _setConversationCaptions}, {2, &_gShootingGalleryTobrinConversationPlayerIdleBlendRequest},
    {8, &_gShootingGalleryTobrinConversationPlayerBankCopyRequest},
    {11, &_gShootingGalleryTobrinStoryTobrinOpeningPlacement},
    {12, &_gShootingGalleryTobrinTobrinPhoneListenRequest},
    {16, &_gShootingGalleryTobrinTobrinPhoneTalkRequest},
    {18, &_gShootingGalleryTobrinTobrinPhoneListenRequest}, {20, &_gShootingGalleryTobrinTobrinStory3Request},
    {24, &_gShootingGalleryTobrinTobrinStory4Request}, {26, &_gShootingGalleryTobrinTobrinRestRequest},
    {28, &_gShootingGalleryTobrinStoryTobrinDialoguePlacement},
    {29, &_gShootingGalleryTobrinStoryPlayerDialoguePlacement},
    {30, &_gShootingGalleryTobrinConversationPlayerStoryTalkRequest},
    {32, &_gShootingGalleryTobrinConversationPlayerStoryIdleRequest},
    {34, &_gShootingGalleryTobrinConversationPlayerStoryAskOdranRequest},
    {36, &_gShootingGalleryTobrinConversationPlayerStoryIdleRequest},
    {38, &_gShootingGalleryTobrinTobrinQuipRequest}, {40, &_gShootingGalleryTobrinTobrinRestRequest},
    {42, &_gShootingGalleryTobrinTobrinTalkRequest}, {44, &_gShootingGalleryTobrinTobrinTalkEndBlendRequest},
    {46, &_gShootingGalleryTobrinTobrinTalkRequest}, {48, &_gShootingGalleryTobrinTobrinTalkEndBlendRequest},
    {49, &_gShootingGalleryTobrinConversationPlayerStoryTalk2Request},
    {51, &_gShootingGalleryTobrinTobrinRestRequest},
    {54, &_gShootingGalleryTobrinConversationPlayerStoryListenRequest},
    {55, &_gShootingGalleryTobrinTobrinTeaseRequest},
    {57, &_gShootingGalleryTobrinConversationPlayerStoryIdleRequest},
    {60, &_gShootingGalleryTobrinTobrinCorrectHimselfBlendRequest},
    {62, &_gShootingGalleryTobrinTobrinCorrectHimselfEndBlendRequest},
    {64, &_gShootingGalleryTobrinTobrinTalkEndBlendRequest},
    {66, &_gShootingGalleryTobrinTobrinRestBlendRequest},
    {68, &_gShootingGalleryTobrinConversationPlayerStoryAskZlksRequest},
    {71, &_gShootingGalleryTobrinConversationPlayerStory17Request},
    {73, &_gShootingGalleryTobrinConversationPlayerStoryIdleRequest},
    {74, &_gShootingGalleryTobrinTobrinStory17Request}, {76, &_gShootingGalleryTobrinTobrinRestBlendRequest},
    {78, &_gShootingGalleryTobrinConversationPlayerStoryTalkRequest},
    {80, &_gShootingGalleryTobrinConversationPlayerStoryIdleRequest},
    {82, &_gShootingGalleryTobrinConversationPlayerStoryTalk2Request},
    {84, &_gShootingGalleryTobrinConversationPlayerStoryListenRequest},
    {85, &_gShootingGalleryTobrinTobrinTalkRequest}, {87, &_gShootingGalleryTobrinTobrinTalkEndBlendRequest},
    {88, &_gShootingGalleryTobrinConversationPlayerStoryIdleRequest},
    {90, &_gShootingGalleryTobrinTobrinTalkRequest}, {92, &_gShootingGalleryTobrinTobrinTalkEndBlendRequest},
    {94, &_gShootingGalleryTobrinTobrinRestRequest},
    {96, &_gShootingGalleryTobrinConversationPlayerStoryImGoingRequest},
    {98, &_gShootingGalleryTobrinConversationPlayerStoryIdleRequest},
    {100, &_gShootingGalleryTobrinConversationPlayerStoryBoastRequest},
    {102, &_gShootingGalleryTobrinConversationPlayerStory24Request},
    {104, &_gShootingGalleryTobrinConversationPlayerStoryIdleRequest},
    {105, &_gShootingGalleryTobrinTobrinWarnRequest},
    {109, &_gShootingGalleryTobrinConversationTobrinReturnPlacement},
    {110, &_gShootingGalleryTobrinTobrinRestRequest},
    {111, &_gShootingGalleryTobrinConversationPlayerIdleRequest},
    {112, &_gShootingGalleryTobrinConversationPlayerReturnPlacement}, {115, _setConversationCaptions});
// Repeats the story's four closing requests, in a slightly different order, and its last call for
// the captions. Whatever the story's ending comes to set must be set here too, or a skipped story
// would leave the hall in another state than a watched one.
SCRIPT(gShootingGalleryTobrinTobrinStorySkipScript, 15, //
       {6, &_gShootingGalleryTobrinConversationPlayerIdleRequest},
       {7, &_gShootingGalleryTobrinConversationTobrinReturnPlacement},
       {8, &_gShootingGalleryTobrinTobrinRestRequest},
       {9, &_gShootingGalleryTobrinConversationPlayerReturnPlacement}, {13, _setConversationCaptions});

// She needs no clip beyond the blended idle, so there is no bank copy.
SCRIPT(_gShootingGalleryTobrinTobrinFirstTalkScript, 11, //
       {0, _setConversationCaptions}, {2, &_gShootingGalleryTobrinConversationPlayerIdleBlendRequest},
       {3, &_gShootingGalleryTobrinTobrinShortTalkRequest},
       {5, &_gShootingGalleryTobrinTobrinShortTalkEndRequest}, {7, &_gShootingGalleryTobrinTobrinRestRequest},
       {9, _setConversationCaptions});
// The long talk, and the only one of the three to copy her bank, since it alone uses slots 13 to
// 19. They come in runs between Tobrin's lines: 13 and 14, then 15 to 17, then 18 and 19. He is
// back at rest before each run begins.
SCRIPT(_gShootingGalleryTobrinTobrinSecondTalkScript, 43, //
       {0, _setConversationCaptions}, {1, &_gShootingGalleryTobrinConversationPlayerBankCopyRequest},
       {3, &_gShootingGalleryTobrinConversationPlayerIdleBlendRequest},
       {4, &_gShootingGalleryTobrinTobrinShortTalkRequest},
       {6, &_gShootingGalleryTobrinTobrinShortTalkEndRequest}, {8, &_gShootingGalleryTobrinTobrinRestRequest},
       {10, &_gShootingGalleryTobrinTobrinQuipRequest}, {12, &_gShootingGalleryTobrinTobrinRestRequest},
       {14, &_gShootingGalleryTobrinConversationPlayerSlot13Request},
       {16, &_gShootingGalleryTobrinConversationPlayerSlot14Request},
       {18, &_gShootingGalleryTobrinTobrinShortTalkRequest},
       {20, &_gShootingGalleryTobrinTobrinShortTalkEndRequest},
       {22, &_gShootingGalleryTobrinTobrinRestRequest},
       {24, &_gShootingGalleryTobrinConversationPlayerSlot15Request},
       {26, &_gShootingGalleryTobrinConversationPlayerSlot16Request},
       {28, &_gShootingGalleryTobrinConversationPlayerSlot17Request},
       {30, &_gShootingGalleryTobrinTobrinShortTalkRequest},
       {32, &_gShootingGalleryTobrinTobrinShortTalkEndRequest},
       {34, &_gShootingGalleryTobrinTobrinRestRequest},
       {36, &_gShootingGalleryTobrinConversationPlayerSlot18Request},
       {38, &_gShootingGalleryTobrinConversationPlayerSlot19Request}, {41, _setConversationCaptions});
// Count and pairs are the same as for the first talk, so any difference between the two lies in
// the commands on the disc.
SCRIPT(_gShootingGalleryTobrinTobrinRepeatTalkScript, 11, //
       {0, _setConversationCaptions}, {2, &_gShootingGalleryTobrinConversationPlayerIdleBlendRequest},
       {3, &_gShootingGalleryTobrinTobrinShortTalkRequest},
       {5, &_gShootingGalleryTobrinTobrinShortTalkEndRequest}, {7, &_gShootingGalleryTobrinTobrinRestRequest},
       {9, _setConversationCaptions});

// --- By their names

struct SceneScript {
    EvsCommand* script;
    // With the defaults a row may name its script alone; the HUD then stays as it is and there is
    // nothing to skip to.
    EventScriptHudMode hud = EVENT_SCRIPT_HUD_KEEP;
    EvsCommand* skip = nullptr;
};
// The rows stand in the order of gallery_scenes::Scene, whose values index them: the intro is 0,
// the story 10 and the repeated talk 13. The intro and the story are the two with a skip. The
// story and the three talks hide the HUD and have it restored.
constexpr SceneScript _gScripts[] = {
    {_gShootingGalleryTobrinGalleryIntroScript.commands, EVENT_SCRIPT_HUD_KEEP,
     _gShootingGalleryTobrinGalleryIntroSkipScript.commands},
    {_gShootingGalleryTobrinGalleryTrainingOfferScript.commands},
    {_gShootingGalleryTobrinGalleryIntroAcceptTrainingScript.commands},
    {gShootingGalleryTobrinGalleryWaitTrainingAcceptanceScript.commands},
    {gShootingGalleryTobrinGalleryDeclineTrainingScript.commands},
    {gShootingGalleryTobrinGalleryPrepareTrainingMenuScript.commands},
    {gShootingGalleryTobrinGalleryOfferTrainingMenuScript.commands},
    {gShootingGalleryTobrinGalleryStartFixedViewTrainingScript.commands},
    {gShootingGalleryTobrinGalleryStartFreeMovementTrainingScript.commands},
    {gShootingGalleryTobrinGalleryConfirmCourseScript.commands},
    {gShootingGalleryTobrinTobrinStoryScript.commands, EVENT_SCRIPT_HUD_HIDE_RESTORE,
     gShootingGalleryTobrinTobrinStorySkipScript.commands},
    {_gShootingGalleryTobrinTobrinFirstTalkScript.commands, EVENT_SCRIPT_HUD_HIDE_RESTORE},
    {_gShootingGalleryTobrinTobrinSecondTalkScript.commands, EVENT_SCRIPT_HUD_HIDE_RESTORE},
    {_gShootingGalleryTobrinTobrinRepeatTalkScript.commands, EVENT_SCRIPT_HUD_HIDE_RESTORE},
};
// Catches a scene without a row, but not two rows that have changed places.
static_assert(std::size(_gScripts) == gallery_scenes::SCENES);

} // namespace

// The scene is used as an index as it stands, so it must lie below SCENES.
void gallery_scenes::play(Scene scene) {
    evsStartScriptWithSkip(_gScripts[scene].script, _gScripts[scene].hud, _gScripts[scene].skip);
}

// The session's event state doesn't say which script is running, so this is not tied to a scene
// that play has started.
bool gallery_scenes::isPlaying() {
    return gGameSession->eventState != 0;
}
