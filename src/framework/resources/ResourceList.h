#pragma once

#include <string>
#include <string_view>

#include "base/Array.h"
#include "framework/graphics/images/Image.h"

/// The lines of a list file: "number TAB entry", or an entry alone, which takes the smallest number that is left. Blank
/// lines count too.
namespace ResourceList {

/// The entries by number, empty where there is none. Throws NumberFormatException or IllegalFileException.
Array<std::string> ByNumber(const Array<std::string>& lines);
/// Overlays a language's lines on the entries: each has its number, else one more than the line before.
void Replace(Array<std::string>& entries, const Array<std::string>& lines);

}  // namespace ResourceList

/// "file.png,option,...": how an image is loaded and drawn.
struct ImageEntry {
  explicit ImageEntry(const std::string& entry);

  std::string file;
  std::string paletteFile;
  bool keepsBytes = false;  // "bin": the texture can be made again
  bool isLoose = false;     // "res": a packaged file of its own, read when it is drawn
  Image::Format format = Image::Format::Default;
  Image::Filter filter = Image::Filter::Default;
  int renderQueue = 0;        // "q+2"
  int atlas = -1;             // "@1"
  int width = 0, height = 0;  // "32x16": the design size
};

/// "file,u,v,c4": a sprite animation, mirrored left to right and top to bottom, with a cache of 4 frames.
struct SebEntry {
  explicit SebEntry(const std::string& entry);

  std::string file;
  bool reverseU = false, reverseV = false;
  int cacheSize = 0;
};
