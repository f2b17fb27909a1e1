namespace Vostrane.Game;

/// <summary>A slider that begins anew each time it is shown.</summary>
public class OnEnableResetSlider : Component
{
    bool resetOnEnable = true;
    public bool resetOnDisable { get; private set; }
    public float defaultValue { get; private set; }

    protected override void OnEnabled() => Reset(resetOnEnable);

    protected override void OnDisabled() => Reset(resetOnDisable);

    void Reset(bool wanted)
    {
        if (wanted && Get<Slider>() is { } slider)
            slider.Value = defaultValue;
    }
}
