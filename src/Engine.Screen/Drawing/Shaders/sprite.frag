#include frame.glsl

in vec2 vPicture;
in vec4 vColour;
in vec4 vAir;
uniform sampler2D uPicture;
out vec4 oColour;

void main()
{
    vec4 picture = texture(uPicture, vPicture);
    vec3 c = picture.rgb * picture.rgb * vColour.rgb;
    oColour = vec4(finish(mix(c, vAir.rgb, vAir.a)).rgb, picture.a * vColour.a);
}
