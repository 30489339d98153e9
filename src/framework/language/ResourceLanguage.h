#pragma once

/// Whether packaged files are looked up in the folders of the loaded language pack too. A switch of each thread.
class ResourceLanguage {
 public:
  static bool IsUsed() { return isUsed_; }

  /// Off until the end of the scope.
  class Off {
   public:
    Off() { isUsed_ = false; }
    ~Off() { isUsed_ = before_; }
    Off(const Off&) = delete;
    Off& operator=(const Off&) = delete;

   private:
    bool before_ = isUsed_;
  };

 private:
  static inline thread_local bool isUsed_ = true;
};
