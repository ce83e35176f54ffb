// What the game keeps per language besides texts: the voice of the ball caller.
#pragma once
#include <array>
#include <string_view>

class LMLocalization {
 public:
  static constexpr std::array<std::string_view, 6> m_languageBundles{"caller_default_de", "caller_default_fr",
                                                                     "caller_default_es", "caller_default_pt",
                                                                     "caller_default_ru", "caller_default_ja"};
  // The groups into which texts are sorted.
  struct Tag {
    static constexpr std::string_view Default = "default", Text = "text", Images = "images", Audio = "audio",
                                      Caller = "caller";
  };
  // Fetches the voice for a language such as "de". English ships with the game.
  static void DownloadCulture(std::string_view lang);
};
