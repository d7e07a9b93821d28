// Scenes whose commands the disc has. It tells what happens when; the code knows what each command brings
// along, for pointers never come from the disc:
//
//     ROOM_SCRIPT("saltreach_cellar", _gCellarMeetingScript, 23,
//                 {1, &_gCellarKesraStandsRequest}, {6, &_gCellarRatPlacement}, {9, _cellarShutHatch});
//
//     evsStartScriptWithSkip(_gCellarMeetingScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gCellarSkipScript);
//
// A command has its number from 0 on. Without the disc's data a script ends at once.
#pragma once

#include "gameplay/areas/room_records.h"
#include "gameplay/scripts/script.h"

#include <initializer_list>

/// Functions, scenes and other scripts are a command's first operand; what shakes the pad are the first two.
/// What a message carries are the last two.
struct ScriptPointer {
    s32 command;
    EvsOperand first, second, message, messageSecond;

    template <typename Result, typename... Arguments>
    constexpr ScriptPointer(s32 number, Result (*function)(Arguments...))
        : command(number), first(function) {}
    constexpr ScriptPointer(s32 number, EvsSceneKey* scene) : command(number), first(scene) {}
    constexpr ScriptPointer(s32 number, EvsCommand* script) : command(number), first(script) {}
    constexpr ScriptPointer(s32 number, PadScriptCmd* shakes, PadScriptVibrationSegment* segments)
        : command(number), first(shakes), second(segments) {}
    template <typename Record>
    constexpr ScriptPointer(s32 number, Record* record, EvsOperand other = {})
        : command(number), message(record), messageSecond(other) {}
};

template <s32 COMMANDS> struct RoomScript {
    EvsCommand commands[COMMANDS];

    constexpr RoomScript(std::initializer_list<ScriptPointer> pointers) : commands() {
        for (EvsCommand& command : commands) {
            command.opcode = EVENT_SCRIPT_OPCODE_END;
        }
        for (const ScriptPointer& pointer : pointers) {
            commands[pointer.command] = {EVENT_SCRIPT_OPCODE_END, pointer.first,        pointer.second, {},
                                         pointer.message,         pointer.messageSecond};
        }
    }
    constexpr operator EvsCommand*() { return commands; }
};

#define ROOM_SCRIPT(module, name, count, ...)                                                                \
    constinit RoomScript<count> name = {__VA_ARGS__};                                                        \
    CY_ROW("cy_assets", CyAssetBinding) = roomTableBinding("room/" module "/" #name, name.commands)
