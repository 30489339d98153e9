/*
 * Simulates falling confetti in fixed-point pixels. Scatter must run first, as it creates the
 * pieces; Update then moves them and Draw derives tilt and sway from each piece's frame. Pieces
 * that reach the floor are skipped by both and don't come back.
 */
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
float PaperAngle(const PaperStorm::Piece& piece) {
  return static_cast<float>(16 * piece.frame) * std::numbers::pi_v<float> / 180;
}

/// 0 while the piece lies flat, 1 when it falls edge first.
float PaperSteepness(const PaperStorm::Piece& piece) {
  const float sine = std::sin(PaperAngle(piece));
  return sine * sine;
}

}  // namespace

void PaperStorm::Scatter() {
  pieces_.resize(PAPER_PIECES);
  for (Piece& piece : pieces_) {
    piece.x = AppData::Random(260 * PAPER_PIXEL) - 10 * PAPER_PIXEL;
    piece.y = AppData::Random(10) * PAPER_PIXEL;
    // From 1 to just under 4 pixels a frame.
    piece.speed = AppData::Random(3 * PAPER_PIXEL) + PAPER_PIXEL;
    piece.color = AppData::Random(PAPER_COLORS);
    piece.frame = AppData::Random(PaperFrames());
  }
}

void PaperStorm::Update() {
  const int lastFrame = PaperFrames() - 1;
  for (Piece& piece : pieces_) {
    if (piece.y >= PAPER_FLOOR) continue;
    // A piece lying flat hovers, and one falling edge first moves at its full speed.
    piece.y = ToInt(static_cast<float>(piece.y) + PaperSteepness(piece) * static_cast<float>(piece.speed));
    // Faster pieces also turn faster: a speed of 1 pixel advances one frame, 2 pixels or more
    // advance two.
    piece.frame += piece.speed / (2 * PAPER_PIXEL) + 1;
    // Keeps the frame within the animation: with a last frame of 20, 21 becomes 1.
    if (piece.frame > lastFrame) piece.frame -= lastFrame;
  }
}

void PaperStorm::Draw(Graphics& g) const {
  for (const Piece& piece : pieces_) {
    if (piece.y >= PAPER_FLOOR) continue;
    // The faster a piece, the less it sways: 20, 15 or 10 pixels to either side.
    const auto sway = static_cast<float>(25 - 5 * (piece.speed / PAPER_PIXEL));
    const int x = piece.x / PAPER_PIXEL + ToInt(-std::cos(PaperAngle(piece)) * sway);
    const int y = piece.y / PAPER_PIXEL + ToInt(PaperSteepness(piece) * 5);
    Lib::DrawSebLine(g, CommonSet(), x, y, RESCOM_SEB_PAPER_STORM, piece.frame, piece.color);
  }
}
