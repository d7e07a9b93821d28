// Sound requests wait here for the next audio update, which carries them out in the order they were made.
#include "main/sound/sound_events.h"

#include <algorithm>
#include <iterator>

namespace {

// A slot belongs to a request from sndEvtAlloc() until its handler has run. The allocated flag
// tells which are taken, prev and next chain the queued ones.
SndEvt _gSndEvtPool[64];
SndEvt* _gSndEvtHead;
SndEvt* _gSndEvtTail;
bool _gSndEvtProcessEnabled;

void _sndEvtHandleNoOp(SndEvt*) {}

using SndEvtHandler = void (*)(SndEvt* event);
// Indexed by command, so the order must follow the SND_EVT values; the assert below catches a
// wrong count, not two entries swapped.
constexpr SndEvtHandler _gSndEvtHandlers[] = {
    _sndEvtHandleNoOp, // SND_EVT_NONE
    _sndEvtHandleMidiStart,
    _sndEvtHandleMidiStop,
    _sndEvtHandleMidiMute,
    _sndEvtHandleMidiUnmute,
    _sndEvtHandleMidiVolume,
    _sndEvtHandleScriptStart,
    _sndEvtHandleScriptStop,
    _sndEvtHandleScriptMute,
    _sndEvtHandleScriptUnmute,
    _sndEvtHandleScriptMix,
    _sndEvtHandleScriptVolume,
    _sndEvtHandleNoOp,
    _sndEvtHandleScriptDuckAcquire,
    _sndEvtHandleScriptDuckRelease,
    _sndEvtHandleScriptKeyOff,
};
static_assert(std::size(_gSndEvtHandlers) == SND_EVT_SCRIPT_KEY_OFF + 1);

} // namespace

// Scans for the first free slot and returns null when all 64 are taken. The slot stays taken until
// the queue has drained it, so a caller that gets one must enqueue it.
SndEvt* sndEvtAlloc() {
    SndEvt* const end = std::end(_gSndEvtPool);
    SndEvt* const event =
        std::find_if(_gSndEvtPool, end, [](const SndEvt& candidate) { return !candidate.allocated; });
    if (event == end) {
        return nullptr;
    }
    event->allocated = 1;
    event->command = SND_EVT_NONE;
    return event;
}

void sndEvtEnqueue(SndEvt* event) {
    if (!event) {
        return;
    }
    event->prev = _gSndEvtTail;
    event->next = nullptr;
    (_gSndEvtTail ? _gSndEvtTail->next : _gSndEvtHead) = event;
    _gSndEvtTail = event;
    _gSndEvtProcessEnabled = true;
}

void sndEvtReset() {
    std::fill(std::begin(_gSndEvtPool), std::end(_gSndEvtPool), SndEvt{});
    _gSndEvtHead = _gSndEvtTail = nullptr;
    _gSndEvtProcessEnabled = true;
}

void sndEvtDrainQueue() {
    while (_gSndEvtProcessEnabled && _gSndEvtHead) {
        SndEvt* const event = _gSndEvtHead;
        // Such a command has no handler in the table, so the whole queue is dropped, with the
        // requests behind it.
        if (event->command < 0 || event->command > SND_EVT_SCRIPT_KEY_OFF) {
            sndEvtReset();
            return;
        }
        // The event stays head and allocated while its handler runs, and next is read afterwards,
        // so a request that a handler adds can't reuse this slot and is carried out in this same
        // drain.
        _gSndEvtHandlers[event->command](event);
        _gSndEvtHead = event->next;
        if (_gSndEvtHead) {
            _gSndEvtHead->prev = nullptr;
        } else {
            _gSndEvtTail = nullptr;
        }
        event->allocated = 0;
        event->prev = event->next = nullptr;
    }
}
