#ifdef FOLIAGE
#define HANDING
#endif
#include frame.glsl
#include look.glsl
#include leaves.glsl

layout(location = 0) in vec3 aPlace;
layout(location = 1) in vec4 aNormal; // w: number of the part in a merged mesh
layout(location = 2) in vec2 aPicture;
layout(location = 3) in vec4 aColour; // openness to the sky, dirt, wind
#ifdef SCATTERED
layout(location = 4) in vec4 aPiece;  // place and scale
layout(location = 5) in vec4 aTurn;   // cosine and sine of the heading, packed tint, wind's phase
#endif

#ifdef MERGED
uniform mat4 uToAxles; // world to the space between the wheels: -1 to 1 across and along; tyre radii above the axles
#ifndef SOFTWARE
uniform vec4 uHousings; // the wheels in that space: x, y: places of the front and rear ones along it; z: their inner sides across it
#endif
#endif
#if defined(MERGED) || defined(POOLED)
uniform samplerBuffer uParts;
#else
uniform mat4 uPlace;
#endif
uniform vec4 uPictureST;
#if !defined(MERGED) && !defined(STANDING)
uniform float uLives; // 1 for people, who never stand quite still
#endif

out vec3 vPlace;
out vec3 vOwnPlace; // within the mesh
out vec3 vNormal;
out vec2 vPicture;
out vec4 vColour;
out vec4 vAir;
out float vSunny;
#if defined(SCATTERED) || defined(STANDING) || defined(POOLED)
flat out vec3 vTint;
#endif
#ifdef STANDING
uniform vec4 uSink; // distance at which all have sunk away, share that stands at the camera, metres they sink
#endif
#ifdef FACING
uniform float uFullWood; // metres up to which all trees of a wood stand
#elif defined(STANDING) && !defined(SOFTWARE)
uniform float uBegins; // metres from the eye at which an outer ring of grass begins, 0 for others
#endif
#if defined(PARTCOLOURS) || defined(PARTDIRT)
flat out vec4 vPartColour;
flat out vec4 vPartSurface;
flat out vec4 vPartDirt;
flat out vec4 vPartGlow;
#endif

#if defined(FOLIAGE) && !defined(SOFTWARE)
// Grass and ferns over which the vehicle has just driven lie low, so that none stands between it and the eye. Returns by how much
// a point sinks that is so high above the ground.
float pressedBy(vec3 p, float height)
{
    vec2 off = p.xz - uSubject.xz;
    vec2 way = uEye.xz - uSubject.xz;
    float behind = clamp(dot(off, way) / max(dot(way, way), 0.01), 0.0, 1.0);
    float aside = distance(off, behind * way);
    return uSubject.w > 0.0 && uHigh.w == 0.0 ? 0.8 * clamp(height, 0.0, 1.2) * smoothstep(2.1, 1.2, aside) : 0.0;
}
#endif

#if !defined(FOLIAGE) && !defined(MERGED) && !defined(STANDING)
// Wires are marked by the fourth value of their colour, which is 0. From afar they are as wide as a pixel or two: thinner ones
// would break into dashes. Returns how far a point on their skin moves outwards.
float widening(vec3 place)
{
    float zoom = length(vec3(uView[0][1], uView[1][1], uView[2][1]));
    return aColour.a == 0.0 ? max(0.0019 / zoom * distance(place, uEye.xyz) - 0.02, 0.0) : 0.0;
}
#endif

#if !defined(MERGED) && !defined(STANDING)
// How people move aside and ahead, in metres. They shift their weight from one leg to the other, and whoever has a hand above his
// head waves it from time to time. The colour's third value is 0 at their feet and 0.4 at a grown man's eyes. "phase" differs from
// group to group, and within a group people stand apart.
vec2 living(float phase)
{
    float own = phase + aPlace.x * 1.3 + aPlace.z * 1.1;
    float leg = sin(uEye.w * 0.8 + own);
    leg *= 1.5 - 0.5 * leg * leg;
    float raised = max(aColour.b - 0.45, 0.0) * 3.0;
    float waves = sin(uEye.w * 6.5 + phase) * smoothstep(0.0, 0.5, sin(uEye.w * 0.4 + 2.0 * own));
    return vec2(leg * 0.17 * aColour.b + waves * raised, sin(uEye.w * 1.3 + 1.7 * own) * 0.05 * aColour.b);
}
#endif

// Leaves are drawn twice, and must lie at the very same depth.
invariant gl_Position;

void main()
{
    handOver();
    handLook();
    vOwnPlace = aPlace;
#ifdef STANDING
    vPlace = aPlace;
    float sway = sin(uEye.w * 1.1 + aPlace.x * 0.35 + aPlace.z * 0.22) * 0.03 + 0.045;
    vPlace.xz += uWind.xy * (sway * aColour.b * uSink.w);
    vOwnPlace.y = aColour.a * 32.0;
    // With distance they sink into the ground one by one instead of vanishing.
    float far = distance(aPlace, uEye.xyz);
    float share = far / uSink.x;
#ifdef FACING
    float all = aColour.g > 0.0 ? min(uFullWood / far, 1.0) : 1.0;
    float left = min(all * 1.125 - aColour.g, (1.0 - share) * 1.25);
#else
    float left = (1.0 - share) * (1.25 - share * 0.7) * uSink.y - aColour.g;
#ifndef SOFTWARE
    left = uBegins > 0.0 ? min(left, (far / uBegins - 1.0 - 0.4 * aColour.g) * 0.5) : left;
#endif
    // In a photo no grass stands between the lens and its subject, while it grows everywhere else.
    if (uHigh.w > 0.0 && uSubject.w > 0.0)
    {
        vec3 way = uSubject.xyz - uEye.xyz;
        vec3 off = aPlace - uEye.xyz;
        float part = dot(off, way) / dot(way, way);
        float aside = length(off - part * way) / (uSubject.w * max(part, 0.0) + 0.4);
        left = part < 1.0 ? min(left, min(aside * 2.0 - 1.6, far * 0.8 - 1.0)) : left;
    }
#endif
    vPlace.y -= (1.0 - clamp(left * 8.0, 0.0, 1.0)) * uSink.z;
    vNormal = aNormal.xyz;
#ifdef FACING
    vec2 toEye = normalize(uEye.xz - aPlace.xz);
    vPlace.xz += vec2(toEye.y, -toEye.x) * (aNormal.x * 32.0 * inversesqrt(all));
    // The land is drawn coarser with distance: on a ridge they would float.
    vPlace.y -= far * 0.004;
    // A far wood shows no trunks: young trees and bushes stand before them.
    vPlace.y -= aColour.g > 0.0 ? clamp(far * 0.014 - 0.8, 0.0, 2.4) : 0.0;
    // A crown is round: with the sun behind it it's dark, before it it's bright, and beside it one half of it is.
    vec2 aside = vec2(toEye.y, -toEye.x) * clamp(aNormal.x * 10.0, -0.9, 0.9);
    vNormal = vec3(toEye.x * 0.75 + aside.x, 0.66, toEye.y * 0.75 + aside.y);
#endif
    float tint = floor(aNormal.w * 32767.0 + 0.5);
    vTint = vec3(floor(tint / 1024.0), mod(floor(tint / 32.0), 32.0), mod(tint, 32.0)) / 15.9;
#elif defined(SCATTERED)
    vec3 p = aPlace;
    if (uLives > 0.0)
        p.xz += living(aTurn.w);
    p *= aPiece.w;
    float sway = aColour.b * aPiece.w;
    float t = uEye.w;
    vec2 gust = uWind.xy * (0.045 + 0.03 * sin(t * 1.1 + aTurn.w) + 0.012 * sin(t * 4.3 + aTurn.w * 3.0 + p.x * 2.0));
    p = vec3(aTurn.x * p.x + aTurn.y * p.z, p.y, aTurn.x * p.z - aTurn.y * p.x);
    p.xz += gust * sway;
    vPlace = p + aPiece.xyz;
    vOwnPlace.y = p.y;
    vNormal = vec3(aTurn.x * aNormal.x + aTurn.y * aNormal.z, aNormal.y, aTurn.x * aNormal.z - aTurn.y * aNormal.x);
    vec3 tint = floor(aTurn.z / vec3(65536.0, 256.0, 1.0));
    vTint = (tint - floor(tint / 256.0) * 256.0) / 127.5;
#ifndef FOLIAGE
    vPlace += vNormal * widening(vPlace);
#endif
#else
#if defined(MERGED) || defined(POOLED)
    int part = int(aNormal.w * 32767.0 + 0.5) * PARTSIZE;
    vec4 x = texelFetch(uParts, part);
    vec4 y = texelFetch(uParts, part + 1);
    vec4 z = texelFetch(uParts, part + 2);
#ifdef POOLED
    vTint = texelFetch(uParts, part + 3).rgb;
#endif
#if defined(PARTCOLOURS) || defined(PARTDIRT)
    vPartColour = texelFetch(uParts, part + 3);
    vPartSurface = texelFetch(uParts, part + 4);
    vPartDirt = texelFetch(uParts, part + 5);
    vPartGlow = texelFetch(uParts, part + 6);
    if (vPartGlow.w < 0.0)
        vPartGlow = vec4(0.0);
#endif
#else
    vec4 x = vec4(uPlace[0][0], uPlace[1][0], uPlace[2][0], uPlace[3][0]);
    vec4 y = vec4(uPlace[0][1], uPlace[1][1], uPlace[2][1], uPlace[3][1]);
    vec4 z = vec4(uPlace[0][2], uPlace[1][2], uPlace[2][2], uPlace[3][2]);
#endif
    vec4 p = vec4(aPlace, 1.0);
#ifndef MERGED
    if (uLives > 0.0)
        p.xz += living(x.w + z.w);
#endif
    vPlace = vec3(dot(x, p), dot(y, p), dot(z, p));
    // Normals of a stretched mesh lean the other way.
    vec3 own = aNormal.xyz;
#if defined(MERGED) && defined(CUBE)
    // Sheet metal is never quite flat: a panel that bulges a little shows the land in its lower half and the sky above.
    own += vec3(0.12, 0.28, 0.05) * (aPlace - vec3(0.0, 0.9, 0.0)) * smoothstep(0.35, 0.55, aPlace.y);
#endif
    vec3 n = own / max(x.xyz * x.xyz + y.xyz * y.xyz + z.xyz * z.xyz, vec3(1e-9));
    vNormal = vec3(dot(x.xyz, n), dot(y.xyz, n), dot(z.xyz, n));
#if !defined(FOLIAGE) && !defined(MERGED)
    vPlace += normalize(vNormal) * widening(vPlace);
#endif
#if defined(MERGED) && defined(SOFT)
    // A tyre gives way where the ground presses it, and its sides bulge there.
    vec4 press = texelFetch(uParts, part + 6);
    if (press.w < 0.0)
    {
        float ground = length(press.xyz);
        vec3 down = press.xyz / ground;
        vec3 from = vPlace - vec3(x.w, y.w, z.w);
        vec3 axle = normalize(vec3(x.z, y.z, z.z));
        float depth = dot(from, down);
        float low = smoothstep(0.6, 1.0, depth / ground);
        vPlace += axle * (dot(from, axle) * -press.w * low) - down * max(depth - ground, 0.0);
    }
#endif
#endif
#if defined(FOLIAGE) && (defined(SCATTERED) || defined(STANDING)) && !defined(FACING) && !defined(SOFTWARE)
    vPlace.y -= pressedBy(vPlace, vOwnPlace.y);
#endif
    vPicture = aPicture * uPictureST.xy + uPictureST.zw;
    vColour = aColour;
#ifdef MERGED
    // How open the place itself lies, whatever stands around it: the tops of a tyre's lugs do, its grooves don't.
    vColour.b = aColour.r;
    // Little light reaches the axles and the wheels' inner sides, and they are never clean.
    vec3 amid = (uToAxles * vec4(vPlace, 1.0)).xyz;
    vec2 inside = smoothstep(vec2(1.0), vec2(0.60, 0.88), abs(amid.xz));
    float below = inside.x * inside.y * smoothstep(1.1, 0.3, amid.y);
#ifndef SOFTWARE
    // Wheel housings are dark: their liners, which face the tyre, and the springs and shock absorbers behind the wheel. Tyres, load
    // beds and the sheet metal outside keep their light.
    vec3 up = vec3(uToAxles[0][1], uToAxles[1][1], uToAxles[2][1]);
    vec3 ahead = vec3(uToAxles[0][2], uToAxles[1][2], uToAxles[2][2]);
    vec2 along = amid.z - uHousings.xy;
    vec2 fromHub = vec2(amid.y, (abs(along.x) < abs(along.y) ? along.x : along.y) * length(up) / max(length(ahead), 0.0001));
    vec2 facing = vec2(dot(normalize(vNormal), normalize(up + 0.00001)), dot(normalize(vNormal), normalize(ahead + 0.00001)));
    float away = length(fromHub);
    float lining = smoothstep(1.0, 1.1, away) * smoothstep(0.15, 0.45, -dot(fromHub, facing) / max(away, 0.01));
    float behind = smoothstep(uHousings.z + 0.04, uHousings.z - 0.10, abs(amid.x)) * smoothstep(0.6, 0.2, facing.x);
    float housing = max(lining, behind) * smoothstep(1.60, 1.42, away) * smoothstep(-0.6, -0.2, amid.y);
    below = max(below, housing);
#endif
    vColour.r *= mix(1.0, vColour.r, 0.5) * (1.0 - 0.8 * below);
    // Where tyres meet the ground, neither sky nor sun gets between the two.
    float foot = smoothstep(-0.55, -1.0, amid.y);
    vColour.r *= 1.0 - 0.55 * foot;
    // The ground beside a vehicle lies in its shade: sills and all that looks down get less light than roof and shoulders.
    vColour.r *= 1.0 - 0.45 * smoothstep(1.6, -0.9, amid.y) - 0.35 * smoothstep(0.2, 0.9, -normalize(vNormal).y);
#endif
    vAir = airAt(vPlace);
    vSunny = throughClouds(vPlace);
#ifdef MERGED
    vSunny *= (1.0 - 0.65 * below) * (1.0 - 0.45 * foot);
#ifndef SOFTWARE
    vSunny *= 1.0 - 0.6 * housing;
#endif
    // Sun that gets in between a vehicle's parts or through its panes hardly reaches what lies deep inside.
    vSunny *= 1.0 - 0.65 * smoothstep(0.45, 0.10, aColour.r) * smoothstep(9.0, 7.0, amid.y);
#endif
    vec3 outwards = normalize(vNormal);
#ifdef DOUBLESIDED
    outwards = dot(outwards, uEye.xyz - vPlace) < 0.0 ? -outwards : outwards;
#endif
#if defined(FOLIAGE) && defined(SCATTERED)
    // Leaves are lit as one crown and not one by one, or they would glitter like flakes of paper.
    float around = length(p.xz);
    outwards = normalize(mix(outwards, vec3(p.x, 0.35 * around + 0.1, p.z) / (around + 0.1), uSurface.x > 0.5 ? 0.0 : 0.65));
#endif
#ifdef FOLIAGE
    // Leaves let light through to those behind them: only what stands farther off throws its shadow on them.
    findShadows(vPlace + uToSun.xyz * (0.9 + 0.2 * vOwnPlace.y), outwards);
#ifdef BY_LEAF
    findVeil(vPlace);
#endif
    lightLeaves(vPlace, outwards, vOwnPlace.y, aColour.r, vSunny, aColour.g > 0.275 || uSurface.x > 0.5);
#else
    findShadows(vPlace, outwards);
#endif
#ifdef MARK
    // There is much of it, and all of it is about as dark: its light is worked out here. It is that of the ground, but for the
    // shadows of single things, and fades before the air does.
    vec4 land = landLight(vPlace);
    vec3 light = uSun.rgb * (uToSun.y * land.g * vSunny) + uAbove.rgb * land.b + glowOf(land);
    vAir = vec4(finish(light * 0.07).rgb / sqrt(0.07), 1.0 - vAir.a);
    // The ground must not come through, however coarse it is drawn: drawn towards the eye, it stays in its place.
    gl_Position = inFrame(uView * vec4(mix(vPlace, uEye.xyz, 0.005), 1.0));
#else
    gl_Position = inFrame(uView * vec4(vPlace, 1.0));
#endif
}
