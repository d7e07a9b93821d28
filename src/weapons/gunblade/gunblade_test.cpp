// The heroine cuts with the gunblade and sets a shell off in the blow. Its shot is among the others in
// attacks_test.cpp.
#include "gameplay/heroine/aim_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "vantic/libgpu.h"

namespace {

// Presses the buttons for a blow and follows it frame by frame through the weapon body's key and
// flag, the sounds and the primitives drawn. One test watches a plain blow from the button to the
// aim that follows it. The other sets off each kind of shell, and none, in the middle of the cut.
// The frame numbers rest on the timers in gunblade.cpp and gunblade_trail.cpp and have to change
// with them.
constexpr s32 CLICK = 0x20170001, SLASH = 0x20170006, CONTACT = 0x20170007;
constexpr s32 WINDUP = 20; // frames from the button to the cut

struct Edge {
    u8 red, green, blue;
    bool operator==(const Edge&) const = default;
};

class Gunblade : public AimTest {
protected:
    Gunblade() : AimTest(INVENTORY_ITEM_GUNBLADE) {}

    s32 key() { return actor().collisionBodies[GAME_ACTOR_BODY_WEAPON].key; }
    bool hurts() {
        return actor().collisionBodies[GAME_ACTOR_BODY_WEAPON].flags & WORLD_COLLISION_BODY_PAIR_ENABLED;
    }
    /// Translucent quads with an edge of this colour.
    s32 quads(Edge edge) const {
        s32 count = 0;
        for (const DrawnPrim& one : drawn) {
            // Colour and code have the same place in each of the polygon primitives, so the code
            // can be read before the type is known. 0x3A is a shaded quad with translucency on.
            const auto* const quad = reinterpret_cast<const POLY_G4*>(one.prim);
            count += quad->code == 0x3A && Edge{quad->r0, quad->g0, quad->b0} == edge;
        }
        return count;
    }
};

TEST_F(Gunblade, CutsInATurnThatCarriesHerOn) {
    start(3);
    aim();
    const s16 yaw = actor().rotation.vy;
    const s32 x = playerActorRoot(player()).coord.t[0];
    hold(PAD_R1, 1);
    // The button's own frame is the first of the 20, and the blade doesn't hurt in any of them up
    // to here. The cut falls in frame 1 of the loop below.
    hold(0, WINDUP - 1);
    EXPECT_FALSE(hurts());

    std::vector<s32> blue, yellow;
    s32 frames = 0;
    for (s32 i = 1; i <= 16; i++) {
        hold(0, 1);
        frames += hurts();
        if (quads({64, 64, 128})) {
            blue.push_back(i);
        }
        if (quads({192, 192, 64})) {
            yellow.push_back(i);
        }
    }
    // From the call that arms the body to the last of the blow; the one after that disarms it.
    EXPECT_EQ(frames, 9);
    EXPECT_EQ(key(), 0x2171B);
    // The trail is spawned in frame 1 and first seen in frame 2. It changes its colour on its
    // ninth tick and is gone after its thirteenth.
    EXPECT_EQ(blue, (std::vector<s32>{2, 3, 4, 5, 6, 7, 8}));
    EXPECT_EQ(yellow, (std::vector<s32>{9, 10, 11, 12, 13}));

    // She turns 12 in each of the 26 frames of the blow, 312 in all.
    EXPECT_EQ(actor().rotation.vy - yaw, 26 * 12);
    EXPECT_GT(playerActorRoot(player()).coord.t[0] - x, 26 * 25);
    EXPECT_EQ(soundIds(), (std::vector<s32>{SLASH, CONTACT})) << "the contact once, however often it hits";
    EXPECT_GT(hits.size(), 1u);
    // A blow without a shell leaves the load as it was.
    EXPECT_EQ(rounds(), 3);
    hold(0, 40);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE);
}

TEST_F(Gunblade, SetsAShellOffInTheBlow) {
    const struct {
        const char* name;
        s32 rounds, shell;
        s32 key, sound;
        Edge tint; // the whole screen's, in the burst's first frame
    } cases[] = {
        {"buckshot", 2, INVENTORY_ITEM_BUCKSHOT, 0x21718, 0x20170008, {224, 224, 56}},
        {"firefly", 2, INVENTORY_ITEM_FIREFLY, 0x21719, 0x21170008, {224, 112, 56}},
        {"slug", 2, INVENTORY_ITEM_R_SLUG, 0x21720, 0x22170008, {56, 112, 224}},
        {"none", 0, INVENTORY_ITEM_BUCKSHOT, 0x2171B, CLICK, {224, 224, 56}},
    };
    start(0);
    for (const auto& [name, loaded, shell, expected, sound, tint] : cases) {
        SCOPED_TRACE(name);
        // Takes out what the last case left, as each case but the last loads two and fires one.
        equipmentClearRemovableLoads(INVENTORY_ITEM_GUNBLADE);
        if (loaded) {
            inventoryGiveItem(inventoryCarriedRange(), shell, loaded);
            equipmentLoadWeaponConsumable(inventoryCarriedRange(), INVENTORY_ITEM_GUNBLADE, shell, loaded);
        }
        equipmentSyncPrimaryAttackSelector();
        placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 700);
        aim();
        sounds.clear();
        hold(PAD_R1, 1);
        // The next frame is the fourth of the cut, well inside the eight in which the button
        // counts.
        hold(0, WINDUP + 2);
        hold(PAD_R2, 1);
        EXPECT_EQ(key(), expected);
        EXPECT_EQ(sounds.back().id, sound);
        EXPECT_EQ(rounds(), loaded ? loaded - 1 : 0);

        bool isLit = false;
        // The burst waits for the trail's ninth tick, some five frames on, so twelve are enough to
        // see its first and brightest tint.
        for (s32 i = 0; i < 12; i++) {
            hold(0, 1);
            for (const DrawnPrim& one : drawn) {
                const auto* const screen = reinterpret_cast<const POLY_F4*>(one.prim);
                // 0x2A is a flat quad with translucency on, which is how the tint over the screen
                // is drawn.
                isLit |= screen->code == 0x2A && Edge{screen->r0, screen->g0, screen->b0} == tint;
            }
        }
        EXPECT_EQ(isLit, loaded > 0);
        hold(0, 60);
    }
}

} // namespace
