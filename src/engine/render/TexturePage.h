#pragma once

#include <map>
#include <memory>
#include <optional>

#include "engine/render/GlName.h"
#include "engine/render/Pixmap.h"
#include "engine/render/Texture.h"

// For the drawing code of this layer only.
namespace engine {

class TexturePage;

/// Where a picture lies on a page. It may end on any thread.
class TexturePlace {
 public:
  TexturePlace() = default;
  TexturePlace(const TexturePlace&) = delete;
  TexturePlace& operator=(const TexturePlace&) = delete;
  ~TexturePlace();

  /// Without a texture when it belongs to another window than the current one.
  TextureView View() const;

 private:
  friend class TexturePage;

  std::shared_ptr<TexturePage> page_;
  int x_ = 0, y_ = 0, width_ = 0, height_ = 0;  // with the border
};

/// A large texture that holds many small pictures, so that draws of different ones can be sent as one.
class TexturePage {
 public:
  /// Null for a picture that is too large to share a page.
  static std::shared_ptr<const TexturePlace> Add(const Pixmap& picture);

  TexturePage();

 private:
  friend class TexturePlace;

  /// Stretches of a length that are taken and given back.
  class Strip {
   public:
    explicit Strip(int length) : gaps_{{0, length}} {}
    /// Where the stretch begins; none when no gap is long enough.
    std::optional<int> Take(int length);
    void Give(int start, int length);

   private:
    std::map<int, int> gaps_;  // their lengths by where they begin
  };
  struct Row {
    int height;
    Strip columns;
    int pictures = 0;
  };

  /// The first page with room for a place of this size, which becomes its own.
  static std::shared_ptr<TexturePage> FindPage(TexturePlace& place);
  bool Find(TexturePlace& place);
  static bool FindInRow(int y, Row& row, TexturePlace& place);
  void Free(const TexturePlace& place);
  void Upload(const TexturePlace& place, const Pixmap& picture) const;

  GlName texture_;
  Strip heights_;
  std::map<int, Row> rows_;  // by their lowest line
};

}  // namespace engine
