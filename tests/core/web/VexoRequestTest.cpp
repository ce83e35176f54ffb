#include <gmock/gmock.h>

#include "core/web/VexoRequest.h"
#include "kit/CapturedLog.h"

using engine::JsonValue;

namespace {

VexoRequest Make(const std::string& host, const std::string& path, VexoRequestType type = VexoRequestType::GET,
                 JsonValue parameters = nullptr, const VexoRequest::Headers& headers = {}, bool isSigned = false) {
  std::optional<VexoRequest::Signer> signer;
  if (isSigned)
    signer = {"secret", "me", engine::DateTime({2019, 3, 5, 7, 4, 9, 1'239'999}, engine::DateTime::Kind::Utc)};
  return VexoRequest(host, path, type, std::move(parameters), signer, headers, nullptr);
}

}  // namespace

TEST(VexoRequest, MakesAddressAndSignedPath) {
  struct Case {
    std::string host, path;
    JsonValue parameters;
    std::string url, signedPath;
  };
  for (auto& c :
       std::vector<Case>{{"", "https://h.example/inventory/", nullptr, "https://h.example/inventory", "/inventory"},
                         {"", "https://h.example/a b/", {}, "https://h.example/a%20b", "/a b"},
                         {"", "https://h.example", JsonValue::object(), "https://h.example", ""},
                         {"h.example/api", "/inventory/token", nullptr, "http://h.example/api/inventory/token",
                          "/api/inventory/token"},
                         {"https://h.example/api/",
                          "inventory",
                          {{"n", 5}},
                          "https://h.example/api/inventory?n=5",
                          "/api/inventory?n=5"},
                         {"",
                          "https://h.example/x?own=1",
                          {{"a", "x y&z"}, {"b", true}, {"c", nullptr}, {"é", 1.5}},
                          "https://h.example/x?own=1&a=x+y%26z&b=True&%C3%A9=1.5",
                          "/x?a=x+y%26z&b=True&%C3%A9=1.5"}}) {
    auto request = Make(c.host, c.path, VexoRequestType::GET, c.parameters);
    EXPECT_EQ(request.m_Url, c.url);
    EXPECT_EQ(request.m_VxoSignaturePath, c.signedPath);
    EXPECT_EQ(request.m_PostData, std::nullopt);
    EXPECT_EQ(request.Error(), std::nullopt);
  }
}

TEST(VexoRequest, PostsItsParametersInTheirOrder) {
  JsonValue parameters = {{"z", nullptr}, {"a", {{"y", 1}, {"b", "ü"}}}};
  EXPECT_EQ(Make("", "http://h/x", VexoRequestType::POST, parameters).m_PostData, R"({"z":null,"a":{"y":1,"b":"ü"}})");
  EXPECT_EQ(Make("", "http://h/x", VexoRequestType::POST, JsonValue::object()).m_PostData, "{}");
  EXPECT_EQ(Make("", "http://h/x", VexoRequestType::POST, nullptr).m_PostData, "null");
}

TEST(VexoRequest, SignsPathDateBodyIdentityAndKey) {
  auto get = Make("h/api", "inventory/token", VexoRequestType::GET, {{"a", 1}, {"b", "x y"}}, {}, true);
  EXPECT_EQ(get.m_Headers.at("Vexo-Date"), "5 Mar 2019 07:04:09.123");
  EXPECT_EQ(get.m_Headers.at("Legacy-Authorization"), "VXO me:IG1t1Prcy+XZpE8VFsVNVc8eLh4=");
  auto post = Make("h/api", "inventory/", VexoRequestType::POST, {{"a", 1}}, {}, true);
  EXPECT_EQ(post.m_Headers.at("Legacy-Authorization"), "VXO me:pqv531MJET36TzloHNMcCI0bkF8=");
}

TEST(VexoRequest, LetsTheCallerReplaceEveryHeaderButTheSignature) {
  VexoRequest::Headers own = {{"Accept", "application/x-msgpack"}, {"Legacy-Authorization", "mine"}};
  auto plain = Make("", "http://h/x", VexoRequestType::GET, nullptr, own);
  EXPECT_EQ(plain.m_Headers.at("Accept"), "application/x-msgpack");
  EXPECT_EQ(plain.m_Headers.at("Content-Type"), "application/json");
  EXPECT_EQ(plain.m_Headers.at("Legacy-Authorization"), "mine");
  auto isSigned = Make("", "http://h/x", VexoRequestType::GET, nullptr, own, true);
  EXPECT_TRUE(isSigned.m_Headers.at("Legacy-Authorization").starts_with("VXO me:"));
}

TEST(WebResponse, ReadsTheErrorRecordOfAFailure) {
  struct Case {
    bool success;
    std::optional<std::string> text;
    std::string error;
    int code;
  };
  CapturedLog log;
  for (auto& c : std::vector<Case>{{false, R"({"message":"no coins"})", "no coins", -1},
                                   {false, R"({"status":400,"message":"m","vexoStatus":7,"more":[]})", "m", 7},
                                   {false, "<html>", "Unknown failure", -1},
                                   {false, "", "Unknown failure", -1},
                                   {false, std::nullopt, "Unknown failure", -1},
                                   {true, R"({"message":"not an error"})", "Unknown failure", -1}}) {
    WebResponse response(c.success, c.text, "");
    EXPECT_EQ(response.GetError(), c.error) << c.text.value_or("none");
    EXPECT_EQ(response.GetVexoErrorCode(), c.code);
  }
  EXPECT_THAT(log.Take(), testing::ElementsAre(testing::StartsWith("Invalid JSON:")))
      << "only the text that is no JSON";
}
