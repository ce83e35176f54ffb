/*
 * Turns rows of profile fields into what the player sees, as a list in table order and as a map by
 * field name. The table is read anew at each call.
 */
#include <gmock/gmock.h>

#include "economy/player/UserProfileFields.h"
#include "kit/EconomyGame.h"

using testing::ElementsAre;

TEST(UserProfileFields, NamesAndShowsEachField) {
  EconomyGame game;
  auto& fields = *game->m_userProfileFields;
  auto& table = *game.Data().UserProfileFields_2_1;
  RDUserProfileField first, second;
  // There is no text for this key, so the key itself is shown.
  first.reference = "first", first.fieldName = "wins", first.localization = "no_such_text", first.viewData = "coins";
  second.reference = "second", second.fieldName = "wins", second.localization = "also_none";
  table.SetDocuments({first, second});
  std::vector<std::string> names;
  for (auto& field : fields.GetFields()) names.push_back(field.DisplayName);
  EXPECT_THAT(names, ElementsAre("no_such_text", "also_none"));
  EXPECT_EQ(fields.GetFields().front().m_itemView->GetReference(), "coins");
  const auto byName = fields.GetFieldMap();
  ASSERT_TRUE(byName);
  EXPECT_EQ(byName->at("wins").DisplayName, "also_none") << "the later one of that name";

  table.SetDocuments({});
  EXPECT_TRUE(fields.GetFields().empty());
  // Without rows there is no map at all, while the list is merely empty.
  EXPECT_FALSE(fields.GetFieldMap());
}
