// The cloak of gray and ivory stalkers: like glass, it shows the picture behind it. First the glass covers
// the body, then the body under it fades; it comes back the other way round. The more a stalker is hurt, the
// longer that takes.
//
//     cloak.show();                       // whenever it strikes or is hit
//     cloak.hide();                       // as soon as it may
//     cloakStep(enemy, task, work, cloak); // once a frame
//     cloakCapture(task);                 // last, when it is drawn
#pragma once

#include "shared/creatures/stalker/stalker.h"
#include "shared/grips/hold_release.h"

namespace stalker {

enum CloakChange : u8 { CLOAK_RESTS, CLOAK_HIDES, CLOAK_SHOWS };

/// Lies in a stalker's work. `Body::shade` follows it.
struct GlassCloak {
    s16 glass; // 0 shows its body, 255 the picture behind it
    s16 solid; // how much of its body is there, of 4096
    CloakChange change;
    s8 phase;
    s16 frames;
    s16 holdFrames; // under the glass, before its body fades
    s16 restFrames; // after it has shown itself: none of them is spent while it changes
    s16 rests;      // frames until it may hide again
    bool isLit;     // in a bright room it hardly ever hides
    bool isInScene; // its target has no WORLD_TARGET_KEEP_SCANNED then

    /// Nothing while it does so already.
    void show() { begin(CLOAK_SHOWS); }
    /// Nothing while it rests either.
    void hide() {
        if (rests == 0) {
            begin(CLOAK_HIDES);
        }
    }

private:
    void begin(CloakChange next) {
        if (change != next) {
            change = next;
            phase = 0;
        }
    }
};

void cloakBegin(const Task* task, Body& body, GlassCloak& cloak, bool isOpen);
/// Whoever counts `rests` down does it himself.
void cloakStep(Enemy* enemy, const Task* task, Body& body, GlassCloak& cloak);
/// The picture behind it, for its glass. Whenever it is drawn, and may be seen through.
void cloakCapture(const Task* task);

/// Shows a corpse solid, and then, once a frame, a little less so.
void cloakOpenCorpse(const Task* task, Body& body, GlassCloak& cloak);
void cloakFadeCorpse(const Task* task, Body& body, GlassCloak& cloak, s32 shadeShift);

/// Clears the glass when the stalker goes: all models are drawn with the same one.
void cloakRelease();
/// Its `task->release`: whomever it holds is free, too.
template <typename Work> void cloakedRelease(Task* task) {
    cloakRelease();
    holdRelease<Work, PLAYER_ACTOR_END_SCRIPTED_DEFAULT>(task);
}

} // namespace stalker
