#pragma once

#include <array>
#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/resources/JarInflater.h"

class Graphics;
class Image;
class Seb;
class SoundBase;
struct ImageEntry;
struct SebData;
struct SebEntry;

/// One set of images, sprite animations and sounds, found by number. The list files of a pack name them, a line each:
/// "number TAB file,option,..."; ResourceList.h tells the rest. May be loaded from any thread: the work is done in
/// slices on the UI thread, so that the screen goes on.
class ResourceManager {
 public:
  enum List { RES_IMAGE, RES_SEB, RES_SOUND, RES_FIGURE, RES_ACT_TABLE, RES_TEXTURE, RES_GROUP, RES_END };
  using Lines = Array<std::string>;
  /// Names of list files. None is the usual name, an empty one no list of that kind.
  using ListFiles = std::array<std::optional<std::string>, RES_END>;

  explicit ResourceManager(ListFiles listFiles = {});
  ~ResourceManager();
  ResourceManager(const ResourceManager&) = delete;
  ResourceManager& operator=(const ResourceManager&) = delete;

  // Loading. A set that is loaded already takes those of its entries that begin with "../" from the new pack.
  void Load(Bytes pack);
  void Load(const std::string& directory);
  /// Images stay in the record until they are drawn.
  void Load(int rsId, int rcId);
  void LoadBuiltIn(const std::string& name);
  void Load(const JarInflater& jar);
  /// The two halves of Load: reading the lists, and what they name.
  void LoadReady(const JarInflater& jar);
  void LoadStart(const JarInflater& jar);
  void LoadReady(Bytes pack) { LoadReady(JarInflater(std::move(pack))); }
  void LoadStart(Bytes pack) { LoadStart(JarInflater(std::move(pack))); }
  void Dispose(bool keepFileList = false);

  // What is loaded, by number; null where there is nothing
  Array<Ref<Image>> img;
  Array<Ref<Seb>> seb;
  Array<Ref<SoundBase>> sound;
  /// Stand in for the images of the same number.
  std::map<int, Ref<Image>> CustomImages;
  Ref<Image> GetImage(int texId) const;
  /// The entries of a list by number.
  const Lines& GetList(int type) const { return list_.at(static_cast<std::size_t>(type)); }
  /// Takes the place of a list file; to be called between LoadReady and LoadStart.
  void SetLoadFileList(int type, const Lines& lines);

  /// Whether the next load takes this entry.
  bool CheckFileEffective(const std::string& entry) const;
  /// The entry without the path to another pack.
  static std::string GetFileName(const std::string& entry);

  // Progress, from any thread
  int GetProgTotal() const { return loadNum_; }
  int GetProgNow() const { return loadCnt_; }
  int GetProgLevel() const;

  /// Which resources keep their file names: 1 images, 2 sprite animations, 4 sounds.
  ResourceManager& SetRecordNameBits(int bits);
  int GetRecordNameBits() const { return recordNameBits_; }
  void SetFolderName(const std::string& name);
  const std::string& GetFolderName() const { return folderName_; }

  // For all images
  void UseAllImages();
  void UnuseAllImages();
  void LoadJarImages();
  void DisposeJarImages();

  // Drawing by number. Frames wrap; an axis without an anchor counts as left or top.
  void DrawSeb(Graphics& g, float x, float y, int seb);
  void DrawSeb(Graphics& g, float x, float y, int seb, int frame);
  void DrawSeb(Graphics& g, float x, float y, int seb, int frame, int layer);
  void DrawSebAnchor(Graphics& g, float x, float y, int seb, int anchor);
  void DrawSebAnchor(Graphics& g, float x, float y, int seb, int frame, int anchor);
  void DrawSebAnchor(Graphics& g, float x, float y, int seb, int frame, int layer, int anchor);
  void RenderSeb(Graphics& g, float x, float y, float depth, int seb);
  void RenderSeb(Graphics& g, float x, float y, float depth, int seb, int frame);
  void RenderSeb(Graphics& g, float x, float y, float depth, int seb, int frame, int layer);
  void RenderSebAnchor(Graphics& g, float x, float y, float depth, int seb, int anchor);
  void RenderSebAnchor(Graphics& g, float x, float y, float depth, int seb, int frame, int anchor);
  void RenderSebAnchor(Graphics& g, float x, float y, float depth, int seb, int frame, int layer, int anchor);
  std::array<float, 2> GetSebAnchorPosition(float x, float y, int seb, int frame, int anchor) const;

  /// Every set that is loaded or loading.
  static std::vector<ResourceManager*> All();
  /// Milliseconds that one slice of loading may take.
  static std::atomic<int> YieldTime;

  /// Does the work of one index; false when there is none left.
  using AsyncProcessMethod = std::function<bool(int index)>;
  /// Runs `step` from index 0 on, in slices on the UI thread, and waits for the end.
  static void StartAsyncTask(int sliceMillis, const AsyncProcessMethod& step);

  /// The pack in a record, open until the end of the drawn frame.
  static std::shared_ptr<const JarInflater> OpenJarCache(int rsId, int rcId);
  static void CloseJarCache();

 private:
  void ForEachImage(const std::function<void(Image&)>& action);

  void ReadList(const JarInflater& jar, int type);
  void SetEntries(int type, Lines entries, int lineCount);
  void LoadEntry(const JarInflater& jar, List type, int number, const std::string& entry);
  void LoadImage(const JarInflater& jar, int number, const ImageEntry& entry);
  Ref<Image> MakeImage(const JarInflater& jar, const ImageEntry& entry) const;
  static SharedBytes ReadPicture(const JarInflater& jar, const std::string& file, const std::string& paletteFile);
  void LoadImageOptions(const JarInflater& jar);
  void LoadSeb(const JarInflater& jar, int number, const SebEntry& entry);
  void LoadSound(int number, const std::string& entry);
  bool KeepsName(List type) const { return (recordNameBits_ & 1 << type) != 0; }
  void Register();
  void Detach();

  std::array<std::string, RES_END> listFile_;
  std::array<Lines, RES_END> list_;       // entries by number
  std::array<int, RES_END> lineCount_{};  // of each list as it was written: what progress counts
  std::string directory_, folderName_;
  int rsId_ = -1, rcId_ = -1;
  int recordNameBits_ = 255;
  bool loaded_ = false;
  std::atomic<int> loadNum_ = 0, loadCnt_ = 0;
  std::map<std::string, std::shared_ptr<const SebData>> sebFiles_;  // read by the load in progress
};
