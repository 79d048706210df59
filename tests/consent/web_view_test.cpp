/*
 * Opens pages of a scripted server in the game's web view and checks what the player sees and what
 * the game is told. The Web fixture turns closing and messages into lines of text, while Shows and
 * Ends step the engine until a page has appeared or the view is gone. Two tests need no engine and
 * check parsing and link addresses alone. The others go through history, forms, failures, early
 * closing and downloads, mostly by comparing the told lines and the requests that the server has
 * seen.
 */
#include "engine/core/resources.h"
#include "engine/input/input.h"
#include "engine/ui/rich_text.h"
#include "game/backend/web/web_view_service.h"
#include "game/ui/covers/loading_screen.h"
#include "game/ui/popups/message_box.h"
#include "platform/web/web_address.h"
#include "tests/consent/screens_fixture.h"

namespace game {
namespace {

using platform::WebPage;
using testing::ElementsAre;

// The title element is "T" on each of these pages, so the names that Shows waits for can come only
// from the heading in the body.
std::string Page(const std::string& body) {
  return "<html><head><title>T</title></head><body>" + body + "</body></html>";
}

class Web : public Screens {
 protected:
  // A message becomes its scheme followed by its arguments, such as "kelvoraappaccount token=a b
  // n=2", so one string compares the names, the values and their order.
  void Open(const std::string& url, bool closeOnMessage = false) {
    auto received = [this](const WebViewService::WebViewMessage& message) {
      std::string text = message.scheme;
      for (const auto& [name, value] : message.arguments) text += " " + name + "=" + value;
      told.push_back(text);
    };
    WebViewService::OpenWebView(
        url, [this] { told.push_back("closed"); }, received, closeOnMessage);
  }
  // The target goes out as it stands and may have another scheme than http, which is how a page
  // sends a message to the game.
  void Redirect(const std::string& from, const std::string& to) {
    server.On(from, [to](const auto&, httplib::Response& response) { response.set_redirect(to); });
  }
  // Asks whether the title exists first, since there is none until a page has been built.
  bool Shows(const std::string& title) {
    return player.StepUntil(
        [&] { return player.Exists("Content/Title") && player.TextOf("Content/Title") == title; });
  }
  // The frame being gone isn't enough: a busy cover left behind would still block the player.
  bool Ends() {
    return player.StepUntil([this] { return !player.Exists("Web/Frame"); }, 15) && !Busy();
  }

  std::vector<std::string> told;
};

// Runs of spaces and line breaks shrink to one space, the script disappears, and bold and italic
// words stay in one block with the loose text around them. The escaped colour tag has to come out
// as words, and the br as a line break.
TEST(WebPage, ReadsItsSubsetAndShowsTagsInWordsAsWords) {
  std::optional<WebPage> page =
      WebPage::Parse(Page("<h1> One\n two </h1><script>no()</script>loose <b>bold</b> <i>x</i><div><p>a "
                          "&lt;color=#f00&gt; b<br/> c</p></div>"
                          "<ul><li><a href='to'>go</a>!</li></ul>"));
  ASSERT_TRUE(page);
  std::vector<std::string> words;
  // Markup is stripped here, so if the escaped tag had turned into a real one it would be missing
  // from the words.
  for (const WebPage::Block& block : page->blocks)
    words.push_back(PlainTextOf(ParseRichText(block.text, false)));
  EXPECT_THAT(words, ElementsAre("One two", "loose bold x", "a <color=#f00> b\nc", "go!"));
  EXPECT_EQ(page->blocks[3].kind, WebPage::Block::Kind::ListItem);
  EXPECT_THAT(page->links, ElementsAre("to"));
}

TEST(WebPage, LinksLeadWhereABrowserWouldGo) {
  // The slash in the query is no part of the path: "b.html" replaces the "a" and gives /x/b.html.
  // An empty link leads to the same page with its query kept, and "#top" is dropped.
  for (auto [link, whole] : {std::pair{"b.html#top", "http://h/x/b.html"},
                             {"/b", "http://h/b"},
                             {"?q=2", "http://h/x/a?q=2"},
                             {"//other/b", "http://other/b"},
                             {"game://b", "game://b"},
                             {"", "http://h/x/a?q=1/2"}})
    EXPECT_EQ(platform::WebAddress::Resolve("http://h/x/a?q=1/2", link), whole);
}

TEST_F(Web, TheTermsAndThePrivacyPolicyCanBeReadInEveryLanguage) {
  for (const auto& folder : std::filesystem::directory_iterator(CONTENT_DIR "/Data/Localization")) {
    if (!folder.is_directory()) continue;
    texts.Load(*ReadFile(folder.path() / "consent.csv"));
    for (const char* key : {"LINK_TERMS", "LINK_PRIVACY"}) {
      std::string link = LocalizationHelper::Find(key);
      // A language must link to its own pages and not to those of another.
      EXPECT_THAT(link, testing::HasSubstr("/" + folder.path().filename().string() + "/"));
      // "/storage/files/legal/en/privacy.html" loses its first 14 characters and becomes
      // "server/storage/legal/en/privacy.html". A missing file is read as an empty text and is
      // expected to fail like a broken page.
      std::string file = "server/storage" + link.substr(std::string_view("/storage/files").size());
      EXPECT_TRUE(WebPage::Parse(Resources::ReadText(file).value_or(""))) << file;
    }
  }
}

TEST_F(Web, LinksHistoryAndTheBackKey) {
  // The thirty letters make the link wide enough for a press on the paragraph to hit it.
  server.On("/a/one", 200, Page("<h1>One</h1><p><a href='two'>" + std::string(30, 'o') + "</a></p>"));
  // An error status with a readable page is shown like any page. An error with an empty body
  // closes the view, as "/broken" does further down.
  server.On("/a/two", 404, Page("<h1>Two</h1>"));
  Open("/a/one");
  EXPECT_TRUE(Busy());
  ASSERT_TRUE(Shows("One"));
  EXPECT_FALSE(Busy());
  player.Press("Content/Paragraph");
  ASSERT_TRUE(Shows("Two"));
  player.Press("Frame/Back");
  ASSERT_TRUE(Shows("One"));
  player.Step(2);
  EXPECT_FALSE(player.Exists("Frame/Back"));
  player.Press("Frame/Forward");
  ASSERT_TRUE(Shows("Two"));
  // The back key walks through the history first and closes the view only from the first page, so
  // nothing is told until then.
  player.Back();
  ASSERT_TRUE(Shows("One"));
  EXPECT_THAT(told, ElementsAre());
  player.Back();
  EXPECT_TRUE(Ends());
  EXPECT_THAT(told, ElementsAre("closed"));
}

TEST_F(Web, ALinkInAMessageBoxOpensItsPageOverTheBox) {
  server.On("/rules", 200, Page("<h1>Rules</h1>"));
  auto& box = *Object::Instantiate("pages/message-box-links").Find<MessageBoxLinksPopup>();
  player.Step();
  box.SetContent("Teams", "", {"The rules"}, {server.Address() + "/rules"}, "OK", "",
                 MessageBoxPopup::Buttons::Ok);
  box.Show();
  player.Press("Links/Link");
  ASSERT_TRUE(player.StepUntil([this] { return player.Exists("Web/Content/Title"); }));
  EXPECT_EQ(player.TextOf("Web/Content/Title"), "Rules");
  // The key must reach only the view on top; the box beneath stays open.
  player.Back();
  EXPECT_TRUE(Ends());
  EXPECT_TRUE(player.Exists("Links/Link"));
}

TEST_F(Web, AFormLogsInAndTheAnswerComesAsAMessage) {
  server.On(
      "/login", 200,
      Page("<h1>Login</h1><form action='check' method='post'><input type='hidden' name='app' value='1'/>"
           "<input name='mail'/><input type='password' name='word'/><button name='how' value='in'>In</button>"
           "<button name='other'>Other</button></form>"));
  Redirect("/check", "kelvoraappaccount://done?token=a%20b&n=2");
  for (bool closes : {false, true}) {
    told.clear();
    Open("/login", closes);
    ASSERT_TRUE(player.StepUntil([] { return !Busy(); }));
    player.Type("Content/mail", "a@b");
    player.Type("Content/word", "x&y");
    // The typed password must not be readable in the tree of objects.
    EXPECT_THAT(TestDriver::Tree(), testing::Not(testing::HasSubstr("x&y")));
    player.Press("Content/how");
    ASSERT_TRUE(player.StepUntil([this] { return !told.empty(); }));
    EXPECT_THAT(told, ElementsAre("kelvoraappaccount token=a b n=2"));
    // Fields go out in the order of the form, the hidden one included, and of the two buttons only
    // the pressed one. The "@" and "&" are encoded, as a bare "&" would start a new field.
    EXPECT_EQ(server.TakeSeen().back().body, "app=1&mail=a%40b&word=x%26y&how=in");
    // The same message leaves the view open or closes it, depending only on closeOnMessage.
    EXPECT_EQ(player.Exists("Web/Frame"), !closes);
  }
}

// The server keeps "/held" unanswered until Release, so the second press comes while the first
// form is still on its way. A link must work even then.
TEST_F(Web, ADoubleTapSendsAFormOnceAndALinkStillLeadsAway) {
  server.On("/new", 200,
            Page("<h1>New</h1><p><a href='other'>" + std::string(30, 'o') +
                 "</a></p><form action='held' method='post'><button name='create'>Create</button></form>"));
  server.On("/other", 200, Page("<h1>Other</h1>"));
  Open("/new");
  // The second visit shows that a form can be sent again once the player has come back to it.
  for (int visit = 0; visit < 2; ++visit) {
    ASSERT_TRUE(Shows("New"));
    // Throws away the requests made so far, so that the count of 1 below can only be the form.
    server.TakeSeen();
    player.Press("Content/create");
    ASSERT_TRUE(player.StepUntil([this] { return server.CountSeen() == 1; }));
    player.Press("Content/create");
    // Gives a second POST the time to show up, if there were one.
    player.Step(10);
    player.Press("Content/Paragraph");
    ASSERT_TRUE(Shows("Other"));
    std::vector<std::string> asked;
    for (const ScriptedServer::Seen& seen : server.TakeSeen()) asked.push_back(seen.method + seen.target);
    EXPECT_THAT(asked, ElementsAre("POST/held", "GET/other"));
    player.Press("Frame/Back");
  }
  server.Release();
}

TEST_F(Web, WhateverFailsEndsInOneClose) {
  std::string nested = "x";
  // Nesting this deep would exhaust the stack of a parser that calls itself for each level.
  for (int i = 0; i < 5000; ++i) nested = "<b>" + nested + "</b>";
  server.On("/garbage", 200, "\xff\xfe<html><p>");
  server.On("/json", 200, "{}");
  server.On("/empty", 200, Page(" "));
  server.On("/deep", 200, Page(nested));
  server.On("/huge", 200, Page(std::string(1 << 20, 'x')));
  server.On("/broken", 500, "");
  // Leads to itself, so the view has to give up following at some point.
  Redirect("/circle", "/circle");
  Redirect("/local", "file:///etc/passwd");
  for (const char* url : {"/garbage", "/json", "/empty", "/deep", "/huge", "/broken", "/circle", "/local",
                          "http://127.0.0.1:1/", "<NF:LINK>"}) {
    told.clear();
    Open(url);
    EXPECT_TRUE(Ends()) << url;
    // Exactly one entry: neither silence nor a second "closed" passes.
    EXPECT_THAT(told, ElementsAre("closed")) << url;
  }
}

TEST_F(Web, ClosedBeforeItHasLoadedItStaysClosedAndTheLoadingScreenComesBack) {
  server.On("/held", 200, Page("<h1>Late</h1>"));
  LoadingScreen& loading = *LoadingScreen::Instance();
  loading.Show(LoadingSource::Bootloader, false);
  Open("/held");
  player.Step(2);
  EXPECT_FALSE(loading.Visible());
  WebViewService::CloseFromGameUI();
  // The second call finds nothing left to close and must not tell the game again.
  WebViewService::CloseFromGameUI();
  // Now the held page arrives, and 60 steps give it the chance to appear wrongly.
  server.Release();
  player.Step(60);
  EXPECT_THAT(told, ElementsAre("closed"));
  EXPECT_FALSE(player.Exists("Content/Title") || Busy());
  EXPECT_TRUE(loading.Visible());
}

TEST_F(Web, ADocumentIsSavedWithoutShowingAnything) {
  server.On("/rules.pdf", 200, "%PDF-1.4 rules");
  Open("/rules.pdf");
  // Checked without a step: the game hears "closed" at once, while the download goes on. The size
  // below shows that the end of the download isn't told.
  EXPECT_THAT(told, ElementsAre("closed"));
  EXPECT_FALSE(player.Exists("Web/Frame") || Busy());
  EXPECT_TRUE(player.StepUntil(
      [this] { return ReadFile(engine.options().data / "documents/rules.pdf") == "%PDF-1.4 rules"; }));
  EXPECT_EQ(told.size(), 1u);
}

}  // namespace
}  // namespace game
