namespace Vostrane.Engine;

/// <summary>The solid objects that were last found near a body, as a section of a list that all bodies share.</summary>
struct Neighbourhood
{
    public int Arrangement;

    /// <summary>The area around the body in which solid objects were searched for.</summary>
    public Bounds Box;

    /// <summary>
    /// Index of the first solid object found near the body, in the list that all bodies share. The body's objects are the
    /// next <see cref="Count"/> in that list; they include neither the body itself nor terrain.
    /// </summary>
    public int First;
    public int Count;
}
