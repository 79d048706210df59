// Road, ground and all that stands on it. They fill the screen, so that the corners do all the work they can: a pixel
// only multiplies its picture with the light, shaded or not, and adds the haze.
uniform mat4 viewProjection;
uniform mat4 world;
uniform float _VegetationIndirectLightFadeStart, _VegetationIndirectLightFadeDistance;
uniform float _UltraLowTreesLODFadeStart, _UltraLowTreesLODFadeDistance;
uniform float _TerrainFullDetailFadeStart, _TerrainFullDetailFadeDistance;
uniform float _TerrainMediumDetailFadeStart, _TerrainMediumDetailFadeDistance;
uniform vec4 _LodColorGround, _LodColorVertical;
in vec4 vertex;
in vec3 normal;
in vec2 uv0;
in vec4 colour;
out vec3 uv;  // z: how much of a finer grain shows
out vec3 shaded;
out vec3 haze;
#ifdef SHADOWS
out vec3 sunlit;
out vec4 shadowPlace;
#endif

const float kPictureBrightness = 0.9;

void main() {
  vec3 place = (world * vec4(vertex.xyz, 1.0)).xyz;
  vec3 up = normalize(mat3(world) * normal);
  vec3 toEye = _CameraPosition.xyz - place;
  float distance = length(toEye);
  toEye /= max(distance, 0.001);
#ifdef SHADOWS
  shadowPlace = ShadowPlace(place, up, distance);  // shadows stand still
#endif
#ifdef SWAYS
  // What has no picture keeps its place in the picture for how far it sways and how far it flutters.
  vec2 loose = uv0.x < 0.1 ? uv0 * 250.0 : vec2(0.0);
  loose *= 1.0 - Faded(distance, _UltraLowTreesLODFadeStart, _UltraLowTreesLODFadeDistance);
  float beat = _Time * 7.0 + dot(place.xz, vec2(0.12, 0.1));
  place += kWind * (loose.x * Gust(place)) + vec3(0.7, 0.3, -0.65) * (loose.y * (sin(beat) + 0.4 * sin(beat * 1.9)));
#endif
  gl_Position = viewProjection * vec4(place, 1.0);
  uv = vec3(uv0, 1.0 - Faded(distance, _TerrainFullDetailFadeStart, _TerrainFullDetailFadeDistance));

  vec3 paint = colour.rgb;
#ifdef TERRAIN
  vec4 far = mix(_LodColorVertical, _LodColorGround, smoothstep(0.7, 0.86, up.y));
  paint = mix(paint, far.rgb * kPictureBrightness, 0.4 * far.a * Faded(distance, _TerrainMediumDetailFadeStart, _TerrainMediumDetailFadeDistance));
#endif
  float turned = 1.0 - max(dot(up, toEye), 0.0);
  turned *= turned;
  vec3 light = AmbientLight(up, 1.0 - Faded(distance, _VegetationIndirectLightFadeStart, _VegetationIndirectLightFadeDistance)) +
               _AmbientColor.rgb * (turned * turned * 0.175 * (1.0 + up.y));
#ifdef FLOODLIT
  light += vec3(0.13, 0.09, 0.04);  // packed dirt stays bright in the shade
  // Faces that rise towards the rider catch more of it: ramps and bumps show as they do under a low sun.
  light += kLampLight * (_NightLight * (0.6 + 1.3 * clamp(dot(up.xz, toEye.xz), -0.3, 0.4)));
#endif
  vec3 dark = paint * light, bright = dark + paint * _SunColor.rgb * max(dot(up, _SunDirection.xyz), 0.0);
  float fog = FogAmount(distance);
#ifdef FLOODLIT
  fog *= 1.0 - 0.4 * _NightLight;
#endif
  haze = HorizonColor(-toEye) * fog;
#ifdef NIGHT_LIGHTS
  // Windows and lamps: the less alpha a colour has, the more it shines by itself.
  float shines = (1.0 - colour.a) * _NightLight;
  dark = mix(dark, vec3(1.2, 0.92, 0.54), shines);
  bright = mix(bright, vec3(1.2, 0.92, 0.54), shines);
#endif
  bright *= Exposure(bright * kPictureBrightness) * (1.0 - fog);
#ifdef SHADOWS
  shaded = dark * (Exposure(dark * kPictureBrightness) * (1.0 - fog));
  sunlit = bright;
#else
  shaded = bright;
#endif
}
