// Light on creatures and on the heroine, and what is drawn over targets.
#include "contact_sheet/room_shot.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/light/lights.h"
#include "main/frame/display.h"
#include "main/memory/mem.h"
#include "main/models/gfx.h"
#include "main/models/model_fixture.h"
#include "main/saves/savedata.h"
#include "main/tasks/task_rows.h"
#include "main/text/text_draw.h"

namespace {

// Lights a creature or the heroine in the test room and photographs what their states do to the
// colours. _spawnCreature builds an enemy whose task, _creatureTask, gives the model its own light
// and colour matrices, kept in this struct, and has them updated on each run. The shots let one
// step pass first and only then change the state through `during`, so the change meets a creature
// or heroine already in the room. The number of frames after that decides how far a fading colour
// has come.
struct LitCreature {
    MATRIX light, color;
};

// Composes the root before reading its place, because workm is only up to date after that. The
// light is measured 800 units above the feet, as y points down.
void _creatureTask(Task* task) {
    Enemy* const enemy = enemyOf(task);
    TmdObject* const model = task->extra.tmd;
    auto* const matrices = static_cast<LitCreature*>(task->work);
    model->lightMtx = &matrices->light;
    model->colorMtx = &matrices->color;
    actorRenderComposeCoord(model->coords);
    const s32* const place = model->coords->workm.t;
    const VECTOR middle = {place[0], place[1] - 800, place[2], 0};
    worldCoordUpdateActorColor(enemy, &middle, 0, 0);
}

/// A figure in the room's middle that can be aimed at.
Enemy* _spawnCreature(ContactRoom& room) {
    // Built once and shared by all shots; each shot spawns its own enemy from it.
    static MadeModel figure = madeFigure(19, 0x8098A8);
    TaskDesc row = taskRowWithModel(TASK_PRIORITY_CREATURE, _creatureTask, figure.finish());
    Enemy* const enemy = enemySpawnFromTable(&row, 0, 0, nullptr);
    // Must be there before the first room.step, in which _creatureTask writes its matrix addresses
    // from it into the model.
    enemy->task->work = memCalloc(sizeof(LitCreature), false);
    enemy->task->extra.tmd->flags = 0;
    GfxCoord& root = *enemy->task->extra.tmd->coords;
    root.parent = &gGfxViewCoord;
    gfxRotMatrixY(&root.coord, 2100, 1);
    root.coord.t[0] = ROOM_MIDDLE_X;
    root.coord.t[2] = ROOM_MIDDLE_Z;
    root.composeStamp = 0;
    enemy->coord = &root;
    enemy->bodyPos = {0, -1000, 0};
    // Makes the creature a target. The shots of readouts and of the lock's cursor work on this
    // same node.
    worldTargetLinkNode(&enemy->node);
    textUploadPalettes();
    room.hidePlayer();
    room.lookAt({ROOM_MIDDLE_X, -800, ROOM_MIDDLE_Z, 0}, 3000);
    // Runs the task once, so matrices and composed place are set before the caller changes
    // anything.
    room.step();
    return enemy;
}

// `during` is a plain function pointer, so the lambdas of the page may not capture anything.
ContactShot _creature(const char* name, s32 frame, void (*during)(Enemy* enemy)) {
    return roomShot(name, frame, [=](ContactRoom& room) { during(_spawnCreature(room)); });
}

ContactShot _heroine(const char* name, void (*during)()) {
    return roomShot(name, 1, [=](ContactRoom& room) {
        room.placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 2100);
        room.showPlayer();
        room.lookAt({ROOM_MIDDLE_X, -800, ROOM_MIDDLE_Z, 0}, 3000);
        room.step();
        // Clears the wards and powers that an earlier shot set, so each picture shows one effect.
        // It has to stand before during(), which sets the new one.
        gAttachmentState = {};
        gDisplayState.animFrame = 2; // they glow in every third frame
        during();
    });
}

// The colour shots differ mainly in time: mode 1 is taken after 8 frames and again after 20 to
// show two stages of one change.
const ContactPage _gLight(
    "light",
    {
        _creature("a creature", 1, [](Enemy*) {}),
        _creature("burning or poisoned", 1, [](Enemy* enemy) { enemy->reactionFlags = 4; }),
        _creature("colour 1, half way", 8, [](Enemy* enemy) { worldCoordSetActorColorMode(enemy, 1); }),
        _creature("colour 1, dying", 20, [](Enemy* enemy) { worldCoordSetActorColorMode(enemy, 1); }),
        _creature("colour 2, black", 20, [](Enemy* enemy) { worldCoordSetActorColorMode(enemy, 2); }),
        _creature("colour 3", 20, [](Enemy* enemy) { worldCoordSetActorColorMode(enemy, 3); }),
        _creature("a hit's flash", 1, [](Enemy* enemy) { enemy->colorMode = 0x80; }),
        _heroine("the heroine", [] {}),
        _heroine("a power for her", [] { gAttachmentPlayerLightPulsePending = 1; }),
        _heroine("metabolism", [] { gAttachmentState.metabolismTicks = 9; }),
        _heroine("mind ward", [] { gAttachmentState.mindWard = 1; }),
        _heroine("body ward", [] { gAttachmentState.bodyWard = 1; }),
        _heroine("berserker", [] { gPlayerStatus.statusFlags = PLAYER_STATUS_BERSERKER; }),
        _creature("damage and healing", 1,
                  [](Enemy* enemy) {
                      // The sign tells the two apart: 130 is damage and -10 is healing.
                      worldTargetAddReadoutAmount(&enemy->node, 130, 0);
                      worldTargetAddReadoutAmount(&enemy->node, -10, 0);
                  }),
        _creature("more than fits", 1,
                  [](Enemy* enemy) { worldTargetAddReadoutAmount(&enemy->node, 12345, 0); }),
        _creature("the lock's cursor", 1, [](Enemy* enemy) { worldTargetSetPlayerLock(&enemy->node); }),
    });

} // namespace
