#pragma once

#include <atomic>
#include <optional>
#include <string>
#include <vector>

#include "base/Array.h"
#include "framework/forms/stock/LibraryFormBase.h"

class DialogForm;

/// The list of languages, in place of the device's panel. Debug builds add tools for translators: a template is written
/// as CSV files, and a published sheet is fetched and becomes the player's own pack.
class LanguageSelectForm : public LibraryFormBase {
 public:
  enum State : int { STATE_SELECT, STATE_SHEET_SELECT, STATE_LOADING };
  /// The chosen index as a text, and null; two nulls when nothing was chosen.
  using Results = std::vector<std::optional<std::string>>;

  /// `index`: the current language. The answer is written into `results`.
  LanguageSelectForm(const std::vector<std::string>& languages, int index, std::string customPackLocation,
                     Ref<Results> results = New<Results>(2));
  std::string GetTypeName() const override { return "LanguageSelectForm"; }
  const Results& GetResults() const { return *results_; }
  int GetState() const { return state_; }

  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool OnTouchEvent(const TouchEvent& e) override;
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;

  // For translators (LanguageSelectFormSheets.cpp)
  static std::string GetSpreadsheetURL(const std::string& deployId, const std::string& sheetName);
  bool CheckSpreadsheetSetting() const { return !accessID_.empty() && !sheets_.empty(); }
  /// Writes the template for the current language beside the project.
  void CreateLangPack() const;

 private:
  static constexpr int FRAME_MAX = 128;
  /// Tells the screen's dialogs apart.
  enum Notice : int { NOTICE_SETTINGS = 0, NOTICE_LOADED = 39, NOTICE_FAILED = 99 };

  void ChangeState(State state);
  void UpdateSelect();
  void MoveHighlight();
  void DrawSelect(Graphics& g, const Rect& screen) const;
  void DrawLanguageRow(Graphics& g, int index, float x, float y, int width, int height) const;
  static void DrawLanguageTitle(Graphics& g, const std::string& title, float dx, float dy, int width, int height,
                                int color, int fontOffset);

  void StartImport();
  void UpdateSheetSelect();
  void UpdateLoading();
  void LoadLangPack();
  void Run(const std::string& url);
  void Tell(Notice notice, const std::string& title, const std::string& message);
  void DrawSheetSelect(Graphics& g, float cx, float cy) const;
  void DrawFetching(Graphics& g, float cx, float cy) const;
  void DrawPreview(Graphics& g, float cx, float cy) const;

  int frame_ = 0;
  State state_ = STATE_SELECT;
  Array<std::string> langs_;
  int index_;
  std::string location_;
  bool draw2rows_;  // two columns
  Ref<Results> results_;

  std::string accessID_;
  Array<std::string> sheets_;
  int sheetSelect_ = 0;
  Ref<DialogForm> dialogForm_;
  std::atomic<bool> fetching_ = false;
  // The worker's while it fetches; none after a failure
  std::optional<Bytes> receiveBytes_;
  std::string preview_;
};
