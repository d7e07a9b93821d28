// A figure whose task conducts the scene in which it plays.
#pragma once

#include "shared/figures/figure.h"
#include "shared/scene/scene_task.h"

/// For figureTask(). The work has the scene's `phase`.
template <typename Work, const ConductedScene& SCENE> void figureConduct(Task* scene) {
    figureUpdate(scene);
    sceneConduct(scene, workOf<Work>(scene).phase, SCENE);
}
