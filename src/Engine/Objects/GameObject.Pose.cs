using System.Numerics;

namespace Vostrane.Engine;

public sealed partial class GameObject
{
    Vector3 localPosition;
    Quaternion localRotation = Quaternion.Identity;
    Vector3 localScale = Vector3.One;
    Matrix4x4 toWorld = Matrix4x4.Identity;
    Quaternion worldRotation = Quaternion.Identity;
    Freshness fresh = new() { IsStale = true };

    /// <summary>
    /// Whether the object's cached pose in the world is still valid, and the list of its children for which that is so. These
    /// fields lie together in memory, because moving an object reads them for hundreds of objects below it.
    /// </summary>
    struct Freshness
    {
        /// <summary>
        /// The first child whose cached world pose is valid; the child's own <see cref="Sibling"/> is the next one, and so
        /// on. When this object moves, only the children in this list must be marked as out of date.
        /// </summary>
        public GameObject? Child;
        public GameObject? Sibling;
        public bool IsAmongFresh;
        public bool IsStale;
    }

    public Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            KeepPose();
            localPosition = value;
            PoseChanged();
        }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            KeepPose();
            localRotation = value;
            PoseChanged();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            localScale = value;
            PoseChanged();
        }
    }

    public Vector3 Position
    {
        get => ToWorld.Translation;
        set
        {
            KeepPose();
            localPosition = parent is null ? value : parent.InverseTransformPoint(value);
            PoseChanged();
        }
    }

    public Quaternion Rotation
    {
        get
        {
            RefreshWorld();
            return worldRotation;
        }
        set
        {
            KeepPose();
            localRotation = parent is null
                ? value
                : Quaternion.Normalize(Quaternion.Inverse(parent.Rotation) * value);
            PoseChanged();
        }
    }

    /// <summary>The object's scale in the world, along its own axes.</summary>
    public Vector3 WorldScale => parent is null ? localScale : parent.WorldScale * localScale;

    /// <summary>The object's rotation in the world as angles in degrees, 0 to 360: about z first, then x, then y.</summary>
    public Vector3 EulerAngles
    {
        get => Angles.FromRotation(Rotation);
        set => Rotation = Angles.ToRotation(value);
    }

    public Vector3 LocalEulerAngles
    {
        get => Angles.FromRotation(localRotation);
        set => LocalRotation = Angles.ToRotation(value);
    }

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public Vector3 Forward
    {
        get => Vector3.Transform(Vector3.UnitZ, Rotation);
        set => Rotation = Angles.LookRotation(value, Vector3.UnitY);
    }

    /// <summary>The matrix from the object's own space to the world.</summary>
    public Matrix4x4 ToWorld
    {
        get
        {
            RefreshWorld();
            return toWorld;
        }
    }

    public Matrix4x4 ToLocal =>
        Matrix4x4.Invert(ToWorld, out Matrix4x4 inverse) ? inverse : Matrix4x4.Identity;

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, ToWorld);

    public Vector3 InverseTransformPoint(Vector3 world) => Vector3.Transform(world, ToLocal);

    /// <summary>Rotates a direction from the object's space to the world; its length stays the same.</summary>
    public Vector3 TransformDirection(Vector3 local) => Vector3.Transform(local, Rotation);

    public Vector3 InverseTransformDirection(Vector3 world) =>
        Vector3.Transform(world, Quaternion.Inverse(Rotation));

    public void SetPose(Vector3 position, Quaternion rotation)
    {
        KeepPose();
        (localPosition, localRotation) = ToParent(position, rotation);
        PoseChanged();
    }

    public void SetLocalPose(Vector3 position, Quaternion rotation)
    {
        KeepPose();
        (localPosition, localRotation) = (position, rotation);
        PoseChanged();
    }

    public void Rotate(Vector3 axis, float degrees) =>
        LocalRotation = Quaternion.Normalize(
            localRotation
                * Quaternion.CreateFromAxisAngle(
                    Vector3.Normalize(axis),
                    degrees * Angles.ToRadians
                )
        );

    public void LookAt(Vector3 target) =>
        Rotation = Angles.LookRotation(target - Position, Vector3.UnitY);

    void SetWorldPose(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        Vector3 above = parent is null ? Vector3.One : parent.WorldScale;
        localScale = new Vector3(
            Ratio(scale.X, above.X),
            Ratio(scale.Y, above.Y),
            Ratio(scale.Z, above.Z)
        );
        SetPose(position, rotation);

        static float Ratio(float a, float b) => b == 0 ? a : a / b;
    }

    /// <summary>
    /// Sets the pose that physics has calculated for the object. Unlike the usual setters, it doesn't report a change to
    /// physics.
    /// </summary>
    internal void ShowPose(Vector3 position, Quaternion rotation)
    {
        KeepPose();
        (localPosition, localRotation) = ToParent(position, rotation);
        MarkStale();
    }

    (Vector3, Quaternion) ToParent(Vector3 position, Quaternion rotation) =>
        parent is null
            ? (position, rotation)
            : (
                parent.InverseTransformPoint(position),
                Quaternion.Normalize(Quaternion.Inverse(parent.Rotation) * rotation)
            );

    void PoseChanged()
    {
        MarkStale();
        TellFollowers();
    }

    void MarkStale()
    {
        if (fresh.IsStale)
            return;
        fresh.IsStale = true;
        ForgetFresh();
    }

    void ForgetFresh()
    {
        GameObject? child = fresh.Child;
        fresh.Child = null;
        while (child is not null)
        {
            ref Freshness known = ref child.fresh;
            GameObject? next = known.Sibling;
            (known.Sibling, known.IsAmongFresh) = (null, false);
            if (!known.IsStale)
            {
                known.IsStale = true;
                if (known.Child is not null)
                    child.ForgetFresh();
            }
            child = next;
        }
    }

    void RefreshWorld()
    {
        if (!fresh.IsStale)
            return;
        Matrix4x4 local = Matrix4x4.CreateFromQuaternion(localRotation);
        if (localScale != Vector3.One)
        {
            local.X *= localScale.X;
            local.Y *= localScale.Y;
            local.Z *= localScale.Z;
        }
        local.Translation = localPosition;
        if (parent is null)
            (toWorld, worldRotation) = (local, localRotation);
        else
        {
            parent.RefreshWorld();
            toWorld = local * parent.toWorld;
            worldRotation = Quaternion.Normalize(parent.worldRotation * localRotation);
        }
        fresh.IsStale = false;
        if (parent is null || fresh.IsAmongFresh)
            return;
        (fresh.Sibling, fresh.IsAmongFresh) = (parent.fresh.Child, true);
        parent.fresh.Child = this;
    }
}
