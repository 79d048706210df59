/*
 * Types a text into the label by rewriting it frame by frame: the part that has come, then the
 * rest in a transparent colour. Text starts the routine, or leaves a request for OnEnabled when
 * the label is inactive. Skip sets a flag, which the routine reads when it next runs, and then the
 * complete text goes in.
 */
#include "game/dialogue/text_prompter.h"

#include <strings.h>

#include <vector>

#include "engine/core/time.h"
#include "engine/text/unicode.h"
#include "game/foundation/text/text_util.h"

namespace game {

COMPONENT(TextPrompter);

namespace {

using Tokens = std::vector<std::string_view>;

std::string WithLineBreaks(std::string text) {
  for (size_t at; (at = text.find("\\n")) != text.npos;) text.replace(at, 2, "\n");
  return text;
}

// Whole tags and whole letters.
Tokens TokenizeText(std::string_view text) {
  Tokens tokens;
  while (!text.empty()) {
    // A bracket that is never closed passes as a plain letter, so the loop still moves on.
    size_t close = text[0] == '<' ? text.find('>') : text.npos;
    std::string_view rest = text;
    if (close == text.npos)
      NextCharacter(rest);
    else
      rest.remove_prefix(close + 1);
    tokens.push_back(text.substr(0, text.size() - rest.size()));
    text = rest;
  }
  return tokens;
}

bool Begins(std::string_view token, std::string_view tag) {
  return token.size() >= tag.size() && strncasecmp(token.data(), tag.data(), tag.size()) == 0;
}

// Colour tags are left out of the hidden part, where they would make letters visible; other tags
// stay, as they can change the width. With the tokens colour tag, A, B, closing tag and a count of
// 2, A is shown in its colour and closed, and B follows transparent.
std::string Revealed(const Tokens& tokens, size_t count) {
  std::string shown, hidden;
  bool colored = false;
  for (size_t i = 0; i < tokens.size(); ++i) {
    bool opens = Begins(tokens[i], TextUtil::COLOR_TAG_PREFIX);
    bool colorTag = opens || Begins(tokens[i], TextUtil::COLOR_CLOSING_TAG);
    if (i < count) {
      shown += tokens[i];
      if (colorTag) colored = opens;
    } else if (!colorTag) {
      hidden += tokens[i];
    }
  }
  if (colored) shown += TextUtil::COLOR_CLOSING_TAG;
  return shown + TextUtil::ColorToRichTextTag({0, 0, 0, 0}) + hidden +
         std::string(TextUtil::COLOR_CLOSING_TAG);
}

}  // namespace

void TextPrompter::Text(std::string text) {
  text_ = WithLineBreaks(std::move(text));
  promptStartRequested_ = !IsActive();
  if (promptStartRequested_) {
    TextComponent().SetEnabled(false);
  } else {
    StartPrompt();
  }
}

void TextPrompter::Skip() {
  if (allowPredelaySkip || predelayPassed_) skipped_ = true;
}

void TextPrompter::Reset() {
  paused = skipped_ = false;
  TextComponent().SetEnabled(false);
}

void TextPrompter::OnEnabled() {
  if (promptStartRequested_) {
    Text(text_);
  } else if (readTextAndRunOnEnable) {
    Text(TextComponent().text);
  }
}

void TextPrompter::OnDisabled() {
  task_prompt_.Stop();
  // Otherwise the label would keep a half-typed text with its transparent rest.
  if (auto* label = object().Find<engine::Text>(); label && !text_.empty()) label->text = text_;
}

void TextPrompter::StartPrompt() {
  skipped_ = false;
  task_prompt_.Stop();
  if (text_.empty()) {
    TextComponent().text.clear();
  } else {
    task_prompt_ = task_Prompt(text_);
  }
}

float TextPrompter::Tick() const { return paused ? 0 : Time::unscaledDelta; }

Routine TextPrompter::task_Prompt(std::string text) {
  predelayPassed_ = false;
  // The tokens are views into text, which lives in the routine's own frame as long as they do.
  Tokens tokens = TokenizeText(text);
  TextComponent().SetEnabled(true);
  TextComponent().text = Revealed(tokens, 0);

  for (float clock = 0; !skipped_ && clock < predelay; clock += Tick()) co_await NextFrame();
  predelayPassed_ = true;
  co_await NextFrame();

  for (float clock = 0; !skipped_; clock += Tick()) {
    // At 60 a second the first token stands at once, and after 0.1 seconds there are 7. The small
    // addition keeps a product just under a whole number from losing a token.
    size_t count = 1 + static_cast<size_t>(clock * charsPerSecond + 0.001f);
    if (count >= tokens.size()) break;
    TextComponent().text = Revealed(tokens, count);
    co_await NextFrame();
  }
  TextComponent().text = text;
}

}  // namespace game
