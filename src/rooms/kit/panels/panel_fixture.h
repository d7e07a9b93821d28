// A panel in a quiet room of our own disc, worked with the pad alone:
//
//     read({{.texts = {{.text = "Caption 0"}}}, ...}); // what its room would say
//     open(gFuseBoxTaskDesc);
//     ASSERT_TRUE(choose(-77, -80)); // there, and what the menu offers first
//     ASSERT_TRUE(leave());
#pragma once

#include "discmake/content/texts/caption_file.h"
#include "rooms/kit/panels/panel_pad_fixture.h"
#include "tour/player_fixture.h"

#include <functional>

struct TaskDesc;

class PanelTest : public PanelPad<PlayerTest> {
protected:
    PanelTest();
    ~PanelTest() override;

    /// The room's caption files, from 0 on, in place of the disc's.
    static void read(const std::vector<std::vector<CaptionCommand>>& files);
    /// As a room does: she is held, and key items go to the panel.
    void open(TaskDesc& panel);
    static bool isOpen();
    /// Of the last panel that ended by itself.
    static s32 result();

    /// By cancel, until she may walk again.
    bool leave();

    /// A hundred times in and out again: memory, menus, HUD and the others in the room are as before.
    void repeat(const std::function<void()>& play);
};
