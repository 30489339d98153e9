/*
 * Shows a grid of pieces to drag about, beside a group of monsters and between a header and a
 * footer. Init fills the grid at random. A touch sets the held cell, and a drag swaps pieces in
 * the grid at once, with `focus_` following the held one. Draw stacks three layers against the
 * bottom of the view and paints the held piece once more at the finger. The pictures are shared by
 * all instances; without them Draw stops after the background.
 */
#include "game/play/minigames/MiniGameForm2.h"

#include <numeric>

#include "framework/forms/touch/TouchEvent.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/io/storage/Storage.h"
#include "framework/resources/ResourceManager.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/math/NuvraMath.h"
#include "game/play/minigames/MiniGames.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResPuzzle.h"

// The shared member is set after Load has succeeded, so a failed read leaves it null and the next
// Init tries again.
void MiniGameForm2::LoadResource() {
  if (resPuzzle_) return;
  try {
    std::optional<Bytes> pack = Storage::Read(Storage::MEDIA_RESOURCE, false, "puzzle.dat");
    if (!pack) return;
    const auto pictures = New<ResourceManager>();
    pictures->SetRecordNameBits(0).Load(std::move(*pack));
    resPuzzle_ = pictures;
  } catch (const Exception& failure) {
    Log::Info("puzzle.dat", failure);
  }
}

// Characters share id 0, so any two of them are equal and count towards a run in CheckRowLine.
MiniGameForm2::Piece MiniGameForm2::CreatePiece(Piece::Type type) {
  constexpr int colours = 4;
  return {type, type == Piece::TYPE_WALL ? Lib::Random(colours) : 0};
}

bool MiniGameForm2::Init() {
  constexpr int characterOdds = 5;
  MyFormBase::Init();
  LoadResource();
  for (auto& row : pieces_) {
    for (Piece& piece : row) {
      const bool isCharacter = Lib::Random(characterOdds) == 0;
      piece = CreatePiece(isCharacter ? Piece::TYPE_CHARACTER : Piece::TYPE_WALL);
    }
  }
  monsters_ = {};
  focus_.reset();
  cursor_ = {};
  MiniGames::Open(*this);
  return true;
}

bool MiniGameForm2::Update() { return MiniGames::Update(*this); }

// The grid

int MiniGameForm2::GetGameHeight() { return std::accumulate(LAYER_HEIGHTS.begin(), LAYER_HEIGHTS.end(), 0); }

// Sums the heights from this layer down to the footer: in a view 400 high the header starts at 47,
// the body at 110 and the footer at 344.
int MiniGameForm2::GetBaseY(int layer) const {
  return view_->GetGameHeight() - std::accumulate(LAYER_HEIGHTS.begin() + layer, LAYER_HEIGHTS.end(), 0);
}

// One pixel separates the cells, so the steps are 27 and 35. The last column starts at 104 + 4 *
// 27 = 212.
Vector2D MiniGameForm2::GetPieceDrawPos(Cell cell) const {
  return {104 + (Piece::WIDTH + 1) * cell.x, GetBaseY(LAYER_BODY) + 12 + (Piece::HEIGHT + 1) * cell.y};
}

// 13 is half the width and centres the piece on the finger; 21 exceeds half the height by 4, so it
// sits a little higher.
Vector2D MiniGameForm2::GetCatchedPieceDrawPos() const { return cursor_ + Vector2D(-13, -21); }

std::optional<MiniGameForm2::Cell> MiniGameForm2::GetPiece(int x, int y) const {
  for (int row = 0; row < PIECE_HEIGHT; ++row) {
    for (int column = 0; column < PIECE_WIDTH; ++column) {
      const auto [left, top] = GetPieceDrawPos({column, row});
      if (NuvraMath::CheckHitPointRect(x, y, left, top, Piece::WIDTH, Piece::HEIGHT)) return Cell(column, row);
    }
  }
  return std::nullopt;
}

// Measures along each direction how far the neighbour still lies ahead of the dragged piece.
// Sideways that starts at 27 and must fall below 13, so a shift of 15 pixels swaps; up or down it
// starts at 35 and must fall below 17, which takes 19. A negative distance, from a fast finger,
// counts too, but each call answers one neighbour, the first match in the order up, left, right,
// down.
std::optional<MiniGameForm2::Cell> MiniGameForm2::CheckSwapPiece(Cell held) const {
  static constexpr Vector2D CHECK_SWAP_PIECE_DIR[] = {{0, -1}, {-1, 0}, {1, 0}, {0, 1}};
  const Vector2D dragged = GetCatchedPieceDrawPos();
  for (const Vector2D way : CHECK_SWAP_PIECE_DIR) {
    const Cell next = held + way;
    // Cells past the edge must be skipped, or the swap would make at() throw.
    if (next.x < 0 || next.x >= PIECE_WIDTH || next.y < 0 || next.y >= PIECE_HEIGHT) continue;
    const Vector2D place = GetPieceDrawPos(next);
    const int distance = (place.x - dragged.x) * way.x + (place.y - dragged.y) * way.y;
    if (distance < (way.x != 0 ? Piece::WIDTH : Piece::HEIGHT) / 2) return next;
  }
  return std::nullopt;
}

Array<Array<MiniGameForm2::Cell>> MiniGameForm2::CheckRowLine() const {
  constexpr int shortestLine = 3;
  Array<Array<Cell>> lines;
  for (int row = 0; row < PIECE_HEIGHT; ++row) {
    Array<Cell> run;
    for (int column = 0; column < PIECE_WIDTH; ++column) {
      run.push_back({column, row});
      // The bound is tested first, so the last column closes its run without reading past the row.
      // Wall colours 2, 2, 2, 1, 1 give one line, columns 0 to 2; the pair is dropped.
      if (column + 1 < PIECE_WIDTH && pieces_[row][column + 1] == pieces_[row][column]) continue;
      if (run.Length() >= shortestLine) lines.push_back(run);
      run.clear();
    }
  }
  return lines;
}

// Touch

bool MiniGameForm2::OnTouchEvent(const TouchEvent& e) {
  if (e.component->id != GameView::ID_CAMERA) return e.component->id != GameView::ID_LIST;
  OnTouchCamera(e.type, 0, e);
  return false;
}

void MiniGameForm2::OnTouchCamera(int type, int /*value*/, const TouchEvent& e) {
  // Swaps are already in the grid, so letting go has nothing to put back.
  if (type == TouchEvent::TYPE_UP) focus_.reset();
  if (type != TouchEvent::TYPE_DOWN && type != TouchEvent::TYPE_GRID_DRAG) return;

  cursor_ = {e.x, e.y};
  if (type == TouchEvent::TYPE_DOWN) {
    focus_ = GetPiece(e.x, e.y);
  } else if (const std::optional<Cell> next = focus_ ? CheckSwapPiece(*focus_) : std::nullopt) {
    SwapPiece(*focus_, *next);
    // The held piece now lives in the next cell, and the following drag is measured from there.
    focus_ = next;
  }
}

void MiniGameForm2::SetTouchValue(int type, int value) {
  // Values of the piece kind stop here and don't reach the base form.
  if (GameView::TypeOf(type) != GameView::VALUE_PIECE) MyFormBase::SetTouchValue(type, value);
}

// Drawing

void MiniGameForm2::Draw(Graphics& g) {
  MyFormBase::Draw(g);
  g.SetOrigin(0, 0);
  MiniGames::AddDragArea(g, TouchOption::FLAG_THROUGH, 0);
  Lib::FillView(g, AppData::Rgb(77, 77, 77));
  if (!resPuzzle_) return;

  DrawHeader(g, GetBaseY(LAYER_HEADER));
  DrawBody(g, GetBaseY(LAYER_BODY));
  DrawFooter(g, GetBaseY(LAYER_FOOTER));
  if (!focus_) return;
  // Drawn last so that the held piece lies above all layers; the guard keeps the mode until the
  // function ends.
  const RenderModeGuard lifted(g, Graphics::OP_ADD, 224, 31);
  DrawPiece(g, *focus_, GetCatchedPieceDrawPos());
}

void MiniGameForm2::DrawHeader(Graphics& g, int y) {
  resPuzzle_->DrawSeb(g, 0, y, RESPUZZLE_HEADER_BG);
  resPuzzle_->DrawSeb(g, 27, y + 3, RESPUZZLE_SCORE_BOARD);
  resPuzzle_->DrawSeb(g, 37, y - 6, RESPUZZLE_SCORE);
  resPuzzle_->DrawSeb(g, 4, y + 37, RESPUZZLE_STAMINA_BOX);
  resPuzzle_->DrawSeb(g, 5, y + 27, RESPUZZLE_STAMINA);
  for (int slot = 0; slot < 3; ++slot) {
    const int x = 97 + 34 * slot;
    // The item takes up the left of its slot, so the number there moves from 12 to 25.
    const bool holdsItem = slot == 0;
    resPuzzle_->DrawSeb(g, x, y + 36, RESPUZZLE_ITEM_BOX);
    if (holdsItem) resPuzzle_->DrawSeb(g, x + 3, y + 31, RESPUZZLE_ITEM);
    AppData::DrawNumImage(g, resPuzzle_, RESPUZZLE_NUM0, "", slot + 1, "", x + (holdsItem ? 25 : 12), y + 31, 0,
                          Graphics::ANCHOR_CENTER);
  }
}

void MiniGameForm2::DrawBody(Graphics& g, int y) {
  for (int x = 0; x < 240; x += 32) resPuzzle_->DrawSeb(g, x, y, RESPUZZLE_BODY_BG);
  for (int row = 0; row < PIECE_HEIGHT; ++row) {
    for (int column = 0; column < PIECE_WIDTH; ++column) {
      const Cell cell(column, row);
      // One guard per cell ends the held cell's mode before the next piece is drawn.
      const RenderModeGuard mode(g);
      if (cell == focus_) g.SetRenderMode(Graphics::OP_REPL, 128, 255);
      DrawPiece(g, cell, GetPieceDrawPos(cell));
    }
  }
  for (int row = 0; row < MONSTER_HEIGHT; ++row) {
    for (int column = 0; column < MONSTER_WIDTH; ++column) {
      const Monster& monster = monsters_[row][column];
      // Rows are 71 apart, which puts the feet 71, 142 and 213 below the top of the body.
      const int x = 42 * column - 7, feetY = y + 71 * (row + 1);
      resPuzzle_->DrawSeb(g, x, feetY, RESPUZZLE_ZORTA);
      AppData::DrawHorizontalMeter(g, resPuzzle_, RESPUZZLE_HP_GAUGE, x - 18, feetY + 1,
                                   Lib::GetRatio(monster.hp_, monster.maxHp_));
    }
  }
}

void MiniGameForm2::DrawFooter(Graphics& g, int y) {
  resPuzzle_->DrawSeb(g, 0, y, RESPUZZLE_FOOTER_BG);
  for (const int x : {4, 170}) {
    resPuzzle_->DrawSeb(g, x, y + 2, RESPUZZLE_BOX_00);
    resPuzzle_->DrawSeb(g, x, y - 5, RESPUZZLE_ATO);
  }
  resPuzzle_->DrawSeb(g, 12, y + 11, RESPUZZLE_NUVRA_ICON);
  AppData::DrawHorizontalMeter(g, resPuzzle_, RESPUZZLE_GAUGE, 5, y + 35, 100);
}

// The id doubles as the frame: 0 to 3 for walls, 0 for characters.
void MiniGameForm2::DrawPiece(Graphics& g, Cell cell, Vector2D place) {
  const Piece& piece = At(cell);
  const int seb = piece.type_ == Piece::TYPE_WALL ? RESPUZZLE_WALL : RESPUZZLE_NUVRA;
  resPuzzle_->DrawSeb(g, place.x, place.y, seb, piece.pieceId_);
}
