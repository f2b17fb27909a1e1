// Puts the full picture together: from a frame's samples, each time taken with the eye moved by a part of a pixel, and from
// the full picture before it, in which all is looked up where it was then. Its alpha tells how much each pixel has gathered:
// what has just come into sight is sharp sooner, and what stays is smoother.
uniform usampler2D uSamples;
uniform sampler2D uBefore;
noperspective in vec2 vSample;
flat in vec4 hFull;
flat in vec4 hScale;
flat in float hGrain;
layout(location = 0) out vec4 oKept;
layout(location = 1) out vec4 oShown;

const float PART = 1.0 / 255.0;

// What alpha counts for each sample that lay in a pixel's middle.
const float COUNTS = 32.0 * PART;

vec3 unpacked(uint c)
{
    return vec3(uvec3(c, c >> 8u, c >> 16u) & 255u) * PART;
}

void main()
{
    vec2 p = floor(clamp(vSample, vec2(0.0), hScale.xy));
    uvec4 known = texelFetch(uSamples, ivec2(p), 0);

    vec2 way = vec2(uvec2(known.w, known.w >> 16u) & 65535u) * (1.0 / 32767.0) - 32768.0 / 32767.0;
    way *= abs(way) * hFull.xy;
    vec2 was = gl_FragCoord.xy + way;
    vec2 part = fract(was - 0.5);
    vec2 there = was * hFull.zw;
    float moves = min(2.0 * dot(way, way), 1.0);
    // Slower things, as the truck that one follows, keep more of what was gathered: their edges have no steps.
    float hurries = min(0.5 * dot(way, way), 1.0);
    vec2 at = clamp(vSample - 0.5, vec2(0.0), hScale.xy);
    ivec2 low = ivec2(at);
    ivec2 high = min(low + 1, ivec2(hScale.xy));
    vec3 a = unpacked(texelFetch(uSamples, low, 0).x);
    vec3 b = unpacked(texelFetch(uSamples, ivec2(high.x, low.y), 0).x);
    vec3 c = unpacked(texelFetch(uSamples, ivec2(low.x, high.y), 0).x);
    vec3 d = unpacked(texelFetch(uSamples, high, 0).x);
    // Steeper, so that edges stay sharp.
    vec2 between = clamp((at - vec2(low)) * 1.2 - 0.1, 0.0, 1.0);
    vec3 around = mix(mix(a, b, between.x), mix(c, d, between.x), between.y);

    // Samples that are farther apart than pixels miss the brightest and darkest of what is fine. Where something moves, whatever
    // is farther away would only trail behind it.
    vec3 least = mix(unpacked(known.y), min(min(a, b), min(c, d)), hurries);
    vec3 most = mix(unpacked(known.z), max(max(a, b), max(c, d)), hurries);
    vec3 beyond = (most - least) * (0.4 - 0.3 * hurries);
    least -= beyond;
    most += beyond;

    // What is lost there between the pixels is added, or it would get softer with each frame in which all moves.
    vec2 middle = (floor(was - 0.5) + 1.0) * hFull.zw;
    vec2 aside = hFull.zw * 1.5;
    vec3 inside = textureLod(uBefore, middle, 0.0).rgb * 2.0;
    vec3 beside = textureLod(uBefore, middle + vec2(aside.x, 0.0), 0.0).rgb + textureLod(uBefore, middle - vec2(aside.x, 0.0), 0.0).rgb;
    vec3 over = textureLod(uBefore, middle + vec2(0.0, aside.y), 0.0).rgb + textureLod(uBefore, middle - vec2(0.0, aside.y), 0.0).rgb;
    vec2 blurred = part * (1.0 - part);
    vec3 old = textureLod(uBefore, there, 0.0).rgb + ((inside - beside) * blurred.x + (inside - over) * blurred.y) * 0.35;
    vec3 before = clamp(old, least, most);
    float wrong = min(dot(abs(old - before), vec3(1.0)) / (dot(most - least, vec3(1.0)) + 10.0 * PART), 1.0);

    float gathered = texelFetch(uBefore, ivec2(clamp(was - 0.5, vec2(0.0), hFull.xy - 1.0)), 0).a / COUNTS * (1.0 - wrong);
    gathered = there == clamp(there, vec2(0.0), vec2(1.0)) ? min(gathered, 6.0 - 5.2 * hurries) : 0.0;

    // The nearer a sample lies to this pixel, the more it tells about it. Until enough of them are gathered, all around are asked
    // and not the nearest alone, or what moves would fall to dots.
    float isNew = 1.0 - min(gathered * 0.5, 1.0);
    vec2 apart = (vSample - p - 0.5) * hScale.zw;
    float near = mix(exp2(-3.0 * dot(apart, apart)) + 0.02 + 0.4 * moves, 0.6, isNew);
    float all = gathered + near;
    vec3 colour = mix(before, mix(unpacked(known.x), around, max(isNew, moves)), near / all);

    // Sharper only where it's seen: what is kept would get sharper with each frame.
    float softer = min(3.0 * (blurred.x + blurred.y), 1.0);
    vec3 detail = (inside * 2.0 - beside - over) * 0.17;
    oShown = vec4(clamp(colour + detail * (softer * gathered / (gathered + 1.0)), least, most), 1.0);

    // Else small differences would be rounded away each time, and what was there would never quite go.
    float grain = fract(52.9829189 * fract(dot(gl_FragCoord.xy + hGrain, vec2(0.06711056, 0.00583715)))) - 0.5;
    oKept = vec4(colour + grain * PART, all * COUNTS);
}
