#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/Ref.h"
#include "game/screens/MyFormBase.h"

class Friend;

/// The friend screen. Each of its modes is a form of its own.
class FriendForm : public MyFormBase {
 public:
  static constexpr int FORMID_FRIEND = 901;
  static constexpr int TYPE_INPUT_NAME = 0, TYPE_RENAME = 1, TYPE_FRIEND_LIST = 2, TYPE_SEARCH = 3, TYPE_APPLY = 4,
                       TYPE_APPLY_CONFIRM = 5, TYPE_APPROVE = 6, TYPE_APPROVE2 = 7, TYPE_REFUSE = 8, TYPE_REFUSE2 = 9,
                       TYPE_ERROR_MSG = 10, TYPE_ABOUT_FRIEND = 11, TYPE_PLAY_BONUS1 = 12, TYPE_PLAY_BONUS2 = 13,
                       TYPE_NEW_FRIEND_BONUS1 = 14, TYPE_NEW_FRIEND_BONUS2 = 15;

  explicit FriendForm(int type);
  /// An error report with a smaller text below the main one. May be called from a worker.
  static Ref<FriendForm> MakeErrorMsgForm(std::string_view msg, std::string_view msgSub);
  /// How long ago a time was, given in seconds since 1970; translated.
  static std::string GetBootTime(std::int64_t sec);

  std::string GetTypeName() const override { return "FriendForm"; }
  std::string ToString() const override { return "FriendForm:" + std::to_string(type_); }
  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;

  const int type_;
  Ref<Friend> friend_;      // whom the mode is about; the opener sets it
  bool fromTitle_ = false;  // opened from the title screen
};
