/*
 * Checks which casts are refused, at what level they run, whom they reach and what they do to the
 * heroine. The code under test keeps its state in globals, so the fixture fills them with an
 * engaged battle and sets them back to zero afterwards. `release` plays a whole cast by setting
 * the active index and the identifier before it dispatches. Creatures are MadeTarget objects that
 * link themselves into the world's target list and show by their first contact what struck them.
 * The expected numbers follow from the level and area tables, so a change of balance there shows
 * up here.
 */
#include "gameplay/combat/attachments.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/scenes/enemy.h"
#include "main/frame/frame_fixture.h"
#include "main/saves/savedata.h"

#include <array>
#include <string>

namespace {

/// A battle without a room.
class Attachments : public FrameTest {
protected:
    Attachments() {
        gAttachmentState = {};
        // She is wounded, because unhurt she would be refused healing.
        gPlayerStatus = {.hp = 60, .hpMax = 100, .mp = 20, .mpMax = 90};
        gSceneCombatState.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_ENGAGED;
        // attachmentIsBattleActive wants a reference besides the engaged phase; without it the
        // shapes would reach nobody.
        gSceneCombatState.battleRefs = 1;
    }
    ~Attachments() override {
        gAttachmentState = {};
        gPlayerStatus = {};
        gMcSaveData[0] = {};
        gSceneCombatState = {};
        // Made targets live on a test's stack and don't unlink themselves. Without this the next
        // test would walk through dead ones.
        gWorldTargetListHead = nullptr;
        gEnergyBallInFlightCount = 0;
    }

    static void learn(s32 power, u8 level) { gMcSaveData[0].state.attachLevels[power] = level; }
    void release(s32 power) {
        gAttachmentState.activeIndex = static_cast<s8>(power);
        // The shape is found by activeIndex, the attack key and level by attachId, so both must
        // name the same power.
        gAttachmentState.attachId = attachmentIdOf(power);
        attachmentReleaseTargetEffects();
    }
};

struct MadeTarget {
    MadeTarget(VECTOR3 place) {
        enemy.playerRelPos = place;
        enemy.recs = contacts;
        worldCollisionInitContacts(contacts, 3, 0);
        worldTargetLinkNode(&enemy.node);
    }
    // The list and `recs` hold addresses inside the object; a copy would still lead to the first
    // one.
    MadeTarget(const MadeTarget&) = delete;

    /// The attack that has struck it, 0 for none.
    s32 struckBy() const { return contacts[0].key; }
    bool isMarked() const { return enemy.node.state.parts.targeted; }

    Enemy enemy = {};
    WorldCollisionContact contacts[3];
};

} // namespace

TEST_F(Attachments, SomeCastsAreRefused) {
    // Combustion costs 14 in these rows, hence 14 passes and 13 doesn't. Berserk she needs more
    // than 2 x 14 health, so 29 passes and 28 is refused.
    struct {
        const char* why;
        s32 power;
        s16 hp, mp;
        u8 status;
        s8 cheats;
        bool isRefused;
    } const rows[] = {
        {"enough energy", ATTACHMENT_INDEX_COMBUSTION, 60, 14, 0, 0, false},
        {"too little", ATTACHMENT_INDEX_COMBUSTION, 60, 13, 0, 0, true},
        {"a cheat", ATTACHMENT_INDEX_COMBUSTION, 60, 13, 0, 1, false},
        {"silence", ATTACHMENT_INDEX_COMBUSTION, 60, 90, PLAYER_STATUS_SILENCE, 0, true},
        {"items need neither", ATTACHMENT_INDEX_FLARE, 60, 0, PLAYER_STATUS_SILENCE, 0, false},
        {"unhurt", ATTACHMENT_INDEX_HEALING, 100, 90, 0, 0, true},
        {"hurt", ATTACHMENT_INDEX_HEALING, 99, 90, 0, 0, false},
        {"berserk, from health", ATTACHMENT_INDEX_COMBUSTION, 29, 0, PLAYER_STATUS_BERSERKER, 0, false},
        {"that would kill her", ATTACHMENT_INDEX_COMBUSTION, 28, 0, PLAYER_STATUS_BERSERKER, 0, true},
        {"berserk, no water", ATTACHMENT_INDEX_METABOLISM, 90, 90, PLAYER_STATUS_BERSERKER, 0, true},
        {"three balls fly", ATTACHMENT_INDEX_ENERGYBALL, 60, 90, 0, 0, true},
        {"warded anyway", ATTACHMENT_INDEX_METABOLISM, 60, 90, 0, 0, true},
    };
    // These two lines hold for every row. The balls stop only the energy ball and the wards only
    // metabolism, so rows with other powers don't notice them.
    gEnergyBallInFlightCount = 3;
    gAttachmentState.mindWard = gAttachmentState.bodyWard = 1;
    for (const auto& row : rows) {
        gPlayerStatus.hp = row.hp;
        gPlayerStatus.mp = row.mp;
        gPlayerStatus.statusFlags = row.status;
        gMcSaveData[0].state.cheatMode = row.cheats;
        EXPECT_EQ(_attachmentIsCastBlocked(row.power) != 0, row.isRefused) << row.why;
    }
    // Two in flight leave room for a third.
    gEnergyBallInFlightCount = 2;
    gPlayerStatus = {.hp = 60, .hpMax = 100, .mp = 90};
    EXPECT_FALSE(_attachmentIsCastBlocked(ATTACHMENT_INDEX_ENERGYBALL));
    // Zeroes the phase, the references and the end delay at once. She has 60 of 100 health and
    // enough energy, so healing is still allowed.
    gSceneCombatState = {};
    EXPECT_TRUE(_attachmentIsCastBlocked(ATTACHMENT_INDEX_FLARE)) << "nobody to fight";
    EXPECT_FALSE(_attachmentIsCastBlocked(ATTACHMENT_INDEX_HEALING));
}

TEST_F(Attachments, BerserkSheIsALevelBetter) {
    // Each triple is the learned level, then the expected one calm and berserk. Not learned counts
    // like level 1.
    for (const auto& [learned, calm, berserk] : {std::array{0, 1, 2}, {1, 1, 2}, {2, 2, 3}, {3, 3, 3}}) {
        learn(ATTACHMENT_INDEX_PLASMA, static_cast<u8>(learned));
        gPlayerStatus.statusFlags = 0;
        EXPECT_EQ(attachmentEffectiveLevel(ATTACHMENT_INDEX_PLASMA), calm);
        gPlayerStatus.statusFlags = PLAYER_STATUS_BERSERKER;
        EXPECT_EQ(attachmentEffectiveLevel(ATTACHMENT_INDEX_PLASMA), berserk);
    }
}

TEST_F(Attachments, StrikeWhoeverIsInsideTheirShape) {
    // Places are in her frame, with negative y above her. `near` is behind her at a flat distance
    // of about 2193, while `aside` and `above` are 2600 away and `ahead` 3000.
    MadeTarget near({1500, -700, -1600}), aside({2600, -700, 0}), above({0, -2600, 300}),
        ahead({0, -700, 3000}), hidden({100, -700, 200});
    // It stands well within the shapes around her, so only the flag can keep it from being struck.
    hidden.enemy.node.state.parts.flags = WORLD_TARGET_NOT_LOCKABLE;
    const auto struck = [&] {
        std::string who;
        for (MadeTarget* const target : {&near, &aside, &above, &ahead, &hidden}) {
            who += target->struckBy() ? 'x' : '-';
            // Cleared after reading so that each release is judged alone. Checks on a single
            // contact must come before the call.
            worldCollisionClearContacts(target->contacts);
        }
        return who;
    };
    release(ATTACHMENT_INDEX_PLASMA); // 2500 around her, and as high
    // Nothing is learned, so the level is 1, and 9 + 3 + 1 = 13 is added to 0x28000.
    EXPECT_EQ(near.struckBy(), 0x2800D) << "its row";
    EXPECT_EQ(gSceneCombatState.cyTargetCount, 1);
    EXPECT_EQ(struck(), "x----");
    release(ATTACHMENT_INDEX_COMBUSTION); // 1700 around a point 1700 ahead
    // `near` is behind her and drops out; `ahead` is 1300 from the middle.
    EXPECT_EQ(struck(), "---x-");
    release(ATTACHMENT_INDEX_APOBIOSIS); // 4100 around her, 5100 high
    EXPECT_EQ(struck(), "xxxx-");
    release(ATTACHMENT_INDEX_PYROKINESIS);
    EXPECT_EQ(struck(), "-----") << "its shot does that";
    // With neither phase nor end delay the dispatch returns before any shape is tried.
    gSceneCombatState = {};
    release(ATTACHMENT_INDEX_APOBIOSIS);
    EXPECT_EQ(struck(), "-----") << "the battle is over";
}

TEST_F(Attachments, APreviewMarksInPlaceOfTheLock) {
    MadeTarget near({1500, -700, -1600}), locked({0, -700, 3000});
    // A player made by hand, since attachmentEndPreview finds the lock through gPlayerActorTasks
    // and the actor's targetNode.
    Task player = {};
    GameActor actor = {};
    player.work = &actor;
    gPlayerActorTasks[0] = &player;
    actor.targetNode = &locked.enemy.node;
    locked.enemy.node.state.parts.targeted = 1;
    // A release would set both of these to 0. The preview must leave them to the cast before.
    gSceneCombatState.lifeDrainHp = 33;
    gSceneCombatState.cyTargetCount = 2;

    // Previews read the wheel's index; activeIndex has no part in this.
    gAttachmentState.wheelIndex = ATTACHMENT_INDEX_PLASMA;
    attachmentDispatchTargetArea(ATTACHMENT_TARGET_PREVIEW, nullptr);
    EXPECT_TRUE(near.isMarked());
    EXPECT_FALSE(locked.isMarked());
    EXPECT_EQ(near.struckBy(), 0);
    attachmentEndPreview();
    EXPECT_FALSE(near.isMarked());
    EXPECT_TRUE(locked.isMarked());
    EXPECT_EQ(gSceneCombatState.lifeDrainHp, 33) << "of the cast before";
    EXPECT_EQ(gSceneCombatState.cyTargetCount, 2);
    // `player` ends with this function and the fixture doesn't reset the slot.
    gPlayerActorTasks[0] = nullptr;
}

TEST_F(Attachments, SomeWorkOnHerself) {
    learn(ATTACHMENT_INDEX_HEALING, 2);
    // Repeated because the amount is drawn by chance. From 10 health, the bounds 50 and 80 mean a
    // healing of 40 to 70.
    for (s32 i = 0; i < 30; i++) {
        gPlayerStatus.hp = 10;
        release(ATTACHMENT_INDEX_HEALING);
        EXPECT_GE(gPlayerStatus.hp, 50);
        EXPECT_LE(gPlayerStatus.hp, 80);
    }
    // Even the least healing, 40, would lead to 125, so this shows the cap at hpMax.
    gPlayerStatus.hp = 85;
    release(ATTACHMENT_INDEX_HEALING);
    EXPECT_EQ(gPlayerStatus.hp, 100);

    learn(ATTACHMENT_INDEX_ANTIBODY, 3);
    for (const s32 combo : {0x31, 0x32, 0x32}) {
        // A rest of 7 shows that the time is replaced: added up it would be 2257.
        gAttachmentState.antibodyTicks = 7;
        release(ATTACHMENT_INDEX_ANTIBODY);
        EXPECT_EQ(gAttachmentState.antibodyCombo, combo);
        EXPECT_EQ(gAttachmentState.antibodyTicks, 2250);
    }

    gPlayerStatus.statusFlags = PLAYER_STATUS_POISON;
    release(ATTACHMENT_INDEX_METABOLISM);
    EXPECT_EQ(gPlayerStatus.statusFlags, 0);
    EXPECT_EQ(gAttachmentState.metabolismTicks, 600);

    gSceneCombatState = {};
    gPlayerStatus.hp = 10;
    release(ATTACHMENT_INDEX_HEALING);
    // Exactly the least amount of level 2: 10 + 40.
    EXPECT_EQ(gPlayerStatus.hp, 50) << "outside battles there is no luck in it";
    gPlayerStatus.hp = 0;
    release(ATTACHMENT_INDEX_HEALING);
    EXPECT_EQ(gPlayerStatus.hp, 0) << "she would lie there and live on";
}
