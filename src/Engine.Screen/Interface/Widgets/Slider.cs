namespace Vostrane.Engine;

/// <summary>Picks a number from a range.</summary>
public sealed partial class Slider : Selectable
{
    float value;

    /// <summary>Raised whenever the value really changes, by hand or by code.</summary>
    public event Action<float>? Changed;

    public float Min { get; set; }

    public float Max { get; set; } = 1;

    public bool WholeNumbers { get; set; }

    /// <summary>Kept between Min and Max.</summary>
    public float Value
    {
        get => value;
        set
        {
            float kept = Kept(value);
            if (kept == this.value)
                return;
            this.value = kept;
            Changed?.Invoke(kept);
        }
    }

    /// <summary>Changes it without telling anyone.</summary>
    public void SetSilently(float value) => this.value = Kept(value);

    float Kept(float v)
    {
        if (!float.IsFinite(v))
            return value;
        v = MathF.Max(Min, MathF.Min(Max, v));
        return WholeNumbers ? MathF.Round(v) : v;
    }
}
