#pragma once

#include <string>
#include <utility>

#include "framework/forms/stock/LibraryFormBase.h"

/// Asks for a review: its button opens the store's page and turns the window into a thank-you. ReviewManager opens it.
class ReviewForm : public LibraryFormBase {
 public:
  static constexpr int RESLUT_NONE = -1, RESLUT_CANCEL = 0, RESLUT_REVIEW = 1;

  ReviewForm() : LibraryFormBase(FORMID_REVIEW) {}
  /// The window lies in the middle of a view of this size.
  ReviewForm(int viewW, int viewH, int touchDlgCmd = ID_DLGCMD)
      : LibraryFormBase(FORMID_REVIEW), viewW_(viewW), viewH_(viewH), touchDlgCmd_(touchDlgCmd) {}
  std::string GetTypeName() const override { return "ReviewForm"; }

  /// Before it is pushed: the screen darkens for a second before the window shows.
  void FadeIn() { fadeFrame_ = 0; }
  int GetResult() const { return result_; }

  // The look; "fukidashi" is the speech balloon
  void SetTitleText(std::string text) { titleMessage_ = std::move(text); }
  void SetFukidashiText(std::string text) { fukidashiMessage_ = std::move(text); }
  void SetThankyouText(std::string text) { thanksMessage_ = std::move(text); }
  void SetWriteText(std::string text) { writeMessage_ = std::move(text); }
  void SetEndText(std::string text) { endMessage_ = std::move(text); }
  void SetTitleColor(int color) { titleColor_ = color; }
  void SetFukidashiColor(int color) { fukidashiColor_ = color; }
  void SetSelectColor(int color) { selectColor_ = color; }
  void SetWriteColor(int color) { writeColor_ = color; }
  void SetTitleColor(int red, int green, int blue, int alpha);
  void SetFukidashiColor(int red, int green, int blue, int alpha);
  void SetSelectColor(int red, int green, int blue, int alpha);
  void SetWriteColor(int red, int green, int blue, int alpha);
  void SetFukidashiOffset(int offsetX, int offsetY) { fukidashiOffsetX_ = offsetX, fukidashiOffsetY_ = offsetY; }
  void SetFukidashiVisible(bool visible) { fukidashiVisible_ = visible; }

  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool OnTouchEvent(const TouchEvent& e) override;

 private:
  static constexpr int FRAME_MAX = 20, SHOWN = -1;

  void UpdateFade();
  void Answer(int result);

  int frame_ = 0, fadeFrame_ = SHOWN;
  int viewW_ = 0, viewH_ = 0;
  int result_ = RESLUT_NONE;
  std::string titleMessage_ = "おねがい";
  std::string fukidashiMessage_ = "よかったらストアでレビューしてね", thanksMessage_ = "レビューありがとう!!";
  std::string writeMessage_ = "レビューする", endMessage_ = "戻る";
  int titleColor_ = 0xFF1E1E1E, fukidashiColor_ = 0xFF1E1E1E, selectColor_ = 0xFF57F8FB, writeColor_ = 0xFF1E1E1E;
  int touchDlgCmd_ = ID_DLGCMD;
  int fukidashiOffsetX_ = 0, fukidashiOffsetY_ = 0;
  bool fukidashiVisible_ = true;
};
