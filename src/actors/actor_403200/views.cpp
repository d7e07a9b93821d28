// Which camera shows the fight in the dumping hole: by what the glutton does, how far it has come, and how
// far away she is. Each has its own way there and back, so that no picture flickers at a border.
#include "actors/actor_403200/hole_glutton.h"

#include "gameplay/views/view.h"
#include "gameplay/views/wanted_view.h"

using namespace glutton;

namespace actor_403200 {

namespace {

constexpr u8 FALLBACK = 1;

/// Two cameras side by side.
struct ViewPair {
    u8 near, far;
    s32 goesFar;   // from the near one, at this distance
    s32 comesNear; // back, below this one
    s32 begins;    // from any other view: the far one from here on
};

u8 _choose(const ViewPair& pair, s32 distance, u8 now) {
    const s32 border = now == pair.near ? pair.goesFar : now == pair.far ? pair.comesNear : pair.begins;
    return distance >= border ? pair.far : pair.near;
}

constexpr ViewPair NEARER = {34, 4, 9302, 8800, 9301}, NEAR = {37, 25, 7771, 7000, 7770};

/// Once it lies there, by how far east she is. Neither of the two shows the hall's west: there a third one
/// does.
constexpr ViewPair HER_PLACE = {37, 30, 16000, 15000, 16000}, AFTERWARDS = {37, 30, 18001, 17000, 17000};
u8 _byHerPlace(const ViewPair& pair, s32 x, u8 now) {
    constexpr u8 CLOSE = 3;
    return x < (now == CLOSE ? 13400 : 12600) ? CLOSE : _choose(pair, x, now);
}

/// While it is in its pit there are three.
u8 _chooseInPit(s32 distance, u8 now) {
    constexpr u8 MIDDLE = 2, CLOSE = 3, FAR = 4;
    if (now == CLOSE) {
        return distance >= 8802 ? MIDDLE : CLOSE;
    }
    if (now == FAR) {
        return distance >= 11800 ? FAR : MIDDLE;
    }
    const bool isMiddle = now == MIDDLE;
    return distance < (isMiddle ? 7700 : 8801)      ? CLOSE
           : distance >= (isMiddle ? 12201 : 12200) ? FAR
                                                    : MIDDLE;
}

u8 _ofFight(s32 distance, s32 x, s16 phase, u8 now) {
    switch (phase) {
    case 0:
        return _chooseInPit(distance, now);
    case 1:
        return _choose(NEARER, distance, now);
    case 2:
        return _choose(NEAR, distance, now);
    case 3:
        return _byHerPlace(AFTERWARDS, x, now);
    default:
        return FALLBACK;
    }
}

/// By phase: a pair, or one view alone.
u8 _ofAttack(const ViewPair (&pairs)[3], s32 distance, s16 phase, u8 now) {
    return phase < 3 ? _choose(pairs[phase], distance, now) : FALLBACK;
}
constexpr ViewPair _gRain[3] = {{5, 6, 9101, 8600, 9100}, {11, 12, 9101, 6800, 9100}, {28, 28}};
constexpr ViewPair _gSlime[3] = {{33, 32, 6301, 6000, 6000}, {9, 10, 10201, 9450, 10200}, {27, 27}};
constexpr ViewPair _gWreckage[3] = {{7, 8, 9901, 9000, 9900}, {7, 8, 9901, 9000, 9900}, {26, 26}};
constexpr ViewPair CLOSE_UP = {37, 25, 7770, 7000, 7770}, _gNear[3] = {CLOSE_UP, CLOSE_UP, CLOSE_UP};
constexpr ViewPair _gMouth[3] = {{19, 19}, {7, 7}, {37, 37}};

/// Where it stands in each phase: its steps don't move the camera.
s32 _fromItsPlace(const VECTOR3& her, s16 phase) {
    constexpr VECTOR3 PLACES[] = {{4276, 1, -6109}, {7376, 1, -6109}, {10376, 1, -6109}, {10376, 1, -6109}};
    return distanceBetween(her, PLACES[phase]);
}

u8 _viewOf(const Task* task, const Work& glutton, u8 now) {
    const VECTOR3 her = playerActorPlace();
    const s32 distance = distanceTo(rootOf(task), her);
    const s16 phase = glutton.phase;
    switch (glutton.viewChoice) {
    case VIEWS_OF_RAIN:
        return _ofAttack(_gRain, distance, phase, now);
    case VIEWS_OF_SLIME:
        return _ofAttack(_gSlime, distance, phase, now);
    case VIEWS_NEAR:
        return _ofAttack(_gNear, distance, phase, now);
    case VIEWS_OF_WRECKAGE:
        return _ofAttack(_gWreckage, distance, phase, now);
    case VIEWS_OF_MOUTH:
        return _ofAttack(_gMouth, distance, phase, now);
    case VIEWS_BY_HER_PLACE:
        return _byHerPlace(HER_PLACE, her.vx, now);
    case VIEWS_OF_ADVANCE:
        return _ofFight(_fromItsPlace(her, phase), her.vx, phase, now);
    default:
        return _ofFight(distance, her.vx, phase, now);
    }
}

/// What it does is seen from elsewhere, some frames after it has begun.
struct Change {
    s16 state, from;
    ViewChoice choice;
};
constexpr Change _gChanges[] = {
    {RAINS, 21, VIEWS_OF_RAIN},      {BREATHES, 20, VIEWS_OF_FIGHT},   {SPITS, 21, VIEWS_OF_SLIME},
    {SLINGS, 21, VIEWS_OF_WRECKAGE}, {DRAWS_BACK, 21, VIEWS_OF_FIGHT}, {WALKS, 1, VIEWS_OF_ADVANCE},
    {SWIPES, 21, VIEWS_NEAR},        {HOLDS_HER, 0, VIEWS_OF_MOUTH},   {CALLS, 35, VIEWS_OF_FIGHT},
    {HEALS, 21, VIEWS_OF_SLIME},
};

} // namespace

void chooseView(Enemy*, Task* task, Work& glutton) {
    for (const Change& change : _gChanges) {
        if (change.state == glutton.state && glutton.frame >= change.from) {
            glutton.viewChoice = change.choice;
        }
    }
    if (glutton.keepsView || glutton.state == IS_HIDDEN) {
        return;
    }
    const u8 now = viewGetMappedIndex();
    if (const u8 view = _viewOf(task, glutton, now); view != now) {
        wantedView() = view;
    }
}

} // namespace actor_403200
