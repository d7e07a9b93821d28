// The shooting gallery: what its courses, its host, its panels and its boards know of each other.
#pragma once

#include "main/tasks/task_types.h"

/// Where she stands in the range, and what is seen after a course in which she couldn't walk.
enum GalleryView : u8 { GALLERY_RETURN_VIEW = 8, GALLERY_RANGE_VIEW = 18 };

// --- The courses

constexpr s32 BRIN_SHOOTING_GALLERY_COURSES = 5; // 0 to 4
constexpr s32 BRIN_SHOOTING_GALLERY_BOARD_KINDS = 13;

/// What others know of a running course. Its boards write into it, the panel of results reads it.
struct BrinShootingGalleryWork {
    u8 course;
    u8 kills[BRIN_SHOOTING_GALLERY_BOARD_KINDS];
    u8 targetLockMask; // whether she aims at the board that moved last: worldTargetGetActorLockMask()
    u8 lethalHit;      // a board has hit her who had no hit points to spare
};

/// Null when no course runs. The one that has just ended stays until its results have been read.
BrinShootingGalleryWork* brinShootingGalleryWork();
/// Does nothing while another one runs.
void brinShootingGalleryStartCourse(s32 course);
/// Ends the running one at once, without results: she is free, and no board is left.
void brinShootingGalleryEndCourse();
/// She has pressed the action key at a place of the range: some lessons wait for it.
void brinShootingGallerySignalAction();

/// What a total score of the running course pays.
s32 brinShootingGalleryGetBonusBp(s32 score);
bool brinShootingGalleryQualifiesForPrize(s32 bonusBp);

/// The board that rises and folds in the introduction.
void brinShootingGallerySpawnDemoTarget();
/// The picture flashes red for a second.
void brinShootingGalleryFlashRed();

// --- The host, who hears how a course ends

/// Its time is up, and its results follow.
void shootingGalleryTobrinFinishGalleryCourse();
/// She wants to stop (courses 0 and 1 ask her first), or has been hit too often (course 4).
void shootingGalleryTobrinRequestGalleryAbort();
