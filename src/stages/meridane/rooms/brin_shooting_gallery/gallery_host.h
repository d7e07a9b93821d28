// What the gallery's room and its host know of each other. The host is Tobrin: he offers the courses, and
// hears when she wants to stop one.
#pragma once

#include "gameplay/areas/room.h"

constexpr s32 GALLERY_TOBRIN = 1; // his placement

/// As Tobrin counts the courses, from 1 on.
enum GalleryLevel : s32 { GALLERY_FIRST_LEVEL_WITH_WALKING = 3, GALLERY_LAST_LEVEL = 5 };

// --- The room

/// The kit of a course, from 1 on.
void brinShootingGalleryPrepareTrainingLoadout(s32 level);
/// What stands between her and the boards in the range, or keeps her there.
void brinShootingGallerySetTrainingBarrierLowered(bool isLowered);
void brinShootingGallerySelectRoomLights(bool isAlternate);
/// She gets her own clothes and things back.
void brinShootingGalleryLeaveRange();
/// Whoever has finished the game chooses a mode for the next one. Asks again until somebody has the time;
/// true once it is chosen, or when there is nothing to choose.
bool brinShootingGalleryAskMode();
/// Call it before the next game.
void brinShootingGalleryForgetMode();
/// For those who have finished the game the picture of their mode comes first.
void brinShootingGalleryPlayOpening();

// --- The courses as the host sees them

bool shootingGalleryTobrinIsTraining();
/// Call it when the room begins.
void shootingGalleryTobrinForgetTraining();
/// The door from the range back to the hall: a RoomVariantTransition.
s32 shootingGalleryTobrinResolveGalleryExit(const RoomEventMsg& request);
/// In each frame: at the range's back door she is asked, too.
void shootingGalleryTobrinCheckGalleryExitInput();
/// The action key in the range.
void shootingGalleryTobrinHandleGalleryAction();

void shootingGalleryTobrinStartTobrinConversation();
void shootingGalleryTobrinStartIntroduction();
/// He asks first whether she wants to train when she has come to him.
void shootingGalleryTobrinStartTrainingMenu(bool isOffer);
/// She has come to him, or is choosing: he is there even if he was outside.
bool shootingGalleryTobrinOffersTraining();
/// The menu begins a course, from 1 on.
void shootingGalleryTobrinBeginCourse(s32 level);

// --- His scenes

namespace gallery_scenes {

enum Scene : s32 {
    INTRODUCTION,
    TRAINING_OFFER,
    INTRODUCTION_ACCEPTED,
    WAIT_FOR_ACCEPTANCE,
    TRAINING_DECLINED,
    PREPARE_MENU,
    OFFER_MENU,
    START_FIXED_VIEW,
    START_FREE_MOVEMENT,
    CONFIRM_COURSE,
    STORY,
    FIRST_TALK,
    SECOND_TALK,
    REPEATED_TALK,
    SCENES,
};
void play(Scene scene);
bool isPlaying();

} // namespace gallery_scenes
