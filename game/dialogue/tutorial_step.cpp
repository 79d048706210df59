/*
 * Builds the steps that TutorialRoot runs and cuts long mentor texts into several lines. Each
 * factory starts from Of, which sets the type, and fills in the fields which that type uses; the
 * rest keep their defaults. CreateConversation turns story lines into dialogue steps and passes
 * each through CreateSplitCharacterDialog, which packs whole sentences together up to
 * MAX_CHARS_PER_DIALOG. The sentences are views into the text of the line, which must outlive
 * them.
 */
#include "game/dialogue/tutorial_step.h"

#include <algorithm>

#include "engine/core/resources.h"
#include "engine/text/unicode.h"
#include "game/foundation/exceptions.h"
#include "game/foundation/text/localization_helper.h"

namespace game {

namespace {

constexpr std::string_view kAccentOpen = "<a>", kAccentClose = "</a>", kSentenceEnds = ".!?";

// Tags aren't seen by the player and don't count: "<a>Hi</a>" has 9 characters, less 3 and 4 for
// the tags, which leaves 2.
int LettersWithoutAccents(std::string_view text) {
  int count = CountCharacters(text);
  for (std::string_view tag : {kAccentOpen, kAccentClose})
    for (size_t at = text.find(tag); at != text.npos; at = text.find(tag, at + 1)) count -= int(tag.size());
  return count;
}

// "..." and "?!" are one end, and the point of "2.5" is none: sentences are joined again with a space.
size_t SentenceLength(std::string_view text) {
  // The bounds check also covers an end mark at position 0, where at - 1 wraps round to a huge
  // number and so is no digit.
  auto digit = [&](size_t at) { return at < text.size() && text[at] >= '0' && text[at] <= '9'; };
  size_t end = text.find_first_of(kSentenceEnds);
  while (end != text.npos && digit(end - 1) && digit(end + 1))
    end = text.find_first_of(kSentenceEnds, end + 1);
  // Without any end mark, end is npos and the whole text becomes one sentence.
  end = std::min(text.find_first_not_of(kSentenceEnds, end), text.size());
  // A closing tag stays with its sentence: "<a>Go!</a> Now." is cut after 10 characters, not after
  // 6.
  return text.substr(end).starts_with(kAccentClose) ? end + kAccentClose.size() : end;
}

std::vector<std::string_view> Sentences(std::string_view text) {
  std::vector<std::string_view> sentences;
  while (!text.empty()) {
    // At least one character long for a text that isn't empty, so the loop comes to an end.
    sentences.push_back(text.substr(0, SentenceLength(text)));
    text.remove_prefix(sentences.back().size());
    if (text.starts_with(' ')) text.remove_prefix(1);
  }
  return sentences;
}

}  // namespace

TutorialStep TutorialStep::Of(Type type) {
  TutorialStep step;
  step.type = type;
  return step;
}

TutorialStep TutorialStep::CreateMethodCall(Action callback, bool wait) {
  TutorialStep step = Of(wait ? Type::ScriptMethodCallBlocking : Type::ScriptMethodCall);
  step.callback = std::move(callback);
  return step;
}

TutorialStep TutorialStep::CreateWaitTime(float seconds) {
  TutorialStep step = Of(Type::WaitTime);
  // A negative time becomes 0, for which TutorialRoot still waits one frame.
  step.waitDuration = std::max(seconds, 0.0f);
  return step;
}

TutorialStep TutorialStep::CreateCharacterDialog(TooltipSide side, std::optional<NPCCharacter> character,
                                                 std::string textContent, std::string titleTextContent,
                                                 MentorDialog::ButtonLayout buttonLayout, Action noCallback,
                                                 bool useDimmer, std::string questionText, float predelay,
                                                 bool giveRewards) {
  TutorialStep step = Of(Type::Mentor);
  step.side = side;
  step.npcCharacter = std::move(character);
  step.textContent = std::move(textContent);
  step.title = std::move(titleTextContent);
  step.buttonLayout = buttonLayout;
  step.callback = std::move(noCallback);
  step.useDimmer = useDimmer;
  step.questionText = std::move(questionText);
  step.predelay = std::max(predelay, 0.0f);
  step.giveRewards = giveRewards;
  return step;
}

TutorialSequence TutorialStep::CreateSplitCharacterDialog(const TutorialStep& line) {
  TutorialSequence lines;
  std::vector<std::string_view> sentences = Sentences(line.textContent);
  std::string said;
  int sum = 0;
  for (size_t i = 0; i < sentences.size(); ++i) {
    std::string_view sentence = sentences[i].substr(sentences[i].starts_with(' ') ? 1 : 0);
    if (sum > 0) said += ' ';
    said += sentence;
    sum += LettersWithoutAccents(sentence);
    // With 1000 characters so far, a next sentence of 24 still fits and one of 25 starts a new
    // line. Joining spaces aren't counted. A single sentence above the limit is not cut but gets a
    // line of its own.
    if (i + 1 < sentences.size() && sum + CountCharacters(sentences[i + 1]) <= MAX_CHARS_PER_DIALOG) continue;
    // Copies the whole step, so each part keeps the speaker, side, title and callback of the
    // original.
    lines.push_back(line);
    lines.back().textContent = std::exchange(said, "");
    sum = 0;
  }
  return lines;
}

TutorialSequence TutorialStep::CreateConversation(const StoryDialoguesData& lines) {
  TutorialSequence steps;
  for (const Dialogue& line : lines.dialogue) {
    TutorialSequence said = CreateSplitCharacterDialog(
        CreateCharacterDialog(TooltipSide::Left, NPCCharacter::FindCharacter(line.narrator),
                              LocalizationHelper::Find(line.message)));
    steps.insert(steps.end(), said.begin(), said.end());
  }
  return steps;
}

TutorialStep TutorialStep::CreateButtonHighlight(std::string buttonId, ButtonTip buttonTip, TooltipSide side,
                                                 bool waitForInput, Action callback) {
  TutorialStep step = Of(Type::ButtonHighlight);
  step.buttonId = std::move(buttonId);
  step.buttonTip = std::move(buttonTip);
  step.side = side;
  step.waitForInput = waitForInput;
  step.callback = std::move(callback);
  return step;
}

TutorialStep TutorialStep::CreateVideoPlay(const std::string& videoClipName) {
  TutorialStep step = Of(Type::PlayVideo);
  step.videoClip = "videos/" + videoClipName + ".ogv";
  // Checked while the step is built, so a missing film shows before the sequence starts and not in
  // the middle of it.
  if (!Resources::Find(step.videoClip)) throw NotFoundException("Cannot find video file: " + videoClipName);
  return step;
}

}  // namespace game
