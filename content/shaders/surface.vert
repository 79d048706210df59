// Light is worked out at the corners; pixels only add pictures and shadows.
uniform mat4 viewProjection;
#ifdef SKINNED
uniform mat3x4 bones[64];
in vec4 blendIndices;
in vec4 blendWeights;
#else
uniform mat4 world;
#endif
#ifdef INSTANCED
in vec4 uv2;  // of this copy: its pose in three rows,
in vec4 uv3;
in vec4 uv4;
in vec4 uv5;  // its colour,
in vec4 uv6;  // and the normal that it is lit by
#endif
uniform vec4 _SurfaceColor;
uniform vec4 _UVOffset;
uniform float _Roughness;

#ifdef WIND_DEFORM
uniform sampler2D _WindMask;
uniform vec4 _WindDirection;
uniform float _WindSpeed, _WindFrequency, _WindAmplitude, _WindPhase;
#endif
#ifdef GHOST
uniform float _Opacity;
#endif
#ifdef FLAPS
uniform float _Amount;
#endif
in vec4 vertex;
in vec3 normal;
in vec2 uv0;
in vec4 colour;

out vec2 uv;
out vec4 tint;
out vec3 skyLight;
out vec3 sunLight;
out vec4 fog;
#ifdef GLOSSY
out vec3 outwards;
out vec3 eyewards;
#endif
#ifdef SHADOWS
out vec4 shadowPlace;
#endif

void main() {
#ifdef SKINNED
  mat3x4 bone = bones[int(blendIndices.x)] * blendWeights.x + bones[int(blendIndices.y)] * blendWeights.y +
                bones[int(blendIndices.z)] * blendWeights.z + bones[int(blendIndices.w)] * blendWeights.w;
  vec3 place = vec4(vertex.xyz, 1.0) * bone;
  vec3 up = normalize(vec4(normal, 0.0) * bone);
#elif defined(INSTANCED)
  mat3x4 copy = mat3x4(uv2, uv3, uv4);
  vec3 place = (world * vec4(vec4(vertex.xyz, 1.0) * copy, 1.0)).xyz;
  vec3 up = normalize(mat3(world) * mix(vec4(normal, 0.0) * copy, uv6.xyz, uv6.w));
#else
  vec3 place = (world * vec4(vertex.xyz, 1.0)).xyz;
  vec3 up = normalize(mat3(world) * normal);
#endif
#ifdef FLAPS
  // Ripples run down a shirt, strongest at the back, where it is out of the wind.
  float ripple = sin(_Time * 38.0 + vertex.y * 34.0 + sin(vertex.x * 19.0 + _Time * 7.0) * 1.6);
  float loose = _Amount * (0.65 - 0.35 * normalize(normal).z);
  place += up * (0.004 + 0.007 * ripple) * loose;
  up = normalize(up + vec3(0.0, 0.45 * ripple * loose, 0.0));
#endif
#ifdef WIND_DEFORM
  // Waves run from where it is held to where it is free, and their slopes catch the light.
  float free = textureLod(_WindMask, uv0, 0.0).r;
  float wave = _Time * _WindSpeed * 3.0 - (free * 6.0 + uv0.y) * _WindFrequency + _WindPhase;
  place += _WindDirection.xyz * (free * _WindAmplitude * sin(wave));
  up = normalize(up + vec3(0.0, 0.6 + 0.8 * free * cos(wave), 0.0));
#endif
  gl_Position = viewProjection * vec4(place, 1.0);
  uv = uv0 + _UVOffset.xy;
  tint = colour * _SurfaceColor;
#ifdef INSTANCED
  tint *= uv5;
#endif

  vec3 toEye = _CameraPosition.xyz - place;
  float distance = length(toEye);
  toEye /= max(distance, 0.001);
#ifdef UNIFORM_SHADOW
  fog = vec4(_FogColor.rgb, max(distance - _FogStartDistance, 0.0) * _FogExponent * _FogColor.a);  // riders are near
#else
  fog = vec4(HorizonColor(-toEye), FogAmount(distance));
#endif
#ifdef GHOST
  // Clearer at the outline than in the middle, and solid once he hides nothing of the road. A half-faded one is no
  // more than a hint: he may stand between the camera and the player. Instead of haze he has a bright edge.
  float outline = 1.0 - abs(dot(up, toEye)), far = smoothstep(6.0, 16.0, distance);
  tint.a *= _Opacity * _Opacity * mix(0.6 + 0.4 * outline, 1.0, far);
  fog = vec4(0.6, 0.92, 1.0, outline * outline * mix(0.45, 0.75, _NightLight) + 0.22 * _NightLight);
#endif
#ifdef GLOSSY
  outwards = up;
  eyewards = toEye;
#endif
#ifdef UNLIT
  skyLight = vec3(1.0);
  sunLight = vec3(0.0);
#else
  // A rim of sky where a surface turns away.
  float facing = max(dot(up, toEye), 0.0);
  float turned = (1.0 - facing) * (1.0 - facing), rim = turned * turned * 0.35 * (0.5 + 0.5 * up.y);
  skyLight = AmbientLight(up, 1.0) + _AmbientColor.rgb * rim;
#ifdef UNIFORM_SHADOW
  skyLight += (kLampLight + 0.12) * (_NightLight * (0.45 + 0.4 * facing));
#endif
  float sun = max(dot(up, _SunDirection.xyz), 0.0);
#if defined(GLOSSY) || defined(GHOST)
  sunLight = _SunColor.rgb * sun;
#else
  vec3 between = normalize(toEye + _SunDirection.xyz);
  float smoothness = 1.0 - _Roughness;
  float shine = pow(max(dot(up, between), 0.0), 8.0 + 90.0 * smoothness * smoothness) * smoothness * 1.5;
  sunLight = _SunColor.rgb * (sun + shine * step(0.001, sun));
#endif
#endif
#ifdef SHADOWS
  shadowPlace = ShadowPlace(place, up, distance);
#endif
}
