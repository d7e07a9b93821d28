/*
 * Builds two fixed poses, lying and kneeling, each on a default pose, whose values hold for what
 * is not set here.
 */
#include "discmake/content/figures/people/heroine_falls.h"

PersonPose heroineLies(float side) {
    PersonPose pose;
    pose.hips = {0, 790, -110 * side};
    pose.hipsTurn = {86 * side, 0, 0};
    pose.head = {-8 * side, 20, 0};
    // On her back the arms lie beside her at -4; on her face they reach past her head, at 150 and
    // 130.
    pose.right = {.forward = side > 0 ? -4.0f : 150.0f, .out = 46, .bend = side > 0 ? 4.0f : 20.0f};
    pose.left = {.forward = side > 0 ? -4.0f : 130.0f, .out = 34, .bend = side > 0 ? 8.0f : 30.0f};
    pose.rightFoot = {{120, 0, 830 * side}, 90 * side, 16};
    pose.leftFoot = {{-110, 0, 800 * side}, 90 * side, 10};
    return pose;
}
PersonPose heroineKneels() {
    PersonPose pose;
    pose.hips = {0, 430, -60};
    pose.hipsTurn = {-20, 0, 0};
    pose.waist = {-16, 0, 0};
    pose.right = {.forward = 50, .out = 20, .bend = 40};
    pose.left = {.forward = 40, .out = 20, .bend = 50};
    pose.rightFoot = {{100, 0, 200}, 0, 4};
    pose.leftFoot = {{-100, 0, -420}, -70, 4};
    return pose;
}
