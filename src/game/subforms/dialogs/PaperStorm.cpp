#include "game/subforms/dialogs/PaperStorm.h"

#include <cmath>
#include <numbers>

#include "base/Numbers.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResCom.h"

namespace {

constexpr int PAPER_PIECES = 128, PAPER_COLORS = 5;
constexpr int PAPER_PIXEL = 4096;
constexpr int PAPER_FLOOR = 104 * PAPER_PIXEL;  // pieces vanish there

int PaperFrames() { return CommonSet()->seb[RESCOM_SEB_PAPER_STORM]->GetMaxFrame(); }

/// In radians; a piece turns by 16 degrees with each frame.
float PaperAngle(const GameObject& piece) {
  return static_cast<float>(16 * piece.sebFrame_) * std::numbers::pi_v<float> / 180;
}

/// 0 while the piece lies flat, 1 when it falls edge first.
float PaperSteepness(const GameObject& piece) {
  const float sine = std::sin(PaperAngle(piece));
  return sine * sine;
}

}  // namespace

void PaperStorm::Scatter() {
  pieces_.resize(PAPER_PIECES);
  for (GameObject& piece : pieces_) {
    piece.x_ = AppData::Random(260 * PAPER_PIXEL) - 10 * PAPER_PIXEL;
    piece.y_ = AppData::Random(10) * PAPER_PIXEL;
    piece.speed_ = AppData::Random(3 * PAPER_PIXEL) + PAPER_PIXEL;
    piece.sebLine_ = AppData::Random(PAPER_COLORS);
    piece.sebFrame_ = AppData::Random(PaperFrames());
  }
}

void PaperStorm::Update() {
  const int lastFrame = PaperFrames() - 1;
  for (GameObject& piece : pieces_) {
    if (piece.y_ >= PAPER_FLOOR) continue;
    piece.y_ = ToInt(static_cast<float>(piece.y_) + PaperSteepness(piece) * static_cast<float>(piece.speed_));
    piece.sebFrame_ += piece.speed_ / (2 * PAPER_PIXEL) + 1;
    if (piece.sebFrame_ > lastFrame) piece.sebFrame_ -= lastFrame;
  }
}

void PaperStorm::Draw(Graphics& g) const {
  for (const GameObject& piece : pieces_) {
    if (piece.y_ >= PAPER_FLOOR) continue;
    const auto sway = static_cast<float>(25 - 5 * (piece.speed_ / PAPER_PIXEL));
    const int x = piece.x_ / PAPER_PIXEL + ToInt(-std::cos(PaperAngle(piece)) * sway);
    const int y = piece.y_ / PAPER_PIXEL + ToInt(PaperSteepness(piece) * 5);
    Lib::DrawSebLine(g, CommonSet(), x, y, RESCOM_SEB_PAPER_STORM, piece.sebFrame_, piece.sebLine_);
  }
}
