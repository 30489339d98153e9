/*
 * Lists up to three other players' companies that can be visited, or ranks players by visitor
 * count, with a separate form for each page. Init starts the first request, and the worker logs
 * in, sends the player's own row if one is waiting, and then does the job named by threadType_.
 * Fetched lists wait in fetched_ until Update finds th_ clear and lets FinishRequest move them to
 * the lists that are drawn. Choose starts the later requests, so just one runs at a time.
 */
#include "game/online/pages/MatchForm.h"

#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/client/Attempt.h"
#include "game/model/company/Player.h"
#include "game/play/office/GameForm.h"
#include "game/screens/Counter.h"
#include "game/store/service/NuvraService.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

namespace {

// The year is stored twice: as a number in v0, which the search compares, and as the first piece
// of s1, which is read back for display.
struct VisitorColumn {
  static constexpr const char *YEAR = "v0", *VISITORS = "v1", *NAME = "s0", *THUMBNAIL = "d0", *COUNTRY = "country";
  static constexpr const char* DATE_AND_MONEY = "s1";  // "year,month,week,money"
};

constexpr int MATCH_YEARS_APART = 5, MATCH_NEAREST_FIRST = 2;
constexpr const char* MATCH_ROWS_BELOW_AND_ABOVE = "50,50";
constexpr int THUMBNAIL_SOURCE_SIZE = 200, THUMBNAIL_SIZE = 48;

// Shared by the search and the ranking, so both see the same set of players. The number term keeps
// out the rows that other screens store, such as row 0.
std::string VisitorTerms() {
  return "pid=" + std::to_string(Config::PID) +
         ", ban=0, is_alive=1, number=" + std::to_string(MatchForm::RECORD_NUMBER);
}

// Reads just the columns that both lists have. Date, money, country and picture keep their
// defaults here, and a missing nickname becomes two dashes.
MatchForm::UserRecord ReadVisitorRow(const PlayerRow& row) {
  MatchForm::UserRecord user;
  user.friendId_ = row.GetFriendId();
  user.number_ = row.GetNumber();
  user.visitor_ = row.NumberIn(VisitorColumn::VISITORS);
  user.innName_ = row.TextIn(VisitorColumn::NAME);
  user.name_ = row.GetString(PlayerRow::NICKNAME).value_or("--");
  return user;
}

MatchForm::UserRecord ReadHostRow(const PlayerRow& row) {
  MatchForm::UserRecord user = ReadVisitorRow(row);
  // The order must match the Join in DescribeCompany. For example, 12,3,1,50000 gives year 12,
  // month 3, week 1 and money 50000. Money is parsed as 64 bits, like its field.
  const Array<std::string> pieces = StringUtil::Split(row.TextIn(VisitorColumn::DATE_AND_MONEY), ",");
  user.year_ = JInteger::ParseInt(pieces[0]);
  user.month_ = JInteger::ParseInt(pieces[1]);
  user.week_ = JInteger::ParseInt(pieces[2]);
  user.money_ = JLong::ParseLong(pieces[3]);
  user.country_ = row.TextIn(VisitorColumn::COUNTRY);
  // A row without a picture is still a valid host: image_ stays null and the row is drawn with an
  // empty frame.
  if (const std::optional<Bytes> picture = row.GetData(VisitorColumn::THUMBNAIL)) {
    user.image_ = Image::LoadReceived(*picture, Image::Format::Default, Image::Filter::Bilinear);
  }
  return user;
}

/// Draws some of the other players who are about as far as `year`.
Array<PlayerRow> DrawHosts(int year) {
  NuvraService& client = *NuvraService::GetInstance();
  // Asks for little more than the keys of the candidates; the pictures and texts are fetched
  // later, for the few that are drawn. For year 12 the range is 7 to 17.
  Array<GameDataRecord> found = client.ConnectGameDataSearch(
      "friendid, number, v0", VisitorTerms() + ", reg_friend=1", "", VisitorColumn::YEAR, year,
      year - MATCH_YEARS_APART, year + MATCH_YEARS_APART, MATCH_ROWS_BELOW_AND_ABOVE, MATCH_NEAREST_FIRST);
  // The player's own published row meets the same terms, so it has to go before the draw or
  // players could be offered their own company.
  std::erase_if(found, [&](const GameDataRecord& row) { return row.GetFriendId() == client.GetFriendIdInt(); });

  Array<PlayerRow> hosts;
  while (hosts.Length() < MatchForm::USER_MAX && !found.empty()) {
    // This runs on the worker, so the random number is asked for on the UI thread. The loop
    // condition keeps count at 1 or more, and the result is used directly as an index.
    const int index = Host::Get().AskOnUiThread([count = found.Length()] { return AppData::Random(count); });
    hosts.push_back(PlayerRow(found[index].GetFriendId(), found[index].GetNumber(),
                              {VisitorColumn::VISITORS, VisitorColumn::NAME, VisitorColumn::DATE_AND_MONEY,
                               VisitorColumn::THUMBNAIL, VisitorColumn::COUNTRY, PlayerRow::NICKNAME}));
    // Drawing without putting back keeps a host from appearing twice. With two candidates the loop
    // ends after two, short of USER_MAX.
    found.erase(found.begin() + index);
  }
  return hosts;
}

/// A row that can't be read is left out.
MatchForm::UserRecords FetchHosts(int year) {
  MatchForm::UserRecords users;
  for (const PlayerRow& row : PlayerRow::Fetch(DrawHosts(year))) {
    // The record is added after it has been read completely, so a failure leaves no half-filled
    // host behind.
    service::Attempt("row of a host", [&] { users.push_back(ReadHostRow(row)); });
  }
  return users;
}

std::array<MatchForm::UserRecords, 2> FetchVisitorRanking() {
  NuvraService& client = *NuvraService::GetInstance();
  const NuvraBase::Rankings rankings =
      client.ConnectGameDataRanking(client.GetFriendId(), "friendid, number, v1, t_user.name, s0", VisitorTerms(),
                                    VisitorColumn::VISITORS, std::to_string(MatchForm::TOPRANK_MAX), true, "");
  std::array<MatchForm::UserRecords, 2> lists;
  for (std::size_t list = 0; list < lists.size(); ++list) {
    for (const GameDataRecord& row : rankings[list]) {
      lists[list].push_back(ReadVisitorRow(PlayerRow(row)));
      // The rank belongs to the query and not to the player's row, so it is added here after the
      // common columns.
      lists[list].back().rank_ = row.GetInteger("_rank");
    }
  }
  return lists;
}

// Needs just the host's two keys. The row carries nothing but the increment, so the host's other
// columns are not part of what is sent.
void CountVisit(const MatchForm::UserRecord& host) {
  PlayerRow row(host.friendId_, host.number_);
  row.Increment(VisitorColumn::VISITORS);
  row.Send();
}

}  // namespace

bool MatchForm::Init() {
  if (type_ == TYPE_MATCHING) {
    // The row is built here, on the calling thread, because its thumbnail draws the forms; the
    // worker merely sends it. The ranking page has no row to send.
    upload_ = DescribeCompany();  // before the base blurs the office
    formMan_->DrawAllForms();
  }
  MyFormBase::Init();
  ThreadStart(type_ == TYPE_MATCHING ? THTYPE_MATCHING : THTYPE_RANKING);
  ShowSoftLabels();
  return true;
}

bool MatchForm::Update() {
  MyFormBase::Update();
  // Runs on every return below, so the label also follows a request that was started or finished
  // in this very call.
  const Finally renewLabels([this] { ShowSoftLabels(); });
  untilActiveHide_ = false;
  if (th_) return true;
  // Busy with th_ clear means that the worker has ended and its outcome has not been taken yet.
  // Input waits until the next update.
  if (IsBusy()) {
    FinishRequest();
    return true;
  }
  CountUp(loopCounter_);
  for (const int seb : {RESCOM_SEB_ASSIST_CLAP_L, RESCOM_SEB_ROW_CURSOR}) apdat_->resCom_->seb[seb]->Frame();
  if (type_ == TYPE_MATCHING) Choose();
  if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
  return true;
}

// Rows 0 to 2 are hosts and row 3 holds the two commands. With fewer hosts an empty row can still
// be selected, so the length check must precede the download, which indexes userList_ with
// select_.
void MatchForm::Choose() {
  if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) select_ = Lib::Wrap(select_ - 1, 0, COMMAND_ROW);
  if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) select_ = Lib::Wrap(select_ + 1, 0, COMMAND_ROW);
  if (!canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return;
  if (select_ != COMMAND_ROW) {
    if (Lib::CheckLength(userList_, select_)) ThreadStart(THTYPE_DOWNLOAD);
  } else if (command_ == COMMAND_RANKING) {
    Push(New<MatchForm>(TYPE_RANKING));
  } else {
    ThreadStart(THTYPE_MATCHING);
  }
}

void MatchForm::ShowSoftLabels() {
  SetSoftLabel(AppData::SOFT_NONE, IsBusy() ? AppData::SOFT_NONE : AppData::SOFT_MODORU);
}

// Two values describe the selection: the row, and which command is meant when that row is
// COMMAND_ROW.
int MatchForm::GetTouchValue(int type, int index) {
  if (GameView::TypeOf(type) == GameView::VALUE_SELMENU) return command_;
  return GameView::TypeOf(type) == GameView::VALUE_SELECT ? select_ : MyFormBase::GetTouchValue(type, index);
}

void MatchForm::SetTouchValue(int type, int value) {
  switch (GameView::TypeOf(type)) {
    case GameView::VALUE_SELMENU:
      command_ = value;
      break;
    case GameView::VALUE_SELECT:
      select_ = value;
      break;
    default:
      MyFormBase::SetTouchValue(type, value);
  }
}

// Requests

void MatchForm::ThreadStart(int threadType) {
  threadType_ = threadType;
  const int year = apdat_->save_->ints[AppData::SAVEI_YEAR];
  // The year and the host are copied before the worker starts, so it needs neither the save nor
  // userList_, which belong to the form's side.
  const UserRecord host = threadType == THTYPE_DOWNLOAD ? userList_[select_] : UserRecord();
  StartRequest(shared_from_this(), [this, year, host] {
    PlayerRow::LogIn();
    Publish();
    if (threadType_ == THTYPE_MATCHING) fetched_[0] = FetchHosts(year);
    if (threadType_ == THTYPE_RANKING) fetched_ = FetchVisitorRanking();
    if (threadType_ == THTYPE_DOWNLOAD) CountVisit(host);
  });
}

void MatchForm::Publish() {
  if (upload_) upload_->Send();
  // Dropped once sent, so refreshing the list does not publish it again. If Send throws, this is
  // not reached and the next request tries once more.
  upload_.reset();
}

void MatchForm::FinishRequest() {
  if (!TakeOutcome()) {
    Push(ExplainFailure());
    // A ranking page without its lists has nothing to offer and closes. The matching page stays,
    // with its previous hosts, and can be refreshed.
    if (type_ == TYPE_RANKING) Pop();
    return;
  }
  if (threadType_ == THTYPE_MATCHING) userList_ = std::move(fetched_[0]);
  if (threadType_ == THTYPE_RANKING) rankList_ = std::move(fetched_);
  if (threadType_ != THTYPE_DOWNLOAD) return;
  // Reached after a counted visit. An office directly below is set up again before this page
  // uncovers it.
  if (formMan_->GetDownForm() == apdat_->frmGame_) apdat_->frmGame_->Init();
  Pop();
}

PlayerRow MatchForm::DescribeCompany() const {
  const Property& save = *apdat_->save_;
  PlayerRow row(NuvraService::GetInstance()->GetFriendIdInt(), RECORD_NUMBER);
  row.Add(VisitorColumn::YEAR, std::int64_t{save.ints[AppData::SAVEI_YEAR]});
  row.Add(VisitorColumn::NAME, StringUtil::Replace(save.strs[AppData::SAVES_NAME], "\b", ""));
  row.Add(VisitorColumn::DATE_AND_MONEY,
          StringUtil::Join(",", save.ints[AppData::SAVEI_YEAR], save.ints[AppData::SAVEI_MONTH],
                           save.ints[AppData::SAVEI_WEEK], apdat_->player_->GetMoney()));
  row.Add(VisitorColumn::THUMBNAIL, std::optional(TakeThumbnail()));
  row.Add(PlayerRow::IS_ALIVE, std::int64_t{1});
  return row;
}

// Draws the forms below this one into an image, cuts a square from its middle and shrinks that to
// 48 by 48.
Bytes MatchForm::TakeThumbnail() const {
  const int width = view_->GetGameWidth(), height = view_->GetGameHeight();
  const Ref<Image> picture = Image::CreateImage(width, height, Image::Format::ARGB32, Image::Filter::Bilinear);
  Offscreen::Render(picture, [this](Graphics& g, Offscreen&) {
    for (int index = 0; index < formMan_->GetFormIndex(*this); ++index) {
      // Keeps one form's changes to the graphics state from reaching the next.
      const StateGuard state(g);
      if (const Ref<FormBase> form = formMan_->GetForm(index); form->IsAlive()) form->Draw(g);
    }
    return true;
  });
  view_->ClearTouchComponent();  // the screens have registered their areas while they drew
  // Density is the number of pixels per game unit. With a view of 320 by 240 at density 2, the
  // side is 400 and the square starts at (640 - 400) / 2 = 120 and (480 - 400) / 2 = 40.
  const int density = picture->GetWidth() / width, side = THUMBNAIL_SOURCE_SIZE * density;
  picture->Resize(THUMBNAIL_SIZE, THUMBNAIL_SIZE, (width * density - side) / 2, (height * density - side) / 2, side,
                  side);
  return picture->GetTexture2D()->EncodePng();
}
