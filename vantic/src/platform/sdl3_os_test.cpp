/*
 * Checks bells, the log and the environment against real SDL, without a window or a GPU. The log
 * test puts its own output function in place of SDL's and gives the old one back at the end.
 */
#include "vantic/os.h"

#include <SDL3/SDL.h>
#include <gtest/gtest.h>
#include <string>

TEST(Os, ABellHoldsOneRing) {
    VanticBell* bell = Vantic_OsBellCreate();
    for (s32 ring = 0; ring < 3; ring++) {
        Vantic_OsBellRing(bell);
    }
    // This takes the one ring that was kept. Had all three counted, the next wait would return at
    // once.
    Vantic_OsBellWait(bell, VANTIC_WAIT_FOREVER);
    u64 start = Vantic_OsNowUs();
    Vantic_OsBellWait(bell, 1500);
    EXPECT_GE(Vantic_OsNowUs() - start, 1500u);
    SDL_DestroySemaphore(reinterpret_cast<SDL_Semaphore*>(bell));
}

TEST(Os, TheLogNamesItsSourceAndCutsLongMessages) {
    // Static, because SDL takes a plain function pointer, and a lambda becomes one only if it
    // captures nothing.
    static std::string logged;
    logged.clear();
    SDL_LogOutputFunction before;
    void* data;
    SDL_GetLogOutputFunction(&before, &data);
    SDL_SetLogOutputFunction([](void*, int, SDL_LogPriority, const char* text) { logged += text; }, nullptr);

    // Level 7 is past the end of the table, so the message is dropped.
    vantic_log(7, "source", 1, "function", "nothing");
    EXPECT_EQ(logged, "");
    vantic_log(VANTIC_DEBUG, "source", 12, "function", "%d lives", 3);
    EXPECT_EQ(logged, "[D][source:12][function] 3 lives");
    logged.clear();
    vantic_log(VANTIC_ERROR, "s", 1, "f", "%s", std::string(2000, 'x').c_str());
    EXPECT_EQ(logged, "[E][s:1][f] " + std::string(1023, 'x'));

    SDL_SetLogOutputFunction(before, data);
}

TEST(Os, TheEnvironmentShowsLaterChanges) {
    envSet("VANTIC_TEST_VALUE", "1");
    EXPECT_STREQ(envGet("VANTIC_TEST_VALUE"), "1");
    envSet("VANTIC_TEST_VALUE", "2");
    EXPECT_STREQ(envGet("VANTIC_TEST_VALUE"), "2");
}
