in vec2 vAt;
uniform sampler2D uPicture;
uniform vec4 uTexel; // one step along the blur
out vec4 oColour;

void main()
{
    vec2 at = vAt * 0.5 + 0.5;
    vec3 c = texture(uPicture, at).rgb * 0.2;
    c += (texture(uPicture, at + uTexel.xy * 1.4).rgb + texture(uPicture, at - uTexel.xy * 1.4).rgb) * 0.24;
    c += (texture(uPicture, at + uTexel.xy * 3.3).rgb + texture(uPicture, at - uTexel.xy * 3.3).rgb) * 0.11;
    c += (texture(uPicture, at + uTexel.xy * 6.2).rgb + texture(uPicture, at - uTexel.xy * 6.2).rgb) * 0.05;
    oColour = vec4(c, 1.0);
}
