// The figures of scenes, each in three poses: hands must sit on arms, shadows lie under feet.
#include "actors/actor_303600/actor_303600.h"
#include "actors/beasts.h"
#include "actors/bosses.h"
#include "actors/park_scenes.h"
#include "actors/shelter_scenes.h"
#include "actors/strangers.h"
#include "actors/tower_scenes.h"
#include "actors/town_scenes.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/model_object.h"
#include "main/saves/savedata.h"
#include "main/tasks/messages.h"
#include "stages/areas.h"
#include "stages/meridane/actors/tower_figures.h"

#include <utility>

namespace {

/// The patio's soldier, who only obeys.
ContactShot _fallen(const char* name, u16 command, s32 frame) {
    // The lambda copies command, so the setup does not depend on this call still being active when
    // the shot is taken.
    return roomShot(name, frame, [=](ContactRoom& room) {
        // Spawned with no enemy record and entry 0 of the table, so everything particular to this
        // picture has to come through the messages below.
        const Enemy* const enemy = enemySpawnFromTable(&gPatioSwatMemberTaskDesc, 0, 0, nullptr);
        // Heights are negative here: the figure is put at y 0 and the camera looks at y -500,
        // which is 500 above its feet.
        room.lookAt({ROOM_MIDDLE_X, -500, ROOM_MIDDLE_Z, 0}, 2400);
        // The figure gets one step between its spawn and its first message. The orders below are
        // therefore given to a task that has been through a step, not to one just created.
        room.step();
        // Angles run to 4096 for a full turn, so 2500 turns the soldier by about 220 degrees.
        const ActorTransform place = {{ROOM_MIDDLE_X, 0, ROOM_MIDDLE_Z, 0}, {0, 2500, 0, 0}};
        // The context is the same in each picture of him. Only the command tells them apart: 4 for
        // the fallen one, 2 for the warning and 3 for the slump.
        const ActorCommand order = {.context = {.bytes = {1, 3}}, .command = command};
        // Messages carry the address of a local, good until this lambda ends. Place and order must
        // therefore stay in scope until the last dispatch.
        taskMessageDispatch(enemy->task, ACTOR_MESSAGE_PLACE, taskMessageWord(&place), 0);
        taskMessageDispatch(enemy->task, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&order), 0);
        taskMessageDispatch(enemy->task, ACTOR_MESSAGE_SET_MODEL_DRAW, 1, 0);
        gGameSession->viewReady = 1;
    });
}

// A short name for the one row below that needs this flag, the console's.
constexpr s32 TOBRIN_FOUND = GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND;
// Command 0 is a real one, as SHOWS_CAN shows, so "no command" needs another value. 0xFFFF is the
// largest u16 and far from the 0, 1 and 2 that the rows pass.
constexpr u16 NO_COMMAND = 0xFFFF, SHOWS_CAN = 0;

/// Turns to the camera and plays a clip of its own, or walks for one that a script names.
ContactShot _shot(const char* name, TaskDesc* figure, s32 clip, s32 frame, s32 yaw = 2700, s32 flag = 0,
                  u16 command = NO_COMMAND) {
    return roomShot(name, frame, [=](ContactRoom& room) {
        // The flag is written before the spawn, so a figure that reads it while starting already
        // finds it set. The garage rows use this to meet Dunmo as someone known.
        gameFlagSetNibble(flag, 1);
        const Enemy* const enemy = enemySpawnFromTable(figure, 0, 0, nullptr);
        // The model's frame is hung under the view's frame before the first step, so that step
        // already works with this parent. The soldier of _fallen, the strangers and the garbage
        // are left with the parent their own task gives them.
        modelObjectFrameOf(enemy->task)->parent = &gGfxViewCoord;
        // The aim is 820 above the floor from a distance of 2900, one framing for all rows of
        // _shot. A row can turn its figure but cannot move the camera.
        room.lookAt({ROOM_MIDDLE_X, -820, ROOM_MIDDLE_Z, 0}, 2900);
        room.step();
        // The yaw arrives as s32, and a braced initialiser refuses to narrow a variable without a
        // cast. The rows pass 1700 to 2700, well inside s16; 2700 is about 237 degrees and 1700
        // about 149.
        const ActorTransform place = {{ROOM_MIDDLE_X, 0, ROOM_MIDDLE_Z, 0}, {0, static_cast<s16>(yaw), 0, 0}};
        taskMessageDispatch(enemy->task, ACTOR_MESSAGE_PLACE, taskMessageWord(&place), 0);
        taskMessageDispatch(enemy->task, ACTOR_MESSAGE_SET_MODEL_DRAW, 1, 0);
        // The row gives a clip number and scriptPose turns it into what the message carries.
        // Numbers belong to the figure: clip 1 is a stand for Darro but a strike for Ostrane.
        taskMessageDispatch(enemy->task, ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(scriptPose(clip)), 0);
        // The command follows the clip, so whatever it changes is changed on a figure that is
        // already placed, drawn and posed. Rows that leave the parameter out skip this message
        // altogether.
        if (command != NO_COMMAND) {
            // Empty braces zero the context, so these figures are told no stage and no area,
            // unlike the strangers below.
            const ActorCommand order = {.context = {}, .command = command};
            taskMessageDispatch(enemy->task, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&order), 0);
        }
        gGameSession->viewReady = 1;
    });
}

/// Those who show themselves to one camera alone.
ContactShot _seenInView4(const char* name, TaskDesc* figure, s32 frame, s32 flag = 0) {
    // Two steps are needed: one after the spawn, and a second during which the game believes it is
    // in view 4. The false view lasts for that second step alone.
    return roomShot(name, frame, [=](ContactRoom& room) {
        constexpr u8 VIEW = 4;
        gameFlagSetNibble(flag, 1);
        const Enemy* const enemy = enemySpawnFromTable(figure, 0, 0, nullptr);
        modelObjectFrameOf(enemy->task)->parent = &gGfxViewCoord;
        const ActorTransform place = {{ROOM_MIDDLE_X, 0, ROOM_MIDDLE_Z, 0}, {0, 1900, 0, 0}};
        // This step still runs under the room's own view number. Only after it is the figure
        // placed, ready for the step that counts.
        room.step();
        taskMessageDispatch(enemy->task, ACTOR_MESSAGE_PLACE, taskMessageWord(&place), 0);
        // A reference, not a copy, so that the later assignment to saved writes back into the save
        // data itself.
        u8& saved = gMcSaveData[0].state.location.view;
        // The exchange writes 4 and hands back the old number in one go. Session and save are both
        // changed, so a figure finds view 4 whichever of the two it consults.
        const u8 view = std::exchange(gGameSession->location.view, VIEW),
                 savedView = std::exchange(saved, VIEW);
        gGameSession->viewReady = 1;
        room.step();
        // Both numbers go back before the lambda ends; otherwise the rest of this shot, and
        // whatever reads the save later, would go on in view 4.
        gGameSession->location.view = view;
        saved = savedView;
        gGameSession->viewReady = 0;
        // The camera is aimed last here, after the step under the borrowed view, so nothing done
        // in that step can replace this aim. In _shot it comes before the only step.
        room.lookAt({ROOM_MIDDLE_X, -820, ROOM_MIDDLE_Z, 0}, 2900);
    });
}

/// The woman in the toilet, on the way to what she becomes.
ContactShot _grown(const char* name, s32 frame) {
    // Both pictures of her share this setup and differ in the frame alone: 100 catches her halfway
    // and 190 shows the stranger.
    return roomShot(name, frame, [=](ContactRoom& room) {
        // The same table as WOMAN, whose row in the page shows her before the change.
        const Enemy* const enemy =
            enemySpawnFromTable(gActor323300WomanStrangerTaskDescriptors, 0, 0, nullptr);
        modelObjectFrameOf(enemy->task)->parent = &gGfxViewCoord;
        room.lookAt({ROOM_MIDDLE_X, -820, ROOM_MIDDLE_Z, 0}, 2900);
        room.step();
        const ActorTransform place = {{ROOM_MIDDLE_X, 0, ROOM_MIDDLE_Z, 0}, {0, 2700, 0, 0}};
        // Command 10 starts the change. No clip is sent, since a pose forced on her from here
        // would compete with the one the command brings.
        const ActorCommand grow = {.context = {}, .command = 10};
        taskMessageDispatch(enemy->task, ACTOR_MESSAGE_PLACE, taskMessageWord(&place), 0);
        taskMessageDispatch(enemy->task, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&grow), 0);
    });
}

/// The shaft that scrolls past, from its middle.
ContactShot _shaft(const char* name, s32 frame) {
    // Nothing is captured, because the name and frame go to roomShot and the setup needs neither.
    return roomShot(name, frame, [](ContactRoom& room) {
        // Spawned as a plain task and not as an enemy, with no place message after it. The camera
        // has to go to the shaft, since the shaft is not brought to the room's middle.
        taskSpawnFromTable(gActor303600ShaftTaskDescriptors, 0, 0, 0);
        // A positive y lies below the zero level, so this looks 1200 down into the shaft.
        room.lookAt({0, 1200, 0, 0}, 1500);
    });
}
/// What flies through the pod tunnel, in its smoke.
ContactShot _flight(const char* name, s32 frame) {
    return roomShot(name, frame, [](ContactRoom& room) {
        // The flight keeps its own course, as no message places it. The rows pick two moments of
        // it, frames 30 and 76.
        taskSpawnFromTable(gActor141000FlightTasks, 0, 0, 0);
        // Cleared here, whereas _shot and _fallen set it.
        gGameSession->viewReady = 0;
        // A fixed point in the tunnel's own coordinates, not the room's middle used for placed
        // figures. If the flight's path changes, this aim must change with it.
        room.lookAt({2300, -1100, -5800, 0}, 2600);
    });
}

/// What comes up out of the dumping hole's garbage.
ContactShot _heaves(const char* name, s32 frame) {
    return roomShot(name, frame, [](ContactRoom& room) {
        // The context names the room by stage and then area, the same layout as for the strangers.
        // It can be constexpr because all three pictures use one command and differ only in frame.
        constexpr ActorCommand RISE = {.context = {.bytes = {STAGE_SHELTER, area::ShelterB3DumpingHole}},
                                       .command = 1};
        const Enemy* const enemy = enemySpawnFromTable(&gActor341700PropTaskDesc, 0, 0, nullptr);
        // The distance of 6500 is more than twice that of _shot, to leave space for the thing at
        // its full size in the last picture.
        room.lookAt({ROOM_MIDDLE_X, -700, ROOM_MIDDLE_Z, 0}, 6500);
        // Two steps pass before the first message, where the other figures get one.
        room.step(2);
        const ActorTransform place = {{ROOM_MIDDLE_X, 0, ROOM_MIDDLE_Z, 0}, {0, 700, 0, 0}};
        taskMessageDispatch(enemy->task, ACTOR_MESSAGE_PLACE, taskMessageWord(&place), 0);
        taskMessageDispatch(enemy->task, ACTOR_MESSAGE_SET_MODEL_DRAW, 1, 0);
        taskMessageDispatch(enemy->task, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&RISE), 0);
    });
}

/// A stranger that appears, or falls out of a tree.
ContactShot _stranger(const char* name, TaskDesc* who, ActorCommand begins, s32 frame, SVECTOR at, s32 far) {
    // The command is captured by value, so the address sent below is that of the lambda's own copy
    // and not of the caller's argument, which is gone once _stranger returns.
    return roomShot(name, frame, [=](ContactRoom& room) {
        const Enemy* const enemy = enemySpawnFromTable(who, 0, 0, nullptr);
        // The aim is the caller's and need not be the place the figure is put: a command may carry
        // the stranger elsewhere, and the camera must wait where the picture will find it.
        room.lookAt(at, far);
        room.step();
        const ActorTransform place = {{ROOM_MIDDLE_X, 0, ROOM_MIDDLE_Z, 0}, {0, 2500, 0, 0}};
        taskMessageDispatch(enemy->task, ACTOR_MESSAGE_PLACE, taskMessageWord(&place), 0);
        taskMessageDispatch(enemy->task, ACTOR_MESSAGE_SET_MODEL_DRAW, 1, 0);
        // Sent last, after the place and the drawing, so that the scene begins from a figure
        // already standing in position.
        taskMessageDispatch(enemy->task, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&begins), 0);
    });
}
ContactShot _appears(const char* name, s32 frame) {
    // Stage and area of the cafeteria go with command 1. The three pictures, at frames 4, 17 and
    // 40, follow this one appearance.
    constexpr ActorCommand APPEARS = {.context = {.bytes = {STAGE_MERIDANE, area::MeridaneCafeteria}},
                                      .command = 1};
    return _stranger(name, &gActor210600GrinningStrangerTaskDesc, APPEARS, frame,
                     {ROOM_MIDDLE_X, -620, ROOM_MIDDLE_Z, 0}, 2400);
}
// The height follows the fall: the camera looks 5300 up at frame 38, 2300 up at frame 46, and at
// the default 900 once it has landed by frame 50. A changed frame needs a height to match.
ContactShot _falls(const char* name, s32 frame, s32 height = 900) {
    constexpr ActorCommand FALLS = {.context = {.bytes = {STAGE_VERDANCE, area::VerdanceForestZone}},
                                    .command = 1};
    // Height is given as a positive number and negated here, since up is negative: 2300 becomes y
    // -2300. The cast is needed for the s16 inside the braces.
    return _stranger(name, &gActor356100HornedStrangerTaskDesc, FALLS, frame,
                     {0, static_cast<s16>(-height), -800, 0}, 3600);
}
// These two are also compared by address in _suckler, so they must stay the very pointers that the
// rows pass.
TaskDesc* const BONE = &gActor123200BoneSucklerTaskDesc;
TaskDesc* const BLOOD = &gActor223600BloodSucklerTaskDesc;
/// Those that only come in scenes.
ContactShot _suckler(const char* name, TaskDesc* who, s32 frame, const SVECTOR& at) {
    // Whatever is not BONE gets the store. A third suckler with a room of its own would need its
    // own case here.
    const u8 room = who == BONE ? area::SaltreachMotelRoom1 : area::SaltreachGeneralStore;
    // Not constexpr like the other commands, as the room depends on who comes.
    const ActorCommand comes = {.context = {.bytes = {STAGE_SALTREACH, room}}, .command = 1};
    return _stranger(name, who, comes, frame, at, 3400);
}

// Names taken with & are single descriptors; the rest already yield a pointer to their first
// entry. Both serve alike, because the setups above ask for entry 0.
TaskDesc* const DARRO = gActor120400DarroCalderTaskDescriptors;
TaskDesc* const PRESIDENT = &gActor143900ScriptedWalkerTaskDesc;
TaskDesc* const OFFICER = gActor143900SecondScriptedWalkerTaskDescriptors;
TaskDesc* const SOLDIER = &gActor160600PlacedActorTask;
TaskDesc* const COACH = gActor420700DunmoHesketTaskDescriptors;
TaskDesc* const GARAGE = gActor120300TaskDescriptors;
// Row "a woman in her stall" poses her through this pointer, while _grown names the same table
// directly.
TaskDesc* const WOMAN = gActor323300WomanStrangerTaskDescriptors;
TaskDesc* const NIGHT_GARAGE = gActor135400DunmoHesketTasks;
TaskDesc* const BRASK = &gActor135400BraskTaskDesc;
TaskDesc* const SALOON = gActor135600DarroCalderTaskDescriptors;
TaskDesc* const TOBRIN = gActor146300FigureTasks;
TaskDesc* const FROZEN = gActor160700TobrinHallowayTasks;
TaskDesc* const ORSK = gActor260400OrskFenwrightTasks;
TaskDesc* const PELL = &gActor260500PellTask;
TaskDesc* const GUARD = gActor161500SoldierBTasks;
TaskDesc* const TENT = &gActor460200SoldierCTaskDesc;
TaskDesc* const GOLEM = gActor150400OstraneGolemTaskDescriptors;
TaskDesc* const YREL_IN_TUNNEL = &gActor141000YrelWalkerTaskDesc;
TaskDesc* const MASKED = &gActor350700MaskedYrelReverseWalkTaskDesc;
TaskDesc* const YREL = &gActor361100YrelTaskDesc;
TaskDesc* const TRAINING = gActor350700DarroCalderTaskDescriptors;
TaskDesc* const NURSERY = gActor450800NurseryActorTasks;
TaskDesc* const NURSERY_GOLEM = gActor450800PawnGolemTasks;
TaskDesc* const CAFETERIA = gActor310600OrskFenwrightTasks;
TaskDesc* const SANCTUARY = &gActor210700OrskFenwrightTaskDesc;
TaskDesc* const CORVEY = gActor213000AldoCorveyTaskDescriptors;
TaskDesc* const GUEST = gActor202900WomanTaskDescriptors;
TaskDesc* const DREAM = gActor461800ScriptedWalkerTasks;
TaskDesc* const RADIO_GOLEM = gActor451100PairWalkTaskDescs;
TaskDesc* const GARDEN = &gActor151000WalkerTaskDesc;
// This one and CONSOLE go through _seenInView4, which takes no clip: what they do in the picture
// is left to their own task.
TaskDesc* const PARKING = gActor213100PellHeldModelTaskDescriptors;
TaskDesc* const CONSOLE = gActor443500TobrinTaskDescs;

// The arguments of _shot are clip, frame, yaw, flag and command, in that order. A row that needs a
// command must spell out the ones before it: "he fills the tank" is clip 3 at frame 20, yaw 1700,
// flag 0 for none of its own, then SHOWS_CAN.
const ContactPage _gFigures("figures",
                            {
                                _shot("Darro stands", DARRO, 1, 4),
                                _suckler("a bone suckler comes", BONE, 30, {500, -300, 500, 0}),
                                _suckler("a blood suckler leaps", BLOOD, 40, {2590, -900, 5520, 0}),
                                _suckler("it has rolled over", BLOOD, 120, {2590, -300, 5520, 0}),
                                _shot("he walks", DARRO, 16, 8, 1700),
                                _shot("he explains", DARRO, 26, 16),
                                _shot("the president stands", PRESIDENT, 1, 4),
                                _shot("he sits", PRESIDENT, 9, 4, 1700),
                                _shot("he walks", PRESIDENT, 2, 6, 1700),
                                _shot("a staff officer", OFFICER, 2, 4),
                                _shot("he points", OFFICER, 6, 20, 1900),
                                _shot("he talks", OFFICER, 3, 18),
                                _shot("a soldier rests", SOLDIER, 10, 4),
                                _shot("he stops her", SOLDIER, 3, 20, 1900),
                                _shot("he greets the dog", SOLDIER, 9, 40, 1700),
                                _fallen("a soldier has fallen", 4, 10),
                                _shot("Ostrane strikes", &gSanctuaryOstraneTaskDesc, 1, 20),
                                _shot("it flees", &gSanctuaryOstraneTaskDesc, 4, 6, 1700),
                                _fallen("he warns her", 2, 20),
                                _fallen("he slumps", 3, 40),
                                _shot("Dunmo in his coach", COACH, 5, 4),
                                _shot("he talks", COACH, 7, 20),
                                _shot("Dunmo in his garage", GARAGE, 8, 4, 2700, GAME_FLAG_GARAGE_DUNMO_MET),
                                _shot("he takes aim", GARAGE, 4, 20, 1900, GAME_FLAG_GARAGE_DUNMO_MET),
                                _shot("a woman in her stall", WOMAN, 1, 4),
                                _grown("she grows", 100),
                                _grown("a stranger", 190),
                                _shot("Dunmo under a car", NIGHT_GARAGE, 1, 4),
                                _shot("he fills the tank", NIGHT_GARAGE, 3, 20, 1700, 0, SHOWS_CAN),
                                _shot("Brask lies", BRASK, 1, 6, 1900),
                                _shot("he scratches himself", BRASK, 3, 14, 1900),
                                _shot("Darro smokes", SALOON, 2, 30, 1900),
                                _shot("he points", SALOON, 11, 30, 1900),
                                _shot("Tobrin waits for ice", TOBRIN, 12, 8, 1700),
                                _shot("he gives the key", TOBRIN, 7, 20, 1900),
                                _shot("Tobrin half frozen", FROZEN, 1, 8, 1700),
                                _shot("he comes to", FROZEN, 2, 20, 1700),
                                _shot("Orsk rests", ORSK, 1, 4),
                                _shot("he shows the Mongoose", ORSK, 3, 20, 1900, 0, 1),
                                _shot("Pell rests", PELL, 4, 4),
                                _shot("she talks", PELL, 7, 20, 1900),
                                _shot("a guard talks", GUARD, 3, 18, 1900),
                                _shot("a soldier in the tent", TENT, 2, 4, 1900),
                                _shot("the golem with his sword", GOLEM, 1, 4, 1900),
                                _shot("Yrel in the tunnel", YREL_IN_TUNNEL, 10, 8, 1900),
                                _shot("Yrel with a mask", MASKED, 3, 8, 1900),
                                _shaft("a shaft", 4),
                                _flight("a flight begins", 30),
                                _flight("it is on its way", 76),
                                _shot("Yrel stands", YREL, 2, 4),
                                _shot("she calls", YREL, 4, 24, 1900),
                                _shot("she is held", YREL, 1, 10),
                                _shot("Darro in the training room", TRAINING, 3, 16, 1900),
                                _shot("Darro in the nursery", NURSERY, 3, 16, 1900),
                                _shot("he takes aim", NURSERY, 26, 20, 1700, 0, 1),
                                _shot("a golem comes in", NURSERY_GOLEM, 5, 20, 1900),
                                _seenInView4("Tobrin at his console", CONSOLE, 20, TOBRIN_FOUND),
                                _shot("Orsk with his Mongoose", CAFETERIA, 2, 40),
                                _shot("he shoots", CAFETERIA, 1, 76, 1700),
                                _shot("he lies in the sanctuary", SANCTUARY, 3, 10),
                                _shot("Corvey explains", CORVEY, 5, 20),
                                _shot("he holds a file", CORVEY, 4, 20, 1900, 0, 0),
                                _shot("he holds a laptop", CORVEY, 1, 20, 1900, 0, 2),
                                _seenInView4("Pell with her laptop", PARKING, 4),
                                _shot("a woman with glasses", GUEST, 4, 10),
                                _shot("Darro sits in a dream", DREAM, 1, 10, 1900),
                                _shot("a golem with a radio", RADIO_GOLEM, 1, 10, 1900),
                                _shot("Yrel in the garden", GARDEN, 19, 18),
                                _appears("a stranger appears", 4),
                                _appears("it stands up", 17),
                                _appears("it stands", 40),
                                _falls("a stranger in its tree", 38, 5300),
                                _falls("it falls", 46, 2300),
                                _falls("it lands", 50),
                                _falls("it roars", 206),
                                _heaves("garbage heaves", 160),
                                _heaves("it rises", 260),
                                _heaves("it is there", 500),
                            });

} // namespace
