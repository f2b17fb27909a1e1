// What lies on painted panels: lacquer and dirt. Places are those within a vehicle, metres from the ground below its middle.

// Two ways along any face that isn't tilted by chance exactly so.
vec2 grainOf(vec3 p)
{
    return vec2(p.z + p.x * 0.7, p.y + p.x * 0.45);
}

// Noise on a face, laid on flanks from the side and on roofs from above, so that nothing runs askew.
vec4 noiseOn(vec3 p, float up, float scale)
{
#ifdef SOFTWARE
    return texture(uNoise, grainOf(p) * scale);
#else
    return mix(texture(uNoise, vec2(p.z + p.x, p.y) * scale), texture(uNoise, p.zx * scale), smoothstep(0.45, 0.85, abs(up)));
#endif
}

// How much of its surroundings lacquer shows; "rise" is 0 straight ahead and 1 at the very edge.
float lacquer(float rise)
{
    float r2 = rise * rise;
    return 0.05 + 0.12 * r2 + 0.80 * r2 * r2 * rise;
}

// Steps from dry to dripping, kept as whole numbers before the amount of dirt.
const float MOST_WET = 16.0;

// How wet a place on a vehicle is that has waded: its roof hardly, and in streaks above the waterline.
// Its edge follows the dirt's grain where the processor draws: there each look-up counts, and most vehicles are dry.
float wetAt(vec3 p, float soil, float grain)
{
#ifndef SOFTWARE
    grain = texture(uNoise, vec2(grainOf(p).x * 1.3, p.y * 0.15)).r;
#endif
    float line = 1.1 + 0.8 * (grain - 0.5);
    return floor(soil) / MOST_WET * (1.0 - 0.8 * smoothstep(line - 0.3, line + 0.3, p.y));
}

// The distance of a vehicle's axles from its middle. The same value holds, in tenths of a metre, how much higher than usual its
// body stands.
float axlesIn(float standing)
{
    return standing - 8.0 * floor(standing / 8.0);
}

// Thin dust (x) and thick mud (y), each 0 to 1, and the mud's grain. It comes from below, most of it behind the wheels, gets
// thinner with height, and stays where it falls on a ledge.
vec3 soilOn(vec3 p, float up, float catches, float amount, float standing)
{
    float axles = axlesIn(standing);
    p.y -= 0.1 * floor(standing / 8.0);
    vec4 wide = noiseOn(p, up, 0.37);
    vec4 fine = noiseOn(p, up, 1.9);
    float grain = wide.r * 0.45 + fine.r * 0.25 + fine.b * 0.3;
#ifndef SOFTWARE
    // Wheels spray it on: its edge is a mist of specks, and what is wet runs down in streaks.
    vec4 specks = noiseOn(p, up, 6.7);
    float streaks = texture(uNoise, vec2(grainOf(p).x * 4.3, p.y * 0.45)).r;
    grain = 0.55 * grain + 0.28 * specks.b + 0.17 * mix(streaks, specks.r, smoothstep(0.4, 0.8, abs(up)));
#endif
    // Wheels themselves, for which there are no axles, get it all over.
    float thrown = 0.6;
    if (axles > 0.0)
    {
        vec2 behind = vec2(axles, -axles) - p.z;
        vec2 fan = smoothstep(-0.1, 0.45, behind) * exp(-max(behind, 0.0) * 0.55);
        // Long vehicles stand higher, and so do their wheels. Short ones stand no lower than others.
        float size = max(axles, 1.3);
        float height = max(p.y - 0.28 * size, 0.0) / (0.36 * size);
        thrown = (0.30 + 0.70 * max(fan.x, fan.y)) * exp(-height * (0.8 + 0.8 * wide.r));
        thrown *= 1.0 + 0.6 * smoothstep(0.6, 0.95, up);
    }
    // A few metres of mud are enough to show behind the wheels; the rest of the body takes its time.
    float mud = amount * (0.15 + 0.6 * catches * catches) + 1.4 * thrown * mix(amount, sqrt(amount), 0.75) * smoothstep(0.05, 0.25, amount);
    // Drops fly farther than the rest.
#ifdef SOFTWARE
    float drops = smoothstep(0.60, 0.68, fine.a * 0.35 + fine.b * 0.65) * smoothstep(0.12, 0.5, mud);
    mud = max(smoothstep(-0.12, 0.24, mud - grain * 1.05), drops * 0.85);
#else
    float drops = smoothstep(0.60, 0.70, specks.a * 0.35 + specks.b * 0.65) * smoothstep(0.08, 0.5, mud);
    mud = max(smoothstep(-0.18, 0.28, mud - grain * 0.95), drops * 0.8);
    // Ropes of mud end on the flank behind the wheel that threw them, drawn out away from it.
    if (axles > 0.0)
    {
        float along = p.z < -axles ? -axles - p.z : axles - p.z;
        vec2 off = vec2(max(along, 0.01), p.y - 0.25 * axles);
        float away = length(off);
        float rope = texture(uNoise, vec2(atan(off.y, off.x) * 0.9, away * 0.15)).b;
        float hit = smoothstep(0.62, 0.69, rope) * smoothstep(1.5, 0.6, away) * smoothstep(0.0, 0.2, along);
        mud = max(mud, 0.85 * hit * smoothstep(0.25, 0.60, amount) * smoothstep(0.7, 0.3, abs(up)));
    }
#endif
    // The first dust is already seen from afar; more of it changes little.
    float film = min(amount * 2.2, 0.4 + 0.6 * amount);
    // At first it lies only where wheels throw it: a pale film all over would turn red paint to a blotchy pink.
    float allOver = 0.15 + 0.85 * smoothstep(0.15, 0.60, amount);
    float dust = film * (allOver * (0.15 + 0.40 * catches + 0.25 * max(up, 0.0)) + 0.6 * thrown) * (0.7 + 0.6 * wide.g);
#ifndef SOFTWARE
    // What the wheels whirl up is drawn in behind a vehicle and settles on all that looks back: thickest low down, and in streaks
    // where drops have run.
    vec3 face = cross(dFdx(p), dFdy(p));
    float aft = smoothstep(0.55, 0.9, abs(face.z) / max(length(face), 1e-9)) * smoothstep(0.1, 0.9, -p.z / max(axles, 0.1));
    float run = texture(uNoise, vec2(p.x * 3.1, p.y * 0.30)).r;
    if (axles > 0.0)
    {
        float tail = max(aft, smoothstep(0.25, 0.95, -axles - p.z));
        // Thick up to the lower part of a tailgate, where it ends in a ragged border; above it lie single splashes and a thin film.
        float border = axles * (0.30 + 0.14 * tail + 0.30 * amount);
        float ragged = 0.10 * (fine.g - 0.5) + 0.30 * (streaks - 0.5) + 0.16 * (specks.b - 0.5) + 0.14 * (wide.g - 0.5);
        float above = p.y - border;
        float thick = smoothstep(0.30, -0.22, above + ragged);
        float splashes = smoothstep(0.53, 0.62, specks.b - 0.12 * max(above, 0.0)) * exp(-3.0 * max(above, 0.0));
        float settled = 0.04 + (0.86 - 0.30 * streaks) * max(thick, 0.45 * splashes);
        dust = max(dust, smoothstep(0.0, 0.20, amount) * settled * mix(0.45 + 0.55 * thrown, 1.0, tail));
    }
#endif
    return vec3(clamp(vec2(dust, mud), 0.0, 1.0), grain);
}

#ifdef CUBE
// What glossy sheet and glass show of a landscape: bright ground, the dark line of woods and hills, and the sky over it. The
// picture of the surroundings is too coarse for this line, which tells the eye that something is smooth.
vec3 landIn(vec3 d, float haze, float aside)
{
    vec2 around = vec2(atan(d.x, d.z) / 3.14159 + aside, 0.37);
    float line = 0.02 + 0.12 * textureLod(uNoise, around, 3.0).r + 0.04 * textureLod(uNoise, around * 2.0, 2.0).b;
    float soft = 0.03 + 0.5 * haze;
    // Near by it lies in the vehicle's own shade.
    vec3 ground = uBounce.rgb * mix(1.1, 0.25, smoothstep(0.10, 0.50, -d.y));
    vec3 woods = uBounce.rgb * 0.25;
    // Bright above the land, darker further up, with a few clouds.
    vec2 over = d.xz / (abs(d.y) + 0.35);
    float cloud = smoothstep(0.45, 0.70, textureLod(uNoise, over * 0.30 + aside, 1.0).r);
    vec3 sky = mix(skyTowards(d.y), uAbove.rgb * 1.2, 0.15 + 0.55 * cloud);
    return mix(mix(ground, woods, smoothstep(-soft - 0.14, 0.02, d.y)), sky, smoothstep(line - soft, line + soft, d.y));
}
#endif
