#define HANDING
#include frame.glsl

in vec2 vAt;
uniform vec4 uAhead;  // the way through the picture's middle, to its right and to its top; w: how far along uToSun the picture lies, 0 if it never does
uniform vec4 uRight;
uniform vec4 uUp;
out vec4 oColour;

#ifdef AURORA
// Curtains of light that wander: the same winding lines at several heights, green at their foot and red above.
vec3 northernLights(vec3 d)
{
    vec3 c = vec3(0.0);
    float time = uEye.w * 0.0016;
    // Grain hides the steps between the heights.
    float grain = fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(0.0671, 0.00584))));
    for (int i = 0; i < 7; i++)
    {
        float up = (float(i) + grain) / 7.0;
        vec2 at = d.xz * (1.0 + 0.30 * up) / (d.y + 0.10);
        vec4 winding = texture(uNoise, at * vec2(0.021, 0.035) + vec2(time, -0.6 * time));
        float line = abs(fract(at.y * 0.24 + winding.r * 1.9 + 0.15 * winding.g) - 0.5);
        float rays = 0.35 + 0.9 * texture(uNoise, vec2(at.x * 0.16 + winding.g * 0.5 - time * 3.0, 0.3)).b;
        float glow = smoothstep(0.115, 0.0, line) * rays * smoothstep(0.28, 0.62, winding.a * 0.5 + winding.r * 0.6);
        c += glow * mix(vec3(0.05, 0.62, 0.30), vec3(0.30, 0.10, 0.42), up * up) * (1.0 - 0.62 * up);
    }
    return c * smoothstep(0.02, 0.22, d.y) * (1.0 - 0.55 * d.y);
}
#endif

void main()
{
    vec3 way = uAhead.xyz + uRight.xyz * vAt.x + uUp.xyz * vAt.y;
    vec3 d = normalize(way);
    float high = max(d.y, 0.0);
    vec3 glow = uSun.rgb * uWind.z;
#ifdef NIGHT
    // Clouds and the moon itself keep all of its light: see MoonInAir.
    vec3 sun = glow * (1.0 / 0.45);
    // A glow lies on the land, wider where the moon stands; above it is deep night.
    float moonwards = 0.5 + 0.5 * dot(d.xz, uToSun.xz) * inversesqrt(dot(d.xz, d.xz) * dot(uToSun.xz, uToSun.xz) + 0.0001);
    vec3 c = mix(uZenith.rgb, uHorizon.rgb * (0.45 + 0.75 * moonwards), exp2(-high * (9.0 - 4.0 * moonwards)));
#else
    vec3 sun = glow;
    vec3 c = skyTowards(high);
    c = mix(vec3(dot(c, vec3(0.33))), c, 1.25) * (1.0 - 0.25 * min(high * 1.6, 1.0));
#endif
    float toSun = max(dot(d, uToSun.xyz), 0.0);
    float near = toSun * toSun;
    near *= near;
    float close = near * near;
    close *= close * close;
    float closest = close * close;
    closest *= closest * closest;
#ifdef NIGHT
    c += glow * (near * 0.10) + sun * (close * 0.14 + closest * 0.80);
#else
    // The sun dazzles less and less with the angle to it (a measure of its square is `wide`). A glare with an edge would be a white ball.
    float wide = 1.0 - toSun;
    c += glow * (near * 0.10) + sun * (close * 0.14 + closest * 0.15 + 0.40 / (1.0 + wide * 1000.0) + 1.6 / (1.0 + wide * 33000.0));
#endif

    // Sun and moon are discs on the picture itself: as balls in the sky they would look like eggs at its edges.
    vec3 aside = way - uToSun.xyz * uAhead.w;
    float off = uAhead.w > 0.0 ? dot(aside, aside) : 1.0;

    vec2 at = d.xz / (d.y + 0.12);
#ifdef NIGHT
    // A star is the one bright texel of a stretched noise.
    vec2 grid = d.xz / (1.0 + high) * 256.0;
    vec4 r = textureLod(uNoise, (floor(grid) + 0.5) / 256.0, 0.0);
    float size = r.r * r.r;
    float star = smoothstep(0.13 + 0.12 * size, 0.0, length(fract(grid) - 0.25 - r.gb * 0.5)) * smoothstep(0.94, 1.0, r.a);
    // The band in which the far ones flow together, with dark clouds before it.
    vec4 dust = texture(uNoise, d.xz / (1.0 + high) * 0.9 + 0.2);
    float band = dot(d, vec3(0.52, 0.28, -0.81));
    band = exp(-band * band * 22.0) * smoothstep(0.25, 0.75, dust.r * 0.55 + dust.g * 0.45);
    vec3 lights = (vec3(0.8, 0.9, 1.0) * (star * (0.3 + 2.6 * size + 0.6 * band)) + vec3(0.030, 0.033, 0.046) * band) * (uHorizon.w * high);
    // The moon: grey seas on a white disc.
    float disc = off / (0.0185 * 0.0185);
    float inside = smoothstep(1.08, 0.88, disc);
    vec4 seas = textureLod(uNoise, vec2(aside.x * uToSun.z - aside.z * uToSun.x, aside.y) * 1.9 + 0.43, 0.0);
    vec3 moon = sun * (1.5 + 2.2 * smoothstep(0.40, 0.56, seas.g * 0.7 + seas.r * 0.3)) * (1.0 - 0.2 * disc);
#else
    c += sun * (smoothstep(0.00006, 0.00002, off) * 9.0);
#endif
    // Heaps of cloud, bright towards the sun and grey below; their edges are thin and let it through.
    vec2 drift = uEye.w * vec2(0.0015, 0.0007);
    vec2 heap = at * 0.075 + drift;
    vec4 fine = texture(uNoise, at * 0.31 + drift * 1.7);
    float crumbs = fine.g * 0.22 + fine.b * 0.10 + texture(uNoise, at * 0.9 - drift).b * 0.05;
    float soft = texture(uNoise, heap).r * 0.63 + crumbs;
    float beyond = texture(uNoise, heap + uToSun.xz * 0.022).r * 0.63 + crumbs;
    float edge = 1.0 - uZenith.w * 0.9;
    float cover = smoothstep(edge - 0.16, edge + 0.04, soft) * smoothstep(0.02, 0.2, d.y);
    // Where a heap is thick its base is dark.
    float lit = clamp(0.70 + (soft - beyond) * 4.6 - (soft - edge) * 2.6, 0.0, 1.0);
    vec3 cloud = sun * (0.05 + 0.60 * lit * lit + near * 0.08 + close * 0.4) + skyTowards(0.3) * 0.28;
#ifdef NIGHT
    cloud *= 0.26;
    c = mix(c + lights * (1.0 - cover), cloud, cover * 0.92);
    c = mix(c, moon, inside * (1.0 - 0.3 * cover));
#else
    c = mix(c, cloud, cover * 0.92);
#endif

    // The air near the horizon is that of the fog on the land.
    float air = exp2(-high * 14.0) * clamp(uFog.w * 900.0, 0.0, 1.0);
    air = max(air, uFogShape.w > 0.0 ? 1.0 : 0.0);
    c = mix(c, uFog.rgb + glow * near * 0.22, air);
    oColour = finish(c);
#ifdef AURORA
    // They are bright enough for eyes to tell their colours.
    vec3 curtains = 1.0 - exp(northernLights(d) * (uWind.w * -0.5 * (1.0 - cover) * (1.0 - air)));
    oColour.rgb += curtains * (1.0 - oColour.rgb);
#endif
}
