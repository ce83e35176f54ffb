/*
 * Sends WebFetch requests to a local server and checks bodies, headers, errors and saved files
 * once they are done. The fixture sets up a few common routes, and tests add their own or tell the
 * server to misbehave before they start a fetch. A fetch starts with its constructor's request, is
 * moved along by asking IsDone, and is given up by destroying it. The certificate test runs a
 * separate HTTPS server, as it needs a certificate of its own making.
 */
#include <gmock/gmock.h>
#include <httplib.h>
#include <openssl/x509.h>
#include <thread>

#include "engine/platform/Files.h"
#include "engine/platform/SaveLater.h"
#include "engine/platform/WebFetch.h"
#include "kit/TempHome.h"
#include "services/Server.h"

using namespace engine;
using services::Call;
using services::Reply;
using testing::HasSubstr;

namespace {

// Asking is part of the work, since IsDone also drives the transfers; sleeping alone would not
// bring the reply.
void Wait(WebFetch& fetch) {
  while (!fetch.IsDone()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

class WebFetchTest : public testing::Test {
 protected:
  WebFetchTest() {
    Answer("GET", "/letter", [](const Call&) {
      Reply reply("a letter");
      reply.headers["X-Sender"] = "Ann";
      return reply;
    });
    Answer("POST", "/echo", [](const Call& call) -> Reply { return call.headers.at("X-Mark") + " " + call.body; });
    Answer("GET", "/moved", [](const Call&) {
      Reply reply("");
      reply.status = 302;
      reply.headers["Location"] = "/letter";
      return reply;
    });
  }
  void Answer(std::string method, std::string path, services::Server::Handler handler) {
    m_server.On(std::move(method), std::move(path), std::move(handler), services::Server::Access::Open);
  }

  // Declared before the server and therefore destroyed after it.
  TempHome m_home;
  services::Server m_server;
};

}  // namespace

TEST_F(WebFetchTest, BringsBodyHeadersAndStatus) {
  WebFetch get({.url = m_server.Url("/letter")});
  // The value carries a line break that would start a second header. The echo shows it arriving as
  // the single value "mX-Evil: 1".
  WebFetch post({.url = m_server.Url("/echo"), .body = "{\"a\":1}", .headers = {{"X-Mark", "m\r\nX-Evil: 1"}}});
  WebFetch moved({.url = m_server.Url("/moved")});
  // Nobody has asked IsDone yet, so there is no body to show.
  EXPECT_EQ(get.Body(), "");
  for (auto* fetch : {&get, &post, &moved}) {
    Wait(*fetch);
    EXPECT_EQ(fetch->Error(), std::nullopt);
  }
  EXPECT_EQ(get.Body(), "a letter");
  EXPECT_EQ(get.ReplyHeaders().at("x-sender"), "Ann");
  // Names are found in any case, and the status line is kept among the headers under a name of its
  // own.
  EXPECT_EQ(get.ReplyHeaders().at("STATUS"), "HTTP/1.1 200 OK");
  EXPECT_EQ(get.BytesReceived(), 8);
  EXPECT_EQ(get.Progress(), 1);
  EXPECT_EQ(post.Body(), "mX-Evil: 1 {\"a\":1}") << "a header's value must not begin another header";
  EXPECT_EQ(moved.Body(), "a letter");
}

TEST_F(WebFetchTest, LeavesOnceAllIsSaved) {
  const auto path = FolderPath(Folder::Private) / "save";
  // Looks for the file at the moment the request arrives, so "yes" means that the request was held
  // back until the save queued before it was finished.
  Answer("GET", "/saved", [=](const Call&) { return Reply(std::filesystem::exists(path) ? "yes" : "no"); });
  SaveFileLater(path, std::string(100'000'000, 'x'));  // takes its time
  WebFetch fetch({.url = m_server.Url("/saved")});
  Wait(fetch);
  EXPECT_EQ(fetch.Body(), "yes");
}

TEST_F(WebFetchTest, TellsWhyItFailedAndStillShowsTheBody) {
  WebFetch missing({.url = m_server.Url("/nowhere")});
  // The letter has 8 bytes, 3 more than allowed.
  WebFetch tooLong({.url = m_server.Url("/letter"), .largestBody = 5});
  WebFetch file({.url = "file:///etc/hostname"});
  WebFetch noAddress({.url = ""});
  m_server.Disturb(services::Trouble::LoseReply, "/echo");
  WebFetch lost({.url = m_server.Url("/echo"), .body = "", .headers = {{"X-Mark", "m"}}});
  for (auto* fetch : {&missing, &tooLong, &file, &noAddress, &lost}) Wait(*fetch);
  EXPECT_EQ(missing.Error(), "404 Not Found");
  EXPECT_THAT(missing.Body(), HasSubstr("there is no GET /nowhere"));
  EXPECT_THAT(tooLong.Error().value(), HasSubstr("longer than 5 bytes"));
  EXPECT_NE(file.Error(), std::nullopt);
  EXPECT_NE(noAddress.Error(), std::nullopt);
  EXPECT_NE(lost.Error(), std::nullopt);

  m_server.Stop();
  // The server has stopped, so nothing accepts connections at this address and the error comes
  // from connecting, not from a reply.
  WebFetch refused({.url = m_server.Url("/letter")});
  Wait(refused);
  EXPECT_THAT(refused.Error().value(), HasSubstr("connect"));
}

TEST_F(WebFetchTest, DownloadsToAFileThatIsWholeOrNotThere) {
  std::string big(3'000'000, 'x');
  Answer("GET", "/big", [&](const Call&) -> Reply { return big; });
  WebFetch whole({.url = m_server.Url("/big"), .saveTo = m_home.Path() / "whole"});
  // The text of an error reply goes to Body, not into the file that was asked for.
  WebFetch missing({.url = m_server.Url("/nowhere"), .saveTo = m_home.Path() / "missing"});
  WebFetch tooLong({.url = m_server.Url("/big"), .saveTo = m_home.Path() / "long", .largestBody = 2'000'000});
  WebFetch noFolder({.url = m_server.Url("/big"), .saveTo = m_home.Path() / "no/folder"});
  for (auto* fetch : {&whole, &missing, &tooLong, &noFolder}) Wait(*fetch);
  EXPECT_EQ(whole.Error(), std::nullopt);
  EXPECT_EQ(ReadFile(m_home.Path() / "whole"), big);
  EXPECT_THAT(missing.Body(), HasSubstr("there is no GET"));
  EXPECT_NE(tooLong.Error(), std::nullopt);
  EXPECT_NE(noFolder.Error(), std::nullopt);
  // One entry, "whole", is all that may remain: failed downloads leave neither the file nor a part
  // of it.
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(m_home.Path()), {}), 1);
}

TEST_F(WebFetchTest, CanBeGivenUpWhileItRuns) {
  m_server.Disturb(services::Trouble::Hang, "/letter");
  auto hanging = std::make_unique<WebFetch>(WebFetch::Request{.url = m_server.Url("/letter")});
  while (m_server.TakeCalls().empty()) hanging->IsDone();
  EXPECT_FALSE(hanging->IsDone());
  hanging.reset();
  // The fetch that was given up must not hold up or spoil the one after it.
  WebFetch next({.url = m_server.Url("/letter")});
  Wait(next);
  EXPECT_EQ(next.Body(), "a letter");
}

TEST_F(WebFetchTest, LosesPatienceWithAReplyThatDrips) {
  Answer("GET", "/long", [](const Call&) -> Reply { return std::string(600, 'x'); });
  m_server.Disturb(services::Trouble::Slow, "/long", 2);
  // Two at once: who asks first runs both, and each has a patience of its own.
  WebFetch patient({.url = m_server.Url("/long")}), dripping({.url = m_server.Url("/long"), .patience = 1});
  while (!dripping.IsDone() && !patient.IsDone()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  // The loop ends when either is done, so these two checks together show that the one with a
  // patience of 1 gave up while the other was still receiving.
  EXPECT_NE(dripping.Error(), std::nullopt);
  EXPECT_FALSE(patient.IsDone());
  m_server.Calm();
}

TEST(WebFetchSecurity, RefusesACertificateThatNobodyVouchesFor) {
  EVP_PKEY* key = EVP_RSA_gen(2048);
  X509* certificate = X509_new();
  // The certificate is valid from now for 3600 seconds and names localhost, the host asked for
  // below, so its unknown signer is what remains to object to.
  X509_gmtime_adj(X509_getm_notBefore(certificate), 0);
  X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
  X509_set_pubkey(certificate, key);
  X509_NAME_add_entry_by_txt(X509_get_subject_name(certificate), "CN", MBSTRING_ASC,
                             reinterpret_cast<const unsigned char*>("localhost"), -1, -1, 0);
  // Issuer and subject are the same and it is signed with its own key, so no authority stands
  // behind it.
  X509_set_issuer_name(certificate, X509_get_subject_name(certificate));
  X509_sign(certificate, key, EVP_sha256());
  httplib::SSLServer server(certificate, key);
  bool reached = false;
  server.Get("/", [&](const httplib::Request&, httplib::Response&) { reached = true; });
  // The port is bound before the thread starts, so its number is already known for the address.
  int port = server.bind_to_any_port("127.0.0.1");
  std::thread thread([&] { server.listen_after_bind(); });
  while (!server.is_running()) std::this_thread::yield();

  WebFetch fetch({.url = "https://localhost:" + std::to_string(port)});
  Wait(fetch);
  EXPECT_THAT(fetch.Error().value(), HasSubstr("certificate"));
  EXPECT_FALSE(reached);
  // Ends listen_after_bind in the other thread; without it the join would wait for ever.
  server.stop();
  thread.join();
  X509_free(certificate);
  EVP_PKEY_free(key);
}
