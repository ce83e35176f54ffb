#pragma once

// A screen that shows what the player owns, and hears when an offer has brought him more.
class LMSaleViewParent {
 public:
  virtual ~LMSaleViewParent() = default;
  virtual void OnSaleComplete() = 0;
};
