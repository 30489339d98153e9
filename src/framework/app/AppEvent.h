#pragma once

#include <string>

enum class AppEventType { Hidden, Sleep, Browser, Exit, Resume };

/// An application event, offered to the screens from the top down.
struct AppEvent {
  AppEventType type;
  std::string link;  // of Browser
};
