/*
 * Edits a line of text with a caret, in one field at a time. Focus remembers the old text and
 * starts text input, OnFrame passes each key to Edit, and Unfocus ends it all, restoring the old
 * text when canceled. Show then brings label, placeholder and caret up to date. `caret_` is a byte
 * offset into UTF-8 and must stay at the start of a character or at the end.
 */
#include "engine/ui/input_field.h"

#include <algorithm>
#include <cmath>

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/text/unicode.h"

namespace engine {

COMPONENT(InputField);

namespace {
Ref<InputField>& Editing() {
  static Ref<InputField> editing;
  return editing;
}

int64_t lastEdited = -1;  // frame
}  // namespace

InputField* InputField::Focused() { return Editing().Get(); }

// Still true in the frame in which editing ended, so the key press that closed the field isn't
// used a second time elsewhere.
bool InputField::OwnsBackKey() { return Editing() || lastEdited == Time::frame; }

void InputField::OnEnabled() {
  if (!label) label = object().FindInChildren<Text>(true);
  Show();
}

void InputField::OnDisabled() { Unfocus(true); }

void InputField::OnPointerClick(PointerEvent&) {
  if (IsInteractable()) Focus();
}

void InputField::Focus() {
  if (focused_) return;
  // The other field must finish first: its Unfocus clears Editing() and ends text input, which
  // would undo the lines below.
  if (Editing()) Editing()->Unfocus();
  Editing() = this;
  focused_ = true;
  wasCanceled = false;
  textBefore_ = text;
  caret_ = text.size();
  Input::BeginText(rect().OnScreen());
  Show();
}

void InputField::Unfocus(bool canceled) {
  if (!focused_) return;
  focused_ = false;
  lastEdited = Time::frame;
  Editing() = nullptr;
  Input::EndText();
  wasCanceled = canceled;
  if (canceled) text = textBefore_;
  Show();
}

// Goes through Insert, so the limit and the filter for control characters hold here too.
void InputField::Set(std::string newText, bool tell) {
  text.clear();
  caret_ = 0;
  Insert(newText);
  Show();
  if (tell) changed(text);
}

size_t InputField::Before(size_t at) const { return at > 0 ? CharacterStart(text, at - 1) : 0; }

// NextCharacter shortens `rest` by one character, and what remains gives the offset: before a
// two-byte letter, 0 becomes 2. At the end it stays put.
size_t InputField::After(size_t at) const {
  std::string_view rest = std::string_view(text).substr(at);
  if (!rest.empty()) NextCharacter(rest);
  return text.size() - rest.size();
}

// The limit counts characters, not bytes, and zero or less means none. Control characters such as
// line breaks are dropped without counting.
void InputField::Insert(std::string_view typed) {
  int count = CountCharacters(text);
  while (!typed.empty() && (characterLimit <= 0 || count < characterLimit)) {
    char32_t code = NextCharacter(typed);
    if (code < ' ') continue;
    std::string letter;
    AppendUtf8(letter, code);
    text.insert(caret_, letter);
    caret_ += letter.size();
    ++count;
  }
}

void InputField::Erase(size_t from, size_t to) {
  text.erase(from, to - from);
  caret_ = from;
}

void InputField::Edit(const Typed& typed) {
  switch (typed.key) {
    case Key::None:
      Insert(typed.text);
      break;
    case Key::Backspace:
      Erase(Before(caret_), caret_);
      break;
    case Key::Delete:
      Erase(caret_, After(caret_));
      break;
    case Key::Left:
      caret_ = Before(caret_);
      break;
    case Key::Right:
      caret_ = After(caret_);
      break;
    case Key::Home:
      caret_ = 0;
      break;
    case Key::End:
      caret_ = text.size();
      break;
    // There is no selection: Copy and Cut take the whole text.
    case Key::Copy:
      Input::SetClipboard(text);
      break;
    case Key::Cut:
      Input::SetClipboard(text);
      Erase(0, text.size());
      break;
    case Key::Paste:
      Insert(Input::Clipboard());
      break;
    default:
      break;
  }
}

void InputField::OnFrame() {
  if (!focused_) return;
  // Compared after all keys, so several in one frame make a single `changed`.
  std::string before = text;
  for (const Typed& typed : Input::Typing()) {
    if (typed.key == Key::Enter) {
      if (text != before) changed(text);
      // Editing ends before `submitted` is told, so a listener may focus a field again. Keys after
      // Enter in this frame are dropped.
      Unfocus();
      submitted(text);
      return;
    }
    if (typed.key == Key::Back) return Unfocus(true);
    Edit(typed);
  }
  if (text != before) changed(text);
  // A touch anywhere else ends the editing.
  for (const Touch& touch : Input::Touches())
    if (touch.phase == TouchPhase::Began && !rect().ContainsScreenPoint(touch.position)) return Unfocus();
  Show();
}

std::string InputField::AsShown(const std::string& part) const {
  if (!hidden) return part;
  std::string dots;
  // One dot for each character, so the caret can be placed by measuring dots.
  for (int i = CountCharacters(part); i > 0; --i) dots += "•";
  return dots;
}

void InputField::Show() {
  if (placeholder) placeholder->SetActive(text.empty() && !focused_);
  if (!label) return;
  label->richText = false;
  const std::string shown = AsShown(text);
  label->text = shown;
  if (!caretRect_ && focused_) {
    Object& caret = Object::Make("Caret", &label->object());
    caretRect_ = UiRect::Of(caret);
    Image& line = caret.Add<Image>();
    line.raycastTarget = false;
    line.color = label->color;
  }
  if (!caretRect_) return;
  bool visible = focused_ && std::fmod(Time::unscaledNow, 1.0) < 0.6;
  caretRect_->object().SetActive(visible);
  // The label briefly holds only the text before the caret to measure it, then gets the whole
  // back.
  label->text = AsShown(text.substr(0, caret_));
  float before = label->Measure().x;
  label->text = shown;
  float whole = label->Measure().x, width = label->rect().Size().x;
  if (label->minimumSize > 0 && whole > width) {  // the line has been written smaller to fit
    // For a line of 200 squeezed into 100, a caret at 50 moves to 25.
    before *= width / whole;
    whole = width;
  }
  // Only left-aligned lines that don't shrink can scroll.
  if (label->minimumSize <= 0 && label->align.x == 0) FollowCaret(before, whole - width);
  const float free = width - whole;
  caretRect_->anchorMin = {0, 0.15f};
  caretRect_->anchorMax = {0, 0.85f};
  caretRect_->size = {2, 0};
  // A centred line of 40 in a width of 100 starts at 30; with 10 before the caret it stands at 41.
  caretRect_->position = {free * label->align.x + before + 1, 0};
}

// A line that is too long for its field moves along under the caret.
void InputField::FollowCaret(float caret, float excess) {
  constexpr float kCaret = 3;
  const float width = label->rect().Size().x;
  // Moves only as far as needed: with a width of 100 and the caret at 150, a shift of 0 becomes
  // 53. Without focus the line returns to its start.
  float shift = focused_ ? std::clamp(shift_, caret - width + kCaret, caret) : 0;
  shift = std::clamp(shift, 0.0f, std::max(0.0f, excess + kCaret));
  // Only the difference is applied, so the label's own position is kept.
  label->rect().position.x += shift_ - shift;
  shift_ = shift;
}

}  // namespace engine
