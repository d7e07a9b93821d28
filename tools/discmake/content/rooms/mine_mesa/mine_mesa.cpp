// The mesa above the mine, at dusk: open ground between rocks that breaks off in the south, floodlights on
// poles, a car that won't go any further, and the mine's door in the west.
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/ground/room_mesh.h"
#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/mine_mesa/mine_mesa_land.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/sounds/tones.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

using namespace mine_mesa_land;

// Describes an open-air room: its cameras, the places that react to her, what is said, and the
// tables that its scenes need, along with saved games, a sound bank and one scene's sound computed
// by formula. _mesa lays the land first and then passes one RoomPlan through the helpers, each of
// which fills in its own part. Two orders matter: the captions get their slots before say fills
// them, and _addAmbientLight follows _addViews because it counts the views. The content objects at
// namespace level hand the builder functions on.
enum RoomAction : u8 { ACTION_BATTLE = 1, ACTION_TALK = 2 };
// Indices into room.captions; CAPTIONS comes to 16 and is its size. 2 is left out, so the first
// talk is 3. A new caption belongs right before CAPTIONS, where it shifts no other.
enum Caption : u8 {
    CAPTION_CAR = 1,
    CAPTION_FIRST_TALK = 3,
    CAPTION_LATER_TALK,
    CAPTION_FAREWELL,
    CAPTION_FLOODLIGHT,
    CAPTION_DROP,
    CAPTION_CLIFF,
    CAPTION_RUINS,
    CAPTION_PORTAL,
    CAPTION_EAST,
    CAPTION_TRACKS,
    CAPTION_TRACKS_LATER,
    CAPTION_INTO_MINE,
    CAPTION_ARRIVAL,
    CAPTIONS,
};

// --- Views. What is said shows the door; those of 6, 7 and 9 to 11 belong to scenes.

constexpr u8 VIEW_DOOR = 1, VIEW_TALK = 7, VIEW_EMPTY_DESERT = 10, VIEW_OF_ALL = 11;

// The boundaries at the end divide the ground between views 2, 3, 4, 5 and 8. Left and right are
// those of somebody who walks from the first point to the second: on the last line, which runs
// east at z = 2750, view 4 lies to the north and view 8 to the south.
void _addViews(RoomPlan& room) {
    // The numbers run from 1 to 11 without a gap. _addAmbientLight relies on that, as it makes one
    // entry for each view and finds it by the view's number.
    room.views = {
        {.number = VIEW_DOOR, .from = {3700, -1700, 5300}, .at = {-300, -1000, 3600}, .zoom = 230},
        {.number = 2, .from = {200, -2310, 1110}, .at = {5900, -420, 1020}, .zoom = 260},
        {.number = 3, .from = {10930, -4100, 6000}, .at = {6760, -80, 7540}, .zoom = 228},
        {.number = 4, .from = {15010, -3000, 7360}, .at = {10030, -510, 5120}, .zoom = 229},
        {.number = 5, .from = {2200, -2900, -4200}, .at = {100, -800, 3700}, .zoom = 275},
        {.number = 6, .from = {9800, -2863, 1075}, .at = {6950, -800, 2050}, .zoom = 290},
        {.number = VIEW_TALK, .from = {5300, -1800, 100}, .at = {6750, -850, 2600}, .zoom = 300},
        {.number = 8, .from = {11950, -2850, -3050}, .at = {9150, 180, 3000}, .zoom = 268},
        {.number = 9, .from = {11500, -4500, 4100}, .at = {5500, -900, 3950}, .zoom = 265},
        {.number = VIEW_EMPTY_DESERT, .from = {9000, -2500, 2490}, .at = {13030, -680, 6540}, .zoom = 217},
        {.number = VIEW_OF_ALL, .from = {12390, -2500, 2380}, .at = {6750, -580, 3500}, .zoom = 237},
    };
    // Around the car
    room.boundaries = {
        {.from = {2600, -900}, .to = {4000, 3200}, .left = 5, .right = 2},
        {.from = {4000, 4800}, .to = {2400, NORTH}, .left = 5, .right = 3},
        {.from = {8750, 4800}, .to = {8750, NORTH}, .left = 3, .right = 4},
        {.from = {7365, -200}, .to = {7365, 3200}, .left = 2, .right = 8},
        {.from = {8750, 2750}, .to = {8750, 3200}, .left = 8, .right = 4},
        {.from = {8750, 2750}, .to = {EAST, 2750}, .left = 4, .right = 8},
    };
}

// --- What happens where

/// The room's code counts on their order, which begins with the door.
void _addActions(RoomPlan& room) {
    // The four strips send the same ACTION_BATTLE, so the parameter doesn't tell on which side she
    // left. They need no button: walking in is enough.
    const auto battle = [&room](PlanPoint middle, float width, float depth) {
        room.actions.push_back({.middle = middle,
                                .width = width,
                                .depth = depth,
                                .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                                .parameter0 = ACTION_BATTLE,
                                .above = 48});
    };
    // Together the strips frame the middle of the mesa: x 895 to 1761 in the west, 10927 to 11793
    // in the east, z -210 to 658 in the south and 7406 to 8274 in the north. Entry 1 by the car
    // lies inside the frame, so she can move about there before she touches one.
    battle({1328, 3728}, 866, 8096);
    battle({11360, 3808}, 866, 8096);
    battle({6304, 224}, 8706, 868);
    battle({6304, 7840}, 8706, 868);
    // Covers about x 4710 to 7607 and z 1510 to 4407. Entry 1 at {7060, 2570} lies within it, so
    // she can talk at once, but it takes the button, as DIRECTION_CONTROL_WITHOUT_BUTTON isn't
    // set.
    room.actions.push_back({.middle = {6159, 2959},
                            .width = 2897,
                            .depth = 2897,
                            .control = DIRECTION_ACTION_ROOM,
                            .parameter0 = ACTION_TALK,
                            .facing = FACING_THE_MIDDLE,
                            .above = 48});
    // Places east, north and south of the car. addLook returns a reference to the action that it
    // has just added; the flag is joined on at once, before a further action can move the list's
    // contents.
    for (const PlanPoint at : {PlanPoint{9248, 4016}, {8272, 4880}, {8256, 3072}}) {
        addLook(room, at, 840, 840, CAPTION_CAR).control |= DIRECTION_CONTROL_OUTSIDE_BATTLE;
    }
    addLook(room, {-100, 4500}, 1000, 1000, CAPTION_PORTAL);
    addLook(room, {7600, 1300}, 1400, 1400, CAPTION_DROP);
    addLook(room, {8900, 8000}, 1400, 1400, CAPTION_CLIFF);
    // The four floodlights share one caption, yet this one stands apart from the other three.
    // Grouping them would shift the places in between, whose order has to stay.
    addLook(room, {LAMP_NORTH.x, LAMP_NORTH.z}, 1100, 1100, CAPTION_FLOODLIGHT);
    addLook(room, {11900, 3900}, 1400, 1400, CAPTION_EAST);
    // Alone among the looks it passes TO_ROOM, and it has to spell out the facing too, because
    // that comes earlier in the parameter list.
    addLook(room, {450, 2300}, 1000, 1000, CAPTION_TRACKS_LATER, FACING_THE_MIDDLE, TO_ROOM);
    addLook(room, {300, 7300}, 1600, 1600, CAPTION_RUINS);
    addLook(room, {LAMP_WEST.x, LAMP_WEST.z}, 1100, 1100, CAPTION_FLOODLIGHT);
    addLook(room, {LAMP_SOUTH.x, LAMP_SOUTH.z}, 1100, 1100, CAPTION_FLOODLIGHT);
    addLook(room, {LAMP_EAST.x, LAMP_EAST.z}, 1100, 1100, CAPTION_FLOODLIGHT);
}

// --- What is said

CaptionText _kesra(std::string_view text, u8 cue = 0, u8 minFrames = 0) {
    // A cue of 0 is the plain case, for lines that no scene has to recognise; those that one does
    // are numbered from 1.
    return {.text = text, .speaker = CAPTION_KESRA, .cue = cue, .minFrames = minFrames};
}
// It changes its own copy and returns that, so it can be wrapped round _kesra or _darro in the
// middle of a list.
CaptionText _seenIn(u8 view, CaptionText text) {
    text.view = view;
    return text;
}
CaptionText _darro(std::string_view text, u8 cue = 0, u8 minFrames = 0) {
    return {.text = text, .speaker = CAPTION_DARRO, .cue = cue, .minFrames = minFrames};
}

void _addCaptions(RoomPlan& room) {
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_CAR, {_kesra("Sand in the engine. This car won't\nleave before we do.")});
    // The silence in between cuts to the door he speaks of. The line after it names VIEW_TALK
    // again to bring the picture back to the two of them.
    say(room, CAPTION_FIRST_TALK,
        {_seenIn(VIEW_TALK, _darro("The mine's door is over there, in the\nwest.", 1)),
         silence(0, 50, VIEW_DOOR), _seenIn(VIEW_TALK, _kesra("And those things?")),
         _darro("They come back when it gets dark."), silence(2, 10)});
    say(room, CAPTION_LATER_TALK,
        {_darro("I'll keep an eye on the desert. You look\nat the door.", 1), silence(2, 10)});
    // The cues run from 1 to 7 in the order of speaking; the opening silence and two of her lines
    // carry none. A line put in between can do without a cue too, so that the others keep theirs.
    say(room, CAPTION_FAREWELL,
        {silence(0, 50), _kesra("One down. Are you all right?", 1), _darro("Quiet ... Do you hear that?", 2),
         _darro("There. Out on the plain. A whole pack.", 3),
         _kesra("Then I'll keep the car between us. They run\ntheir heads into it."),
         _darro("No. Somebody has to close the road\nbehind them.", 4), _kesra("Alone?"),
         _darro("I was alone before I met you.", 5),
         _darro("Stay off the edge: they throw you over it.\nDon't wait for me.", 6), silence(7, 30)});
    say(room, CAPTION_FLOODLIGHT, {_kesra("A floodlight, and it works. Somebody\npays for power out here.")});
    say(room, CAPTION_DROP, {_kesra("Here the mesa ends. One push, and it is a\nlong way down.")});
    say(room, CAPTION_CLIFF, {_kesra("Smooth as a wall. Nobody climbs that.")});
    say(room, CAPTION_RUINS, {_kesra("Walls without roofs. The miners must\nhave lived there.")});
    say(room, CAPTION_PORTAL, {_seenIn(VIEW_DOOR, _kesra("Old timber, but the hinges have been\noiled."))});
    say(room, CAPTION_EAST, {_kesra("Claw marks, all over the rocks. They\nleap across.")});
    say(room, CAPTION_TRACKS, {_kesra("Tracks of boots lead to the door. None\nlead back.")});
    say(room, CAPTION_TRACKS_LATER, {_kesra("The wind has covered all tracks.")});
    say(room, CAPTION_INTO_MINE, {_kesra("Lamps, all the way in. And nobody under\nthem.")});
    // Both far views, at cues 3 and 5, belong to silences, so no words run across them. The two
    // spoken lines ask for at least 60 and 90 frames.
    say(room, CAPTION_ARRIVAL,
        {_darro("Something is out there!", 1, 60), silence(2, 30), silence(3, 70, VIEW_EMPTY_DESERT),
         silence(4, 40), silence(5, 100, VIEW_OF_ALL), _darro("They are gone. For now.", 6, 90),
         silence(7, 10)});
}

// --- What the scenes need besides

/// Three sides around her companion; the fourth is the car.
void _addSceneBox(RoomPlan& room) {
    // The points are given about zero and not about his place by the car. The box is 800 wide and
    // 760 deep, open at z = 640, and since it begins 400 under its zero height it reaches 1400
    // above it.
    addBarrier(room, "mine_mesa_collision_08EE4",
               {.line = {{-400, 640}, {-400, -120}, {400, -120}, {400, 640}},
                .height = 1800,
                .above = -400,
                .surface = SURFACE_NOTHING});
}

/// She walks backwards to him, a place a frame. At its end he is a little to her right: so she looks at
/// him over that shoulder, and the camera sees her face.
void _addRunPath(RoomPlan& room) {
    constexpr s32 ROWS = 46;
    constexpr Point FROM = {8780, 0, 2700}, TO = {7670, 0, 2650};
    std::vector<SVECTOR> path;
    for (s32 row = 0; row != ROWS; row++) {
        // Dividing by ROWS - 1 makes both ends part of the path: row 0 is FROM, row 45 is TO, and
        // row 9 is a fifth of the way, at x = 8558 and z = 2690. Without the cast the division
        // would be one of integers and give 0 for every row but the last.
        path.push_back(roomVector(between(FROM, TO, static_cast<float>(row) / (ROWS - 1))));
    }
    room.tables["mine_mesa_motion_06BC4"] = bytesOf(path);
}

/// The sky lights everybody, from wherever one looks.
void _addAmbientLight(RoomPlan& room) {
    // One entry more than there are views, since entry 0 is a header: for 11 views there are 12,
    // and view n has its light at index n. Called before _addViews it would count none.
    std::vector<WorldCoordRoomAmbientEntry> ambient(room.views.size() + 1,
                                                    {.color = {1750, 1500, 1600, 1600}});
    // This replaces the colour that the constructor put here as well; the header holds just the
    // count.
    ambient[0] = {.viewCount = static_cast<s16>(room.views.size())};
    room.tables["room/mine_mesa/_gMineMesaRoomAmbient"] = bytesOf(ambient);
}

RoomPlan _mesa() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::MineMesa};
    addMesaLand(room);
    // The distance along wall 0 counts from its southern end, hence DOOR_Z - SOUTH. View 5 is the
    // one that the first two boundaries give to the ground west of them.
    room.doors = {{.wall = 0,
                   .at = DOOR_Z - SOUTH,
                   .entry = 2,
                   .toArea = area::MineTunnelEntrance,
                   .toEntry = 1,
                   .view = 5,
                   .leaf = {.pattern = Pattern::PLANKS,
                            .color = color(158, 112, 72),
                            .other = color(52, 36, 26),
                            .size = 190},
                   .frame = {.color = color(78, 62, 50)}}};
    // Not a door but a place beside the car. It shares its numbering with the doors' entries, so
    // it can't be 2. At x = 7060 it is still west of the boundary at 7365, which makes view 2 the
    // right one to begin with.
    room.entries = {{.number = 1, .at = {7060, 2570}, .yaw = 2048, .view = 2}};
    _addViews(room);
    _addActions(room);
    _addCaptions(room);
    _addSceneBox(room);
    _addRunPath(room);
    _addAmbientLight(room);
    room.hints = {
        {OBJECTIVE_MINE_MESA_REACHED, "Darro waits by the car. Talk to him, then\nlook round."},
        {OBJECTIVE_MINE_MESA_BATTLE_STARTED,
         "The mine's door is in the west. Its tunnel leads\nto a gorge, and across that to a cavern."}};
    // The variants 1, 2 and 7 are those in which the saved games below start. The first reward is
    // marked for hard games.
    room.rewards = {
        {.variant = 1,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1,
         .isForHardGames = true},
        {.variant = 2, .items = {INVENTORY_ITEM_BUCKSHOT}, .forMedicineWheel = INVENTORY_ITEM_COLA},
        richReward(7)};
    return room;
}
const RoomContent _gMesa(_mesa);

/// Beside the car.
constexpr GameLocationKey _with(u8 variant) {
    return placeIn(STAGE_SHELTER, area::MineMesa, {.view = 2, .variant = variant});
}
std::vector<SavedGame> _makeGames() {
    // The story game alone sets the companion's schedule here; the two fights differ from each
    // other in name, variant and weapon.
    return {{.card = "story",
             .name = "mine mesa",
             .location = _with(1),
             .weapon = INVENTORY_ITEM_M4A1_RIFLE,
             .items = {INVENTORY_ITEM_STIM},
             .flags = {{GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_MESA}}},
            savedFight("creatures", "golems on the mesa", _with(7), INVENTORY_ITEM_M4A1_RIFLE),
            savedFight("vermin", "scavengers on the mesa", _with(2), INVENTORY_ITEM_SP12)};
}
const SavedGameContent _gGames(_makeGames);

/// The old door; her companion runs off; she falls, and a chaser; something far away.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The running feet of sound 3 are nine thuds 230 apart, so the last one begins at 8 * 230 =
    // 1840.
    return roomSounds(STAGE_SHELTER, area::MineMesa,
                      {{1, growl(190, 420) + later(250, clack(380))},
                       {2, thud(95, 260) + later(120, clack(300))},
                       {3, repeated(9, 230, thud(150, 70))},
                       {4, like(5, 3)},
                       {5, scream(900, 320, 900) + later(1300, thud(50, 500))},
                       {6, at(75, thud(42, 1500) + later(450, thud(36, 1350)))}});
});

/// All that one knows of them for now, since the picture is black: claws on the car's roof, a door, a cry.
/// Then something heavy comes down, and stones after it. The pad shakes from the second second on.
double _listen(double seconds, bool isRight) {
    // The right ear hears the noises 3 milliseconds further on, which sets the two sides apart.
    // The loudness goes by seconds and not by time, so each sound still begins on both sides at
    // once.
    const double time = seconds + (isRight ? 0.003 : 0.0);
    // The blow falls at 2 seconds: a tone that sinks from 36 to 28, with low noise over it. The
    // last term leads up to it, growing to 0.06 at 1 second and towards 0.12 at 2, where the
    // comparison turns to 0 and cuts it off.
    double level = 0.5 * std::sin(glidingPhase(time - 2, 36, 28, 2)) * loudnessSince(seconds, 2, 0.35) +
                   0.35 * noiseAt(time, 90) * loudnessSince(seconds, 2, 0.5) +
                   0.12 * noiseAt(time, 300) * std::min(seconds / 2, 1.0) * (seconds < 2);
    // Six strokes in the first second, and three more from 4.2 on, when the last stone at 3.7 has
    // fallen. The tone's phase counts from its own stroke, so each one glides from 1900 to 1300
    // alike.
    for (const double claw : {0.1, 0.22, 0.36, 0.62, 0.75, 0.86, 4.2, 4.33, 4.5}) {
        level += loudnessSince(seconds, claw, 0.045) *
                 (0.3 * noiseAt(time, 2600) + 0.16 * std::sin(glidingPhase(seconds - claw, 1900, 1300, 0.1)));
    }
    level += loudnessSince(seconds, 1.05, 0.05) *
             (0.4 * noiseAt(time, 420) + 0.35 * std::sin(glidingPhase(seconds - 1.05, 130, 90, 0.1)));
    constexpr double CRY = 1.3, CRY_FOR = 0.75;
    // The limits are needed because the swell is half a sine wave: it is 0 at both ends, so the
    // cry starts and stops without a click, and 1 in the middle, at 0.375. Past the end it would
    // turn negative and the cry would sound again.
    if (const double since = seconds - CRY; since > 0 && since < CRY_FOR) {
        const double swell = std::sin(std::numbers::pi * since / CRY_FOR);
        const double phase = glidingPhase(since, 1150, 520, CRY_FOR);
        // The second tone, at 1.49 times the first, is no whole multiple of it, which makes the
        // cry harsh; noise roughens it further.
        level +=
            0.3 * swell * (0.7 * std::sin(phase) + 0.4 * std::sin(1.49 * phase) + 0.3 * noiseAt(time, 1600));
    }
    // The noise rises with the time of the stone, from 445 for the one at 2.5 to 553 for the one
    // at 3.7, so that they don't all sound alike.
    for (const double stone : {2.5, 2.8, 3.0, 3.3, 3.35, 3.7}) {
        level += 0.2 * noiseAt(time, 220 + 90 * stone) * loudnessSince(seconds, stone, 0.03);
    }
    return level;
}
const SceneSoundContent _gScene({STAGE_SHELTER, area::MineMesa, 4, 1, 5, _listen});

} // namespace
