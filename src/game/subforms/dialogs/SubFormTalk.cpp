/*
 * Shows a speaker's portrait, name and text in a window, one page at a time. The factories at the
 * end find the text and the speaker, join separate pages with tabs and replace placeholders in the
 * whole; the constructor splits the result again. textLay_ types out the current page, and
 * textIdx_ tells which one it is. A press completes a page that is still being typed, turns a
 * finished one, and after the last page closes the form.
 */
#include "framework/runtime/JSystem.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/data/tables/people/AvatarTalkData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/dialogs/FacingAvatar.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// Somebody speaks a few pages, each typed out letter by letter.
class SubFormTalk final : public SubForm {
 public:
  struct Speaker {
    int type = TalkData::TYPE_OPERATOR;
    std::string name;
    int staffDataId = -1;  // whose sprite is the portrait; -1: the type tells
  };

  /// Tabs separate the pages of `text`. With `fitsText` a translation shrinks to the window.
  SubFormTalk(std::string_view text, Speaker speaker, bool fitsText = false)
      : SubForm(TYPE_TALK),
        speaker_(std::move(speaker)),
        textAry_(StringUtil::Split(text, "\t", true)),
        textLay_(fitsText, fitsText) {
    textLay_.SetSize(172, 60);
    textLay_.SetSpeed(TYPING_SPEED);
    textLay_.SetColor(AppData::DEF_COLOR_BLACK);
    textLay_.SetLineSpace(4);
    textLay_.SetEvenLines(true);
    // The first page is loaded here because UpdateTalk loads just the ones after it.
    if (!textAry_.empty()) textLay_.SetText(textAry_[0]);
  }

  static std::string JoinPages(const Array<std::string>& pages) {
    std::string text;
    // Pages A and B become A, tab, B, tab. A tab inside a page would therefore start a new page.
    for (const std::string& page : pages) text += page + "\t";
    return text;
  }

  /// Any speaker but a staff member or a helper.
  static Speaker SpeakerOf(int type) {
    if (type == TalkData::TYPE_PRESIDENT) return {type, AppData::GetInstance()->player_->avatar_->name_};
    if (type < TalkData::TYPE_PLATFORM1 || type > TalkData::TYPE_PLATFORM11) {
      return {type, TalkData::CHARA_NAME_LIST[type]};
    }
    // TYPE_PLATFORM1 leads to entry 1 of the table, not 0, and the later types count on from
    // there.
    const PlatformData* platform = DataManager::GetInstance()->platformData_[type - TalkData::TYPE_PLATFORM1 + 1];
    return {type, LT("<0>担当者", platform->name_), platform->managerChara_};
  }

  static Speaker SpeakerOf(const TalkArgs& args) {
    // An avatar talk comes without args.talk, and then the player's president speaks.
    const int type = args.talk ? args.talk->charIndex_ : TalkData::TYPE_PRESIDENT;
    if (type != TalkData::TYPE_STAFF && type != TalkData::TYPE_HELPER) return SpeakerOf(type);
    if (type == TalkData::TYPE_STAFF && args.staff)
      return {type, args.staff->GetFullName(), args.staff->staffData_->id_};
    if (type == TalkData::TYPE_HELPER && args.helper) return {type, args.helper->name_, args.helper->img_};
    // args.talk is set here: without it the type would be TYPE_PRESIDENT, which has returned
    // above.
    throw ArgumentException("talk " + std::to_string(args.talk->id_) + " needs its speaker");
  }

 private:
  static constexpr int TYPING_SPEED = 3000;

  void UpdateMode() override { UpdateTalk(); }
  void DrawMode(Graphics& g) override { DrawTalk(g); }

  void UpdateTalk() {
    // Without pages there is nothing to show or to press away, so the form closes by itself.
    if (textAry_.empty()) return static_cast<void>(Pop());
    // A tap that was meant for the office must not skip the first page.
    const Ref<FormBase> lower = formMan_->GetForm(formMan_->GetFormIndex(*this) - 1);
    const bool isOverOffice = lower && lower->GetId() == AppData::FORMID_GAME;
    if (frame_ == 1 && isOverOffice) touchInvalidTime_ = JSystem::CurrentTimeMillis();
    textLay_.Frame();
    if (!TakeNextPress(textLay_.IsEnd())) return;

    // A press made during typing shows the rest of the page, and the next one turns it. A text of
    // two pages thus takes two to four presses.
    if (!textLay_.IsEnd()) {
      textLay_.Flush();
    } else if (++textIdx_ < textAry_.Length()) {
      textLay_.SetText(textAry_[textIdx_]);
    } else {
      Pop();
    }
  }

  void DrawTalk(Graphics& g) {
    if (textAry_.empty()) return;
    AppData::SetOffsetPosCenter(g, 229, 126);
    // The window consists of two images laid over each other; this isn't an animation.
    for (const int frame : {0, 1}) apdat_->resCom_->DrawSeb(g, 0, 0, RESCOM_SEB_TALK_WINDOW, frame);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    textLay_.Draw(g, 31, 30);
    DrawNextMark(g, 206, 95, RESCOM_SEB_PUSH);
    g.DrawString(speaker_.name, 114, 110, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
    DrawPortrait(g);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  void DrawPortrait(Graphics& g) const {
    // The sprite id goes first, so a staff member, a platform's manager and a helper with an image
    // are drawn as staff. A helper whose img_ is -1 gets the player's avatar.
    if (speaker_.staffDataId != -1) {
      Staff::DrawStaff(g, 197, 122, RESHUMAN_SEB_WAIT_DOWN, speaker_.staffDataId, 0);
    } else if (speaker_.type == TalkData::TYPE_PRESIDENT || speaker_.type == TalkData::TYPE_HELPER) {
      DrawFacingAvatar(g, *apdat_->player_->avatar_, 194, 124, true);
    } else {
      // The face moves while the page is being typed and rests on frame 0 afterwards.
      const int frame = textLay_.IsEnd() ? 0 : Rem(frame_, CommonSeb(RESCOM_SEB_TALK_CHARA).GetMaxFrame());
      DrawTalkChara(g, 195, 122, speaker_.type, frame, 0);
    }
  }

  const Speaker speaker_;
  const Array<std::string> textAry_;
  int textIdx_ = 0;
  TextLayout textLay_;
};

Ref<SubForm> SubFormFactories::CreateTalk(const TalkArgs& args) {
  // Callers can get null from here. When both talks are set, args.talk wins.
  if (!args.talk && !args.avatarTalk) {
    Lib::Log("[TalkForm.create] args.length == 0");
    return nullptr;
  }
  const std::string text = SubFormTalk::JoinPages(args.talk ? args.talk->strDat_ : args.avatarTalk->strDat_);
  return New<SubFormTalk>(AppData::Replace(text, args.replaceStr), SubFormTalk::SpeakerOf(args));
}

Ref<SubForm> SubFormFactories::CreateTalk(int id, const Replacement& replaceStr) {
  // With no staff given, a talk whose speaker is a staff member or a helper throws in SpeakerOf.
  return CreateStaffTalk(id, nullptr, replaceStr);
}

Ref<SubForm> SubFormFactories::CreateTalk(int id, int /*characterType*/, const Replacement& replaceStr) {
  return CreateTalk(id, replaceStr);
}

Ref<SubForm> SubFormFactories::CreateTalk(std::string_view text, const Replacement& replaceStr) {
  return MakeTalkForm(TalkData::TYPE_OPERATOR, text, replaceStr);
}

Ref<SubForm> SubFormFactories::CreateTalk(const Array<std::string>& textArray, int characterType,
                                          const Replacement& replaceStr) {
  std::string text = SubFormTalk::JoinPages(textArray);
  if (replaceStr && !replaceStr->empty()) text = AppData::Replace(text, replaceStr);
  return New<SubFormTalk>(text, SubFormTalk::SpeakerOf(characterType), true);
}

Ref<SubForm> SubFormFactories::MakeTalkForm(int characterType, std::string_view text, const Replacement& replaceStr) {
  SubFormTalk::Speaker speaker = SubFormTalk::SpeakerOf(characterType);
  // Replaces the name from SpeakerOf, so the president and the platform managers appear here under
  // their name in the list, with the portrait unchanged.
  speaker.name = TalkData::CHARA_NAME_LIST[characterType];
  return New<SubFormTalk>(AppData::Replace(text, replaceStr), std::move(speaker));
}

Ref<SubForm> SubFormFactories::CreateStaffTalk(int id, const Ref<Staff>& staff, const Replacement& replaceStr) {
  // `staff` may be null as long as the talk's speaker is neither a staff member nor a helper.
  return CreateTalk({.talk = DataManager::GetInstance()->talkData_[id], .replaceStr = replaceStr, .staff = staff});
}

Ref<SubForm> SubFormFactories::CreateHelperTalk(int id, const HelperData* helper) {
  return CreateTalk({.talk = DataManager::GetInstance()->talkData_[id], .replaceStr = "", .helper = helper});
}

Ref<SubForm> SubFormFactories::CreateAvatarTalk(int id, int /*characterType*/, const Replacement& replaceStr) {
  // With .talk left null, SpeakerOf makes the president the speaker.
  return CreateTalk({.avatarTalk = DataManager::GetInstance()->avatarTalkData_[id], .replaceStr = replaceStr});
}

Ref<SubForm> SubFormFactories::CreateAvatarAfterAnswerTalk(int id, const Replacement& replaceStr) {
  return CreateTalk(id, replaceStr);
}

Ref<SubForm> SubFormFactories::CreateAvatarAfterAnswerTalk(const Array<std::string>& texts,
                                                           const Replacement& replaceStr) {
  return New<SubFormTalk>(AppData::Replace(SubFormTalk::JoinPages(texts), replaceStr),
                          SubFormTalk::SpeakerOf(TalkData::TYPE_PRESIDENT));
}
