// How the pictures of a room show Yrel's machines, whole or broken.
#pragma once

#include "rooms/kit/scenes/script_scene.h"

#include <span>

/// What is left of a machine, as one view has it.
struct BrokenMachinePicture {
    u8 machine, view, batch;
};

/// Changes nothing for a state other than 0, whole, and 1, broken.
inline void showMachine(std::span<const BrokenMachinePicture> pictures, u8 machine, u8 isBroken) {
    if (isBroken > 1) {
        return;
    }
    for (const BrokenMachinePicture& picture : pictures) {
        if (picture.machine == machine) {
            sceneHideSprite(picture.view, picture.batch, !isBroken);
        }
    }
}
