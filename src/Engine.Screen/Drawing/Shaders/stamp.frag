in vec2 vPicture;
uniform sampler2D uPicture;
uniform vec4 uTint;
out vec4 oColour;

void main()
{
    oColour = texture(uPicture, vPicture) * uTint;
}
