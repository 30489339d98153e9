#pragma once

#include <string>
#include <string_view>

#include "base/Array.h"

class Mail;
class MailData;
class MailWordData;

// What a mail says, in the player's language.

/// Its row of the mail table; null for a friend's mail.
MailData* GetMailRow(const Mail& mail);
std::string GetMailSubject(const Mail& mail);
std::string GetMailSender(const Mail& mail);
/// The body, cut to the width of the message window. A fan letter draws the staff member that it names.
Array<std::string> CreateMailLines(const Mail& mail);
/// A word of a new mail, as its sender sees it.
Array<std::string> CreatePreviewLines(const MailWordData& word, int friendId, int rank);
/// Cuts a paragraph at spaces into lines of that width; a longer word is cut where the line ends.
Array<std::string> CreateEnTexts(std::string_view paragraph);
