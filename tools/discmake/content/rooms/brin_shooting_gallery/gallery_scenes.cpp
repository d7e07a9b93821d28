// What is said and done in the shooting gallery: the introduction, Tobrin's offer of a course, and his story.
#include "discmake/content/rooms/brin_shooting_gallery/gallery_plan.h"
#include "discmake/content/rooms/kit/agency_talks.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/room_script.h"
#include "main/models/angles.h"

namespace {

using namespace agency_talks;
using namespace gallery_plan;

// Fills a room plan with the gallery's spoken texts and with the scripts that move Tobrin, Kesra
// and the camera to them. addScenes is the way in: it lays down the captions first, then adds the
// scripts of the introduction, the menu, the story and the short talks. Texts and scripts are tied
// together by caption numbers and by count: in the told scenes a script has one PAUSE for each
// text of its caption, with the gestures for that text before it. Whoever adds or removes a text
// there must do the same with its PAUSE.
constexpr s32 TOBRIN = 1; // by placement

// The other four names are built from HOST, so it has to be defined before them. All are made at
// run time, which means that addScenes mustn't be called before this file's globals exist. Two of
// the prefixes begin with an underscore and two don't; that is part of the scripts' names.
const std::string HOST = "room/shooting_gallery_tobrin/";
const std::string RANGE = HOST + "_gShootingGalleryTobrinGallery",
                  MENU = HOST + "gShootingGalleryTobrinGallery", HALL = HOST + "gShootingGalleryTobrinTobrin",
                  TALK = HOST + "_gShootingGalleryTobrinTobrin";

// --- Their clips

enum TobrinClip : s32 {
    // The numbers choose the clips, and most are only counted on from the one before. A name put
    // in between shifts those after it up to the next explicit number: REMEMBERS stays 15, RESTS
    // stays 18.
    ON_THE_PHONE = 1,
    SPEAKS_ON_PHONE,
    QUIPS,
    TEASES,
    WARNS,
    ANSWERS_PHONE,
    HANGS_UP,
    TALKS,
    TALK_ENDS,
    CORRECTS_HIMSELF,
    HAS_CORRECTED_HIMSELF,
    REMEMBERS = 15,
    RESTS = 18,
    ASKS,
    EXPLAINS,
    TEASES_IN_RANGE,
    REACTS,
};
constexpr s32 STANDS = 1;
/// From 47 on they are the gallery's own: these in the range, and others in the hall.
enum KesraClip : s32 { AGREES = 47, WAITS, LOOKS_UP, QUESTIONS, EXCUSES_HERSELF, REFUSES };
// These share their numbers with KesraClip: 47 is AGREES in the range and LISTENS_STILL here, 52
// is REFUSES there and BOASTS here. kesraPlays is given either kind, so a range clip in a hall
// script would compile and show the wrong gesture.
enum KesraHallClip : s32 {
    LISTENS_STILL = 47,
    ASKS_NAME,
    SPEAKS,
    ASKS_MORE,
    IS_GOING,
    BOASTS,
    IS_AMAZED,
    NODS,
    SPEAKS_AGAIN,
    LISTENS,
    TALK_CLIPS = 60, // seven, one after another
};
// The scripts that play her clips from 47 on have kesraLearns with this before the first of them.
// Only IntroSkipScript goes without, as IntroScript does it in its very first command.
constexpr s32 ALL_CLIPS = 32;

// Takes a TobrinClip and not a number, so that the compiler refuses one of her clips. Scripts that
// need a third argument for the clip call actorPlays themselves.
ToldCommand _he(TobrinClip clip) {
    return actorPlays(TOBRIN, clip);
}
ToldCommand _view(View view) {
    return scriptView(view);
}
// Commands that many scripts share. LET_GO stands near the end of those after which she is to move
// by herself again; the introduction and the scripts that put a question leave it out, as another
// script follows.
const EvsCommand PAUSE = scriptPause(), SHOW_HUD = {EVENT_SCRIPT_OPCODE_RESTORE_HUD},
                 LET_GO = scriptTellPlayer(GAME_ACTOR_MESSAGE_END_SCRIPTED),
                 SHOW_HIM = scriptActorShown(TOBRIN, 1);

// Several scripts set him back here, even when he should already be there, so that the next one
// can begin from a known place.
ToldCommand _heIsAtCounter() {
    return actorStandsAt(TOBRIN, TOBRIN_AT, FACING_EAST);
}
// She stands 1200 east of him on the same line, z = 1300, which is the middle of the counter
// between 700 and 1900.
ToldCommand _sheIsBeforeHim() {
    return kesraStandsAt(SHE_ASKS_AT, TO_TOBRIN);
}
// This is 550 west of the first rail, from where the courses are shot.
ToldCommand _sheIsInRange() {
    return kesraStandsAt(SHE_SHOOTS_AT, FACING_EAST);
}

// --- What they say, by command. The numbers are the code's, but for the first two.

enum Caption : u8 {
    CAPTION_INTRODUCTION = 1,
    CAPTION_OFFER,
    CAPTION_ACCEPTED = 7,
    CAPTION_DECLINED,
    CAPTION_MUSIC,
    CAPTION_WEAPON,
    CAPTION_LEVEL,
    // The five courses take 12 to 16, one after another, which is why the next name has to be 17.
    CAPTION_FIRST_COURSE,
    CAPTION_LOOK = 17,
    CAPTION_LEAVE = 20,
    CAPTION_FIRST_OFFER,
    CAPTION_HE_IS_OUT,
    CAPTION_CHANGE,
    CAPTION_FIRST_ACCEPTED,
    CAPTION_FIRST_DECLINED,
    CAPTION_OFFER_AGAIN = 28,
    CAPTION_STOP,
    // One more than the highest number that may be used, not a caption itself. It must stay above
    // CAPTION_POSTER, 33, which _addCaptions and _rangeCaptions use as an index.
    CAPTIONS = 35,
};
/// Of the second file.
enum HallCaption : u8 {
    // These overlap with the numbers above: 9 is CAPTION_MUSIC in the room's own texts. So a hall
    // script has to switch to the hall's texts before its scriptCaptions.
    CAPTION_STORY = 9,
    CAPTION_FIRST_TALK,
    CAPTION_SECOND_TALK,
    CAPTION_THIRD_TALK,
    // Counts on from the last talk to 13, which is the size of the hall's list. A new talk belongs
    // before it.
    HALL_CAPTIONS
};

/// It goes on when she has answered: 0 is no.
Texts _asked(std::string_view question) {
    // The question is followed by one entry for each answer. Both carry the same cue, so a script
    // needs only one PAUSE after the question, whichever answer she gives.
    return {tobrin(question), {.text = "", .cue = 1}, {.text = "", .key = 1, .cue = 1}};
}
void _addCaptions(RoomPlan& room) {
    // A caption's number is its place in the list, so the list gets its full length first; say
    // writes by index and doesn't check it. Numbers that nobody fills keep an empty entry and
    // thereby hold the others in place.
    room.captions.resize(CAPTIONS);
    const auto say = [&room](s32 caption, Texts texts) {
        room.captions[static_cast<size_t>(caption)].texts = std::move(texts);
    };
    // Seven texts, for the seven PAUSEs of IntroScript.
    say(CAPTION_INTRODUCTION,
        told({tobrin("You're early. The range has only just\nwoken up."),
              kesra("Does it always flash like that?"),
              tobrin("Red means: mind your toes, a board is\ncoming."),
              tobrin("It has more holes than your last one, by\nthe way."), kesra("I had a fever that day."),
              tobrin("Your scores had it, too."), tobrin("Look, nobody has to see you practice.")}));
    // The digit in front of each answer is the key that it gives, and _asked knows just 0 and 1. A
    // question with more answers, such as the one for the course, is written out without it.
    say(CAPTION_OFFER, _asked("A course before you go home?\n[1:Go on, then] [0:Not today]"));
    say(CAPTION_FIRST_OFFER, _asked("Changed your mind about a course?\n[1:Yes] [0:No]"));
    say(CAPTION_OFFER_AGAIN, _asked("Another one?\n[1:Another one] [0:That will do]"));
    say(CAPTION_FIRST_ACCEPTED, told({tobrin("I knew you would.")}));
    say(CAPTION_ACCEPTED, told({tobrin("That's the spirit.")}));
    // Both refusals consist of her text and then his. DeclineTrainingScript relies on that: she
    // gestures before its first PAUSE and he before the second.
    say(CAPTION_FIRST_DECLINED,
        told({kesra("I only wanted to see whether you're awake."), tobrin("I am now.")}));
    say(CAPTION_DECLINED,
        told({kesra("Not today. I need some air."), tobrin("There's plenty of it outside.")}));
    say(CAPTION_MUSIC,
        {tobrin("First the music. Put on what you like, and\nclose the jukebox when it plays.")});
    say(CAPTION_WEAPON, {tobrin("And what would you like to shoot with?")});
    say(CAPTION_LEVEL,
        {tobrin(
            "Not at me, please. Which course?\n[1:Aim] [2:Reload] [3:GPS]\n[4:Powers] [5:They shoot back]")});
    constexpr std::string_view COURSES[] = {
        "Aiming. Stand still, and let them come.", "Reloading. There are more of them than\nrounds.",
        "The GPS. You may walk about this time.", "Your powers. Mind the ceiling.",
        "In this one they shoot back. Off you go."};
    // COURSES has to keep the order of the answers in CAPTION_LEVEL: answer 1, aiming, goes with
    // caption 12, and answer 5 with 16.
    for (s32 i = 0; i != 5; i++) {
        say(CAPTION_FIRST_COURSE + i, told({tobrin(COURSES[i])}));
    }
    say(CAPTION_LOOK, {kesra("Twenty-four meters. It feels longer when\nthey move.")});
    say(CAPTION_LEAVE, {tobrin("Shall I stop the course?\n[2:Stop it] [1:Go on]")});
    say(CAPTION_STOP, {tobrin("Had enough?\n[2:Enough] [1:Go on]")});
    say(CAPTION_HE_IS_OUT, {kesra("Tobrin is out by the cars. When I wait at\nthe counter, he'll come in.")});
    say(CAPTION_CHANGE, {kesra("I'll leave his gear where it was.")});
    // These two get another kind and no texts here. Their words stand under the same numbers in
    // the hall's list and in the range's, so a new number has to hold for both places.
    for (const s32 caption : {s32{CAPTION_SCORES}, s32{CAPTION_POSTER}}) {
        room.captions[static_cast<size_t>(caption)].head.kind = CAP_COMMAND_ROOM;
    }
}

std::vector<CaptionCommand> _hallCaptions() {
    std::vector<CaptionCommand> captions(HALL_CAPTIONS);
    captions[CAPTION_SCORES].texts = {
        kesra("The best scores of all time. Tobrin wrote\nthe list, and Tobrin leads it.")};
    // Twenty-two texts, matched one by one by the PAUSEs of StoryScript.
    captions[CAPTION_STORY].texts = told({
        tobrin("No. No, she's still here."),
        tobrin("Because I can see her from where I stand."),
        tobrin("I'll tell her. Yes, with those words."),
        kesra("I only heard your half."),
        kesra("Who was it?"),
        tobrin("Odran, from upstairs. He can't sleep, so\nnobody may."),
        tobrin("The tower in Meridane has gone dark. Not the\nlights. The people."),
        tobrin("Somebody calls it a gas leak."),
        kesra("And what do you call it?"),
        tobrin("Overtime."),
        tobrin("It's nothing that you haven't... well."),
        tobrin("Strangers. They were people, until something\nchanged them. And never so many."),
        kesra("Those that I shoot at in there. Did you cut\nthem out from life?"),
        kesra("You did."),
        tobrin("One of them stood as near as you do now. I\ncounted its teeth."),
        kesra("You never told me."),
        kesra("And then?"),
        tobrin("Then I learned to draw."),
        tobrin("Draw them as they are, and nobody is\nsurprised when they come."),
        kesra("I'm going. Somebody up there may still be\nalive."),
        kesra("I'll bring you one to measure."),
        tobrin("Bring yourself. And see Pell first, behind\nthe shutter: I'll be at the car by then."),
    });
    captions[CAPTION_FIRST_TALK].texts =
        told({tobrin("Pell is behind the shutter outside. When you\nhave seen her, I'll be at the car.")});
    captions[CAPTION_SECOND_TALK].texts = told({
        tobrin("Still here?"),
        tobrin("The tower won't wait for you."),
        kesra("It has no choice."),
        tobrin("You could at least hurry in its direction."),
        kesra("Do you ever go home?"),
        tobrin("I've been there. It's quiet."),
        kesra("I had a sister who said the same."),
        kesra("Then she met somebody loud."),
    });
    captions[CAPTION_THIRD_TALK].texts = told({tobrin("Go on. I'll turn off the lights.")});
    return captions;
}

std::vector<CaptionCommand> _rangeCaptions() {
    // Only one entry is used, but it has to lie at index 33, so the list is as long as the room's
    // own.
    std::vector<CaptionCommand> captions(CAPTIONS);
    captions[CAPTION_POSTER].texts = {kesra("\"Count your rounds.\" Somebody has counted\nthem, and wept.")};
    return captions;
}

// --- A new game: a movie, and a board that pops up

void _addIntroduction(RoomPlan& room) {
    constexpr s32 ON = 1, OFF = 0;
    // The clips are learned first and both figures are in place before the caption starts. From
    // then on the PAUSEs count the texts: his gestures and hers change just before the text that
    // they belong to, and whoever has finished goes back to RESTS or WAITS.
    tellScript(room, RANGE + "IntroScript",
               {kesraLearns(ALL_CLIPS),
                calls(), // the movie
                scriptWait(4),
                scriptViewAnew(VIEW_OPENING),
                kesraPlays(STANDS, 0),
                calls(ON), // the screen
                _sheIsBeforeHim(),
                _heIsAtCounter(),
                scriptWait(50),
                scriptCaptions(CAPTION_INTRODUCTION),
                _view(VIEW_TOBRIN),
                PAUSE, // the red light fills the picture: no text waits while it flashes
                _view(VIEW_BOARD),
                scriptWait(25),
                calls(ON), // the board
                calls(ON), // the red light, twice
                scriptWait(80),
                _he(RESTS),
                kesraPlays(WAITS),
                _view(VIEW_KESRA),
                calls(OFF),
                kesraPlays(LOOKS_UP),
                PAUSE,
                kesraPlays(WAITS),
                _view(VIEW_TOBRIN),
                _he(EXPLAINS),
                PAUSE,
                _he(RESTS),
                _view(VIEW_BOTH),
                kesraPlays(QUESTIONS),
                _he(TEASES_IN_RANGE),
                PAUSE,
                _he(REACTS),
                kesraPlays(EXCUSES_HERSELF),
                PAUSE,
                _heIsAtCounter(),
                _he(ASKS),
                PAUSE,
                _he(RESTS),
                _he(EXPLAINS),
                PAUSE,
                _he(RESTS),
                _heIsAtCounter(),
                kesraPlays(WAITS),
                scriptEnd()});
    // Leaves the scene as the full script does: he rests at the counter, she waits before him, and
    // VIEW_BOTH is on. What follows can't tell whether the introduction was watched, so a new
    // ending there has to be repeated here.
    tellScript(room, RANGE + "IntroSkipScript",
               {scriptCleanUp(), calls(ON), calls(ON), calls(OFF), kesraPlays(WAITS), _heIsAtCounter(),
                _he(RESTS), _sheIsBeforeHim(), _view(VIEW_BOTH), scriptEnd()});
    tellScript(room, RANGE + "TrainingOfferScript",
               {_view(VIEW_TOBRIN), scriptCaptions(CAPTION_OFFER), PAUSE, scriptEnd()});
    tellScript(room, RANGE + "IntroAcceptTrainingScript",
               {_view(VIEW_KESRA), kesraLearns(ALL_CLIPS), kesraPlays(AGREES), PAUSE, scriptEnd()});
}

// --- The offer of a course

void _addMenu(RoomPlan& room) {
    constexpr s32 RANGE_IS_LIT = 1;
    tellScript(room, MENU + "WaitTrainingAcceptanceScript", {PAUSE, scriptEnd()});
    // While they talk she is before him. Only then does the view change and she is put at her
    // place in the range; the HUD and her freedom come last, so that she can't walk off in the
    // middle.
    tellScript(room, MENU + "DeclineTrainingScript",
               {kesraLearns(ALL_CLIPS), kesraPlays(REFUSES), PAUSE, _he(ASKS), PAUSE, _he(RESTS),
                _view(VIEW_RETURN), kesraPlays(STANDS), _sheIsInRange(), SHOW_HUD, LET_GO, scriptEnd()});
    // Unlike OfferTrainingMenuScript this neither learns clips nor shows him. It therefore plays
    // only STANDS for her, and takes it that he is there already.
    tellScript(room, MENU + "PrepareTrainingMenuScript",
               {_view(VIEW_BOTH), kesraPlays(STANDS, 0), _sheIsBeforeHim(), _heIsAtCounter(), _he(RESTS),
                scriptEnd()});
    tellScript(room, MENU + "OfferTrainingMenuScript",
               {_view(VIEW_BOTH), kesraLearns(ALL_CLIPS), kesraPlays(WAITS), _sheIsBeforeHim(), SHOW_HIM,
                _heIsAtCounter(), _he(RESTS), PAUSE, scriptEnd()});
    // One PAUSE, because each course is announced by a single text.
    tellScript(room, MENU + "ConfirmCourseScript", {_he(EXPLAINS), PAUSE, _he(RESTS), scriptEnd()});
    // The courses without walking get VIEW_RANGE and a call that lights the range. The script
    // below, for those in which she walks about, has VIEW_RETURN and no such call; otherwise both
    // end alike.
    tellScript(room, MENU + "StartFixedViewTrainingScript",
               {kesraPlays(STANDS), _view(VIEW_RANGE), _sheIsInRange(), calls(RANGE_IS_LIT), SHOW_HUD, LET_GO,
                scriptEnd()});
    tellScript(room, MENU + "StartFreeMovementTrainingScript",
               {kesraPlays(STANDS), _view(VIEW_RETURN), _sheIsInRange(), SHOW_HUD, LET_GO, scriptEnd()});
}

// --- The hall

constexpr PlanPoint PHONE = {-11200, 4560}, HE_TELLS = {-12000, 2600}, SHE_HEARS = {-13200, 2600};

/// Where she is afterwards: past the place at which it began.
ToldCommand _sheGoesOn() {
    // StoryScript and StorySkipScript both put her here, so her place afterwards doesn't depend on
    // whether she heard him out.
    return kesraStandsAt({-12200, 2300}, FACING_WEST);
}

void _addStory(RoomPlan& room) {
    // The argument of the calls that choose a list of texts. A script that takes the hall's must
    // give back the room's before it ends, or later captions would be looked up in the wrong list.
    constexpr s32 HALLS_TEXTS = 1, ROOMS_TEXTS = 0;
    // Takes a plain number, since she plays STANDS as well as the hall's clips.
    const auto she = [](s32 clip) { return kesraPlays(clip); };
    // The wait is as long as the fade, 10, so that he appears and the view changes only when the
    // picture is dark. After that each PAUSE stands for one text, in the order of CAPTION_STORY:
    // the first three are his half of the call, and the last is his advice about Pell. The views
    // change between texts, and when both are seen for the first time they are set facing each
    // other, 1200 apart.
    tellScript(room, HALL + "StoryScript",
               {calls(HALLS_TEXTS),
                scriptHideWeapons(SCRIPT_PLAYERS),
                kesraPlays(STANDS, 10),
                scriptFadeOut(10),
                scriptWait(10),
                SHOW_HIM,
                _view(VIEW_PHONE),
                kesraLearns(ALL_CLIPS),
                scriptFadeBack(10),
                actorStandsAt(TOBRIN, PHONE, FACING_NORTH),
                _he(ON_THE_PHONE),
                scriptWait(40),
                scriptCaptions(CAPTION_STORY),
                _he(SPEAKS_ON_PHONE),
                PAUSE,
                _he(ON_THE_PHONE),
                _he(ANSWERS_PHONE),
                PAUSE,
                _he(HANGS_UP),
                PAUSE, // he has seen her
                actorPlays(TOBRIN, RESTS, 0),
                _view(VIEW_HALL_BOTH),
                actorStandsAt(TOBRIN, HE_TELLS, FACING_WEST),
                kesraStandsAt(SHE_HEARS, FACING_EAST),
                she(SPEAKS),
                PAUSE,
                she(LISTENS_STILL),
                she(ASKS_NAME),
                PAUSE,
                she(LISTENS_STILL),
                _he(QUIPS),
                PAUSE,
                actorPlays(TOBRIN, RESTS, 0),
                _he(TALKS),
                PAUSE,
                _he(TALK_ENDS),
                _he(TALKS),
                PAUSE,
                _he(TALK_ENDS),
                she(SPEAKS_AGAIN),
                PAUSE,
                actorPlays(TOBRIN, RESTS, 0),
                she(LISTENS),
                _he(TEASES),
                PAUSE,
                she(LISTENS_STILL),
                _he(CORRECTS_HIMSELF),
                PAUSE,
                _he(HAS_CORRECTED_HIMSELF),
                _he(TALK_ENDS),
                actorPlays(TOBRIN, RESTS, 20),
                PAUSE,
                she(ASKS_MORE),
                _view(VIEW_HALL_KESRA),
                PAUSE,
                she(IS_AMAZED),
                PAUSE,
                she(LISTENS_STILL),
                _he(REMEMBERS),
                PAUSE,
                actorPlays(TOBRIN, RESTS, 20),
                _view(VIEW_HALL_BOTH),
                she(SPEAKS),
                PAUSE,
                she(LISTENS_STILL),
                she(SPEAKS_AGAIN),
                PAUSE,
                she(LISTENS),
                _he(TALKS),
                PAUSE,
                _he(TALK_ENDS),
                she(LISTENS_STILL),
                _he(TALKS),
                PAUSE,
                _he(TALK_ENDS),
                actorPlays(TOBRIN, RESTS, 0),
                she(IS_GOING),
                PAUSE,
                she(LISTENS_STILL),
                she(BOASTS),
                PAUSE,
                she(NODS),
                she(LISTENS_STILL),
                _he(WARNS),
                PAUSE, // all is said
                _view(VIEW_HALL_EAST),
                _heIsAtCounter(),
                actorPlays(TOBRIN, RESTS, 0),
                she(STANDS),
                _sheGoesOn(),
                LET_GO,
                calls(ROOMS_TEXTS),
                scriptEnd()});
    // Repeats the end of StoryScript: he is at the counter, she has gone on, and the room's texts
    // are back. SHOW_HIM is needed too, because the full script shows him only after its fade and
    // may have been left before that.
    tellScript(room, HALL + "StorySkipScript",
               {scriptCleanUp(), SHOW_HIM, _view(VIEW_HALL_EAST), she(STANDS), _heIsAtCounter(),
                actorPlays(TOBRIN, RESTS, 0), _sheGoesOn(), LET_GO, calls(ROOMS_TEXTS), scriptEnd()});
}

/// He has three answers for whoever asks him again.
void _addTalks(RoomPlan& room) {
    constexpr s32 HALLS_TEXTS = 1, ROOMS_TEXTS = 0;
    // For captions of a single text, as there is one PAUSE. She only plays STANDS, so no clips
    // have to be learned. The type of the parameter keeps out the room's own captions, whose
    // numbers would mean something else in this list.
    const auto shortTalk = [&room](const std::string& name, HallCaption caption) {
        tellScript(room, TALK + name + "TalkScript",
                   {calls(HALLS_TEXTS), scriptCaptions(caption), kesraPlays(STANDS, 10), _he(TALKS), PAUSE,
                    _he(TALK_ENDS), scriptWait(20), actorPlays(TOBRIN, RESTS, 0), LET_GO, calls(ROOMS_TEXTS),
                    scriptEnd()});
    };
    shortTalk("First", CAPTION_FIRST_TALK);
    // The script named Repeat says the third talk; the second one is longer and is written out
    // below.
    shortTalk("Repeat", CAPTION_THIRD_TALK);
    // Her seven clips for the second talk, 0 to 6, are 60 to 66.
    const auto she = [](s32 number) { return kesraPlays(TALK_CLIPS + number); };
    const auto rests = [] { return actorPlays(TOBRIN, RESTS, 0); };
    // Eight texts and eight PAUSEs, but not one clip for each text: she(0) and she(1) go with one
    // answer, and she(2) to she(4) with her question. The hall's texts are chosen before the
    // caption starts and given back at the end.
    tellScript(room, TALK + "SecondTalkScript",
               {calls(HALLS_TEXTS),
                kesraLearns(ALL_CLIPS),
                scriptCaptions(CAPTION_SECOND_TALK),
                kesraPlays(STANDS, 10),
                _he(TALKS),
                _he(TALK_ENDS),
                PAUSE,
                rests(),
                _he(QUIPS),
                PAUSE,
                rests(),
                she(0),
                she(1),
                PAUSE,
                _he(TALKS),
                PAUSE,
                _he(TALK_ENDS),
                rests(),
                she(2),
                she(3),
                she(4),
                PAUSE,
                _he(TALKS),
                PAUSE,
                _he(TALK_ENDS),
                rests(),
                she(5),
                PAUSE,
                she(6),
                PAUSE,
                LET_GO,
                calls(ROOMS_TEXTS),
                scriptEnd()});
}

} // namespace

void gallery_plan::addScenes(RoomPlan& room) {
    _addCaptions(room);
    // The place in this list matters. The empty entry in the middle keeps the range's captions in
    // the third place, so it can't be dropped.
    room.captionFiles = {{_hallCaptions(), {768, 0}}, {}, {_rangeCaptions(), {704, 0}}};
    _addIntroduction(room);
    _addMenu(room);
    _addStory(room);
    _addTalks(room);
}
