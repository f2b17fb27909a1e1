// What all shaders of a picture share. Colours are linear; 1 is a white sheet in full sun.
layout(std140) uniform Frame
{
    mat4 uView;          // world to picture
    mat4 uToShadow;      // world to the sun's plane, in metres; z is depth 0..1
    vec4 uCascade[4];    // xyz: scale and offset to -1..1 of each shadow picture
    vec4 uEye;           // w: seconds
    vec4 uToSun;         // w: how much brighter than what it lights up it is in a smooth mirror
    vec4 uSun;           // w: exposure
    vec4 uZenith;        // w: clouds
    vec4 uHorizon;       // w: stars
    vec4 uBounce;        // light from below; w: how far eyes are used to the dark
    vec4 uAbove;         // light from the whole sky; w: share of the sun that clouds keep from the land
    vec4 uNight;         // what dark-adapted eyes make of grey; w: how much of their sight is that of the dark
    vec4 uFog;           // w: density
    vec4 uFogShape;      // base, 1 / fade, start, 1 / (end - start)
    vec4 uWind;          // xy: direction and strength; z: share of the sun that shines on air and clouds; w: northern lights
    vec4 uLand;          // 1 / size of the ground (0: none), heights in a row, cell; w: which pixels of four thin out first, 0 to 3
    vec4 uHigh;          // x: metres up to the lowest ground; y: from there to the highest; z: height of the water nearby; w: 1 if no plant thins out
    vec4 uWall;          // 1 / average colour of the layer on most walls; w: its number
    vec4 uSubject;       // what plants must not hide; w: half its size (0: nothing)
    vec4 uRiver;         // the river nearby: its height below or above the eye, how that grows along x and z; w: 1 if there is one
    vec4 uLamps;         // x: how strongly the level's own lamps burn; y: shadow picture's texel; zw: green and blue in their light, beside red
    vec4 uLampPlace[4];  // w: 1 / range
    vec4 uLampAim[4];    // w: cosine of the outer edge
    vec4 uLampColour[4]; // w: 1 / width of the soft edge
};


// The processor looks up each number of a uniform for each pixel anew. What corners hand over costs it next to nothing, if there
// are far more pixels than corners: shaders for which that holds define HANDING.
#if defined(SOFTWARE) && defined(HANDING)
#define HANDED
#endif
#ifdef CORNERS
#define HANDED_AS flat out
#else
#define HANDED_AS flat in
#endif
#ifdef HANDED
HANDED_AS vec4 hEye;
HANDED_AS vec4 hToSun;
HANDED_AS vec4 hSun;
HANDED_AS vec4 hZenith;
HANDED_AS vec4 hHorizon;
HANDED_AS vec4 hBounce;
HANDED_AS vec4 hAbove;
HANDED_AS vec4 hNight;
HANDED_AS vec4 hWall;
HANDED_AS vec4 hWind;
HANDED_AS vec4 hLand;
HANDED_AS vec4 hLamps;
#ifdef LAID
HANDED_AS vec4 hCascade[3];
HANDED_AS vec4 hFog;
HANDED_AS vec4 hFogShape;
#endif
#ifdef LAMPS
HANDED_AS vec4 hLampPlace[4];
HANDED_AS vec4 hLampAim[4];
HANDED_AS vec4 hLampColour[4];
#endif
#endif
#ifdef CORNERS
// Where a point of the picture lies in the viewport, which reaches farther where the processor draws.
vec4 inFrame(vec4 at)
{
#ifdef SOFTWARE
    at.xy *= 1.0 / 3.0;
#endif
    return at;
}

void handOver()
{
#ifdef HANDED
    hEye = uEye;
    hToSun = uToSun;
    hSun = uSun;
    hZenith = uZenith;
    hHorizon = uHorizon;
    hBounce = uBounce;
    hAbove = uAbove;
    hNight = uNight;
    hWall = uWall;
    hWind = uWind;
    hLand = uLand;
    hLamps = uLamps;
#ifdef LAID
    for (int i = 0; i < 3; i++)
        hCascade[i] = uCascade[i];
    hFog = uFog;
    hFogShape = uFogShape;
#endif
#ifdef LAMPS
    for (int i = 0; i < 4; i++)
    {
        hLampPlace[i] = uLampPlace[i];
        hLampAim[i] = uLampAim[i];
        hLampColour[i] = uLampColour[i];
    }
#endif
#endif
}
#endif
#if defined(HANDED) && !defined(CORNERS)
#define uEye hEye
#define uToSun hToSun
#define uSun hSun
#define uZenith hZenith
#define uHorizon hHorizon
#define uBounce hBounce
#define uAbove hAbove
#define uNight hNight
#define uWall hWall
#define uWind hWind
#define uLand hLand
#define uLamps hLamps
#ifdef LAID
#define uCascade hCascade
#define uFog hFog
#define uFogShape hFogShape
#endif
#ifdef LAMPS
#define uLampPlace hLampPlace
#define uLampAim hLampAim
#define uLampColour hLampColour
#endif
#endif

uniform sampler2DArrayShadow uShadow;
uniform sampler2D uGroundLight; // sun on bare ground, sun below trees, openness to the sky, light of the level's own lamps
uniform sampler2D uNoise;       // four tiling noises
uniform sampler2D uHeights;     // of the ground: see heightOf()

vec3 skyTowards(float height)
{
    return mix(uHorizon.rgb, uZenith.rgb, sqrt(clamp(height * 1.15, 0.0, 1.0)));
}

// Colour of the air towards a point, and how much of it lies between.
vec4 airAt(vec3 p)
{
    vec3 way = p - uEye.xyz;
    float far = length(way);
    vec3 d = way / max(far, 0.001);
    float low = exp2(-max(uEye.y - uFogShape.x, 0.0) * uFogShape.y);
    float high = exp2(-max(p.y - uFogShape.x, 0.0) * uFogShape.y);
    float amount = 1.0 - exp(-far * uFog.w * 0.5 * (low + high));
    amount = max(amount, clamp((far - uFogShape.z) * uFogShape.w, 0.0, 1.0));
    float glow = max(dot(d, uToSun.xyz), 0.0);
    glow *= glow;
    // Thin air is bluer than the haze in which the farthest land ends.
    vec3 haze = uFog.rgb * mix(vec3(0.62, 0.88, 1.30), vec3(1.0), min(amount * 1.3, 1.0));
    return vec4(haze + uSun.rgb * uWind.z * (glow * glow * 0.22 * (1.0 - uFogShape.w * 10.0)), amount);
}

// The sun that clouds let through to a place; their shadows drift over the land as they do over the sky. It is soft enough
// to be worked out for corners only.
float throughClouds(vec3 p)
{
    float cloud = textureLod(uNoise, p.xz * 0.00085 + vec2(0.70, 0.35) + uEye.w * vec2(0.0052, 0.0024), 2.0).r;
    return 1.0 - uAbove.w * smoothstep(0.50, 0.64, cloud);
}

// What the level's own lamps throw where sunAt() was asked last.
vec3 glowThere = vec3(0.0);

// Even the brightest ground beside a fire keeps its colours.
vec3 glowOf(vec4 land)
{
    return vec3(1.0, uLamps.zw) * (land.a * land.a * uLamps.x);
}

// Lamps and fires stand low: crowns and roofs above them get little of what lies on the ground.
float glowUpTo(float height)
{
    float over = max(height - 1.5, 0.0);
    return 1.0 / (1.0 + 0.4 * over * over);
}

// Whether warm colours come from lamps and fires, and not from leaves and paint that only the moon lights.
float warmLight = 1.0;

// The share of lamps and fires in the light of a place, which brings its colours back.
float lampShare = 0.0;

// The share that a lamp's light has in what eyes see beside the moon's.
float amidMoonlight(float lamp)
{
    return lamp / (lamp + 0.20);
}

// The ground's colour from its picture, as it is seen by moonlight: pale ground is hardly brighter than dark one.
vec3 byMoonlight(vec3 picture)
{
    vec3 ground = picture * picture;
    return ground / (1.0 + ground.g);
}

// How wet a place is that stands in the water nearby: a dark band of a hand's breadth above it.
float wetBand(vec3 p)
{
    float above = p.y - uHigh.z;
#ifdef SOFTWARE
    // A software renderer would read the noise for every pixel of every object, however far from water.
    float uneven = abs(fract(p.x * 0.73 + p.z * 0.41) - 0.5) * 0.20;
#else
    float uneven = textureLod(uNoise, p.xz * 0.9 + p.y, 1.0).g * 0.10;
#endif
    return uLand.x > 0.0 && above > -0.6 ? 1.0 - smoothstep(0.04 + uneven, 0.12 + uneven, above) : 0.0;
}

// The ground's height from what its picture holds.
float heightOf(vec4 ground)
{
    return uHigh.x + uHigh.y * ground.r;
}

// Where a place lies in the pictures of the whole land, whose border mirrors it.
vec2 onLand(vec3 p)
{
    vec2 at = p.xz * uLand.x;
#ifdef SOFTWARE
    at = 1.0 - abs(1.0 - abs(at));
#endif
    return at;
}

vec4 landLight(vec3 p)
{
    vec4 land = texture(uGroundLight, onLand(p));
    return uLand.x > 0.0 ? land : vec4(1.0, 1.0, 1.0, 0.0);
}

// Where a place lies in the shadow pictures, -1..1 in each: near, middle; far, and its depth in all of them.
#ifdef LAID
vec4 vShadows;
vec3 vFarShadow;
#elif defined(CORNERS)
out vec4 vShadows;
out vec3 vFarShadow;
#else
in vec4 vShadows;
in vec3 vFarShadow;
#endif

#if defined(CORNERS) || defined(LAID)
// For a place on the sun's plane.
void findShadows(vec3 s)
{
    vShadows = vec4(s.xy * uCascade[0].x + uCascade[0].yz, s.xy * uCascade[1].x + uCascade[1].yz);
    vFarShadow = vec3(s.xy * uCascade[2].x + uCascade[2].yz, s.z);
}

void findShadows(vec3 p, vec3 n)
{
    findShadows((uToShadow * vec4(p + n * 0.04, 1.0)).xyz);
}
#endif

#if defined(ON_GROUND) && defined(SOFT) && !defined(SOFTWARE)
// The same for the moon. Its shadows on the ground fade out over a step's length: hard ones would look like holes in the dark.
float moonThrough(vec3 at)
{
    const float WIDTH = 0.45; // metres
    const int SAMPLES = 12;
    // Each pixel and frame turns the samples another way, of which the full picture makes an even edge.
    float turn = 6.283 * fract(52.983 * fract(dot(gl_FragCoord.xy, vec2(0.06711, 0.00584))) + 0.25 * uLand.w);
    float wide = 0.5 * WIDTH * abs(uCascade[int(at.z)].x);
    float lit = 0.0;
    for (int i = 0; i < SAMPLES; i++)
    {
        float angle = turn + 2.4 * float(i);
        vec2 aside = vec2(cos(angle), sin(angle)) * (wide * sqrt((float(i) + 0.5) / float(SAMPLES)));
        lit += texture(uShadow, vec4(at + vec3(aside, 0.0), vFarShadow.z));
    }
    return lit / float(SAMPLES);
}
#endif

// 1 where the sun shines, with soft edges, if it shines so much on bare ground (x) and below trees (y). Corners have to find
// their shadows first.
float sunThrough(vec2 land)
{
    vec4 inside = abs(vShadows);
    float inFar = max(abs(vFarShadow.x), abs(vFarShadow.y));
    vec3 at = max(inside.x, inside.y) < 0.97 ? vec3(vShadows.xy, 0.0) : max(inside.z, inside.w) < 0.97 ? vec3(vShadows.zw, 1.0) : vec3(vFarShadow.xy, 2.0);
    at.xy = at.xy * 0.5 + 0.5;
#if defined(SOFT) && defined(MERGED) && !defined(SOFTWARE)
    // On smooth paint one sees each step in a shadow's edge. A wider circle of samples makes it as soft as the sun does.
    float lit = 0.0;
    float wide = (at.z < 0.5 ? 2.2 : 0.8) * uLamps.y;
    for (int i = 0; i < 16; i++)
    {
        float turn = 2.4 * float(i);
        lit += texture(uShadow, vec4(at + vec3(cos(turn), sin(turn), 0.0) * (wide * sqrt(float(i) + 0.5)), vFarShadow.z - 0.00003));
    }
    lit *= 1.0 / 16.0;
#elif defined(SOFT)
    float t = uLamps.y;
    float lit = texture(uShadow, vec4(at + vec3(-0.4, -0.9, 0.0) * t, vFarShadow.z));
    lit += texture(uShadow, vec4(at + vec3(0.9, -0.4, 0.0) * t, vFarShadow.z));
    lit += texture(uShadow, vec4(at + vec3(0.4, 0.9, 0.0) * t, vFarShadow.z));
    lit += texture(uShadow, vec4(at + vec3(-0.9, 0.4, 0.0) * t, vFarShadow.z));
    lit *= 0.25;
#if defined(ON_GROUND) && !defined(SOFTWARE)
    if (uNight.w > 0.0)
        lit = moonThrough(at);
#endif
#else
    float lit = texture(uShadow, vec4(at, vFarShadow.z));
#endif
    float direct = lit * land.x;
#ifdef ON_GROUND
    // Small things throw shadows into the nearest pictures only. Farther on the ground's own light holds them.
    direct = min(direct, mix(land.x, land.y, clamp(max(inside.z, inside.w) * 5.0 - 3.75, 0.0, 1.0)));
#endif
    return mix(direct, land.y, smoothstep(0.8, 0.97, inFar));
}

// The ground below things lies in their own shadow. The higher they reach, the less of that falls on themselves.
vec2 sunUpTo(float height, vec2 land)
{
    return vec2(land.x, mix(land.y, land.x, clamp(height * 0.5, 0.0, 0.8)));
}

float sunAmid(vec4 land, float height, out float open)
{
    land.rg = sunUpTo(height, land.rg);
    // However deep a gorge or a wood, some light is thrown into it from its sides.
    open = max(land.b, 0.58 - 0.16 * uNight.w);
    glowThere = glowOf(land);
    warmLight = lampShare = amidMoonlight(glowThere.r);
    return sunThrough(land.rg);
}

float sunAt(vec3 p, float height, out float open)
{
    return sunAmid(landLight(p), height, open);
}

float sunAt(vec3 p, out float open)
{
    return sunAt(p, 0.0, open);
}

vec3 skyLight(vec3 n)
{
    return mix(uBounce.rgb, uAbove.rgb, n.y * 0.5 + 0.5);
}

// What a mirror of some roughness shows: sky above, the dark line of the land, ground below.
vec3 surroundings(vec3 d, float rough)
{
    float soft = 0.05 + rough * 0.8;
    vec3 land = uBounce.rgb * mix(0.55, 1.3, clamp(-d.y * 2.0, 0.0, 1.0));
    vec3 sky = mix(skyTowards(d.y), uAbove.rgb, rough * 0.7);
    return mix(land, sky, smoothstep(-soft, soft, d.y - 0.07));
}

// How far the darkest tones are lifted: by day one sees into the shade, by night black stays black.
float toe()
{
    return 0.052 - 0.022 * uNight.w;
}

// The light that a picture of the surroundings stands for: the way back from what finish() made of it.
vec3 lightOf(vec3 seen)
{
    vec3 y = min(seen * seen, 0.92);
    vec3 a = 2.51 - 2.43 * y;
    vec3 b = 0.59 * y - toe();
    return (b + sqrt(b * b + 0.56 * a * y)) / (2.0 * a * uSun.w);
}

// The beam of a pair of headlamps, without the distance: brightest on the road, a little weaker in the middle between the two
// lobes, and dark above a tall man's head. "aside" and "rise" are the sines of the angles beside and above its axis.
float beamAt(float aside, float rise, float far)
{
    float lobe = abs(aside) - 0.09 - 0.6 / (far + 3.0);
    rise *= 5.2;
    rise *= rise;
    return 0.006 + 1.0 / ((1.0 + 11.0 * lobe * lobe) * (1.0 + rise * rise));
}

vec3 lampTo(int i, vec3 p, vec3 n)
{
    vec3 way = p - uLampPlace[i].xyz;
    float far = length(way);
    way /= max(far, 0.01);
    float part = far * uLampPlace[i].w;
    float fade = clamp(1.0 - part, 0.0, 1.0);
    vec3 aim = uLampAim[i].xyz;
    float ahead = dot(way, aim);
    float cone = clamp((ahead - uLampAim[i].w) * uLampColour[i].w, 0.0, 1.0);
    cone *= cone;
    float facing = -dot(n, way);
    float lit = clamp(facing * 0.45 + 0.55, 0.0, 1.0) * (0.35 + 0.65 * fade);
    // Only the widest spots have no mirror behind their bulb. Headlamps stand low: their light rakes over the ground, so that
    // each lump has a bright and a dark side.
    float beam = beamAt(way.x * aim.z - way.z * aim.x, way.y - aim.y * ahead, far) * clamp(facing * 1.3 + 0.30, 0.0, 1.2) / (1.0 + 18.0 * part * part);
    return uLampColour[i].rgb * (fade * cone * (uLampAim[i].w > 0.1 ? beam : lit));
}

#if defined(LAMPS) && !defined(SOFTWARE)
#define BEAMS
uniform sampler2DShadow uLampShadow;

// The share of the first lamp's light that gets over the ground between it and a place.
float overLand(vec3 p)
{
    const int STEPS = 12;
    vec3 way = p - uLampPlace[0].xyz;
    float clear = 1.0;
    for (int i = 1; i < STEPS; i++)
    {
        float part = float(i) / float(STEPS);
        vec3 between = uLampPlace[0].xyz + way * part;
        float ground = heightOf(textureLod(uHeights, (between.xz / uLand.z + 0.5) / uLand.y, 0.0));
        clear = min(clear, (between.y - ground) / part);
    }
    // A place lies so many metres below the edge of a ridge's shadow, which is softer the farther it falls.
    return uLand.x > 0.0 ? smoothstep(-0.022, 0.0, clear / (length(way) + 4.0)) : 1.0;
}

// The share of the first lamp's light that nothing keeps from a place.
float beamTo(vec3 p)
{
    // What its shadow map shows, as in LampShadow.
    const float SLOPE = 1.1;
    const float NEAR = 0.8;
    const float FAR = 90.0;
    vec3 way = p - uLampPlace[0].xyz;
    vec3 aim = uLampAim[0].xyz;
    vec3 right = normalize(vec3(aim.z, 0.0, -aim.x));
    float ahead = dot(way, aim);
#ifdef FOLIAGE
    // Leaves let light through to those behind them: only what stands farther off throws its shadow on them.
    ahead = max(ahead - 1.2, NEAR);
#endif
    vec2 at = vec2(dot(way, right), dot(way, cross(aim, right))) / (max(ahead, NEAR) * SLOPE);
    float depth = FAR / (FAR - NEAR) * (1.0 - NEAR / max(ahead * 0.99 - 0.06, NEAR));
    float lit = 0.0;
    for (int i = 0; i < 4; i++)
        lit += texture(uLampShadow, vec3(at * 0.5 + 0.5 + (vec2(i % 2, i / 2) - 0.5) * 0.003, depth));
    // Lit air and ground throw some light into the shadows.
    float inMap = smoothstep(1.0, 0.9, max(abs(at.x), abs(at.y))) * step(NEAR * 1.01, ahead);
    return 0.10 + 0.90 * mix(1.0, lit * 0.25, inMap) * overLand(p);
}
#endif

#if defined(LAMPS) && !defined(SOFTWARE)
// What ground and air before the first lamp throw back on all around, if it is a headlamp: its pool of light runs out softly.
vec3 thrownBack(vec3 p, vec3 n)
{
    const float AHEAD = 7.0; // metres
    const float REACH = 20.0;
    vec3 way = uLampPlace[0].xyz + uLampAim[0].xyz * AHEAD - p;
    float far = length(way);
    float left = clamp(1.0 - far / REACH, 0.0, 1.0);
    float facing = clamp(0.55 + 0.45 * dot(n, way) / max(far, 0.1), 0.0, 1.0);
    return uLampColour[0].rgb * (0.065 * left * left * facing * step(0.1, uLampAim[0].w));
}
#endif

// Only what a lamp reaches is drawn with them. Fixed numbers are far quicker to look up than counted ones; lamps beyond
// the count are black.
vec3 lampLight(vec3 p, vec3 n)
{
#ifdef LAMPS
    vec3 light = lampTo(0, p, n);
    vec3 second = lampTo(1, p, n);
#ifdef BEAMS
    // High and low beams come from the same lamps.
    float clear = beamTo(p);
    light *= clear;
    second *= distance(uLampPlace[0].xyz, uLampPlace[1].xyz) < 0.5 ? clear : 1.0;
#endif
    light += second + lampTo(2, p, n) + lampTo(3, p, n);
#ifndef SOFTWARE
    light += thrownBack(p, n);
#endif
    // However near the lamps, eyes still make out what the ground is made of.
    light /= 1.0 + 0.7 * light.g;
    warmLight = lampShare = max(lampShare, amidMoonlight(light.r));
    return light;
#else
    return vec3(0.0);
#endif
}

// To what the screen shows; alpha keeps how far a pixel outshines white, for the glow around it.
vec4 finish(vec3 c)
{
    c *= uSun.w;
    float over = clamp((max(c.r, max(c.g, c.b)) - 1.0) * 0.35, 0.0, 1.0);
    // In the dark eyes tell few colours: red and yellow sink, and all turns to blue. Masts bring the colours back, and so does the warm light of lamps and fires.
    float seen = dot(c, vec3(0.08, 0.52, 0.40));
    vec2 hue = c.gb / max(c.r, 0.0001);
    // By night grass is hardly greener than earth, whatever lamps shine on it.
    float grassy = clamp(3.0 - 3.0 * max(c.r, c.b) / max(c.g, 0.0001), 0.0, 1.0) * min(uHorizon.w, 1.0);
    c = mix(c, vec3(0.97, 0.97, 0.74) * dot(c, vec3(0.3, 0.6, 0.1)), (0.6 - 0.1 * lampShare) * grassy);
    float warm = warmLight * clamp(1.3 - 3.2 * hue.y, 0.0, 1.0) * clamp(4.75 - 5.0 * hue.x, 0.0, 1.0);
    float dark = uNight.w * (1.0 - 0.8 * lampShare);
    c = mix(c, uNight.rgb * seen, dark * (1.0 - warm) * clamp(0.96 - 0.50 * seen, 0.0, 1.0));
    // Snow and sand right before the lamps dazzle, but still show their relief.
    c /= 1.0 + 1.3 * uNight.w * (1.0 - 0.2 * lampShare) * min(seen, 0.6 + 1.6 * lampShare);
    c = c * (2.51 * c + toe()) / (c * (2.43 * c + 0.59) + 0.14);
    return vec4(sqrt(clamp(c, 0.0, 1.0)), over);
}
