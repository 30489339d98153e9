/*
 * Keeps the assistant's two kinds of speech, a queue of popups and a single announcement, and
 * draws both through one helper that raises her with a speech balloon. Every speech carries a
 * Progress, whose step picks the branch of the update method and whose helpers add one to the step
 * when their work is done. The update methods write offsetY and scrollV, and the drawing methods
 * just read them. Popups play one after another from the front of the queue and are then removed.
 * An announcement instead stops in its last step until it is cleared.
 */
#include "game/screens/toolkit/Popups.h"

#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/runtime/math/Graph.h"
#include "game/model/company/FestivalManager.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/Lib.h"
#include "game/subforms/bonus/AppLinks.h"
#include "game/subforms/widgets/Figures.h"

namespace {

/// <0> is the name of the last title, <1> its downloads. The last one speaks of a page of our site.
constexpr std::array ANNOUNCE_TEXTS{"最近、<0>が好きです",          "毎日、<0>を遊んでます。",
                                    "<0>が中々ｸﾘｱ出来てません",     "<0>とってもハマりました!",
                                    "過去の記録は<1>DLです",        "なかなかいい売上でしたね！",
                                    "ｾｰﾌﾞはこまめにして下さいね。", "毎日ｲﾝｽﾄｰﾙﾎﾞｰﾅｽ受け取って下さいね。"};

// The first four texts name the title, so a choice that starts at index 4 can't contain a long
// name.
constexpr int TEXTS_WITH_NAME = 4, TEXT_WIDTH_MAX = 220;

// A negative offset lifts her, because y grows downwards.
constexpr int ASSISTANT_RISE = -35, ASSISTANT_SLIDE_LENGTH = 20;

// The order is the course of a popup: the steps are reached by adding one, and a new Progress
// starts at 0.
enum PopupStep { POPUP_RISE, POPUP_TYPE, POPUP_HOLD, POPUP_SINK };
// DrawAnnounce compares these by order, so the steps that show the first text must stay before
// ANNOUNCE_PAUSE.
enum AnnounceStep {
  ANNOUNCE_RISE,
  ANNOUNCE_TYPE_FIRST,
  ANNOUNCE_HOLD_FIRST,
  ANNOUNCE_SCROLL,
  ANNOUNCE_PAUSE,
  ANNOUNCE_TYPE_SECOND,
  ANNOUNCE_STAY
};

Ref<TextLayout> MakeAssistantText(std::string_view text) {
  const Ref<TextLayout> layout = New<TextLayout>();
  layout->SetColor(Palette::Rgb(7, 67, 152));
  layout->SetAnchor(Graphics::ANCHOR_LEFT);
  layout->SetText(text);
  return layout;
}

std::string SmallTalkAbout(const GameRecord& game) {
  const auto choose = [&](int first) {
    // With eight texts the upper bound is 7 when there is an app page and 6 when there is none,
    // which leaves out the text about the page.
    const int last = static_cast<int>(ANNOUNCE_TEXTS.size()) - (HasAppPage() ? 1 : 2);
    const int choice = Lib::Random(first, last);
    // The tab separates the value for <0> from the value for <1>.
    return AppData::LT(ANNOUNCE_TEXTS[static_cast<std::size_t>(choice)],
                       game.GetName() + '\t' + AppData::CommaSeparate(game.downloads_));
  };
  const std::string text = choose(0);
  // The width is known once the title is filled in, so the finished text is laid out just to
  // measure it. If it is wider than 220, a text without the name replaces it.
  return MakeAssistantText(text)->GetTextWidth() > TEXT_WIDTH_MAX ? choose(TEXTS_WITH_NAME) : text;
}

/// She rises from behind the tabs. `textInset` narrows the clip of a text that scrolls out at the top.
void DrawAssistant(Graphics& g, TextLayout& text, int offsetY, int scrollV, int textInset) {
  constexpr int operatorType = 0;
  const GameView& view = *GameView::GetInstance();
  // At offset 0 the text starts at height - 31, below the lower edge of the clip at height - 34,
  // and is hidden. At -35 it starts at height - 66 and is in view.
  const int width = view.GetGameWidth(), height = view.GetGameHeight(), top = height + offsetY - 36;
  const AbsoluteOriginGuard leftmostTab(g, (width - 240) / 2, 0);
  const ClipGuard aboveTabs(g, 0, height - 76, width, 42);
  DrawTalkChara(g, 18, top + 41, operatorType, 0, Graphics::FLIP_HORIZONTAL);
  AppData::DrawPopupFukidashi(g, 9, top + 30, text.GetTextWidth() + 5);
  // The inset moves the upper edge of the clip and shortens it by as much, so the lower edge stays
  // at top + 22.
  const ClipGuard inBalloon(g, 0, top + 1 + textInset, width, 21 - textInset);
  text.Draw(g, 16, top + 5, scrollV);
}

}  // namespace

// The step ends in call length + 1: Wait(60) returns early 60 times and moves on in the 61st. The
// frame goes back to 0 because the next step counts with it too.
void Popups::Progress::Wait(int length) {
  if (++frame <= length) return;
  frame = 0;
  ++step;
}

void Popups::Progress::Slide(int from, int to) {
  // The offset is set before the frame advances, so the last call still sees frame 20 and leaves
  // her exactly at `to`.
  offsetY = Graph::Easing(from, to, ASSISTANT_SLIDE_LENGTH, frame, 80);
  Wait(ASSISTANT_SLIDE_LENGTH);
}

// Lasts as long as the layout needs to show its text. The frame isn't touched, so a following Wait
// starts from 0.
void Popups::Progress::Type(TextLayout& text) {
  text.Frame();
  if (text.IsEnd()) ++step;
}

void Popups::AddPopup(std::string_view text) { popupBuffer_.push_back({MakeAssistantText(text), {}}); }

// Just the front popup advances; those behind it stay at their first step until it is gone.
void Popups::UpdatePopup() {
  if (popupBuffer_.empty()) return;
  auto& [layout, progress] = popupBuffer_.front();
  switch (progress.step) {
    case POPUP_RISE:
      return progress.Slide(0, ASSISTANT_RISE);
    case POPUP_TYPE:
      return progress.Type(*layout);
    case POPUP_HOLD:
      return progress.Wait(60);
    case POPUP_SINK:
      progress.Slide(ASSISTANT_RISE, 0);
      // Slide has raised the step past POPUP_SINK when the way down is complete. Removing the
      // popup destroys what `layout` and `progress` refer to, so nothing may use them afterwards.
      if (progress.step != POPUP_SINK) popupBuffer_.pop_front();
  }
}

void Popups::DrawPopup(Graphics& g, int /*ofx*/, int /*ofy*/) {
  if (popupBuffer_.empty()) return;
  const auto& [layout, progress] = popupBuffer_.front();
  DrawAssistant(g, *layout, progress.offsetY, progress.scrollV, 0);
}

void Popups::AddAnnounce(std::optional<std::string_view> str) {
  // A running announcement is kept, so repeated calls don't restart it or change its texts.
  if (announcePopupBuffer_) return;
  std::string opening = AppData::LT("初めてのゲーム開発ですね！"),
              request = AppData::LT("さっそく開発をタッチして下さい。");
  // Before the first title there is nothing to chat about: the beginner's texts stay and `str` is
  // ignored.
  if (const Ref<GameRecord> last = AppData::GetInstance()->player_->GetLastGameRecord()) {
    opening = str ? std::string(*str) : SmallTalkAbout(*last);
    const bool isFestival = FestivalManager::GetInstance()->IsFestivalWanted();
    request = AppData::LT(isFestival ? "さっそく開発しましょう！" : "そろそろゲーム開発の頃合いですね。");
  }
  announcePopupBuffer_ = Announcement{{MakeAssistantText(opening), MakeAssistantText(request)}, {}};
}

void Popups::UpdateAnnounce() {
  constexpr int scrollLength = 10;
  if (!announcePopupBuffer_) return;
  auto& [layouts, progress] = *announcePopupBuffer_;
  switch (progress.step) {
    case ANNOUNCE_RISE:
      return progress.Slide(0, ASSISTANT_RISE);
    case ANNOUNCE_TYPE_FIRST:
      return progress.Type(*layouts[0]);
    case ANNOUNCE_HOLD_FIRST:
      return progress.Wait(40);
    case ANNOUNCE_SCROLL:
      // Moves the first text up by 20 to clear the balloon for the second.
      progress.scrollV = Graph::Easing(0, 20, scrollLength, progress.frame, 0);
      return progress.Wait(scrollLength);
    case ANNOUNCE_PAUSE:
      // Both texts share scrollV, so it must return to 0 or the second would be drawn scrolled
      // away.
      progress.scrollV = 0;
      return progress.Wait(10);
    case ANNOUNCE_TYPE_SECOND:
      return progress.Type(*layouts[1]);
    case ANNOUNCE_STAY:
      // No step follows; ClearAnnounce ends it.
      return;
  }
}

void Popups::DrawAnnounce(Graphics& g, int /*ofx*/, int /*ofy*/) {
  if (!announcePopupBuffer_) return;
  const auto& [layouts, progress] = *announcePopupBuffer_;
  DrawAssistant(g, *layouts[progress.step < ANNOUNCE_PAUSE ? 0 : 1], progress.offsetY, progress.scrollV, 1);
}
