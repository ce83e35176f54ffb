/*
 * Checks that a call was signed with the shared key, and reads the caller's identity and the
 * sending time from its headers. CheckSignature first demands a readable "Vexo-Date", then splits
 * "Legacy-Authorization" into identity and signature, and last compares that signature with hashes
 * of its own over path, date, body, identity and key. Anything missing or unfit ends in a
 * ServiceError of status 401. CallerOf and SentAt only read their header and compare no signature.
 */
#include "services/Signature.h"

#include <cstdio>
#include <cstdlib>
#include <fmt/format.h>
#include <string_view>

#include "engine/platform/Crypto.h"

namespace services {

namespace {

const std::string& Header(const Call& call, std::string_view name) {
  auto found = call.headers.find(name);
  if (found == call.headers.end()) throw ServiceError(401, fmt::format("the header \"{}\" is missing", name));
  return found->second;
}

// "5 Mar 2019 07:04:09.123", as a number that grows with it; 0 for any other text.
std::int64_t ReadDate(const std::string& text) {
  int day = 0, year = 0, hour = 0, minute = 0, second = 0, length = 0;
  char month[4] = "", thousandths[4] = "";
  // This takes more than the one format, such as extra spaces, "7:4:9" or text after the end.
  // Printing the parts again below and comparing refuses those, and "05 Mar" as well.
  std::sscanf(text.c_str(), "%2d %3[A-Za-z] %4d %2d:%2d:%2d.%3[0-9]%n", &day, month, &year, &hour, &minute, &second,
              thousandths, &length);
  constexpr std::string_view kMonths = "Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec";
  const auto place = kMonths.find(month);
  if (length == 0 || place == kMonths.npos ||
      text != fmt::format("{} {} {:04} {:02}:{:02}:{:02}.{}", day, month, year, hour, minute, second, thousandths))
    return 0;
  // Each month counts as 31 days, which keeps the order but makes no calendar: March is found at
  // 8, so 8 / 4 = 2, and 5 Mar 2019 becomes (2019 * 12 + 2) * 31 + 5 = 751'135.
  const std::int64_t days = (std::int64_t(year) * 12 + std::int64_t(place / 4)) * 31 + day;
  return (((days * 24 + hour) * 60 + minute) * 60 + second) * 1000 + std::atoi(thousandths);
}

struct Authorization {
  std::string identity, signature;
};

Authorization AuthorizationOf(const Call& call) {
  const std::string& header = Header(call, "Legacy-Authorization");
  // The last colon splits, since Base64 has none: "VXO a:b:c=" is the identity "a:b" with the
  // signature "c=".
  auto colon = header.rfind(':');
  if (!header.starts_with("VXO ") || colon == header.npos)
    throw ServiceError(401, fmt::format("\"Legacy-Authorization\" isn't \"VXO identity:signature\": {}", header));
  return {header.substr(4, colon - 4), header.substr(colon + 1)};
}

}  // namespace

std::string CallerOf(const Call& call) { return AuthorizationOf(call).identity; }
std::int64_t SentAt(const Call& call) { return ReadDate(Header(call, "Vexo-Date")); }

void CheckSignature(const Call& call, const std::string& key) {
  const std::string& date = Header(call, "Vexo-Date");
  if (ReadDate(date) == 0) throw ServiceError(401, fmt::format("\"Vexo-Date\" is no date: {}", date));
  const Authorization caller = AuthorizationOf(call);

  std::string path = call.path;
  while (path.ends_with('/')) path.pop_back();
  auto fits = [&](const std::string& signedPath) {
    std::string body = call.method == "GET" ? "" : call.body;
    return engine::Base64Encode(engine::Sha1(signedPath + date + body + caller.identity + key)) == caller.signature;
  };
  if (fits(path)) return;
  // Only the fields that the game added to an address are signed, not those that the address brought along. Nobody can
  // tell them apart here, so any end of the query will do.
  for (std::size_t start = 0; call.method == "GET" && start < call.query.size();) {
    if (fits(path + "?" + call.query.substr(start))) return;
    // For "a=1&b=2" the starts are 0 and 4. Without another '&' the minimum gives size() - 1, so
    // that start becomes size() and the loop ends.
    start = std::min(call.query.find('&', start), call.query.size() - 1) + 1;
  }
  throw ServiceError(401, fmt::format("the signature doesn't fit: path {}, date {}, body of {} bytes, identity {}",
                                      path, date, call.body.size(), caller.identity));
}

}  // namespace services
