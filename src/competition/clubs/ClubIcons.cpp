/*
 * Pairs club icon records with the items whose pictures they use. Single lookups and the full list
 * both go through Show, so a record whose item is missing stays out of each of them.
 */
#include "competition/clubs/ClubIcons.h"

#include "refdata/CasualDataStoreModel.h"

std::optional<ClubIcon> ClubIcons::Show(std::shared_ptr<const RDClubIcon> record) const {
  const auto item = record ? Data().CasualItems()->Get(record->itemViewData) : nullptr;
  return item ? std::optional(ClubIcon(std::move(record), item)) : std::nullopt;
}

std::optional<ClubIcon> ClubIcons::Get(const std::string& reference) const {
  return Show(Data().CasualClubIcons()->Get(reference));
}

// Either image size matches, and the first match in the order of GetDocuments wins.
std::optional<ClubIcon> ClubIcons::GetFromImage(const std::string& assetPath) const {
  for (auto& icon : GetAllClubIcons())
    if (icon.Shows(assetPath)) return icon;
  return {};
}

std::vector<ClubIcon> ClubIcons::GetAllClubIcons() const {
  std::vector<ClubIcon> icons;
  for (auto& record : Data().CasualClubIcons()->GetDocuments())
    if (auto icon = Show(record)) icons.push_back(*std::move(icon));
  return icons;
}
