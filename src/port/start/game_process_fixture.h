// The whole program in a process of its own, played and watched through its debug server. It stands still
// between what it is told to do, so the same steps always lead to the same picture.
#pragma once

#include "vantic/types.h"

#include <string>
#include <sys/types.h>
#include <vector>

class GameProcess {
public:
    /// Starts from the image `disc`; settings, saves, log and crash reports go into `folder`.
    GameProcess(const std::string& disc, const std::string& folder);
    ~GameProcess();
    GameProcess(const GameProcess&) = delete;
    GameProcess& operator=(const GameProcess&) = delete;

    /// Holds buttons, such as "up,cross", for that many vertical blanks. Without a window they take no time.
    void hold(const std::string& buttons, s32 blanks) const;
    void wait(s32 blanks) const { hold("", blanks); }
    /// Lets it play on for that long without waiting: it may end by itself meanwhile.
    void release(s32 blanks) const;
    /// Presses buttons and gives the game time to act on them.
    void press(const std::string& buttons) const;
    /// What the game shows: three bytes a pixel.
    std::vector<u8> picture() const;

    /// Ends the process with a signal; gives what waitpid() says.
    s32 end(s32 signal);

private:
    s64 _frames() const;
    std::string _request(const std::string& path, bool isPost) const;

    s32 mPort;
    pid_t mProcess;
};
