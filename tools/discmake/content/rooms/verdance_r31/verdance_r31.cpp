// The last dream: still water under the desert's stars. Darro sits on a chair in it, the car has stopped up
// to its lights, a telephone waits, and a door stands open. Two lie there when all that is quiet.
#include "discmake/content/figures/people/heroine_falls.h"
#include "discmake/content/rooms/kit/looks/island_woods.h"
#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/looks/street_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/sounds/tones.h"
#include "discmake/content/turn.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

// Builds a dream scene on open water: its props and lights, its captions and cameras, the poses of
// the sleepers and of the seated man, and its sound. _r31 gathers the plan, with _addWorld for
// what stands there and _addDream for the rows of talk. Those rows choose a view by the numbers
// below, and a view may carry a room state, which decides whether the chair is there. Clips and
// sound are registered on their own, beside the room, and _listen works from the time alone, so
// its moments have to be kept in step with the scene by hand.
enum View : u8 {
    VIEW_FAR = 1, // all of it, with the moon
    VIEW_DARRO,   // as she sees him from where she lies
    VIEW_PHONE,
    VIEW_DOOR,
    VIEW_BESIDE_THEM,
    VIEW_ABOVE_THEM,
};

// The room's level; heights given as "above" in this file count from the water, not from zero.
constexpr float FLOOR = -980;
// These are plan coordinates, x and z. MIDDLE is the centre of the water and of the arms of
// sparks, but the last light in _addWorld and VIEW_ABOVE_THEM repeat its 7450 and 6950 as plain
// numbers, and VIEW_DARRO repeats DARRO's. Move them together.
constexpr PlanPoint KESRA = {7710, 6290}, DARRO = {6350, 7050}, PHONE = {6050, 8500}, CAR = {2300, 4700},
                    DOOR = {2900, 11300}, MIDDLE = {7450, 6950};

constexpr s32 DOOR_YAW = 1430, CAR_YAW = 960;

/// In the end he is gone, and his chair with him.
constexpr u8 ALONE = 2;

// Used for the room's own floor and for the huge slab in _addWorld, so that no edge shows where
// one passes into the other.
constexpr Finish STILL_WATER = {.pattern = Pattern::MIRROR, .color = color(14, 22, 40), .gloss = 0.78f};
constexpr Finish MOON = {.pattern = Pattern::GLOW, .color = color(168, 176, 184)};
constexpr Finish SPARK = {.pattern = Pattern::GLOW, .color = color(255, 214, 150)};
constexpr Finish COLD_SPARK = {.pattern = Pattern::GLOW, .color = color(170, 214, 255)};
// Shared by the car's lamps and the sheet of light in the doorway; a change of colour here touches
// both.
constexpr Finish HALL_LIGHT = {.pattern = Pattern::GLOW, .color = color(255, 196, 118)};
constexpr Finish WHITE_WOOD = {.color = color(206, 204, 196)},
                 RED = {.color = color(176, 40, 38), .gloss = 0.2f};

// --- What has come with her

void _addChair(RoomPlan& room) {
    // He looks to the east.
    constexpr float SEAT = 400, HALF = 250;
    // Offsets count from his place moved 60 to the west, the same distance by which _sits sets his
    // hips back. The chair exists in state 1 alone, so it is gone in the views whose state is
    // ALONE, and it blocks nobody.
    const auto add = [&room](float x, float z, float width, float depth, float above, float height) {
        room.props.push_back(block(DARRO.x - 60 + x, DARRO.z + z, width, depth, height, DARK_WOOD,
                                   {.above = above, .blocks = false, .states = inStates(1)}));
    };
    // The seat is 500 square and 50 thick; it starts at 350, so its top lies at SEAT, 400.
    add(0, 0, 2 * HALF, 2 * HALF, SEAT - 50, 50);
    // The legs stand at -220 and 220. The two in the west run up to 980 and carry the back; the
    // two in the east end with the seat at 400. That is what makes the chair face east.
    for (const float x : {-HALF + 30, HALF - 30}) {
        for (const float z : {-HALF + 30, HALF - 30}) {
            add(x, z, 50, 50, 0, x < 0 ? 980 : SEAT);
        }
    }
    // The back spans 760 to 950, so the long legs stand out 30 above it.
    add(-HALF + 30, 0, 40, 2 * HALF, 760, 190);
}

void _addTelephone(RoomPlan& room) {
    // Here "above" is the lower edge of a block, so stacked parts have to add up: legs 0 to 560,
    // table top 560 to 600, the telephone from 600.
    const auto add = [&room](float x, float z, float width, float depth, float above, float height,
                             const Finish& finish) {
        room.props.push_back(
            block(PHONE.x + x, PHONE.z + z, width, depth, height, finish, {.above = above, .blocks = false}));
    };
    add(0, 0, 420, 420, 560, 40, WHITE_WOOD);
    for (const float x : {-170.0f, 170.0f}) {
        for (const float z : {-170.0f, 170.0f}) {
            add(x, z, 36, 36, 0, 560, WHITE_WOOD);
        }
    }
    // The body ends at 690 and the bar across it begins at 700, which leaves a thin gap between
    // them. The bar is 280 long over a body 190 deep, so it juts out 45 at both ends.
    add(0, 0, 230, 190, 600, 90, RED);
    add(0, 0, 110, 280, 700, 50, RED);
}

/// The water stands up to its lights.
void _sinkCar(RoomPlan& room) {
    constexpr float DEEP = 470;
    // putUpCar appends to the same list that holds the chair and the telephone. Remembering the
    // old size lets the loop sink the car's parts and leave the earlier props where they are.
    const size_t before = room.props.size();
    putUpCar(room, {.at = CAR, .yaw = CAR_YAW, .paint = color(96, 40, 36)});
    for (size_t i = before; i != room.props.size(); i++) {
        // Y grows downward, so adding lowers the part.
        room.props[i].solid.middle.y += DEEP;
        room.props[i].blocks = false;
    }
    constexpr float NOSE = 1890;
    const float turn = yawRadians(CAR_YAW);
    // The lamps are added after the loop and so are not sunk: 215 is their height over the water.
    // Ahead of the car is (sin, cos) of its yaw and sideways is (cos, -sin); at yaw 0 they would
    // sit at x -580 and 580, z 1890 from CAR.
    for (const float side : {-580.0f, 580.0f}) {
        room.props.push_back(globe(CAR.x + NOSE * std::sin(turn) + side * std::cos(turn),
                                   CAR.z + NOSE * std::cos(turn) - side * std::sin(turn), 105, HALL_LIGHT,
                                   {.above = 215, .blocks = false}));
    }
}

/// It belongs to no house.
void _addDoor(RoomPlan& room) {
    constexpr float HALF_WIDTH = 560, HIGH = 2250, THICK = 110;
    const float turn = yawRadians(DOOR_YAW);
    // Places a part by its offset along the door and ahead of it, then turns that offset by
    // DOOR_YAW. The yaw argument turns the block itself, not its offset, and just the open leaf
    // passes one of its own.
    const auto add = [&](float along, float ahead, float width, float depth, float above, float height,
                         const Finish& finish, s32 yaw = DOOR_YAW) {
        const PlanPoint at = {DOOR.x + along * std::cos(turn) + ahead * std::sin(turn),
                              DOOR.z - along * std::sin(turn) + ahead * std::cos(turn)};
        room.props.push_back(
            block(at.x, at.z, width, depth, height, finish, {.above = above, .yaw = yaw, .blocks = false}));
    };
    // A post is centred at 560 + 55 = 615, so its inner face lies on the edge of the opening. It
    // rises 2360, level with the top of the lintel that fits between the two posts.
    for (const float side : {-1.0f, 1.0f}) {
        add(side * (HALF_WIDTH + THICK / 2), 0, THICK, 180, 0, HIGH + THICK, WHITE_WOOD);
    }
    add(0, 0, 2 * HALF_WIDTH, 180, HIGH, THICK, WHITE_WOOD);
    // A thin glowing sheet fills the opening. At 60 behind the middle it still lies within the
    // frame, which reaches 90 to either side.
    add(0, -60, 2 * HALF_WIDTH, 10, 0, HIGH, HALL_LIGHT);
    add(-HALF_WIDTH - 330, 480, 2 * HALF_WIDTH, 60, 0, HIGH, WALNUT,
        DOOR_YAW - 820); // it is open
}

/// Lights drift on the water, in wide arms round the place where she lies.
void _addSparks(RoomPlan& room) {
    constexpr s32 SPARKS = 130;
    constexpr float FROM = 1250, TO = 15000, TURNS = 5 * std::numbers::pi_v<float>;
    for (s32 spark = 0; spark != SPARKS; spark++) {
        const float share = static_cast<float>(spark) / SPARKS;
        // Squaring the share crowds the sparks near the middle: spark 65 has share 0.5 and lies at
        // 1250 + 0.25 * 13750 = 4687 before the scatter, not halfway out.
        const float away = std::lerp(FROM, TO, share * share) * (0.9f + 0.2f * island_woods::chanceOf(spark));
        // Five times pi makes two and a half turns from the first spark to the last. Odd sparks
        // are set half a turn further, which gives two arms facing each other. Adding SPARKS to
        // the number draws another chance than the distance did.
        const float turn = share * TURNS + (spark & 1 ? std::numbers::pi_v<float> : 0) +
                           0.5f * island_woods::chanceOf(spark + SPARKS);
        // Far sparks are made larger so that they still show: the last term adds 2.5 at a distance
        // of 1250 and 30 at 15000.
        const float size = 16 + 16 * island_woods::chanceOf(spark + 2 * SPARKS) + away / 500;
        // Numbers divisible by three are cold, 44 of the 130. For a globe "above" is the centre,
        // so with its own radius there it just touches the water.
        room.props.push_back(globe(MIDDLE.x + away * std::sin(turn), MIDDLE.z + away * std::cos(turn), size,
                                   spark % 3 ? SPARK : COLD_SPARK, {.above = size, .blocks = false}));
    }
}

void _addWorld(RoomPlan& room) {
    constexpr float FAR = 90000, THICK = 200;
    // Its top is at height 0 because it starts at -THICK and is THICK high. It reaches far beyond
    // the room's outline and carries the car and the door, which stand outside that outline.
    room.props.push_back(
        block(MIDDLE.x, MIDDLE.z, 2 * FAR, 2 * FAR, THICK, STILL_WATER, {.above = -THICK, .blocks = false}));
    room.props.push_back(globe(-17500, 13300, 5200, MOON, {.above = 6900, .blocks = false}));
    _addChair(room);
    _addTelephone(room);
    _sinkCar(room);
    _addDoor(room);
    _addSparks(room);
    // The warm lights belong to the glowing door and the car's lamps, which get real lights set
    // beside them; the cold ones go with the moon. The numbers after the power are the inner and
    // the outer reach.
    constexpr u32 MOONLIGHT = color(176, 200, 236), WARM = color(255, 204, 140);
    addLight(room, {1500, 8300}, 5200, MOONLIGHT, 0.9f, 5200, 12000);
    addLight(room, {9600, 5200}, 2600, MOONLIGHT, 0.45f, 2400, 6000);
    addLight(room, {3900, 10700}, 1300, WARM, 1.0f, 900, 5200);
    addLight(room, {4300, 4300}, 600, WARM, 0.8f, 700, 3600);
    addLight(room, {7450, 6950}, 2800, MOONLIGHT, 0.5f, 1200, 4600);
}

// --- What is seen and said. Each pause of the scene has a row with a cue; others only change the view.

void _addDream(RoomPlan& room) {
    // Passes cue 0, so the row changes the view without answering a pause of the scene.
    const auto shows = [](u8 frames, u8 view) { return silence(0, frames, view); };
    // A line answers a pause unless it is given cue 0, as the second of two lines spoken within
    // one pause is.
    const auto says = [](CaptionSpeaker who, std::string_view text, u8 frames, u8 view, u8 cue = 1) {
        return CaptionText{.text = text, .speaker = who, .cue = cue, .view = view, .minFrames = frames};
    };
    // The rows with a cue must match the scene's pauses in number and order; one too many or too
    // few shifts all that follows. The cut to VIEW_BESIDE_THEM is also where the state becomes
    // ALONE, so chair and talk must be done with by then.
    say(room, 1,
        {goesOn(20, VIEW_FAR), says(CAPTION_DARRO, "You can open your eyes now.", 80, VIEW_FAR),
         goesOn(150, VIEW_FAR),
         // It calms down a little.
         says(CAPTION_KESRA, "Darro? There's water everywhere.", 90, VIEW_DARRO),
         says(CAPTION_DARRO, "It came up behind us. I stopped when it\nreached the lights.", 120, VIEW_DARRO,
              0),
         shows(50, VIEW_FAR), says(CAPTION_DARRO, "Nobody has called all night.", 100, VIEW_PHONE),
         says(CAPTION_KESRA, "And Yrel? Is she with you?", 80, VIEW_DARRO, 0),
         says(CAPTION_DARRO, "She's with you. She never was far.", 110, VIEW_DARRO),
         says(CAPTION_DARRO, "Sleep on. I'll leave the door open.", 110, VIEW_DOOR),
         goesOn(30, VIEW_BESIDE_THEM),
         // They are alone, and it is quiet.
         goesOn(190, VIEW_BESIDE_THEM), shows(170, VIEW_ABOVE_THEM), goesOn(100, VIEW_ABOVE_THEM),
         goesOn(20, VIEW_ABOVE_THEM), goesOn(1, VIEW_ABOVE_THEM)});
}

RoomPlan _r31() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdanceR31};
    // Holds the sleepers, the chair and the telephone. The car and the door lie outside it and are
    // just looked at.
    room.outline = {{4800, 4600}, {4800, 9400}, {9800, 9400}, {9800, 4600}};
    room.level = FLOOR;
    room.height = 0;
    room.isWild = true;
    room.sky = Sky::DESERT_NIGHT;
    room.floor = STILL_WATER;
    room.walls = room.ceiling = WHITE_WOOD; // there are none
    room.ambient = {0.1f, 0.12f, 0.19f};
    room.entries = {{.number = 1, .at = KESRA, .yaw = 2617, .view = VIEW_FAR}};
    _addWorld(room);
    _addDream(room);
    // A view's number is what the caption rows ask for. The last two name the state ALONE, in
    // which the chair from _addChair is left out.
    room.views = {
        {.number = VIEW_FAR, .from = {12600, -820, 5550}, .at = {6300, -1350, 7130}, .zoom = 270},
        {.number = VIEW_DARRO, .from = {8700, -430, 6420}, .at = {6350, -960, 7050}, .zoom = 250},
        {.number = VIEW_PHONE, .from = {6900, -1050, 9500}, .at = {6150, -780, 7900}, .zoom = 240},
        {.number = VIEW_DOOR, .from = {7900, -1150, 5700}, .at = {4700, -960, 9100}, .zoom = 230},
        {.number = VIEW_BESIDE_THEM,
         .from = {8700, -780, 4300},
         .at = {7150, -120, 7300},
         .zoom = 230,
         .state = ALONE},
        {.number = VIEW_ABOVE_THEM,
         .from = {7450, -4300, 6500},
         .at = {7450, 0, 6950},
         .zoom = 270,
         .state = ALONE},
    };
    return room;
}
const RoomContent _gR31(_r31);

// --- How they lie: she on her back, with a hand towards Yrel, and both of them breathe.

PersonPose _asleep(float breath, float arm) {
    // Starts from the shared lying pose and replaces the chest and the right arm; the rest stays
    // as heroineLies gives it.
    PersonPose pose = heroineLies();
    pose.chest = {breath, 0, 0};
    pose.right = {.forward = 12, .out = arm, .bend = 16};
    return pose;
}
// The arm's angle is a template argument because the table of clips takes functions without
// parameters. Each angle used there becomes a function of its own.
template <s32 ARM> RecordArrays _sleep() {
    // The numbers are lengths, not moments: 40 out and 40 in, so a breath takes 80 before the loop
    // starts over.
    return personClip({{40, _asleep(0, ARM)}, {40, _asleep(3, ARM)}}, CLIP_LOOPS);
}

// --- How Darro sits: his hands on his knees. The telephone is on his left.

constexpr PersonPose _sits(Angles head) {
    // Where the right wrist rests, a little over the knee. The left one mirrors it in x, so both
    // hands move together when this changes.
    constexpr Point KNEE = {135, -650, 300};
    return {.hips = {0, 390, -60},
            .waist = {-5, 0, 0},
            .head = head,
            .right = {.out = 14, .reach = 1, .wrist = KNEE, .barrel = {-24, -8, 0}},
            .left = {.out = 14, .reach = 1, .wrist = {-KNEE.x, KNEE.y, KNEE.z}, .barrel = {-24, 8, 0}},
            .rightFoot = {{110, 0, 330}, 0, 8},
            .leftFoot = {{-110, 0, 330}, 0, 8}};
}
// The three clips of Darro share these poses so that they join without a jump: nodding ends in
// BREATHES and the turn of the head in SITS, and the sitting loop passes through both.
constexpr PersonPose SITS = _sits({}), BREATHES = _sits({-4, 3, 0}), NODS = _sits({-20, 0, 0}),
                     LOOKS_AT_PHONE = _sits({-8, -52, 0});

const ClipContent _gClips[] = {
    {"_gVerdanceR31PlayerLieUnconsciousClip", _sleep<78>},
    {"_gYrelLieUnconsciousClip", _sleep<30>},
    {"actor_461800/_gVerdanceR31DarroSitClip",
     [] {
         return withStillPart(personClip({{40, SITS}, {40, BREATHES}}, CLIP_LOOPS));
     }},
    {"actor_461800/_gVerdanceR31DarroSitNodClip",
     [] {
         return withStillPart(personClip({{0, SITS}, {14, NODS}, {16, SITS}, {20, BREATHES}}, CLIP_HOLDS));
     }},
    {"actor_461800/_gVerdanceR31DarroSitTurnHeadClip",
     [] {
         // Twenty to turn, seventy looking, twenty-four to turn back: 114 in all. Naming the same
         // pose twice is what holds the look.
         return withStillPart(
             personClip({{0, SITS}, {20, LOOKS_AT_PHONE}, {70, LOOKS_AT_PHONE}, {24, SITS}}, CLIP_HOLDS));
     }},
};

// --- What is heard: slow chords as long as she dreams, then drops alone

double _listen(double seconds, bool isRight) {
    // Four chords of 8.5 seconds would take 34, so the dream ends within the last one.
    constexpr double DREAM_ENDS = 31, CHORD = 8.5;
    constexpr double CHORDS[][4] = {{73.4, 110, 174.6, 261.6},
                                    {58.3, 116.5, 146.8, 220},
                                    {87.3, 130.8, 164.8, 261.6},
                                    {65.4, 98, 164.8, 246.9}};
    // Each ear hears it a little apart, as the picture is seen.
    const double time = seconds + (isRight ? 0.011 : 0.0);
    // Taken from seconds and not from time, so that both ears change chords at one moment; the
    // shift of 0.011 moves the waves alone.
    const double share = std::fmod(seconds, CHORD) / CHORD;
    // Fades in over 3 seconds and out over the last 4: at 29 seconds the first factor is 0.5, from
    // 31 on it is 0.
    const double dream = std::clamp((DREAM_ENDS - seconds) / 4, 0.0, 1.0) * std::min(seconds / 3, 1.0);
    double level = 0;
    // At 20 seconds, 20 / 8.5 gives 2, the third chord.
    for (const double pitch : CHORDS[static_cast<s32>(seconds / CHORD) % 4]) {
        // Zero at both ends of a chord, so the pitches are exchanged in silence and no click is
        // heard.
        const double swell = std::sin(std::numbers::pi * share);
        // The second wave lies 0.4 percent higher and beats slowly against the first; at 110 the
        // two drift through one beat in a little over two seconds.
        level += 0.085 * swell * dream *
                 (std::sin(TURN * pitch * time) + 0.5 * std::sin(TURN * pitch * 1.004 * time + 1));
    }
    constexpr struct {
        double start, pitch;
    } BELLS[] = {{3, 587.3},  {5.6, 698.5}, {11.5, 587.3}, {14, 466.2},
                 {20, 523.3}, {22.6, 784},  {28.5, 493.9}};
    for (const auto& [start, pitch] : BELLS) {
        level += 0.09 * std::sin(TURN * pitch * time) * loudnessSince(seconds, start, 0.7);
    }
    // Four drops fall during the dream and five after 31 seconds, when the chords are gone. The
    // pitch glides up from 980 to 1400.
    for (const double drop : {0.6, 7.9, 16.8, 26.1, 35.2, 38.4, 40.1, 43.9, 46.2}) {
        level +=
            0.1 * std::sin(glidingPhase(time - drop, 980, 1400, 0.15)) * loudnessSince(seconds, drop, 0.035);
    }
    return level + 0.012 * noiseAt(time, 240);
}
const SceneSoundContent _gSound({STAGE_VERDANCE, area::VerdanceR31, 6, 18, 56, _listen});

const SavedGameContent _gGames([] {
    return std::vector<SavedGame>{{.card = "last",
                                   .name = "the last dream",
                                   .location = placeIn(STAGE_VERDANCE, area::VerdanceR31),
                                   .weapon = INVENTORY_ITEM_M249,
                                   .items = {INVENTORY_ITEM_M4A1_RIFLE},
                                   .flags = flagsAfterTower()}};
});

} // namespace
