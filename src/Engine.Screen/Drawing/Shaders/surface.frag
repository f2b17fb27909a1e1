#ifdef FOLIAGE
#define HANDING
#endif
#include frame.glsl
#include look.glsl
#include paint.glsl
#include leaves.glsl

in vec3 vPlace;
in vec3 vOwnPlace;
in vec3 vNormal;
in vec2 vPicture;
in vec4 vColour;
in vec4 vAir;
in float vSunny;
#if defined(SCATTERED) || defined(STANDING) || defined(POOLED)
flat in vec3 vTint;
#endif
#if defined(PARTCOLOURS) || defined(PARTDIRT)
flat in vec4 vPartColour;
flat in vec4 vPartSurface;
flat in vec4 vPartDirt;
flat in vec4 vPartGlow;
#endif

#ifdef TEXTURED
uniform sampler2D uPicture;
#endif
#ifdef CUBE
uniform samplerCube uCube;
uniform float uMirror;
#endif

#if defined(MERGED) && !defined(SOFTWARE)
uniform vec4 uTail; // red lamps that burn: their distance from a vehicle's middle, height and place along it; strength
#endif

// Tyres, and the few other things on a vehicle that have a picture of their own and no holes, such as its plate.
#if defined(TEXTURED) && defined(MERGED) && !defined(LAYERED) && !defined(CUTOUT)
#define TYRE
#endif

// Of scattered things a card has cut the holes before. The processor does both at once, if their light is cheap.
#if defined(CUTOUT) && (!defined(SCATTERED) || defined(SOFTWARE) && !defined(SOFT))
#define CUTTING
#endif

out vec4 oColour;

#if (defined(FOLIAGE) || defined(EARTHY)) && !defined(SOFTWARE) || defined(BY_TREE)
uniform sampler2D uBase; // the ground's colour as seen from far
#endif
#ifdef BY_TREE

// A little earth, grass or snow lies against the foot of all that grows or lies on the ground: a narrow, ragged border, a hand's
// breadth high. Above it everything keeps its own colours, and gets darker towards the ground, where little light reaches.
vec3 amidGround(vec3 colour, float share)
{
    vec2 at = onLand(vPlace);
    float above = vPlace.y - heightOf(textureLod(uHeights, (at * (uLand.y - 1.0) + 0.5) / uLand.y, 0.0));
    vec2 around = vec2(vPlace.x + vPlace.z, vPlace.x - vPlace.z);
    float ragged = 0.6 * texture(uNoise, around * 0.9).b + 0.4 * texture(uNoise, around.yx * 3.1).r;
    float border = 0.09 + 0.40 * (ragged - 0.5);
    vec3 ground = textureLod(uBase, at, 0.0).rgb;
    ground *= ground;
    colour *= 1.0 - 0.55 * share * smoothstep(0.45, 0.0, above);
    return uLand.x > 0.0 ? mix(colour, ground * 0.6, 0.85 * share * smoothstep(border + 0.02, border - 0.02, above)) : colour;
}

#ifdef FOLIAGE
// No crown is of one colour: some twigs are still green, some already brown, and gaps between them lie in the dark.
vec3 variedLeaf(vec3 colour)
{
#ifdef PICTURED
    vec2 twig = vPicture * 60.0 + vOwnPlace.xz;
#else
    vec2 twig = vOwnPlace.xz + vec2(0.8, 0.6) * vOwnPlace.y + vPlace.xz * 0.07;
#endif
    vec4 broad = texture(uNoise, twig * 0.045);
    vec4 fine = texture(uNoise, twig.yx * 0.21 + 0.3);
    float tone = 0.55 * broad.g + 0.45 * fine.g;
    float grey = dot(colour, vec3(0.3, 0.6, 0.1));
    // What is red or yellow varies most.
    float bright = clamp((colour.r - colour.g * 0.95) / max(colour.r, 0.001) * 3.0 + 0.1, 0.0, 1.0);
    vec3 other = tone > 0.5 ? vec3(0.80, 1.05, 0.55) : vec3(1.12, 0.80, 0.50);
    colour = mix(colour, grey * other, min(abs(tone - 0.5) * 5.0, 1.0) * (0.15 + 0.45 * bright));
    return colour * (0.62 + 0.76 * smoothstep(0.30, 0.66, 0.5 * fine.b + 0.5 * fine.r));
}

// The bark of near trunks has furrows and plates finer than its picture shows, and moss low down where the ground is green.
vec3 barkOn(vec3 colour)
{
    vec2 around = vec2(vPicture.x * 4.0, vOwnPlace.y);
    vec4 plates = texture(uNoise, around * vec2(2.0, 0.30));
    vec4 fine = texture(uNoise, around * vec2(5.0, 1.1));
    float ridge = 0.55 * plates.b + 0.45 * fine.b;
    // Light from the side picks out one flank of each ridge.
    float rise = texture(uNoise, around * vec2(2.0, 0.30) + vec2(0.012, 0.0)).b - plates.b;
    float lit = dot(normalize(vec2(-vNormal.z, vNormal.x) + 0.0001), uToSun.xz);
    colour *= (0.30 + 1.35 * ridge) * (1.0 - 0.50 * smoothstep(0.07, 0.0, abs(plates.b - 0.5))) * (1.0 + clamp(rise * 4.0 * lit, -0.35, 0.35));
    vec4 wide = texture(uNoise, vec2(vPicture.x * 4.0, vOwnPlace.y * 0.21));
    vec3 ground = textureLod(uBase, onLand(vPlace), 3.0).rgb;
    float green = clamp((ground.g - 0.88 * ground.r) * 12.0, 0.0, 1.0) * clamp((ground.g - 1.12 * ground.b) * 12.0, 0.0, 1.0);
    float moss = green * smoothstep(0.50, 0.72, wide.g + 0.30 * fine.r + 0.25 - 0.22 * vOwnPlace.y);
    colour = mix(colour, vec3(0.055, 0.075, 0.018) * (0.5 + 1.2 * fine.b), 0.8 * moss);
    return amidGround(colour, 1.0);
}
#endif
#endif

#if defined(BY_TREE) && defined(TEXTURED) && !defined(FOLIAGE) && !defined(CUTOUT) && !defined(CUBE)
#define MOSSY
// Gives a stone the dents and grain that its mesh and picture are too coarse for, and the moss on its upper side.
// "moss" is 0 for whatever else is drawn this way. Returns how wet a river nearby keeps the stone here.
float weathered(inout vec3 colour, inout vec3 n, float moss)
{
    float dents = noiseOn(vOwnPlace, n.y, 0.11).b;
    float grain = noiseOn(vOwnPlace, n.y, 0.63).b;
    float height = 0.06 * dents + 0.012 * grain;
    vec3 stepX = dFdx(vPlace);
    vec3 stepY = dFdy(vPlace);
    vec3 overX = cross(stepY, n);
    float size = dot(stepX, overX);
    vec3 lean = dFdx(height) * overX + dFdy(height) * cross(n, stepX);
    lean *= min(1.0, 0.5 * abs(size) / max(length(lean), 1e-12));
    vec3 fromEye = vPlace - uEye.xyz;
    float above = uRiver.w > 0.0 ? fromEye.y - uRiver.x - dot(uRiver.yz, fromEye.xz) : vPlace.y - uHigh.z;
    float grown = n.y + 0.9 * (dents - 0.5) + 0.5 * (grain - 0.5);
    float green = moss * smoothstep(0.70, 0.82, grown) * smoothstep(0.20, 0.60, above);
    n = normalize(max(abs(size), 1e-12) * n - sign(size) * lean);
    colour *= 0.72 + 0.56 * grain;
    colour = mix(colour, vec3(0.052, 0.070, 0.012) * (0.30 + 1.4 * grain), green);
    return smoothstep(0.36, 0.20, above - 0.6 * (dents - 0.5)) * step(-1.5, above) * smoothstep(70.0, 35.0, length(fromEye));
}
#endif

#ifdef SEETHROUGH
// How much of a pixel is cracks: the seams between the crumbs into which a pane falls.
float cracksAt(vec2 at, float width)
{
    vec2 cell = floor(at);
    float nearest = 8.0;
    float second = 8.0;
    for (int i = 0; i < 9; i++)
    {
        vec2 other = cell + vec2(i % 3 - 1, i / 3 - 1);
        vec2 middle = other + fract(sin(vec2(dot(other, vec2(12.71, 31.17)), dot(other, vec2(26.95, 18.33)))) * 437.585);
        float d = distance(middle, at);
        second = min(second, max(nearest, d));
        nearest = min(nearest, d);
    }
    float pixel = length(fwidth(at));
    return (1.0 - smoothstep(width, width + pixel, second - nearest)) * width / (width + pixel * 0.3);
}
#endif

// What polished metal and lacquer of vehicles show of their surroundings: the light of the level, but hardly the blue of its
// sky, which beside sunlit ground would look like paint.
vec3 calmed(vec3 seen)
{
#ifdef MERGED
    const vec3 BRIGHT = vec3(0.30, 0.55, 0.15);
    vec3 hue = (uHorizon.rgb + uBounce.rgb) / max(dot(uHorizon.rgb + uBounce.rgb, BRIGHT), 0.0001);
    return mix(dot(seen, BRIGHT) * mix(vec3(1.0), hue, 0.35), seen, 0.25);
#else
    return seen;
#endif
}

void main()
{
    vec4 base = uColour;
    vec3 surface = uSurface.xyz;
    vec4 glow = uGlowColour;
    float coat = uSurface.w;
#ifdef PARTCOLOURS
    base = vPartColour;
    surface = vPartSurface.xyz;
    glow = vPartGlow;
    coat = vPartSurface.w;
#endif
#if defined(TEXTURED) && !defined(PARTCOLOURS)
#if defined(FOLIAGE) && defined(SCATTERED)
    // Leaves melt into each other a little, so that none looks like a flake of paper.
    vec4 picture = texture(uPicture, vPicture, 0.7);
#else
    vec4 picture = texture(uPicture, vPicture);
#endif
#ifdef CUTTING
    if (picture.a < surface.z)
        discard;
#if defined(FOLIAGE) && !defined(FACING)
    if (isThinned(gl_FragCoord.xy))
        discard;
#endif
#endif
#ifdef WRAPPED
    // Its colours are stored multiplied by their cover. What hides behind other paint stays bare.
    picture = vec4(picture.rgb / max(picture.a, 0.01), picture.a * vColour.a);
#endif
    picture.rgb *= picture.rgb;
#ifdef LAYERED
    // A picture with opacity lies over the colour: paint with stickers on it.
    base.rgb = mix(base.rgb, picture.rgb, picture.a);
#else
    base *= picture;
#endif
#if defined(EARTHY) && !defined(SOFTWARE)
    // Deep mud is the earth around it, churned up: it has that earth's colour, and ends in crumbs instead of a line.
    vec3 earth = textureLod(uBase, onLand(vPlace), 0.0).rgb;
    vec3 mean = textureLod(uPicture, vPicture, 12.0).rgb;
    base.rgb = 0.85 * earth * earth * clamp(dot(picture.rgb, vec3(1.0)) / max(dot(mean, mean), 0.001), 0.5, 1.6);
    float depth = vPlace.y - heightOf(textureLod(uHeights, (vPlace.xz / uLand.z + 0.5) / uLand.y, 0.0));
    float crumbs = texture(uNoise, vPlace.xz * 0.31).b + 0.7 * texture(uNoise, vPlace.zx * 1.3).b - 0.35;
    if (uLand.x > 0.0 && depth < 0.05 * crumbs)
        discard;
#endif
#endif
#ifdef SHINING
    // A column of light is thin at its sides.
    float side_ = dot(normalize(vNormal), normalize(uEye.xyz - vPlace));
    base.a *= mix(1.0, side_ * side_, surface.x);
    // However wide eyes are open by night, it stays as bright as by day.
    oColour = vec4(finish(mix(base.rgb / max(uSun.w, 1.0), vAir.rgb, vAir.a)).rgb, base.a);
    return;
#endif
#ifdef MARK
    base.a *= vColour.r;
#ifdef CUBE
    // Where it is dense, water stands.
    vec4 ripple = texture(uNoise, vPlace.xz * 0.35 + uEye.w * 0.006);
    vec3 toEye = normalize(uEye.xyz - vPlace);
    float away = 1.0 - max(toEye.y, 0.0);
    vec3 back = reflect(-toEye, normalize(vec3((ripple.r - 0.5) * 0.09, 1.0, (ripple.g - 0.5) * 0.09)));
    vec3 mirrored = min(lightOf(textureLod(uCube, vec3(back.x, abs(back.y), back.z), 1.5).rgb), uAbove.rgb * 1.6);
    float share = (0.03 + 0.80 * away * away * away * away * away) * smoothstep(0.50, 0.90, base.a);
    oColour = vec4(mix(sqrt(base.rgb) * vAir.rgb, finish(mirrored).rgb, share), base.a * vAir.a);
#else
    oColour = vec4(sqrt(base.rgb) * vAir.rgb, base.a * vAir.a);
#endif
    return;
#endif
#if defined(SCATTERED) || defined(STANDING) || defined(POOLED)
    base.rgb *= vTint;
#endif
#if !defined(TEXTURED) && !(defined(MERGED) && defined(SOFTWARE)) && !defined(FOLIAGE) && !defined(SEETHROUGH)
    // Fur, cloth and weathered paint are never of one tone: without a picture they would look like plastic.
    vec2 strand = grainOf(vOwnPlace);
    float tone = texture(uNoise, strand * vec2(3.1, 6.3)).r + 0.6 * texture(uNoise, strand * 0.45).g;
#ifdef MERGED
    tone = mix(0.8, tone, 0.4);
#endif
    base.rgb *= mix(1.0, 0.55 + 0.56 * tone, smoothstep(0.6, 0.9, surface.y));
#endif
#ifdef FOLIAGE
#ifdef BY_TREE
#ifdef PICTURED
    base.rgb = variedLeaf(base.rgb);
#else
    // Models mark their wood by this value; a cactus, whose skin has the last part of the picture, has no bark.
    if (vColour.g > 0.275 && min(vPicture.x, vPicture.y) < 0.75)
        base.rgb = barkOn(base.rgb);
    else if (surface.x < 0.5) // people's clothes keep their colours
        base.rgb = variedLeaf(base.rgb);
#endif
#endif
    vec3 light = lightOnLeaf();
    float moonlit = uNight.w * (1.0 - lampShare);
#if !defined(SOFTWARE) && !defined(FACING)
    // Low plants look like the ground around them by moonlight, and not like holes in it.
    vec3 ground = byMoonlight(textureLod(uBase, onLand(vPlace), 1.0).rgb);
    base.rgb = mix(base.rgb, ground, uLand.x > 0.0 ? 0.75 * moonlit * smoothstep(1.5, 0.4, vOwnPlace.y) : 0.0);
#endif
    vec3 leaf = base.rgb * light;
    // Amid the blue of the night, the red of autumn would look pink: it turns to rust, and yellow to pale gold.
    leaf.r -= max(leaf.r - leaf.g, 0.0) * (0.5 * moonlit);
    // Pale crowns would outshine all that stands around them, as if lamps hung in them.
    leaf /= 1.0 + moonlit * base.r * (1.0 + 2.5 * base.g);
#ifdef STANDING
    // Moonlight catches the tips of grass and hardly gets down to its foot.
    leaf *= mix(1.0, 0.60 + 0.50 * smoothstep(0.0, 0.45, vOwnPlace.y), moonlit);
#endif
    warmLight = max(warmLight, 0.3 - 0.2 * moonlit);
    oColour = finish(mix(leaf, vAir.rgb, vAir.a));
    oColour.a = staysHere() < 1.0 ? VEIL : oColour.a;
#ifndef SOFTWARE
    oColour.a = uHigh.w > 0.0 && distance(vPlace, uSubject.xyz) < 2.0 * uSubject.w ? PLANT : oColour.a;
#endif
#else
    vec3 n = normalize(vNormal);
    vec3 look = normalize(uEye.xyz - vPlace);
#ifdef DOUBLESIDED
    n = dot(n, look) < 0.0 ? -n : n;
#endif
    float open;
#ifdef MERGED
    float sun = sunAt(vPlace, 0.0, open);
#else
    float sun = sunAt(vPlace, vOwnPlace.y + 0.5, open);
#ifdef BY_TREE
    // Lines that are painted on a road lie flat and stay clean.
    base.rgb = amidGround(base.rgb, smoothstep(0.97, 0.85, n.y));
#elif !defined(SEETHROUGH) && !defined(CUBE)
    // Rain throws earth against the foot of walls.
    float splashed = smoothstep(0.75, 0.0, vOwnPlace.y + 0.5 * texture(uNoise, vPlace.xz * 0.11 + vPlace.y * 0.2).g - 0.25) * smoothstep(0.85, 0.45, open);
    base.rgb = mix(base.rgb, base.rgb * vec3(0.50, 0.42, 0.34) + vec3(0.018, 0.013, 0.008), 0.75 * splashed);
#endif
#endif
    glowThere *= glowUpTo(vOwnPlace.y);
    warmLight = lampShare = amidMoonlight(glowThere.r);
    sun *= vSunny;
    float hidden = vColour.r;
#if defined(MERGED) && !defined(SOFTWARE)
    // A gap between panels that is thinner than a pixel would be black in some pixels and missing in others.
    hidden = mix(hidden, max(hidden, 0.55), smoothstep(0.15, 0.5, fwidth(vColour.r)));
#endif

    float rough = surface.y;
    float metal = surface.x;
#ifdef TYRE
    // Only rubber is as dark as this. Driving scours the tops of the lugs a little paler.
    float rubber = 1.0 - smoothstep(0.12, 0.30, picture.g);
    float tread = rubber * (1.0 - smoothstep(0.002, 0.006, abs(vPicture.y - 0.97)));
    float groove = tread * (1.0 - smoothstep(0.35, 0.80, vColour.b));
    base.rgb *= 1.0 + 0.15 * tread - 0.6 * groove;
    // The lugs catch more light than the underside behind them.
    hidden = mix(hidden, 1.0, 0.20 * (rubber - groove));
    rough = mix(rough, max(rough, 0.92), rubber);
    // By night it is the darkest thing of a vehicle.
    hidden *= 1.0 - 0.5 * rubber * uNight.w;
#endif
#if defined(MERGED) && !defined(SEETHROUGH)
    // Bright paint in full sun would burn out, and its panels would lose their form: rich colours sooner than white.
    float palest = max(base.r, max(base.g, base.b));
    float limit = mix(0.22, 0.38, min(base.r, min(base.g, base.b)) / max(palest, 0.001));
    base.rgb *= palest > limit ? (limit + 0.38 * (palest - limit)) / palest : 1.0;
#endif
#if defined(MERGED) && defined(CUBE) && !defined(SEETHROUGH) && !defined(SOFTWARE)
    // Lamps have less than no clear coat: behind their smooth glass, prisms bundle the light that falls in.
    if (coat < 0.0)
    {
        vec2 prisms = vOwnPlace.xy * vec2(34.0, 27.0);
        vec2 prism = fract(prisms) - 0.5;
        float middle = exp(-9.0 * dot(prism, prism));
        float seen = clamp(1.3 - 1.6 * length(fwidth(prisms)), 0.0, 1.0);
        base.rgb *= mix(0.75, 0.35 + 1.1 * middle, seen);
        base.rgb += 0.10 * seen * middle * middle * middle;
        glow.rgb *= mix(1.0, 0.55 + 1.2 * middle, seen);
    }
#endif
#if defined(SEETHROUGH) && defined(MERGED) && !defined(SOFTWARE)
    // The glass of headlamps, smoother than any pane, is ribbed: it spreads their light across the road.
    if (rough < 0.045 && coat >= 0.0)
    {
        float ribs = vOwnPlace.x * 62.0;
        float flute = 2.0 * abs(fract(ribs) - 0.5);
        float pads = smoothstep(0.42, 0.49, abs(fract(vOwnPlace.y * 21.0) - 0.5));
        float seen = clamp(1.4 - 1.6 * fwidth(ribs), 0.0, 1.0);
        base.a = mix(base.a + 0.06, 0.05 + 0.34 * flute * flute * flute + 0.18 * pads, seen);
    }
#endif
#ifdef SEETHROUGH
    // Cracked panes have less than no clear coat.
    if (coat < 0.0)
    {
        vec2 spot = grainOf(vOwnPlace);
        vec4 uneven = texture(uNoise, spot * 0.9);
        vec2 bent = spot + (uneven.gb - 0.5) * 0.05;
        float crumbs = cracksAt(bent * 55.0, 0.10) * smoothstep(0.25, 0.65, uneven.r);
        float cracks = max(max(cracksAt(bent * 5.0, 0.014), cracksAt(bent * 17.0, 0.035) * 0.6), crumbs * 0.35);
        base = mix(vec4(base.rgb, min(base.a, 0.25)), vec4(0.50, 0.55, 0.55, 0.7), cracks);
        rough = mix(0.12, 0.6, cracks);
    }
#endif
#if defined(PARTDIRT) && !defined(SEETHROUGH) && !defined(TYRE) && !defined(SOFTWARE)
    // Stones and stumps have knocked the paint off edges, most of all off bumpers and sills.
    float rim = length(fwidth(normalize(vNormal))) / max(length(fwidth(vPlace)), 0.0001);
    float chipped = smoothstep(0.50, 0.58, texture(uNoise, grainOf(vOwnPlace) * 2.3).b) * smoothstep(20.0, 70.0, rim) * smoothstep(1.15, 0.55, vOwnPlace.y);
    base.rgb = mix(base.rgb, vec3(0.13, 0.11, 0.10), 0.75 * chipped * step(0.1, glow.w));
    coat *= 1.0 - step(0.0, coat) * chipped;
#endif
#if defined(DIRTY) || defined(PARTDIRT)
#ifdef PARTDIRT
    vec4 soil = vPartDirt;
#else
    vec4 soil = uDirt;
#endif
    vec3 dirt = soilOn(vOwnPlace, n.y, vColour.g, fract(soil.a), glow.w);
#ifdef SEETHROUGH
    // Wipers and wind keep panes clearer than paint.
#if defined(PARTDIRT) && defined(DOUBLESIDED) && !defined(SOFTWARE)
    // The window of a tail door gets as dusty as the door, but for the arc that its wiper sweeps.
    vec3 pane = cross(dFdx(vOwnPlace), dFdy(vOwnPlace));
    float tailDoor = step(axlesIn(glow.w), -vOwnPlace.z) * smoothstep(0.30, 0.50, abs(pane.z) / max(length(pane), 1e-9));
    vec2 swept = vOwnPlace.xy - vec2(-0.04, vPartGlow.x - 0.03);
    float reach = length(swept);
    float clean = smoothstep(0.455, 0.435, reach) * smoothstep(0.07, 0.09, reach) * smoothstep(0.10, 0.14, swept.y / max(reach, 0.01));
    float dusty = smoothstep(0.0, 0.22, fract(soil.a)) * (0.06 + 0.45 * dirt.z);
    dirt.xy = mix(dirt.xy * vec2(0.32, 0.6), vec2(max(dirt.x, dusty), dirt.y) * (1.0 - 0.85 * clean), tailDoor);
#else
    dirt.xy *= vec2(0.05 + 0.20 * fract(soil.a), 0.6);
#endif
#endif
    float wet = wetAt(vOwnPlace, soil.a, dirt.z);
#ifdef TYRE
    // Rolling spreads dust evenly over rubber, packs more of it between the lugs, and rubs it off the lettering. Only the sides of a
    // tyre fresh from deep mud are caked: its tread throws the mud off. Snow falls off smooth rubber.
    float caked = smoothstep(0.45, 0.90, fract(soil.a)) * (1.0 - tread);
    float snow = smoothstep(0.45, 0.70, soil.g);
    float filled = groove * (0.25 + 0.50 * smoothstep(0.35, 0.65, dirt.z));
    float film = min(fract(soil.a) * 2.0, 1.0) * ((0.30 + 0.12 * dirt.z - 0.10 * tread) * (1.0 - 0.7 * snow) + filled);
    dirt.xy = vec2(film, 0.7 * caked * dirt.y) * (1.0 - 0.55 * (1.0 - tread) * smoothstep(0.07, 0.14, picture.g));
#endif
#if defined(MERGED) && !defined(SOFTWARE) && !defined(TYRE)
    // Drivers wipe their lamps, and little sticks to polished metal.
    dirt.x *= coat < 0.0 ? 0.45 : mix(1.0, 0.5, metal * smoothstep(0.35, 0.10, rough));
#endif
    float cover = 1.0 - (1.0 - dirt.x) * (1.0 - dirt.y);
    // Dust is paler and greyer than the mud of the same earth, or black parts would turn brown under it.
    vec3 dust = 1.15 * mix(vec3(dot(soil.rgb, vec3(0.35, 0.5, 0.15))), soil.rgb, 0.55);
#if !defined(SOFTWARE) && !defined(TYRE)
    // However dark the ground, what dries on paint is pale.
    dust *= max(0.15 / max(dot(dust, vec3(0.35, 0.5, 0.15)), 0.01), 1.0);
#endif
    base.rgb = mix(base.rgb, mix(dust, soil.rgb * (0.45 + 0.6 * dirt.z), dirt.y), cover);
#ifdef TYRE
    // However much lies in the grooves, the lugs stand out from them.
    base.rgb *= 1.0 - (0.60 - 0.35 * snow) * groove;
#endif
    // Thick mud is still wet in its hollows.
    rough = mix(rough, mix(0.95, 0.38 + 0.45 * dirt.z, dirt.y), cover);
    // Water darkens dirt, cloth and rubber and lays a shine over all.
    base.rgb *= 1.0 - 0.45 * wet * max(cover, rough * (1.0 - metal));
    rough = mix(rough, 0.3, 0.5 * wet);
    metal *= 1.0 - cover;
    coat *= (1.0 - dirt.y) * (1.0 - dirt.x * 0.8 * (1.0 - 0.6 * wet));
#ifdef SEETHROUGH
    base.a = mix(base.a, 0.96, cover);
#else
    // It lies on in lumps, a finger thick where it is thickest.
    float thick = 0.009 * dirt.y * (0.3 + dirt.z);
    vec3 stepX = dFdx(vPlace);
    vec3 stepY = dFdy(vPlace);
    vec3 overX = cross(stepY, n);
    float size = dot(stepX, overX);
    vec3 lean = dFdx(thick) * overX + dFdy(thick) * cross(n, stepX);
    // Slopes are known for squares of four pixels only, which steep ones would show.
    lean *= min(1.0, 0.22 * abs(size) / max(length(lean), 1e-12));
    n = normalize(max(abs(size), 1e-12) * n - sign(size) * lean);
#endif
#endif
    float soaked = wetBand(vPlace);
#ifdef MOSSY
    if (surface.z > 0.0)
        soaked = max(soaked, weathered(base.rgb, n, surface.z));
#endif
    base.rgb *= 1.0 - 0.5 * soaked * (1.0 - metal);
    rough = mix(rough, 0.25, 0.6 * soaked);
#if defined(CUBE) && defined(MERGED)
    // Even black lacquer sends some light back.
    base.rgb = max(base.rgb, vec3(0.012) * step(0.01, coat));
#endif
    float facing = max(dot(n, uToSun.xyz), 0.0);
    float across = clamp(dot(n, look), 0.0, 1.0);
    // Above its foot a thing sees more of the sky than the ground there.
    float ambient = hidden * mix(0.35, 1.0, min(open + max(vOwnPlace.y, 0.0) * 0.3, 1.0));
    vec3 direct = uSun.rgb * (facing * sun);
#ifdef MERGED
    // A low sun shines on a flank several times as brightly as on the ground. Paint that burns out loses its colour and its form, and
    // rubber would look like sand.
    direct /= 1.0 + 0.5 * direct.g * uSun.w;
#endif
#if defined(MERGED) && !defined(SEETHROUGH)
    // Drivers mostly see the shaded back of their vehicle: light ground all around brightens it. The sky is brighter around the
    // sun, so that even in the shade no two sides look alike.
    ambient *= 1.60 + 0.18 * dot(n, uToSun.xyz) - 0.70 * facing * sun;
    // The moon gives a body its shape: it draws the edges and the side that it stands on.
    float moonSide = 0.5 + 0.5 * dot(n, uToSun.xyz);
    ambient *= mix(1.0, 0.30 + 0.80 * moonSide * moonSide + 0.30 * max(n.y, 0.0), uNight.w);
#endif
    vec3 lamps = glowThere * (hidden * (0.75 + 0.25 * n.y)) + lampLight(vPlace, n);
    vec3 body = base.rgb * (1.0 - metal);
#if !defined(MERGED) && !defined(SOFTWARE)
    // By moonlight pale walls and stones are hardly brighter than the land.
    body /= 1.0 + 1.5 * uNight.w * (1.0 - lampShare) * base.g;
#endif
    vec3 c = body * (direct + skyLight(n) * ambient + lamps);
#if defined(MERGED) && !defined(SEETHROUGH)
    // Eyes that are used to the dark make out even a dark vehicle in the moon's shadow, and the light of the sky along its edges.
    float brink = 1.0 - across;
    c += (uSun.rgb * (body + 0.06 - 0.05 * surface.y) * (0.5 + 0.5 * n.y + brink) + uAbove.rgb * (brink * brink * 0.5)) * (uBounce.w * hidden);
#endif
#if defined(MERGED) && defined(LAMPS) && !defined(SEETHROUGH) && !defined(SOFTWARE)
    // The road that a vehicle's own lamps light up throws some of it back on its edges.
    vec3 fromLamp = vPlace - uLampPlace[0].xyz;
    float thrown = clamp(1.0 - dot(fromLamp, fromLamp) / 49.0, 0.0, 1.0) * (0.5 + 0.5 * dot(n, uLampAim[0].xyz)) * step(0.1, uLampAim[0].w);
    c += uLampColour[0].rgb * (body + 0.04) * (0.035 * thrown * brink * brink * hidden);
#endif
#if defined(MERGED) && !defined(SEETHROUGH) && !defined(SOFTWARE)
    // Tail lamps redden the bumper below them and the sheet beside them.
    vec3 fromTail = vec3(abs(vOwnPlace.x), vOwnPlace.yz) - uTail.xyz;
    fromTail.z += 0.06;
    float red = uTail.w * 0.016 / (dot(fromTail, fromTail) + 0.025) * smoothstep(0.15, 0.07, fromTail.z) * step(0.01, glow.w) * step(0.0, coat);
    c += vec3(1.0, 0.035, 0.015) * (red * (dot(base.rgb, vec3(0.33)) + 0.05));
    warmLight = min(warmLight + red * 3.0, 1.0);
#endif
#if (defined(MERGED) || defined(CUBE) && !defined(SCATTERED) && !defined(STANDING)) && !defined(SEETHROUGH)
    // Nor does black paint ever sink into the night; rubber may a little. What has a colour keeps it.
    float most = max(c.r, max(c.g, c.b)) + 0.0001;
    float towardsMoon = 0.5 + 0.5 * dot(n, uToSun.xyz);
    float missing = (0.135 - 0.100 * surface.y) * (0.30 + 0.55 * towardsMoon * towardsMoon + 0.25 * max(n.y, 0.0) + 1.1 * pow(1.0 - across, 3.0));
#if defined(MERGED) && !defined(SOFTWARE)
    // Black trim stays darker than paint, and dark glass darker than both, or a vehicle would be one grey slab.
    missing *= 0.28 + 1.5 * sqrt(most / (most + 0.25 * uAbove.g)) * step(0.0, coat);
    missing *= surface.y < 0.1 && metal < 0.5 ? 0.35 : 1.0;
#endif
    missing -= 0.5 * uSun.w * most;
    c += (c * (0.75 / most) + (1.0 + uNight.rgb) * 0.15) * (max(missing, 0.0) * hidden * uNight.w / uSun.w);
#endif
#if defined(MERGED) && !defined(SEETHROUGH) && !defined(SOFTWARE)
    // By moonlight even pale paint is hardly brighter than the land around it, or a vehicle would seem to shine by itself.
    c /= 1.0 + 3.5 * uSun.w * max(c.r, max(c.g, c.b)) * uNight.w * (1.0 - lampShare) * (1.0 - min(warmLight, 1.0));
#endif

    // Shine: the sun's highlight and the surroundings, both spread by roughness.
    vec3 mirror = reflect(-look, n);
#if defined(SEETHROUGH) && defined(MERGED) && !defined(SOFTWARE)
    // Panes are curved: their lower part mirrors the edge of the land, their upper part the sky.
    float rounded = 0.6 * (vOwnPlace.y - 1.45);
#if defined(PARTDIRT) && defined(DOUBLESIDED)
    float upwards = vOwnPlace.y - vPartGlow.x;
    rounded = 0.6 * (upwards - 0.25);
#endif
    mirror = reflect(-look, normalize(n + vec3(0.0, rounded, 0.0)));
#endif
#if defined(MERGED) && defined(CUBE) && !defined(SEETHROUGH) && !defined(SOFTWARE)
    // Panes too dark to look through are curved as well, and show what lies behind the vehicle.
    float blind = step(surface.y, 0.1) * step(surface.x, 0.5) * step(abs(coat), 0.001);
    mirror = reflect(-look, normalize(n + vec3(0.0, 0.6 * blind * (vOwnPlace.y - 1.45), 0.0)));
#endif
    // Lacquer sends back most of what a painted surface would mirror by itself.
    float bare = 1.0 - clamp(coat, 0.0, 1.0);
    vec3 tint = mix(vec3(0.04 * bare), base.rgb, metal);
#ifdef TYRE
    // The sky hardly shines on rubber, which would look like glass otherwise.
    tint *= 1.0 - 0.6 * rubber;
#endif
#if defined(MERGED) && defined(CUBE) && !defined(SEETHROUGH) && !defined(SOFTWARE)
    tint = max(tint, 0.16 * blind * smoothstep(0.5, 0.1, rough));
#endif
    // Where a face turns away within one pixel, as on a panel's rim, it would flash here and there and show as dashes.
    vec3 turnX = dFdx(n);
    vec3 turnY = dFdy(n);
    float even = 1.0 - min((dot(turnX, turnX) + dot(turnY, turnY)) * 6.0, 1.0);
    rough = mix(0.8, rough, even);
#if defined(MERGED) && !defined(SEETHROUGH) && !defined(SOFTWARE)
    // A rounded rim mirrors the whole sky, however thin it looks: it draws the outline of each panel.
    c += (uAbove.rgb * 0.04 + uSun.rgb * (0.03 * sun * max(n.y + 0.3, 0.0))) * ((1.0 - even) * clamp(coat, 0.0, 1.0) * hidden);
#endif
    coat *= even;
    float rise = 1.0 - across;
    float edge = rise * rise * rise * rise * rise;
    vec3 half_ = normalize(look + uToSun.xyz);
    float nh = max(dot(n, half_), 0.0);
    float a = rough * rough;
    float a2 = max(a * a, 0.00015);
    float spread = nh * nh * (a2 - 1.0) + 1.0;
    float peak = min(a2 / (spread * spread) * 0.25 / (0.25 + a), 24.0 * a + uToSun.w);
#if defined(SEETHROUGH) && defined(MERGED) && !defined(SOFTWARE)
    // The sun in a curved, dusty pane is a soft sheen; as sharp as in a flat mirror it would look like a lamp in the cabin.
    peak = 2.5 * pow(nh, 90.0);
#endif
    vec3 around = surroundings(mirror, rough);
#if defined(MERGED) && defined(CUBE) && !defined(SOFTWARE)
    // Sheet and panes are also curved from side to side, and show a wide piece of the land.
    float aside = 0.10 * (vOwnPlace.x + vOwnPlace.z);
#endif
#ifdef CUBE
    vec3 seen = textureLod(uCube, mirror, max(sqrt(rough) * 8.0 - 1.6, 0.0)).rgb;
    around = mix(around, lightOf(seen), uMirror);
#if defined(MERGED) && !defined(SOFTWARE)
    around = mix(around, landIn(mirror, rough, aside), 0.65 * smoothstep(0.40, 0.10, rough));
#endif
#endif
    around = calmed(around);
    float smooth_ = 1.0 - rough;
    vec3 reflected = tint + (max(vec3(smooth_), tint) - tint) * (edge * bare);
#ifdef SEETHROUGH
    // Glass mirrors at both of its faces.
    reflected = vec3(lacquer(rise) * smooth_);
#if defined(MERGED) && !defined(SOFTWARE)
    reflected *= 1.0 + 3.2 * (1.0 - rise);
#if defined(PARTDIRT) && defined(DOUBLESIDED)
    // The sky lies over a pane's upper part. Below it one looks into the shade of the cabin, not into a haze.
    reflected *= 0.25 + 1.15 * smoothstep(0.08, 0.50, upwards);
    // A blue sky looks nearly grey in it, as its clouds and haze do.
    around = mix(around, vec3(dot(around, vec3(0.3, 0.5, 0.2))), 0.55);
#endif
#endif
    c *= base.a;
#endif
    float shine = ambient;
#ifdef CUBE
    // The bowl behind a bulb gathers light, however deep it lies.
    float bowl = metal * smoothstep(0.30, 0.10, surface.y);
    shine *= mix(1.0, 1.0 / max(hidden, 0.2), 0.8 * bowl);
#endif
    c += reflected * (around * shine + lamps * 0.3) + tint * direct * peak;
#ifdef CUBE
    // What mirrors nothing has no lacquer.
    if (coat > 0.0)
    {
        // Flakes in the paint glitter one by one from near, and even out with distance.
        float flakes = texture(uNoise, grainOf(vOwnPlace) * 9.0).a;
        flakes *= flakes;
        c += base.rgb * (direct + lamps * 0.5) * (metal * flakes * flakes * pow(nh, 12.0) * 9.0);

        // Clear lacquer over the paint: sharp and colourless.
#ifndef SOFTWARE
        // It dries with a skin like an orange's, which one sees from near only.
        vec3 peel = texture(uNoise, grainOf(vOwnPlace) * 14.0).rgb - 0.5;
        vec3 skin = n + peel * 0.016;
#ifdef MERGED
        // Upright panels are rounder than their triangles. Their upper part mirrors the sky, their lower part the ground.
        float upright = 1.0 - smoothstep(0.35, 0.75, abs(n.y));
        // Large vehicles stand higher, and so does the line between the two.
        skin.y += upright * (0.14 + 0.50 * (vOwnPlace.y - (glow.w > 0.1 ? 0.30 + 0.35 * axlesIn(glow.w) : 0.85)));
        // Large sheets are a little wavy, which shows in what they mirror.
        skin += upright * 0.05 * (texture(uNoise, grainOf(vOwnPlace) * 0.23).rgb - 0.5);
#endif
        mirror = reflect(-look, normalize(skin));
#endif
        vec3 clear = surroundings(mirror, surface.z);
        // Clouds on a bonnet or roof would look like smears; only at a flat angle one takes them for what they are.
        float blur = max(surface.z * 6.0, smoothstep(0.5, 0.9, n.y) * (1.0 + 2.6 * (1.0 - rise)));
#if defined(MERGED) && !defined(SOFTWARE)
        // A flat door shows a few pixels of the surroundings' picture, so large that the horizon would be a staircase.
        blur = max(blur, 2.8 * upright);
#endif
        vec3 sharp = textureLod(uCube, mirror, blur).rgb;
        clear = mix(clear, lightOf(sharp), uMirror);
#if defined(MERGED) && !defined(SOFTWARE)
        clear = mix(clear, landIn(mirror, surface.z, aside), 0.9 * upright);
#endif
        clear = calmed(clear);
        float share = lacquer(rise) * coat;
#if defined(MERGED) && !defined(SOFTWARE)
        // Flanks show the line between sky and ground also to somebody who stands right before them.
        share += 0.05 * coat * upright;
        // Paint is thin on a panel's rounded rim and worn smooth: there it catches the light.
        float bend = (length(turnX) + length(turnY)) / max(length(dFdx(vPlace)) + length(dFdy(vPlace)), 0.0001);
        share += 0.20 * coat * smoothstep(18.0, 70.0, bend);
#endif
#if defined(MERGED) && !defined(SOFTWARE)
        // Under a grey sky red paint would turn pink: what has a colour keeps some of it.
        clear *= mix(vec3(1.0), base.rgb / max(max(base.r, max(base.g, base.b)), 0.001), 0.35 * (1.0 - rise));
#endif
        float glint = pow(nh, mix(3500.0, 60.0, surface.z)) * mix(16.0, 1.0, surface.z);
        c = c * (1.0 - share) + clear * share * ambient + uSun.rgb * (glint * sun * coat * 0.5);
    }
#endif
#ifdef PANES
    // What shines from within: rooms behind curtains, some of them empty.
    glow.rgb *= picture.rgb * uLamps.x;
#endif
    c += glow.rgb;
    warmLight = min(warmLight + glow.r * 8.0, 1.0);
#ifdef SEETHROUGH
    float alpha = base.a + (1.0 - base.a) * reflected.r;
    // A mirrored light adds little to a cabin that is lit itself: by itself on black it would look like a veil.
    vec3 cabin = uAbove.rgb * (0.05 * (1.0 - alpha));
    vec3 shown = max(finish(mix(c, vAir.rgb * alpha, vAir.a) + cabin).rgb - finish(cabin).rgb, 0.0);
    // Glass shows its reflections undiminished, whatever its opacity.
    alpha = clamp(max(alpha, max(shown.r, max(shown.g, shown.b))), 0.01, 1.0);
    shown /= alpha;
    // Panes are drawn after the water: below it they would lie on top of it.
    float sunk = uHigh.z - vPlace.y;
    alpha *= uLand.x > 0.0 && uEye.y > uHigh.z && sunk < 3.0 ? 1.0 - smoothstep(0.0, 0.15, sunk) : 1.0;
    oColour = vec4(shown, alpha);
#else
    oColour = finish(mix(c, vAir.rgb, vAir.a));
#endif
#endif
}
