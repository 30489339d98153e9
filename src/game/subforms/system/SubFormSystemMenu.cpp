/*
 * Joins two sets of choices under one cursor: three top buttons in select2_ and a scrolling grid
 * of entries in select_. While select2_ is not -1 it takes precedence, both for what is
 * highlighted and for what select opens. The keys walk through both sets by a common list of
 * places, while a touch sets either one directly. Screens and questions open on top of this form,
 * and a question's answer is picked up in the next update. Quitting takes that way twice, first
 * for the question and then for the save.
 */
#include "framework/app/IApplication.h"
#include "framework/runtime/Config.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/PrizeData.h"
#include "game/data/tables/company/TrophyData.h"
#include "game/model/company/Player.h"
#include "game/online/friends/FriendForm.h"
#include "game/online/friends/MyFriend.h"
#include "game/online/mail/MailForm.h"
#include "game/online/mail/MailManager.h"
#include "game/online/pages/NewsBanner.h"
#include "game/screens/MenuForm.h"
#include "game/store/bonus/OfferWallForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/bonus/AppLinks.h"
#include "game/subforms/widgets/Arrows.h"
#include "resources/ResCom.h"

/// The last tab of the main menu: mail, trophies and friends above a grid of records and settings.
class SubFormSystemMenu final : public SubForm {
 public:
  SubFormSystemMenu() : SubForm(TYPE_SYSTEM_MENU) {}

  bool OnTouchEvent(const TouchEvent& e) override {
    const bool isClick = e.type == TouchEvent::TYPE_CLICK;
    if (e.component->id == GameView::ID_DLGCMD && (isClick || e.type == TouchEvent::TYPE_ON)) {
      // The button lights up as soon as it is touched, but opens only with the click.
      select2_ = GameView::NumberOf(e.component->value);
      if (isClick) OnClickSelectKeySystemMenu();
    }
    return SubForm::OnTouchEvent(e);
  }

  void SetTouchValue(int type, int value) override {
    if (GameView::TypeOf(type) == GameView::VALUE_SELECT) select2_ = -1;  // the tap is for the grid
    SubForm::SetTouchValue(type, value);
  }

 private:
  /// An entry of the grid, and what it opens. `select_` is its place.
  struct Entry {
    const char* caption;
    void (SubFormSystemMenu::*open)();
  };
  // The index of an entry is its place in the grid, from left to right and then down.
  static const std::array<Entry, 10> ENTRIES;
  static constexpr int DEVELOPER_ENTRIES = 1;  // the last of them
  /// Values of `select2_`, which is -1 while none is touched or reached by the keys.
  enum TopButton : int {
    SYSTEM_TOP_MENU_MAIL_BOX,
    SYSTEM_TOP_MENU_TROPHY,
    SYSTEM_TOP_MENU_FRIEND,
    SYSTEM_TOP_MENU_END
  };
  // Places 0 to 2 are the top buttons, and the entries follow: place 5 is entry 2.
  static constexpr int FIRST_ENTRY = SYSTEM_TOP_MENU_END;  // of the places that the keys reach
  static constexpr std::array<const char*, SYSTEM_TOP_MENU_END> SYSTEM_TOP_MENU_NAMES{"ﾒｰﾙBOX", "ﾄﾛﾌｨｰ", "ﾌﾚﾝﾄﾞ"};
  static constexpr int DIALOG_QUIT = 0, DIALOG_SITE = 2;
  static constexpr int GRID_X = 11, GRID_Y = 74, GRID_W = 194, GRID_H = 116;
  static constexpr int ENTRY_W = 93, ENTRY_H = 26, COLUMN_PITCH = 101, ROW_SPACE = 4;

  void InitMode() override { InitSystemMenu(); }
  void UpdateMode() override { UpdateSystemMenu(); }
  void DrawMode(Graphics& g) override { DrawSystemMenu(g); }

  void InitSystemMenu() {
    select_ = scrollValue_ = 0;
    cursorPos_ = {};
    numMaxViewW_ = 2;
    // Four rows of 26 with three spaces of 4 between them make 116, the height of GRID_H.
    numMaxViewH_ = 4;
    // Hides the developers' entries by shortening the count, which works only while they stand at
    // the end. That leaves 9 of 10 outside debug.
    numElements_ = numMaxElements_ = static_cast<int>(ENTRIES.size()) - (Config::DEBUG ? 0 : DEVELOPER_ENTRIES);
    listBoxHeight_ = ENTRY_H;
    space_ = ROW_SPACE;
    isQuitting_ = false;
    RefreshSystemTopMenuNewNum();
    countersAreStale_ = true;
    newsBanner_.emplace(80);
    if (!HasAppPage()) SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_MODORU);
  }

  void RefreshSystemTopMenuNewNum() {
    // In the order of TopButton, by which DrawTopButton looks them up.
    counters_ = {MailManager::GetInstance()->GetUnopenedMailsNum(Mail::TYPE_ALL), CountUnseenTrophies(),
                 MyFriend::GetInstance()->GetFriendList().Length()};
  }

  /// A trophy that two prizes ask for counts twice.
  int CountUnseenTrophies() const {
    int count = 0;
    for (const PrizeData* prize : dataMan_->prizeData_) {
      for (const int id : prize->terms_) {
        const TrophyData* trophy = dataMan_->trophyData_[id];
        if (trophy->new_ && trophy->IsComplete()) ++count;
      }
    }
    return count;
  }

  void UpdateSystemMenu() {
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    CommonSeb(RESCOM_SEB_NEW).Frame();
    // OpenTopButton sets the mark, so the numbers are read afresh once the player is back from a
    // screen that may have changed them.
    if (std::exchange(countersAreStale_, false)) RefreshSystemTopMenuNewNum();
    // True here only in an update after the one that asked for the save, so the save screen has
    // had its turn. The second test below ends the update in which the player said yes.
    if (isQuitting_) return app_->Terminate();
    // dialog_ is emptied before the answer is handled, because TakeAnswer may push the save
    // screen, and clearing it afterwards would lose that one.
    if (dialog_) TakeAnswer(*std::exchange(dialog_, nullptr));
    if (isQuitting_) return;

    StepThroughEntries();
    // Comes after the step, so select opens the place just reached.
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      OnClickSelectKeySystemMenu();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      formMan_->menuForm_->SelectDevelopMenu();
      Pop();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_SITE)) {
      const bool endsGame = Config::APPLI_TYPE == Config::APPLITYPE_DOCOMO;
      Ask(DIALOG_SITE, (endsGame ? LT("ゲームを終了して\n") : "") + LT("ヌブラパークへ接続します"), AppData::YES);
    } else {
      newsBanner_->Update();
    }
  }

  /// Left and right turn the menu's tabs. So up and down go through everything, column by column from the top buttons.
  void StepThroughEntries() {
    ListKeys keys = ReadListKeys();
    keys.left = keys.right = false;
    if (keys.down || keys.up) {
      const int step = keys.down ? 1 : -1;
      const Array<int> places = ListPlaces();
      const auto current = std::ranges::find(places, select2_ != -1 ? select2_ : FIRST_ENTRY + select_);
      // Past either end it goes on at the other: down from the friends button leads to the mail
      // box.
      const int next = Lib::Wrap(static_cast<int>(current - places.begin()) + step, 0, places.Length() - 1);
      const int entry = places[next] - FIRST_ENTRY;
      select2_ = entry < 0 ? places[next] : -1;
      // On a top button the grid must stay where it is, so MoveList gets no keys.
      if (entry < 0) keys = {};
      // The list's own step ends on its row and brings that into view.
      if (entry >= 0) cursorPos_ = {entry % numMaxViewW_, entry / numMaxViewW_ - step};
    }
    // On the way down to entry 4 the cursor was put on row 1, and this step takes it to row 2. For
    // entry 0, coming from the mail box, it starts at row -1.
    MoveList(keys, false, false);
    SelectAtCursor();
    FadeScrollBar(IsUpOrDownHeld());
  }

  /// The top buttons, each with the column of entries below it.
  Array<int> ListPlaces() const {
    // With nine entries the order is 0, 3, 5, 7, 9, 11, then 1, 4, 6, 8, 10, then 2.
    Array<int> places;
    for (int column = 0; column < SYSTEM_TOP_MENU_END; ++column) {
      places.push_back(column);
      // The grid has two columns, so the third button has no entries below it.
      if (column >= numMaxViewW_) continue;
      for (int entry = column; entry < numElements_; entry += numMaxViewW_) places.push_back(FIRST_ENTRY + entry);
    }
    return places;
  }

  void Ask(int dialogId, std::string_view question, int defaultAnswer) {
    Push(question, LT("はい\tいいえ"), defaultAnswer);
    // Push has put the new dialog into dialog_. The id lets TakeAnswer tell the questions apart.
    dialog_->dialogId_ = dialogId;
  }

  void TakeAnswer(const SubForm& dialog) {
    // Any other answer just returns to the menu, for both questions.
    if (dialog.GetResult() != AppData::YES) return;
    if (dialog.dialogId_ == DIALOG_SITE) canvas_->OpenBrowser(Config::URL_SITE);
    if (dialog.dialogId_ == DIALOG_QUIT) {
      // The program isn't ended here: the save screen pushed next must run first, and
      // UpdateSystemMenu ends it after that.
      isQuitting_ = true;
      Push(CreateSubForm(TYPE_AUTO_SAVE));
    }
  }

  void OnClickSelectKeySystemMenu() {
    // Clearing select2_ puts the cursor back into the grid, so after the return select opens the
    // entry in select_ again.
    if (select2_ != -1) return OpenTopButton(std::exchange(select2_, -1));
    (this->*ENTRIES[static_cast<std::size_t>(select_)].open)();
  }

  // The type is a template argument because the functions in ENTRIES take no parameters. Each type
  // used there makes a function of its own.
  template <int TYPE>
  void OpenScreen() {
    Push(CreateSubForm(TYPE));
  }
  void OpenGameList() {
    // With no games to show, a message takes the place of an empty list.
    const bool hasGames = !apdat_->player_->gameRecordList_.IsEmpty();
    Push(hasGames ? CreateReleasedGameList(RELEASED_GAME_LIST_MODE_BROWSE, 0, false)
                  : CreateDialog(LT("作品がありません。")));
  }
  void OpenHelp() { Push(CreateHelp()); }
  void OpenOfferWall() { OfferWallForm::ShowOfferwall(); }
  void OpenCoinHistory() { Push(CreateCoinHistory(0)); }
  void AskToQuit() { Ask(DIALOG_QUIT, LT("ゲームを終了します"), AppData::NO); }

  void OpenTopButton(int button) {
    countersAreStale_ = true;
    switch (button) {
      case SYSTEM_TOP_MENU_MAIL_BOX:
        Push(New<MailForm>(MailForm::TYPE_MAIL_BOX));
        break;
      case SYSTEM_TOP_MENU_TROPHY:
        Push(CreateSubForm(TYPE_HISTORY));
        break;
      case SYSTEM_TOP_MENU_FRIEND:
        Push(MyFriend::GetInstance()->GetCurrentForm());
        formMan_->DrawAllForms();
        break;
    }
  }

  void DrawSystemMenu(Graphics& g) {
    constexpr int ROOM_FOR_NEWS = 20;
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, std::nullopt, 224, 201, 0, true, false, ROOM_FOR_NEWS, true);
    // What follows is shifted sideways by x_; the window, drawn before, is not.
    g.SetOrigin(g.GetOriginX() + x_, g.GetOriginY());
    Lib::FillGradationRect2(g, 1, 1, 222, 64, AppData::Rgb(1, 218, 200), AppData::Rgb(4, 168, 200),
                            AppData::Rgb(0, 111, 192));
    // The buttons start at x 20, 83 and 146. At a width of 59 that leaves 4 pixels between them.
    for (int button = 0; button < SYSTEM_TOP_MENU_END; ++button) DrawTopButton(g, button, 20 + 63 * button, 4);
    DrawGrid(g);
    AppData::DrawScrollBar(g, 211, GRID_Y, 5, GRID_H, GetLinesNum(), numMaxViewH_, scrollValue_, scrollBarAlpha_);
    newsBanner_->Draw(g, g.GetOriginY());
  }

  void DrawTopButton(Graphics& g, int button, int x, int y) const {
    constexpr int SIZE = 59;
    apdat_->resCom_->DrawSeb(g, x, y, RESCOM_SEB_SYSTEM_MENU_BUTTON01, button == select2_ ? 1 : 0);
    // The number of the button also picks its icon, so the icons have to keep the order of
    // TopButton.
    apdat_->resCom_->DrawSeb(g, x + 15, y + 10, RESCOM_SEB_ICON_SYSTEM_MENU, button);
    g.SetColor(AppData::COLOR_SYSTEM_MENU_STR);
    g.DrawText(LT(SYSTEM_TOP_MENU_NAMES[button]), x + 1, y + 32, SIZE - 3, Graphics::ANCHOR_CENTER);
    // No badge for zero. The last term switches between 0 and 1 every 12 frames, which makes the
    // badge bob by a pixel.
    if (counters_[button] > 0) AppData::DrawNumberOverEllipse(g, counters_[button], x - 5, y - 2 - frame_ / 12 % 2);
    if (button == select2_) DrawFinger(g, x + SIZE - 8, y + SIZE / 2);
    GameView::AddTouch(g, GameView::ID_DLGCMD, x, y, SIZE, SIZE, VALUE_SELECT2 | button,
                       TouchOption::Create().Margin(5, 5, 5, 5));
  }

  void DrawGrid(Graphics& g) {
    // Rows that are scrolled partly out of the grid must not be drawn over the top buttons.
    const ClipGuard clip(g, GRID_X, GRID_Y, GRID_W, GRID_H);
    // Added before the entries, so that their own areas lie above it.
    AddScrollListAreaTouch(g, GRID_X, GRID_Y, GRID_W, GRID_H);
    for (int entry = 0; entry < numElements_; ++entry) {
      const int column = entry % numMaxViewW_, row = entry / numMaxViewW_;
      // Entry 5 is in column 1 and row 2, at x 11 + 101 = 112 and y 74 + 60 = 134 before
      // scrolling.
      DrawEntry(g, entry, GRID_X + COLUMN_PITCH * column, GRID_Y + (ENTRY_H + ROW_SPACE) * row + touchScroll_);
    }
  }

  void DrawEntry(Graphics& g, int entry, int x, int y) {
    // select_ keeps its value while a top button is marked, so without the second test two places
    // would light up.
    const bool selected = entry == select_ && select2_ == -1;
    g.SetRenderMode();
    apdat_->resCom_->DrawSeb(g, x, y, RESCOM_SEB_SYSTEM_MENU_BUTTON00, selected ? 1 : 0);
    g.SetColor(selected ? AppData::COLOR_SELECT_SYSTEM_MENU_STR : AppData::COLOR_SYSTEM_MENU_STR);
    g.DrawTextBold(LT(ENTRIES[static_cast<std::size_t>(entry)].caption), x + 2, y + ENTRY_H / 2, ENTRY_W - 4,
                   selected ? AppData::COLOR_SELECT_SYSTEM_MENU_STR_BORDER : AppData::COLOR_SYSTEM_MENU_STR_BORDER,
                   Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    AddScrollListTouch(g, x, y, ENTRY_W, ENTRY_H, GRID_Y, GRID_H, entry);
  }

  std::array<int, SYSTEM_TOP_MENU_END> counters_{};  // on the top buttons
  bool countersAreStale_ = true;
  bool isQuitting_ = false;  // the program ends when the save screen has closed
  std::optional<NewsBanner> newsBanner_;
};

// Stands outside the class because the table can be built only once Entry and the member functions
// are fully declared. A new entry changes the size both here and in the declaration.
constexpr std::array<SubFormSystemMenu::Entry, 10> SubFormSystemMenu::ENTRIES{{
    {"過去のゲーム", &SubFormSystemMenu::OpenGameList},
    {"設定変更", &SubFormSystemMenu::OpenScreen<TYPE_CONFIG>},
    {"家具一覧", &SubFormSystemMenu::OpenScreen<TYPE_EQUIP_LIST>},
    {"遊び方", &SubFormSystemMenu::OpenHelp},
    {"ファンリスト", &SubFormSystemMenu::OpenScreen<TYPE_FAN_LIST>},
    {"ｺｲﾝをもらう", &SubFormSystemMenu::OpenOfferWall},
    {"コイン履歴", &SubFormSystemMenu::OpenCoinHistory},
    {"会社情報", &SubFormSystemMenu::OpenScreen<TYPE_COMPANY_INFO>},
    {"スタッフ図鑑", &SubFormSystemMenu::OpenScreen<TYPE_STAFF_PICTURE_BOOK>},
    // DEVELOPER_ENTRIES: players don't see what stands below
    {"ゲームを終了", &SubFormSystemMenu::AskToQuit},
}};

Ref<SubForm> SubFormFactories::CreateSystemMenu() { return New<SubFormSystemMenu>(); }
