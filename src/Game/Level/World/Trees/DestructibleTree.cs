namespace Vostrane.Game;

/// <summary>The model of a tree, stone or sign that vehicles knock over: feels their blows and is heard when it falls.</summary>
public sealed class DestructibleTree : BaseComponent, IContactBegin
{
    /// <summary>Newton seconds that are heard even on a tree that stands upright.</summary>
    const float LoudImpulse = 20000;

    public float heightMult { get; private set; }
    public float scaleMult = 1;
    public float dragmult = 1;
    public bool fallen { get; private set; }
    public bool isClone;
    AudioClip? fallSound;
    string targetMixer = "Game";
    PhysicalTree? physicalTree;
    GameObject? targetGO;
    AudioSource? FallSource;

    protected override void OnEnabled()
    {
        physicalTree = physicalTree.Living() ?? GetInParents<PhysicalTree>(true);
        Reset();
    }

    public void Reset()
    {
        targetGO = Object.Parent;
        heightMult = (targetGO.Living() ?? Object).WorldScale.Y;
        fallen = false;
        fallSound ??= SoundBank.Load("Impacts/treeFall");
    }

    public void OnContactBegin(Contact contact)
    {
        if (physicalTree == null || contact.OtherBody.Living()?.Get<IHeavy>() is null)
            return;
        if (!isClone)
        {
            physicalTree!.Clone();
            return;
        }
        physicalTree!.impactTime = (float)Clock.Time;
        physicalTree.neverTouched = false;
        Vector3 lean = Object.LocalEulerAngles;
        bool leans = lean.X + lean.Z > 45 && FallSource == null;
        if (!physicalTree.isRock && (leans || contact.Impulse.Length() > LoudImpulse))
            Crack();
    }

    /// <summary>Breaks with a noise.</summary>
    public void Crack()
    {
        FallSource = CreateAudioSource(fallSound, false, true, Object.LocalPosition);
        dragmult = 0.3f;
    }

    /// <summary>Larger trees sound deeper and louder.</summary>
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
