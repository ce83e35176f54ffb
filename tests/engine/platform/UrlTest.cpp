/*
 * Checks that an id stays one step of the path, with "/" turned into %2F, and that an empty id,
 * "." or ".." yields no address at all.
 */
#include <gtest/gtest.h>

#include "engine/platform/Url.h"

TEST(UrlOf, LeadsNowhereElseWhateverAnIdSays) {
  const struct {
    const char* id;
    std::optional<std::string> url;
  } cases[] = {{"ann", "http://base/players/ann/faces"},
               {"../admin?a=b#c", "http://base/players/..%2Fadmin%3Fa%3Db%23c/faces"},
               {"a b+c", "http://base/players/a%20b%2Bc/faces"},
               {"..", {}},
               {".", {}},
               {"", {}}};
  for (auto& [id, url] : cases) EXPECT_EQ(engine::UrlOf("http://base", {"players", id, "faces"}), url) << id;
  EXPECT_EQ(engine::UrlOf("http://base", {}), "http://base");
}
