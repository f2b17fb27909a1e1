namespace Vostrane.Game;

/// <summary>Effect of a tyre's air pressure on the wheel, as factors: with less air it grips better and rolls less easily.</summary>
/// <param name="Rolling">Rolling resistance.</param>
/// <param name="Ahead">Forward grip.</param>
/// <param name="Aside">Sideways grip.</param>
public readonly record struct TyreAir(float Rolling, float Ahead, float Aside)
{
    /// <summary>
    /// Air pressure, 0 to 1, below which rolling resistance no longer grows: otherwise a flat tyre would hardly get through
    /// sand.
    /// </summary>
    public const float Flat = 0.12f;

    /// <summary>Effect of air pressure on one kind of ground.</summary>
    /// <param name="pressure">Air pressure: 0 flat, 1 full.</param>
    /// <param name="isMud">Whether the ground is mud.</param>
    /// <param name="isDirty">Whether the ground is loose, such as earth or sand.</param>
    /// <param name="isSand">Whether the ground is sand: a soft tyre rolls on top of it, where a hard one cuts in.</param>
    public static TyreAir On(float pressure, bool isMud, bool isDirty, bool isSand = false)
    {
        float full = Maths.Clamp01(pressure);
        float round = MathF.Min(MathF.Sqrt(MathF.Max(pressure, Flat)), 1);
        // Low pressure helps most in mud. Mud counts as dirty ground too, so it is checked first.
        if (isMud)
            return new(1.7f - 0.7f * round, 1.15f - 0.2f * full, 1 - 0.35f * full);
        if (isDirty)
            return new(
                isSand ? 1.7f - 0.7f * round : 3.3f - 2.3f * round,
                1.1f - 0.16f * full,
                1 - 0.12f * full
            );
        return new(
            2.8f - 1.8f * round,
            pressure < 0.13f
                ? 1.1f + 0.1f * Maths.Clamp01(pressure / 0.13f)
                : 1.2f - 0.28f * Maths.Clamp01((pressure - 0.13f) / 0.13f),
            pressure < 0.25f
                ? 1.03f + 0.01f * Maths.Clamp01(4 * pressure)
                : 1.04f - 0.06f * Maths.Clamp01(4 * (pressure - 0.25f))
        );
    }

    /// <summary>
    /// Returns these factors with more grip, for a rival that is helped to keep up. <c>by</c> is the factor on forward and
    /// sideways grip.
    /// </summary>
    public TyreAir Helped(float by) =>
        by > 1
            ? this with
            {
                Ahead = Math.Clamp(by * Ahead, 0, 1.25f),
                Aside = Math.Clamp(by * Aside, 0, 1.1f),
            }
            : this;
}
