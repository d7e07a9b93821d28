// Movies inside the room: a view's own picture, taken again and again while something in it moves.
//
//     void _raise(RoomPlan& room, s32 picture); // moves the props
//
//     std::vector<u16> _paint(s32 frame) {
//         static const RoomFilm film("bridge_rises", {.stage = STAGE_MERIDANE, .area = area::MeridaneBridge,
//         .view = 9, .pictures = 90}, _raise); return film.picture(frame);
//     }
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/views/kept_views.h"

struct RoomFilmPlace {
    u8 stage, area, view;
    s32 pictures;
};

class RoomFilm {
public:
    /// `change` gets the finished plan, as the view's picture shows it, and the picture's number from 0 on.
    RoomFilm(const std::string& name, const RoomFilmPlace& place,
             void (*change)(RoomPlan& room, s32 picture));
    /// 320 by 240 pixels. After the last one they begin anew.
    std::vector<u16> picture(s32 number) const;

private:
    PictureBytes mPictures;
};
