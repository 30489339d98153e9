#include "robot/Scene.h"

static const Scenes PLAY_SCENES{
    {"title", nullptr, [](Robot& robot) { robot.GoToTitle(), robot.Step(20); }, [](Robot&) {}},
    {"office", Companies::New, [](Robot& robot) { robot.Step(100); }},
};
