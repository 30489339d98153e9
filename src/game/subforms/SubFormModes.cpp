#include "game/subforms/SubFormModes.h"

#include "game/screens/toolkit/FormOperations.h"
#include "game/subforms/SubForm2.h"

// Each factory is defined at the end of its screen's file.
// dialogs/
SubFormMode::Maker NewSubFormTalk, NewSubFormDialog, NewSubFormNoMymenu, NewSubFormWait, NewSubFormEvent,
    NewSubFormSortMenu;
// system/
SubFormMode::Maker NewSubFormSystemMenu, NewSubFormConfig, NewSubFormHelp, NewSubFormSave, NewSubFormStartGame,
    NewSubFormNews, NewSubFormTimeDialog, NewSubFormGetServerTime, NewSubFormAutoSave, NewSubFormNotificationConfig;
// staff/
SubFormMode::Maker NewSubFormStaffList, NewSubFormStaffMenu, NewSubFormStaffStatus, NewSubFormDismissalDialog,
    NewSubFormDismissalConfirm, NewSubFormHopeJoin, NewSubFormNewcomer, NewSubFormStaffStateList,
    NewSubFormSubStaffList, NewSubFormSkillInfo, NewSubFormStaffSkillList;
// ideas/
SubFormMode::Maker NewSubFormMeetingMenu, NewSubFormIdeaList, NewSubFormMeeting, NewSubFormIdeaMenu,
    NewSubFormReinforceItemSelect, NewSubFormReinforceTeamSelect, NewSubFormReinforceComplete, NewSubFormReinforceStart;
// shops/
SubFormMode::Maker NewSubFormShopMenu, NewSubFormShopBuy, NewSubFormItemShopMenu, NewSubFormItemShop,
    NewSubFormRoomDecorationMenu, NewSubFormAdditionFloor, NewSubFormFurnitureShop, NewSubFormItemBoxFull,
    NewSubFormEquipList, NewSubFormSellItem, NewSubFormEquipMenu, NewSubFormGenreShop, NewSubFormBuyDialog;
// records/
SubFormMode::Maker NewSubFormHistory, NewSubFormFanList, NewSubFormCompanyInfo, NewSubFormCoinHistory,
    NewSubFormStaffPictureBook;
// training/
SubFormMode::Maker NewSubFormPowerUpItemList, NewSubFormItemThrowDialog, NewSubFormItemThrow,
    NewSubFormEvolutionItemDialog, NewSubFormStaffEvolution, NewSubFormAttentionDialog, NewSubFormStaffLevelMax,
    NewSubFormEvolutionItemThrown;
// bonus/
SubFormMode::Maker NewSubFormLoginBonus, NewSubFormTodayEvent, NewSubFormGetPrize, NewSubFormDownloadEvent,
    NewSubFormPlayPoint, NewSubFormRankUp, NewSubFormInstallBonus, NewSubFormInstallBonusAccept, NewSubFormRoulette,
    NewSubFormInstallNone, NewSubFormLoginNotice, NewSubFormScreenShotBonusGet, NewSubFormJumpReviewDialog;
// president/
SubFormMode::Maker NewSubFormPresidentHome, NewSubFormScheduleSetting, NewSubFormChangeMenu, NewSubFormAvatarPartsList,
    NewSubFormScheduleCompletion, NewSubFormAvatarProfile, NewSubFormAvatarTalkMenu, NewSubFormNameInput,
    NewSubFormGenderInput, NewSubFormBloodTypeInput, NewSubFormBirthdayInput, NewSubFormSelectAnswer,
    NewSubFormNumberInput, NewSubFormScheduleCancelDialog;
// planning/
SubFormMode::Maker NewSubFormDevelopMenu, NewSubFormPlatformSelect, NewSubFormHardSelect, NewSubFormDevelopStart,
    NewSubFormProposalArrival, NewSubFormProposalSelect, NewSubFormProposalDecide, NewSubFormDevelopPolicy,
    NewSubFormGenreProposalSwitch, NewSubFormProposalSelectMenu;
// develop/
SubFormMode::Maker NewSubFormDevelopComplete, NewSubFormIdeaSelect, NewSubFormDevelopCommandMenu,
    NewSubFormHelperSelect, NewSubFormCombinationReport, NewSubFormHelperExe, NewSubFormTimeout,
    NewSubFormDevelopStepComplete, NewSubFormCombinationProposal, NewSubFormGetHelper, NewSubFormGameNameEdit,
    NewSubFormHelperUseDialog, NewSubFormHelperExplain;
// sales/
SubFormMode::Maker NewSubFormSellingStart, NewSubFormSellingEnd, NewSubFormPublishGameList, NewSubFormPublishGameMenu,
    NewSubFormReleasedGameList, NewSubFormReleasedGameDetail, NewSubFormPublishGameReport, NewSubFormSaleTaskBonus,
    NewSubFormSpecialCommand, NewSubFormImprovement, NewSubFormAllRest, NewSubFormAdvert;
// treasure/
SubFormMode::Maker NewSubFormTreasureDiscover, NewSubFormTreasureList, NewSubFormNewTreasureFind;
// contests/
SubFormMode::Maker NewSubFormGameAwards, NewSubFormGameFest, NewSubFormGameFestSelect, NewSubFormGameAwardsSelect,
    NewSubFormGameAwardsRegister, NewSubFormEntryGameInfo;
// management/
SubFormMode::Maker NewSubFormWorldMap, NewSubFormManagementList, NewSubFormManagementLvUpPopup,
    NewSubFormManagementFanUp, NewSubFormManagementLvUp, NewSubFormManagementEventSelect, NewSubFormManagementEventMenu;
// platform/
SubFormMode::Maker NewSubFormNewPlatformEvent, NewSubFormPlatformNegotiation, NewSubFormPlatformDevelopMenu,
    NewSubFormPlatformContentSelect, NewSubFormPlatformContentDialog, NewSubFormPlatformComplete,
    NewSubFormPlatformTeamSelect, NewSubFormCompanyList, NewSubFormGetCompany;
// outsourcing/
SubFormMode::Maker NewSubFormOutsourcingFriendSelect, NewSubFormIdeaPieceSelect, NewSubFormOutsourcingRequest,
    NewSubFormOutsourcing, NewSubFormOutsourcingResultReady, NewSubFormOutsourcingResult;
// friends/
SubFormMode::Maker NewSubFormMeetingFriendSelect, NewSubFormFriendApply, NewSubFormGetEvent, NewSubFormFriendData,
    NewSubFormGiftSend, NewSubFormStaminaDialog, NewSubFormGiftPresentChance, NewSubFormGiftGet, NewSubFormWeb;

namespace {

// The bases bring the names of modes and labels into scope.
struct ModeTable : SubFormTypes, FormOperations {
  using enum SubForm::ModeFlag;

  static constexpr SubFormMode configData_[] = {
      {TYPE_TALK, NewSubFormTalk, SOFT_NONE, SOFT_NONE},
      {TYPE_DIALOG, NewSubFormDialog, SOFT_NONE, SOFT_MODORU},
      {TYPE_NO_MYMENU, NewSubFormNoMymenu, SOFT_NONE, SOFT_NONE},
      {3, nullptr, SOFT_SAVE, SOFT_MODORU, MENU | SHOWS_TABS},
      {TYPE_SYSTEM_MENU, NewSubFormSystemMenu, SOFT_SITE, SOFT_MODORU, MENU | SCALED | SHOWS_TABS | HIDES_TOP_BAR},
      {TYPE_CONFIG, NewSubFormConfig, SOFT_NONE, SOFT_MODORU, HIDES_TOP_BAR},
      {TYPE_MANUAL, NewSubFormHelp, SOFT_KIYAKU, SOFT_MODORU},
      {TYPE_SAVE, NewSubFormSave, SOFT_NONE, SOFT_MODORU, SHOWS_TABS},
      {TYPE_WAIT, NewSubFormWait, SOFT_NONE, SOFT_NONE, SHOWS_TABS},
      {TYPE_EVENT, NewSubFormEvent, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_STAFF_LIST, NewSubFormStaffList, SOFT_STATE, SOFT_MODORU, MENU | SCALED | HIDES_TOP_BAR},
      {TYPE_MEETING_MENU, NewSubFormMeetingMenu, SOFT_NONE, SOFT_MODORU, MENU | SCALED | SHOWS_TABS | HIDES_TOP_BAR},
      {TYPE_SHOP_MENU, NewSubFormShopMenu, SOFT_NONE, SOFT_MODORU, MENU | SCALED | SHOWS_TABS | HIDES_TOP_BAR},
      {TYPE_HISTORY, NewSubFormHistory, SOFT_CHANGE, SOFT_MODORU, FULL_SCREEN},
      {TYPE_IDEA_LIST, NewSubFormIdeaList, SOFT_SORT, SOFT_MODORU, COVERS | HIDES_TOP_BAR},
      {15, nullptr, SOFT_NONE, SOFT_MODORU, SHOWS_TABS},
      {TYPE_STAFF_MENU, NewSubFormStaffMenu, SOFT_DISMISSAL, SOFT_MODORU, COVERS},
      {TYPE_SHOP_BUY, NewSubFormShopBuy, SOFT_NONE, SOFT_MODORU},
      {TYPE_ITEM_SHOP_MENU, NewSubFormItemShopMenu, SOFT_NONE, SOFT_MODORU, COVERS},
      {TYPE_ITEM_SHOP, NewSubFormItemShop, SOFT_CHANGE, SOFT_MODORU, COVERS},
      {TYPE_ROOM_DECORATION, NewSubFormRoomDecorationMenu, SOFT_KAISOU, SOFT_MODORU},
      {TYPE_ADDITION_FLOOR, NewSubFormAdditionFloor, SOFT_NONE, SOFT_MODORU, FULL_SCREEN},
      {TYPE_FURNITURE_SHOP, NewSubFormFurnitureShop, SOFT_NONE, SOFT_MODORU, COVERS},
      {TYPE_POWER_UP_ITEM_LIST, NewSubFormPowerUpItemList, SOFT_SORT, SOFT_MODORU, COVERS},
      {24, nullptr, SOFT_NONE, SOFT_MODORU, SHOWS_TABS},
      {TYPE_STAFF_STATUS, NewSubFormStaffStatus, SOFT_NONE, SOFT_MODORU, COVERS},
      {TYPE_ITEM_THROW_DIALOG, NewSubFormItemThrowDialog, SOFT_NONE, SOFT_MODORU},
      {TYPE_ITEM_THROW, NewSubFormItemThrow, SOFT_NONE, SOFT_NONE, FULL_SCREEN},
      {TYPE_DISMISSAL_DIALOG, NewSubFormDismissalDialog, SOFT_NONE, SOFT_MODORU},
      {TYPE_DISMISSAL_CONFIRM, NewSubFormDismissalConfirm, SOFT_NONE, SOFT_NONE, FULL_SCREEN},
      {TYPE_MEETING, NewSubFormMeeting, SOFT_NONE, SOFT_MODORU, FULL_SCREEN},
      {TYPE_LOGIN_BONUS, NewSubFormLoginBonus, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_PRESIDENT_HOME, NewSubFormPresidentHome, SOFT_NONE, SOFT_MODORU, COVERS},
      {TYPE_SCHEDULE_SETTING, NewSubFormScheduleSetting, SOFT_NONE, SOFT_MODORU},
      {TYPE_CHAGE_MENU, NewSubFormChangeMenu, SOFT_NONE, SOFT_MODORU},
      {TYPE_AVATAR_PARTS_LIST, NewSubFormAvatarPartsList, SOFT_NONE, SOFT_MODORU},
      {TYPE_SCHEDULE_COMPLETION, NewSubFormScheduleCompletion, SOFT_NONE, SOFT_NONE},
      {TYPE_AVATAR_PROFILE, NewSubFormAvatarProfile, SOFT_NONE, SOFT_MODORU},
      {TYPE_AVATAR_TALK_MENU, NewSubFormAvatarTalkMenu, SOFT_NONE, SOFT_MODORU},
      {TYPE_NAME_INPUT, NewSubFormNameInput, SOFT_NONE, SOFT_NONE},
      {TYPE_GENDER_INPUT, NewSubFormGenderInput, SOFT_NONE, SOFT_NONE},
      {TYPE_BLOOD_TYPE_INPUT, NewSubFormBloodTypeInput, SOFT_NONE, SOFT_NONE},
      {TYPE_BIRTHDAY_INPUT, NewSubFormBirthdayInput, SOFT_NONE, SOFT_NONE},
      {TYPE_SELECT_ANSWER, NewSubFormSelectAnswer, SOFT_NONE, SOFT_NONE},
      {TYPE_NUMBER_INPUT, NewSubFormNumberInput, SOFT_NONE, SOFT_NONE},
      {TYPE_TODAY_EVENT, NewSubFormTodayEvent, SOFT_GET, SOFT_MODORU, HIDES_TOP_BAR},
      {TYPE_HOPE_JOIN, NewSubFormHopeJoin, SOFT_NONE, SOFT_NONE, FULL_SCREEN},
      {TYPE_NEWCOMER, NewSubFormNewcomer, SOFT_NONE, SOFT_NONE},
      {TYPE_DEVELOP_MAIN_MENU, NewSubFormDevelopMenu, SOFT_NONE, SOFT_MODORU, MENU | FULL_SCREEN},
      {TYPE_PLATFORM_SELECT, NewSubFormPlatformSelect, SOFT_CHANGE, SOFT_MODORU, FULL_SCREEN},
      {TYPE_HARD_SELECT, NewSubFormHardSelect, SOFT_NONE, SOFT_MODORU, FULL_SCREEN},
      {TYPE_DEVELOP_START, NewSubFormDevelopStart, SOFT_NONE, SOFT_NONE},
      {TYPE_PROPOSAL_ARRIVAL, NewSubFormProposalArrival, SOFT_NONE, SOFT_NONE},
      {TYPE_PROPOSAL_SELECT, NewSubFormProposalSelect, SOFT_SORT, SOFT_NONE, FULL_SCREEN},
      {TYPE_PROPOSAL_DECIDE, NewSubFormProposalDecide, SOFT_NONE, SOFT_MODORU, FULL_SCREEN | HIDES_TOP_BAR},
      {TYPE_DEVELOP_POLICY, NewSubFormDevelopPolicy, SOFT_NONE, SOFT_MODORU},
      {TYPE_DEVELOP_COMPLETE, NewSubFormDevelopComplete, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_SELLING_START, NewSubFormSellingStart, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_TREASURE_DISCOVER, NewSubFormTreasureDiscover, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_SELLING_END, NewSubFormSellingEnd, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_GAME_AWARDS, NewSubFormGameAwards, SOFT_NONE, SOFT_NONE, FULL_SCREEN | HIDES_TOP_BAR},
      {TYPE_GAMEFEST, NewSubFormGameFest, SOFT_NONE, SOFT_NONE, FULL_SCREEN | HIDES_TOP_BAR},
      {TYPE_WORLD_MAP, NewSubFormWorldMap, SOFT_NONE, SOFT_MODORU, FULL_SCREEN | HIDES_TOP_BAR},
      {TYPE_IDEA_SELECT, NewSubFormIdeaSelect, SOFT_SORT, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_DEVELOP_COMMAND_MENU, NewSubFormDevelopCommandMenu, SOFT_NONE, SOFT_MODORU},
      {TYPE_HELPER_SELECT, NewSubFormHelperSelect, SOFT_NONE, SOFT_MODORU, HIDES_TOP_BAR},
      {TYPE_COMBINATION_REPORT, NewSubFormCombinationReport, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_MANAGEMENT_LIST, NewSubFormManagementList, SOFT_FAN, SOFT_MODORU},
      {TYPE_MANAGEMENT_LVUP_POPUP, NewSubFormManagementLvUpPopup, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_PUBLISH_GAME, NewSubFormPublishGameList, SOFT_NONE, SOFT_MODORU},
      {TYPE_PUBLISH_GAME_MENU, NewSubFormPublishGameMenu, SOFT_NONE, SOFT_MODORU},
      {TYPE_RELEASED_GAME_LIST, NewSubFormReleasedGameList, SOFT_CHANGE, SOFT_MODORU},
      {TYPE_RELEASED_GAME_DETAIL, NewSubFormReleasedGameDetail, SOFT_NONE, SOFT_MODORU, HIDES_TOP_BAR},
      {TYPE_START_GAME, NewSubFormStartGame, SOFT_NONE, SOFT_MODORU, SHOWS_TABS},
      {TYPE_GET_PRIZE, NewSubFormGetPrize, SOFT_NONE, SOFT_NONE},
      {TYPE_DOWNLOAD_EVENT, NewSubFormDownloadEvent, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_PLAY_POINT, NewSubFormPlayPoint, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_RANK_UP, NewSubFormRankUp, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_STAFF_STATE_LIST, NewSubFormStaffStateList, SOFT_NONE, SOFT_MODORU, HIDES_TOP_BAR},
      {TYPE_PUBLISH_GAME_REPORT, NewSubFormPublishGameReport, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_GAME_FEST_SELECT, NewSubFormGameFestSelect, SOFT_NONE, SOFT_MODORU, HIDES_TOP_BAR},
      {TYPE_FAN_LIST, NewSubFormFanList, SOFT_NONE, SOFT_MODORU},
      {TYPE_NEW_PLATFORM_EVENT, NewSubFormNewPlatformEvent, SOFT_NONE, SOFT_NONE, FULL_SCREEN | HIDES_TOP_BAR},
      {TYPE_COMPANY_INFO, NewSubFormCompanyInfo, SOFT_NONE, SOFT_MODORU, HIDES_TOP_BAR},
      {TYPE_EVOLUTION_ITEM_DIALOG, NewSubFormEvolutionItemDialog, SOFT_NONE, SOFT_MODORU},
      {TYPE_STAFF_EVOLUTION, NewSubFormStaffEvolution, SOFT_NONE, SOFT_MODORU, COVERS},
      {TYPE_PLATFORM_NEGOTIATION, NewSubFormPlatformNegotiation, SOFT_NONE, SOFT_MODORU, HIDES_TOP_BAR},
      {TYPE_NEWS, NewSubFormNews, SOFT_NONE, SOFT_MODORU, SHOWS_TABS},
      {TYPE_ITEM_BOX_FULL, NewSubFormItemBoxFull, SOFT_NONE, SOFT_NONE},
      {TYPE_HELPER_EXE, NewSubFormHelperExe, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_COMPANY_LIST_OLD, nullptr, SOFT_CHANGE, SOFT_MODORU, SHOWS_TABS},
      {TYPE_GET_COMPANY_OLD, nullptr, SOFT_NONE, SOFT_NONE, SHOWS_TABS},
      {TYPE_GAME_AWARDS_SELECT, NewSubFormGameAwardsSelect, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_GAME_AWARDS_REGISTER, NewSubFormGameAwardsRegister, SOFT_NONE, SOFT_MODORU, HIDES_TOP_BAR},
      {TYPE_PLATFORM_DEVELOP_MENU, NewSubFormPlatformDevelopMenu, SOFT_NONE, SOFT_MODORU, FULL_SCREEN},
      {TYPE_PLATFORM_CONTENT_SELECT, NewSubFormPlatformContentSelect, SOFT_KETTEI, SOFT_MODORU},
      {TYPE_PLATFORM_CONTENT_DIALOG, NewSubFormPlatformContentDialog, SOFT_NONE, SOFT_MODORU, HIDES_TOP_BAR},
      {TYPE_GET_RANKING_BONUS, nullptr, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_PLATFORM_COMPLETE, NewSubFormPlatformComplete, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_EQUIP_LIST, NewSubFormEquipList, SOFT_NONE, SOFT_MODORU},
      {TYPE_MANAGEMENT_FAN_UP, NewSubFormManagementFanUp, SOFT_NONE, SOFT_NONE, FULL_SCREEN},
      {TYPE_TIME_DIALOG, NewSubFormTimeDialog, SOFT_RESET, SOFT_NONE},
      {TYPE_ENTRY_GAME_INFO, NewSubFormEntryGameInfo, SOFT_NONE, SOFT_NONE},
      {TYPE_SELL_ITEM, NewSubFormSellItem, SOFT_NONE, SOFT_MODORU, COVERS},
      {TYPE_PLATFORM_TEAM_SELECT, NewSubFormPlatformTeamSelect, SOFT_NONE, SOFT_MODORU},
      {TYPE_GET_SERVER_TIME, NewSubFormGetServerTime, SOFT_NONE, SOFT_NONE},
      {TYPE_EQUIP_MENU, NewSubFormEquipMenu, SOFT_NONE, SOFT_MODORU},
      {TYPE_AUTO_SAVE, NewSubFormAutoSave, SOFT_NONE, SOFT_NONE},
      {TYPE_INSTALL_BONUS, NewSubFormInstallBonus, SOFT_NONE, SOFT_MODORU},
      {TYPE_FRIEND_GAME_DATA, nullptr, SOFT_NONE, SOFT_NONE},
      {TYPE_TIMEOUT, NewSubFormTimeout, SOFT_NONE, SOFT_NONE},
      {TYPE_DEVELOP_STEP_COMPLETE, NewSubFormDevelopStepComplete, SOFT_NONE, SOFT_NONE},
      {TYPE_COIN_HISTORY, NewSubFormCoinHistory, SOFT_NONE, SOFT_MODORU},
      {TYPE_GENRE_SHOP, NewSubFormGenreShop, SOFT_NONE, SOFT_MODORU, COVERS},
      {TYPE_BUY_DIALOG, NewSubFormBuyDialog, SOFT_NONE, SOFT_MODORU},
      {TYPE_INSTALL_BONUS_ACCEPT, NewSubFormInstallBonusAccept, SOFT_NONE, SOFT_MODORU},
      {TYPE_SUB_STAFF_LIST, NewSubFormSubStaffList, SOFT_NONE, SOFT_MODORU, SCALED},
      {TYPE_ATTENTION_DIALOG, NewSubFormAttentionDialog, SOFT_NONE, SOFT_MODORU, COVERS},
      {TYPE_SORT_MENU, NewSubFormSortMenu, SOFT_NONE, SOFT_MODORU},
      {TYPE_MANAGEMENT_LVUP, NewSubFormManagementLvUp, SOFT_FAN, SOFT_MODORU},
      {TYPE_SKILL_INFO, NewSubFormSkillInfo, SOFT_NONE, SOFT_MODORU},
      {TYPE_GENRE_PROPOSAL_SWITCH, NewSubFormGenreProposalSwitch, SOFT_NONE, SOFT_MODORU},
      {TYPE_TREASURE_LIST, NewSubFormTreasureList, SOFT_NONE, SOFT_NONE},
      {TYPE_NEW_TREASURE_FIND, NewSubFormNewTreasureFind, SOFT_NONE, SOFT_NONE},
      {TYPE_PROPOSAL_SELECT_MENU, NewSubFormProposalSelectMenu, SOFT_NONE, SOFT_MODORU},
      {TYPE_COMBINATION_PROPOSAL, NewSubFormCombinationProposal, SOFT_NONE, SOFT_NONE},
      {TYPE_SALE_TASK_BONUS, NewSubFormSaleTaskBonus, SOFT_NONE, SOFT_NONE},
      {TYPE_GET_HELPER, NewSubFormGetHelper, SOFT_NONE, SOFT_NONE},
      {TYPE_GAME_NAME_EDIT, NewSubFormGameNameEdit, SOFT_NONE, SOFT_NONE},
      {TYPE_HELPER_USE_DIALOG, NewSubFormHelperUseDialog, SOFT_NONE, SOFT_MODORU},
      {TYPE_ROULETTE, NewSubFormRoulette, SOFT_NONE, SOFT_MODORU},
      {TYPE_OUTSOURCING_FRIEND_SELECT, NewSubFormOutsourcingFriendSelect, SOFT_NONE, SOFT_MODORU},
      {TYPE_IDEA_PIECE_SELECT, NewSubFormIdeaPieceSelect, SOFT_NONE, SOFT_MODORU},
      {TYPE_OUTSOURCING_REQUEST, NewSubFormOutsourcingRequest, SOFT_NONE, SOFT_MODORU},
      {TYPE_OUTSOURCING, NewSubFormOutsourcing, SOFT_NONE, SOFT_NONE, FULL_SCREEN},
      {TYPE_OUTSOURCING_RESULT_READY, NewSubFormOutsourcingResultReady, SOFT_NONE, SOFT_NONE, FULL_SCREEN},
      {TYPE_OUTSOURCING_RESULT, NewSubFormOutsourcingResult, SOFT_NONE, SOFT_NONE, FULL_SCREEN},
      {TYPE_SPECIAL_COMMAND, NewSubFormSpecialCommand, SOFT_NONE, SOFT_MODORU},
      {TYPE_IMPROVEMENT, NewSubFormImprovement, SOFT_NONE, SOFT_NONE},
      {TYPE_ALL_REST, NewSubFormAllRest, SOFT_NONE, SOFT_NONE},
      {TYPE_ADVERT, NewSubFormAdvert, SOFT_NONE, SOFT_NONE},
      {TYPE_STAFF_PICTURE_BOOK, NewSubFormStaffPictureBook, SOFT_NONE, SOFT_MODORU},
      {TYPE_MEETING_FRIEND_SELECT, NewSubFormMeetingFriendSelect, SOFT_NONE, SOFT_MODORU},
      {TYPE_FRIEND_APPLY, NewSubFormFriendApply, SOFT_NONE, SOFT_MODORU},
      {TYPE_GET_EVENT, NewSubFormGetEvent, SOFT_NONE, SOFT_NONE},
      {TYPE_INSTALL_NONE, NewSubFormInstallNone, SOFT_NONE, SOFT_MODORU},
      {TYPE_FRIEND_DATA, NewSubFormFriendData, SOFT_NONE, SOFT_NONE},
      {TYPE_FRIEND_REPORT, nullptr, SOFT_NONE, SOFT_NONE},
      {TYPE_IDEA_MENU, NewSubFormIdeaMenu, SOFT_NONE, SOFT_MODORU},
      {TYPE_REINFORCE_ITEM_SELECT, NewSubFormReinforceItemSelect, SOFT_NONE, SOFT_MODORU, COVERS},
      {TYPE_REINFORCE_TEAM_SELECT, NewSubFormReinforceTeamSelect, SOFT_NONE, SOFT_MODORU, COVERS},
      {TYPE_REINFORCE_COMPLETE, NewSubFormReinforceComplete, SOFT_NONE, SOFT_NONE},
      {TYPE_GIFT_SEND, NewSubFormGiftSend, SOFT_HORYUU, SOFT_CANCEL},
      {TYPE_NOTIFICATION_CONFIG, NewSubFormNotificationConfig, SOFT_NONE, SOFT_NONE},
      {TYPE_LOGIN_NOTICE, NewSubFormLoginNotice, SOFT_NONE, SOFT_NONE},
      {TYPE_STAMINA_DIALOG, NewSubFormStaminaDialog, SOFT_NONE, SOFT_MODORU},
      {TYPE_GIFT_PRESENT_CHANCE, NewSubFormGiftPresentChance, SOFT_NONE, SOFT_NONE},
      {TYPE_HELPER_EXPLAIN, NewSubFormHelperExplain, SOFT_NONE, SOFT_MODORU},
      {TYPE_REINFORCE_START, NewSubFormReinforceStart, SOFT_NONE, SOFT_NONE},
      {TYPE_STAFF_LEVEL_MAX, NewSubFormStaffLevelMax, SOFT_NONE, SOFT_NONE},
      {TYPE_GIFT_GET, NewSubFormGiftGet, SOFT_NONE, SOFT_NONE},
      {TYPE_COMPANY_LIST, NewSubFormCompanyList, SOFT_CHANGE, SOFT_MODORU, FULL_SCREEN},
      {TYPE_GET_COMPANY, NewSubFormGetCompany, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_EVOLUTION_ITEM_THROWN, NewSubFormEvolutionItemThrown, SOFT_NONE, SOFT_NONE},
      {TYPE_STAFF_SKILL_LIST, NewSubFormStaffSkillList, SOFT_NONE, SOFT_MODORU},
      {TYPE_WEB, NewSubFormWeb, SOFT_NONE, SOFT_NONE},
      {TYPE_SCHEDULE_CANCEL_DIALOG, NewSubFormScheduleCancelDialog, SOFT_NONE, SOFT_MODORU},
      {TYPE_MANAGEMENT_EVENT_SELECT, NewSubFormManagementEventSelect, SOFT_NONE, SOFT_MODORU},
      {TYPE_MANAGEMENT_EVENT_MENU, NewSubFormManagementEventMenu, SOFT_NONE, SOFT_MODORU},
      {TYPE_SCREEN_SHOT_BONUS_GET, NewSubFormScreenShotBonusGet, SOFT_NONE, SOFT_MODORU, SHOWS_TABS},
      {TYPE_GET_COIN, nullptr, SOFT_NONE, SOFT_NONE, SHOWS_TABS},
      {TYPE_JUMP_REVIEW, NewSubFormJumpReviewDialog, SOFT_NONE, SOFT_MODORU, SHOWS_TABS},
  };
};

constexpr bool IsInOrderOfNumbers() {
  int type = 0;
  for (const SubFormMode& mode : ModeTable::configData_) {
    if (mode.type != type++) return false;
  }
  return type == SubFormTypes::TYPES_NUM;
}
static_assert(IsInOrderOfNumbers());

}  // namespace

const SubFormMode& SubFormMode::Of(int type) {
  if (type < 0 || type >= SubFormTypes::TYPES_NUM) {
    throw ArgumentOutOfRangeException("sub-screen mode " + std::to_string(type));
  }
  return ModeTable::configData_[type];
}

Ref<SubForm> SubFormFactories::CreateSubForm(int type) {
  const SubFormMode& mode = SubFormMode::Of(type);
  if (mode.maker) return mode.maker();
  if (type >= SubForm::TYPE_MEETING_FRIEND_SELECT) return New<SubForm2>(type);
  return New<SubForm>(type);
}
