/*
 * Replaces the platform's device in tests with one that records calls as text, holds preferences
 * in a map and returns what the test has put into its public fields. Dialogs and inputs are
 * recorded and then passed to DesktopDevice, which takes the planned answers. A test calls Install
 * first and plans its answers afterwards, because Install forgets earlier ones. It then drives the
 * code and reads calls and store through the returned pointer.
 */
#pragma once

#include <gtest/gtest.h>

#include <map>
#include <set>
#include <string>
#include <type_traits>
#include <vector>

#include "base/Exceptions.h"
#include "engine/device/DesktopDevice.h"
#include "engine/device/EscapedList.h"

/// An advert whose state the test moves on.
struct FakeFullScreenAd : engine::FullScreenAd {
  // Show just moves the state from 0 to 2. Any further change, such as the advert being closed, is
  // made by the test through the field.
  int GetState() override { return state; }
  void Show() override { state = 2; }
  int state = 0;
};

/// A device for tests: writes down what the user would notice, keeps its store in memory and answers dialogs with what
/// Dialogs::AnswerNext has planned. A dialog without a planned answer fails the test.
///   auto* device = FakeDevice::Install();
class FakeDevice : public engine::DesktopDevice {
 public:
  /// In place until the test calls Device::Set({}).
  static FakeDevice* Install() {
    auto device = std::make_unique<FakeDevice>();
    // The raw pointer is taken before ownership moves to Device. It is valid as long as this
    // device stays installed, so it must not be used after Device::Set puts another in place.
    FakeDevice* const fake = device.get();
    // Answers left over from an earlier test would otherwise be given to this one's dialogs.
    engine::Dialogs::ForgetAnswers();
    engine::Device::Set(std::move(device));
    return fake;
  }

  std::vector<std::string> calls;  // such as "toast: saved"
  std::map<std::string, Bytes> store;
  // Services that the desktop device lacks
  std::set<std::string> installed;
  // Empty until the test sets it, and then given for any query, whatever table, column or
  // condition is asked for.
  std::optional<Bytes> selectAnswer;
  std::vector<std::string> tappedNotifications;
  std::optional<std::string> pushToken;
  // Null unless the test supplies an advert. Each load returns this same object, so the test can
  // move its state while the game holds it.
  Ref<FakeFullScreenAd> fullScreenAd;

  // Recorded and still carried out, unlike Finish and Vibrate, which leave just their record.
  void Init(int language, bool log) override {
    Record("init: ", std::to_string(language));
    DesktopDevice::Init(language, log);
  }
  void Finish() override { Record("finish", ""); }
  void Vibrate(const std::vector<std::int64_t>& /*millis*/) override { Record("vibrate", ""); }

  void PutPreference(const std::string& key, const Bytes& value) override { store[key] = value; }
  void RemovePreference(const std::string& key) override { store.erase(key); }
  // A missing key gives nullopt, which differs from a stored value of no bytes.
  std::optional<Bytes> GetPreference(const std::string& key) override {
    const auto found = store.find(key);
    return found == store.end() ? std::nullopt : std::optional(found->second);
  }
  // An empty store gives nullopt instead of an empty list. The keys come in the sorted order of
  // the map.
  std::optional<std::string> PreferenceKeys() override {
    std::vector<std::optional<std::string>> keys;
    for (const auto& [key, value] : store) keys.emplace_back(key);
    return keys.empty() ? std::nullopt : std::optional(engine::EscapedList(keys));
  }
  // Notes the file name, drops the content and reports success, so no picture reaches the disk.
  bool SavePicture(const std::string& fileName, const Bytes& /*content*/) override {
    Record("picture: ", fileName);
    return true;
  }

  void ShowToast(const std::string& text, int /*duration*/) override { Record("toast: ", text); }
  int ShowDialog(int kind, const std::string& title, const std::string& text, const std::optional<std::string>& labels,
                 int marked) override {
    // Recorded before the answer is sought, so the entry exists even if none was planned. Title
    // "Save" and text "Sure?" give "dialog: Save: Sure?".
    Record("dialog: ", title + ": " + text);
    return Answered([&] { return DesktopDevice::ShowDialog(kind, title, text, labels, marked); });
  }
  std::string InputText(const std::string& text, int displayMode, int inputMode) override {
    Record("input: ", text);
    return Answered([&] { return DesktopDevice::InputText(text, displayMode, inputMode); });
  }
  std::optional<std::string> ShowInputPanel(const std::string& title, const std::string& text, int mode,
                                            const std::string& positive, const std::string& negative,
                                            int maxLength) override {
    Record("input: ", title + ": " + text);
    return Answered([&] { return DesktopDevice::ShowInputPanel(title, text, mode, positive, negative, maxLength); });
  }

  bool OpenUrl(const std::string& url) override {
    Record("open: ", url);
    return DesktopDevice::OpenUrl(url);
  }
  void SetClipboard(const std::string& text) override { Record("clipboard: ", text); }
  bool IsInstalledApplication(const std::string& package) override { return installed.contains(package); }
  void SetResult(int code, const std::string& extras) override {
    Record("result ", std::to_string(code) + ": " + extras);
  }
  std::optional<Bytes> SelectSQL(const std::string& /*table*/, const std::optional<std::string>& /*column*/,
                                 const std::optional<std::string>& /*where*/) override {
    return selectAnswer;
  }

  void SendNotification(std::int64_t /*fireTime*/, const std::string& text, const std::string& option) override {
    Record("notify: ", text + ": " + option);
  }
  // Reading leaves the list as it is; it is emptied by RemoveNotificationData.
  std::vector<std::string> GetNotificationData() override { return tappedNotifications; }
  void RemoveNotificationData() override { tappedNotifications.clear(); }
  std::optional<std::string> GetPushToken() override { return pushToken; }
  void SetPushToken(const std::string& token) override { pushToken = token; }

  Ref<engine::FullScreenAd> LoadFullScreenAd(const std::string& unitId) override {
    Record("advert: ", unitId);
    return fullScreenAd;
  }

 private:
  void Record(const std::string& call, const std::string& what) { calls.push_back(call + what); }

  // Runs the desktop device's question and turns its InvalidOperationException into a test failure
  // with that message. The exception is thrown on, because there is no answer to return and the
  // caller must not continue with an invented one. The result type follows the question, so one
  // helper serves numbers, strings and optionals.
  template <class Ask>
  std::invoke_result_t<Ask> Answered(Ask ask) {
    try {
      return ask();
    } catch (const InvalidOperationException& e) {
      ADD_FAILURE() << e.Message();
      throw;
    }
  }
};
