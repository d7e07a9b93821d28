// Clips that bring people to another place than the one where a scene leaves them.
#pragma once

#include "discmake/content/figures/kit/person.h"

/// Turned to the right by so many degrees, then moved, both as seen from where the scene has put them.
struct StagePlace {
    Point at;
    float turn = 0;
};
Posture movedTo(Posture posture, const StagePlace& place);
/// All of it there.
RecordArrays movedClip(const std::vector<PersonKey>& keys, const StagePlace& place, ClipEnd end = CLIP_HOLDS);
/// They run there from where the scene has put them, and go on with `keys`, turning as they do.
RecordArrays runThereClip(const std::vector<PersonKey>& keys, const StagePlace& place);
