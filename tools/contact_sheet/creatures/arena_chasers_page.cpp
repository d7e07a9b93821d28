// Two that belong to their arenas: the chasers at the water tower as they come in, catch and come again, and
// the blizzard chaser in all that it does.
#include "actors/actor_403000/actor_403000.h"
#include "actors/actor_421600/actor_421600.h"
#include "actors/strangers.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/combat/hits_fixture.h"
#include "main/models/model_textures.h"
#include "main/text/text_draw.h"
#include "tour/player_fixture.h"

namespace {

// Stages chasers in a room for one page and plays a real arena for the other. _beast and _tower
// fill a Meeting and hand it to _shot with a small function that turns the creature and restarts
// it in the wanted state. _shot puts both on the line Z, lets three frames pass, and only then
// forces that state and adds a hit. Arena forces nothing: it starts a game at the water tower and
// takes pictures as the frames go by.
constexpr s16 Z = ROOM_SOUTH + 1200;

// Filled by position, so the order of the fields matters. The distance is measured west from her,
// and an attack of 0 means that no hit is added.
struct Meeting {
    TaskDesc* task;
    s16 state;
    s16 distance;
    s32 camera;
    s32 attack = 0; // of hers
};

/// Seen from the side; it stands in the west.
ContactShot _shot(const char* name, s32 frame, const Meeting& meeting, void (*begin)(Task*, s16)) {
    // The captures are copies, so they still hold once _shot has returned. At a distance of 3300
    // it stands at 2400 - 3300 = -900, and the camera looks at 750, midway between the two. The
    // hit is added after begin(), so it meets the creature in its new state.
    return roomShot(name, frame, [meeting, begin](ContactRoom& room) {
        const s16 hers = 2400, its = static_cast<s16>(hers - meeting.distance);
        textUploadPalettes(); // of the numbers that tell how much a hit takes
        room.placeCreature(meeting.task, {.variant = 1, .x = its, .z = Z, .yaw = 1024});
        room.startRoom();
        room.showPlayer();
        room.placePlayer(hers, Z, 3072);
        room.lookAt({static_cast<s16>((hers + its) / 2), -700, Z, 0}, meeting.camera);
        room.step(3);
        room.enemy()->hp = 200;
        begin(room.creature(), meeting.state);
        if (meeting.attack) {
            attachmentAddTargetContact(room.enemy(), meeting.attack);
        }
    });
}

// The attack comes after the distance, so a row with a hit has to spell out 3300 too.
ContactShot _beast(const char* name, s32 frame, actor_403000::State state, s16 distance = 3300,
                   s32 attack = 0) {
    return _shot(name, frame, {&gActor403000TaskDesc, state, distance, 6800, attack},
                 [](Task* task, s16 next) {
                     constexpr s32 COMMON_PAGE = 2; // its own pictures come with the cavern
                     tmdSetTextureOffsets(task->extra.tmd, COMMON_PAGE, 0);
                     faceYaw(rootOf(task), FACING_EAST);
                     workOf<actor_403000::Work>(task).restart(next);
                 });
}
ContactShot _tower(const char* name, s32 frame, s16 state, s16 distance = 2600) {
    return _shot(name, frame, {&gActor421600DesertChaserTaskDesc, state, distance, 5200},
                 [](Task* task, s16 next) {
                     faceYaw(rootOf(task), FACING_EAST);
                     workOf<actor_421600::Work>(task).restart(next);
                 });
}

using namespace actor_403000;

// clang-format off
const ContactPage _gArenaChasers("arena chasers", {
    _beast("a blizzard chaser waits", 1, CHASES),
    _beast("it creeps", 2, PROWLS),
    _beast("it runs up", 8, GRABS, 3900),
    _beast("it grabs her", 14, GRABS),
    _beast("and throws her aside", 26, GRABS),
    _beast("it leaps", 14, LUNGES),
    _beast("it has her in its jaws", 40, LUNGES),
    _beast("it swings her round", 72, LUNGES),
    _beast("it falls on her", 16, DROPS),
    _beast("it pins her", 26, DROPS),
    _beast("it turns about", 12, TURNS),
    _beast("it is hit", 6, CHASES, 3300, hits::GRAZE),
    _beast("it is felled", 10, IS_KNOCKED_DOWN),
    _beast("it lies", 38, IS_KNOCKED_DOWN),
    _beast("it gets up", 70, IS_KNOCKED_DOWN),
    _beast("it burns", 90, DISSOLVES),
    _beast("and is gone", 126, DISSOLVES),
    _tower("one at the tower lies in wait", 20, desert_chaser::CHASER_WATCHES),
    _tower("it rushes out", 8, actor_421600::STATE_RUSHES),
    _tower("it has caught her", 12, actor_421600::STATE_RUSHES),
    _tower("it is gone for now", 26, desert_chaser::CHASER_DIES),
});
// clang-format on

// --- As they are played

class Arena : public PlayerTest {
public:
    /// By herself, she stands where she came in.
    std::vector<ContactPicture> watch(const GameLocationKey& start, const std::vector<s32>& frames) {
        // The frames must ascend, since only the difference from the last one is held: 30, then
        // 130 - 30 = 100. Her health is refilled just before a picture and not in between, so she
        // has to outlive the gaps, the longest being 110 frames.
        std::vector<ContactPicture> pictures;
        startProgramWithBothDiscs();
        newGame(start);
        s32 frame = 0;
        for (const s32 next : frames) {
            hold(0, next - frame);
            frame = next;
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            pictures.push_back(shown());
        }
        return pictures;
    }

private:
    void TestBody() override {}
};

// One list both names the pictures and times them, so the two stay in step. It has to stand above
// the page, because the globals of a file are initialised from top to bottom.
const std::vector<s32> AT_TOWER = {30, 130, 210, 290, 400, 500, 600, 660, 700, 740, 800, 860};
const ContactPage _gTower("water tower", contactShotsOfRun(contactFrameNames("tower, frame ", AT_TOWER), [] {
                              return Arena().watch(
                                  placeIn(STAGE_SALTREACH, area::SaltreachWaterTower, {.view = 4}), AT_TOWER);
                          }));

} // namespace
