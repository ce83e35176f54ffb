// Feeds damaged data to everything that reads what comes from outside. One reader at a time, by its name:
//
//   build/sanitize/tests/fuzz_readers pictures -max_total_time=600
//
// It begins with data that is whole and changes it, led by the code that it reaches. What ends the program or takes too
// long is kept in a file; `fuzz_readers pictures <file>` reads it once more. -help=1 tells the rest.
#include <SDL_image.h>
#include <cstring>
#include <sndfile.h>

#include "accounts/login/VexoAuthCredential.h"
#include "core/web/WebRequest.h"
#include "economy/inventory/InventoryController.h"
#include "engine/base/Log.h"
#include "engine/base/MsgPack.h"
#include "engine/bundles/AssetBundle.h"
#include "engine/platform/Crypto.h"
#include "engine/scene/World.h"
#include "kit/TempHome.h"
#include "refdata/DataStore.h"
#include "refdata/LMDataStoreController.h"

namespace {

using Seeds = std::vector<std::string>;

// ---------- tables

// The first record of each that ships.
Seeds MakeTables() {
  Seeds seeds;
  auto document = engine::ParseJsonValue(engine::ReadResource("ReferenceData.json").value());
  for (auto& [name, table] : document.items()) {
    table["entities"] = engine::JsonValue::array({table["entities"].at(0)});
    seeds.push_back(engine::JsonText({{name, table}}));
  }
  return seeds;
}

// All tables would take most of the time, so only those are there that the data names.
struct NamedTables : StoreModel {
  static inline std::string_view data;

  NamedTables() {
    auto make = [this](auto table, const char* name) {
      if (data.find(name) != data.npos) RegisterDepot(name, table, DataSource::None), tables.push_back(table);
    };
#define MAKE_(table, Record, ...) make(std::make_shared<DepotEntity<Record>>(), #table);
    REFDATA_TABLES(MAKE_, MAKE_)
  }
  bool OnDataStoreUpdated(StoreModel* fresh, DataSource) override {
    if (fresh)
      for (auto& table : static_cast<NamedTables*>(fresh)->tables) table->GetBaseEntityDocuments();
    return fresh;
  }
  std::vector<std::shared_ptr<IBaseDepotEntity>> tables;
};

void ReadTables(const std::string& data, bool isMessagePack) {
  static LMDataStoreController controller({.currentVersion = Version(1, 5)});
  NamedTables::data = data;
  DataStore<NamedTables> store;
  store.RegisterController(&controller);
  isMessagePack ? store.LoadBytes(data, DataSource::Network) : store.LoadData(data, DataSource::Network);
}

// ---------- media

std::string MakePicture(bool isJpeg) {
  engine::Pixels pixels{4, 4, {}};
  for (std::uint32_t i = 0; i < 16; ++i) pixels.argb.push_back(0xFF000000 | i * 0x0F0911);
  if (!isJpeg) return engine::EncodePng(pixels);
  auto* surface = SDL_CreateRGBSurfaceWithFormatFrom(pixels.argb.data(), 4, 4, 32, 16, SDL_PIXELFORMAT_ARGB8888);
  std::string bytes(10'000, '\0');
  SDL_RWops* file = SDL_RWFromMem(bytes.data(), int(bytes.size()));
  IMG_SaveJPG_RW(surface, file, 0, 50);
  bytes.resize(std::size_t(SDL_RWtell(file)));
  SDL_RWclose(file);
  SDL_FreeSurface(surface);
  return bytes;
}

std::string MakeSound(int format) {
  TempHome home;
  const auto path = home.Path() / "sound";
  SF_INFO info{0, 8000, 1, format, 0, 0};
  SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
  std::vector<short> samples(400);
  for (std::size_t i = 0; i < samples.size(); ++i) samples[i] = short(i * i % 5000);
  sf_write_short(file, samples.data(), sf_count_t(samples.size()));
  sf_close(file);
  return engine::ReadFile(path).value();
}

// Of a bundle all that its digest covers, which is worked out anew each time: nothing else would be read.
constexpr std::size_t kDigestEnd = 28;

std::string MakeBundle() {
  engine::AssetBundle::Writer writer;
  writer.Add({.name = "coin.png", .kind = engine::AssetKind::sprite, .border = {1, 1, 1, 1}}, MakePicture(false));
  writer.Add({.name = "bell.wav", .kind = engine::AssetKind::audioClip}, MakeSound(SF_FORMAT_WAV | SF_FORMAT_PCM_16));
  return writer.Finish().substr(kDigestEnd);
}

void ReadBundle(const std::string& data) {
  engine::AssetBundle bundle("LUMORAB1" + engine::Sha1(data) + data);
  for (auto& name : bundle.GetAllAssetNames())
    for (auto kind : {engine::AssetKind::sprite, engine::AssetKind::audioClip}) bundle.LoadAsset(name, kind);
}

Seeds FindTemplates() {
  Seeds seeds;
  for (auto& name : engine::ListResources("templates/"))
    if (auto text = *engine::ReadResource(name); text.size() < 2000) seeds.push_back(std::move(text));
  return seeds;
}

// ---------- replies

struct Inventory : ::Inventory::InventoryController {
  explicit Inventory(const std::string& reply)
      : InventoryController(
            "coins", "tokens", [] { return "ann"; }, [] { return 1'700'000'000; }, {},
            [reply](auto request) { request->OnComplete(WebResponse(true, reply, reply), *request); }, {}) {}
  bool Save() override { return true; }
};

void ReadInventory(const std::string& reply) {
  Inventory inventory(reply);
  inventory.Initialize();
  inventory.LoadContent();
  inventory.SetBaseURL("here");
  inventory.QueryInventoryToken([&](bool) { inventory.QueryInventory([](bool) {}); });
  inventory.GetUnProcessedRevisions();
  inventory.ProcessExpiredItems();
}

void ReadLogin(const std::string& reply) {
  WebResponse(false, reply, reply).GetError();
  VexoAuthCredential().ParseAuthRefreshJSON(reply);
  const std::string token = "e30." + engine::Base64Encode(reply) + ".e30";
  VexoAuthCredential().ParseAuthRefreshJSON(engine::JsonText({{"access_token", token}}));
}

// ---------- all of them

struct Reader {
  std::string name;
  Seeds (*makeSeeds)();
  void (*read)(const std::string& data);
};

const Reader kReaders[] = {
    {"tables", MakeTables, [](auto& data) { ReadTables(data, false); }},
    {"msgpack",
     [] {
       Seeds seeds = MakeTables();
       for (auto& seed : seeds) seed = engine::RichJsonToMsgPack(seed);
       return seeds;
     },
     [](auto& data) { ReadTables(data, true); }},
    {"pictures",
     [] {
       return Seeds{MakePicture(false), MakePicture(true)};
     },
     [](auto& data) { engine::DecodePicture(data); }},
    {"sounds",
     [] {
       return Seeds{MakeSound(SF_FORMAT_WAV | SF_FORMAT_PCM_16), MakeSound(SF_FORMAT_OGG | SF_FORMAT_VORBIS)};
     },
     [](auto& data) { engine::DecodeClip({.name = "sound", .path = {}, .bytes = data}); }},
    {"bundles", [] { return Seeds{MakeBundle()}; }, ReadBundle},
    {"scenes", FindTemplates, [](auto& data) { engine::ReadSceneText(data, "scene"); }},
    {"inventory",
     [] {
       return Seeds{R"({"token":"t1","version":2,"items":[{"item_reference":"coins","quantity":5,)"
                    R"("traits":{"expires":"1800000000"}}],"consumed_revision_ids":["r0"],"deletes":["old"],)"
                    R"("revisions":[{"id":"r1","item_reference":"coins","value":100,"reason":1}]})"};
     },
     ReadInventory},
    {"login",
     [] {
       return Seeds{R"({"status":404,"error":"Not Found","message":"","path":"/x","vexoStatus":1,"vexoMessage":""})",
                    R"({"access_token":"e30.eyJzdWIiOiJhbm4iLCJleHAiOjE4MDAwMDAwMDB9.e30"})",
                    R"({"iss":"x","sub":"ann","iat":1700000000,"exp":"1800000000"})"};
     },
     ReadLogin},
};

const Reader* g_reader;

}  // namespace

// libsndfile forgets some bytes of each Ogg file whose head is damaged.
extern "C" const char* __lsan_default_suppressions() { return "leak:vorbis_info_init"; }

extern "C" int LLVMFuzzerInitialize(int* count, char*** arguments) {
  static TempHome home;  // goes when the program ends
  static engine::World world;
  engine::SetLogSink([](auto&) {});
  for (auto& reader : kReaders)
    if (*count > 1 && reader.name == (*arguments)[1]) g_reader = &reader;
  if (!g_reader) {
    fmt::print("fuzz_readers NAME [options], where NAME is one of:");
    for (auto& reader : kReaders) fmt::print(" {}", reader.name);
    fmt::print("\n");
    std::exit(1);
  }
  // The folder of seeds takes the place of the name, unless a file is to be read once more.
  static std::string folder = home.Path() / "seeds";
  std::filesystem::create_directories(folder);
  int number = 0;
  for (auto& seed : g_reader->makeSeeds()) engine::SaveFile(folder + "/" + std::to_string(number++), seed);
  engine::SetHomeFolder(home.Path());  // makers of seeds had homes of their own
  static std::vector<char*> changed((*arguments), (*arguments) + *count);
  // Libraries that decode pictures don't tell what was reached, so that whole ones would soon be dropped.
  static char keepSeeds[] = "-keep_seed=1";
  changed[1] = keepSeeds;  // in place of the name
  // Weighing what is rare took four fifths of the time where much is reached.
  static char weighNothing[] = "-entropic=0";
  changed.push_back(weighNothing);
  if (std::none_of(changed.begin() + 1, changed.end(), [](char* one) { return std::filesystem::is_regular_file(one); }))
    changed.push_back(folder.data());
  *count = int(changed.size());
  changed.push_back(nullptr);
  *arguments = changed.data();
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  try {
    g_reader->read(std::string(reinterpret_cast<const char*>(data), size));
  } catch (const std::runtime_error&) {  // a complaint is a good answer; anything else is not
  }
  return 0;
}
