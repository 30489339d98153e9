/*
 * Measures the game's packaged graphics in two ways. OpenAllSets reads the lists of each pack into
 * resource managers, over and over; AnimateSprites loads one pack, makes 300 sprites from it, and
 * moves and draws them all in each frame. Both first call OpenPackagedData, which sets folder and
 * key for the reader, so either can run alone.
 */
#include <benchmark/benchmark.h>

#include <memory>
#include <vector>

#include "Frames.h"
#include "engine/Window.h"
#include "engine/system/Files.h"
#include "framework/app/screen/Canvas.h"
#include "framework/graphics/Graphics.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/codecs/Keys.h"
#include "framework/io/storage/AssetReader.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/Config.h"

// What the packaged sets cost: to open them all, and to animate an office full of people.

namespace {

constexpr int PEOPLE = 300;

using Sets = std::vector<std::unique_ptr<ResourceManager>>;

void OpenPackagedData() {
  engine::PackagedData::SetFolder(PACKAGED_DATA);
  AssetReader::SetSecurity({}, true);
  Encrypter::SetEncryptionKey(Keys::Get("record"));
}

void Open(const std::string& pack, Sets& sets) {
  // A pack that cannot be read ends the benchmark with an exception from value().
  const JarInflater jar(AssetReader::GetData(pack).value());
  const auto load = [&](const ResourceManager::ListFiles& lists) {
    sets.push_back(std::make_unique<ResourceManager>(lists));
    sets.back()->Load(jar);
  };
  if (jar.Exist("img.inf")) load({});
  // A pack can have an unnumbered set, numbered ones or both. Numbers are tried from 0 up to the
  // first gap: with img0.inf, img1.inf and img3.inf, the last is not found.
  for (int part = 0; jar.Exist("img" + std::to_string(part) + ".inf"); ++part) {
    load({"img" + std::to_string(part), "seb" + std::to_string(part), "", "", "", "", ""});
  }
}

/// Lists and sprite files of all packs; pictures are decoded when they are drawn.
void OpenAllSets(benchmark::State& state) {
  OpenPackagedData();
  std::vector<std::string> packs = engine::Files::List(PACKAGED_DATA);
  std::erase_if(packs, [](const std::string& name) { return !name.ends_with(".dat"); });
  int animations = 0;
  for (auto unused : state) {
    (void)unused;
    // Made anew in each round, so giving the sets back is timed as well. The count starts again
    // too, and the counter shows one round's total and not the sum of all.
    Sets sets;
    for (const std::string& pack : packs) Open(pack, sets);
    animations = 0;
    for (const auto& set : sets) animations += set->seb.Length();
  }
  state.counters["animations"] = animations;
}
BENCHMARK(OpenAllSets)->Unit(benchmark::kMillisecond);

void AnimateSprites(benchmark::State& state) {
  OpenPackagedData();
  engine::Window window("bench", 480, 800, true);
  ResourceManager people;
  people.Load(AssetReader::GetData("human.dat").value());
  std::vector<Ref<Seb>> sprites;
  // With fewer than 300 animations they are used again in turn, each sprite being a Seb of its
  // own. The pack must hold at least one, as the length is the divisor.
  for (int i = 0; i < PEOPLE; ++i) {
    sprites.push_back(New<Seb>(people.seb[i % people.seb.Length()]->GetData()));
    // The sprites get a plain pointer to the manager. It is declared before them and so is
    // destroyed after them.
    sprites.back()->SetManager(&people);
  }

  const auto frame = [&] {
    ++Config::checkCount_;
    {
      // The inner block ends the painting before Present shows the window.
      const PaintScope pass;
      pass.Get()->Scale(200);
      for (int i = 0; i < PEOPLE; ++i) {
        sprites[i]->Frame();
        // Twenty in a row make 15 rows. The last sprite starts at 228, 364, which the scale of 200
        // turns into pixel 456, 728 of 480 x 800.
        sprites[i]->Draw(*pass.Get(), static_cast<float>(i % 20 * 12), static_cast<float>(i / 20 * 26));
      }
    }
    window.Present();
  };
  MeasureFrames(state, frame);
}
BENCHMARK(AnimateSprites)->Unit(benchmark::kMillisecond);

}  // namespace
