// The scene as a camera sees it that turns to follow a vehicle while the shutter is open: the land is streaked, the vehicle is sharp,
// and its wheels turn.
in vec2 vAt;
uniform sampler2D uPicture;
uniform sampler2D uDepth;
uniform vec2 uRange;     // nearest and farthest
uniform vec2 uSlope;     // half of what is seen one metre ahead, across and up
uniform vec4 uPan;       // the camera's turn, in its axes: its axis times the angle; w: a number that differs from frame to frame
uniform vec2 uBand;      // metres ahead at which the first vehicle begins and the last one ends
uniform vec4 uBoxes[9];  // three rows for each vehicle, which turn the camera's axes into those of its box; it reaches from -1 to 1
uniform vec4 uWays[3];   // how far each vehicle moves
uniform vec4 uWheels[8]; // middle of each wheel; w: radius
uniform vec4 uAxles[8];  // direction of each axle; w: how far the wheel turns
uniform sampler2D uHeights;
uniform mat4 uToHeights; // from the camera's axes to a place in the picture of heights (xz) and to its values (y)
uniform vec4 uWater;     // from the camera's axes to the height above the water around the first vehicle
out vec4 oColour;

const int TAPS = 24;

vec3 placeAt(vec2 at)
{
    float z = texture(uDepth, at * 0.5 + 0.5).r * 2.0 - 1.0;
    return vec3(at * uSlope, 1.0) * (2.0 * uRange.x * uRange.y / (uRange.y + uRange.x - z * (uRange.y - uRange.x)));
}

// Grass that stands below a vehicle moves past it. `PLANT` in leaves.glsl has the same value.
bool isPlant(vec2 at)
{
    const float PLANT = 4.0 / 255.0;
    ivec2 pixel = ivec2((at * 0.5 + 0.5) * vec2(textureSize(uPicture, 0)));
    return abs(texelFetch(uPicture, pixel, 0).a - PLANT) < 0.5 / 255.0;
}

// What shows through water is drawn with it, and moves as little: a tyre's submerged part would lie as a sharp shard on its surface.
bool isSubmerged(vec3 p)
{
    return dot(uWater, vec4(p, 1.0)) < 0.01;
}

// The ground stands still also where it reaches into the box round a vehicle.
bool isGround(vec3 p)
{
    if (isSubmerged(p))
        return true;
    vec3 at = (uToHeights * vec4(p, 1.0)).xyz;
    return at.y < texture(uHeights, at.xz).r;
}

// The vehicle at a place, or -1.
int vehicleAt(vec3 p)
{
    if (isGround(p))
        return -1;
    for (int i = 0; i < 3; i++)
    {
        vec4 q = vec4(p, 1.0);
        vec3 inside = abs(vec3(dot(uBoxes[3 * i], q), dot(uBoxes[3 * i + 1], q), dot(uBoxes[3 * i + 2], q)));
        if (max(inside.x, max(inside.y, inside.z)) < 1.0)
            return i;
    }
    return -1;
}

const float HALF_WIDTH = 0.25; // of a wheel

int wheelAt(vec3 p)
{
    if (isGround(p))
        return -1;
    for (int i = 0; i < 8; i++)
    {
        vec3 off = p - uWheels[i].xyz;
        float aside = dot(off, uAxles[i].xyz);
        if (abs(aside) < HALF_WIDTH && length(off - aside * uAxles[i].xyz) < uWheels[i].w)
            return i;
    }
    return -1;
}

// The share of light that reaches the ground beside tyres. The dark gap below a tyre moves along with it, so that no motion blurs it.
float litBesideTyres(vec3 p)
{
    float lit = 1.0;
    for (int i = 0; i < 8; i++)
    {
        vec3 off = p - uWheels[i].xyz;
        float aside = dot(off, uAxles[i].xyz);
        float gap = max(length(off - aside * uAxles[i].xyz) - uWheels[i].w, 0.0);
        float beside = max(abs(aside) - 0.6 * HALF_WIDTH, 0.0);
        lit = min(lit, 1.0 - 0.85 * exp2(-gap * 28.0 - beside * 18.0));
    }
    return lit;
}

void main()
{
    // What moves by less than this part of the picture's height looks sharp anyway.
    const float LEAST = 0.001;
    vec3 p = placeAt(vAt);
    vec4 c = texture(uPicture, vAt * 0.5 + 0.5);
    bool isFree = p.z < uBand.x || p.z > uBand.y || isPlant(vAt);
    int wheel = isFree ? -1 : wheelAt(p);
    int vehicle = isFree || wheel >= 0 ? -1 : vehicleAt(p);
    // While the camera turns, all moves past it the other way.
    vec3 way = cross(p, uPan.xyz) + (vehicle < 0 ? vec3(0.0) : uWays[vehicle].xyz);
    // The camera follows the first vehicle, which stays sharp from end to end.
    if (wheel < 0 && (vehicle == 0 || length(way) < LEAST * p.z * uSlope.y))
    {
        oColour = c;
        return;
    }
    float first = fract(52.9829 * fract(dot(gl_FragCoord.xy, vec2(0.06711, 0.00584))) + uPan.w);
    float total = 1.0;
    float turned = 0.0;
    if (wheel >= 0)
    {
        // Spokes blur, while the tyre's lugs and letters stay readable: its blur is short, and lies over a sharp picture.
        vec3 off = p - uWheels[wheel].xyz;
        float out_ = length(off - dot(off, uAxles[wheel].xyz) * uAxles[wheel].xyz) / uWheels[wheel].w;
        float tyre = smoothstep(0.55, 0.70, out_);
        turned = uAxles[wheel].w * mix(1.0, 0.35, tyre);
        total = 1.0 + 0.5 * float(TAPS) * tyre;
        c.rgb *= total;
    }
    for (int i = 0; i < TAPS; i++)
    {
        float part = (float(i) + first) / float(TAPS) - 0.5;
        vec3 there = p + way * part;
        if (wheel >= 0)
        {
            vec3 axle = uAxles[wheel].xyz;
            vec3 off = p - uWheels[wheel].xyz;
            vec3 along = axle * dot(off, axle);
            float turn = turned * part;
            there = uWheels[wheel].xyz + along + (off - along) * cos(turn) + cross(axle, off) * sin(turn);
        }
        vec2 at = there.xy / (max(there.z, uRange.x) * uSlope);
        if (max(abs(at.x), abs(at.y)) > 1.0)
            continue;
        // What is sharp must not be smeared over what moves past it.
        vec3 found = placeAt(at);
        if (wheel >= 0)
        {
            // A wing or bump before the wheel would leave a streak round it.
            if (wheelAt(found) != wheel || isPlant(at))
                continue;
        }
        else
        {
            bool isAlone = found.z < uBand.x || found.z > uBand.y || isPlant(at);
            if ((isAlone ? -1 : vehicleAt(found)) != vehicle || (!isAlone && wheelAt(found) >= 0))
                continue;
        }
        c.rgb += texture(uPicture, at * 0.5 + 0.5).rgb;
        total += 1.0;
    }
    float lit = wheel < 0 && !isFree && vehicle < 0 && !isSubmerged(p) ? litBesideTyres(p) : 1.0;
    oColour = vec4(c.rgb * (lit / total), c.a);
}
