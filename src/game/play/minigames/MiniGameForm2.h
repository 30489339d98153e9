#pragma once

#include <array>
#include <optional>
#include <string>
#include <utility>

#include "base/Array.h"
#include "base/Ref.h"
#include "game/model/office/Vector2D.h"
#include "game/screens/MyFormBase.h"

class ResourceManager;

/// The playfield of a puzzle that nothing in the game opens. A dragged piece changes places with those it passes;
/// there is no score and no end.
class MiniGameForm2 : public MyFormBase {
 public:
  static constexpr int FORMID_MINI_GAME2 = 1001;
  // Columns and rows
  static constexpr int PIECE_WIDTH = 5, PIECE_HEIGHT = 6, MONSTER_WIDTH = 2, MONSTER_HEIGHT = 3;
  static constexpr int LAYER_HEADER = 0, LAYER_BODY = 1, LAYER_FOOTER = 2;
  static constexpr std::array LAYER_HEIGHTS{63, 234, 56};

  struct Piece {
    static constexpr int WIDTH = 26, HEIGHT = 34;
    enum Type { TYPE_WALL, TYPE_CHARACTER };
    bool operator==(const Piece&) const = default;

    Type type_ = TYPE_WALL;
    int pieceId_ = 0;  // a wall's colour
  };
  /// Column and row.
  using Cell = Vector2D;

  MiniGameForm2() : MyFormBase(FORMID_MINI_GAME2) {}
  std::string GetTypeName() const override { return "MiniGameForm2"; }

  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool OnTouchEvent(const TouchEvent& e) override;
  void OnTouchCamera(int type, int value, const TouchEvent& e);
  void SetTouchValue(int type, int value) override;

  /// A wall gets a random colour.
  static Piece CreatePiece(Piece::Type type);
  void SwapPiece(Cell first, Cell second) { std::swap(At(first), At(second)); }
  /// Of all layers together.
  static int GetGameHeight();
  static int GetBaseX(int /*layer*/) { return 0; }
  int GetBaseY(int layer) const;
  /// The top left of the cell.
  Vector2D GetPieceDrawPos(Cell cell) const;
  /// The runs of three or more equal pieces in a row, each from left to right.
  Array<Array<Cell>> CheckRowLine() const;

  std::array<std::array<Piece, PIECE_WIDTH>, PIECE_HEIGHT> pieces_;

 private:
  struct Monster {
    int hp_ = 100, maxHp_ = 100;
  };

  static void LoadResource();
  Piece& At(Cell cell) { return pieces_.at(cell.y).at(cell.x); }
  std::optional<Cell> GetPiece(int x, int y) const;
  Vector2D GetCatchedPieceDrawPos() const;
  /// The neighbour whose middle the held piece has passed.
  std::optional<Cell> CheckSwapPiece(Cell held) const;

  void DrawHeader(Graphics& g, int y);
  void DrawBody(Graphics& g, int y);
  void DrawFooter(Graphics& g, int y);
  void DrawPiece(Graphics& g, Cell cell, Vector2D place);

  static inline Ref<ResourceManager> resPuzzle_;  // null while it can't be read

  std::array<std::array<Monster, MONSTER_WIDTH>, MONSTER_HEIGHT> monsters_;
  std::optional<Cell> focus_;  // of the held piece
  Vector2D cursor_;            // the finger
};
