// What lies behind everything.

uniform sampler2D skyPicture;
in vec2 place;
out vec4 result;

void main() {
  vec4 near = clipToWorld * vec4(place, -1.0, 1.0), far = clipToWorld * vec4(place, 1.0, 1.0);
  vec3 direction = normalize(far.xyz / far.w - near.xyz / near.w);
#ifdef PICTURE
  vec2 uv = vec2(atan(direction.x, direction.z) / 6.2831853 + 0.5 - skyTop.w, asin(direction.y) / 3.1415927 + 0.5);
  vec3 color = textureLod(skyPicture, uv, 0.0).rgb;
#else
  vec3 color = SkyColor(direction);
  // Grain finer than a colour step, against bands.
  color += (GRAIN - 0.5) / 255.0;
#endif
  result = vec4(color, 1.0);
}
