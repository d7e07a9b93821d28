// The altar's switch: a lever that lets a way to the island in the lagoon rise, or sink.
#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/panels/close_up.h"
#include "rooms/kit/question.h"
#include "rooms/kit/scenes/room_movie.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/verdance_altar/altar.h"
#include "shared/scene/room_child.h"
#include "stages/verdance/verdance_areas.h"

namespace {

constexpr u8 VIEW_OF_SWITCH = 5, VIEWS_WITH_LIGHT[] = {4, 7};
constexpr s32 LEVER_PICTURES = 6;
s16 _gSwitchAnimationStep; // 0 is on, 6 off

void _showLight(bool isOn) {
    for (const u8 view : VIEWS_WITH_LIGHT) {
        sceneHideSprite(view, 1, !isOn);
    }
}
void _showLever(s32 picture) {
    // One of the pictures 1 to 6 stays visible: 1 is the lever at off, 6 at on.
    for (s32 other = 1; other <= LEVER_PICTURES; other++) {
        sceneHideSprite(VIEW_OF_SWITCH, other, other != picture);
    }
}

enum Answer : s32 { SWITCH_OFF = 11, SWITCH_LEFT, SWITCH_ON = 21 };
// Both movies end the close-up themselves, as the task that starts them is gone by then.
constexpr RoomMovie _gRises = {.view = 100, .end = closeUpEnd}, _gSinks = {.view = 101, .end = closeUpEnd};

/// Others wait on the way to the first power plant from then on.
void _changeSavanna() {
    constexpr auto UPDATES = areaChanges(STAGE_VERDANCE, {{area::VerdancePowerPlant1, 2, MARKS_MAP},
                                                          {area::VerdanceSavannaZone, 3, MARKS_MAP}});
    // The first use changes the savanna whichever way the lever goes, and later ones do not. If
    // the second power plant is already cleared, neither the flag nor the areas are touched.
    if (!gameFlagGetNibble(GAME_FLAG_ALTAR_SWITCH_USED) &&
        !gameFlagGetNibble(GAME_FLAG_POWER_PLANT_2_CLEARED)) {
        gameFlagSetNibble(GAME_FLAG_ALTAR_SWITCH_USED, 1);
        areaApplySavedUpdates(UPDATES);
    }
}

void _switchSceneTask(Task* task) {
    constexpr RoomQuestion QUESTION = {.caption = 2, .yes = {SWITCH_OFF, SWITCH_ON}, .refused = closeUpEnd};
    constexpr s32 SOUND_LEVER = 0x5514000D;
    constexpr s16 FRAMES = 30;
    if (!roomAsk(task, QUESTION)) {
        return;
    }
    if (task->state == 0) {
        gameFlagSetNibble(GAME_FLAG_ALTAR_SWITCH_ON, capGetVariantKey() == SWITCH_ON);
        _changeSavanna();
        sndEvtRequestScriptStart(SOUND_LEVER);
        // The lever needs at most six of these 30 runs; in the rest stepSwitch leaves it where it
        // is, until the movie comes.
        task->killCountdown = FRAMES;
        task->state = 1;
        return;
    }
    const s32 isOn = gameFlagGetNibble(GAME_FLAG_ALTAR_SWITCH_ON);
    verdance_altar::stepSwitch(isOn);
    if (--task->killCountdown == 0) {
        roomMoviePlay(isOn ? _gRises : _gSinks);
        taskKill(task);
    }
}
TaskDesc _gSwitchSceneTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _switchSceneTask);

} // namespace

void verdance_altar::resetSwitch() {
    // Jumps straight to the end position and sets the step to match, so that stepSwitch can start
    // from there.
    const bool isOn = gameFlagGetNibble(GAME_FLAG_ALTAR_SWITCH_ON) != 0;
    _showLight(isOn);
    _showLever(isOn ? LEVER_PICTURES : 1);
    _gSwitchAnimationStep = isOn ? 0 : LEVER_PICTURES;
}

void verdance_altar::stepSwitch(s32 isOn) {
    s16& step = _gSwitchAnimationStep;
    _showLight(isOn);
    // Switching on from step 6, shown is 5 with picture 1, then 4 with picture 2, and so on to 0
    // with picture 6. Switching off begins at step 0 with picture 6 and ends at step 6 with
    // picture 1. Past either end shown is -1 or 6, and the lever stays.
    const s32 shown = isOn ? step - 1 : step;
    if (shown >= 0 && shown < LEVER_PICTURES) {
        _showLever(LEVER_PICTURES - shown);
        step = static_cast<s16>(isOn ? shown : shown + 1);
    }
}

void verdance_altar::useSwitch() {
    closeUpBegin(VIEW_OF_SWITCH);
    roomChildSpawn(_gSwitchSceneTaskDesc, 0, 0);
}
