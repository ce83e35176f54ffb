// The form of scene files: lines into a tree. Knows nothing of what the names mean.
#pragma once
#include <string>
#include <utility>
#include <vector>

namespace engine {

struct ComponentLine {
  int line = 0;
  std::string name;
  std::vector<std::pair<std::string, std::string>> fields;  // with their values as JSON
};

struct ObjectLine {
  int line = 0;
  std::string name;
  bool isPart = false;                                        // ".Name": what a template brought
  std::string templateName;                                   // "Name = template"
  std::vector<std::string> place;                             // the words after the colon
  std::vector<std::pair<std::string, std::string>> settings;  // key=value after the colon
  std::vector<ComponentLine> components;
  std::vector<ObjectLine> children;
};

// Throws SceneError with the line's number.
std::vector<ObjectLine> ParseSceneText(const std::string& text);

// A word that stands for a value, as JSON: 1,2 is a list of numbers, all that is no number or constant is a text.
std::string WordToJson(const std::string& word);

}  // namespace engine
