/*
 * Turns packages into the files that the program loads. The constructor reads the drawings, checks
 * them against the sets, orders the pictures from the cache and makes the tables, so mistakes
 * there show before a pack is built. MakeData and MakeBuiltIn come afterwards: through MakeEntries
 * they join lists, animations, texts and pictures, the latter fetched by the digests that the
 * orders keep. A picture that collects others is put together at that stage, once its pieces can
 * be fetched.
 */
#include "tools/pack/Packer.h"

#include <algorithm>
#include <ranges>

#include "engine/system/Files.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/codecs/Keys.h"
#include "framework/io/codecs/MD5.h"
#include "tools/pack/LanguageTemplates.h"
#include "tools/pack/SpriteFile.h"
#include "tools/pack/Tables.h"
#include "tools/pack/TextFile.h"
#include "tools/pack/Translations.h"

namespace pack {

namespace {

std::string ToLower(std::string name) {
  // The characters pass as unsigned, since tolower is undefined for negative values.
  std::ranges::transform(name, name.begin(), [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
  return name;
}

std::string SizeText(Size size) { return std::to_string(size.width) + "x" + std::to_string(size.height); }

/// "007.png"
std::string FileName(int number, const char* extension) {
  const std::string digits = std::to_string(number);
  // The test keeps the unsigned difference from wrapping: 1000 has four digits and stays
  // "1000.png".
  return std::string(digits.size() < 3 ? 3 - digits.size() : 0, '0') + digits + extension;
}

/// Files of a numbered list lie in a folder of its own.
std::string Folder(const Package::Part& part) { return part.list.empty() ? "" : part.list + "/"; }

/// Lines with numbers and without an end of line behind the last one.
template <class T, class Entry>
Bytes MakeList(const std::map<int, T>& things, Entry entry) {
  std::string text;
  for (const auto& [number, thing] : things) {
    text += (text.empty() ? "" : "\n") + std::to_string(number) + "\t" + entry(number, thing);
  }
  return ToBytes(text);
}

/// Among loose files lists are plain texts.
std::string LooseName(const std::string& entry) {
  return entry.ends_with(".inf") ? entry.substr(0, entry.size() - 4) + ".txt" : entry;
}

}  // namespace

Packer::Packer(const std::vector<Package>& packages, PictureCache& pictures, std::vector<std::string>& files,
               const std::vector<std::string>& translations)
    : packages_(packages), pictures_(pictures) {
  // The orders keep the addresses of these packages and of their collections, so the list must not
  // change while the Packer is in use.
  for (const Package& package : packages_) {
    for (const Package::Part& part : package.parts) {
      const Drawings drawings(part.folder, files);
      CheckAllListed(part, drawings);
      OrderPictures(package, part, drawings);
    }
    if (!package.hasTables) continue;
    tables_[package.name] = MakeTables(package.folder, files);
    // merge takes over just the names that are still free, so a table wins over a translation file
    // of the same name.
    tables_[package.name].merge(JoinTranslations(translations));
  }
  // Stands behind the loops, when the pictures of all packages have been added; Get is called
  // later than this.
  pictures_.MakeAll();
}

void Packer::CheckAllListed(const Package::Part& part, const Drawings& drawings) {
  for (const auto& [key, drawing] : drawings.All()) {
    const std::string& name = key.first;
    // Compares with the plain number, because Drawings has taken the zeros in front away:
    // "012-name" is known as "12".
    const auto hasNumber = [&](int number) { return std::to_string(number) == name; };
    const bool isListed =
        part.set.namedPictures.contains(name) || std::ranges::any_of(std::views::keys(part.set.pictures), hasNumber);
    // The reverse is allowed: a listed picture without a drawing gets a box from Order.
    if (!isListed) throw Mistake(drawing.place, "picture " + name + " isn't listed in " + part.set.file);
  }
}

void Packer::OrderPictures(const Package& package, const Package::Part& part, const Drawings& drawings) {
  for (const auto& [number, picture] : part.set.pictures) {
    const std::string name = std::to_string(number), file = FileName(number, ".png");
    OrderedPicture order{.package = &package, .entry = Folder(part) + file};
    if (picture.collection) order.collection = &*picture.collection;
    Order(order, drawings.Find(name, false), name, picture.size, picture.pixels);
    // Noted before the English twin is ordered, so collections are made of the Japanese pieces.
    digests_[{package.name, number}] = ordered_.back().digest;

    const Drawing* english = drawings.Find(name, true);
    // A twin is needed for an English drawing or for a size of its own; with the size alone it
    // becomes a box. Otherwise there is no English file.
    if (!english && !picture.englishSize) continue;
    order.entry = Folder(part) + ENGLISH_FOLDER + file;
    // The pixel size set for the Japanese picture isn't passed on; Order reckons it from the
    // English size.
    Order(order, english, name, picture.englishSize.value_or(picture.size), std::nullopt);
  }
  for (const auto& [name, picture] : part.set.namedPictures) {
    OrderedPicture order{.package = &package, .entry = name + ".png", .isLoose = picture.isLoose};
    Order(order, drawings.Find(name, false), name, picture.size, picture.pixels);
    const Drawing* english = drawings.Find(name, true);
    // Named pictures have no English size, so just a drawing makes a twin.
    if (!english) continue;
    order.entry = ENGLISH_FOLDER + order.entry;
    Order(order, english, name, picture.size, picture.pixels);
  }
}

void Packer::Order(OrderedPicture picture, const Drawing* drawing, const std::string& label, Size size,
                   std::optional<Size> pixels) {
  picture.pixels = pixels.value_or(Size{size.width * DENSITY, size.height * DENSITY});
  // A collection has no drawing to hand in and its digest isn't set here; Render makes its key
  // from the pieces.
  if (!picture.collection) {
    picture.digest = pictures_.Add({drawing ? *drawing : MakeBox(label, size), size, picture.pixels});
  }
  ordered_.push_back(std::move(picture));
}

const Bytes& Packer::Render(const OrderedPicture& picture) {
  if (!picture.collection) return pictures_.Get(picture.digest);
  const Collection& collection = *picture.collection;
  // The key of the sheet in the cache. It holds the pixel size, the size and corner of the cut and
  // the digests of the pieces in order, so a change to one of them makes a new sheet. Whatever
  // else comes to influence Collect must be added here, or the cache would return an outdated
  // picture.
  std::string source = "collection " + SizeText(picture.pixels) + " " + SizeText(collection.size) + " " +
                       std::to_string(collection.from.x) + "," + std::to_string(collection.from.y);
  for (int image = collection.images.first; image <= collection.images.last; ++image) {
    source += " " + FindPiece(collection, image);
  }
  return pictures_.GetOrMake(MD5::GetValue(ToBytes(source)), [&] { return EncodePng(Collect(picture)); });
}

const std::string& Packer::FindPiece(const Collection& collection, int image) const {
  // The digests of all packages are there by now, so a collection may name a set that comes later
  // in the list. Named pictures aren't found here.
  const auto found = digests_.find({collection.set, image});
  if (found != digests_.end()) return found->second;
  throw Mistake(collection.place, "no image " + std::to_string(image) + " in " + collection.set);
}

Pixels Packer::Collect(const OrderedPicture& picture) const {
  const Collection& collection = *picture.collection;
  // The description counts in points, while the pieces and the sheet are in pixels.
  const Size size{collection.size.width * DENSITY, collection.size.height * DENSITY};
  const Point from{collection.from.x * DENSITY, collection.from.y * DENSITY};
  Pixels sheet(picture.pixels);
  Point place;
  for (int image = collection.images.first; image <= collection.images.last; ++image) {
    Copy(DecodePng(pictures_.Get(FindPiece(collection, image))), from, size, sheet, place);
    place.x += size.width;
    // Starts a new row when the next piece would stick out. On a sheet 100 pixels wide, pieces of
    // 40 go to 0 and 40; the third would reach 120 and moves to the start of the next row.
    if (place.x + size.width > picture.pixels.width) place = {0, place.y + size.height};
  }
  return sheet;
}

void Packer::AddLists(const Package::Part& part, PackEntries& entries) {
  const SetDescription& set = part.set;
  const std::string folder = Folder(part);
  // A set with nothing but named pictures gets no lists.
  if (set.pictures.empty() && set.animations.empty() && set.clips.empty()) return;
  entries["img" + part.list + ".inf"] = MakeList(set.pictures, [&](int number, const Picture& picture) {
    // The texture is made from the kept bytes when it is first drawn, and again whenever it is needed.
    std::string entry = folder + FileName(number, ".png") + ",bin,bi," + SizeText(picture.size);
    if (picture.englishSize) entry += ",e" + SizeText(*picture.englishSize);
    return entry;
  });
  entries["seb" + part.list + ".inf"] =
      MakeList(set.animations, [&](int number, const Animation&) { return folder + FileName(number, ".seb"); });
  // Numbered parts have just the lists of images and animations; those below belong to the part
  // without a number.
  if (!part.list.empty()) return;
  entries["snd.inf"] = MakeList(set.clips, [](int, const Clip& clip) { return clip.name + ".ogg"; });
  for (const char* unused : {"fig.inf", "act.inf", "tex.inf", "grp.inf"}) entries[unused] = {};
}

void Packer::AddAnimations(const Package::Part& part, PackEntries& entries) {
  const ImageSizes sizes = part.set.Sizes(false), englishSizes = part.set.Sizes(true);
  for (const auto& [number, animation] : part.set.animations) {
    const auto twin = part.set.englishAnimations.find(number);
    const bool hasTwin = twin != part.set.englishAnimations.end();
    const Bytes file = MakeSpriteFile(Compose(animation, sizes));
    // Without a description of its own the twin is still composed anew, because English picture
    // sizes can change the result.
    const Bytes english = MakeSpriteFile(Compose(hasTwin ? twin->second : animation, englishSizes));
    entries[Folder(part) + FileName(number, ".seb")] = file;
    // The program falls back on the outer file, so an equal twin would just take up space.
    if (english != file) entries[Folder(part) + ENGLISH_FOLDER + FileName(number, ".seb")] = english;
  }
}

PackEntries Packer::MakeEntries(const Package& package) {
  // Works on a copy, so the tables stay as they are for MakeLanguageTemplates.
  PackEntries entries = package.hasTables ? tables_.at(package.name) : PackEntries();
  for (const Package::Part& part : package.parts) {
    AddLists(part, entries);
    AddAnimations(part, entries);
  }
  for (const OrderedPicture& picture : ordered_) {
    // Compares addresses, so `package` must be the very object from the list and not a copy.
    if (picture.package == &package && !picture.isLoose) entries[picture.entry] = Render(picture);
  }
  // Comes last, so a text replaces a generated entry of the same name.
  for (const std::string& text : package.texts) entries[text] = ToBytes(ReadText(package.folder + "/" + text));
  return entries;
}

Bytes Packer::MakePack(const Package& package) {
  PackEntries entries;
  // Names in a pack are in lower case: "English.lproj/007.png" becomes "english.lproj/007.png".
  // Packages that stay folders skip this step and keep their case.
  for (auto& [name, content] : MakeEntries(package)) entries[ToLower(name)] = content;
  return MakePackFile(entries);
}

std::map<std::string, Bytes> Packer::MakeData() {
  std::map<std::string, Bytes> data;
  for (const Package& package : packages_) {
    for (const OrderedPicture& picture : ordered_) {
      // Loose pictures lie under the name of the package even when the rest of it goes into a
      // pack.
      if (picture.package == &package && picture.isLoose) data[package.name + "/" + picture.entry] = Render(picture);
    }
    if (package.hasTables) data.merge(MakeLanguageTemplates(tables_.at(package.name)));
    if (package.IsFolder()) {
      for (const auto& [name, content] : MakeEntries(package)) data[package.name + "/" + LooseName(name)] = content;
      AddClips(package, data);
      continue;
    }
    Bytes pack = MakePack(package);
    // Encoded in place and once; the names below all get the same bytes.
    Encrypter::Encode(pack, Keys::Get("record"));
    std::vector<std::string> names = package.parts.empty() ? std::vector<std::string>() : package.parts[0].set.packs;
    // A set that names no packs gives one file called after the package, so "com" becomes
    // "com.dat".
    if (names.empty()) names.push_back(package.name);
    for (const std::string& name : names) data[name + ".dat"] = pack;
  }
  return data;
}

/// Sounds that aren't there yet are silent.
void Packer::AddClips(const Package& package, std::map<std::string, Bytes>& data) {
  for (const Package::Part& part : package.parts) {
    for (const Clip& clip : std::views::values(part.set.clips)) {
      const std::string name = clip.name + ".ogg";
      const std::optional<Bytes> content = engine::Files::Read(part.folder + "/" + name);
      // The file lies directly in the folder of the package, without that of the list, so parts
      // with a clip of the same name share it.
      if (content) data[package.name + "/" + name] = *content;
    }
  }
}

std::map<std::string, Bytes> Packer::MakeBuiltIn() {
  std::map<std::string, Bytes> packs;
  // The bytes stay unencoded here, unlike in MakeData, and loose pictures are left out, as
  // MakeEntries skips them.
  for (const Package& package : packages_) packs[package.name] = MakePack(package);
  return packs;
}

}  // namespace pack
