// A room that speaks: a caption file in the console's memory, and what the player sees of it.
#pragma once

#include "discmake/content/texts/caption_file.h"
#include "main/frame/frame_fixture.h"
#include "main/pads/pad.h"
#include "main/tasks/messages.h"

#include <string>

class CaptionTest : public FrameTest {
protected:
    CaptionTest();
    ~CaptionTest() override;

    /// Loads the texts and starts the task of the session's caption slot.
    void load(const std::vector<CaptionCommand>& commands);
    void press(u16 buttons);
    /// Steps until the text stands still, and gives it; lines end with "/".
    std::string read();
    /// Of the last step.
    std::string shownText() const;

    /// Puts a task into one of the session's slots that answers by the table.
    Task* answerIn(GameTaskSlot slot, const TaskMessageEntry* messages);
};
