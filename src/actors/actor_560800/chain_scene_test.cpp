// The chain scene, played to its end or left in its middle.
#include "actors/actor_560800/actor_560800.h"
#include "actors/scenes_fixture.h"

namespace {

using namespace actor_560800;

class ChainScene : public SceneStage<RoomTest> {
protected:
    // scene is declared further down, but members are initialized before the constructor's body
    // runs, so build already gets the row.
    ChainScene() { build(scene); }

    /// Those that hang, and those that fall.
    static s32 countChains() {
        // Both chain models have seven parts, and a chain is told from other models by that number
        // alone.
        constexpr s32 PARTS = 7;
        s32 seen = 0;
        for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
            const TmdObject* const model = task->bodyKind == TASK_BODY_MODEL ? task->extra.tmd : nullptr;
            seen += model && task->work && model->partCount == PARTS && !(model->flags & TMD_HIDDEN);
        }
        return seen;
    }
    // Y grows downwards, so the smaller value is the higher place.
    static s32 heightOf(Member who) { return rootOf(castMember(who)).coord.t[1]; }

    const SceneRow& scene = sceneNamed("Chains");
};

TEST_F(ChainScene, DarroShootsFourChainsAndTheCarrierTakesOstrane) {
    s32 most = 0, left = 0, highest = 0;
    play(scene, [&](s32) {
        left = countChains();
        most = std::max(most, left);
        if (castMember(OSTRANE)) {
            highest = std::min(highest, heightOf(OSTRANE));
        }
        return false;
    });
    // Six numbers are seen while the chains swing freely, against five while they bend.
    EXPECT_EQ(most, 6) << "the others would hide who speaks";
    EXPECT_EQ(left, 0);
    EXPECT_LT(highest, 0);
}

TEST_F(ChainScene, NobodyDiesOfTheShot) {
    for (const s32 skippedIn : {3, 100}) {
        SCOPED_TRACE(skippedIn);
        play(scene, [=](s32 pause) {
            gPlayerStatus.hp = pause == 0 ? s16{30} : gPlayerStatus.hp;
            // True leaves the scene in this pause. The 30 points are given once, in pause 0, so
            // the 1 that is expected comes from the scene.
            return pause == skippedIn;
        });
        EXPECT_EQ(gPlayerStatus.hp, 1);
    }
}

} // namespace
