/*
 * Holds the screens' fixed colours as compile-time ints in one packed layout, with alpha in the
 * top byte. PackedColors does the packing and Palette inherits it, so other code can use the
 * packing without the names. Towards the end, single values give way to tables picked by index:
 * the schemes of the information bar span three tables with a common index, the box styles two.
 * Entries that belong together must therefore be added, moved or removed at the same position in
 * each table of their group.
 */
#pragma once

#include <array>

// A base of its own because a constexpr function cannot be called in the initializers of static
// members of the class that defines it; in a finished base it can. Rgb does not clamp as
// Lib::GetColorOfRGB does, so each channel must be 0 to 255: a green of 256 would spill into red.
// With an alpha of 128 or more the int is negative, so colours should not be tested by sign or
// order.
struct PackedColors {
  /// 0xAARRGGBB, also for constants.
  static constexpr int Rgb(int r, int g, int b, int a = 255) { return a << 24 | r << 16 | g << 8 | b; }
};

/// The colours that the screens share.
struct Palette : PackedColors {
  // A very dark grey, 0xFF1E1E1E, and so not equal to Lib::BLACK, which is 0xFF000000.
  static constexpr int DEF_COLOR_BLACK = Rgb(30, 30, 30);
  // The same value as Lib::WHITE; as an int it is -1, so -1 cannot serve as a mark for "no
  // colour".
  static constexpr int DEF_COLOR_WHITE = Rgb(255, 255, 255);
  static constexpr int DEF_COLOR_BROWN = Rgb(80, 39, 39);
  static constexpr int DEF_COLOR_BROWN2 = Rgb(72, 64, 0);
  /// Ink on light and warm grounds.
  static constexpr int DEF_COLOR_DARK_BROWN = Rgb(85, 29, 1);
  static constexpr int DEF_COLOR_LIGHT_BROWN = Rgb(125, 100, 22);
  static constexpr int DEF_COLOR_DARK_AQUA = Rgb(75, 124, 127);
  // Slightly transparent: alpha 234 is about 92 percent, packed as 0xEA309EFD. Lib::FillAlpha
  // would overwrite that byte with 255.
  static constexpr int DEF_COLOR_AQUA = Rgb(48, 158, 253, 234);
  static constexpr int DEF_COLOR_LIGHT_AQUA = Rgb(152, 212, 255);
  static constexpr int DEF_COLOR_DEEP_BLUE = Rgb(18, 107, 169);
  // The numbers in the grey names are no scale of brightness: the plain one is 152, then come 176,
  // 203, 102, 68 and 54.
  static constexpr int DEF_COLOR_GRAY = Rgb(152, 152, 152);
  static constexpr int DEF_COLOR_GRAY2 = Rgb(176, 174, 176);
  static constexpr int DEF_COLOR_GRAY3 = Rgb(203, 203, 203);
  static constexpr int DEF_COLOR_GRAY4 = Rgb(102, 102, 102);
  static constexpr int DEF_COLOR_GRAY5 = Rgb(68, 68, 68);
  static constexpr int DEF_COLOR_GRAY6 = Rgb(54, 54, 54);
  static constexpr int DEF_COLOR_LIGHT_GRAY = Rgb(214, 212, 210);
  static constexpr int DEF_COLOR_DARK_GRAY = Rgb(84, 86, 86);
  static constexpr int DEF_COLOR_DARK_BLUE = Rgb(31, 123, 220);
  // Equal to DEF_BORDER_COLOR_ORANGE, but written out twice, so a change to one does not reach the
  // other.
  static constexpr int DEF_COLOR_ORANGE = Rgb(255, 160, 87);
  static constexpr int DEF_COLOR_LIGHT_BEIGE = Rgb(255, 244, 214);
  static constexpr int DEF_COLOR_GREEN = Rgb(121, 215, 0);
  static constexpr int DEF_COLOR_YELLOW_GREEN = Rgb(228, 255, 17);
  static constexpr int DEF_COLOR_BLUE = Rgb(0, 82, 247);
  static constexpr int DEF_COLOR_BLUE2 = Rgb(23, 98, 255);
  static constexpr int DEF_COLOR_BLUE3 = Rgb(17, 156, 255);
  static constexpr int DEF_COLOR_BLUE4 = Rgb(81, 173, 245);
  static constexpr int DEF_COLOR_PALE_BLUE = Rgb(193, 227, 245);
  static constexpr int DEF_COLOR_PALE_BLUE2 = Rgb(194, 240, 255);
  static constexpr int DEF_COLOR_PALE_BLUE3 = Rgb(150, 204, 255);
  static constexpr int DEF_COLOR_INDIGO = Rgb(50, 94, 153);
  static constexpr int DEF_COLOR_INDIGO2 = Rgb(36, 95, 145);
  static constexpr int DEF_DEEP_GREEN = Rgb(16, 133, 75);
  static constexpr int DEF_COLOR_RED = Rgb(255, 0, 0);
  static constexpr int DEF_COLOR_RED2 = Rgb(227, 0, 0);
  static constexpr int DEF_COLOR_DARK_RED = Rgb(128, 0, 0);
  static constexpr int DEF_COLOR_YELLOW = Rgb(255, 254, 142);
  static constexpr int DEF_COLOR_YELLOW2 = Rgb(230, 222, 42);
  static constexpr int DEF_COLOR_YELLOW3 = Rgb(246, 243, 0);
  static constexpr int DEF_COLOR_DARK_YELLOW = Rgb(123, 121, 0);
  // DEF_COLOR_BLACK with alpha 160, about 63 percent, packed as 0xA01E1E1E. The alpha is part of
  // the colour itself, apart from any alpha given to the render mode.
  static constexpr int DEF_COLOR_BLACK_CLEA = Rgb(30, 30, 30, 160);
  // DEF_COLOR_WHITE with the same alpha of 160.
  static constexpr int DEF_COLOR_WHITE_CLEA = Rgb(255, 255, 255, 160);

  // Boxes, cursors and bars
  static constexpr int DEF_CURSOR_COLOR = Rgb(163, 255, 63);
  static constexpr int DEF_CHARA_SHADOW_COLOR = Rgb(28, 58, 91);
  // The same value as DEF_COLOR_GRAY2, kept as a separate number.
  static constexpr int DEF_CHARA_LIGHT_SHADOW_COLOR = Rgb(176, 174, 176);
  // This and the next colour repeat the outer and inner line of style 0 in BOX_COLORS; to keep
  // boxes alike, change both places.
  static constexpr int DEF_BOX_BORDER_COLOR1 = Rgb(84, 150, 195);
  static constexpr int DEF_BOX_BORDER_COLOR2 = Rgb(191, 216, 234);
  static constexpr int DEF_MENU_CURSOR_BORDER_COLOR1 = Rgb(164, 255, 183);
  static constexpr int DEF_MENU_CURSOR_BORDER_COLOR2 = Rgb(40, 229, 80);
  static constexpr int DEF_MENU_CURSOR_BORDER_COLOR3 = Rgb(0, 242, 78);
  static constexpr int DEF_SCROLL_BAR_BORDER_COLOR = Rgb(230, 235, 158);
  static constexpr int DEF_SCROLL_BAR_BG_COLOR = Rgb(79, 67, 13);
  static constexpr int DEF_SCROLL_BAR_COLOR = Rgb(255, 178, 16);
  static constexpr int DEF_TROPHY_BOX_BORDER_COLOR = Rgb(205, 214, 245);
  static constexpr int DEF_TROPHY_BOX_SHADOW_COLOR = Rgb(119, 124, 142);
  static constexpr int DEF_TROPHY_BOX_BG_COLOR = Rgb(223, 245, 253);
  static constexpr int DEF_TROPHY_BOX_EMPTY_COLOR = Rgb(63, 184, 239);
  // The normal item box has two border colours and a fill, and the highlighted one has its own set
  // of three. The selected state adds just a fill.
  static constexpr int DEF_ITEM_BOX_BORDER_COLOR1 = Rgb(29, 126, 174);
  static constexpr int DEF_ITEM_BOX_BORDER_COLOR2 = Rgb(150, 217, 255);
  static constexpr int DEF_ITEM_BOX_BG_COLOR = Rgb(36, 163, 255);
  static constexpr int DEF_ITEM_BOX_BORDER_HIGHLIGHT_COLOR1 = Rgb(174, 113, 28);
  static constexpr int DEF_ITEM_BOX_BORDER_HIGHLIGHT_COLOR2 = Rgb(254, 214, 151);
  // Also the start colour of scheme 5 of the information bar.
  static constexpr int DEF_ITEM_BOX_BG_HIGHLIGHT_COLOR = Rgb(255, 182, 36);
  static constexpr int DEF_ITEM_BOX_BG_SELECTED_COLOR = Rgb(36, 255, 247);
  // Equal to DEF_BORDER_COLOR_PALE_GREEN despite the different name.
  static constexpr int DEF_BORDER_COLOR_BEIGE = Rgb(214, 255, 212);
  // Also the border of scheme 4 in DEF_INFO_BAR_BORDER_COLORS.
  static constexpr int DEF_BORDER_COLOR_AQUA = Rgb(3, 173, 245);
  static constexpr int DEF_BORDER_COLOR_PALE_AQUA = Rgb(186, 238, 255);
  static constexpr int DEF_BORDER_COLOR_ORANGE = Rgb(255, 160, 87);
  static constexpr int DEF_BORDER_COLOR_PALE_ORANGE = Rgb(255, 214, 150);
  static constexpr int DEF_BORDER_COLOR_PALE_GREEN = Rgb(214, 255, 212);
  static constexpr int DEF_SHADOW_COLOR_GRAY = Rgb(123, 126, 126);
  static constexpr int DEF_BG_COLOR_LIGHT_AQUA = Rgb(140, 213, 255);
  static constexpr int DEF_STAFF_PARAM_STR_OUTER_COLOR = Rgb(9, 65, 104);
  static constexpr int DEF_STAFF_PARAM_STR_INNER_COLOR = Rgb(236, 252, 119);

  // Commands and menus
  static constexpr int COLOR_COMMAND_BG = Rgb(241, 255, 119);
  // Pure black, unlike DEF_COLOR_BLACK.
  static constexpr int COLOR_COMMAND_TEXT = Rgb(0, 0, 0);
  static constexpr int COLOR_SELECT_DEVELOP_MENU_STR = Rgb(242, 255, 62);
  static constexpr int COLOR_SELECT_DEVELOP_MENU_STR_BORDER = Rgb(175, 103, 4);
  // Menu colours come in pairs of text and its border, with a second pair for the selected entry.
  // Change a pair together, as the two have to contrast.
  static constexpr int COLOR_MENU_STR = Rgb(72, 31, 255);
  static constexpr int COLOR_MENU_STR_BORDER = Rgb(175, 207, 255);
  static constexpr int COLOR_SELECT_MENU_STR = Rgb(255, 255, 255);
  static constexpr int COLOR_SELECT_MENU_STR_BORDER = Rgb(53, 185, 201);
  // The same white as COLOR_SELECT_MENU_STR; the borders tell the two apart.
  static constexpr int COLOR_MEETING_MENU_STR = Rgb(255, 255, 255);
  static constexpr int COLOR_MEETING_MENU_STR_BORDER = Rgb(0, 67, 87);
  static constexpr int COLOR_SELECT_MEETING_MENU_STR = Rgb(255, 230, 97);
  static constexpr int COLOR_SELECT_MEETING_MENU_STR_BORDER = Rgb(64, 45, 5);
  // One step of blue away from DEF_CHARA_SHADOW_COLOR, 92 against 91, so the two are not
  // interchangeable in a comparison.
  static constexpr int COLOR_SYSTEM_MENU_STR = Rgb(28, 58, 92);
  static constexpr int COLOR_SYSTEM_MENU_STR_BORDER = Rgb(240, 248, 255);
  // Refers to the shared colour and follows its changes. That colour must stay declared above this
  // line.
  static constexpr int COLOR_SELECT_SYSTEM_MENU_STR = DEF_COLOR_DARK_BROWN;
  static constexpr int COLOR_SELECT_SYSTEM_MENU_STR_BORDER = Rgb(252, 242, 210);

  // Windows
  static constexpr int WINDOW_BORDER_COLOR1 = Rgb(42, 92, 67);
  static constexpr int WINDOW_BORDER_COLOR2 = Rgb(106, 217, 202);
  // The news window has its own pair; its outer colour differs from that of the other window
  // mainly in blue, 90 against 67.
  static constexpr int NEWS_WINDOW_BORDER_COLOR1 = Rgb(42, 91, 90);
  static constexpr int NEWS_WINDOW_BORDER_COLOR2 = Rgb(107, 177, 215);

  // The schemes of the information bar: red, green and blue at both ends of its ramp, and its border
  static constexpr int INFO_BAR_COLOR_BLUE = 0, INFO_BAR_COLOR_YELLOW = 1, INFO_BAR_COLOR_ORANGE = 2,
                       INFO_BAR_COLOR_GREEN = 3, INFO_BAR_COLOR_BLUE2 = 4, INFO_BAR_COLOR_ORANGE2 = 5,
                       INFO_BAR_COLOR_ORANGE3 = 6, INFO_BAR_COLOR_GREEN2 = 7, INFO_BAR_COLOR_BLUE3 = 8,
                       INFO_BAR_COLOR_YELLOW2 = 9, INFO_BAR_COLOR_ORANGE4 = 10, INFO_BAR_COLOR_BLUE4 = 11,
                       INFO_BAR_COLOR_ORANGE5 = 12, INFO_BAR_COLOR_PURPLE = 13;
  // Indexed by INFO_BAR_COLOR_*. The channels stay separate so that a ramp can be worked out for
  // each. A new scheme needs a constant, an entry here and in both tables below, and a larger size
  // in all three. If the size grows without an entry, the compiler accepts it and fills in zeros,
  // which is black.
  static constexpr std::array<std::array<int, 3>, 14> DEF_GRADATION_START_COLORS{{{58, 145, 224},
                                                                                  {253, 254, 86},
                                                                                  {255, 180, 84},
                                                                                  {177, 249, 99},
                                                                                  {65, 178, 255},
                                                                                  {255, 182, 36},
                                                                                  {255, 199, 121},
                                                                                  {177, 249, 99},
                                                                                  {84, 155, 255},
                                                                                  {255, 227, 121},
                                                                                  {255, 158, 82},
                                                                                  {53, 116, 166},
                                                                                  {255, 158, 82},
                                                                                  {180, 101, 255}}};
  // Scheme 0 falls from 58, 145, 224 to 18, 106, 186, so it gets darker by about 40 in each
  // channel. Schemes 4 and 5 run the other way and get lighter. Schemes 3 and 7 are equal in all
  // three tables, while 10 and 12 share just their start.
  static constexpr std::array<std::array<int, 3>, 14> DEF_GRADATION_END_COLORS{{{18, 106, 186},
                                                                                {234, 230, 26},
                                                                                {255, 159, 50},
                                                                                {136, 237, 30},
                                                                                {186, 238, 255},
                                                                                {255, 228, 163},
                                                                                {255, 145, 20},
                                                                                {136, 237, 30},
                                                                                {0, 115, 248},
                                                                                {255, 195, 20},
                                                                                {222, 109, 33},
                                                                                {21, 93, 146},
                                                                                {245, 122, 27},
                                                                                {167, 79, 255}}};
  // Packed colours, ready for drawing, unlike the triples above. There are five to a row, so
  // scheme 7 is the third in the second row. A missing entry would be 0, which has no alpha
  // either.
  static constexpr std::array<int, 14> DEF_INFO_BAR_BORDER_COLORS{
      Rgb(33, 88, 110), Rgb(112, 99, 30), Rgb(124, 95, 55), Rgb(92, 136, 36), Rgb(3, 173, 245),
      Rgb(124, 95, 55), Rgb(73, 56, 51),  Rgb(92, 136, 36), Rgb(41, 63, 71),  Rgb(74, 60, 49),
      Rgb(33, 89, 107), Rgb(34, 89, 107), Rgb(112, 48, 27), Rgb(124, 93, 48)};

  // The styles of the rounded box: outer line, inner line and fill, and the sheet of its corners
  static constexpr std::array<std::array<int, 3>, 4> BOX_COLORS{{
      {Rgb(84, 150, 195), Rgb(191, 216, 234), Rgb(253, 254, 250)},
      {Rgb(29, 109, 138), Rgb(126, 202, 229), Rgb(27, 108, 140)},
      {Rgb(48, 150, 184), Rgb(152, 229, 255), Rgb(255, 255, 255)},
      {Rgb(0, 0, 0), Rgb(0, 0, 0), Rgb(0, 0, 0)},
  }};
  // Runs parallel to BOX_COLORS, with the style as index. Style 3 has -1 for no sheet, so check
  // for that before using the value as an index. 0 is a real sheet and must not be taken for
  // "none".
  static constexpr std::array<int, 4> BOX_CONNER_SEBS{0, 25, 26, -1};
};
