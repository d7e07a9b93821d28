// What people of scenes do. Each is a clip for the heroine's bones; withStillPart() fits it to most others.
#pragma once

#include "discmake/content/figures/kit/person.h"

namespace gestures {

/// A weapon in both hands, before the eyes; 1 throws it up.
PersonPose aims(float kick = 0);

RecordArrays stand();
RecordArrays talk();
RecordArrays explain();
RecordArrays point();
RecordArrays offer(); // holds something out, at the height of the chest
RecordArrays halt();
RecordArrays raiseHands();
RecordArrays lowerHands();
RecordArrays nod();
RecordArrays aim();
RecordArrays restAndLook();
RecordArrays listen();
RecordArrays cough();
RecordArrays shakeHead();
RecordArrays lookRound();
RecordArrays crouch();
RecordArrays sit();
RecordArrays sitAndTalk();
RecordArrays sitAndRead(); // what lies on the desk before him
RecordArrays sitAndNod();
RecordArrays standUp();
RecordArrays turn();
/// For who has something in the left hand, or in the right one what is to be seen: all others leave that arm
/// to their weapons.
RecordArrays talkWithRight();
RecordArrays explainWithRight();
RecordArrays pointWithRight();
RecordArrays offerWithRight();
RecordArrays lieHurt(); // on the ground, with something in his back
RecordArrays talkHurt();
RecordArrays slump();
/// `SPEED` units a frame, as the module moves them.
template <s32 SPEED, u32 FRAMES> RecordArrays walk() {
    return gaitClip({.speed = SPEED, .frames = FRAMES});
}

} // namespace gestures

/// Makes what the words in a clip's name say, where nobody tells it. Empty for clips of creatures.
RecordArrays gestureByName(std::string_view clip, u32 tracks);
