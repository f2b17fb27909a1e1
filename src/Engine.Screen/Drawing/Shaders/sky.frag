#include frame.glsl

in vec2 vAt;
uniform vec4 uAhead;  // the way through the picture's middle, to its right and to its top
uniform vec4 uRight;
uniform vec4 uUp;
out vec4 oColour;

void main()
{
    vec3 d = normalize(uAhead.xyz + uRight.xyz * vAt.x + uUp.xyz * vAt.y);
    float high = max(d.y, 0.0);
    vec3 c = skyTowards(high);
    c = mix(vec3(dot(c, vec3(0.33))), c, 1.25) * (1.0 - 0.25 * min(high * 1.6, 1.0));
    float toSun = max(dot(d, uToSun.xyz), 0.0);
    float near = toSun * toSun;
    near *= near;
    c += uSun.rgb * (near * 0.10 + near * near * near * near * 0.14);

    vec2 at = d.xz / (d.y + 0.12);
    if (uHorizon.w > 0.0)
    {
        // A star is the one bright texel of a stretched noise.
        vec2 grid = at * 70.0;
        vec4 r = texture(uNoise, (floor(grid) + 0.5) / 256.0);
        float star = smoothstep(0.34, 0.0, length(fract(grid) - 0.25 - r.gb * 0.5)) * smoothstep(0.955, 1.0, r.a);
        c += vec3(0.8, 0.9, 1.0) * (star * uHorizon.w * high * (0.4 + r.r));
    }
    c += uSun.rgb * (smoothstep(0.99955, 0.9997, toSun) * mix(6.0, 1.5, step(0.01, uHorizon.w)));

    // Two sheets of cloud; their edges are thin and let the sun through.
    vec2 drift = uEye.w * uWind.xy * 0.0006;
    float soft = texture(uNoise, at * 0.06 + drift).r * 0.62 + texture(uNoise, at * 0.19 + drift * 1.7).g * 0.28 + texture(uNoise, at * 0.6 - drift).g * 0.1;
    float cover = smoothstep(1.0 - uZenith.w, 1.0 - uZenith.w + 0.32, soft + 0.17) * smoothstep(0.0, 0.22, d.y);
    float thick = smoothstep(0.0, 1.0, cover);
    vec3 cloud = uSun.rgb * (0.62 + near * 0.9) * (1.0 - thick * 0.28) + uAbove.rgb * 0.55;
    c = mix(c, cloud, cover * 0.9);

    // The air near the horizon is that of the fog on the land.
    float air = exp2(-high * 14.0) * clamp(uFog.w * 900.0, 0.0, 1.0);
    air = max(air, uFogShape.w > 0.0 ? 1.0 : 0.0);
    c = mix(c, uFog.rgb + uSun.rgb * near * 0.22, air);
    oColour = finish(c);
}
