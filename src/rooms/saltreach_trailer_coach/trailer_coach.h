// What the trailer coach has by day and by night: Dunmo, what the two do while they talk, and his shop.
#pragma once

#include "gameplay/areas/area.h"
#include "gameplay/items/box_lid.h"
#include "gameplay/scripts/script_rows.h"
#include "main/tasks/task_rows.h"
#include "stages/saltreach/saltreach_areas.h"

extern TmdSource gSaltreachTrailerCoachItemBoxModel;

namespace trailer_coach {

enum Command : s32 { COMMAND_TALK = 3, COMMAND_TELEPHONE = 14 };   // of the places on the floor
enum Answer : s32 { ANSWER_SHOP = 11, ANSWER_TALK, ANSWER_STORY }; // what she wants of him

/// In a short room the figures are sorted more finely, but where the camera stands far away.
void sortFinely(bool isFine);

/// The model of his box, whose lid opens.
constexpr AreaObjectSpawn boxSpawn(TmdSource* model) {
    constexpr u8 PRIORITY = 0x62;
    return {.kind = 0x704, .taskDesc = taskRowWithModel(PRIORITY, itemPickupContainerLidTask, model)};
}

// --- Dunmo

constexpr s32 DUNMO = 0; // his placement
extern AreaPlacement gDunmoPlacements[2];
extern AreaResource gDunmoResources[2];

/// What he does while he talks.
enum DunmoClip : s32 {
    HE_EXPLAINS = 1,
    HE_TALKS,
    HE_NODS,
    HE_SHAKES_HEAD,
    HE_IDLES,
    HE_POINTS,
    HE_LISTENS,
    HE_TELLS,
    HE_SHOWS_GOODS,
    HE_STOPS_HER,
};
constexpr EvsCommand he(DunmoClip clip) {
    return scriptActorPlays(DUNMO, scriptClip(clip));
}

/// Where his head turns. He knows the commands of the day's coach alone.
enum DunmoLook : u16 { LOOKS_BY_HIMSELF, LOOKS_AT_HER, LOOKS_BACK, LOOKS_ASIDE };
template <DunmoLook LOOK> constexpr EvsCommand heLooks() {
    return scriptCommand(DUNMO, &gScriptCommand<STAGE_SALTREACH, area::SaltreachTrailerCoach, LOOK>);
}

// --- Kesra

/// For scriptAddClips().
extern const AnimationBankCopyRequest gHerClips;
enum KesraClip : s32 {
    SHE_STANDS = 47,
    SHE_TALKS,
    SHE_ASKS,
    SHE_NODS,
    SHE_LISTENS,
    SHE_LOOKS_ROUND,
    SHE_SHAKES_HEAD,
    SHE_THINKS,
};
constexpr EvsCommand GUN_AWAY = scriptHideWeapons(SCRIPT_PLAYERS),
                     GUN_BACK = scriptRestoreWeapons(SCRIPT_PLAYERS);
/// Before him, and where the door's scene leaves her.
inline constexpr ActorTransform AT_TALK = {{4150, 0, -1350, 0}, {0, 1180, 0, 0}},
                                AFTER_TALK = {{3900, 0, -1300, 0}, {0, 1180, 0, 0}};

} // namespace trailer_coach
