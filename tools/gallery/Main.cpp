/*
 * Shows the pictures of one asset set in a scrolling window, or writes them all to a PNG. Run
 * finds the set by name, loads its numbered and named pictures and builds a Sheet from them, which
 * a Gallery then shows. With one argument the player runs until it is closed; with more,
 * TakePicture steps a headless player and joins its screenshots. Errors travel as exceptions up to
 * main, which prints them and returns 1.
 */
#include "engine/Main.h"

#include <algorithm>
#include <iostream>

#include "engine/system/Files.h"
#include "framework/graphics/images/Image.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/codecs/Keys.h"
#include "framework/io/storage/AssetReader.h"
#include "framework/resources/JarInflater.h"
#include "framework/resources/ResourceManager.h"
#include "tools/gallery/Gallery.h"
#include "tools/pack/Package.h"

namespace {

constexpr const char* USAGE =
    "gallery SET                      plays the animations of a set of assets/: com, event/5\n"
    "gallery SET FILE.png [PERCENT]   writes them to a picture, frame by frame; 200 is the usual size on the screen\n";

struct Source {
  pack::Package package;
  pack::Package::Part part;

  // The first pack of the part counts; a part without packs uses the one named after its package,
  // so "com" gives "com.dat".
  std::string PackFile() const { return (part.set.packs.empty() ? package.name : part.set.packs.front()) + ".dat"; }
};

/// All sets with pictures, by name: "com" or, of a folder with several sets, "event/5".
std::map<std::string, Source> FindSources() {
  std::map<std::string, Source> sources;
  std::vector<std::string> files;
  for (const pack::Package& package : pack::Package::ReadAll(ASSETS, files)) {
    for (const pack::Package::Part& part : package.parts) {
      // A part without any picture would make an empty sheet, so it is not offered.
      if (part.set.pictures.empty() && part.set.namedPictures.empty()) continue;
      sources[package.name + (part.list.empty() ? "" : "/" + part.list)] = {package, part};
    }
  }
  return sources;
}

std::string Help() {
  std::string help = std::string(USAGE) + "\nSets:";
  for (const auto& [name, source] : FindSources()) help += " " + name;
  return help;
}

Source FindSource(const std::string& name) {
  const std::map<std::string, Source> sources = FindSources();
  const auto found = sources.find(name);
  if (found == sources.end()) throw ArgumentException("no set of pictures " + name + ", see --help");
  // Returned as a copy, because the map it was found in ends with this function.
  return found->second;
}

Bytes ReadData(const std::string& file) {
  std::optional<Bytes> data = AssetReader::GetData(file);
  if (!data) throw FileNotFoundException(file);
  return std::move(*data);
}

std::unique_ptr<ResourceManager> LoadSet(const Source& source) {
  const auto& [package, part] = source;
  ResourceManager::ListFiles lists;
  // For "event/5" the list is "5", and the first two names become "img5" and "seb5"; the other
  // five stay empty.
  if (!part.list.empty()) lists = {"img" + part.list, "seb" + part.list, "", "", "", "", ""};
  auto set = std::make_unique<ResourceManager>(lists);
  // A part with named pictures only gets a set with nothing loaded; its sheet consists of what
  // LoadNamedImages finds.
  if (part.set.pictures.empty()) return set;
  if (package.IsBuiltIn()) {
    set->LoadBuiltIn(package.name);
  } else {
    set->Load(ReadData(source.PackFile()));
  }
  set->UseAllImages();
  return set;
}

Sheet::NamedImages LoadNamedImages(const Source& source) {
  Sheet::NamedImages images;
  if (source.part.set.namedPictures.empty()) return images;
  // Opened as soon as there is one named picture, even if all of them are loose, so the pack file
  // must exist then.
  const JarInflater pack(ReadData(source.PackFile()));
  for (const auto& [name, picture] : source.part.set.namedPictures) {
    const std::string file = name + ".png";
    // Loose pictures are files in the folder of the package, the others entries of the pack. A
    // missing one ends the program with an exception either way.
    const SharedBytes data = picture.isLoose ? ReadData(source.package.name + "/" + file) : pack.GetData(file).value();
    const Ref<Image> image = Image::Load(data, Image::Format::Default, Image::Filter::Bilinear);
    // The size comes from the description of the set, not from the pixels of the file.
    image->SetStandardResolution(picture.size.width, picture.size.height);
    images[name] = image;
  }
  return images;
}

template <class T>
Sheet::Names NamesOf(const std::map<int, T>& things) {
  Sheet::Names names;
  for (const auto& [number, thing] : things) {
    // A thing without constants gets no entry at all, and its title is then just the number. Two
    // constants A and B give "A B ".
    for (const std::string& constant : thing.constants) names[number] += constant + " ";
  }
  return names;
}

/// Draws the sheet part by part: it is higher than a screen can be.
engine::Pixmap TakePicture(const Sheet& sheet, float scale, engine::PlayerOptions options) {
  constexpr int highestScreen = 2000;
  engine::Pixmap picture(static_cast<int>(sheet.GetWidth() * scale), static_cast<int>(sheet.GetHeight() * scale));
  options.headless = true;
  options.width = picture.width;
  // Also the step of the loop below. A lower picture gets a screen of its own height and is done
  // in one step.
  options.height = std::min(picture.height, highestScreen);
  Gallery* gallery = nullptr;
  engine::Player player(options, [&] {
    auto application = std::make_unique<Gallery>(sheet);
    // The player owns the gallery; this plain pointer serves only to scroll it while the player
    // lives.
    gallery = application.get();
    return application;
  });
  for (int next = 0; next < picture.height; next += options.height) {
    // The last part is moved up to end at the lower edge. A picture of 4500 rows is taken at 0,
    // 2000 and 2500, where the last part writes 1500 rows a second time with the same content.
    const int top = std::min(next, picture.height - options.height);
    gallery->ScrollTo(static_cast<float>(top) / scale);
    // Each step also advances the gallery's tick. That doesn't show between the parts, since
    // frames that share a cell in the Frames style look alike.
    player.Step();
    // Rows are stored from the bottom up, so the top part goes to the end of the buffer. Of 4500
    // rows the part at 0 starts after 2500 rows, the one at 2500 at the very beginning.
    const std::size_t rowsBelow = static_cast<std::size_t>(picture.height - top - options.height);
    std::ranges::copy(player.Screenshot().rgba,
                      picture.rgba.begin() + static_cast<std::ptrdiff_t>(rowsBelow * picture.width * 4));
  }
  return picture;
}

int Run(const engine::PlayerOptions& options) {
  const std::vector<std::string>& words = options.launchArguments;
  if (words.empty() || words.size() > 3) throw ArgumentException(Help());
  const Source source = FindSource(words[0]);
  // Both settings come before LoadSet and LoadNamedImages, which read through AssetReader.
  AssetReader::SetSecurity({}, true);
  Encrypter::SetEncryptionKey(Keys::Get("record"));
  const std::unique_ptr<ResourceManager> set = LoadSet(source);
  const Sheet::NamedImages named = LoadNamedImages(source);
  const auto makeSheet = [&](Sheet::Style style, float width) {
    return Sheet(*set, NamesOf(source.part.set.animations), NamesOf(source.part.set.pictures), named, style, width);
  };
  if (words.size() == 1) {
    float width = 240;
    // Wide enough for the widest named image with its gaps: one of 400 units makes the sheet 408
    // wide.
    for (const auto& [name, image] : named) width = std::max(width, Sheet::WidthFor(*image));
    // The gallery keeps only a reference to the sheet, so the sheet must outlive the player.
    const Sheet sheet = makeSheet(Sheet::Style::Playing, width);
    return engine::Player(options, [&] { return std::make_unique<Gallery>(sheet); }).Run();
  }
  // 150 percent gives 1.5 pixels for each unit; without the argument it is 2, and the 800 units
  // become 1600 pixels. A word that doesn't start with a number makes std::stof throw.
  const float scale = words.size() == 3 ? std::stof(words[2]) / 100 : 2;
  engine::Files::Replace(words[1], EncodePng(TakePicture(makeSheet(Sheet::Style::Frames, 800), scale, options)));
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  try {
    const std::vector<std::string> words(arguments + 1, arguments + count);
    // Looked for before the command line is parsed, so --help works next to any other words.
    if (std::ranges::find(words, "--help") == words.end()) return Run(engine::ParseCommandLine(words));
    std::cout << Help() << '\n';
    return 0;
  } catch (const std::exception& failure) {
    std::cerr << failure.what() << '\n';
    return 1;
  }
}
