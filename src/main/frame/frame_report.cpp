// Fills the report of a frame: its counters and, for surveys, hashes of where everything stands.
#include "main/frame/frame_report.h"

#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/models/tmd.h"
#include "main/tasks/task.h"
#include "vantic/fnv.h"
#include "vantic/os.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr u32 HASHED_PARTS_MAX = 1024;

struct PoseHashes {
    u32 parts;
    u64 local = FNV_START, composed = FNV_START;
};

// Hashes m first and t second, continuing from the hash handed in, so parts can be chained and
// their order counts. Taking the two fields apart leaves out the padding between them.
u64 _hashMatrix(const MATRIX& matrix, u64 hash = FNV_START) {
    return fnvHash(&matrix.t, sizeof matrix.t, fnvHash(&matrix.m, sizeof matrix.m, hash));
}

PoseHashes _hashPose(const TmdObject& model) {
    // Negative counts must become 0 before the cast: -1 would turn into 4294967295, be cut to 1024
    // and send the loop past the coords.
    PoseHashes pose = {.parts = std::min(static_cast<u32>(std::max(model.partCount, 0)), HASHED_PARTS_MAX)};
    for (u32 part = 0; part < pose.parts; part++) {
        pose.local = _hashMatrix(model.coords[part].coord, pose.local);
        pose.composed = _hashMatrix(model.coords[part].workm, pose.composed);
    }
    return pose;
}

void _addModels(FrameReport* report) {
    CyBackgroundSimulationState& state = report->state;
    state.models = report->models;
    state.models_complete = 1;
    for (const TmdListNode* node = gTmdList.next; node; node = node->next) {
        // Tested before a row is taken, so 64 models still count as complete and the 65th clears
        // the mark.
        if (state.model_count == std::size(report->models)) {
            state.models_complete = 0;
            return;
        }
        const TmdObject& model = *reinterpret_cast<const TmdObject*>(node);
        const PoseHashes pose = _hashPose(model);
        CyBackgroundModelState& row = report->models[state.model_count++];
        row = {.parts = pose.parts,
               .flags = model.flags,
               .local_hash = pose.local,
               .composed_hash = pose.composed};
        if (pose.parts) {
            std::copy_n(model.coords[0].workm.t, 3, row.root_translation);
        }
    }
}

void _addPlayer(CyBackgroundSimulationState& state) {
    state.view_hash = _hashMatrix(gGfxViewCoord.workm);

    const Task* player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // On this return player_root_valid and the player's hashes stay as frameReportFill() has just
    // reset them.
    if (!player || player->bodyKind != TASK_BODY_MODEL || player->extra.tmd->partCount <= 0) {
        return;
    }
    const PoseHashes pose = _hashPose(*player->extra.tmd);
    state.player_parts = pose.parts;
    state.player_pose_hash = pose.local;
    state.player_composed_hash = pose.composed;
    state.player_root_valid = 1;
    // The root goes out uncomposed, unlike the rows of _addModels(): nine entries of m, then t at
    // 9 to 11.
    const MATRIX& root = player->extra.tmd->coords[0].coord;
    std::copy_n(&root.m[0][0], 9, state.player_root);
    std::copy_n(root.t, 3, state.player_root + 9);
}

} // namespace

void frameReportFill(FrameReport* report) {
    // Assigning the whole state resets the fields not named here, so it must precede the two calls
    // below. Rows in models are left alone; those past model_count may be old.
    report->state = {
        .anim_frame = gDisplayState.animFrame,
        .frame_count = static_cast<u32>(gDisplayState.frameCount),
        .loop_count = static_cast<u32>(gDisplayState.loopCount),
        .loop_ticks = static_cast<u32>(gDisplayState.loopTicks),
        .random_lcg = gRandomLcgState,
        .random_bios = Vantic_RandState(),
    };
    if (envGet("CY2_SURVEY_TARGET")) {
        _addModels(report);
        _addPlayer(report->state);
    }
}
