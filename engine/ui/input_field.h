#pragma once

#include "engine/ui/selectable.h"
#include "engine/ui/text.h"

namespace engine {

// A line of text that people write. While it is being edited the letters come from the keyboard.
class InputField : public Selectable, public PointerClickHandler {
 public:
  FIELDS_OF(InputField, Selectable, text, label, placeholder, characterLimit, hidden)
  std::string text;
  Ref<Text> label;          // shows the text; by default the first one below
  Ref<Object> placeholder;  // shown while the field is empty
  int characterLimit = 0;   // 0: none
  bool hidden = false;      // dots instead of letters

  bool wasCanceled = false;  // the last editing ended with the back key

  Event<const std::string&> changed;
  Event<const std::string&> submitted;  // by the Enter key

  void Set(std::string newText, bool tell = true);
  void Focus();
  void Unfocus(bool canceled = false);
  bool IsFocused() const { return focused_; }
  static InputField* Focused();  // null when nothing is being written
  // In this frame the back key is for the field, not for the page around it.
  static bool OwnsBackKey();

  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
  void OnPointerClick(PointerEvent& event) override;

 protected:
  bool Springs() const override { return false; }

 private:
  void Insert(std::string_view typed);
  void Edit(const struct Typed& typed);
  void Erase(size_t from, size_t to);
  std::string AsShown(const std::string& part) const;
  void Show();
  void FollowCaret(float caret, float excess);
  size_t Before(size_t at) const;
  size_t After(size_t at) const;

  bool focused_ = false;
  size_t caret_ = 0;
  float shift_ = 0;  // of a long line, to the left
  Ref<UiRect> caretRect_;
  std::string textBefore_;
};

}  // namespace engine
