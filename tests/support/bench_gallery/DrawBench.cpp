// bench_gallery FOLDER WIDTH HEIGHT: draws the bench with each of its tools to FOLDER.
#include <cstdio>
#include <cstdlib>

#include "devtools/bench/BenchDriver.h"
#include "engine/storage/Files.h"
#include "ui/popups/WidgetProxy.h"

int main(int count, char** arguments) {
  using namespace Mokura;
  using namespace Mokura::DevTools;
  if (count < 4) return std::fprintf(stderr, "usage: bench_gallery FOLDER WIDTH HEIGHT\n"), 2;
  BenchDriver driver(true, std::atoi(arguments[2]), std::atoi(arguments[3]));
  for (const BenchTool& tool : driver.bench->tools) {
    // One driver serves all the tools, so a popup left by the previous tool has to go before the
    // next picture.
    WidgetProxy::Root().HidePopupMok();
    driver.Choose(tool.name);
    driver.Click({-1.5f, 0.5f, 0.4f});
    driver.app.Run(1);
    auto file = EncodePng(driver.app.Service<Engine::Graphics>().ReadScreen());
    // Each picture bears its tool's name; the first one that can't be written ends the run with 1.
    if (!Engine::Files::Write(std::string(arguments[1]) + "/" + tool.name + ".png", file)) return 1;
  }
}
