#include "game/store/bonus/MyOfferWall.h"
#include "game/store/bonus/OfferWallForm.h"
#include "game/store/service/ConnectForm.h"
#include "game/store/service/HttpForm.h"
#include "robot/Scene.h"

namespace {

void EndConnection(Robot& robot) {
  ConnectForm::close_ = true;
  robot.WaitUntil([&] { return robot.Top()->GetId() < ConnectForm::FORMID_CONNECT; });
}

void OpenEndlessRequest(Robot& robot) {
  const auto request = [](HttpForm&, HttpForm::ResultData&) {
    while (!ConnectForm::close_) JThread::Sleep(10);
  };
  robot.Open(New<HttpForm>(request, nullptr));
}

void OpenEarnedCoins(Robot& robot) {
  MyOfferWall::GetInstance()->AddBalance(7);
  robot.WaitFor<OfferWallForm>();
  robot.Step(50);
}

}  // namespace

static const Scenes STORE_SCENES{
    {"connecting", Companies::New, [](Robot& robot) { robot.Open(New<ConnectForm>()); }, EndConnection},
    {"transmission", Companies::New, OpenEndlessRequest, EndConnection},
    {"earned-coins", Companies::New, OpenEarnedCoins},
};
