#pragma once

#include <string>

#include "base/Array.h"

/// The parts of a title, in the order in which its battle takes them.
struct IdeaTypes {
  static constexpr int TYPE_GENRE = 0, TYPE_CONTENT = 1, TYPE_METHOD = 2, TYPE_ALL = 3;
  static inline const Array<std::string> IDEA_TYPE_STR{"ｼﾞｬﾝﾙ", "内容", "手法"};
};
