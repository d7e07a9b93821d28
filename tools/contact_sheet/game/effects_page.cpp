// Every effect that rooms, creatures and weapons share.
#include "contact_sheet/room_shot.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "main/memory/random.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"

namespace {

// Spawns effects in an otherwise quiet room, one picture for each kind or stage. The helpers
// differ in what the effect hangs on: a point in the air or on the floor, a made-up weapon, or a
// part of the player's body. _power() also starts a battle and fills the attachment state, because
// its effects accompany a power in use. The table at the end supplies effect, argument and frame,
// and repeats an effect where its argument or age changes the look.
constexpr SVECTOR MIDDLE = {ROOM_MIDDLE_X, -500, ROOM_MIDDLE_Z, 0};
// Below MIDDLE at the height of the floor, which is y 0.
constexpr SVECTOR FLOOR = {ROOM_MIDDLE_X, 0, ROOM_MIDDLE_Z, 0};

/// One effect in the air, from near by.
ContactShot _inAir(const char* name, s32 frame, s32 effect, u32 argument, s32 distance = 2000) {
    return roomShot(name, frame, [=](ContactRoom& room) {
        room.lookAt(MIDDLE, distance);
        // There is no parent coordinate here, so MIDDLE alone says where. The argument is passed
        // on as it is, and its meaning is up to the effect.
        effectSpawn(effect, nullptr, argument, &MIDDLE);
    });
}

ContactShot _onFloor(const char* name, s32 frame, s32 effect, u32 argument) {
    return roomShot(name, frame, [=](ContactRoom& room) {
        // The view is centred only 150 above the floor and is nearer than in the air, as pools and
        // glows lie flat.
        room.lookAt({FLOOR.vx, -150, FLOOR.vz, 0}, 1800);
        effectSpawn(effect, nullptr, argument, &FLOOR);
    });
}

ContactShot _particles(const char* name, s32 frame) {
    return roomShot(name, frame, [](ContactRoom& room) {
        room.lookAt({FLOOR.vx, -300, FLOOR.vz, 0}, 3000);
        // All twelve start from the same point, 500 above the floor, so any spread is the effect's
        // own. The view is wide enough for both the start and the settled state.
        for (s32 i = 0; i < 12; i++) {
            effectSpawn(EFFECT_030, nullptr, 0x280, &MIDDLE);
        }
    });
}

/// With a weapon that points to the right of the picture.
ContactShot _shot(const char* name, s32 frame, s32 effect, s32 argument) {
    return roomShot(name, frame, [=](ContactRoom& room) {
        // Static, because the effect is given its address and goes on running after this function
        // has returned. In the matrix 4096 stands for one. The barrel is the second column, (3080,
        // 0, -2700), whose length is about 4096; the third, (0, -4096, 0), points up because y
        // grows downwards.
        static GfxCoord weapon;
        // Its y axis leads along the barrel, its z axis up.
        weapon = {.coord = {.m = {{-2700, 3080, 0}, {0, 0, -4096}, {-3080, -2700, 0}},
                            .t = {MIDDLE.vx, -900, MIDDLE.vz}},
                  .parent = &gGfxViewCoord};
        room.lookAt({ROOM_MIDDLE_X, -800, ROOM_MIDDLE_Z, 0}, 2000);
        // The reverse of _inAir(): no position is given, and the effect takes its place and
        // direction from the weapon.
        effectSpawn(effect, &weapon, argument, nullptr);
    });
}

ContactShot _hit(const char* name, s32 frame, EffectHitKind kind, s16 low, s16 high) {
    return roomShot(name, frame, [=](ContactRoom& room) {
        room.placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 2600);
        room.showPlayer();
        room.lookAt({ROOM_MIDDLE_X, -900, ROOM_MIDDLE_Z, 0}, 2400);
        // low and high go on unchanged; what they mean depends on the kind, as the different pairs
        // in the table show.
        EffectSpawnArg hit = {nullptr, low, high};
        // The hit hangs on coordinate 3 of the player's model, so the player must be in the room
        // by now.
        effectSpawnHit(kind, &ContactRoom::player()->extra.tmd->coords[3], nullptr, &hit);
    });
}

/// While a power charges, or lasts.
ContactShot _power(const char* name, s32 frame, s32 effect, s32 argument, void (*during)()) {
    // Five frames pass before during() is called, one for the battle and four for the effect; the
    // frame of the picture counts from there.
    return roomShot(name, frame, [=](ContactRoom& room) {
        room.placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 2600);
        room.showPlayer();
        room.lookAt({ROOM_MIDDLE_X, -900, ROOM_MIDDLE_Z, 0}, 3400);
        sceneEngageBattle();
        // The battle gets one frame to begin before the attachment state is written, so that its
        // start comes first.
        room.step();
        gAttachmentState.attachId = 113;
        gAttachmentState.duration = 40;
        // Large enough to outlast the picture: at one tick a frame, the longest entry would use
        // fewer than 30 of the 999.
        gAttachmentState.antibodyTicks = gAttachmentState.energyShotTicks = 999;
        effectSpawn(effect, ContactRoom::player()->extra.tmd->coords, argument, nullptr);
        // The effect is already running when during() changes something. The loss of 10 hp thus
        // comes as a change while the antibody lasts, and the shorter duration cuts into a charge
        // under way.
        room.step(4);
        during();
    });
}

// Entries for one effect often differ in a single part of the argument: the three smoke puffs
// share 0x034800 and vary only the top byte. The grenade's first two pictures have the same
// argument and differ in age alone, 5 and 14 frames.
const ContactPage _gEffects(
    "effects",
    {
        roomShot("figure, light and shadow", 2,
                 [](ContactRoom& room) {
                     // No effect is spawned here; a still figure shows how the room's light and
                     // shadow fall.
                     room.placeFigure("gKesraBody1", FLOOR, 2700);
                     room.lookAt({ROOM_MIDDLE_X, -800, ROOM_MIDDLE_Z, 0}, 3000);
                 }),
        _inAir("70 smoke puff", 14, EFFECT_SMOKE_PUFF, 0x32034800),
        _inAir("70 dark smoke", 14, EFFECT_SMOKE_PUFF, 0xB1034800),
        _inAir("70 thin smoke", 14, EFFECT_SMOKE_PUFF, 0xF1034800),
        _onFloor("54 dust puff", 6, EFFECT_DUST_PUFF, 0x30022600),
        _inAir("55 hit puff", 5, EFFECT_HIT_PUFF, 0x12600),
        _inAir("55 other blood", 5, EFFECT_HIT_PUFF, 0x10012600),
        _inAir("5C explosion", 6, EFFECT_EXPLOSION, 0x31042900),
        _inAir("80 additive puff", 4, EFFECT_ADDITIVE_PUFF, 0x2700),
        _inAir("E2 fire burst", 4, EFFECT_FIRE_BURST, 0x1900),
        _inAir("76 impact flash", 2, EFFECT_IMPACT_FLASH, 0x600),
        _inAir("3B impact spark", 4, EFFECT_IMPACT_SPARK, 0x400),
        _inAir("E0 flash burst", 3, EFFECT_FLASH_BURST, 0x700),
        _inAir("E0 yellow", 2, EFFECT_FLASH_BURST, 0x10700),
        _inAir("E1 spark fade", 4, EFFECT_SPARK_FADE, 0x700),
        _inAir("9C critical hit", 5, EFFECT_CRITICAL_HIT, 0, 3000),
        _inAir("7C bouncing spark", 8, EFFECT_BOUNCING_SPARK, 0x200),
        _inAir("92 line spark", 4, EffectRow::effectLineTask92, 0, 800),
        _inAir("8E spark burst", 3, EFFECT_HIT_SPARK_BURST, 0x30100),
        _inAir("81 projectile glow", 3, EFFECT_PROJECTILE_GLOW_SPRITE, 0, 1200),
        _inAir("71 grenade explodes", 5, EffectRow::effectControlTask71, 10, 4500),
        _inAir("71 grenade, later", 14, EffectRow::effectControlTask71, 10, 4500),
        _inAir("71 airburst", 6, EffectRow::effectControlTask71, 11, 4500),
        _inAir("71 riot grenade", 24, EffectRow::effectControlTask71, 12, 4500),
        _onFloor("46 blood pool", 40, EFFECT_GROUND_DECAL, 0x20000180),
        _onFloor("46 poison pool", 60, EFFECT_GROUND_DECAL, 0x10280),
        _onFloor("9E red ground glow", 12, EFFECT_RED_GROUND_GLOW, 0),
        _onFloor("A5 corpse burns", 40, EFFECT_CORPSE_BURN, 6),
        _particles("30 gravity particles", 4),
        _particles("30 particles, settled", 56),
        _inAir("A7 rising wisp", 14, EffectRow::effectSpriteTaskA7, 0x3600),
        _inAir("36 casing", 3, EFFECT_BULLET_CASING, 0, 400),
        _shot("2B handgun", 1, EFFECT_HANDGUN_MUZZLE_FLASH, 2),
        _shot("2B handgun, its spark", 5, EFFECT_HANDGUN_MUZZLE_FLASH, 2),
        _shot("6B rifle", 1, EFFECT_RIFLE_MUZZLE_FLASH, 16),
        _shot("A1 shotgun", 3, EffectRow::effectControlTaskA1, 13 << 16 | 13),
        _hit("hit 1 puff", 5, EFFECT_HIT_KIND_PUFF, 0, 4),
        _hit("hit 3 blast", 6, EFFECT_HIT_KIND_BLAST, 192, 2),
        _hit("hit 4 particles", 8, EFFECT_HIT_KIND_PARTICLES, 600, 4),
        _hit("hit 5 splatter", 10, EFFECT_HIT_KIND_SPLATTER, 288, 3),
        _hit("hit 10 smoke", 8, EFFECT_HIT_KIND_SMOKE, 1024, 4),
        _power("A8 a power charges", 20, EffectRow::effectCyChargeTask, 0, [] {}),
        _power("AE charge glow", 24, EffectRow::effectControlTaskAE, 30,
               [] { gAttachmentState.duration = 6; }),
        _power("F3 energyshot, a shot", 1, EffectRow::effectEnergyShotAuraTask, 0,
               [] { gRoomEffectState->burstRequest = 1; }),
        _power("F3 energyshot sparks", 24, EffectRow::effectEnergyShotAuraTask, 0, [] {}),
        _power("AC antibody", 10, EffectRow::effectAntibodyAuraTask, 0, [] {}),
        _power("AC antibody, a hit", 5, EffectRow::effectAntibodyAuraTask, 0, [] { gPlayerStatus.hp -= 10; }),
    });

} // namespace
