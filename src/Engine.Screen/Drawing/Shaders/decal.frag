// Throws a picture onto the skin, like a lamp with a slide in it.
uniform sampler2D uPicture;
uniform sampler2D uBase;   // places on the vehicle, w 0 where no paint is
uniform sampler2D uRelief; // its normals
uniform mat4 uPlace;       // from the vehicle to the slide: -0.5 to 0.5 across and up, -1 to 1 deep
uniform vec4 uAcross;      // the way it is thrown; w: the picture's size to take
uniform vec4 uTint;
uniform vec4 uLimits;      // hardness of the end, strength on what faces it and what faces away, 1 for a bare shape
uniform vec2 uCorner;      // how much of the slide the picture fills

out vec4 oColour;

void main()
{
    ivec2 texel = ivec2(gl_FragCoord.xy);
    vec4 place = texelFetch(uBase, texel, 0);
    vec3 at = (uPlace * vec4(place.xyz, 1.0)).xyz;
    vec2 spot = at.xy / uCorner;
    if (place.w < 0.5 || max(abs(spot.x), abs(spot.y)) > 0.5 || abs(at.z) > 1.0)
        discard;
    float facing = -dot(texelFetch(uRelief, texel, 0).xyz * 2.0 - 1.0, uAcross.xyz);
    float strength = clamp(4.0 * facing * (facing > 0.0 ? uLimits.y : -uLimits.z), 0.0, 1.0);
    // On a surface turned away by 60 degrees the picture is twice as wide, and from there on it would smear.
    strength *= smoothstep(0.35, 0.5, abs(facing));
    strength *= clamp((1.0 - abs(at.z)) * uLimits.x, 0.0, 1.0);
    vec4 picture = textureLod(uPicture, vec2(spot.x + 0.5, 0.5 - spot.y), uAcross.w);
    vec3 colour = mix(picture.rgb, vec3(1.0), uLimits.w) * uTint.rgb;
    float cover = picture.a * uTint.a * strength;
    oColour = vec4(colour * cover, cover);
}
