#pragma once

#include <string>
#include <string_view>

namespace engine {

/// A text with a caret between two of its characters.
struct TextEdit {
  std::string text;
  std::size_t caret = 0;  // in bytes
  bool marked = false;    // all of it: what comes next takes its place

  /// Carries out typed characters and EditKeys in their order. What would make the text longer than `maxLength` UTF-16
  /// units is left out; 0: any length.
  void Apply(std::string_view typing, int maxLength);
  void EraseMarked();

 private:
  void Insert(std::string_view character, int maxLength);
  void Edit(char key);
  std::size_t Before() const;
  std::size_t After() const;
};

}  // namespace engine
