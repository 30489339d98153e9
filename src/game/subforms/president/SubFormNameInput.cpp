/*
 * Edits two names on two rows, with a third row that asks for confirmation. The texts stay in this
 * screen until the player says yes, so going back from a staff member's names drops the edits. The
 * president's upper row is the nickname, which is changed in a FriendForm and read again
 * afterwards, while the other names are typed into a panel. Accepting writes to the staff member,
 * or to the president with an auto save and a greeting.
 */
#include "game/model/people/Avatar.h"
#include "game/model/staff/Staff.h"
#include "game/online/friends/FriendForm.h"
#include "game/online/friends/MyFriend.h"
#include "game/screens/MainPanel.h"
#include "game/subforms/Screen.h"
#include "game/subforms/president/PresidentSubForm.h"
#include "game/subforms/widgets/Confirm.h"

/// Asks for the nickname and name of the president, or for both names of a staff member.
class SubFormNameInput final : public PresidentSubForm {
 public:
  SubFormNameInput(int mode, Ref<Staff> staff)
      : PresidentSubForm(TYPE_NAME_INPUT), mode_(mode), staff_(std::move(staff)) {}

 private:
  enum Row { ROW_SURNAME, ROW_GIVEN_NAME, ROW_DECIDE, ROWS_NUM };
  // The president's name rows are 42 apart instead of 30, which leaves room for the note that is
  // drawn 28 below the top of each.
  static constexpr std::array<int, ROWS_NUM> PRESIDENT_ROW_TOPS{26, 68, 110}, STAFF_ROW_TOPS{36, 66, 110};
  static constexpr int STAFF_NAME_LENGTH = 6, PRESIDENT_NAME_LENGTH = 12, PRESIDENT_NAME_LENGTH_EN = 8;

  bool IsStaff() const { return mode_ == NAME_INPUT_MODE_STAFF; }
  static std::string Nickname() { return MyFriend::GetInstance()->GetFriendName(); }

  void InitMode() override {
    surname_ = IsStaff() ? staff_->GetLastName() : Nickname();
    givenName_ = IsStaff() ? staff_->GetFirstName() : "";
    // Only staff names can be left with the back key. The president has to be given a name before
    // the screen closes.
    SetSoftLabel(AppData::SOFT_NONE, IsStaff() ? AppData::SOFT_MODORU : AppData::SOFT_NONE);
  }

  void UpdateMode() override {
    AnimateWindow();
    // Only the FriendForm is kept in form_, so a set one means that the nickname may have changed
    // and is fetched again. Clearing it makes this happen once.
    if (std::exchange(form_, nullptr)) surname_ = Nickname();
    if (TakeYes()) return AcceptNames();
    StepRows(ROWS_NUM);
    if (Config::DEBUG_CMD && canvas_->CheckKeyState(Canvas::KEY_6)) select_ = ROW_DECIDE;
    if (TakeConfirmPress(*canvas_)) return OpenRow();
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
  }

  void OpenRow() {
    if (select_ == ROW_DECIDE) return ConfirmNames();
    if (IsStaff()) {
      const bool isSurname = select_ == ROW_SURNAME;
      OpenPanel(LT(isSurname ? "<0>の姓の入力" : "<0>の名の入力", LT("ｽﾀｯﾌ")), STAFF_NAME_LENGTH,
                isSurname ? &SubFormNameInput::surname_ : &SubFormNameInput::givenName_);
    } else if (select_ == ROW_GIVEN_NAME) {
      OpenPanel(LT("社長の名前の入力"), AppData::IsEn() ? PRESIDENT_NAME_LENGTH_EN : PRESIDENT_NAME_LENGTH,
                &SubFormNameInput::givenName_);
    } else {
      form_ = New<FriendForm>(FriendForm::TYPE_RENAME);
      Push(form_);
    }
  }

  // The pointer to member lets both names share one panel: it gives the text to start with and the
  // place for the result. The callback uses this screen, which must therefore still exist when the
  // text arrives.
  void OpenPanel(const std::string& label, int maxLength, std::string SubFormNameInput::*name) {
    AskForText(*New<panel::MainPanel>(label, this->*name, maxLength),
               [this, name](const std::string& text) { this->*name = text; });
  }

  void ConfirmNames() {
    if (IsStaff()) return Ask(LT("<0> <1>\nこの名前でよろしいですか？", surname_ + "\t" + givenName_));
    // The president's given name must not be empty: without it a dialog asks for one and no
    // question is put, so AcceptNames can't follow.
    if (!givenName_.empty()) return Ask(LT("<0>\nこの名前でよろしいですか？", givenName_));
    Push(CreateDialog(LT("社長の名前を\n入力してください")));
  }

  void AcceptNames() {
    if (IsStaff()) {
      staff_->SetLastName(surname_);
      staff_->SetFirstName(givenName_);
      Pop();
      return;
    }
    Avatar& president = President();
    president.lastName_ = surname_;
    // The given name fills two fields, and screens that greet the president by name_ depend on the
    // second. The nickname takes the place of the last name.
    president.firstName_ = president.name_ = givenName_;
    ReserveAutoSave();
    // Closes before the talk is pushed, as Pop would otherwise meet the talk on top.
    Pop();
    Push(CreateTalk(Array<std::string>{LT("<0>です。よろしくね。", givenName_)}, SPEAKER_PRESIDENT, ""));
  }

  void DrawMode(Graphics& g) override {
    const auto& tops = IsStaff() ? STAFF_ROW_TOPS : PRESIDENT_ROW_TOPS;
    AppData::DrawMiniWindow(g, 198, 159, wipeRatio_);
    const Finally endWindow([&] { g.PopClip(); });
    for (int row = 0; row < ROWS_NUM; ++row) {
      // The name rows get empty plates here, as their texts have their own layout and are drawn
      // over them afterwards.
      DrawPlate(g, tops[row], row == ROW_DECIDE ? LT("決定!") : "");
      AddPlateTouch(g, tops[row], row);
    }
    IsStaff() ? DrawStaffNames(g) : DrawPresidentNames(g);
    DrawPlateCursor(g, tops.at(select_));
    DrawFooter(g, LT("名前は変更できません"), 141);
  }

  void DrawStaffNames(Graphics& g) const {
    DrawTitle(g, LT("名前  <0> <1> さん", surname_ + "\t" + givenName_), 12);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawString(LT("姓: <0>", surname_), 69, STAFF_ROW_TOPS[ROW_SURNAME] + 8);
    g.DrawString(LT("名: <0>", givenName_), 69, STAFF_ROW_TOPS[ROW_GIVEN_NAME] + 8);
  }

  void DrawPresidentNames(Graphics& g) const {
    g.DrawString(LT("あなたの名前を教えてね"), PLATE_CENTER, 8, Graphics::ANCHOR_CENTER, AppData::Rgb(247, 247, 124));
    const auto drawRow = [&](Row row, std::string_view caption, std::string_view name, int nameX,
                             std::string_view note) {
      constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
      const int top = PRESIDENT_ROW_TOPS[row];
      g.DrawString(LT(caption), 56, top + 13, CENTERED, AppData::DEF_COLOR_WHITE);
      g.DrawString(name, nameX, top + 13, CENTERED, AppData::DEF_COLOR_WHITE);
      g.DrawString(LT(note), 185, top + 28, Graphics::ANCHOR_RIGHT, AppData::DEF_COLOR_PALE_BLUE);
    };
    drawRow(ROW_SURNAME, "ﾆｯｸﾈｰﾑ", surname_, 126, "※公開されます※");
    drawRow(ROW_GIVEN_NAME, "名前", LT("<0> 社長", givenName_), 123, "※非公開※");
  }

  const int mode_;
  // Read only in staff mode, where it must not be null.
  const Ref<Staff> staff_;
  std::string surname_;  // the president's is the nickname
  std::string givenName_;
};

Ref<SubForm> SubFormFactories::CreateNameInput(int mode, const Ref<Staff>& staff) {
  return New<SubFormNameInput>(mode, staff);
}
