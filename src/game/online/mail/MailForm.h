#pragma once

#include <string>

#include "base/Ref.h"
#include "game/screens/MyFormBase.h"

class ResourceManager;

/// The mail screen. Each of its modes is a form of its own; the mailbox opens the others.
class MailForm : public MyFormBase {
 public:
  static constexpr int FORMID_MAIL = 910;
  static constexpr int TYPE_MAIL_BOX = 0, TYPE_MAIL_MESSAGE = 1, TYPE_NEW_MAIL = 2, TYPE_WORD_SELECT = 3,
                       TYPE_FRIEND_SELECT = 4, TYPE_SEND_MAIL = 5;

  explicit MailForm(int type);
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
};
