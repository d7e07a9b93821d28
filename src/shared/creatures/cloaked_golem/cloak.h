// The cloak: a golem in it is the picture behind it, bent by its shape. Its body shows through as far as the
// glass clears.
#pragma once

#include "shared/kit/creature.h"

namespace cloaked_golem {

enum CloakState : u8 {
    CLOAK_HIDES,
    CLOAK_OPENS, // first its outline appears, then its body
    CLOAK_IS_OPEN,
    CLOAK_CLOSES,
    // A decoy never gets quite solid, and shrinks away
    CLOAK_SHOWS_DECOY,
    CLOAK_HAS_DECOY,
    CLOAK_DROPS_DECOY,
    // A hit makes it fail for a while
    CLOAK_FAILS,
    CLOAK_DIMS,
    CLOAK_BRIGHTENS,
};
enum CloakTint : u8 { TINT_NONE, TINT_DIM, TINT_FLASH };

/// Lies in a golem's work.
struct Cloak {
    CloakState state;
    CloakTint tint;  // in the next frame alone
    s16 glass;       // 0 shows its body, 255 the picture behind it
    s16 glassFrames; // for all of it
    s16 outlineFrames;
    s16 flickerFrames;
    s16 shade;   // of its shadow; -1 for none
    bool isTorn; // the decoy was touched, and goes twice as fast
    bool isFlat; // the decoy, which now gets narrow
    MATRIX standing;
    s16 wide, high; // shares of that

    void change(CloakState next, s16 forGlass, s16 forOutline) {
        state = next;
        glassFrames = forGlass;
        outlineFrames = forOutline;
    }
    void fail() { state = CLOAK_FAILS; }
    bool isFailing() const { return state >= CLOAK_DIMS; }
    bool isMoving() const { return state != CLOAK_HIDES && state != CLOAK_IS_OPEN; }
};

/// Begins the cloak before the golem's first frame. One that `isOpen` is seen at once.
void cloakBegin(const Task* task, Cloak& cloak, bool isOpen);
/// Shrinks the figure from where it stands now.
void cloakDropDecoy(const Task* task, Cloak& cloak, bool isTorn, s16 forGlass, s16 forOutline);
/// Goes on with the cloak: once a frame, after the golem has moved. `frame` is that of its clip.
void cloakStep(const Task* task, Cloak& cloak, s16 frame);
/// Gives the golem light, tint and shadow where it stands.
void cloakRelight(Enemy* enemy, Task* task, Cloak& cloak);
/// Clears the glass when the golem goes: all models are drawn with the same one.
void cloakRelease();

} // namespace cloaked_golem
