namespace Vostrane.Game;

/// <summary>Mud at a wheel: it slows the vehicle while the wheel is in it, and some of it stays in the tread.</summary>
public sealed class WheelMud(Wheel wheel)
{
    /// <summary>Value of <see cref="depth"/> for a tyre on ground that is dirty but not muddy; firm ground has 1.</summary>
    const float OnDirt = 1.1f;

    /// <summary>Value of <see cref="depth"/> (1 on firm ground, higher in mud) below which mud no longer slows the vehicle.</summary>
    const float Free = 1.15f;

    /// <summary>Measure of how deep the tyre stands in mud, without a unit: 1 on firm ground, higher in mud.</summary>
    float depth = 1;
    bool dragAdded;

    /// <summary>True while the wheel is in mud, and after that until it has turned enough to shake the mud off.</summary>
    public bool IsDeep { get; private set; }

    /// <summary>Amount of mud in the tyre's tread: 0 is none, 1.1 the most that it can hold.</summary>
    public float InTread { get; private set; }

    /// <summary>
    /// Sets the amount of mud in the tread to a value from a recording or from another player's game: 0 is none, 1.1 the
    /// most.
    /// </summary>
    public void Show(float inTread) => InTread = inTread;

    /// <summary>Slows the vehicle in mud, which gives way under the tyre, until the wheel is out of it and clean again.</summary>
    /// <param name="isSimulated">False for vehicles of other players, whose own games slow them.</param>
    public void Wade(bool isSimulated)
    {
        if (wheel.Ground.IsMud)
        {
            if (isSimulated)
            {
                depth +=
                    (wheel.axles!.mudMult * (1.2f - 0.2f * wheel.Spec.fakePressureMult) - depth)
                    * Maths.Clamp01(8 * Clock.FixedStep);
                if (!IsDeep && !dragAdded)
                    AddDrag();
            }
            IsDeep = true;
            return;
        }
        if (!IsDeep || !isSimulated)
            return;
        depth +=
            ((wheel.isDirty ? OnDirt : 1) - depth)
            * Maths.Clamp01(Clock.FixedStep * MathF.Abs(wheel.angularVelocity));
        if (depth < Free)
            RemoveDrag();
        if (!(depth >= Free))
            (IsDeep, depth) = (false, 1);
    }

    void AddDrag()
    {
        wheel.axles!.addedDrag += 0.3f;
        wheel.body!.Drag += 0.3f;
        wheel.body.AngularDrag += 0.075f;
        dragAdded = true;
    }

    void RemoveDrag()
    {
        if (!dragAdded || wheel.axles!.addedDrag <= 0)
            return;
        wheel.axles.addedDrag -= 0.3f;
        wheel.body!.Drag = MathF.Max(wheel.body.Drag - 0.3f, 0);
        wheel.body.AngularDrag = MathF.Max(wheel.body.AngularDrag - 0.075f, 0);
        dragAdded = false;
    }

    /// <summary>Ends the effects of mud, such as its drag on the vehicle, when the wheel leaves the ground.</summary>
    public void Leave()
    {
        depth = 1;
        RemoveDrag();
        IsDeep = false;
    }

    /// <summary>Gradually changes the amount of mud in the tread to what the present ground causes.</summary>
    /// <param name="mud">How much mud this kind of ground leaves in a tread; 0 for none.</param>
    /// <param name="rate">Factor for how fast the amount changes on this kind of ground.</param>
    public void Gather(float mud, float rate)
    {
        float target = Math.Clamp(
            0.3f * mud * wheel.level.MudRate
                + mud / Math.Clamp(MathF.Abs(rate * wheel.angularVelocity / 5) + 0.0000001f, 1, 5),
            0,
            1.1f
        );
        if (wheel.waterDetector is { inWater: true, inDeepMud: false })
            (target, rate) = (0, 3);
        InTread += (target - InTread) * Maths.Clamp01(0.0003f * rate * wheel.angularVelocity);
    }

    /// <summary>Throws mud out of the tread of a wheel that turns in the air.</summary>
    public void ThrowOff() =>
        InTread -= InTread * Maths.Clamp01(2 * 0.0003f * wheel.angularVelocity);
}
