// A pack server on this machine, for tests.
#pragma once

#include "vantic/types.h"

#include <map>
#include <string>
#include <thread>
#include <vector>

class PackServer {
public:
    PackServer();
    ~PackServer();

    std::string address() const { return "http://127.0.0.1:" + std::to_string(mPort); }

    // To be touched only while no client is at work.
    std::map<std::string, std::string> documents; // by path
    std::vector<std::string> requests;            // whole, in their order

    /// The second half of this document comes a byte at a time.
    std::string slowPath;

private:
    void _serve();
    void _answer(s32 client);

    s32 mSocket;
    u16 mPort;
    std::thread mThread;
};
