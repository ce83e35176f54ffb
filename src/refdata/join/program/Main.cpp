// lumora_tables <folder of the tables> <document to write> [<folder of what ships>]
#include <cstdio>
#include <filesystem>

#include "engine/platform/Files.h"
#include "refdata/join/TableJoiner.h"
#include "refdata/join/TextCheck.h"

namespace {

// The files of one kind below the folder, by the names under which the game asks for them.
std::set<std::string> NamesOf(const std::filesystem::path& folder, const std::string& ending) {
  std::set<std::string> names;
  for (auto& file : std::filesystem::recursive_directory_iterator(folder))
    if (file.path().extension() == ending) names.insert(file.path().lexically_relative(folder).replace_extension());
  return names;
}

// The gallery is for the game's makers, who read English.
void AddLabels(TextCheck& texts, const std::filesystem::path& assets) {
  for (const char* folder : {"scenes", "templates"}) {
    for (auto& name : NamesOf(assets / folder, ".scene")) {
      const std::string text = *engine::ReadFile(assets / folder / (name + ".scene"));
      if (!name.starts_with("gallery/") && text.find("Gallery") == text.npos) texts.AddScene(name, text);
    }
  }
}

}  // namespace

int main(int count, char** arguments) try {
  if (count < 3) throw std::runtime_error("give the folder of the tables and the document to write");
  TableJoiner joiner;
  TextCheck texts;
  for (auto& file : std::filesystem::directory_iterator(arguments[1])) {
    if (file.path().extension() != ".json") continue;
    const std::string text = *engine::ReadFile(file.path());
    joiner.Add(file.path().stem(), text);
    texts.AddTable(file.path().stem(), text);
  }
  if (count > 3) {
    const std::filesystem::path assets = arguments[3];
    std::set<std::string> pictures;
    auto shipped = engine::ParseJsonValue(*engine::ReadFile(assets / "sprites.json"))["sprites"];
    auto fetched = engine::ParseJsonValue(*engine::ReadFile(assets / "remote/art.json"));
    for (auto* drawn : {&shipped, &fetched})
      for (auto& [name, place] : drawn->items()) pictures.insert({name, name + ".png"});  // as bundles call it
    joiner.Know("Art", std::move(pictures));
    auto sounds = NamesOf(assets / "sound", ".ogg");
    if (exists(assets / "remote/sound")) sounds.merge(NamesOf(assets / "remote/sound", ".ogg"));
    joiner.Know("Sound", std::move(sounds));
    joiner.Know("Prefab", NamesOf(assets / "templates", ".scene"));
    AddLabels(texts, assets);
  }
  auto complaints = joiner.Complaints();
  if (complaints.empty() && count > 3) complaints = texts.Complaints();
  for (auto& complaint : complaints) std::fprintf(stderr, "%s\n", complaint.c_str());
  if (!complaints.empty()) return 1;
  engine::SaveFile(arguments[2], joiner.Document());
  return 0;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
