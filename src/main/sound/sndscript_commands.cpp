// The commands of sound scripts: notes, pauses and loops.
#include "main/sound/sndscript.h"

#include <algorithm>
#include <cstdio>

namespace {

/// No script has as many commands at one time: a loop without a pause would never end.
constexpr s32 COMMANDS_PER_TICK_MAX = 256;

// The cursor moves on only once a command is carried out, so the offset printed is where the
// script got stuck.
void _report(const SndScript& script, const char* fault) {
    std::fprintf(stderr, "[sound] script %08X at %u: %s\n", static_cast<u32>(script.soundId), script.cursor,
                 fault);
}

template <class Record> bool _readCommand(const SndScript& script, Record& record) {
    return sndScriptRead(script.bankSlot, script.cursor, &record, sizeof record);
}

enum class Step {
    NEXT, // the next command follows in the same tick
    WAIT,
    END,
    BROKEN, // lies outside the bank
};

/// True once the script has waited so many ticks for its command.
bool _isDue(SndScript& script, s32 ticks, s32 clockStep) {
    // The clock gains a step only in ticks that wait. A delay of 2 is 131072 here: with a step of
    // 39321 four calls wait, and the fifth finds 157284 and is due.
    const s64 time = s64{ticks} << 16;
    if (script.tickClock < time) {
        script.tickClock += clockStep;
        return false;
    }
    // What is left over, 26212 in that case, counts towards the next command, so rounding doesn't
    // add up over a script. A negative time is due at once and takes nothing from the clock.
    script.tickClock -= static_cast<s32>(std::max<s64>(time, 0));
    return true;
}

Step _runNote(SndScript& script, s32 clockStep) {
    SndScriptNote note;
    if (!_readCommand(script, note)) {
        return Step::BROKEN;
    }
    if (!_isDue(script, note.delayTicks, clockStep)) {
        return Step::WAIT;
    }
    sndScriptKeyNote(script, note);
    script.cursor += sizeof note;
    return Step::NEXT;
}

Step _runControls(SndScript& script, s32 clockStep) {
    const SndScriptEntryControls* const controls = sndScriptGetEntry(script.bankSlot, script.soundId & 0xFF);
    if (!controls) {
        return Step::BROKEN;
    }
    script.entryControls = controls;
    script.cursor += sizeof *controls;
    // The record after the controls is taken for a note without a look at its tag, so an entry has
    // to begin with one. If it must wait, the cursor already stands on it.
    return _runNote(script, clockStep);
}

Step _runWait(SndScript& script, s32 clockStep) {
    SndScriptWait wait;
    if (!_readCommand(script, wait)) {
        return Step::BROKEN;
    }
    if (!_isDue(script, wait.ticks, clockStep)) {
        return Step::WAIT;
    }
    script.cursor += sizeof wait;
    return Step::NEXT;
}

Step _openLoop(SndScript& script, s32 clockStep) {
    SndScriptLoop loop;
    if (!_readCommand(script, loop) || script.loopDepth == SND_SCRIPT_LOOP_LEVELS) {
        return Step::BROKEN;
    }
    if (!_isDue(script, loop.delayTicks, clockStep)) {
        return Step::WAIT;
    }
    // The cursor passes the opening first, so each repeat begins at the loop's first command and
    // the delay is waited for only once.
    script.cursor += sizeof loop;
    script.loopCounts[script.loopDepth] = loop.repeats;
    script.loopCursors[script.loopDepth++] = script.cursor;
    return Step::NEXT;
}

Step _closeLoop(SndScript& script) {
    if (script.loopDepth == 0) {
        return Step::END;
    }
    const s32 level = script.loopDepth - 1;
    // A count of 0 is never decremented and repeats for ever. Otherwise the count is the number of
    // passes: 3 goes to 2 and 1 with a jump back each, then to 0 and on.
    if (script.loopCounts[level] == 0 || --script.loopCounts[level] != 0) {
        script.cursor = script.loopCursors[level];
    } else {
        script.loopDepth--;
        script.cursor += sizeof(u32);
    }
    return Step::NEXT;
}

Step _runCommand(SndScript& script, s32 clockStep) {
    u32 tag;
    if (!_readCommand(script, tag)) {
        return Step::BROKEN;
    }
    switch (tag) {
    case SND_TAG_CONTROLS:
        return _runControls(script, clockStep);
    case SND_TAG_NOTE:
        return _runNote(script, clockStep);
    case SND_TAG_WAIT:
        return _runWait(script, clockStep);
    case SND_TAG_LOOP:
        return _openLoop(script, clockStep);
    case SND_TAG_LOOP_END:
        return _closeLoop(script);
    case SND_TAG_END:
        return Step::END;
    // Neither cursor nor clock moves, so the script stays at this tag and keeps its held notes
    // until it is stopped or replaced.
    default:
        return Step::WAIT; // for ever
    }
}

} // namespace

void sndScriptRunCommands(SndScript& script, s32 clockStep) {
    script.runningTicks++;
    for (s32 commands = 0; !script.ended; commands++) {
        const Step step = commands < COMMANDS_PER_TICK_MAX ? _runCommand(script, clockStep) : Step::BROKEN;
        if (step == Step::WAIT) {
            return;
        }
        if (step == Step::BROKEN) {
            _report(script, commands < COMMANDS_PER_TICK_MAX ? "leaves its bank or nests too many loops"
                                                             : "has a loop without a pause");
            // _tick looks for this state right after the commands and lets the notes go in the
            // same tick. An ordinary end leaves the state alone, so the voices sound on.
            script.state = SND_SCRIPT_STOPPING;
        }
        script.ended = step != Step::NEXT;
    }
}
