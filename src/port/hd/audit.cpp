// Records what a frame draws, for inspection: every command, and each sprite with the state that it meets.
#include "port/hd/report_file.h"

#include "port/hd/gpu_commands.h"
#include "port/hd/hd_internal.h"
#include "vantic/os.h"

#include <algorithm>
#include <cinttypes>
#include <cstdlib>
#include <string_view>

namespace host {
namespace {

// Keeps the GPU commands and sprites of one frame in buffers of fixed size and writes them as raw
// words and JSON. beginGpuAudit() empties the record for a display row, observeGpuSprite() appends
// the commands handed to it, and writeGpuAudit() writes what has gathered. They share gHd.audit,
// whose isComplete turns false when a buffer couldn't be allocated or has no room; the report then
// says so instead of failing.
constexpr u32 COMMAND_WORDS_MAX = 0x40000;
constexpr u32 SPRITES_MAX = 8192;

void _decide(GpuAudit& audit) {
    const char* const setting = envGet("CY2_DUMP_GPU_STATE");
    audit.enabled = setting && std::string_view(setting) == "1";
    if (audit.enabled) {
        audit.commands = static_cast<u32*>(std::calloc(COMMAND_WORDS_MAX, sizeof *audit.commands));
        audit.sprites = static_cast<GpuAuditSprite*>(std::calloc(SPRITES_MAX, sizeof *audit.sprites));
    }
}

// The cast keeps the sign: a low half of 0xFFF0 becomes -16.
constexpr s32 _lowHalf(u32 word) {
    return static_cast<s16>(word);
}
constexpr s32 _highHalf(u32 word) {
    return static_cast<s16>(word >> 16);
}

void _printSprite(ReportFile& file, const GpuAuditSprite& sprite) {
    // The texture word packs three values: 0x7A801020 gives u 32, v 16 and clut 31360.
    const auto& [command, position, texture, size] = sprite.words;
    const GpuState& state = sprite.state;
    file.print("{\"command\":%u,\"position\":[%d,%d],\"size\":[%u,%u],\"uv\":[%u,%u],\"clut\":%u,", command,
               _lowHalf(position), _highHalf(position), size & 0xFFFF, size >> 16, texture & 0xFF,
               texture >> 8 & 0xFF, texture >> 16);
    // The clip's second corner lies inside it, so the size needs the + 1: 0 to 319 is 320 wide.
    file.print("\"clip\":[%d,%d,%d,%d],\"offset\":[%d,%d],\"draw_mode\":%u,\"texture_window\":%u,"
               "\"mask_mode\":%u}",
               state.clipX0, state.clipY0, state.clipX1 - state.clipX0 + 1, state.clipY1 - state.clipY0 + 1,
               state.offsetX, state.offsetY, state.drawMode, state.textureWindow, state.mask);
}

} // namespace

void beginGpuAudit(s32 row) {
    GpuAudit& audit = gHd.audit;
    // Negative means that the environment hasn't been asked yet; beginCapture() sets it back to
    // that.
    if (audit.enabled < 0) {
        _decide(audit);
    }
    cyForegroundStageBegin(audit.stage, nullptr);
    audit.isStarted = false;
    audit.commandWords = audit.count = 0;
    audit.row = row;
    // An audit that is switched off counts as complete, while a failed allocation doesn't.
    audit.isComplete = !audit.enabled || (audit.commands && audit.sprites);
}

void observeGpuSprite(const void* packet, u32 index, const u32* words, u32 count, const GpuState& state,
                      void* context) {
    GpuAudit& audit = gHd.audit;
    // The extra word holds the count that precedes each command, so four words take five places. A
    // shorter command may still fit after one was dropped, leaving a gap; isComplete therefore
    // stays false until the next frame begins.
    if (audit.commandWords + count + 1 > COMMAND_WORDS_MAX) {
        audit.isComplete = false;
        return;
    }
    audit.commands[audit.commandWords++] = count;
    std::copy_n(words, count, audit.commands + audit.commandWords);
    audit.commandWords += count;
    // Comes before the test for sprites, as the stage has to see the other commands too.
    cyForegroundStageObserve(packet, index, words, count, state, context);

    if (!isSizedSprite(words[0])) {
        return;
    }
    // The command itself is already recorded; only the sprite with its state is left out.
    if (audit.count == SPRITES_MAX) {
        audit.isComplete = false;
        return;
    }
    GpuAuditSprite& sprite = audit.sprites[audit.count++];
    std::copy_n(words, std::size(sprite.words), sprite.words);
    sprite.state = state;
}

bool writeGpuAudit(s32 row, const FrameSlot& slot, const std::string& folder) {
    const GpuAudit& audit = gHd.audit;
    const HdLocation& at = slot.location;
    ReportFile report(folder + "/gpu-state.json");
    // The record counts as complete only for the row that beginGpuAudit() was given.
    report.print(
        "{\"format\":\"cy2-gpu-state-audit-v1\",\"complete\":%s,\"buffer_y\":%d,\"key\":\"%016" PRIx64
        "\",\"location\":[%d,%d,%d,%d,%d,%d],\"sprites\":[",
        row == audit.row && audit.isComplete && audit.isStarted ? "true" : "false", row, slot.key, at.stage,
        at.area, at.view, at.roomState, at.warp, at.variant);
    for (u32 i = 0; i < audit.count; i++) {
        report.print("%s", i ? "," : "");
        _printSprite(report, audit.sprites[i]);
    }
    // Inverted, because the report lists free pages: with `pages` at 3 it shows fffffffc.
    report.print("],\"foreground_replacements\":%u,\"staging_free_pages\":\"%08x\"}\n", gHd.foregroundDrawn,
                 ~audit.stage.pages);
    if (!report.close()) {
        return false;
    }
    ReportFile commands(folder + "/gpu-commands.bin");
    commands.write(audit.commands, audit.commandWords * sizeof *audit.commands);
    return commands.close();
}

} // namespace host
