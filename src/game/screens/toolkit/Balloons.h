#pragma once

#include <string_view>

class Graphics;

/// Speech balloons. (x, y) is where the tail points.
class Balloons {
 public:
  /// The phrases that staff say.
  struct FUKIDASHI {
    enum : int {
      // clang-format off
      KONNICHIWA, HAJIMEMASHITE, YAHHO, DOMO, YOROSHIKU, OHAYOO, MODORIMASHITA, KONNICHIWA2, KONBANWA, TSUKARETA,
      KAEROU, SAYONARA, DEWADEWA, BYEBYE, GANBARUZO, KAIHATSU_HAJIME, YARUZO, YOISYO, GANBAROU, PICOPICO,
      KACHAKACHA, POCHI, HAAI, NANIKANA, HAIHAI, NENE, ANOO, IMA_DAIJOUBU, SUIMASEN, CHIMICHIMI,
      KOREGASA, SOREDESA, DESA, PERAPERA, TOKORODE, HUMUHUMU, UNUN, NARUHODO, EE, SUGOI,
      SASUGA, WOW, HUUN, UUN, IMA_ISOGASHII, GOMENNE, MATA_ATODE, GANBARUZO2, YARUZO2, YOOSHI,
      UDE_GA_NARUYO, MEISAKU_NO_YOKAN, SEIYA, SOIYA, YOISYO2, KAIFUKU, UGE, ITETE, OUCH, GESSORI,
      MAITTA, MOUDAME, DAMEDA, UGYAA, UGOKENAI, OMAKASEARE, AURA_HATSUDOU, TSUKAREGIMI, MUGON, MAX
      // clang-format on
    };
  };
  /// Untranslated.
  static std::string_view GetFukidashiText(int id);
  static bool IsRedFukidashi(int id);

  /// A phrase.
  static void DrawFukidashi(Graphics& g, int id, int x, int y);

  // In three parts
  static void DrawFukidashiStr(Graphics& g, std::string_view str, int x, int y);
  static void DrawFukidashiBase(Graphics& g, int x, int y, int w);
  /// With the picture of a phrase.
  static void DrawOldFukidashi(Graphics& g, int id, int x, int y);

  // The small one, whose tail can be mirrored and moved. `maxWidth` -1: any width.
  static void DrawFukidashi2(Graphics& g, int x, int y, int addWidth, int anchor, int flipmode, int fukiOffsetX);
  static void DrawFukidashi2(Graphics& g, std::string_view str, int x, int y, int addWidth, int anchor, int flipmode,
                             int fukiOffsetX, int maxWidth = -1);
  static void DrawFukidashi2(Graphics& g, std::string_view str, int x, int y, int addWidth, int anchor, int flipmode,
                             int fukiOffsetX, int maxWidth, int color);
  static void DrawFukidashiBold2(Graphics& g, std::string_view str, int x, int y, int addWidth, int anchor,
                                 int flipmode, int fukiOffsetX, int maxWidth, int color, int borderColor);

  /// The long one, from x to the right.
  static void DrawPopupFukidashi(Graphics& g, int x, int y, int width);
};
