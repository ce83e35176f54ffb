// The pictures that a club may choose from. Each is the picture of an item.
#pragma once
#include <optional>

#include "refdata/DepotController.h"
#include "refdata/records/ItemRecords.h"
#include "refdata/records/SocialRecords.h"

// Joins the record of a club icon with the record of its item, and keeps both alive. The methods
// use both pointers without a check, so neither may be null; ClubIcons::Show builds an icon only
// after it has found the two.
class ClubIcon {
 public:
  ClubIcon(std::shared_ptr<const RDClubIcon> data, std::shared_ptr<const RDItem> viewData)
      : m_data(std::move(data)), m_viewData(std::move(viewData)) {}
  // A reference into the shared record: copy the text if it has to outlive the icon.
  const std::string& Reference() const { return m_data->reference; }
  int MinClubLevel() const { return m_data->minClubLevel; }
  const std::string& GetIconImagePath() const { return m_viewData->smallImage; }
  const std::string& GetLargeImagePath() const { return m_viewData->largeImage; }
  bool Shows(const std::string& assetPath) const {
    return m_viewData->largeImage == assetPath || m_viewData->smallImage == assetPath;
  }

 private:
  std::shared_ptr<const RDClubIcon> m_data;
  std::shared_ptr<const RDItem> m_viewData;
};

// Icons whose item doesn't exist don't either.
class ClubIcons : public DepotController {
 public:
  explicit ClubIcons(CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDClubIcon>) {}
  std::optional<ClubIcon> Get(const std::string& reference) const;
  std::optional<ClubIcon> GetFromImage(const std::string& assetPath) const;
  std::vector<ClubIcon> GetAllClubIcons() const;

 private:
  // Takes null as well and gives nothing for it, so a lookup that failed can be passed straight
  // in.
  std::optional<ClubIcon> Show(std::shared_ptr<const RDClubIcon> record) const;
};
