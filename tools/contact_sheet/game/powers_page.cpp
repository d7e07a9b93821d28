// The Cindral powers at their best moments, with three rats before the heroine.
#include "actors/beasts.h"
#include "contact_sheet/room_shot.h"
#include "cy/shared/power_fixture.h"
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/scenes/enemy.h"
#include "main/models/model_object.h"
#include "main/text/text_draw.h"

namespace {

// All places in the scene are reckoned from here: moving her moves the rats and the view along
// with her.
constexpr s16 HER_X = ROOM_WEST + 800, HER_Z = ROOM_MIDDLE_Z - 500;
constexpr s32 HER_YAW = 800; // towards the rats, in the east

// Puts one rat on the floor plan. Only x and z are given; the height stays as the spawning left
// it.
void _placeRat(s32 x, s32 z) {
    const Enemy* const rat = enemySpawnFromTable(&gActor300700RatTaskDesc, 0, 0, nullptr);
    GfxCoord& root = *modelObjectFrameOf(rat->task);
    // The parent decides what the translation is relative to, so it is set together with the
    // place.
    root.parent = &gGfxViewCoord;
    root.coord.t[0] = x;
    root.coord.t[2] = z;
}

/// `frame` counts from the power's first one.
ContactShot _power(const char* name, s32 index, s32 level, s32 frame) {
    // One more than `frame` is asked for, because `frame` counts from zero: for "pyrokinesis 1
    // flies", 3 becomes 4.
    return roomShot(name, frame + 1, [=](ContactRoom& room) {
        // Static, because it is handed on by reference and the shot goes on after this lambda has
        // returned. All shots made here share it.
        static HudState hud;
        textUploadPalettes();
        // The three stand at growing distances from her, about 1530, 1740 and 2520, and not in one
        // line, so the reach and the spread of a power can be told from the picture.
        _placeRat(HER_X + 1200, HER_Z + 950);
        _placeRat(HER_X + 1700, HER_Z + 350);
        _placeRat(HER_X + 2350, HER_Z + 900);
        // The view aims at a point between her and the rats, 1000 to the east of her, so that both
        // ends of a power's way are in the picture.
        room.lookAt({HER_X + 1000, -550, HER_Z + 350, 0}, 4600);
        room.showPlayer();
        room.placePlayer(HER_X, HER_Z, HER_YAW);
        // The battle starts when she and the rats are in their places, and gets two frames to
        // settle before anything is released.
        startPowerBattle(hud);
        room.step(2);
        // This must stay the last step: the frames of the table are counted from here, and a step
        // after it would shift every picture on the page. Levels run from 1 to 3; the flare, the
        // pepper spray and the combat light are used with 1.
        releasePower(index, level);
    });
}

// clang-format off
const ContactPage _gPowers("powers", {
    _power("pyrokinesis 1 flies", ATTACHMENT_INDEX_PYROKINESIS, 1, 3),
    _power("and bursts", ATTACHMENT_INDEX_PYROKINESIS, 1, 8),
    _power("pyrokinesis 2", ATTACHMENT_INDEX_PYROKINESIS, 2, 4),
    _power("pyrokinesis 3", ATTACHMENT_INDEX_PYROKINESIS, 3, 20),
    _power("combustion 1", ATTACHMENT_INDEX_COMBUSTION, 1, 9),
    _power("combustion 2", ATTACHMENT_INDEX_COMBUSTION, 2, 10),
    _power("combustion 3", ATTACHMENT_INDEX_COMBUSTION, 3, 12),
    _power("and sweeps", ATTACHMENT_INDEX_COMBUSTION, 3, 20),
    _power("inferno 1", ATTACHMENT_INDEX_INFERNO, 1, 9),
    _power("inferno 2", ATTACHMENT_INDEX_INFERNO, 2, 11),
    _power("inferno 3 begins", ATTACHMENT_INDEX_INFERNO, 3, 12),
    _power("inferno 3", ATTACHMENT_INDEX_INFERNO, 3, 34),
    _power("necrosis 1", ATTACHMENT_INDEX_NECROSIS, 1, 10),
    _power("necrosis 2", ATTACHMENT_INDEX_NECROSIS, 2, 14),
    _power("necrosis 3", ATTACHMENT_INDEX_NECROSIS, 3, 18),
    _power("plasma 1", ATTACHMENT_INDEX_PLASMA, 1, 6),
    _power("plasma 2", ATTACHMENT_INDEX_PLASMA, 2, 7),
    _power("plasma 3", ATTACHMENT_INDEX_PLASMA, 3, 7),
    _power("apobiosis 1", ATTACHMENT_INDEX_APOBIOSIS, 1, 6),
    _power("apobiosis 2", ATTACHMENT_INDEX_APOBIOSIS, 2, 6),
    _power("apobiosis 3", ATTACHMENT_INDEX_APOBIOSIS, 3, 6),
    _power("and its shower", ATTACHMENT_INDEX_APOBIOSIS, 3, 29),
    _power("and its storm", ATTACHMENT_INDEX_APOBIOSIS, 3, 38),
    _power("metabolism 1", ATTACHMENT_INDEX_METABOLISM, 1, 20),
    _power("metabolism 2", ATTACHMENT_INDEX_METABOLISM, 2, 19),
    _power("metabolism 3", ATTACHMENT_INDEX_METABOLISM, 3, 20),
    _power("and fades", ATTACHMENT_INDEX_METABOLISM, 3, 33),
    _power("healing 1", ATTACHMENT_INDEX_HEALING, 1, 14),
    _power("healing 2", ATTACHMENT_INDEX_HEALING, 2, 15),
    _power("healing 3", ATTACHMENT_INDEX_HEALING, 3, 17),
    _power("its sparkles", ATTACHMENT_INDEX_HEALING, 3, 37),
    _power("lifedrain 1", ATTACHMENT_INDEX_LIFEDRAIN, 1, 7),
    _power("lifedrain 3, its motes", ATTACHMENT_INDEX_LIFEDRAIN, 3, 28),
    _power("lifedrain 1 absorbs", ATTACHMENT_INDEX_LIFEDRAIN, 1, 41),
    _power("lifedrain 3 absorbs", ATTACHMENT_INDEX_LIFEDRAIN, 3, 45),
    _power("antibody 1", ATTACHMENT_INDEX_ANTIBODY, 1, 15),
    _power("antibody 2", ATTACHMENT_INDEX_ANTIBODY, 2, 19),
    _power("antibody 3", ATTACHMENT_INDEX_ANTIBODY, 3, 19),
    _power("and fades", ATTACHMENT_INDEX_ANTIBODY, 3, 40),
    _power("energyshot 1", ATTACHMENT_INDEX_ENERGYSHOT, 1, 22),
    _power("energyshot 2", ATTACHMENT_INDEX_ENERGYSHOT, 2, 18),
    _power("energyshot 3", ATTACHMENT_INDEX_ENERGYSHOT, 3, 16),
    _power("and fades", ATTACHMENT_INDEX_ENERGYSHOT, 3, 45),
    _power("energyball 1", ATTACHMENT_INDEX_ENERGYBALL, 1, 10),
    _power("energyball 2", ATTACHMENT_INDEX_ENERGYBALL, 2, 12),
    _power("energyball 3", ATTACHMENT_INDEX_ENERGYBALL, 3, 12),
    _power("and flies", ATTACHMENT_INDEX_ENERGYBALL, 3, 45),
    _power("flare", ATTACHMENT_INDEX_FLARE, 1, 24),
    _power("and bursts", ATTACHMENT_INDEX_FLARE, 1, 56),
    _power("pepper spray", ATTACHMENT_INDEX_PEPPER_SPRAY, 1, 14),
    _power("combat light", ATTACHMENT_INDEX_COMBAT_LIGHT, 1, 5),
});
// clang-format on

} // namespace
