namespace Vostrane.Game;

/// <summary>The thirteen colours of a vehicle. Alpha is gloss, on glass opacity.</summary>
public readonly record struct PaintColors(
    Color col,
    Color secColor,
    Color terColor,
    Color lightsColor,
    Color beadColor,
    Color glassColor,
    Color bedColor,
    Color undercarriageColor,
    Color exhaustColor,
    Color cageColor,
    Color bumper1Color,
    Color bumper2Color,
    Color sideAccentColor
)
{
    public PaintColors(VehiclePreset build)
        : this(
            Sound(FactoryPaint.Of(build)),
            Sound(build.secColor),
            Sound(build.terColor),
            Sound(build.lightsColor),
            Sound(build.beadlockColor),
            Sound(build.glassColor),
            Sound(build.bedColor),
            Sound(build.undercarriageColor),
            Sound(build.exhaustColor),
            Sound(build.cageColor),
            Sound(build.bumperColor1),
            Sound(build.bumperColor2),
            Sound(build.sideAccentColor)
        ) { }

    /// <summary>Replaces an invalid colour by grey, because builds come from files and from other players.</summary>
    static Color Sound(SerializableColor color)
    {
        return new Color(Part(color.r), Part(color.g), Part(color.b), Part(color.a));

        static float Part(float channel) => float.IsFinite(channel) ? Maths.Clamp01(channel) : 0.5f;
    }
}
