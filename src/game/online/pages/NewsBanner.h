#pragma once

#include "base/Array.h"
#include "base/Ref.h"
#include "game/online/pages/NewsForm.h"
#include "game/screens/surfaces/GameView.h"

class Graphics;
class Image;
class TextLayout;

/// The strip of news banners that rotates above some menus.
class NewsBanner {
 public:
  /// The keys that its touch areas press, each a GameView::KEYID.
  struct KeyConfig {
    int ScrollNext, ScrollPrev, OpenBrowser;
  };
  static constexpr KeyConfig DEFAULT_KEYS{GameView::KEYID_USER4, GameView::KEYID_USER5, GameView::KEYID_USER6};

  /// Takes the news as they are loaded now. `drawingScale` in percent.
  NewsBanner(KeyConfig keyConfig, int drawingScale);
  explicit NewsBanner(int drawingScale = 80) : NewsBanner(DEFAULT_KEYS, drawingScale) {}

  /// Once in each update of the screen that shows it.
  void Update();
  /// Below the top bar, whatever the origin, if it ends above `limit` there. Never throws.
  void Draw(Graphics& g, int limit);

 private:
  enum class State { ShowingBanner, ScrollingInIntro, ShowingIntro, ScrollingInBanner };
  static constexpr int BANNER_W = 218, BANNER_H = 70;  // before the strip is scaled
  static constexpr int NEXT = 1, PREVIOUS = -1;

  void UpdateShowing();
  void UpdateIntroSlide();
  void UpdateBannerSlide();
  void StartBannerSlide(int direction);
  int NeighbourIndex() const;

  /// In percent; smaller in a view that isn't tall.
  int GetScale() const;
  int Width() const;
  int Height() const;

  void DrawStrip(Graphics& g);
  // At the origin
  void DrawBanners(Graphics& g);
  void DrawPicture(Graphics& g, const Ref<Image>& picture, int x) const;
  void DrawCaption(Graphics& g, const NewsForm::Entry& banner, int x) const;
  void AddTouchAreas(Graphics& g) const;

  KeyConfig keyConfig_;
  int drawingScale_;
  Array<NewsForm::Entry> recommendList_;
  Ref<Image> sozaiImg_;  // behind the introduction; may be null
  Ref<TextLayout> textlayout_;

  State state_ = State::ShowingBanner;
  int recommend_ = 0;  // the banner that is shown
  int direction_ = NEXT;
  int slideFrame_ = 0, idleFrames_ = 0;
  int incomingX_ = 0, outgoingX_ = 0, introScrollX_ = 0;
};
