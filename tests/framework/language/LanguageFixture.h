/*
 * Sets up a tiny game with packaged tables, templates and a locale, and lets tests restart the
 * program in the same process. A test writes its files first, then calls Start, which resets the
 * static language state and runs one step so that the language is loaded. Select and LoadOwnPack
 * then change the language as a player would, and TakeDialogs tells which messages appeared.
 */
#pragma once

#include "engine/system/Files.h"
#include "engine/system/PackagedData.h"
#include "framework/app/ApplicationTest.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/language/Language.h"
#include "tools/pack/PackFile.h"
#include "tools/pack/TextFile.h"

/// A small game in both languages on a Japanese device, with packaged data of the test's own.
class LanguageFixture : public ApplicationTest {
 protected:
  using Texts = std::map<std::string, std::string>;

  LanguageFixture() {
    auto device = std::make_unique<DeviceWithLocale>(script_);
    // Taken before the move, which gives the ownership away.
    device_ = device.get();
    engine::Device::Set(std::move(device));
    engine::PackagedData::SetFolder(data_.Path());
    module_.configuration = {{"DEBUG", false}, {"PRINT", false}, {"FENRO_EDITOR", false}, {"LANGUAGE", -1}};
    WriteArchive("language.dat", {{"config.inf", "[config]\nversion = 1"}});
    // The templates below name places as row and column from 0: "2,text,2-1" is "For money", since
    // the blank line counts as row 1. Record 8 names column 7, which doesn't exist, so that a pack
    // using it fails.
    WriteArchive("xls.dat", {{"english.lproj/text.txt", "社長\tBoss\n\n有償\tFor money\n"},
                             {"english.lproj/softkey.txt", "話す\tTalk\n"},
                             {"japanese.lproj/text.txt", "社長\tしゃちょう\n"}});
    Write("language_pack_format.txt", "text,10,9\nsoftkey,10,9\nsheet,10,9\nitem,10,9,fixed\n");
    Write("language_pack_template_en.txt",
          "1,text,0-1,Boss\n2,text,2-1,For money\n3,softkey,0-1,Talk\n4,lib.language,0-0,Sold out\n"
          "5,lib.language,0-0,Spring\n6,lib.language,0-0,Summer\n7,item,0-1,Tea\n8,softkey,0-7,Nowhere");
    Write("language_pack_template_ja.txt",
          "1,text,0-1,社長\n2,text,2-1,有償\n3,softkey,0-1,話す\n4,lib.language,0-0,売り切れ\n"
          "5,lib.language,0-0,春\n6,lib.language,0-0,なつ\n7,item,0-1,お茶\n8,softkey,0-7,無");
  }
  ~LanguageFixture() override {
    // The player ends before the static fields are reset and the data folder is put back, as it
    // runs on both.
    player_.reset();
    Language::InitStaticFields();
    engine::PackagedData::SetFolder(dataBefore_);
  }

  /// Starts the program, or starts it again.
  void Start() {
    // The old player must be gone before the state is reset and a new one is built.
    player_.reset();
    Language::InitStaticFields();
    Language::SetNewLanguageState(Language::LANGUAGENEW_STATE_INIT);
    player_.emplace(options_, Factory());
    player_->Step();
  }

  void Write(const std::string& file, const std::string& text) const {
    engine::Files::Replace(data_ / file, pack::ToBytes(text));
  }
  void WriteArchive(const std::string& file, const Texts& texts) const {
    pack::PackEntries entries;
    for (const auto& [name, text] : texts) entries[name] = pack::ToBytes(text);
    engine::Files::Replace(data_ / file, pack::MakePackFile(entries));
  }

  static bool Select(const std::string& file) { return Language::SetLanguagePack(file, std::nullopt, true); }
  static bool LoadOwnPack(const std::string& text) {
    return Language::SetLanguagePack("Mine", pack::ToBytes(text), true);
  }

  /// The dialogs since the last call.
  std::vector<std::string> TakeDialogs() {
    std::vector<std::string> calls = script_.Take();
    // Take empties the script, so other calls recorded up to now are lost as well.
    std::erase_if(calls, [](const std::string& call) { return !call.starts_with("dialog"); });
    return calls;
  }

  /// The program asks for it once in a process.
  static inline std::array<std::string, 2> locale_ = {"ja", "JP"};
  // Initialised before the constructor's body sets the test's folder, so it holds the former one.
  const std::string dataBefore_ = engine::PackagedData::Folder();
  const TestFolder data_;
  std::optional<engine::Player> player_;

 private:
  class DeviceWithLocale : public TestDevice {
   public:
    using TestDevice::TestDevice;
    std::array<std::string, 2> Locale() override { return locale_; }
  };
};
