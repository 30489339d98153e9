#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/graphics/text/TextLayout.h"
#include "game/screens/MyFormBase.h"
#include "game/screens/toolkit/ScrollList.h"
#include "game/subforms/SubFormWorker.h"

class Mail;
class MailData;
class MailManager;
class ResourceManager;

/// The mail screen. Each of its modes is a form of its own; the mailbox opens the others.
class MailForm : public MyFormBase, private SubFormWorker {
 public:
  static constexpr int FORMID_MAIL = 910;
  static constexpr int TYPE_MAIL_BOX = 0, TYPE_MAIL_MESSAGE = 1, TYPE_NEW_MAIL = 2, TYPE_WORD_SELECT = 3,
                       TYPE_FRIEND_SELECT = 4, TYPE_SEND_MAIL = 5;
  /// Kinds of touch values: a mark box or a button of the message window, a command, a toggle of the filter.
  static constexpr int VALUE_SELECT2 = 1000 << 16, VALUE_SELECT3 = 1001 << 16, VALUE_SELECT4 = 1002 << 16;
  static constexpr int COMMAND_MENU_NEW = 0, COMMAND_MENU_LOCK = 1, COMMAND_MENU_DELETE = 2, COMMAND_MENU_UPDATE = 3;

  /// Throws for the modes that compose a mail, which have no screen.
  explicit MailForm(int type);
  static Ref<MailForm> CreateMailMessageWindow(const Ref<Mail>& mail);
  /// Loads resMail_ unless it is there. After a failure it stays null.
  static void LoadResource();

  std::string GetTypeName() const override { return "MailForm"; }
  std::string ToString() const override { return "MailForm:" + std::to_string(type_); }
  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool Finish() override;
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;
  bool OnTouchEvent(const TouchEvent& e) override;

  /// Friend boxes of other screens draw from it too. The mailbox drops it when it closes: call LoadResource first.
  static inline Ref<ResourceManager> resMail_;
  const int type_;

 private:
  using Step = std::function<void()>;

  /// Also the frames of their icons.
  enum Button : int {
    MESSAGE_WINDOW_BUTTON_LOCK,
    MESSAGE_WINDOW_BUTTON_GET,
    MESSAGE_WINDOW_BUTTON_CLOSE,
    MESSAGE_WINDOW_BUTTON_SEND,
    MESSAGE_WINDOW_BUTTON_REPLY,
    MESSAGE_WINDOW_BUTTON_CANCEL,
    MESSAGE_WINDOW_BUTTON_INSTALL,
    MESSAGE_WINDOW_BUTTON_GOTTEN,
  };

  static constexpr int NO_CHOICE = -1;
  static constexpr int MAIL_LIST_BOX_WIDTH = 208, MAIL_LIST_BOX_HEIGHT = 44;
  static constexpr int MESSAGE_FONT_SIZE = 10, MESSAGE_LINE_HEIGHT = 8, MESSAGE_WIDTH = 183;

  // What the modes share (MailForm.cpp)
  /// `job` runs on a worker; `onEnd` follows in an update, also after a failure.
  void StartRequest(Step job, Step onEnd);
  bool IsConnecting() const { return onRequestEnd_ != nullptr; }
  void ShowSoftLabels();
  /// Pushes it, and dims this screen.
  void Cover(const Ref<MyFormBase>& form);
  /// The field that a kind of touch value sets; null for other kinds.
  int* ChoiceOf(int kind);
  void ClearChoices() { select2_ = select3_ = select4_ = NO_CHOICE; }
  void OnKeySelect();

  // The mailbox (MailFormBox.cpp)
  void InitMailBox();
  void UpdateMailBox();
  void OnMailBoxKeySelect();
  void ToggleKind(int kind);
  void OpenRowAtCursor();
  void RunCommand(int command);
  void FinishReload();
  void CloseMailBox();
  void OnChangeDisplayMailsNum();
  bool IsListed(int type) const;
  /// The positions in the whole mailbox of the mails that pass the filter.
  Array<int> GetListedMails() const;

  // The message window (MailFormMessage.cpp)
  void InitMailMessageWindow();
  void UpdateMailMessageWindow();
  void OnMailMessageWindowKeySelect();
  std::span<const Button> GetButtons() const;
  bool HasPresent() const;
  void TakePresent(MailData& row);
  void ExplainInstallBonus(const MailData& row);
  void CloseMessageWindow();

  // MailFormDrawing.cpp
  void DrawMailBox(Graphics& g) const;
  void DrawMailList(Graphics& g) const;
  void DrawKindToggle(Graphics& g, int kind) const;
  void DrawCommands(Graphics& g) const;
  void DrawMailMessageWindow(Graphics& g);
  void DrawMessageLines(Graphics& g);
  void DrawMessageButton(Graphics& g, int position, int x) const;

  MailManager* const mailMan_;
  ScrollList list_{1, 1, 0, 0, 1, 0};  // of the listed mails, or of the lines of a mail
  int select2_ = NO_CHOICE, select3_ = NO_CHOICE, select4_ = NO_CHOICE;
  int frame_ = 0;
  bool darken_ = false;
  Step onRequestEnd_;
  bool isVersionCheckDue_ = false;

  // Of the message window
  Ref<Mail> mail_;
  Array<TextLayout> layouts_;  // one for each line
  int typedLine_ = 0;
};
