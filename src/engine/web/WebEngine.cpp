/*
 * Places the web views in each frame and stands in for what a browser would know: served pages,
 * the app's page files and the user agent. Served and PageFile cut off the query and the fragment,
 * so `a.html?x=1` finds `a.html`. Safe browsing merely notes the address and the callback, which
 * CloseSafeBrowsing posts.
 */
#include "engine/web/WebEngine.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/Logger.h"
#include "engine/net/Http.h"
#include "engine/scene/App.h"
#include "engine/web/HeadlessWebPage.h"
#include "engine/web/WebMessage.h"
#include "engine/web/WebView.h"

namespace Engine {

WebEngine::WebEngine(App& app) : app_(app) {
  // The layout is done by then.
  frame_ = app.On(Phase::Drawing, [this] {
    bool isAnyShown = std::any_of(views_.begin(), views_.end(), [](auto* view) { return view->IsShown(); });
    bool stepAside = isAnyShown && HasSomethingAbove && HasSomethingAbove();
    // Goes over a copy, so that the loop holds when placing a view changes the list.
    for (WebView* view : std::vector(views_)) view->Place(app_.Time().RealDelta(), stepAside);
  });
}

WebEngine::~WebEngine() = default;

std::unique_ptr<WebPage> WebEngine::MakePage(WebPageListener& listener) {
  return std::make_unique<HeadlessWebPage>(app_, *this, listener);
}

std::string WebEngine::DefaultUserAgent() const { return "Mozilla/5.0 (headless; no layout, no network)"; }

const std::string* WebEngine::Served(const std::string& address) const {
  auto found = served_.find(address.substr(0, address.find_first_of("?#")));
  return found == served_.end() ? nullptr : &found->second;
}

std::string WebEngine::PageFile(const std::string& address) const {
  constexpr std::string_view scheme = "file://";
  if (pagesFolder.empty() || !address.starts_with(scheme)) return "";
  std::error_code error;
  std::string path = address.substr(scheme.size(), address.find_first_of("?#") - scheme.size());
  // Links and `..` are resolved before the comparison. With the folder /app/pages, the path
  // /app/pages/a/../b.html becomes /app/pages/b.html and is accepted, while /app/pages/../x is
  // `../x` from there and gives an empty result.
  auto file = std::filesystem::weakly_canonical(UrlDecode(path), error);
  auto relative = file.lexically_relative(PageFolder());
  return relative.empty() || *relative.begin() == ".." ? "" : file.string();
}

std::string WebEngine::PageFolder() const {
  std::error_code error;
  std::string folder = std::filesystem::weakly_canonical(pagesFolder, error).string();
  // Without the slash at its end, a path that begins with one can be put behind it.
  return folder.ends_with('/') ? folder.substr(0, folder.size() - 1) : folder;
}

void WebEngine::OpenSafeBrowsing(const std::string& address, std::function<void()> closed) {
  Logger::Info("there is no window for a safe browsing view");
  safeBrowsingAddress_ = address;
  safeBrowsingClosed_ = std::move(closed);
}

void WebEngine::CloseSafeBrowsing() {
  safeBrowsingAddress_.clear();
  // Taken out first, so a second close posts nothing.
  if (auto closed = std::exchange(safeBrowsingClosed_, nullptr)) app_.GetMainThread()->Post(closed);
}

}  // namespace Engine
