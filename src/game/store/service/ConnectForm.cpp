/*
 * Shows the waiting window in two ways: as a form of its own, which pops itself when close_ or
 * done is raised, or through DrawConnect, where another screen draws one shared instance. The
 * frame counter, close_ and the resource set are static, so all instances share them and Init
 * restarts the animation for each.
 */
#include "game/store/service/ConnectForm.h"

#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"
#include "game/screens/AppData.h"
#include "game/screens/Counter.h"
#include "game/store/service/NuvraText.h"
#include "game/store/service/StoreScreens.h"

ConnectForm::ConnectForm(std::shared_ptr<const std::atomic<bool>> done)
    : MyFormBase(FORMID_CONNECT), done_(std::move(done)) {}

void ConnectForm::DrawConnect(Graphics& g) {
  try {
    if (!form_) {
      form_ = New<ConnectForm>();
      form_->Init();
    }
    form_->Draw(g);
    // This instance is on no stack, so its Update is called here, and the pause in it delays the
    // caller's drawing.
    form_->Update();
  } catch (const ThreadAbortException&) {
    // The end of the program has cut the pause short.
  } catch (const std::exception& failure) {
    Log::Info("DrawConnect", failure);
  }
}

bool ConnectForm::Init() {
  MyFormBase::Init();
  if (!resConnect_) resConnect_ = StoreScreens::LoadSet("connect.dat");
  frame_ = 0;
  // A close_ raised before this point is lost; done is not cleared and still counts.
  close_ = false;
  SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
  return true;
}

bool ConnectForm::Update() {
  constexpr int pauseMillis = 50;  // leaves the processor to the worker
  MyFormBase::Update();
  CountUp(frame_);
  if (CheckUsable() && (close_ || (done_ && *done_))) return Pop();
  JThread::Sleep(pauseMillis);
  return true;
}

void ConnectForm::Draw(Graphics& g) {
  MyFormBase::Draw(g);
  const auto origin = StoreScreens::CentreWindow(g);
  const WindowLayout window = DrawWindow(g, 212, 102, "", 5, 6, 7, WNDFLAG_BOX);
  g.SetColor(30, 30, 30);
  g.DrawString(LF(",-20"), NuvraText::LT("通信中") + StoreScreens::WaitingDots(frame_),
               window[WNDRET_BOX_LEFT] + window[WNDRET_BOX_WIDTH] / 2 - 19,
               window[WNDRET_BOX_TOP] + window[WNDRET_BOX_HEIGHT] / 2 - 6, Graphics::ANCHOR_LEFT);
}
