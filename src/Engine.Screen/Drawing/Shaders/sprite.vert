#include frame.glsl

layout(location = 0) in vec4 aPlace;  // w: size
layout(location = 1) in vec4 aColour;
layout(location = 2) in vec4 aWay;    // stretches this way; w: angle

uniform vec4 uRight; // the picture's own directions
uniform vec4 uUp;
uniform vec4 uKind;  // x: lit, y: fades where it meets the ground, z: lies level, w: how much it shines

#ifndef SOFTWARE
uniform float uSolid;    // 1 if only depths are written, for the lens of a photo
#endif
uniform float uPictures; // in each row and column of the texture: each particle shows one of them

out vec2 vPicture;
out vec4 vColour;
out vec4 vAir;
#ifndef SOFTWARE
out vec3 vSunlight; // what the sun adds to the colour
out vec2 vBall;     // place on the picture, in the directions of uRight and uUp
out vec3 vPlace;
out float vSnow;    // 1 for powder snow
#endif

#ifdef SOFTWARE
// Dust before the vehicle that one follows thins out, or a spinning wheel would leave its driver blind. Cards do this for each pixel.
float veil(vec3 p)
{
    vec3 off = p - uEye.xyz;
    vec3 way = uSubject.xyz - uEye.xyz;
    float part = dot(off, way) / dot(way, way);
    vec3 aside = (off - part * way) / uSubject.w;
    return part < 1.0 ? min(0.35 + 1.5 * dot(aside, aside), 1.0) : 1.0;
}
#endif

void main()
{
    handOver();
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    vPicture = (corner + floor(fract(aWay.w * vec2(1.7, 4.3)) * uPictures)) / uPictures;
    corner = corner * 2.0 - 1.0;
    vec3 p = aPlace.xyz;
    float half_ = aPlace.w * 0.5;
    float far = distance(p, uEye.xyz);
#ifndef SOFTWARE
    // Clouds end where this is 1 long. What stretches keeps it from end to end, or its corners would show.
    vBall = corner;
    vSunlight = vec3(0.0);
    vSnow = 0.0;
#endif
    if (dot(aWay.xyz, aWay.xyz) > 0.0)
    {
        vec3 along = aWay.xyz;
        vec3 across = normalize(cross(along, p - uEye.xyz) + uRight.xyz * 0.0001);
        p += across * corner.x * half_ + normalize(along) * corner.y * (half_ + length(along) * 0.5);
    }
    else
    {
        float c = cos(aWay.w);
        float s = sin(aWay.w);
        vec3 right = uKind.z > 0.0 ? vec3(1.0, 0.0, 0.0) : uRight.xyz;
        vec3 up = uKind.z > 0.0 ? vec3(0.0, 0.0, 1.0) : uUp.xyz;
        vec2 turned = vec2(corner.x * c - corner.y * s, corner.x * s + corner.y * c);
        p += (right * turned.x + up * turned.y) * half_;
#ifndef SOFTWARE
        vBall = turned;
#endif
    }
    vColour = vec4(aColour.rgb * aColour.rgb, aColour.a);
    if (uKind.x > 0.0)
    {
        float open;
        findShadows(aPlace.xyz, vec3(0.0, 1.0, 0.0));
        float sun = sunAt(aPlace.xyz, open);
        // Dust and drops pass most of the sun's light on, so that they shine where one looks towards it.
        float ahead = max(dot(aPlace.xyz - uEye.xyz, uToSun.xyz) / max(far, 0.01), 0.0);
        ahead *= ahead;
        vec3 sunlight = uSun.rgb * (sun * (0.55 + 0.25 * corner.y + 0.9 * ahead * ahead));
        // Dust catches the sky's light from all sides, so that in the shade it is paler than the ground, not soot.
        // Snow hands light on from flake to flake: its shady side is white with the sky's blue in it.
#ifdef SOFTWARE
        float snow = smoothstep(0.88, 0.93, aColour.b);
#else
        // Only snow is blue and bright, also where other powder keeps the sun from it.
        float snow = smoothstep(0.55, 0.62, aColour.b) * smoothstep(1.06, 1.12, aColour.b / max(aColour.r, 0.01));
        vSnow = snow;
#endif
        float sides = uKind.w > 0.0 ? 1.0 : 2.3 - 1.3 * uNight.w + 0.3 * snow * (1.0 - uNight.w);
        vec3 light = sunlight + uAbove.rgb * (open * sides * (1.0 + 0.2 * corner.y));
        // Spray that the moon lights would seem to glow before the dark land, if it were as white as by day.
        light *= 1.0 - 0.55 * uNight.w * uKind.w * aColour.g;
        light += lampLight(aPlace.xyz, uEye.xyz - aPlace.xyz);
#ifndef SOFTWARE
        vSunlight = vColour.rgb * sunlight * uKind.x * (1.0 - 0.5 * snow);
#endif
        vColour.rgb *= mix(vec3(1.0), light, uKind.x);
        // However dark mud is, what is wet mirrors the sky, and in the air it sees more of it than the ground does. The fine drops of
        // muddy water keep more of their own colour.
        vColour.rgb += uAbove.rgb * aColour.rgb * (1.0 - aColour.rgb) * (uKind.w * (0.5 + 0.5 * open) * (uKind.w > 0.8 ? 0.35 : 1.0));
#ifdef SOFTWARE
        // Water is clear enough to see the road through, and a photo shows all that flies.
        float clear = uHigh.w > 0.0 ? 1.0 : 0.6 * step(0.8, uKind.w);
        vColour.a *= uSubject.w > 0.0 ? mix(veil(aPlace.xyz), 1.0, clear) : 1.0;
#endif
        // A cloud right before the lens would only look like fog, and a clod there as large as the vehicle.
        float apart = distance(uSubject.xyz, uEye.xyz);
        vColour.a *= uSubject.w > 0.0 && uHigh.w == 0.0 && uKind.w < 0.8 ? smoothstep(0.12, 0.45, far / apart) : 1.0;
    }
    else
        // However wide eyes are open by night, fire stays as bright as by day.
        vColour.rgb /= max(uSun.w, 1.0);
    // Pictures must not cut a line into the ground or the lens.
    if (uKind.y > 0.0 && uLand.x > 0.0)
    {
        float over = p.y - heightOf(textureLod(uHeights, (p.xz / uLand.z + 0.5) / uLand.y, 0.0));
        vColour.a *= clamp(0.25 + over / (half_ * 0.7 + 0.02), 0.0, 1.0);
    }
    vColour.a *= clamp((far / (half_ + 0.2) - 1.0) * 0.6, 0.0, 1.0);
#ifndef SOFTWARE
    vPlace = p;
#endif
    vAir = airAt(p);
#ifndef SOFTWARE
    // To the lens, what flies around the photo's subject is as far away as its far end: sharp like the subject, and never before it.
    float end = distance(uSubject.xyz, uEye.xyz) + uSubject.w;
    p = uSolid > 0.0 && uSubject.w > 0.0 ? uEye.xyz + (p - uEye.xyz) * max(end / far, 1.0) : p;
#endif
    gl_Position = inFrame(uView * vec4(p, 1.0));
}
