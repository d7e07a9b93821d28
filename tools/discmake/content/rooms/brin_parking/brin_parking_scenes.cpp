// What is said and done in the car park: before Kesra goes to the tower, and once she is back.
#include "discmake/content/rooms/brin_parking/brin_parking_plan.h"
#include "discmake/content/rooms/kit/agency_talks.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/room_script.h"
#include "discmake/content/rooms/kit/telephone_calls.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "shared/figures/figure.h"
#include "stages/meridane/meridane_areas.h"

#include <utility>

namespace {

using namespace agency_talks;
using namespace car_park_plan;

// The rows of `_addFigures` counted from 0, not their entry ids, which are 1 and 2.
constexpr s32 TOBRIN = 0, PELL = 1; // by placement

// Beginnings of the scripts' names. They differ by the underscore before the g, so a script told
// under the wrong one gets another name.
const std::string OWN = "room/brin_parking/_gBrinParking", SHARED = "room/brin_parking/gBrinParking";

// --- Their clips

enum TobrinClip : s32 {
    // A clip without a number follows the one before it: WALKS is 2, TALKS 6, LOWERS_SIGN 18.
    // Putting a name in between shifts those after it up to the next number.
    RESTS = 1,
    WALKS,
    ASKS_WHERE_TO = 5,
    TALKS,
    EXPLAINS_AGAIN = 8,
    STARTS_CAR = 15,
    HOLDS_SIGN = 17,
    LOWERS_SIGN,
    IS_UPSET = 28,
    JOKES,
    SPEAKS_LOW = 34,
};
// The talks below end with PELL_RESTS, but for the one that only sets her pose.
enum PellClip : s32 { PELL_STANDS = 1, PELL_BEGINS, PELL_TALKS, PELL_IS_DONE, PELL_RESTS };
constexpr s32 STANDS = 1;
/// From 48 on they are the car park's own: three in the talks before the tower, and others after it.
enum KesraEarlyClip : s32 { LISTENS_EARLY = 48, TALKS_EARLY, AGREES_EARLY };
// Shares its first numbers with the early clips: 48 is in both lists. Scripts that play clips from
// either list therefore have `kesraLearns` before the first of them.
enum KesraClip : s32 {
    LISTENS = 48,
    WATCHES_TAILGATE = 51,
    COMES_NEARER,
    READS_SIGN,
    OBJECTS,
    FROWNS,
    LOOKS_UP = 57,
    WAVES_IT_AWAY = 61,
    IS_ON_HER_WAY = 63,
    SPEAKS,
    REPLIES = 66,
    AGREES = 68,
    GETS_IN = 70,
};
constexpr s32 EARLY_CLIPS = 4, ALL_CLIPS = 25;

/// What ends her head's turn to Tobrin.
constexpr s32 HEAD_IS_FREE = 2;

// PAUSE stands once for each text that a scene waits for. LET_GO gives her back to the player, so
// it comes near the end of a script, when everybody is in place.
const EvsCommand PAUSE = scriptPause(), LET_GO = scriptTellPlayer(GAME_ACTOR_MESSAGE_END_SCRIPTED);

ToldCommand _he(TobrinClip clip) {
    return actorPlays(TOBRIN, clip);
}
// The same name as the caption helper below; a clip or a text decides which is meant.
ToldCommand _pell(PellClip clip) {
    return actorPlays(PELL, clip);
}
ToldCommand _she(s32 clip) {
    return kesraPlays(clip);
}
ToldCommand _view(View view) {
    return scriptView(view);
}
enum TobrinOrder : u16 { SHOWS_SIGN, HIDES_SIGN, LOOKS_AT_HER, LOOKS_AWAY };
// Sends him one of the orders above, together with the number of this area.
ToldCommand _order(TobrinOrder what) {
    return actorObeys(TOBRIN, {.context = {.bytes = {1, area::BrinParking}}, .command = what});
}
// Sets him at once to his usual place, without a walk.
ToldCommand _heIsThere() {
    return actorStandsAt(TOBRIN, TOBRIN_AT, FACING_WEST);
}
// The command brings its goal along as a record of its own: the place and the way he faces there.
ToldCommand _heWalksTo(PlanPoint at, s32 yaw) {
    return bringing(scriptTellActor(TOBRIN, ACTOR_MESSAGE_WALK_TO), sceneStand(at, yaw));
}
// Adds a second record to the walk: he plays WALKS on the way and then `then`. The clip's number
// has to fit into a byte.
ToldCommand _heWalksAnd(TobrinClip then, PlanPoint at, s32 yaw) {
    ToldCommand row = _heWalksTo(at, yaw);
    row.alsoBrought =
        discRecords<ActorMotionWalkAnim>({{.animationId = WALKS, .nextAnimId = static_cast<u8>(then)}});
    return row;
}
ToldCommand _sheIsBeforeHim() {
    return kesraStandsAt(BEFORE_TOBRIN, FACING_EAST);
}

// --- What they say. The numbers are the code's, but for those that scripts name.

CaptionText _pell(std::string_view text, u8 key = 0) {
    // `key` tells the texts of one caption apart. It matters for the prizes, which share a
    // caption; the others leave it at 0.
    return {.text = text, .key = key, .speaker = CAPTION_PELL};
}
/// It goes on when she has answered: by three numbers from `first` on.
Texts _asked(std::string_view question, u8 first) {
    // `first` must be the number of the first answer in the question's brackets, and the answers
    // must be three in a row. \"[4:Not yet] [5:To the desert] [6:To the shooting gallery]\" goes
    // with 4 and gives the keys 4, 5 and 6.
    Texts texts = {tobrin(question)};
    for (u8 key = first; key != first + 3; key++) {
        texts.push_back({.text = "", .key = key, .cue = 1});
    }
    return texts;
}
// Grows the list as far as it is needed, so captions may be said in any order and numbers left out
// stay as entries without texts. Saying a number twice replaces its texts.
void _say(std::vector<CaptionCommand>& captions, size_t number, Texts texts) {
    if (captions.size() <= number) {
        captions.resize(number + 1);
    }
    captions[number].texts = std::move(texts);
}

/// Of the room's own file, for after the tower.
enum Caption : u8 {
    // These numbers count within the room's own file only. The early captions use some of them
    // again: 9 is the arrival here, and Pell's question there.
    PELL_GREETS = 2,
    PELL_SAYS_GOODBYE,
    PELL_ASKS,
    ARRIVAL = 9,
    FIRST_TALK,
    SECOND_TALK,
    WHERE_TO,
    SHE_STAYS,
    TO_DESERT,
    TO_GALLERY,
    LAST_COMMAND = 18, // of those that the room answers
};
void _addCaptions(RoomPlan& room) {
    std::vector<CaptionCommand>& captions = room.captions;
    // Makes 19 entries at once, 0 to 18, though the last spoken caption is 15. The entries between
    // and after the spoken ones remain without texts.
    _say(captions, LAST_COMMAND, {});
    _say(captions, PELL_GREETS, {_pell("Kesra! You smell of smoke. Sit down. No,\nnot on the grenades.")});
    _say(captions, PELL_SAYS_GOODBYE, {_pell("Come back in one piece. I don't do\nreturns.")});
    _say(captions, PELL_ASKS, {_pell("Do you need anything for the desert?\n[1:Show me] [2:Not now]")});
    // Holds 27 texts, and the arrival's script has 27 PAUSEs, one for each in this order. A text
    // added or taken away here needs the same done there, or gestures and views slip against the
    // words.
    _say(captions, ARRIVAL,
         told({
             tobrin("Don't move. I want to finish the letters."),
             kesra("It says \"Kesrah\"."),
             tobrin("The H is silent."),
             kesra("There is nobody else down here, Tobrin."),
             tobrin("At the airport they always have a sign."),
             tobrin("It makes one feel expected."),
             kesra("I was expected on the roof, too."),
             tobrin("I heard. The whole night desk heard."),
             tobrin("They say it spoke."),
             kesra("It did. And it knew my name."),
             tobrin("All right. No more signs."),
             tobrin("I was proud of the K."),
             kesra("What did the laboratory find?"),
             tobrin("Sand. In the coat of every one of them."),
             kesra("Sand, on the ninetieth floor."),
             tobrin("From one dry lake, four hours from here.\nThey checked it twice."),
             tobrin("Why do you rub your neck?"),
             kesra("It's nothing."),
             tobrin("Nothing glows, these days."),
             kesra("It helped me up there. That's all I know."),
             tobrin("Then don't tell the laboratory. They'd keep\nyou."),
             kesra("You have packed my car."),
             tobrin("Water, a map, a spare wheel. And a book,\nin case you win early."),
             kesra("I never do."),
             tobrin("I know. I've read it twice."),
             tobrin("Pell has packed for you, too. She has\nopinions."),
             kesra("I'll hear them, and then I drive."),
         }));
    _say(captions, FIRST_TALK,
         told({tobrin("Four hours of road, and one radio station.\nIt plays accordion.")}));
    _say(captions, SECOND_TALK, told({tobrin("I've filled her up. Tell me when you're\nready.")}));
    // The answers lead to the three captions after it: 4 to SHE_STAYS, 5 to TO_DESERT, 6 to
    // TO_GALLERY.
    _say(captions, WHERE_TO,
         _asked("Where to?\n[4:Not yet] [5:To the desert]\n[6:To the shooting gallery]", 4));
    _say(captions, SHE_STAYS, told({tobrin("I'm in no hurry. The sand isn't, either.")}));
    _say(captions, TO_DESERT, told({tobrin("Belt on. She pulls to the left.")}));
    _say(captions, TO_GALLERY, told({tobrin("It's twenty steps, but fine.")}));
}

/// Of the first file, for before the tower.
enum EarlyCaption : u8 {
    // Counting goes on from 6, so the last is 14 and the list gets 15 entries, of which 0 to 5
    // stay without texts.
    EARLY_PELL_GREETS = 6,
    EARLY_PELL_THANKS,
    EARLY_PELL_TALKS,
    EARLY_PELL_ASKS,
    EARLY_PELL_SAYS_GOODBYE,
    EARLY_WHERE_TO,
    EARLY_SHE_STAYS,
    EARLY_TO_TOWER,
    EARLY_TO_GALLERY,
};
std::vector<CaptionCommand> _earlyCaptions() {
    std::vector<CaptionCommand> captions;
    _say(captions, EARLY_PELL_GREETS, {_pell("Mind the cable. And the other cable.")});
    _say(captions, EARLY_PELL_THANKS, {_pell("The shutter is never locked. Come back.")});
    _say(captions, EARLY_PELL_TALKS, {_pell("Tobrin ran past me to the van. He says it\nneeds warming up.")});
    _say(captions, EARLY_PELL_ASKS,
         {_pell("What can I do for you?\n[6:I'm buying] [7:What's new?]\n[8:Nothing]")});
    _say(captions, EARLY_PELL_SAYS_GOODBYE, {_pell("You only came to see my face. I'm touched.")});
    // Its answers are 1 to 3 and so have other keys than the later question's 4 to 6.
    _say(captions, EARLY_WHERE_TO,
         _asked("Hop in. Where to?\n[1:Not yet] [2:To the tower]\n[3:To the shooting gallery]", 1));
    _say(captions, EARLY_SHE_STAYS, told({tobrin("Take your time. They pay me for the night.")}));
    _say(captions, EARLY_TO_TOWER,
         told({tobrin("They have closed the streets. I know one\nthat doesn't know it yet.")}));
    _say(captions, EARLY_TO_GALLERY, told({tobrin("Once more with the wooden ones? Good.")}));
    return captions;
}

/// Of the second file: what she has won in the shooting gallery.
std::vector<CaptionCommand> _prizeCaptions() {
    // Again numbers of their own, from 1 to 8, in a third list.
    enum PrizeCaption : u8 { EARLY_ASK = 1, HEARD, LATER, TAKEN, PRIZE, ASK, HEAR, LEFT };
    // In the order of PRIZES in `_addThings`: the rounds first, the holster last. The position
    // becomes the key.
    constexpr std::string_view PRIZES[] = {"Fifty rounds that open like a flower.",
                                           "A drip. It tastes as it looks.", "Goggles, hardly scratched.",
                                           "A lipstick. Don't ask who chose it.",
                                           "And a shoulder holster, for the best of\nthem all."};
    std::vector<CaptionCommand> captions;
    _say(captions, EARLY_ASK,
         {_pell("Tobrin left something here that you have\nwon.\n[1:What is it?] [2:Later]")});
    _say(captions, HEARD, {_pell("All yours. I keep it until you want it.")});
    _say(captions, LATER, {_pell("It won't run away.")});
    _say(captions, TAKEN, {_pell("I'll send it ahead to the desert, in a\nstrongbox. Your key fits.")});
    Texts prizes;
    // All five become texts of the single caption PRIZE, with keys 0 to 4, so that one can be
    // picked by its key.
    for (u8 prize = 0; prize != std::size(PRIZES); prize++) {
        prizes.push_back(_pell(PRIZES[prize], prize));
    }
    // `prizes` is handed over here and must not be used afterwards.
    _say(captions, PRIZE, std::move(prizes));
    _say(captions, ASK,
         {_pell("Your prizes are still here.\n[1:What are they?] [3:I'll take them]\n[4:Keep them]")});
    _say(captions, HEAR, {_pell("Let me see. There is...")});
    _say(captions, LEFT, {_pell("Then I'll wear them myself.")});
    return captions;
}

// --- From one half to the other

void _addWays(RoomPlan& room) {
    // FIRST and SECOND are the room's states, and so also decide which lamps burn. FADE is both
    // the length of a fade and the wait for it; with a shorter wait one would see her jump.
    constexpr s32 FIRST = 1, SECOND = 2, FADE = 10;
    // The wall between the halves is whole, so she is set down behind it while the picture is
    // dark. The order matters: fade out and wait, then place, state and view, and only then the
    // light again. LET_GO comes last so that she cannot move before that.
    tellScript(room, OWN + "SelectRoom2Script",
               {kesraPlays(STANDS), leftOut(), scriptFadeOut(FADE), scriptWait(FADE),
                kesraStandsAt(BEHIND_SHUTTER, FACING_EAST), calls(SECOND), _view(VIEW_SHOP_DOOR),
                scriptWait(FADE), scriptFadeBack(FADE), LET_GO, scriptEnd()});
    // The way back, in the same order, with the first state and the view that belongs to
    // BEFORE_SHUTTER.
    tellScript(room, OWN + "SelectRoom1Script",
               {kesraPlays(STANDS), scriptFadeOut(FADE), scriptWait(FADE),
                kesraStandsAt(BEFORE_SHUTTER, FACING_WEST), calls(FIRST), _view(VIEW_SHUTTER),
                scriptWait(FADE), scriptFadeBack(FADE), LET_GO, scriptEnd()});
}

// --- Before the tower

constexpr s32 SHOP_OF_AGENCY = 16;
constexpr s32 ROOMS_TEXTS = 0;
constexpr s32 STILL_FRAMES = 0, FADE_FRAMES = 20;
// The film's number within this room, handed over after the fade: 0 for the tower, 1 for the
// desert.
enum Drive : s32 { DRIVE_TO_TOWER, DRIVE_TO_DESERT };

// Pell's four early scripts. They have no PAUSE: her gestures are timed by waits and do not depend
// on how long a text is read. They do not use LET_GO either.
void _addEarlyPell(RoomPlan& room) {
    const ToldCommand learns = kesraLearns(EARLY_CLIPS), listens = kesraPlays(LISTENS_EARLY);
    // She begins after 10 and rests again 40 later, so the whole takes 50.
    tellScript(room, SHARED + "PellShopTalkScript",
               {learns, listens, _pell(PELL_RESTS), scriptWait(10), _pell(PELL_BEGINS), scriptWait(40),
                _pell(PELL_RESTS), scriptEnd()});
    // The shop is called before the gestures, which then take another 65: 5, 30 and 30.
    tellScript(room, SHARED + "PellOpenShopScript",
               {learns, calls(SHOP_OF_AGENCY), scriptWait(5), listens, _pell(PELL_TALKS), scriptWait(30),
                actorPlays(PELL, PELL_IS_DONE), scriptWait(30), actorPlays(PELL, PELL_RESTS, 12),
                scriptEnd()});
    tellScript(room, SHARED + "PellShopReplyScript",
               {learns, listens, _pell(PELL_TALKS), scriptWait(50), _pell(PELL_IS_DONE), scriptWait(30),
                _pell(PELL_RESTS), scriptEnd()});
    tellScript(room, SHARED + "PellShopFarewellScript",
               {learns, listens, _pell(PELL_TALKS), scriptWait(20), _pell(PELL_IS_DONE), scriptWait(30),
                actorPlays(PELL, PELL_RESTS, 12), scriptEnd()});
}

// The menu and the scripts for its three answers. The menu turns his head to her and takes
// VIEW_TOBRIN. An answer that stays in the room has to undo both; the two departures end in the
// dark and need not.
void _addEarlyTobrin(RoomPlan& room) {
    const ToldCommand learns = kesraLearns(EARLY_CLIPS);
    // Ends at the PAUSE with the question still open and without LET_GO, as one of the scripts
    // below goes on from here.
    tellScript(room, OWN + "ShopDepartureMenuScript",
               {calls(), learns, _order(LOOKS_AT_HER), _view(VIEW_TOBRIN), scriptCaptions(EARLY_WHERE_TO),
                kesraPlays(LISTENS_EARLY), _he(ASKS_WHERE_TO), PAUSE, scriptEnd()});
    // Undoes the menu: her head is freed, he looks away, and the view is again that of the place
    // where she stands.
    tellScript(room, OWN + "ShopStayScript",
               {learns, calls(EARLY_SHE_STAYS), kesraPlays(AGREES_EARLY), _he(STARTS_CAR), PAUSE,
                calls(HEAD_IS_FREE), kesraPlays(AGREES_EARLY), _order(LOOKS_AWAY), _view(VIEW_EAST),
                scriptEnd()});
    // The words are finished first, at the PAUSE. Then the picture fades and the wait lasts as
    // long as the fade, so the drive is called only when it is dark.
    tellScript(room, OWN + "ShopDepartForMeridaneScript",
               {learns, calls(EARLY_TO_TOWER), _he(STARTS_CAR), PAUSE, calls(STILL_FRAMES),
                scriptFadeOut(FADE_FRAMES), scriptWait(FADE_FRAMES), calls(ROOMS_TEXTS),
                calls(DRIVE_TO_TOWER), scriptWait(4), calls(), scriptEnd()});
    // Needs no film: after the fade it calls the other area.
    tellScript(room, OWN + "ShopDepartForShootingGalleryScript",
               {learns, calls(EARLY_TO_GALLERY), _he(STARTS_CAR), PAUSE, scriptFadeOut(FADE_FRAMES),
                scriptWait(FADE_FRAMES), calls(STILL_FRAMES), scriptWait(2), calls(area::BrinShootingGallery),
                scriptEnd()});
}

// --- After it: she comes from the office

void _addArrival(RoomPlan& room) {
    // What the calls in the two scripts below hand over. HAS_ARRIVED is called last in both, after
    // she has been let go.
    constexpr s32 PANEL = 0, STANDS_IN_WAY = 0, HAS_ARRIVED = 1;
    // Where he kneels to nothing but his letters at first: 500 west of his usual place and still
    // within the fence. From there he walks to TOBRIN_AT with the sign.
    constexpr PlanPoint BESIDE_VAN = {-50, 1550};
    // Comes before the first of her clips in the scene, which are among the later ones.
    const ToldCommand learns = kesraLearns(ALL_CLIPS);
    // Where the tailgate hangs: at the van's back, in its middle. Heights are negative upwards, so
    // -1850 + 60 = -1790 is the underside of the roof, which is 60 thick.
    room.tables[OWN + "CutsceneModelPlacement"] = discRecords<ActorTransform>(
        {{{static_cast<s32>(VAN_BACK), -static_cast<s32>(VAN_TOP) + 60, static_cast<s32>(VAN_Z), 0},
          {0, FACING_WEST, 0, 0}}});
    tellScript(room, SHARED + "ArrivalConversationScript",
               {calls(),
                learns,
                kesraStandsAt(AT_PASSENGERS_DOOR, FACING_NORTH),
                _view(VIEW_TAILGATE),
                actorStandsAt(TOBRIN, BESIDE_VAN, FACING_WEST),
                actorStandsAt(PELL, PELL_AT, FACING_WEST),
                _order(SHOWS_SIGN),
                _pell(PELL_RESTS),
                scriptHideWeapons(SCRIPT_PLAYERS),
                scriptCaptions(ARRIVAL),
                calls(PANEL),
                _she(WATCHES_TAILGATE),
                PAUSE, // the sign has a mistake
                _view(VIEW_BOTH),
                calls(PANEL),
                kesraStandsAt({BEFORE_TOBRIN.x, BEFORE_TOBRIN.z - 200}, FACING_EAST),
                _she(COMES_NEARER),
                PAUSE,
                _heWalksAnd(HOLDS_SIGN, TOBRIN_AT, FACING_WEST), // so that one can read it
                PAUSE,
                _she(READS_SIGN),
                _view(VIEW_KESRA),
                PAUSE,
                _she(OBJECTS),
                _he(IS_UPSET),
                _heIsThere(),
                _view(VIEW_BOTH), // the sign may still hide his face
                PAUSE,
                PAUSE,
                _she(FROWNS),
                _view(VIEW_KESRA),
                PAUSE,
                _he(RESTS),
                _view(VIEW_BOTH), // the sign hides his face in the other one
                _he(SPEAKS_LOW),
                PAUSE,
                _she(LISTENS),
                PAUSE,
                _view(VIEW_KESRA),
                PAUSE,
                _sheIsBeforeHim(),
                _she(LISTENS),
                _he(HOLDS_SIGN),
                _view(VIEW_BOTH),
                PAUSE,
                _sheIsBeforeHim(),
                _he(LOWERS_SIGN),
                _she(LOOKS_UP),
                _order(LOOKS_AT_HER),
                _view(VIEW_BOTH),
                PAUSE, // from here on whoever speaks moves, and the other one listens
                _order(HIDES_SIGN),
                _she(SPEAKS),
                _he(RESTS),
                PAUSE,
                _she(LISTENS),
                _he(RESTS),
                PAUSE,
                _she(REPLIES),
                _he(RESTS),
                PAUSE,
                _she(LISTENS),
                PAUSE,
                _she(LISTENS),
                _he(JOKES),
                PAUSE,
                _she(SPEAKS),
                _he(RESTS),
                PAUSE,
                PAUSE,
                _she(REPLIES),
                _he(RESTS),
                PAUSE,
                _she(LISTENS),
                _he(RESTS),
                _she(LISTENS),
                PAUSE,
                _he(SPEAKS_LOW),
                _she(LISTENS),
                kesraStandsAt({BEFORE_TOBRIN.x + 100, BEFORE_TOBRIN.z}, FACING_EAST),
                _she(SPEAKS),
                _he(RESTS),
                PAUSE,
                _she(LISTENS),
                _she(LISTENS),
                actorStandsAt(TOBRIN, {TOBRIN_AT.x - 50, TOBRIN_AT.z}, FACING_WEST),
                _he(RESTS),
                _he(TALKS),
                PAUSE,
                _he(RESTS),
                _sheIsBeforeHim(),
                _she(GETS_IN),
                _heIsThere(),
                _she(WAVES_IT_AWAY),
                PAUSE,
                kesraPlays(STANDS),
                _he(TALKS),
                PAUSE,
                kesraPlays(STANDS),
                PAUSE,
                _she(LISTENS),
                _he(RESTS),
                _she(IS_ON_HER_WAY),
                PAUSE,
                calls(HEAD_IS_FREE),
                calls(HEAD_IS_FREE),
                calls(STANDS_IN_WAY),
                _heWalksAnd(RESTS, TOBRIN_AT, FACING_WEST),
                _order(LOOKS_AWAY),
                _view(VIEW_EAST),
                scriptRestoreWeapons(SCRIPT_PLAYERS),
                scriptWait(10),
                LET_GO,
                calls(HAS_ARRIVED),
                scriptEnd()});
    // Must leave the room as the whole scene does, from whatever point it is broken off. So it
    // cleans up first, gives back the weapons, frees her head, hides the sign, which may still be
    // shown, and puts both where the scene would have left them. Whatever is changed at the end of
    // the arrival has to be changed here too.
    tellScript(room, SHARED + "ArrivalSkipScript",
               {scriptCleanUp(), _view(VIEW_EAST), scriptRestoreWeapons(SCRIPT_PLAYERS), calls(PANEL),
                calls(HEAD_IS_FREE), calls(STANDS_IN_WAY), _sheIsBeforeHim(), _heIsThere(),
                _order(HIDES_SIGN), _heWalksAnd(RESTS, TOBRIN_AT, FACING_WEST), _order(LOOKS_AWAY),
                scriptWait(10), LET_GO, calls(HAS_ARRIVED), scriptEnd()});
    // Only puts Tobrin and Pell in their places, without words. It neither moves her nor touches
    // the view, and it does not report the arrival again.
    tellScript(room, SHARED + "ArrivalRoomEntryScript",
               {_heIsThere(), _order(HIDES_SIGN), _heWalksAnd(RESTS, TOBRIN_AT, FACING_WEST),
                actorStandsAt(PELL, PELL_AT, FACING_WEST), _pell(PELL_RESTS), scriptEnd()});
}

// --- Whenever she asks him later

ToldCommand _callsCaption(Caption caption) {
    // The number goes into the upper half of the value: FIRST_TALK, 10, becomes 655360. The early
    // scripts call their captions without this shift.
    return calls(caption << 16);
}

void _addLaterTalks(RoomPlan& room) {
    const ToldCommand learns = kesraLearns(ALL_CLIPS);
    // For captions of a single text, since there is one PAUSE. Afterwards her head is freed, she
    // is let go, and he rests.
    const auto talk = [&](const std::string& name, Caption caption) {
        tellScript(room, SHARED + name,
                   {calls(), learns, _callsCaption(caption), _she(SPEAKS), _he(EXPLAINS_AGAIN), PAUSE,
                    calls(HEAD_IS_FREE), LET_GO, _he(RESTS), scriptEnd()});
    };
    // The two talks differ only in their caption.
    talk("FirstFollowupScript", FIRST_TALK);
    talk("SecondFollowupScript", SECOND_TALK);
    // Works as the early menu does, but also sets her before him first. It ends at the PAUSE, and
    // the answer's script goes on.
    tellScript(room, OWN + "DeparturePromptScript",
               {calls(), learns, _order(LOOKS_AT_HER), calls(ROOMS_TEXTS), _view(VIEW_TOBRIN),
                scriptCaptions(WHERE_TO), kesraStandsAt(BEFORE_TOBRIN, FACING_EAST), _she(SPEAKS),
                _he(ASKS_WHERE_TO), PAUSE, scriptEnd()});
    // As in the early one, his look and the view are put back, since the game goes on in the room.
    tellScript(room, OWN + "StayReplyScript",
               {learns, _callsCaption(SHE_STAYS), _she(AGREES), _he(STARTS_CAR), PAUSE, calls(HEAD_IS_FREE),
                _she(AGREES), _order(LOOKS_AWAY), _view(VIEW_EAST), calls(ROOMS_TEXTS), scriptEnd()});
    // Once the words are finished one sees them leave: she is set at the passenger's door, and he
    // walks to a place behind the van, still inside the fence, whose line is at z 620. The wait of
    // 30 gives him time for it before the fade begins. The film is called after the fade's own
    // wait, in the dark.
    tellScript(room, OWN + "SaltreachDepartureScript",
               {learns, _callsCaption(TO_DESERT), _she(GETS_IN), _he(STARTS_CAR), PAUSE, calls(HEAD_IS_FREE),
                kesraStandsAt(AT_PASSENGERS_DOOR, FACING_NORTH), _heWalksTo({900, 700}, FACING_EAST),
                _order(LOOKS_AWAY), _view(VIEW_TAILGATE), scriptWait(30), calls(STILL_FRAMES),
                scriptFadeOut(FADE_FRAMES), scriptWait(FADE_FRAMES), calls(ROOMS_TEXTS),
                calls(DRIVE_TO_DESERT), scriptWait(4), calls(), scriptEnd()});
    // Nobody has to be seen getting in, so the view stays as the menu left it.
    tellScript(room, OWN + "ShootingGalleryDepartureScript",
               {learns, _callsCaption(TO_GALLERY), _she(AGREES), _he(RESTS), _he(STARTS_CAR), PAUSE,
                calls(HEAD_IS_FREE), calls(STILL_FRAMES), scriptFadeOut(FADE_FRAMES),
                calls(area::BrinShootingGallery), calls(ROOMS_TEXTS), scriptEnd()});
}

void _addLaterPell(RoomPlan& room) {
    // After the tower she just stands while Pell speaks, where the early scripts let her listen.
    const ToldCommand learns = kesraLearns(ALL_CLIPS), waits = kesraPlays(STANDS);
    // Ends while Pell still talks. The two scripts below bring her back to rest.
    tellScript(
        room, OWN + "PellTalkPoseScript",
        {learns, waits, _pell(PELL_STANDS), scriptWait(10), _pell(PELL_TALKS), scriptWait(40), scriptEnd()});
    // Calls the shop with the same number as before the tower, and again ahead of the gestures.
    tellScript(room, OWN + "PellShopSessionScript",
               {learns, calls(SHOP_OF_AGENCY), scriptWait(5), waits, _pell(PELL_BEGINS), scriptWait(30),
                _pell(PELL_IS_DONE), scriptWait(30), _pell(PELL_RESTS), scriptEnd()});
    tellScript(room, OWN + "PellShopDeclineScript",
               {learns, waits, _pell(PELL_BEGINS), scriptWait(20), _pell(PELL_IS_DONE), scriptWait(30),
                _pell(PELL_RESTS), scriptEnd()});
}

} // namespace

// Fills in the texts and the scripts; `_carPark` calls it after the things and figures are set.
// The scripts name figures, views and places by the constants they share with the plan, so both
// have to change together.
void car_park_plan::addScenes(RoomPlan& room) {
    _addCaptions(room);
    // Three files besides the room's own captions: before the tower, the prizes, and the
    // telephone. Each counts its captions for itself. The first two have their letters at
    // different places, which also differ from the plan's `spritesAt`. The list is assigned as a
    // whole, so further files belong in here.
    room.captionFiles = {{.captions = _earlyCaptions(), .lettersAt = {320, 256}},
                         {.captions = _prizeCaptions(), .lettersAt = {704, 0}},
                         {.captions = telephoneCalls(
                              CallsOf::TOWER, {.view = VIEW_CALL, .saves = 4, .thing = THING_TELEPHONE})}};
    _addWays(room);
    _addEarlyPell(room);
    _addEarlyTobrin(room);
    _addArrival(room);
    _addLaterTalks(room);
    _addLaterPell(room);
}
