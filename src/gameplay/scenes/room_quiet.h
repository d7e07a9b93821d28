// Whether the room is free for a scene.
#pragma once

/// She lives and isn't choosing a power, no menu is open or asked for, no movie plays: a scene may begin.
bool roomIsQuiet();
