/*
 * Draws a row or column of small readouts. Draw picks the starting point from the screen height,
 * and each DrawInfo call paints one box at pos_ and then moves pos_ on, so the order of the calls
 * is the order on screen. Init must have stored the height first, since IsTall decides the layout
 * of each step.
 */
#include "game/play/minigames/PrintForm.h"

#include "framework/graphics/Graphics.h"
#include "framework/resources/ResourceManager.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/JRuntime.h"
#include "game/data/MyConfig.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResCom.h"

static constexpr int MEGABYTE = 1024 * 1024;

PrintForm::PrintForm() : MyFormBase(AppData::FORMID_PRINT) {}

bool PrintForm::Init() {
  MyFormBase::Init();
  screenHeight_ = MyConfig::SCREEN_HEIGHT;
  mode_ = MODE_VALUES;
  return true;
}

void PrintForm::Draw(Graphics& g) {
  MyFormBase::Draw(g);
  ++loop_;
  pos_ = IsTall() ? Vector2D(2, 240) : Vector2D(7, 85);
  if (IsTall()) g.FillRect(0, 240, 240, 20, mode_ == MODE_HIDDEN ? Graphics::BLACK : Graphics::WHITE);
  if (mode_ == MODE_HIDDEN) return;

  DrawInfo(g, formMan_->GetFps(), 21, Graphics::BLACK, "FPS");
  DrawInfo(g, JRuntime::GetRuntime().FreeMemory() / MEGABYTE, IsTall() ? 42 : 21, Graphics::BLACK, "HEAP");
  if (IsTall()) {
    DrawInfo(g, Config::drawImageCount_, 28, Graphics::BLUE, "icnt");
    // An image area of 240 x 240 pixels reads as 1000. Widening comes before the multiplication,
    // because in 32 bits an area above 2147483 would overflow.
    DrawInfo(g, std::int64_t{Config::createImageArea_} * 1000 / (240 * 240), 49, Graphics::RED, "imake");
  }
  DrawInfo(g, MyConfig::drawTime_, 21, Graphics::AQUA, "drw");
  DrawInfo(g, MyConfig::updataTime_, 21, Graphics::GRAY, "upd");
}

void PrintForm::DrawInfo(Graphics& g, std::int64_t value, int width, int color, std::string_view label) {
  constexpr int valuesFrom = 40;
  if (IsTall()) g.DrawRect(pos_.x - 1, pos_.y + 3, width + 1, 13, color);
  // Draw raises loop_ first, even while hidden, so draws 1 to 39 show labels and the 40th the
  // first values, unless the mode asks for labels.
  if (mode_ == MODE_LABELS || loop_ < valuesFrom) {
    g.DrawString(label, pos_.x + width / 2, pos_.y + 10, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE,
                 Graphics::BLACK);
  } else {
    DrawNum(g, value, pos_.x + width, pos_.y + 5);
  }
  pos_ = pos_ + (IsTall() ? Vector2D(width + 5, 0) : Vector2D(0, 9));
}

void PrintForm::DrawNum(Graphics& g, std::int64_t value, int right, int y) {
  constexpr int anchor = Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE;
  const int digits = IsTall() ? RESCOM_SEB_NUM_BLUE : RESCOM_SEB_NUM_MINI;
  const Ref<ResourceManager>& common = apdat_->resCom_;
  // Without the digit sprite the number is still shown, as plain text.
  if (common && Lib::CheckLength(common->seb, digits) && common->seb[digits]) {
    AppData::DrawNumImage(g, value, digits, right - 1, y, anchor);
  } else {
    g.DrawString(std::to_string(value), right, y, anchor, Graphics::BLACK);
  }
}
