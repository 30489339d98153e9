/*
 * Asks the player, in Japanese or English, whether to repeat a request that got no connection. The
 * answer is true for BUTTON_YES alone, so whatever else Show returns counts as giving up.
 */
#include "framework/service/client/RetryDialog.h"

#include "framework/app/dialogs/Dialog.h"
#include "framework/language/Language.h"
#include "framework/runtime/Config.h"

namespace {

struct RetryWords {
  const char *title, *noNetwork, *noAnswer, *advice, *again, *stop;
};
constexpr RetryWords JAPANESE_WORDS = {"接続確認",
                                       "ネットワークが検出されませんでした。\n",
                                       "ネットワーク接続に失敗しました。\n",
                                       "電波が無いか、通信が許可されていない可能性があります。",
                                       "再接続",
                                       "中止"};
constexpr RetryWords ENGLISH_WORDS = {
    "Connection",
    "Network was not detected. \n",
    "Failure to network connection. \n",
    "Or radio waves do not, there is a possibility that the communication is not permitted.",
    "Retry",
    "Cancel"};

}  // namespace

bool service::AskRetry(Trouble trouble) {
  const RetryWords& words = Language::Japanese() ? JAPANESE_WORDS : ENGLISH_WORDS;
  // With GUI_DIALOG the dialog is of the error type and gets no button texts here; otherwise it is
  // a yes/no question.
  Dialog dialog(Config::GUI_DIALOG ? Dialog::DIALOG_ERROR : Dialog::DIALOG_YESNO, words.title);
  // The first sentence depends on the trouble and ends with a line break, so the shared advice
  // starts a new line.
  dialog.SetText(std::string(trouble == Trouble::NoNetwork ? words.noNetwork : words.noAnswer) + words.advice);
  if (!Config::GUI_DIALOG) dialog.SetButtons({words.again, words.stop});
  return dialog.Show() == Dialog::BUTTON_YES;
}
