namespace Vostrane.Game;

/// <summary>Other players may have this method run here, through the network view of its object. Nothing else can be reached from outside.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RemoteCallAttribute : Attribute
{
    /// <summary>Not only whose object it is may ask for it.</summary>
    public bool ByAnyone { get; init; }
}
