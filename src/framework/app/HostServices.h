#pragma once

#include "framework/runtime/Host.h"

/// The part of Host that needs no application object; it forwards to the device, the language and the open screens.
class HostServices : public Host {
 public:
  std::string Translate(const std::string& text, const std::string& arguments) override;
  std::string TranslateText(const std::string& text, bool tabCheck) override;
  bool Japanese() override;
  bool JapanesePackage() override;
  std::string LanguageCode() override;
  std::string LanguageFolder() override;
  std::vector<std::string> LanguagePackFolders() override;
  int InputDevice() override;

  std::vector<std::string> PreferenceKeys() override;
  std::optional<Bytes> GetPreference(const std::string& key) override;
  void PutPreference(const std::string& key, const Bytes& value) override;
  void RemovePreference(const std::string& key) override;
  float DisplayDensity() override;
  void ShowToast(const std::string& text) override;

  bool SetClockTime(std::int64_t millis, int precision) override;
  std::int64_t GetClockTime() override;
  void ConnectTime() override;

  void OnSaveGameBegin() override;
  void OnSaveGameEnd() override;
  bool IsReplaying() override;
  std::vector<const void*> ActiveForms() override;
  const void* TopForm() override;
  int FormCount() override;
  bool AskYesNo(const std::string& title, const std::string& text) override;
};
