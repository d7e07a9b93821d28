// The creatures that rooms place. A room whose creature may be missing declares it there again as weak.
#pragma once

#include "main/tasks/task_types.h"

extern TaskDesc gActor00700RatTaskDesc, gActor200700RatTaskDesc, gActor300700RatTaskDesc;
extern TaskDesc gActor00700MothTaskDesc, gActor300700MothTaskDesc;
