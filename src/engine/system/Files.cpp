/*
 * Reads, replaces, moves and lists files through system calls and turns their errors into
 * exceptions. Replace() writes to a locked temporary file beside the target, syncs it and renames
 * it into place; the folder is flushed at once or, inside a Batch, when the batch ends. List()
 * hides names with the temporary prefix, and RemoveUnfinished() deletes them. The data folder is
 * shared by the threads under a mutex and has to be set before LockDataFolder() locks it.
 */
#include "engine/system/Files.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <mutex>
#include <system_error>
#include <utility>

#include "base/Finally.h"

namespace engine {

namespace {

namespace fs = std::filesystem;

constexpr std::string_view UNFINISHED = ".~";

[[noreturn]] void Fail(const std::string& action, const std::string& path, int error) {
  const std::string message = "can't " + action + " " + path + ": " + std::generic_category().message(error);
  if (error == EACCES || error == EPERM || error == EROFS) throw UnauthorizedAccessException(message);
  if (error == ENOSPC || error == EDQUOT || error == EFBIG) throw DiskFullException(message);
  throw IOException(message);
}

// A path also leads nowhere when one of its folders is a plain file (ENOTDIR) or a name is longer
// than the file system allows.
bool IsMissing(int error) { return error == ENOENT || error == ENOTDIR || error == ENAMETOOLONG; }

/// Empty only when there is no such file: a refusal must not look like a first start.
std::optional<struct stat> StatusOf(const std::string& path) {
  struct stat status {};
  if (stat(path.c_str(), &status) == 0) return status;
  if (!IsMissing(errno)) Fail("look for", path, errno);
  return std::nullopt;
}

std::string Beside(const std::string& path) {
  // In the same folder, since rename() can't cross file systems: "/d/a.txt" gives "/d/.~a.txt".
  const fs::path name(path);
  return (name.parent_path() / (std::string(UNFINISHED) + name.filename().string())).string();
}

/// The saves hold the id with which a server knows the player: what lies in the data folder is for its owner only.
mode_t ModeOfNew(const std::string& path) {
  // The slash keeps out neighbours: with the data folder "/d/game", "/d/game2/x" gets the usual
  // 0666 less the umask. The temporary file keeps its mode through the rename.
  return path.starts_with(Files::DataFolder() + "/") ? S_IRUSR | S_IWUSR : 0666;
}

/// Opens the temporary file under an exclusive lock; other threads and processes block here.
int OpenAlone(const std::string& path) {
  for (;;) {
    // No O_TRUNC here: another writer may hold the lock and still be filling the file, so
    // WriteWhole() empties it afterwards.
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, ModeOfNew(path));
    if (file < 0) Fail("write", path, errno);
    while (flock(file, LOCK_EX) != 0 && errno == EINTR) continue;
    struct stat mine {
    }, current{};
    // The lock belongs to the opened file, not to its name. If A renamed ".~a" to "a" while B
    // waited, B now holds the finished "a"; the name is gone or leads to another inode, so B
    // starts again instead of overwriting it.
    if (fstat(file, &mine) == 0 && stat(path.c_str(), &current) == 0 && mine.st_ino == current.st_ino) return file;
    close(file);  // the previous writer has renamed it into place
  }
}

void WriteWhole(int file, std::span<const std::uint8_t> content, const std::string& path) {
  if (ftruncate(file, 0) != 0) Fail("write", path, errno);
  while (!content.empty()) {
    const ssize_t written = write(file, content.data(), content.size());
    if (written < 0 && errno != EINTR) Fail("write", path, errno);
    if (written > 0) content = content.subspan(written);
  }
  // Must come before the rename, or a power loss could leave the new name on content that never
  // reached the disk.
  if (fsync(file) != 0) Fail("write", path, errno);
}

// Makes a rename last through a power loss, as names are stored in the folder. Failures are
// ignored: the file's content has been synced already.
void FlushFolder(const fs::path& folder) {
  const int file = open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (file < 0) return;
  fsync(file);
  close(file);
}

/// Asks for huge pages: faulting in thousands of small ones takes longer than reading the file.
void Reserve(Bytes& memory, std::size_t size) {
  constexpr std::uintptr_t PAGE = 4096, LARGE_PAGE = 2 << 20;
  memory.reserve(size);
  if (size < LARGE_PAGE) return;
  // madvise() takes only addresses at the start of a page, so 10,000 becomes 8,192. It's a mere
  // hint, and its result doesn't matter.
  const std::uintptr_t begin = reinterpret_cast<std::uintptr_t>(memory.data()) / PAGE * PAGE;
  madvise(reinterpret_cast<void*>(begin), size, MADV_HUGEPAGE);
}

/// Empty for a user whom the system doesn't know: saves are refused then, not kept where a restart deletes them.
std::string HomeFolder() {
  const char* home = std::getenv("HOME");
  if (home && *home) return home;
  const passwd* user = getpwuid(getuid());
  return user ? user->pw_dir : "";
}

std::string UsersDataFolder() {
  const char* data = std::getenv("XDG_DATA_HOME");
  return data && *data == '/' ? std::string(data) + "/vantro" : HomeFolder() + "/.local/share/vantro";
}

thread_local Files::Batch* currentBatch = nullptr;

std::mutex dataFolderMutex;
std::string dataFolder;

}  // namespace

bool Files::Exists(const std::string& path) { return StatusOf(path).has_value(); }

std::int64_t Files::Size(const std::string& path) {
  const auto status = StatusOf(path);
  // Folders, pipes and devices give -1 as well.
  return status && S_ISREG(status->st_mode) ? status->st_size : -1;
}

std::optional<Bytes> Files::Read(const std::string& path) {
  const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK);  // opening a pipe would wait for its writer
  if (file < 0 && IsMissing(errno)) return std::nullopt;
  if (file < 0) Fail("read", path, errno);
  const Finally closing([&] { close(file); });

  struct stat status {};
  fstat(file, &status);
  if (!S_ISREG(status.st_mode)) throw IOException("can't read " + path + ": it is no regular file");
  Bytes content;
  // Reserved first, as the advice about huge pages has to come before resize() touches the memory.
  Reserve(content, status.st_size + 1);
  content.resize(status.st_size + 1);  // one more, to see the end
  std::size_t length = 0;
  for (;;) {
    // For 100 bytes the buffer has 101: the first read brings 100, the second has room for one and
    // returns 0, the end. With no room left, a 0 would say nothing.
    const ssize_t count = read(file, content.data() + length, content.size() - length);
    if (count == 0) break;
    if (count < 0 && errno != EINTR) Fail("read", path, errno);
    if (count > 0) length += count;
    if (length == content.size()) content.resize(length * 2);  // it has grown meanwhile
  }
  content.resize(length);
  return content;
}

// Unlike with Read(), a missing file throws. An offset at or past the end gives no bytes.
Bytes Files::ReadPart(const std::string& path, std::size_t offset, std::size_t size) {
  const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) Fail("read", path, errno);
  const Finally closing([&] { close(file); });

  Bytes content;
  content.resize(size);
  std::size_t length = 0;
  while (length < size) {
    const ssize_t count = pread(file, content.data() + length, size - length, static_cast<off_t>(offset + length));
    if (count == 0) break;
    if (count < 0 && errno != EINTR) Fail("read", path, errno);
    if (count > 0) length += count;
  }
  content.resize(length);
  return content;
}

void Files::Replace(const std::string& path, std::span<const std::uint8_t> content) {
  const fs::path folder = fs::path(path).parent_path();
  MakeFolder(folder);
  const std::string unfinished = Beside(path);
  const int file = OpenAlone(unfinished);
  const Finally closing([&] { close(file); });
  try {
    WriteWhole(file, content, path);
    if (rename(unfinished.c_str(), path.c_str()) != 0) Fail("write", path, errno);
  } catch (...) {
    // The lock is still held, so this is no other Replace's file. Whoever waits for it finds the
    // name gone and makes a new one.
    unlink(unfinished.c_str());
    throw;
  }
  if (currentBatch) {
    currentBatch->folders_.insert(folder);
  } else {
    FlushFolder(folder);
  }
}

// Batches nest: the inner one collects until it ends and then hands back to the outer, so they
// must end on their own thread and in reverse order.
Files::Batch::Batch() : outer_(std::exchange(currentBatch, this)) {}

Files::Batch::~Batch() {
  currentBatch = outer_;
  for (const std::string& folder : folders_) FlushFolder(folder);
}

void Files::MakeFolder(const std::string& folder) {
  std::error_code error;
  if (!folder.empty()) fs::create_directories(folder, error);
  if (error) Fail("make the folder", folder, error.value());
}

void Files::Remove(const std::string& path) {
  if (unlink(path.c_str()) != 0 && !IsMissing(errno)) Fail("remove", path, errno);
}

void Files::RemoveTree(const std::string& folder) {
  std::error_code error;
  fs::remove_all(folder, error);
  if (error) Fail("remove", folder, error.value());
}

void Files::Rename(const std::string& from, const std::string& to) {
  if (rename(from.c_str(), to.c_str()) == 0) return;
  // A plain rename() replaces files and empty folders; these errors come when a full folder is in
  // the way or just one of the two is a folder.
  const bool fullFolder = errno == ENOTEMPTY || errno == EEXIST || errno == EISDIR || errno == ENOTDIR;
  if (!fullFolder || !Exists(from) || !Exists(to)) Fail("rename", from, errno);

  // The old target is renamed aside until the new one is in place.
  const std::string aside = Beside(to);
  RemoveTree(aside);
  if (rename(to.c_str(), aside.c_str()) != 0) Fail("replace", to, errno);
  if (rename(from.c_str(), to.c_str()) != 0) {
    // Kept, since putting the old target back may change errno.
    const int error = errno;
    rename(aside.c_str(), to.c_str());
    Fail("rename", from, error);
  }
  RemoveTree(aside);
}

std::vector<std::string> Files::List(const std::string& folder) {
  std::vector<std::string> names;
  std::error_code error;
  fs::recursive_directory_iterator entry(folder, error);
  for (; !error && entry != fs::recursive_directory_iterator(); entry.increment(error)) {
    if (entry->path().filename().string().starts_with(UNFINISHED)) {
      entry.disable_recursion_pending();
      continue;
    }
    // Separate from `error`, which would end the walk: an entry whose kind can't be found out is
    // just left out.
    std::error_code unknown;
    if (entry->is_regular_file(unknown)) names.push_back(entry->path().lexically_relative(folder).string());
  }
  if (error && !IsMissing(error.value())) Fail("list", folder, error.value());
  std::ranges::sort(names);
  return names;
}

void Files::RemoveUnfinished(const std::string& folder) {
  // Collected first, as deleting during the walk would pull folders from under the iterator.
  std::vector<std::string> unfinished;
  std::error_code error;
  for (const auto& entry : fs::recursive_directory_iterator(folder, error)) {
    if (entry.path().filename().string().starts_with(UNFINISHED)) unfinished.push_back(entry.path());
  }
  for (const std::string& path : unfinished) RemoveTree(path);
}

std::int64_t Files::ModifiedMillis(const std::string& path) {
  const auto status = StatusOf(path);
  return status ? status->st_mtim.tv_sec * 1000LL + status->st_mtim.tv_nsec / 1'000'000 : 0;
}

std::string Files::DataFolder() {
  const std::lock_guard lock(dataFolderMutex);
  if (dataFolder.empty()) dataFolder = UsersDataFolder();
  return dataFolder;
}

bool Files::LockDataFolder() {
  const std::string folder = DataFolder();
  // Asked before the folder is made: one that was there keeps the access rights it has.
  const bool isNew = !Exists(folder);
  MakeFolder(folder);
  if (isNew) chmod(folder.c_str(), S_IRWXU);
  // Checked before the game begins, not when the first save fails.
  if (faccessat(AT_FDCWD, folder.c_str(), W_OK, AT_EACCESS) != 0) Fail("write to", folder, errno);
  // The folder itself is locked, without a lock file. Call this once: a second call opens it anew,
  // meets the first lock and returns false.
  const int lock = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (lock < 0) Fail("open", folder, errno);
  // The descriptor stays open until the process ends. A file system without locks is used unlocked.
  if (flock(lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return true;
  close(lock);
  return false;
}

void Files::SetDataFolder(const std::string& folder) {
  // ModeOfNew() compares by prefix, hence one form: in "/u", "a/../b/" becomes "/u/b".
  std::string path = fs::absolute(folder).lexically_normal().string();
  while (path.size() > 1 && path.ends_with('/')) path.pop_back();
  const std::lock_guard lock(dataFolderMutex);
  dataFolder = path;
}

}  // namespace engine
