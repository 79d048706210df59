#pragma once

namespace game {

// What stands behind the results. Presentation makes one from the template "race/result-stage"; without it
// the race's last picture stays.
class ResultStage {
 public:
  virtual bool Ready() const = 0;  // all riders are dressed
  virtual void Show() = 0;         // the race camera looks at it from now on

 protected:
  virtual ~ResultStage() = default;
};

}  // namespace game
