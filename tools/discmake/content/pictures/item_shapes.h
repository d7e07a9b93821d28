// What the items look like, by class: one routine for all rifles, one for all medicines.
#pragma once

#include "discmake/content/pictures/relief.h"

struct ItemLook {
    u32 color;
    u32 other = 0;  // of its second part; 0 where it has none
    float size = 1; // as a factor
    s32 count = 1;  // of magazines, rounds, pages
};
using ItemShape = void(Relief& picture, const ItemLook& look);

// Weapons lie with their barrel to the left.
ItemShape shapePistol, shapeRevolver, shapeRifle, shapeShotgun, shapeLauncher, shapeTonfa, shapeBlade,
    shapeCannon;
// What they load, and what is mounted on them
ItemShape shapeRounds, shapeShells, shapeGrenades, shapeBattery, shapeTank, shapeClip, shapeDrum, shapeTube;
ItemShape shapeVest, shapeJacket, shapeSuit, shapeRobe, shapeHolster;
ItemShape shapeMedicine, shapeAmpoule, shapeCan, shapeBottle, shapeBag, shapeStick, shapePouch, shapeDevice,
    shapeCrystal, shapeWheel, shapePaper, shapeGoggles;
/// `count` is the level.
ItemShape shapePower;
ItemShape shapeKey, shapeCard, shapeWrench, shapeRope, shapeMagnet, shapeBoard, shapeBear, shapeBook;
/// The controller that the options show.
ItemShape shapePad;
