// What a frame's samples tell the full picture, worked out once for each: it has several pixels for every one of them.
uniform sampler2D uPicture;
uniform sampler2D uDepth;
uniform vec4 uShift;  // how far the eye was moved, in samples
uniform mat4 uWithin; // from a place in the picture, with its depth, to a box from -1 to 1: only what stands in it is meant
uniform mat4 uBack;   // to where that was in the picture before
layout(location = 0) out vec4 oColour; // w: how calm it is here: 0 at edges and in veils, which many frames have to even out
layout(location = 1) out vec4 oLeast;  // the range of colours around, in which all must lie that comes from the picture before
layout(location = 2) out vec4 oMost;
layout(location = 3) out vec2 oWay;    // how far it was from here then, in parts of the picture

void main()
{
    ivec2 last = textureSize(uPicture, 0) - 1;
    ivec2 p = ivec2(gl_FragCoord.xy);
    ivec2 low = max(p - 1, 0);
    ivec2 high = min(p + 1, last);

    // What lies in front takes its edge along.
    float depth = min(
        min(texelFetch(uDepth, ivec2(p.x, high.y), 0).r, texelFetch(uDepth, ivec2(p.x, low.y), 0).r),
        min(texelFetch(uDepth, ivec2(high.x, p.y), 0).r, texelFetch(uDepth, ivec2(low.x, p.y), 0).r)
    );
    depth = min(depth, texelFetch(uDepth, p, 0).r);
    vec4 there = vec4((gl_FragCoord.xy - uShift.xy) / vec2(last + 1) * 2.0 - 1.0, depth * 2.0 - 1.0, 1.0);
    vec4 within = uWithin * there;
    vec3 beyond = abs(within.xyz) - within.w;
    if (max(beyond.x, max(beyond.y, beyond.z)) > 0.0)
        discard;
    vec4 back = uBack * there;
    oWay = (back.xy / back.w - there.xy) * 0.5;

    vec4 own = texelFetch(uPicture, p, 0);
    vec4 north = texelFetch(uPicture, ivec2(p.x, high.y), 0);
    vec4 south = texelFetch(uPicture, ivec2(p.x, low.y), 0);
    vec4 east = texelFetch(uPicture, ivec2(high.x, p.y), 0);
    vec4 west = texelFetch(uPicture, ivec2(low.x, p.y), 0);
    vec4 a = texelFetch(uPicture, low, 0);
    vec4 b = texelFetch(uPicture, high, 0);
    vec4 c = texelFetch(uPicture, ivec2(low.x, high.y), 0);
    vec4 d = texelFetch(uPicture, ivec2(high.x, low.y), 0);
    vec4 least = min(own, min(min(north, south), min(east, west)));
    vec4 most = max(own, max(max(north, south), max(east, west)));
    vec4 leastAside = min(min(a, b), min(c, d));
    vec4 mostAside = max(max(a, b), max(c, d));
    // Corners are farther away, and count less, but where a pattern would show in it.
    float veil = max(most.a, mostAside.a);
    oLeast = min(least, mix(least, leastAside, max(0.5, veil)));
    oMost = max(most, mix(most, mostAside, max(0.5, veil)));
    float range = dot(most.rgb - least.rgb, vec3(0.3333));
    // By night smaller steps are seen.
    float calm = clamp(1.5 - 3.0 * range / (0.2 + dot(most.rgb, vec3(0.3333))), 0.0, 1.0) * (1.0 - veil);
    vec3 around = (north.rgb + south.rgb + east.rgb + west.rgb) * 0.25;
    // In this mean a pattern of two by two pixels can't be seen.
    vec3 even = (own.rgb + around * 2.0 + (a.rgb + b.rgb + c.rgb + d.rgb) * 0.25) * 0.25;
    // Single pixels that stand out, as in leaves, sink into what surrounds them; all else gets a little sharper.
    float alone = dot(abs(around - own.rgb), vec3(0.3333)) / (range + 0.01);
    vec3 fine = own.rgb + (own.rgb - around) * mix(0.7 * calm, -0.5, alone * alone);
    oColour = vec4(mix(fine, even, veil), calm);
}
