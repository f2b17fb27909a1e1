// What would hide the road or the vehicle thins out. Where the processor draws, and on single things, leaves do so one by one.
// A card leaves out scattered trees as a whole, as ClearSight tells, and keeps the grass.
#if defined(SCATTERED) && !defined(SOFTWARE)
#define BY_TREE
#elif defined(FOLIAGE) && !defined(FACING) && (!defined(STANDING) || defined(SOFTWARE))
#define BY_LEAF
#endif

// In alpha, where no glow is this weak: it tells the full picture of a veil that single pixels don't show.
const float VEIL = 2.0 / 255.0;

// In alpha as well: photos tell plants below and beside a vehicle from the vehicle itself by this.
const float PLANT = 4.0 / 255.0;

#ifdef BY_LEAF
#ifdef CORNERS
out vec4 vVeil;          // from the eye, in sizes of what must be seen; w: the part of the way there
flat out vec2 vVeilSize; // its size in metres, and its distance in sizes, squared
void findVeil(vec3 p)
{
    vec3 off = p - uEye.xyz;
    vec3 way = uSubject.xyz - uEye.xyz;
    float size = uSubject.w > 0.0 ? uSubject.w : 1.0;
    vVeil = vec4(off / size, uSubject.w > 0.0 ? dot(off, way) / dot(way, way) : -1.0);
    // A photo shows all plants whole: far from eye and subject, none thins out.
    if (uHigh.w > 0.0)
        vVeil = vec4(1000.0, 1000.0, 1000.0, -1.0);
    vVeilSize = vec2(size, dot(way, way) / (size * size));
}
#else
in vec4 vVeil;
flat in vec2 vVeilSize;

// The share that is left, from 1 on all of it.
float staysHere()
{
    float off = dot(vVeil.xyz, vVeil.xyz);
    float part = vVeil.w;
    // Grass below the eye hides nothing.
    float stays = sqrt(off + 16.0 * vVeil.y * vVeil.y) * vVeilSize.x / 4.5;
    float aside = off / (part * part) - vVeilSize.y;
    stays = part > 0.0 && part < 0.9 ? min(stays, 0.1 + 0.7 * aside) : stays;
    return stays - 0.075;
}

// Squares of two by two pixels lose some, and others in each frame, of which the full picture makes an even veil. How many differs by
// chance from one square to the next: if all nearby lost the same number, a large leaf or a cactus would fade in visible bands.
bool isThinned(vec2 pixel)
{
    vec2 odd = mod(floor(pixel) + vec2(uLand.w, floor(uLand.w * 0.5)), 2.0);
    float turn = abs(odd.x - odd.y) * 0.5 + odd.y * 0.25;
    float chance = fract(52.9829 * fract(dot(floor(pixel * 0.5) + 5.588 * uLand.w, vec2(0.06711, 0.00584))));
    return 1.0 - turn - 0.25 * chance > staysHere();
}
#endif
#elif !defined(CORNERS)
float staysHere()
{
    return 1.0;
}

bool isThinned(vec2 pixel)
{
    return false;
}
#endif

#ifdef FOLIAGE
// Light changes little across a leaf and is worked out for its corners; only on large ones edges of shadows are seen.
#if !defined(PICTURED) && (defined(SOFT) || !defined(STANDING))
#define EDGED
#endif
#ifdef CORNERS
out vec4 vLight; // w: the share of lamps in it
#ifdef EDGED
out vec4 vDirect; // light of the sun if nothing stands before it; w: how much of it gets below trees
#endif
#else
in vec4 vLight;
#ifdef EDGED
in vec4 vDirect;
#endif
#endif

#ifdef CORNERS
// hidden: how deep in the crown they are, 1 at its outside; sunny: the sun that clouds let through; isWood: trunks and limbs.
void lightLeaves(vec3 p, vec3 n, float height, float hidden, float sunny, bool isWood)
{
    vec4 land = landLight(p);
    land.rg = sunUpTo(height, land.rg);
    land.b = min(land.b + 0.15 * max(height, 0.0), 1.0);
    glowThere = glowOf(land) * glowUpTo(height);
    warmLight = lampShare = amidMoonlight(glowThere.r);
    vec3 look = normalize(uEye.xyz - p);
    float facing = dot(n, uToSun.xyz);
    // Leaves let some of the light through, which is yellower for it. Deep in a crown little arrives.
    float behind = max(dot(-look, uToSun.xyz), 0.0);
    vec3 through = vec3(0.90, 1.0, 0.45) * (behind * behind * behind * 0.53 + 0.27 * max(-facing, 0.0));
    // Snow, which throws up a blue light and lies on the leaves, too, lets little through and doesn't turn it yellow.
    float snowy = smoothstep(1.05, 1.20, uBounce.b / max(uBounce.r, 0.001)) * (1.0 - uNight.w);
    through = mix(through, vec3(0.45, 0.50, 0.56) * through.g, snowy);
    // The moon, which has no bright sky around it, leaves a crown's far side dark.
    float around = 0.28 - 0.18 * uNight.w;
    vec3 shining = isWood ? vec3(max(facing, 0.0)) : max(facing * (1.0 - around) + around, 0.0) + through;
    vec3 direct = uSun.rgb * shining * (mix(0.16 + 0.30 * uNight.w, 1.05, hidden * hidden) * sunny);
#ifdef PICTURED
    // A card would stand in its own shadow: the land's light has to do.
    float open = land.b;
#else
    // However deep a gorge or a wood, some light is thrown into it from its sides.
    float open = max(land.b, 0.58 - 0.16 * uNight.w);
#endif
    vec3 other = skyLight(n) * ((0.18 + 1.02 * hidden) * mix(0.6, 1.0, open)) + glowThere * hidden + lampLight(p, n) * mix(0.85, 0.45, clamp(height * 0.5, 0.0, 1.0));
    // In the shade, leaves take much of their light from the ground: a wood there is green, not blue, unless snow lies.
    float day = 1.0 - uNight.w;
#ifdef PICTURED
    other *= 1.0 + 0.35 * day;
#endif
    const vec3 BRIGHTNESS = vec3(0.3, 0.6, 0.1);
    other = mix(other, uBounce.rgb * (dot(other, BRIGHTNESS) / max(dot(uBounce.rgb, BRIGHTNESS), 0.0001)), 0.6 * day);
    // Moonlight that is more green than red would turn leaves turquoise. Lamps show them as they are.
    float green = uSun.g / max(uSun.r, 0.001);
    vec3 moonlit = mix(vec3(1.0), vec3(clamp(green * green, 1.0, 1.5), 0.92, 1.0), uNight.w * (1.0 - lampShare));
    other *= moonlit;
    direct *= moonlit;
#if defined(EDGED)
    // Shade among leaves is never as deep as that of a wall.
    other += direct * (0.22 * land.r);
    vDirect = vec4(direct * (0.78 * land.r), land.g / max(land.r, 0.01));
#elif defined(PICTURED)
    other += direct * mix(land.g, land.r, 0.5);
#else
    other += direct * sunThrough(land.rg);
#endif
    vLight = vec4(other, lampShare);
}
#else
vec3 lightOnLeaf()
{
    warmLight = lampShare = vLight.a;
#ifdef EDGED
    return vLight.rgb + vDirect.rgb * sunThrough(vec2(1.0, vDirect.a));
#else
    return vLight.rgb;
#endif
}
#endif
#endif
