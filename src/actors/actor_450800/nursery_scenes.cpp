// The nursery: Yrel's room, where the telephone rings, and from which they flee.
#include "actors/actor_450800/actor_450800.h"
#include "actors/park_scenes.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/pad_script.h"
#include "gameplay/scripts/script_rows.h"
#include "gameplay/views/wanted_view.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/clips/scene_clips.h"
#include "shared/figures/walker.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

#include <algorithm>

namespace {

SCENE_CLIPS(_gHers, PlayerClip, 47, "actor_450800", KESRA_PARTS,            //
            (SHE_SHUSHES, _gShelterB6NurseryPlayerShushClip),               //
            (SHE_SAYS_HER_NAME, _gShelterB6NurseryPlayerHerNameIsYrelClip), //
            (SHE_SAYS_INNOCENT, _gShelterB6NurseryPlayerPureInnocentClip),  //
            (SHE_SAYS_RAISED, _gShelterB6NurseryPlayerRaisedHerClip),       //
            (SHE_PLAYS_ANIM_04, _gShelterB6NurseryNurseryPlayerAnim04Clip), //
            (SHE_FEARS, _gShelterB6NurseryPlayerFearClip),                  //
            (SHE_IS_SILENT, _gShelterB6NurseryPlayerSilenceClip),           //
            (SHE_ASKS_HOW, _gShelterB6NurseryPlayerHowDidYouKnowClip),      //
            (SHE_HEARS_PHONE, _gShelterB6NurseryPlayerPhoneRing1Clip),      //
            (SHE_LOOKS_AT_PHONE, _gShelterB6NurseryPlayerPhoneRing2Clip),   //
            (SHE_IS_CUT_OFF, _gShelterB6NurseryPlayerCutOffClip),           //
            (SHE_CONVERSES, _gKesraConverseClip),                           //
            (SHE_SHOOTS, _gKesraShooting1Clip),                             //
            (SHE_SHOOTS_AGAIN, _gKesraShooting2Clip),                       //
            (SHE_COMES, _gKesraThisWayReplyClip),                           //
            (SHE_HURRIES_THEM, _gKesraHurryUpClip),                         //
            (SHE_SEES_BRASK, _gKesraSeeBraskClip));
// Not part of _gHers, so scripts can play it before her scene clips are added, or without adding
// them at all, as _gLaterTalk does.
constexpr PlayerClip SHE_IS_FREE{1};
SCENE_CLIPS(_gYrels, YrelClip, 47, "actor_450800", 19,                           //
            (YREL_IS_SHUSHED, _gShelterB6NurseryCompanionShushClip),             //
            (YREL_FEARS, _gShelterB6NurseryCompanionFear1Clip),                  //
            (YREL_FEARS_MORE, _gShelterB6NurseryCompanionFear2Clip),             //
            (YREL_LOOKS_AT_PHONE, _gShelterB6NurseryCompanionPhoneRing2Clip),    //
            (YREL_FOLLOWS_PHONE, _gShelterB6NurseryCompanionPhoneRing3Clip),     //
            (YREL_IDLES, _gShelterB6NurseryCompanionNurseryIdleClip),            //
            (YREL_SCREAMS, _gShelterB6NurseryCompanionScreamClip),               //
            (YREL_HEARS_PHONE, _gShelterB6NurseryCompanionPhoneRing1Clip),       //
            (YREL_IS_DISTRESSED, _gShelterB6NurseryCompanionDistressClip),       //
            (YREL_ANSWERS, _gShelterB6NurseryCompanionConversationReactionClip), //
            (YREL_HURRIES, _gShelterB6NurseryCompanionHurryUpClip));
constexpr YrelClip YREL_STANDS{1};

// Positions in _gDarroClips, counted from 1: TALKS is the third entry there. The jumps to 3 and 9
// pass over entries 2 and 8, which no script here plays. A change of order in that list has to be
// followed here.
enum DarroClip : s32 {
    IDLES = 1,
    TALKS = 3,
    ASKS_HOW_THEY_COULD,
    SAYS_CUTE,
    SAYS_WAIT,
    SPEAKS_OF_TOWER,
    SHOUTS = 9,
    HAS_SHOUTED,
    TALKS_TO_HER,
    STANDS_BY_HER,
    EXPLAINS_TO_HER,
    SAYS_SO_YOUNG,
    SAYS_THEY_FAILED,
    HEARS_PHONE,
    SAYS_HARMLESS,
    EXPLAINS_EMOTIONS,
    SAYS_TOO_LOUD,
    WAITS,
    SAYS_THIS_WAY,
    FLEES,
    LOOKS_BACK,
    GUARDS_DOOR,
    FIRES,
    AIMS,
};
// Positions in _gGolemClips, counted in the same way: GOLEM_COMES_IN is 5, the last entry.
enum GolemClip : s32 { GOLEM_STANDS = 1, GOLEM_WALKS = 4, GOLEM_COMES_IN };

template <s32 CLIP, s32 BLEND = 0>
constexpr EvsCommand _she = scriptPlayerPlays(&gScriptRequest<CLIP, BLEND>);
template <s32 CLIP, s32 BLEND = 0>
constexpr EvsCommand _yrel = scriptCompanionPlays(&gScriptRequest<CLIP, BLEND>);
// The figure comes last and defaults to the first body, so the other body needs its blend written
// out as well, as in LOOKS_BACK, 0, DARRO_AT_WINDOW.
template <s32 CLIP, s32 BLEND = 0, s32 WHO = DARRO>
constexpr EvsCommand _darro = scriptActorPlays(WHO, &gScriptRequest<CLIP, BLEND>);
template <s32 WHO, s32 CLIP, s32 BLEND = 0>
constexpr EvsCommand _golem = scriptActorPlays(WHO, &gScriptRequest<CLIP, BLEND>);
template <u16 COMMAND, s32 WHO = DARRO>
constexpr EvsCommand _gun = scriptCommand(WHO, &gScriptCommand<5, 22, COMMAND>);
template <s32 X, s32 Z, s16 YAW> inline constexpr ActorTransform _gPlace = {{X, 0, Z, 0}, {0, YAW, 0, 0}};

// The shooting script selects this scene and loads its sound at the start, but plays it only after
// the third fade-out.
constexpr EvsSceneKey _gShootingKey = {5, 9, 11};
constexpr s32 SOUND_PHONE = 0x55160006, SOUND_SHOTS = 0x55160007;
// Talks since the telephone began to ring, kept between 0 and 3 by _talkInPhaseTwo. It is raised
// before the script starts, so _startRepeatedCaptions already sees 1 at the first talk.
s32 _gTalksWhileItRings;

// --- What the scripts call

/// Splinters fly once, as wide and large as their number says.
constexpr s32 GLINTS_PULSE = 1 << 16, SPLINTERS = 2;
// Two cues travel in one script argument, the first in the upper half and the second in the lower.
// GLINTS_PULSE gives 1 and 0, SPLINTERS gives 0 and 2; each call sets both, so asking for one
// sends 0 for the other.
void _setEffectCues(s32 packed) {
    shelterB6NurserySetEffectCues(static_cast<u16>(packed >> 16), static_cast<u16>(packed));
}
// Belongs to the first of his shots at the window. The effect hangs on no figure but gets a fixed
// place, and the pane goes in the same call as the splinters. It stays away until _beginGolem
// brings it back.
void _strikeWindow() {
    constexpr SVECTOR WHERE = {6600, -1400, 960, 0};
    constexpr s32 SIZE = 512;
    effectSpawn(EffectRow::effectControlTask3B, nullptr, SIZE, &WHERE);
    _setEffectCues(SPLINTERS);
    nurseryBreakWindow(true);
}
// The shooting script and its skip script both leave through here, so they lead to the same room,
// state and warp.
void _enterGrowthRoom() {
    roomLeave({.roomState = 1, .area = area::ShelterB6GrowthRoom, .stage = STAGE_VERDANCE, .warp = 1});
}
// Chooses captions that depend on a count and so cannot be written into the script. In the later
// phase the counts 1, 2 and 3 give 3, 4 and 5. Otherwise the talk flag has already been raised:
// the second talk finds 2 and gets 8, later ones find 3 and get 9.
void _startRepeatedCaptions(s32 isLaterPhase) {
    const s32 sequence = isLaterPhase ? _gTalksWhileItRings + 2
                                      : (gameFlagGetNibble(GAME_FLAG_B6_NURSERY_TALK_COUNT) == 2 ? 8 : 9);
    capTell(CAP_CONTROL_MESSAGE_START, sequence);
}

constexpr PadScriptCmd _gShotCommands[] = {{{PAD_SCRIPT_PLAY, 1}, {PAD_SCRIPT_PLAY, 0}},
                                           {{PAD_SCRIPT_WAIT, 1}, {PAD_SCRIPT_END, 0}},
                                           {{PAD_SCRIPT_LOOP, 3}, {PAD_SCRIPT_END, 0}},
                                           {{PAD_SCRIPT_JUMP, 0}, {PAD_SCRIPT_END, 0}},
                                           {}};
constexpr PadScriptVibrationSegment _gShotSegments[] = {{210, 63, 9, 1}, {0, 0, 2, 0}};
// Takes no arguments, so that scriptRun can call it. The scene runs it once before his first
// visible shot and once with each of the three.
void _kick() {
    padScriptSpawn(_gShotCommands, _gShotSegments);
}

// A script that starts with this has to give the caption file back at its end. The skip scripts
// give it back as well, since they take over from one that has it open.
#define CAPTIONS_ON scriptCaptionFile(2, 832, 0)
#define TALK_ENDS scriptWait(3), scriptLetGo(), scriptCaptionFileBack(), scriptEnd()
// The intro and its skip script share these places, so that both leave the two at the same spots.
#define BOTH_RETURN                                                                                          \
    scriptAt(COMPANION, &_gPlace<6650, 401, -1024>), scriptAt(PLAYER, &_gPlace<5951, 900, 853>), scriptWait(0)
// His movement and the flash are separate commands to the same figure and belong together; the
// pistol must have been drawn before.
#define DARRO_FIRES _darro<FIRES>, _gun<GUN_FIRES>

} // namespace

// clang-format off
EvsCommand gActor450800NurseryIntroScript[] = {
    CAPTIONS_ON, scriptSkipKeepsSound(), scriptCaptions(1), scriptAddClips(PLAYER, &_gHers),
    scriptAddClips(COMPANION, &_gYrels), scriptShowActor(DARRO), _darro<IDLES>, _gun<GUN_IS_HIDDEN>,
    sheIdles(), _yrel<YREL_STANDS>, scriptFadeOut(1), scriptWait(0),
    scriptAt(PLAYER, &_gPlace<6080, 900, 853>), scriptAt(COMPANION, &_gPlace<6770, 900, -1137>),
    scriptPause(),

    scriptHideWeapons(SCRIPT_PLAYERS), scriptLight(100), scriptFadeBack(60), scriptPause(), scriptPause(),
    _darro<TALKS>, scriptWait(100), _darro<SAYS_CUTE, 10>, scriptPause(), _darro<SAYS_HARMLESS, 8>,
    scriptPause(), scriptHideActor(DARRO), _she<SHE_SHUSHES>, _yrel<YREL_IS_SHUSHED>, scriptPause(),
    _she<SHE_SAYS_HER_NAME>, scriptMusic(1), scriptPause(), _she<SHE_SAYS_INNOCENT, 8>, scriptPause(),
    scriptPause(), scriptPause(), _she<SHE_SAYS_RAISED>, scriptPause(), scriptPause(), scriptShowActor(DARRO),
    _darro<EXPLAINS_EMOTIONS>, scriptPause(), scriptHideActor(DARRO), _she<SHE_FEARS>, _yrel<YREL_FEARS>,
    scriptWait(25), _yrel<YREL_FEARS_MORE>, scriptPause(), scriptShowActor(DARRO),
    _darro<ASKS_HOW_THEY_COULD>, scriptPause(), _darro<SAYS_SO_YOUNG>, scriptWait(61), _darro<IDLES>,
    scriptPause(), _darro<SAYS_THEY_FAILED>, scriptPause(), scriptHideActor(DARRO), scriptPause(),
    scriptShowActor(DARRO), _darro<TALKS>, scriptPause(), _darro<SAYS_WAIT>, scriptPause(),
    _darro<SPEAKS_OF_TOWER>, scriptPause(), scriptHideActor(DARRO), scriptPause(),

    // The telephone rings.
    _she<SHE_IS_SILENT>, scriptPause(), _she<SHE_ASKS_HOW>, scriptPause(),
    scriptRun(_setEffectCues, GLINTS_PULSE), scriptRun(shelterB6NurseryStartAmbience), scriptPause(),
    _she<SHE_HEARS_PHONE>, _yrel<YREL_HEARS_PHONE>, scriptPause(), scriptShowActor(DARRO),
    _yrel<YREL_LOOKS_AT_PHONE>, _darro<HEARS_PHONE>, scriptPause(), _she<SHE_LOOKS_AT_PHONE>,
    _yrel<YREL_FOLLOWS_PHONE>, scriptWait(78), scriptSound(SOUND_PHONE), scriptPause(),

    scriptFadeOut(30), scriptWait(30), scriptView(3), scriptLightBack(), scriptRestoreWeapons(SCRIPT_PLAYERS),
    BOTH_RETURN, _yrel<YREL_IDLES>, sheIdles(), _darro<IDLES>, scriptFadeBack(30),
    {EVENT_SCRIPT_OPCODE_REQUEST_SCENE_MUSIC, 25, 1, 1}, scriptWait(30), scriptLetGo(),
    scriptCaptionFileBack(), scriptEnd(),
};
// Brings about what the intro would have left. The telephone's sound is stopped first, as the skip
// can come while it plays. Darro is shown again because the intro hides him in several passages,
// and the glints and the ambience that begin with the ringing are set off here as well. A new
// lasting effect in the intro belongs here, too.
EvsCommand gActor450800NurseryIntroSkipScript[] = {
    scriptSoundStop(SOUND_PHONE, 1), scriptBlack(), scriptWait(8), scriptCleanUp(), scriptShow(COMPANION),
    scriptView(3),
    scriptRun(_setEffectCues, GLINTS_PULSE), scriptRestoreWeapons(SCRIPT_PLAYERS), scriptLightBack(),
    scriptShowActor(DARRO), BOTH_RETURN, {EVENT_SCRIPT_OPCODE_REQUEST_SCENE_MUSIC, 25, 1, 1},
    scriptRun(shelterB6NurseryStartAmbience), _yrel<YREL_IDLES>, sheIdles(), _darro<IDLES>, scriptBlackBack(),
    scriptWait(8), scriptLetGo(), scriptCaptionFileBack(), scriptEnd(),
};
// For coming back without the intro: no captions and no fades. Only Yrel is moved; Darro idles
// where he is, and the player is left alone.
EvsCommand gActor450800NurseryReentryScript[] = {
    scriptAddClips(COMPANION, &_gYrels), scriptAt(COMPANION, &_gPlace<6650, 401, -1024>), scriptWait(0),
    _yrel<YREL_IDLES>, scriptShowActor(DARRO), _darro<IDLES>, scriptEnd(),
};
// Differs from the plain return only in Darro, who waits at 5650, 2400.
// actor450800PrepareNurseryDarroCalder uses the same clip and place, so change both together.
EvsCommand gActor450800NurseryAdvancedReentryScript[] = {
    scriptAddClips(COMPANION, &_gYrels), scriptAt(COMPANION, &_gPlace<6650, 401, -1024>), scriptWait(0),
    _yrel<YREL_IDLES>, scriptShowActor(DARRO), _darro<WAITS>,
    scriptActorAt(DARRO, &_gPlace<5650, 2400, -1024>), scriptEnd(),
};

// Shots are heard twice behind short fades before the selected scene is played. Both bodies get
// the draw command, because each keeps its own pistol state: the first fires at the window and
// flees, the second appears only at the end to look back and guard the door. Figures are hidden
// and shown between the passages, so a passage that is moved has to take its show and place
// commands along. The room is left only after the last fade-out.
EvsCommand gActor450800NurseryShootingScript[] = {
    CAPTIONS_ON, sceneSelect(&_gShootingKey), sceneLoadSound(), _she<SHE_IS_FREE, 10>, scriptCaptions(13),
    scriptAddClips(PLAYER, &_gHers), scriptAddClips(COMPANION, &_gYrels), scriptSound(SOUND_SHOTS),
    scriptFadeOut(4), scriptWait(10), scriptFadeBack(4), _she<SHE_SEES_BRASK, 8>, scriptPause(),
    scriptSound(SOUND_SHOTS), scriptFadeOut(4), scriptWait(10), scriptFadeBack(4), _she<SHE_SEES_BRASK, 8>,
    scriptPause(), scriptFadeOut(4), scriptPause(),

    scriptLight(150, 40, 40), scriptWait(0), scenePlay(), scriptHideWeapons(SCRIPT_PLAYERS),
    _gun<GUN_IS_DRAWN>, _gun<GUN_IS_DRAWN, DARRO_AT_WINDOW>, scriptActorShown(DARRO, WALKER_WITHOUT_BUFFER),
    scriptHideBriefly(COMPANION), scriptAt(PLAYER, &_gPlace<5320, 1180, 2048>), scriptPause(),
    scriptFadeBack(10),
    _she<SHE_SEES_BRASK, 8>, scriptPause(), scriptAt(PLAYER, &_gPlace<5320, 540, -1877>), _she<SHE_SHOOTS>,
    scriptPause(), _she<SHE_SHOOTS_AGAIN>, scriptMusic(1), scriptPause(),
    scriptFadeToWhite(15), scriptPause(), scriptFadeBack(15),

    scriptHideBriefly(PLAYER), scriptShowActor(DARRO), _darro<AIMS>,
    scriptActorAt(DARRO, &_gPlace<6280, 960, 1024>),
    scriptRun(_kick), scriptPause(), DARRO_FIRES, scriptRun(_strikeWindow), scriptRun(_kick), scriptPause(),
    DARRO_FIRES, scriptRun(_kick), scriptPause(), DARRO_FIRES, scriptRun(_kick), scriptPause(),
    _darro<SAYS_THIS_WAY>, scriptPause(), scriptShow(PLAYER), scriptShow(COMPANION),
    scriptAt(PLAYER, &_gPlace<5280, -290, 455>), scriptAt(COMPANION, &_gPlace<5710, -290, -455>),
    _she<SHE_COMES>, _yrel<YREL_ANSWERS>, _darro<FLEES>, scriptActorAt(DARRO, &_gPlace<6400, 960, 1024>),
    scriptPause(), scriptActorShown(DARRO, WALKER_WITHOUT_BUFFER), scriptHideBriefly(PLAYER),
    scriptHideBriefly(COMPANION),

    // They are followed.
    scriptLight(50, 10, 10), scriptShowActor(GOLEM_1), scriptHideActor(GOLEM_2),
    _golem<GOLEM_1, GOLEM_STANDS>, _golem<GOLEM_2, GOLEM_STANDS>,
    scriptActorAt(GOLEM_1, &_gPlace<-1200, -220, 807>), scriptPause(), _golem<GOLEM_1, GOLEM_WALKS, 10>,
    scriptActorWalksTo(GOLEM_1, &_gPlace<800, 450, 0>), scriptPause(), scriptShowActor(GOLEM_2),
    scriptActorAt(GOLEM_2, &_gPlace<0, 0, 853>), _golem<GOLEM_2, GOLEM_COMES_IN>, scriptPause(),
    scriptLight(150, 40, 40), scriptShow(PLAYER), scriptShow(COMPANION),
    scriptActorShown(GOLEM_1, WALKER_WITHOUT_BUFFER), scriptActorShown(GOLEM_2, WALKER_WITHOUT_BUFFER),
    scriptAt(COMPANION, &_gPlace<7000, 1200, 1024>), scriptAt(PLAYER, &_gPlace<6500, 1000, 1024>),
    _she<SHE_HURRIES_THEM>, _yrel<YREL_HURRIES>, scriptPause(), scriptHideBriefly(PLAYER),
    scriptHideBriefly(COMPANION), scriptShowActor(DARRO_AT_WINDOW), _darro<LOOKS_BACK, 0, DARRO_AT_WINDOW>,
    scriptActorAt(DARRO_AT_WINDOW, &_gPlace<5350, -20, -1024>), scriptPause(),
    _darro<GUARDS_DOOR, 0, DARRO_AT_WINDOW>, scriptPause(),

    scriptFadeOut(60), scriptWait(60), scriptRun(_enterGrowthRoom), scriptWait(60), scriptLetGo(),
    scriptFadeEnd(), scriptLightBack(), scriptCaptionFileBack(), scriptEnd(),
};
// Leaves for the growth room straight away, behind black, without breaking the window or showing
// the golems. The rows after that put the companion, view, weapons, light and idle clips in order
// before the black is lifted.
EvsCommand gActor450800NurseryShootingSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptCleanUp(), scriptRun(_enterGrowthRoom), scriptWait(60),
    scriptShow(COMPANION), scriptView(3), scriptRestoreWeapons(SCRIPT_PLAYERS), scriptLightBack(),
    scriptShowActor(DARRO), scriptAt(COMPANION, &_gPlace<6650, 401, -1024>), scriptWait(0), _yrel<YREL_IDLES>,
    sheIdles(), _darro<IDLES>, scriptBlackBack(), scriptWait(8), scriptLetGo(), scriptCaptionFileBack(),
    scriptEnd(),
};

namespace {

EvsCommand _gFirstTalk[] = {
    CAPTIONS_ON, scriptAddClips(PLAYER, &_gHers), scriptCaptions(6), _she<SHE_IS_FREE, 10>,
    _darro<TALKS_TO_HER>, scriptPause(), _darro<STANDS_BY_HER>, _she<SHE_CONVERSES, 10>, scriptPause(),
    _darro<TALKS_TO_HER>, scriptPause(), _darro<STANDS_BY_HER>, _she<SHE_IS_CUT_OFF>, scriptPause(),
    _darro<EXPLAINS_TO_HER>, scriptPause(), _darro<WAITS>, TALK_ENDS,
};
// Uses captions 7 and leaves out the part in which she is cut off and he explains. He ends in
// STANDS_BY_HER, not in WAITS as after the longer talk.
EvsCommand _gFirstTalkWithoutTobrin[] = {
    CAPTIONS_ON, scriptAddClips(PLAYER, &_gHers), scriptCaptions(7), _she<SHE_IS_FREE, 10>,
    _darro<TALKS_TO_HER>, scriptPause(), _darro<STANDS_BY_HER>, _she<SHE_CONVERSES, 10>, scriptPause(),
    _darro<TALKS_TO_HER>, scriptPause(), _darro<STANDS_BY_HER>, TALK_ENDS,
};
// Serves the talks after the first, as long as the telephone's phase has not come. Only the
// captions differ, and _startRepeatedCaptions picks them when the script runs. Her scene clips are
// not added, as she plays nothing from them.
EvsCommand _gLaterTalk[] = {
    CAPTIONS_ON, scriptRun(_startRepeatedCaptions, 0), _she<SHE_IS_FREE, 10>, _darro<TALKS_TO_HER>,
    scriptPause(), _darro<STANDS_BY_HER>, TALK_ENDS,
};
// Played for the first two talks of this phase, with captions 3 and 4.
EvsCommand _gTalkWhileItRings[] = {
    CAPTIONS_ON, scriptRun(_startRepeatedCaptions, 1), _she<SHE_IS_FREE, 10>, _darro<SHOUTS, 10>,
    scriptPause(), _darro<HAS_SHOUTED, 10>, TALK_ENDS,
};
// Played from the third talk on, with captions 5 each time, because the count stops at 3.
EvsCommand _gLastTalk[] = {
    CAPTIONS_ON, scriptRun(_startRepeatedCaptions, 1), _she<SHE_IS_FREE, 10>, _darro<SAYS_TOO_LOUD>,
    scriptPause(), TALK_ENDS,
};
EvsCommand _gYrelsTalk[] = {
    CAPTIONS_ON, scriptCaptions(2), scriptAddClips(COMPANION, &_gYrels), _she<SHE_IS_FREE, 10>, scriptPause(),
    _yrel<YREL_SCREAMS>, scriptPause(), _yrel<YREL_IDLES, 10>, TALK_ENDS,
};
// clang-format on

/// While the telephone rings he has little to say.
void _talkInPhaseTwo() {
    constexpr s32 TALKS = 2;
    s32& count = _gTalksWhileItRings;
    // Compared before the count is raised: 0 and 1 are new, 2 and 3 are not. The count stops at 3
    // and not at 2, because 2 would give the third talk the captions of the second.
    const bool isNew = count < TALKS;
    count = std::min(count + 1, TALKS + 1);
    evsPlayScene(isNew ? _gTalkWhileItRings : _gLastTalk);
}

} // namespace

void nurseryBreakWindow(bool isBroken) {
    constexpr s32 VIEW = 13, PANE = 1;
    // isBroken is the hide flag itself: true takes the pane's sprite away, false puts it back.
    sceneHideSprite(VIEW, PANE, isBroken);
}

void actor450800StartNurseryInteraction() {
    constexpr u8 BESIDE_HIM = 4;
    constexpr s32 TALKS = 3;
    // In any view but 4 the call does nothing and counts nothing.
    if (wantedView() != BESIDE_HIM) {
        return;
    }
    // This phase has its own count, so the flag for the earlier talks stays as it is.
    if (gameFlagGetNibble(GAME_FLAG_B6_NURSERY_PROGRESS) == 1) {
        _talkInPhaseTwo();
        return;
    }
    const s32 talks = gameFlagGetNibble(GAME_FLAG_B6_NURSERY_TALK_COUNT);
    // talks keeps the old value for the choice below, while the flag already holds the new one,
    // which _startRepeatedCaptions reads later. The flag goes 0, 1, 2, 3 and then stays at 3.
    gameFlagSetNibble(GAME_FLAG_B6_NURSERY_TALK_COUNT, std::min(talks + 1, TALKS));
    if (talks) {
        evsPlayScene(_gLaterTalk);
        return;
    }
    evsPlayScene(gameFlagGetNibble(GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND) == 1 ? _gFirstTalk
                                                                                 : _gFirstTalkWithoutTobrin);
    // Reached only when the old count was 0, so a repeated talk does not set it again.
    objectiveSet(OBJECTIVE_B6_NURSERY_HAS_TALKED);
}

void actor450800StartNurseryCompanionDialogue() {
    evsPlayScene(_gYrelsTalk);
}

void actor450800PrepareNurseryDarroCalder() {
    // Does nothing when he has not been placed. Pose and place are those of
    // gActor450800NurseryAdvancedReentryScript.
    if (Task* const darro = sceneFindPlacedActor(DARRO)) {
        walkerPlay(darro, *scriptPose(WAITS));
        walkerPlace(darro, _gPlace<5650, 2400, -1024>);
    }
}
