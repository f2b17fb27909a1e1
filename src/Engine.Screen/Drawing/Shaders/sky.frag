#include frame.glsl

in vec2 vAt;
uniform vec4 uAhead;  // the way through the picture's middle, to its right and to its top
uniform vec4 uRight;
uniform vec4 uUp;
out vec4 oColour;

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

void main()
{
    vec3 d = normalize(uAhead.xyz + uRight.xyz * vAt.x + uUp.xyz * vAt.y);
    float high = max(d.y, 0.0);
    vec3 sun = uSun.rgb * uWind.z;
    vec3 c = skyTowards(high);
    c = mix(vec3(dot(c, vec3(0.33))), c, 1.25) * (1.0 - 0.25 * min(high * 1.6, 1.0));
    float toSun = max(dot(d, uToSun.xyz), 0.0);
    float near = toSun * toSun;
    near *= near;
    c += sun * (near * 0.10 + near * near * near * near * 0.14);

    vec2 at = d.xz / (d.y + 0.12);
    if (uHorizon.w > 0.0)
    {
        // A star is the one bright texel of a stretched noise.
        vec2 grid = d.xz / (1.0 + high) * 256.0;
        vec4 r = textureLod(uNoise, (floor(grid) + 0.5) / 256.0, 0.0);
        float size = r.r * r.r;
        float star = smoothstep(0.17 + 0.16 * size, 0.0, length(fract(grid) - 0.25 - r.gb * 0.5)) * smoothstep(0.95, 1.0, r.a);
        c += vec3(0.8, 0.9, 1.0) * (star * uHorizon.w * high * (0.3 + 2.2 * size));
    }
    if (uWind.w > 0.0)
        c += northernLights(d) * (uWind.w * 0.055);
    c += sun * (smoothstep(0.99955, 0.9997, toSun) * mix(6.0, 1.5, step(0.01, uHorizon.w)));

    // Heaps of cloud, bright towards the sun and grey below; their edges are thin and let it through.
    vec2 drift = uEye.w * vec2(0.0015, 0.0007);
    vec2 heap = at * 0.075 + drift;
    vec4 fine = texture(uNoise, at * 0.31 + drift * 1.7);
    float crumbs = fine.g * 0.22 + fine.b * 0.10 + texture(uNoise, at * 0.9 - drift).b * 0.05;
    float soft = texture(uNoise, heap).r * 0.63 + crumbs;
    float beyond = texture(uNoise, heap + uToSun.xz * 0.022).r * 0.63 + crumbs;
    float edge = 1.0 - uZenith.w * 0.9;
    float cover = smoothstep(edge - 0.16, edge + 0.04, soft) * smoothstep(0.02, 0.2, d.y);
    float lit = clamp(0.62 + (soft - beyond) * 3.2 - (soft - edge) * 1.1, 0.0, 1.0);
    vec3 cloud = sun * (0.36 + 0.52 * lit + near * 0.7) + uAbove.rgb * 0.55;
    c = mix(c, cloud, cover * 0.92);

    // The air near the horizon is that of the fog on the land.
    float air = exp2(-high * 14.0) * clamp(uFog.w * 900.0, 0.0, 1.0);
    air = max(air, uFogShape.w > 0.0 ? 1.0 : 0.0);
    c = mix(c, uFog.rgb + sun * near * 0.22, air);
    oColour = finish(c);
}
