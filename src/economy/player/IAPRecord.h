// What the player has bought for money and when they last logged in, kept as traits of one item. Without that item, as
// long as the inventory isn't ready, all readers answer nothing and all writers do nothing.
#pragma once
#include <memory>
#include <string>

class CasualGame;
class Item;

class IAPRecord {
 public:
  explicit IAPRecord(CasualGame& game) : m_game(game) {}
  virtual ~IAPRecord() = default;

  int IAPCount() const { return GetInt("iap_count"); }
  float IAPTotal() const { return GetFloat("iap_total"); }
  float IAPMax() const { return GetFloat("iap_max"); }
  float IAPAverage() const { return Average(""); }
  float LastIAPValue() const { return GetFloat("last_iap_value"); }
  std::string LastIAPName() const;
  // Only the purchases that granted that currency.
  int HardCurrencyIAPCount() const { return GetInt("hard_currency_iap_count"); }
  float HardCurrencyIAPTotal() const { return GetFloat("hard_currency_iap_total"); }
  float HardCurrencyIAPMax() const { return GetFloat("hard_currency_iap_max"); }
  float HardCurrencyIAPAverage() const { return Average("hard_currency_"); }
  int SoftCurrencyIAPCount() const { return GetInt("soft_currency_iap_count"); }
  float SoftCurrencyIAPTotal() const { return GetFloat("soft_currency_iap_total"); }
  float SoftCurrencyIAPMax() const { return GetFloat("soft_currency_iap_max"); }
  float SoftCurrencyIAPAverage() const { return Average("soft_currency_"); }

  // Unix seconds; 0 when it never happened, -1 without the item.
  int GetLastIAPTimestamp() const { return GetTime("last_iap"); }
  int GetLastLoginTimestamp() const { return GetTime("last_login"); }
  int GetCurrentLoginTimestamp() const { return GetTime("current_login"); }

  virtual void RecordIAP(const std::string& saleName, const std::string& itemName, float price);
  virtual void RecordLoginTimestamp();  // the login before this one becomes the last one

 private:
  std::shared_ptr<Item> Record() const;
  int GetInt(const std::string& trait) const;
  float GetFloat(const std::string& trait) const;
  float Average(const std::string& prefix) const;
  int GetTime(const std::string& name) const;
  void SetTime(const std::string& name, int time);

  CasualGame& m_game;
};
