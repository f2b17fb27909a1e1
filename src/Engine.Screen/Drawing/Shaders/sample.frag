// What a frame's samples tell the full picture, worked out once for each: it has several pixels for every one of them.
uniform sampler2D uPicture;
uniform sampler2D uDepth;
noperspective in vec2 vAt;
noperspective in vec4 vBack;
flat in vec4 hBack;
flat in vec4 hShift;
#ifdef MOVED
noperspective in vec4 vWithin;
flat in vec4 hWithin;
noperspective in vec4 vToGround;
flat in vec4 hToGround;
uniform sampler2D uHeights;
#else
uniform sampler2D uGlow;
flat in vec4 hEffects; // bloom, vignette, contrast, saturation
flat in vec4 hTint;    // vignette colour, brightness
flat in vec4 hTexel;   // 1 / size; film curve; radial blur
#endif
// x: colour, and how calm it is here: 0 at edges and in veils, which many frames have to even out
// y, z: the range of colours around, in which all must lie that comes from the picture before
// w: how far it was from here then, in parts of the picture: its root, so that short ways are exact
out uvec4 oSample;

#ifndef MOVED
// Samples along an edge after which its steps are taken for endless.
const int REACH = 7;

float light(vec3 c)
{
    return dot(c, vec3(0.297, 0.602, 0.102));
}

float between(ivec2 at, ivec2 across)
{
    return light((texelFetch(uPicture, at, 0).rgb + texelFetch(uPicture, at + across, 0).rgb) * 0.5);
}

// How far a step goes in one direction, and what is there beside the edge's own brightness.
vec2 endOf(ivec2 p, ivec2 along, ivec2 across, float edge, float jump)
{
    vec3 there = vec3(between(p + along, across), between(p + along * 3, across), between(p + along * REACH, across)) - edge;
    return abs(there.x) > jump ? vec2(1.0, there.x) : abs(there.y) > jump ? vec2(3.0, there.y) : vec2(float(REACH), there.z);
}

// Takes the step out of a slanting edge: what moves is on the screen for too few frames to be evened out by them.
vec3 straight(ivec2 p, vec3 here, vec3 north, vec3 south, vec3 east, vec3 west, float share)
{
    float own = light(here);
    vec4 around = vec4(light(north), light(south), light(east), light(west));
    float most = max(own, max(max(around.x, around.y), max(around.z, around.w)));
    float least = min(own, min(min(around.x, around.y), min(around.z, around.w)));
    if (most - least <= max(0.03, most * 0.2))
        return here;
    bool lies = abs(around.x + around.y - 2.0 * own) >= abs(around.z + around.w - 2.0 * own);
    vec2 sides = lies ? around.xy : around.zw;
    bool isFirst = abs(sides.x - own) >= abs(sides.y - own);
    float beyond = isFirst ? sides.x : sides.y;
    ivec2 along = lies ? ivec2(1, 0) : ivec2(0, 1);
    ivec2 across = isFirst ? along.yx : -along.yx;
    float jump = abs(beyond - own) * 0.25;
    float edge = (beyond + own) * 0.5;
    vec2 back = endOf(p, -along, across, edge, jump);
    vec2 ahead = endOf(p, along, across, edge, jump);
    vec2 end = back.x < ahead.x ? back : ahead;
    float part = (end.y < 0.0) != (own < edge) ? 0.5 - end.x / (back.x + ahead.x) : 0.0;
    return mix(here, lies ? (isFirst ? north : south) : (isFirst ? east : west), part * share);
}
#endif

#ifndef MOVED
// Film sets mid-tones apart from each other and shows light a little brighter. Deep shade keeps its detail, and some of the sky's
// blue, as eyes see it that have got used to it.
vec3 filmed(vec3 c)
{
    c = clamp(c, 0.0, 1.0);
    vec3 side = 2.0 * c - 1.0;
    c += c * (1.0 - c) * (min(side, 0.0) + 0.3 * max(side, 0.0)) * hTexel.z;
    float deep = 1.0 - min(light(c) * 2.2, 1.0);
    deep *= deep * hTexel.z;
    return c * (1.0 + 1.3 * deep) + vec3(0.014, 0.029, 0.052) * deep;
}
#endif

uint bytes(vec4 c)
{
    uvec4 u = uvec4(clamp(c, 0.0, 1.0) * 255.0 + 0.5);
    return u.x | u.y << 8u | u.z << 16u | u.w << 24u;
}

// Pixels are drawn in squares of two by two. The processor hands over what the others know for less than it looks up again.
#ifdef SOFTWARE
#define BESIDE(known, at) known + dFdx(known) * side.x
#define ABOVE(known, at) known + dFdy(known) * side.y
#else
#define BESIDE(known, at) at
#define ABOVE(known, at) at
#endif

void main()
{
    ivec2 last = textureSize(uPicture, 0) - 1;
    ivec2 p = min(ivec2(gl_FragCoord.xy), last);
    ivec2 odd = p & 1;
    vec2 side = vec2(1 - 2 * odd);
    ivec2 in_ = min(p + 1 - 2 * odd, last);
    ivec2 out_ = clamp(p - 1 + 2 * odd, ivec2(0), last);

    // What lies in front takes its edge along; without the corners, slanting edges would get teeth.
    float depth = texelFetch(uDepth, p, 0).r;
    float beside = BESIDE(depth, texelFetch(uDepth, ivec2(in_.x, p.y), 0).r);
    float above = ABOVE(depth, texelFetch(uDepth, ivec2(p.x, in_.y), 0).r);
    depth = min(depth, min(beside, above));
    depth = min(depth, min(texelFetch(uDepth, ivec2(out_.x, p.y), 0).r, texelFetch(uDepth, ivec2(p.x, out_.y), 0).r));
    depth = min(depth, min(texelFetch(uDepth, in_, 0).r, texelFetch(uDepth, out_, 0).r));
    depth = min(depth, min(texelFetch(uDepth, ivec2(out_.x, in_.y), 0).r, texelFetch(uDepth, ivec2(in_.x, out_.y), 0).r));
#ifdef MOVED
    vec4 within = vWithin + hWithin * depth;
    vec3 beyond = abs(within.xyz) - within.w;
    if (max(beyond.x, max(beyond.y, beyond.z)) > 0.0)
        discard;
    // The ground in a vehicle's box stays behind, and so does the grass there.
    vec4 ground = vToGround + hToGround * depth;
    ground /= ground.w;
    if (ground.y < texture(uHeights, ground.xz).r)
        discard;
#endif
    vec4 back = vBack + hBack * depth;
    vec2 way = (back.xy / back.w - (vAt - hShift.xy)) * 0.5;
    uvec2 root = uvec2(sign(way) * sqrt(min(abs(way), 1.0)) * 32767.0 + 32768.5);
    oSample = uvec4(root.x | root.y << 16u);

#ifndef MOVED
    vec4 own = texelFetch(uPicture, p, 0);
    vec4 outX = texelFetch(uPicture, ivec2(out_.x, p.y), 0);
    vec4 outY = texelFetch(uPicture, ivec2(p.x, out_.y), 0);
    vec4 inX = BESIDE(own, texelFetch(uPicture, ivec2(in_.x, p.y), 0));
    vec4 inY = ABOVE(own, texelFetch(uPicture, ivec2(p.x, in_.y), 0));
    vec4 a = texelFetch(uPicture, out_, 0);
    vec4 b = ABOVE(inX, texelFetch(uPicture, in_, 0));
    vec4 c = ABOVE(outX, texelFetch(uPicture, ivec2(out_.x, in_.y), 0));
    vec4 d = BESIDE(outY, texelFetch(uPicture, ivec2(in_.x, out_.y), 0));

    // `VEIL`, or less of it behind dust.
    const float VEILS = 2.5 / 255.0;
    bvec4 near = lessThan(abs(vec4(outX.a, outY.a, inX.a, inY.a) - VEILS * 0.6), vec4(VEILS * 0.5));
    bvec4 aside = lessThan(abs(vec4(a.a, b.a, c.a, d.a) - VEILS * 0.6), vec4(VEILS * 0.5));
    float veil = any(near) || any(aside) || abs(own.a - VEILS * 0.6) < VEILS * 0.5 ? 1.0 : 0.0;

    vec3 least = min(own.rgb, min(min(inX.rgb, outX.rgb), min(inY.rgb, outY.rgb)));
    vec3 most = max(own.rgb, max(max(inX.rgb, outX.rgb), max(inY.rgb, outY.rgb)));
    float range = dot(most - least, vec3(0.3333));
    // By night smaller steps are seen.
    float calm = clamp(1.3 - 4.0 * range / (0.2 + dot(most, vec3(0.3333))), 0.0, 1.0) * (1.0 - veil);
    // Corners are farther away, and count less, but where a pattern would show in it.
    float corners = max(0.5, veil);
    least = min(least, mix(least, min(min(a.rgb, b.rgb), min(c.rgb, d.rgb)), corners));
    most = max(most, mix(most, max(max(a.rgb, b.rgb), max(c.rgb, d.rgb)), corners));
    vec3 around = (inX.rgb + outX.rgb + inY.rgb + outY.rgb) * 0.25;
    // In this mean a pattern of two by two pixels can't be seen.
    vec3 even = (own.rgb + around * 2.0 + (a.rgb + b.rgb + c.rgb + d.rgb) * 0.25) * 0.25;
    // What moves shows each sample, and not what several have in common.
    vec2 pixels = way * vec2(last + 1) * hShift.w;
    float moves = min(2.0 * dot(pixels, pixels), 1.0);
    if (moves > 0.0 && all(greaterThanEqual(p, ivec2(REACH))) && all(lessThan(p, last + 1 - REACH)))
    {
        bvec2 isOdd = equal(odd, ivec2(1));
        own.rgb = straight(
            p,
            own.rgb,
            (isOdd.y ? outY : inY).rgb,
            (isOdd.y ? inY : outY).rgb,
            (isOdd.x ? outX : inX).rgb,
            (isOdd.x ? inX : outX).rgb,
            moves
        );
    }
    // Single pixels that stand out, as in leaves, sink into what surrounds them; all else gets a little sharper, but never
    // brighter or darker than what is there, or leaves would turn to blobs with black outlines.
    float alone = dot(abs(around - own.rgb), vec3(0.3333)) / (range + 0.01);
    vec3 fine = clamp(own.rgb + (own.rgb - around) * mix((1.2 - 0.3 * moves) * calm, -0.5, alone * alone), least, most);
    fine = mix(fine, even, veil);
    // Edges that nothing else evens out stay where they are.
    fine = mix(fine, own.rgb, hShift.z);

    // What the effects make of a colour c here is c * share + more, and less colourful.
    vec3 share = vec3(1.0);
    vec3 more = vec3(0.0);
    vec2 at = vAt * 0.5 + 0.5;
#ifdef RADIAL
    // Steps of two pixels keep the pattern of thinned leaves even.
    vec2 two = hTexel.xy * 2.0;
    // Streaks grow faster than speed does: on an easy drive the ground beside the road stays sharp.
    vec2 steps = vAt * dot(vAt, vAt) * -0.0288 * hTexel.w * hTexel.w / two;
    vec3 streak = texture(uPicture, at + two * (round(steps) + vec2(-0.25, 0.25))).rgb;
    streak += texture(uPicture, at + two * (round(steps * 2.3) + vec2(0.25, -0.25))).rgb;
    streak += texture(uPicture, at + two * (round(steps * 3.7) + vec2(0.25, 0.25))).rgb;
    streak += texture(uPicture, at + two * (round(steps * 5.0) + vec2(-0.25, -0.25))).rgb;
    // Streaks shorter than the samples would only take sharpness away.
    float blurred = clamp(length(steps) * 2.5 - 0.5, 0.0, 0.85);
    share *= 1.0 - blurred;
    more = streak * (0.25 * blurred);
#endif
#ifdef GLOW
    vec3 glow = texture(uGlow, at).rgb * hEffects.x;
    share *= 1.0 - glow;
    more += glow * (1.0 - more);
#endif
    share *= hEffects.z;
    more = (more - 0.5) * hEffects.z + 0.5 + hTint.w;
    float corner = hEffects.y * smoothstep(0.35, 1.9, dot(vAt, vAt));
    float colourful = hEffects.w * (1.0 - corner);
    vec3 grey = vec3(0.3, 0.6, 0.1) * (1.0 - hEffects.w) * (1.0 - corner);
    vec3 dark = hTint.rgb * corner;
#define SEEN(c) filmed((c) * colourful + dot(c, grey) + dark)
    fine = fine * share + more;
    least = least * share + more;
    most = most * share + more;
    oSample.x = bytes(vec4(SEEN(fine), calm));
    oSample.y = bytes(vec4(SEEN(least), 0.0));
    oSample.z = bytes(vec4(SEEN(most), 0.0));
#endif
}
