// Orsk at the heliport, where he gives Kesra his Mongoose: five talks, the last of which he repeats.
#include "actors/park_scenes.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/tmd.h"
#include "shared/figures/person_parts.h"
#include "shared/figures/walker.h"
#include "shared/scene/talk.h"

namespace {

constexpr s32 PARTS = 20;
CY_MODEL("actor_260400", _gOrskHurtBody, PARTS);
CY_MODEL("actor_260400", _gOrskHurtMongoose, 1);
CLIP_LIST(_gClips, "actor_260400", PARTS, //
          _gShelter1fHeliportOrskRestClip, _gShelter1fHeliportOrskOpening1Clip,
          _gShelter1fHeliportOrskShowMongooseClip, _gShelter1fHeliportOrskOpening3Clip,
          _gShelter1fHeliportOrskTalkStartClip, // 5
          _gShelter1fHeliportOrskTalkContinueClip, _gShelter1fHeliportOrskOpening4Clip,
          _gShelter1fHeliportOrskOpening5Clip, _gShelter1fHeliportOrskThirdTalkClip,
          _gShelter1fHeliportOrskFourthTalkClip, // 10
          _gShelter1fHeliportOrskRepeatTalkClip, _gShelter1fHeliportOrskOpening2Clip);
// Places in _gClips, counted from 1: RESTS is the first clip and ANSWERS the twelfth. The two
// lists must be kept in the same order.
enum OrskClip : s32 {
    RESTS = 1,
    BEGINS,
    SHOWS_MONGOOSE,
    TELLS,
    BEGINS_TO_TALK,
    TALKS,
    TELLS_MORE,
    ENDS,
    TALKS_A_THIRD_TIME,
    TALKS_A_FOURTH_TIME,
    REPEATS_HIMSELF,
    ANSWERS,
};

struct OrskWork : Walker<PARTS> {
    // Kept apart from the model's own flags, because those are written anew whenever his body is
    // shown or hidden.
    bool showsMongoose;
};

// Row 1 is the second entry of gActor260400OrskFenwrightTasks, so the rows there must not change
// places.
constexpr AttachedPart _gMongoose[] = {{.row = 1, .joint = PERSON_RIGHT_HAND, .depth = 0}};

// Shows or hides his body first, and then hides the gun again unless he is meant to show it.
// Without that second step, showing him could bring out a gun that no script has asked for.
s32 _setDrawFlags(Task* task, u32 flags) {
    walkerSetDrawFlags(task, flags);
    const Task* const mongoose = attachedPartOn(task, PERSON_RIGHT_HAND);
    if (mongoose && !workOf<OrskWork>(task).showsMongoose) {
        mongoose->extra.tmd->flags = TMD_HIDDEN | TMD_NO_BUFFER;
    }
    return 0;
}

/// She may have it already.
s32 _obey(Task* task, const ActorCommand& command) {
    // Commands 1 and 2 are about the gun, and the others go to walkerTurn(). So does command 1
    // when she can carry no more of them, and then the gun stays as it was. The choice is written
    // to his work even if no gun is attached, and _setDrawFlags() goes by it later.
    constexpr u16 SHOW_MONGOOSE = 1, HIDE_MONGOOSE = 2;
    bool& isShown = workOf<OrskWork>(task).showsMongoose;
    if (command.command == SHOW_MONGOOSE && !inventoryIsItemLimitReached(INVENTORY_ITEM_MONGOOSE)) {
        isShown = true;
    } else if (command.command == HIDE_MONGOOSE) {
        isShown = false;
    } else {
        return walkerTurn(task, command);
    }
    if (const Task* const mongoose = attachedPartOn(task, PERSON_RIGHT_HAND)) {
        mongoose->extra.tmd->flags = isShown ? 0 : TMD_HIDDEN | TMD_NO_BUFFER;
        if (isShown) { // what was hidden as the room began has none
            tmdAllocPrimitiveBuffer(mongoose->extra.tmd);
        }
    }
    return 0;
}

constexpr auto _gMessages = messageTable({{ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_setDrawFlags>},
                                          {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>}},
                                         WALKER_ANSWERS);
/// He never walks.
constexpr WalkerSpec _gOrsk = {
    .clips = _gClips,
    .parts = _gMongoose,
    .partTasks = gActor260400OrskFenwrightTasks,
    .messages = _gMessages,
    .shade = 192,
};

// --- The talks

CY_CLIP("actor_260400", _gShelter1fHeliportPlayerOrskMongooseClip, KESRA_PARTS);
CY_CLIP("actor_260400", _gKesraLetHerGoClip, KESRA_PARTS);
CY_CLIP("actor_260400", _gShelter1fHeliportPlayerOrskOpeningTalkClip, KESRA_PARTS);
CY_CLIP("actor_260400", _gKesraConverseClip, KESRA_PARTS);
CY_CLIP("actor_260400", _gShelter1fHeliportPlayerOrskFourthTalkClip, KESRA_PARTS);
CY_CLIP("actor_260400", CY_actors_actor_260400_actor_260400_gKesraStandClip, KESRA_PARTS);
CY_CLIP("actor_260400", CY_actors_actor_260400_actor_260400_gKesraOnMyWayClip, KESRA_PARTS);
// The first entry is clip 47, and the others follow on from it. The three nulls hold the places of
// 50 to 52, so that _gKesraConverseClip comes out as 53. Taking them out would shift each clip
// after them.
AnimationSet* const _gPlayerClips[] = {
    &_gShelter1fHeliportPlayerOrskMongooseClip,
    &_gKesraLetHerGoClip,
    &_gShelter1fHeliportPlayerOrskOpeningTalkClip,
    nullptr,
    nullptr,
    nullptr,
    &_gKesraConverseClip,
    &_gShelter1fHeliportPlayerOrskFourthTalkClip,
    &CY_actors_actor_260400_actor_260400_gKesraStandClip,
    &CY_actors_actor_260400_actor_260400_gKesraOnMyWayClip,
};
// The talks hand this over with scriptAddClips() before they play any of her clips from 47 on.
constexpr AnimationBankCopyRequest _gHers = scriptClipBank(_gPlayerClips);
// These numbers must agree with the places in _gPlayerClips: 47 plus the index, so index 8 is
// SHE_STANDS, 55.
enum PlayerClip : s32 {
    SHE_TAKES_MONGOOSE = 47,
    SHE_PROTESTS,
    SHE_TALKS,
    SHE_CONVERSES = 53,
    SHE_ANSWERS,
    SHE_STANDS,
    SHE_GOES,
};

// The scripts use these numbers to name the actors, and actor260400RestoreHeliportPlacement()
// finds him by the same one. They depend on the order in which the room places its actors.
constexpr s32 ORSK = 0, SOLDIER = 1; // their placements

// A position and then a rotation, with 4096 to a full turn: -2048 turns him right round to face
// her, and -2161 is 113 more, about ten degrees. The farther and nearer places differ from his own
// only in depth and yaw.
constexpr ActorTransform _gOrsksPlace = {{860, 0, 6730, 0}, {0, -2048, 0, 0}},
                         _gOrskFarther = {{860, 0, 6910, 0}, {0, -2161, 0, 0}},
                         _gOrskNearer = {{860, 0, 6640, 0}, {0, -2275, 0, 0}};
// She stands at a smaller depth than he does and looks towards him, so her yaw stays near 0.
// _gPlayersPlace is where both endings of the first talk leave her.
constexpr ActorTransform _gPlayerComes = {{920, 0, 6000, 0}, {0, -113, 0, 0}},
                         _gPlayerBesideHim = {{1010, 0, 5840, 0}, {0, -113, 0, 0}},
                         _gPlayerFarther = {{1210, 0, 5610, 0}, {0, -227, 0, 0}},
                         _gPlayersPlace = {{860, 0, 6180, 0}, {}};

// His clips all start as a pose, without a blend from the one before.
constexpr EvsCommand _he(OrskClip clip) {
    return scriptActorPlays(ORSK, scriptPose(clip));
}
constexpr EvsCommand _she(PlayerClip clip) {
    // Clips from SHE_ANSWERS on go through scriptClip(), which blends, and those before it are set
    // as a pose. So SHE_CONVERSES, 53, cuts in, while SHE_STANDS, 55, is blended. A clip added at
    // the end of the enum would blend too.
    return scriptPlayerPlays(clip >= SHE_ANSWERS ? scriptClip(clip) : scriptPose(clip));
}
/// The camera sees one of them at a time.
#define ONLY_HIM scriptHideBriefly(PLAYER), scriptShowActor(ORSK)
// Like ONLY_HIM, this is two commands with a comma between them, so it can stand only in a list of
// commands. Each of the two shows one person as it hides the other, so they can follow one another
// in any order.
#define ONLY_HER scriptHideActor(ORSK), scriptShow(PLAYER)

// clang-format off
EvsCommand _gFirstTalk[] = {
    scriptSkipKeepsSound(), scriptCaptionFile(1, 832, 0), scriptCaptions(1), sheIdles(), scriptPause(),
    scriptLight(100), scriptAddClips(PLAYER, &_gHers), scriptAt(PLAYER, &_gPlayerComes),
    scriptActorAt(ORSK, &_gOrsksPlace), scriptHideActor(SOLDIER), ONLY_HIM, _she(SHE_STANDS),
    scriptHideWeapons(SCRIPT_PLAYERS), _he(BEGINS), scriptPause(),

    scriptShow(PLAYER), scriptAt(PLAYER, &_gPlayerComes), scriptActorAt(ORSK, &_gOrskFarther),
    _she(SHE_CONVERSES), scriptWait(62), _she(SHE_STANDS), scriptPause(), _he(ANSWERS), scriptPause(),
    scriptCommand(ORSK, &gScriptCommand<4, 38, 1>), scriptAt(PLAYER, &_gPlayerBesideHim),
    scriptActorAt(ORSK, &_gOrskNearer), _he(SHOWS_MONGOOSE), _she(SHE_TAKES_MONGOOSE), scriptPause(),
    scriptCommand(ORSK, &gScriptCommand<4, 38, 2>), scriptAt(PLAYER, &_gPlayerFarther),
    scriptHideActor(ORSK), _she(SHE_PROTESTS), scriptWait(65), _she(SHE_STANDS), scriptPause(),

    scriptActorAt(ORSK, &_gOrsksPlace), ONLY_HIM, _he(RESTS), scriptPause(), _he(TELLS), scriptPause(),
    _he(BEGINS_TO_TALK), scriptPause(), _he(TALKS), scriptPause(),
    scriptAt(PLAYER, &_gPlayerFarther), ONLY_HER, _she(SHE_TALKS), scriptWait(72), _she(SHE_STANDS),
    scriptPause(), scriptActorAt(ORSK, &_gOrsksPlace), ONLY_HIM, _he(TELLS_MORE), scriptPause(), _he(ENDS),
    scriptPause(), ONLY_HER, _she(SHE_CONVERSES), scriptWait(62), _she(SHE_STANDS), scriptPause(),

    scriptRestoreWeapons(SCRIPT_PLAYERS), scriptView(4), scriptLightBack(),
    scriptActorAt(ORSK, &_gOrsksPlace), scriptShowActor(ORSK), _he(RESTS),
    scriptAt(PLAYER, &_gPlayersPlace), scriptShow(PLAYER), sheIdles(),
    scriptShowActor(SOLDIER), scriptWait(3), scriptCaptionFileBack(), scriptLetGo(),
    scriptEnd(),
};
// Has to leave everything as the full talk does: the view, the light, the weapons, the clips, both
// places and the soldier. It also takes the gun away with command 2, as the skip may come while he
// is holding it out. All of this happens between scriptBlack() and scriptBlackBack(), so nobody is
// seen to jump. The last caption command comes after the caption file is put back, and so it
// counts in that file.
EvsCommand _gFirstTalkSkipped[] = {
    scriptBlack(), scriptWait(8), scriptCleanUp(), scriptView(4), scriptRestoreWeapons(SCRIPT_PLAYERS),
    scriptLightBack(), sheIdles(), scriptShowActor(ORSK),
    scriptActorAt(ORSK, &_gOrsksPlace), _he(RESTS), scriptAt(PLAYER, &_gPlayersPlace), scriptShow(PLAYER),
    scriptShowActor(SOLDIER), scriptCommand(ORSK, &gScriptCommand<4, 38, 2>),
    scriptBlackBack(), scriptWait(8), scriptCaptionFileBack(), scriptWait(1), scriptCaptions(1),
    scriptLetGo(), scriptEnd(),
};
/// As long as something that he gave her still lies there.
EvsCommand _gGiftReminder[] = {
    scriptAddClips(PLAYER, &_gHers), scriptCaptions(26), sheGoesIdle(),
    _he(BEGINS_TO_TALK), scriptPause(), _he(TALKS), scriptWait(25), _he(RESTS), scriptLetGo(), scriptEnd(),
};
// The later talks do not change the caption file, so their numbers 6 to 9 belong to the one that
// the first talk puts back. She sets off while he is still talking, and he is back at rest before
// she is let go.
EvsCommand _gSecondTalk[] = {
    scriptAddClips(PLAYER, &_gHers), scriptCaptions(6), _she(SHE_STANDS), _he(BEGINS_TO_TALK), scriptPause(),
    _she(SHE_GOES), _he(TALKS), scriptWait(25), _he(RESTS), scriptPause(), scriptWait(3), scriptLetGo(),
    scriptEnd(),
};
// BEGINS_TO_TALK gets 40 frames before TALKS takes over, and then comes the clip that belongs to
// this talk alone. He rests before she answers, so that he is not left in the last pose of his
// speech.
EvsCommand _gThirdTalk[] = {
    scriptAddClips(PLAYER, &_gHers), scriptCaptions(7), _she(SHE_STANDS), _he(BEGINS_TO_TALK), scriptWait(40),
    _he(TALKS), scriptPause(), _he(TALKS_A_THIRD_TIME), scriptPause(), _he(RESTS), _she(SHE_CONVERSES),
    scriptPause(), scriptWait(3), scriptLetGo(), scriptEnd(),
};
// Built like the third talk, but he gets to TALKS after 30 frames, and her answer is a clip that
// blends in.
EvsCommand _gFourthTalk[] = {
    scriptAddClips(PLAYER, &_gHers), scriptCaptions(8), _she(SHE_STANDS), _he(BEGINS_TO_TALK), scriptWait(30),
    _he(TALKS), scriptPause(), _he(TALKS_A_FOURTH_TIME), scriptPause(), _he(RESTS), _she(SHE_ANSWERS),
    scriptPause(), scriptWait(3), scriptLetGo(), scriptEnd(),
};
// The same talk each time he is asked from here on, so it must leave him as it found him: at rest,
// with her free to go.
EvsCommand _gLastTalk[] = {
    scriptAddClips(PLAYER, &_gHers), scriptCaptions(9), sheGoesIdle(),
    _he(REPEATS_HIMSELF), scriptPause(), _he(RESTS), scriptWait(3), scriptLetGo(), scriptEnd(),
};
// clang-format on

constexpr TalkScript _gTalks[] = {
    {_gFirstTalk, _gFirstTalkSkipped}, {_gSecondTalk}, {_gThirdTalk}, {_gFourthTalk}, {_gLastTalk},
};

} // namespace

// While progress is at 1 and one of the two gifts still lies there, he only reminds her. That way
// returns before talkGoOn(), so the second talk is still to come. If object 4 is gone but 5 is
// left, the second round of the loop finds it. Once both are taken, or at any other progress, the
// talks go on.
void actor260400StartHeliportConversation() {
    constexpr s32 GIFTS[] = {4, 5}, LIES_THERE = 1;
    for (const s32 gift : GIFTS) {
        if (gameFlagGetNibble(GAME_FLAG_HELIPORT_TALK_PROGRESS) == 1 &&
            areaGetCurrentObjectState(gift) == LIES_THERE) {
            evsStartScript(_gGiftReminder, EVENT_SCRIPT_HUD_HIDE_RESTORE);
            return;
        }
    }
    talkGoOn(GAME_FLAG_HELIPORT_TALK_PROGRESS, _gTalks);
}

// Puts him where the first talk leaves him, for when the room is set up without that talk being
// played. Nothing happens if he is not in the room.
void actor260400RestoreHeliportPlacement() {
    if (Task* const orsk = sceneFindPlacedActor(ORSK)) {
        walkerPlace(orsk, _gOrsksPlace);
    }
}

// The order matters: row 0 is the man himself and row 1 is the gun, which _gMongoose names by its
// number. The end row has to stay last.
TaskDesc gActor260400OrskFenwrightTasks[] = {
    taskRowWithModel(TASK_PRIORITY_PROP, walkerTask<OrskWork, _gOrsk>, &_gOrskHurtBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartStay, &_gOrskHurtMongoose),
    TASK_ROW_END,
};
