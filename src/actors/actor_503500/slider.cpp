// Each half of the platform glides along a way of its own, a place for each frame. The first one shakes the
// picture and the pad for both.
#include "actors/actor_503500/slider.h"

#include "main/frame/displaymode.h"
#include "port/assets/asset_rows.h"
#include "shared/figures/figure.h"

CY_MODEL_FLAT("actor_503500_model_14DA0", gActor503500Model14DA0, 1);
CY_MODEL_FLAT("actor_503500_model_15820", gActor503500Model15820, 1);

namespace actor_503500 {

namespace {

// Both tables must hold exactly this many stops, as _glide takes one a frame and ends by this
// number.
constexpr s16 WAY_FRAMES = 360;
struct Stop {
    s16 x, z;
};
Stop _gFirstWay[WAY_FRAMES], _gSecondWay[WAY_FRAMES];
CY_ARRAY("actor_503500_motion_15F70", _gFirstWay);
CY_ARRAY("actor_503500_motion_16510", _gSecondWay);

// With a way, the frame counts up from 0 along it. Without one, a frame above 0 counts down the
// shaking, and 0 means that it stands.
struct Slider : Figure<1> {
    const Stop* way; // null while it stands
    s16 frame;       // of its way, or how long it still shakes
    void (*release)(Task*);
};

// The low four bits tell the halves apart: 32 is 0x20 and gives 0, 33 is 0x21 and gives 1.
bool _isFirst(const Task* task) {
    constexpr u16 NUMBER = 0xF;
    return (enemyOf(task)->placeKey & NUMBER) == 0;
}

// Odd frames lift the picture by one line and start the rumble, even ones set it back. The second
// half returns early, or both would write the same shift.
void _shake(const Task* task, const Slider& slider) {
    static constexpr PadScriptCmd RUMBLE[] = {{{PAD_SCRIPT_END, 0}, {PAD_SCRIPT_PLAY, 1}}, {}};
    static constexpr PadScriptVibrationSegment SEGMENTS[] = {{0, 0, 2, 0}, {156, 106, 2, 1}};
    if (!_isFirst(task)) {
        return;
    }
    const bool isUp = slider.frame & 1;
    displaySetShakeY(isUp ? -1 : 0);
    if (isUp) {
        padScriptSpawn(RUMBLE, SEGMENTS);
    }
}

void _stand(const Task* task, Slider& slider) {
    slider.way = nullptr;
    slider.frame = 0;
    if (_isFirst(task)) {
        displaySetShakeY(0);
    }
}

s32 _obey(Task* task, const ActorCommand& command) {
    enum : u16 { STANDS, GOES_FIRST_WAY, GOES_SECOND_WAY, SHAKES };
    constexpr s16 SHAKING_FRAMES = 10000;
    Slider& slider = workOf<Slider>(task);
    if (command.command > SHAKES) {
        return 0;
    }
    // Whatever ran before ends first, so a repeated command starts its way again from frame 0.
    // Numbers above SHAKES don't get here and change nothing.
    _stand(task, slider);
    if (command.command == SHAKES) {
        slider.frame = SHAKING_FRAMES;
    } else if (command.command != STANDS) {
        const bool isFirstWay = command.command == GOES_FIRST_WAY;
        slider.way = isFirstWay ? _gFirstWay : _gSecondWay;
        task->extra.tmd->otOffset = isFirstWay ? 21 : 20;
    }
    return 0;
}

void _glide(const Task* task, Slider& slider) {
    GfxCoord& root = rootOf(task);
    // Frames 0 to 359 each set a place. The call after them only ends the way, and the half stays
    // at its last stop.
    if (slider.frame == WAY_FRAMES) {
        _stand(task, slider);
        return;
    }
    root.coord.t[0] = slider.way[slider.frame].x;
    root.coord.t[2] = slider.way[slider.frame].z;
    _shake(task, slider);
    slider.frame++;
}

void _update(Task* task) {
    Slider& slider = workOf<Slider>(task);
    if (slider.way) {
        _glide(task, slider);
    } else if (slider.frame > 0) {
        // It shakes before it counts: from 10000, an even frame, down to 1, an odd one that leaves
        // the picture lifted. That is why reaching 0 calls _stand.
        _shake(task, slider);
        if (--slider.frame == 0) {
            _stand(task, slider); // or the picture would stay shifted
        }
    }
    figureUpdate(task);
}

void _begin(Task* task) {
    // A scene that is skipped leaves the room while it shakes.
    workOf<Slider>(task).release = task->release;
    // The figure's own release was kept in the work above, because this function can't capture it.
    // It is called last, after the shift is gone and the work has been read.
    task->release = [](Task* ending) {
        if (_isFirst(ending)) {
            displaySetShakeY(0);
        }
        workOf<Slider>(ending).release(ending);
    };
}

constexpr auto _gMessages = messageTable({{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>}}, FIGURE_ANSWERS);
constexpr FigureSpec _gSlider = {
    .clips = {}, .messages = _gMessages, .middle = 0, .startsHidden = true, .isLitAlways = true};

} // namespace

void sliderTask(Task* task) {
    figureTask<Slider, _gSlider, _update, _begin>(task);
}

} // namespace actor_503500
