/*
 * Runs a blocking routine on a worker thread while a spinner is drawn, then closes the form and
 * passes the outcome on. Init starts the worker, which fills resultData_ in Run and stores the
 * final threadState_ last. Update polls that state and alone touches the form stack, so it reads
 * the data only once the worker has finished with it.
 */
#include "game/store/service/HttpForm.h"

#include "framework/app/IApplication.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "framework/service/Http.h"
#include "framework/service/client/Attempt.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/store/service/StoreScreens.h"
#include "game/subforms/SubForm.h"

namespace {

// In the framework's own set
constexpr int SPINNER_PLATE = 1, SPINNER_WHEEL = 2;

void DrawSpinner(Graphics& g, int x, int y, int frame) {
  ResourceManager& set = *IApplication::GetResource();
  const MatrixGuard halfSize(g, Matrix::Scale(0.5f, 0.5f));
  set.DrawSeb(g, x, y, SPINNER_PLATE);
  // The wheel moves on by 30 degrees every two frames, a full turn in 24: frame 7 gives 7 / 2 = 3
  // and so 90 degrees.
  const MatrixGuard turned(g, Matrix::Rotate(frame / 2 % 12 * 30));
  set.DrawSeb(g, x, y, SPINNER_WHEEL);
}

}  // namespace

HttpForm::HttpForm(HttpMethod connectMethod, HttpMethod resultMethod)
    : MyFormBase(FORMID_HTTP), connectMethod_(std::move(connectMethod)), resultMethod_(std::move(resultMethod)) {}

bool HttpForm::Init() {
  MyFormBase::Init();
  resultData_ = {};
  // Set before the thread starts, or it could overwrite the outcome of a routine that ends at
  // once.
  threadState_ = THSTATE_RUN;
  JThread(std::static_pointer_cast<HttpForm>(shared_from_this())).Start();
  SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
  return true;
}

void HttpForm::Run() {
  try {
    // A null routine counts as a success with no data.
    if (connectMethod_) connectMethod_(*this, resultData_);
    resultData_.Succeed = true;
  } catch (const ThreadAbortException&) {
    throw;
  } catch (const std::exception& failure) {
    Log::Info("HttpForm", failure);
    resultData_.Error = Http::PopErrorText();
    resultData_.Exception = std::current_exception();
  }
  threadState_ = resultData_.Succeed ? THSTATE_SUCCESS : THSTATE_FAILURE;
}

bool HttpForm::Update() {
  if (threadState_ == THSTATE_NONE || threadState_ == THSTATE_RUN) return true;
  // The exchange takes the outcome exactly once: later passes find THSTATE_NONE and return above.
  const bool hasFailed = threadState_.exchange(THSTATE_NONE) == THSTATE_FAILURE;
  Pop();
  if (hasFailed) Log::Info(resultData_.Error);
  // With ProcessError off, the second routine gets failures too and has to look at Succeed.
  if (hasFailed && ProcessError) return formMan_->Push(SubForm::MakeDialog(resultData_.Error));
  if (resultMethod_) resultMethod_(*this, resultData_);
  return true;
}

void HttpForm::Draw(Graphics& g) {
  MyFormBase::Draw(g);
  if (threadState_ != THSTATE_NONE) DrawConnect(g);
}

void HttpForm::DrawConnect(Graphics& g) {
  service::Attempt("HttpForm", [&] {
    const std::string text = "Transmission";
    const GameView& view = *GameView::GetInstance();
    const int x = view.GetGameWidth() / 2, y = view.GetGameHeight() / 2, frame = IApplication::TotalFrames();
    const AbsoluteOriginGuard origin(g, 0, 0);
    DrawSpinner(g, x, y, frame);
    const FontGuard font(g, 10);
    g.SetColor(Graphics::WHITE);
    g.DrawString(text + StoreScreens::WaitingDots(frame), x - g.StringWidth(text) / 2 - 7, y - 42);
  });
}
