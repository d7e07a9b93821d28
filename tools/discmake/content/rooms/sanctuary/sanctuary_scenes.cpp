// What happens in the sanctuary, scene by scene, and what is said there.
#include "discmake/content/rooms/kit/room_script.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/sanctuary/sanctuary_plan.h"
#include "main/models/angles.h"
#include "shared/figures/figure.h"

using namespace sanctuary_plan;

namespace {

// Turns the sanctuary's scenes into lists of commands and their spoken lines into captions, and
// puts both into the room's plan through addScenes. A script opens its captions by number, so the
// two halves meet in the Caption values and in the order of pauses and cues: a line added to one
// has to be matched in the other. A script with Skip in its name cleans up first and, for the
// arrival, sets figures, weapons and view as the full scene leaves them. The names of all scripts
// begin with this prefix.
const std::string SANCTUARY = "room/meridane_sanctuary/_gMeridaneSanctuary";

// The first argument of actorPlays, actorStandsAt and scriptActorShown. It also decides which enum
// of clips fits: 3 is LIES for Orsk but AIMS for Ostrane.
constexpr s32 OSTRANE = 0, ORSK = 1; // placements

/// From 47 on they are the room's own.
enum KesraClip : s32 {
    STANDS = 1,
    STARTS_BACK = 47,
    KNEELS,
    // The explicit 51 skips 49 and 50, so LISTENS, NODS and RISES are 52 to 54. A name put in
    // between would shift those after it to other clips.
    SPEAKS = 51, // the two before it are those with which she stands in the cafeteria
    LISTENS,
    NODS,
    RISES,
};
enum OrskClip : s32 { IS_AMBUSHED = 1, FALLS, LIES, LOOKS_UP, ANSWERS, HAS_ANSWERED };
enum OstraneClip : s32 { STRIKES = 1, TURNS, AIMS, FLEES };

const EvsCommand SHE_IS_FREE = scriptLetGo(), CLEAN_UP = scriptCleanUp();
// KNEELS_AT is 650 from ORSK_AT in x and 550 in z, so she kneels some 850 units from him. RISES_AT
// is farther off, and both the full arrival and its skip leave her there.
constexpr PlanPoint ENTERS = {-6900, -1500}, KNEELS_AT = {-6950, -2750}, RISES_AT = {-7400, -2500};

/// Of a view that shows the mosaic's wall.
ToldCommand _wall(View view, bool isBroken) {
    // The shift binds before the or: the low byte holds the view and bit 8 the state of the wall.
    // VIEW_MOSAIC is sent as 16 while whole and as 272 once broken.
    return calls(view | isBroken << 8);
}

// Builds the list in three parts, the fight, three rounds of question and answer, and the
// farewell, then stores it beside its shorter skip script.
void _addArrival(RoomPlan& room) {
    const EvsCommand bursts = scriptTell(GAME_TASK_SLOT_ROOM_EFFECT, MOSAIC_MESSAGE_START);
    const ToldCommand listens = kesraPlays(LISTENS), hasAnswered = actorPlays(ORSK, HAS_ANSWERED),
                      lies = actorPlays(ORSK, LIES);
    // Weapons are hidden here and must be given back on both ways out, at the end of this script
    // and in the skip script. Both views of the wall are first told that it is whole. Later the
    // view that is not on show is broken first, then the burst starts, and after a wait of 1 the
    // wall on show follows. Ostrane is hidden only after the cut to the view from aside, 1 + 48 +
    // 30 = 79 after the burst.
    std::vector<ToldCommand> script = {scriptCaptions(CAPTION_ARRIVAL),
                                       actorStandsAt(ORSK, ORSK_AT, FACING_WEST),
                                       scriptHideWeapons(SCRIPT_PLAYERS),
                                       kesraPlays(STANDS),
                                       kesraLearns(9),
                                       leftOut(),
                                       scriptActorShown(OSTRANE, ACTOR_DRAW_SHOW),
                                       scriptActorShown(ORSK, ACTOR_DRAW_SHOW),
                                       scriptView(VIEW_FIGHT),
                                       _wall(VIEW_MOSAIC_ASIDE, false),
                                       _wall(VIEW_MOSAIC, false),
                                       actorPlays(ORSK, IS_AMBUSHED, 0),
                                       actorPlays(OSTRANE, STRIKES, 0),
                                       kesraStandsAt(ENTERS, FACING_SOUTH),
                                       scriptPause(),
                                       calls(),
                                       scriptPause(),
                                       actorPlays(ORSK, FALLS),
                                       actorPlays(OSTRANE, TURNS),
                                       scriptSound(0x510C000A),
                                       scriptPause(),
                                       actorPlays(OSTRANE, AIMS),
                                       scriptPause(),
                                       scriptWait(36), // Ostrane is seen as he threatens her
                                       scriptView(VIEW_MOSAIC),
                                       scriptWait(16),
                                       actorPlays(OSTRANE, FLEES),
                                       actorStandsAt(ORSK, ORSK_AT, FACING_WEST),
                                       kesraPlays(STARTS_BACK),
                                       _wall(VIEW_MOSAIC_ASIDE, true),
                                       bursts,
                                       scriptSound(0x510C0009),
                                       scriptWait(1),
                                       _wall(VIEW_MOSAIC, true),
                                       scriptWait(48),
                                       scriptView(VIEW_MOSAIC_ASIDE),
                                       scriptWait(30),
                                       scriptActorShown(OSTRANE, ACTOR_DRAW_HIDE),
                                       scriptView(VIEW_TALK),
                                       scriptPause(),
                                       kesraStandsAt(KNEELS_AT, FACING_SOUTH),
                                       kesraPlays(KNEELS),
                                       actorStandsAt(ORSK, ORSK_AT, FACING_WEST),
                                       actorPlays(ORSK, LOOKS_UP),
                                       scriptPause(),
                                       lies,
                                       listens,
                                       scriptView(VIEW_ORSK),
                                       kesraStandsAt(KNEELS_AT, 1700)};
    // One round for each question she asks and he answers, with two pauses each. In the captions
    // these are the pairs with cues 6 and 7, 8 and 9, 10 and 11. Another question there needs
    // another round here.
    for (s32 question = 0; question != 3; question++) {
        script.insert(script.end(), {kesraPlays(SPEAKS), scriptPause(), kesraPlays(LISTENS), listens,
                                     actorPlays(ORSK, ANSWERS), scriptPause(), hasAnswered, lies});
    }
    // The last exchange leaves the pattern, since she nods and rises instead of asking again. Her
    // place is set before RISES begins, and she is put there once more, facing south, before
    // control is given back.
    script.insert(script.end(),
                  {kesraPlays(SPEAKS), scriptPause(), kesraPlays(LISTENS, 20), scriptPause(),
                   kesraPlays(NODS), scriptPause(), kesraStandsAt(RISES_AT, FACING_EAST), kesraPlays(RISES),
                   hasAnswered, scriptPause(), lies, scriptRestoreWeapons(SCRIPT_PLAYERS),
                   scriptView(VIEW_NORTH), kesraPlays(STANDS), kesraStandsAt(RISES_AT, FACING_SOUTH),
                   SHE_IS_FREE, scriptEnd()});
    tellScript(room, SANCTUARY + "ArrivalScript", script);
    // The scene may be cut at any point, so nothing is taken for granted: Orsk is shown and laid
    // in his place even if he had not yet fallen, and Ostrane is hidden even if he had not yet
    // fled.
    tellScript(room, SANCTUARY + "ArrivalSkipScript",
               {CLEAN_UP, scriptActorShown(OSTRANE, ACTOR_DRAW_HIDE), scriptActorShown(ORSK, ACTOR_DRAW_SHOW),
                scriptRestoreWeapons(SCRIPT_PLAYERS), kesraPlays(STANDS),
                kesraStandsAt(RISES_AT, FACING_SOUTH), actorStandsAt(ORSK, ORSK_AT, FACING_WEST),
                actorPlays(ORSK, LIES, 0), scriptView(VIEW_NORTH), SHE_IS_FREE, scriptEnd()});
}

void _addTalks(RoomPlan& room) {
    // Orsk goes back to LIES before control returns, so that he lies as the arrival left him and
    // the talk can be had again.
    tellScript(room, SANCTUARY + "BlockerScript",
               {scriptCaptions(CAPTION_BLOCKED), kesraPlays(STANDS), actorPlays(ORSK, ANSWERS), scriptPause(),
                actorPlays(ORSK, HAS_ANSWERED), scriptPause(), actorPlays(ORSK, LIES), SHE_IS_FREE,
                scriptEnd()});
    // Numbers handed to calls, as _wall hands over views. They belong to the departure's script
    // alone.
    enum Cue : s32 { PLACE_HER = 1, RADIO_CLICKS };
    tellScript(room, SANCTUARY + "DepartureScript",
               {scriptCaptions(CAPTION_RADIO), scriptPause(), calls(PLACE_HER), scriptPause(),
                calls(RADIO_CLICKS), scriptPause(), scriptEnd()});
    // The full departure moves no figure and changes no view by itself, so there is nothing of
    // that kind to set right here.
    tellScript(room, SANCTUARY + "DepartureSkipScript", {CLEAN_UP, scriptEnd()});
}

void _addCaptions(RoomPlan& room) {
    // Kesra's and Orsk's lines may go without a cue, which then stays 0. Ostrane and the radio
    // must name theirs.
    const auto kesra = [](std::string_view text, u8 cue = 0) {
        return CaptionText{.text = text, .speaker = CAPTION_KESRA, .cue = cue};
    };
    const auto orsk = [](std::string_view text, u8 cue = 0) {
        return CaptionText{.text = text, .speaker = CAPTION_ORSK, .cue = cue};
    };
    const auto ostrane = [](std::string_view text, u8 cue) {
        return CaptionText{.text = text, .speaker = CAPTION_OSTRANE, .cue = cue};
    };
    // No speaker is given, so the field keeps its default.
    const auto radio = [](std::string_view text, u8 cue) { return CaptionText{.text = text, .cue = cue}; };
    /// Only for the scene, which goes on.
    const auto over = [](u8 cue) { return CaptionText{.text = "", .cue = cue}; };
    say(room, CAPTION_FLAMES, {kesra("Twelve flames, and nobody who lit them.")});
    // The script's sixteen pauses run beside these cues in order; the seventh, in the first round
    // of questions, falls to cue 7, Orsk's answer about the armor. "Don't ... don't pull at it."
    // has no cue and therefore no pause of its own. Cues 16 and 17 sit on captions without words,
    // after the last line.
    say(room, CAPTION_ARRIVAL,
        {orsk("Get back! It isn't one of them!", 1), ostrane("One more who doesn't know when to stop.", 2),
         kesra("Orsk!", 3), ostrane("And you. Another time.", 4),
         kesra("It went straight through the wall.", 5), orsk("Don't ... don't pull at it."),
         kesra("What was that?", 6), orsk("Armor. With a man in it, or what is\nleft of one.", 7),
         kesra("Where is it going?", 8), orsk("Up. They all go up.", 9), kesra("Can you walk?", 10),
         orsk("Ask me tomorrow.", 11), kesra("I'll send somebody.", 12),
         orsk("Over the bridge. It is the only way.", 13), kesra("Stay awake.", 14), orsk("Go.", 15),
         over(16), over(17)});
    say(room, CAPTION_BLOCKED, {orsk("Not past me. Take the bridge.", 1), over(2)});
    // Each spoken line has its cue, and a fourth without words closes the row, as in the other
    // scenes that have a script.
    say(room, CAPTION_RADIO,
        {radio("... anybody ... on the roof. Do you copy?", 1), kesra("Where are you?", 2),
         radio("The garden. Right above ...", 3), over(4)});
}

} // namespace

void sanctuary_plan::addScenes(RoomPlan& room) {
    _addArrival(room);
    _addTalks(room);
    _addCaptions(room);
}
