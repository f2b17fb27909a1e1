// What all shaders of a picture share. Colours are linear; 1 is a white sheet in full sun.
layout(std140) uniform Frame
{
    mat4 uView;          // world to picture
    mat4 uToShadow;      // world to the sun's plane, in metres; z is depth 0..1
    vec4 uCascade[4];    // xyz: scale and offset to -1..1 of each shadow picture
    vec4 uEye;           // w: seconds
    vec4 uToSun;         // w: 1 with shadows
    vec4 uSun;           // w: exposure
    vec4 uZenith;        // w: clouds
    vec4 uHorizon;       // w: stars
    vec4 uBounce;        // light from below; w: how far eyes are used to the dark
    vec4 uAbove;         // light from the whole sky; w: share of the sun that clouds keep from the land
    vec4 uNight;         // what dark-adapted eyes make of grey; w: how much of their sight is that of the dark
    vec4 uFog;           // w: density
    vec4 uFogShape;      // base, 1 / fade, start, 1 / (end - start)
    vec4 uWind;          // xy: direction and strength; z: share of the sun that shines on air and clouds; w: northern lights
    vec4 uLand;          // 1 / size of the ground (0: none), heights in a row, cell
    vec4 uWall;          // 1 / average colour of the layer on most walls; w: its number
    vec4 uSubject;       // what plants must not hide; w: half its size (0: nothing)
    vec4 uLamps;         // x: share of the level's own lamps that burn; y: shadow picture's texel
    vec4 uLampPlace[4];  // w: 1 / range
    vec4 uLampAim[4];    // w: cosine of the outer edge
    vec4 uLampColour[4]; // w: 1 / width of the soft edge
};

uniform sampler2DArrayShadow uShadow;
uniform sampler2D uGroundLight; // sun on bare ground, sun below trees, openness to the sky, light of the level's own lamps
uniform sampler2D uNoise;       // four tiling noises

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

vec3 glowOf(vec4 land)
{
    return vec3(1.55, 1.06, 0.60) * (land.a * land.a * uLamps.x);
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
    return lamp / (lamp + 0.30);
}

// 1 where the sun shines, with soft edges.
float sunAt(vec3 p, vec3 n, out float open)
{
    vec4 land = vec4(1.0, 1.0, 1.0, 0.0);
    if (uLand.x > 0.0)
        land = texture(uGroundLight, p.xz * uLand.x);
    // Who is used to the dark sees into gorges too.
    open = max(land.b, 0.42 * uNight.w);
    glowThere = glowOf(land);
    warmLight = lampShare = amidMoonlight(glowThere.r);
    if (uToSun.w < 0.5)
        return land.g;
    vec3 s = (uToShadow * vec4(p + n * 0.04, 1.0)).xyz;
    vec2 a = s.xy * uCascade[0].x + uCascade[0].yz;
    vec2 b = s.xy * uCascade[1].x + uCascade[1].yz;
    vec2 c = s.xy * uCascade[2].x + uCascade[2].yz;
    float inA = max(abs(a.x), abs(a.y));
    float inB = max(abs(b.x), abs(b.y));
    float inC = max(abs(c.x), abs(c.y));
    vec3 at = inA < 0.97 ? vec3(a, 0.0) : inB < 0.97 ? vec3(b, 1.0) : vec3(c, 2.0);
    at.xy = at.xy * 0.5 + 0.5;
    float t = uLamps.y;
#ifdef SOFT
    float lit = texture(uShadow, vec4(at + vec3(-0.4, -0.9, 0.0) * t, s.z));
    lit += texture(uShadow, vec4(at + vec3(0.9, -0.4, 0.0) * t, s.z));
    lit += texture(uShadow, vec4(at + vec3(0.4, 0.9, 0.0) * t, s.z));
    lit += texture(uShadow, vec4(at + vec3(-0.9, 0.4, 0.0) * t, s.z));
    lit *= 0.25;
#else
    float lit = texture(uShadow, vec4(at, s.z));
#endif
    return mix(lit * land.r, land.g, smoothstep(0.8, 0.97, inC));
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

// The light that a picture of the surroundings stands for: the way back from what finish() made of it.
vec3 lightOf(vec3 seen)
{
    vec3 y = min(seen * seen, 0.92);
    vec3 a = 2.51 - 2.43 * y;
    vec3 b = 0.59 * y - 0.03;
    return (b + sqrt(b * b + 0.56 * a * y)) / (2.0 * a * uSun.w);
}

vec3 lampTo(int i, vec3 p, vec3 n)
{
    vec3 way = uLampPlace[i].xyz - p;
    float far = length(way);
    way /= max(far, 0.01);
    float fade = clamp(1.0 - far * uLampPlace[i].w, 0.0, 1.0);
    float ahead = dot(-way, uLampAim[i].xyz);
    float cone = clamp((ahead - uLampAim[i].w) * uLampColour[i].w, 0.0, 1.0);
    cone *= cone;
    // The mirror behind a bulb gathers most of its light in the middle; only the widest spots have none.
    if (uLampAim[i].w > 0.1)
    {
        float core = ahead * ahead;
        core *= core * core * core;
        cone *= 0.06 + 0.9 * core + 1.3 * core * core * core * core * core;
        // Eyes shut out some of the glare of what stands right before the lamps.
        cone *= far / (far + 9.0);
    }
    return uLampColour[i].rgb * (fade * fade * cone * clamp(dot(n, way) * 0.45 + 0.55, 0.0, 1.0));
}

// Only what a lamp reaches is drawn with them. Fixed numbers are far quicker to look up than counted ones; lamps beyond
// the count are black.
vec3 lampLight(vec3 p, vec3 n)
{
#ifdef LAMPS
    vec3 light = lampTo(0, p, n) + lampTo(1, p, n) + lampTo(2, p, n) + lampTo(3, p, n);
    warmLight = lampShare = max(lampShare, amidMoonlight(light.r));
    return light;
#else
    return vec3(0.0);
#endif
}

// What stands right before the eye would hide the road, and what stands farther on the vehicle: it thins out. Any two by two
// pixels lose the same number, of which the smoothing of edges makes an even veil.
bool isThinned(vec3 p, vec2 pixel)
{
    vec2 odd = mod(floor(pixel), 2.0);
    float turn = abs(odd.x - odd.y) * 0.5 + odd.y * 0.25;
    vec3 off = p - uEye.xyz;
    vec3 way = uSubject.xyz - uEye.xyz;
    float stays = length(off) / 4.5;
    float part = dot(off, way) / dot(way, way);
    if (uSubject.w > 0.0 && part > 0.0 && part < 0.9)
    {
        vec3 aside = (off - part * way) / (part * uSubject.w);
        stays = min(stays, 0.1 + 1.1 * dot(aside, aside));
    }
    return 1.2 - stays > turn + 0.125;
}

// To what the screen shows; alpha keeps how far a pixel outshines white, for the glow around it.
vec4 finish(vec3 c)
{
    c *= uSun.w;
    float over = clamp((max(c.r, max(c.g, c.b)) - 1.0) * 0.35, 0.0, 1.0);
    // In the dark eyes tell few colours: red and yellow sink, and all turns to blue. Masts bring the colours back, and so does the warm light of lamps and fires.
    float seen = dot(c, vec3(0.08, 0.52, 0.40));
    vec2 hue = c.gb / max(c.r, 0.0001);
    float warm = warmLight * clamp(1.3 - 3.2 * hue.y, 0.0, 1.0) * clamp(4.75 - 5.0 * hue.x, 0.0, 1.0);
    float dark = uNight.w * (1.0 - 0.8 * lampShare);
    c = mix(c, uNight.rgb * seen, dark * (1.0 - warm) * clamp(0.70 - 0.40 * seen, 0.0, 1.0));
    c /= 1.0 + 1.8 * dark * min(seen, 0.6);
    c = c * (2.51 * c + 0.03) / (c * (2.43 * c + 0.59) + 0.14);
    return vec4(sqrt(clamp(c, 0.0, 1.0)), over);
}
