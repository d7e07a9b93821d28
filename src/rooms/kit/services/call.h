// Telephone calls: the picture changes to the telephone, which rings until somebody answers, and the call is
// read. All who were seen are hidden and held meanwhile, and come back with the view from before:
//
//     constexpr RoomTelephone _gTelephone = {
//         .call = {.view = 8, .capSlot = ROOM_CALL_OF_THE_STORY, .capFile = 1, .sceneSound = 0x52010008},
//         .followUp = 2,
//         .knownFlag = GAME_FLAG_GAS_STATION_TELEPHONE_USED,
//         .firstLook = 11};
//
//     telephoneUse(_gTelephone); // when she stands at it
#pragma once

#include "rooms/kit/room_captions.h"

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

struct RoomTelephone {
    RoomCutsceneRec call;
    s16 followUp; // mostly she can save there
    /// She only looks at it before this flag is set, and calls from then on. 0: she calls at once.
    s16 knownFlag = 0;
    s16 firstLook = 0; // a caption
    CaptionWay firstLookWay = CAPTION_STOPS_ALL;
};
/// Whether a call begins. The record has to outlive it.
bool telephoneUse(const RoomTelephone& telephone);
