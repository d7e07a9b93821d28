// Kesra comes into the shelter's room 47 and waits for her companion; then they talk about the pilot.
#include "actors/shelter_scenes.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/script_rows.h"
#include "main/saves/savedata.h"
#include "shared/clips/scene_clips.h"
#include "shared/kit/creature_messages.h"

namespace {

// Each pair ties a name to a clip, and the scripts below use the names only. The entry script
// hands this list to the player with scriptAddClips before the first of these clips is played; a
// clip played earlier would not have been added yet.
SCENE_CLIPS(_gHers, PlayerClip, 48, "actor_143400", KESRA_PARTS,                 //
            (SHE_STANDS, CY_actors_actor_143400_actor_143400_gKesraStandClip),   //
            (SHE_RESTS, _gShelterR47PlayerEntryRestClip),                        //
            (SHE_LOOKS_ROUND, _gShelterR47PlayerDarroEntry2Clip),                //
            (SHE_GOES_ON, _gShelterR47PlayerDarroEntry3Clip),                    //
            (SHE_TALKS, _gShelterR47PlayerDarroEntry4Clip),                      //
            (SHE_SAYS_YOU_MEAN, _gShelterR47PlayerYouMeanClip),                  //
            (SHE_SAYS_VIRUS_WILL_SPREAD, _gShelterR47PlayerVirusWillSpreadClip), //
            (SHE_AGREES, _gShelterR47PlayerAgreeClip),                           //
            (SHE_FEELS_CINDRAL, _gShelterR47PlayerFeelCindralClip),              //
            (SHE_LISTENS, _gShelterR47PlayerEntryListenClip));
// The companion's counterpart, added in the same opening rows. HE_STANDS is used twice, before he
// appears and again when the scene lets go of him.
SCENE_CLIPS(_gHis, CompanionClip, 48, "actor_143400", 20,                   //
            (HE_STANDS, _gTobrinRestClip),                                  //
            (HE_LISTENS, _gShelterR47CompanionListenClip),                  //
            (HE_NODS, _gShelterR47CompanionNodClip),                        //
            (HE_SAYS_NO_FIREARMS, _gShelterR47CompanionNoFirearmsClip),     //
            (HE_SPEAKS_OF_COCKPIT, _gShelterR47CompanionCockpitClip),       //
            (HE_WAITS_FOR_PILOT, _gShelterR47CompanionWaitingForPilotClip), //
            (HE_SAYS_PILOT_HIDES, _gShelterR47CompanionPilotHidingClip),    //
            (HE_SAYS_GET_HIM, _gShelterR47CompanionGetHimClip));

// The first braces are the position, the second the rotation, in which 4096 is a full turn: 910 is
// about 80 degrees. He walks from (9440, 3160) to (7650, 4110), about 2026 units. The two places
// named as staying are shared with the skip script, so that both endings leave the pair at the
// same spots; change them here and both follow.
constexpr ActorTransform _gSheComesIn = {{7000, 0, 4040, 0}, {}}, _gSheStays = {{6800, 0, 4160, 0}, {}},
                         _gHeComesIn = {{9440, 0, 3160, 0}, {0, 910, 0, 0}},
                         _gHeStays = {{7650, 0, 4110, 0}, {}};

// The room's sound is started early and runs under the whole talk, so both scripts have to stop
// it: the full one with 120, the skipped one with the shorter 60. The steps are started as each of
// the two comes in.
constexpr s32 SOUND_ROOM = 0x542F0007, SOUND_HIS_STEPS = 0x542F0008, SOUND_HER_STEPS = 0x542F0009;

// Set in the middle of the entry script, not at its end, and set again by the skip script. Whoever
// skips before that row therefore still leaves the event behind.
constexpr s32 EVENT_ENTERED = 15;

// Each clip gets a request object of its own at compile time, which gives the row a constant
// address to point to. Listening passes 10 and the other clips 0. Since the choice hangs on the
// clip, no row of the script has to repeat it.
template <PlayerClip CLIP>
constexpr EvsCommand _she = scriptPlayerPlays(&gScriptRequest<CLIP, CLIP == SHE_LISTENS ? 10 : 0, true>);
// As for her, but his listening clip passes 20.
template <CompanionClip CLIP>
constexpr EvsCommand _he = scriptCompanionPlays(&gScriptRequest<CLIP, CLIP == HE_LISTENS ? 20 : 0, true>);

} // namespace

// clang-format off
EvsCommand gActor143400CompanionEntryScript[] = {
    scriptFadeOut(30), scriptWait(30), scriptAddClips(PLAYER, &_gHers), scriptAddClips(COMPANION, &_gHis),
    scriptLight(100), scriptShow(PLAYER), scriptHideBriefly(COMPANION), scriptCaptionFile(2, 320, 256),
    scriptView(8), scriptFadeBack(30), scriptAt(PLAYER, &_gSheComesIn), _she<SHE_RESTS>,
    _he<HE_STANDS>, scriptWait(0), scriptSound(SOUND_ROOM), scriptWait(120), scriptCaptions(3), scriptPause(),
    scriptHideBriefly(PLAYER), scriptPause(), scriptShow(PLAYER), _she<SHE_LOOKS_ROUND>,
    scriptSound(SOUND_HER_STEPS), scriptPause(), scriptMusic(1), scriptSceneEvent(EVENT_ENTERED),
    scriptWait(30), _she<SHE_GOES_ON>, scriptPause(), scriptAt(PLAYER, &_gSheStays),
    _she<SHE_TALKS>, scriptShow(COMPANION),
    scriptAt(COMPANION, &_gHeComesIn),
    scriptWalkTo(COMPANION, &_gHeStays), scriptWait(0),
    scriptSound(SOUND_HIS_STEPS), scriptWait(90),
    scriptTurnTo(COMPANION, &_gHeStays), scriptPause(),

    _she<SHE_LISTENS>, scriptAt(COMPANION, &_gHeStays), _he<HE_LISTENS>,
    scriptWait(70), _she<SHE_FEELS_CINDRAL>, scriptPause(), _he<HE_NODS>, scriptPause(), scriptPause(),
    _she<SHE_RESTS>, scriptPause(), _he<HE_SAYS_NO_FIREARMS>, scriptWait(40), _he<HE_LISTENS>, scriptPause(),
    _she<SHE_SAYS_VIRUS_WILL_SPREAD>, scriptWait(33), _she<SHE_RESTS>, scriptPause(), _she<SHE_LISTENS>,
    scriptPause(), _he<HE_SPEAKS_OF_COCKPIT>, scriptPause(), _he<HE_WAITS_FOR_PILOT>, scriptWait(70),
    _he<HE_LISTENS>, scriptPause(), _she<SHE_SAYS_YOU_MEAN>, scriptWait(12), _she<SHE_TALKS>, scriptPause(),
    _he<HE_NODS>, scriptPause(), _he<HE_SAYS_PILOT_HIDES>, scriptPause(), _he<HE_SAYS_GET_HIM>,
    scriptWait(55), _he<HE_LISTENS>, scriptPause(), _she<SHE_AGREES>, scriptWait(35), _she<SHE_LISTENS>,
    scriptPause(), scriptPause(),

    scriptFadeOut(30), scriptWait(30), scriptFadeBack(30), _she<SHE_STANDS>, _he<HE_STANDS>, scriptLetGo(),
    scriptLetGo(COMPANION), scriptCaptionFileBack(),
    scriptSoundStop(SOUND_ROOM, 120), scriptLightBack(), scriptViewBack(), scriptWait(3), scriptEnd(),
};
// Brings about the end of the full scene without playing it. It may start at any point before the
// end, so it repeats what the full script might not have reached: both are shown and put in their
// final places, the music is started and the event set. Light, view and captions are handed back
// as in the full script. All of this happens behind black, which is lifted only in the last rows,
// so the jump to the new places is not seen.
EvsCommand gActor143400CompanionEntrySkipScript[] = {
    scriptBlack(), scriptWait(8), scriptShow(PLAYER), scriptShow(COMPANION),
    scriptAt(PLAYER, &_gSheStays),
    scriptAt(COMPANION, &_gHeStays), scriptLetGo(), scriptLetGo(COMPANION),
    scriptLightBack(), scriptWait(0), scriptViewBack(), scriptMusic(1),
    scriptSceneEvent(EVENT_ENTERED), scriptCleanUp(), scriptCaptionFileBack(),
    scriptSoundStop(SOUND_ROOM, 60), scriptBlackBack(), scriptWait(8),
    scriptEnd(),
};
// clang-format on
