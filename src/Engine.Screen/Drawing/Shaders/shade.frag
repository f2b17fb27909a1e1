// The light that a thing keeps from the ground below it.
in vec3 vPlace;
in float vClear;
flat in vec4 vFoot;
flat in vec3 vAxle;
uniform vec4 uMiddle; // of the thing's underside; w: half its width
uniform vec4 uAhead;  // its way ahead on the ground; w: half its length
uniform float uStrength;
out vec4 oColour;

void main()
{
    vec2 way = vPlace.xz - uMiddle.xz;
    vec2 at = vec2(dot(way, vec2(uAhead.z, -uAhead.x)), dot(way, uAhead.xz));
    // Before and behind the axles the body is higher above the ground, and keeps less light from it. Beside the body nothing
    // is darkened, or the vehicle would seem to stand in soot.
    vec2 beyond = max(abs(at) - vec2(uMiddle.w - 0.6, 0.62 * uAhead.w - 0.4), 0.0);
    float edge = clamp(1.0 - length(beyond * vec2(1.6, 1.0 / (0.38 * uAhead.w + 0.45))), 0.0, 1.0);
    // Once it has left the ground, as in a jump, light soon gets below it.
    float gap = max(uMiddle.y - vPlace.y - 0.25, 0.0);
    float lit = 1.0 - uStrength * edge * edge * (3.0 - 2.0 * edge) * 0.865 / (1.0 + gap * gap * 14.0);
    way = vPlace.xz - vFoot.xz;
    float aside = max(abs(dot(way, vAxle.xy)) - vAxle.z, 0.0);
    float along = dot(way, vec2(-vAxle.y, vAxle.x));
    // Air between the ground and the tyre, which bends away from it.
    float air = max(vFoot.y - vPlace.y, 0.0) + along * along * 0.5 / vFoot.w;
    // The narrow gap beside the tyre's foot is almost black; a hand's breadth farther out there is only a trace of shade.
    lit *= 1.0 - 0.78 * exp2(-air * 22.0 - aside * 26.0) - 0.20 * exp2(-air * 5.5 - aside * 6.0);
    oColour = vec4(vec3(0.0), (1.0 - lit) * vClear);
}
