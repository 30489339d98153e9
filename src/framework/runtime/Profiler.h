#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

class Graphics;

/// Times named samples of each frame, nested as they are opened. While it is off a sample costs one test of a flag. UI
/// thread only.
class Profiler {
 public:
  /// Ends its sample when the scope is left.
  class [[nodiscard]] Controller {
   public:
    bool Enabled;

    explicit Controller(bool enabled) : Enabled(enabled) {}
    Controller(Controller&& other) noexcept : Enabled(std::exchange(other.Enabled, false)) {}
    Controller& operator=(Controller&&) = delete;
    ~Controller() { Dispose(); }
    void Dispose() {
      if (std::exchange(Enabled, false)) EndSample();
    }
  };

  static Controller BeginSample(std::string_view name) {
    if (enabled_) Open(name);
    return Controller(enabled_);
  }
  /// Before a name is put together: leaves the cost of that out of the sample around it.
  static void ReadySample() {
    if (enabled_) Prepare();
  }
  static void EndSample() {
    if (enabled_) Close();
  }

  /// Once a frame, at its start.
  static void FrameUpdate();
  /// Once a second: builds the rows anew.
  static void SecondUpdate();

  /// Normal: a sample's time holds that of the samples in it. Unit: only its own. Flat: its own, all names in one list.
  enum class Modes { Normal, Unit, Flat };
  static Modes Mode() { return mode_; }
  static void SetMode(Modes mode);
  static bool Enabled() { return enabled_; }
  static void SetEnabled(bool enabled);
  static bool Visible() { return visible_; }
  static void SetVisible(bool visible);
  /// The developer's switch: hidden, then each mode running and stopped, then hidden again.
  static void ChangePattern();
  static void Reset();

  struct Row {
    std::string indent, label, timeLabel, name, time;
  };
  static const std::vector<Row>& Logs();
  /// Milliseconds a frame, summed over all places of that name.
  static double GetSampleTime(std::string_view name);
  /// The rows and the device's memory over an area in pixels. Defined with the graphics.
  static void Draw(Graphics& g, int x, int y, int width, int height);

  /// Paused while the rows are drawn, so that drawing them isn't measured.
  class Pause {
   public:
    Pause();
    ~Pause();
    Pause(const Pause&) = delete;
    Pause& operator=(const Pause&) = delete;

   private:
    bool enabled_, timing_;
  };

 private:
  static void Open(std::string_view name);
  static void Prepare();
  static void Close();

  inline static bool enabled_ = false, visible_ = false, readySample_ = false;
  inline static Modes mode_ = Modes::Normal;
};
