/*
 * Lets the player set up a new game: a company name, a first genre and a team drawn at random.
 * Opening fills the lists and paints the pictures; each update then handles the keys, moves the
 * staff and paints the office anew, and drawing puts the finished pictures into the window.
 * select_ holds the row under the cursor and chosen_ the genre, whichever of keys or touch changed
 * them. The caller reads the choices through the getters once the form has closed with its result.
 */
#include "game/subforms/system/SubFormStartGame.h"

#include <cmath>
#include <numbers>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/JobData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/screens/MainPanel.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Arrows.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

// Valid only after InitStartGame, which fills genres_.
int SubFormStartGame::FirstGenre() const { return genres_[chosen_]->id_; }

int SubFormStartGame::GetTouchValue(int type, int index) {
  // DrawCards gives the cards values of the kind VALUE_1, so this kind stands for the chosen card.
  return GameView::TypeOf(type) == GameView::VALUE_1 ? chosen_ : SubForm::GetTouchValue(type, index);
}

void SubFormStartGame::SetTouchValue(int type, int value) {
  // A tapped card takes the same way as the arrow keys, so it also moves the cursor and starts the
  // turn.
  GameView::TypeOf(type) == GameView::VALUE_1 ? ChooseCard(value) : SubForm::SetTouchValue(type, value);
}

// Opening

void SubFormStartGame::InitStartGame() {
  chosen_ = chosenFrame_ = wipeRatio_ = 0;
  companyName_ = Player::GenerateCompanyName();
  genres_ = apdat_->GetStartIdeas(IdeaData::TYPE_GENRE);
  ChooseFirstStaff();
  // Has to follow the loading of genres_, as a picture is made for each genre.
  CreatePictures();
}

// Three different people, of whom the first is a programmer
void SubFormStartGame::ChooseFirstStaff() {
  constexpr int TEAM_SIZE = 3, WALKING_SPEED = 7;
  Array<StaffData*> candidates, programmers;
  for (StaffData* row : dataMan_->staffData_) {
    if (!row->Check(StaffData::FLAG_INIT_FIND)) continue;
    candidates.push_back(row);
    // A programmer stands in both lists, and so can also be drawn for the second or third place.
    if (dataMan_->jobData_[row->jobId_]->jobGroup_ == JobData::ATTRIBUTE_PROGRAMMER) programmers.push_back(row);
  }

  staffs_.clear();
  for (int i = 0; i < TEAM_SIZE; ++i) {
    // The draws index straight into the lists, so the table needs at least one programmer and
    // three people in all with FLAG_INIT_FIND.
    const int draw = i == 0 ? Lib::Random(programmers.Length()) : AppData::Random(candidates.Length());
    StaffData* const row = i == 0 ? programmers[draw] : candidates[draw];
    // This keeps the three different: the first, though drawn from programmers, leaves the
    // candidates as well. The list of programmers can stay as it is, since it is used just once.
    std::erase(candidates, row);
    const Ref<Staff> staff = Staff::CreateStaff(row->id_);
    // They line up at x -60, -39 and -18, left of the office picture, and run in from there.
    staff->SetPos(-60 + 21 * i, 36);
    staff->vx_ = WALKING_SPEED;
    staff->state_ = Staff::STATE_NORMAL;  // a new one waits behind the door, unseen
    staff->sebId_ = RESHUMAN_SEB_WALK_RIGHT;
    staffs_.push_back(staff);
  }
}

void SubFormStartGame::CreatePictures() {
  // The assignment drops the pictures of an earlier opening and puts the office at index 0. The
  // cards must follow in the order of genres_, because CardPicture(i) reads index 1 + i.
  renderTargets_ = {Image::CreateImage(OFFICE_W, OFFICE_H, Image::Format::RGB24)};
  for (const IdeaData* genre : genres_) {
    // DrawChosenCard squeezes the card as it turns. For that it needs the card and its star as one
    // image.
    const Ref<Image> card =
        Image::CreateImage(IdeaData::IDEA_FRAME_WIDTH, IdeaData::IDEA_FRAME_HEIGHT, Image::Format::ARGB32);
    renderTargets_.push_back(card);
    Offscreen::Render(card, [genre](Graphics& g, Offscreen&) {
      DrawCard(g, *genre, 0, 0);
      return true;
    });
  }
}

// Choosing

void SubFormStartGame::UpdateStartGame() {
  StepWipe();
  // The cursor moves before select is looked at, so select acts on the row just reached.
  StepRow();
  if (select_ == ROW_NAME && canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) AskForName();
  if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) {
    // Left and right work from any row; ChooseCard then brings the cursor to the genres.
    ChooseCard(Rem(chosen_ + 1, genres_.Length()));
  } else if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) {
    // Adding the length keeps the number from going negative: of five cards, card 0 goes to (0 + 5
    // - 1) % 5 = 4.
    ChooseCard(Rem(chosen_ + genres_.Length() - 1, genres_.Length()));
  } else if (select_ == ROW_START && canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    Pop(RESULT_START);
    // Leaves at once, so that a back key in the same update can't close the form a second time
    // with the other result.
    return;
  } else if (select_ == ROW_RANDOM_NAME && canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    companyName_ = Player::GenerateCompanyName();
  }
  if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
    Pop(RESULT_BACK);
    return;
  }

  // ChooseCard has set this to 0 before, so a newly chosen card is first drawn at frame 1.
  ++chosenFrame_;
  CommonSeb(RESCOM_SEB_FINGER).Frame();
  for (const Ref<Staff>& staff : staffs_) WalkIn(*staff);
  // Painted after the steps above, so the picture shows the new places. DrawOffice then only
  // copies it.
  Offscreen::Render(OfficePicture(), [this](Graphics& g, Offscreen&) {
    DrawOfficeBox(g, 0, 0, OPERATOR_X, staffs_);
    return true;
  });
}

void SubFormStartGame::StepRow() {
  // The order on the screen, which differs from the numbers of Row: the button for a random name
  // stands highest but has the last number.
  static constexpr std::array DOWNWARD{ROW_RANDOM_NAME, ROW_NAME, ROW_GENRE, ROW_START};
  // select_ must hold one of the four, as the result is read without a test for the end.
  const auto* row = std::ranges::find(DOWNWARD, select_);
  // The cursor stops at the ends and doesn't go round. Both lines step from the row found above,
  // so if both keys count in one update, up wins.
  if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN) && *row != DOWNWARD.back()) select_ = *(row + 1);
  if (canvas_->CheckKeyRepeat(Canvas::KEY_UP) && *row != DOWNWARD.front()) select_ = *(row - 1);
}

void SubFormStartGame::AskForName() {
  constexpr int LONGEST_NAME = 12;  // in half-width characters
  const std::string label = AppData::IsEn() ? LT("会社名の入力(全角<0>文字)", LONGEST_NAME) : "";
  // The callback writes through this, so the form has to live until the answer comes.
  AskForText(*New<panel::MainPanel>(label, companyName_, LONGEST_NAME),
             [this](const std::string& name) { companyName_ = name; });
}

void SubFormStartGame::ChooseCard(int index) {
  chosen_ = index;
  // Starts the turn and the hop from the beginning.
  chosenFrame_ = 0;
  select_ = ROW_GENRE;
}

// Runs in, skids and stands.
void SubFormStartGame::WalkIn(Staff& staff) const {
  constexpr int RUNNING_FRAMES = 10;
  constexpr float SKID = 0.8f;
  staff.x_ = std::min(staff.x_ + staff.vx_, 240.0f);
  if (frame_ <= RUNNING_FRAMES) return staff.AdvanceSebFrame(5);

  // Cutting off the fraction brings the speed down to zero: 7 becomes 5, 4, 3, 2, 1 and 0 in six
  // updates. Without it the speed would stay above zero for a long time, and with it the skidding
  // pose.
  staff.vx_ = std::trunc(staff.vx_ * SKID);
  if (staff.vx_ > 0) {
    staff.sebId_ = RESHUMAN_SEB_HUG_RIGHT;
    // Holds the skid on its first frame, while running and waiting are animated.
    staff.sebFrame_ = 0;
  } else {
    staff.sebId_ = RESHUMAN_SEB_WAIT_RIGHT;
    staff.AdvanceSebFrame(1);
  }
}

// Drawing

void SubFormStartGame::DrawStartGame(Graphics& g) {
  {
    AppData::DrawMiniWindow(g, WINDOW_W, WINDOW_H, wipeRatio_);
    const Finally endWindow([&] { g.PopClip(); });
    DrawOffice(g);
    DrawNameRow(g);
    DrawGenreRow(g);
    DrawCards(g);
    g.DrawString(LT("初めのｱｲﾃﾞｱを選んで下さい"), WINDOW_W / 2, 166, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
  }
  // The start button reaches beyond the window, whose clip would cut it off.
  if (wipeRatio_ < 100) return;
  // Until the window is fully open, the buttons are neither drawn nor given a touch area.
  DrawStartButton(g);
  DrawRandomButton(g);
  // Comes last, to lie above the buttons that it marks.
  DrawCursor(g);
}

void SubFormStartGame::DrawOffice(Graphics& g) const {
  constexpr int WELCOME_FRAMES = 29;
  g.DrawRect2(3, 4, OFFICE_W + 2, OFFICE_H + 2, AppData::Rgb(38, 38, 38));
  g.DrawImage(OfficePicture(), 4, 5);
  if (frame_ > WELCOME_FRAMES) return;
  g.SetColor(AppData::DEF_COLOR_LIGHT_BROWN);
  AppData::DrawFukidashiStr(g, LT("ようこそ"), 157, 21);
}

void SubFormStartGame::DrawNameRow(Graphics& g) const {
  constexpr int CAPTION_X = 24, GAP = 2;
  const std::string caption = LT("会社名");
  int nameX = 57;
  g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_MENU_BUTTON], PLATE_X, NAME_Y);
  g.SetColor(AppData::DEF_COLOR_WHITE);
  if (AppData::IsEn()) {
    const FontGuard small(g, 10);
    // An English caption is broken at its spaces to stay left of the name, which then keeps its
    // fixed x of 57.
    g.DrawString2(Replace(caption, " ", "<br>"), 38, 64, CENTERED);
  } else {
    g.DrawString(caption, CAPTION_X, 58);
    // Otherwise the name begins right after the caption, however wide that is.
    nameX = CAPTION_X + g.StringWidth(caption) + GAP;
  }
  // The name gets the room up to the random button: 137 - 2 - 57 = 78 pixels in English.
  g.DrawText(companyName_, nameX, NAME_Y + PLATE_H / 2, RANDOM_X - GAP - nameX, CENTERED);
  GameView::AddTouch(g, GameView::ID_LIST, PLATE_X, NAME_Y, PLATE_W, PLATE_H, GameView::VALUE_SELECT | ROW_NAME);
}

void SubFormStartGame::DrawGenreRow(Graphics& g) const {
  constexpr int Y = 86;
  constexpr int TOP = -8;  // an arrow's area is higher than the row, and would take the taps on the name as well
  constexpr int ARROW_FLAGS = TouchOption::FLAG_THROUGH | TouchOption::FLAG_MAX_PRIORITY;
  g.SetColor(AppData::DEF_COLOR_WHITE);
  g.DrawString(std::to_string(chosen_ + 1) + "/" + std::to_string(genres_.Length()), 38, Y, Graphics::ANCHOR_CENTER);
  g.DrawString(LT("<0>ｹﾞｰﾑ", genres_[chosen_]->name_), 121, Y, Graphics::ANCHOR_CENTER);
  GameView::AddTouch(g, GameView::ID_LIST, 0, Y, WINDOW_W, 24, GameView::VALUE_SELECT | ROW_GENRE);

  // Gives 0, 1, 2 and 3 for five frames each, then starts over, so the arrows drift apart and jump
  // back.
  const int outward = frame_ % 20 / 5;
  DrawArrowPair(g, GameView::ID_ARROWPRESS, 66 - outward, 174 + outward, Y + 2,
                TouchOption::Create(ARROW_FLAGS).Margin(120, 20, TOP, 0),
                TouchOption::Create(ARROW_FLAGS).Margin(30, 120, TOP, 0));
}

void SubFormStartGame::DrawCard(Graphics& g, const IdeaData& genre, int x, int y) {
  genre.Draw(g, x, y);
  DrawItemMiniStar(g, x + 2, y + 40, genre.GetRank());
}

void SubFormStartGame::DrawCards(Graphics& g) const {
  g.DrawRect2(1, 102, 198, 58, AppData::Rgb(218, 232, 255));
  g.FillRect(2, 103, 196, 56, AppData::Rgb(103, 191, 255));
  g.FillRect(2, 105, 196, 52, AppData::Rgb(66, 133, 255));
  // From the last to the first, so that where cards overlap, the one further left lies on top. The
  // chosen card is left out and drawn after the loop, above its neighbours.
  for (int i = genres_.Length() - 1; i >= 0; --i) {
    if (i == chosen_) continue;
    const RenderModeGuard dimmed(g, Graphics::OP_REPL, 128, 255);
    DrawCard(g, *genres_[i], CardX(i), CARDS_Y);
    GameView::AddTouch(g, GameView::ID_DLGSEL, CardX(i), CARDS_Y, IdeaData::IDEA_FRAME_WIDTH,
                       IdeaData::IDEA_FRAME_HEIGHT, GameView::VALUE_1 | i);
  }
  DrawChosenCard(g);
}

void SubFormStartGame::DrawChosenCard(Graphics& g) const {
  constexpr int FULL_W = IdeaData::IDEA_FRAME_WIDTH, HEIGHT = IdeaData::IDEA_FRAME_HEIGHT;
  constexpr int TURN_FRAMES = 5, RISE_FRAMES = 3;
  // Half a turn in five frames. The cosine makes the card narrowest at frames 2 and 3, about 0.31
  // of its width, and full again at frame 5, where the limit holds it.
  const double angle = std::numbers::pi * std::min(chosenFrame_, TURN_FRAMES) / TURN_FRAMES;
  const int width = std::max(ToInt(std::abs(std::cos(angle)) * FULL_W), 2);
  // The hop has two parts, up until frame 3 and down from frame 4, where the second easing starts
  // counting at 0 again. Its target of -2 lies above the line of the other cards.
  const int hop = chosenFrame_ <= RISE_FRAMES ? Graph::Easing(0, -5, RISE_FRAMES, chosenFrame_, 100)
                                              : Graph::Easing(-4, -2, 2, chosenFrame_ - RISE_FRAMES - 1, -100);
  // The left edge moves in by half of what the width has lost, so the card turns about its middle.
  const int x = CardX(chosen_) + FULL_W / 2 - width / 2, y = CARDS_Y + hop;
  g.DrawScaledImage(CardPicture(chosen_), x, y, width, HEIGHT, 0, 0, FULL_W, HEIGHT);

  // The narrower the card, the darker it gets. At half width, light is 0.75 and the shade 128 - 72
  // = 56; at full width the shade is 0 and nothing is laid over it.
  const float light = static_cast<float>(width) / FULL_W * 0.5f + 0.5f;
  const int shade = 128 - ToInt(light * light * 128);
  if (shade > 0) Lib::FillRectAlpha(g, x, y, width, HEIGHT, Lib::BLACK, shade);
}

void SubFormStartGame::DrawStartButton(Graphics& g) const {
  g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_MENU_BUTTON_LIGHT], PLATE_X, START_Y);
  g.DrawString(LT("ゲームスタート!"), 101, START_Y + 7, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
  AppData::DrawBorderString(g, LT("会社名はあとで変えられません"), 101, START_Y + PLATE_H + 3, Graphics::ANCHOR_CENTER,
                            AppData::DEF_COLOR_BLACK, AppData::DEF_COLOR_WHITE);
  GameView::AddTouch(g, GameView::ID_LIST, PLATE_X, START_Y, PLATE_W, PLATE_H, GameView::VALUE_SELECT | ROW_START);
}

void SubFormStartGame::DrawRandomButton(Graphics& g) const {
  constexpr int X = RANDOM_X, Y = RANDOM_Y, W = RANDOM_W, H = RANDOM_H, INK = AppData::Rgb(33, 101, 173);
  Lib::FillGradationRect3(g, X, Y, W, H, INK, AppData::Rgb(107, 190, 247), AppData::Rgb(190, 227, 255),
                          AppData::Rgb(128, 199, 255));
  g.SetColor(INK);
  Lib::DrawString2(g, LT("ﾗﾝﾀﾞﾑ"), X, Y, W, H, CENTERED);
  // This area lies within that of the name plate. It is added later and so lies above it, and a
  // tap here doesn't go to the name.
  GameView::AddTouch(g, GameView::ID_DLGCMD, X, Y, W, H, GameView::VALUE_SELECT | ROW_RANDOM_NAME,
                     TouchOption::Create().Margin(5, 5, 5, 5));
}

void SubFormStartGame::DrawCursor(Graphics& g) const {
  if (select_ == ROW_NAME) DrawSubMenuCursor(g, PLATE_X - 2, NAME_Y);
  if (select_ == ROW_GENRE) DrawCursorRect(g, 2, 82, 194, 18);
  if (select_ == ROW_START) DrawSubMenuCursor(g, PLATE_X - 2, START_Y);
  if (select_ == ROW_RANDOM_NAME) DrawCursorRect(g, RANDOM_X - 1, RANDOM_Y - 1, RANDOM_W, RANDOM_H, false);
}

Ref<SubForm> NewSubFormStartGame() { return New<SubFormStartGame>(); }
