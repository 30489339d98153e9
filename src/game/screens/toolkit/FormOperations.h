#pragma once

#include <array>
#include <string_view>

#include "base/Array.h"
#include "base/Ref.h"

class FormBase;
class Graphics;

/// What screens do with the form stack, the soft keys and the shortcut icons.
class FormOperations {
 public:
  // Write them with AppData:: inside a screen: FormBase has a FORMID_DIALOG of its own.
  static constexpr int FORMID_BOOT = 0, FORMID_TITLE = 1, FORMID_GAME = 2, FORMID_RANK = 3, FORMID_SUB = 4,
                       FORMID_TALK = 5, FORMID_NEWS = 6, FORMID_HELP = 7, FORMID_PRINT = 8, FORMID_DIALOG = 9,
                       FORMID_MENU = 10, FORMID_DEVELOP = 11, FORMID_DEBUG = 12;

  // Indexes of softLabels_
  static constexpr int SOFT_NONE = 0, SOFT_KETTEI = 1, SOFT_SYURYOU = 2, SOFT_MODORU = 3, SOFT_HAI = 4, SOFT_IIE = 5,
                       SOFT_KAKUNIN = 6, SOFT_SAVE = 7, SOFT_MENU = 8, SOFT_MY = 9, SOFT_HIGH_RANK = 10, SOFT_SITE = 11,
                       SOFT_REMOVE = 12, SOFT_TALK = 13, SOFT_COMPLETE = 14, SOFT_CHANGE = 15, SOFT_DISMISSAL = 16,
                       SOFT_STATE = 17, SOFT_FAN = 18, SOFT_RENAME = 19, SOFT_PASSWORD = 20, SOFT_DOUI = 21,
                       SOFT_DEBUG = 22, SOFT_RESET = 23, SOFT_GET = 24, SOFT_SORT = 25, SOFT_BONUS = 26,
                       SOFT_KIYAKU = 27, SOFT_RIREKI = 28, SOFT_REKIDAI = 29, SOFT_WEEK = 30, SOFT_KAISOU = 31,
                       SOFT_ZOUCHIKU = 32, SOFT_HORYUU = 33, SOFT_CANCEL = 34, SOFT_SUPPORT = 35;
  // clang-format off
  static constexpr std::array<const char*, 36> softLabels_{
      "", "決定", "終了", "戻る", "はい", "いいえ", "確認", "セーブ", "メニュー", "自分",
      "上位", "ｻｲﾄ", "外す", "話す", "完了", "切替", "解雇", "状態", "ファン", "改名",
      "ﾊﾟｽﾜｰﾄﾞ", "同意", "debug", "reset", "GET!!", "並び順", "ﾎﾞｰﾅｽ", "規約", "履歴", "歴代",
      "1週間", "改装", "増築", "保留", "ｷｬﾝｾﾙ", "ｻﾎﾟｰﾄ"};
  // clang-format on

  static constexpr int SHORTCUT_KETTEI = 0, SHORTCUT_STATUS = 1, SHORTCUT_CLOSE = 2, SHORTCUT_BACK = 3,
                       SHORTCUT_INSTALL_BONUS = 4, SHORTCUT_AGAIN = 5, SHORTCUT_DECLINE = 6, SHORTCUT_CHAT = 7,
                       SHORTCUT_RANKING = 8;
  static constexpr int SHORTCUT_ICON_WIDTH = 34, SHORTCUT_ICON_HEIGHT = 34;

  // The stack. An answer that is no question's is always true.
  static bool IsTopForm(const FormBase* form);
  /// Above the form whose hook runs, else on top.
  static bool Push(const Ref<FormBase>& form);
  static bool PopForms(int num);
  /// Pushed by call `delay` + 1 of UpdateDelayPushForm.
  void AddDelayPushForm(const Ref<FormBase>& form, int delay);
  void UpdateDelayPushForm();
  // Queued for the event dispatcher
  static void AddEventForm(const Ref<FormBase>& form);
  static void AddDelayEventForm(const Ref<FormBase>& form);

  // Sub-screens
  /// With `stock` they are kept for PushStockSubForms; `clear` first drops those that were kept before.
  bool RemoveAllSubForms(bool stock, const FormBase* exclusionForm = nullptr, bool clear = true);
  void PushStockSubForms();
  /// The lowest of that mode.
  static void RemoveSubForm(int subFormType, const FormBase* notRemoveSubForm = nullptr);
  static int CountSubFormNum();
  /// The system menu is on the stack.
  static bool SubMenuIsOpen();
  static bool IsFullScreenForm(const FormBase* form);
  static bool NeedsScaleDownForm(const FormBase* form);
  static bool ExistsFullScreenInFront(const FormBase* form);

  /// The soft key that shows this label, or a key of the mask `key`, was pressed in this frame.
  static bool IsPushSoftLabel(int softlabel, int key = 0);

  // Shortcut icons and buttons. The delayed ones are registered by GameView::AddDelayTouches.
  static void AddShortcut(Graphics& g, int id, int x, int y, bool scale = false, int anchor = 1, bool delay = false);
  static void AddShortcutDelay(Graphics& g, int id, int x, int y, bool scale = false, int anchor = 1) {
    AddShortcut(g, id, x, y, scale, anchor, true);
  }
  static void DrawShortcutIcon(Graphics& g, int id, int x, int y);
  void OnBitShortcut(int id) { shortcutsOnFlag_ |= 1 << (id & 31); }
  void OffBitShortcut(int id) { shortcutsOnFlag_ &= ~(1 << (id & 31)); }
  /// For each touch event of an icon: it is bright while it is held.
  void LightShortcut(int id, int eventType);
  static void AddButtonTouchDelay(Graphics& g, int x, int y, int w, int h, int value, bool scale, int flag = 0);

  int shortcutsOnFlag_ = 0;            // a bit for each highlighted icon
  Array<Ref<FormBase>> subformStock_;  // the former top one first

 protected:
  struct DelayedPush {
    Ref<FormBase> form;
    int countdown;
  };
  Array<DelayedPush> delayPushForms_;
};
