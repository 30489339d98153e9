#pragma once

#include <atomic>
#include <optional>
#include <string>
#include <string_view>

#include "base/Ref.h"
#include "game/store/billing/BillingItem.h"

/// A delivery that is due, of a product or a gift, or the taking back of one.
class ApplyTask {
 public:
  static constexpr int TYPE_PROVISION = 0, TYPE_CANCEL = 1;
  /// Speaks in a talk gift that names no known character.
  static constexpr int DEFAULT_TALK_CHARA = 5, LAST_TALK_CHARA = 18;

  ApplyTask() = default;
  ApplyTask(Ref<BillingItem> item, int type, bool notice) { Init(std::move(item), "", type, notice); }
  /// A gift is "goods" or "goods,name" with goods such as "coin_5"; "character TAB text" for a talk; or a script, which
  /// begins with "@".
  explicit ApplyTask(std::string_view gift) { Init(nullptr, gift, TYPE_PROVISION, true); }
  void Init(Ref<BillingItem> item, std::string_view gift, int type, bool notice);

  bool Enable() const { return IsItem() || IsGift(); }
  bool IsItem() const { return item_ != nullptr; }
  bool IsGift() const { return gift_.Length() > 0; }
  bool IsGiftScript() const { return gift_.StartsWith("@"); }
  /// It waits for a running game and is saved with that.
  bool IsGameApply() const { return IsGift() || (item_ && item_->Check(BillingItem::FLAG_GAMEONLY)); }
  bool Equals(const ApplyTask& other) const;

  std::string GetProvisionType() const { return goods_.type; }
  int GetProvisionValue() const { return goods_.value; }

  /// int32 index of the product or -1, gift text, int8 type, bool notice.
  void Serialize(OutputStream& stream) const;
  void Deserialize(InputStream& stream);

  Ref<BillingItem> item_;
  SecureString gift_;
  int type_ = TYPE_PROVISION;
  bool notice_ = false;             // a screen reports it before it is delivered
  std::atomic<bool> lock_ = false;  // it is being carried out
  SecureString name_, productId_;
  Provision goods_;
  int talkCharaId_ = 0;
  std::optional<SecureString> talkText_;

 private:
  void ReadTalk(std::string_view gift);
  void ReadGoods(std::string_view gift);
  std::string FindNameOfGoods() const;
};
