namespace Vostrane.Game;

/// <summary>Lets the wind rise and fall: trees sway and flags fly more or less.</summary>
public sealed class WindControl : Component
{
    /// <summary>Seconds between changes of the wind. Each change also takes about as long to build up.</summary>
    float changetime = 3;

    /// <summary>
    /// Least strength of the wind. The strength changes at random between this and <see cref="maxscale"/>. 0.01 is the
    /// level's usual wind, so 0.004 is 40 % of it.
    /// </summary>
    float minscale = 0.004f;
    float maxscale = 0.03f;

    const float Breeze = 0.01f;

    float t;
    float targetscale = Breeze;
    float spd;
    Vector2 breeze;

    /// <summary>
    /// Present strength of the wind. The level's usual wind has the strength 0.01 (<see cref="Breeze"/>); twice that value
    /// doubles the wind speed.
    /// </summary>
    public float Scale { get; private set; } = Breeze;

    protected override void OnCreated() => breeze = Sky.Wind;

    protected override void OnDestroyed() => Sky.Wind = breeze;

    protected override void OnFrame()
    {
        t += Clock.Delta;
        if (t > changetime)
            (t, targetscale) = (0, Chance.Effects.Range(minscale, maxscale));
        Scale = Maths.SmoothDamp(Scale, targetscale, ref spd, changetime, Clock.Delta);
        Sky.Wind = breeze * (Scale / Breeze);
    }
}
