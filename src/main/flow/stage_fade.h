#pragma once

/// Steps the fade that the stage mode controller lays over every frame of a mode, and draws it.
void stageUpdateFade();
