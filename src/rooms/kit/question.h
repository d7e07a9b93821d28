// Questions that a room asks before it does something. A caption offers the answers; meanwhile she and all
// others stand still. A task that begins with a question looks like this:
//
//     constexpr RoomQuestion _gRestQuestion = {.caption = 16, .no = 11};
//
//     void _restTask(Task* task) {
//         if (roomAsk(task, _gRestQuestion)) {
//             playerStateRestoreFullHpMp();
//             roomLeave({.roomState = 1, .area = AREA_BALCONY, .warp = 1});
//             taskKill(task);
//         }
//     }
//
// Whoever says yes is still held: the task lets her go, or leaves the room.
#pragma once

#include "gameplay/areas/room.h"
#include "rooms/kit/room_captions.h"

#include <concepts>

struct Task;

/// She and all others stand still until roomReleaseHeroine(). In a close-up both change nothing: all are
/// hidden and held there until closeUpEnd().
void roomHoldHeroine();
void roomReleaseHeroine();
/// The picture goes black and stays so: she is about to leave.
void roomDarken(s16 frames = 30);

/// Answers by the keys that the caption has for them: `.yes = 10` or `.yes = {11, 12, 13}`.
struct RoomAnswers {
    s16 keys[4];
    s16 count;

    template <std::convertible_to<s32>... Keys>
    constexpr RoomAnswers(Keys... answers) : keys{static_cast<s16>(answers)...}, count(sizeof...(answers)) {}
    constexpr bool has(s32 answer) const {
        for (s32 i = 0; i != count; i++) {
            if (keys[i] == answer) {
                return true;
            }
        }
        return false;
    }
};

struct RoomQuestion {
    s32 caption;
    s16 text = CAPTION_CHOOSES_TEXT; // or the key of one of its texts
    RoomAnswers yes;                 // none: every answer but `no`
    RoomAnswers no;
    bool isByPlace;    // not by keys, but as the answers stand in the caption, from 0 on
    bool isSideBySide; // two answers in a row: up and down don't reach the other one
    CapPlaybackMode playback;
    /// Updates until she can be asked again, for places that ask whoever stands there.
    s16 rearmUpdates;
    /// What else a no takes back, such as the view of what was asked about; null for nothing.
    void (*refused)();
};
/// Asks when the task begins, and is true in each frame after a yes. With a no she is let go, and the task
/// ends. A question without a text counts as refused.
bool roomAsk(Task* task, const RoomQuestion& question);
/// After a yes: the next roomAsk() asks anew. For what is done step by step, and for talks that go on until
/// she has enough:
///
///     constexpr RoomQuestion _gTalk = {.caption = 9, .no = 15};
///
///     if (roomAsk(task, _gTalk)) {
///         roomAskAgain(task);
///     }
void roomAskAgain(Task* task);

/// A way out that is taken after a yes. The picture darkens, and the next room comes when the sound is over.
struct WayOut {
    s32 caption; // with the answer 10 for yes
    s32 sound;
    s16 pauseFrames; // before the picture darkens
    s16 quietFrames; // from then on until the sound begins
    s16 rearmUpdates;
    s32 leaving; // RoomLeaving
};
/// `passage` tells where it leads.
void wayOutAsk(const WayOut& way, const RoomEventMsg& passage);
