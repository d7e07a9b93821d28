// A course of the shooting gallery: lessons first, then boards against the clock.
#pragma once

#include "main/pads/pad.h"
#include "main/tasks/task_types.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery.h"

#include <span>

namespace gallery_courses {

struct Work;

constexpr s16 SAYS_NOTHING = -1;

/// Lessons come one after the other. Each takes a frame at least.
struct Lesson {
    bool (*until)(Work&) = nullptr; // its frames count only while this holds
    s16 frames = 1;
    bool (*unless)(Work&) = nullptr; // in this case there is nothing to say
    s16 says = SAYS_NOTHING;         // captions by their keys,
    s16 saysTo = SAYS_NOTHING;       // and the last of several
    bool tellsButtons = false;       // that caption or the next or the one after it, by the layout
    bool endsWithPower = false;      // the button for powers closes it
    u8 boards = 0;                   // so many rise,
    s16 apart = 1;                   // frames after each other
    void (*then)(Work&) = nullptr;
};

struct Progress {
    s16 lesson; // number
    s16 waited;
    s16 said, raised;
};

/// Where its boards begin anew once the row before `from` has been reached.
struct WaveLoop {
    s16 from = 0; // 0 for never
    s16 row = 0;
    u16 frame = 0;
};

struct Course {
    std::span<const Lesson> lessons;
    s16 seconds;
    WaveLoop loop = {};
    bool standsStill = false; // she may not walk, and Select asks whether to stop
    /// Comes in between once, as soon as this holds.
    bool (*interrupts)(const Work&) = nullptr;
    Lesson interruption = {};
    bool interruptionHoldsHer = false;
};
extern const Course gCourses[BRIN_SHOOTING_GALLERY_COURSES];
/// The lessons that follow when a course's time is up.
extern const std::span<const Lesson> gEnding;

/// What the task that conducts the course remembers. The boards are its children.
struct Work {
    BrinShootingGalleryWork told; // first: others know the task's memory as this
    Task* task;
    const Course* course;
    Progress progress, interrupted;
    bool isInterrupted, wasInterrupted;
    bool isOver;
    bool hasActed; // the action key

    s16 waveRow;
    u16 waveFrame;
    u16 timeLeft; // thirtieths of a second
    s16 clockX;

    // What the end gives back
    bool isInBattle, holdsMenus, holdsHer, holdsAim;
};

inline bool isClockRunning(const Work& work) {
    return work.progress.lesson == static_cast<s16>(work.course->lessons.size());
}
inline bool areBoardsGone(Work& work) {
    return !work.task->firstChild;
}

void holdMenus(Work& work, bool isHeld);
/// She stands as she is, and nothing counts down on her.
void holdHer(Work& work, bool isHeld);
/// She can neither fire nor aim at the next one.
void holdAim(Work& work, bool isHeld);
void leaveBattle(Work& work);
/// She may walk again.
void freeHerFeet();

constexpr u16 CLOSING_BUTTONS = PAD_CIRCLE | PAD_CROSS | PAD_SQUARE | PAD_START;
/// A caption of this course, by its key. The room stands still until one of the buttons closes it. False
/// while something else has the screen: ask again.
bool say(const Work& work, s32 key, u16 buttons = CLOSING_BUTTONS);
void drawClock(Work& work);

} // namespace gallery_courses
