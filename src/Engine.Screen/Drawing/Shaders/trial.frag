// A test picture that reads a texture many times, to find out how quickly a driver does that.
uniform sampler2D uPicture;
uniform vec4 uStep; // between neighbouring pixels across and up, in parts of the texture
out vec4 oColour;

void main()
{
    vec2 at = gl_FragCoord.xy * uStep.xy;
    vec4 sum = vec4(0.0);
    for (int i = 0; i < 16; i++)
        sum += texture(uPicture, at + float(i) * uStep.zw);
    oColour = sum / 16.0;
}
