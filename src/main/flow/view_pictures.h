// Loads the pictures of the view and of the menus, and brings back what others have overwritten.
#pragma once

#include "main/disc/cdqueue.h"
#include "vantic/types.h"

struct Task;

/// How cdCmdEnqueueDisplayResource() loads into each of the three picture slots; by these a request is known.
/// The last row is a load without a slot.
extern const CdCmdFileLoadArgs gCdCmdDisplayProfiles[4];
constexpr s32 DISPLAY_PROFILE_VIEW = 4; // the view's own picture, when something has replaced it

/// Something else lies where the view's picture was loaded. Whoever queues a picture of the map sets it.
extern s32 gCdCmdViewSeekPending;

/// The pictures and colours of the area's file, when menus or a movie have overwritten them.
void loadingEnqueueAreaImages();
void loadingRestoreViewImageAndEnqueueResources(s32 withAreaImages);
void loadingUploadCachedViewImage();
/// The pictures of the weapon in hand, after another one was taken up.
void loadingEnqueueEquippedWeaponResources();
/// The pictures of a character's set, for the next area.
void loadingEnqueueCharacterResources(s32 set);
Task* loadingRequestViewGraphicsRestore();
