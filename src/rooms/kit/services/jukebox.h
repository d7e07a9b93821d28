// A jukebox: the player chooses a song, which is the room's music from then on.
#pragma once

/// Takes the screen as soon as it is free. In the shooting gallery's training nobody leaves it before a song
/// plays.
void jukeboxOpen();
