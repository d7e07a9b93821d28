// What the soldiers of the parking place and the heliport say, and their shops.
#include "actors/park_scenes.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/menus/item_menu.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "shared/clips/scene_clips.h"
#include "shared/scene/talk.h"

#include <iterator>

namespace {

// Kesra's side of the conversations. The names on the left are what the scripts hand to she(), so
// a script has to give this set to the player with scriptAddClips before its first she().
SCENE_CLIPS(_gHers, PlayerClip, 47, "actor_161500", KESRA_PARTS,  //
            (SHE_LISTENS, _gSoldierBPlayerListenClip),            //
            (SHE_ASKS, _gSoldierBPlayerAskClip),                  //
            (SHE_NODS, _gSoldierBPlayerNodClip),                  //
            (SHE_REPLIES, _gSoldierBPlayerReplyClip),             //
            (SHE_SHAKES_HER_HEAD, _gSoldierBPlayerShakeHeadClip), //
            (SHE_TALKS, _gSoldierBPlayerTalkClip));

constexpr s32 HELIPORT_VARIANT = 1; // the one with captions and stock of its own
/// Placements: in the parking place, the shop's at the heliport, and the two who only talk.
constexpr s32 PARKING = 0, TALKER_B = 1, TALKER_A = 2, SHOPKEEPER = 3;

// Every script here sends the first of these before the soldier speaks and the second near its
// end, so that he doesn't go on looking at her once the talk is over.
constexpr const ActorCommand* LOOK_AT_HER = &gScriptCommand<0, 0, 1>;
constexpr const ActorCommand* LOOK_AWAY = &gScriptCommand<0, 0, 0>;
constexpr EvsCommand _talks(s32 soldier) {
    return scriptActorPlays(soldier, scriptClip(3));
}
constexpr EvsCommand _replies(s32 soldier) {
    return scriptActorPlays(soldier, &gScriptRequest<11, 4>);
}

// Asked anew whenever a talk or a shop starts, since the script tables are fixed and the variant
// is known only while the game runs.
bool _isOtherVariant() {
    return gGameSession->location.variant == HELIPORT_VARIANT;
}

// --- Talks

/// `FILE` is the captions'.
template <s32 FILE, s32 SEQUENCE, s32 SOLDIER, s32 HER_CLIP>
EvsCommand _gTalkScript[] = {
    scriptCaptionFile(FILE, 832, 0),
    scriptCaptions(SEQUENCE),
    scriptAddClips(PLAYER, &_gHers),
    sheGoesIdle(),
    scriptCommand(SOLDIER, LOOK_AT_HER),
    _talks(SOLDIER),
    scriptPause(),
    she(HER_CLIP),
    scriptPause(),
    _replies(SOLDIER),
    scriptPause(),
    scriptCommand(SOLDIER, LOOK_AWAY),
    scriptCaptionFileBack(),
    scriptLetGo(),
    scriptEnd(),
};

/// Each time the next one, and then the last again.
template <s32 FILE, s32 FIRST, s32 SOLDIER>
constexpr TalkScript _gTalks[] = {
    {_gTalkScript<FILE, FIRST, SOLDIER, SHE_ASKS>},
    {_gTalkScript<FILE, FIRST + 1, SOLDIER, SHE_REPLIES>},
    {_gTalkScript<FILE, FIRST + 2, SOLDIER, SHE_LISTENS>},
    {_gTalkScript<FILE, FIRST + 3, SOLDIER, SHE_NODS>},
};

// --- Shops

constexpr s32 STOCK = 0x30;

// The stock's number is a sum: 0x30, 1 more once the memo call flag is set, and 2 more while the
// sterilization scene stands at exactly 2. With both it is 0x33; a scene flag of 1 adds nothing.
void _openParkingShop() {
    shopOpenSession(STOCK + (gameFlagGetNibble(GAME_FLAG_MEMO_CALL_MADE) ? 1 : 0) +
                    (gameFlagGetNibble(GAME_FLAG_STERILIZATION_SOLDIER_SCENE) == 2 ? 2 : 0));
}
// Gives 0x30 or 0x31. The parking place's shop counts from the same STOCK, so a change to that
// constant moves both.
void _openHeliportShop() {
    shopOpenSession(STOCK + (_isOtherVariant() ? 1 : 0));
}
// A script passes one argument along, here the caption's number; the second one of capRunCommand
// is therefore fixed at 0.
void _runCaptionCommand(s32 command) {
    capRunCommand(command, 0);
}
/// He introduces himself no more.
void _haveMet() {
    gameFlagSetNibble(GAME_FLAG_HELIPORT_SHOP_INTRODUCED, 1);
}
// The talks choose between two finished scripts, but the shop has one script for both variants. It
// therefore picks file 2 or 1 as its first step, before scriptCaptions, and goes back with
// scriptCaptionFileBack.
void _useHeliportCaptions() {
    scriptUseCaptionFile(scriptFileAndLetters(_isOtherVariant() ? 2 : 1, 832, 0));
}

// A macro, because it has to put several commands into the middle of an array, which one function
// call can't. `goodbye` is the caption he ends with: 52 at the heliport, 29 in the parking place.
#define SHOP_OPENS(soldier, open, goodbye)                                                                   \
    scriptWait(4), scriptRun(open), scriptWait(1), scriptRun(_runCaptionCommand, goodbye), _talks(soldier),  \
        scriptPause(), scriptWait(3), scriptCommand(soldier, LOOK_AWAY)

// clang-format off
EvsCommand _gHeliportShop[] = {
    scriptRun(_useHeliportCaptions), scriptCaptions(50), scriptAddClips(PLAYER, &_gHers),
    sheIdles(), scriptCommand(SHOPKEEPER, LOOK_AT_HER), _talks(SHOPKEEPER),
    scriptPause(), she(SHE_REPLIES), scriptPause(), _talks(SHOPKEEPER), scriptPause(),
    SHOP_OPENS(SHOPKEEPER, _openHeliportShop, 52), scriptRun(_haveMet), scriptCaptionFileBack(),
    scriptLetGo(), scriptEnd(),
};
// Caption 51 takes the place of 50, she gives no reply, and the flag of the introduction is left
// alone.
EvsCommand _gHeliportShopAgain[] = {
    scriptRun(_useHeliportCaptions), scriptCaptions(51), scriptAddClips(PLAYER, &_gHers),
    sheIdles(), scriptCommand(SHOPKEEPER, LOOK_AT_HER), _talks(SHOPKEEPER),
    scriptPause(), SHOP_OPENS(SHOPKEEPER, _openHeliportShop, 52), scriptCaptionFileBack(), scriptLetGo(),
    scriptEnd(),
};
// Neither of the parking place's scripts switches the caption file, so neither has one to put
// back.
EvsCommand _gParkingShop[] = {
    scriptCaptions(24), scriptAddClips(PLAYER, &_gHers), sheIdles(),
    scriptCommand(PARKING, LOOK_AT_HER), _talks(PARKING), scriptPause(),
    SHOP_OPENS(PARKING, _openParkingShop, 29), scriptLetGo(), scriptEnd(),
};
/// What has happened meanwhile, before he sells.
template <s32 SEQUENCE> EvsCommand _gParkingRemark[] = {
    scriptCaptions(SEQUENCE), scriptAddClips(PLAYER, &_gHers), sheIdles(),
    scriptCommand(PARKING, LOOK_AT_HER), _talks(PARKING), scriptPause(), she(SHE_REPLIES), _replies(PARKING),
    scriptPause(), SHOP_OPENS(PARKING, _openParkingShop, 29), scriptLetGo(), scriptEnd(),
};
// clang-format on

} // namespace

// Four captions in a row belong to him: 10 to 13 of file 1, or 34 to 37 of file 2. Both variants
// share one counter.
void actor161500StartSoldierBTalkA() {
    talkGoOn(GAME_FLAG_SOLDIER_B_TALK_COUNT_A,
             _isOtherVariant() ? _gTalks<2, 34, TALKER_A> : _gTalks<1, 10, TALKER_A>);
}

// His captions follow directly on the other talker's: 14 to 17, or 38 to 41.
void actor161500StartSoldierBTalkB() {
    talkGoOn(GAME_FLAG_SOLDIER_B_TALK_COUNT_B,
             _isOtherVariant() ? _gTalks<2, 38, TALKER_B> : _gTalks<1, 14, TALKER_B>);
}

void actor161500StartSoldierBShopConversation() {
    evsStartScript(gameFlagGetNibble(GAME_FLAG_HELIPORT_SHOP_INTRODUCED) ? _gHeliportShopAgain
                                                                         : _gHeliportShop,
                   EVENT_SCRIPT_HUD_HIDE_RESTORE);
}

void actor161500StartSoldierBRemark() {
    // The flag names the remark that is due, and each row names the one after it. From 1 he says
    // 25 and the flag becomes 3; next time he says 27 and it becomes 0, after which he just sells.
    constexpr s32 TOBRIN_LEAVES = 4, TOBRIN_HAS_LEFT = 5;
    enum Remark : s32 { NONE, STERILIZED_BOTH, STERILIZED_HER, FOLLOWS_UP, VISITOR_LEFT };
    // The rows stand in the order of Remark, because the flag is used as the index.
    const struct {
        EvsCommand* script;
        s32 next;
    } remarks[] = {
        {_gParkingShop, NONE},       {_gParkingRemark<25>, FOLLOWS_UP}, {_gParkingRemark<26>, FOLLOWS_UP},
        {_gParkingRemark<27>, NONE}, {_gParkingRemark<28>, NONE},
    };
    s32 remark = gameFlagGetNibble(GAME_FLAG_PARKING_SOLDIER_REMARK);
    // The visitor's leaving goes before everything but the two sterilization remarks, which are
    // said first. It then still stands at 4 and is taken up on a later visit.
    if (remark != STERILIZED_BOTH && remark != STERILIZED_HER &&
        gameFlagGetNibble(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS) == TOBRIN_LEAVES) {
        // Moved on to 5 at once, so that this remark is chosen a single time.
        gameFlagSetNibble(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS, TOBRIN_HAS_LEFT);
        remark = VISITOR_LEFT;
    }
    // A nibble can hold up to 15, but there are five rows: with a higher value nothing starts and
    // the flag stays as it is.
    if (remark < std::ssize(remarks)) {
        gameFlagSetNibble(GAME_FLAG_PARKING_SOLDIER_REMARK, remarks[remark].next);
        evsStartScript(remarks[remark].script, EVENT_SCRIPT_HUD_HIDE_RESTORE);
    }
}
