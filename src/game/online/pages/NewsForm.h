#pragma once

#include <string>

#include "game/screens/MyFormBase.h"

/// Holds the news that NewsBanner shows. It is never pushed.
class NewsForm : public MyFormBase {
 public:
  static constexpr int FORMID_NEWS = 913;

  static NewsForm* GetInstance();
  std::string GetTypeName() const override { return "NewsForm"; }

  /// Loads list and pictures from the server, else from the copy on the device. On a worker; never throws.
  void GetNewsData();
  bool IsNewsActive() const;

 private:
  NewsForm();
};
