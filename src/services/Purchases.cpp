// Purchases for real money, each of one player: registered, then judged by the store's receipt, granted by the game and
// finalised. Beside them the store itself, which takes no money. It has one account, for whoever plays here.
#include <algorithm>
#include <fmt/format.h>

#include "services/Endpoints.h"
#include "services/Players.h"
#include "services/ReferenceTables.h"

namespace services {

namespace {

using engine::JsonValue;

constexpr int kSecondsToPayLater = 60;
constexpr int kSecondsForOwner = 30 * 24 * 3600;

struct Registration {
  std::string vendor_id, custom_payload, transaction_id;
  std::optional<std::string> receipt;
  JSON_RECORD(Registration, vendor_id, custom_payload, transaction_id, receipt)
};
struct Cancellation {
  std::vector<std::string> transaction_ids;
  JSON_RECORD(Cancellation, transaction_ids)
};
struct Order {
  std::string id, product, transaction_id;
  std::vector<std::string> confirmed;  // orders, whose own message about it may still be on its way
  bool pay_later = false;
  JSON_RECORD(Order, id, product, transaction_id, confirmed, pay_later)
};
// What the receipts of the next orders shall be worth: "valid", "invalid", "pending", or any text that is no verdict.
struct VerdictOrder {
  std::string verdict = "valid";
  JSON_RECORD(VerdictOrder, verdict)
};
// Written as JSON, this is the receipt itself. The whole text is the key by which Judge finds the
// order, so it must come back from the game unaltered; the product, verdict and time are read out
// of it afterwards.
struct Receipt {
  std::string id, product, verdict;
  std::int64_t paid_at = 0;
  JSON_RECORD(Receipt, id, product, verdict, paid_at)
};

class Purchases {
 public:
  explicit Purchases(Server& server) : m_server(server), m_database(server.GetDatabase()) {
    m_database.Run(
        "CREATE TABLE IF NOT EXISTS purchases (player TEXT, id TEXT, product TEXT, payload TEXT, state TEXT,"
        " receipt TEXT, PRIMARY KEY (player, id))");
    m_database.Run(
        "CREATE TABLE IF NOT EXISTS store_orders (id TEXT PRIMARY KEY, product TEXT, receipt TEXT, open INTEGER)");
    // A table from before this column is left as it was by CREATE TABLE IF NOT EXISTS. The column
    // must be there before FindOwners runs, which reads and fills it.
    if (m_database.Run("SELECT 1 FROM pragma_table_info('store_orders') WHERE name = 'transaction_id'").empty())
      m_database.Run("ALTER TABLE store_orders ADD transaction_id TEXT NOT NULL DEFAULT ''");
    FindOwners();
  }

  // ---------- the game's purchases

  Reply Register(const Call& call) {
    auto purchase = call.Body<Registration>();
    // Judge relies on this: an order without an owner has an empty id, which must match no
    // purchase. Registering a known id again changes nothing, so a repeated request can't set a
    // paid purchase back.
    if (purchase.transaction_id.empty()) throw ServiceError(400, "the purchase has no transaction id");
    m_database.Run(
        "INSERT OR IGNORE INTO purchases (player, id, product, payload, state, receipt)"
        " VALUES (?, ?, ?, ?, 'registered', '')",
        {PlayerOf(m_server, call), purchase.transaction_id, purchase.vendor_id, purchase.custom_payload});
    return {};
  }

  // Valid, finalised and invalid purchases keep their state, and ids that the player doesn't have
  // are passed over without an error.
  Reply Cancel(const Call& call) {
    std::string player = PlayerOf(m_server, call);
    for (auto& id : call.Body<Cancellation>().transaction_ids)
      m_database.Run(
          "UPDATE purchases SET state = 'cancelled' WHERE player = ? AND id = ? AND state IN ('registered', 'pending')",
          {player, id});
    return {};
  }

  Reply Validate(const Call& call) {
    std::string player = PlayerOf(m_server, call);
    auto asked = call.Body<Registration>();
    auto rows = m_database.Run("SELECT product, state, receipt FROM purchases WHERE player = ? AND id = ?",
                               {player, asked.transaction_id});
    if (rows.empty()) throw ServiceError(404, "there is no such purchase");
    std::string state = rows[0].Text(1), receipt = asked.receipt.value_or("");
    // A settled purchase is answered from its row and not judged again, since Judge would find a
    // paid one's own receipt already used and call it invalid. A cancelled one isn't settled: if a
    // receipt for it turns up after all, it is judged and may still become valid.
    const bool isSettled = state == "valid" || state == "finalized" || state == "invalid";
    if (isSettled && receipt != rows[0].Text(2)) throw ServiceError(409, "the purchase was paid with another receipt");
    std::string verdict = !isSettled           ? Judge(receipt, rows[0].Text(0), asked.transaction_id)
                          : state == "invalid" ? "invalid"
                                               : "valid";
    // Any other answer is passed on but not stored, so the purchase stays as it was and the game
    // can ask again. A pending one is judged anew each time it asks.
    if (!isSettled && (verdict == "valid" || verdict == "invalid" || verdict == "pending"))
      m_database.Run("UPDATE purchases SET state = ?, receipt = ? WHERE player = ? AND id = ?",
                     {verdict, receipt, player, asked.transaction_id});
    return engine::JsonText({{"valid_receipt", verdict}});
  }

  Reply Finalize(const Call& call) {
    std::string player = PlayerOf(m_server, call), id = call.Body().value("transaction_id", "");
    auto rows = m_database.Run("SELECT state FROM purchases WHERE player = ? AND id = ?", {player, id});
    // Finalising twice succeeds, so the game may repeat the request when it has lost the reply.
    if (rows.empty() || (rows[0].Text(0) != "valid" && rows[0].Text(0) != "finalized"))
      throw ServiceError(409, "nobody has paid for this purchase");
    m_database.Run("UPDATE purchases SET state = 'finalized' WHERE player = ? AND id = ?", {player, id});
    return {};
  }

  // Shows what the game still has to finish: valid purchases are paid but not finalised,
  // registered and pending ones wait for a verdict. The other states are left out.
  Reply List(const Call& call) {
    std::string player = PlayerOf(m_server, call);
    const JsonValue products = Products();
    JsonValue unclaimed = JsonValue::array(), unprocessed = JsonValue::array();
    for (auto& row : m_database.Run("SELECT id, product, payload, state FROM purchases WHERE player = ?"
                                    " AND state IN ('registered', 'pending', 'valid') ORDER BY rowid",
                                    {player})) {
      JsonValue record = {{"platform", "android"},
                          {"vendor_id", row.Text(1)},
                          {"transaction_id", row.Text(0)},
                          {"custom_payload", row.Text(2)},
                          {"purchase_type", "consumable"}};
      // A product that is no longer in the tables is still listed, just without a price. A price
      // of 4.9 becomes "4.90".
      if (auto product = products.find(row.Text(1)); product != products.end()) {
        record["currency_code"] = (*product)["currency"];
        record["currency_cost"] = fmt::format("{:.2f}", (*product)["price"].get<double>());
      }
      (row.Text(3) == "valid" ? unclaimed : unprocessed).push_back(std::move(record));
    }
    return engine::JsonText({{"unclaimed_purchases", unclaimed}, {"unprocessed_purchases", unprocessed}});
  }

  // ---------- the store

  Reply OpenStore(const Call& call) {
    // Products that the tables don't know are left out without an error. Open orders are listed
    // whichever player made them, so a game that ended before confirming one meets it again here.
    const JsonValue known = Products(), order = call.Body();
    JsonValue products = JsonValue::array(), purchases = JsonValue::array();
    for (auto& id : order.value("products", JsonValue::array()))
      if (auto product = known.find(id.get<std::string>()); product != known.end()) products.push_back(*product);
    for (auto& row :
         m_database.Run("SELECT id, product, receipt, transaction_id FROM store_orders WHERE open = 1 ORDER BY rowid"))
      purchases.push_back(
          {{"id", row.Text(0)}, {"product", row.Text(1)}, {"receipt", row.Text(2)}, {"transaction_id", row.Text(3)}});
    return engine::JsonText({{"products", products}, {"purchases", purchases}});
  }

  // The same order again gets the same receipt. Without one, an earlier purchase of the product isn't confirmed yet.
  Reply Buy(const Call& call) {
    auto order = call.Body<Order>();
    if (!Products().contains(order.product)) throw ServiceError(404, "there is no such product");
    auto rows = m_database.Run("SELECT receipt FROM store_orders WHERE id = ?", {order.id});
    if (!rows.empty()) return engine::JsonText({{"receipt", rows[0].Text(0)}});
    // This must come before the search for open orders: otherwise an earlier purchase whose
    // confirmation hasn't arrived yet would block this one.
    for (auto& id : order.confirmed) Close(id);
    if (!m_database.Run("SELECT 1 FROM store_orders WHERE product = ? AND open = 1", {order.product}).empty())
      return {};
    // The verdict is fixed in the receipt now, and a later SetVerdict doesn't reach it. An order
    // made at 1000 to be paid later has a paid_at of 1060; if its verdict is valid, it is pending
    // until then.
    const Receipt receipt{.id = order.id,
                          .product = order.product,
                          .verdict = m_next.verdict,
                          .paid_at = m_server.Time() + (order.pay_later ? kSecondsToPayLater : 0)};
    m_database.Run("INSERT INTO store_orders (id, product, receipt, open, transaction_id) VALUES (?, ?, ?, 1, ?)",
                   {order.id, order.product, engine::ToJson(receipt), order.transaction_id});
    return engine::JsonText({{"receipt", engine::ToJson(receipt)}});
  }

  Reply Confirm(const Call& call) {
    Close(call.Body().value("id", ""));
    return {};
  }

  Reply SetVerdict(const Call& call) {
    m_next = call.Body<VerdictOrder>();
    return {};
  }

 private:
  // Older orders don't say which purchase they were made for: it was the latest of their product that is open.
  void FindOwners() {
    // The first choice is a purchase that already carries this receipt, the second the newest
    // registered one of the product. If there is neither, the owner stays empty, and an order
    // still open is tried again at the next start.
    m_database.Run(
        "UPDATE store_orders SET transaction_id = coalesce("
        " (SELECT id FROM purchases WHERE receipt = store_orders.receipt),"
        " (SELECT id FROM purchases WHERE product = store_orders.product AND state = 'registered'"
        "  ORDER BY rowid DESC LIMIT 1), '') WHERE transaction_id = '' AND open = 1");
  }

  // The row stays, for Judge finds receipts in it and Buy answers a repeated order from it. It
  // just no longer blocks the product or shows up in OpenStore.
  void Close(const std::string& order) { m_database.Run("UPDATE store_orders SET open = 0 WHERE id = ?", {order}); }

  // A receipt pays for one purchase: for that which it was ordered for, as long as its player may come for it, then for
  // the next one of whoever uses this account of the store.
  std::string Judge(const std::string& text, const std::string& product, const std::string& transactionID) {
    const auto orders = m_database.Run("SELECT transaction_id FROM store_orders WHERE receipt = ?", {text});
    if (orders.empty()) return "invalid";
    if (!m_database.Run("SELECT 1 FROM purchases WHERE receipt = ? AND state IN ('valid', 'finalized')", {text})
             .empty())
      return "invalid";
    auto receipt = engine::FromJson<Receipt>(text);
    if (receipt.product != product) return "invalid";
    const std::string owner = orders[0].Text(0);
    // This answer is no verdict, so Validate stores nothing and the purchase can come back for the
    // receipt later. With a paid_at of 1000 the owner comes first until 2593000, or until his
    // purchase is no longer registered or pending. An empty owner holds nobody back.
    if (owner != transactionID && m_server.Time() < receipt.paid_at + kSecondsForOwner &&
        !m_database.Run("SELECT 1 FROM purchases WHERE id = ? AND state IN ('registered', 'pending')", {owner}).empty())
      return "ordered for another purchase";
    // Time changes only a receipt whose verdict is valid, from pending to valid. One that was
    // ordered as pending or invalid stays so.
    return receipt.verdict == "valid" && m_server.Time() < receipt.paid_at ? "pending" : receipt.verdict;
  }

  // By the names that the store gives them.
  JsonValue Products() {
    // The tables are read anew with each call, so List asks once, before its loop. A missing price
    // counts as 0, and of two entries with the same vendorID the later one wins.
    JsonValue products = JsonValue::object();
    const JsonValue tables = ReferenceTables(m_database).Select({"IAPProducts_2_1"});
    for (auto& entity : tables["IAPProducts_2_1"]["entities"]) {
      auto& document = entity["document"];
      std::string id = document.value("vendorID", "");
      products[id] = {{"id", id},
                      {"title", "Your purchase in Lumora"},
                      {"price", document.value("currencyCost", 0.0)},
                      {"currency", document.value("currencyCode", "")}};
    }
    return products;
  }

  Server& m_server;
  engine::Database& m_database;
  VerdictOrder m_next;
};

}  // namespace

// The routes share one object, so a verdict set under /control reaches the next order in Buy. It
// is kept in memory alone, and after a restart receipts are valid again.
void AddPurchases(Server& server) {
  auto purchases = std::make_shared<Purchases>(server);
  server.On("POST", "/purchases/register", purchases, &Purchases::Register);
  server.On("POST", "/purchases/cancel", purchases, &Purchases::Cancel);
  server.On("POST", "/purchases/validate", purchases, &Purchases::Validate);
  server.On("POST", "/purchases/finalize", purchases, &Purchases::Finalize);
  server.On("GET", "/purchases/unclaimed", purchases, &Purchases::List);
  server.On("POST", "/platformstore/open", purchases, &Purchases::OpenStore);
  server.On("POST", "/platformstore/buy", purchases, &Purchases::Buy);
  server.On("POST", "/platformstore/confirm", purchases, &Purchases::Confirm);
  server.On("POST", "/control/purchases", purchases, &Purchases::SetVerdict, Server::Access::Control);
}

}  // namespace services
