// Yrel under the ring of lamps: they burst one after another, their glass hangs in the air, sparks rise
// around her, the picture bends, and Kesra wakes elsewhere.
#include "actors/actor_121300/actor_121300.h"
#include "actors/town_scenes.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/effects/effect.h"
#include "main/disc/cdqueue.h"
#include "main/memory/random.h"
#include "main/tasks/session.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/figures/figure.h"
#include "shared/scene/conducted_figure.h"
#include "shared/scene/fade.h"
#include "shared/scene/scene_task.h"
#include "shared/scene/screen_fade.h"
#include "shared/scene/screen_wave.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"
#include "vantic/libgpu.h"
#include "vantic/libgte.h"

using namespace actor_121300;

namespace {

// The model, the clip list and SceneWork's Figure must agree on this number.
constexpr s32 PARTS = 19;
CY_MODEL("actor_121300", _gYrelBody, PARTS);
CLIP_LIST(_gClips, "actor_121300", PARTS, //
          _gSaltreachR08YrelStandOnMarkClip, _gSaltreachR08YrelBeforeShatterClip,
          _gSaltreachR08YrelAfterShatterClip);
// Clips count from 1 in the order of _gClips.
enum YrelClip : s32 { STANDS_ON_MARK = 1, BEFORE_THEY_BURST, AFTER_THEY_BURST };

// Besides placing her, this is the middle of the spark rings and of the upper row.
constexpr ActorTransform _gMark = {{5140, -140, 3010, 0}, {}};
constexpr u8 ENTRY = 0x84; // the room's placement with her textures
constexpr GameLocationKey _gWhereSheWakes = {
    .roomState = 1, .area = area::SaltreachDilapidatedHouse, .stage = STAGE_SALTREACH_NIGHT, .warp = 3};
constexpr s32 CAPTIONS = 1;

// What has to outlast a single step: quietPoints carries on from frame to frame in _calmDown, and
// burstFrames runs through all three steps that burst lamps.
struct SceneWork : Figure<PARTS> {
    ScenePhase phase;
    ScreenWave wave;
    s16 quietPoints; // of the upper row
    s16 burstFrames; // since the first lamp
};

// --- Sparks, on rings around her and in a row above her

struct Ring {
    // The height is a y of the room, not a distance from the mark. Y grows downwards, so -1100 is
    // higher than -150.
    s16 radius, height;
    s32 points;
};
constexpr Ring _gGroundRing = {420, -150, 18}, _gRaisedRing = {360, -1100, 16};
constexpr s32 UPPER_ROW = 6, UPPER_ROW_HEIGHT = -1600, UPPER_ROW_STEP = 120;

void _dropSpark(s32 x, s32 y, s32 z) {
    constexpr u32 LOOK = 0x81202400;
    // One random number moves the spark aside by 0 to 70 units in steps of 10, and bit 3 picks the
    // side: 13 gives 50 towards smaller x.
    const s32 random = randomNext(), aside = 10 * (random & 7);
    const SVECTOR place = shortVector(random & 8 ? x - aside : x + aside, y, z);
    effectSpawn(EffectRow::saltreachR08SpriteDriftTask, nullptr, LOOK, &place);
}

void _dropOnRing(const Ring& ring) {
    const VECTOR& middle = _gMark.pos;
    for (s32 i = 0; i != ring.points; i++) {
        // The points share the turn evenly. rcos and rsin give 4096 for 1, hence the shift by 12:
        // at angle 0 a radius of 420 puts the spark 420 beside the middle.
        const s32 angle = FULL_TURN * i / ring.points;
        _dropSpark(middle.vx + (ring.radius * rcos(angle) >> 12), ring.height,
                   middle.vz + (ring.radius * rsin(angle) >> 12));
    }
}

void _dropInRow(s32 points) {
    const VECTOR& middle = _gMark.pos;
    // With less than, a count of zero or below drops nothing; _calmDown comes to that when all six
    // points are quiet.
    for (s32 i = 0; i < points; i++) {
        // Centres six points on the mark, 120 apart: i = 0 lies at -300 and i = 5 at 300. With
        // fewer points, those at the larger x are left out.
        _dropSpark(middle.vx + (2 * i + 1 - UPPER_ROW) * UPPER_ROW_STEP / 2, UPPER_ROW_HEIGHT, middle.vz);
    }
}

bool _isSparkFrame(s32 frame) {
    return frame % 4 == 0;
}

// --- The steps of the scene, as its script selects them

void _placeOnMark(Task* scene) {
    actorMsgPlaceYawPitchRoll(scene, _gMark);
    figurePlay(scene, *scriptPose(STANDS_ON_MARK));
}

void _begin(Task* scene) {
    scenePlayerHide();
    _placeOnMark(scene);
    gGameSession->viewDirty = 1;
}

bool _holdPose(Task* scene, s32 frame) {
    // Set again in every frame, so she stays on the mark in this pose until the next step.
    _placeOnMark(scene);
    saltreachR08SelectLightingBank(1);
    if (_isSparkFrame(frame)) {
        _dropOnRing(_gGroundRing);
        _dropInRow(UPPER_ROW - workOf<SceneWork>(scene).quietPoints);
    }
    return true;
}

/// One that still runs begins anew.
void _startWave(Task* scene, s16 span) {
    ScreenWave& wave = workOf<SceneWork>(scene).wave;
    // Must be read before the wave is overwritten below. A span of zero means that none was
    // started yet.
    const bool isRunning = wave.span && wave.state != SCREEN_WAVE_ENDS;
    // Resets the state along with everything else. A wave that runs works on this same object and
    // so takes up the new values; starting another would put two on it.
    wave = {.span = span, .scale = 256};
    if (!isRunning) {
        screenWaveStart(scene, wave, SCREEN_WAVE_FINE);
    }
}

/// Goes on with the lamps that are left. Twelve have eleven pictures: none is the seventh's own.
bool _burstLamps(Task* scene, s32) {
    // Each lamp takes 3 frames, so all twelve need 36. The count is in the work, not in the step's
    // own frame number, which lets BURSTS_SLOWLY go on where BURSTS stopped: after 18 frames that
    // is the seventh lamp.
    constexpr s32 FRAMES_EACH = 3, WITHOUT_PICTURE = 6;
    s16& frame = workOf<SceneWork>(scene).burstFrames;
    const s32 lamp = frame / FRAMES_EACH;
    if (lamp == LAMPS) {
        return false;
    }
    // The lamp bursts in the first of its three frames; the other two just count.
    if (frame++ % FRAMES_EACH == 0) {
        if (lamp != WITHOUT_PICTURE) {
            // Lamps 0 to 5 hide pictures 0 to 5, lamp 6 hides none, and lamps 7 to 11 hide
            // pictures 6 to 10.
            saltreachR08SetLampSpritesHidden(static_cast<u8>(lamp - (lamp > WITHOUT_PICTURE)), 1);
        }
        saltreachR08SetShatteredLampCount(lamp + 1);
        burstLamp(lamp);
    }
    return true;
}

/// Their glass all but stands in the air.
bool _burstSlowly(Task* scene, s32 frame) {
    constexpr s32 SPEED = 10;
    constexpr s16 WAVE_SPAN = 60;
    if (frame == 0) {
        // Pieces of the lamps that burst before slow down too, as the speed is common to all.
        setDebrisSpeed(SPEED);
        _startWave(scene, WAVE_SPAN);
    }
    return _burstLamps(scene, frame);
}

bool _burstFaster(Task* scene, s32 frame) {
    constexpr s32 SPEED = 30;
    // By the script's times all lamps have burst when this step comes, so what remains is the new
    // speed: _burstLamps returns false at once.
    setDebrisSpeed(SPEED);
    return _burstLamps(scene, frame);
}

bool _stayAfterwards(Task* scene, s32 frame) {
    if (frame == 0) {
        figurePlay(scene, gScriptRequest<AFTER_THEY_BURST, 10>);
    }
    if (_isSparkFrame(frame)) {
        _dropOnRing(_gGroundRing);
    }
    return true;
}

bool _calmDown(Task* scene, s32 frame) {
    constexpr s32 FRAMES_A_POINT = 20;
    s16& quiet = workOf<SceneWork>(scene).quietPoints;
    // One more point falls quiet at frames 19, 39 and so on, so the row is empty after 120 frames.
    // The count goes on rising after that, which _dropInRow puts up with.
    quiet = static_cast<s16>(quiet + (frame % FRAMES_A_POINT == FRAMES_A_POINT - 1));
    if (_isSparkFrame(frame)) {
        _dropInRow(UPPER_ROW - quiet);
        _dropOnRing(_gGroundRing);
    }
    return true;
}

// The step ends in frame 9, when it lets the wave fall. The script waits BEND_FRAMES + 4 after the
// second BENDS, because the next step on the same track would otherwise cut in before that.
constexpr s16 BEND_FRAMES = 8;
bool _bendPicture(Task* scene, s32 frame) {
    if (frame == 0) {
        _startWave(scene, BEND_FRAMES);
    } else if (frame > BEND_FRAMES) {
        workOf<SceneWork>(scene).wave.state = SCREEN_WAVE_FALLS;
        return false;
    }
    return true;
}

bool _raiseSparks(Task*, s32 frame) {
    if (_isSparkFrame(frame)) {
        _dropOnRing(_gRaisedRing);
    }
    return true;
}

// Puts back what would outlast the scene: the decoding mode set by LOADS_MASKED, and the speed and
// pieces of the debris. Both the step ENDS and _skipScene use it.
void _endEffects(Task* scene) {
    workOf<SceneWork>(scene).wave.state = SCREEN_WAVE_ENDS;
    gCdCmdQueue.imageMdecMode = 0;
    endDebris();
}

// The numbers just link the script to _gSteps; the order in which steps play is the script's. All
// are on track 0, so a new step takes the place of the one that runs, and steps such as HOLDS and
// RAISES can return true for good.
enum Step : s32 {
    BEGINS = 1,
    STIRS,
    BURSTS,
    BURSTS_SLOWLY,
    ENDS,
    HOLDS,
    STAYS,
    BURSTS_FASTER,
    CALMS,
    BENDS,
    RAISES,
    LOADS_MASKED
};
constexpr SceneCue _gSteps[] = {
    {0, BEGINS, _begin},
    {0, STIRS, [](Task* scene) { figurePlay(scene, gScriptRequest<BEFORE_THEY_BURST, 10>); }},
    {0, BURSTS, _burstLamps},
    {0, BURSTS_SLOWLY, _burstSlowly},
    {0, ENDS, _endEffects},
    {0, HOLDS, _holdPose},
    {0, STAYS, _stayAfterwards},
    {0, BURSTS_FASTER, _burstFaster},
    {0, CALMS, _calmDown},
    {0, BENDS, _bendPicture},
    {0, RAISES, _raiseSparks},
    // A wave shows black pixels only of pictures that were decoded like this.
    {0, LOADS_MASKED, [](Task*) { gCdCmdQueue.imageMdecMode = 2; }},
};

// --- The scripts

EvsCommand _gScript[] = {
    scriptRun(SetDispMask, 0),
    scriptCaptions(CAPTIONS),
    scriptCue(0, LOADS_MASKED),
    scriptWait(1),
    scriptCue(0, BEGINS),
    scriptWait(3),
    scriptCue(0, HOLDS),
    scriptFade<screenFadeInFromOffTask>(4),
    scriptPause(),
    scriptCue(0, STIRS),
    scriptPause(),
    scriptCue(0, BENDS),
    scriptPause(),
    scriptCue(0, BURSTS),
    scriptWait(18),
    scriptCue(0, BURSTS_SLOWLY),
    scriptWait(30),
    scriptCue(0, BURSTS_FASTER),
    scriptPause(),
    scriptCue(0, BENDS), // and the slow wave ends
    scriptWait(BEND_FRAMES + 4),
    scriptCue(0, STAYS),
    scriptPause(),
    scriptCue(0, CALMS),
    scriptPause(),
    scriptCue(0, RAISES),
    scriptPause(),
    scriptFade<screenFadeOutAndOffTask>(4),
    scriptWait(64),
    scriptCue(0, ENDS),
    scriptWait(3),
    scriptEnd(),
};

// The skip script drops the cues before it calls this. Otherwise a running step could set the
// debris speed or start the wave again after _endEffects.
void _skipScene() {
    if (Task* const scene = sceneConductor()) {
        _endEffects(scene);
    }
    scenePlayerShow();
}
EvsCommand _gSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptRun(sceneDropCues), scriptRun(_skipScene), scriptCleanUp(),
    scriptWait(3), scriptEnd(),
};

// --- Its task has her body.

constexpr ConductedScene _gScene = {
    .script = _gScript,
    .skipScript = _gSkipScript,
    .cues = _gSteps,
    .begin = [](Task*) { scenePlayerStands(0); },
    .end =
        [](Task* scene) {
            // Black from the first frame on. It starts before the display is switched on again, so
            // that the room doesn't flash up between the script's fade to off and the departure.
            static constexpr RoomFade BLACK = {.from = 255, .to = 255};
            roomFadeStart(BLACK, 0);
            SetDispMask(1);
            roomLeave(_gWhereSheWakes);
            taskKill(scene);
        },
};

void _appear(Task* scene) {
    rootOf(scene).parent = &gGfxViewCoord;
    // Her textures are shifted to the room's placement before she is shown.
    sceneShiftTextures(scene, ENTRY);
    figureSetDrawMode(scene, ACTOR_DRAW_SHOW);
    figurePlay(scene, *scriptPose(STANDS_ON_MARK));
}

/// Her face stays as it is: no step of the scene asks for another one.
constexpr auto _gMessages = messageTable({
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceYawPitchRoll>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<actorMsgSetDrawMode>},
});
constexpr FigureSpec _gYrel = {.clips = _gClips, .messages = _gMessages, .isLitAlways = true};

} // namespace

TaskDesc gActor121300SceneTasks[] = {
    figureRow(figureTask<SceneWork, _gYrel, figureConduct<SceneWork, _gScene>, _appear>, &_gYrelBody),
    TASK_ROW_END};
