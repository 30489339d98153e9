#pragma once

#include <string>
#include <string_view>

class Graphics;

/// A text with its size, colour, style and widest extent: a value that draws itself.
class TextContents {
 public:
  enum class Styles { Plain, Bold, Shadow };

  /// Black, plain, 12 pixels. What isn't given is marked as default, for those who want to put in their own.
  TextContents(std::string text = {});
  TextContents(const char* text) : TextContents(std::string(text)) {}
  TextContents(std::string text, int color);
  TextContents(std::string text, int color, int size);
  /// `color2`: of the outline; 0 is the one that goes with the style.
  TextContents(std::string text, int color, Styles style, int color2 = 0);
  TextContents(std::string text, int color, Styles style, int color2, int size);
  /// With the colour and the font size of the context.
  TextContents(const Graphics& g, std::string text);
  TextContents(const Graphics& g, std::string text, Styles style, int color2 = 0);

  int FontSize() const { return fontSize_; }
  void SetFontSize(int size);
  int Color() const { return color_; }
  void SetColor(int color);
  Styles Style() const { return style_; }
  /// Also sets Color2 to what goes with the style.
  void SetStyle(Styles style);
  bool IsBold() const { return style_ == Styles::Bold; }
  bool IsShadow() const { return style_ == Styles::Shadow; }
  bool IsSizeDefault() const { return sizeDefault_; }
  bool IsColorDefault() const { return colorDefault_; }
  bool IsStyleDefault() const { return styleDefault_; }

  const std::string& ToString() const { return Text; }
  bool operator==(std::string_view text) const { return Text == text; }

  /// Leaves its colour in the context.
  void Draw(Graphics& g, float x, float y, int anchor) const;

  std::string Text;
  int Color2 = 0;
  /// A wider text is drawn smaller; 0: as wide as it is.
  int WidthMax = 0;

 private:
  int fontSize_ = 12;
  int color_;
  Styles style_ = Styles::Plain;
  bool sizeDefault_ = true, colorDefault_ = true, styleDefault_ = true;
};
