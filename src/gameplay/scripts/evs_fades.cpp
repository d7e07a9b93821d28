// What event scripts leave running beside them: volumes that glide, and a shaking screen.
#include "gameplay/scripts/evs_interpreter.h"
#include "main/frame/displaymode.h"
#include "main/memory/random.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"

#include <cstdlib>
#include <initializer_list>

namespace {

/// A level on its way. One of each kind runs at a time.
struct Glide {
    Task* task;
    u16 start, target;
    u16 frames, elapsed;
};
Glide _gMusicGlide, _gSoundGlide;
s32 _gSoundId;
u16 _gSoundAttenuation;

void _forgetGlide(Task* task) {
    for (Glide* glide : {&_gMusicGlide, &_gSoundGlide}) {
        if (glide->task == task) {
            glide->task = nullptr;
        }
    }
}

void _startGlide(Glide& glide, ScriptTaskRow row, u16 target, u16 frames) {
    if (glide.task) {
        taskKill(glide.task);
    }
    glide = {.task = taskSpawn(TASK_BANK_SCRIPT, row, 0, 0), .target = target, .frames = frames};
    if (glide.task) {
        glide.task->release = _forgetGlide;
    }
}

/// Ends the task with the last step.
u16 _stepGlide(Task* task, Glide& glide) {
    const s32 elapsed = ++glide.elapsed, frames = glide.frames;
    const s32 level = ((frames - elapsed) * glide.start + elapsed * glide.target) / frames;
    if (elapsed == frames) {
        taskKill(task);
    }
    return static_cast<u16>(level);
}

/// The first frame: true when the level is to be reached at once.
bool _isSudden(Task* task, Glide& glide, u16 level) {
    if (glide.frames == 0) {
        taskKill(task);
        return true;
    }
    glide.start = level;
    task->state = 1;
    return false;
}

void _mixSound(u16 attenuation) {
    sndEvtRequestScriptMix(_gSoundId, 0, attenuation);
}

} // namespace

void evs::fadeMusicVolume(u16 targetVolume, u16 durationFrames) {
    _startGlide(_gMusicGlide, SCRIPT_TASK_MUSIC_FADE, targetVolume, durationFrames);
}

void evs::fadeSoundAttenuation(s32 soundId, u16 targetAttenuation, u16 durationFrames) {
    _gSoundId = soundId;
    _startGlide(_gSoundGlide, SCRIPT_TASK_SOUND_FADE, targetAttenuation, durationFrames);
}

void evs::setSoundAttenuation(u16 attenuation) {
    _gSoundAttenuation = attenuation;
}

void evsMusicVolumeFadeTask(Task* task) {
    Glide& glide = _gMusicGlide;
    if (task->state == 1) {
        midiSetMusicVolume(_stepGlide(task, glide));
    } else if (_isSudden(task, glide, gMidiMusicVolume)) {
        midiApplyMusicVolume(glide.target); // 0 is the player's own setting here, and silence above
    }
}

void evsSoundAttenuationFadeTask(Task* task) {
    Glide& glide = _gSoundGlide;
    if (task->state == 1) {
        _gSoundAttenuation = _stepGlide(task, glide);
        _mixSound(_gSoundAttenuation);
    } else if (_isSudden(task, glide, _gSoundAttenuation)) {
        _mixSound(glide.target & 0xFF);
    }
}

void evsScreenShakeTask(Task* task) {
    const s32 frames = task->spawnArg2.value & 0xFF, amplitude = task->spawnArg2.value >> 8;
    s32& moment = task->extraState.value; // from -frames to frames, strongest at 0
    if (task->state == 0) {
        moment = -frames;
        task->state = 1;
        if (frames) {
            return;
        }
    }
    if (moment > frames || frames == 0) {
        displaySetShakeY(0);
        taskKill(task);
        return;
    }
    const s64 strength = s64{frames - std::abs(moment)} * amplitude * randomNext() / frames;
    const s32 shake = static_cast<s8>(std::abs(static_cast<s32>(strength >> 16)));
    displaySetShakeY(moment & 1 ? shake : -shake);
    moment++;
}
