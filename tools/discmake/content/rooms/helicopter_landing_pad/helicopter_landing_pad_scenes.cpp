// What happens on the landing pad, scene by scene, and what is said there.
#include "discmake/content/rooms/helicopter_landing_pad/helicopter_landing_pad_plan.h"
#include "discmake/content/rooms/kit/room_script.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "main/models/angles.h"
#include "shared/kit/creature_messages.h"
#include "stages/meridane/rooms/helicopter_landing_pad/helicopter_landing_pad.h"

using namespace landing_pad_plan;

namespace {

// Each script and table below gets its key by adding a suffix to this prefix, so changing it
// renames them all together.
const std::string LANDING_PAD = "room/meridane_helicopter_landing_pad/gMeridaneHelicopterLandingPad";

// Actor 0 in the fight's scenes; in the departure the same number is GOLEM, so neither name may be
// used in the other's scripts.
constexpr s32 OSTRANE = 0;
enum Departing : s32 { GOLEM, ORSK_WAITS, HELICOPTER_COMES };
constexpr s32 LIFT_MODEL = 40;

// These numbers go to kesraPlays as they are; AIMS also goes into the request table for her ride
// on the lift.
enum KesraClip : s32 { STANDS = 1, AIMS = 9, REPORTS = 48, TALKS = 49 };
enum OstraneClip : s32 { LOOKS_DOWN = 1, SPEAKS, SHOWS_DETONATOR, THROWS_IT_AWAY, LIGHTS_FLAME, FALLS };
enum GolemClip : s32 { FACES_THEM = 1, RISES_UP, LEAPS_AWAY };
enum OrskClip : s32 { SHOOTS = 1, TALKS_OF_IT = 3 };
constexpr u16 DRAWS = 0; // his revolver
enum Heard : s32 { SOUND_LIFT = 3, SOUND_WIND = 5, SOUND_BLOW, SOUND_ROTORS = 11 };
// The numbers of the lift model's animations, which _runLift sends. The ending plays DESCENDS,
// while its skip script takes WAITS_BELOW so that no run has to be waited for.
enum LiftRun : s32 { RISES, DESCENDS, WAITS_BELOW };

const EvsCommand SHE_IS_FREE = scriptLetGo(), CLEAN_UP = scriptCleanUp();

// `above` counts upwards but vy grows downwards, hence the sign: PAD_ABOVE, 2871, becomes a vy of
// -2871. Left at 0, the place is on the ring's own level.
ActorTransform _stand(PlanPoint at, s32 yaw, float above = 0) {
    ActorTransform place = sceneStand(at, yaw);
    place.pos.vy = static_cast<s32>(-above);
    return place;
}
// Works only in scenes where actor 0 is Ostrane. Both the scripts and their skip scripts end the
// fight's scenes through it, shortly before she is let go.
EvsCommand _activate(OstraneActivation command) {
    return scriptTellActor(OSTRANE, OSTRANE_MESSAGE_ACTIVATE, s32{command});
}
// The number fills the low digits of the id: SOUND_BLOW is 6 and gives 0x51100006.
EvsCommand _sound(Heard number) {
    return {EVENT_SCRIPT_OPCODE_START_SOUND, 0x51100000 | number, 0, 0};
}
// Has to be the same id that _sound makes of SOUND_ROTORS, 0x5110000B, or the stops in both
// departure scripts would miss what was started.
constexpr s32 ROTORS = 0x51100000 | SOUND_ROTORS; // until it is stopped
EvsCommand _shake(s32 lines, s32 frames) {
    return {EVENT_SCRIPT_OPCODE_SHAKE_SCREEN, lines, frames};
}
// The message says that an animation is to be played, and the request brought along says which
// one.
ToldCommand _runLift(LiftRun run) {
    return bringing(scriptTellActor(LIFT_MODEL, ACTOR_MESSAGE_PLAY_ANIMATION), scriptRequest(run, 0, false));
}

// --- The fight

/// He stands above her, on the pad's edge, and then he is behind her.
void _addIntro(RoomPlan& room) {
    constexpr PlanPoint SHE_LOOKS_UP = {6600, -4300}, SHE_FIGHTS = {1700, -6600};
    // Goes both to the room's code and to her new place below him, so the two can't drift apart.
    constexpr s32 UP_TO_HIM = 3500;
    constexpr s32 IS_SHOWN = 205; // he has the detonator in his hand from frame 200 on
    // Shared by the scene and its skip script, so that she stands at the same spot and aims in the
    // same way when the fight begins, whichever of them ran.
    const ToldCommand stands = kesraPlays(STANDS), aims = kesraPlays(AIMS),
                      isBehindHer = bringing(scriptTellPlayer(GAME_ACTOR_MESSAGE_PLACE),
                                             _stand(SHE_FIGHTS, FACING_WEST));
    // The six pauses match cues 1 to 6 of CAPTION_INTRO one for one; whoever adds or takes out a
    // pause has to do the same with a cue. She is moved to SHE_FIGHTS before the last pause, and
    // the view of the ring comes only after it. Ostrane gets OSTRANE_APPEARS before
    // OSTRANE_FIGHTS, and she is let go last.
    tellScript(room, LANDING_PAD + "EncounterIntroScript",
               {scriptCaptions(CAPTION_INTRO),
                scriptActorShown(OSTRANE, ACTOR_DRAW_SHOW),
                scriptView(VIEW_OSTRANE_ABOVE),
                scriptPause(),
                leftOut(),
                leftOut(),
                actorPlays(OSTRANE, LOOKS_DOWN, 0),
                shakesPad({{{PAD_SCRIPT_END, 0}, {PAD_SCRIPT_PLAY, 0}}, {{}, {PAD_SCRIPT_PLAY, 1}}, {}, {}},
                          {{120, 220, 12}, {220, 0, 40}}),
                _shake(3, 26),
                stands,
                _sound(SOUND_BLOW),
                aims,
                calls(UP_TO_HIM),
                scriptPause(),
                actorPlays(OSTRANE, SHOWS_DETONATOR),
                kesraStandsAt(SHE_LOOKS_UP, UP_TO_HIM),
                aims,
                scriptWait(IS_SHOWN),
                scriptPause(),
                actorPlays(OSTRANE, THROWS_IT_AWAY),
                scriptPause(),
                actorPlays(OSTRANE, SPEAKS),
                scriptPause(),
                actorPlays(OSTRANE, LIGHTS_FLAME),
                isBehindHer,
                scriptPause(),
                scriptView(VIEW_SOUTH_EAST),
                calls(),
                _activate(OSTRANE_APPEARS),
                _activate(OSTRANE_FIGHTS),
                SHE_IS_FREE,
                scriptEnd()});
    // Leaves out the talk and his clips but keeps what the fight rests on: the view, her place and
    // aim, then Ostrane's two activations in the scene's order. Cleaning up comes first, so that
    // it can't undo what is set here.
    tellScript(room, LANDING_PAD + "EncounterIntroSkipScript",
               {CLEAN_UP, scriptView(VIEW_SOUTH_EAST), isBehindHer, aims, _activate(OSTRANE_APPEARS), calls(),
                _activate(OSTRANE_FIGHTS), SHE_IS_FREE, scriptEnd()});
}

void _addEnding(RoomPlan& room) {
    // FALL leaves 90 frames for his fall before the second pause, and LIFT_COMES 125 for the
    // lift's way down before the third.
    constexpr s32 FALL = 90, LIFT_COMES = 125;
    const ToldCommand stands = kesraPlays(STANDS);
    // Three pauses stand against cues 1 to 3 of CAPTION_ENDING. Ostrane is put at OSTRANE_FALLS
    // before his clip starts, since the clip is to be seen from there.
    tellScript(room, LANDING_PAD + "EncounterEndingScript",
               {stands,
                scriptCaptions(CAPTION_ENDING),
                scriptView(VIEW_LIFT_FALLS),
                scriptPause(),
                leftOut(),
                bringing(scriptTellActor(OSTRANE, ACTOR_MESSAGE_PLACE), _stand(OSTRANE_FALLS, FACING_NORTH)),
                calls(),
                leftOut(),
                actorPlays(OSTRANE, FALLS),
                scriptSound(0x40780004), // he cries out
                calls(),
                scriptWait(FALL),
                scriptPause(),
                _sound(SOUND_LIFT),
                _runLift(DESCENDS),
                scriptWait(LIFT_COMES),
                scriptPause(),
                scriptViewBack(),
                calls(),
                _activate(OSTRANE_IS_OVER),
                SHE_IS_FREE,
                scriptEnd()});
    // Sets the lift below at once and leaves out his fall. As in the scene, OSTRANE_IS_OVER is
    // sent before she is let go.
    tellScript(room, LANDING_PAD + "EncounterEndingSkipScript",
               {CLEAN_UP, stands, _runLift(WAITS_BELOW), calls(), scriptViewBack(), calls(),
                _activate(OSTRANE_IS_OVER), SHE_IS_FREE, scriptEnd()});
    // On the ring's west side: x is -6500, between the outer edge at -7200 and the pad's at -4608.
    // No height is given, so she is on the ring and not on the pad.
    room.tables[LANDING_PAD + "PostEncounterPlayerPlacement"] =
        discRecords<ActorTransform>({_stand({-6500, 600}, FACING_SOUTH)});
}

// --- The way home

void _addDeparture(RoomPlan& room) {
    // FLIGHT is waited for in two halves of 65 frames with a blow between them. FADE serves the
    // rotors, the picture and the last wait alike, so that sound and picture are gone together
    // after 20 frames.
    constexpr s32 FLIGHT = 130, TOWER_SHAKES = 70, FADE = 20;
    enum Bow : s32 { BENDS = 1, RISES_AGAIN };
    // The eight pauses match cues 1 to 8 of CAPTION_DEPARTURE; the line without a cue needs none.
    // Kesra and the golem are placed with PAD_ABOVE because this scene plays on the pad, a storey
    // above the ring. Unlike the fight's scenes, this one ends without letting her go.
    tellScript(room, LANDING_PAD + "DepartureScript",
               {kesraLearns(3),
                scriptView(VIEW_PAD),
                leftOut(),
                scriptActorShown(GOLEM, 1),
                scriptActorShown(ORSK_WAITS, ACTOR_DRAW_SHOW),
                kesraPlays(AIMS),
                bringing(scriptTellPlayer(GAME_ACTOR_MESSAGE_ATTACH_TO_COORD)),
                bringing(scriptTellPlayer(GAME_ACTOR_MESSAGE_PLACE),
                         _stand({-4300, LIFT.z}, FACING_EAST, PAD_ABOVE)),
                calls(),
                bringing(scriptTellActor(GOLEM, ACTOR_MESSAGE_PLACE),
                         _stand(OSTRANE_LEAVES, FACING_WEST, PAD_ABOVE)),
                actorPlays(GOLEM, FACES_THEM, 0),
                scriptCaptions(CAPTION_DEPARTURE),
                scriptWaitFor(GAME_TASK_SLOT_PLAYER),
                scriptPause(),
                calls(BENDS),
                scriptWait(12),
                calls(RISES_AGAIN),
                scriptPause(),
                actorPlays(GOLEM, RISES_UP),
                scriptPause(),
                actorPlays(GOLEM, LEAPS_AWAY, 0),
                scriptWait(12),
                scriptHideWeapons(SCRIPT_PLAYERS),
                leftOut(),
                leftOut(),
                kesraPlays(REPORTS),
                actorObeys(ORSK_WAITS, {.command = DRAWS}),
                leftOut(),
                actorPlays(ORSK_WAITS, SHOOTS, 0),
                scriptPause(),
                kesraPlays(TALKS),
                actorPlays(ORSK_WAITS, TALKS_OF_IT),
                scriptPause(),
                calls(),
                _sound(SOUND_BLOW),
                scriptPause(),
                _sound(SOUND_ROTORS),
                scriptWait(TOWER_SHAKES),
                scriptActorShown(HELICOPTER_COMES, ACTOR_DRAW_SHOW),
                scriptView(VIEW_FLIGHT),
                scriptWait(FLIGHT / 2),
                _sound(SOUND_BLOW),
                scriptWait(FLIGHT / 2),
                scriptPause(),
                scriptPause(),
                scriptSoundStop(ROTORS, FADE),
                scriptFadeOut(FADE), // the figures are drawn longer than the picture behind them
                scriptWait(FADE),
                calls(),
                scriptEnd()});
    // The rotors sound until they are stopped, so a skip has to stop them too; with a fade of 0
    // they break off at once.
    tellScript(room, LANDING_PAD + "DepartureSkipScript",
               {CLEAN_UP, scriptSoundStop(ROTORS, 0), calls(), scriptEnd()});
    room.tables[LANDING_PAD + "LiftPlayerPlacement"] =
        discRecords<ActorTransform>({_stand({0, 0}, FACING_EAST, 60)});
    // The same request that _runLift would send for RISES, but as a table under its own key and
    // not as a script's command.
    room.tables[LANDING_PAD + "LiftRaiseRequest"] =
        discRecords<AnimationPlayRequest>({scriptRequest(RISES, 0, false)});
    room.tables[LANDING_PAD + "LiftPlayerAnimationRequest"] =
        discRecords<AnimationPlayRequest>({scriptRequest(AIMS, 0, false)});
    // As the tower shakes: each time a little longer
    const std::string rumbles =
        "room/meridane_helicopter_landing_pad/_gMeridaneHelicopterLandingPadDeparture";
    // Writes one rumble as two tables. The first segment goes from 60 to `level` and the second
    // from there to 0, each in `frames`: "First" climbs to 150 in 12 frames. `commands` must be at
    // least 2, as two are always filled in. With more, the second command plays segment 1; with
    // just two, it ends the script. The rest stay zero.
    const auto rumble = [&](const char* name, size_t commands, u8 level, u8 frames) {
        std::vector<PadScriptCmd> pad(commands);
        pad[0].lerpCommand = {PAD_SCRIPT_PLAY, 0};
        pad[1].lerpCommand = {static_cast<u8>(commands > 2 ? PAD_SCRIPT_PLAY : PAD_SCRIPT_END), 1};
        room.tables[rumbles + name + "VibrationCommands"] = bytesOf(pad);
        room.tables[rumbles + name + "VibrationSegments"] =
            discRecords<PadScriptVibrationSegment>({{60, level, frames, 0}, {level, 0, frames, 0}});
    };
    rumble("First", 4, 150, 12);
    rumble("Second", 4, 190, 18);
    rumble("Third", 2, 240, 28);
    // His last blow in the fight
    const std::string strike =
        "room/meridane_helicopter_landing_pad/gMeridaneHelicopterLandingPadLethalStrikeVibration";
    // The first record plays segment 0 in its second half, and the next record ends both halves.
    room.tables[strike + "Commands"] = discRecords<PadScriptCmd>(
        {{{PAD_SCRIPT_END, 0}, {PAD_SCRIPT_PLAY, 0}}, {{PAD_SCRIPT_END, 0}, {PAD_SCRIPT_END, 0}}});
    room.tables[strike + "Segment"] = discRecords<PadScriptVibrationSegment>({{255, 60, 24, 0}});
}

// A cue other than 0 belongs to a scriptPause of the scene with that caption, counted from 1.
// Lines with cue 0 follow the one before without a step in the script.
void _addCaptions(RoomPlan& room) {
    const auto kesra = [](std::string_view text, u8 cue = 0) {
        return CaptionText{.text = text, .speaker = CAPTION_KESRA, .cue = cue};
    };
    const auto ostrane = [](std::string_view text, u8 cue) {
        return CaptionText{.text = text, .speaker = CAPTION_OSTRANE, .cue = cue};
    };
    const auto orsk = [](std::string_view text, u8 cue = 0) {
        return CaptionText{.text = text, .speaker = CAPTION_ORSK, .cue = cue};
    };
    /// Only for the scene, which goes on.
    const auto over = [](u8 cue) { return CaptionText{.text = "", .cue = cue}; };
    // Lets the view change with a line instead of by a script command: the intro cuts to
    // VIEW_KESRA_BELOW at cue 4 and back to VIEW_OSTRANE_ABOVE at cue 5.
    const auto from = [](View view, CaptionText text) {
        text.view = view;
        return text;
    };
    // Makes room for numbers 0 to 12 before `say` fills some of them. Numbers not named here, such
    // as 2 and 3, stay as resize leaves them.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_CITY, {kesra("All of Meridane, and nobody looks up.")});
    say(room, CAPTION_LEAVE, {kesra("The lift is down. Shall I go up?\n[10:Yes] [11:No]")});
    say(room, CAPTION_STAY, {kesra("Not back down there. The tower won't\nstand much longer.")});
    say(room, CAPTION_INTRO,
        {kesra("Where is the detonator?", 1), ostrane("It has done its work. The clock runs\nby itself.", 2),
         ostrane("Nobody needs it any more.", 3), from(VIEW_KESRA_BELOW, kesra("Stay where you are!", 4)),
         from(VIEW_OSTRANE_ABOVE, ostrane("I was about to say the same to you, Kesra.", 5)),
         ostrane("And mind the boxes over the walk. They\nare full of current.", 0), over(6)});
    say(room, CAPTION_ENDING,
        {kesra("Is it over?", 1), kesra("The lift ... somebody has sent it down.", 2), over(3)});
    say(room, CAPTION_DEPARTURE,
        {kesra("Behind you! It has climbed up here!", 1), orsk("Don't let it near the edge!", 2),
         orsk("Gone. Just like that.", 3), kesra("There is a bomb below us.", 4),
         orsk("More than one. I have called for a ride."), kesra("It begins!", 5),
         orsk("There they are. Keep your head down.", 6), over(7), over(8)});
}

} // namespace

// The parts write under different names, and scripts find their captions by number, so the order
// of these calls is free.
void landing_pad_plan::addScenes(RoomPlan& room) {
    tellScript(room, LANDING_PAD + "AmbientSoundScript", {_sound(SOUND_WIND), scriptEnd()});
    _addIntro(room);
    _addEnding(room);
    _addDeparture(room);
    _addCaptions(room);
}
