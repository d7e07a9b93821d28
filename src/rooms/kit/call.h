// Telephone calls: the picture changes to the telephone, which rings until somebody answers, and the call is
// read. Whoever was seen is hidden meanwhile, and comes back with the view from before:
//
//     RoomCutsceneRec _gCall = {.view = 12, .capSlot = 1, .sceneSound = 0x521E0009};
//
//     roomCall(_gCall, 4);
#pragma once

#include "vantic/types.h"

constexpr s8 ROOM_CALL_OF_THE_STORY = 1; // capSlot

/// A room has one, which stays as it is between its calls.
struct RoomCutsceneRec {
    s8 view;      // the picture of the telephone; 0 or below: the view stays, and -view is the one afterwards
    s8 capSlot;   // the caption's command, or ROOM_CALL_OF_THE_STORY
    s8 skipScene; // it doesn't ring
    s8 capFile;   // the number of the texts that it is in; 0 for those of the room
    // Of the room, by day as by night; 0 for none
    s32 startSound, endSound;
    s32 afterSceneSound;      // somebody answers
    s32 sceneSound;           // it rings
    s16 capTPageX, capTPageY; // where the file's glyphs are; x 0 for the usual place
};

/// `followUp` is the caption's command that ends the call. The record has to outlive it.
void roomCall(const RoomCutsceneRec& call, s32 followUp);
