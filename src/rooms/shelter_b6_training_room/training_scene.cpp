// What follows the training room's fight: the masked Yrel turns round and goes, Darro comes, and a movie
// leads on to the nursery.
#include "gameplay/combat/combat.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/place_in.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/scenes/room_movie.h"
#include "rooms/kit/scenes/talking_heads.h"
#include "rooms/shelter_b6_training_room/training_room.h"
#include "shared/figures/figure.h"
#include "stages/verdance/verdance_areas.h"
#include "vantic/libgpu.h"

using namespace training_room;

namespace {

// --- Hers

#define HER_CLIP(place)                                                                                      \
    CY_CLIP_FLAT("shelter_b6_training_room_animation_" #place, _gAnimation##place, KESRA_PARTS)
HER_CLIP(05844);
HER_CLIP(05F74);
HER_CLIP(061B8);
HER_CLIP(063C0);
#undef HER_CLIP
// The first slot is empty, and the four clips follow it. Both defeat scripts add the bank made
// from this list before they have her play SHE_BREATHES.
AnimationSet* const _gDefeatPlayerAnimationSets[] = {nullptr, &_gAnimation05844, &_gAnimation05F74,
                                                     &_gAnimation061B8, &_gAnimation063C0};
constexpr AnimationBankCopyRequest _gHers = scriptClipBank(_gDefeatPlayerAnimationSets);
enum HerClip : s32 { SHE_BREATHES = 48, SHE_LOOKS_AFTER_YREL, SHE_SEES_DARRO, SHE_TELLS };
enum DarrosClip : s32 { HE_STANDS = 2, HE_SPEAKS_OF_PILOTS, HE_SPEAKS_OF_MISSION, HE_HAS_SPOKEN };
enum YrelsClip : s32 { YREL_BACKS_OFF = 3, YREL_TURNS };

// Each pair of clip and blend has a request of its own with a fixed address, which the command can
// hold. So the scripts name a clip in place, and a blend left out is 0.
template <s32 CLIP, s32 BLEND = 0>
constexpr EvsCommand _she = scriptPlayerPlays(&gScriptRequest<CLIP, BLEND>);
template <s32 CLIP, s32 BLEND = 0>
constexpr EvsCommand _darro = scriptActorPlays(DARRO, &gScriptRequest<CLIP, BLEND, true>);

// --- Where they are

constexpr ActorTransform _gPlayerInitial = {{2300, 0, 8900, 0}, {0, 910, 0, 0}},
                         _gPlayerFinal = {{2300, 0, 9000, 0}, {0, 1707, 0, 0}},
                         _gYrelInitial = {{3250, 0, 9500, 0}, {0, -1024, 0, 0}},
                         _gYrelTurnsRound = {{3250, 0, 9500, 0}, {0, 1024, 0, 0}},
                         _gYrelLeaves = {{5000, 0, 10000, 0}, {0, 1024, 0, 0}},
                         _gDarroComes = {{2850, 0, 8050, 0}, {0, -228, 0, 0}};
// This walk leads nowhere: _gYrelInitial and _gYrelTurnsRound share the position 3250, 9500, and
// only the yaw goes from -1024 to 1024. That is 2048, half of a full turn of 4096, so she turns on
// the spot. The way out is a second walk, without clips of its own.
constexpr ActorMotionWalkAnim _gYrelsFirstWalk = {.animationId = YREL_BACKS_OFF, .nextAnimId = YREL_TURNS};
constexpr const ActorCommand* YREL_GOES_AHEAD = &gScriptCommand<STAGE_VERDANCE, area::ShelterB6Corridor, 2>;

// Starting the aim and changing its mode both pass this one description, so they concern the same
// pair of player and Darro.
constexpr HeadAim _gToDarro = {
    .who = PLAYER, .whom = GAME_TASK_SLOT_SCENE, .placement = DARRO, .yawLimit = 512, .pitchLimit = 256};

// --- What the scripts call

constexpr s32 ALL_SOUNDS = static_cast<s32>(0x80000000);

// The delay is kept in a byte, so frames must not exceed 255. The scene gives 100, while the
// result is told, and the skip script 8. The flag is set by playDefeat already, and setting it
// again changes nothing.
void _endBattleIn(s32 frames) {
    gGameSession->flowFlags |= GAME_SESSION_FLOW_REEQUIP_WEAPON;
    gSceneCombatState.signals.parts.endDelayFrames = static_cast<u8>(frames);
}
// Both defeat scripts call this in the dark: one after its fade of 30 frames, the other 10 frames
// after scriptBlack.
void _endFightsSounds() {
    sndEvtRequestScriptStop(ALL_SOUNDS, 1);
}
void _startHeadAim() {
    headAimStart(_gToDarro);
}
void _aimHead(s32 mode) {
    headAimSet(_gToDarro, mode);
}

constexpr RoomMovie _gToNursery = {.view = 100, .after = 61};
void _playMovie() {
    roomMoviePlay(_gToNursery);
}
void _enterNursery() {
    roomLeave(placeIn(STAGE_VERDANCE, area::ShelterB6Nursery));
}

// The numbers don't give the order of playing: SOUND_DARRO_COMES is heard before SOUND_PISTOL.
// SOUND_THEY_FOLLOW belongs to the departure.
enum Sound : s32 {
    SOUND_YREL_LEAVES = 0x55190001,
    SOUND_PISTOL = 0x55190002,
    SOUND_DARRO_COMES = 0x55190004,
    SOUND_THEY_FOLLOW = 0x55190005,
};
constexpr s32 CAPTIONS = 4;

// clang-format off
EvsCommand _gDefeatSkipScript[] = {
    scriptRun(_endBattleIn, 8), scriptSkipKeepsSound(), scriptAddClips(PLAYER, &_gHers), _she<SHE_BREATHES, 20>,
    scriptBlack(), scriptWait(10), scriptNoEffects(), scriptRun(_endFightsSounds),
    scriptAt(PLAYER, &_gPlayerFinal), scriptActorShown(DARRO, ACTOR_DRAW_RELEASE),
    scriptActorShown(YREL_WHO_LEAVES, ACTOR_DRAW_RELEASE), scriptRun(_aimHead, HEAD_AIM_END),
    scriptLightBack(), scriptRestoreWeapons(SCRIPT_PLAYERS), scriptCleanUp(), scriptEnd(),
};
// Skipping is closed at first, and opens with the skip target once the picture is dark and the
// fight's sounds have been stopped. Whatever this script leaves behind, the skip script must leave
// too: the player at _gPlayerFinal, Yrel and Darro released, the head aim ended and the weapons
// restored. A change to one end needs the same change in the other. Each scriptFadeOut is followed
// by a wait of the same length, so that actors are moved or released only when nothing is seen of
// it.
EvsCommand _gDefeatScript[] = {
    // The fight's result is told meanwhile.
    scriptEndSkipping(), scriptRun(_endBattleIn, 100), scriptWait(60), scriptAddClips(PLAYER, &_gHers),
    _she<SHE_BREATHES, 20>, scriptWait(60), scriptFadeOut(30), scriptWait(30), scriptNoEffects(),
    scriptRun(_endFightsSounds),
    {EVENT_SCRIPT_OPCODE_SET_SKIP_TARGET, _gDefeatSkipScript},

    scriptFadeBack(0), scriptHideWeapons(SCRIPT_PLAYERS), scriptLight(100), scriptAt(PLAYER, &_gPlayerInitial),
    scriptShowActor(YREL_WHO_LEAVES), scriptActorAt(YREL_WHO_LEAVES, &_gYrelInitial),
    scriptHideActor(DARRO), scriptActorAt(DARRO, &_gDarroComes),
    scriptHideActor(YREL), scriptRun(_startHeadAim), _she<SHE_LOOKS_AFTER_YREL>,
    _darro<1, 20>, scriptCommand(YREL_WHO_LEAVES, YREL_GOES_AHEAD),
    scriptActorWalksTo(YREL_WHO_LEAVES, &_gYrelTurnsRound, &_gYrelsFirstWalk), scriptCaptions(CAPTIONS),
    scriptPause(), scriptSound(SOUND_YREL_LEAVES), scriptWait(30),
    scriptActorWalksTo(YREL_WHO_LEAVES, &_gYrelLeaves), scriptPause(),

    // Yrel has gone through the wall's door, and would stand in it.
    scriptHideActor(YREL_WHO_LEAVES), scriptAt(PLAYER, &_gPlayerFinal), _she<SHE_SEES_DARRO>,
    scriptShowActor(DARRO),
    _darro<HE_STANDS, 20>, scriptWait(0), scriptSound(SOUND_DARRO_COMES), scriptPause(), scriptPause(),
    _darro<HE_SPEAKS_OF_PILOTS, 8>, scriptWait(100), _darro<HE_STANDS, 20>, scriptPause(), _she<SHE_TELLS, 2>,
    scriptPause(), scriptSound(SOUND_PISTOL), scriptRun(_aimHead, HEAD_AIM_TOWARDS),
    _darro<HE_SPEAKS_OF_MISSION>, scriptWait(20), _darro<HE_HAS_SPOKEN, 4>, scriptPause(),

    // It stays dark.
    scriptFadeOut(30), scriptWait(30), scriptRestoreWeapons(SCRIPT_PLAYERS),
    scriptActorShown(YREL_WHO_LEAVES, ACTOR_DRAW_RELEASE), scriptActorShown(DARRO, ACTOR_DRAW_RELEASE),
    scriptRun(_aimHead, HEAD_AIM_END), scriptLightBack(), scriptEnd(),
};
// The sound has a start of three frames on the movie. Leaving the room comes last, after
// SetDispMask with 1 has switched the display on. There is no skip script for this part.
EvsCommand _gDepartureScript[] = {
    scriptSound(SOUND_THEY_FOLLOW), scriptWait(3), scriptRun(_playMovie), scriptWait(3),
    scriptRun(SetDispMask, 1), scriptRun(_enterNursery), scriptEnd(),
};
// clang-format on

} // namespace

void training_room::playDefeat() {
    gGameSession->flowFlags |= GAME_SESSION_FLOW_REEQUIP_WEAPON;
    // The skip script is handed over at the start, but the first command of the scene closes
    // skipping until the scene itself sets the target.
    evsStartScriptWithSkip(_gDefeatScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gDefeatSkipScript);
}

void training_room::playDeparture() {
    evsStartScript(_gDepartureScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}
