namespace Vostrane.Game;

/// <summary>
/// Model of a tree, stone or sign that vehicles can knock over. It reacts to their blows, and plays the sound of its fall.
/// </summary>
public sealed class DestructibleTree : BaseComponent, IContactBegin, IContactStay
{
    /// <summary>Impulse in newton seconds from which a blow can be heard even if the tree stays upright.</summary>
    const float LoudImpulse = 20000;

    /// <summary>Impulse in newton seconds within one physics step from which a vehicle pushes the tree.</summary>
    const float LeastPush = 5;

    /// <summary>
    /// Height in metres of the stump that a falling trunk leaves behind. It is cut off the trunk's collider, which would push
    /// against the ground otherwise.
    /// </summary>
    const float Stump = 0.45f;

    /// <summary>The tree's colliders, with the heights of their lower and upper ends while the tree is whole.</summary>
    readonly List<(Collider Solid, float Foot, float Top)> trunks = [];

    public float heightMult { get; private set; }

    [LevelValue]
    public float scaleMult = 1;
    public float dragmult = 1;
    public bool isClone;
    AudioClip? fallSound;
    string targetMixer = "Game";
    PhysicalTree? physicalTree;
    GameObject? targetGO;
    AudioSource? FallSource;

    protected override void OnEnabled()
    {
        physicalTree = GetInParents<PhysicalTree>(true);
        Reset();
    }

    public void Reset()
    {
        targetGO = Object.Parent;
        heightMult = (targetGO.Living() ?? Object).WorldScale.Y;
        dragmult = 1;
        if (FallSource != null)
            GameObject.Destroy(FallSource!.Object);
        FallSource = null;
        fallSound ??= SoundBank.Load("Impacts/treeFall");
    }

    /// <summary>Finds the trunk's colliders, and prepares them so that they can be cut off above the ground.</summary>
    public void FindTrunks()
    {
        foreach (Collider collider in Object.GetAllInChildren<Collider>(true))
            if (collider is HullCollider hull)
            {
                float top = 0;
                float radius = 0;
                foreach (Vector3 point in hull.Points)
                {
                    top = MathF.Max(top, point.Y);
                    radius = MathF.Max(radius, MathF.Abs(point.X));
                }
                CapsuleCollider trunk = collider.Object.Add<CapsuleCollider>();
                (trunk.Radius, trunk.Axis) = (radius * 0.8f, 1);
                trunks.Add((trunk, 0, top));
                GameObject.Destroy(hull);
            }
            else if (collider is BoxCollider { Centre.Y: var middle, Size.Y: var height })
                trunks.Add((collider, middle - height / 2, middle + height / 2));
    }

    public void LiftFromGround()
    {
        foreach ((Collider solid, float foot, float top) in trunks)
        {
            float stump = Stump / solid.Object.WorldScale.Y;
            if (solid is CapsuleCollider trunk)
                (trunk.Height, trunk.Centre) = (top - stump, new Vector3(0, (top + stump) / 2, 0));
            else if (solid is BoxCollider box)
            {
                float from = top - foot > stump * 2 ? foot + stump : foot;
                box.Centre = box.Centre with { Y = (from + top) / 2 };
                box.Size = box.Size with { Y = top - from };
            }
        }
    }

    public void OnContactBegin(Contact contact)
    {
        if (physicalTree == null || contact.OtherBody.Living()?.Get<IHeavy>() is not { } vehicle)
            return;
        if (!isClone)
        {
            physicalTree!.Clone();
            return;
        }
        physicalTree!.TakeBlow(vehicle);
        physicalTree.GiveWay(vehicle);
        Vector3 lean = Object.LocalEulerAngles;
        bool leans = lean.X + lean.Z > 45 && FallSource == null;
        if (!physicalTree.isRock && (leans || contact.Impulse.Length() > LoudImpulse))
            Crack();
    }

    public void OnContactStay(Contact contact)
    {
        if (
            !isClone
            || physicalTree == null
            || contact.Impulse.LengthSquared() <= LeastPush * LeastPush
            || contact.OtherBody.Living()?.Get<IHeavy>() is not { } vehicle
        )
            return;
        physicalTree!.TakePush(vehicle);
        physicalTree.GiveWay(vehicle);
    }

    /// <summary>Plays the sound of the breaking trunk, and lowers the tree's drag, so that it falls faster.</summary>
    public void Crack()
    {
        FallSource = CreateAudioSource(fallSound, false, true, Object.LocalPosition);
        dragmult = 0.3f;
    }

    /// <summary>Adds a sound source to the tree. Larger trees sound deeper and louder.</summary>
    AudioSource CreateAudioSource(
        AudioClip? clip,
        bool loop,
        bool playImmediately,
        Vector3 localPosition
    )
    {
        AudioSource source = new GameObject("audio", Object)
        {
            LocalPosition = localPosition,
        }.Add<AudioSource>();
        (source.Clip, source.Group) = (clip, targetMixer);
        (source.SpatialBlend, source.MinDistance, source.MaxDistance) = (1, 15, 120);
        (source.Pitch, source.Volume) = (2 / scaleMult, 0.3f * scaleMult);
        if (playImmediately)
            source.Play();
        return source;
    }
}
