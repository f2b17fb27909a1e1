#include frame.glsl

in vec3 vPlace;
uniform sampler2D uPicture; // the scene without its water, or the one before
uniform mat4 uToPicture;    // from the world
uniform sampler2D uDepth;
uniform samplerCube uCube;  // the land around, for what the picture doesn't hold
uniform int uCubeShare;
uniform vec2 uRange;        // nearest and farthest
#ifndef SOFTWARE
uniform mat4 uToVehicle;    // from the picture to the box round the vehicle whose image is drawn by itself
#endif
out vec4 oColour;           // a: metres from the surface down to what lies below it, up to one

#if defined(STILL)
const int STEPS = 80;
#elif defined(SOFT)
const int STEPS = 20;
#else
const int STEPS = 10;
#endif

// Whether the picture shows that vehicle here.
bool isVehicle(vec3 p)
{
#ifdef SOFTWARE
    return false;
#else
    vec4 at = uToVehicle * vec4(p, 1.0);
    vec3 inside = abs(at.xyz / at.w);
    return max(inside.x, max(inside.y, inside.z)) < 1.0;
#endif
}

void main()
{
    vec3 look = vPlace - uEye.xyz;
    vec3 way = normalize(vec3(look.x, abs(look.y), look.z));
    vec4 start = uToPicture * vec4(vPlace, 1.0);
    vec4 step_ = uToPicture * vec4(way, 0.0);
    float reach = step_.w < 0.0 ? min(900.0, -0.9 * start.w / step_.w) : 900.0;
    vec4 end = start + step_ * reach;
    // Depth runs evenly along a line in the picture.
    vec3 from = start.xyz / start.w * 0.5 + 0.5;
    vec3 line = end.xyz / end.w * 0.5 + 0.5 - from;
    float inside = line.y > 0.0 ? min((1.0 - from.y) / line.y, 1.0) : 1.0;
    line *= inside;

    float passed = line.z * (2.0 / float(STEPS));
    float before = 0.0;
    float hit = 0.0;
    for (int i = 1; i <= STEPS; i++)
    {
        float at = float(i) / float(STEPS);
        vec3 p = from + line * at;
        float there = textureLod(uDepth, p.xy, 0.0).r;
        // What stands before the water hides its image, and isn't part of it. Nor is what the way has long passed: a thin line
        // would show once for each step.
        if (hit == 0.0 && there < p.z && there > max(from.z, p.z - passed) && !isVehicle(vec3(p.xy, there)))
            hit = at;
        before = hit == 0.0 ? at : before;
    }
    float sure = 1.0;
    if (hit > 0.0)
    {
        for (int i = 0; i < 4; i++)
        {
            float middle = (before + hit) * 0.5;
            vec3 p = from + line * middle;
            float there = textureLod(uDepth, p.xy, 0.0).r;
            bool behind = there < p.z && !isVehicle(vec3(p.xy, there));
            hit = behind ? middle : hit;
            before = behind ? before : middle;
        }
    }
    else
    {
        // A vehicle on the shore hides the land that the water mirrors: its own colours must not lie on the water behind it.
        hit = 1.0;
        bool isHidden = textureLod(uDepth, from.xy + line.xy, 0.0).r < from.z;
        sure = inside < 1.0 || isHidden ? 0.0 : 1.0;
    }
    vec2 found = from.xy + line.xy * hit;
    sure *= smoothstep(1.0, 0.9, found.y);
    sure = isVehicle(vec3(found, textureLod(uDepth, found, 0.0).r)) ? 0.0 : sure;
    vec3 other = finish(surroundings(way, 0.02)).rgb;
    if (uCubeShare > 0)
        other = textureLod(uCube, way, 0.0).rgb;
    vec3 seen = mix(other, textureLod(uPicture, found, 0.0).rgb, sure);

    float below = textureLod(uDepth, from.xy, 0.0).r * 2.0 - 1.0;
    float far = 2.0 * uRange.x * uRange.y / (uRange.y + uRange.x - below * (uRange.y - uRange.x));
    float deep = -look.y * (far / start.w - 1.0);
    oColour = vec4(seen, deep < 0.0 ? 1.0 : min(deep, 1.0));
}
