namespace Vostrane.Game;

/// <summary>Moves a piece of a bolt-on part between two limits: slides it along an axis, or turns it about one.</summary>
[Serializable]
public sealed class AuxControl
{
    /// <summary>Inputs below this value are ignored.</summary>
    const float LeastInput = 0.05f;

    [LevelValue]
    public GameObject? transformToMove;

    [LevelValue]
    public AuxControlType type;

    [LevelValue]
    public Axis Axis;

    /// <summary>Speed of the piece: metres per second when it slides, or full travels per second when it turns.</summary>
    [LevelValue]
    public float speed = 1;

    /// <summary>
    /// The piece moves between minValue and maxValue. These are metres along the axis if it slides, and degrees about the
    /// axis if it turns.
    /// </summary>
    [LevelValue]
    public float minValue;

    [LevelValue]
    public float maxValue;

    /// <summary>Further controls that follow this one, each by the same fraction of its own travel.</summary>
    [LevelValue]
    public AuxControl[] additionalControls = [];
    public AuxController? controller;

    /// <summary>Slider position set by the player, -1 to 1.</summary>
    public float myInput;

    public Vector3 defaultEulers;

    // Position along the travel, from 0 at minValue to 1 at maxValue: movementPercentage for pieces that slide,
    // rotationPercentage for pieces that turn.
    public float movementPercentage;
    public float rotationPercentage;

    internal bool Turns => type == AuxControlType.Rotation;

    /// <summary>Position along the travel, 0 to 1, whether the piece turns or slides.</summary>
    internal float Percentage => Turns ? rotationPercentage : movementPercentage;

    /// <summary>Stores the piece's rest pose, as it is in the model.</summary>
    internal void Init(AuxController? owner)
    {
        controller = owner;
        defaultEulers = transformToMove!.LocalEulerAngles;
        if (Turns)
            ClampRotation();
        else
            ClampPosition(transformToMove.LocalPosition);
        foreach (AuxControl follower in additionalControls)
            follower.Init(null);
    }

    public void HandleInput(float input) => myInput = input;

    /// <summary>Moves the piece by one frame's worth of the player's input.</summary>
    internal void Step()
    {
        if (MathF.Abs(myInput) <= LeastInput)
            return;
        if (Turns)
            Rotate(myInput);
        else
            Move(myInput);
        Lead();
        TellCarried();
    }

    void Move(float input)
    {
        transformToMove!.LocalEulerAngles = defaultEulers;
        ClampPosition(transformToMove.LocalPosition + Along(input * speed * Clock.Delta));
    }

    void Rotate(float input)
    {
        Vector3 step = Along(input * MathF.Abs((maxValue - minValue) * speed) * Clock.Delta);
        transformToMove!.LocalRotation *= Angles.ToRotation(step.X, step.Y, step.Z);
        ClampRotation();
    }

    public void SetPercentage(float percentage)
    {
        if (Turns)
            SetRotationByPercentage(percentage);
        else
            SetMovementByPercentage(percentage);
    }

    public void SetMovementByPercentage(float percentage)
    {
        transformToMove!.LocalPosition = With(transformToMove.LocalPosition, At(percentage));
        transformToMove.LocalEulerAngles = defaultEulers;
        movementPercentage = percentage;
        Lead();
        TellCarried();
    }

    public void SetRotationByPercentage(float percentage)
    {
        if (Index >= 0)
            transformToMove!.LocalEulerAngles = With(defaultEulers, At(percentage));
        rotationPercentage = percentage;
        Lead();
        TellCarried();
    }

    /// <summary>Moves the piece back to its rest position.</summary>
    public void Reset() => SetPercentage(0);

    void Lead()
    {
        foreach (AuxControl follower in additionalControls)
            follower.SetPercentage(Percentage);
    }

    /// <summary>Moves the vehicles that stand on the piece along with it.</summary>
    void TellCarried()
    {
        if (controller != null && controller!.drivetrain != null)
            controller.drivetrain!.SendUpdateSlavePosition();
    }

    float At(float percentage) => Maths.Lerp(minValue, maxValue, Maths.Clamp01(percentage));

    /// <summary>Index of the axis in a vector: 0 for x, 1 for y and 2 for z; -1 if there is no axis.</summary>
    int Index =>
        Axis switch
        {
            Axis.X => 0,
            Axis.Y => 1,
            Axis.Z => 2,
            _ => -1,
        };

    Vector3 Along(float length) => With(Vector3.Zero, length);

    Vector3 With(Vector3 vector, float value)
    {
        if (Index >= 0)
            vector[Index] = value;
        return vector;
    }

    void ClampPosition(Vector3 place)
    {
        movementPercentage = 0;
        if (Index >= 0)
        {
            place[Index] = Math.Clamp(
                place[Index],
                MathF.Min(minValue, maxValue),
                MathF.Max(minValue, maxValue)
            );
            movementPercentage = Maths.InverseLerp(minValue, maxValue, place[Index]);
        }
        transformToMove!.LocalPosition = place;
    }

    void ClampRotation()
    {
        rotationPercentage = 0;
        if (Index < 0)
            return;
        Vector3 angles = transformToMove!.LocalEulerAngles;
        (angles[Index], rotationPercentage) = ClampAngle(angles[Index], minValue, maxValue);
        transformToMove.LocalEulerAngles = angles;
    }

    /// <summary>
    /// Limits an angle in degrees to a range, and returns how far along the range it is, 0 to 1. The range may contain 0,
    /// where angles jump to 360.
    /// </summary>
    internal static (float Angle, float Percentage) ClampAngle(float value, float min, float max)
    {
        float d = (value + 180) % 360;
        d = (d + 360) % 360;
        (float from, float to) = (FromBack(min), FromBack(max));
        if (from < 0 || to < 0)
            (from, to) = (from + 360, to + 360);
        float kept = Math.Clamp(d, MathF.Min(from, to), MathF.Max(from, to));
        return (kept - 540, Maths.InverseLerp(from, to, kept));

        // Replace a limit of exactly 0 degrees by 0.1, because a piece that rests there would keep jumping between 0 and 360
        // degrees.
        static float FromBack(float limit) => ((limit == 0 ? 0.1f : limit) + 180) % 360;
    }
}
