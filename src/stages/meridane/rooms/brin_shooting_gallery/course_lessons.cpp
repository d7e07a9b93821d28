// The five courses: what is explained and practised before the clock runs, and what comes in between.
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "shared/scene/heroine.h"
#include "stages/meridane/rooms/brin_shooting_gallery/courses.h"

namespace gallery_courses {

namespace {

constexpr s32 SOUND_ROUND_STARTS = 0x5114000F;

// --- What lessons wait for

bool _isOnRange(Work&) {
    return gGameSession->location.view == GALLERY_RANGE_VIEW;
}
bool _actorsRun(Work&) {
    return sceneActorsRun();
}
bool _hasActed(Work& work) {
    return work.hasActed;
}
bool _aims(const Work& work) {
    return work.told.targetLockMask != 0;
}
// Used together with `_isLate`: the lesson goes on when she aims or when the board has gone,
// whichever comes first. In the second case `_isLate` then skips the caption about what to do
// while aiming.
bool _aimsOrIsLate(Work& work) {
    return _aims(work) || areBoardsGone(work);
}
bool _isLate(Work& work) {
    return !_aims(work);
}
bool _wearsGps(Work&) {
    return inventoryHasAttachedItem(INVENTORY_ITEM_GPS);
}
bool _hasTurned(Work&) {
    return !isHeroineOnHerWay();
}
bool _chooses(Work&) {
    return gAttachmentState.mode < ATTACHMENT_MODE_ARMED;
}
// `_begin` in courses.cpp clears this, so a value other than 0 was set since the course began.
bool _resultsAreRead(Work&) {
    return gGameSession->battleResetPending != 0;
}

/// Each press of the action key without it is answered.
bool _isToldToWearGps(Work& work) {
    constexpr s32 WEAR_IT = 9;
    if (_wearsGps(work)) {
        return true;
    }
    if (work.hasActed && say(work, WEAR_IT)) {
        work.hasActed = false;
    }
    return false;
}

// --- What follows a lesson

void _ring(Work&) {
    brinShootingGalleryFlashRed();
    sndEvtRequestScriptStart(SOUND_ROUND_STARTS);
}
void _fight(Work&) {
    sceneEngageBattle();
}
void _ringAndFight(Work& work) {
    _ring(work);
    _fight(work);
}
void _openMenus(Work& work) {
    holdMenus(work, false);
}
void _shutMenus(Work& work) {
    holdMenus(work, true);
}
void _letHerGo(Work& work) {
    holdHer(work, false);
}
void _forgetAction(Work& work) {
    work.hasActed = false;
}

// Aiming stays suppressed from here until `_allowPowers`, so that she can't raise her weapon while
// she turns and while the wheel is explained.
void _turnHer(Work& work) {
    constexpr s16 AWAY_FROM_RANGE = 3072;
    holdAim(work, true);
    turnHeroine(AWAY_FROM_RANGE);
}
void _openWheel(Work&) {
    tellHeroine(GAME_ACTOR_MESSAGE_END_SCRIPTED, PLAYER_ACTOR_END_SCRIPTED_KEEP_ROOT_OFFSET);
    gAttachmentState.flags |= ATTACHMENT_FLAG_OPEN_WHEEL;
}
// Gives back the aim taken by `_turnHer`. In the last course nothing has taken it, and holdAim
// then does nothing.
void _allowPowers(Work& work) {
    holdAim(work, false);
    gAttachmentState.flags &= static_cast<u8>(~ATTACHMENT_FLAG_SWAP_LOCK);
}
void _fightWithPowers(Work& work) {
    _ringAndFight(work);
    _allowPowers(work);
}

// --- What comes in between

bool _isNearlyEmpty(const Work&) {
    const s32 weapon = heldWeapon();
    const s32 least = gPlayerStatus.weapon == PLAYER_ACTOR_WEAPON_M93R ? 4 : 2; // three a shot
    return equipmentConsumeWeaponLoad(weapon, EQUIPMENT_WEAPON_LOAD_QUERY_PRIMARY) < least;
}
bool _hasCast(const Work& work) {
    return isClockRunning(work) && gAttachmentState.effectPhase == ATTACHMENT_PHASE_RELEASED;
}
bool _isBeaten(const Work& work) {
    return work.told.lethalHit != 0;
}
// isOver makes the course's task end the course in the same frame, without the lessons of
// `_gEnding`: a beaten heroine gets no results.
void _giveUp(Work& work) {
    shootingGalleryTobrinRequestGalleryAbort();
    work.isOver = true;
}

// --- The lessons

constexpr Lesson _gAiming[] = {
    {.frames = 59, .says = 0},
    {.frames = 30, .says = 1, .tellsButtons = true},
    {.says = 4},
    {.says = 5, .tellsButtons = true},
    {.frames = 31, .then = _ring},
    {.frames = 15, .boards = 1},
    {.until = _aimsOrIsLate, .unless = _isLate, .says = 8, .tellsButtons = true},
    {.until = areBoardsGone, .frames = 15, .boards = 1},
    {.frames = 60, .says = 11, .tellsButtons = true},
    {.until = areBoardsGone, .boards = 5},
    {.until = areBoardsGone},
    {.frames = 30, .boards = 5, .apart = 10},
    {.frames = 60, .says = 14, .tellsButtons = true},
    {.until = areBoardsGone, .then = _openMenus},
};

// Captions 0 to 4 come one after another from the 59th frame on. The menus are opened last, after
// the bell, because reloading there is what this course practises.
constexpr Lesson _gReloading[] = {
    {.frames = 59, .says = 0, .saysTo = 4},
    {.frames = 61, .then = _ringAndFight},
    {.frames = 11, .then = _openMenus},
};

// `hasActed` is cleared before each wait, so every step needs a new press of the action key. If
// she already wears the GPS at the first press, captions 8 and 9 are skipped and
// `_isToldToWearGps` passes at once. The three boards come up on frames 15, 30 and 45 of their
// lesson.
constexpr Lesson _gWearingThings[] = {
    {.frames = 30, .says = 0, .saysTo = 3, .then = _letHerGo},
    {.until = _isOnRange, .frames = 16, .says = 4, .tellsButtons = true},
    {.says = 7, .then = _forgetAction},
    {.until = _hasActed, .unless = _wearsGps, .says = 8, .saysTo = 9, .then = _forgetAction},
    {.until = _isToldToWearGps},
    {.until = _actorsRun, .frames = 16, .says = 10, .saysTo = 11, .then = _fight},
    {.frames = 15, .boards = 3, .apart = 15},
    {.until = _actorsRun, .frames = 61, .says = 12, .saysTo = 19},
    {.frames = 16, .then = _ring},
};

// The last three lessons hang together: `_turnHer` takes her aim and starts the turn, the next
// waits for its end before the wheel opens, and the last gives the aim back after she has begun to
// choose. Leaving out the last would keep her from aiming once the clock runs.
constexpr Lesson _gPowers[] = {
    {.frames = 30, .says = 0, .then = _letHerGo},
    {.until = _isOnRange, .frames = 16, .says = 7},
    {.until = _hasActed, .then = _ringAndFight},
    {.frames = 30, .boards = 2, .apart = 15},
    {.frames = 60, .says = 8, .saysTo = 10, .then = _turnHer},
    {.until = _hasTurned, .says = 11, .tellsButtons = true, .endsWithPower = true, .then = _openWheel},
    {.until = _chooses, .frames = 5, .says = 14, .saysTo = 18, .then = _allowPowers},
};

// Two presses of the action key are needed, with `_forgetAction` between them; without it the
// first would count for both. The last lesson only waits 15 frames before the clock starts.
constexpr Lesson _gAllTogether[] = {
    {.frames = 30, .says = 0, .then = _letHerGo},
    {.until = _isOnRange, .frames = 16, .says = 7},
    {.until = _hasActed, .says = 8, .saysTo = 10, .then = _forgetAction},
    {.until = _hasActed, .says = 11, .saysTo = 16},
    {.frames = 30, .then = _fightWithPowers},
    {.frames = 15},
};

// --- The end

void _finish(Work& work) {
    freeHerFeet();
    leaveBattle(work);
    shootingGalleryTobrinFinishGalleryCourse();
}
void _end(Work& work) {
    work.isOver = true;
}

// Played for each course whose time runs out. It first waits until the last boards have gone, then
// takes 31 frames to the bell and 90 more to the results, and keeps the task alive until they have
// been read. The menus are shut at the start so that none can be opened in between.
constexpr Lesson _gEnding[] = {
    {.until = areBoardsGone, .then = _shutMenus},
    // Without a battle there are no results, and she may not have raised her weapon once.
    {.frames = 31, .then = _ringAndFight},
    {.frames = 90, .then = _finish},
    {.until = _resultsAreRead, .then = _end},
};

} // namespace

// Indexed by course number, in the same order as `_gWaves` and the scores in courses.cpp. A course
// with a `loop` goes back to `row` and `frame` once its waves reach row `from`: the third returns
// from row 73 to row 14, at frame 240. The first two have none, and their boards simply run out.
constinit const Course gCourses[] = {
    {.lessons = _gAiming,
     .seconds = 60,
     .standsStill = true,
     .interrupts = _isNearlyEmpty,
     .interruption = {.says = 17, .saysTo = 21, .then = _openMenus}},
    {.lessons = _gReloading, .seconds = 120, .standsStill = true},
    {.lessons = _gWearingThings, .seconds = 180, .loop = {.from = 73, .row = 14, .frame = 240}},
    {.lessons = _gPowers,
     .seconds = 180,
     .loop = {.from = 104, .row = 9, .frame = 144},
     .interrupts = _hasCast,
     .interruption = {.until = _actorsRun, .frames = 31, .says = 19, .saysTo = 23}},
    {.lessons = _gAllTogether,
     .seconds = 180,
     .loop = {.from = 78, .row = 11, .frame = 688},
     .interrupts = _isBeaten,
     .interruption = {.frames = 3, .says = 17, .saysTo = 18, .then = _giveUp},
     .interruptionHoldsHer = true},
};

constinit const std::span<const Lesson> gEnding = _gEnding;

} // namespace gallery_courses
