// The models of things that lie in a room until they are taken.
#pragma once

struct Task;

bool isThingTaken(const Task* model);
/// In each frame: the view may have changed, or the thing have been taken.
void showThing(Task* model, bool isShown);
