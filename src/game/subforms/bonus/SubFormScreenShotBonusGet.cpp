/*
 * Joins a short advertising text, passes it with a callback to the screenshot share and pops the
 * form in the same update. The callback puts the office back into its normal state.
 */
#include "framework/platform/SNSShareUtil.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/NuvraBase.h"
#include "game/play/office/GameForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/bonus/AppLinks.h"

/// Has a picture of the office shared and closes at once. It draws nothing.
class SubFormScreenShotBonusGet final : public SubForm {
 public:
  SubFormScreenShotBonusGet() : SubForm(TYPE_SCREEN_SHOT_BONUS_GET) {}

 private:
  void UpdateMode() override { UpdateScreenShotBonusGet(); }

  void UpdateScreenShotBonusGet() {
    // LeavePhotoMode is static and finds the office through AppData, so it holds nothing of this
    // form, which the next line pops.
    SNSShareUtil::ShareScreenshot(WriteMessage(), "", LeavePhotoMode);
    Pop();
  }

  static std::string WriteMessage() {
    Array<std::string> lines{LT("「ヴァントレロ」"), GetAppPageUrl("r=share"), LT("ソシャゲをつくってるよ。"),
                             LT("一緒に1億DLをめざしませんか")};
    // Left in, an empty entry would become a blank line in the joined message.
    std::erase(lines, "");  // no site is set
    const NuvraBase& service = NuvraBase::GetInstance();
    if (service.CheckFriendId()) lines.push_back(LT("フレンドID: <0>", service.GetFriendId()));
    lines.push_back(LT("#ヌブラワーク"));
    return StringUtil::Join("\n", lines);
  }

  static void LeavePhotoMode() {
    GameForm& office = *AppData::GetInstance()->frmGame_;
    office.ChangeState(GameForm::STATE_NORMAL);
    FormManager::GetInstance()->DrawAllForms();
    office.captured_ = false;
  }
};

Ref<SubForm> NewSubFormScreenShotBonusGet() { return New<SubFormScreenShotBonusGet>(); }
