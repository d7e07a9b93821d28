// The shooting gallery's courses on our disc: what Tobrin explains, and which boards rise when.
#include "discmake/content/rooms/brin_shooting_gallery/gallery_courses.h"

#include "discmake/content/rooms/kit/disc_records.h"
#include "stages/meridane/actors/shooting_gallery_targets/shooting_gallery_targets.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_waves.h"

#include <span>

namespace {

const std::string TABLES = "room/brin_shooting_gallery/";

// --- What he explains. Keys of three in a row are the same for the three layouts of the buttons.

CaptionCommand _lesson(std::initializer_list<std::pair<u8, std::string_view>> texts) {
    // Keys are stored as they are given and needn't be consecutive: POWERS goes from 0 straight to
    // 7.
    CaptionCommand command;
    for (const auto& [key, text] : texts) {
        command.texts.push_back({.text = text, .key = key, .speaker = CAPTION_TOBRIN});
    }
    return command;
}

// The groups of three begin at keys 1, 5, 8, 11 and 14. The first two layouts raise the weapon
// with {3} or {1} and fire with R1; the third raises with R1 and fires with {3}. Texts that come
// out alike, such as 5 and 6, are still there twice, because each layout has its own key.
const CaptionCommand AIMING = _lesson({
    {0, "Easy ones first. You stay where you are,\nthe boards come up in front of you."},
    {1, "Hold {3} to raise your weapon. It looks\nfor the nearest board by itself."},
    {2, "Hold {1} to raise your weapon. It looks\nfor the nearest board by itself."},
    {3, "Hold R1 to raise your weapon. It looks\nfor the nearest board by itself."},
    {4, "A board that you aim at has a mark on it.\nNo mark, no hit."},
    {5, "R1 fires. Wait until the board stands."},
    {6, "R1 fires. Wait until the board stands."},
    {7, "{3} fires. Wait until the board stands."},
    {8, "You have it. R1 fires, as soon as I'm quiet."},
    {9, "You have it. R1 fires, as soon as I'm quiet."},
    {10, "You have it. {3} fires, as soon as I'm quiet."},
    {11, "When there are several, {3} takes you to\nthe next one."},
    {12, "When there are several, {1} takes you to\nthe next one."},
    {13, "When there are several, R1 takes you to\nthe next one."},
    {14, "That will do. From now on it counts.\nYou have a minute: {3}, R1, and again."},
    {15, "That will do. From now on it counts.\nYou have a minute: {1}, R1, and again."},
    {16, "That will do. From now on it counts.\nYou have a minute: R1, {3}, and again."},
    {17, "Stop. Your weapon is nearly empty."},
    {18, "Empty? Let go, pull again, and it fills\nitself. That takes time, wherever you are."},
    {19, "START opens what you carry on your belt.\nA full magazine from there is quicker."},
    {20, "So count your rounds, and fill up when\nnobody is looking at you."},
    {21, "Go on."},
});

// No text here depends on the layout of the buttons, so the keys simply count on.
const CaptionCommand RELOADING = _lesson({
    {0, "These don't wait for you. Some run along\nrails, some hang from the ceiling."},
    {1, "And there are more of them than rounds in\nyour magazine. Reload between two boards."},
    {2, "START opens what you carry on your belt.\nPick your rounds there, and it is full."},
    {3, "Leave the woman alone. She pays nothing."},
    {4, "Two minutes. When it gets red, it begins."},
});

// Keys 4 to 6 are one group for the three layouts, although their texts are the same. Merging them
// would leave two layouts without their key.
const CaptionCommand WEARING_THINGS = _lesson({
    {0, "Now you may walk. And they look like what\nyou will meet out there."},
    {1, "I have put a GPS into your bag."},
    {2, "But what you carry is of no use. It has\nto be attached to your armor."},
    {3, "Go out to the range. I'll tell you there."},
    {4, "Press START, then USE. Below your armor\nare free slots: give the GPS to one."},
    {5, "Press START, then USE. Below your armor\nare free slots: give the GPS to one."},
    {6, "Press START, then USE. Below your armor\nare free slots: give the GPS to one."},
    {7, "When you wear it, call me: {2}."},
    {8, "You don't wear it yet."},
    {9, "START, USE, a free slot, the GPS."},
    {10, "There it is. Do you see the round picture\nin the corner?"},
    {11, "Each dot is somebody. Let's have some."},
    {12, "Three dots, three boards."},
    {13, "You are in the middle, and look upwards."},
    {14, "So you know who comes from behind before\nyou hear him."},
    {15, "What hides behind a wall is there, too."},
    {16, "Ammunition that you want to reach in a\nfight belongs in a slot as well."},
    {17, "The same is true of medicine."},
    {18, "What has no slot waits until the fight\nis over."},
    {19, "Three minutes. They don't stop coming."},
});

// Keys 1 to 6 are left out. The group for the layouts is 11 to 13, where the third has R2 in place
// of {0}.
const CaptionCommand POWERS = _lesson({
    {0, "This one is about what I can't do. Go out\nto the range."},
    {7, "Call me when you are ready: {2}."},
    {8, "Two of them, side by side. Your weapon\ntakes one after the other."},
    {9, "You have something that takes both."},
    {10, "Put the weapon down, and look at me."},
    {11, "Press {0}: the wheel of your powers."},
    {12, "Press {0}: the wheel of your powers."},
    {13, "Press R2: the wheel of your powers."},
    {14, "Each has its place on the wheel. Left and\nright turn it."},
    {15, "The number beside it is what it costs you.\nIt comes back with each fight you win."},
    {16, "Choose one, and it gathers around you.\nThe longer it does, the stronger it is."},
    {17, "Whoever strikes you meanwhile breaks it\noff."},
    {18, "Shut the wheel, turn round, and show them.\nThree minutes."},
    {19, "So that is what it looks like."},
    {20, "You stood still all the while. Did you\nnotice?"},
    {21, "Don't do that in the open. First a wall,\nthen the power."},
    {22, "And keep some of it. There is always one\nmore than you thought."},
    {23, "Go on."},
});

// The request to call him has key 7 here, as it does in WEARING_THINGS and POWERS, which is why
// the keys jump from 0 to 7.
const CaptionCommand ALL_TOGETHER = _lesson({
    {0, "You know everything that I know. Go out\nto the range."},
    {7, "Call me when you are ready: {2}."},
    {8, "One thing is new. Some of them fire back."},
    {9, "It stings, no more. But I'll stop when you\nhave had enough."},
    {10, "One that glows is about to do it. Call me\nwhen you have seen enough: {2}."},
    {11, "You have medicine in your slots. Use it\nbefore you need it."},
    {12, "You have your powers. Some of them heal."},
    {13, "You have a weapon, and more rounds than\nyou can count."},
    {14, "And you have me. I'm behind the glass."},
    {15, "Three minutes."},
    {16, "Good luck."},
    {17, "Enough! That last one would have been\nthe end of you."},
    {18, "Catch your breath. They'll still be here\nwhen you come back."},
});

// --- Where boards stand and travel: each begins where the first way of its path leads along x or z

struct Place {
    s16 x, z;
    u8 path; // 0: it stays there
};
// Ten places, all with path 0. Since DISCS has five entries, a place gets the same kind on each
// round of that course: (0, 3000) is YELLOW each time.
constexpr Place _gNear[] = {{0, 3000, 0},    {-1500, 1500, 0}, {-1500, 4500, 0}, {1500, 2250, 0},
                            {0, 5250, 0},    {1500, 3750, 0},  {-2250, 3000, 0}, {0, 750, 0},
                            {2250, 5250, 0}, {2250, 750, 0}};
// Twelve places meet the eleven entries of DISCS_AND_PESTS, so a pairing of place and kind comes
// back after 132 boards, more than the 65 of that course.
constexpr Place _gCrossing[] = {{4500, 3000, 3}, {-1500, 6000, 9}, {3000, 6000, 19}, {-1500, 1500, 12},
                                {1500, 0, 29},   {4500, 4500, 2},  {0, 6000, 21},    {-1500, 0, 13},
                                {-1500, 0, 31},  {4500, 1500, 4},  {4500, 0, 27},    {-1500, 4500, 10}};
// Standing and travelling boards mixed. With 19 places and the 13 entries of BEASTS, the pairings
// repeat after 247 boards.
constexpr Place _gAllOver[] = {{0, 3000, 0},      {-1500, 6000, 35}, {4500, 1500, 0}, {3000, 6000, 52},
                               {4500, 3000, 3},   {6000, 4500, 0},   {-1500, 0, 36},  {1500, 0, 59},
                               {-1500, 4500, 10}, {3000, 750, 0},    {0, 6000, 54},   {4500, 1500, 4},
                               {1500, 5250, 0},   {-1500, 6000, 37}, {6000, 0, 56},   {-2250, 2250, 0},
                               {4500, 6000, 51},  {-1500, 0, 38},    {7500, 3000, 0}};

// A kind's number goes into the board's order and is also its row in POINTS, so the two lists must
// keep the same sequence. WOMAN is 9, and row 9 pays 0.
enum Kind : u8 {
    BACTERIUM,
    BEAR,
    MONKEY,
    RAT,
    SCORPION,
    SNAKE,
    SPIDER,
    BEE,
    CROW,
    WOMAN,
    YELLOW,
    BROWN,
    RED
};
constexpr s32 POINTS[BRIN_SHOOTING_GALLERY_BOARD_KINDS] = {600, 550, 500, 400, 800, 650, 600,
                                                           500, 450, 0,   250, 300, 350};
constexpr Kind DISCS[] = {YELLOW, BROWN, YELLOW, RED, YELLOW};
constexpr Kind DISCS_AND_PESTS[] = {RED, CROW, BROWN, BEE, RED, RAT, RED, SPIDER, WOMAN, CROW, RED};
constexpr Kind BEASTS[] = {RAT,  CROW,      MONKEY, BEE,   SPIDER,   BEAR, SNAKE,
                           CROW, BACTERIUM, RAT,    WOMAN, SCORPION, BEE};

/// So many boards one after the other.
struct Wave {
    // Some waves are filled by position, such as {12, 0, 0, _gNear, DISCS, 8}, so the sequence of
    // these fields matters. What a wave leaves out is 0, except for holdSeconds, which is 3.
    s32 boards;
    u16 from, apart; // frames
    std::span<const Place> places;
    std::span<const Kind> kinds;
    u8 holdSeconds = 3;
    s32 hangs = 0, turns = 0, attacks = 0; // each so-manieth one; 0 for none
};

// Collects the rows of one script. mCount runs on from wave to wave, so places and kinds continue
// where the last wave stopped, while the counting for hanging, turning and attacking boards starts
// anew with each wave. Call end() last and once: it adds the closing row and returns the bytes.
class Waves {
public:
    void add(const Wave& wave) {
        for (s32 i = 0; i != wave.boards; i++) {
            // With 6 this holds for i = 5, 11, 17 and so on. With 0 the && stops before the
            // remainder, which would otherwise divide by zero.
            const auto isOne = [i](s32 each) { return each && i % each == each - 1; };
            const Place& place = wave.places[static_cast<size_t>(mCount) % wave.places.size()];
            const bool hangs = isOne(wave.hangs);
            // The order is packed into one 32-bit word, which the row then carries as two halves
            // of 16 bits.
            const u32 order = MountOrder{.kind = wave.kinds[static_cast<size_t>(mCount) % wave.kinds.size()],
                                         .behaviour = hangs ? MOUNT_HANGING : MOUNT_STANDING,
                                         .path = place.path,
                                         .holdSeconds = wave.holdSeconds,
                                         .turns = isOne(wave.turns),
                                         .attacks = isOne(wave.attacks),
                                         .comesAnywhere = false}
                                  .word();
            // The latest board of any course here comes at 64 * 52 = 3328, well within 16 bits;
            // beyond 65535 the cast would wrap to an early frame.
            mRows.push_back({.frame = static_cast<u16>(wave.from + i * wave.apart),
                             .orderLow = static_cast<u16>(order),
                             .orderHigh = static_cast<u16>(order >> 16),
                             .x = place.x,
                             .y = hangs ? HANGING_MOUNT_Y : s16{0},
                             .z = place.z});
            mCount++;
        }
    }
    void waitForAll() { mRows.push_back({.frame = GALLERY_WAVES_WAIT}); }
    std::vector<u8> end() {
        mRows.push_back({.frame = GALLERY_WAVES_END});
        return bytesOf(mRows);
    }

private:
    std::vector<GalleryWaveRow> mRows;
    s32 mCount = 0;
};

/// The game begins anew at a row of its own choice, and in a frame: `loopFrom` is that frame.
std::vector<u8> _endless(s32 lesson, s32 before, u16 loopFrom, s32 loop, Wave wave) {
    // The script is made of the lesson's boards, those before the loop, the loop, a waiting row
    // and the end. With 3 and 11 boards, rows 0 to 13 come first and row 14 is the loop's first,
    // at frame 240. Changing `lesson` or `before` moves that row away from the one that the game
    // goes back to.
    Waves waves;
    waves.add({lesson, 0, 0, _gNear, BEASTS, 6});
    // `wave` is a copy, and its places, kinds and habits serve for both parts. Callers leave out
    // `from`, so this part begins at frame 0.
    wave.boards = before;
    // The division rounds down: 240 / 11 is 21, so eleven boards come at frames 0 to 210, ahead of
    // the loop. `before` must not be 0.
    wave.apart = static_cast<u16>(loopFrom / before);
    waves.add(wave);
    wave.boards = loop;
    wave.from = loopFrom;
    // The loop's boards come at a fixed pace: 58 of them from frame 240 on end at 240 + 57 * 32 =
    // 2064.
    wave.apart = 32;
    waves.add(wave);
    waves.waitForAll();
    return waves.end();
}

// Twelve boards rise together and stand for 8 seconds; the other 47 come 36 frames apart, up to
// frame 46 * 36 = 1656, and each sixth of them hangs.
std::vector<u8> _standingBoards() {
    Waves waves;
    waves.add({12, 0, 0, _gNear, DISCS, 8});
    waves.add({47, 0, 36, _gNear, DISCS, 3, 6});
    return waves.end();
}
// Each fifth board hangs and each ninth turns, so the 45th does both.
std::vector<u8> _crossingBoards() {
    Waves waves;
    waves.add({65, 0, 52, _gCrossing, DISCS_AND_PESTS, 3, 5, 9});
    return waves.end();
}

} // namespace

PlanCaptionFile galleryCourseCaptions() {
    // Numbers 0 to 16 stay empty in this file, which makes AIMING caption 17 and ALL_TOGETHER
    // caption 21. The five stand in the sequence of the courses in addGalleryWaves, so course n
    // has caption 17 + n.
    constexpr size_t FIRST = 17;
    PlanCaptionFile file = {.captions = std::vector<CaptionCommand>(FIRST), .lettersAt = {832, 0}};
    file.captions.insert(file.captions.end(), {AIMING, RELOADING, WEARING_THINGS, POWERS, ALL_TOGETHER});
    return file;
}

// Stores one script for each course under a name with the course's number in it, such as
// _gBrinShootingGalleryCourse0WaveScript, and then the points.
void addGalleryWaves(RoomPlan& room) {
    const auto waves = [&room](s32 course, std::vector<u8> rows) {
        room.tables[TABLES + "_gBrinShootingGalleryCourse" + std::to_string(course) + "WaveScript"] =
            std::move(rows);
    };
    waves(0, _standingBoards());
    waves(1, _crossingBoards());
    waves(2, _endless(3, 11, 240, 58, {.places = _gAllOver, .kinds = BEASTS, .hangs = 6}));
    waves(3, _endless(2, 7, 144, 94, {.places = _gAllOver, .kinds = BEASTS, .hangs = 5, .turns = 9}));
    // Without lesson boards the first wave adds no rows, and the script opens with the 11 boards
    // before the loop, 688 / 11 = 62 frames apart.
    waves(4, _endless(0, 11, 688, 66,
                      {.places = _gAllOver, .kinds = BEASTS, .holdSeconds = 9, .hangs = 7, .attacks = 4}));

    std::vector<s32> points;
    // `kind` holds the points here, not a Kind. Two numbers are written for each of the 13 kinds;
    // without the 0, the points behind the first would slip out of their places.
    for (const s32 kind : POINTS) {
        points.insert(points.end(), {kind, 0}); // where the game's disc has a name
    }
    room.tables[TABLES + "_gBrinShootingGalleryTargetScores"] = bytesOf(points);
}
