// The plaza before the tower: where she can walk, who stands there, and what is said.
#include "discmake/content/rooms/plaza/plaza_plan.h"

#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/room_mesh.h"
#include "discmake/content/rooms/kit/room_script.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "gameplay/areas/area.h"
#include "main/models/angles.h"
#include "stages/meridane/actors/police_officers/police_officers.h"
#include "stages/meridane/meridane_areas.h"

#include <algorithm>
#include <utility>

namespace {

// Given as x and z. She and the sergeant are about 1560 apart, and VIEW_TALK looks at nearly the
// middle between them, so the three belong together.
constexpr PlanPoint SERGEANT_AT = {13350, 5250}, SHE_AT_SERGEANT = {14340, 4040}, ROOKIE_AT = {1500, 14350};
constexpr s32 SERGEANT_YAW = 1600, ROOKIE_YAW = 2150; // towards her

/// The films belong to the first one, so she can't go on in any other. It looks like that of her way does
/// where she talks to the sergeant; meanwhile they are seen from the side.
enum View : u8 { VIEW_OF_FILMS = 1, VIEW_TALK };

// These numbers index room.captions. 5 is left out, and CAPTIONS, which is 11, has to stay last
// because it gives the size.
enum Caption : u8 {
    CAPTION_SERGEANT = 1,
    CAPTION_WRECK,
    CAPTION_ROOKIE,
    CAPTION_OFFICERS,
    CAPTION_CROWD = 6, // these two are those of places on the floor
    CAPTION_STREET,
    CAPTION_SOMETHING_BIG,
    CAPTION_WATCH_YOURSELF,
    CAPTION_NO_TIME,
    CAPTIONS,
};

// --- Who is there, by placement

enum Officer : s32 { ROOKIE, SERGEANT };

// The placements stand in the order of enum Officer, since the scripts address an officer by that
// number: the rookie is 0 and the sergeant 1. Swapping the rows would swap their parts in the
// scenes.
void _addOfficers(RoomPlan& room) {
    const auto place = [](PoliceOfficer who, PlanPoint at, s32 yaw) {
        // The height stays 0, which is the ground. Places and yaw have to fit into 16 bits.
        return AreaPlacement{.entryId = who,
                             .x = static_cast<s16>(at.x),
                             .z = static_cast<s16>(at.z),
                             .yaw = static_cast<s16>(yaw)};
    };
    room.tables["room/meridane_stage/gMeridaneStagePlazaVariant1Placements"] =
        discRecords<AreaPlacement>({place(POLICE_OFFICER_ROOKIE, ROOKIE_AT, ROOKIE_YAW),
                                    place(POLICE_OFFICER_SERGEANT, SERGEANT_AT, SERGEANT_YAW),
                                    {.entryId = AREA_ENTRY_END}});
    // Names the same two by entryId, so the order needn't be that of the placements. Both lists
    // close with the end mark.
    room.tables["room/meridane_plaza/_gMeridanePlazaVariant1Resources"] =
        discRecords<AreaResource>({{.entryId = POLICE_OFFICER_SERGEANT},
                                   {.entryId = POLICE_OFFICER_ROOKIE},
                                   {.entryId = AREA_ENTRY_END}});
}

// --- What happens. All that somebody is to do is told to an officer.

AnimationPlayRequest _clip(s32 whose, s32 clip, s32 blendFrames = 8) {
    // Scenes blend into a clip over 8 frames unless told otherwise.
    return scriptBankRequest(whose, clip, blendFrames);
}
// Her clips, too, are sent to an officer, who is only the one addressed: the request names the
// player as the one to be animated.
ToldCommand _she(Officer by, s32 clip) {
    return bringing(scriptTellActor(by, ACTOR_MESSAGE_PLAY_ANIMATION),
                    _clip(POLICE_OFFICERS_ANIMATION_PLAYER, clip));
}
// Each officer has a source of his own for clips, so a clip's number means something only together
// with the officer.
s32 _sourceOf(Officer who) {
    return who == ROOKIE ? POLICE_OFFICERS_FOLLOW_UP_ROOKIE : POLICE_OFFICERS_FOLLOW_UP_SERGEANT;
}
ToldCommand _he(Officer who, s32 clip) {
    return bringing(scriptTellActor(who, ACTOR_MESSAGE_PLAY_ANIMATION), _clip(_sourceOf(who), clip));
}
/// A body that can move.
ToldCommand _moves(Officer who, s32 clip) {
    // One row does both: the message switches the body, and the request brought along gives it a
    // clip to begin with. The flag tells the rookie from the sergeant.
    ToldCommand row = bringing(scriptTellActor(who, ACTOR_MESSAGE_SET_MODEL_DRAW, who == ROOKIE));
    row.alsoBrought = discRecords<AnimationPlayRequest>({_clip(_sourceOf(who), clip)});
    return row;
}
// The counterpart of _moves, which the sergeant's scenes send when he has finished.
EvsCommand _standsStill(Officer who) {
    return scriptTellActor(who, POLICE_OFFICERS_MESSAGE_SET_CULLED_BODY, who == ROOKIE);
}
const EvsCommand SHE_IS_FREE = scriptLetGo(), CLEAN_UP = scriptCleanUp();

// The values are clip numbers of her source, so the gaps matter and a new name needs its number
// written out.
enum KesraClip : s32 {
    STANDS,
    SHOWS_BADGE,
    PUTS_IT_AWAY,
    ASKS_WHAT_HAPPENS = 5,
    ASKS_ABOUT_PEOPLE = 7,
    THANKS,
    ASKS_ABOUT_ROOF
};
// Start of the keys below: with "SergeantSceneScript" it gives the whole name of that table.
const std::string PLAZA = "room/meridane_plaza/_gMeridanePlaza";

void _addSergeant(RoomPlan& room) {
    tellScript(room, PLAZA + "SergeantSceneScript",
               {_moves(SERGEANT, 24),
                scriptWait(4),
                scriptCaptions(CAPTION_SERGEANT),
                _she(SERGEANT, STANDS),
                scriptPause(),
                _she(SERGEANT, SHOWS_BADGE),
                _he(SERGEANT, 24),
                scriptPause(),
                _she(SERGEANT, PUTS_IT_AWAY),
                _he(SERGEANT, 2),
                scriptPause(),
                _he(SERGEANT, 4),
                scriptPause(),
                _she(SERGEANT, ASKS_ABOUT_PEOPLE),
                scriptPause(),
                _she(SERGEANT, ASKS_WHAT_HAPPENS),
                scriptPause(),
                _he(SERGEANT, 6),
                scriptPause(),
                _he(SERGEANT, 7),
                scriptPause(),
                _he(SERGEANT, 8),
                scriptPause(),
                _she(SERGEANT, THANKS),
                scriptPause(),
                scriptPause(),
                _standsStill(SERGEANT),
                _she(SERGEANT, STANDS),
                scriptView(VIEW_OF_FILMS),
                scriptWait(3),
                SHE_IS_FREE,
                scriptEnd()});
    // Has to leave things as the whole scene does: the sergeant still, her standing, the view of
    // the films set and her free. CLEAN_UP comes first, so that what follows isn't mixed with the
    // scene that was broken off.
    tellScript(room, PLAZA + "SergeantSceneSkipScript",
               {CLEAN_UP, _standsStill(SERGEANT), scriptWait(4), _she(SERGEANT, STANDS),
                scriptViewAnew(VIEW_OF_FILMS), scriptWait(3), SHE_IS_FREE, scriptEnd()});
    // Both short answers run alike: the sergeant gets his clip with the body, and again when the
    // captions have begun. The two pauses belong to cues 1 and 2 of the caption.
    const auto again = [&room](const std::string& name, s32 clip, Caption caption) {
        tellScript(room, PLAZA + name,
                   {_moves(SERGEANT, clip), scriptWait(4), scriptCaptions(caption), _she(SERGEANT, STANDS),
                    _he(SERGEANT, clip), scriptPause(), scriptPause(), _standsStill(SERGEANT), SHE_IS_FREE,
                    scriptEnd()});
    };
    again("SergeantAgain1Script", 9, CAPTION_SOMETHING_BIG);
    again("SergeantAgain2Script", 10, CAPTION_WATCH_YOURSELF);
    // The sergeant does nothing here, so his body needn't be switched to moving and back.
    tellScript(room, PLAZA + "SergeantAgainLaterScript",
               {scriptCaptions(CAPTION_NO_TIME), _she(SERGEANT, STANDS), scriptPause(), scriptPause(),
                SHE_IS_FREE, scriptEnd()});
}

void _addRookie(RoomPlan& room) {
    // Like the entrance talk below, it ends without setting a view or letting her go, other than
    // the sergeant's scenes. Cameras for both are added in _addFilms.
    tellScript(room, PLAZA + "HelicopterWreckScript",
               {scriptCaptions(CAPTION_WRECK), scriptPause(), scriptPause(), scriptEnd()});
    // Ten pauses for cues 1 to 10 of CAPTION_ROOKIE. At cue 1 he reacts while she shows the badge,
    // and she puts it away at cue 3, with "Yes. Alone."
    tellScript(room, PLAZA + "EntranceOfficerTalkScript",
               {_moves(ROOKIE, 2),
                scriptWait(4),
                scriptCaptions(CAPTION_ROOKIE),
                _she(ROOKIE, STANDS),
                scriptPause(),
                _he(ROOKIE, 3),
                _she(ROOKIE, SHOWS_BADGE),
                scriptPause(),
                _he(ROOKIE, 2),
                scriptPause(),
                _she(ROOKIE, PUTS_IT_AWAY),
                scriptPause(),
                _she(ROOKIE, ASKS_ABOUT_ROOF),
                scriptPause(),
                _he(ROOKIE, 5),
                scriptPause(),
                _she(ROOKIE, ASKS_ABOUT_PEOPLE),
                scriptPause(),
                _she(ROOKIE, THANKS),
                scriptPause(),
                _he(ROOKIE, 6),
                scriptPause(),
                _she(ROOKIE, STANDS),
                scriptPause(),
                scriptEnd()});
    tellScript(room, PLAZA + "EntranceOfficerTalkSkipScript", {CLEAN_UP, scriptEnd()});
}

/// When she is inside.
void _addOfficersTalk(RoomPlan& room) {
    // The rookie moves only a little from ROOKIE_AT, but the sergeant comes from the far side of
    // the plaza. He ends up 1050 east of the rookie and looks west, towards him.
    constexpr PlanPoint ROOKIE_STOPS = {1300, 14500}, SERGEANT_COMES = {2350, 15000};
    // Both bodies are switched to moving before they are put in their new places, and the captions
    // begin only after that. The eleven pauses belong to cues 1 to 11 of CAPTION_OFFICERS; where
    // both react to a line, their two rows stand between the same pauses.
    tellScript(room, PLAZA + "OfficersTalkScript",
               {_moves(ROOKIE, 9),
                _moves(SERGEANT, 14),
                scriptWait(4),
                actorStandsAt(ROOKIE, ROOKIE_STOPS, 1024),
                actorStandsAt(SERGEANT, SERGEANT_COMES, FACING_WEST),
                scriptCaptions(CAPTION_OFFICERS),
                _he(ROOKIE, 9),
                _he(SERGEANT, 14),
                scriptPause(),
                _he(ROOKIE, 10),
                _he(SERGEANT, 15),
                scriptPause(),
                _he(ROOKIE, 13),
                _he(SERGEANT, 16),
                scriptPause(),
                _he(SERGEANT, 17),
                scriptPause(),
                _he(SERGEANT, 23),
                scriptPause(),
                _he(ROOKIE, 12),
                _he(SERGEANT, 16),
                scriptPause(),
                _he(SERGEANT, 19),
                scriptPause(),
                _he(ROOKIE, 12),
                scriptPause(),
                _he(SERGEANT, 21),
                scriptPause(),
                _he(ROOKIE, 14),
                _he(SERGEANT, 22),
                scriptPause(),
                scriptPause(),
                scriptEnd()});
    tellScript(room, PLAZA + "OfficersTalkEndScript", {scriptWait(60), scriptEnd()});
}

void _addCaptions(RoomPlan& room) {
    // A cue of 0 is for lines at which no script goes on.
    const auto kesra = [](std::string_view text, u8 cue = 0) {
        return CaptionText{.text = text, .speaker = CAPTION_KESRA, .cue = cue};
    };
    const auto officer = [](std::string_view text, u8 cue = 0) {
        return CaptionText{.text = text, .cue = cue};
    };
    /// Only for the scene, which goes on.
    const auto over = [](u8 cue) { return CaptionText{.text = "", .cue = cue}; };
    // Slots 0 to 10, made before the first say(). Nothing here fills 0 and 5.
    room.captions.resize(CAPTIONS);
    CaptionText first = officer("Ma'am, this is a closed area.");
    // The first line brings the view from the side. The scene and its skip script both have to go
    // back to VIEW_OF_FILMS.
    first.view = VIEW_TALK;
    // The last two entries only carry cues 10 and 11, for the pauses after her thanks.
    say(room, CAPTION_SERGEANT,
        {first, kesra("Kesra, from headquarters.", 1), officer("Let me see ... You're cleared.", 2),
         officer("Go right in.", 3), kesra("Sergeant?", 4), kesra("What is going on in there?", 5),
         officer("It got out of hand an hour ago.", 6), officer("We sent men in. Nobody came out.", 7),
         officer("Then their helicopter came down.", 8), kesra("I see.", 9), over(10), over(11)});
    say(room, CAPTION_WRECK, {kesra("Nobody got out of that one.", 1), over(2)});
    // "Nobody knows." has no cue, as the script has no clip for it and no pause. Giving it one
    // would put each later line a step out of time with the clips.
    say(room, CAPTION_ROOKIE,
        {officer("Stop there, please!"), kesra("It's all right. Here.", 1),
         officer("From headquarters? Alone?", 2), kesra("Yes. Alone.", 3), kesra("Who is on the roof?", 4),
         officer("The special unit. They don't answer.", 5), kesra("And the people inside?", 6),
         officer("Nobody knows."), kesra("Then I'll look.", 7), officer("Mind your step in there.", 8),
         over(9), over(10)});
    say(room, CAPTION_OFFICERS,
        {officer("Sergeant! Sergeant!"), officer("Slowly, son.", 1),
         officer("I let an agent in. A woman.", 2), officer("A woman ...", 3),
         officer("One of those who hunt them.", 4), officer("Hunt what, sir?", 5),
         officer("You have heard of them, too.", 6), officer("So they are real?", 7),
         officer("Back to your post.", 8), officer("Yes, sir.", 9), over(10), over(11)});
    // This one and the next have no cues, since no script here waits for them.
    say(room, CAPTION_CROWD, {kesra("Reporters. They know even less than I do.")});
    say(room, CAPTION_STREET, {kesra("The street is shut. There's only one way\nfrom here.")});
    // Cue 1 is on the spoken line itself and cue 2 after it, which makes the two pauses of a short
    // script.
    say(room, CAPTION_SOMETHING_BIG, {officer("It must be something big, if they send you.", 1), over(2)});
    say(room, CAPTION_WATCH_YOURSELF, {officer("Watch yourself in there.", 1), over(2)});
    say(room, CAPTION_NO_TIME, {kesra("He has enough to do.", 1), over(2)});
}

/// By the numbers that the game's code has for them.
void _addLights(RoomPlan& room) {
    // Sirens have the slots 1 to 6, flares 7 to 11 and glows 12 to 18. The four flares leave 11 at
    // zero, and 0 isn't filled, either.
    constexpr size_t LIGHTS = 19, FIRST_SIREN = 1, FIRST_FLARE = 7, FIRST_GLOW = 12;
    std::vector<SVECTOR> places(LIGHTS);
    const auto put = [&places](size_t first, const std::vector<Point>& lights) {
        // Copies without checking for space: a seventh siren would be overwritten by the first
        // flare, and more than seven glows would run past the end.
        std::ranges::transform(lights, places.begin() + static_cast<s32>(first), roomVector);
    };
    put(FIRST_SIREN, plazaSirens());
    put(FIRST_FLARE,
        {plazaBarrier(2, true), plazaBarrier(6, false), plazaBarrier(9, true), plazaBarrier(13, true)});
    std::vector<Point> glows;
    for (const PlanLamp& lamp : room.lamps) {
        // Lamps with no radius give no glow. With the three fixed ones below there is room for
        // four lamps. Their height counts upwards, so it changes its sign.
        if (lamp.radius > 0) {
            glows.push_back({lamp.x, -lamp.above, lamp.z});
        }
    }
    // The burning helicopter, and signals on the tower's corners
    glows.insert(glows.end(), {{-3300, -2300, 12600}, {-9600, -16900, 16900}, {11600, -16900, 16900}});
    put(FIRST_GLOW, glows);
    room.tables[PLAZA + "AmbientLightPlacements"] = bytesOf(places);
}

void _addFilms(RoomPlan& room) {
    const std::string path = "rooms/meridane/plaza/";
    constexpr std::pair<PlazaFilm, const char*> CAMERAS[] = {
        {PLAZA_FILM_FORWARD, "traversal"},           {PLAZA_FILM_WRECK, "helicopter_wreck"},
        {PLAZA_FILM_OFFICERS_TALK, "officers_talk"}, {PLAZA_FILM_ENTRANCE_TALK, "entrance_officer_talk"},
        {PLAZA_FILM_ENTERING, "entering_tower"},
    };
    // The name becomes part of the table's key, so it has to stay as it is, whatever the film is
    // called here.
    for (const auto& [film, name] : CAMERAS) {
        room.tables[path + name + "_camera_path"] = bytesOf(plazaCameras(film));
    }
    std::vector<VECTOR3> shots;
    for (const Point at : plazaWay()) {
        // The casts cut off fractions, towards 0.
        shots.push_back({static_cast<s32>(at.x), static_cast<s32>(at.y), static_cast<s32>(at.z)});
    }
    room.tables[path + "traversal_shot_positions"] = bytesOf(shots);
}

/// They go with the film; until it begins they stand outside.
void _addMovedWalls(RoomPlan& room) {
    // The faces stand beyond the outline, which reaches from -900 to 25200 in x and from 0 to
    // 17600 in z. TOP is 1000 above the ground, as y grows downwards.
    constexpr float WEST = -4000, EAST = 29000, SOUTH = -4000, NORTH = 20000, TOP = -1000;
    // Corners go along the top and then along the bottom. The east face lists north first and the
    // west face south first, so that both face inwards, as `out` says.
    room.movedFaces = {
        {.corners = {{WEST, TOP, SOUTH}, {WEST, TOP, NORTH}, {WEST, 0, SOUTH}, {WEST, 0, NORTH}},
         .out = {1, 0, 0}},
        {.corners = {{EAST, TOP, NORTH}, {EAST, TOP, SOUTH}, {EAST, 0, NORTH}, {EAST, 0, SOUTH}},
         .out = {-1, 0, 0}},
    };
}

RoomPlan _plaza() {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::MeridanePlaza};
    // CoverSearch::sprites() gives such a room no covers, so only sprites of its own would be
    // drawn before figures.
    room.isFilmed = true;
    // Comes before _addLights, which reads the room's lamps.
    addPlazaGround(room);
    // Between the barriers, and no farther aside than the film shows her
    room.outline = {{25200, 0},    {18400, 940},  {8800, 4980},  {4600, 7810},  {3850, 8560},  {2900, 10100},
                    {2200, 10800}, {1000, 10950}, {-900, 12000}, {-900, 17600}, {2900, 17600}, {2900, 13400},
                    {7200, 10600}, {13000, 7300}, {18200, 5350}, {25200, 4100}};
    // There is one wall for each corner, the last leading back to the first. They only limit where
    // she walks, so each is marked as unseen.
    for (u32 wall = 0; wall != room.outline.size(); wall++) {
        room.unseenWalls.push_back(wall);
    }
    // The view of the way is built around the place where she talks to the sergeant. VIEW_TALK
    // stands 1450 above the ground and looks slightly down, at a point 980 above it between the
    // two.
    room.views = {
        plazaViewOfWay(VIEW_OF_FILMS, SHE_AT_SERGEANT),
        {.number = VIEW_TALK, .from = {15050, -1450, 6350}, .at = {13800, -980, 4640}, .zoom = 212}};
    // Just inside the east end of the outline, looking west along the way. Its view is
    // VIEW_OF_FILMS.
    room.entries = {{.number = 1, .at = {24000, 2000}, .yaw = FACING_WEST, .view = 1}};
    _addMovedWalls(room);
    _addOfficers(room);
    _addSergeant(room);
    _addRookie(room);
    _addOfficersTalk(room);
    _addCaptions(room);
    _addLights(room);
    _addFilms(room);
    return room;
}
// Stays at the end, after PLAZA, SHE_IS_FREE and CLEAN_UP. Constants of a file are set up in their
// order, so those are ready even if _plaza is called at once.
const RoomContent _gPlaza(_plaza);

} // namespace
