// How far things lie from the sun.
#ifdef VERTEX
void main() { gl_Position = fromWorld * (model * vec4(position, 1)); }
#else
void main() { result = vec4(0); }
#endif
