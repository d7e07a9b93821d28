// The beasts that rooms place, from rats to stalkers. A name stands for each file of the disc that has one.
#pragma once

#include "main/tasks/task_types.h"

// Vermin
extern TaskDesc gActor00700RatTaskDesc, gActor200700RatTaskDesc, gActor300700RatTaskDesc;
extern TaskDesc gActor00700MothTaskDesc, gActor300700MothTaskDesc;
extern TaskDesc gActor03700BatTaskDesc, gActor103700BatTaskDesc;
extern TaskDesc gActor03800BlackBeetleTaskDesc, gActor103800BlackBeetleTaskDesc,
    gActor203800BlackBeetleTaskDesc;
extern TaskDesc gActor02500Tasks[2], gActor102500Tasks[2]; // scorpions
extern TaskDesc gActor02600MaggotCaterpillarBodyTask, gActor202600MaggotCaterpillarBodyTask;
extern TaskDesc gActor05500MaggotCaterpillarTasks[2], gActor105500MaggotCaterpillarTasks[2],
    gActor205500MaggotCaterpillarTasks[2];
extern TaskDesc gActor01600ScavengerTaskDesc, gActor101600ScavengerTaskDesc, gActor301600ScavengerTaskDesc;

// What lives in water and mud: divers, mossbacks, stingers, amoebas
extern TaskDesc gActor00400Tasks[3], gActor100400Tasks[3], gActor200400Tasks[3];
extern TaskDesc gActor206100SeaDiverTaskDescriptors[2];
extern TaskDesc gActor01100Tasks[3], gActor101100Tasks[3], gActor201100Tasks[3], gActor301100Tasks[3];
extern TaskDesc gActor00300Tasks[3], gActor100300Tasks[3], gActor200300Tasks[3];
extern TaskDesc gActor02400Tasks[2], gActor102400Tasks[2], gActor202400Tasks[2];

// Sucklers, and those that carry or call them
extern TaskDesc gActor01200BoneSucklerTaskDesc, gActor101200BoneSucklerTaskDesc;
extern TaskDesc gActor123200BoneSucklerTaskDesc; // it only walks through a scene
extern TaskDesc gActor01500MindSucklerTaskDesc;
extern TaskDesc gActor04000BloodSucklerTaskDesc, gActor104000BloodSucklerTaskDesc,
    gActor204000BloodSucklerTaskDesc, gActor304000BloodSucklerTaskDesc;
extern TaskDesc gActor223600BloodSucklerTaskDesc; // only walks through a scene, too
extern TaskDesc gActor04000HangingPoolTaskDesc;
extern TaskDesc gActor07000SlouchTaskDescs[3], gActor107000SlouchTaskDescs[3], gActor207000SlouchTaskDescs[3];
extern TaskDesc gActor04600SucklercephTaskDesc, gActor104600SucklercephTaskDesc,
    gActor204600SucklercephTaskDesc;
extern TaskDesc gActor07000SucklercephTaskDescs[2], gActor107000SucklercephTaskDescs[2],
    gActor207000SucklercephTaskDescs[2];

// Stalkers: skull, gray, zebra, ivory
extern TaskDesc gActor04600SkullStalkerTaskDesc, gActor104600SkullStalkerTaskDesc,
    gActor204600SkullStalkerTaskDesc, gActor207200SkullStalkerTaskDesc;
extern TaskDesc gActor400500TaskDesc, gActor400600ZebraStalkerTaskDesc, gActor405800IvoryStalkerTaskDesc;

extern TaskDesc gActor02100WatcherTaskDesc, gActor102100WatcherTaskDesc, gActor202100WatcherTaskDesc;
