// Conducts a course of the shooting gallery.
#include "stages/meridane/rooms/brin_shooting_gallery/courses.h"

#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/room_records.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/pad_input.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/scripts/cap_player.h"
#include "main/frame/displaymode.h"
#include "main/memory/mem.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/actors/shooting_gallery_targets/shooting_gallery_targets.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_waves.h"

namespace gallery_courses {

namespace {

GalleryWaveRow _gBrinShootingGalleryCourse0WaveScript[60];
GalleryWaveRow _gBrinShootingGalleryCourse1WaveScript[66];
// The loops in gCourses count rows of these tables: this one of 75 rows starts over at row 73. A
// table and its loop must be changed together.
GalleryWaveRow _gBrinShootingGalleryCourse2WaveScript[75];
GalleryWaveRow _gBrinShootingGalleryCourse3WaveScript[106];
GalleryWaveRow _gBrinShootingGalleryCourse4WaveScript[80];
ROOM_TABLE("brin_shooting_gallery", _gBrinShootingGalleryCourse0WaveScript);
ROOM_TABLE("brin_shooting_gallery", _gBrinShootingGalleryCourse1WaveScript);
ROOM_TABLE("brin_shooting_gallery", _gBrinShootingGalleryCourse2WaveScript);
ROOM_TABLE("brin_shooting_gallery", _gBrinShootingGalleryCourse3WaveScript);
ROOM_TABLE("brin_shooting_gallery", _gBrinShootingGalleryCourse4WaveScript);
// Indexed by course number, so the order must be that of gCourses.
constexpr GalleryWaveRow* _gWaves[] = {
    _gBrinShootingGalleryCourse0WaveScript, _gBrinShootingGalleryCourse1WaveScript,
    _gBrinShootingGalleryCourse2WaveScript, _gBrinShootingGalleryCourse3WaveScript,
    _gBrinShootingGalleryCourse4WaveScript};

// drawClock divides by the same 30 to get seconds. The longest course, 180 seconds, makes 5400
// frames, which fits the u16 of timeLeft.
constexpr u16 CLOCK_RATE = 30;
constexpr s16 CLOCK_OUTSIDE = -220;

// Nothing here sets COURSE_BEGINS: it has to remain 0, the state in which a new task is expected
// to arrive.
enum CourseState : s32 { COURSE_BEGINS, COURSE_RUNS, COURSE_ENDS };

// --- Boards

/// Null behind the last one.
const GalleryWaveRow* _nextRow(const Work& work) {
    const GalleryWaveRow* const row = discElement(_gWaves[work.told.course], static_cast<u32>(work.waveRow));
    return row && row->frame != GALLERY_WAVES_END ? row : nullptr;
}

// Used by the lessons as well as by the clock's waves. Both move the same waveRow, so the waves go
// on behind the boards that the lessons have used up. The row is passed even if no board could be
// raised, so a failure doesn't stop the course. The board becomes a child of the course's task.
void _raiseNext(Work& work) {
    const GalleryWaveRow* const row = _nextRow(work);
    if (!row) {
        return;
    }
    work.waveRow++;
    if (Task* const mount = shootingGalleryTargetsRaise(row->order(), {row->x, row->y, row->z})) {
        taskReparent(work.task, mount);
    }
}

/// The boards begin anew in the courses that go on as long as there is time.
void _beginAnew(Work& work) {
    const WaveLoop& loop = work.course->loop;
    if (loop.from && work.waveRow >= loop.from) {
        work.waveRow = loop.row;
        work.waveFrame = loop.frame;
    }
}

// A row marked GALLERY_WAVES_WAIT stops waveFrame until all boards have gone; the return to the
// loop's start is tested only there. Other rows are due as soon as waveFrame reaches their frame.
void _stepWaves(Work& work) {
    const GalleryWaveRow* row = _nextRow(work);
    if (!row) {
        return;
    }
    if (row->frame == GALLERY_WAVES_WAIT) {
        if (areBoardsGone(work)) {
            work.waveRow++;
            _beginAnew(work);
        }
        return;
    }
    // Several rows can be due at once: at waveFrame 240, two rows of frame 240 are both raised
    // now, one of frame 250 ten frames later.
    while (row && row->frame <= work.waveFrame) {
        _raiseNext(work);
        row = _nextRow(work);
    }
    work.waveFrame += work.waveFrame < GALLERY_WAVES_LAST_FRAME;
}

// --- Lessons

bool _speak(const Work& work, const Lesson& lesson, s16 said) {
    const s8 layout = gMcSaveData[0].state.buttonLayout;
    const u16 powerButton = layout == MEMORY_CARD_OPTION_BUTTON_LAYOUT_C ? PAD_R2 : PAD_TRIANGLE;
    return say(work, lesson.says + said + (lesson.tellsButtons ? layout : 0),
               lesson.endsWithPower ? powerButton : CLOSING_BUTTONS);
}

/// True once it has been given.
bool _give(Work& work, const Lesson& lesson, Progress& progress) {
    if (lesson.until && !lesson.until(work)) {
        return false;
    }
    if (++progress.waited < lesson.frames) {
        return false;
    }
    // Keeps the count from growing while captions are read, since the gap between boards is
    // subtracted from it. With frames 30 and apart 10, five boards come up on frames 30, 40, 50,
    // 60 and 70.
    progress.waited = lesson.frames;
    if (lesson.says != SAYS_NOTHING && !(lesson.unless && lesson.unless(work))) {
        if (!_speak(work, lesson, progress.said)) {
            return false;
        }
        if (lesson.says + progress.said < lesson.saysTo) {
            progress.said++;
            return false;
        }
    }
    if (progress.raised < lesson.boards) {
        _raiseNext(work);
        if (++progress.raised < lesson.boards) {
            progress.waited -= lesson.apart;
            return false;
        }
    }
    if (lesson.then) {
        lesson.then(work);
    }
    // Starts the next lesson with all its counts at 0. This comes after `then`, which still sees
    // the old progress.
    progress = {.lesson = static_cast<s16>(progress.lesson + 1)};
    return true;
}

/// False when the time is up.
bool _runAgainstClock(Work& work) {
    _stepWaves(work);
    drawClock(work);
    if (work.timeLeft && gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING) {
        work.timeLeft--;
    }
    return work.timeLeft != 0;
}

// --- The states of its task

void _release(Task* task) {
    auto* const work = static_cast<Work*>(task->work);
    if (!work) {
        return;
    }
    holdMenus(*work, false);
    holdHer(*work, false);
    holdAim(*work, false);
    freeHerFeet();
    gAttachmentState.flags &= static_cast<u8>(~(ATTACHMENT_FLAG_SWAP_LOCK | ATTACHMENT_FLAG_OPEN_WHEEL));
}

/// The range is longer than any weapon reaches elsewhere. What she takes from a menu has its usual reach
/// again.
void _reachFarther(const Task* player) {
    WorldCollisionCapsule& line = gameActorOf(player)->weaponShape;
    const s16 reach = static_cast<s16>(gPlayerActorWeaponReaches[gPlayerStatus.weapon]);
    const s16 usual = static_cast<s16>(line.ends[1].vz + reach);
    // Doubles the reach only if it has its usual value. If that is 3000, it becomes 6000, which no
    // longer matches on the next frame, so it isn't doubled again. After a change of weapon the
    // usual value is back and the test succeeds once more.
    if (line.ends[0].vz == usual) {
        line.ends[0].vz = static_cast<s16>(2 * usual);
    }
}

void _begin(Task* task) {
    constexpr s32 LAST_WITHOUT_POWERS = 2;
    Work* const work = static_cast<Work*>(memCalloc(sizeof(Work), false));
    if (!work) {
        taskKill(task);
        return;
    }
    task->work = work;
    task->release = _release;
    task->state = COURSE_RUNS;
    // Used as an index without a check: brinShootingGalleryStartCourse lets only valid numbers
    // through.
    const s32 number = task->spawnArg1.value;
    work->told.course = static_cast<u8>(number);
    work->task = task;
    work->course = &gCourses[number];
    work->timeLeft = static_cast<u16>(work->course->seconds * CLOCK_RATE);
    work->clockX = CLOCK_OUTSIDE;
    if (Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        playerActorEnterLocomotion(player, 1);
        gameActorOf(player)->movementInputDisabled = work->course->standsStill;
    }
    if (number <= LAST_WITHOUT_POWERS) {
        gAttachmentState.flags |= ATTACHMENT_FLAG_SWAP_LOCK;
    }
    // One of two holds, never both: where she stands still the menus are shut, elsewhere she
    // herself is held until a lesson lets her go.
    holdMenus(*work, work->course->standsStill);
    holdHer(*work, !work->course->standsStill);
    gSceneCombatState.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_IDLE;
    // The ending waits for this to be set, so a value left from an earlier battle would end the
    // course before its results are read.
    gGameSession->battleResetPending = 0;
    sceneAcquireBattleRef(0);
    work->isInBattle = true;
}

// An interruption takes the place of lessons and clock alike: while it lasts, neither the time nor
// the waves move. It is looked for only at the end of a frame and begins on the next.
void _run(Work& work) {
    const Course& course = *work.course;
    if (course.standsStill && padIsPressed(PAD_SELECT) && !capIsBusy()) {
        shootingGalleryTobrinRequestGalleryAbort();
        return;
    }
    if (work.isInterrupted) {
        work.isInterrupted = !_give(work, course.interruption, work.interrupted);
        return;
    }
    if (!isClockRunning(work)) {
        _give(work, course.lessons[static_cast<size_t>(work.progress.lesson)], work.progress);
    } else if (!_runAgainstClock(work)) {
        // The ending counts its lessons with the same progress, which by now points behind the
        // last lesson of the course; it must begin at 0.
        work.progress = {};
        work.task->state = COURSE_ENDS;
        return;
    }
    if (!work.wasInterrupted && course.interrupts && course.interrupts(work)) {
        // wasInterrupted is never cleared, so a course is interrupted at most once.
        work.isInterrupted = work.wasInterrupted = true;
        holdHer(work, course.interruptionHoldsHer);
    }
}

void _courseTask(Task* task) {
    if (task->state == COURSE_BEGINS) {
        _begin(task);
        return;
    }
    Work& work = *static_cast<Work*>(task->work);
    if (const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        _reachFarther(player);
    }
    if (task->state == COURSE_RUNS) {
        _run(work);
    } else {
        _give(work, gEnding[static_cast<size_t>(work.progress.lesson)], work.progress);
    }
    // Tested last because ending the course kills this task; `work` mustn't be used after it.
    if (work.isOver) {
        brinShootingGalleryEndCourse();
    }
}
TaskDesc _gCourseTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _courseTask);

// Null also for a task that has been spawned but hasn't run `_begin` yet, so a signal that comes
// this early is dropped.
Work* _runningCourse() {
    const Task* const task = roomChild(_courseTask);
    return task ? static_cast<Work*>(task->work) : nullptr;
}

} // namespace

// The holds are counted globally, so the course remembers whether it has one. Repeated calls
// neither add a second nor release one that belongs to others.
void holdMenus(Work& work, bool isHeld) {
    if (isHeld != work.holdsMenus) {
        work.holdsMenus = isHeld;
        isHeld ? displayAcquireMenuHold() : displayReleaseMenuHold();
    }
}

void holdHer(Work& work, bool isHeld) {
    if (isHeld != work.holdsHer) {
        work.holdsHer = isHeld;
        gPlayerActorStateTickHeld = isHeld;
    }
}

void holdAim(Work& work, bool isHeld) {
    if (isHeld != work.holdsAim) {
        work.holdsAim = isHeld;
        padInputChangeSuppression(isHeld ? PAD_INPUT_SUPPRESSION_SET : PAD_INPUT_SUPPRESSION_CLEAR,
                                  PAD_R1 | PAD_R2);
    }
}

// Reached twice in a course that runs to its end, from `_finish` and from
// brinShootingGalleryEndCourse; isInBattle makes sure that the reference is released once.
void leaveBattle(Work& work) {
    if (work.isInBattle) {
        work.isInBattle = false;
        sceneReleaseBattleRefAndClearRewards(work.task, 0);
    }
}

// Undoes movementInputDisabled, which `_begin` sets in the courses in which she stands still, and
// turns her collision with the room on again.
void freeHerFeet() {
    if (const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        GameActor& actor = *gameActorOf(player);
        actor.movementInputDisabled = 0;
        actor.pendingCollisionUpdates = PLAYER_ACTOR_WORLD_COLLISION_ENABLE;
        actor.collisionBodies[GAME_ACTOR_BODY_ROOT].flags |= WORLD_COLLISION_BODY_CROSSES_VIEWS;
    }
}

} // namespace gallery_courses

using namespace gallery_courses;

BrinShootingGalleryWork* brinShootingGalleryWork() {
    Work* const work = _runningCourse();
    return work ? &work->told : nullptr;
}

// A number out of range starts course 0. While a course is there, the call does nothing.
void brinShootingGalleryStartCourse(s32 course) {
    const bool isThere = course >= 0 && course < BRIN_SHOOTING_GALLERY_COURSES;
    if (!roomChild(_courseTask)) {
        roomChildSpawn(_gCourseTaskDesc, isThere ? course : 0, 0);
    }
}

void brinShootingGalleryEndCourse() {
    if (Work* const work = _runningCourse()) {
        leaveBattle(*work);
    }
    // Looked up apart from its work, so that a course that hasn't begun yet is ended too. The
    // battle has to be left first, while task and work still exist.
    if (Task* const task = roomChild(_courseTask)) {
        taskKill(task);
    }
}

void brinShootingGallerySignalAction() {
    if (Work* const work = _runningCourse()) {
        work->hasActed = true;
    }
}

// Doesn't need a course: unlike the boards of `_raiseNext`, this one isn't put under a course's
// task.
void brinShootingGallerySpawnDemoTarget() {
    constexpr MountOrder FOR_SHOW = {.kind = BRIN_SHOOTING_GALLERY_BOARD_KINDS, .behaviour = MOUNT_FIXED};
    shootingGalleryTargetsRaise(FOR_SHOW.word(), {6000, 0, 3000});
}

// --- What a score pays

s32 brinShootingGalleryGetBonusBp(s32 score) {
    constexpr s32 PAYS = 100, STEPS = 3;
    /// By course: the scores from which on it pays once, twice and three times as much.
    constexpr s32 SCORES[BRIN_SHOOTING_GALLERY_COURSES][STEPS] = {{8000, 9000, 10000},
                                                                  {16000, 16800, 17400},
                                                                  {39000, 46000, 50000},
                                                                  {52000, 56000, 60000},
                                                                  {50000, 53000, 55000}};
    const Work* const work = _runningCourse();
    s32 bonus = 0;
    if (work) {
        for (const s32 from : SCORES[work->told.course]) {
            bonus += score >= from ? PAYS : 0;
        }
    }
    return bonus;
}

// Courses 0 to 2 need two of the three steps, 3 and 4 all of them: a bonus of 200 wins the prize
// in course 2 but not in course 3. It must be asked while the course still runs, otherwise the
// answer is no.
bool brinShootingGalleryQualifiesForPrize(s32 bonusBp) {
    constexpr s32 FIRST_HARD_COURSE = 3;
    const Work* const work = _runningCourse();
    return work && bonusBp >= (work->told.course < FIRST_HARD_COURSE ? 200 : 300);
}
