// The arrival at the mesa: something comes down in the dark, chasers close in, and the companion shoots.
#include "gameplay/areas/area.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/weapon_flash.h"
#include "gameplay/heroine/player_weapon.h"
#include "main/sound/sound.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "rooms/mine_mesa/mine_mesa.h"
#include "rooms/mine_mesa/scene_figures.h"
#include "shared/figures/person_parts.h"
#include "shared/kit/creature.h"
#include "shared/scene/fade.h"
#include "vantic/libgpu.h"

using namespace mine_mesa;

namespace {

constexpr AnimationPlayRequest _gPlayerLooksRound = scriptRequest(PLAYER_LOOKS_ROUND, 0, true),
                               _gPlayerAims = scriptRequest(PLAYER_ANIMATION_AIM_IDLE, 0, true),
                               _gCompanionTakesAim = scriptRequest(COMPANION_TAKES_AIM, 20, false),
                               _gCompanionAims = scriptRequest(PLAYER_ANIMATION_AIM_IDLE, 0, true),
                               _gCompanionFires = scriptRequest(PLAYER_ANIMATION_FIRE, 0, true);

// Each holds a position and then a rotation, whose second number is the turn about the upright
// axis, 4096 to a full circle. _gHeFiresAgain and _gHeTurnsRound share a position and differ by
// 1024, so he makes a quarter turn on the spot. The two poses for afterwards are used by the skip
// script too, so that both ways end alike.
constexpr ActorTransform _gSheAimsFirst = {{6280, 0, 5370, 0}, {0, 1420, 0, 0}},
                         _gHeFiresFirst = {{4820, 0, 2500, 0}, {0, 1054, 0, 0}},
                         _gSheAimsAgain = {{9630, 0, 1570, 0}, {0, 1024, 0, 0}},
                         _gHeFiresAgain = {{6172, 0, 2800, 0}, {0, 1024, 0, 0}},
                         _gHeTurnsRound = {{6172, 0, 2800, 0}, {0, 2048, 0, 0}},
                         _gSheAfterwards = {{9550, 0, 1700, 0}, {0, -774, 0, 0}},
                         _gHeAfterwards = {{6172, 0, 2800, 0}, {0, 2047, 0, 0}};

constexpr EvsSceneKey _gSceneKey = {4, 1, 11};
// Sent twice in the full script: before the sounds in the dark, and again when the two people are
// first shown.
constexpr ActorCommand _gHideChasersCommand = chaserCommand(CHASER_HIDES);

PadScriptCmd _gRumble[] = {{{}, {PAD_SCRIPT_PLAY, 2}},
                           {{}, {PAD_SCRIPT_PLAY, 1}},
                           {{}, {PAD_SCRIPT_PLAY, 2}},
                           {{}, {PAD_SCRIPT_END, 0}}};
PadScriptVibrationSegment _gRumbleSegments[] = {{0, 0, 1, 0}, {255, 66, 20, 1}, {255, 255, 10, 1}};

constexpr s32 CAPTIONS = 15;
constexpr s32 VIEW_OF_FIRST_SHOTS = 9;
constexpr s32 SOUND_FAR_NOISE = 0x54010006, SOUND_CRY = 0x40010012;
/// Each of his weapons has a bank of its own, from the first one's on.
constexpr s32 SOUND_SHOT = 0x40640001, SOUND_VARIANT_SHIFT = 16;
// The first accompanies the sounds in the dark. The second is chosen after them, again at the end
// of the scene, and also by the skip script.
constexpr s32 MUSIC_OF_MESA = 1, MUSIC_AFTERWARDS = 2;
// From 255 to 0 by 8 makes about 32 steps.
constexpr RoomFade _gFromBlack = {.from = 255, .to = 0, .step = 8};

// --- What the scripts call

void _showBlack(s32 holdFrames) {
    // The hold is chosen longer than the script is expected to need, and the script then cuts it
    // short with roomFadeGoOn or roomFadeEnd. The first one is 900, while the waits written out in
    // _gHeardScript come to 1 + 120 + 100 = 221.
    roomFadeStart(_gFromBlack, holdFrames);
}

void _fire() {
    // Without a companion there is neither flash nor sound.
    if (const Task* const companion = gameGetTaskSlot(COMPANION)) {
        effectSpawn(EFFECT_HANDGUN_MUZZLE_FLASH, &partOf(companion, PERSON_RIGHT_HAND),
                    EFFECT_WEAPON_FLASH_PROFILE_NPC_PISTOL, nullptr);
        // The variant is added above the low 16 bits, which stay the same for every weapon:
        // variant 0 gives 0x40640001, variant 2 gives 0x40660001.
        sndEvtRequestScriptStart(SOUND_SHOT + (gMcSaveData[0].state.companionVariant << SOUND_VARIANT_SHIFT));
    }
}

// Both bits are or-ed in, so the other flow flags keep their values.
void _keepMusic() {
    gGameSession->flowFlags |= GAME_SESSION_FLOW_SKIP_ENDING_MUSIC | GAME_SESSION_FLOW_KEEP_AREA_MUSIC;
}
void _refreshView() {
    gGameSession->viewDirty = 1;
}

// --- The scripts

/// Heard and felt, but not seen.
EvsCommand _gHeardScript[] = {
    sceneSelect(&_gSceneKey),
    sceneLoadSound(),
    scriptMusic(MUSIC_OF_MESA),
    scriptRun(_keepMusic),
    scriptHide(PLAYER),
    scriptHide(COMPANION),
    sceneTellActors(&_gHideChasersCommand),
    scriptRun(_refreshView),
    scriptWait(1),
    scenePlay(),
    scriptWait(120),
    scriptRumble(_gRumble, _gRumbleSegments),
    scriptWait(100),
    sceneFinish(),
    scriptRun(stageMusicChooseBattleSong, MUSIC_AFTERWARDS),
    scriptRun(SetDispMask, 1),
    scriptReturn(),
};

// It differs from the aimed shot only in its wait, 10 instead of 15. Calling the two in mixed
// order gives the firing an uneven rhythm.
EvsCommand _gQuickShotScript[] = {
    scriptRun(_fire),
    scriptCompanionPlays(&_gCompanionFires),
    scriptWait(10),
    scriptReturn(),
};
EvsCommand _gAimedShotScript[] = {
    scriptRun(_fire),
    scriptCompanionPlays(&_gCompanionFires),
    scriptWait(15),
    scriptReturn(),
};

// The sounds are played out under black with both people hidden, and only then are they placed and
// shown. Every later change of place is also made under black: _showBlack first, then the new
// poses, then roomFadeGoOn. Passing false to setSceneCollisionLowered puts the box back at its
// raised height. Skipping ends only after the final poses, collision and light are set, so what
// follows is just the view, the fade and the music.
EvsCommand _gArrivalScript[] = {
    scriptRun(_showBlack, 900),
    scriptAddClips(PLAYER, &gPlayerSceneClips),
    scriptAddClips(COMPANION, &gCompanionSceneClips),
    scriptPlayerPlays(&_gPlayerLooksRound),
    scriptCompanionPlays(&_gCompanionTakesAim),
    scriptCall(_gHeardScript),
    scriptFadeOut(10),
    scriptWait(10),
    scriptRun(roomFadeEnd),

    scriptLight(100),
    scriptShow(PLAYER),
    scriptAt(PLAYER, &_gSheAimsFirst),
    scriptPlayerPlays(&_gPlayerAims),
    scriptShow(COMPANION),
    scriptAt(COMPANION, &_gHeFiresFirst),
    scriptCompanionPlays(&_gCompanionAims),
    sceneTellActors(&_gHideChasersCommand),
    scriptView(VIEW_OF_FIRST_SHOTS),
    scriptFadeBack(10),
    scriptWait(10),
    scriptCall(_gAimedShotScript),
    scriptCall(_gQuickShotScript),
    scriptCaptions(CAPTIONS),
    scriptPause(),
    scriptCall(_gAimedShotScript),
    scriptCall(_gQuickShotScript),
    scriptCall(_gAimedShotScript),
    scriptCompanionPlays(&_gCompanionAims),
    scriptPause(),

    // The desert without them, between two noises.
    scriptRun(_showBlack, 300),
    scriptHide(PLAYER),
    scriptHide(COMPANION),
    scriptSound(SOUND_FAR_NOISE),
    scriptPause(),
    scriptRun(roomFadeGoOn),
    scriptPause(),
    scriptRun(_showBlack, 300),
    scriptHide(PLAYER),
    scriptHide(COMPANION),
    scriptSound(SOUND_CRY),
    scriptPause(),

    scriptShow(PLAYER),
    scriptAt(PLAYER, &_gSheAimsAgain),
    scriptPlayerPlays(&_gPlayerAims),
    scriptShow(COMPANION),
    scriptAt(COMPANION, &_gHeFiresAgain),
    scriptCompanionPlays(&_gCompanionAims),
    scriptRun(roomFadeGoOn),
    scriptWait(15),
    scriptCall(_gAimedShotScript),
    scriptCall(_gQuickShotScript),
    scriptCall(_gQuickShotScript),
    scriptCall(_gAimedShotScript),
    scriptCall(_gAimedShotScript),

    scriptRun(_showBlack, 300),
    scriptAt(COMPANION, &_gHeTurnsRound),
    scriptCompanionPlays(&gCompanionRests),
    scriptPause(),
    scriptRun(roomFadeGoOn),
    scriptPause(),

    scriptRun(_showBlack, 1110),
    scriptAt(PLAYER, &_gSheAfterwards),
    scriptAt(COMPANION, &_gHeAfterwards),
    scriptPlayerPlays(&_gPlayerLooksRound),
    scriptRun(setSceneCollisionLowered, false),
    scriptLightBack(),
    scriptEndSkipping(),
    scriptView(VIEW_AFTER_SCENES),
    scriptWait(3),
    scriptRun(roomFadeGoOn),
    scriptRun(stageMusicChooseBattleSong, MUSIC_AFTERWARDS),
    scriptLetGo(),
    scriptEnd(),
};

// This can take over at many points of the full script, so it relies on nothing having been done.
// It stops what may still be running (the scene, the rumble, the fade), turns the display on, and
// shows both people in case they were hidden. The clips are added again before they are played. He
// is told to rest here, which the full script does earlier, when he turns round. Whatever is
// changed in the final state of one script has to be changed in the other.
EvsCommand _gArrivalSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    sceneCancel(),
    scriptRun(padScriptHalt),
    scriptRun(roomFadeEnd),
    scriptRun(SetDispMask, 1),
    scriptShow(PLAYER),
    scriptAt(PLAYER, &_gSheAfterwards),
    scriptShow(COMPANION),
    scriptAt(COMPANION, &_gHeAfterwards),
    scriptAddClips(PLAYER, &gPlayerSceneClips),
    scriptAddClips(COMPANION, &gCompanionSceneClips),
    scriptPlayerPlays(&_gPlayerLooksRound),
    scriptCompanionPlays(&gCompanionRests),
    scriptRun(setSceneCollisionLowered, false),
    scriptLightBack(),
    scriptViewAnew(VIEW_AFTER_SCENES),
    scriptCleanUp(),
    scriptBlackBack(),
    scriptWait(3),
    scriptRun(stageMusicChooseBattleSong, MUSIC_AFTERWARDS),
    scriptLetGo(),
    scriptEnd(),
};

} // namespace

void mine_mesa::playArrival() {
    evsPlayScene(_gArrivalScript, _gArrivalSkipScript);
}
