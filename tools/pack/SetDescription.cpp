/*
 * Reads a set.txt line by line into a SetDescription. A line that starts at the margin is a
 * statement; an indented one adds details to the image or sprite of the statement before it. Each
 * parsing method takes the words it knows from the line, and ParseLine rejects what is left over.
 * The order of lines matters, since "english image" and "like" look up entries that were added
 * above.
 */
#include "tools/pack/SetDescription.h"

#include <algorithm>
#include <sstream>

namespace pack {

namespace {

class SetParser {
 public:
  explicit SetParser(SetDescription& set) : set_(set) {}

  void ParseLine(int number, const std::string& line) {
    Words words({set_.file, number}, line);
    if (words.IsEmpty()) return;
    if (line.starts_with(' ') || line.starts_with('\t')) {
      ParseDetail(words);
    } else {
      // Forgets the previous owner first, so an indented line after a "sound" or "file" statement
      // fails instead of changing an earlier image.
      picture_ = nullptr;
      animation_ = nullptr;
      ParseStatement(words);
    }
    // Also catches unknown statements: ParseStatement takes nothing from them, so their first word
    // is still here.
    if (!words.IsEmpty()) words.Fail("\"" + words.Take("word") + "\" means nothing here");
  }

 private:
  void ParseStatement(Words& words) {
    // Taken before the keyword: for an image it leads to the size of the twin, for a sprite to a
    // separate map.
    const bool isEnglish = words.TakeIf("english");
    if (words.TakeIf("image")) return isEnglish ? ParseEnglishImage(words) : ParseImage(words);
    if (words.TakeIf("sprite")) return ParseSprite(words, isEnglish ? set_.englishAnimations : set_.animations);
    if (words.TakeIf("sound")) return ParseSound(words);
    if (words.TakeIf("file")) return ParseFile(words);
    if (words.TakeIf("built-in")) {
      set_.isBuiltIn = true;
    } else if (words.TakeIf("folder")) {
      set_.isFolder = true;
    } else if (words.TakeIf("pack")) {
      while (!words.IsEmpty()) set_.packs.push_back(words.Take("name"));
    }
  }

  void ParseDetail(Words& words) {
    // At most one of the two pointers is set, as ParseLine clears both before each statement.
    if (picture_) return ParseCollection(words);
    if (!animation_) words.Fail("an indented line belongs to an image or a sprite");
    words.TakeIf("layer") ? ParseLayer(words) : ParseFrames(words);
  }

  // Each number of the range gets its own copy: 5 to 7 makes three entries with equal size and
  // constants. `picture_` ends on the last one, 7, which is where an indented line goes.
  void ParseImage(Words& words) {
    const Range numbers = words.TakeRange("image number");
    Picture picture{.place = words.At(), .size = words.TakeSize("size")};
    picture.constants = words.TakeConstants();
    if (words.TakeIf("pixels")) picture.pixels = words.TakeSize("size");
    for (int number = numbers.first; number <= numbers.last; ++number) {
      if (!set_.pictures.emplace(number, picture).second) words.Fail("image " + std::to_string(number) + " again");
      picture_ = &set_.pictures.at(number);
    }
  }

  // Changes an image that stands further up and leaves `picture_` null, so no indented line can
  // follow.
  void ParseEnglishImage(Words& words) {
    const int number = words.TakeNumber("image number");
    const auto found = set_.pictures.find(number);
    if (found == set_.pictures.end()) words.Fail("no image " + std::to_string(number) + " above");
    found->second.englishSize = words.TakeSize("size");
  }

  void ParseCollection(Words& words) {
    if (!words.TakeIf("pieces")) words.Fail("\"pieces\" is wanted");
    Collection& collection = picture_->collection.emplace();
    collection.place = words.At();
    collection.size = words.TakeSize("size");
    // Optional: without "from" the point keeps its default.
    if (words.TakeIf("from")) collection.from = words.TakePoint("place");
    if (!words.TakeIf("of")) words.Fail("\"of\" and a set are wanted");
    collection.set = words.Take("set");
    collection.images = words.TakeRange("image");
  }

  void ParseSprite(Words& words, std::map<int, Animation>& animations) {
    const int number = words.TakeNumber("sprite number");
    Animation animation;
    // Held apart because "like" overwrites the whole animation, including its constants. Place,
    // number and constants of the new sprite are put in after the copy; counts, look and the lines
    // for layers and frames are inherited.
    const std::vector<std::string> constants = words.TakeConstants();
    if (words.TakeIf("like")) animation = Find(words, words.TakeNumber("sprite number"));
    animation.place = words.At();
    animation.number = number;
    animation.constants = constants;
    while (!words.IsEmpty()) {
      if (words.TakeIf("frames")) {
        animation.frames = words.TakeNumber("count of frames");
      } else if (words.TakeIf("layers")) {
        animation.layers = words.TakeNumber("count of layers");
      } else {
        Look look;
        // A word that is no look ends the loop and is left for ParseLine to reject.
        if (!look.Read(words)) break;
        animation.look = animation.look.With(look);
      }
    }
    // Checked only now, since the counts may come from "like" or from this line.
    if (animation.frames < 1 || animation.layers < 1) words.Fail("an animation has at least one frame and layer");
    const auto [added, isNew] = animations.emplace(number, std::move(animation));
    if (!isNew) words.Fail("sprite " + std::to_string(number) + " again");
    animation_ = &added->second;
  }

  // Searches the ordinary sprites only, so an English sprite can be "like" one of those but not
  // like another English one.
  const Animation& Find(const Words& words, int number) const {
    const auto found = set_.animations.find(number);
    if (found == set_.animations.end()) words.Fail("no sprite " + std::to_string(number) + " above");
    return found->second;
  }

  void ParseLayer(Words& words) {
    Animation::LayerLine layer{.place = words.At(), .number = words.TakeNumber("layer")};
    while (layer.look.Read(words)) {
    }
    // Layers count from 0, so a line for layer 4 raises a count of 2 to 5. A count that is already
    // high enough stays.
    animation_->layers = std::max(animation_->layers, layer.number + 1);
    animation_->layerLines.push_back(std::move(layer));
  }

  // Before the first layer line the frames apply to the animation as a whole, afterwards to the
  // latest layer, which may be one copied by "like". Several ranges in a line share one look.
  void ParseFrames(Words& words) {
    const std::vector<Range> runs = words.TakeRanges("frame");
    Look look;
    while (look.Read(words)) {
    }
    auto& lines = animation_->layerLines.empty() ? animation_->frameLines : animation_->layerLines.back().frames;
    for (const Range& frames : runs) lines.push_back({words.At(), frames, look});
  }

  void ParseSound(Words& words) {
    const int number = words.TakeNumber("sound number");
    Clip clip{.place = words.At(), .constants = words.TakeConstants()};
    clip.name = words.Take("name");
    if (!set_.clips.emplace(number, clip).second) words.Fail("sound " + std::to_string(number) + " again");
  }

  void ParseFile(Words& words) {
    const std::string name = words.Take("name");
    NamedPicture picture{.place = words.At(), .size = words.TakeSize("size")};
    if (words.TakeIf("pixels")) picture.pixels = words.TakeSize("size");
    picture.isLoose = words.TakeIf("loose");
    if (!set_.namedPictures.emplace(name, picture).second) words.Fail("file " + name + " again");
  }

  SetDescription& set_;
  // What indented lines belong to.
  Picture* picture_ = nullptr;
  // Both point into the maps of `set_`, whose nodes stay in place when more entries are added.
  Animation* animation_ = nullptr;
};

}  // namespace

SetDescription SetDescription::Parse(const std::string& file, const std::string& text) {
  SetDescription set{.file = file};
  SetParser parser(set);
  std::istringstream lines(text);
  int number = 0;
  // Counts from 1 and includes blank lines, so that the places in messages match the file.
  for (std::string line; std::getline(lines, line);) parser.ParseLine(++number, line);
  return set;
}

// Every picture gets an entry; one without an English size has its ordinary size in both
// languages.
ImageSizes SetDescription::Sizes(bool isEnglish) const {
  ImageSizes sizes;
  for (const auto& [number, picture] : pictures) {
    sizes[number] = isEnglish ? picture.englishSize.value_or(picture.size) : picture.size;
  }
  return sizes;
}

}  // namespace pack
