// The steps of a battle. The display over the room takes one a frame, and keeps in HudState which is next.
#pragma once

struct HudState;

void battleStep(HudState* hud);
/// In each frame, in battle or not.
void battleFollowScene();
void battleCountEndDelayDown();
