// The main street by night. What the burner breaks off the balcony is gone here, too, and where it has stood
// Dunmo keeps watch.
#include "actors/town_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scenes/room_quiet.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/services/room_ambience.h"
#include "rooms/saltreach_main_street/main_street.h"
#include "shared/kit/creature_messages.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables. After the burner's fire other pictures are seen.

#define ROOM_NAME SaltreachNightMainStreet
// These names have to be defined before the shared tables header is included below, because it
// builds the room's tables from them.
#define ROOM_MODULE "saltreach_night_main_street"
#define ROOM_MESH "05B1C"
#define ROOM_POINT_LIGHTS 12
// clang-format off
#define ROOM_VIEWS(view) \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9) \
    view(8, 160, 9) view(9) view(10) view(11) view(12) view(13, 160, 9) view(14, 160, 10) view(15, 160, 9) \
    view(16, 160, 9) view(17, 160, 9) view(18, 160, 9) view(19, 160, 9) view(20, 160, 9) view(21, 160, 9) \
    view(22) view(23) view(24)
// clang-format on
#define ROOM_TABLES(table) table(u8, FireViewMap, 24)
// State 1 keeps the ordinary pictures. States 2 and 3 share one map with an entry for each of the
// 24 views.
#define ROOM_STATES(same) same, STATE(.views = OWN(FireViewMap)), STATE(.views = OWN(FireViewMap))
#define ROOM_THINGS 2 // Ice
#include "rooms/saltreach_main_street/main_street_tables.h"

namespace {

// This has to be the variant whose row in the table at the end places Dunmo, since the script
// moves and shows his actor.
constexpr u8 VARIANT_DUNMO = 2;

// --- The balcony's broken sections, by the sprites that show them whole

struct SectionSprite {
    // The section counts from the flag of section 0, the view is the picture's number, and the
    // batch is the sprite's place within that picture.
    s16 section, view, batch;
};
// A section needs a row for each view that shows it, as its batch differs: section 3 is batch 6 in
// view 14, 3 in view 15 and 5 in view 17.
constexpr SectionSprite _gSectionSprites[] = {{3, 14, 6}, {3, 15, 3}, {3, 17, 5}, {4, 14, 7}, {4, 15, 4},
                                              {4, 17, 6}, {5, 14, 8}, {5, 15, 5}, {7, 13, 4}};

// It runs only as the room starts, so a flag that changes while she is here shows at her next
// entry. Whole sections are set to visible as well, so nothing stays hidden from an earlier visit.
void _showSections() {
    for (const SectionSprite& sprite : _gSectionSprites) {
        const s32 state = gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SECTION_0_STATE + sprite.section);
        sceneHideSprite(sprite.view, sprite.batch, state != 0);
    }
}

// --- Dunmo, with his rifle, tells her where to go

constexpr s32 DUNMO = 0, CLIP_STANDS = 1; // his placement, where he is hidden until then
constexpr s32 CAPTIONS_DUNMO = 21;
constexpr u8 VIEW_DUNMO = 9;
// They stand on the same z, 2100 apart in x. Her yaw of 1024 and his of 3072 differ by 2048, half
// of a full turn of 4096, so they face each other.
constexpr ActorTransform _gHerPlace = {{-5400, 0, 2450, 0}, {0, 1024, 0, 0}};

// Both the script and its skip run this, so skipping the scene costs her neither the flag nor the
// objective.
void _remember(s32) {
    gameFlagSetNibble(GAME_FLAG_NIGHT_MAIN_STREET_CUTSCENE_SEEN, 1);
    // Whoever has seen the garage before knows more.
    if (objectiveNow() == OBJECTIVE_NIGHT_BURNER_MET) {
        objectiveSet(OBJECTIVE_NIGHT_MAIN_STREET_SEEN);
    }
}

// Each fade is followed by a wait of its own 20 frames. He is hidden and the view given back only
// while the screen is dark, and the scene is remembered before control returns, so _update can't
// start it again.
EvsCommand _gDunmoScript[] = {
    scriptView(VIEW_DUNMO),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gHerPlace),
    scriptPlayerPlays(&gScriptRequest<PLAYER_ANIMATION_IDLE>),
    scriptActorPlays(DUNMO, scriptPose(CLIP_STANDS)),
    scriptShowActor(DUNMO),
    scriptCaptions(CAPTIONS_DUNMO),
    scriptPause(),
    scriptFadeOut(20),
    scriptWait(20),
    scriptHideActor(DUNMO),
    scriptRun(_remember),
    scriptViewBack(),
    scriptWait(2),
    scriptFadeBack(20),
    scriptWait(20),
    scriptLetGo(),
    scriptEnd(),
};
// It has to leave the room as the full script does: her at the same place, him hidden, the scene
// remembered and the view given back. A change to the end of one script belongs in the other, too.
EvsCommand _gDunmoSkipScript[] = {
    scriptBlack(),          scriptWait(8),        scriptAt(GAME_TASK_SLOT_PLAYER, &_gHerPlace),
    scriptHideActor(DUNMO), scriptRun(_remember), scriptViewBack(),
    scriptCleanUp(),        scriptBlackBack(),    scriptWait(8),
    scriptLetGo(),          scriptEnd(),
};

bool _isDunmoDue() {
    return gGameSession->location.variant == VARIANT_DUNMO &&
           gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN) &&
           gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER) == CHAPTER_NIGHT &&
           !gameFlagGetNibble(GAME_FLAG_NIGHT_MAIN_STREET_CUTSCENE_SEEN);
}

// --- What is heard: the wind, and later the fire. A disc may have neither.

constexpr s32 SOUND_WIND = 0x5302007E, SOUND_FIRE = 0x5302007F;
// What is being heard now, kept between frames and cleared in _start so that a new visit doesn't
// begin with the level of the last one.
AmbienceLevel _gHeard;

void _hearStreet() {
    constexpr u8 STATE_BEFORE_FIRE = 1;
    // Any state other than 1 counts as after the fire, which covers both states with the fire's
    // pictures.
    const bool isQuiet = gGameSession->location.roomState == STATE_BEFORE_FIRE;
    ambienceHear(isQuiet ? SOUND_WIND : SOUND_FIRE, _gHeard, ambiencePercent(60));
}

// --- The room's task

void _start(Task*) {
    gCapRoomCompletionSoundsEnabled = 1;
    _gHeard = {};
    _showSections();
}

void _update(Task*) {
    _hearStreet();
    // This is asked in every update, so a scene that is due while something else goes on is put
    // off and not lost.
    if (_isDunmoDue() && !gGameSession->eventState && roomIsQuiet()) {
        main_street::playDunmo();
    }
}

// The answers to doors, commands and cues are the street's common ones. Only the start and the
// update belong to the night.
constexpr RoomLogic _gRoom = {.doors = onMessage<main_street::resolveDoor>,
                              .command = onMessage<main_street::command>,
                              .sound = onMessage<main_street::cue>,
                              .start = _start,
                              .update = _update};

// --- What it shows by itself: lamps, one of which is shot by the balcony's scenes, and smoke

constexpr SVECTOR _gLampPoints[] = {
    {-930, -2870, 10010, 0},  {-2130, -2870, 10010, 0}, {-6010, -2870, 3050, 0},  {-6010, -2870, 1850, 0},
    {-6010, -2870, -2940, 0}, {-6010, -2870, -4150, 0}, {-160, -3100, 8360, 0},   {-160, -2800, 8790, 0},
    {-300, -3250, -4100, 0},  {-300, -3190, -4610, 0},  {-4140, -1700, 10930, 0}, {-6910, -1700, 10650, 0},
    {-6910, -1700, 6660, 0},  {-6910, -1700, -3150, 0}, {-3150, -4850, 10920, 0}, {-6930, -4850, 5150, 0},
};
constexpr GlowRow _flare(u8 point, ViewSet views) {
    return {.views = views, .shape = GLOW_FLARE, .point = point, .texture = 1, .scale = 896};
}
// It is kept out of _gLamps because those are drawn whatever the story says, while this one
// depends on a flag.
constexpr GlowRow _gShotLamp = softTube(viewSet(3, 6, 10), 2);
// The last number in a row is an index into _gLampPoints. Tubes use 0, 4, 6 and 8, with 2 left to
// the shot lamp, and flares use 10 to 15, so points can't be inserted or reordered without
// changing these rows.
constexpr GlowRow _gLamps[] = {
    softTube(viewSet(3, 4, 6, 11, 14, 15, 17), 0),   softTube(viewSet(2, 7, 10, 13, 18, 24), 4),
    softTube(viewSet(3, 4, 11, 14, 15), 6),          softTube(viewSet(2, 7, 13, 18, 21, 22, 23, 24), 8),
    _flare(10, viewSet(3, 4, 5, 11, 14, 15, 16)),    _flare(11, viewSet(3, 4, 5, 6, 14, 15, 16, 17)),
    _flare(12, viewSet(3, 4, 5, 6, 14, 15, 16, 17)), _flare(13, viewSet(2, 7, 12, 13, 18, 24)),
    _flare(14, viewSet(3, 4, 14, 15, 17)),           _flare(15, viewSet(3, 14)),
};

void _drawRest(Task* effects) {
    // Zero means that the lamp is whole. The balcony's effects use 1 for breaking and 2 for
    // broken, and it is dark here for both.
    if (!gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_LAMP_STATE) && isViewIn(_gShotLamp.views)) {
        glowDraw(_gShotLamp, _gLampPoints);
    }
    // This is called in every view, not only in 8 and 19, because it also has to notice when the
    // view has changed.
    main_street::raiseSmoke(effects, EffectRow::saltreachNightMainStreetPuffTask, viewSet(8, 19));
}
constexpr RoomEffects _gEffects = {.has = HALO_EFFECTS,
                                   .dustViews = viewSet(2, 3, 4, 9, 10, 11, 13, 14, 15, 20, 21, 22, 23, 24),
                                   .glows = _gLamps,
                                   .points = _gLampPoints,
                                   .start = main_street::forgetSmoke,
                                   .update = _drawRest};

// --- Who is here, by variant

auto _gMothPlacements = placements({
    {.entryId = 8, .x = -2900, .y = -1700, .z = 300, .yaw = 1024},
    {.entryId = 8, .x = -1300, .y = -1900, .z = -1500, .yaw = 3072},
});
auto _gDunmoPlacements = placements({{.entryId = 58, .x = -3300, .z = 2450, .yaw = 3072}});
// The entry id has to be that of his placement, 58, so that the placed actor finds its files and
// tasks.
auto _gDunmoResources = resources(
    {{.entryId = 58, .fileNumber = 358, .fileGroupIndex = 2, .taskTable = gActor335800DunmoHesketTasks}});
// Variants 3 and 7 share these two, so moving one changes both.
auto _gStingerPlacements = placements({
    {.entryId = 3, .mode = 0, .x = -2100, .z = -2100, .yaw = 0},
    {.entryId = 3, .mode = 1, .x = -1000, .z = 6300, .yaw = 2048},
});

} // namespace

void main_street::playDunmo() {
    evsStartScriptWithSkip(_gDunmoScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gDunmoSkipScript);
}

ROOM_LOGIC(saltreachNightMainStreetRoomTask, _gRoom);

ROOM_EFFECTS(saltreachNightMainStreetAmbientEffectsTask, _gEffects);

// The task behind the effect that _drawRest hands to raiseSmoke; each puff runs it separately.
void saltreachNightMainStreetPuffTask(Task* task) {
    main_street::runPuff(task);
}

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachNightMainStreetAreaVariants, {1, _gMothPlacements, gFilesOf<TOWN_MOTH>},
              {2, _gDunmoPlacements, _gDunmoResources}, {3, _gStingerPlacements, gFilesOf<STINGER>},
              {7, _gStingerPlacements, gFilesOf<STINGER>});
