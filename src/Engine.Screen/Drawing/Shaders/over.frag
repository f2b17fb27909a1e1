// Lays a picture of the target's own size over it.
uniform sampler2D uPicture;

out vec4 oColour;

void main()
{
    oColour = texelFetch(uPicture, ivec2(gl_FragCoord.xy), 0);
}
