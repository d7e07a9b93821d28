// Starts the sound services and runs their update, once for each vertical blank.
#include "main/frame/display.h"
#include "main/sound/sound.h"
#include "main/sound/sound_events.h"
#include "main/sound/spu_voice.h"
#include "vantic/kernel.h"

// 1 while an update may begin. It is 0 during an update and during a reset, so a timer event that
// arrives in the middle of either does nothing.
volatile u8 _gSpuAudioWorkAvailable;
u32 _gSpuCompletedAudioUpdates;

namespace {

// Ids set the polling order, lowest first: the sequencer, then the scripts, then the reverb
// warmup.
constexpr u16 TICK_SEQUENCER = 0x4800;
constexpr u16 TICK_SCRIPTS = 0x8800;
constexpr u16 TICK_REVERB_WARMUP = 0x8801;

constexpr s32 REVERB_STUDIO_B = 3;

/// Lies in the sound heap; the list is sorted by id.
struct AudioTickNode {
    // Returning -1 takes the node out of the list; a null poll leaves it there.
    AudioTickPoll poll;
    AudioTickRemove onRemove;
    u16 id;
    void* arg;
    AudioTickNode* prev;
    AudioTickNode* next;
};
static_assert(sizeof(AudioTickNode) == 48);

// Head of the list, itself not polled. It gives even the first node a prev, so _unlink needs no
// case for the front.
AudioTickNode _gAudioTickSentinel;
volatile bool _gAudioTickPollingEnabled;

void _unlink(AudioTickNode* node) {
    node->prev->next = node->next;
    if (node->next) {
        node->next->prev = node->prev;
    }
    sndHeapFree(node);
}

// In the 50 Hz region sound is updated 100 times a second: at each blank, and from a timer halfway to the
// next.
constexpr s32 REGION_50_HZ = 1;
constexpr u8 TIMER_EVENTS = 6;
// 11186 counts for each event, so six events make the 10 ms between a blank and the extra update.
constexpr u32 TIMER_COUNTS = 6711647 / (100 * TIMER_EVENTS);
constexpr u32 TIMER_INTERRUPTS = 0x1000;

volatile bool _gSpuPalExtraAudioUpdateArmed;
volatile u8 _gSpuPalTimerEventsRemaining;

// Gives false, with nothing done, when another update or a reset is under way. The flush comes
// last so that what the requests and polls ask of the voices goes out in the same update.
bool _runUpdate(bool withRequests) {
    if (!_gSpuAudioWorkAvailable) {
        return false;
    }
    _gSpuAudioWorkAvailable = 0;
    spuTickVoices();
    if (withRequests) {
        sndEvtDrainQueue();
    }
    audioTickPollAll();
    spuFlushVoiceUpdates();
    _gSpuCompletedAudioUpdates++;
    _gSpuAudioWorkAvailable = 1;
    return true;
}

void _spuTimerCallback() {
    if (!_gSpuPalExtraAudioUpdateArmed) {
        return;
    }
    _gSpuPalTimerEventsRemaining = _gSpuPalTimerEventsRemaining - 1;
    // Disarmed before the update runs, so each blank gets at most one extra update. That one
    // leaves the request queue for the next blank.
    if (_gSpuPalTimerEventsRemaining == 0) {
        _gSpuPalExtraAudioUpdateArmed = false;
        _runUpdate(false);
    }
}

void _startExtraUpdates() {
    const u32 event = OpenEvent(EVENT_RCNT0, EVENT_SPEC_INTERRUPT, EVENT_MODE_HANDLER, _spuTimerCallback);
    EnableEvent(event);
    SetRCnt(EVENT_RCNT0, TIMER_COUNTS, TIMER_INTERRUPTS);
    StartRCnt(EVENT_RCNT0);
}

} // namespace

// Gives 0, -1 when the sound heap is full, or -2 when the id is already in the list.
s32 audioTickInsert(AudioTickPoll poll, AudioTickRemove onRemove, u16 id, void* argument) {
    AudioTickNode* before = &_gAudioTickSentinel;
    while (before->next && before->next->id < id) {
        before = before->next;
    }
    if (before->next && before->next->id == id) {
        return -2;
    }
    // Polling pauses while the links are changed, and an audioTickPollAll loop stops at its next
    // node.
    _gAudioTickPollingEnabled = false;
    AudioTickNode* const node = static_cast<AudioTickNode*>(sndHeapAlloc(sizeof(AudioTickNode)));
    if (node) {
        *node = {poll, onRemove, id, argument, before, before->next};
        if (node->next) {
            node->next->prev = node;
        }
        before->next = node;
    }
    _gAudioTickPollingEnabled = true;
    return node ? 0 : -1;
}

void audioTickInitPlayback() {
    // Old nodes are dropped without being freed, so the sound heap has to be set up anew before
    // this.
    _gAudioTickSentinel = {};
    audioTickInsert(midiTick, nullptr, TICK_SEQUENCER, nullptr);
    audioTickInsert(_sndScriptTickSlots, nullptr, TICK_SCRIPTS, nullptr);
}

void audioTickPollAll() {
    for (AudioTickNode* node = _gAudioTickSentinel.next; node && _gAudioTickPollingEnabled;) {
        const bool isDone = node->poll && node->poll(node->arg) == -1;
        // Read after the poll, so a node that the poll inserted right behind is still visited, and
        // before _unlink frees this one.
        AudioTickNode* const next = node->next;
        if (isDone) {
            _gAudioTickPollingEnabled = false;
            if (node->onRemove) {
                node->onRemove(node->arg);
            }
            _unlink(node);
            _gAudioTickPollingEnabled = true;
        }
        node = next;
    }
}

void spuInitSystem() {
    _gSpuAudioWorkAvailable = 0;
    SpuInit();
    const SpuCommonAttr full = {.mvol = {0x3FFF, 0x3FFF}, .cd = {.volume = {0x7FFF, 0x7FFF}, .mix = 1}};
    SpuSetCommonAttr(&full);
    if (gDisplayState.region == REGION_50_HZ) {
        _startExtraUpdates();
    }
    spuResetSystem();
}

void spuResetSystem() {
    _gSpuAudioWorkAvailable = 0;
    spuInitVoices();
    spuInitReverb(REVERB_STUDIO_B);
    // Must come before audioTickInitPlayback, whose nodes are allocated from this heap.
    sndHeapInit();
    sndEvtReset();
    midiInitSystem();
    sndScriptInitSystem();
    audioTickInitPlayback();
    audioTickInsert(spuTickReverbWarmup, nullptr, TICK_REVERB_WARMUP, nullptr);
    _gSpuAudioWorkAvailable = 1;
}

void spuRunVBlankAudioUpdate() {
    if (_runUpdate(true) && gDisplayState.region == REGION_50_HZ) {
        // Count and timer are set before arming, so the handler can't count down from an old
        // value.
        _gSpuPalTimerEventsRemaining = TIMER_EVENTS;
        ResetRCnt(EVENT_RCNT0);
        _gSpuPalExtraAudioUpdateArmed = true;
    }
}
