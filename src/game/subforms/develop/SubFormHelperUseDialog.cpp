/*
 * Confirms the call of one helper, charges for it and starts its effect. Call runs the steps in a
 * fixed order: look for a reason to refuse, take the payment, note the helper for the current
 * step, then replace the open sub-forms with the one that carries out the effect. A refusal or a
 * failed payment leaves this dialog in place.
 */
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/office/GameForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/develop/HelperWindow.h"
#include "game/subforms/widgets/Buttons.h"
#include "resources/ResCom.h"

/// Asks whether a helper shall be called, and takes the price.
class SubFormHelperUseDialog final : public SubForm {
 public:
  explicit SubFormHelperUseDialog(HelperData* helper) : SubForm(TYPE_HELPER_USE_DIALOG), helper_(helper) {}

 private:
  void InitMode() override { InitHelperUseDialog(); }
  void UpdateMode() override { UpdateHelperUseDialog(); }
  void DrawMode(Graphics& g) override { DrawHelperUseDialog(g); }

  void InitHelperUseDialog() {
    // The other methods dereference helper_, so a dialog without one asks to be closed at once.
    if (!helper_) Pop();
  }

  void UpdateHelperUseDialog() {
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      Call();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      apdat_->frmGame_->BitOff(GameForm::FLAG_FROM_DEBUG);
      Pop();
    }
  }

  void Call() {
    // Checked before Pay, so that a helper who would achieve nothing costs nothing.
    if (const char* refusal = FindRefusal()) {
      Push(LT(refusal));
    } else if (Pay()) {
      apdat_->frmDevelop_->stepHelpers_.push_back(helper_);
      apdat_->RemoveAllSubForms(false);
      // Pushed after the removal, or it would be swept away with the rest.
      AppData::Push(CreateHelperExe(helper_));
    }
  }

  /// Why the helper would be of no use now, or null.
  const char* FindRefusal() const {
    // The ban during debugging comes first and holds even if the effect could be carried out.
    if (helper_->Check(HelperData::FLAG_DEBUG_UNAVAILABLE) &&
        apdat_->frmDevelop_->GetStep() == DevelopForm::STEP_DEBUG) {
      return "この助っ人は\nデバッグ中は使用できません";
    }
    if (helper_->CanExeEffect()) return nullptr;
    // CanExeEffect has already said no; the type only selects the wording, with a general text for
    // the types not named.
    switch (helper_->effectType_) {
      case HelperData::EFFECT_TYPE_RECOVERY_ALL:
        return "体力が減っている人が\nいませんでした";
      case HelperData::EFFECT_TYPE_AURA_ALL:
        return "すでに全員のオーラが発動中です";
      case HelperData::EFFECT_TYPE_BUG_HALF:
      case HelperData::EFFECT_TYPE_BUG_ONE_TENTH:
        return "バグがありませんでした";
      case HelperData::EFFECT_TYPE_REVIVAL_ALL:
        return "倒れている人がいませんでした";
      default:
        return "今は使用できません";
    }
  }

  /// Tells the player what is lacking when it fails.
  bool Pay() {
    Player& company = *apdat_->player_;
    const int cost = helper_->GetCost();
    if (helper_->costType_ == HelperData::COST_TYPE_COIN) {
      // UseCoin is reached only if the coins suffice; otherwise the event explains the lack and
      // Call goes no further.
      if (company.CheckCoin(cost) && company.UseCoin(cost)) return true;
      StartEvent(EventIds::EV_NO_COIN);
      return false;
    }
    // A cost type that is neither coins nor money succeeds here without any payment.
    if (helper_->costType_ != HelperData::COST_TYPE_MONEY || company.UseMoney(cost)) return true;
    StartEventNoMoney(cost);
    return false;
  }

  void DrawHelperUseDialog(Graphics& g) {
    AppData::SetOffsetPosCenter(g, 216, 113);
    AppData::DrawMiniStatus(g, 216);
    DrawHelperExplainWindow(g, *helper_, frame_, true);
    DrawMeetingButton(g, LT("お願いする"), 108, 114, 106, 0, true, false, -15);
  }

  HelperData* const helper_;
};

Ref<SubForm> SubFormFactories::CreateHelperUseDialog(HelperData* helper) { return New<SubFormHelperUseDialog>(helper); }
