using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Two colliders in contact, with the impulses between them in the last step.</summary>
sealed class TouchingPair
{
    public Collider A = null!;
    public Collider B = null!;

    /// <summary>Number of the last physics step in which the colliders touched.</summary>
    public int Step;

    /// <summary>Whether components that listen for contacts have already been notified that these two colliders touch.</summary>
    public bool IsTold;

    /// <summary>Velocity of collider B relative to collider A.</summary>
    public Vector3 Velocity;

    /// <summary>Impulse that collider B received in the last step.</summary>
    public Vector3 Impulse;

    public ContactPoint[] Points = new ContactPoint[8];
    public int Count;

    public void Add(ContactPoint point)
    {
        if (Count == Points.Length)
            Array.Resize(ref Points, Count * 2);
        Points[Count++] = point;
    }
}
