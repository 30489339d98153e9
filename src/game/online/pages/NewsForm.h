#pragma once

#include <atomic>
#include <mutex>
#include <string>

#include "base/Array.h"
#include "base/Ref.h"
#include "game/screens/MyFormBase.h"

class Image;

/// Holds the news that NewsBanner shows. It is never pushed.
class NewsForm : public MyFormBase {
 public:
  static constexpr int FORMID_NEWS = 913;

  struct Entry {
    std::string pictureName, intro, caption, url;
    Ref<Image> picture;  // null when the entry is unusable
  };

  static NewsForm* GetInstance();
  std::string GetTypeName() const override { return "NewsForm"; }

  /// Loads list and pictures from the server, else from the copy on the device. On a worker; never throws.
  void GetNewsData();
  /// The load has run to its end.
  bool IsNewsActive() const { return active_; }
  /// The last one is no banner: its picture lies behind the introductions.
  Array<Entry> GetEntries() const;

 private:
  NewsForm() : MyFormBase(FORMID_NEWS) {}

  /// False when the list or a picture is not to be had.
  bool Load();

  std::atomic<bool> active_ = false;
  mutable std::mutex lock_;
  Array<Entry> entries_;
};
