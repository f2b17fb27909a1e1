namespace Vostrane.Game;

/// <summary>Lets its object shrink and grow again without end, slowing down before each change of direction.</summary>
public sealed class ScalePulse : Component
{
    float smallest = 0.67f;

    /// <summary>Seconds from the smallest to the largest size.</summary>
    public float time = 1;

    protected override void OnFrame()
    {
        float part = (1 - MathF.Cos((float)(Clock.RealTime / time % 2) * MathF.PI)) / 2;
        Object.LocalScale = new Vector3(Maths.Lerp(1, smallest, part));
    }
}
