#pragma once

#include <array>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/graphics/text/TextLayout.h"
#include "game/screens/MyFormBase.h"
#include "game/screens/toolkit/ScrollList.h"
#include "game/subforms/SubFormWorker.h"

class FriendCompany;
class FriendGameData;
class Mail;
class MailData;
class MailManager;
class MailWordData;
class ResourceManager;

/// The mail screen. Each of its modes is a form of its own. No screen opens the new mail.
class MailForm : public MyFormBase, private SubFormWorker {
 public:
  static constexpr int FORMID_MAIL = 910;
  static constexpr int TYPE_MAIL_BOX = 0, TYPE_MAIL_MESSAGE = 1, TYPE_NEW_MAIL = 2, TYPE_WORD_SELECT = 3,
                       TYPE_FRIEND_SELECT = 4, TYPE_SEND_MAIL = 5;
  /// Kinds of touch values: a mark box or a button of the message window, a command, a toggle of the filter.
  static constexpr int VALUE_SELECT2 = 1000 << 16, VALUE_SELECT3 = 1001 << 16, VALUE_SELECT4 = 1002 << 16;
  static constexpr int COMMAND_MENU_NEW = 0, COMMAND_MENU_LOCK = 1, COMMAND_MENU_DELETE = 2, COMMAND_MENU_UPDATE = 3;
  /// The parts of a new mail, as VALUE_SELECT3.
  static constexpr int PART_ADDRESSEE = 0, PART_BODY = 1, PART_NEXT_LINE = 2;

  explicit MailForm(int type);
  static Ref<MailForm> CreateMailMessageWindow(const Ref<Mail>& mail);
  /// With null the player chooses the addressee.
  static Ref<MailForm> CreateNewMail(const Ref<FriendCompany>& addressee);
  /// Its result is the id of the word, or -1.
  static Ref<MailForm> CreateWordSelect(int lineNumber);
  static Ref<MailForm> CreateSendMail(const Ref<FriendGameData>& addressee, Array<MailWordData*> words);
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

  /// What differs from mode to mode; null where a mode has nothing to do.
  struct Mode {
    void (MailForm::*init)();
    void (MailForm::*update)();
    void (MailForm::*select)();
    void (MailForm::*draw)(Graphics&);
  };

  static constexpr int NO_CHOICE = -1;
  static constexpr int NEW_MAIL_MODE_NEW = 0, NEW_MAIL_MODE_REPLY = 1;
  static constexpr int WORD_SELECT_STEP_GROUP = 0, WORD_SELECT_STEP_WORD = 1;
  static constexpr int MAX_LINE = 4;  // words in a mail
  static constexpr std::array NEW_MAIL_BUTTONS{MESSAGE_WINDOW_BUTTON_SEND, MESSAGE_WINDOW_BUTTON_CANCEL};
  static constexpr std::array WORD_GROUP_LIST{"あいさつ", "ゲーム専用", "本文",   "わかれの言葉", "嬉しい時",
                                              "悲しい時", "顔文字",     "お願い", "お礼"};
  static constexpr int MAIL_LIST_BOX_WIDTH = 208, MAIL_LIST_BOX_HEIGHT = 44, WORD_BOX_HEIGHT = 22;
  static constexpr int MESSAGE_FONT_SIZE = 10, MESSAGE_LINE_HEIGHT = 8, MESSAGE_WIDTH = 183;

  // What the modes share (MailForm.cpp)
  const Mode& GetMode() const;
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
  /// In the whole mailbox; NO_CHOICE when no mail is listed.
  int GetPositionAtCursor() const;
  /// Left and right go round everything that can be touched; up and down lead to another row, or to its mark box.
  void MoveKeyPart(int keys);
  /// Makes it the choice, as a touch does.
  void ChooseKeyPart();
  /// The part with that touch value is there and not dimmed.
  bool IsOffered(int part) const;

  // The message window (MailFormMessage.cpp)
  void InitMailMessageWindow();
  void UpdateMailMessageWindow();
  void OnMailMessageWindowKeySelect();
  std::span<const Button> GetButtons() const;
  /// Puts the keyboard on the present, or else on "close".
  void ChooseLikelyButton();
  bool HasPresent() const;
  void TakePresent(MailData& row);
  void ExplainInstallBonus(const MailData& row);
  void CloseMessageWindow();

  // Composing and sending (MailFormComposing.cpp)
  void InitNewMail();
  void UpdateNewMail();
  void TakeChoice(const MailForm& choice);
  void OnNewMailKeySelect();
  void AskToSend();
  void Confirm(Button button, const char* question);
  void InitWordSelect();
  void UpdateWordSelect();
  void OpenWordGroup(int group);
  void ListWords(int step, int rows);
  void InitFriendSelect();
  void UpdateFriendSelect();
  void InitSendMail();
  void FinishSending();

  // MailFormDrawing.cpp
  void DrawMailBox(Graphics& g);
  void DrawMailList(Graphics& g) const;
  void DrawKindToggle(Graphics& g, int kind) const;
  void DrawCommands(Graphics& g) const;
  /// Returns its width.
  int DrawMenuButton(Graphics& g, int command, const std::string& name, int x, int anchor) const;
  void DrawKeyFrame(Graphics& g, int part, int x, int y, int w, int h) const;
  void DrawMailMessageWindow(Graphics& g);
  void DrawMessageLines(Graphics& g);
  void DrawMessageButton(Graphics& g, int position, int x) const;
  void DrawNewMail(Graphics& g);
  void DrawAddressee(Graphics& g) const;
  void DrawPreview(Graphics& g) const;
  void DrawNextLineBox(Graphics& g) const;
  void DrawNewMailButton(Graphics& g, int position, int x) const;
  void DrawWordSelect(Graphics& g);
  void DrawFriendSelect(Graphics& g);
  void DrawSendMail(Graphics& g);

  MailManager* const mailMan_;
  ScrollList list_{1, 1, 0, 0, 1, 0};  // of mails, lines, words or addressees
  int select2_ = NO_CHOICE, select3_ = NO_CHOICE, select4_ = NO_CHOICE;
  /// The part of the mailbox that the keyboard has reached, as a touch value; 0 after a touch. VALUE_SELECT is the row
  /// at the cursor, VALUE_SELECT2 its mark box.
  int keyPart_ = 0;
  int frame_ = 0;
  bool darken_ = false;
  Step onRequestEnd_;
  bool isVersionCheckDue_ = false;

  // Of the message window
  Ref<Mail> mail_;
  Array<TextLayout> layouts_;  // one for each line
  int typedLine_ = 0;

  // Of the modes that compose a mail
  Ref<FriendCompany> friend_;   // the addressee, once chosen
  Array<MailWordData*> words_;  // of the mail; in the choice of a word those on offer
  int mode_ = NEW_MAIL_MODE_NEW;
  std::optional<Array<std::string>> texts_;            // the lines of the preview; none until the body is begun
  Ref<MailForm> form_;                                 // the choice that is open
  Button askedButton_ = MESSAGE_WINDOW_BUTTON_CANCEL;  // which dialog_ asks about
  int lineNumber_ = 0, processStep_ = WORD_SELECT_STEP_GROUP;
  Array<Ref<FriendCompany>> friendCompanyList_;
  Ref<FriendGameData> friendGameData_;
};
