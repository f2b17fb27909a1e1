// A painted mesh spread out as its paint texture lies on it.
layout(location = 0) in vec3 aPlace;
layout(location = 1) in vec4 aNormal;
layout(location = 2) in vec2 aPicture;
layout(location = 3) in vec4 aColour; // alpha 0: hidden behind other paint

uniform mat4 uPlace;
uniform vec2 uShift;

out vec3 vPlace;
out vec3 vNormal;
out float vOutside;

void main()
{
    vPlace = (uPlace * vec4(aPlace, 1.0)).xyz;
    vNormal = mat3(uPlace) * aNormal.xyz;
    vOutside = aColour.a;
    gl_Position = vec4(aPicture * 2.0 - 1.0 + uShift, 0.0, 1.0);
}
