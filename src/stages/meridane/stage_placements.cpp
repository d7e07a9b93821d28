// Who stands where in the city's rooms. A room's variants name these lists and tell what makes each actor.
#include "stages/meridane/meridane_rooms.h"

#define PLACEMENTS(variant, rows)                                                                            \
    AreaPlacement gMeridaneStage##variant##Placements[rows];                                                 \
    ROOM_TABLE("meridane_stage", gMeridaneStage##variant##Placements);
#include "stages/meridane/placements.def"
#undef PLACEMENTS
