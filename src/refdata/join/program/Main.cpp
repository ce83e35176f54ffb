// lumora_tables <folder of the tables> <document to write> [<sprites.json>]
#include <cstdio>
#include <filesystem>

#include "engine/platform/Files.h"
#include "refdata/join/TableJoiner.h"

int main(int count, char** arguments) try {
  if (count < 3) throw std::runtime_error("give the folder of the tables and the document to write");
  TableJoiner joiner;
  for (auto& file : std::filesystem::directory_iterator(arguments[1]))
    if (file.path().extension() == ".json") joiner.Add(file.path().stem(), *engine::ReadFile(file.path()));
  if (count > 3) {
    std::set<std::string> names;
    auto drawn = engine::ParseJsonValue(*engine::ReadFile(arguments[3]));
    for (auto& [name, place] : drawn["sprites"].items()) names.insert(name);
    joiner.Know("Art", std::move(names));
  }
  auto complaints = joiner.Complaints();
  for (auto& complaint : complaints) std::fprintf(stderr, "%s\n", complaint.c_str());
  if (!complaints.empty()) return 1;
  engine::SaveFile(arguments[2], joiner.Document());
  return 0;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
