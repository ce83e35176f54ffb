// Feeds damaged data to everything that reads what comes from outside. One reader at a time, by its name:
//
//   build/sanitize/tests/fuzz_readers pictures -max_total_time=600
//
// It begins with data that is whole and changes it, led by the code that it reaches. What ends the program or takes too
// long is kept in a file; `fuzz_readers pictures <file>` reads it once more. -help=1 tells the rest.
#include <SDL_image.h>
#include <cstring>
#include <fstream>
#include <sndfile.h>

#include "accounts/inbox/PlatformInbox.h"
#include "accounts/login/VexoAuthCredential.h"
#include "accounts/notices/NoticeList.h"
#include "analytics/delivery/EventQueue.h"
#include "competition/clubs/ClubRecords.h"
#include "competition/scoreboards/ScoreboardController.h"
#include "core/JSONHelper.h"
#include "core/web/WebRequest.h"
#include "economy/inventory/InventoryController.h"
#include "engine/base/Log.h"
#include "engine/base/MsgPack.h"
#include "engine/bundles/AssetBundle.h"
#include "engine/platform/Crypto.h"
#include "engine/scene/World.h"
#include "events/leagues/LeagueServiceController.h"
#include "kit/GuestCall.h"
#include "kit/TempHome.h"
#include "refdata/DataStore.h"
#include "refdata/LMDataStoreController.h"
#include "store/purchases/PurchaseReply.h"
#include "ui/texts/OthersWords.h"

namespace {

using Seeds = std::vector<std::string>;

// ---------- tables

// The first record of each that ships.
Seeds MakeTables() {
  // Each table becomes a seed of its own, under its name, which NamedTables later looks for in the
  // text. A table without records would fail at at(0).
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
  // Static because the store makes its models itself and can pass them nothing. It is only a view:
  // the text has to outlive the store that is reading it.
  static inline std::string_view data;

  NamedTables() {
    auto make = [this](auto table, const char* name) {
      // A plain search through the bytes, so it serves JSON and MessagePack alike. Where a change
      // has damaged a name, that table is missing from the model.
      if (data.find(name) != data.npos) RegisterDepot(name, table, DataSource::None), tables.push_back(table);
    };
// The table object is made before its name is looked for; what is saved for the others is
// registering and reading them. The macro stands for both kinds of entries in the list, and its
// dots take whatever further arguments these have.
#define MAKE_(table, Record, ...) make(std::make_shared<DepotEntity<Record>>(), #table);
    REFDATA_TABLES(MAKE_, MAKE_)
  }
  // Asks each table for its documents, so that reading which waits for the first request happens
  // too. A missing model is turned down. The cast relies on the store handing over the same type
  // that it was made for.
  bool OnDataStoreUpdated(StoreModel* fresh, DataSource) override {
    if (fresh)
      for (auto& table : static_cast<NamedTables*>(fresh)->tables) table->GetBaseEntityDocuments();
    return fresh;
  }
  // Only the registered tables, kept under their common base so that one loop can read them all.
  std::vector<std::shared_ptr<IBaseDepotEntity>> tables;
};

// The controller is made once and shared by all inputs, while the store is new for each. The text
// must be set before the store, whose models search it as they are made.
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
  // Sixteen different opaque colours. The largest product, 15 * 0x0F0911 = 0xE187FF, fits into 24
  // bits, so the alpha byte stays 0xFF.
  for (std::uint32_t i = 0; i < 16; ++i) pixels.argb.push_back(0xFF000000 | i * 0x0F0911);
  if (!isJpeg) return engine::EncodePng(pixels);
  // The pitch of 16 is 4 pixels of 4 bytes. The surface borrows the pixels and doesn't copy them,
  // so they must live until it is freed.
  auto* surface = SDL_CreateRGBSurfaceWithFormatFrom(pixels.argb.data(), 4, 4, 32, 16, SDL_PIXELFORMAT_ARGB8888);
  // Memory opened this way can't grow, so there has to be room for the whole JPEG from the start.
  // The position after saving tells how much was used, and must be asked for before the file is
  // closed.
  std::string bytes(10'000, '\0');
  SDL_RWops* file = SDL_RWFromMem(bytes.data(), int(bytes.size()));
  IMG_SaveJPG_RW(surface, file, 0, 50);
  bytes.resize(std::size_t(SDL_RWtell(file)));
  SDL_RWclose(file);
  SDL_FreeSurface(surface);
  return bytes;
}

// Writes a twentieth of a second, 400 samples at 8000 a second, through a real file. The samples
// stay between 0 and 4999 and so fit a short. The file is complete only after sf_close, and it has
// to be read before the temporary home goes.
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

// Cuts off the first 28 bytes, 8 of "LUMORAB1" and 20 of SHA-1, which ReadBundle puts in front
// again. A change to either length or to the order must be made in both places.
std::string MakeBundle() {
  engine::AssetBundle::Writer writer;
  writer.Add({.name = "coin.png", .kind = engine::AssetKind::sprite, .border = {1, 1, 1, 1}}, MakePicture(false));
  writer.Add({.name = "bell.wav", .kind = engine::AssetKind::audioClip}, MakeSound(SF_FORMAT_WAV | SF_FORMAT_PCM_16));
  return writer.Finish().substr(kDigestEnd);
}

void ReadBundle(const std::string& data) {
  // The digest is taken from the changed data, so it fits again and the reader goes on to the
  // contents. Each name is then asked for as a picture and as a sound, whatever kind the bundle
  // gives it.
  engine::AssetBundle bundle("LUMORAB1" + engine::Sha1(data) + data);
  for (auto& name : bundle.GetAllAssetNames())
    for (auto kind : {engine::AssetKind::sprite, engine::AssetKind::audioClip}) bundle.LoadAsset(name, kind);
}

// Takes only templates under 2000 bytes, which keeps the seeds small enough to be changed many
// times.
Seeds FindTemplates() {
  Seeds seeds;
  for (auto& name : engine::ListResources("templates/"))
    if (auto text = *engine::ReadResource(name); text.size() < 2000) seeds.push_back(std::move(text));
  return seeds;
}

// ---------- replies

struct Inventory : ::Inventory::InventoryController {
  // Answers each request at once, within the call that sends it, and with the same reply. The
  // callback is kept by the controller, so it holds a copy of the reply. The clock stands still,
  // so that an input gives the same result at any time of day.
  explicit Inventory(const std::string& reply)
      : InventoryController(
            "coins", "tokens", [] { return "ann"; }, [] { return 1'700'000'000; }, {},
            [reply](auto request) { request->OnComplete(WebResponse(true, reply, reply), *request); }, {}) {}
  // Claims success and writes nothing, so that this inventory leaves no file for the next input.
  bool Save() override { return true; }
};

// The inventory is asked for only once the token query has called back, and one reply has to serve
// for both. That is why the seed holds a token as well as items. Revisions and expired items come
// last, as they work on what the reply has brought.
void ReadInventory(const std::string& reply) {
  Inventory inventory(reply);
  inventory.Initialize();
  inventory.LoadContent();
  inventory.SetBaseURL("here");
  inventory.QueryInventoryToken([&](bool) { inventory.QueryInventory([](bool) {}); });
  inventory.GetUnProcessedRevisions();
  inventory.ProcessExpiredItems();
}

// Takes the same text as the body of a failed request, as a refresh reply, and as the middle part
// of a token. The last is encoded here, because changes made to Base64 itself would mostly spoil
// the encoding and seldom reach the claims inside.
void ReadLogin(const std::string& reply) {
  WebResponse(false, reply, reply).GetError();
  VexoAuthCredential().ParseAuthRefreshJSON(reply);
  const std::string token = "e30." + engine::Base64Encode(reply) + ".e30";
  VexoAuthCredential().ParseAuthRefreshJSON(engine::JsonText({{"access_token", token}}));
}

// Of boards, leagues, clubs, the inbox and purchases. Each reads all, since any may answer anything.
void ReadReplies(const std::string& reply) {
  // Completes each request while it is being sent. The reply is held by reference, so nothing that
  // keeps this function may outlive the call.
  const auto send = [&](const std::shared_ptr<WebRequest>& request) {
    request->OnComplete(WebResponse(true, reply, reply), *request);
  };
  ScoreboardController boards(
      send, "here", [](auto&) {}, [] { return ScoreboardSaveData(); }, [] { return 1'700'000'000; });
  boards.LoadSaveData();
  boards.QueryScoreboards({{"castle|daily|1", 1, 2, 3, "global"}}, {"ann"}, {.top = 20}, [](auto...) {});
  boards.QueryResults({"ann"}, [](auto...) {});
  boards.QueryTotalEntities({{"castle|daily|1", 1, 2, 3, "global"}}, [](auto...) {});
  boards.PostEvent({{"castle|daily|1", 1, 2, 3, "global"}}, "ann", "1,crown", 5);
  boards.Update(0);

  LeagueServiceController leagues(send, "here");
  leagues.QueryLeague("owls", "cup", 20, [](auto&) {});
  leagues.QueryTier("owls", "cup", 0, 20, [](auto&) {});
  leagues.QueryResults("owls", "cup", {}, [](auto&) {});

  // The club replies go straight into their records, without a controller in between.
  JSONHelper::Parse<std::optional<ClubsResponse>>(reply);
  JSONHelper::Parse<std::optional<ClubMembersresponse>>(reply);
  JSONHelper::Parse<std::optional<ClubInvitesResponse>>(reply);
  JSONHelper::Parse<std::optional<ClubJoinsResponse>>(reply);

  PlatformInbox inbox("here", send, {[] { return 1'700'000'000; }, [](auto& gift) { return gift.From().empty(); }});
  inbox.QueryData();
  inbox.GetUnreadMessages();
  ReadPurchaseReply(WebResponse(true, reply, reply));
}

// What no reader may lose itself in.
const std::string kDeep = std::string(50'000, '[') + std::string(50'000, ']');
// One object with 50,000 different keys, about 489,000 bytes. Like kDeep with its 100,000, it is
// over the limit in LLVMFuzzerInitialize, and so is read once and not changed.
std::string MakeWide() {
  std::string wide = "{";
  for (int i = 0; i < 50'000; ++i) wide += '"' + std::to_string(i) + "\":0,";
  return wide + "}";
}

// ---------- what the game has kept for itself

void ReadKept(const std::string& data) {
  // The folder belongs to the home that LLVMFuzzerInitialize sets; each input overwrites the files
  // of the one before.
  const auto folder = engine::FolderPath(engine::Folder::Persistent);
  // The unnamed stream closes at the end of its line, so the data is in the file before it is
  // read. Notices that could be read are also written back, which tries the writer with odd
  // contents.
  std::ofstream(folder / "notices") << data;
  if (const auto notices = ReadNotices(folder / "notices")) WriteNotices(*notices);
  // LoadFromDisk takes no path, so this name has to be the one that the queue looks for.
  std::ofstream(folder / "unsent_tallixs.bin") << data;
  Tallix::EventQueue events(nullptr);
  events.LoadFromDisk();
  events.GetBatchForDispatch();
}

// ---------- what others write

void ShowWords(const std::string& words) {
  // Made at the first input, when the world of LLVMFuzzerInitialize is already there, and used
  // again for all later ones.
  static LMText* line = [] {
    auto* object = engine::Object::Make("line");
    object->MakeRect();
    return object->Add<LMText>();
  }();
  ShowOthersWords(*line, words);
  ShowOthersWords(*line, words, 2);
}

// ---------- calls of the local services, such as "POST /messages", and what it brings in the next line

void Call(const std::string& data) {
  // One server for all inputs: what a call stores is still there for later ones, so a file read on
  // its own may meet a different state.
  static services::Server server;
  // The first space must come before the first line break, and both must be there. In "GET
  // /messages\n" they are at 3 and 13, which gives a path of 13 - 3 - 1 = 9 characters and an
  // empty body.
  const std::size_t space = data.find(' '), line = data.find('\n');
  if (space > line || line == data.npos) return;
  services::Call call{
      data.substr(0, space), data.substr(space + 1, line - space - 1), "", {}, data.substr(line + 1), {}};
  // The headers are worked out from the changed path and body, so that they belong to the call as
  // it is sent. They are those of "eve", which is why the seeds speak of her.
  for (auto& [name, value] : HeadersOf(server, "eve", call.path, call.method == "GET" ? "" : call.body))
    call.headers[name] = value;
  server.Carry(call);
}

Seeds MakeCalls() {
  // Parts that several calls share. Each seed needs its line break, even the GET without a body,
  // since Call drops what has none.
  const std::string board = R"("leaderboards":[{"name":"castle_dream|daily|1780012800","endTime":2000000000}])";
  const std::string players = R"("creator":{"userId":"eve","userData":"1,crown","level":9},"target":{"userId":"ann"})";
  Seeds seeds{
      "POST /scoreboard/api/score\n{" + board + R"(,"entity":{"entityId":"eve"},"score":5})",
      "POST /scoreboard/api/getscore\n{" + board + R"(,"entityIDs":["eve"],"top":20,"above":1,"below":1})",
      "POST /scoreboard/api/getresult\n"
      R"({"entityIDs":["eve"],"lastResultTime":1})",
      "POST /team/api/teams/assign\n"
      R"({"eventInfo":{"eventId":"island_regatta|1","endTime":2000000000,"teamCount":3},"userId":"eve"})",
      "POST /messages\n"
      R"({"user_ids_to":["eve"],"type":"x","message":"Hi","subject":"Hi","data":"{}","ttl":9})",
      "GET /messages\n",
      "POST /club/api/clubs\n"
      R"({"club":{"name":"Owls","maxMemberCount":5},)" +
          players + "}",
      "POST /league/api/leagues/clubs_cup\n"
      R"({"top":20,"entityId":"owls"})",
      "POST /userprofile/api/query_users\n"
      R"({"fields":["fb_id"],"userIds":["eve"]})",
  };
  // Deep and wide bodies for three paths, six seeds in all. They are too large to be changed, so
  // they go through Call once, at the start.
  for (std::string path : {"/scoreboard/api/score", "/messages/bulk", "/inventory"})
    for (auto& body : {kDeep, MakeWide()}) seeds.push_back("POST " + path + "\n" + body);
  return seeds;
}

// ---------- all of them

struct Reader {
  // Both are plain function pointers, so a lambda in the table below can't capture anything.
  std::string name;
  Seeds (*makeSeeds)();
  void (*read)(const std::string& data);
};

// The name is what the command line chooses by. A new reader needs only an entry here, with at
// least one whole input that leads the changes into its code.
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
       // The expiry lies after the fixed clock of Inventory, 1'800'000'000 against 1'700'000'000,
       // so the item is still valid until a change makes it expire.
       return Seeds{R"({"token":"t1","version":2,"items":[{"item_reference":"coins","quantity":5,)"
                    R"("traits":{"expires":"1800000000"}}],"consumed_revision_ids":["r0"],"deletes":["old"],)"
                    R"("revisions":[{"id":"r1","item_reference":"coins","value":100,"reason":1}]})"};
     },
     ReadInventory},
    {"login",
     [] {
       // One seed for each way in which ReadLogin takes its text: an error, a reply with a token,
       // and the bare claims that it wraps into a token itself.
       return Seeds{R"({"status":404,"error":"Not Found","message":"","path":"/x","vexoStatus":1,"vexoMessage":""})",
                    R"({"access_token":"e30.eyJzdWIiOiJhbm4iLCJleHAiOjE4MDAwMDAwMDB9.e30"})",
                    R"({"iss":"x","sub":"ann","iat":1700000000,"exp":"1800000000"})"};
     },
     ReadLogin},
    {"replies",
     [] {
       const std::string board = R"("leaderboard":{"name":"castle|daily|1","endTime":2},"selfEntity":{"rank":1})";
       return Seeds{R"({"entityResults":{"ann":[{"topEntities":[{"entityId":"bo","score":5}],)" + board + "}]}}",
                    R"({"lastResultTime":5,"leaderboards":[{)" + board + R"(}],"leaderboardsScore":[{)" + board + "}]}",
                    R"({"league":{"curStartTime":1,"curEndTime":2,"tiers":[{"index":0}]},"entityTierIndex":0,)"
                    R"("tierRanks":[{"tierIndex":0,"topEntities":[{"entityId":"owls","point":5,"rank":1}]}]})",
                    R"({"errorCode":0,"clubs":[{"id":"o","name":"Owls"}],"members":[{"userId":"ann","role":"OWNER"}],)"
                    R"("invites":[{"club":{"id":"o"},"inviteId":"i"}],"requests":[{"requestId":"r"}]})",
                    R"({"messages":[{"id":"m","type":"p2p_gift_message","text":"Hi","ttl":9,"data":"{}",)"
                    R"("user_from":{"id":"bo","name":"Bo"},"created_at":"2026-05-29T00:00:00Z"}]})",
                    kDeep,
                    MakeWide()};
     },
     ReadReplies},
    {"kept",
     [] {
       // A line of text for the notices and a JSON list for the events. Both files get every seed,
       // so each reader also meets the format of the other.
       return Seeds{"1 1780012800000 =Hello%20you =Come%20back\n",
                    R"([{"event_time":"2026-05-29T00:00:00Z","event_id":"e","user":{"id":"ann","state":{"level":5}},)"
                    R"("event_info":{"type":"match","name":"start","data":{"coins":5}}}])",
                    kDeep, "[" + MakeWide() + "]"};
     },
     ReadKept},
    {"words",
     [] {
       return Seeds{"Ann\nB.", "\xd7\xa0\xd7\xa2 12 \xe4\xbd\xa0\xe5\xa5\xbd", std::string(10'000, 'W')};
     },
     ShowWords},
    {"calls", MakeCalls, Call},
};

// Points into kReaders and is set before the first input; Read doesn't check it.
const Reader* g_reader;

// Other exceptions, such as std::out_of_range or std::bad_optional_access, aren't runtime errors.
// They pass through and end the program, which makes the input a finding.
void Read(const std::string& data) {
  try {
    g_reader->read(data);
  } catch (const std::runtime_error&) {  // a complaint is a good answer; anything else is not
  }
}

}  // namespace

// libsndfile forgets some bytes of each Ogg file whose head is damaged.
extern "C" const char* __lsan_default_suppressions() { return "leak:vorbis_info_init"; }

// libFuzzer calls this once, before any input, and goes on with the arguments as they are left
// here. "fuzz_readers pictures -max_total_time=600" becomes "fuzz_readers -keep_seed=1
// -max_total_time=600 -entropic=0" and the folder of seeds. What the new arguments point to is
// static, because it is used after the return.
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
  const Seeds seeds = g_reader->makeSeeds();
  // Has to come after makeSeeds and before the loop, where a large seed may already go to
  // ReadKept, which writes into this home.
  engine::SetHomeFolder(home.Path());  // makers of seeds had homes of their own
  for (auto& seed : seeds) {
    // Large ones are read once: changed again and again, they would take all the time.
    constexpr std::size_t kLarge = 50'000;
    if (seed.size() < kLarge)
      engine::SaveFile(folder + "/" + std::to_string(number++), seed);
    else
      Read(seed);
  }
  // A copy, since the array that the program was given has no room for more arguments.
  static std::vector<char*> changed((*arguments), (*arguments) + *count);
  // Libraries that decode pictures don't tell what was reached, so that whole ones would soon be dropped.
  static char keepSeeds[] = "-keep_seed=1";
  changed[1] = keepSeeds;  // in place of the name
  // Weighing what is rare took four fifths of the time where much is reached.
  static char weighNothing[] = "-entropic=0";
  changed.push_back(weighNothing);
  // Starts behind the program's own path, which is a regular file too and would keep the folder
  // from ever being added.
  if (std::none_of(changed.begin() + 1, changed.end(), [](char* one) { return std::filesystem::is_regular_file(one); }))
    changed.push_back(folder.data());
  *count = int(changed.size());
  // The closing null isn't part of the count, so it is added after that is taken. It may also move
  // the vector, so the address is passed on last.
  changed.push_back(nullptr);
  *arguments = changed.data();
  return 0;
}

// libFuzzer's entry for each input. The bytes are its own and must not be changed, so the reader
// gets a copy.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  Read(std::string(reinterpret_cast<const char*>(data), size));
  return 0;
}
