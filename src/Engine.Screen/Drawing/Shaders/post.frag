// Brings a picture to another place, where its top row may have to come first.
in vec2 vAt;
uniform sampler2D uPicture;
uniform float uTurned;
out vec4 oColour;

void main()
{
    oColour = vec4(texture(uPicture, vec2(vAt.x, vAt.y * uTurned) * 0.5 + 0.5).rgb, 1.0);
}
