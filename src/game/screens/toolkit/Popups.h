#pragma once

#include <array>
#include <deque>
#include <optional>
#include <string_view>

#include "base/Ref.h"

class Graphics;
class TextLayout;

/// The notices at the bottom of the office, which updates and draws them.
class Popups {
 public:
  static constexpr int POPUP_ASSIST = 0, POPUP_EQUIP = 1;
  static constexpr int PMSG_WIDTH = 232, PMSG_HEIGHT = 39;

  // The blue bar. Its queue is the company's popupMessages_; `equip` is a furniture id or -1.
  static void AddPopupMessage(int id, std::string_view msg, int start, int equip);
  static void UpdatePopupMessage();
  static void DrawPopupMessage(Graphics& g, int bottom);

  // The assistant says a text. The offsets have no effect.
  void AddPopup(std::string_view text);
  void UpdatePopup();
  void DrawPopup(Graphics& g, int ofx, int ofy);
  bool HasPopup() const { return !popupBuffer_.empty(); }

  // The assistant asks for the next title, until it is cleared. Without `str` she begins with small talk.
  void AddAnnounce(std::optional<std::string_view> str = std::nullopt);
  void UpdateAnnounce();
  void DrawAnnounce(Graphics& g, int ofx, int ofy);
  void ClearAnnounce() { announcePopupBuffer_.reset(); }

 private:
  struct Progress {
    int frame = 0, step = 0, scrollV = 0, offsetY = 0;

    // One update of a step, after the last of which the next step begins
    void Wait(int length);
    void Slide(int from, int to);
    void Type(TextLayout& text);
  };
  struct Popup {
    Ref<TextLayout> layout;
    Progress progress;
  };
  struct Announcement {
    std::array<Ref<TextLayout>, 2> layouts;
    Progress progress;
  };

  std::deque<Popup> popupBuffer_;
  std::optional<Announcement> announcePopupBuffer_;
};
