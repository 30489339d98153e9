/*
 * Tests the desktop device: its store, pictures, clock, locale, time zones, links and text
 * drawing, and at the end the fake device. Much of what it reads belongs to the whole program,
 * such as the environment, the data folder, the clock and the console. The tests change these and
 * put them back through Finally or Variable, so that later tests aren't affected. Where the device
 * acts for a player, the player is built first and stays alive during the calls.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/stat.h>

#include <cstdlib>

#include "base/Finally.h"
#include "base/Text.h"
#include "engine/Player.h"
#include "engine/device/DesktopDevice.h"
#include "engine/device/Device.h"
#include "engine/input/VirtualInput.h"
#include "engine/system/Clock.h"
#include "engine/system/Console.h"
#include "engine/system/Files.h"
#include "support/FakeDevice.h"
#include "support/RecordingApplication.h"
#include "support/TestFolder.h"

using engine::Clock;
using engine::DesktopDevice;
using engine::Files;
using testing::ElementsAre;

namespace {

/// Sets an environment variable for a test.
class Variable {
 public:
  // Keeps just the pointer to the name, which must outlive the object. The old value is copied,
  // because setenv may overwrite what getenv pointed to.
  Variable(const char* name, const char* value) : name_(name) {
    if (const char* before = std::getenv(name)) before_ = before;
    setenv(name, value, 1);
  }
  // A variable that wasn't set is removed again, which isn't the same as leaving it empty.
  ~Variable() { before_ ? setenv(name_, before_->c_str(), 1) : unsetenv(name_); }

 private:
  const char* name_;
  std::optional<std::string> before_;
};

}  // namespace

TEST(DesktopDevice, KeepsItsStoreInOneFileAKey) {
  const TestFolder folder;
  const std::string before = Files::DataFolder();
  Files::SetDataFolder(folder.Path());
  const Finally restore([&] { Files::SetDataFolder(before); });

  DesktopDevice device;
  EXPECT_EQ(device.PreferenceKeys(), std::nullopt);
  // Some of these can't be file names as they are: the empty one, the two dots and the one with
  // slashes. Another holds the comma that separates keys in the list.
  const std::vector<std::string> KEYS{"", "..", "1", "a,b", "game/系/0"};
  // The bytes hold the key's length, here 0, 2, 1, 3 and 10, so a value that turns up under the
  // wrong key is noticed.
  for (const std::string& key : KEYS) device.PutPreference(key, Bytes(3, static_cast<std::uint8_t>(key.size())));
  device.PutPreference("gone", {});
  Files::Replace(folder / "prefs/.~kgone", Bytes{1});  // left by a killed write
  device.RemovePreference("gone");
  EXPECT_FALSE(Files::Exists(folder / "prefs/.~kgone"));
  device.RemovePreference("never there");

  // A second device, so that the answers come from the files and not from what the first one
  // remembers.
  DesktopDevice later;
  for (const std::string& key : KEYS) {
    EXPECT_EQ(later.GetPreference(key), Bytes(3, static_cast<std::uint8_t>(key.size())));
  }
  EXPECT_EQ(later.GetPreference("gone"), std::nullopt);
  EXPECT_EQ(later.PreferenceKeys(), "\"\",\"..\",\"1\",\"a\\,b\",\"game/系/0\"");
  // Nothing is left over from the removed key or from writing.
  EXPECT_EQ(Files::List(folder.Path()).size(), KEYS.size());
}

TEST(DesktopDevice, SavesPicturesUnderPlainNamesOnly) {
  const TestFolder folder;
  const std::string before = Files::DataFolder();
  Files::SetDataFolder(folder.Path());
  const Finally restore([&] { Files::SetDataFolder(before); });
  // Empty names, hidden ones and those that lead to another folder are refused.
  for (const char* wrong : {"", ".", "..", "../x.png", "a/b.png", ".hidden"}) {
    EXPECT_FALSE(DesktopDevice().SavePicture(wrong, Bytes(1))) << wrong;
  }
  EXPECT_TRUE(DesktopDevice().SavePicture("20240103-090507.png", Bytes(1)));
  EXPECT_THAT(Files::List(folder.Path()), ElementsAre("Pictures/20240103-090507.png"));
}

TEST(DesktopDevice, ItsClockIgnoresChangesOfTheWallClock) {
  Clock::Freeze(5'000'000);
  const Finally release(Clock::Release);
  DesktopDevice device;
  EXPECT_EQ(device.GetClockTime(), 5'000'000);
  device.SetClockTime(1000, 0);
  Clock::Advance(250'000'000);
  // Counted on from the time that was set, 1000 + 250, and not from the frozen 5'000'000.
  EXPECT_EQ(device.GetClockTime(), 1250);
}

TEST(DesktopDevice, ReadsTheLocaleAsOtherProgramsDo) {
  struct Case {
    const char *language, *all, *messages, *lang, *expected;
  };
  // LC_ALL goes before LC_MESSAGES and that before LANG; an empty one counts as unset. C and POSIX
  // give en_US, even with a LANGUAGE. Otherwise the first entry of LANGUAGE replaces the language:
  // with ja:en, de_DE becomes ja without a country. If the language is the same, the country
  // stays, as in de_AT.
  constexpr Case CASES[] = {
      {"", "", "", "", "en_US"},
      {"", "", "", "en_GB.UTF-8", "en_GB"},
      {"", "", "ja_JP.UTF-8", "en_GB", "ja_JP"},
      {"", "POSIX", "ja_JP", "ja_JP", "en_US"},
      {"ja", "", "", "C.UTF-8", "en_US"},
      {"ja:en", "", "", "de_DE@euro", "ja_"},
      {"de", "", "", "de_AT", "de_AT"},
  };
  for (const Case& test : CASES) {
    const Variable language("LANGUAGE", test.language), all("LC_ALL", test.all);
    const Variable messages("LC_MESSAGES", test.messages), lang("LANG", test.lang);
    const auto locale = DesktopDevice().Locale();
    EXPECT_EQ(locale[0] + "_" + locale[1], test.expected);
  }
}

TEST(DesktopDevice, KnowsTimeZones) {
  struct Case {
    const char* setting;
    int minutes;
  };
  // Such rules count westwards, so JST-9 lies 540 minutes east and 3:30 gives -210. CET has summer
  // time on the frozen day, hence 120. Offsets end at 14 hours, which turns 23 into 840, and an
  // unknown name counts as UTC.
  constexpr Case RULES[] = {
      {"", 0},         {"JST-9", 540},  {"CET-1CEST,M3.5.0,M10.5.0/3", 120}, {"<-0330>3:30", -210},
      {"FAR-23", 840}, {"No/Where", 0},
  };
  // These are looked up in the installed zone files, by name, with a colon before it or by the
  // full path. In July New York has summer time and Sydney doesn't.
  constexpr Case FILES[] = {
      {"Asia/Kathmandu", 345},
      {":America/New_York", -240},
      {"/usr/share/zoneinfo/Asia/Tokyo", 540},
      {"Australia/Sydney", 600},
  };
  constexpr std::int64_t JULY_2026 = 1'782'900'000'000;
  Clock::Freeze(JULY_2026);
  const Finally release([] { Clock::Release(); });
  DesktopDevice device;
  const auto expectOffset = [&](const Case& test) {
    const Variable zone("TZ", test.setting);
    EXPECT_EQ(device.UtcOffsetMillis(device.TimeZoneId()), test.minutes * 60'000) << test.setting;
  };
  std::ranges::for_each(RULES, expectOffset);
  EXPECT_EQ(device.UtcOffsetMillis("Asia/Tokyo"), std::nullopt) << "not the device's own";
  // The rules above need no files, so only the rest is skipped.
  if (!Files::Exists("/usr/share/zoneinfo/Asia/Kathmandu")) GTEST_SKIP() << "no time zones are installed";
  std::ranges::for_each(FILES, expectOffset);
}

TEST(DesktopDevice, OpensWebAndMailAddressesOnly) {
  std::vector<std::string> lines;
  engine::Console::Redirect([&](std::string_view line) { lines.emplace_back(line); });
  const Finally restore([] { engine::Console::Redirect({}); });
  for (const char* url : {"https://example.com/a?b=c", "HTTP://example.com", "mailto:a@example.com"}) {
    EXPECT_TRUE(DesktopDevice().OpenUrl(url)) << url;
  }
  EXPECT_EQ(lines.front(), "opened: https://example.com/a?b=c");
  // Local files, other schemes, addresses with a space, and hosts under .invalid, whatever their
  // case, port or user.
  for (const char* url : {"file:///etc/passwd", "/etc/passwd", "", "javascript:1", "https://a b",
                          "https://api.Example.INVALID:80/x", "http://user@service.invalid"}) {
    EXPECT_FALSE(DesktopDevice().OpenUrl(url)) << url;
  }
}

TEST(DesktopDevice, SaysWhenNothingCanOpenAPage) {
  const TestFolder folder;
  // This player has a window, though one that needs no display, so OpenUrl looks for xdg-open.
  // PATH names an empty folder, where it can't be found.
  const Variable driver("SDL_VIDEODRIVER", "offscreen"), path("PATH", folder.Path().c_str());
  RecordingApplication::Calls calls;
  RecordingApplication::Plans plans;
  engine::PlayerOptions options{.width = 60, .height = 100, .dataFolder = folder.Path()};
  const engine::Player player(options, [&] { return std::make_unique<RecordingApplication>(calls, plans); });
  std::string said;
  engine::Console::Redirect([&](std::string_view line) { said = line; });
  const Finally restore([] { engine::Console::Redirect({}); });
  EXPECT_FALSE(DesktopDevice().OpenUrl("https://example.com/login?key=secret"));
  // The query is left out of the message, since it may hold a key.
  EXPECT_EQ(said, "xdg-open can't open https://example.com/login");

  const std::string opener = folder / "xdg-open";
  Files::Replace(opener, BytesOf("#!/bin/sh\n"));
  // A script counts as a program in PATH only when it may be executed.
  chmod(opener.c_str(), 0700);
  EXPECT_TRUE(DesktopDevice().OpenUrl("https://example.com"));
}

TEST(DesktopDevice, AnswersForItsPlayer) {
  const TestFolder folder;
  RecordingApplication::Calls calls;
  RecordingApplication::Plans plans;
  engine::PlayerOptions options;
  options.headless = true;
  options.dataFolder = folder.Path();
  options.launchArguments = {"friend", "a b"};
  engine::Player player(options, [&] { return std::make_unique<RecordingApplication>(calls, plans); });
  engine::Device& device = engine::Device::Get();
  EXPECT_EQ(device.LaunchArguments(), "friend \"a b\"");
  EXPECT_EQ(device.GetParam("ADMOB_SCREEN_HEIGHT"), "800");
  EXPECT_EQ(device.ScaleRatio(240, 320, 0, -80), 200);

  device.RequestPermission("storage");
  player.Step();
  EXPECT_THAT(calls, testing::Contains("storage yes"));
}

TEST(DesktopDevice, DrawsTextIntoPictures) {
  const Bytes picture = DesktopDevice().MakeFontTexture("■", 0xFF102030, 40);
  ASSERT_GT(picture.Length(), 8);
  // The picture begins with its width and height, four bytes each with the highest first. The last
  // byte is enough for a size below 256, and the length check below confirms it.
  const int width = picture[3], height = picture[7];
  EXPECT_GE(width, 40);
  ASSERT_EQ(picture.Length(), 8 + width * height * 4);
  // The middle lies inside the filled square. Each pixel has four bytes in the order of the colour
  // above, alpha first.
  const auto pixel = picture.begin() + 8 + (height / 2 * width + width / 2) * 4;
  EXPECT_THAT(Bytes(pixel, pixel + 4), ElementsAre(0xFF, 0x10, 0x20, 0x30));
}

TEST(FakeDevice, RecordsAndReplays) {
  FakeDevice* const device = FakeDevice::Install();
  const Finally restore([] { engine::Device::Set({}); });
  engine::Dialogs::AnswerNext(1);
  // Choice 1 is the second button, and for kind 3 its code is 8.
  EXPECT_EQ(engine::Device::Get().ShowDialog(3, "Quit", "Really?", {}), 8);
  engine::Device::Get().ShowToast("bye", 0);
  EXPECT_THAT(device->calls, ElementsAre("dialog: Quit: Really?", "toast: bye"));
}
