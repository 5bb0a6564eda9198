// For tests with sanitizers: libraries stay loaded to the end. What one keeps would else be reported as a
// leak of an unknown module now and then, which leaks.txt can't name.
extern "C" int dlclose(void*) { return 0; }
