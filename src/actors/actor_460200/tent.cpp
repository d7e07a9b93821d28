// The soldiers' tent: three men, two of whom talk, and Kesra's arrival.
#include "actors/park_scenes.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script_rows.h"
#include "main/disc/fs.h"
#include "main/frame/display.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "shared/clips/scene_clips.h"
#include "shared/figures/walker.h"
#include "shared/scene/talk.h"

namespace {

constexpr s32 SOLDIER_C = 0, SOLDIER_B = 1, SOLDIER_A = 2; // their placements

// --- The third one; the others are known from elsewhere.

constexpr s32 PARTS = 20;
CY_MODEL("actor_460200", _gSoldierCBody, PARTS);
CLIP_LIST(_gClips, "actor_460200", PARTS, //
          _gSoldierCAnim01Clip, _gSoldierCStandClip, _gSoldierCSaluteClip, _gSoldierCWalkClip,
          _gSoldierCTalkStartClip, // 5
          _gSoldierCTalkClip, _gSoldierCTalkEndClip, _gSoldierCPointClip, _gSoldierCExplainClip,
          _gSoldierCNodClip, // 10
          _gSoldierCShakeHeadClip, _gSoldierCListenClip, _gSoldierCOrderClip, _gSoldierCLookAroundClip,
          _gSoldierCAskClip, // 15
          _gSoldierCShowMapClip, _gSoldierCTurnClip);
// Clips are numbered from 1 in the order of _gClips: C_STANDS = 2 is _gSoldierCStandClip,
// C_SHOWS_MAP = 16 the last but one. A clip put into the middle of the list shifts the numbers
// behind it, and the walk clip 4 in _gSoldierC counts the same way.
constexpr s32 C_STANDS = 2, C_BEGINS_TO_TALK = 5, C_TALKS = 6, C_HAS_TALKED = 7, C_POINTS = 8, C_EXPLAINS = 9,
              C_NODS = 10, C_LISTENS = 12, C_ORDERS = 13, C_ASKS = 15, C_SHOWS_MAP = 16;
// These count in each man's own list, so one number can mean different clips: 15 is A_ENDS for
// soldier A but C_ASKS for soldier C. Use each only with its man.
constexpr s32 A_STANDS = 13, A_TALKS = 14, A_ENDS = 15, A_REASSURES_HER = 6;
constexpr s32 B_TALKS = 3, B_REPLIES = 11;

constexpr WalkerSpec _gSoldierC = {
    .clips = _gClips,
    .firstClip = C_STANDS,
    .walkClips = {4},
    .steps = {12},
    .arrivalClip = 1,
    .shade = 192,
};

// 2048 is half a turn of 4096, so he looks towards lower z, where she comes from: she walks from z
// 2300 to 3700 and stops 1000 units in front of him.
constexpr ActorTransform _gSoldierCsPlace = {{-2000, 0, 4700, 0}, {0, 2048, 0, 0}};

// --- Kesra's clips

SCENE_CLIPS(_gHers, PlayerClip, 47, "actor_460200", KESRA_PARTS, //
            (SHE_STANDS, _gTentPlayerStandClip),                 //
            (SHE_WALKS_IN, _gTentPlayerWalkInClip),              //
            (SHE_BEGINS_TO_TALK, _gTentPlayerTalkStartClip),     //
            (SHE_TALKS, _gTentPlayerTalkClip),                   //
            (SHE_HAS_TALKED, _gTentPlayerTalkEndClip),           //
            (SHE_LISTENS, _gTentPlayerListenClip),               //
            (SHE_NODS, _gTentPlayerNodClip),                     //
            (SHE_SHAKES_HER_HEAD, _gTentPlayerShakeHeadClip),    //
            (SHE_ASKS, _gTentPlayerAskClip),                     //
            (SHE_EXPLAINS, _gTentPlayerExplainClip),             //
            (SHE_SHOWS_HER_BADGE, _gTentPlayerShowBadgeClip),    //
            (SHE_LOOKS_AROUND, _gTentPlayerLookAroundClip),      //
            (SHE_REACTS, _gTentPlayerReactClip),                 //
            (SHE_AGREES, _gTentPlayerAgreeClip),                 //
            (SHE_REPLIES, _gTentPlayerReplyClip));

constexpr EvsCommand _soldier(s32 who, s32 clip) {
    return scriptActorPlays(who, scriptClip(clip));
}

// --- Talks

// clang-format off
template <s32 SEQUENCE> EvsCommand _gSoldierCTalkScript[] = {
    scriptCaptions(SEQUENCE), scriptAddClips(PLAYER, &_gHers), she(SHE_REPLIES), scriptPause(),
    _soldier(SOLDIER_C, C_BEGINS_TO_TALK), scriptPause(), _soldier(SOLDIER_C, C_TALKS), scriptWait(19),
    _soldier(SOLDIER_C, C_STANDS), scriptLetGo(), scriptEnd(),
};
// Shared by A's four talks, which differ only in their captions. It ends with scriptReturn, not
// scriptEnd, so that the calling script goes on after its scriptCall. Her clips are added first,
// because SHE_REPLIES is a number in that bank.
EvsCommand _gSoldierASpeaks[] = {
    scriptAddClips(PLAYER, &_gHers), _soldier(SOLDIER_A, A_TALKS), sheGoesIdle(),
    scriptPause(), she(SHE_REPLIES), scriptPause(), _soldier(SOLDIER_A, A_ENDS), scriptWait(19),
    _soldier(SOLDIER_A, A_STANDS), scriptLetGo(), scriptReturn(),
};
template <s32 SEQUENCE> EvsCommand _gSoldierATalk[] = {
    scriptCaptions(SEQUENCE), scriptCall(_gSoldierASpeaks), scriptEnd(),
};
// clang-format on

constexpr TalkScript _gTalksOfC[] = {{_gSoldierCTalkScript<7>},
                                     {_gSoldierCTalkScript<8>},
                                     {_gSoldierCTalkScript<9>},
                                     {_gSoldierCTalkScript<10>}};
// Captions 11 to 14 are his, 7 to 10 are soldier C's and 1 is the arrival's. Each entry is a
// script of its own, because the number is a template argument built into the command.
constexpr TalkScript _gTalksOfA[] = {
    {_gSoldierATalk<11>}, {_gSoldierATalk<12>}, {_gSoldierATalk<13>}, {_gSoldierATalk<14>}};

// --- The arrival

constexpr s32 SOUND_TENT = 0x551C0007, SOUND_WIND = 0x551C0008, SOUND_TENT_ENDS = 0x551C0009,
              SOUND_WIND_ENDS = 0x551C000A, SOUND_MEMORY = 11;

constexpr s32 EVENT_ARRIVED = 28;

/// The picture behind the figures turns into its grey negative, until the view is loaded again.
void _turnIntoNegative() {
    // Without a picture in memory the loop does nothing. Pixels have 16 bits, five for each colour
    // with red lowest, and are overwritten in place. The colours are lost, so a second run would
    // not bring them back; the scripts use scriptViewAnew for that.
    u16* const pixels = reinterpret_cast<u16*>(gFsImageWorkspacePtr);
    for (size_t i = 0; pixels && i != DISPLAY_PICTURE_BYTES / sizeof *pixels; i++) {
        const u32 red = pixels[i] & 31, green = pixels[i] >> 5 & 31, blue = pixels[i] >> 10 & 31;
        // The weights 3, 4 and 1 add up to 8, so the shift by 3 keeps the grey within 0 to 31.
        // Pure red (31, 0, 0) gives 93 >> 3 = 11.
        const u32 gray = (3 * red + 4 * green + blue) >> 3;
        // 0x421 has bits 0, 5 and 10 set, so multiplying by it copies one value into all three
        // colours. Grey 11 becomes 20 and the pixel 0x5294; white becomes 0. The top bit comes out
        // clear.
        pixels[i] = static_cast<u16>((31 - gray) * 0x421);
    }
}

constexpr ActorTransform _gPlayerComesIn = {{-2000, 0, 2300, 0}, {}},
                         _gPlayerTalks = {{-2000, 0, 3700, 0}, {}};
constexpr GameActorMoveAnim _gHerWalk = {SHE_WALKS_IN, SHE_STANDS};

// Several commands for the middle of a script, hence a macro, and no comma at its end. The closing
// clip gets a fixed 12 frames instead of a pause, so the whole uses up two pauses.
#define C_SAYS_IT                                                                                            \
    _soldier(SOLDIER_C, C_BEGINS_TO_TALK), scriptPause(), _soldier(SOLDIER_C, C_TALKS), scriptPause(),       \
        _soldier(SOLDIER_C, C_HAS_TALKED), scriptWait(12)
// Her opening clip has a fixed wait of 14 frames, so this uses up one pause where C_SAYS_IT uses
// two. Putting one in place of the other would shift the pauses that follow.
#define SHE_SAYS_IT                                                                                          \
    she(SHE_BEGINS_TO_TALK), scriptWait(14), she(SHE_TALKS), scriptPause(), she(SHE_HAS_TALKED),             \
        scriptWait(12)

} // namespace

// clang-format off
EvsCommand gActor460200TentArrivalScript[] = {
    scriptCaptionFile(2, 832, 0), scriptCaptions(1), scriptFadeOut(1), scriptAddClips(PLAYER, &_gHers),
    sheIdles(), scriptHideWeapons(SCRIPT_PLAYERS), scriptPause(),
    scriptActorAt(SOLDIER_C, &_gSoldierCsPlace), _soldier(SOLDIER_C, C_STANDS),
    scriptShowActor(SOLDIER_B), scriptAt(PLAYER, &_gPlayerComesIn), scriptMusic(1),
    scriptSound(SOUND_TENT), scriptFadeBack(60), scriptWalkTo(PLAYER, &_gPlayerTalks, &_gHerWalk),
    scriptWaitFor(PLAYER), scriptPause(),

    // They don't trust her.
    _soldier(SOLDIER_C, C_ASKS), scriptPause(), SHE_SAYS_IT, _soldier(SOLDIER_C, C_ORDERS), scriptPause(),
    she(SHE_SHOWS_HER_BADGE), scriptPause(), _soldier(SOLDIER_C, C_NODS), scriptPause(), C_SAYS_IT,
    she(SHE_LISTENS), scriptPause(), _soldier(SOLDIER_B, B_TALKS), scriptPause(), she(SHE_ASKS),
    scriptPause(), _soldier(SOLDIER_B, B_REPLIES), scriptPause(), _soldier(SOLDIER_A, A_REASSURES_HER),
    scriptPause(), _soldier(SOLDIER_A, A_STANDS), she(SHE_NODS), scriptPause(), scriptSound(SOUND_WIND),
    _soldier(SOLDIER_C, C_SHOWS_MAP), scriptPause(), C_SAYS_IT, she(SHE_REACTS), scriptPause(),

    // What they have seen.
    scriptFadeOut(60), scriptWait(60), scriptSound(SOUND_MEMORY), scriptRun(_turnIntoNegative),
    scriptFadeBack(30), _soldier(SOLDIER_C, C_EXPLAINS), scriptPause(), scriptPause(), scriptFadeOut(30),
    scriptWait(30), scriptViewAnew(2), scriptFadeBack(30), she(SHE_SHAKES_HER_HEAD), scriptPause(),

    SHE_SAYS_IT, _soldier(SOLDIER_C, C_LISTENS), scriptPause(), C_SAYS_IT, she(SHE_EXPLAINS), scriptPause(),
    _soldier(SOLDIER_C, C_POINTS), scriptPause(), she(SHE_LOOKS_AROUND), scriptPause(), she(SHE_AGREES),
    scriptPause(),

    scriptMusicStop(60), scriptCaptionFileBack(), scriptSound(SOUND_TENT_ENDS), scriptSound(SOUND_WIND_ENDS),
    scriptActorShown(SOLDIER_B, WALKER_WITHOUT_BUFFER), _soldier(SOLDIER_C, C_STANDS),
    scriptRestoreWeapons(SCRIPT_PLAYERS), scriptAt(PLAYER, &_gPlayerTalks), sheIdles(),
    scriptSceneEvent(EVENT_ARRIVED), scriptLetGo(), scriptEnd(),
};
// Has to leave the room as the arrival script does, from wherever that one was cut off. So it
// loads the view anew, in case the picture is negative just then, gives back caption file and
// weapons, ends both sounds, and puts soldier C and her in their places. Soldier A is told to
// stand, as he may be in the middle of A_REASSURES_HER. scriptBlackBack comes after all this, so
// that the jumps happen in the dark.
EvsCommand gActor460200TentArrivalSkipScript[] = {
    scriptMusicStop(8), scriptBlack(), scriptWait(8), scriptCleanUp(), scriptViewAnew(2),
    scriptCaptionFileBack(), scriptSound(SOUND_TENT_ENDS), scriptSound(SOUND_WIND_ENDS),
    scriptActorAt(SOLDIER_C, &_gSoldierCsPlace), _soldier(SOLDIER_C, C_STANDS),
    scriptActorShown(SOLDIER_B, WALKER_WITHOUT_BUFFER), _soldier(SOLDIER_A, A_STANDS),
    scriptRestoreWeapons(SCRIPT_PLAYERS), scriptAt(PLAYER, &_gPlayerTalks), sheIdles(),
    scriptSceneEvent(EVENT_ARRIVED), scriptBlackBack(), scriptWait(8), scriptLetGo(), scriptEnd(),
};
// clang-format on

void actor460200SetupTentSoldiers() {
    // Gives the soldiers the standing clips, and soldiers B and C the draw flags and place, that
    // both arrival scripts leave behind; keep the three in step. Each man is looked up first, and
    // one who isn't found is passed over.
    if (Task* const soldier = sceneFindPlacedActor(SOLDIER_C)) {
        walkerPlace(soldier, _gSoldierCsPlace);
        walkerPlay(soldier, *scriptPose(C_STANDS));
    }
    if (Task* const soldier = sceneFindPlacedActor(SOLDIER_B)) {
        walkerSetDrawFlags(soldier, WALKER_WITHOUT_BUFFER);
    }
    if (Task* const soldier = sceneFindPlacedActor(SOLDIER_A)) {
        walkerSetDrawFlags(soldier, WALKER_DRAWN);
        walkerPlay(soldier, *scriptPose(A_STANDS));
    }
}

// Each soldier has a flag of his own, so talking to one doesn't move the other's talks on.
void actor460200TalkToSoldierC() {
    talkGoOn(GAME_FLAG_TENT_SOLDIER_C_TALK_COUNT, _gTalksOfC);
}
void actor460200TalkToSoldierA() {
    talkGoOn(GAME_FLAG_TENT_SOLDIER_A_TALK_COUNT, _gTalksOfA);
}

TaskDesc gActor460200SoldierCTaskDesc =
    taskRowWithModel(TASK_PRIORITY_CREATURE, walkerTask<Walker<PARTS>, _gSoldierC>, &_gSoldierCBody);
