#include "stages/meridane/rooms/fountain/fountain_water.h"

#include "gameplay/effects/effect.h"
#include "gameplay/views/view.h"
#include "main/disc/cdqueue.h"
#include "main/disc/stream.h"
#include "main/frame/display.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "rooms/kit/scenes/view_movie.h"

namespace {

constexpr u8 STATE_WITH_WATER = 1;

/// In these views it is a part of the picture, behind other things.
constexpr ViewMoviePlace _gPlaces[] = {
    {.view = 3, .x = 112, .y = 8, .depth = 35, .tileX = 272, .tileY = 128},
    {.view = 5, .x = -160, .y = 42, .depth = 29, .tileX = 0, .tileY = 162},
};

struct Ear {
    s8 pan;
    u8 attenuation;
};
constexpr u8 FIRST_VIEW = 2, LAST_VIEW = 8;
constexpr Ear _gEars[] = {{7, 2}, {7, 2}, {0, 0}, {-7, 2}, {-7, 0}, {0, 2}, {7, 3}};

/// The water falls anew with each round of the movie.
constexpr s32 SOUND_WATER = 0x51080001;
constexpr u16 WATER_RISES = 15, WATER_RUNS_DRY = 240;

enum Hearing : s16 { WATER_IS_ELSEWHERE, WATER_IS_HEARD, WATER_FADES };

/// Starts the water's sound once in each round of the movie, and pans it anew when the view changes.
void _hear(s16& hearing, const Ear& ear) {
    constexpr s32 FADE = 20;
    const u16 frame = gCdCmdQueue.movieFrame;
    const bool sounds = sndScriptHasActiveId(SOUND_WATER);
    if (frame >= WATER_RUNS_DRY) {
        if (sounds && hearing != WATER_FADES) {
            sndEvtRequestScriptStop(SOUND_WATER, FADE);
        }
        hearing = WATER_FADES;
    } else if (frame >= WATER_RISES && (!sounds || hearing != WATER_IS_HEARD)) {
        if (sounds) {
            sndEvtRequestScriptMix(SOUND_WATER, ear.pan, ear.attenuation);
        } else {
            sndEvtRequestScriptStart(SOUND_WATER, ear.pan, ear.attenuation);
        }
        hearing = WATER_IS_HEARD;
    }
}

/// Views without a movie of their own keep the time of the one beside them.
void _countFrames() {
    constexpr u8 VIEW_BESIDE = 4;
    constexpr s32 LEFT_OUT = 10; // at its end
    GameLocationKey beside = gGameSession->location;
    beside.view = static_cast<u8>(viewFindLogicalIndex(VIEW_BESIDE));
    const StreamSlot* const movie = streamGetSlot(streamFindMovieSlot(&beside, 0, 1));
    if (movie && gDisplayState.animFrame & 1) {
        u16& frame = gCdCmdQueue.movieFrame;
        frame = frame + 1 < movie->data.movie.frameLimit - LEFT_OUT ? static_cast<u16>(frame + 1) : u16{1};
    }
}

} // namespace

void fountain::runWater(Task* effects) {
    if (gGameSession->location.roomState != STATE_WITH_WATER) {
        return;
    }
    EffectWork& work = *effectWorkOf(effects);
    s16 &lastView = work.scale, &hearing = work.index;
    const u8 view = viewGetMappedIndex();
    if (view != lastView) {
        lastView = view;
        hearing = WATER_IS_ELSEWHERE;
    }
    if (view < FIRST_VIEW || view > LAST_VIEW) {
        return;
    }
    if (view == FIRST_VIEW || view == LAST_VIEW) {
        _countFrames();
    }
    _hear(hearing, _gEars[view - FIRST_VIEW]);
    for (const ViewMoviePlace& place : _gPlaces) {
        viewMovieDraw(place);
    }
}
