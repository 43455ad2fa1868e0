/*
 * Builds mailto links, opens them in the device's mail program or in a web view inside the game,
 * and composes the mail that reports another player. A report starts with a question; on OK, the
 * names, the user id and the time are put into the content, which is escaped with the title and
 * becomes part of one link. No state is kept between calls.
 */
#include "game/platform/VtMailSender.h"

#include "core/text/Without.h"
#include "core/time/VtTimeSystem.h"
#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "engine/device/Services.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/MessageBoxAnswers.h"

// Works byte by byte, so a character of several bytes gives several escapes: é is C3 A9 in UTF-8
// and becomes %C3%A9.
std::string VtMailSender::GetEscapeURL(const Text& text) {
    std::string escaped;
    for (const char c : text) {
        const bool isPlain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' ||
                             c == '_' || c == '.';
        if (isPlain) {
            escaped += c;
        } else {
            constexpr char digits[] = "0123456789ABCDEF";
            // The cast makes the byte unsigned; where char is signed, a byte above 127 would
            // otherwise give a negative index. A space is 0x20, so it becomes %20.
            escaped += {'%', digits[uint8_t(c) >> 4], digits[uint8_t(c) & 15]};
        }
    }
    return escaped;
}

std::string VtMailSender::GetMailToFormat(const std::string& mailTo, const Text& title, const Text& content) {
    return Format("mailto:{0}?subject={1}&body={2}", mailTo, GetEscapeURL(title), GetEscapeURL(content));
}

void VtMailSender::SendMail(const std::string& mailTo, const std::string& subject, const std::string& body) {
    SendMail(Format("mailto:{0}?subject={1}&body={2}", mailTo, subject, body));
}

void VtMailSender::SendMail(const std::string& url) {
    // Cuts out the recipient for the message box: mailto:help?subject=x gives help. Without a
    // question mark, find returns npos and substr keeps the whole link.
    const std::string address = Without(url.substr(0, url.find('?')), "mailto:");
    Device::Get().OpenLink(
        url, [address] { VtString::MsgBoxOk(VtString::Get(Ref_UIString::Dsc_Mail_NoProgram), {}, address); });
}

void VtMailSender::SendMailWithCallback(const std::string& mailTo, const std::string& subject, const std::string& body,
                                        const Closed& callback) {
    SendMailWithCallback(Format("mailto:{0}?subject={1}&body={2}", mailTo, subject, body), callback);
}

void VtMailSender::SendMailWithCallback(const std::string& url, const Closed& callback) {
    Services::Get().views->ShowInAppWebView(url, callback);
}

// Returns the player's user id on the platform.
static std::string GetMyUserId() {
    const VtPlatformMgr* platform = VtPlatformMgr::Get();
    if (!platform) return "";
    if (platform->IsIdpOrrin2()) return std::to_string(platform->OrrinUserId());
    if (platform->IsIdpSIWA()) return std::to_string(platform->SIWAUserId());
    return platform->IsIdpDevice() ? std::to_string(platform->DeviceUserId()) : "";
}

void VtUserReporter::AskToReport(const Text& userNick) {
    // Copies the name, because the answer may come after this function has returned. The player's
    // own data is read only then.
    const auto report = [userNick] {
        if (const CDUser* me = CDUser::Mine()) SendUserReport(userNick, me->Profile->NickName(), GetMyUserId());
    };
    VtString::MsgBox(Ref_MessageBox::User_Report_Ask, OnOkYes(report), userNick);
}

void VtUserReporter::SendUserReport(const std::string& userNick, const std::string& myNick,
                                    const std::string& myUserId) {
    VtMailSender::SendMail(VtMailSender::GetMailToFormat(VtString::Get(Ref_GameString::User_Report_MailAddress),
                                                         VtString::Get(Ref_GameString::User_Report_Title),
                                                         GetContent(userNick, myNick, myUserId)));
}

std::string VtUserReporter::GetContent(const std::string& userNick, const std::string& myNick,
                                       const std::string& myUserId) {
    const Date now = VtTimeSystem::UtcNow();
    const std::string time = VtUtil::GetTimeToString(now) + now.Format(":ss");  // with seconds, for a search in logs
    std::string content = VtString::Get(Ref_GameString::User_Report_Content, myNick, myUserId, userNick, time) + "\n";
    // The text marks a line break with a slash and an n. The inserted line feed can't form a new
    // pair, so the loop ends.
    for (size_t at; (at = content.find("/n")) != std::string::npos;) content.replace(at, 2, "\n");
    return content;
}
