// What happens in the cafeteria, scene by scene, and what is said there.
#include "discmake/content/rooms/cafeteria/cafeteria_plan.h"
#include "discmake/content/rooms/kit/room_script.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "gameplay/scripts/cap_player.h"
#include "main/models/angles.h"
#include "shared/figures/figure.h"
#include "stages/meridane/actors/cafeteria_boss_stranger/cafeteria_boss_stranger.h"

using namespace cafeteria_plan;
using namespace cafeteria_boss;

namespace {

// Fills a room plan with the cafeteria's scripts, one command table and its captions. A script is
// a list of rows that place actors, start clips, change the view and wait; a scene's lines are
// kept apart from it, under the caption number that the script names and with a cue for each line.
// The scenes hand over to one another by shared places: where one leaves Kesra or the stranger,
// the next one finds them. Three scenes also have a short skip script, which tidies up after a
// scene that was cut off at some row.
const std::string CAFETERIA = "room/meridane_cafeteria/_gMeridaneCafeteria";

/// From 47 on they are the room's own.
enum KesraClip : s32 {
    STANDS = 1,
    LOWERS_GUN = 8,
    AIMS = 9,
    MEETS_HER = 47,
    // The same number as MEETS_HER, so DUCKS is 48, TALKS 49 and ENDS_TALK 50. The opening has
    // kesraLearns(1) before it plays 47, the follow-up kesraLearns(4); keep those rows ahead of
    // the clips.
    LOOKS_UP = 47,
    DUCKS,
    TALKS,
    ENDS_TALK
};
enum OrskClip : s32 { SHOOTS = 1, ARRIVES, RELOADS, DEPARTS };
constexpr s32 TRANSFORMS = 1; // the woman

/// The stranger's orders are also known to whoever appears later.
ToldCommand _obeys(s32 actor, cafeteria_boss::Order order) {
    // The parameter hides the function of the same name, so the call needs its namespace.
    return actorObeys(actor, cafeteria_boss::order(order));
}

ActorTransform _stand(PlanPoint at, s32 yaw) {
    // The height is set anew because this floor lies 300 higher than in other rooms, and y grows
    // downwards. Both _kesraAt and _at go through here, so place people in this room with them and
    // not with the kit's usual rows.
    ActorTransform place = sceneStand(at, yaw);
    place.pos.vy = FLOOR;
    return place;
}
ToldCommand _kesraAt(PlanPoint at, s32 yaw) {
    return bringing(scriptTellPlayer(GAME_ACTOR_MESSAGE_PLACE), _stand(at, yaw));
}
ToldCommand _at(s32 actor, PlanPoint at, s32 yaw) {
    return bringing(scriptTellActor(actor, ACTOR_MESSAGE_PLACE), _stand(at, yaw));
}
/// What the grill gives off.
EvsCommand _puffs(bool isOn) {
    return scriptTell(GAME_TASK_SLOT_ROOM_EFFECT, CAP_ROOM_EFFECT_MESSAGE_3000, isOn);
}
const EvsCommand SHE_IS_FREE = scriptLetGo(), CLEAN_UP = scriptCleanUp();

// SHE_FIGHTS ends the opening, whether seen or skipped, and starts the fight. IT_LIES ends the
// fight's last scene and starts the follow-up. Change them here and the scenes still join without
// a jump.
constexpr PlanPoint SHE_FIGHTS = {300, 500}, IT_LIES = {1700, 300}, SHE_READS = {-2000, 1150},
                    ORSK_STANDS = {-2700, -200}, DOOR = {-3400, 0},
                    BESIDE_HIM = {-2150, 750}, // the camera sees both
    ANOTHER_STANDS = {1100, 1250};

// --- A woman stands by the grill

void _addOpening(RoomPlan& room) {
    constexpr s32 FLOOR_CLASS = 4, ROOM_GOES_ON = 2;
    // Neither this scene nor its skip script lets her go; the row for that stands in the battle
    // intro. The grill's puffs are switched on before the view of the grill and off again before
    // she is placed for the fight.
    tellScript(room, CAFETERIA + "OpeningSceneScript",
               {calls(),
                scriptCaptions(CAPTION_OPENING),
                kesraLearns(1),
                scriptView(VIEW_EAST),
                scriptShowActor(WOMAN),
                actorPlays(WOMAN, TRANSFORMS, 0),
                scriptPause(),
                kesraPlays(MEETS_HER),
                scriptView(VIEW_WEST),
                _kesraAt({-1700, 300}, FACING_EAST),
                scriptPause(),
                calls(FLOOR_CLASS),
                _puffs(true),
                scriptView(VIEW_GRILL),
                scriptPause(),
                scriptPause(),
                scriptPause(),
                // The room brings the others meanwhile, and then its movie.
                {{EVENT_SCRIPT_OPCODE_SET_EVENT_STATE, ROOM_GOES_ON}},
                scriptPause(),
                kesraPlays(STANDS),
                _puffs(false),
                kesraPlays(STANDS),
                _kesraAt(SHE_FIGHTS, FACING_EAST),
                scriptEnd()});
    // The scene may be cut while the grill still gives off its puffs, so they are switched off
    // here too. She ends in the same clip and at the same place as after the whole scene.
    tellScript(room, CAFETERIA + "OpeningSceneSkipScript",
               {CLEAN_UP, _puffs(false), kesraPlays(STANDS), kesraPlays(STANDS),
                _kesraAt(SHE_FIGHTS, FACING_EAST), scriptEnd()});
}

// --- The fight

void _addFight(RoomPlan& room) {
    constexpr s32 IS_SHOWN = 1;
    // The stranger is placed and has its first order before it is shown, so it isn't seen at an
    // earlier place. It is told to fight only after both stand where they should, and then she is
    // let go.
    tellScript(room, CAFETERIA + "BattleIntroScript",
               {kesraPlays(STANDS), scriptView(VIEW_EAST), _at(STRANGER, STRANGER_FIGHTS, TO_WEST),
                _obeys(STRANGER, ORDER_START), scriptShowActor(STRANGER), calls(IS_SHOWN), calls(),
                _kesraAt(SHE_FIGHTS, FACING_EAST), _at(STRANGER, STRANGER_FIGHTS, TO_WEST),
                scriptTellActor(STRANGER, cafeteria_boss::MESSAGE_FIGHT), SHE_IS_FREE, scriptEnd()});
    tellScript(room, CAFETERIA + "PostBattleSceneScript",
               {calls(), kesraPlays(AIMS), scriptCaptions(CAPTION_FIGHT_IS_OVER), calls(),
                _at(STRANGER, IT_LIES, TO_WEST), _obeys(STRANGER, ORDER_COLLAPSE), scriptPause(),
                scriptPause(), kesraPlays(LOWERS_GUN), scriptEnd()});
    // Gives ORDER_SLUMP where the scene gives ORDER_COLLAPSE. Stranger and Kesra end at the same
    // place and in the same clip either way.
    tellScript(room, CAFETERIA + "PostBattleSceneSkipScript",
               {CLEAN_UP, _obeys(STRANGER, ORDER_SLUMP), calls(), _at(STRANGER, IT_LIES, TO_WEST),
                kesraPlays(LOWERS_GUN), scriptEnd()});
}

// --- Orsk

/// She goes to him.
ToldCommand _kesraGoes() {
    ToldCommand row = kesraWalksTo(BESIDE_HIM);
    // Adds to the usual walking row which clip she has on the way and which on arrival. The
    // follow-up has a second, plain walk to the same point after this one.
    row.alsoBrought = discRecords<GameActorMoveAnim>(
        {{.approachAnimId = PLAYER_ANIMATION_WALK, .arrivalAnimId = PLAYER_ANIMATION_IDLE}});
    return row;
}

void _addFollowUp(RoomPlan& room) {
    // The script waits 76 frames, starts the sound of the shots, then waits 230 - 76 = 154 more,
    // so sound and clip together take up the 230.
    constexpr s32 HIS_SHOTS = 230, FIRST_SHOT = 76; // frames
    constexpr s32 SOUND_SHOT = 0x5104000E, SOUND_FIVE_SHOTS = 0x5104000F;
    // Equal to WOMAN: in this scene placement 1 is another actor, one that takes the stranger's
    // orders.
    constexpr s32 APPEARING = 1; // its placement
    // Orsk gets his place and clip before he is shown. The one that appears is placed and given
    // its order while still hidden, and is shown once Orsk has left and the view has turned east.
    // Her weapons are hidden near the start, so each way out of the scene has to restore them.
    tellScript(room, CAFETERIA + "FollowUpSceneScript",
               {leftOut(),
                scriptCaptions(CAPTION_FOLLOW_UP),
                scriptHideWeapons(SCRIPT_PLAYERS),
                scriptView(VIEW_JOURNAL),
                _at(STRANGER, IT_LIES, TO_WEST),
                kesraLearns(4),
                _kesraAt(SHE_READS, TO_WEST),
                kesraPlays(LOOKS_UP),
                scriptPause(),
                _obeys(STRANGER, ORDER_TWITCH),
                scriptPause(),
                scriptView(VIEW_EAST),
                _obeys(STRANGER, ORDER_SLUMP),
                _kesraAt(SHE_READS, FACING_EAST),
                _at(STRANGER, {400, 400}, TO_WEST),
                _obeys(STRANGER, ORDER_RISE),
                scriptPause(),
                _at(ORSK, DOOR, FACING_EAST),
                actorPlays(ORSK, ARRIVES, 0),
                scriptShowActor(ORSK),
                scriptView(VIEW_WEST),
                scriptPause(),
                _at(STRANGER, {200, 400}, TO_WEST),
                _obeys(STRANGER, ORDER_FALL_SHOT),
                kesraPlays(DUCKS),
                scriptSound(SOUND_SHOT),
                scriptWait(70),
                _at(STRANGER, {300, 400}, TO_WEST),
                _at(ORSK, ORSK_STANDS, FACING_EAST),
                _obeys(STRANGER, ORDER_TWITCH),
                actorPlays(ORSK, SHOOTS, 0),
                _kesraAt({-2000, 1100}, FACING_SOUTH),
                scriptWait(FIRST_SHOT),
                scriptSound(SOUND_FIVE_SHOTS),
                scriptWait(HIS_SHOTS - FIRST_SHOT),
                _kesraGoes(),
                scriptWaitFor(GAME_TASK_SLOT_PLAYER),
                kesraWalksTo(BESIDE_HIM),
                scriptWaitFor(GAME_TASK_SLOT_PLAYER),
                kesraPlays(STANDS),
                _at(STRANGER, {300, 362}, TO_WEST), // where the last shot has left it
                _obeys(STRANGER, ORDER_BURN),
                _at(ORSK, ORSK_STANDS, FACING_EAST),
                actorPlays(ORSK, RELOADS),
                _at(ORSK, ORSK_STANDS, FACING_EAST),
                kesraPlays(TALKS),
                scriptPause(),
                scriptPause(),
                scriptPause(),
                _at(APPEARING, ANOTHER_STANDS, TO_WEST),
                _obeys(APPEARING, ORDER_START),
                scriptActorShown(APPEARING, ACTOR_DRAW_HIDE), // until he has gone
                scriptPause(),
                _at(ORSK, {-3000, 0}, TO_WEST),
                actorPlays(ORSK, DEPARTS),
                _at(ORSK, {-3000, 0}, TO_WEST),
                kesraPlays(ENDS_TALK),
                scriptPause(),
                scriptPause(),
                scriptView(VIEW_EAST),
                scriptShowActor(APPEARING),
                scriptPause(),
                scriptRestoreWeapons(SCRIPT_PLAYERS),
                scriptEnd()});
    tellScript(room, CAFETERIA + "FollowUpSceneSkipScript",
               {CLEAN_UP, scriptRestoreWeapons(SCRIPT_PLAYERS), scriptEnd()});
    room.tables[CAFETERIA + "StrangerSettleCommand"] =
        discRecords<ActorCommand>({cafeteria_boss::order(ORDER_SETTLE)});
}

/// Nobody asks for them.
void _addSpareScenes(RoomPlan& room) {
    constexpr s32 LINES = 6, FRAMES = 40;
    tellScript(room, CAFETERIA + "Cap13ShakeScript",
               {scriptCaptions(CAPTION_SHAKING),
                {{EVENT_SCRIPT_OPCODE_SHAKE_SCREEN, LINES, FRAMES}},
                kesraPlays(STANDS),
                scriptPause(),
                SHE_IS_FREE,
                scriptEnd()});
    // Puts placement 1 at the same spot and gives it the same order as the follow-up does for
    // APPEARING.
    tellScript(room, CAFETERIA + "GrinningStrangerAppearanceScript",
               {scriptShowActor(1), _at(1, ANOTHER_STANDS, TO_WEST), _obeys(1, ORDER_START), scriptEnd()});
}

void _addCaptions(RoomPlan& room) {
    // A cue of 0 is for lines that no scene's cue calls, such as those for the counter or the
    // barred door.
    const auto kesra = [](std::string_view text, u8 cue = 0) {
        return CaptionText{.text = text, .speaker = CAPTION_KESRA, .cue = cue};
    };
    const auto orsk = [](std::string_view text, u8 cue) {
        return CaptionText{.text = text, .speaker = CAPTION_ORSK, .cue = cue};
    };
    const auto woman = [](std::string_view text, u8 cue) { return CaptionText{.text = text, .cue = cue}; };
    /// Only for the scene, which goes on.
    const auto over = [](u8 cue) { return CaptionText{.text = "", .cue = cue}; };
    // The line also carries the number of one of the stage's things, JOURNAL or STIM, as its
    // action.
    const auto ask = [&kesra](std::string_view text, u8 thing) {
        CaptionText question = kesra(text);
        question.actionId = thing;
        return question;
    };
    // Makes 14 entries, 0 to 13. Those without a line below, such as 4 and 8, stay empty.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_TAKE_JOURNAL, {ask("A journal, in a neat hand. \"Vessop\".", JOURNAL)});
    say(room, CAPTION_HALLWAY_SHUT, {kesra("A bar lies across it.")});
    say(room, CAPTION_STAY, {kesra("Not yet. Somebody has left something\non that table.")});
    say(room, CAPTION_STIM, {ask("A stim, between the pans.", STIM)});
    say(room, CAPTION_COUNTER, {kesra("They have barred the doors. It was\nin here with them.")});
    // A cue belongs to its line and not to its position: 10 stands between 3 and 4 here. Don't
    // renumber them in order.
    say(room, CAPTION_OPENING,
        {kesra("Are you hurt?", 1), woman("It's so warm in here ...", 2),
         kesra("Ma'am? Come away from there.", 3), woman("So ... warm ...", 10), over(4)});
    say(room, CAPTION_FIGHT_IS_OVER, {kesra("It was a woman. A minute ago.", 1), over(2)});
    // The view of the talk comes with the caption; the follow-up script has no row for VIEW_TALK.
    // The text is taken by value, so the line passed in stays as it was.
    const auto seen = [](CaptionText text) {
        text.view = VIEW_TALK;
        return text;
    };
    CaptionText another = kesra("Another one. Not in here!");
    another.minFrames = 66; // until it has risen
    say(room, CAPTION_FOLLOW_UP,
        {kesra("\"The third group smiles in its sleep.\"", 1), kesra("What ...", 2),
         kesra("It still moves!", 3), orsk("Down!", 11), seen(kesra("Who are you?", 4)),
         orsk("Orsk Fenwright. I was looking for you.", 5), kesra("These were people.", 6),
         orsk("Were. Make your call. I'm going up.", 7), kesra("Wait!", 8), over(9), another, over(12)});
    say(room, CAPTION_SHAKING, {kesra("The whole tower shook.", 1)});
}

} // namespace

// The strings and rows above are built when the program starts, so don't call this from another
// file's static initialisers.
void cafeteria_plan::addScenes(RoomPlan& room) {
    _addOpening(room);
    _addFight(room);
    _addFollowUp(room);
    _addSpareScenes(room);
    _addCaptions(room);
}
