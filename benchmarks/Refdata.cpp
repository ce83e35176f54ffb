// 10 MB of tables read into records and merged, as at the start of the game.
#include <benchmark/benchmark.h>

#include "engine/base/JsonValue.h"
#include "engine/platform/Files.h"
#include "refdata/LMDataStoreController.h"

// Repeats the rows of the shipped tables to reach roughly the size wanted, then times LoadData
// alone. The store outlives the passes, so all but the first load into one that has been given the
// same text before.
static void ReadTables(benchmark::State& state) {
  auto shipped = engine::ParseJsonValue(engine::ReadResource("ReferenceData", {".json"}).value());
  const std::size_t times = 10'000'000 / engine::JsonText(shipped).size();
  for (auto& [name, table] : shipped.items()) {
    // A copy, since push_back into the array being walked would invalidate the loop's iterators.
    auto once = table["entities"];
    for (std::size_t i = 0; i < times; ++i)
      for (auto& entity : once) table["entities"].push_back(entity);
  }
  const std::string text = engine::JsonText(shipped);
  LMDataStoreController store({.currentVersion = Version(1, 0)});
  for (auto _ : state)
    if (!store.GetBaseDataStore().LoadData(text, DataSource::Disk)) state.SkipWithError("the tables can't be read");
  state.SetBytesProcessed(std::int64_t(state.iterations() * text.size()));
  state.SetLabel("budget 200 MB a second");
}
BENCHMARK(ReadTables)->Unit(benchmark::kMillisecond);
