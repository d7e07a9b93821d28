/*
 * Checks when keptFilm() takes photographs and when it finds them, by counting how often it asks
 * for a shot.
 */
#include "discmake/content/rooms/kit/views/kept_views.h"

#include "discmake/content/rooms/kit/room_plan.h"

#include <atomic>
#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

namespace {

TEST(KeptFilmTest, IsTakenAnewWhereItsCameraLooksElsewhere) {
    // The process number keeps test runs at the same time out of each other's folder.
    const std::string name = "kept_film_test_" + std::to_string(getpid());
    const auto scene = std::make_shared<Scene>(
        std::vector<SceneSolid>{{.half = {300, 300, 300}}},
        std::vector<SceneLamp>{{{900, -900, -900}, {1, 1, 1}, 2000, 6000}}, Light{0.2f, 0.2f, 0.2f});
    // Atomic, since keptFilm() asks from several threads.
    std::atomic<s32> asked = 0;
    const auto film = [&](float aside) {
        asked = 0;
        return keptFilm(name, 3, [&, aside](size_t picture) {
            asked++;
            // Pictures 0 and 1 share a camera, so only 0 and 2 are taken; `aside` turns the last
            // one alone.
            const Point at = {picture == 2 ? aside : 0, 0, 0};
            return FilmShot{scene, roomCamera({.number = 1, .from = {0, -200, -2000}, .at = at})};
        });
    };
    const PictureBytes before = film(100);
    EXPECT_EQ(before[0], before[1]);
    EXPECT_NE(before[1], before[2]);
    EXPECT_EQ(asked, 3 + 2) << "for the key, and for each picture that isn't there yet";
    EXPECT_EQ(film(100), before);
    EXPECT_EQ(asked, 3) << "all are there";
    // The same name with another key must not give the old film.
    EXPECT_NE(film(200)[2], before[2]);
    std::filesystem::remove_all(keptFolder(name));
}

} // namespace
