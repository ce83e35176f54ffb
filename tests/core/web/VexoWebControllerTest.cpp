#include <gmock/gmock.h>

#include "core/VexoSubroutineController.h"
#include "core/web/VexoWebController.h"
#include "engine/base/Guid.h"
#include "kit/CapturedLog.h"
#include "kit/ServicesTest.h"

using engine::JsonValue;
using services::Call;
using services::Reply;
using services::Server;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class VexoWebControllerTest : public ServicesTest {
 protected:
  VexoWebControllerTest() {
    m_server.On("GET", "/echo", [](const Call& call) -> Reply { return call.query; });
    m_server.On("POST", "/echo", [](const Call& call) -> Reply { return call.body; });
  }
  void Send(const std::string& url, VexoRequestType type = VexoRequestType::GET, JsonValue parameters = nullptr,
            VexoRequest::Headers headers = {}) {
    m_web->Send(
        url, type, parameters,
        [this](bool success, VexoRequest* request) {
          m_events.push_back(success ? "success" : "failure");
          m_text = request ? request->Text() : std::nullopt;
          m_error = request ? request->Error() : std::nullopt;
          if (m_onAnswer) m_onAnswer();
        },
        std::move(headers));
  }
  // Steps frames until the answer is there; says what happened until the frame was over.
  std::vector<std::string> Wait() {
    StepUntil([&] { m_runner.Update(0); }, [&] { return !m_events.empty(); });
    return std::exchange(m_events, {});
  }

  VexoSubroutineController m_runner;
  bool m_isOnline = true;
  std::unique_ptr<VexoWebController> m_web = std::make_unique<VexoWebController>(
      VexoWebConfig{.KeyPoint = "", .UserIdentifier = engine::NewGuid()}, [this] { return m_isOnline; });
  std::vector<std::string> m_events;
  std::optional<std::string> m_text, m_error;
  std::function<void()> m_onAnswer;
};

}  // namespace

TEST_F(VexoWebControllerTest, SendsSignedRequestsThatTheServicesAccept) {
  Send(m_server.Url("/echo/"), VexoRequestType::GET, {{"name", "Ünal & sons"}, {"none", nullptr}, {"on", true}});
  EXPECT_THAT(m_events, ElementsAre()) << "an answer from the network comes in a later frame";
  EXPECT_THAT(Wait(), ElementsAre("success"));
  EXPECT_EQ(m_text, "name=%C3%9Cnal+%26+sons&on=True");
  Send(m_server.Url("/echo?own=1"), VexoRequestType::GET, {{"more", 2}});
  EXPECT_THAT(Wait(), ElementsAre("success"));
  EXPECT_EQ(m_text, "own=1&more=2");
  Send(m_server.Url("/echo"), VexoRequestType::POST, {{"name", "Ünal"}, {"none", nullptr}});
  EXPECT_THAT(Wait(), ElementsAre("success"));
  EXPECT_EQ(m_text, R"({"name":"Ünal","none":null})");
}

TEST_F(VexoWebControllerTest, LearnsFromTheServicesWhatIsWrongWithARequest) {
  m_web->Config.KeyPoint = "another key";
  Send(m_server.Url("/echo"));
  EXPECT_THAT(Wait(), ElementsAre("failure"));
  EXPECT_EQ(m_error, "401 Unauthorized");
  WebResponse response(false, m_text, "");
  EXPECT_THAT(response.GetError(), HasSubstr("the signature doesn't fit: path /echo"));
  EXPECT_EQ(response.ErrorData->status, 401);

  m_web->Config.KeyPoint.reset();
  Send(m_server.Url("/echo"));
  EXPECT_THAT(Wait(), ElementsAre("failure"));
  EXPECT_THAT(m_text.value(), HasSubstr("Vexo-Date"));
}

TEST_F(VexoWebControllerTest, KeepsTheCookieOfTheLatestGoodReply) {
  bool fails = false;
  std::string cookie = "a=b; Path=/";
  m_server.On("GET", "/bake", [&](const Call&) {
    Reply reply;
    reply.status = fails ? 500 : 200;
    reply.headers["Set-Cookie"] = cookie;
    return reply;
  });
  auto sentWith = [&](const std::string& path) {
    m_server.TakeCalls();
    Send(m_server.Url(path));
    Wait();
    auto headers = m_server.TakeCalls().at(0).headers;
    return headers.contains("Cookie") ? headers.at("Cookie") : "none";
  };
  m_web->Send(m_server.Url("/bake"), VexoRequestType::GET, nullptr, nullptr);  // nobody waits for this one
  StepUntil([&] { m_runner.Update(0); }, [&] { return !m_server.TakeCalls().empty(); });
  Send(m_server.Url("/bake"));
  Wait();
  EXPECT_EQ(sentWith("/bake"), "a=b");
  fails = true;
  cookie = "a=c";
  EXPECT_EQ(sentWith("/bake"), "a=b");
  fails = false;
  EXPECT_EQ(sentWith("/bake"), "a=b");
  EXPECT_EQ(sentWith("/bake"), "a=c");
}

TEST_F(VexoWebControllerTest, AnswersBeforeSendReturnsWhenNothingCanBeSent) {
  CapturedLog log;
  m_isOnline = false;
  Send(m_server.Url("/echo"));
  EXPECT_THAT(std::exchange(m_events, {}), ElementsAre("failure"));
  EXPECT_EQ(m_error, "Network not available");
  EXPECT_EQ(m_text, std::nullopt);
  EXPECT_THAT(log.Take(), ElementsAre());

  m_isOnline = true;
  for (std::string address : {"", "club/api", "http://", "http://h:port/"}) {
    Send(address, VexoRequestType::GET, {{"a", 1}});
    EXPECT_THAT(std::exchange(m_events, {}), ElementsAre("failure")) << address;
    EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("warning: VexoWeb: "))) << address;
  }
  m_runner.Update(0);
  EXPECT_THAT(m_events, ElementsAre());
  EXPECT_TRUE(m_server.TakeCalls().empty());
}

TEST_F(VexoWebControllerTest, CallsItsHooksInOrderWhateverTheyThrow) {
  CapturedLog log;
  auto note = [&](std::string name) {
    return [this, name](VexoRequest&) {
      m_events.push_back(name);
      throw std::runtime_error("from " + name);
    };
  };
  m_web->Config.Success = note("config");
  m_web->AddBeforeRequestHandler(note("before request"));
  m_web->AddBeforeResponseHandler(note("before response"));
  m_web->AddAfterResponseHandler(note("after response"));
  m_web->afterResponse.Remove(m_web->AddAfterResponseHandler(note("removed")));

  Send(m_server.Url("/echo"));
  EXPECT_THAT(std::exchange(m_events, {}), ElementsAre("before request"));
  EXPECT_THAT(Wait(), ElementsAre("config", "before response", "success", "after response"));
  Send(m_server.Url("/nowhere"));
  m_events.clear();
  EXPECT_THAT(Wait(), ElementsAre("before response", "failure", "after response"));
  EXPECT_THAT(log.Take(), testing::Contains("warning: from after response"));
}

TEST_F(VexoWebControllerTest, TellsACallbackThatThrowsThatItFailed) {
  CapturedLog log;
  m_onAnswer = [] { throw std::runtime_error("can't use this"); };
  Send(m_server.Url("/echo"));
  EXPECT_THAT(Wait(), ElementsAre("success", "failure"));
  EXPECT_THAT(log.Take(), ElementsAre("error: can't use this", HasSubstr("failed twice")));
}

TEST_F(VexoWebControllerTest, TakesCannedOutcomesInPlaceOfFetches) {
  WwwWrapper::NextResults = {MockResult::FAILURE, MockResult::SUCCESS};
  Send("http://nowhere.invalid/");
  EXPECT_THAT(Wait(), ElementsAre("failure"));
  Send("http://nowhere.invalid/");
  EXPECT_THAT(Wait(), ElementsAre("success"));
}

TEST_F(VexoWebControllerTest, SaysNothingAfterTheGameWasReset) {
  for (bool wholeControllerGoes : {false, true}) {
    m_server.Disturb(services::Trouble::Hang, "/echo");
    m_server.TakeCalls();
    Send(m_server.Url("/echo"));
    StepUntil([&] { m_runner.Update(0); }, [&] { return !m_server.TakeCalls().empty(); });
    wholeControllerGoes ? m_web.reset() : m_runner.Cleanup();
    m_server.Calm();
    for (int frame = 0; frame < 20; ++frame) m_runner.Update(0);
    EXPECT_THAT(m_events, ElementsAre());
  }
}

TEST_F(VexoWebControllerTest, SurvivesACallbackThatEndsTheGame) {
  m_onAnswer = [&] { m_web.reset(); };
  Send(m_server.Url("/echo"));
  EXPECT_THAT(Wait(), ElementsAre("success"));
  m_runner.Update(0);
}
