namespace Vostrane.Game;

/// <summary>One of many copies of a model that are drawn together, and that can break.</summary>
interface IScattered
{
    /// <summary>Whether the copy is broken. It keeps its place until it stands again.</summary>
    bool IsBroken { get; }

    /// <summary>Tells the copy its index among all, and how to show or hide it.</summary>
    void Join(int piece, Action<int, bool> show);
}
