// The cavern's three scenes. Each one begins or ends a fight against the blizzard chaser, so whoever skips it
// has to come to the same.
#include "actors/actor_403000/blizzard_commands.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/sound/sound.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/room_state.h"
#include "rooms/mine_cavern/mine_cavern.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>

using namespace mine_cavern;

namespace {

// Plays the scenes around the two fights as tables of script commands, each with a shorter table
// for whoever skips. The commands move her and the beast, choose views and sound, and call the
// small functions here that change the battle, the music and the saved areas. A skip can come
// after part of the long table has run, so the short one sets positions, view and fight again.
// _gVictories is shared by both and keeps a victory from being paid twice. The intro resets it, so
// it has to be played before the other two.
constexpr s32 CHASER = 0; // its placement

// --- Her clips, from 48 on

#define CAVERN_CLIPS(clip)                                                                                   \
    clip(069D8) clip(07178) clip(07544) clip(07784) clip(07958) clip(07BA4) clip(08178) clip(08420)          \
        clip(08AC0) clip(08CB4) clip(092C4) clip(096E4) clip(099C8) clip(09C2C) clip(09F1C) clip(0A38C)
#define CLIP_ROW(number)                                                                                     \
    CY_CLIP_FLAT("mine_cavern_animation_" #number, _gMineCavernAnimation##number, KESRA_PARTS);
// The list of clips is expanded twice, first to define them and then to collect their addresses.
// Both follow its order, and the order gives each clip its number, so a clip put in the middle
// would shift those after it.
CAVERN_CLIPS(CLIP_ROW)
#undef CLIP_ROW
#define CLIP_POINTER(number) &_gMineCavernAnimation##number,
AnimationSet* const _gSceneAnimationSets[] = {nullptr, CAVERN_CLIPS(CLIP_POINTER)};
#undef CLIP_POINTER
#undef CAVERN_CLIPS
// A script that plays one of these clips has to add this bank to her first, and the skip scripts
// can't rely on the long ones having done so.
constexpr AnimationBankCopyRequest _gSceneClips = scriptClipBank(_gSceneAnimationSets);

enum SceneClip : s32 {
    // The number is 48 plus the place in the list above, counted from 0. The sixteenth and last
    // clip is therefore 63, SHE_DODGES. The gaps are clips without a name here; they still take up
    // a number.
    SHE_STANDS = 48,
    SHE_STOPS_SHORT,
    SHE_STEPS_BACK,
    SHE_LISTENS,
    SHE_LOOKS_UP,
    SHE_TAKES_AIM,
    SHE_LOOKS_ROUND,
    SHE_WALKS,
    SHE_LOWERS_HER_WEAPON,
    SHE_SHRINKS_BACK = 58,
    SHE_BREATHES = 62,
    SHE_DODGES,
};
// The command holds the address of its request, so the request has to outlive it. As a template
// variable each pair of clip and blend frames has one of its own for the whole program.
template <SceneClip CLIP, s32 BLEND_FRAMES = 0> constexpr EvsCommand _she() {
    return scriptPlayerPlays(&gScriptRequest<CLIP, BLEND_FRAMES>);
}
// This is one of her ordinary clips, not one of the room's, so it also works where the bank hasn't
// been added.
constexpr EvsCommand _gSheAims = scriptPlayerPlays(&gScriptRequest<PLAYER_ANIMATION_AIM_IDLE, 30, true>);
// She walks until she reaches the goal of the walk command and then goes over to standing.
constexpr GameActorMoveAnim _gIntroWalk = {.approachAnimId = SHE_WALKS, .arrivalAnimId = SHE_STANDS};

// --- The beast

template <BlizzardChaserCommand COMMAND>
inline constexpr ActorCommand _gCommand = blizzardChaserCommand(COMMAND);
// Like her requests, each command to the beast is a constant with a lasting address, made once for
// each value that is used.
template <BlizzardChaserCommand COMMAND> constexpr EvsCommand _it() {
    return scriptCommand(CHASER, &_gCommand<COMMAND>);
}

// --- Where they stand

constexpr s16 WEST = -1024;
// The script rows point to these, so they have to be constants that last. In the intro she walks
// 4700 west along z 1680, from x 17410 to 12710, while the beast waits further west and faces her.
constexpr ActorTransform _gSheComesIn = {{17410, 0, 1680, 0}, {0, WEST, 0, 0}},
                         _gSheStops = {{12710, 0, 1680, 0}, {0, WEST, 0, 0}},
                         _gItInTheDark = {{7400, 0, 1750, 0}, {0, FACING_EAST, 0, 0}},
                         _gItComesNearer = {{9250, 0, 1300, 0}, {0, FACING_EAST, 0, 0}},
                         _gItAttacks = {{9250, 0, 1800, 0}, {0, FACING_EAST, 0, 0}},
                         _gSheBeforeFire = {{6660, 0, 7200, 0}, {0, 569, 0, 0}},
                         _gItBurns = {{7550, 0, 7360, 0}, {0, -455, 0, 0}},
                         _gSheDodges = {{6550, 0, 7100, 0}, {0, 910, 0, 0}},
                         _gSheFightsOn = {{3880, 0, 6678, 0}, {0, 910, 0, 0}},
                         _gSheAtTheEnd = {{1900, 0, 160, 0}, {0, -114, 0, 0}},
                         _gItAtTheEnd = {{1410, 0, 3000, 0}, {0, 910, 0, 0}};

constexpr s32 CAPTIONS_INTRO = 1, CAPTIONS_FIRST_DEFEAT = 2, CAPTIONS_SECOND_DEFEAT = 3;
// The long scripts go through several of these, but a skip script shows just the last one, so that
// play goes on from the same view.
constexpr s32 VIEW_INTRO = 9, VIEW_FIRST_FIGHT = 3, VIEW_BURNS = 14, VIEW_BEFORE_FIRE = 15, VIEW_DODGES = 16,
              VIEW_RISES = 17, VIEW_SECOND_FIGHT = 6, VIEW_SMOULDERS = 18, VIEW_BREATHES = 19,
              VIEW_AFTERWARDS = 23;
constexpr s32 TAKES_AIM = 2; // GAME_ACTOR_MESSAGE_END_SCRIPTED

// --- Music

void _keepMusic(s32 isOver) {
    // The argument works against the name: false sets the flag that keeps the music, true clears
    // it. The intro and the first defeat pass false because a fight follows, the second defeat
    // passes true.
    u8& flags = gGameSession->flowFlags;
    flags = static_cast<u8>(isOver ? flags & ~GAME_SESSION_FLOW_KEEP_AREA_MUSIC
                                   : flags | GAME_SESSION_FLOW_KEEP_AREA_MUSIC);
}
void _fadeMusicOut() {
    constexpr s32 FRAMES = 100;
    // The long scripts wait for more than these 100 frames before they start music again, so the
    // fade can't reach into the new song.
    sndEvtRequestMidiStop(0, FRAMES);
}
/// Before the room's song begins: a fade that still runs would end that, too.
void _cutMusic() {
    sndEvtRequestMidiStop(0, 1);
}
void _chooseSecondFightsMusic() {
    constexpr s8 SCENE_EVENT = 11;
    gMcSaveData[0].state.sceneEvent = SCENE_EVENT;
    stageMusicChooseBattleSong(4);
}

// --- The fights

s32 _gVictories; // that have been paid

void _beginFight() {
    // The phase goes back to idle before the battle is engaged. A reference is taken just when
    // none is held, so a second call doesn't add another that nobody would release.
    gSceneCombatState.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_IDLE;
    if (!gSceneCombatState.battleRefs) {
        sceneAcquireBattleRef(0);
    }
    sceneEngageBattle();
}

/// Once for each time that the beast is beaten. Later calls can only hurry the end that it has begun.
void _endFight(s32 delayFrames) {
    const u8 delay = static_cast<u8>(delayFrames);
    u8& left = gSceneCombatState.signals.parts.endDelayFrames;
    const s32 beaten = gameFlagGetNibble(GAME_FLAG_MINE_CAVERN_EVENT_PROGRESS);
    // Progress must have been raised before this runs. At the first death it is 1 and _gVictories
    // 0, so the fight is paid. If she then skips, the skip script calls this again with progress 1
    // and _gVictories 1: 1 isn't 2, so nothing is paid and a remaining delay of, say, 20 frames
    // drops to 3.
    if (beaten != _gVictories + 1) {
        left = std::min(left, delay);
        return;
    }
    if (Task* const chaser = sceneFindPlacedActor(CHASER)) {
        sceneReleaseBattleRefWithRewards(chaser, 0);
    } else {
        sceneReleaseBattleRef(nullptr, 0); // nobody is left who would pay
    }
    // The delay is set after the release, and the scripts that go on to another fight wait a
    // little longer than it: 34 frames for 31, and 5 for 3 when skipped.
    left = delay;
    gGameSession->flowFlags |= GAME_SESSION_FLOW_REEQUIP_WEAPON;
    _gVictories++;
}

/// The second one is of this visit alone: the saved variant changes at its end.
void _prepareSecondFight() {
    gGameSession->location.variant = VARIANT_SECOND_FIGHT;
    gSceneCombatState.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_IDLE;
    gSceneCombatState.cyTargetCount = 0;
    // With no reference left, _beginFight takes a fresh one for the second fight. The rewards are
    // cleared as well, so that those of the first don't count again. This has to run after the end
    // of the first fight, which still needs both.
    gSceneCombatState.battleRefs = 0;
    gSceneCombatState.expReward = gSceneCombatState.bpReward = gSceneCombatState.mpReward = 0;
}

/// Who lives in the mine from now on.
constexpr auto _gAfterwards =
    areaChanges(STAGE_SHELTER, {{area::MineMesa, 2, MARKS_MAP},
                                {area::MineCavern, 4},
                                {area::MineTunnelEntrance, 4, MARKS_MAP},
                                {area::MineTunnel, 4, MARKS_MAP},
                                {area::MineGorge, 2, MARKS_MAP},
                                {area::MineForkedTunnel, 2, MARKS_MAP},
                                {area::ShelterB1Storeroom, 11, WITH_OTHER_CREATURES | MARKS_MAP},
                                {area::ShelterB1MainCorridor, 11, WITH_OTHER_CREATURES | MARKS_MAP}});
void _changeMine() {
    // The cavern's own saved variant becomes 4, the same number as the second fight's. So variant
    // 4 alone doesn't mean that a fight is on; the battle phase has to be looked at too.
    areaApplySavedUpdates(_gAfterwards);
}

void _openRoomAfterFight() {
    constexpr u8 STATE_AFTERWARDS = 2;
    // Set while the screen is dark, in both the long script and the skip, so nobody sees the room
    // change.
    roomSetState(STATE_AFTERWARDS);
}

/// What whoever skips has missed.
void _tellOfFire() {
    constexpr s32 TEXT_IN_SHORT = 1;
    // Starts the captions of the first defeat at text 1 instead of the beginning, since the
    // skipped scene would have told the rest.
    capStartSequenceSlot(CAPTIONS_FIRST_DEFEAT, CAP_PLAYBACK_DISPLAY_TRANSITION, TEXT_IN_SHORT);
}

// --- Something waits in the dark

// clang-format off
EvsCommand _gIntroScript[] = {
    scriptRun(_keepMusic, false), scriptShow(PLAYER), scriptAt(PLAYER, &_gSheComesIn),
    scriptAddClips(PLAYER, &_gSceneClips), _she<SHE_STANDS, 30>(), _it<BLIZZARD_CHASER_HIDES>(),
    scriptView(VIEW_INTRO), scriptWalkTo(PLAYER, &_gSheStops, &_gIntroWalk), scriptCaptions(CAPTIONS_INTRO),
    scriptPause(), scriptPause(), scriptPause(), _she<SHE_STOPS_SHORT, 30>(),
    scriptPause(), _she<SHE_LOOKS_ROUND, 20>(),
    scriptPause(), scriptMusic(1), _she<SHE_STEPS_BACK, 5>(),
    scriptPause(), scriptWait(20), _she<SHE_LISTENS, 5>(),
    scriptPause(), _it<BLIZZARD_CHASER_PLAYS_24_IN_THE_DARK>(), scriptActorAt(CHASER, &_gItInTheDark),
    scriptPause(), _she<SHE_LOOKS_UP, 5>(), _it<BLIZZARD_CHASER_PLAYS_24>(),
    scriptActorAt(CHASER, &_gItComesNearer),
    scriptPause(), _she<SHE_TAKES_AIM, 20>(), _it<BLIZZARD_CHASER_PLAYS_25>(),
    scriptActorAt(CHASER, &_gItAttacks),
    scriptPause(),
    scriptRun(stageMusicChooseBattleSong, 2), scriptRun(_beginFight), scriptWait(3),
    scriptLetGo(PLAYER, TAKES_AIM),
    _it<BLIZZARD_CHASER_HUNTS>(), scriptActorAt(CHASER, &_gItAttacks), scriptView(VIEW_FIRST_FIGHT),
    scriptEnd(),
};
// Ends as the long intro does: she stands at _gSheStops and aims, the beast is at _gItAttacks, and
// battle song and view are the same. Everything is put in place behind black. The fight begins
// after the picture is back, and the beast is told to hunt last, once she has been let go, so it
// can't attack while the script still holds her.
EvsCommand _gIntroSkipScript[] = {
    scriptRun(_keepMusic, false), scriptBlack(), scriptWait(8),
    scriptAt(PLAYER, &_gSheStops), scriptAddClips(PLAYER, &_gSceneClips), _she<SHE_TAKES_AIM, 20>(),
    _it<BLIZZARD_CHASER_PLAYS_25>(), scriptActorAt(CHASER, &_gItAttacks),
    scriptRun(stageMusicChooseBattleSong, 2), scriptWait(0), scriptViewAnew(VIEW_FIRST_FIGHT),
    scriptCleanUp(),
    scriptBlackBack(), scriptWait(8),
    scriptRun(_beginFight), scriptWait(3), scriptLetGo(PLAYER, TAKES_AIM), _it<BLIZZARD_CHASER_HUNTS>(),
    scriptEnd(),
};

// --- It burns, and comes again

EvsCommand _gFirstEventScript[] = {
    scriptRun(_keepMusic, false), scriptRun(_fadeMusicOut), scriptFadeOut(30), scriptRun(_endFight, 31),
    scriptWait(34), scriptNoEffects(),
    scriptShow(PLAYER), scriptAt(PLAYER, &_gSheBeforeFire), scriptAddClips(PLAYER, &_gSceneClips),
    _she<SHE_STANDS, 30>(), scriptActorAt(CHASER, &_gItBurns), _it<BLIZZARD_CHASER_BURNS>(), scriptWait(2),
    scriptView(VIEW_BURNS), scriptFadeBack(0), scriptWait(60),
    scriptView(VIEW_BEFORE_FIRE), scriptWait(60), scriptCaptions(CAPTIONS_FIRST_DEFEAT),
    _she<SHE_LOWERS_HER_WEAPON, 5>(), scriptPause(), scriptWait(10),

    _it<BLIZZARD_CHASER_PLAYS_26_STRONGER>(), scriptSound(0x401E0013), scriptWait(2),
    _she<SHE_SHRINKS_BACK, 5>(), scriptWait(10),
    scriptView(VIEW_DODGES), _she<SHE_DODGES>(), scriptAt(PLAYER, &_gSheDodges), scriptWait(0),
    scriptSound(0x54020013), scriptWait(30),
    scriptView(VIEW_RISES), scriptAt(PLAYER, &_gSheFightsOn), _gSheAims, _it<BLIZZARD_CHASER_PLAYS_27>(),
    scriptWait(20), scriptSound(0x401E0014), scriptWait(20), scriptSound(0x401E0015), scriptWait(20),
    scriptSound(0x401E0015), scriptWait(20), scriptSound(0x401E0014), scriptWait(90),
    scriptSound(0x401E0016), scriptWait(100),

    scriptRun(_chooseSecondFightsMusic), scriptRun(_prepareSecondFight), scriptRun(_beginFight),
    scriptMusic(1), scriptWait(3), scriptView(VIEW_SECOND_FIGHT), scriptEndSkipping(), scriptWait(3),
    scriptLetGo(PLAYER, TAKES_AIM), _it<BLIZZARD_CHASER_HUNTS>(),
    scriptEnd(),
};
// The beast gets the long script's commands in the same order but without waits, so that none of
// their effects is missing when it hunts. The first fight must be over before the second is
// prepared: _endFight gets 3 frames and the script waits 5. The short caption is started before
// the black lifts. The long script ends skipping shortly before its own end, when the second fight
// has already been begun.
EvsCommand _gFirstEventSkipScript[] = {
    scriptRun(_keepMusic, false), scriptBlack(), scriptWait(8), scriptNoEffects(),
    scriptAt(PLAYER, &_gSheFightsOn), _gSheAims, scriptActorAt(CHASER, &_gItBurns),
    _it<BLIZZARD_CHASER_BURNS>(), _it<BLIZZARD_CHASER_PLAYS_26_STRONGER>(), _it<BLIZZARD_CHASER_PLAYS_27>(),
    _it<BLIZZARD_CHASER_HUNTS>(),
    scriptRun(_endFight, 3), scriptWait(5), scriptViewAnew(VIEW_SECOND_FIGHT), scriptCleanUp(), scriptWait(3),
    scriptRun(_tellOfFire), scriptBlackBack(), scriptWait(8),
    scriptRun(_chooseSecondFightsMusic), scriptRun(_prepareSecondFight), scriptRun(_beginFight),
    scriptWait(1), scriptMusic(1), scriptLetGo(PLAYER, TAKES_AIM),
    scriptEnd(),
};

// --- It is over

EvsCommand _gSecondEventScript[] = {
    scriptRun(_keepMusic, true), scriptRun(_fadeMusicOut), scriptFadeOut(30), scriptWait(30),
    scriptNoEffects(),
    scriptShow(PLAYER), scriptAt(PLAYER, &_gSheAtTheEnd), scriptAddClips(PLAYER, &_gSceneClips),
    _she<SHE_STANDS, 30>(), scriptActorAt(CHASER, &_gItAtTheEnd), _it<BLIZZARD_CHASER_SMOULDERS>(),
    scriptView(VIEW_SMOULDERS), scriptFadeBack(0), scriptWait(180),
    scriptView(VIEW_BREATHES), _she<SHE_BREATHES>(), scriptWait(30),
    scriptCaptions(CAPTIONS_SECOND_DEFEAT), scriptPause(),

    scriptFadeOut(90), scriptWait(90), scriptRun(_openRoomAfterFight), scriptFadeBack(0),
    scriptView(VIEW_AFTERWARDS), scriptRun(_endFight, 95), scriptRun(_changeMine),
    _it<BLIZZARD_CHASER_DISSOLVES>(), scriptMusic(1), scriptLetGo(),
    scriptEnd(),
};
// The music is cut, not faded, because this way is too short for a fade of 100 frames. The fight's
// end gets 13 frames, and 16 pass before the room's music starts. Unlike the other scenes this one
// lets her go without taking aim, as no fight follows. The beast still has to smoulder before it
// dissolves, as in the long script, and the mine's areas are changed here too, or a skip would
// leave the old creatures in them.
EvsCommand _gSecondEventSkipScript[] = {
    scriptRun(_keepMusic, true), scriptRun(_cutMusic), scriptBlack(), scriptWait(8), scriptNoEffects(),
    scriptShow(PLAYER), scriptAt(PLAYER, &_gSheAtTheEnd), scriptAddClips(PLAYER, &_gSceneClips),
    _she<SHE_STANDS, 30>(), scriptActorAt(CHASER, &_gItAtTheEnd), _it<BLIZZARD_CHASER_SMOULDERS>(),
    _it<BLIZZARD_CHASER_DISSOLVES>(), scriptRun(_openRoomAfterFight),
    scriptCleanUp(), scriptViewAnew(VIEW_AFTERWARDS), scriptWait(3),
    scriptRun(_endFight, 13), scriptRun(_changeMine), scriptWait(3),
    scriptBlackBack(), scriptWait(13), scriptMusic(1), scriptLetGo(),
    scriptEnd(),
};
// clang-format on

} // namespace

void mine_cavern::playIntro() {
    // A new encounter counts from 0. If an older count stayed, the first death would no longer be
    // one more than it, and the fight would end without rewards.
    _gVictories = 0;
    evsStartScriptWithSkip(_gIntroScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gIntroSkipScript);
}
void mine_cavern::playFirstDefeat() {
    // Call it when the event progress is already 1. _endFight compares that with the victories
    // paid so far, and with the old value it would just shorten the delay.
    evsStartScriptWithSkip(_gFirstEventScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gFirstEventSkipScript);
}
void mine_cavern::playSecondDefeat() {
    // Needs progress 2 and the first victory already paid, so that 2 is 1 + 1. The count isn't
    // reset here, because the scene before has left it at 1.
    evsStartScriptWithSkip(_gSecondEventScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gSecondEventSkipScript);
}
