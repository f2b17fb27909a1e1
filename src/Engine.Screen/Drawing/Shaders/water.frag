#include frame.glsl

in vec3 vPlace;
in vec4 vAir;
#ifdef RIVER
in vec4 vStream;
in vec2 vRough;
in float vLip;
#include stream.glsl
#endif
#ifndef RIVER
in vec2 vWithin;
#endif
uniform vec4 uShallow; // w: metres one can see down
uniform vec4 uDeep;    // w: waves
uniform vec2 uPace;     // speed of the vehicle that one follows, metres a second along x and z
uniform float uBrim;    // depth that it can have at most near its edge
#ifdef MIRROR
uniform sampler2D uPicture; // what still water would mirror; a: metres down to what lies below, up to one
uniform vec2 uTexel;        // 1 / size of the scene's picture
#endif
out vec4 oColour;

#ifdef LEAVES
uniform float uLeaves; // share of the places on which one floats

float chance(vec2 p)
{
    return fract(sin(dot(p, vec2(12.9898, 78.233))) * 43758.5453);
}

// One leaf at most in each square of 0.6 m, golden or brown; w: 1 where it lies.
vec4 leafAt(vec2 at, float share)
{
    at /= 0.6;
    vec2 square = floor(at);
    if (chance(square) > share)
        return vec4(0.0);
    float turn = chance(square + 1.3) * 6.28 + uEye.w * (chance(square + 5.1) - 0.5) * 0.7;
    vec2 off = at - square - 0.2 - 0.6 * vec2(chance(square + 3.7), chance(square + 8.9));
    off = vec2(cos(turn) * off.x + sin(turn) * off.y, cos(turn) * off.y - sin(turn) * off.x);
    float size = 0.06 + 0.05 * chance(square + 2.2);
    float inside = 1.0 - smoothstep(0.75, 1.0, length(off / vec2(size, size * 0.55)));
    return vec4(mix(vec3(0.20, 0.075, 0.012), vec3(0.62, 0.34, 0.03), chance(square + 6.4)), inside);
}
#endif

void main()
{
    vec3 look = uEye.xyz - vPlace;
    float far = length(look);
    look /= far;
    float depth = uShallow.w * 2.0;
    if (uLand.x > 0.0)
        depth = vPlace.y - heightOf(texture(uHeights, (vPlace.xz / uLand.z + 0.5) / uLand.y));

#ifndef RIVER
    // Where the ground falls away beside a pool, its water ends in a shore all the same, not along the edge of its square.
    vec2 within = vWithin * vWithin;
    float brim = 1.0 - dot(within, within) + 0.7 * (texture(uNoise, vPlace.xz * 0.045).g - 0.5);
    depth = min(depth, max(brim, 0.0) * uBrim);
#endif

#if defined(MIRROR) && defined(SOFT)
    // Rocks and wheels stand in it too.
    float below = texture(uPicture, gl_FragCoord.xy * uTexel).a;
    depth = below < 0.98 ? min(depth, below) : depth;
#endif

    float t = uEye.w;
#ifdef RIVER
    vec4 small = carried(vPlace.xz, vStream.xy, vec2(0.13));
    vec4 wide = texture(uNoise, vPlace.zx * 0.043 - 0.01 * t);
    float waves = uDeep.w * (1.0 + 2.0 * vRough.x);
#else
    // Ripples keep their pace in a gust, else they would jump; they only get higher.
    const vec2 wind = vec2(0.03, 0.0145);
    vec4 small = texture(uNoise, vPlace.xz * 0.13 + wind * t);
    vec4 wide = texture(uNoise, vPlace.zx * 0.043 - wind.yx * t * 0.7);
    float waves = uDeep.w * (0.7 + 0.11 * length(uWind.xy));
#endif
    vec2 lean = vec2(small.b - 0.5, wide.b - 0.5) * 0.9 + vec2(wide.g - 0.5, small.g - 0.5) * 0.35;
    lean *= waves * 0.55 / (1.0 + far * 0.012);

    // What wades pushes a wave before it, which parts to both sides and grows with its speed.
    float churned = 0.0;
    float pace = length(uPace);
    vec2 off = vPlace.xz - uSubject.xz;
    if (uSubject.w > 0.0 && pace > 0.3 && dot(off, off) < 600.0 && abs(uSubject.y - vPlace.y) < 2.2)
    {
        vec2 ahead = uPace / pace;
        vec2 right = vec2(ahead.y, -ahead.x);
        float behind = uSubject.w - dot(off, ahead);
        float side = dot(off, right);
        float trail = max(behind, 0.0);
        float width = 0.35 + 0.10 * trail;
        float from = (abs(side) - 0.95 - 0.32 * trail) / width;
        float wave = exp(-from * from - 0.13 * trail) * smoothstep(-0.7, 0.3, behind);
        // The crest before the nose bends back at its sides, and wanders.
        float arc = behind - 0.35 * side * side + 0.9 * (small.r - 0.5);
        float front = exp(-arc * arc * 5.0 - side * side * 0.8);
        float strength = clamp(pace / 6.0, 0.0, 1.0);
        churned = max(wave, front * 0.5) * strength;
        lean += right * (sign(side) * from * wave * 0.8 * strength) + ahead * (front * 0.35 * strength);
    }
    vec3 n = normalize(vec3(lean.x, 1.0, lean.y));

    float open;
    float sun = sunAt(vPlace, open);
    // The light's way through the water is longer at flat angles.
    float thick = 1.0 - exp(-max(depth, 0.0) * 2.3 / uShallow.w * (1.0 + 0.6 * (1.0 - abs(look.y))));
    vec3 body = mix(uShallow.rgb, uDeep.rgb, clamp(depth / uShallow.w, 0.0, 1.0));
    body *= uSun.rgb * (0.25 + 0.75 * sun) * max(uToSun.y, 0.1) + uAbove.rgb * open;

    float rise = 1.0 - clamp(dot(n, look), 0.0, 1.0);
    float mirror = 0.02 + 0.98 * rise * rise * rise * rise * rise;
    vec3 way = reflect(-look, n);
    way.y = abs(way.y);
    vec3 around = mix(surroundings(way, 0.02), surroundings(way, 0.25), 0.4);
#ifdef MIRROR
    // Waves draw the image out towards the eye, and tear it less to the sides the flatter one looks.
    vec2 ahead = normalize(look.xz);
    vec2 tilt = vec2(dot(lean, vec2(-ahead.y, ahead.x)) * (0.15 + look.y), dot(lean, ahead));
    vec2 shift = tilt * vec2(0.5, 0.9) - vec2(0.0, min(waves, 0.5) * 0.05);
    vec2 there = gl_FragCoord.xy * uTexel;
#ifdef SOFTWARE
    vec3 image = texture(uPicture, there + shift).rgb;
#else
    // Waves blur the image. Steep ones would tear it to shards.
    shift *= min(1.0, 0.035 / max(length(shift), 0.0001));
    vec3 image = vec3(0.0);
    for (int i = 0; i < 5; i++)
        image += 0.2 * texture(uPicture, there + shift * (0.2 + 0.4 * float(i))).rgb;
#endif
    around = lightOf(image);
#endif
    // Murky water has a film that gives its own colour to what it mirrors. Without it, a pale sky would make it look like milk.
    vec3 hue = uDeep.rgb / max(max(uDeep.r, uDeep.g), max(uDeep.b, 0.0001));
    around *= mix(vec3(1.0), 0.75 * hue, 0.6 * smoothstep(1.0, 0.75, uShallow.w));
    vec3 half_ = normalize(look + uToSun.xyz);
    // Sun and moon break up into sparks on the finest ripples.
    float spark = smoothstep(0.40, 0.75, texture(uNoise, vPlace.xz * vec2(2.9, 1.7) + vec2(0.13, 0.21) * t).b);
    float glint = pow(max(dot(n, half_), 0.0), 700.0) * 7.0 * spark;

    float alpha = clamp(thick + mirror * 1.1, 0.0, 1.0) * smoothstep(0.0, 0.07, depth);
    vec3 c = mix(body, around, mirror) + uSun.rgb * (glint * sun);
    // A thin line of foam comes and goes at the shore.
    float foam = smoothstep(0.16, 0.02, depth + (small.g - 0.5) * 0.14 + 0.03 * sin(t * 0.9 + wide.r * 9.0)) * smoothstep(0.0, 0.03, depth);
    foam *= clamp(uDeep.w * 3.0, 0.0, 1.0); // none on puddles
    vec3 white = (uSun.rgb * (sun * max(uToSun.y, 0.2)) + uAbove.rgb * open) * 0.85;
    // Foam on murky water has its colour.
    white *= mix(min(4.0 * uShallow.rgb + 0.2, vec3(1.0)), vec3(1.0), smoothstep(0.1, 0.8, uShallow.w));
    c = mix(c, white, foam * 0.35);
    alpha = max(alpha, foam * 0.5);
    if (churned > 0.02)
    {
        // Its crest breaks up into a lace of bubbles.
        vec4 bubbles = texture(uNoise, vPlace.xz * 0.55 + 0.02 * t);
        float lace = 0.25 + abs(bubbles.b - 0.5) * 2.2 + abs(small.g - 0.5) * 1.2;
        float froth = smoothstep(lace - 0.15, lace + 0.45, churned) * smoothstep(0.0, 0.08, depth);
        c = mix(c, white, froth * 0.7);
        alpha = max(alpha, froth * 0.75);
    }
#ifdef RIVER
    if (vRough.x > 0.01)
    {
        // White water: streaks along the flow, and in them a lace of bubbles that closes where it is roughest.
        vec4 streaks = carried(vStream.zw, vec2(length(vStream.xy), 0.0), vec2(0.045, 0.19));
        vec4 bubbles = carried(vPlace.xz, vStream.xy, vec2(0.31));
        float near = smoothstep(0.5, 0.1, depth) * smoothstep(0.05, 0.4, vRough.x);
        float much = vRough.x * 0.42 + 0.16 * near + (streaks.g - 0.5) * 1.3 * smoothstep(0.0, 0.2, vRough.x) + (small.r - 0.5) * 0.4;
        float lace = abs(bubbles.b - 0.5) * 3.4 + abs(bubbles.g - 0.5) * 0.9;
        lace = mix(0.62, lace, 1.0 / (1.0 + far * 0.035));
        float torn = smoothstep(lace - 0.12, lace + 0.38, much) * smoothstep(0.0, 0.12, vRough.x);
        torn *= max(smoothstep(0.0, 0.05, depth), smoothstep(0.93, 1.0, vRough.x));
        c = mix(c, white * (0.55 + 0.45 * torn) * (0.8 + 0.4 * (bubbles.r - 0.3)), torn * 0.92);
        alpha = max(alpha, torn * 0.95);
    }
    if (vLip > 0.01)
    {
        // Where it tips over a fall's lip it parts into white threads, and mirrors nothing.
        vec4 threads = carried(vStream.zw, vec2(3.5, 0.0), vec2(0.05, 0.22));
        vec4 tongues = carried(vStream.zw, vec2(2.0, 0.0), vec2(0.02, 0.07));
        float dense = 0.5 + (threads.g - 0.5) * 1.3 + (tongues.r - 0.5) * 1.1;
        float tips = smoothstep(0.1, 0.6, vLip + (tongues.g - 0.5) * 0.8);
        c = mix(c, mix(body + white * 0.25, white * 0.95, smoothstep(0.3, 0.8, dense)), tips);
        alpha = mix(alpha, smoothstep(0.0, 0.22, dense + 0.2 - 0.95 * vLip), tips);
        alpha = fromBehind(vPlace) ? 0.0 : alpha;
    }
#endif
#ifdef LEAVES
    if (far < 30.0 && wide.r > 0.42)
    {
        // They drift in rafts.
        float share = uLeaves * smoothstep(0.42, 0.68, wide.r);
#ifdef RIVER
        vec2 turn = fract(vec2(t / TURN, t / TURN + 0.5));
        vec2 gone = (turn - 0.5) * TURN;
        vec4 leaf = leafAt(vPlace.xz - vStream.xy * gone.x, share);
        vec4 other = leafAt(vPlace.xz - vStream.xy * gone.y + 31.7, share);
        float fades = abs(turn.x * 2.0 - 1.0);
        leaf.w *= 1.0 - fades;
        other.w *= fades;
        leaf = other.w > leaf.w ? other : leaf;
#else
        vec4 leaf = leafAt(vPlace.xz - vec2(0.05, 0.024) * t, share);
#endif
        leaf.w *= smoothstep(0.0, 0.05, depth) * (1.0 - smoothstep(20.0, 30.0, far));
        c = mix(c, leaf.rgb * (uSun.rgb * sun * max(uToSun.y, 0.2) + uAbove.rgb * open), leaf.w);
        alpha = max(alpha, leaf.w);
    }
#endif
    oColour = vec4(finish(mix(c, vAir.rgb, vAir.a)).rgb, alpha);
}
