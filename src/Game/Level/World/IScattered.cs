namespace Vostrane.Game;

/// <summary>A copy of a model of which many are drawn together, and which can break.</summary>
interface IScattered
{
    /// <summary>Whether the copy is broken. It keeps its place until it stands again.</summary>
    bool IsBroken { get; }

    /// <summary>Tells the copy its index among all, and how to show or hide it.</summary>
    void Join(int piece, Action<int, bool> show);
}
