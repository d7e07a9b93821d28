// Tobrin lies hurt at the water tank by night. Kesra brings him ice, bag by bag, until he can give her a key.
#include "actors/town_scenes.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "shared/figures/person_parts.h"
#include "shared/figures/walker.h"

namespace {

constexpr s32 PARTS = 20;
CY_MODEL("actor_146300", _gTobrinBody, PARTS);
CY_MODEL("actor_146300", _gTobrinGlasses, 1);
CLIP_LIST(_gClips, "actor_146300", PARTS, //
          _gTobrinWaterTankStirClip, _gTobrinWaterTankSlumpClip, _gTobrinWaterTankReassureClip,
          _gTobrinWaterTankTalkClip, _gTobrinWaterTankListenClip, // 5
          _gTobrinWaterTankGiveKeyStartClip, _gTobrinWaterTankGiveKeyClip, _gTobrinWaterTankGiveKeyEndClip,
          _gTobrinWaterTankExplainKeyClip,
          _gTobrinWaterTankPassOutClip, // 10
          _gTobrinWaterTankLieUnconsciousClip, _gTobrinWaterTankWaitForIceClip, _gTobrinWaterTankProtestClip,
          _gTobrinWaterTankRestClip, _gTobrinWaterTankReplyClip, // 15
          _gTobrinWaterTankPointClip);
// Clip numbers count from 1 in the order of _gClips, so inserting a clip there shifts them. Number
// 11, the clip in which he lies unconscious, has no name here: no script asks for it, and _gTobrin
// gives it by number as the first clip.
enum TobrinClip : s32 {
    STIRS = 1,
    SLUMPS,
    REASSURES_HER,
    TALKS,
    LISTENS,
    REACHES_FOR_KEY,
    GIVES_KEY,
    HAS_GIVEN_KEY,
    EXPLAINS_KEY,
    PASSES_OUT,
    WAITS_FOR_ICE = 12,
    PROTESTS,
    RESTS,
    REPLIES,
};

constexpr AttachedPart _gGlasses[] = {{.row = 1, .joint = PERSON_HEAD, .depth = 0, .isShown = true}};
constexpr auto _gMessages = messageTable({
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<walkerPlay>},
    {ACTOR_MESSAGE_PLACE, onMessage<walkerPlace>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<walkerSetDrawFlags>},
});
constexpr WalkerSpec _gTobrin = {
    .clips = _gClips,
    .parts = _gGlasses,
    .partTasks = gActor146300FigureTasks,
    .messages = _gMessages,
    .firstClip = 11,
    .shade = WALKER_WITHOUT_SHADOW,
};

// --- What he and she say

constexpr s32 TOBRIN = 0; // his placement
// The script of the third bag and actor146300RestoreHandoverPose both put him here, so the two
// have to share one position.
constexpr ActorTransform _gWithAllIce = {{950, -12000, -1750, 0}, {0, 2048, 0, 0}};

constexpr EvsCommand _he(TobrinClip clip) {
    return scriptActorPlays(TOBRIN, scriptClip(clip));
}

// clang-format off
EvsCommand _gTakesIce[] = {
    _he(STIRS), scriptPause(), _he(WAITS_FOR_ICE), scriptWait(20), scriptEnd(),
};
/// He passes out again, or hears her.
void _answerHer() {
    constexpr s32 SHE_LEAVES_HIM = 1;
    // The choice is read when the script reaches this step, after the pause behind PROTESTS, and
    // not when the script is started. Key 1 makes him pass out, any other makes him listen; with
    // no figure placed nothing is played.
    if (Task* const tobrin = sceneFindPlacedActor(TOBRIN)) {
        walkerPlay(tobrin, *scriptClip(capGetVariantKey() == SHE_LEAVES_HIM ? PASSES_OUT : LISTENS));
    }
}
EvsCommand _gAsksHer[] = {
    _he(PROTESTS), scriptPause(), scriptRun(_answerHer), scriptWait(20), scriptEnd(),
};
/// Without a word: there is no caption that it could wait for.
EvsCommand _gTakesLastIce[] = {
    _he(STIRS), scriptWait(60), _he(REASSURES_HER), scriptWait(20),
    scriptActorAt(TOBRIN, &_gWithAllIce), _he(RESTS), scriptEnd(),
};
EvsCommand _gGivesKey[] = {
    _he(TALKS), scriptPause(), _he(REACHES_FOR_KEY), scriptPause(), _he(GIVES_KEY), scriptPause(),
    _he(HAS_GIVEN_KEY), scriptPause(), _he(EXPLAINS_KEY), scriptPause(), _he(RESTS), scriptEnd(),
};
// Loads its captions itself, which is why _begin starts it directly and _play has no row for it.
EvsCommand _gLastTalk[] = {
    scriptCaptions(22), _he(REPLIES), scriptPause(), _he(RESTS), scriptLetGo(), scriptEnd(),
};
// clang-format on

// --- The ice

enum Handover : s32 { WANTS_FIRST = 2, WANTS_SECOND, WANTS_THIRD, HAS_ALL };
constexpr s32 ITEM_ICE_BAG = 25;
constexpr s32 CAPTION_NO_ICE = 18;
constexpr s32 FIRST_TALK = 19; // of the captions; one each bag

// A first or second bag takes the task through 0, 10, 20 and 1, the third through 0, 30, 40 and 1.
// Nothing here sets HANDOVER_BEGINS, so a spawned task has to start with state 0.
enum HandoverState : s32 {
    HANDOVER_BEGINS = 0,
    HANDOVER_ENDS = 1,
    BAG_IS_TAKEN = 10,
    SHE_CHOOSES = 20,
    LAST_BAG_IS_TAKEN = 30,
    HE_GIVES_KEY = 40,
};

/// Whether she has heard what he says after the bag of this number; things of the stage remember it.
bool _hasHeard(s32 handover) {
    // Counts 3, 4 and 5 use the things 31, 32 and 33, as in 31 + 5 - 3 = 33. Callers must leave
    // out WANTS_FIRST, which would give 30, a thing outside this row.
    constexpr s32 FIRST_THING = 31;
    return areaGetCurrentObjectState(FIRST_THING + handover - WANTS_SECOND) == AREA_OBJECT_PRESENT;
}

HandoverState _begin(s32 handover) {
    inventoryMeltIceBagIfExpired();
    // Outside 2 to 5 no bag is spent and nothing is said, but the task still passes through
    // HANDOVER_ENDS and gives control back.
    if (handover < WANTS_FIRST || handover > HAS_ALL) {
        return HANDOVER_ENDS;
    }
    // With HAS_ALL she keeps a further bag, which also stops the count at 5.
    if (handover != HAS_ALL && inventoryHasCollectedBit(ITEM_ICE_BAG)) {
        // Bag and count change together before any script starts, and _play relies on the count
        // being raised already.
        inventoryClearCollectedBit(ITEM_ICE_BAG);
        gameFlagSetNibble(GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS, handover + 1);
        // The variable still holds the old count: the third bag comes in with 4, is stored as 5
        // and leads to LAST_BAG_IS_TAKEN.
        return handover == WANTS_THIRD ? LAST_BAG_IS_TAKEN : BAG_IS_TAKEN;
    }
    if (handover != WANTS_FIRST && _hasHeard(handover)) {
        return handover == HAS_ALL ? HE_GIVES_KEY : SHE_CHOOSES;
    }
    if (handover == HAS_ALL) {
        evsStartScript(_gLastTalk, EVENT_SCRIPT_HUD_KEEP);
    } else {
        capRunCommand(CAPTION_NO_ICE, 0);
    }
    return HANDOVER_ENDS;
}

/// Gives the state that follows when the script is over.
HandoverState _play(HandoverState state) {
    // The stored count already includes the new bag, so the first one gives 19 + 3 - 3 = 19, the
    // second 20 and the third 21. Both steps of one bag use the same number and differ in the
    // variant.
    const s32 talk = FIRST_TALK + gameFlagGetNibble(GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS) - WANTS_SECOND;
    const struct {
        HandoverState state, next;
        EvsCommand* script;
        s32 variant; // of the captions; below 0 for none
    } steps[] = {{BAG_IS_TAKEN, SHE_CHOOSES, _gTakesIce, 0},
                 {SHE_CHOOSES, HANDOVER_ENDS, _gAsksHer, 1},
                 {LAST_BAG_IS_TAKEN, HE_GIVES_KEY, _gTakesLastIce, -1},
                 {HE_GIVES_KEY, HANDOVER_ENDS, _gGivesKey, 1}};
    for (const auto& step : steps) {
        if (step.state == state) {
            if (step.variant >= 0) {
                capStartSequenceSlot(talk, 0, step.variant);
            }
            evsStartScript(step.script, EVENT_SCRIPT_HUD_KEEP);
            return step.next;
        }
    }
    return HANDOVER_ENDS;
}

// Moves on by one state a call, and only while neither a script nor captions run. This wait is
// what lets _begin and _play name the following state at the moment they start a script.
void _handoverTask(Task* task) {
    if (evsIsScriptRunning() || capIsBusy()) {
        return; // nobody is interrupted
    }
    if (task->state == HANDOVER_BEGINS) {
        capTell(CAP_CONTROL_MESSAGE_HIDE_HUD); // until the last text, whatever scripts lie between
        task->state = _begin(gameFlagGetNibble(GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS));
    } else if (task->state != HANDOVER_ENDS) {
        task->state = _play(static_cast<HandoverState>(task->state));
    } else {
        // The one place where the HUD and her control come back, so each path through _begin and
        // _play has to arrive at HANDOVER_ENDS.
        capTell(CAP_CONTROL_MESSAGE_SHOW_HUD);
        playerActorSetScriptedControl(true);
        taskKill(task);
    }
}

} // namespace

void actor146300RestoreHandoverPose() {
    const s32 handover = gameFlagGetNibble(GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS);
    Task* const tobrin = sceneFindPlacedActor(TOBRIN);
    if (!tobrin || handover < WANTS_FIRST || handover > HAS_ALL) {
        return;
    }
    const bool hasIce = inventoryHasCollectedBit(ITEM_ICE_BAG);
    if (handover == HAS_ALL || (handover == WANTS_THIRD && hasIce)) {
        walkerPlace(tobrin, _gWithAllIce);
        walkerPlay(tobrin, *scriptPose(RESTS));
        return;
    }
    // The order of the tests keeps _hasHeard to the counts 3 and 4 here: 5 has returned above, and
    // 2 has no thing of its own.
    const bool hasHeard = handover != WANTS_FIRST && !hasIce && _hasHeard(handover);
    walkerPlay(tobrin, *scriptPose(hasHeard ? LISTENS : WAITS_FOR_ICE));
}

/// Before that, when she finds him. Wherever the battle has ended, she stands beside him then.
constexpr ActorTransform _gBesideHim = {{1650, -12000, -2300, 0}, {0, 3506, 0, 0}};
constexpr s32 VIEW_AFTERWARDS = 2;
// clang-format off
EvsCommand gActor146300WaterTankEventScript[] = {
    scriptNoEffects(), scriptCaptions(16), scriptFadeOut(1), scriptHideWeapons(SCRIPT_PLAYERS), scriptPause(),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gBesideHim), sheIdles(),
    scriptFadeBack(30), _he(STIRS), scriptPause(), _he(SLUMPS), scriptPause(), _he(TALKS), scriptPause(),
    _he(PROTESTS), scriptPause(), _he(WAITS_FOR_ICE), scriptPause(),
    scriptRestoreWeapons(SCRIPT_PLAYERS), scriptView(VIEW_AFTERWARDS), scriptLetGo(), scriptEnd(),
};
// Has to leave the room as the full script does: she stands beside him, he waits for ice, the
// weapons are back and the view is the same. A change to the end of one script belongs in the
// other too.
EvsCommand gActor146300WaterTankEventSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptNoEffects(), scriptAt(GAME_TASK_SLOT_PLAYER, &_gBesideHim),
    sheIdles(), scriptViewAnew(VIEW_AFTERWARDS), scriptCleanUp(),
    scriptRestoreWeapons(SCRIPT_PLAYERS), scriptActorPlays(TOBRIN, scriptPose(WAITS_FOR_ICE)),
    scriptBlackBack(), scriptWait(8), scriptLetGo(), scriptEnd(),
};
// clang-format on

TaskDesc gActor146300FigureTasks[] = {
    taskRowWithModel(TASK_PRIORITY_PROP, walkerTask<Walker<PARTS>, _gTobrin>, &_gTobrinBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartStay, &_gTobrinGlasses),
    TASK_ROW_END,
};
TaskDesc gActor146300IceBagHandoverTaskDesc = taskRow(TASK_PRIORITY_PROP, _handoverTask);
