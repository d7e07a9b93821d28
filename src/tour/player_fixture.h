// A player for tests: plays our own disc through the whole frame loop, with a pad and eyes on the game's
// state.
#pragma once

#include "discmake/shared_disc_fixture.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/scenes/enemy.h"
#include "main/disc/disc_fixture.h"
#include "main/memory/place_in.h"
#include "main/pads/pad.h"
#include "main/saves/memcard_fixture.h"
#include "stages/areas.h"
#include "tour/heard_log_fixture.h"

#include <map>
#include <string>

/// The modules' arrays. They are filled before the game starts, which keeps a copy for its restarts.
struct OwnArrays {
    explicit OwnArrays(const std::string& discs = ownDisc());
};

/// As CY2_START_LOCATION has it.
std::string startLocation(const GameLocationKey& place);

/// For programs that make pictures; a test says so by watch().
inline bool gIsEveryPlayerWatched = false;

class PlayerTest : HeardLog, OwnArrays, public DiscTest {
protected:
    PlayerTest();
    ~PlayerTest() override;

    /// From now on frames are drawn, for shown(). Nobody else looks, and it would take half of a test's time.
    static void watch();

    /// As far as the title.
    void startProgram();
    /// The same, with the second disc at hand.
    void startProgramWithBothDiscs();
    /// From there into a room.
    void newGame(const GameLocationKey& start = placeIn(STAGE_MERIDANE, area::MeridaneHallway));
    /// From the start with a saved game of our own, by its name, until she is there; false when there is
    /// none.
    bool continueGame(const char* savedGame);
    /// The same where a scene has her at once: until the room is seen. Without a room: where the story
    /// begins.
    void beginGame(const GameLocationKey& start = {});
    /// From the room where she is into another, the way that scenes take, until she is seen there.
    void enter(const GameLocationKey& place);
    /// The same, and past the scene that begins there. False when the game has gone on from there by itself.
    bool arrive(const GameLocationKey& place);

    void hold(u16 buttons, s32 frames = 1);
    void press(u16 buttons);
    /// Holds the buttons until something is so; false when it doesn't come to pass.
    template <typename Condition> bool holdUntil(u16 buttons, Condition isMet, s32 framesMax = 600) {
        for (; !isMet() && framesMax > 0; framesMax--) {
            hold(buttons);
        }
        return framesMax > 0;
    }
    /// Presses them again and again until then.
    template <typename Condition> bool pressUntil(u16 buttons, Condition isMet, s32 timesMax = 40) {
        for (; !isMet() && timesMax > 0; timesMax--) {
            press(buttons);
            hold(0, 30);
        }
        return timesMax > 0;
    }
    /// False while a scene, a panel or a door has her.
    static bool mayWalk();
    static bool isAt(u8 area);
    /// There, and free to walk.
    static bool isIn(u8 area) { return isAt(area) && mayWalk(); }
    /// A battle is on, and no scene holds it up.
    static bool isInBattle();
    /// Steers her there, on foot or running; false when she doesn't arrive.
    bool goTo(s32 x, s32 z, u16 buttons = PAD_CIRCLE, s32 near = 120);
    bool turnTo(s32 yaw);

    /// Walks up to whoever is nearest, or to the crossing when something is in the way.
    void approach();
    template <typename Condition> bool approachUntil(Condition isMet, s32 timesMax = 60) {
        for (; !isMet() && nearestEnemy() && timesMax > 0; timesMax--) {
            approach();
            holdUntil(0, isMet, 30);
        }
        return isMet();
    }
    /// Where she can shoot again: at her feet, or behind something, she hits nobody.
    virtual bool goUpTo(s32 x, s32 z) { return goTo(x, z, PAD_CIRCLE, 500); }
    virtual void findRoom() { goTo(crossing[0], crossing[1]); }
    /// Aims and fires until nobody is left, and goes nearer where she must; false when that takes too long.
    bool shootAll(s32 triesMax = 60);

    /// Where she is and what keeps her, for whoever reads a failure.
    static std::string situation();
    static GameActor& actor();
    static const s32* place();
    /// Those that still live in the room.
    static std::vector<Enemy*> enemies();
    static Enemy* nearestEnemy(); // or null

    s32 framesPlayed = 0;
    /// From there she reaches all of the room in a straight line: x and z.
    s32 crossing[2] = {};
    CardFolder cards;
    /// Those that another creature has sent count as enemies, too.
    static inline bool countsSummoned;
    /// For tests that put her or the camera somewhere by themselves: else the picture has to show her.
    bool mayBeUnseen = false;
    /// For tests that play a part of a room elsewhere, where that room's sounds are missing.
    bool mayMissRoomSounds = false;

private:
    void checkTheLog();
    void checkThatSheIsSeen();
    void checkTheCamera();

    s32 mFramesUnseen = 0;
    std::map<s32, s32> mFramesFromWithin; // by view
};

/// She is briefed in the agency's office, rides in the shelter's lift, isn't in the president's office at
/// all, and dreams: there she has no free moment.
constexpr bool isWalkedIn(s32 stage, s32 area) {
    switch (stage) {
    case STAGE_MERIDANE:
        return area != area::BrinR18;
    case STAGE_SHELTER:
        return area != area::ShelterB2Elevator && area != area::ShelterR36 && area != area::ShelterR49;
    case STAGE_VERDANCE:
        return area != area::VerdanceR26 && area != area::VerdanceR31;
    default:
        return true;
    }
}

/// Tells what failed in a test's child process, which prints nothing by itself, and ends it.
[[noreturn]] void endPlayedProcess();
