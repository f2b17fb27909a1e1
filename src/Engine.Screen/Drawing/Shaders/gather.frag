// Puts the full picture together: from a frame's samples, each time taken with the eye moved by a part of a pixel, and from
// the full picture before it, in which all is looked up where it was then.
uniform usampler2D uSamples;
uniform sampler2D uBefore;
noperspective in vec2 vSample;
flat in vec4 hFull;
flat in vec4 hScale;
flat in float hGrain;
out vec4 oColour;

const float PART = 1.0 / 255.0;

vec3 unpacked(uint c)
{
    return vec3(uvec3(c, c >> 8u, c >> 16u) & 255u) * PART;
}

void main()
{
    vec2 p = floor(clamp(vSample, vec2(0.0), hScale.xy));
    uvec4 known = texelFetch(uSamples, ivec2(p), 0);
    vec3 own = unpacked(known.x);
    float calm = float(known.x >> 24u) * PART;

    vec2 way = vec2(uvec2(known.w, known.w >> 16u) & 65535u) * (1.0 / 32767.0) - 32768.0 / 32767.0;
    vec2 was = gl_FragCoord.xy + way * abs(way) * hFull.xy;
    vec2 part = fract(was - 0.5);
    vec2 there = was * hFull.zw;
    vec3 before = textureLod(uBefore, there, 0.0).rgb;
    before = clamp(before, unpacked(known.y), unpacked(known.z));

    // The nearer a sample lies to this pixel, the more it tells about it; the more the picture before is blurred by being
    // moved, the less that tells.
    vec2 apart = (vSample - p - 0.5) * hScale.zw;
    float blur = dot(part, 1.0 - part);
    float tells = (0.10 + 1.5 * blur * max(calm, 0.1)) * exp2(-1.5 * dot(apart, apart)) + 0.02;
    tells = there == clamp(there, vec2(0.0), vec2(1.0)) ? tells : 1.0;
    // Else small differences would be rounded away each time, and what was there would never quite go.
    float grain = fract(52.9829189 * fract(dot(gl_FragCoord.xy + hGrain, vec2(0.06711056, 0.00583715)))) - 0.5;
    oColour = vec4(mix(before, own, tells) + grain * PART, 1.0);
}
