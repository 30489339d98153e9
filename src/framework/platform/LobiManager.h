#pragma once

#include <cstdint>

#include "base/Array.h"
#include "framework/io/masked/SecureString.h"

/// Hands the player's scores to the chat and ranking screens of the companion app. A game derives its own.
class LobiManager {
 public:
  static constexpr int TYPE_CHAT = 0, TYPE_RANKING = 1;
  using ScoreLists = Array<Array<std::int64_t>>;

  LobiManager();
  virtual ~LobiManager() = default;
  /// Null before the game has made one.
  static LobiManager* GetInstance() { return instance_; }

  virtual ScoreLists GetScoreList() = 0;
  /// False: the service is offered in Japan only.
  virtual bool IsGlobal() = 0;
  bool IsEnabled();

  /// Saves the game and leaves for the companion app. Nothing unless IsEnabled().
  void Open(int type, int number);
  /// int32 product id, int64 `number`; for a ranking then an int32 count of lists, each an int32 count and its int64s.
  Bytes WriteSendData(int type, int number);

 protected:
  static inline LobiManager* instance_ = nullptr;
  SecureString country_;
};
