// Tells the scenes whose commands the disc has (rooms/kit/scenes/disc_script.h), from beginning to end:
//
//     tellScript(room, "room/saltreach_cellar/_gCellarMeetingScript",
//                {kesraPlays(PLAYER_ANIMATION_IDLE), scriptCaptions(3), scriptPause(),
//                 actorStandsAt(RAT, {1200, 900}, 2048), actorObeys(RAT, 1), scriptPause(),
//                 calls(HATCH_SHUT), scriptTellPlayer(GAME_ACTOR_MESSAGE_END_SCRIPTED), scriptEnd()});
//
// The room's code holds what some commands bring along, and so decides in which rows these stand. The rows
// find their places by themselves: those that bring something take the code's next pointer, the others what
// is free before it. What they bring goes into the table to which the pointer leads. The disc isn't made when
// a script doesn't fit.
#pragma once

#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scripts/script_rows.h"

struct ToldCommand {
    EvsCommand command;
    bool bringsSomething = false;
    std::vector<u8> brought = {}, alsoBrought = {}; // as the disc has it; empty when it is told elsewhere

    ToldCommand(const EvsCommand& plain) : command(plain) {}
};

inline ToldCommand bringing(const EvsCommand& command) {
    ToldCommand row(command);
    row.bringsSomething = true;
    return row;
}
template <typename Record> ToldCommand bringing(const EvsCommand& command, const Record& record) {
    ToldCommand row = bringing(command);
    row.brought = discRecords(std::vector{record});
    return row;
}

/// Stands where the code has a pointer that our scene does without.
inline ToldCommand leftOut() {
    return bringing({EVENT_SCRIPT_OPCODE_NONE});
}
/// The room's function, with its argument.
inline ToldCommand calls(s32 argument = 0) {
    return bringing({EVENT_SCRIPT_OPCODE_CALLBACK, nullptr, argument});
}
/// Takes as many of both as the code has places for.
inline ToldCommand shakesPad(const std::vector<PadScriptCmd>& commands,
                             const std::vector<PadScriptVibrationSegment>& segments) {
    ToldCommand row = bringing({EVENT_SCRIPT_OPCODE_START_VIBRATION});
    row.brought = discRecords(commands);
    row.alsoBrought = discRecords(segments);
    return row;
}

// --- Kesra

ActorTransform sceneStand(PlanPoint at, s32 yaw);

inline ToldCommand kesraPlays(s32 clip, s32 blendFrames = 8) {
    return bringing(scriptPlayerPlays(nullptr), scriptRequest(clip, blendFrames, false));
}
inline ToldCommand kesraStandsAt(PlanPoint at, s32 yaw) {
    return bringing(scriptTellPlayer(GAME_ACTOR_MESSAGE_PLACE), sceneStand(at, yaw));
}
/// Until EVENT_SCRIPT_OPCODE_WAIT_ACTOR_ACTION the next commands follow at once.
inline ToldCommand kesraWalksTo(PlanPoint at) {
    return bringing(scriptTellPlayer(GAME_ACTOR_MESSAGE_MOVE_TO), sceneStand(at, 0));
}
/// The room's clips for her, which follow those that she has anyway.
inline ToldCommand kesraLearns(s32 clips) {
    return bringing(scriptTellPlayer(ANIMATION_MESSAGE_COPY_BANK_EXTENSION),
                    AnimationBankCopyRequest{nullptr, clips});
}

// --- Everybody else, by the number of the placement

inline ToldCommand actorStandsAt(s32 actor, PlanPoint at, s32 yaw) {
    return bringing(scriptTellActor(actor, ACTOR_MESSAGE_PLACE), sceneStand(at, yaw));
}
inline ToldCommand actorPlays(s32 actor, s32 clip, s32 blendFrames = 8) {
    return bringing(scriptActorPlays(actor, nullptr), scriptRequest(clip, blendFrames, false));
}
inline ToldCommand actorObeys(s32 actor, const ActorCommand& command) {
    return bringing(scriptTellActor(actor, ACTOR_COMMAND_MESSAGE_APPLY), command);
}

void tellScript(RoomPlan& room, const std::string& key, const std::vector<ToldCommand>& rows);
