#define HANDING
#define ON_GROUND
#include frame.glsl

#ifdef LAID
// The ground's triangles were drawn before, and left what this needs of them.
uniform sampler2D uPicture;
uniform sampler2D uDepth;
noperspective in vec3 vWay;
noperspective in vec3 vSunWay;
flat in vec3 hSunEye;
flat in vec4 hDepths;
vec3 vPlace;
vec4 vAir;
float vSunny;
#else
in vec3 vPlace;
in vec4 vAir;
in float vSunny;
#endif
flat in vec4 vTiles[2]; // of each layer in a metre
flat in vec4 vReach; // metres up to which relief and layers show; how much smaller a pixel counts than it is, as steps of twice as much and as a factor

uniform sampler2D uGround;            // slope to x and z, depth of ruts, shade of the land
uniform vec3 uAround;                 // heights along each edge of that; how often the weights' pictures repeat over the land, and half of one's cell there
uniform sampler2D uBase;              // colour seen from far, and how much of it is stone
uniform sampler2DArray uLayerPictures; // colour and relief
uniform sampler2DArray uLayerReliefs;  // normal, roughness
#ifdef LAYERS
uniform sampler2DArray uWeights;       // four layers in each

// The copy of a picture that suits the size of a pixel. A card finds it itself, and reads more along a flat sight.
#if defined(LAID) && !defined(STEEP)
#define SHOWN(picture, at, stepX, stepY, size, pixel) textureLod(picture, at, pixel + log2(size))
#elif defined(SOFTWARE)
#define SHOWN(picture, at, stepX, stepY, size, pixel) textureLod(picture, at, log2(max(pixel * size, 0.001)))
#else
#define SHOWN(picture, at, stepX, stepY, size, pixel) textureGrad(picture, at, stepX * size, stepY * size)
#endif
#endif

out vec4 oColour;

#ifdef LAYERS
// The least weight with which a layer shows between others.
const float LIGHTEST = 0.06;
#ifdef SOFTWARE
#define MORE_LAYERS weight > LIGHTEST
#else
// Cards may compute a weight twice in two ways, and the heaviest would never be found: they must not look for it forever.
int layersLeft = 8;
#define MORE_LAYERS weight > LIGHTEST && --layersLeft > 0
#endif
#endif

#ifdef STEEP
// On walls the pictures stand upright instead of being drawn out from above.
#ifdef LAID
float vLevel;
#else
in float vLevel;
#endif
vec2 wallAt;
vec2 wallX;
vec2 wallY;
float wallShare;
#ifdef SOFT
// Where a wall turns its picture fades into that of the other side.
vec2 turnedAt;
vec2 turnedX;
vec2 turnedY;
float turnedShare;
#endif
#endif

#ifdef LAYERS
// Cracks and joints are no lines of ink: what brings the dark parts of a picture nearer to its mean colour. "kept" is the share of
// their darkness that stays.
float withoutInk(vec3 seen, vec3 plain, float kept)
{
    float shade = dot(seen, seen) / dot(plain, plain);
    return shade < 1.0 ? sqrt((1.0 - kept + kept * shade) / max(shade, 0.02)) : 1.0;
}
#endif

#ifndef SOFTWARE
// The bumps of rough ground, up to 1/32 of some metres wide. xy: how they tilt the ground; z: how high it is there, 0 on average.
vec3 bumpsAt(vec2 place, float metres)
{
    const float STEP = 1.0 / 96.0;
    vec2 at = place / metres;
    vec2 stepX = dFdx(place) / metres;
    vec2 stepY = dFdy(place) / metres;
    float here = textureGrad(uNoise, at, stepX, stepY).b;
    float right = textureGrad(uNoise, at + vec2(STEP, 0.0), stepX, stepY).b;
    float ahead = textureGrad(uNoise, at + vec2(0.0, STEP), stepX, stepY).b;
    return vec3(here - right, here - ahead, here - 0.5);
}

// Bumps that are some pixels wide at every distance: tussocks, clods and stones, without which far slopes would look painted.
vec3 grainAt(vec2 place, float far)
{
    float size = log2(max(far, 12.0) * 0.3);
    float whole = floor(size);
    return mix(bumpsAt(place, exp2(whole)), bumpsAt(place, exp2(whole + 1.0)), size - whole);
}

// How green ground is, 0 to 1. Only what grows there is.
float greenOf(vec3 base)
{
    vec3 shares = base / max(base.g, 0.0001);
    return clamp(6.5 - 6.0 * shares.r, 0.0, 1.0) * clamp(3.2 - 4.0 * shares.b, 0.0, 1.0);
}

// How much ground is pale sand, 0 to 1. Snow is pale as well.
float paleness(vec3 base)
{
    return smoothstep(0.36, 0.48, base.r) * smoothstep(0.62, 0.74, base.g / max(base.r, 0.001));
}

// Meadows are lush in some places and dry in others, as in GroundGrass, with dark tussocks and low bushes, and heather leaves room
// for moor grass. No hill is of one paint. "high" is how high the ground's grain is: it frays the borders.
vec3 grown(vec3 base, float green, float high, float far)
{
    float dry = dot(texture(uNoise, vPlace.xz * 0.0117).rg, vec2(0.6, 0.4));
    vec3 shares = base / max(base.g, 0.0001);
    float ragged = dry + 0.5 * high * smoothstep(15.0, 50.0, far);
    base *= mix(vec3(1.0), mix(vec3(0.72, 0.88, 0.80), vec3(1.32, 1.10, 0.86), smoothstep(0.30, 0.70, ragged)), green);
    float tussock = smoothstep(0.52, 0.60, texture(uNoise, vPlace.zx * 0.019).b + 0.3 * high);
    base *= 1.0 - 0.34 * green * tussock * smoothstep(30.0, 90.0, far);
    // Blades are paler than their green, and the sun shines on dry ones among them.
    base = mix(base, vec3(1.05, 1.0, 0.52) * dot(base, vec3(0.3, 0.6, 0.1)), 0.3 * green);
    float purple = clamp(shares.r * 5.0 - 5.7, 0.0, 1.0) * clamp(shares.b * 6.0 - 5.6, 0.0, 1.0);
    float among = 0.6 * dry + 0.4 * texture(uNoise, vPlace.xz * 0.043).g + 0.4 * high;
    return mix(base, vec3(1.0, 1.06, 0.44) * dot(base, vec3(0.4, 0.5, 0.1)), 0.85 * purple * smoothstep(0.50, 0.58, among));
}

// Wind heaps snow up in soft drifts, 10 to 20 m long. xy: how they tilt it; z: how high it lies, 0.5 on average.
vec3 driftsAt(vec2 place)
{
    const vec2 WIND = vec2(0.883, 0.469);
    const vec2 ASIDE = vec2(-0.469, 0.883);
    const vec2 HIGH = vec2(0.55, 0.45);
    // This copy of the noise knows no small shapes, and a step is one of its texels.
    const float COPY = 3.0;
    const float STEP = 1.0 / 32.0;
    vec2 at = vec2(dot(place, WIND) * 0.012, dot(place, ASIDE) * 0.021);
    float here = dot(textureLod(uNoise, at, COPY).rg, HIGH);
    float before = dot(textureLod(uNoise, at + vec2(STEP, 0.0), COPY).rg, HIGH);
    float beside = dot(textureLod(uNoise, at + vec2(0.0, STEP), COPY).rg, HIGH);
    return vec3(WIND * (here - before) + ASIDE * (here - beside) * 1.5, here);
}
#endif

#if !defined(SOFTWARE) && (defined(STEEP) || !defined(LAYERS))
#define CLIFFS
// Sandstone, which is red, lies in beds of different colours: 1 where the level's walls are made of it.
float isBedded()
{
    return smoothstep(1.4, 1.9, uWall.g / uWall.r);
}

// Walls wear the picture of the level's own rock at three sizes at once: thick beds, blocks, and grain from near.
// rgb: its colour, beside its mean; a: how far it stands out. "tilt": how its relief looks to the right and up.
vec4 rockAt(vec2 place, vec2 stepX, vec2 stepY, out vec2 tilt)
{
    const vec3 SIZES = vec3(4.7, 1.0, 0.21);
    const vec3 SHARES = vec3(0.50, 0.95, 0.42);
    const vec3 DEEP = vec3(0.6, 1.0, 0.6);
    int layer = int(uWall.w);
    vec3 sizes = (layer < 4 ? vTiles[0][layer] : vTiles[1][layer - 4]) * SIZES;
    vec4 rock = vec4(1.0, 1.0, 1.0, 0.0);
    tilt = vec2(0.0);
    for (int i = 0; i < 3; i++)
    {
        bool isLargest = i == 2;
        // The edges of enlarged beds would be soft: they follow the relief of the blocks.
        vec3 at = vec3((isLargest ? place + 0.5 * rock.a : place) * sizes[i] + 0.37 * float(2 - i), uWall.w);
        vec4 picture = textureGrad(uLayerPictures, at, stepX * sizes[i], stepY * sizes[i]);
        vec2 relief = textureGrad(uLayerReliefs, at, stepX * sizes[i], stepY * sizes[i]).xy * 2.0 - 1.0;
        vec3 part = picture.rgb * picture.rgb * uWall.rgb;
        // What grows on grey rock does so in small spots only: as large as beds they would look like a camouflage net.
        part = mix(part, vec3(dot(part, vec3(0.3333))), isLargest ? 1.0 - isBedded() : 0.0);
        // Cracks are dark, but no lines of ink.
        part *= pow(clamp(dot(part, vec3(0.3333)), 0.02, 1.0), -0.35);
        rock.rgb *= mix(vec3(1.0), part, SHARES[i]);
        rock.a += (picture.a - 0.5) * SHARES[i] * 0.5;
        tilt += relief / sqrt(max(1.0 - dot(relief, relief), 0.1)) * DEEP[i];
    }
    return rock;
}
#endif

#ifndef SOFTWARE
// Wind, water and feet leave no ground in one colour: it is damp and dark in some places and pale and dry in others, in patches of
// all sizes, which end along the ground's own grain.
vec3 inPatches(vec3 base, float high, float far, float even)
{
    vec4 broad = texture(uNoise, vPlace.xz * 0.0091);
    vec4 fine = texture(uNoise, vPlace.zx * 0.0373 + 0.4);
    float damp = 0.5 * broad.g + 0.3 * fine.r + 0.2 * fine.b + 0.2 * high;
    vec3 tone = mix(vec3(0.80, 0.82, 0.84), vec3(1.0), smoothstep(0.38, 0.46, damp));
    tone *= mix(vec3(1.0), vec3(1.18, 1.12, 1.02), smoothstep(0.54, 0.61, damp));
    tone *= 1.0 + high * mix(0.2, 1.9, smoothstep(8.0, 35.0, far));
    return base * mix(tone, vec3(1.0), even);
}
#endif

#if defined(RELIEF) && !defined(SOFTWARE)
uniform vec4 uTiles[8]; // of each layer in a metre, and how many stones lie on it

// The share of the sun that stones around leave to a place.
float sunAmongStones = 1.0;

// Stones lie in loose ground, in its own colour. "buried" is how high the earth stands among them, from 0 to 1; "turn" the cosine
// and sine by which their picture is turned, and "size" how often it fits in a metre. Near the eye they stand out of the ground,
// hide what lies behind them, and throw shadows.
void strewStones(inout vec3 base, inout vec2 lean, vec2 slope, vec3 soil, float buried, vec2 turn, float size)
{
    const int STEPS = 10;
    const int SUN_STEPS = 6;
    mat2 turned = mat2(turn.x, -turn.y, turn.y, turn.x) * size;
    vec3 at = vec3(turned * vPlace.xz, float(textureSize(uLayerPictures, 0).z - 1));
    vec2 stepX = turned * dFdx(vPlace.xz);
    vec2 stepY = turned * dFdy(vPlace.xz);
    vec3 look = uEye.xyz - vPlace;
    float far = length(look);
    look /= far;
    // On a slope that faces the eye or the sun, what rises from it hides less behind itself than on level ground.
    vec3 plane = vec3(slope.x, sqrt(max(0.1, 1.0 - dot(slope, slope))), slope.y);
    // Metres that the highest stone rises above the earth.
    float rise = 0.0075 / size * (1.0 - buried) * smoothstep(26.0, 14.0, far);
    float above = 1.0 / max(1.0 - buried, 0.01);
    float copy = log2(max(min(length(stepX), length(stepY)) * float(textureSize(uLayerPictures, 0).x), 0.5));
    // In low quality they lie flat, and so do crumbs, whose height nobody sees.
    if (rise > 0.001 && size < 1.0 && vReach.x > 40.0)
    {
        vec2 toEye = turned * (look.xz / max(dot(look, plane) / plane.y, 0.2)) * rise;
        float high = 0.0;
        for (int i = 0; i < STEPS && high == 0.0; i++)
        {
            float here = 1.0 - (float(i) + 0.5) / float(STEPS);
            high = (textureLod(uLayerPictures, vec3(at.xy + toEye * here, at.z), copy).a - buried) * above > here ? here : 0.0;
        }
        float part = 0.5 / float(STEPS);
        for (int i = 0; i < 3 && high > 0.0; i++)
        {
            high += (textureLod(uLayerPictures, vec3(at.xy + toEye * (high + part), at.z), copy).a - buried) * above > high + part ? part : 0.0;
            part *= 0.5;
        }
        at.xy += toEye * high;
        vec2 toSun = turned * (uToSun.xz / max(dot(uToSun.xyz, plane) / plane.y, 0.25)) * rise;
        float hidden = 0.0;
        for (int i = 1; i <= SUN_STEPS; i++)
        {
            float up = float(i) / float(SUN_STEPS) * (1.0 - high);
            float stone = (textureLod(uLayerPictures, vec3(at.xy + toSun * up, at.z), copy).a - buried) * above;
            hidden = max(hidden, stone - high - up);
        }
        sunAmongStones = min(sunAmongStones, 1.0 - 0.8 * smoothstep(0.04, 0.22, hidden) * smoothstep(26.0, 18.0, far));
    }
    vec4 seen = textureGrad(uLayerPictures, at, stepX, stepY);
    vec2 tilt = (textureGrad(uLayerReliefs, at, stepX, stepY).xy * 2.0 - 1.0) * mat2(turn.x, -turn.y, turn.y, turn.x);
    float stone = smoothstep(buried, buried + 0.06, seen.a);
    vec3 tone = seen.rgb * seen.rgb * 3.9;
    // Little light reaches the earth at their foot.
    base = mix(base * mix(1.0, min(tone.g, 1.0), 1.0 - buried), soil * tone, stone);
    lean = mix(lean, slope + 0.8 * tilt, stone);
}
#endif

#ifndef SOFTWARE
// The shares of snow, of ice and of wet mud in the ground.
float snowy;
float icy;
float muddy = 0.0;

// Snow is white or bluish, and ice is blue.
void findFrozen(vec3 base)
{
    float blue = base.b / max(base.r, 0.001);
    icy = smoothstep(1.26, 1.42, blue) * smoothstep(0.20, 0.36, base.b);
    snowy = smoothstep(0.20, 0.36, base.b) * smoothstep(0.86, 0.98, blue) * (1.0 - icy);
}
#endif

void main()
{
#ifdef LAID
    ivec2 here = ivec2(gl_FragCoord.xy);
    vec4 laid = texelFetch(uPicture, here, 0);
    float ahead = 1.0 / (hDepths.x - hDepths.y * texelFetch(uDepth, here, 0).r);
    vPlace = uEye.xyz + vWay * ahead;
    vAir = airAt(vPlace);
    vSunny = laid.z;
    findShadows(hSunEye + vSunWay * ahead);
    vec3 face = vec3(laid.x * 2.0 - 1.0, 0.0, laid.y * 2.0 - 1.0);
    face.y = sqrt(max(0.0, 1.0 - dot(face, face)));
#ifdef STEEP
    vLevel = laid.w;
#endif
#endif
    vec2 at = onLand(vPlace);
    vec2 atHeight = (at * (uLand.y - 1.0) + 0.5) / uAround.x;
    vec4 shape = texture(uGround, atHeight);
    vec2 lean = shape.xy * 2.0 - 1.0;
#ifndef SOFTWARE
    vec3 slope = vec3(lean.x, sqrt(max(0.02, 1.0 - dot(lean, lean))), lean.y);
#endif
    float far = distance(vPlace, uEye.xyz);
    float rough = 0.95;
#if defined(RELIEF) && !defined(SOFTWARE)
    // Wheels have pressed the dark lanes of a road into the earth, and rims of loose soil stand beside them.
    vec2 beside = vec2(0.7 / uAround.x, 0.0);
    vec2 rims = vec2(
        texture(uGround, atHeight - beside).a - texture(uGround, atHeight + beside).a,
        texture(uGround, atHeight - beside.yx).a - texture(uGround, atHeight + beside.yx).a
    );
    lean += 0.38 * rims * smoothstep(50.0, 20.0, far);
#endif
#ifdef CLIFFS
    vec3 wallStepX = dFdx(vPlace);
    vec3 wallStepY = dFdy(vPlace);
    vec4 ground = texture(uBase, at);
    ground.rgb *= ground.rgb;
    float stony = textureLod(uBase, at, 2.0).a;
    vec3 flat_ = normalize(cross(wallStepX, wallStepY));
    flat_ *= sign(flat_.y);
    // A triangle at the edge of a wall is wall or level ground, never both: the picture of one would be drawn out on the other.
    float level = clamp(sqrt(max(0.0, 1.0 - dot(lean, lean))), flat_.y - 0.12, flat_.y + 0.12);
    // A patch of soil below a plant, seen from above, would be a blot on a wall. There only what prevails around shows.
    vec4 prevails = textureLod(uBase, at, 4.0);
    float steepness = smoothstep(0.74, 0.60, level);
    stony = mix(stony, max(stony, prevails.a), steepness);
    ground.rgb = mix(ground.rgb, prevails.rgb * prevails.rgb, steepness);
    float cliff = smoothstep(0.82, 0.64, level) * smoothstep(0.06, 0.30, stony);
    // Up close rock doesn't fade into the earth at its foot: it ends there in a ragged border, with a dark gap before it.
    float brink = cliff + 1.8 * (0.6 * texture(uNoise, vPlace.xz * 0.16).b + 0.4 * texture(uNoise, vPlace.zx * 0.71).r - 0.5);
    float close = smoothstep(90.0, 40.0, far) * step(0.02, cliff);
    cliff = mix(cliff, smoothstep(0.44, 0.52, brink), close);
    float gap = close * smoothstep(0.24, 0.46, brink) * (1.0 - cliff);
    vec2 outwards = lean + flat_.xz;
    outwards /= max(length(outwards), 0.001);
#endif
#ifdef LAYERS
    vec3 stepX = dFdx(vPlace) * vReach.w;
    vec3 stepY = dFdy(vPlace) * vReach.w;
#endif
#ifdef STEEP
#ifdef LAID
    vec3 own = face;
#else
    vec3 own = normalize(cross(stepX, stepY));
    own *= sign(own.y);
#ifndef SOFTWARE
    // Where a wall meets the ground one would see each triangle by its own slope. The land's is that of the level ground below a sheer
    // one, so this stays a wall whatever the land says.
    float sheer = smoothstep(0.45, 0.25, own.y);
    own = normalize(vec3(lean.x, sqrt(max(0.01, 1.0 - dot(lean, lean))), lean.y));
#endif
#endif
    // Ledges within a wall are seen from above all the same, and a single steep step from its front.
    wallShare = smoothstep(0.80, 0.68, clamp(vLevel, smoothstep(0.82, 0.94, own.y), smoothstep(0.25, 0.55, own.y)));
#ifndef SOFTWARE
    wallShare = max(wallShare, sheer);
#endif
    // Each side of a column or ledge wears the picture from its own front. There are eight fronts: on only four, slopes between two of
    // them would be drawn out to streaks.
    vec2 faces = abs(own.xz);
    float between = min(faces.x, faces.y) / max(max(faces.x, faces.y), 0.001);
    vec2 across = sign(own.xz) * 0.7071;
    vec2 along = faces.x > faces.y ? vec2(sign(own.x), 0.0) : vec2(0.0, sign(own.z));
    vec2 front = between > 0.414 ? across : along;
    // All run to the right as one looks at the wall, so that none is its neighbour's mirror image.
    vec2 toRight = vec2(-front.y, front.x);
    wallAt = vec2(dot(vPlace.xz, toRight), vPlace.y);
    wallX = vec2(dot(stepX.xz, toRight), stepX.y);
    wallY = vec2(dot(stepY.xz, toRight), stepY.y);
#ifdef SOFTWARE
    // Without a card, a picture is as coarse as its narrowest side is seen. On a hillside that one drives along, that would leave
    // streaks from its top to its foot.
    const float NARROW = 2.5;
    float wide = max(length(wallX), 1e-5);
    float high = max(length(wallY), 1e-5);
    wallX *= min(NARROW * high / wide, 1.0);
    wallY *= min(NARROW * wide / high, 1.0);
#endif
#ifdef SOFT
    vec2 turned = between > 0.414 ? along : across;
    turned = vec2(-turned.y, turned.x);
    turnedAt = vec2(dot(vPlace.xz, turned), vPlace.y);
    turnedX = vec2(dot(stepX.xz, turned), stepX.y);
    turnedY = vec2(dot(stepY.xz, turned), stepY.y);
    turnedShare = 0.5 * smoothstep(0.10, 0.0, abs(between - 0.414));
#endif
#endif
#ifdef LAYERS
#if defined(LAID) && !defined(STEEP)
    // In steps of twice as much, as copies of pictures are.
    float pixel = laid.w * 16.0 - 10.0 + vReach.z;
    float pictured = pixel + log2(float(textureSize(uLayerPictures, 0).x));
#else
    float pixel = sqrt(max(dot(stepX.xz, stepX.xz), dot(stepY.xz, stepY.xz)));
#if defined(STEEP) && defined(SOFTWARE)
    pixel = min(pixel, NARROW * sqrt(min(dot(stepX.xz, stepX.xz), dot(stepY.xz, stepY.xz))));
#endif
    float pictured = pixel * float(textureSize(uLayerPictures, 0).x);
#endif
#if defined(STEEP) && !defined(SOFTWARE)
    // Steep faces of sand and earth have no beds, and their ripples slide down.
    float rocky = max(texture(uBase, at).a, smoothstep(0.50, 0.35, own.y));
    // Dunes are nowhere so steep that their ripples would be drawn out.
    wallShare *= max(rocky, smoothstep(0.72, 0.58, own.y));
#endif
    // No two weigh the same, so that one of them is the heaviest.
    // What lies beyond the land's last cells may be any others.
    vec2 atWeights = clamp(at, uAround.z, 1.0 - uAround.z) * uAround.y;
#ifndef SOFTWARE
    // Borders between kinds of ground crumble: without this each would show the squares in which the land knows them.
    vec2 crumbled = texture(uNoise, vPlace.xz * 0.037).gb + texture(uNoise, vPlace.zx * 0.137 + 0.3).bg - 1.0;
#ifdef STEEP
    crumbled *= 1.0 - wallShare;
#endif
    atWeights += crumbled * (2.2 * uLand.x * uAround.y);
#endif
    vec4 weights = texture(uWeights, vec3(atWeights, 0.0)) + vec4(0.0001, 0.0002, 0.0003, 0.0004);
#ifdef MANY
    vec4 others = texture(uWeights, vec3(atWeights, 1.0)) + vec4(0.0005, 0.0006, 0.0007, 0.0008);
#endif
    vec4 most = weights;
#ifdef MANY
    most = max(most, others);
#endif
    float weight = max(max(most.x, most.y), max(most.z, most.w));
    vec4 colour = vec4(0.0);
    vec3 top = vec3(0.0); // the layer that shows most: number, tiles in a metre, strength
#if defined(RELIEF) && !defined(SOFTWARE)
    float stones = 0.0;
    float clods = 0.0; // how high the grain of the ground is there
#endif
#if defined(STEEP) || !defined(SOFTWARE)
    int smallest = int(log2(float(textureSize(uLayerPictures, 0).x)) + 0.5);
#endif
    do
    {
        vec4 heaviest = vec4(equal(weights, vec4(weight)));
        float layer = dot(heaviest, vec4(0.0, 1.0, 2.0, 3.0));
        float size = dot(heaviest, vTiles[0]);
        weights -= weights * heaviest;
        most = weights;
#ifdef MANY
        heaviest = vec4(equal(others, vec4(weight)));
        layer += dot(heaviest, vec4(4.0, 5.0, 6.0, 7.0));
        size += dot(heaviest, vTiles[1]);
        others -= others * heaviest;
        most = max(most, others);
#endif
        vec4 picture = SHOWN(uLayerPictures, vec3(vPlace.xz * size, layer), stepX.xz, stepY.xz, size, pictured);
#if defined(STEEP) || !defined(SOFTWARE)
        // The copy of a layer's picture that has a single pixel is its mean colour.
        vec3 plain = texelFetch(uLayerPictures, ivec3(0, 0, layer), smallest).rgb;
#endif
#ifndef SOFTWARE
        picture.rgb *= plain.r > plain.g ? withoutInk(picture.rgb, plain, 0.5) : 1.0;
#endif
#ifdef STEEP
        vec4 upright = textureGrad(uLayerPictures, vec3(wallAt * size, layer), wallX * size, wallY * size);
#ifdef SOFT
        upright = mix(upright, textureGrad(uLayerPictures, vec3(turnedAt * size, layer), turnedX * size, turnedY * size), turnedShare);
#endif
        upright.rgb *= withoutInk(upright.rgb, plain, 0.2);
#ifndef SOFTWARE
        upright.rgb = mix(plain, upright.rgb, 0.3 + 0.7 * rocky);
#endif
        picture = mix(picture, upright, wallShare);
#endif
        // The higher grain wins: stones stick out of the sand between them.
        float strength = weight * (0.25 + picture.a);
        strength *= strength * strength;
        colour += vec4(picture.rgb * picture.rgb, 1.0) * strength;
#if defined(RELIEF) && !defined(SOFTWARE)
        stones += uTiles[int(layer)].y * strength;
        clods += picture.a * strength;
#endif
        top = strength > top.z ? vec3(layer, size, strength) : top;
        weight = max(max(most.x, most.y), max(most.z, most.w));
    } while (MORE_LAYERS);
    vec3 base = colour.rgb / colour.a;
#ifndef SOFTWARE
    findFrozen(base);
#endif
#ifdef STEEP
    // Over the small blocks lie beds and hollows of 10 to 15 m, so that a wall isn't one pattern from end to end.
    vec4 beds = textureLod(uNoise, vec2(vPlace.x + 0.8 * vPlace.z, vPlace.y) * vec2(0.011, 0.034), 0.0);
    base *= 1.0 + wallShare * (1.1 * beds.r + 0.5 * beds.g - 0.82);
#endif
#ifdef RELIEF
    float size = top.y;
#ifdef STEEP
    bool onWall = wallShare > 0.5;
    vec3 relief = textureGrad(uLayerReliefs, vec3((onWall ? wallAt : vPlace.xz) * size, top.x), (onWall ? wallX : stepX.xz) * size, (onWall ? wallY : stepY.xz) * size).rgb;
    // What the picture calls up is up the wall there, which lies level on it.
    vec2 bumps = relief.xy * 2.0 - 1.0;
    bumps = onWall ? bumps.x * toRight - bumps.y * front : bumps;
#else
#ifdef LAID
    float inRelief = pixel + log2(float(textureSize(uLayerReliefs, 0).x));
#else
    float inRelief = pixel * float(textureSize(uLayerReliefs, 0).x);
#endif
    vec3 relief = SHOWN(uLayerReliefs, vec3(vPlace.xz * size, top.x), stepX.xz, stepY.xz, size, inRelief).rgb;
    vec2 bumps = relief.xy * 2.0 - 1.0;
#endif
    float near = 1.0 - smoothstep(0.5, 1.0, far / vReach.x);
#ifndef SOFTWARE
    // A layer whose picture is smooth on average is mud. Water gathers on it in calm pools, and between them it is damp but
    // doesn't glitter.
    muddy = smoothstep(0.55, 0.45, texelFetch(uLayerReliefs, ivec3(0, 0, top.x), smallest).b) * (1.0 - snowy) * (1.0 - icy);
    clods /= colour.a;
    vec4 low = texture(uNoise, vPlace.xz * 0.029 + 0.17);
    // Clods stand out of the water, and the mud around it is the darker and smoother the nearer it lies.
    float sunk = 0.5 * low.g + 0.5 * low.b - 0.10 * (clods - 0.5);
    float calm = muddy * near * smoothstep(0.16, 0.06, length(lean));
    float pool = calm * smoothstep(0.525, 0.555, sunk);
    float soaked = calm * smoothstep(0.42, 0.54, sunk);
    relief.z = max(relief.z, mix(0.66, 0.40, soaked) * muddy);
    relief.z = mix(relief.z, 0.05, pool);
    bumps *= (1.0 - 0.95 * pool) * (1.0 - 0.4 * soaked) * (1.0 - 0.3 * muddy) * (1.0 - 0.75 * snowy);
    // Ripples of sand show up close. They don't hold on the steep side of a dune, where sand slides.
    float sandy = paleness(base) * (1.0 - snowy) * (1.0 - icy);
    bumps *= 1.0 - sandy * max(smoothstep(10.0, 45.0, far), smoothstep(0.38, 0.52, length(lean)));
    base *= (1.0 - 0.30 * soaked) * (1.0 - 0.35 * pool);
#endif
#if defined(STEEP) && !defined(SOFTWARE)
    bumps *= 1.0 - 0.5 * wallShare;
#endif
#ifndef SOFTWARE
    // In a low sun every crumb would be white on one side and black on the other.
    bumps *= min(0.45 + 1.3 * uToSun.y, 1.0);
#endif
#ifndef SOFTWARE
    vec2 ownSlope = lean;
#endif
    lean += bumps * near * 1.3;
    rough = mix(rough, relief.z, near);
#ifndef SOFTWARE
    // Water wets its shore, which is dark and shines.
    float above = vPlace.y - uHigh.z - 0.5 * (low.g - 0.5);
    float shore = near * smoothstep(0.32, 0.02, above) * step(-0.8, above) * (1.0 - snowy) * (1.0 - icy);
    base *= 1.0 - 0.36 * shore * (1.0 - 0.5 * soaked);
    rough = mix(rough, min(rough, 0.42), shore);
#endif
#ifndef SOFTWARE
    // Wheels press stones into the lanes of a road and throw them to its rims, and rain washes them together.
    stones *= (1.0 - pool) * (1.0 - 0.7 * sandy) * (1.0 - snowy) * (1.0 - icy) * near / colour.a;
#ifdef STEEP
    stones *= 1.0 - wallShare;
#endif
    if (stones > 0.1)
    {
        vec3 soil = mix(base, vec3(dot(base, vec3(0.33))), 0.25);
        float gathered = smoothstep(0.18, 0.75, shape.a + 0.8 * (texture(uNoise, vPlace.xz * 0.083).g - 0.5));
        float bare = 1.0 - min(0.55 + 0.25 * stones, 1.0) * gathered;
        // Wheels and rain break mud up into clods.
        bare *= 1.0 - 0.75 * muddy * (1.0 - soaked);
        strewStones(base, lean, ownSlope, soil, 0.05 + 0.35 * bare, vec2(0.6, 0.8), 1.13);
        strewStones(base, lean, ownSlope, soil, 0.04 + 0.85 * bare * sqrt(bare), vec2(1.0, 0.0), 0.42);
        float large = min(0.35 + 0.25 * stones, 1.0) * gathered * smoothstep(0.35, 0.60, texture(uNoise, vPlace.zx * 0.031).g);
        strewStones(base, lean, ownSlope, soil, 0.12 + 0.88 * (1.0 - large), vec2(0.8, 0.6), 0.13);
    }
#endif
#else
    vec4 plain = texture(uBase, at);
    plain.rgb *= plain.rgb;
    base = mix(base, plain.rgb, smoothstep(0.45, 1.0, far / vReach.y));
#endif
#else
    vec4 plain = texture(uBase, at);
    vec3 base = plain.rgb * plain.rgb;
#ifndef SOFTWARE
    findFrozen(base);
#endif
#endif
#ifndef RELIEF
    // Where a cliff falls within a step of the land, the picture of its slopes only knows the level ground above and below.
    // It mostly looks the way the land around it falls: a wall that runs across the land's squares would show each as a stripe.
#ifndef LAID
    vec3 face = normalize(cross(dFdx(vPlace), dFdy(vPlace)));
#endif
    vec2 falls = textureLod(uGround, atHeight, 4.0).xy - 0.5;
    vec2 wallLean = mix(face.xz * sign(face.y), falls * (length(face.xz) / max(length(falls), 0.01)), 0.8);
    lean = mix(lean, wallLean, smoothstep(0.55, 0.35, abs(face.y)));
#endif
#ifdef CLIFFS
    vec3 cliffFace = vec3(0.0, 1.0, 0.0);
    if (cliff > 0.0)
    {
        // All pictures run to the right as one looks at the wall, so that none is its neighbour's mirror image.
        vec2 toRight = vec2(outwards.y < 0.0 ? 1.0 : -1.0, outwards.x < 0.0 ? -1.0 : 1.0);
        vec2 tiltX;
        vec2 tiltZ;
        vec2 flipX = vec2(toRight.y, 1.0);
        vec2 flipZ = vec2(toRight.x, 1.0);
        vec4 rockX = rockAt(vPlace.zy * flipX, wallStepX.zy * flipX, wallStepY.zy * flipX, tiltX);
        vec4 rockZ = rockAt(vPlace.xy * flipZ, wallStepX.xy * flipZ, wallStepY.xy * flipZ, tiltZ);
        // Where a wall turns, the stones of one side that stand out cover those of the other.
        float turned = smoothstep(-0.12, 0.12, 2.0 * (abs(outwards.x) - abs(outwards.y)) + rockX.a - rockZ.a);
        vec3 rock = min(mix(rockZ.rgb, rockX.rgb, turned), 2.2);
        // From a few steps away its pictures are too coarse: pits and grains are added.
        vec2 grainy = vec2(vPlace.x + vPlace.z, vPlace.y);
        float pits = texture(uNoise, grainy * 0.17).b + texture(uNoise, grainy * 0.71).b - 1.0;
        rock *= 1.0 + 0.55 * pits * smoothstep(45.0, 12.0, far);
        vec3 tilt = mix(vec3(tiltZ.x * toRight.x, tiltZ.y, 0.0), vec3(0.0, tiltX.y, tiltX.x * toRight.y), turned);
        // Walls of ice and snow have a little of the rock's clefts, and nothing of what grows on it.
        float icy = smoothstep(0.02, 0.07, ground.b - ground.r) * smoothstep(0.25, 0.42, ground.b);
        rock = mix(rock, vec3(0.7, 0.76, 0.8) + vec3(0.3, 0.24, 0.2) * rock.g, icy);
        // The land knows its colours as seen from above. On a sheer wall each would be drawn out from top to foot.
        vec3 tone = mix(ground.rgb, 1.0 / uWall.rgb, smoothstep(0.55, 0.35, level) * (1.0 - icy));
        // Bluish rock is that of the far north. Snow lies in its gullies, and on whatever leans back.
        float gully = texture(uNoise, vec2(vPlace.x + vPlace.z, 0.45 * vPlace.y) * 0.011).g;
        float north = smoothstep(1.0, 1.1, uWall.r / uWall.b) * (1.0 - icy);
        float held = north * smoothstep(0.62, 0.74, 0.55 * level + 0.62 * gully + 0.06 * clamp(tilt.y, -1.0, 1.0));
        tilt *= (1.0 - 0.35 * north) * (1.0 - 0.7 * held);
        rock = mix(rock, vec3(1.0), 0.35 * north);
        base = mix(base, mix(rock * tone, vec3(0.72, 0.77, 0.84), held), cliff);
        rough = mix(rough, 0.92, cliff);
        cliffFace = normalize(vec3(outwards.x, 0.0, outwards.y) * sqrt(max(0.0, 1.0 - level * level)) + vec3(0.0, level, 0.0) + tilt * (1.0 - 0.6 * icy));
    }
    base *= 1.0 - 0.5 * gap;
    // On the bare slopes at the foot of bedded walls the beds go on, half covered by what has rolled down.
    float leaning = isBedded() * smoothstep(0.94, 0.86, level) * (1.0 - cliff) * (1.0 - gap) * (1.0 - paleness(base));
    if (leaning > 0.0)
    {
        // Drawn out along the slope, the picture shows its beds only, and none of its joints.
        const vec2 DRAWN = vec2(0.006, 0.031);
        vec2 covered = texture(uNoise, vPlace.xz * 0.021).gb;
        vec2 bedAt = abs(outwards.x) > abs(outwards.y) ? vPlace.zy : vPlace.xy;
        vec2 bedX = abs(outwards.x) > abs(outwards.y) ? wallStepX.zy : wallStepX.xy;
        vec2 bedY = abs(outwards.x) > abs(outwards.y) ? wallStepY.zy : wallStepY.xy;
        bedAt.y += 3.0 * covered.x + 0.9 * texture(uNoise, vPlace.xz * 0.13).b;
        vec3 bed = textureGrad(uLayerPictures, vec3(bedAt * DRAWN, uWall.w), bedX * DRAWN, bedY * DRAWN).rgb;
        bed *= bed * uWall.rgb;
        base *= mix(vec3(1.0), min(bed, 1.7), 0.75 * leaning * smoothstep(0.62, 0.42, covered.y));
    }
#endif
#ifndef SOFTWARE
    // Wind heaps up clean sand: the earth below it shows nowhere on the slope of a dune, only soft beds and ripples do.
    vec4 heap = textureLod(uBase, at, 4.0);
    heap.rgb *= heap.rgb;
    float dune = paleness(heap.rgb) * smoothstep(0.16, 0.32, length(slope.xz)) * smoothstep(0.20, 0.05, heap.a);
    if (dune > 0.0)
    {
        float beds = texture(uNoise, vec2(vPlace.x + vPlace.z, 7.0 * vPlace.y) * 0.013).g - 0.5;
        float bent = texture(uNoise, vPlace.xz * 0.027).r;
        float ripples = sin(9.0 * dot(vPlace, vec3(0.8, 0.9, 0.6)) + 22.0 * bent) * smoothstep(70.0, 25.0, far);
        base = mix(base, heap.rgb * (1.0 + 0.22 * beds + 0.035 * ripples), 0.92 * dune);
        lean = mix(lean, slope.xz, 0.7 * dune);
    }
#endif
    // Large patches of drier and lusher ground, so that no tile repeats to the eye.
    float wall = 1.0 - sqrt(max(0.0, 1.0 - dot(lean, lean)));
    float patches = (0.76 * shape.a - 0.38) * (1.0 - min(wall * 1.8, 0.8));
#ifndef SOFTWARE
    // Snow and dunes are clean.
    patches *= 1.0 - 0.85 * max(dune, max(snowy, icy));
#endif
    base *= 1.0 + patches;
#ifndef SOFTWARE
    // On level ground far off, flat patterns would be drawn out to streaks.
    float seen = dot(vec3(lean.x, sqrt(max(0.02, 1.0 - dot(lean, lean))), lean.y), uEye.xyz - vPlace) / far;
    seen = mix(0.2, 1.0, smoothstep(0.06, 0.30, seen));
    // Seen from above, the grain of a slope would be drawn out to streaks as well: it is taken from the side there.
    bool alongZ = abs(slope.x) > abs(slope.z);
    vec3 aside = grainAt(alongZ ? vPlace.zy : vPlace.xy, far);
    aside.xy = alongZ ? vec2(-sign(slope.x) * aside.y, aside.x) : vec2(aside.x, -sign(slope.z) * aside.y);
    vec3 uneven = mix(grainAt(vPlace.xz, far), aside, smoothstep(0.80, 0.66, slope.y)) * seen;
    vec3 lumps = bumpsAt(vPlace.xz, 36.0) * seen;
    float green = greenOf(base);
    float pale = paleness(base);
    float even = max(max(min(1.6 * wall, 0.8), max(0.6 * pale, 0.9 * dune)), max(snowy, icy));
#ifdef CLIFFS
    even = max(even, min(0.9 * cliff, 0.8));
#endif
    base = inPatches(grown(base, green, uneven.z, far), uneven.z, far, even);
    // Loose ground is never flat: low sun and headlights bring out its bumps. Tarmac and concrete, which have hardly any colour, and
    // wet mud are smooth.
    float loose = smoothstep(0.15, 0.40, 1.0 - base.b / max(base.r, base.g)) * (1.0 - 0.7 * shape.z) * (1.0 - 0.8 * muddy);
#ifdef STEEP
    loose *= 1.0 - wallShare;
#endif
#ifdef CLIFFS
    loose *= 1.0 - cliff;
#endif
    // Wind smooths pale sand.
    loose *= 1.0 - 0.85 * pale;
    lean += uneven.xy * (loose * mix(0.12, mix(1.6, 2.0, green), smoothstep(10.0, 60.0, far)));
    lean += lumps.xy * (loose * 1.1 * smoothstep(160.0, 70.0, far));
    base *= 1.0 + loose * lumps.z;
    // Grains of sand and crumbs of earth show up close, where they are finer than the pictures.
    base *= 1.0 + (texture(uNoise, vPlace.xz * 0.83).b - 0.5) * 0.2 * (1.0 - snowy) * smoothstep(0.25, 0.08, wall) * smoothstep(16.0, 5.0, far);
    // However many of these meet, no ground but snow is nearly white.
    float bright = max(max(base.r, base.g), 0.001);
    base *= mix(min(1.0, (0.48 + 0.5 * (bright - 0.48)) / bright), 1.0, max(snowy, icy));
    if (snowy + icy > 0.0)
    {
        vec3 drifts = driftsAt(vPlace.xz);
        // Wind sweeps lakes clear in some places only.
        float swept = icy * smoothstep(0.57, 0.50, drifts.z + 0.5 * uneven.z);
        base = mix(base, vec3(0.78, 0.81, 0.86), icy - swept);
        rough = mix(mix(rough, 0.9, icy), 0.18, swept);
        float snow = (snowy + icy - swept) * (1.0 - min(2.0 * wall, 1.0));
        lean += (2.1 * drifts.xy + 0.35 * uneven.xy * smoothstep(20.0, 80.0, far)) * snow;
        // Hollows only see the blue sky.
        base *= mix(vec3(1.0), mix(vec3(0.86, 0.92, 1.0), vec3(1.03, 1.02, 1.0), smoothstep(0.36, 0.58, drifts.z)), snow);
    }
#endif
#if defined(STEEP) || !defined(RELIEF)
    // No lawn grows on a wall: there it slid off the earth.
    float bare = clamp(wall * 6.7 - 2.5, 0.0, 1.0) * clamp((base.g - base.r) * 40.0 + 1.0, 0.0, 1.0) * clamp((base.g - base.b) * 30.0, 0.0, 1.0);
    base = mix(base, vec3(0.19, 0.135, 0.085) * (0.45 + 7.0 * base.g), 0.85 * bare);
#endif
#ifndef RELIEF
    // From far, rock shows its beds, and the picture of its layer in large on the walls; loose ground only its unevenness.
    float steep = smoothstep(0.10, 0.30, wall) * max(plain.a, smoothstep(0.35, 0.50, wall));
#ifdef CLIFFS
    steep *= 1.0 - cliff;
#endif
    vec2 looks = abs(falls);
    vec2 side = looks.x > looks.y ? vPlace.zy : vPlace.xy;
    vec4 grain = textureLod(uNoise, steep > 0.0 ? side * vec2(0.0045, 0.038) : vPlace.xz * 0.031, 0.0);
    vec3 block = vec3(side.x * 0.022, side.y * 0.026 + grain.r * 0.3, uWall.w);
    float copy = log2(max(far * 0.032, 1.0));
    vec4 rock = textureLod(uLayerPictures, block, copy);
    float ledges = smoothstep(0.42, 0.57, grain.r * 0.36 + grain.g * 0.34 + grain.b * 0.30) - 0.5;
    float detail = mix((grain.b - 0.5) * max(0.55 - 1.6 * wall, 0.0), ledges * 0.5 + (rock.a - 0.5) * 0.95, steep);
    float beyond = smoothstep(0.3, 0.9, far / vReach.y);
    vec3 pattern = min(rock.rgb * rock.rgb * uWall.rgb, 1.6);
    // Walls of ice and snow have a little of the rock's clefts, and nothing of what grows on it.
    float frozen = smoothstep(0.02, 0.07, base.b - base.r) * smoothstep(0.25, 0.42, base.b);
    detail *= 1.0 - 0.65 * frozen * steep;
    pattern = mix(pattern, vec3(0.7, 0.76, 0.8) + vec3(0.3, 0.24, 0.2) * pattern.g, frozen);
    steep *= beyond;
    base *= (1.0 + detail * beyond) * mix(vec3(1.0), pattern, steep);
    // Ledges stick out into the light, and blocks between the joints look each its own way.
    lean *= 1.0 - 0.5 * ledges * steep;
#ifdef SOFT
    lean += (textureLod(uLayerReliefs, block, copy).xy - 0.5) * (2.0 * steep);
#endif
#endif
    float rut = shape.z;
    // Pressed earth shows damp soil between what grows on it; pressed snow is blue and stays dry.
#ifdef SOFTWARE
    float snowy = smoothstep(0.40, 0.62, base.b);
#endif
#ifndef SOFTWARE
    // Sand and red desert earth are dry below their surface too.
    float dry = smoothstep(1.75, 2.10, base.r / max(base.g, 0.001)) * (1.0 - muddy);
    rut *= 1.0 - 0.7 * max(pale, dry);
#endif
    base = mix(base, vec3(1.12, 0.97, 0.78) * dot(base, vec3(0.3333)), 0.75 * rut * (1.0 - snowy));
    base *= 1.0 - rut * mix(vec3(0.32), vec3(0.36, 0.27, 0.17), snowy);
#ifdef SOFTWARE
    rough = mix(rough, mix(0.45, 0.75, snowy), rut);
#else
    rough = mix(rough, max(0.66, 0.8 * snowy), rut * (1.0 - muddy));
#endif
#ifndef SOFTWARE
    // However wet and shaded, earth is never black. What is dark around gets lighter as a whole, so that it keeps its grain.
    vec3 around = textureLod(uBase, at, 1.0).rgb;
    float light = max(mix(max(base.r, base.g), max(around.r * around.r, around.g * around.g), 0.6), 0.01);
    base *= sqrt(1.0 + 0.004 / (light * light));
#endif
    vec3 n = normalize(vec3(lean.x, sqrt(max(0.02, 1.0 - dot(lean, lean))), lean.y));
#ifdef CLIFFS
    n = normalize(mix(n, cliffFace, cliff));
#endif
    float open;
#ifdef CLIFFS
    // The land knows its shadows as seen from above, too: each would be drawn out over a whole wall as a blot. What shines on the
    // ground before a wall shines on the wall.
    vec4 land = landLight(vPlace);
    if (cliff > 0.0)
    {
        vec3 before = vec3(outwards.x, 0.0, outwards.y);
        land.rgb = max(land.rgb, cliff * max(landLight(vPlace + 1.5 * before).rgb, landLight(vPlace + 3.5 * before).rgb));
    }
    float sun = sunAmid(land, 2.5 * cliff, open) * vSunny;
    open = mix(open, max(open, 0.70), cliff);
#else
    float sun = sunAt(vPlace, 0.0, open) * vSunny;
#endif
    // What hides the sky from the foot of things dims the sun's light around them too.
    float facing = max(dot(n, uToSun.xyz), 0.0);
    vec3 sky = skyLight(n);
#ifndef SOFTWARE
    // The lower the sun stands above a slope, the longer is the shadow of each crumb. All of them would make bare ground look like fur.
    float broad = max(dot(slope, uToSun.xyz), 0.0);
    float shown = max(clamp(0.12 + 1.7 * broad, 0.0, 1.0), max(green, snowy + icy));
#ifdef CLIFFS
    shown = max(shown, cliff);
    slope = mix(slope, n, cliff);
#endif
    facing = mix(broad, facing, min(shown, 1.0));
    // The sky is brightest around the sun, so that ground has its forms in the shade too.
    sky *= 1.0 + clamp(dot(0.25 * slope.xz + 0.9 * (n.xz - slope.xz), uToSun.xz), -0.35, 0.35);
    // Sand is so bright that the sunlit side of one dune shines into the shade of the next.
    sky += uSun.rgb * vec3(0.11, 0.09, 0.06) * (pale * (1.0 - max(snowy, icy)) * (1.0 - min(3.0 * facing, 1.0) * sun));
#ifdef CLIFFS
    // Sunlit rock and ground shine into the clefts of a wall, which would be black slots in it otherwise.
    sky += uSun.rgb * (0.11 * cliff * land.r);
#endif
#endif
    vec3 lamps = glowThere * (0.4 + 0.6 * n.y) + lampLight(vPlace, n);
#ifndef SOFTWARE
    // Eyes make out no grain by moonlight: the land lies there in broad, calm tones, and only lamps show what it is made of.
    float dim = uNight.w * (1.0 - lampShare);
#ifdef CLIFFS
    dim *= 1.0 - 0.7 * cliff;
#endif
    facing = mix(facing, broad, 0.8 * dim);
    base = mix(base, byMoonlight(textureLod(uBase, at, 1.0).rgb) * (1.0 - 0.3 * shape.z), 0.75 * dim);
#endif
    facing *= 0.4 + 0.6 * open;
#if defined(RELIEF) && !defined(SOFTWARE)
    facing *= sunAmongStones;
#endif
#ifndef SOFTWARE
    // Sunlit ground around lights up what lies in the shade of single things, and the sides that look away from the sun.
    sky += uSun.rgb * (0.05 * (1.0 - min(3.0 * facing, 1.0) * sun) * open * (1.0 - 0.8 * max(snowy, icy)));
#endif
    vec3 c = base * (uSun.rgb * (facing * sun) + sky * open + lamps);
#if defined(RELIEF) || !defined(SOFTWARE)
    // Wet ground and ice shine.
    vec3 look = (uEye.xyz - vPlace) / far;
    float wet = 1.0 - rough;
    float rise = 1.0 - clamp(dot(n, look), 0.0, 1.0);
    float shine = wet * wet;
#ifndef SOFTWARE
    // What is only damp doesn't glitter.
    shine *= smoothstep(0.35, 0.75, wet);
#endif
    float mirror = shine * (0.04 + 0.7 * rise * rise * rise * rise);
    vec3 half_ = normalize(look + uToSun.xyz);
    float glint = pow(max(dot(n, half_), 0.0), 8.0 + 120.0 * wet) * shine * 0.9;
    c += surroundings(reflect(-look, n), 0.4) * mirror * open + uSun.rgb * (glint * sun);
#ifdef SOFT
    // Single crystals of snow flash as one passes them.
    vec2 crystal = floor(vPlace.xz * 64.0);
    float facet = fract(sin(dot(crystal, vec2(12.9898, 78.233))) * 43758.5);
    float flash = smoothstep(0.992, 1.0, fract(facet * 61.0 + dot(look, vec3(2.3, 1.1, 1.7)))) * (1.0 - smoothstep(7.0, 20.0, far));
    c += uSun.rgb * (flash * snowy * (1.0 - rut) * sun * 2.4);
#endif
#endif
    oColour = finish(mix(c, vAir.rgb, vAir.a));
}
