/*
 * Compares how fast three list types are walked, with plain numbers and with shared objects. The
 * Add overloads hide that the lists name their append differently, so that one benchmark template
 * serves them all; filling is done before the timed loop.
 */
#include <benchmark/benchmark.h>

#include <vector>

#include "base/Ref.h"
#include "framework/runtime/containers/FastVector.h"
#include "framework/runtime/containers/Vector.h"

namespace {

struct Staff {
  int power = 1;
};

// For a std::vector both overloads fit, and the compiler takes this one as the more specialised.
template <class T>
void Add(std::vector<T>& list, T element) {
  list.push_back(std::move(element));
}
template <class List, class T>
void Add(List& list, T element) {
  list.AddElement(std::move(element));
}

/// Walks a list of `range` elements as the game does each frame.
template <class List>
void WalkNumbers(benchmark::State& state) {
  List list;
  for (int i = 0; i < state.range(); ++i) Add(list, i);
  for (auto _ : state) {
    int sum = 0;
    for (const int& number : list) sum += number;
    // Without a use of the sum the compiler could drop the whole walk.
    benchmark::DoNotOptimize(sum);
  }
  state.SetItemsProcessed(state.iterations() * state.range());
}

template <class List>
void WalkObjects(benchmark::State& state) {
  List list;
  for (int i = 0; i < state.range(); ++i) Add(list, New<Staff>());
  for (auto _ : state) {
    int sum = 0;
    // Ref checks for an empty pointer at each ->, so that check is part of the time, besides the
    // jump to the object.
    for (const Ref<Staff>& staff : list) sum += staff->power;
    benchmark::DoNotOptimize(sum);
  }
  state.SetItemsProcessed(state.iterations() * state.range());
}

BENCHMARK(WalkNumbers<std::vector<int>>)->Arg(8)->Arg(1000);
BENCHMARK(WalkNumbers<FastVector<int>>)->Arg(8)->Arg(1000);
BENCHMARK(WalkNumbers<Vector<int>>)->Arg(8)->Arg(1000);
BENCHMARK(WalkObjects<std::vector<Ref<Staff>>>)->Arg(8)->Arg(1000);
BENCHMARK(WalkObjects<FastVector<Ref<Staff>>>)->Arg(8)->Arg(1000);
BENCHMARK(WalkObjects<Vector<Ref<Staff>>>)->Arg(8)->Arg(1000);

}  // namespace
