using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Two colliders in contact, with the impulses between them in the last step.</summary>
sealed class TouchingPair
{
    public Collider A = null!;
    public Collider B = null!;

    /// <summary>The last step in which they were found touching.</summary>
    public int Step;

    /// <summary>Their listeners know.</summary>
    public bool IsTold;

    /// <summary>The velocity of collider B towards A.</summary>
    public Vector3 Velocity;

    /// <summary>The impulse on collider B.</summary>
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
