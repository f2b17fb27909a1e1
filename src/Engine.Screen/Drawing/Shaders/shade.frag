// The light that a thing keeps from the ground below it.
#ifndef SOFTWARE
#include frame.glsl

in float vSunny;
uniform float uSunny; // 1 if the sun's own shadows are drawn as well
#endif
in vec3 vPlace;
in float vClear;
flat in vec4 vFoot;
flat in vec3 vAxle;
uniform vec4 uMiddle; // of the thing's underside; w: half its width
uniform vec4 uAhead;  // its way ahead on the ground; w: half its length
uniform vec2 uTilt;   // how much its underside rises along x and z
uniform float uStrength;
out vec4 oColour;

// Metres between the ground and the underside of a vehicle that stands on it.
const float CLEARANCE = 0.42;

void main()
{
    vec2 way = vPlace.xz - uMiddle.xz;
    vec2 at = vec2(dot(way, vec2(uAhead.z, -uAhead.x)), dot(way, uAhead.xz));
    // The share of the sky that the underside hides: almost all of it in the middle, half of it below the body's edge, and nothing
    // half a metre farther out. Once the vehicle has left the ground, as in a jump, light soon gets below it.
    float high = CLEARANCE + max(uMiddle.y + dot(way, uTilt) - vPlace.y - 0.25, 0.0);
    vec2 half_ = vec2(uMiddle.w, uAhead.w);
    vec4 ends = vec4(half_ + at, half_ - at);
    ends *= inversesqrt(ends * ends + high * high);
    vec2 over = 0.5 * (ends.xy + ends.zw);
    float hidden = max(over.x * over.y - 0.12, 0.0) / 0.88;
    // A wall before or beside the vehicle rises out of its shade.
    hidden *= smoothstep(2.0, 0.5, vPlace.y - uMiddle.y);
#ifndef SOFTWARE
    // Where the sun shines in below the body, the sky's light counts less.
    if (uSunny > 0.0)
    {
        float open;
        float sun = uSun.g * max(uToSun.y, 0.0) * sunAt(vPlace, open) * vSunny;
        float sky = uAbove.g * open;
        hidden *= mix(0.35, 1.0, sky / max(sky + sun, 0.0001));
    }
#endif
    float lit = 1.0 - uStrength * hidden;
    way = vPlace.xz - vFoot.xz;
    float aside = max(abs(dot(way, vAxle.xy)) - vAxle.z, 0.0);
    float along = dot(way, vec2(-vAxle.y, vAxle.x));
    // Air between the ground and the round tyre, which may stand before a wall. Where the tyre is pressed in, there is none.
    float air = max(length(vec2(along, vPlace.y - vFoot.y - vFoot.w)) - vFoot.w, 0.0);
    // The narrow gap beside the tyre's foot is almost black; a hand's breadth farther out there is only some shade.
    lit *= 1.0 - 0.66 * exp2(-air * 16.0 - aside * 16.0) - 0.32 * exp2(-air * 4.5 - aside * 5.0);
    oColour = vec4(vec3(0.0), (1.0 - lit) * vClear);
}
