#pragma once
#include "core/utilities/TextArguments.h"

// What several pages ask for in the same way.
namespace Mokura::Web::PageRequests {

void OpenOutside(const std::string& address);  // in the user's browser or mail program
void OpenMail(const TextArguments& sent);
// Of the message "openurl"; whether it is a marker's page, which belongs into the app.
std::string WebAddress(const std::string& sent);
bool IsMarkerPage(const std::string& address);
std::string WithArgument(const std::string& address, const std::string& argument);

void DownloadAndShare(const TextArguments& sent);  // the file at the address "path"
void AdjustQuality(const TextArguments& sent);
// Pages below "<home>/enterprise" offer the markers of one customer, who ends the address.
bool TakeEnterprise(std::string address, const std::string& home);
void TakeScanLink(const TextArguments& sent, int type);  // of the message "scanaccess"
void OpenEndpoints();                                    // the developers' screen

}  // namespace Mokura::Web::PageRequests
