#include "web/WebInterface.h"
