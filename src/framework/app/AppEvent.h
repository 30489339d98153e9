#pragma once

#include <string>

enum class AppEventType { Hidden, Sleep, Browser, Exit, Resume };

/// What happened to the application, told to the screens from the top one down.
struct AppEvent {
  AppEventType type;
  std::string link;  // of Browser
};
