// The songs of the city's areas.
#include "main/sound/stagemusic.h"
#include "port/assets/asset_rows.h"

// Neither table has rows written here: the bindings below fill them from the disc, and the
// engine's constants give their lengths.
StageMusicEntry gMeridaneStageAreaMusicEntries[MERIDANE_MUSIC_ROWS];
StageMusicEntry gMeridaneStageCountdownMusicEntries[STAGE_MUSIC_COUNTDOWN_ROWS];
CY_ARRAY("room/meridane_stage/gMeridaneStageAreaMusicEntries", gMeridaneStageAreaMusicEntries);
CY_ARRAY("room/meridane_stage/gMeridaneStageCountdownMusicEntries", gMeridaneStageCountdownMusicEntries);
