// Opens a mail that the game has filled in. The player sends it with the device's mail program.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Callback.h"

struct PzResult;

class VtMailSender {
public:
    using Closed = Callback<const PzResult&, const std::string&>;

    // Escapes a text for use in a URL.
    static std::string GetEscapeURL(const Text& text);
    static std::string GetMailToFormat(const std::string& mailTo, const Text& title, const Text& content);

    // Opens a mail in the device's mail program. The texts must be escaped already.
    static void SendMail(const std::string& mailTo, const std::string& subject, const std::string& body);
    static void SendMail(const std::string& url);
    // Opens the mail in a web view inside the game, and calls back when the player has closed the view.
    static void SendMailWithCallback(const std::string& mailTo, const std::string& subject, const std::string& body,
                                     const Closed& callback);
    static void SendMailWithCallback(const std::string& url, const Closed& callback);
};

// Reports another player to customer support, by mail.
class VtUserReporter {
public:
    // Asks the player to confirm, and then opens a mail that contains the report.
    static void AskToReport(const Text& userNick);
    static void SendUserReport(const std::string& userNick, const std::string& myNick, const std::string& myUserId);
    static std::string GetContent(const std::string& userNick, const std::string& myNick, const std::string& myUserId);
};
