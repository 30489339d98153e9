/*
 * Runs the game's store through whole lives of the program inside one test. Launch builds a store
 * and a client from a World, the bench's Client writes saves back into world_, and Service answers
 * requests and keeps the server's books there. After each successful save and each answered
 * request a copy of everything goes into history_, so a test can launch again from any such moment
 * as if the program had died there. Blocking calls go through Work, which runs them on a thread
 * while this one steps the frames they may wait for.
 */
#include "game/store/StoreBench.h"

#include <sys/wait.h>
#include <unistd.h>

#include "framework/runtime/text/StringUtil.h"
#include "framework/service/client/Attempt.h"

struct StoreBench::Client : NuvraBase {
  // Takes the place of the service's single instance. It refers to the bench's store, so the store
  // must be made before the client and outlive it.
  explicit Client(StoreBench& bench) : bench(bench), store(*bench.store_) { instance_ = this; }
  ~Client() override { instance_ = nullptr; }

  // A full disk throws before anything is changed, so the old file stays and no history entry is
  // made. Data comes by value because Save may pass the very file that is being written.
  void Keep(Bytes& file, Bytes data) {
    if (bench.isDiskFull_) throw IOException("disk full");
    file = std::move(data);
    bench.history_.push_back(bench.Now());
  }
  /// A client that isn't initialised has no record yet: the old one stays.
  void Save() override { Keep(bench.world_.systemSave, IsInit() ? Write() : bench.world_.systemSave); }
  // The game is written before the system save. The history entry between them is a death with a
  // new game save and an old system save.
  void SaveAll() override {
    if (store.isPlaying) Keep(bench.world_.gameSave, WriteGame());
    Save();
  }

  void OnInit() override { store.Init(bench.table_, MyBilling::TICKET_PRODUCT); }
  void OnLoad(InputStream& stream) override { store.Load(StreamUtil::Read(stream)); }
  void OnWrite(OutputStream& stream) override { StreamUtil::Write(stream, store.Write()); }
  void OnNewGame(bool take) override { store.NewGame(take); }
  void OnLoadGame(InputStream& stream) override { store.LoadGame(StreamUtil::Read(stream)); }
  void OnWriteGame(OutputStream& stream) override { StreamUtil::Write(stream, store.WriteGame()); }

  StoreBench& bench;
  Store& store;
};

/// Keeps the books of purchases, unless a test has planned another answer.
struct StoreBench::Service : ScriptedService {
  explicit Service(StoreBench& bench) : bench(bench) {}

  Reply Handle(std::string_view method, const std::string& url, const Bytes& body) override {
    // Offline, a request leaves no trace: it is neither recorded nor added to the history.
    if (bench.isOffline_) return {0, {}};
    // Copied before the call, as handling the request may use up the planned answer.
    const auto planned = answers;
    Reply reply = ScriptedService::Handle(method, url, body);
    const Request request = requests.back();
    const bool wasPlanned = planned.contains(request.script) && !planned.at(request.script).empty();
    if (!wasPlanned && request.script != "login.php") reply.body = ToBytes("OK\n" + Answer(request));
    // Noted before the client has the reply: here the service already knows something that the
    // client doesn't.
    bench.history_.push_back(bench.Now());
    return reply;
  }

  // The body holds lines parted by tabs, with fields parted by commas. Bookings are a set, so an
  // order sent twice counts once. A record keeps its highest state: when 0 arrives after 1, it
  // stays 1 and isn't listed as open again.
  std::string Answer(const Request& request) {
    World& world = bench.world_;
    for (const std::string& line : StringUtil::Split(request.body, "\t")) {
      const Array<std::string> fields = StringUtil::Split(line, ",");
      if (request.script == NuvraBase::PAYMENT_CGI && fields[0] == "2") world.bookings.insert(fields[1]);
      if (request.script != "regist_market_purchase.php") continue;
      int& state = world.records[fields[0] + "," + fields[1]];
      state = std::max(state, std::stoi(fields[2]));
    }
    Array<std::string> open;
    for (const auto& [order, state] : world.records) {
      if (state == 0 && request.script == "get_market_purchase.php") open.push_back(order);
    }
    return request.script == NuvraBase::PAYMENT_CGI ? "accepted" : StringUtil::Join("\n", open);
  }

  StoreBench& bench;
};

void StoreBench::Isolate(const std::function<void()>& test) {
  // Without this, text still in the buffer would be printed by both processes.
  std::fflush(nullptr);
  const pid_t child = fork();
  if (child == 0) {
    try {
      test();
    } catch (...) {
      ADD_FAILURE() << CurrentExceptionText();
    }
    std::fflush(nullptr);
    // Ends the child without running exit handlers or returning into the test runner it was copied
    // from. The exit code is all the parent learns of a failure, and the output has to be flushed
    // by hand first.
    std::_Exit(HasFailure() ? 1 : 0);
  }
  int status = 0;
  ASSERT_EQ(waitpid(child, &status, 0), child);
  ASSERT_EQ(status, 0);
}

StoreBench::StoreBench() : service_(New<Service>(*this)) {
  // Dates must not depend on the time zone of the machine.
  setenv("TZ", "UTC", 1);
  tzset();
  options_.packageName = "a.b";
  options_.lockstep = true;
  player_.emplace(options_, Factory());
  LocalTransport::Install(service_);
}

// The player ends first, while the client, the store and the service that its frames may use still
// exist.
StoreBench::~StoreBench() { player_.reset(); }

void StoreBench::Launch(const World& world, Ref<IPurchasing> purchasing) {
  const World start = world;  // which may be a part of the bench
  Step();                     // the workers of the last life end
  // Set after the step, since workers of the last life may still have saved into world_ during it.
  world_ = start;
  client_.reset();
  // Made even when another store is passed in, because Now reads its books.
  fake_ = New<FakeStore>();
  fake_->books = start.store;
  store_ = std::make_unique<Store>();
  store_->SetPurchasing(purchasing ? purchasing : Ref<IPurchasing>(fake_));
  client_ = std::make_unique<Client>(*this);
  client_->Init(251, "dev.invalid", "pub.invalid", start.systemSave, NuvraBase::NETLEVEL_LOW);
  // The fake can be opened only after Init, when it has its listener.
  purchasing ? Step() : fake_->Open();
  Work([this] { client_->ConnectLogin(false, false); });
}

bool StoreBench::StartStore(bool detail) {
  return service::Attempt("start", [&] {
    Work([&] {
      store_->UpdateBillingItems(detail);
      store_->UpdateApplyTask(false);
    });
  });
}

void StoreBench::EnterGame(bool isNew) {
  isNew || world_.gameSave.empty() ? client_->NewGame(false) : client_->LoadGame(world_.gameSave);
  // Set before the tasks are updated, as they are delivered only into a game that is being played.
  // From here on SaveAll writes the game too.
  store_->isPlaying = true;
  Work([this] { store_->UpdateApplyTask(true); });
}

void StoreBench::ConfirmReports() {
  // A report leaves the queue after it has been handled. Reports that are added meanwhile are
  // handled in the same loop.
  for (; !store_->reports.empty(); store_->reports.pop_front()) {
    store_->Provisioning(store_->reports.front());
    if (store_->TakeRetryRequest()) Work([this] { store_->UpdateApplyTask(true); });
  }
  Step();
}

bool StoreBench::Buy(const std::string& productId, const std::function<void()>& answer) {
  bool isBought = false;
  Work([&] { isBought = store_->LaunchPurchaseFlow(store_->GetItem(productId)); },
       [&] {
         // Runs on this thread after each frame, while the worker waits for the store. The
         // exchange clears the request, so it is answered once.
         if (std::exchange(fake_->asked, "").empty()) return;
         answer ? answer() : fake_->Report(productId);
         history_.push_back(Now());
       });
  return isBought;
}

void StoreBench::Work(const std::function<void()>& work, const std::function<void()>& eachFrame) {
  std::atomic<bool> isFinished = false;
  std::exception_ptr failure;
  JThread([&] {
    try {
      work();
    } catch (...) {
      failure = std::current_exception();
    }
    // Comes last: the atomic flag makes `failure` visible to the waiting thread, which reads it
    // only after the loop.
    isFinished = true;
  }).Start();
  for (int frames = 0; !isFinished; ++frames) {
    // A worker that hangs still refers to the locals of this call, so returning is not possible.
    // The process ends instead, which the parent in Isolate sees as a failure.
    if (frames == 1000) {
      ADD_FAILURE() << "the worker waits for ever";
      std::fflush(nullptr);
      std::_Exit(1);
    }
    player_->Step();
    if (eachFrame) eachFrame();
  }
  if (failure) std::rethrow_exception(failure);
}

void StoreBench::Step(int frames) {
  while (frames-- > 0) player_->Step();
}

StoreBench::World StoreBench::Now() const {
  World world = world_;
  // world_ has the store's books as they were at launch; the current ones are in the fake.
  world.store = fake_->books;
  return world;
}

std::vector<std::string> StoreBench::Ledger() const {
  std::vector<std::string> entries;
  for (const Ref<ConsumeInfo>& entry : store_->GetConsumeInfoList()) {
    entries.push_back(entry->GetOrderId() + ":" + std::to_string(entry->GetConsumeLife()) + "/" +
                      std::to_string(entry->GetConsumeMax()));
  }
  return entries;
}

std::vector<std::string> StoreBench::Dialogs() {
  std::vector<std::string> dialogs = script_.Take();
  std::erase_if(dialogs, [](const std::string& call) { return !call.starts_with("dialog"); });
  return dialogs;
}
